#pragma once

// What unloading and setting up share: things from a template of the level, carried by the finger.

#include "Engine/Physics/Physics.h"
#include "Games/Roduzo/RoadieActivities.h"
#include "ZidFramework/Core/InputManagers.h"

class RoadieMainDraggableController : public GameplayBehaviourBaseUpdateable {
 public:
  // Pixels on the screen.
  virtual void Press(const engine::Vector3& pos) = 0;
  virtual void UpdateDragPos(const engine::Vector3& pos) = 0;
  virtual void Release(const engine::Vector3& pos) = 0;
  static engine::Vector3 ScreenPosToTargetYPos(const engine::Vector3& pos, float targetY);
  static engine::Vector3 ScreenPosToTargetZPos(const engine::Vector3& pos, float targetZ);

  void Stop() override;
  void Unsetup(bool isQuittingGameplay) override;
  void CustomUpdate() override {}

 protected:
  static engine::Ray GetRay(const engine::Vector3& pos);
  // Without a template there is nothing to carry.
  engine::SceneObject& SpawnObjects(const engine::Ref<engine::SceneObject>& original,
                                    const engine::Ref<engine::Transform>& root);
  void ReportEmpty() const;

  engine::Ref<RoadieLogicController> _logicController;
  engine::LayerMask _dragObjectsLayerMask = engine::LayerMask::All();

 private:
  void RemoveObjects();

  engine::Ref<engine::SceneObject> _levelInstanceObjectsRoot;
  COMPONENT(RoadieMainDraggableController, GameplayBehaviourBaseUpdateable)
};

// Hands the finger on while there is work to do.
class RoadieCarryingLogicController : public RoadieLogicController {
 public:
  const engine::Ref<GameplayBehaviourInputManagerDraggable>& GetInputDraggable() const { return _inputDraggable; }

  void OnFirstFrame() override;

 private:
  engine::Ref<GameplayBehaviourInputManagerDraggable> _inputDraggable;
  engine::Ref<RoadieMainDraggableController> _mainDraggableController;
  COMPONENT(RoadieCarryingLogicController, RoadieLogicController)
};

// The names that designers know it by.
class RoadieUnloadingLogicController : public RoadieCarryingLogicController {
  COMPONENT(RoadieUnloadingLogicController, RoadieCarryingLogicController)
};
class RoadieSettingUpLogicController : public RoadieCarryingLogicController {
  COMPONENT(RoadieSettingUpLogicController, RoadieCarryingLogicController)
};
