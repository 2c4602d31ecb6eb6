#pragma once

// What the player and the other figures are made of.

#include "Engine/Physics/Rigidbody.h"
#include "ZidFramework/Components/AnimatorComponents.h"
#include "ZidFramework/Components/Health.h"
#include "ZidFramework/Geometry/CustomLineRenderer.h"

// Goes along z by its body's velocity, or where it is moved to.
class ZizivozoVidMovingEntityController : public engine::Component {
 public:
  SafeEvent<float> OnCurrentSpeedChanged;

  const engine::Ref<engine::Rigidbody>& GetMyRigidbody() const { return _myRigidbody; }
  float GetCurrentSpeed() const { return _currentSpeed; }

  void SetSpeed(float speed);
  void SetVelocityMode(bool value) { _useVelocityMode = value; }
  void Rotate(const engine::Quaternion& rotation) { _rotationTransform->SetRotation(rotation); }
  void Move(const engine::Vector3& position, const engine::Quaternion& rotation);
  void Stop();

  void OnReset() override;
  void OnPhysicsStep() override;

 private:
  engine::Ref<engine::Transform> _myTransform;
  engine::Ref<engine::Rigidbody> _myRigidbody;
  engine::Ref<engine::Transform> _rotationTransform;  // what is turned
  float _currentSpeed = 5;                            // units per second
  bool _useVelocityMode = true;                       // off: it leaves the body's velocity alone
  COMPONENT(ZizivozoVidMovingEntityController, engine::Component)
};

// Stands or runs, as fast as its moving entity goes.
class ZizivozoVidEntityAnimationController : public engine::Component {
 public:
  void OnReset() override;
  void OnCreated() override;
  void OnFirstFrame() override { Animate(_movingController->GetCurrentSpeed()); }

 private:
  void Animate(float speed);

  engine::Ref<ZizivozoVidMovingEntityController> _movingController;
  engine::Ref<SimpleAnimationController> _animationController;
  float _speedMaxRange = 1;                     // units per second that count as full speed
  float _speedAnimationFactor = 1;              // the animation's speed then
  engine::Vector2 _speedFactorRange{0.75f, 1};  // bounds the share of full speed
  COMPONENT(ZizivozoVidEntityAnimationController, engine::Component)
};

// Of the player, and of all that the bat can hit.
class ZizivozoVidHealthEntityController : public HealthEntityController {
  COMPONENT(ZizivozoVidHealthEntityController, HealthEntityController)
};

// A mark without behaviour.
class ZIzivozoVidPoliceController : public engine::Component {
  COMPONENT(ZIzivozoVidPoliceController, engine::Component)
};

// A ribbon, and what draws it behind a transform.
class ZizivozoVidPointVectorTrailGenerator : public CustomLineRenderer {
  COMPONENT(ZizivozoVidPointVectorTrailGenerator, CustomLineRenderer)
};
class ZizivozoVidPointVectorTrailController : public CustomLineRendererTrailController {
  COMPONENT(ZizivozoVidPointVectorTrailController, CustomLineRendererTrailController)
};

// Poses one tree of transforms like another of the same build.
class ZizivozoVidTransformCopyHierarchy : public engine::Component {
 public:
  engine::Ref<engine::Transform> Source;
  engine::Ref<engine::Transform> Target;

  void Apply();
  COMPONENT(ZizivozoVidTransformCopyHierarchy, engine::Component)
};
