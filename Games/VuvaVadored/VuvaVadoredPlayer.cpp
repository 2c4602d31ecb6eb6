/*
 * Runs the vaulter as a state machine: drags bend the pole while it runs, a planted pole carries
 * it up, and a release throws it into flight. ChangeState sets the state and starts what belongs
 * to it; the finger, the pole's events, the physics step and contacts all lead there. Each physics
 * step looks for coins, walls and ground, then moves the body, and wins the game once the body has
 * reached the finish line's z.
 */
#include "Games/VuvaVadored/VuvaVadoredPlayer.h"

#include "Engine/Physics/Collision.h"
#include "Engine/Physics/Physics.h"
#include "Engine/Platform/Log.h"
#include "Engine/Scene/Time.h"
#include "ZidFramework/Core/Finding.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/Utilities.h"
#include "ZidFramework/Geometry/StraightRunnerLevel.h"

using namespace engine;

namespace {

using Vaulter = VuvaVadoredPlayerController::VuvaVadoredStateType;

// Looks at the collider's own object, so a tag on a parent of it does not count.
bool IsVaultGround(const Ref<Collider>& collider) { return collider->GetObject().Tag == "Ground"; }
bool IsVaultWall(const Ref<Collider>& collider) { return collider->GetObject().Tag == "Wall"; }

// Sweeps the straight line from grip to tip. A bent pole bulges away from that line, and what
// touches only the bulge is not found.
std::vector<Hit> SweepAlong(const VuvaVadoredPoleController& pole, float radius, LayerMask layers, Triggers triggers) {
  const Vector3 grip = pole.StartTransform->GetPosition(), way = pole.EndTransform->GetPosition() - grip;
  return Physics::SphereCastAll({grip, way.Normalized()}, radius, way.Length(), layers, triggers);
}

}  // namespace

DESCRIBE(VuvaVadoredLevelElement, FIELDS(EndYPosition))
DESCRIBE(VuvaVadoredPlayerController,
         FIELDS(MyRigidbody, MyCollider, MyTransform, Ragdoll, PoleController, AnimationController, RunningSpeedForward,
                PoleBendingSpeedForwardDecelerationPerSecond, PoleBendingSpeedUp, InputUpDownScale,
                RunAnimationSpeedScale, AddForceWhenVertical, _unitsBeforeFinishToPreventInput,
                PoleEndOverlapSphereRadius, PoleEndOverlapSphereLayerMask, RunningSpeedReturning, _unitsToReturn,
                ReleaseForceUpCurve, ForceUpRange, ReleaseForceForwardCurve, ForceForwardRange,
                BendingApproachingForceMode, CoinLayerMask, CoinCastRadius, CurrencyPickupTrigger, OnGrounded, OnAired,
                OnFlyingStart, OnGroundedRaycast, OnHitWall, OnReturningEnd, SphereCastLayerMask, IsLoggingEnabled),
         OPERATIONS(ChangePoleAngle, Release))

void VuvaVadoredPlayerController::Setup() {
  // Read once, so the finish line must have its final z by now.
  _finishZPosition = FindInScenes<GenericStraightRunnerLevelController>()->FinishLineTransform->GetPosition().z;
  PoleController->OnTouchGround.AddListener({this, &Self::OnPoleTouchedGround});
  PoleController->OnStartFlipping.AddListener({this, &Self::OnStartFlipping});
  PoleController->OnEndFlipping.AddListener({this, &Self::OnEndFlipping});
  PoleController->OnFlippingReachedVertical.AddListener({this, &Self::OnFlippingReachedVertical});
  // The listeners are added first, so that they also hear what the pole raises during its own
  // setup. Running comes last because it hands the pole to the finger.
  PoleController->Setup();
  ChangeState(Vaulter::Running);
}

void VuvaVadoredPlayerController::OnDestroyed() {
  if (PoleController) Destroy(&PoleController->GetObject());
}

