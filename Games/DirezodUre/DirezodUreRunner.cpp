/*
 * Runs the racers, player and rivals alike, one physics step at a time. Input or the rival
 * steering leaves a sideways step with MoveDeltaXLocal, and the next OnPhysicsStep uses it up in
 * Move, after the floor and jump checks. CanUpdate gates all of this: it is off during the wait at
 * the start, after a fall until the respawn, and for good after Stop. Contacts move the checkpoint
 * forward, start falls and slow down runners that bump. Setup has to come first, for it gives the
 * finish line and the first checkpoint.
 */
#include "Games/DirezodUre/DirezodUreRunner.h"

#include "Engine/Math/Random.h"
#include "ZidFramework/Core/FillOwn.h"
#include "ZidFramework/Core/Finding.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/Utilities.h"
#include "ZidFramework/Play/Motions.h"

using namespace engine;

DESCRIBE(DirezodUrePlatform)

// It steps before its moving sphere, which forgets the ground with each step of its own.
DESCRIBE(DirezodUrePlayerController, ORDER(-1),
         FIELDS(MainRigidbody, RootTransform, AnimationController, Ragdoll, HumanoidRootTransform, MainRenderer,
                HeadgearReferenceTransform, AnimationSpeed, XDeltaFactor, ForwardSpeed, GroundLayerMask,
                GroundCastDistance, GameOverLayerMask, FinalY, RightVectorRotationFactor, RotationLerpFactor,
                NonPlayerCallsGameOver, GravityScale, StartPreventMoveTimeRange),
         FIELDS(UseJump, JumpForce, JumpCastUpOffset, JumpCastRadius, JumpCastHeight, JumpCastForwardDistance,
                UseAutoJumps, AutoJumpForwardDistance, AutoJumpDownDistance, UseVelocityMovementComponent,
                UseMovementWithMovementComponent, MyMovingSphere, ParentToFloorRigidbody, CheckExitCollider,
                CheckExitDistance, CheckExitColliderCastOffset, CheckExitColliderCastDistance,
                UseForwardSpeedAngledFactor, ForwardSpeedAngleRange, ForwardSpeedAngledFactor),
         FIELDS(UseCheckpoints, CheckpointUpOffset, CheckpointRespawnDelay, UseSlowdown, SlowdownTime,
                SlowdownSpeedFactor, SlowdownForce, SlowdownUpForce, AdditionalVelocityDuration, OnFallDown, OnRespawn,
                OnJump, OnNewPlatform, OnCollisionWithPlayer),
         OPERATIONS(MoveDeltaXLocal, Jump))

void DirezodUrePlayerController::OnReset() {
  FillOwn(*this, MainRigidbody);
  FillOwn(*this, RootTransform);
  FillOwn(*this, MyMovingSphere);
}

// The place of the start serves as the first checkpoint, so a fall before any platform is reached
// leads back to it.
void DirezodUrePlayerController::Setup(const Ref<GenericStraightRunnerLevelController>& levelController, bool isPlayer,
                                       const Ref<Transform>& spawn) {
  IsPlayer = isPlayer;
  FinalZ = levelController->FinishLineTransform->GetPosition().z;
  LastCheckpointPlatform = spawn;
  // With the range at 0.25 to 0.25 the sum is 0.5 and the runner waits; only a range of 0 to 0
  // lets it run at once.
  CanUpdate = StartPreventMoveTimeRange.x + StartPreventMoveTimeRange.y <= 0;
  if (!CanUpdate) StartRoutine(StartCRT());
  if (UseVelocityMovementComponent) MyMovingSphere->SetEnabled(true);
  AnimationController->SetSpeed(AnimationSpeed);
  AnimationController->Move();
  CurrentForwardSpeedAngledFactor = 1;
  // Comes last, because the rival steering answers it by reading LastCheckpointPlatform.
  OnSetup.Invoke();
}

// Stop ends this routine, so a runner that is stopped while it waits does not set off afterwards.
Routine DirezodUrePlayerController::StartCRT() {
  co_await Seconds(VectorUtilityZid::Random(StartPreventMoveTimeRange));
  CanUpdate = true;
}

