#pragma once

#include "Engine/Interface/Label.h"
#include "Engine/Scene/Routine.h"

// The label on its object, with the length of the streak beside it. It pulses with each perfect catch.
class VoduzaRaduPerfectTextCounter : public engine::Component {
 public:
  void SetCounter(int amount);  // 0 hides it
  bool IsShown() const { return _perfectText->IsEnabled(); }
  void SetShown(bool value);

  void OnCreated() override;

 private:
  engine::Routine Tween();

  engine::Ref<engine::Label> _counterText;
  float _tweenLength = 0;        // seconds of a whole pulse
  float _maxSizeMultiplier = 1;  // the scale at its peak

  engine::Ref<engine::Label> _perfectText;
  float _startScale = 1;
  engine::RoutineHandle _c;
  COMPONENT(VoduzaRaduPerfectTextCounter, engine::Component)
};

// On the win screen: the large native ad in place of the banner, and an interstitial half a second later.
class WinShowAds : public engine::Component {
 public:
  void OnEnabled() override;
  void OnDisabled() override;

 private:
  engine::Routine WaitTime();
  COMPONENT(WinShowAds, engine::Component)
};