// CurrentState is already the new one when the effects below run, so listeners see it. Entering
// the same state again is not filtered out: going from Running to Running stops the body and
// raises OnGrounded once more.
void VuvaVadoredPlayerController::ChangeState(Vaulter newState) {
  if (IsLoggingEnabled) LogInfo("Player state change to ", newState);
  VuvaVadoredRemember(StateList, std::exchange(CurrentState, newState));
  switch (newState) {
    case Vaulter::Running:
      // Ends what is left of a flight or fall; from here on Move shifts the body by position.
      MyRigidbody->SetVelocity({});
      PoleController->StartBendingByExternalInput();
      AnimationController->SetSpeed(RunAnimationSpeedScale * RunningSpeedForward);
      AnimationController->ChangeState("Running");
      return OnGrounded.Invoke();
    case Vaulter::BendingApproaching:
      PoleController->StartBendingByApproaching();
      AnimationController->ChangeState("Falling");
      return OnAired.Invoke();
    // The pole needs no call here: Flipping answers its own event, and UnbendingApproaching
    // follows a throw that was already left with it.
    case Vaulter::UnbendingApproaching:
    case Vaulter::Flipping:
      return AnimationController->ChangeState("Falling");
    case Vaulter::Flying:
      OnFlyingStart.Invoke();
      // Throw sets this flag, so it must run before the change to Flying.
      return AnimationController->ChangeState(_wasForceForward ? "Falling" : "FallingBackwards");
    case Vaulter::Finish:
      return AnimationController->ChangeState("Wave");
    case Vaulter::Dead:
      return Ragdoll->Die();
    case Vaulter::Returning:
      PoleController->StartCorrectingFromReturning();
      AnimationController->SetSpeed(RunAnimationSpeedScale * RunningSpeedReturning);
      return AnimationController->ChangeState("RunningBackwards");
    default:
      LogError("Undefined state");
  }
}

// ---------------------------------------------------------------------------------------------------------- the finger

void VuvaVadoredPlayerController::ChangePoleAngle(const Vector3& delta) {
  _deltaY = delta.y;
  ApplyPoleAngleDelta();
}

void VuvaVadoredPlayerController::ApplyPoleAngleDelta() {
  // Reading the drag also clears it, so one made in another state is dropped and not saved up for
  // the next run.
  const float pixels = std::exchange(_deltaY, 0);
  if (pixels == 0 || !IsIn(Vaulter::Running)) return;
  // With the finish at z 100 and 8 units, drags stop counting from z 92 on.
  const bool isNearFinish = _unitsBeforeFinishToPreventInput > 0 &&
                            _finishZPosition <= GetMyRigidbodyPosition().z + _unitsBeforeFinishToPreventInput;
  if (!isNearFinish) PoleController->BendFromExternalInput(pixels * InputUpDownScale);
}

// Without AddForceWhenVertical the throw comes at once. With it, a release while approaching or in
// flipping stage 0 is held back, and one in stage 1 is thrown at once. Other states ignore the
// finger.
void VuvaVadoredPlayerController::Release() {
  if (IsIn(Vaulter::Flipping)) {
    if (!AddForceWhenVertical || PoleController->FlippingStage == 1) {
      const Vector3 force = GetReleaseForce();  // before the pole begins to straighten
      PoleController->StartCorrectingFromFlipping();
      Throw(force);
      ChangeState(Vaulter::Flying);
    } else if (PoleController->FlippingStage == 0) {
      HoldThrowBack();
    }
  } else if (IsIn(Vaulter::BendingApproaching)) {
    if (AddForceWhenVertical) {
      HoldThrowBack();
      ChangeState(Vaulter::UnbendingApproaching);
    } else {
      PoleController->StartCorrectingFromApproach();
      Throw(GetReleaseForce());
      StartRoutine(FlyingCRT());
    }
  }
}

