/*
 * Moves the bike one physics step at a time and decides how the ride ends. While the state is
 * Driving, a step feels for ground, turns and pitches the body, works out a speed limit and passes
 * a wanted velocity to MyMovingSphere. The sphere reports back through OnGroundedChanged, where
 * too deep a drop leads to ProcessGameOver, as does a hit on a layer in GameOverLayerMask. A crash
 * goes from Ragdolling to Still, and the game is lost only once the ragdoll rests; the finish goes
 * straight to Still.
 */
#include "Games/ZoroDido/ZoroDidoPlayer.h"

#include "Engine/Math/Random.h"
#include "Engine/Physics/Collider.h"
#include "Engine/Physics/Collision.h"
#include "Engine/Physics/Physics.h"
#include "Engine/Rendering/Lines.h"
#include "Engine/Scene/Time.h"
#include "Publishing/Channel/StateAds.h"
#include "Publishing/Sdk/ChannelAds.h"
#include "ZidFramework/Core/Flat.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/Utilities.h"
#include "ZidFramework/Play/ByLevel.h"

using namespace engine;

DESCRIBE(ZoroDidoEndTrigger)
DESCRIBE(ZoroDidoPlayerController,
         FIELDS(TriggerEnterEvent, CollisionEnterEvent, RootTransform, MainRigidbody, Animator, GenericRagdoll,
                RagdollMainRigidbody, CycleSpeedParameterName, FallHeightThreshold, GameOverLayerMask,
                RagdollStillVelocityThreshold, RagdollStillTimeThreshold, InitialSpeed, CurrentSpeed, RotationSpeed,
                SetAngleOffset, DefaultMaxSpeed, Acceleration, SlopeAngleRangeForMaxSpeed, SlopeMaxSpeedCurve,
                SlopeMaxSpeedFactor, TurningSpeedLossPerDegree, GravityScale, MaxSpeedModifierChangeSpeed, WheelRadius,
                WheelTransformList),
         FIELDS(UseRaycastRotateX, RaycastRotateFrontTransform, RaycastRotateBackTransform,
                RaycastRotateUpStartCastOffset, RaycastRotateMask, MyMovingSphere, AdditionalFactor, CastPositionOffset,
                AirCastDistance, AirLayerMask, UseForwardSpeedFactor, ForceLocalForwardSpeedRange,
                ForceLocalForwardRange, ForceLocalRightRange, ForceWorldUpRange, MaterialList, CustomRenderer,
                DoPerformSpins, SpinTime, SpinReference, OnGrounded, OnGroundedWithFallHeight, OnAired,
                OnTurningFactorChanged, OnRagdollingStart),
         OPERATIONS(SetAngle, SetCurrentAngleAsTarget, ProcessGameOver))

void ZoroDidoPlayerController::OnCreated() {
  if (TriggerEnterEvent) TriggerEnterEvent->OnTriggerEnterColliderEvent.AddListener({this, &Self::OnTriggerEnter});
  if (CollisionEnterEvent)
    CollisionEnterEvent->OnCollisionEnterEventCollision.AddListener({this, &Self::OnCollisionBegin});
  MyMovingSphere->OnGroundedChanged.AddListener({this, &Self::OnGroundedChanged});
  // Both start from the spawn place, or the first step would roll the wheels by the distance from
  // the origin and the first landing would count its fall from -1.
  _lastPosition = MainRigidbody->GetPosition();
  LastGroundedHeight = _lastPosition.y;
  if (CustomRenderer && !MaterialList.empty()) CustomRenderer->SetSharedMaterial(EntryForThisLevel(MaterialList));
}

void ZoroDidoPlayerController::Setup() {
  CurrentSpeed = InitialSpeed;
  const Vector3 heading = RootTransform->GetForward();
  // Without this the bike would start by swinging round to an old target. A heading along -x gives
  // -90, which Repeat makes 270.
  TargetAngle = Repeat(std::atan2(heading.x, heading.z) * Degrees, 360);
  SetCurrentPlayerState(PlayerState::Driving);
  MyMovingSphere->SetEnabled(true);
}

void ZoroDidoPlayerController::SetCurrentPlayerState(PlayerState state) {
  _currentPlayerState = state;
  OnCurrentPlayerStateChanged.Invoke(state);
}

void ZoroDidoPlayerController::OnPhysicsStep() {
  if (_currentPlayerState == PlayerState::Ragdolling) WaitForRest();
  if (IsDriving()) Drive();
  if (MainRigidbody) MainRigidbody->AddForce(Physics::Gravity * GravityScale, ForceMode::Acceleration);
}

void ZoroDidoPlayerController::OnDrawLines() {
  for (const auto& wheel : WheelTransformList) Lines::Sphere(wheel->GetPosition(), WheelRadius);
}

