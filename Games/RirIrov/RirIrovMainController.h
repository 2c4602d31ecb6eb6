#pragma once

#include "Games/RirIrov/RirIrovEggController.h"
#include "ZidFramework/Core/InputManagers.h"

// Keeps behind and above the egg, on the side away from the goal. The camera below it has to look along its -x.
class RirIrovCameraController : public GameplayBehaviourBaseUpdateable {
 public:
  enum class MoveLerpType { MoveTowards, Lerp };

  float HeightOffset = 5;  // these two: metres
  float BehindOffset = 5;
  engine::Ref<engine::Transform> MyTransform;
  float LerpFactor = 10;  // share of the way, or metres, per second; 0 or less snaps
  MoveLerpType CurrentMoveLerpType = MoveLerpType::Lerp;
  engine::Ref<engine::Transform> Goal;
  engine::Ref<engine::Transform> Target;

  void UpdateCamera(bool isInstant);
  void CustomUpdate() override {}
  void OnLateFrame() override { UpdateCamera(false); }
  void OnReset() override;
  COMPONENT(RirIrovCameraController, GameplayBehaviourBaseUpdateable)
};

// An egg rolls down from track to track, and drags turn and tip the one that it is above. The level is won at the goal;
// a loss is raised by the scene, and breaks the egg.
class RirIrovMainController : public GameplayBehaviourBaseUpdateable {
 public:
  engine::Ref<engine::SceneObject> DefaultEggTemplate;
  engine::Ref<GameplayBehaviourInputManagerDraggable> InputManagerDraggable;
  engine::Ref<RirIrovCameraController> CameraController;
  bool UseAccumulatedDeltaAsMovementFactor = true;
  float AccumulatedDeltaReductionSpeed = 0;  // per second
  bool ForceChangeTargetsAndGoals = false;   // egg and goal come from the two lists, by the level's number
  std::vector<engine::Ref<engine::Material>> EggMaterialList;
  std::vector<engine::Ref<engine::SceneObject>> GoalList;  // placed at the world's origin

  engine::Ref<engine::SceneObject> LevelInstance;
  std::vector<engine::Ref<RirIrovControllableObject>> AllControllableObjectsList;
  engine::Ref<RirIrovEggController> EggController;
  engine::Ref<RirIrovControllableObject> CurrentControllableObject;
  bool HadOffsetThisFrame = false;

  float GetAccumulatedDeltaAmount() const { return _accumulatedDeltaAmount; }  // how busy the finger is, 0 to 1
  void SetAccumulatedDeltaAmount(float amount);
  void QueryControllableObjects();

  void Setup() override;
  void Unsetup(bool isQuittingGameplay) override;
  void CustomUpdate() override;
  void OnCreated() override;

 private:
  engine::Ref<RirIrovEggController> LayEgg();
  engine::Ref<engine::Transform> PlaceGoal();
  void OnDragChangedDeltaFromLastMove(engine::Vector3 delta);
  void OnDragReleased();

  float _accumulatedDeltaAmount = 0;
  COMPONENT(RirIrovMainController, GameplayBehaviourBaseUpdateable)
};
