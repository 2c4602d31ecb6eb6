/*
 * Turns presses into shots, and decides when the figure wins or loses. A press runs from OnFrame
 * into Fire, which spends a bullet, pushes and spins one rigidbody and sends a bullet off. That
 * same body's z gives the progress and the win in OnPhysicsStep. Obstacles and leaving the view
 * both end in Lose, while CanApplyInvisible keeps the view from deciding a level that is already
 * decided.
 */
#include "Games/DirareVove/DirareVovePlayer.h"

#include "Engine/Rendering/Lines.h"
#include "Games/DirareVove/DirareVoveCourse.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/PrimaryPointer.h"
#include "ZidFramework/Core/Utilities.h"

using namespace engine;

DESCRIBE(DirareVovePlayerController,
         FIELDS(Ragdoll, CameraTargetTransform, RigidbodyToForceOnFire, GunTransform, ForceAmount, ForceAmountUp,
                ForceAmountForward, ForceMode, ResetVelocityOnFire, ResetVelocityOnExternalForce, RotationAxis,
                ResetRotationVelocityOnFire, ZRotationForce, ZRotationForceMode, UseAngularVelocity, GunEndTransform,
                BulletTemplate, BulletInstanceList, CanFire, OnBulletFired, InitialBulletCount, MaxBulletCount,
                OnFireAttemptNoBullets, CountdownTimeOnBecameInvisible, CanApplyInvisible, StartZPosition,
                FinishLineZPosition, OnCollisionEnterEvent),
         OPERATIONS(Fire))

void DirareVovePlayerController::Setup() {
  SetCurrentBulletCount(InitialBulletCount);
  CanApplyInvisible = true;
  UpdateCurrentProgress();
}

// Bullets are copied without a parent, so they would not go away along with the figure.
void DirareVovePlayerController::OnDestroyed() { ListUtilityZid::DestroyObjects(BulletInstanceList); }

// ------------------------------------------------------------------------------------------------------------ shooting

void DirareVovePlayerController::SetCurrentBulletCount(int value) {
  value = std::max(std::min(value, MaxBulletCount), 0);
  // Listeners hear of real changes only: a refill of a full magazine raises nothing.
  if (std::exchange(_currentBulletCount, value) != value) OnCurrentBulletCountChanged.Invoke(value);
}

void DirareVovePlayerController::OnFrame() {
  if (CanFire && PrimaryPointer::IsPressed()) Fire();
}

void DirareVovePlayerController::Fire() {
  // An empty magazine gives no recoil either. The last bullet still fires, since the count is
  // checked before it is lowered.
  if (_currentBulletCount < 1) return OnFireAttemptNoBullets.Invoke();
  SetCurrentBulletCount(_currentBulletCount - 1);
  Recoil();
  Spin();
  const Vector3 muzzle = GunEndTransform->GetPosition();
  BulletInstanceList.push_back(Copy(BulletTemplate, muzzle, GunEndTransform->GetRotation()));
  OnBulletFired.Invoke(muzzle);
}

void DirareVovePlayerController::Recoil() {
  Rigidbody& body = *RigidbodyToForceOnFire;
  // The push points from the gun to the body, without its sideways part. If y and z differ by 3
  // and 4, the direction is (0, 0.6, 0.8); the default forces make that (0, 6, 8) plus (0, 20,
  // 50), so (0, 26, 58).
  Vector3 away = body.GetPosition() - GunTransform->GetPosition();
  away.x = 0;
  // Clearing the old velocity first makes each shot throw equally far, and keeps shots from adding
  // up.
  if (ResetVelocityOnFire) body.SetVelocity({});
  body.AddForce(away.Normalized() * ForceAmount + Vector3(0, ForceAmountUp, ForceAmountForward), ForceMode);
}

void DirareVovePlayerController::Spin() {
  Rigidbody& body = *RigidbodyToForceOnFire;
  const Vector3 facing = body.GetTransform().GetForward();
  Lines::Keep(body.GetPosition(), body.GetPosition() + facing * 5, Color::Red, 5);
  // The side the body faces picks the sense of the spin. By default, 30 degrees off forward gives
  // (-10, 0, 0), and 120 degrees gives (10, 0, 0).
  const float angle = SignedAngle(Vector3::Forward, facing, RotationAxis);
  const Vector3 spin = RotationAxis * (std::abs(angle) <= 90 ? -ZRotationForce : ZRotationForce);
  // This matters for the torque only; a spin set directly replaces the old one anyway.
  if (ResetRotationVelocityOnFire) body.SetAngularVelocity({});
  if (UseAngularVelocity) {
    body.SetAngularVelocity(spin);
  } else {
    body.AddTorque(spin, ZRotationForceMode);
  }
}

void DirareVovePlayerController::AddForce(const Vector3& force, engine::ForceMode forceMode) {
  if (!GameplayManager::Instance->IsInGameplay()) return;
  if (ResetVelocityOnExternalForce) RigidbodyToForceOnFire->SetVelocity({});
  RigidbodyToForceOnFire->AddForce(force, forceMode);
}

// ----------------------------------------------------------------------------------------------------- the level's end

void DirareVovePlayerController::SetCurrentProgress(float value) {
  _currentProgress = value;
  OnProgressChanged.Invoke(value);
}

void DirareVovePlayerController::UpdateCurrentProgress() {
  // From a start at 0 to a finish at 200, a body at z 50 has a progress of 0.25.
  SetCurrentProgress(InverseLerp(StartZPosition, FinishLineZPosition, RigidbodyToForceOnFire->GetPosition().z));
}

void DirareVovePlayerController::OnPhysicsStep() {
  UpdateCurrentProgress();
  if (RigidbodyToForceOnFire->GetPosition().z < FinishLineZPosition) return;
  // Leaving the view after the win must not lose the level, so both the flag and a running
  // countdown are cleared before GameWon.
  CanApplyInvisible = false;
  StopRoutines("InvisibleCRT");
  GameplayManager::Instance->GameWon();
}

void DirareVovePlayerController::ProcessCollision(const Collision& collision) {
  // A contact without points skips the event, but can still lose the level below.
  if (!collision.Points.empty()) OnCollisionEnterEvent.Invoke(collision.Points[0].Point);
  if (OwnerOf<DirareVoveObstacle>(collision) && GameplayManager::Instance->IsInGameplay()) Lose();
}

void DirareVovePlayerController::VisibleChanged(bool value) {
  // Quitting is tested first, so that GameplayManager isn't touched while the program closes.
  if (_isAppQuitting || !CanApplyInvisible || !GameplayManager::Instance->IsInGameplay()) return;
  if (value) return StopRoutines("InvisibleCRT");
  // With no time allowed, the default, leaving the view loses at once; otherwise coming back in
  // time cancels the countdown.
  if (CountdownTimeOnBecameInvisible <= 0) return Lose();
  StartRoutine(InvisibleCRT());
}

// It is stopped by its name in text, so renaming it means changing the StopRoutines calls too.
Routine DirareVovePlayerController::InvisibleCRT() {
  co_await Seconds(CountdownTimeOnBecameInvisible);
  Lose();
}

void DirareVovePlayerController::Lose() {
  // Cleared first, so a change of visibility that GameOver brings about can't lose a second time.
  CanApplyInvisible = false;
  GameplayManager::Instance->GameOver();
}

DESCRIBE(DirareVoveBullet, FIELDS(Rb, Speed))

void DirareVoveBullet::OnCollisionBegin(const Collision& collision) { Destroy(&GetObject()); }
