/*
 * Flies the balloon from the physics step and, depending on its inflating state, also lets it suck
 * in ammunition or fire it. Sucking in adds to the bullet count and the size, and firing spends
 * both; changes of state, count and face go out as events, to which the face component listens.
 * Bullets push the obstacles they hit, or blast those around the hit. Reaching the finish line or
 * touching something deadly is passed on to the gameplay manager.
 */
#include "Games/Duvevuveza/BallooningPlayerController.h"

#include <array>

#include "Engine/Math/Random.h"
#include "Engine/Rendering/Lines.h"
#include "ZidFramework/Core/Finding.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/ThisLevel.h"
#include "ZidFramework/Play/Motions.h"

using namespace engine;

DESCRIBE(BallooningPlayerController,
         FIELDS(Rigidbody, ScaleTransform, MovementSpeedForward, IsMoving, FinishLineZPosition, MovementXCurve,
                MovementYCurve, MovementXAmplitude, MovementXTimePeriod, MovementYAmplitude, MovementYTimePeriod,
                InitialSize, SizeLimits, InflateAmount, InflateTime, DeflateAmount, DeflateTime, SizeChangeCurve,
                ForwardBoxOverlapSize, SuckLayerMask, DangerMask, BulletTemplate, BulletSpawnTransform, FiringDelayTime,
                InitialInflatingState, DelayFromLastBulletToStill, OnBulletFired, OnBulletPickup,
                OnBulletFiredMouthLocation),
         OPERATIONS(Stop))

void BallooningPlayerController::OnCreated() {
  // StartSizeChange adds to the target and not to the size shown, so both have to start out equal.
  TargetSize = InitialSize;
  SetCurrentSize(InitialSize);
  SetInflatingState(InitialInflatingState);
  SetCurrentBulletCount(0);
}

void BallooningPlayerController::SetInflatingState(InflatingStateType state) {
  _currentInflatingState = state;
  OnStateChanged.Invoke(state);
  // After the last bullet a still face may be waiting to be shown; it must not replace the face
  // that is chosen below.
  StopRoutine(_stillFace);
  const bool isDeflating = state == InflatingStateType::Deflating;
  if (state == InflatingStateType::Inflating) {
    SetCurrentFaceState(FaceStateType::Inflating);
  } else {
    SetCurrentFaceState(isDeflating && _currentBulletCount > 0 ? FaceStateType::Deflating : FaceStateType::Still);
  }
  // The timer starts full, so the first physics step with ammunition fires at once instead of
  // waiting for a whole delay.
  if (isDeflating) CurrentFiringTime = FiringDelayTime;
}

void BallooningPlayerController::Stop() {
  IsMoving = false;
  SetInflatingState(InflatingStateType::Still);
}

void BallooningPlayerController::OnPhysicsStep() {
  if (IsMoving) Fly();
  if (_currentInflatingState == InflatingStateType::Deflating) UpdateFiring();
  if (_currentInflatingState == InflatingStateType::Inflating) SuckIn();
}

void BallooningPlayerController::Fly() {
  MovementTimeAccumulated += Time::Step;
  // Wraps the time into one period and scales it to 0..1 for the curve: after 2.5 s with a period
  // of 2 s the phase is 0.25. A period of zero or less gives phase 0 instead of a division by
  // zero.
  const auto phase = [this](float period) { return period > 0 ? Repeat(MovementTimeAccumulated, period) / period : 0; };
  // Only z builds on the present position. x and y come straight from the curves, so whatever the
  // spawn position had there is replaced by the first step.
  const Vector3 place{MovementXAmplitude * MovementXCurve.Evaluate(phase(MovementXTimePeriod)),
                      MovementYAmplitude * MovementYCurve.Evaluate(phase(MovementYTimePeriod)),
                      Rigidbody->GetPosition().z + MovementSpeedForward * Time::Step};
  Rigidbody->MovePosition(place);
  if (place.z >= FinishLineZPosition) GameplayManager::Instance->GameWon();
}

