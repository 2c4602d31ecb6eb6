#pragma once

#include "Engine/Math/Curve.h"
#include "Engine/Physics/Rigidbody.h"
#include "Engine/Scene/Layers.h"
#include "Games/DadazUredideDeda/DadazUredideDedaViews.h"
#include "ZidFramework/Components/Ragdoll.h"
#include "ZidFramework/Core/SafeEvent.h"

// A floor that only one team may walk on.
class IDadazUredideDedaTeamFloor {
 public:
  virtual int GetRestrictedToTeam() const = 0;

 protected:
  ~IDadazUredideDedaTeamFloor() = default;
};

// A racer, the player's or a rival: the fatter the slower, and whoever is thinner falls over when two meet. Its origin
// lies above its feet, by less than a metre.
class DadazUredideDedaCharacterController : public engine::Component {
 public:
  SafeEvent<float> OnFatAmountChange;
  engine::Ref<engine::Rigidbody> MyRigidbody;
  float MaxMovementSpeed = 6;  // metres per second, without fat
  float Acceleration = 30;     // metres per second squared
  float Drag = 10;             // how fast sideways speed dies away, per second
  float TurnSpeed = 720;       // degrees per second
  engine::LayerMask FloorMask;
  engine::Curve MaxSpeedOverFatCurve = engine::Curve::Linear(0, 1, 1, 0.3f);
  int Team = 0;  // 0 is the player's
  engine::Ref<DadazUredideDedaCharacterViewController> ViewController;
  engine::Ref<GenericRagdoll> Ragdoll;

  static engine::Ref<DadazUredideDedaCharacterController> Of(
      const engine::Ref<engine::Rigidbody>& body);  // none of a limb

  void SetTargetDirection(const engine::Vector3& direction);  // of length 1 at full speed
  float GetCurrentFatAmount() const { return _currentFatAmount; }
  bool ChangeFat(float amount);
  void Knockback(const engine::Vector3& force, float time);  // an impulse, and seconds of stun
  void FallOver(const engine::Vector3& normal);
  void FallOverTest() { FallOver({}); }

  void OnCreated() override;
  void OnPhysicsStep() override;
  void OnFrame() override;
  void OnCollisionBegin(const engine::Collision& collision) override;

 private:
  void KeepOnFloor();
  void Accelerate(const engine::Vector3& direction, float amount);
  void Turn(const engine::Vector3& direction, float amount);
  bool IsFloored(const engine::Vector3& position) const;

  engine::Vector3 _targetMovementDirection;
  float _targetMovementAmount = 0;
  float _currentFatAmount = 0;
  float _stunlockTime = 0;  // seconds left
  engine::Vector3 _lastFooting;
  COMPONENT(DadazUredideDedaCharacterController, engine::Component)
};
