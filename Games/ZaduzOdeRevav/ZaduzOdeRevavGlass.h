#pragma once

#include <vector>

#include "Engine/Physics/Physics.h"
#include "Engine/Rendering/Renderer.h"
#include "Games/ZaduzOdeRevav/ZaduzOdeRevavMainController.h"
#include "ZidFramework/Components/ContactRelays.h"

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
