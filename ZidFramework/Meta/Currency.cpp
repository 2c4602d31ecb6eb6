/*
 * Keeps the player's balance and shows it in a counter that coins fly to. Balance changes go
 * through SetCurrentCurrency, whose event makes the counter rewrite its text. A flight begins in
 * CurrencyFlight::Start, passes through Launch and pays in OnArrived once the floating text
 * completes, so the balance lags behind what has been earned. Both controllers and the
 * CameraManager must exist before a flight starts.
 */
#include "ZidFramework/Meta/Currency.h"

#include "Engine/Interface/Rectangle.h"
#include "Engine/Rendering/Camera.h"
#include "ZidFramework/Components/ComponentHelpers.h"
#include "ZidFramework/Core/CameraManager.h"
#include "ZidFramework/Effects/TransformTweens.h"
#include "ZidFramework/Meta/FloatingTexts.h"
#include "ZidFramework/Meta/MetaHelpers.h"

using namespace engine;

DESCRIBE(CurrencyController, OPERATIONS(SetCurrentCurrency, AddCurrency, ResetCurrency))

void CurrencyController::SetCurrentCurrency(int value) {
  // An equal value raises no event, so the counter's text and scale tween stay at rest.
  if (value == _currentCurrency) return;
  _currentCurrency = value;
  OnCurrencyChanged.Invoke(value);
}

void CurrencyController::AddCurrency(int amount) { SetCurrentCurrency(StoredSettings::Sum(_currentCurrency, amount)); }

void CurrencyController::ResetCurrency() {
  SetCurrentCurrency(0);
  // This also runs when the balance was 0 already and SetCurrentCurrency returned early.
  _currentCurrency.Save();
}

// --------------------------------------------------------------------------------------------------------- the counter

DESCRIBE(CurrencyVisualController,
         FIELDS(RootRectTransform, TargetRectTransform, CurrencyAmountText, CurrencyAmountText_RichText,
                RestartableScaleTweenCurrencyImage, CurrencyFloatingTemplate, CurrencyWithNumberFloatingTemplate,
                DefaultSourcePositionOffset, DefaultTargetPositionOffset),
         OVERLOAD(SpawnCurrencySingleAtPosition, const Vector3&))

void CurrencyVisualController::OnCreated() {
  CurrencyController& currency = *CurrencyController::Instance;
  currency.OnCurrencyChanged.AddListener({this, &Self::OnCurrencyChanged});
  // The event tells of changes alone, so the counter draws the present balance once by itself.
  OnCurrencyChanged(currency.GetCurrentCurrency());
}

void CurrencyVisualController::OnCurrencyChanged(int currency) {
  WriteText(CurrencyAmountText, CurrencyAmountText_RichText, ToText(currency));
  if (RestartableScaleTweenCurrencyImage) RestartableScaleTweenCurrencyImage->StartScale();
}

void CurrencyVisualController::SpawnCurrencySingleAtPosition(const Vector3& worldPosition,
                                                             const Vector3& customOffset) {
  Launch(CurrencyFloatingTemplate, worldPosition, customOffset, 1, "");
}

void CurrencyVisualController::SpawnCurrencyCustomAmountAtPosition(const Vector3& worldPosition, int amount,
                                                                   const Vector3& customOffset) {
  Launch(CurrencyWithNumberFloatingTemplate, worldPosition, customOffset, amount, Join("+", amount));
}

void CurrencyVisualController::Launch(const Ref<SceneObject>& original, const Vector3& worldPosition,
                                      const Vector3& offset, int amount, const std::string& words) {
  // The offset is added after the conversion to the screen, so it counts in pixels whatever the
  // camera's distance.
  const Vector3 start = CameraManager::Instance->Camera->WorldToScreen(worldPosition) + offset;
  const Ref<FloatingText> text = FloatingText::CopyTo(start, &RootRectTransform->GetTransform(), original);
  text->FlyTo(TargetRectTransform->GetTransform().GetPosition() + DefaultTargetPositionOffset);
  if (!words.empty()) text->SetText(words);
  text->Amount = amount;
  text->OnCompletedSafe.AddListener({this, &Self::OnArrived});
  // Enabling comes last: it starts the animation, which needs the goal from FlyTo, and the payment
  // needs Amount and the listener.
  text->SetEnabled(true);
}

void CurrencyVisualController::OnArrived(Ref<FloatingText> text) {
  CurrencyController::Instance->AddCurrency(text->Amount);
}

void CurrencyFlight::Start(const Vector3& worldPosition) const {
  CurrencyVisualController& view = *CurrencyVisualController::Instance;
  const Vector3 offset = UseCustomOffset ? CustomOffset : view.DefaultSourcePositionOffset;
  // An amount of 5 flies as "+5"; an amount of 1 flies as "+1" or, with DisplayAmountIfSingle off,
  // as a bare coin.
  if (Amount != 1 || DisplayAmountIfSingle) {
    view.SpawnCurrencyCustomAmountAtPosition(worldPosition, Amount, offset);
  } else {
    view.SpawnCurrencySingleAtPosition(worldPosition, offset);
  }
}

DESCRIBE(ChangeCurrencyEffect, FIELDS(CurrencyOffset, CanGoToNegativeCurrency), OVERLOADS(Execute, int))

void ChangeCurrencyEffect::Execute(int amount) {
  CurrencyController& currency = *CurrencyController::Instance;
  const int changed = StoredSettings::Sum(currency.GetCurrentCurrency(), amount);
  // With 5 owned, -10 leaves -5, or 0 if debts are off; then a balance of -5 that is given 3 is
  // lifted to 0 too.
  currency.SetCurrentCurrency(CanGoToNegativeCurrency ? changed : std::max(changed, 0));
}
