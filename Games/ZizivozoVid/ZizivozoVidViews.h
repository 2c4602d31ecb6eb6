#pragma once

// What the player's template shows on the screen.

#include <vector>

#include "Engine/Interface/Canvas.h"
#include "Engine/Interface/Graphic.h"
#include "Games/ZizivozoVid/ZizivozoVidMainController.h"
#include "ZidFramework/Effects/TimedEvents.h"

// A heart for each point of health.
class ZizivozoVidHealthView : public engine::Component {
 public:
  struct HealthDataView {
    engine::Ref<engine::Image> FrontImage;  // the filled heart
    RECORD(HealthDataView)
  };

  void OnCreated() override;
  void OnDestroyed() override;

 private:
  void Show(float health, float initial);
  void Hide() { _canvas->SetEnabled(false); }

  engine::Ref<ZizivozoVidHealthEntityController> _healthController;
  engine::Ref<engine::Canvas> _canvas;
  std::vector<HealthDataView> _healthDataViewList;
  COMPONENT(ZizivozoVidHealthView, engine::Component)
};

// How long the bat still knocks out with one hit.
class ZizivozoVidOneShotView : public engine::Component {
 public:
  void OnCreated() override;
  void OnDestroyed() override;

 private:
  void Show(float old, float seconds, float maximum);
  void Hide();

  engine::Ref<ZizivozoVidBatController> _batController;
  engine::Ref<engine::Canvas> _canvas;
  engine::Ref<engine::Image> _image;  // a filled one
  COMPONENT(ZizivozoVidOneShotView, engine::Component)
};

// The struggle for the bat.
class ZizivozoVidCatcherView : public engine::Component {
 public:
  engine::SceneEvent OnLock;
  engine::SceneEvent OnUnlock;
  engine::SceneEvent OnTaken;

  void OnCreated() override;

 private:
  void Change(bool isLocked, const engine::SceneEvent& event);

  engine::Ref<ZizivozoVidBatController> _batController;
  engine::Ref<engine::Canvas> _canvas;
  engine::Ref<engine::Image> _fillImage;
  COMPONENT(ZizivozoVidCatcherView, engine::Component)
};

// A blinking arrow on the side of the next lever.
class ZizivozoVidBlockadeView : public engine::Component {
 public:
  void OnCreated() override;

 private:
  void Show(bool isLeft);
  void Hide();

  engine::Ref<engine::Canvas> _leftCanvas;
  engine::Ref<engine::Canvas> _rightCanvas;
  engine::Ref<RepeatableSceneObjectActivationTween> _leftTween;
  engine::Ref<RepeatableSceneObjectActivationTween> _rightTween;
  engine::Ref<ZizivozoVidPlayerController> _zizivozoVidPlayerController;
  COMPONENT(ZizivozoVidBlockadeView, engine::Component)
};
