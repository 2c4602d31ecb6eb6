/*
 * Drives the level's interface: the money labels and bar, the floating tags for gains and losses,
 * and the panel and end button that slide in and out. Each of three setters keeps a flag and
 * starts a slide only when the flag changes. The bid and the test button share one panel, whose
 * contents are swapped once it has slid away. Clear cancels all movement and puts everything back
 * without animation.
 */
#include "Games/RurirUziz/RurirUzizUIManager.h"

#include "Games/RurirUziz/RurirUzizGameManager.h"
#include "ZidFramework/Meta/Translated.h"
#include "ZidFramework/Play/Motions.h"

using namespace engine;

namespace {

// The cast cuts off the fraction, so 12.9 becomes 12$.
std::string WholeDollars(float amount) { return Join(static_cast<int>(amount), "$"); }

}  // namespace

DESCRIBE(RurirUzizUIManager,
         FIELDS(_cameraController, _transitionTime, _endTestButton, _endTestPositions, _instructionTrigger,
                _instructions, _instructionText, _productInfoTransform, _bidButtonsAndTestButton, _productInfoPositions,
                _productNameField, _productPriceField, _productEarningsField, _productCountField, _moneyBar,
                _currentMoney, _goalMoney, _moneyIndicators, _moneyIndicatorMoveAmount, _moneyIndicatorTime,
                _negativeIndicatorColor, _positiveIndicatorColor),
         OPERATIONS(MoneyChanged, ChangeTestUIState, TurnOnButton))

void RurirUzizUIManager::HideMoneyIndicators() {
  for (const Ref<SceneObject>& tag : _moneyIndicators) tag->SetActive(false);
}

void RurirUzizUIManager::Clear() {
  // Comes first, or a slide still running would move the elements away from the positions set
  // below.
  StopAllRoutines();
  HideMoneyIndicators();
  // Set directly, because the setters would start slides and move the camera.
  _isBidShown = _isTestUIShown = _isTestButtonShown = false;
  _productInfoTransform->SetLocalPosition(Vector3(_productInfoPositions.at(0)));
  _endTestButton->SetLocalPosition(Vector3(_endTestPositions.at(0)));
  TurnOnButton(1);
  _cameraController->ResetView();
}

void RurirUzizUIManager::InitInstructionText() {
  if (!_instructions.empty()) _instructionText->Text = Translated(_instructions.back());
}

void RurirUzizUIManager::SetGoalMoney(float goal) { _goalMoney->Text = WholeDollars(goal); }

void RurirUzizUIManager::SetMoney(float money, float goal) {
  // A goal of zero or less counts as reached and fills the bar. Otherwise 50 of 200 gives 0.25,
  // and money beyond the goal stops at 1.
  _moneyBar->SetValue(goal > 0 ? Clamp01(money / goal) : 1);
  _currentMoney->Text = WholeDollars(money);
}

Routine RurirUzizUIManager::AnimateIndicator(float amount) {
  if (_moneyIndicators.empty()) co_return;
  const Ref<SceneObject> tag = _moneyIndicators[_currentIndicatorIndex];
  // Tags are used in turn, so that gains in quick succession appear on different ones.
  _currentIndicatorIndex = (_currentIndicatorIndex + 1) % _moneyIndicators.size();
  tag->SetActive(true);
  const Ref<Label> label = tag->FindInChildren<Label>();
  // The sign is written separately, hence the absolute value: -12.9 reads -12$.
  label->Text = Join(amount > 0 ? "+" : "-", WholeDollars(std::abs(amount)));
  label->Color = amount < 0 ? _negativeIndicatorColor : _positiveIndicatorColor;
  co_await Glide(_moneyIndicatorTime, [&](float t) {
    tag->GetTransform().SetLocalPosition(Vector3::Up * (_moneyIndicatorMoveAmount * t));
    label->SetAlpha(1 - t);
  });
  tag->SetActive(false);
}

void RurirUzizUIManager::InventorChanged() {
  const Ref<RurirUzizGameManager> game = RurirUzizGameManager::Instance.GetStored();
  _productNameField->Text = Translated(game->CurrentProduct->Name);
  _productCountField->Text = Join(game->CurrentProductIndex, " / ", game->GetNumberOfProducts());
  _productPriceField->Text = Join(game->GetPrice(), "$");
  _productEarningsField->Text = Join(game->CurrentProduct->MaxEarnings, "$");
  SetTestButtonShown(true);
}

void RurirUzizUIManager::SetBidShown(bool isShown) {
  // An unchanged state returns here, so repeated calls don't restart the slide or the zoom.
  if (std::exchange(_isBidShown, isShown) == isShown) return;
  // The flag serves as an index, 0 hidden and 1 shown. On hiding, entry 1 of the buttons is turned
  // on after the slide; -1 leaves them alone.
  ChangeUIElementState(_productInfoTransform, _productInfoPositions.at(isShown), isShown ? -1 : 1);
  _cameraController->ZoomCamera(isShown);
}

void RurirUzizUIManager::SetTestButtonShown(bool isShown) {
  if (std::exchange(_isTestButtonShown, isShown) == isShown) return;
  // Moves the same panel as SetBidShown, but hiding it prepares entry 0 for the next time it
  // appears.
  ChangeUIElementState(_productInfoTransform, _productInfoPositions.at(isShown), isShown ? -1 : 0);
}

void RurirUzizUIManager::SetTestUIShown(bool isShown) {
  if (std::exchange(_isTestUIShown, isShown) == isShown) return;
  ChangeUIElementState(_endTestButton, _endTestPositions.at(isShown), -1);
  if (!isShown) return InitInstructionText();
  const auto type = static_cast<std::size_t>(RurirUzizGameManager::Instance->CurrentProduct->Type);
  // Needs an instruction for each product type, as at() throws beyond the list.
  _instructionText->Text = Translated(_instructions.at(type));
  // Switching it off first makes the trigger start anew even if it was already on.
  _instructionTrigger->SetActive(false);
  _instructionTrigger->SetActive(true);
}

void RurirUzizUIManager::ChangeTestUIState(bool isShown) {
  if (isShown) {
    SetTestButtonShown(false);
  } else {
    SetBidShown(true);
  }
  SetTestUIShown(isShown);
}

void RurirUzizUIManager::TurnOnButton(int index) {
  _bidButtonsAndTestButton.at(index)->SetActive(true);
  // Works for 0 and 1 only: each turns the other off.
  _bidButtonsAndTestButton.at((index + 1) % 2)->SetActive(false);
}

void RurirUzizUIManager::ChangeUIElementState(const Ref<Transform>& elementTransform, Vector2 goalPosition,
                                              int indexToTurnOn) {
  StartRoutine(MoveUIElement(elementTransform, goalPosition, indexToTurnOn));
}

// The reference to the element is taken by value because the routine outlives the call that
// started it.
Routine RurirUzizUIManager::MoveUIElement(Ref<Transform> elementTransform, Vector2 goalPosition, int indexToTurnOn) {
  // Starts from wherever the element is now, so a slide begun halfway doesn't jump.
  const Vector2 start(elementTransform->GetLocalPosition());
  co_await Glide(_transitionTime,
                 [&](float t) { elementTransform->SetLocalPosition(Vector3(Lerp(start, goalPosition, t))); });
  if (indexToTurnOn >= 0) TurnOnButton(indexToTurnOn);
}