void BallooningPlayerController::SuckIn() {
  // The array limits a step to five colliders; what goes beyond that can only be taken in by a
  // later step.
  std::array<Ref<Collider>, 5> found;
  const int count =
      Physics::OverlapBoxInto(found, Rigidbody->GetPosition(), GetIntakeExtents(), Quaternion::Identity, SuckLayerMask);
  for (const auto& piece : OwnersOf<BallooningObstacle>(std::span(found).first(count))) {
    if (!piece->IsBullet) continue;
    SetCurrentBulletCount(_currentBulletCount + 1);
    OnBulletPickup.Invoke(piece->GetTransform().GetPosition());
    piece->GetObject().SetActive(false);  // another physics step may come before the frame's end
    Destroy(&piece->GetObject());
    // Several pieces in one step add up, as each call raises the target and replaces the glide
    // that the one before had started.
    StartSizeChange(InflateAmount, InflateTime);
  }
}

void BallooningPlayerController::UpdateFiring() {
  // Without ammunition the timer stands still, so no shots are saved up for later.
  if (_currentBulletCount <= 0) return;
  CurrentFiringTime += Time::Step;
  if (CurrentFiringTime < FiringDelayTime) return;
  Fire();
  // Subtracting keeps the time that was over, so the rate holds on average. With a delay of 0.05 s
  // and steps of 0.02 s, a shot comes at 0.06 and leaves 0.01 towards the next.
  CurrentFiringTime -= FiringDelayTime;
  // The handle is kept so that SetInflatingState can call the wait off when the state changes
  // before it is over.
  if (_currentBulletCount == 0) _stillFace = StartRoutine(StillFaceCRT());
}

Routine BallooningPlayerController::StillFaceCRT() {
  co_await Seconds(DelayFromLastBulletToStill);
  SetCurrentFaceState(FaceStateType::Still);
}

// The caller must make sure that a bullet is left, as UpdateFiring does; the count isn't checked
// here.
void BallooningPlayerController::Fire() {
  StartSizeChange(DeflateAmount, DeflateTime);
  const Vector3 mouth = BulletSpawnTransform->GetPosition();
  ThisLevel::Spawn(BulletTemplate, mouth, Quaternion::Identity)->Setup();
  SetCurrentBulletCount(_currentBulletCount - 1);
  OnBulletFired.Invoke(mouth);
}

void BallooningPlayerController::SetCurrentSize(float size) {
  _currentSize = size;
  ScaleTransform->SetLocalScale(Vector3::One * size);
}

void BallooningPlayerController::StartSizeChange(float delta, float deltaTime) {
  // Building on the target means that a glide cut short loses nothing: from size 1, two pieces of
  // 0.5 lead to 2, even if the second comes in the middle of the first glide. What goes past a
  // limit is dropped, not remembered.
  TargetSize = Clamp(TargetSize + delta, SizeLimits.x, SizeLimits.y);
  StopRoutine(_sizeChange);
  // The new glide sets out from the size shown at the moment, so the balloon doesn't jump.
  _sizeChange = StartRoutine(
      Glide(deltaTime, SizeChangeCurve, _currentSize, TargetSize, [this](float size) { SetCurrentSize(size); }));
}

void BallooningPlayerController::ProcessCollision(const Collision& collision) {
  if (!DangerMask.Has(collision.Collider->GetObject().Layer)) return;
  const auto obstacle = OwnerOf<BallooningObstacle>(collision);
  // On a dangerous layer, things without an obstacle component are deadly too. Only an obstacle
  // whose flag is off may be touched.
  if (!obstacle || obstacle->IsDeadly) GameplayManager::Instance->GameOver();
}

void BallooningPlayerController::OnDrawLines() { Lines::Box(Rigidbody->GetPosition(), GetIntakeExtents() * 2); }

// --------------------------------------------------------------------------------------------------------------- shots