void DirezodUrePlayerController::MoveDeltaXLocal(float xDelta) {
  // The floor's own right follows its tilt, so the step goes along the slope and not into it or
  // off it. With no floor in reach the world's right is used. A drag of 0.1 with a factor of 5
  // gives 0.5 units.
  const Hit floor = FindFloor({}, GroundCastDistance);
  _rightVectorToMove = (floor ? floor.Collider->GetTransform().GetRight() : Vector3::Right) * (XDeltaFactor * xDelta);
}

// ------------------------------------------------------------------------------------------------------------- running

void DirezodUrePlayerController::OnPhysicsStep() {
  // Comes before the check of CanUpdate, so that a moving floor also carries a runner that waits
  // or has fallen.
  if (ParentToFloorRigidbody) RideAlong();
  if (!CanUpdate) return;
  if (CheckExitCollider) HoldOnFloor();
  // Decided before the flag is cleared, since IsOnGround needs to know of a jump in the step
  // before. Jump then sets the flag again for the next step.
  const bool shouldJump = (UseJump && IsBeforeObstacle()) || (UseAutoJumps && IsBeforeGap());
  _hasJustJumped = false;
  if (shouldJump) Jump();
  if (UseForwardSpeedAngledFactor) CalculateAngledFactor();
  Move();
  // A runner that passes the line below height zero is falling beside the track and does not
  // finish.
  if (GetPosition().z >= FinalZ && GetPosition().y > 0) Finish();
  // Only a running body gets this extra pull, since the steps of a waiting or fallen one end
  // further up.
  if (Time::Scale > 0) MainRigidbody->AddForce(Physics::Gravity * GravityScale, ForceMode::Acceleration);
}

Hit DirezodUrePlayerController::FindFloor(const Vector3& offset, float distance) const {
  return Physics::Raycast({GetPosition() + offset, Vector3::Down}, distance, GroundLayerMask);
}

// A free body goes its own way, whatever it is the child of.
void DirezodUrePlayerController::RideAlong() {
  const Ref<Transform> parent = MainRigidbody ? MainRigidbody->GetTransform().GetParent() : nullptr;
  const Ref<Rigidbody> floor = parent ? parent->Find<Rigidbody>() : nullptr;
  if (!floor || MainRigidbody->IsKinematic) return;
  // Adds what the floor has moved since the last step: a floor that went from x 2 to 2.1 takes the
  // runner 0.1 along.
  MainRigidbody->MovePosition(GetPosition() + floor->GetPosition() - _floorPosition);
  _floorPosition = floor->GetPosition();
}

// The ray starts 0.5 above the body and is 1 long, so it finds floor down to 0.5 below, even if
// the body has sunk in a little. Over a gap or high in a jump it meets nothing and the body is
// left to fall.
void DirezodUrePlayerController::HoldOnFloor() {
  if (const Hit floor = FindFloor(Vector3::Up * CheckExitColliderCastOffset, CheckExitColliderCastDistance))
    MainRigidbody->MovePosition(floor.Point + Vector3::Up * CheckExitDistance);
}

// The step in which it takes off still reports the ground, which would make one jump two.
bool DirezodUrePlayerController::IsOnGround() const {
  // Without a moving sphere this is false, so automatic jumps need one even when the body is moved
  // directly.
  return MyMovingSphere && MyMovingSphere->OnGround() && !_hasJustJumped;
}

// The box is swept along the world's forward and not along the figure's facing, so steering
// sideways does not change what counts as an obstacle. Ground is asked for only when the moving
// sphere is switched on.
bool DirezodUrePlayerController::IsBeforeObstacle() const {
  if (UseVelocityMovementComponent && !IsOnGround()) return false;
  const Ray ahead{GetPosition() + Vector3::Up * JumpCastUpOffset, Vector3::Forward};
  const Vector3 extents(JumpCastRadius, JumpCastHeight, JumpCastRadius);
  return !!Physics::BoxCast(ahead, extents, Quaternion::Identity, JumpCastForwardDistance, GroundLayerMask);
}

