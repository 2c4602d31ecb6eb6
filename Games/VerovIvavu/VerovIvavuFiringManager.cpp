/*
 * Takes the player through aiming, firing and waiting for the next ball, and decides whether the
 * level is won or lost. PrepareBullet hangs a ball on the bullet root, the input in use turns that
 * root or picks a point, and Fire lets the ball go. CanFire opens and closes this cycle; after a
 * shot the next ball comes at once or when all bodies sleep. The same sleep event ends a level
 * that has no shots left. Two small components pass the shot count to a label, and shots and
 * broken targets to vibration.
 */
#include "Games/VerovIvavu/VerovIvavuFiringManager.h"

#include "Engine/Math/Random.h"
#include "Engine/Platform/Screen.h"
#include "ZidFramework/Components/BodyTrackers.h"
#include "ZidFramework/Core/CameraManager.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/ThisLevel.h"
#include "ZidFramework/Meta/Vibration.h"
#include "ZidFramework/Play/Motions.h"

using namespace engine;

DESCRIBE(LevelDataSerializable_VerovIvavu, FIELDS(BulletCount, LevelTemplate))
DESCRIBE(LevelDataSO_VerovIvavu, FIELDS(LevelDataSerializable))
DESCRIBE(VerovIvavuFiringManager,
         FIELDS(BulletTemplate, TargetManager, BulletRootTransform, TrajectoryTransform, Trajectory, InputManager,
                InputManagerDoubleAxisAim, InputManagerPressDown, AimLayerMask, UseBackupFireDistance,
                BackupFireDistance, ImmediatelySpawnNewBullet, InitialBulletRotation, InitialTrajectoryRotation,
                UseDragAdjustAnimationCurve, DragAdjustAnimationCurve, UseScreenPercentageForInputOffset,
                MaxScreenPercentageForInputOffset, MaxValueForInputOffset, MaxRotation, FireTorque, OnLevelCreated,
                OnBulletFired, BulletAnimFirstBullet, BulletAnimCurve, BulletAnimStartOffset, BulletAnimDuration,
                UseInfiniteBullets))
DESCRIBE(VerovIvavuUI, FIELDS(CurrentBulletsText))
DESCRIBE(VerovIvavuVibrationBridge)

namespace {

// An input counts only when it is assigned and its object is active.
bool IsInUse(const Ref<Component>& input) { return input && input->GetObject().IsActive(); }

}  // namespace

void VerovIvavuFiringManager::OnCreated() {
  // These listeners are added once for the object, not per level, so the sleep handler has to
  // check for itself that a level is being played.
  RigidbodySleepTrackerManager::Instance->OnAllSleepChanged.AddListener({this, &Self::OnAllRigidbodiesSleepingChanged});
  TargetManager->OnAllTargetsDestroyed.AddListener({this, &Self::OnAllTargetsDestroyed});
  SetTrajectoryGraphicsActive(false);
}

void VerovIvavuFiringManager::Setup() {
  const auto& level = ThisLevel::GetData<LevelDataSerializable_VerovIvavu>();
  // Without a template the level is not started: no input is listened to, and CanFire stays false.
  if (!level.LevelTemplate) return LogError("Level ", ThisLevel::GetIndex() + 1, " has no template");
  SetCurrentBulletsCount(level.BulletCount);
  // PrepareBullet counts up before it looks at this, so the first ball of a level has index 1.
  CurrentBulletIndex = 0;
  IsWaitingForSleeping = false;
  LevelInstance = ThisLevel::Spawn(level.LevelTemplate);
  OnLevelCreated.Invoke(LevelInstance);
  TargetManager->AddTargets(LevelInstance->FindAllInChildren<VerovIvavuTarget>());
  // Listening comes before the first ball, since preparing that ball may already start the aiming
  // with sliders.
  ListenToInput();
  ReadyNextShot();
}

// The choice is made once per level. Fire tests the inputs in the same order, so a change to one
// has to be made in the other.
void VerovIvavuFiringManager::ListenToInput() {
  if (IsInUse(InputManagerDoubleAxisAim)) {
    ThisLevel::Listen(InputManagerDoubleAxisAim->OnAimComplete, {this, &Self::OnFire});
  } else if (IsInUse(InputManagerPressDown)) {
    ThisLevel::Listen(InputManagerPressDown->OnTouch, {this, &Self::OnFire});
  } else if (IsInUse(InputManager)) {
    ThisLevel::Listen(InputManager->OnDragReleased, {this, &Self::OnDragReleased});
    ThisLevel::Listen(InputManager->OnDragOver, [this] { SetTrajectoryGraphicsActive(false); });
    ThisLevel::Listen(InputManager->OnDragChangedDelta, {this, &Self::OnDragChanged});
  }
}