// ------------------------------------------------------------------------------------------------------------- driving

void ZoroDidoPlayerController::SetCurrentAngleAsTarget() {
  if (MainRigidbody) TargetAngle = MainRigidbody->GetRotation().GetEuler().y;
}

float ZoroDidoPlayerController::CalculateDeltaYAngleToApply() {
  const float yaw = MainRigidbody->GetRotation().GetEuler().y, most = RotationSpeed * Time::PhysicsStep;
  // Rewrites the target as the equal angle nearest to the yaw, so the bike takes the short way
  // round: yaw 350 and target 10 become 370, a turn of 20. At 90 degrees per second and a step of
  // 0.02 s, 1.8 of that is applied now.
  TargetAngle = yaw + DeltaAngle(yaw, TargetAngle);
  return Clamp(TargetAngle - yaw, -most, most);
}

void ZoroDidoPlayerController::Drive() {
  const Vector3 position = MainRigidbody->GetPosition();
  FeelForGround(position);
  const float turn = CalculateDeltaYAngleToApply(), pitch = FindPitch();
  MainRigidbody->MoveRotation(Quaternion::Euler(pitch, MainRigidbody->GetRotation().GetEuler().y + turn, 0));
  OnTurningFactorChanged.Invoke(turn);

  const float slope = SlopeMaxSpeedCurve.Evaluate(VectorUtilityZid::InverseLerp(SlopeAngleRangeForMaxSpeed, pitch));
  MaxSpeedModifier = MoveTowards(MaxSpeedModifier, TargetMaxSpeedModifier, Time::Step * MaxSpeedModifierChangeSpeed);
  // With the defaults, level ground and a curve value of 0.5 give 5, full throttle adds 10, and a
  // turn of 1.8 degrees takes off 1.8: 13.2. The slope's share remains without throttle, so the
  // bike can coast.
  const float limit =
      slope * SlopeMaxSpeedFactor + MaxSpeedModifier * DefaultMaxSpeed - std::abs(turn) * TurningSpeedLossPerDegree;
  // Speed climbs by Acceleration but drops to a lower limit at once; the floor of 0 keeps a hard
  // turn from driving it backwards.
  CurrentSpeed = std::min(CurrentSpeed + Time::Step * Acceleration, std::max(limit, 0.0f));
  const Vector3 heading = Flat(RootTransform->GetForward()).Normalized();
  MyMovingSphere->DesiredVelocity = CurrentSpeed == 0 ? Vector3() : heading * (CurrentSpeed + AdditionalFactor);
  RollWheels(position);
}

void ZoroDidoPlayerController::FeelForGround(const Vector3& position) {
  const bool isGrounded =
      !!Physics::Raycast({position + CastPositionOffset, Vector3::Down}, AirCastDistance, AirLayerMask);
  if (isGrounded && !IsGrounded) OnGrounded.Invoke(position);
  if (!isGrounded && IsGrounded) {
    CheckSpin();
    OnAired.Invoke(position);
  }
  IsGrounded = isGrounded;
}

float ZoroDidoPlayerController::FindPitch() const {
  // Ten degrees nose up may be read as 350; this makes it -10, which the slope range in Drive can
  // use.
  const float present = DeltaAngle(0, MainRigidbody->GetRotation().GetEuler().x);
  if (!UseRaycastRotateX) return present;
  const auto groundBelow = [&](const Transform& end) {
    const Hit hit = Physics::Raycast({end.GetPosition() + Vector3::Up * RaycastRotateUpStartCastOffset, Vector3::Down},
                                     Infinity, RaycastRotateMask);
    return hit ? hit.Point : end.GetPosition();
  };
  const Vector3 way = groundBelow(*RaycastRotateFrontTransform) - groundBelow(*RaycastRotateBackTransform);
  // Positive is nose down: a front 1 m lower over 1 m of way gives 45. A front 3 m lower over the
  // same way gives about 72, past kCliff, so the present pitch is kept.
  const float pitch = std::atan2(-way.y, std::hypot(way.x, way.z)) * Degrees;
  constexpr float kCliff = 65;  // degrees: one end is over an edge, and the bike must not stand on its nose for that
  return std::abs(pitch) > kCliff ? present : pitch;
}

void ZoroDidoPlayerController::RollWheels(const Vector3& position) {
  // The last position is replaced even when there is no radius to roll by. A way of 0.5 m on a
  // radius of 0.5 m is 1 radian, about 57 degrees.
  const float way = Distance(position, std::exchange(_lastPosition, position));
  if (WheelRadius <= 0) return;
  for (const auto& wheel : WheelTransformList) wheel->Rotate({way / WheelRadius * Degrees, 0, 0});
}

