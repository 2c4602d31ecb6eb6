#pragma once

#include <string>

#include "Engine/Math/Vector.h"
#include "ZidFramework/Core/SafeEvent.h"
#include "ZidFramework/Core/Singleton.h"
#include "ZidFramework/Core/StoredValues.h"

namespace engine {
class Label;
class Rectangle;
}  // namespace engine
class FloatingText;
class RestartableScaleTween;

// What the player owns of the game's one soft currency, from one run to the next.
class CurrencyController : public engine::Component {
 public:
  inline static Singleton<CurrencyController> Instance;
  static constexpr const char* PPKey_Currency = "PPKey_Currency";

  SafeEvent<int> OnCurrencyChanged;  // with the new balance

  int GetCurrentCurrency() const { return _currentCurrency; }
  void SetCurrentCurrency(int value);  // below 0 too
  void AddCurrency(int amount);
  void ResetCurrency();

 private:
  StoredValue<int> _currentCurrency{PPKey_Currency};
  COMPONENT(CurrencyController, engine::Component)
};

// The counter on the screen. Coins fly there from where they were earned, and count when they arrive.
class CurrencyVisualController : public engine::Component {
 public:
  inline static Singleton<CurrencyVisualController> Instance;

  engine::Ref<engine::Rectangle> RootRectTransform;    // what the flying coins are placed on
  engine::Ref<engine::Rectangle> TargetRectTransform;  // where they fly
  engine::Ref<engine::Label> CurrencyAmountText;
  engine::Ref<engine::Label> CurrencyAmountText_RichText;  // where the plain one is missing
  engine::Ref<RestartableScaleTween> RestartableScaleTweenCurrencyImage;
  engine::Ref<engine::SceneObject> CurrencyFloatingTemplate;            // one coin; both carry a FloatingText
  engine::Ref<engine::SceneObject> CurrencyWithNumberFloatingTemplate;  // "+5"
  engine::Vector3 DefaultSourcePositionOffset;                          // both in pixels
  engine::Vector3 DefaultTargetPositionOffset;

  void SpawnCurrencySingleAtPosition(const engine::Vector3& worldPosition) {
    SpawnCurrencySingleAtPosition(worldPosition, DefaultSourcePositionOffset);
  }
  void SpawnCurrencySingleAtPosition(const engine::Vector3& worldPosition, const engine::Vector3& customOffset);
  void SpawnCurrencyCustomAmountAtPosition(const engine::Vector3& worldPosition, int amount) {
    SpawnCurrencyCustomAmountAtPosition(worldPosition, amount, DefaultSourcePositionOffset);
  }
  void SpawnCurrencyCustomAmountAtPosition(const engine::Vector3& worldPosition, int amount,
                                           const engine::Vector3& customOffset);

  void OnCreated() override;

 private:
  void Launch(const engine::Ref<engine::SceneObject>& original, const engine::Vector3& worldPosition,
              const engine::Vector3& offset, int amount, const std::string& words);
  void OnArrived(engine::Ref<FloatingText> text);
  void OnCurrencyChanged(int currency);
  COMPONENT(CurrencyVisualController, engine::Component)
};

// Gives or takes for events that designers wire.
class ChangeCurrencyEffect : public engine::Component {
 public:
  int CurrencyOffset = 10;
  bool CanGoToNegativeCurrency = true;  // off: it stops at 0

  void Execute() { Execute(CurrencyOffset); }
  void Execute(int amount);
  COMPONENT(ChangeCurrencyEffect, engine::Component)
};

// How earnings fly to the counter: what those who pay them let designers choose.
struct CurrencyFlight {
  int Amount = 1;
  bool DisplayAmountIfSingle = true;  // "+1"; off: just a coin
  bool UseCustomOffset = false;       // instead of the counter's own
  engine::Vector3 CustomOffset;       // pixels

  void Start(const engine::Vector3& worldPosition) const;
};