void VerovIvavuFiringManager::Stop() {
  CanFire = IsWaitingForSleeping = false;
  StopAllRoutines();
  SetTrajectoryGraphicsActive(false);
}

void VerovIvavuFiringManager::Unsetup(bool isQuittingGameplay) {
  // Stop has to come first: it ends the glide, which uses the ball's transform that ClearObjects
  // drops.
  Stop();
  ClearObjects();
}

void VerovIvavuFiringManager::ClearObjects() {
  BulletInstanceTransform = nullptr;
  for (const auto& bullet : std::exchange(BulletInstanceList, {})) Destroy(bullet);
  // With LevelInstance null, the sleep handler ignores bodies that come to rest after the level is
  // gone.
  Destroy(std::exchange(LevelInstance, nullptr));
}

void VerovIvavuFiringManager::SetCurrentBulletsCount(int value) {
  // Setting the same value raises no event, so a listener that needs the first value must read it
  // itself, as VerovIvavuUI does.
  if (std::exchange(_currentBulletsCount, value) != value) OnCurrentBulletsCountChanged.Invoke(value);
}

void VerovIvavuFiringManager::ReadyNextShot() {
  IsWaitingForSleeping = false;
  CanFire = true;
  PrepareBullet();
}

void VerovIvavuFiringManager::PrepareBullet() {
  const bool isAnimated = ++CurrentBulletIndex > 1 || BulletAnimFirstBullet;
  // The root is turned back from the last aim first, because the starting place below is worked
  // out in its space. A ball that is not animated starts right at the root.
  BulletRootTransform->SetLocalEuler(InitialTrajectoryRotation);
  const Vector3 place = BulletRootTransform->ToWorldPoint(isAnimated ? BulletAnimStartOffset : Vector3());
  const Ref<SceneObject> bullet = ThisLevel::Spawn(BulletTemplate, place, Quaternion::Identity, BulletRootTransform);
  // Fired balls stay in this list as well, so that ClearObjects can destroy them all.
  BulletInstanceList.push_back(bullet);
  BulletInstanceTransform = &bullet->GetTransform();
  BulletInstanceTransform->SetLocalEuler(InitialBulletRotation);
  if (isAnimated) StartRoutine(AnimateBulletCRT());
  // The path belongs to this ball's projectile, which must therefore be set before the refresh.
  Trajectory->Projectile = bullet->Find<Projectile>();
  Trajectory->RefreshPath();
  // Aiming with sliders ends with each shot, so it is started again for each ball.
  if (IsInUse(InputManagerDoubleAxisAim)) InputManagerDoubleAxisAim->StartAiming();
}

Routine VerovIvavuFiringManager::AnimateBulletCRT() {
  const Vector3 start = BulletInstanceTransform->GetPosition(), end = BulletRootTransform->GetPosition();
  co_await Glide(BulletAnimDuration, [&](float t) {
    // At the end the ball is put exactly on the root, whatever value the curve ends with.
    BulletInstanceTransform->SetPosition(t < 1 ? Lerp(start, end, BulletAnimCurve.Evaluate(t)) : end);
  });
}

float VerovIvavuFiringManager::ShapeDrag(float amount) const {
  // Size and sign are treated apart, so one curve over 0 to 1 serves both directions: -0.5 gives
  // minus the curve's value at 0.5, and -1.7 counts as -1.
  const float size = Clamp01(std::abs(amount));
  return Sign(amount) * (UseDragAdjustAnimationCurve ? DragAdjustAnimationCurve.Evaluate(size) : size);
}

void VerovIvavuFiringManager::OnDragChanged(Vector3 dragVector) {
  if (!CanFire || !BulletInstanceTransform) return;
  SetTrajectoryGraphicsActive(true);
  const auto shareOf = [this](float pixels, int screen) {
    // On a screen 2000 pixels high, the default share of 0.3 makes 300 pixels a full drag. Without
    // the curve, 150 pixels then give 0.5 and, with MaxRotation.x at 20, a pitch of 10 degrees.
    // The lower limit of 1 pixel avoids dividing by zero.
    const float full = UseScreenPercentageForInputOffset
                           ? MaxScreenPercentageForInputOffset * static_cast<float>(screen) / 2
                           : MaxValueForInputOffset;
    return ShapeDrag(pixels / std::max(full, 1.f));
  };
  const float pitch = shareOf(dragVector.y, Screen::Height) * MaxRotation.x;
  const float yaw = -shareOf(dragVector.x, Screen::Width) * MaxRotation.y;
  // The rotation is set anew from the initial one each time, so turns do not add up from call to
  // call.
  BulletRootTransform->SetLocalRotation(Quaternion::Euler(InitialTrajectoryRotation) *
                                        Quaternion::Euler(pitch, yaw, 0));
}