// Compares the collider below with the one below a point 3 units ahead. No floor there, or another
// piece of floor, makes it jump, even if both pieces are level. If neither ray hits, the two are
// equal and there is no jump.
bool DirezodUrePlayerController::IsBeforeGap() const {
  return IsOnGround() && FindFloor({}, AutoJumpDownDistance).Collider !=
                             FindFloor(Vector3::Forward * AutoJumpForwardDistance, AutoJumpDownDistance).Collider;
}

// Listeners get the place of the take-off, as the event goes out before the impulse.
void DirezodUrePlayerController::Jump() {
  _hasJustJumped = true;
  OnJump.Invoke(GetPosition());
  MainRigidbody->AddForce(Vector3::Up * JumpForce, ForceMode::Impulse);
}

// The ray starts 1 above and has no end, so the platform is found in mid-jump too. Over anything
// without a body the last factor stays.
void DirezodUrePlayerController::CalculateAngledFactor() {
  const Ref<Rigidbody> platform = OwnerOf<Rigidbody>(FindFloor(Vector3::Up, Infinity));
  if (!platform) return;
  // DeltaAngle brings 350 degrees to -10, so a lean to either side counts alike, here as 10. With
  // ranges of 0 to 50 and 1 to 0.5, a tilt of 25 gives 0.75.
  const float tilt = std::abs(DeltaAngle(0, platform->GetRotation().GetEuler().z));
  CurrentForwardSpeedAngledFactor = Lerp(ForwardSpeedAngledFactor.x, ForwardSpeedAngledFactor.y,
                                         InverseLerp(ForwardSpeedAngleRange.x, ForwardSpeedAngleRange.y, tilt));
}

void DirezodUrePlayerController::Move() {
  // Taken and cleared in one go, or a single drag would go on pushing in later steps.
  const Vector3 aside = std::exchange(_rightVectorToMove, Vector3::Zero);
  if (UseMovementWithMovementComponent) {
    const float drive = ForwardSpeed * CurrentForwardSpeedAngledFactor + AdditionalForwardSpeed;
    // The sideways step is a distance and is divided by the step's time to become a speed: 0.1
    // units in 0.02 seconds are 5 per second. The fallback avoids a division by zero.
    const Vector3 way = Vector3::Forward * drive + aside / (Time::Step > 0 ? Time::Step : 1 / 60.f);
    // Only the direction comes from the way; its length is set to ForwardSpeed. A drive of 5 with
    // 5 sideways gives about 3.5 each way, and a smaller drive turns the runner further aside. The
    // push from a bump is added afterwards, so it keeps its full strength.
    MyMovingSphere->DesiredVelocity = way.Normalized() * ForwardSpeed + _additionalVelocity;
    Face(MyMovingSphere->DesiredVelocity);
  } else {
    const Vector3 ahead = Vector3::Forward * ((ForwardSpeed + AdditionalForwardSpeed) * Time::Step);
    // Starts from the next position, not the present one, so that the height asked for by
    // HoldOnFloor in this step is kept.
    MainRigidbody->MovePosition(MainRigidbody->GetNextPosition() + ahead + aside);
    Face(ahead + aside * RightVectorRotationFactor);
  }
}

void DirezodUrePlayerController::Face(Vector3 direction) {
  direction.y = 0;
  _targetRotation = Quaternion::LookRotation(direction);
  HumanoidRootTransform->SetLocalRotation(
      Slerp(HumanoidRootTransform->GetLocalRotation(), _targetRotation, RotationLerpFactor * Time::Step));
}

// ------------------------------------------------------------------------------------------------------------- the end

void DirezodUrePlayerController::Finish() {
  // Stop comes before the game is told, so this result stands even if the end of the game leads to
  // another Stop. A rival counts as a winner here too and keeps its ragdoll off.
  Stop(true, true);
  if (IsPlayer) {
    GameplayManager::Instance->GameWon();
  } else if (NonPlayerCallsGameOver) {
    GameplayManager::Instance->GameOver();
  }
}

