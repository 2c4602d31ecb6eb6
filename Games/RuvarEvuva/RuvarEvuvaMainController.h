#pragma once

#include <vector>

#include "Engine/Interface/Label.h"
#include "Engine/Rendering/Material.h"
#include "ZidFramework/Core/GameplayBehaviours.h"

class FollowTargetTransformController;
class GameplayBehaviourInputManagerDraggable;
class GenericStraightRunnerLevelController;
class RuvarEvuvaEntityController;

// A race on columns of cubes: cubes on the track make a rider taller and faster, while walls, heat, bumps and the lead
// itself take them. What is left at the finish climbs stairs that multiply the level's coins.
class RuvarEvuvaMainController : public GameplayBehaviourBaseUpdateable {
 public:
  engine::Ref<engine::SceneObject> PlayerTemplate;
  engine::Ref<FollowTargetTransformController> FollowTargetController;
  engine::Ref<GenericStraightRunnerLevelController> LevelController;  // set up before this
  engine::Ref<GameplayBehaviourInputManagerDraggable> InputController;
  engine::Ref<engine::Transform> StartTransform;
  engine::Ref<engine::Transform> CameraTransform;  // moved along its own z as the column grows
  float CameraZOffsetPerStack = 1;                 // metres for each cube above the first
  float CameraZLerpFactor = 5;                     // share of the way per second

  float CameraZTransformTarget = 0;
  engine::Ref<RuvarEvuvaEntityController> PlayerInstance;

  void Setup() override;
  void CustomUpdate() override;

 private:
  void OnStackItemCountChanged(int count);
  COMPONENT(RuvarEvuvaMainController, GameplayBehaviourBaseUpdateable)
};

// Marks the player's rider.
class RuvarEvuvaPlayerController : public engine::Component {
 public:
  engine::Ref<RuvarEvuvaEntityController> Entity;
  COMPONENT(RuvarEvuvaPlayerController, engine::Component)
};

// At a level's end, multiplies what was earned in it by the stair that the player reached.
class RuvarEvuvaCurrencyController : public GameplayBehaviourBase {
 public:
  engine::Ref<engine::Label> MultiplierText;
  engine::Ref<engine::Label> CurrencyText;
  int CurrencyOnLevelStart = 0;

  static int GetPayout(int earned, float multiplier);  // rounded up

  void Setup() override;
  void Stop() override;
  void Unsetup(bool isQuittingGameplay) override {}
  COMPONENT(RuvarEvuvaCurrencyController, GameplayBehaviourBase)
};

// How one enemy looks.
struct RuvarEvuvaColorData {
  engine::Color Color = engine::Color::White;  // of its slider
  engine::Ref<engine::Material> Material;      // of its figure
  engine::Ref<engine::Material> TrailMaterial;
  engine::Ref<engine::Material> StackItemMaterial;
  engine::Ref<engine::Material> StackItemGradientMaterial;
  RECORD(RuvarEvuvaColorData)
};

// The enemies' looks, in their order.
class RuvarEvuvaVisualController : public engine::Component {
 public:
  std::vector<RuvarEvuvaColorData> ColorDataList;
  COMPONENT(RuvarEvuvaVisualController, engine::Component)
};