void VerovIvavuFiringManager::OnDragReleased() {
  if (!CanFire) return;
  Fire();
  // This has to stand between Fire and ReadyNextShot, which sets CanFire again; placed after it,
  // the next ball could not be fired. Once the last shot is gone it stays false.
  CanFire = false;
  IsWaitingForSleeping = !ImmediatelySpawnNewBullet;
  if (ImmediatelySpawnNewBullet && HasShotsLeft()) ReadyNextShot();
  SetTrajectoryGraphicsActive(false);
}

void VerovIvavuFiringManager::OnFire(Vector3 screenPosition) {
  if (!CanFire) return;
  const Ray ray = CameraManager::Instance->Camera->ScreenToRay(Vector2(screenPosition));
  const Hit hit = Physics::Raycast(ray, Infinity, AimLayerMask, Triggers::Ignore);
  // Where the ray meets nothing, the shot goes to the point on it that is BackupFireDistance away.
  // With that turned off no shot is used up, and the sliders start over because their aim was
  // already complete.
  if (hit || UseBackupFireDistance) {
    _axisFirePosition = hit ? hit.Point : ray.At(BackupFireDistance);
    OnDragReleased();
  } else if (IsInUse(InputManagerDoubleAxisAim)) {
    InputManagerDoubleAxisAim->StartAiming();
  }
}

void VerovIvavuFiringManager::Fire() {
  // The count falls with infinite bullets too and can then pass below 0, which HasShotsLeft
  // ignores.
  SetCurrentBulletsCount(_currentBulletsCount - 1);
  // A shot may come while the ball is still gliding in, so the glide is stopped and the ball put
  // on the root before it is let go. Without a parent it no longer turns with the aim.
  StopAllRoutines();
  BulletInstanceTransform->SetPosition(BulletRootTransform->GetPosition());
  BulletInstanceTransform->SetParent(nullptr);
  const auto projectile = BulletInstanceTransform->Find<Projectile>();
  // Sliders and taps shoot at the point that OnFire has just stored, so it must be set before this
  // runs. A drag has no such point.
  if (IsInUse(InputManagerDoubleAxisAim) || IsInUse(InputManagerPressDown)) {
    projectile->FireToPosition(_axisFirePosition);
  } else if (InputManager && InputManager->IsEnabled()) {
    projectile->Fire();
  }
  projectile->Rigidbody->AddLocalTorque(Random::InSphere() * FireTorque);
  OnBulletFired.Invoke();
}

void VerovIvavuFiringManager::OnAllRigidbodiesSleepingChanged(bool allSleep) {
  if (!allSleep || !LevelInstance || !GameplayManager::Instance->IsInGameplay()) return;
  // A loss waits for rest, so falling blocks can still break targets after the last shot. When new
  // balls come at once, IsWaitingForSleeping is false and no second one is prepared here.
  if (!HasShotsLeft()) return GameplayManager::Instance->GameOver();
  if (IsWaitingForSleeping) ReadyNextShot();
}

// A win does not wait for rest, so it comes ahead of the loss above when the last shot breaks the
// last target.
void VerovIvavuFiringManager::OnAllTargetsDestroyed() { GameplayManager::Instance->GameWon(); }

void VerovIvavuUI::OnFirstFrame() {
  const auto firing = FindInScenes<VerovIvavuFiringManager>();
  firing->OnCurrentBulletsCountChanged.AddListener({this, &Self::Show});
  // Shown once by hand, as the count may have been set before this component began to listen.
  Show(firing->GetCurrentBulletsCount());
}

void VerovIvavuVibrationBridge::OnFirstFrame() {
  // A broken target is felt more strongly than a shot.
  VerovIvavuTargetManager::Instance->OnTargetDestroyed.AddListener(
      {this, [] { VibrationManager::Instance->Vibrate(HapticKind::Medium); }});
  FindInScenes<VerovIvavuFiringManager>()->OnBulletFired.AddListener(
      {this, [] { VibrationManager::Instance->Vibrate(HapticKind::Light); }});
}