DESCRIBE(BallooningBullet, FIELDS(Rigidbody, InitialVelocity, UseSphereOverlap, SphereRadius, SphereLayerMask,
                                  ForceOnCollision, ForceUp, RandomForceSideways, ForceModeOnCollision,
                                  HitRigidbodyRotationForceRange, UseOnCollisionDestroy, OnBeforeDespawn))

void BallooningBullet::OnCollisionBegin(const Collision& collision) {
  // A destroyed bullet can still meet other colliders before it is gone; the flag keeps it from
  // pushing or raising its event again.
  if (_isSpent) return;
  LogInfo("bullet collision with ", collision.Collider->GetObject().Name);
  if (const auto obstacle = OwnerOf<BallooningObstacle>(collision)) {
    if (UseSphereOverlap) {
      // A collision may come without contact points; the blast is then centred on the bullet
      // itself.
      Blast(collision.Points.empty() ? GetTransform().GetPosition() : collision.Points.front().Point);
    } else if (obstacle->Rigidbody) {
      // Unlike a blast, this push leaves IsDeadly as it was.
      obstacle->Rigidbody->AddForce(GetPushAt(collision.Collider->GetTransform().GetPosition()), ForceModeOnCollision);
    }
  }
  // A bullet that isn't destroyed isn't spent either, and acts again on its next collision.
  if (!UseOnCollisionDestroy) return;
  _isSpent = true;
  OnBeforeDespawn.Invoke(GetTransform().GetPosition());
  Destroy(&GetObject());
}

Vector3 BallooningBullet::GetPushAt(const Vector3& point) const {
  // Normalizing makes the push equally strong at any distance. With the default forces, a point
  // straight ahead gives 500 forwards and 100 upwards.
  return (point - GetTransform().GetPosition()).Normalized() * ForceOnCollision + Vector3::Up * ForceUp;
}

void BallooningBullet::Blast(const Vector3& center) const {
  for (const Ref<Collider>& collider : Physics::OverlapSphere(center, SphereRadius, SphereLayerMask)) {
    const auto obstacle = OwnerOf<BallooningObstacle>(collider);
    if (!obstacle) continue;
    // Cleared before the rigidbody is looked at, so that obstacles which can't be pushed become
    // harmless as well.
    obstacle->IsDeadly = false;
    if (!obstacle->Rigidbody) continue;
    const Vector3 sideways = Vector3::Right * (Random::Value() < 0.5f ? RandomForceSideways : -RandomForceSideways);
    obstacle->Rigidbody->AddForce(GetPushAt(obstacle->GetTransform().GetPosition()) + sideways, ForceModeOnCollision);
    const Vector3 axis = Random::InSphere();
    const float spin = Random::Range(HitRigidbodyRotationForceRange.x, HitRigidbodyRotationForceRange.y);
    obstacle->Rigidbody->AddTorque(axis * spin, ForceModeOnCollision);
  }
}

void BallooningBullet::OnDrawLines() { Lines::Sphere(GetTransform().GetPosition(), SphereRadius); }

// --------------------------------------------------------------------------------------------------------------- faces

DESCRIBE(BallooningPlayerFaceController, FIELDS(DefaultFace, InflatingFace, DeflatingFace, PlayerController))

void BallooningPlayerFaceController::OnFirstFrame() {
  // The event only tells of later changes. The balloon may have chosen its face before this
  // listener was added, so the present one is fetched once.
  PlayerController->OnFaceStateChanged.AddListener({this, &Self::Show});
  Show(PlayerController->GetCurrentFaceState());
}

void BallooningPlayerFaceController::Show(FaceStateType state) {
  // The three tests exclude each other, so showing one face hides the other two.
  DefaultFace.SetActive(state == FaceStateType::Still);
  InflatingFace.SetActive(state == FaceStateType::Inflating);
  DeflatingFace.SetActive(state == FaceStateType::Deflating);
}

DESCRIBE(BallooningObstacle, FIELDS(Rigidbody, IsBullet, IsDeadly))
DESCRIBE(BallooningPlayerFaceController::FaceData, FIELDS(FaceRoot))
