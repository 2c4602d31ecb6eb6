#pragma once

#include "Engine/Scene/Layers.h"
#include "Engine/Scene/Scene.h"

namespace engine {
class Animator;
}
class ZovodOdaParticleSystemGroupEmit;
class ZovodOdaPlayerController;

// One thief. It stands until the crowd touches it, glides to its slot, and wanders about that from then on. Only one
// that has reached its slot can die.
class ZovodOdaThiefController : public engine::Component {
 public:
  void Initialize(const engine::Ref<engine::Transform>& target, const engine::Vector3& offset, float maxX,
                  const engine::Ref<ZovodOdaPlayerController>& player,
                  const engine::Ref<ZovodOdaParticleSystemGroupEmit>& particleEmitter, bool lerpToPos);
  void Die();
  void Win();
  void SetRandomOffset();
  engine::Vector3 GetRandomVector() const;

  bool IsInCrowd() const { return static_cast<bool>(_player); }
  bool IsDead() const { return _isDead; }

  void OnFrame() override;
  void OnLateFrame() override;
  void OnPhysicsStep() override;
  void OnDrawLines() override;

 private:
  engine::Routine LerpToPosition(engine::Ref<engine::Transform> target);
  void PlaceOnTrack(engine::Vector3 position);
  void LookForLoot();

  engine::Vector2 _minMaxRandomPositionOffset;    // metres that it wanders
  engine::Vector2 _minMaxTimeBeforeRandomChange;  // seconds until it wanders on; also those of the glide
  engine::LayerMask _layerToCheck;                // what kills it
  float _collisionRadius = 0;                     // metres
  engine::Ref<engine::Animator> _animator;        // with the triggers "Run", "Carry" and "Win"
  float _minimalDistanceBetweenPos = 0;           // metres in a frame that turn it
  float _lerpSpeed = 0;                           // share of the turn per second
  float _distanceForCheck = 0;                    // metres that it looks up for loot
  engine::LayerMask _objectLayer;                 // of the loot

  engine::Vector3 _lastPos;
  engine::Ref<ZovodOdaPlayerController> _player;
  engine::Vector3 _movementOffset;  // its slot
  engine::Vector3 _currentRandomOffset;
  engine::Vector3 _lastRandomOffset;
  engine::Ref<engine::Transform> _target;  // none while it stands or glides
  float _maxX = 0;
  float _timer = 0;
  float _currentMaxTimer = 0;
  bool _isObjectAbove = false;
  bool _isDead = false;
  engine::Ref<ZovodOdaParticleSystemGroupEmit> _particleEmitter;
  COMPONENT(ZovodOdaThiefController, engine::Component)
};
