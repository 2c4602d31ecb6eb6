#pragma once

#include "Engine/Interface/Canvas.h"
#include "Engine/Interface/Widgets.h"
#include "Games/DizoriRuz/DizoriRuzMainController.h"

// How far the pair has come.
class DizoriRuzCharacterMainView : public GameplayBehaviourBase {
 public:
  void Setup() override { _canvas->SetEnabled(true); }
  void Unsetup(bool isQuittingGameplay) override { _canvas->SetEnabled(false); }

  void OnEnabled() override;
  void OnDisabled() override;

 private:
  void ShowProgress(float progress) { _slider->SetValue(progress); }

  engine::Ref<DizoriRuzCharacterMainController> _controller;
  engine::Ref<engine::Canvas> _canvas;
  engine::Ref<engine::Slider> _slider;
  COMPONENT(DizoriRuzCharacterMainView, GameplayBehaviourBase)
};

// On the win screen: its ads come first, and the way on a little later.
class DizoriRuzWon : public engine::Component {
 public:
  engine::Ref<engine::SceneObject> continueBtn;

  void OnEnabled() override;
  void OnDisabled() override;

 private:
  engine::Routine DelayButtonCRT();
  COMPONENT(DizoriRuzWon, engine::Component)
};
