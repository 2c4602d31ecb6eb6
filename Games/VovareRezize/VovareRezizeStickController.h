#pragma once

#include "Engine/Physics/Collision.h"
#include "Engine/Physics/Physics.h"
#include "Engine/Physics/Rigidbody.h"
#include "Engine/Rendering/Renderer.h"
#include "ZidFramework/Core/SceneEvents.h"

// The stick: is kicked away from whatever its colliders tagged "Player" touch, and slid sideways by the finger.
class VovareRezizeStickController : public engine::Component {
 public:
  SceneEventColor OnSetColor;

  void Rotate(float delta);  // slides it, by the finger's way in metres
  void AddForce(const engine::Vector3& force, bool isScaledWithUp = true,
                engine::ForceMode forceMode = engine::ForceMode::Impulse);
  void ScaleForces(float scale);
  void UnlockZRotation() { _myRigidbody->Constraints ^= engine::FreezeRotationZ; }
  void SetColor(const engine::Color& color);
  void SetLimits(const engine::Vector3& center, const engine::Vector3& bounds);
  void SubscribeOnCollide(engine::Callback<engine::Vector3> callback) { _onCollide.AddListener(callback); }

  void OnPhysicsStep() override;
  void OnCollisionBegin(const engine::Collision& collision) override;
  void OnCollisionStay(const engine::Collision& collision) override;
  void OnTriggerEnter(engine::Collider& other) override;

 private:
  engine::Vector3 FindSlideEnd(const engine::Vector3& step) const;
  engine::Vector3 GetPushAxis(const engine::Vector3& point, const engine::Vector3& normal) const;

  engine::Ref<engine::Rigidbody> _myRigidbody;
  engine::Ref<engine::Transform> _centerTransform;  // its up is the long axis
  engine::Ref<engine::Renderer> _renderer;
  float _rotateScale = 10;  // metres of sliding for one of the finger
  float _length = 3;        // what touches further than half of it from the centre is an end
  engine::Vector3 _additionalGravity{0, -9.81f, 0};
  float _additionalGravityScale = 1;
  bool _useVelocityLimit = false;
  float _velocityLimit = 20;
  float _preserveVelocityOnCollisionFactor = 0;  // 0: each bounce begins at rest
  float _force = 30;                             // along the axis, when an end bounces
  float _normalForce = 5;                        // away from the surface, at every bounce
  engine::ForceMode _forceMode = engine::ForceMode::Impulse;
  engine::LayerMask _layerMask = engine::LayerMask::All();  // what stops a slide
  float _radius = 1;                                        // and how far before it
  bool _overrideAlwaysUseWorldUp = false;
  bool _limitCollisionsToOncePerFrame = false;  // one bounce in a physics step
  SceneEventVector3 _onCollide;                 // where
  engine::Vector3 _limitCenter, _limitBounds;   // only kept

  bool _didCollide = false;
  COMPONENT(VovareRezizeStickController, engine::Component)
};
