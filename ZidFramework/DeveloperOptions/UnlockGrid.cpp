/*
 * Turns a press into a grid cell and offers it to each code in the list; a code that is complete
 * sends out its ID, and the bridge opens the developer panel when that ID is its own. Each code
 * keeps its own place in CurrentTapIndex, so one tap can advance several at once.
 */
#include "ZidFramework/DeveloperOptions/UnlockGrid.h"

#include "Engine/Platform/Input.h"
#include "Engine/Platform/Screen.h"
#include "ZidFramework/DeveloperOptions/Controller.h"

using namespace engine;

namespace Kestrane::DeveloperOptions {

DESCRIBE_OPTION(InputGridUnlockController::InputGridCodeData,
                FIELDS(ID, CodeCoordinateList, CurrentTapIndex, LockType, IsUnlocked))

InputGridUnlockResultType InputGridUnlockController::InputGridCodeData::CheckInput(const Vector2Int& cell) {
  const int length = static_cast<int>(CodeCoordinateList.size());
  // A wrong tap starts the code over and doesn't count as its first tap: for the code A, B, the
  // taps A, A, B fail.
  if (CurrentTapIndex < 0 || CurrentTapIndex >= length || cell != CodeCoordinateList[CurrentTapIndex]) {
    CurrentTapIndex = 0;
    return InputGridUnlockResultType::Fail;
  }
  if (++CurrentTapIndex < length) return InputGridUnlockResultType::Progress;
  CurrentTapIndex = 0;
  // Toggle turns the state around, UnlockOnce sets it, and LockAfterUnlocking leaves it locked.
  // The result is Unlock in all three cases.
  IsUnlocked = LockType == LockType::Toggle ? !IsUnlocked : LockType == LockType::UnlockOnce;
  return InputGridUnlockResultType::Unlock;
}

DESCRIBE_OPTION(InputGridUnlockController, FIELDS(GridSubdivision, CanTrackInput, CodeDataList))

void InputGridUnlockController::OnFrame() {
  if (!CanTrackInput || !Input::IsMousePressed(0)) return;
  const Vector2 place = Input::GetMousePosition();
  // Scales before rounding down: 3 columns on a width of 900 put x = 650 at 2.17, so in column 2.
  const Vector2Int cell(FloorToInt(place.x * GridSubdivision.x / Screen::Width),
                        FloorToInt(place.y * GridSubdivision.y / Screen::Height));
  for (std::size_t i = 0; i < CodeDataList.size(); ++i)
    if (CodeDataList[i].CheckInput(cell) == InputGridUnlockResultType::Unlock) OnIDUnlocked.Invoke(CodeDataList[i].ID);
}

DESCRIBE_OPTION(DeveloperOptionsActivationBridge, FIELDS(InputGridUnlockController, DeveloperOptionsID))

void DeveloperOptionsActivationBridge::OnEnabled() {
  InputGridUnlockController->OnIDUnlocked.AddListener({this, &Self::OnIDUnlocked});
}

void DeveloperOptionsActivationBridge::OnIDUnlocked(const std::string& id) {
  if (id == DeveloperOptionsID) DeveloperOptionsController::Instance->SetVisible(true);
}

}  // namespace Kestrane::DeveloperOptions
