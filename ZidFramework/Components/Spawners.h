#pragma once

#include <array>
#include <vector>

#include "Engine/Math/Color.h"
#include "Engine/Math/Geometry.h"
#include "Engine/Scene/Layers.h"
#include "ZidFramework/Core/GameplayBehaviours.h"
#include "ZidFramework/Core/SafeEvent.h"
#include "ZidFramework/Core/SceneEvents.h"
#include "ZidFramework/Core/Utilities.h"

namespace engine {
class Camera;
}
class PositionController;

// Makes a crowd, each where the position controller says.
class PositionSpawnController : public engine::Component {
 public:
  void Spawn();
  void Despawn();  // everything below the parent

  void OnEnabled() override;

 private:
  engine::Ref<engine::Transform> _transform;  // their parent
  engine::Ref<engine::SceneObject> _template;
  engine::Ref<PositionController> _positionController;
  int _spawnCount = 10;
  bool _spawnOnEnable = true;
  COMPONENT(PositionSpawnController, engine::Component)
};

// Makes one thing after the other while the level is played.
class SpawnerGameplayBehaviour : public GameplayBehaviourBase {
 public:
  engine::Ref<engine::SceneObject> Template;
  bool UseTemplateList = false;
  bool UseRandomTemplateListSampling = true;  // off: each template comes once before any comes again
  std::vector<engine::Ref<engine::SceneObject>> TemplateList;
  engine::Ref<engine::Transform> SpawnTransform;        // where they appear
  engine::Vector2 SpawnInitialDelay;                    // seconds, between x and y
  engine::Vector2 SpawnPeriod{3, 3};                    // likewise, from one to the next
  engine::Ref<engine::Transform> SpawnTransformParent;  // none: the top of the scene
  SceneEventSceneObject OnSpawn;
  bool AutoClean = false;  // forgets those that others destroyed
  int AutoCleanEach = 10;  // after so many
  std::vector<engine::Ref<engine::SceneObject>> InstanceList;

  void Despawn(engine::Ref<engine::SceneObject> instance);

  void Setup() override;
  void Stop() override;
  void Unsetup(bool isQuittingGameplay) override;

 private:
  engine::Routine SpawnCRT();
  void Spawn();
  engine::Ref<engine::SceneObject> ChooseTemplate();

  ShuffleBag _indices;
  int _autoCleanCurrentCount = 0;
  COMPONENT(SpawnerGameplayBehaviour, GameplayBehaviourBase)
};

// Keeps a stream of things ahead of a target that goes one way.
class PositionBasedSpawnerBehaviour : public GameplayBehaviourBaseUpdateable {
 public:
  engine::Vector3 TargetPositionAxisMultiplier{0, 0, 1};  // the way the stream goes
  engine::Vector3 HorizontalVector{1, 0, 0};
  engine::Vector3 VerticalVector{0, 1, 0};
  engine::Vector3 Offset{0, 20, 50};       // where it begins
  float InitialSpawnDistance = 50;         // so long at the start of the level
  float ForwardSpawnDistance = 50;         // so far ahead of the target later
  engine::Vector2 AxisOffsetRange{5, 10};  // from one to the next
  engine::Vector2 HorizontalRange{-15, 15};
  engine::Vector2 VerticalRange{-5, 5};
  engine::Vector3 ScaleRangeMin{1, 1, 1};
  engine::Vector3 ScaleRangeMax{1, 1, 1};
  engine::Vector3 RotationRangeMin;  // degrees
  engine::Vector3 RotationRangeMax;
  std::vector<engine::Ref<engine::SceneObject>> TemplateList;
  engine::Ref<engine::Transform> TargetTransform;  // set by the game
  float LastAxisPosition = 0;
  std::vector<engine::Ref<engine::SceneObject>> InstanceList;

  void Setup() override;
  void Unsetup(bool isQuittingGameplay) override;
  void CustomUpdate() override;

 private:
  void SpawnUpTo(float distance);
  void Spawn();
  COMPONENT(PositionBasedSpawnerBehaviour, GameplayBehaviourBaseUpdateable)
};

// Finds free places on the ground just out of the camera's sight, for the game to put something there. The camera looks
// down, so that all corners of the screen show ground.
class SpawnOutOfScreenController : public engine::Component {
 public:
  engine::Ref<engine::Camera> Camera;  // none: the main one
  bool AlwaysDrawGizmos = true;        // for authoring tools
  engine::Color GizmoColor = engine::Color::Red;
  int SpawnAttemptPositionCount = 5;  // places tried each time
  float SpawnDelayTime = 0.5f;        // seconds
  bool CanSpawn = true;
  engine::LayerMask SpawnCheckLayerMask = engine::LayerMask::All();  // what is in the way, and what is ground
  float SpawnCheckRadius = 0.4f;                                     // the room that is needed
  float SpawnCheckUpOffset = 0.1f;                                   // that much above the ground
  float SpawnCheckGroundedOffset = 2;                                // how far down ground may be
  float SpawnCheckEdgeDistance = 0.5f;                               // from the edge of what is seen
  SafeEvent<engine::Vector3> OnSpawnPositionReady;                   // the middle of the free room

  void StartSpawning();
  void StopSpawning();
  std::vector<engine::Ray> GetScreenEdgeRays();  // bottom left, top left, top right, bottom right

  void OnDrawLines() override;

 private:
  engine::Routine SpawnCRT();
  void Search();
  std::array<engine::Vector3, 4> GetSeenGround();
  COMPONENT(SpawnOutOfScreenController, engine::Component)
};

class SpawnObjectBehaviour : public engine::Component {
 public:
  engine::Ref<engine::SceneObject> TemplateToInstantiate;
  engine::Ref<engine::Transform> RootTransform;  // its parent; none: as placed in the template
  engine::Vector3 PositionOffset;
  bool IsPositionOffsetLocal = true;  // from the root, else from the origin

  void Execute();
  COMPONENT(SpawnObjectBehaviour, engine::Component)
};

// Shows one of several.
class EnableRandomObject : public engine::Component {
 public:
  bool ExecuteOnEnable = false;
  std::vector<engine::Ref<engine::SceneObject>> SceneObjectList;
  engine::Ref<engine::SceneObject> EnabledObject;

  void Execute();

  void OnEnabled() override;
  COMPONENT(EnableRandomObject, engine::Component)
};

// Shows some of several.
class EnableRandomObjectCount : public engine::Component {
 public:
  engine::Vector2Int CountToEnable{8, 10};  // between x and y, both included
  std::vector<engine::Ref<engine::SceneObject>> ObjectList;

  void OnEnabled() override;
  COMPONENT(EnableRandomObjectCount, engine::Component)
};
