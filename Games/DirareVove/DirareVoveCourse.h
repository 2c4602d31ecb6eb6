#pragma once

#include "Engine/Physics/Rigidbody.h"
#include "ZidFramework/Core/SceneEvents.h"
#include "ZidFramework/Geometry/PerlinOneDirectionalTerrain.h"
#include "ZidFramework/Geometry/StraightRunnerLevel.h"

// Vector2 fields in this file are ranges to draw from.

// Gives the cave's floor, or its roof, new hills for each level. It is set up after the lane kit.
class DirareVoveRandomizePerlinOneDirectionalTerrainBehaviour : public GameplayBehaviourBase {
 public:
  engine::Ref<GenericStraightRunnerLevelController> LevelController;
  engine::Ref<PerlinOneDirectionalTerrain> Terrain;
  engine::Vector2 AmplitudeRange{4, 6};
  engine::Vector2 FrequencyRange{0.15f, 0.25f};
  engine::Vector2 FrequencyOffsetRange;
  float TerrainStartOffset = 5;                   // the z at which it begins
  float TerrainLengthBeforeFinishLineOffset = 5;  // metres that it leaves free
  bool UseFrequencyScalePerLength = true;
  float FrequencyScalePer100Units = 100;  // the length at which the frequency is as drawn

  void RandomizeTerrain();

  void Setup() override { RandomizeTerrain(); }
  void Unsetup(bool isQuittingGameplay) override {}
  COMPONENT(DirareVoveRandomizePerlinOneDirectionalTerrainBehaviour, GameplayBehaviourBase)
};

// Scatters pickups between floor and roof. It is set up after both.
class DirareVovePickupController : public GameplayBehaviourBase {
 public:
  using Strip = DirareVoveRandomizePerlinOneDirectionalTerrainBehaviour;

  struct PickupData {
    enum class AnchoringType { Top, Bottom, Center };

    AnchoringType CurrentAnchoringType = AnchoringType::Center;
    engine::Ref<engine::SceneObject> Template;
    engine::Vector2 YRange{-1, 1};       // metres above the anchor
    engine::Vector2 ZOffsetRange{2, 2};  // metres from one to the next
    RECORD(PickupData)
  };

  engine::Ref<Strip> BottomTerrain;
  engine::Ref<Strip> TopTerrain;
  std::vector<PickupData> DataList;
  bool CanGenerate = true;
  float DistanceFromStart = 5;  // these two: metres of the strips that stay free
  float DistanceFromEnd = 5;
  std::vector<engine::Ref<engine::SceneObject>> InstanceList;

  static bool IsTerrainOk(const engine::Ref<Strip>& t) { return t && t->Terrain && !t->Terrain->Points.empty(); }
  void GeneratePickups();
  void DestroyPickups();

  void Setup() override { GeneratePickups(); }
  void Unsetup(bool isQuittingGameplay) override { DestroyPickups(); }

 private:
  void Scatter(const PickupData& kind);
  engine::Vector3 GetAnchor(PickupData::AnchoringType type, std::size_t index) const;
  COMPONENT(DirareVovePickupController, GameplayBehaviourBase)
};

// Refills the magazine.
class DirareVoveBulletPickup : public engine::Component {
 public:
  bool UseAmount = true;  // else by the share
  int BulletRefillAmount = 12;
  float BulletRefillPercentage = 1;  // 1 is a full magazine
  SceneEventVector3 OnPlayerTrigger;

  void OnTriggerEnter(engine::Collider& other) override;
  COMPONENT(DirareVoveBulletPickup, engine::Component)
};

// Pushes the figure: once in a frame, however many of its limbs come in.
class DirareVovePowerUpPickup : public engine::Component {
 public:
  float ForceAmount = 10;
  engine::ForceMode ForceMode = engine::ForceMode::Impulse;
  engine::Ref<engine::Transform> ForceTransform;  // the push goes along its forward
  bool DestroyOnPlayerTrigger = false;
  SceneEventVector3 OnPlayerTrigger;

  void OnTriggerEnter(engine::Collider& other) override;

 private:
  long long _lastForceFrame = -1;
  COMPONENT(DirareVovePowerUpPickup, engine::Component)
};

// Whatever lies on its object or below loses the level.
class DirareVoveObstacle : public engine::Component {
 public:
  engine::Ref<engine::Transform> ScalePivot;  // none: it keeps its height
  engine::Vector2 HeightRange{2, 8};

  void OnCreated() override;
  COMPONENT(DirareVoveObstacle, engine::Component)
};
