#pragma once

#include "Games/VidovevevAveriru/VidovevevAveriruPlayer.h"
#include "ZidFramework/Core/Singleton.h"

// On a fist, 2 units along z below its limb: stretches, thins and turns that limb, and lets it spring back.
class VidovevevAveriruArmBase : public engine::Component {
 public:
  virtual void DragArm(const engine::Vector3& posToDrag, bool isInCoroutine);  // true: not the player's own drag
  void BounceToIdle();

  void OnCreated() override { _beginningFistScale = GetTransform().GetLocalScale(); }
  void OnFirstFrame() override;

 protected:
  virtual engine::Vector2 GetAngleLimits() const = 0;
  virtual float TimeScaledByBounceSine(float t) const = 0;  // how much of the stretch is left
  static float GetHump(float u) { return u == 0 ? 1 : std::abs(std::sin(u * u) / (u * u)); }

  engine::Ref<engine::Transform> _limbTransform;  // stands at the shoulder
  float _bounceFrequency = 0;
  float _bounceStartTime = 0;
  bool _endsBounceAsDrag = false;

 private:
  engine::Routine BounceCRT();

  engine::Ref<VidovevevAveriruPlayerCharacterController> _playerCharacterController;  // may be none
  float _baseBounceLength = 0;  // through the frequency, the seconds of a bounce
  engine::Vector2 _lengthConstraints;
  engine::Vector3 _beginningLimbScale{1, 1, 1};
  engine::Vector3 _beginningFistScale;
  float _beginningDistance = 0;
  engine::RoutineHandle _bounceCoroutine;
  COMPONENT(VidovevevAveriruArmBase, engine::Component)
};

// The arm that the player drags. The faster its fist moves, the further and harder it hits.
class VidovevevAveriruArmController : public VidovevevAveriruArmBase {
 public:
  engine::SceneEvent OnObstacleHit;
  engine::SceneEvent OnPickedUp;  // for its sound

  void DragArm(const engine::Vector3& posToDrag, bool isInCoroutine) override;
  void ShootRay();
  engine::Vector3 GetSpeedRay(const engine::Vector3& speed) const;
  float TimeScaledByBounceSine(float t) const override { return GetHump(_bounceFrequency * t + 0.5f); }

  void OnFirstFrame() override;
  void OnFrame() override { _limbTransform->SetPosition(_armTransformFollow->GetPosition() + _armFollowOffset); }
  void OnPhysicsStep() override;

 private:
  engine::Vector2 GetAngleLimits() const override { return _minMaxAngle; }

  engine::Vector2 _minMaxAngle;       // degrees from straight ahead, to the right
  float _minSpeed = 0;                // units per second on an axis; up to this it counts as none
  float _rayLengthMultiplier = 0;     // length for each unit of speed
  float _pushStrengthMultiplier = 0;  // push for each unit of length
  engine::LayerMask _obstacleLayer;
  std::vector<engine::Vector3> _rayOffsets;  // from the fist
  engine::Ref<engine::Transform> _armTransformFollow;
  bool _isDragged = false;
  engine::Vector3 _lastPos;
  engine::Vector3 _armFollowOffset;
  COMPONENT(VidovevevAveriruArmController, VidovevevAveriruArmBase)
};

// An arm that hits nothing, for designers to wire.
class VidovevevAveriruPushArmController : public VidovevevAveriruArmBase {
 public:
  VidovevevAveriruPushArmController() {
    _bounceStartTime = 0.01f;
    _endsBounceAsDrag = true;
  }

 private:
  engine::Vector2 GetAngleLimits() const override { return {-_maxAngle, _maxAngle}; }
  float TimeScaledByBounceSine(float t) const override { return GetHump((t + 0.5f) * _bounceFrequency); }

  float _maxAngle = 0;  // degrees to either side
  COMPONENT(VidovevevAveriruPushArmController, VidovevevAveriruArmBase)
};

// Shows its effects by turns. Each switches itself off again.
class VidovevevAveriruHitEffectsPoolManager : public engine::Component {
 public:
  inline static Singleton<VidovevevAveriruHitEffectsPoolManager> Instance;

  void Play(const engine::Vector3& position);

  void OnCreated() override;

 private:
  std::vector<engine::Ref<engine::Transform>> _particlesToPool;
  std::size_t _currentIndex = 0;
  COMPONENT(VidovevevAveriruHitEffectsPoolManager, engine::Component)
};