void DirezodUrePlayerController::Stop(bool didIWin, bool forceFinalY) {
  if (std::exchange(_isStopped, true)) return;
  const bool wasRunning = std::exchange(CanUpdate, false);  // one that has fallen stays down
  // A start or respawn still waiting would otherwise switch CanUpdate on again.
  StopAllRoutines();
  if (MyMovingSphere) MyMovingSphere->SetEnabled(false);
  MainRigidbody->SetVelocity({});
  MainRigidbody->SetAngularVelocity({});
  AnimationController->ChangeState(IsPlayer ? "Wave" : "Idle");
  // Through its transform, for a ragdoll takes the body away before the next physics step.
  if (forceFinalY && wasRunning) MainRigidbody->GetTransform().SetPosition({GetPosition().x, FinalY, GetPosition().z});
  if (!didIWin && Ragdoll) Ragdoll->Die();
  // Done last, when speed is cleared and the height is set. From then on forces leave the winner
  // where it is, and RideAlong passes it by.
  if (didIWin && IsPlayer) MainRigidbody->IsKinematic = true;
}

// ------------------------------------------------------------------------------------------------------------ contacts

Ref<Transform> DirezodUrePlayerController::FindFloorBody(const Collision& collision) const {
  // Gives none when riding is off, so both contact handlers then leave the parent alone.
  if (!ParentToFloorRigidbody || !collision.Collider || !GroundLayerMask.Has(collision.Collider->GetObject().Layer))
    return nullptr;
  const Ref<Rigidbody> body = OwnerOf<Rigidbody>(collision);
  return body ? &body->GetTransform() : nullptr;
}

void DirezodUrePlayerController::OnCollisionBegin(const Collision& collision) {
  // Contacts before Setup are passed over, as there is no checkpoint to compare with yet.
  if (!MainRigidbody || !LastCheckpointPlatform) return;
  if (const Ref<Transform> floor = FindFloorBody(collision)) {
    MainRigidbody->GetTransform().SetParent(floor);
    // Noted at once, or the first RideAlong would add the whole distance from the floor before.
    _floorPosition = floor->Find<Rigidbody>()->GetPosition();
  }
  const auto platform = UseCheckpoints ? OwnerOf<DirezodUrePlatform>(collision) : nullptr;
  // Checkpoints only go forward: with one at z 20, touching a platform at z 10 changes nothing. An
  // equal z passes, so landing on the same platform again sends the event again.
  if (platform && platform->GetTransform().GetPosition().z >= LastCheckpointPlatform->GetPosition().z) {
    LastCheckpointPlatform = &platform->GetTransform();
    OnNewPlatform.Invoke(collision.Points.empty() ? GetPosition() : collision.Points[0].Point);
  }
  // Follows the checkpoint, so a platform that also ends the run is where the runner comes back.
  // CanUpdate keeps further contacts of a fallen runner from starting a second respawn.
  if (CanUpdate && GameOverLayerMask.Has(collision.Collider->GetObject().Layer)) Fall();
}

void DirezodUrePlayerController::OnCollisionEnd(const Collision& collision) {
  const Ref<Transform> floor = FindFloorBody(collision);
  // The next floor may be touched before this one is left. The parent is then the new floor and
  // has to stay.
  if (floor && MainRigidbody && MainRigidbody->GetTransform().GetParent() == floor)
    MainRigidbody->GetTransform().SetParent(nullptr);
}

void DirezodUrePlayerController::Fall() {
  if (!UseCheckpoints) {
    Stop(false, false);
    if (IsPlayer) GameplayManager::Instance->GameOver();
    return;
  }
  OnFallDown.Invoke(GetPosition());
  CanUpdate = false;
  // Move no longer runs after a fall, so the last wanted velocity would go on driving the player.
  if (IsPlayer && UseMovementWithMovementComponent) MyMovingSphere->DesiredVelocity = {};
  if (IsPlayer) AnimationController->Idle();
  StartRoutine(RespawnCRT());
}

// The checkpoint is read after the wait, so a platform further on that is touched meanwhile
// counts. Falling speed and drags made during the wait are dropped before CanUpdate comes back, or
// they would throw the runner off its mark.
Routine DirezodUrePlayerController::RespawnCRT() {
  co_await Seconds(CheckpointRespawnDelay);
  MainRigidbody->SetPosition(LastCheckpointPlatform->GetPosition() + Vector3::Up * CheckpointUpOffset);
  MainRigidbody->SetVelocity({});
  _rightVectorToMove = {};
  CanUpdate = true;
  AnimationController->Move();
  OnRespawn.Invoke(GetPosition());
}

