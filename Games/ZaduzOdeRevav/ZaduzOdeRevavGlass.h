#pragma once

#include <vector>

#include "Engine/Physics/Physics.h"
#include "Engine/Rendering/Renderer.h"
#include "ZidFramework/Components/ContactRelays.h"
#include "ZidFramework/Core/GameplayBehaviours.h"
#include "ZidFramework/Core/Levels.h"

struct LevelDataSerializable_ZaduzOdeRevav : LevelDataBaseSerializable {
  int InitialBallCount = 5;  // 0 or less: as many as the ball controller says
  engine::Ref<engine::SceneObject> Template;
  RECORD(LevelDataSerializable_ZaduzOdeRevav, LevelDataBaseSerializable)
};

class LevelDataSO_ZaduzOdeRevav : public LevelDataBaseSO {
 public:
  LevelDataSerializable_ZaduzOdeRevav LevelData;

  LevelDataBaseSerializable* GetSerializableLevelData() override { return &LevelData; }
  ASSET(LevelDataSO_ZaduzOdeRevav, LevelDataBaseSO)
};

// Each tap drops a ball on panes of glass, which take one hit or several. The level is won when all are broken, and
// lost when the last ball rests before that.
class ZaduzOdeRevavMainController : public GameplayBehaviourBase {
 public:
  engine::Ref<engine::SceneObject> LevelInstance;

  void Setup() override;
  void Unsetup(bool isQuittingGameplay) override {}
  COMPONENT(ZaduzOdeRevavMainController, GameplayBehaviourBase)
};

// Marks the game's own screen.
class ZaduzOdeRevavMainView : public engine::Component {
  COMPONENT(ZaduzOdeRevavMainView, engine::Component)
};

// A piece of a pane.
class ZaduzOdeRevavShard : public engine::Component, public ICustomDestroy {
 public:
  engine::Ref<engine::Transform> MyTransform;
  engine::Ref<engine::Collider> MyCollider;  // disabled until it drops
  float DropToDestroyDelay = 4;              // seconds; 0: it stays
  bool ScaleToZeroOnDrop = true;

  void Drop();
  void CustomDestroy(bool isSilentDestroy) override;

  void OnReset() override;

 private:
  engine::Routine ScaleCRT();
  COMPONENT(ZaduzOdeRevavShard, engine::Component)
};

class ZaduzOdeRevavGlassMainController;

// A pane: cracked by its first hit, shattered by its last.
class ZaduzOdeRevavGlassController : public engine::Component, public ICustomDestroy {
 public:
  engine::Ref<engine::Rigidbody> MainRigidbody;
  engine::Ref<engine::Transform> CenterTransformReference;
  engine::Ref<engine::SceneObject> WholeRootSceneObject;  // with the collider
  engine::Ref<engine::Renderer> WholeRenderer;
  engine::Ref<engine::SceneObject> FracturedRootSceneObject;
  std::vector<engine::Ref<ZaduzOdeRevavShard>> ShardList;
  bool ApplyRandomYRotation = true;
  int InitialLifeCount = 1;                     // hits, at least 1
  SceneEventVector3 OnCurrentLifeCountChanged;  // both with its centre
  SceneEventVector3 OnBreak;

  int GetCurrentLifeCount() const { return _currentLifeCount; }
  void SetCurrentLifeCount(int value);
  void Fracture(int fractureOffset);  // negative
  void FractureCompletely() { Fracture(-_currentLifeCount); }
  void CacheShards();
  void CustomDestroy(bool isSilentDestroy) override;

  void OnReset() override;
  void OnEnabled() override;
  void OnDestroyed() override;

 private:
  void Shatter();

  engine::Ref<ZaduzOdeRevavGlassMainController> _glassMainController;
  int _currentLifeCount = 0;
  COMPONENT(ZaduzOdeRevavGlassController, engine::Component)
};

// Wins the level with its last pane. Is set up after the main controller.
class ZaduzOdeRevavGlassMainController : public GameplayBehaviourBase {
 public:
  engine::Ref<ZaduzOdeRevavMainController> MainController;
  std::vector<engine::Ref<ZaduzOdeRevavGlassController>> GlassInstancesList;  // not broken yet

  void DestroyGlass(const engine::Ref<ZaduzOdeRevavGlassController>& glass);

  void Setup() override;
  void Unsetup(bool isQuittingGameplay) override {}
  COMPONENT(ZaduzOdeRevavGlassMainController, GameplayBehaviourBase)
};
