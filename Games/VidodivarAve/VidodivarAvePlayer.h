#pragma once

#include <vector>

#include "Engine/Scene/SceneEvent.h"
#include "Engine/Scene/SceneObject.h"
#include "Games/VidodivarAve/VidodivarAveBombType.h"
#include "ZidFramework/Core/Singleton.h"

namespace engine {
class Animator;
}
class VidodivarAveEnemyBase;
class VidodivarAveLevelRunner;

enum class VidodivarAveInteractableType { Pickup, Obstacle };

// What the bomb runs into on the road.
class VidodivarAveInteractable : public engine::Component {
 public:
  engine::SceneEvent OnInteract;

  VidodivarAveInteractableType GetInteractableType() const { return _type; }
  void Interact();

 private:
  VidodivarAveInteractableType _type = VidodivarAveInteractableType::Pickup;
  bool _destroyOnInteract = false;
  COMPONENT(VidodivarAveInteractable, engine::Component)
};

// The bomb: it evolves by pickups, and goes off at an obstacle or in the enemy's base.
class VidodivarAvePlayer : public engine::Component {
 public:
  // One step of the evolution.
  class BombTypeData {
   public:
    VidodivarAveBombType GetBombType() const { return _type; }
    int GetDamage() const { return _damage; }
    const engine::Ref<engine::SceneObject>& GetModel() const { return _model; }
    const engine::Ref<engine::SceneObject>& GetVfx() const { return _vfx; }
    float GetVfxScale() const { return _vfxScale; }
    float GetShakeStrength() const { return _shakeStrength; }
    float GetShakeDuration() const { return _shakeDuration; }
    void ShowModel(bool show) const;

   private:
    VidodivarAveBombType _type = VidodivarAveBombType::Grenade;
    int _damage = 10;
    engine::Ref<engine::SceneObject> _model;
    engine::Ref<engine::SceneObject> _vfx;  // template of its explosion
    float _vfxScale = 1;
    float _shakeStrength = 0.25f;  // metres
    float _shakeDuration = 0.25f;  // seconds

   public:
    RECORD(BombTypeData)
  };

  inline static Singleton<VidodivarAvePlayer> Instance;

  engine::SceneEvent OnPickup;
  engine::SceneEvent OnEvolution;  // as the last type, at each pickup beyond a full count

  const engine::Ref<VidodivarAveLevelRunner>& GetRunner() const { return _runner; }
  int GetCurrentPickups() const { return _pickupCount; }  // since the last evolution
  int GetMaxEvolution() const { return _pickupsRequiredPerLevel; }
  VidodivarAveBombType GetCurrentBombType() const { return _currentBombTypeData.GetBombType(); }
  int GetCurrentLevel() const { return static_cast<int>(GetCurrentBombType()) + 1; }
  static int GetMaxLevel() { return static_cast<int>(VidodivarAveBombType::Futuristic) + 1; }

  void SetBombType(VidodivarAveBombType newBombType, int& damage);
  void IncreaseBombType(int& damage);
  void AddPickup();
  void Defeat(bool detonate);
  void Detonate();
  void ActivatePlayerReachedEnemyBase(const engine::Ref<VidodivarAveEnemyBase>& enemyBase);

  void OnCreated() override;
  void OnTriggerEnter(engine::Collider& other) override;

  static constexpr float kPullSeconds = 0.25f;  // onto the place where it goes off

 private:
  engine::Routine BlowUpBaseCRT(engine::Ref<VidodivarAveEnemyBase> enemyBase);

  engine::Ref<engine::SceneObject> _rootModel;  // hidden when it goes off
  engine::Ref<engine::Animator> _animator;      // with the states PlayerRunning and PlayerShaking
  std::vector<BombTypeData> _bombTypes;
  int _pickupsRequiredPerLevel = 10;
  int _scorePerPickup = 1;  // coins

  engine::Ref<VidodivarAveLevelRunner> _runner;
  BombTypeData _currentBombTypeData;
  int _currentDamage = 0;
  int _pickupCount = 0;
  bool _isAlive = true;
  COMPONENT(VidodivarAvePlayer, engine::Component)
};