Vector3 VuvaVadoredPlayerController::GetReleaseForce() const {
  // One bend factor drives both curves, and each curve's value picks a place within its range: 0.5
  // in a range from 10 to 20 gives 15. The default ranges have equal ends, so the bend makes no
  // difference there. x stays 0, which keeps the throw in the lane.
  const float bend = PoleController->GetCurrentBendFactor();
  return {0, VectorUtilityZid::Lerp(ForceUpRange, ReleaseForceUpCurve.Evaluate(bend)),
          VectorUtilityZid::Lerp(ForceForwardRange, ReleaseForceForwardCurve.Evaluate(bend))};
}

void VuvaVadoredPlayerController::HoldThrowBack() {
  // Measured now, at the moment of release, and used in OnFlippingReachedVertical, whatever the
  // bend is by then.
  _bendApproachReleaseForce = GetReleaseForce();
  PoleController->ShouldReleaseOnFlipUp = true;
}

void VuvaVadoredPlayerController::Throw(const Vector3& force) {
  // Without this the old speed would add to the throw. As an impulse, a force of (0, 15, 5) gives
  // a body of mass 1 a speed of 15 up and 5 forward.
  MyRigidbody->SetVelocity({});
  // A throw straight up, with z at 0, counts as forward.
  _wasForceForward = force.z >= 0;
  MyRigidbody->AddForce(force, BendingApproachingForceMode);
}

// Puts off Flying by a physics step after the throw; until then the old state still decides how
// contacts are answered.
Routine VuvaVadoredPlayerController::FlyingCRT() {
  co_await NextPhysicsStep();
  ChangeState(Vaulter::Flying);
}

// ------------------------------------------------------------------------------------------------------------ the pole

void VuvaVadoredPlayerController::OnPoleTouchedGround() {
  if (IsIn(Vaulter::Running)) ChangeState(Vaulter::BendingApproaching);
}

void VuvaVadoredPlayerController::OnStartFlipping() {
  // A held release waits in UnbendingApproaching, so a flip can begin from either state.
  if (IsIn(Vaulter::BendingApproaching, Vaulter::UnbendingApproaching)) ChangeState(Vaulter::Flipping);
}

void VuvaVadoredPlayerController::OnEndFlipping() {
  // Once a throw has led to Flying, the end of the flip must not set the vaulter running.
  if (IsIn(Vaulter::Flipping)) ChangeState(Vaulter::Running);
}

void VuvaVadoredPlayerController::OnFlippingReachedVertical() {
  Throw(_bendApproachReleaseForce);
  StartRoutine(FlyingCRT());
}

// ----------------------------------------------------------------------------------------------------------- each step

void VuvaVadoredPlayerController::OnPhysicsStep() {
  if (!MyRigidbody) return;  // a ragdoll has none
  SweepCoins();
  // Comes before FeelForGround and so goes by the ground ray of the step before.
  FeelForWall();
  FeelForGround();
  Move();
  // Finish returns early here, or the win would be reported again at each step beyond the line.
  if (IsIn(Vaulter::Finish) || GetMyRigidbodyPosition().z < _finishZPosition) return;
  ChangeState(Vaulter::Finish);
  GameplayManager::Instance->GameWon();
}

void VuvaVadoredPlayerController::SweepCoins() {
  // A coin is marked before Pickup is called, so one that several hits or a later sweep find again
  // is collected once.
  for (const Hit& hit : SweepAlong(*PoleController, CoinCastRadius, CoinLayerMask, Triggers::Include))
    if (const auto coin = OwnerOf<CurrencyPickupController>(hit); coin && !std::exchange(coin->IsPickedUp, true))
      coin->Pickup(CurrencyPickupTrigger);
}