void ZoroDidoPlayerController::CheckSpin() {
  if (!DoPerformSpins) return;
  const Vector3 velocity = MainRigidbody->GetVelocity();
  // Looks along the coming drop, as the velocity can still be level at an edge: (10, 0, 0) becomes
  // (10, -10, 0), 45 degrees down. A hit within the way covered in SpinTime leaves no room for a
  // full flip, so none is begun.
  const Vector3 way{velocity.x, std::min(velocity.y, -DefaultMaxSpeed), velocity.z};
  if (Physics::Raycast({MainRigidbody->GetPosition(), way.Normalized()}, velocity.Length() * SpinTime)) return;
  StopRoutines("SpinRoutine");
  StartRoutine(SpinRoutine());
}

Routine ZoroDidoPlayerController::SpinRoutine() {
  const double start = Time::Now;
  // FeelForGround updates IsGrounded only after CheckSpin has started this, so the first pass must
  // not look at it, or the flip could end at once.
  for (bool isFirst = true; (isFirst || !IsGrounded) && IsDriving() && Time::Now - start < SpinTime; isFirst = false) {
    SpinReference->SetLocalEuler({static_cast<float>(Time::Now - start) / SpinTime * 360, 0, 0});
    co_await NextFrame();
  }
  if (_currentPlayerState != PlayerState::Ragdolling)
    SpinReference->SetLocalRotation(Quaternion::Identity);  // it would fling the ragdoll about
}

// ----------------------------------------------------------------------------------------------------- how a ride ends

void ZoroDidoPlayerController::OnGroundedChanged(bool isGrounded) {
  // Leaving the ground stores the height and landing subtracts from it: off at 80 and down at 25
  // is a fall of 55, past the default threshold of 50. Height gained after take-off isn't counted,
  // and landing higher gives a negative fall.
  const float height = MainRigidbody->GetPosition().y, fall = std::exchange(LastGroundedHeight, height) - height;
  if (!isGrounded) return;
  OnGroundedWithFallHeight.Invoke(fall);
  if (fall >= FallHeightThreshold) ProcessGameOver();
}

void ZoroDidoPlayerController::OnTriggerEnter(Collider& other) {
  if (!IsDriving() || !other.FindInParents<ZoroDidoEndTrigger>()) return;
  // Leaves Driving first, so a later hit or hard landing can't turn the win into a loss.
  SetCurrentPlayerState(PlayerState::Still);
  Animator->SetFloat(CycleSpeedParameterName, 0);
  MyMovingSphere->SetEnabled(false);
  MainRigidbody->SetVelocity({});
  GameplayManager::Instance->GameWon();
}

void ZoroDidoPlayerController::OnCollisionBegin(const Collision& collision) {
  if (GameOverLayerMask.Has(collision.Collider->GetObject().Layer)) ProcessGameOver();
}

void ZoroDidoPlayerController::ProcessGameOver() {
  if (!IsDriving()) return;
  SetCurrentPlayerState(PlayerState::Ragdolling);
  if (MyBannerShow::instance) MyBannerShow::instance->canShowBanner = false;
  ChannelAds::SwapBannerForBigNative();
  Animator->SetEnabled(false);
  MyMovingSphere->SetEnabled(false);
  MainRigidbody->Constraints = FreezeNone;
  GenericRagdoll->Die();

  const auto draw = [](const Vector2& range) { return Random::Range(range.x, range.y); };
  const float right = draw(ForceLocalRightRange);
  // CurrentSpeed is still that of the last Drive: at 10 and a factor of 50 the push is 500,
  // against a flat 250 by default without the speed factor.
  const float forward =
      UseForwardSpeedFactor ? draw(ForceLocalForwardSpeedRange) * CurrentSpeed : draw(ForceLocalForwardRange);
  RagdollMainRigidbody->AddForce(MainRigidbody->GetRotation() * Vector3(right, 0, forward) +
                                 Vector3::Up * draw(ForceWorldUpRange));
  OnRagdollingStart.Invoke();
}

void ZoroDidoPlayerController::WaitForRest() {
  const bool isAtRest = RagdollMainRigidbody->GetVelocity().Length() <= RagdollStillVelocityThreshold;
  // One faster step starts the count anew, so a slow moment at the top of an arc doesn't end the
  // game. With steps of 0.02 s the default 0.25 s takes 13 of them in a row.
  CurrentRagdollStillTime = isAtRest ? CurrentRagdollStillTime + Time::Step : 0;
  if (!isAtRest || CurrentRagdollStillTime < RagdollStillTimeThreshold) return;
  SetCurrentPlayerState(PlayerState::Still);
  GameplayManager::Instance->GameOver();
}