void DirezodUrePlayerController::OnTriggerEnter(Collider& other) {
  const auto runner = OwnerOf<DirezodUrePlayerController>(other);
  if (!CanUpdate || !UseSlowdown || !runner || runner.Get() == this) return;
  const Vector3 there = other.GetTransform().GetPosition();
  OnCollisionWithPlayer.Invoke((GetPosition() + there) / 2);
  // Each bump sends its event, but a second slowdown must not start within the first. It would
  // take the reduced speed, 3.75 instead of 5, for the normal one and restore that.
  if (std::exchange(_isInSlowdown, true)) return;
  StartRoutine(SlowdownCRT());
  // Set before the routine starts, because VCRT takes its starting value from here. Only movement
  // through the moving sphere makes use of it.
  _additionalVelocity = Vector3::Up * SlowdownUpForce + (GetPosition() - there).Normalized() * SlowdownForce;
  StartRoutine(VCRT());
}

Routine DirezodUrePlayerController::SlowdownCRT() {
  const float speed = ForwardSpeed;
  ForwardSpeed *= SlowdownSpeedFactor;
  co_await Seconds(SlowdownTime);
  ForwardSpeed = speed;
  _isInSlowdown = false;
}

Routine DirezodUrePlayerController::VCRT() {
  const Vector3 push = _additionalVelocity;
  // Fades evenly from the remembered push: halfway through half of it is left, at the end nothing.
  co_await Glide(AdditionalVelocityDuration, [&](float t) { _additionalVelocity = push * (1 - t); });
}

// -------------------------------------------------------------------------------------------------------------- rivals

DESCRIBE(DirezodUreEnemyAIController, FIELDS(PlayerController, TargetMidpointOffsetRangeInt, TargetMidpointQuant,
                                             MaxDeltaX, SpeedAmplitude, SpeedPeriodRange))

void DirezodUreEnemyAIController::OnReset() { FillOwn(*this, PlayerController); }

// Has to happen before the runner's Setup, or the event that gives the first target is missed.
void DirezodUreEnemyAIController::OnEnabled() {
  SpeedPeriod = VectorUtilityZid::Random(SpeedPeriodRange);
  PlayerController->OnSetup.AddListener({this, &Self::OnSetup});
}

void DirezodUreEnemyAIController::OnDisabled() {
  if (PlayerController) PlayerController->OnSetup.RemoveListener({this, &Self::OnSetup});
}

void DirezodUreEnemyAIController::PickTargetOn(const Transform& platform) {
  CurrentPlatformMidpoint = platform.GetPosition().x;
  const int side = Random::Value() < 0.5f ? -1 : 1;
  // The upper end is raised by one because Range leaves it out. With the middle at x 2, a quant of
  // 0.25, three quants and the left side, the target is 2 - 0.75 = 1.25.
  const int quants = Random::Range(TargetMidpointOffsetRangeInt.x, TargetMidpointOffsetRangeInt.y + 1);
  TargetMidpointOffset = CurrentPlatformMidpoint + TargetMidpointQuant * static_cast<float>(side * quants);
}

// Steers at full rate towards the target whatever the distance, so it passes it by up to a step
// and turns back. The pace swings about ForwardSpeed, between 4 and 6 for a speed of 5 and an
// amplitude of 1.
void DirezodUreEnemyAIController::OnFrame() {
  DirezodUrePlayerController& runner = *PlayerController;
  if (!runner.CanUpdate) return;
  runner.MoveDeltaXLocal(Sign(TargetMidpointOffset - runner.MainRigidbody->GetPosition().x) * MaxDeltaX * Time::Step);
  runner.AdditionalForwardSpeed = SpeedAmplitude * static_cast<float>(std::sin(Time::Now * SpeedPeriod));
}

// Each contact with a platform draws a new rhythm and target, even on the same platform; other
// contacts leave both as they are.
void DirezodUreEnemyAIController::OnCollisionBegin(const Collision& collision) {
  const auto platform = OwnerOf<DirezodUrePlatform>(collision);
  if (!platform) return;
  SpeedPeriod = VectorUtilityZid::Random(SpeedPeriodRange);
  PickTargetOn(platform->GetTransform());
}
