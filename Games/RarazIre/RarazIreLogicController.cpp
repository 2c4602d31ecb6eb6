/*
 * Runs a level from the spawning of the player to its ending. OnCreated binds the input events and
 * the multiplier area's loss event; Setup then spawns the player, picks the finale and listens to
 * the size of the row, so that a change in the number of brushes moves the camera and sets the
 * steering range anew. Drags reach the player only during gameplay, whereas releases reach it
 * whenever it exists. The endings first stop the player or let it die, then report the result and
 * schedule an interstitial.
 */
#include "Games/RarazIre/RarazIreLogicController.h"

#include "Engine/Math/Random.h"
#include "Engine/Platform/Screen.h"
#include "Games/RarazIre/RarazIreBrushes.h"
#include "Games/RarazIre/RarazIreMPArea.h"
#include "Games/RarazIre/RarazIrePlayer.h"
#include "Games/RarazIre/RarazIreTutorialController.h"
#include "Publishing/Sdk/ChannelAds.h"
#include "Publishing/Sdk/SDKManager.h"
#include "ZidFramework/Core/CameraManager.h"
#include "ZidFramework/Core/FollowTargetTransformController.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/InputManagers.h"
#include "ZidFramework/Core/ThisLevel.h"
#include "ZidFramework/Effects/ColorSchemes.h"
#include "ZidFramework/Play/ByLevel.h"
#include "ZidFramework/Play/Motions.h"

using namespace engine;

namespace {

constexpr int kLevelsOfAKind = 5;
constexpr float kBrushesAtFullZoom = 15;

}  // namespace

DESCRIBE(RarazIreLogicController,
         FIELDS(ColorPalette, _playerTemplateList, _followController, _inputController, _mPAreaController,
                _endZoomPosition, _startZoomPosition, UseThrowingEnd, MoveCurve, _moveDuration, continueBtn),
         OPERATIONS(GameWon, GameWonIndexMP, GameLost, EndShowAds, ShowTapGesture, HideTapGesture))

void RarazIreLogicController::OnCreated() {
  Instance = this;
  _inputController->OnDragChangedDeltaFromLastMove.AddListener({this, &Self::OnDragChangedDeltaFromLastMove});
  _inputController->OnDragOver.AddListener({this, &Self::OnDragEnd});
  _inputController->OnDragPressed.AddListener({this, &Self::OnDragPressedEndArea});
  _inputController->OnDragOver.AddListener({this, &Self::OnDragReleasedEndArea});
  _inputController->OnDragChangedNewPosition.AddListener({this, &Self::OnDragPositionChangeEndArea});
  _mPAreaController->OnCantPass.AddListener({this, &Self::GameWonIndexMP});
  HideTapGesture();
}

void RarazIreLogicController::Setup() {
  _camera = CameraManager::Instance->CameraTransform;
  if (CountColors() == 0) LogError("The palette has no colours: all paint is white");
  if (_playerTemplateList.empty()) return LogError("There is no player template");
  _playerMainController =
      ThisLevel::Spawn<RarazIrePlayerMainController>(EntryForThisLevel(_playerTemplateList, kLevelsOfAKind));
  _playerPickupController = _playerMainController->Find<RarazIrePlayerPickupController>();

  // The finale changes every five levels: indexes 0 to 4 throw, 5 to 9 get the blocks (5 / 5 = 1,
  // which is odd), and 10 to 14 throw again. The multiplier area reads this in its own Setup, so
  // it has to be set before that runs.
  UseThrowingEnd = ThisLevel::GetIndex() / kLevelsOfAKind % 2 == 0;
  ThisLevel::Follow(_followController, _playerMainController->GetTargetFollowTransform());
  _playerMainController->Setup();

  _playerMainController->OnEndFirstTapExecuted.AddListener({this, &Self::HideTapGesture});
  _playerPickupController->OnSegmentChangeNumber.AddListener({this, &Self::UpdateCameraZoom});
  _playerPickupController->OnSegmentChangeNumber.AddListener({this, &Self::UpdateXRange});
}

void RarazIreLogicController::Unsetup(bool isQuittingGameplay) {
  CameraManager::Instance->GetTransform().SetPosition({});
  // The camera is first fetched in Setup, so there is nothing to put back if that has not run.
  if (!_camera) return;
  _camera->SetLocalPosition(_startZoomPosition);
  _camera->SetLocalEuler({25, 0, 0});
}

// ------------------------------------------------------------------------------------------------------------- colours

int RarazIreLogicController::CountColors() const {
  return ColorPalette ? static_cast<int>(ColorPalette->Colors.size()) : 0;
}

// Two neighbouring shades share a type: index 7 gives 7 / 2 = 3, which is Orange. An index outside
// 0 to 11 counts as Blue, so that the cast cannot leave the enum.
ColorTypeEnum RarazIreLogicController::GetColorEnumFromIndex(int ind) {
  return ind >= 0 && ind < 12 ? static_cast<ColorTypeEnum>(ind / 2) : ColorTypeEnum::Blue;
}