void VuvaVadoredPlayerController::FeelForWall() {
  if (!_wasGroundedRaycast || !IsIn(Vaulter::Running)) return;
  // A pole that points backwards would feel for walls already passed.
  if (PoleController->EndTransform->GetPosition().z < PoleController->StartTransform->GetPosition().z) return;
  for (const Hit& hit : SweepAlong(*PoleController, 0.1f, SphereCastLayerMask, Triggers::Ignore))
    if (IsVaultWall(hit.Collider)) return ReturnFrom(hit.Point, hit.Point.z);
}

void VuvaVadoredPlayerController::FeelForGround() {
  // The ray starts 0.5 above the feet and is 0.51 long, so ground counts down to 0.01 below them,
  // and feet that have sunk in a little still find it.
  const Vector3 feet = GetMyRigidbodyPosition();
  const bool isGrounded = !!Physics::Raycast({feet + Vector3::Up * 0.5f, Vector3::Down}, 0.51f,
                                             PoleEndOverlapSphereLayerMask, Triggers::Ignore);
  // The new result is stored in any case; only the step that goes from no ground to ground gets
  // past this line.
  if (std::exchange(_wasGroundedRaycast, isGrounded) || !isGrounded) return;
  OnGroundedRaycast.Invoke(feet);
  // Running needs no change, and ground below the feet must not cut short the approach on a
  // planted pole.
  if (!IsIn(Vaulter::Running, Vaulter::BendingApproaching)) ChangeState(Vaulter::Running);
}

void VuvaVadoredPlayerController::Move() {
  if (IsIn(Vaulter::Returning)) {
    MyRigidbody->MovePosition(GetMyRigidbodyPosition() + Vector3::Back * (Time::Step * RunningSpeedReturning));
    // The walk ends at the stored z or at an obstacle behind, whichever comes first.
    if (GetMyRigidbodyPosition().z > _zPositionOnReturnStart && !IsWayBackBlocked()) return;
    OnReturningEnd.Invoke();
    ChangeState(Vaulter::Running);
  } else if (IsIn(Vaulter::Running)) {
    MyRigidbody->MovePosition(GetMyRigidbodyPosition() + Vector3::Forward * (Time::Step * RunningSpeedForward));
    // Only a pole that the finger bends can be planted; in its other states the tip is not tested.
    if (PoleController->CurrentState != VuvaVadoredPoleController::PoleTrackingStateType::BendingByExternalInput)
      return;
    const auto touched = Physics::OverlapSphere(PoleController->EndTransform->GetPosition(), PoleEndOverlapSphereRadius,
                                                PoleEndOverlapSphereLayerMask, Triggers::Ignore);
    // Raised on the pole instead of changing the state here; it comes back through
    // OnPoleTouchedGround, and other listeners hear it too.
    if (std::ranges::any_of(touched, IsVaultGround)) PoleController->OnTouchGround.Invoke();
  }
}

// By a higher box, against which the walk back would never end.
bool VuvaVadoredPlayerController::IsWayBackBlocked() const {
  // Looks 1 unit back from 0.5 above the feet, so a lower step does not count. The tag is not
  // asked.
  return !!Physics::Raycast({GetMyRigidbodyPosition() + Vector3::Up * 0.5f, Vector3::Back}, 1,
                            PoleEndOverlapSphereLayerMask, Triggers::Ignore);
}

// hitPoint only feeds the event, while wallZ decides how far to walk: a wall at z 30 and 4 units
// give an end at z 26.
void VuvaVadoredPlayerController::ReturnFrom(const Vector3& hitPoint, float wallZ) {
  OnHitWall.Invoke(hitPoint);
  _zPositionOnReturnStart = wallZ - _unitsToReturn;
  ChangeState(Vaulter::Returning);
}

// ------------------------------------------------------------------------------------------------------------ contacts

