#pragma once

#include "Engine/Physics/Rigidbody.h"
#include "Engine/Scene/Layers.h"
#include "Games/VuvaVadored/VuvaVadoredPole.h"
#include "ZidFramework/Components/AnimatorComponents.h"
#include "ZidFramework/Components/Ragdoll.h"
#include "ZidFramework/Meta/CurrencyPickups.h"

// Adds to a history of states, which keeps the last twenty.
template <class State>
void VuvaVadoredRemember(std::vector<State>& history, State state) {
  history.push_back(state);
  if (history.size() > 20) history.erase(history.begin());
}

// On the root of each piece of the course.
class VuvaVadoredLevelElement : public engine::Component {
 public:
  float EndYPosition = 0;  // the height of its top
  COMPONENT(VuvaVadoredLevelElement, engine::Component)
};

// The vaulter. It lands on what is tagged "Ground" and plants its pole there, and walks back from what is tagged
// "Wall".
class VuvaVadoredPlayerController : public engine::Component {
 public:
  enum class VuvaVadoredStateType {
    Initial,
    Running,
    BendingApproaching,
    UnbendingApproaching,
    Flipping,
    Flying,
    Finish,
    Dead,
    Returning
  };

  engine::Ref<engine::Rigidbody> MyRigidbody;
  engine::Ref<engine::Collider> MyCollider;
  engine::Ref<engine::Transform> MyTransform;
  engine::Ref<GenericRagdoll> Ragdoll;
  engine::Ref<VuvaVadoredPoleController> PoleController;
  engine::Ref<SimpleAnimationController> AnimationController;
  float RunningSpeedForward = 5;  // speeds in metres per second
  float PoleBendingSpeedForwardDecelerationPerSecond = 1;
  float PoleBendingSpeedUp = 1;
  float InputUpDownScale = 1;  // degrees downwards for each pixel upwards
  float RunAnimationSpeedScale = 0.2f;
  bool AddForceWhenVertical = false;  // an early release waits until the pole stands upright
  float PoleEndOverlapSphereRadius = 0.05f;
  engine::LayerMask PoleEndOverlapSphereLayerMask = engine::LayerMask::All();  // also of the ray below the feet
  float RunningSpeedReturning = 5;
  engine::Curve ReleaseForceUpCurve = engine::Curve::Linear();  // over the pole's bend factor
  engine::Vector2 ForceUpRange{15, 15};
  engine::Curve ReleaseForceForwardCurve = engine::Curve::Linear();
  engine::Vector2 ForceForwardRange{5, 5};
  engine::ForceMode BendingApproachingForceMode = engine::ForceMode::Impulse;
  engine::LayerMask CoinLayerMask = engine::LayerMask::All();
  float CoinCastRadius = 0.25f;  // around the pole
  engine::Ref<::CurrencyPickupTrigger> CurrencyPickupTrigger;
  engine::SceneEvent OnGrounded, OnAired, OnFlyingStart, OnReturningEnd;
  SceneEventVector3 OnGroundedRaycast, OnHitWall;
  engine::LayerMask SphereCastLayerMask = engine::LayerMask::All();  // where the pole feels for walls
  bool IsLoggingEnabled = true;

  VuvaVadoredStateType CurrentState = VuvaVadoredStateType::Initial;
  std::vector<VuvaVadoredStateType> StateList;  // the last ones left

  void Setup();
  void ChangeState(VuvaVadoredStateType newState);
  void ChangePoleAngle(const engine::Vector3& delta);  // pixels
  void ApplyPoleAngleDelta();
  void Release();
  engine::Vector3 GetReleaseForce() const;
  engine::Vector3 GetMyRigidbodyPosition() const { return MyRigidbody->GetPosition(); }
  void SetKinematic(bool value) {}  // the body keeps its mode while the pole has it

  void OnPoleTouchedGround();
  void OnStartFlipping();
  void OnEndFlipping();
  void OnFlippingReachedVertical();

  void OnPhysicsStep() override;
  void OnCollisionBegin(const engine::Collision& collision) override;
  void OnCollisionStay(const engine::Collision& collision) override { TouchWall(collision, "stay"); }
  void OnTriggerEnter(engine::Collider& other) override;
  void OnDestroyed() override;

 private:
  template <class... States>
  bool IsIn(States... states) const {
    return ((CurrentState == states) || ...);
  }
  engine::Routine FlyingCRT();
  void Throw(const engine::Vector3& force);
  void HoldThrowBack();
  void SweepCoins();
  void FeelForWall();
  void FeelForGround();
  void Move();
  bool IsWayBackBlocked() const;
  void ReturnFrom(const engine::Vector3& hitPoint, float wallZ);
  void TouchWall(const engine::Collision& collision, const char* how);
  void EnterGroundTrigger(engine::Collider& ground);
  void EnterWallTrigger(engine::Collider& wall);
  void LogContact(const std::string& what, const engine::Collider& other) const;
  void LogOddContact(const std::string& what, const engine::Collider* other) const;

  float _unitsBeforeFinishToPreventInput = 8;  // 0 or less: never
  float _unitsToReturn = 4;                    // from a wall
  bool _wasGroundedRaycast = false;
  float _zPositionOnReturnStart = 0;  // where the walk back ends
  engine::Vector3 _bendApproachReleaseForce;
  bool _wasForceForward = false;
  float _finishZPosition = engine::Infinity;
  float _deltaY = 0;
  COMPONENT(VuvaVadoredPlayerController, engine::Component)
};