RarazIrePaint RarazIreLogicController::GetColorWithIndex(int i) const {
  const int count = CountColors();
  if (count == 0) return {};
  // The remainder of a negative number is negative in C++, hence the second round. With 12
  // colours, -1 gives -1, then 11, and stays 11; 12 gives 0.
  const int index = (i % count + count) % count;
  return {ColorPalette->Colors[index], GetColorEnumFromIndex(index)};
}

RarazIrePaint RarazIreLogicController::GetRandomColor() const {
  // With an empty palette the number drawn does not matter, as GetColorWithIndex returns the
  // default white paint before using it.
  return GetColorWithIndex(Random::Range(0, CountColors()));
}

// ---------------------------------------------------------------------------------------------------------- the finger

bool RarazIreLogicController::IsSteerable() const {
  return GameplayManager::Instance->IsInGameplay() && _playerMainController;
}

void RarazIreLogicController::OnDragChangedDeltaFromLastMove(Vector3 delta) {
  if (!IsSteerable()) return;
  if (!std::exchange(_firstTouchExecuted, true)) OnFirstTouch.Invoke();
  // Steering is a share of the screen's width, so a swipe means the same at any resolution: 108
  // pixels on a screen 1080 wide give 0.1.
  _playerMainController->Move(delta.x / Screen::Width);
}

void RarazIreLogicController::OnDragEnd() {
  // Not tied to gameplay as the drags are: a finger lifted after the level has ended must still
  // clear the player's last movement.
  if (_playerMainController) _playerMainController->ResetMoveDelta();
}

void RarazIreLogicController::OnDragPressedEndArea(Vector3 position) {
  if (IsSteerable()) _playerMainController->EndAreaDragStarted(position);
}

void RarazIreLogicController::OnDragReleasedEndArea() {
  if (_playerMainController) _playerMainController->EndAreaDragStopped();
}

void RarazIreLogicController::OnDragPositionChangeEndArea(Vector3 position) {
  if (IsSteerable()) _playerMainController->EndAreaDragPositionChange(position);
}

void RarazIreLogicController::ShowTapGesture() {
  if (RarazIreTutorialController::Instance) RarazIreTutorialController::Instance->ShowTapTutorial();
}

// ---------------------------------------------------------------------------------------------------- as the row grows

void RarazIreLogicController::UpdateCameraZoom(int segNumber) {
  // The divisor is a float, so the share is not cut to a whole number. Six brushes give 0.4, which
  // with the default positions puts the camera at height 6.2 and depth -10.7.
  const Vector3 target = Lerp(_startZoomPosition, _endZoomPosition, segNumber / kBrushesAtFullZoom);
  ThisLevel::Rerun(lerpCamCRT, this, LerpCameraCRT(target));
}

Routine RarazIreLogicController::LerpCameraCRT(Vector3 target) {
  co_await Glide(_moveDuration, [&](float t) {
    // Each step starts from where the camera is now, so the curve's value is a share of the
    // distance still left, and a rerun with a new target goes on without a jump.
    _camera->SetLocalPosition(Lerp(_camera->GetLocalPosition(), target, MoveCurve.Evaluate(t)));
  });
  _camera->SetLocalPosition(target);
}

void RarazIreLogicController::UpdateXRange(int segAmount) { _playerMainController->SetMovementRange(segAmount); }

// ------------------------------------------------------------------------------------------------------------- endings

void RarazIreLogicController::GameWon() {
  _playerMainController->Stop();
  EndShowAds();
  GameplayManager::Instance->GameWon();
}

// The win on the blocks, reached through the area's OnCantPass. It has its own ending routine,
// which holds back the continue button, in place of EndShowAds.
void RarazIreLogicController::GameWonIndexMP(int ind) {
  _playerMainController->Stop();
  GameplayManager::Instance->GameWon();
  ThisLevel::Run(this, ShowContinueCRT());
}

void RarazIreLogicController::GameLost() {
  _playerMainController->Die();
  EndShowAds();
  GameplayManager::Instance->GameOver();
}

void RarazIreLogicController::EndShowAds() {
  ChannelAds::SwapBannerForBigNative();
  ThisLevel::Run(this, ShowInterstitialCRT());
}

// Waits in real time, unlike ShowContinueCRT, so the interstitial does not depend on the game's
// clock.
Routine RarazIreLogicController::ShowInterstitialCRT() {
  co_await RealSeconds(1.5f);
  SDKManager::Instance->ShowInters();
}

Routine RarazIreLogicController::ShowContinueCRT() {
  if (continueBtn) {
    continueBtn->SetActive(false);
    ThisLevel::AtEnd({this, [this] { continueBtn->SetActive(true); }});  // the next win needs it, whatever its kind
  }
  co_await Seconds(2);
  if (continueBtn) continueBtn->SetActive(true);
  SDKManager::Instance->ShowInters();
}
