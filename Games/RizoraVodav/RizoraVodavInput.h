#pragma once

#include "Engine/Math/Geometry.h"
#include "ZidFramework/Core/GameplayBehaviours.h"

class CameraManager;
class GameplayBehaviourInputManagerDraggable;
class RizoraVodavMainController;

// Hold to aim. Ahead of the boxer the aim follows the finger; behind him it goes the other way, as with a sling.
class RizoraVodavInputController : public engine::Component {
 public:
  engine::SceneEvent OnDragStart;
  engine::SceneEvent OnDragEnd;
  float AngleLimit = 30;       // degrees to each side, at the screen's edges
  float InputPlaneHeight = 1;  // metres: of the plane that is touched, and of the aim above this object

  engine::Ray GetCurrentAimRay() const;
  bool IsDragging() const { return _isDragging; }
  void SetIsDragging(bool value);  // raises its event every time

  void OnCreated() override;
  void OnFrame() override;

 private:
  void Aim(const engine::Vector3& touched);

  engine::Ref<CameraManager> _cameraManager;
  bool _isDragging = false;
  engine::Vector3 _aimDirection = engine::Vector3::Forward;
  COMPONENT(RizoraVodavInputController, engine::Component)
};

// The simpler way to play: drag to move sideways, release to punch straight ahead.
class RizoraVodavInputControllerUpdateable : public GameplayBehaviourBase {
 public:
  engine::Ref<RizoraVodavMainController> MainController;
  engine::Ref<GameplayBehaviourInputManagerDraggable> InputDraggable;
  float DragScaleX = 100;  // metres for a drag across the screen

  void OnCreated() override;
  void Setup() override {}
  void Unsetup(bool isQuittingGameplay) override {}

 private:
  void OnDragged(const engine::Vector3& way);
  void OnReleased();
  COMPONENT(RizoraVodavInputControllerUpdateable, GameplayBehaviourBase)
};
