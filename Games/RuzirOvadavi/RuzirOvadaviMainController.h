#pragma once

#include "Engine/Interface/Canvas.h"
#include "Engine/Interface/Label.h"
#include "Engine/Interface/Widgets.h"
#include "Games/RuzirOvadavi/RuzirOvadaviCamera.h"

// How far the dummies have got, and how many there are.
class RuzirOvadaviGameplayUi : public engine::Component {
 public:
  engine::Ref<engine::Slider> ProgressSlider;
  engine::Ref<engine::Label> RemainingText;
  engine::Ref<engine::Canvas> Canvas;

  void SetVisible(bool isVisible) { Canvas->SetEnabled(isVisible); }
  void SetRemainingDummies(int count) { RemainingText->SetNumber(count); }
  void SetLevelProgress(float progress) { ProgressSlider->SetValue(progress); }
  COMPONENT(RuzirOvadaviGameplayUi, engine::Component)
};

// A crowd of dummies walks down a road, and a tap springs the traps that the first of them has reached. The level is
// won when none is left, and lost when one gets to the end.
class RuzirOvadaviMainController : public GameplayBehaviourBaseUpdateable {
 public:
  SafeEvent<engine::Ref<RuzirOvadaviTrapZone>> OnTrapZoneChanged;
  engine::Ref<RuzirOvadaviCameraController> CameraController;
  engine::Ref<RuzirOvadaviGameplayUi> UiController;

  engine::Ref<RuzirOvadaviLevelController> LevelInstance;

  const engine::Ref<RuzirOvadaviTrapZone>& GetCurrentZone() const { return _currentZone; }

  void Setup() override;
  void Unsetup(bool isQuittingGameplay) override;
  void CustomUpdate() override;

 private:
  void FollowLeader();
  void DummyDiedListener();
  void LevelInstance_OnGoalReached(const engine::Ref<RuzirOvadaviDummyController>& dummy);

  engine::Ref<RuzirOvadaviTrapZone> _currentZone;
  COMPONENT(RuzirOvadaviMainController, GameplayBehaviourBaseUpdateable)
};

// Stops time at the first trap of the first level, until the player taps.
class RuzirOvadaviTutorialController : public GameplayBehaviourBaseUpdateable {
 public:
  engine::Ref<engine::Canvas> Canvas;

  void Display();

  void Setup() override;
  void Unsetup(bool isQuittingGameplay) override;
  void CustomUpdate() override;

 private:
  void MainController_OnTrapZoneChanged(const engine::Ref<RuzirOvadaviTrapZone>& zone);

  bool _wasDisplayed = false;
  COMPONENT(RuzirOvadaviTutorialController, GameplayBehaviourBaseUpdateable)
};

// Puts arrows over the traps that a tap would fire. It stands on or below the main controller.
class RuzirOvadaviTrapIndicatorController : public GameplayBehaviourBase {
 public:
  engine::Ref<engine::SceneObject> ArrowTemplate;

  void Setup() override;
  void Stop() override { TrapZoneChangeListener(nullptr); }  // the camera looks closely at who got through
  void Unsetup(bool isQuittingGameplay) override { TrapZoneChangeListener(nullptr); }

 private:
  void TrapZoneChangeListener(const engine::Ref<RuzirOvadaviTrapZone>& zone);
  void ZoneTriggerListener();

  std::vector<engine::Ref<engine::SceneObject>> _arrowInstances;
  engine::Ref<RuzirOvadaviTrapZone> _currentZone;
  COMPONENT(RuzirOvadaviTrapIndicatorController, GameplayBehaviourBase)
};