void VuvaVadoredPlayerController::OnCollisionBegin(const Collision& collision) {
  // All that is not ground goes to TouchWall, which drops what is not a wall either.
  if (!IsVaultGround(collision.Collider)) return TouchWall(collision, "enter");
  if (!IsIn(Vaulter::BendingApproaching, Vaulter::Flipping, Vaulter::Flying))
    return LogOddContact("collision enter Ground", nullptr);
  LogContact(Join("collision enter Ground while ", CurrentState, " - back to running "), *collision.Collider);
  ChangeState(Vaulter::Running);
}

void VuvaVadoredPlayerController::TouchWall(const Collision& collision, const char* how) {
  if (!IsVaultWall(collision.Collider) || collision.Points.empty()) return;
  // Stay contacts keep coming while the wall is touched. The first one leads to Returning, which
  // is not listed here, so the next ones cannot restart the walk. Flying is not listed either: a
  // wall touched in flight is only logged.
  if (!IsIn(Vaulter::Running, Vaulter::BendingApproaching, Vaulter::UnbendingApproaching, Vaulter::Flipping))
    return LogOddContact(Join("collision ", how, " Wall"), collision.Collider.Get());
  LogContact(Join("collision ", how, " Wall while ", CurrentState, " - to returning "), *collision.Collider);
  ReturnFrom(collision.Points[0].Point, collision.Points[0].Point.z);
}

void VuvaVadoredPlayerController::OnTriggerEnter(Collider& other) {
  if (IsVaultGround(&other)) EnterGroundTrigger(other);
  // Wall triggers count only if the last ground ray hit, so one entered in the air is passed over.
  if (IsVaultWall(&other) && _wasGroundedRaycast) EnterWallTrigger(other);
}

void VuvaVadoredPlayerController::EnterGroundTrigger(Collider& ground) {
  if (!IsIn(Vaulter::BendingApproaching, Vaulter::Flipping, Vaulter::Flying))
    return LogOddContact("trigger enter Ground", &ground);
  // Only a falling body lands; on the way up, or with no vertical speed, the trigger is ignored.
  if (MyRigidbody->GetVelocity().y >= 0) return;
  LogContact(Join("trigger enter Ground while ", IsIn(Vaulter::Flipping) ? "flipping" : Join(CurrentState),
                  " - back to running "),
             ground);
  ChangeState(Vaulter::Running);
}

void VuvaVadoredPlayerController::EnterWallTrigger(Collider& wall) {
  if (!IsIn(Vaulter::Running, Vaulter::BendingApproaching, Vaulter::Flipping))
    return LogOddContact("trigger enter Wall", &wall);
  LogContact(Join("trigger enter Wall while ", CurrentState, " - to returning "), wall);
  const auto piece = wall.FindInParents<VuvaVadoredLevelElement>();
  // Above the top of its piece the wall is no obstacle, so the vaulter runs on. A wall outside any
  // piece skips this test.
  if (piece && MyTransform->GetPosition().y > piece->EndYPosition) {
    LogWarning("Play trigger enter Wall from above - continue running");
    return ChangeState(Vaulter::Running);
  }
  // A trigger brings no contact points, so the near face is found by asking from in front of it. A
  // box centred at z 30 and 2 deep is asked from z 26 and answers 29; the pole's tip stands in for
  // the hit point.
  const Vector3 before = wall.GetTransform().GetPosition() + Vector3::Back * (2 * wall.GetBounds().Size().z);
  ReturnFrom(PoleController->EndTransform->GetPosition(), wall.ClosestPoint(before).z);
}

void VuvaVadoredPlayerController::LogContact(const std::string& what, const Collider& other) const {
  if (IsLoggingEnabled) Log(LogLevel::Warning, Join("Player ", what, other.GetObject().Name), &other);
}

// For contacts that the current state does not answer: they are logged as errors and change
// nothing. other may be null.
void VuvaVadoredPlayerController::LogOddContact(const std::string& what, const Collider* other) const {
  if (IsLoggingEnabled) Log(LogLevel::Error, Join("Player ", what, " while in X state ", CurrentState), other);
}
