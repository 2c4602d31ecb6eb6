/*
 * Takes an enemy from its unsolved shapes to its elimination, while its gun watches the monster
 * come closer. Solving the last shape bars the gun from firing, and elimination ends its aiming.
 * The gun works from the gap along z: as it shrinks, the arm rises, the slow-down is asked for and
 * one bullet leaves for the point where the monster should be. A bullet that touches the monster
 * pauses the game, and the rebirth manager's events then either remove the bullet or end the game.
 */
#include "Games/ZivivevIdad/ZivivevIdadEnemies.h"

#include "Engine/Rendering/Lines.h"
#include "Games/ZivivevIdad/ZivivevIdadLookUps.h"
#include "Games/ZivivevIdad/ZivivevIdadPlayerController.h"
#include "ZidFramework/Core/Finding.h"
#include "ZidFramework/Core/Flat.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/ThisLevel.h"

using namespace engine;

DESCRIBE(ZivivevIdadObstacleEnemyController,
         FIELDS(Rigidbody, Transform, HittableController, GenericRagdoll, TriggerObject, MainCollider, ShapeIDList,
                IsSolved, OnPingUnsolved),
         OPERATIONS(Solve, DisableCollider, PingUnsolved, Eliminate))

bool ZivivevIdadObstacleEnemyController::TrySolvingShapeID(const std::string& id) {
  // Goes through the whole list, so one drawing solves each entry with that id and OnSolvedSingle
  // fires for each of them, even those solved before.
  for (int i = 0; i < std::ssize(ShapeIDList); ++i) {
    if (ShapeIDList[i].ID != id) continue;
    ShapeIDList[i].IsSolved = true;
    OnSolvedSingle.Invoke(i);
  }
  // Checked whether or not the id matched. An empty list counts as solved on the first call, and a
  // call on a solved enemy raises OnSolvedAll again.
  if (std::ranges::all_of(ShapeIDList, &ShapeRuntimeData::IsSolved)) Solve();
  return IsSolved;
}

void ZivivevIdadObstacleEnemyController::Solve() {
  // Set before the event, so listeners already read the enemy as solved. The flags of the single
  // shapes are left alone.
  IsSolved = true;
  OnSolvedAll.Invoke();
}

void ZivivevIdadObstacleEnemyController::Eliminate(const Vector3& position) {
  TriggerObject->SetActive(false);
  OnChangeVisibility.Invoke(false);
  GenericRagdoll->Die();
  HittableController->Hit(position);
  // Comes last, and makes the gun stop aiming and merely stay in the hand.
  OnEliminated.Invoke();
}

DESCRIBE(ZivivevIdadObstacleEnemyController::ShapeRuntimeData, FIELDS(ID, IsSolved))

// ------------------------------------------------------------------------------------------------------------- the gun

DESCRIBE(ZivivevIdadObstacleEnemyFiringController,
         FIELDS(EnemyController, FiringRaiseHandDistanceRange, BulletTemplate, BulletSpawnTransform, OnBulletFired,
                BulletSourceTransform, BulletTargetTransform, HandUpTransform, HandUpAngleOffset, HandUpCurve,
                ShoulderTransformAimingToPlayerXZ, CallTimeSlow, PlayerDistanceThresholdToTimeSlow, CanFire, DidFire,
                CanUpdate),
         OPERATIONS(Fire))

void ZivivevIdadObstacleEnemyFiringController::Setup(const Ref<ZivivevIdadPlayerController>& player) {
  PlayerController = player;
  // Only the sign matters, as the shoulder is turned straight along z: a monster at 0 and an enemy
  // at 20 give -20, which faces back down the track.
  const float toMonster = player->Rigidbody->GetPosition().z - EnemyController->Transform->GetPosition().z;
  ShoulderTransformAimingToPlayerXZ->SetRotation(Quaternion::LookRotation({0, 0, toMonster}));
}

void ZivivevIdadObstacleEnemyFiringController::OnFirstFrame() {
  EnemyController->OnSolvedAll.AddListener({this, &Self::OnSolvedAll});
  EnemyController->OnEliminated.AddListener({this, &Self::OnEliminated});
  _handUpInitialRotation = HandUpTransform->GetLocalRotation();
  // Multiplied from the right, so the offset turns the arm about its own axes. Both poses are
  // taken once, and Aim blends between them.
  _handUpFinalRotation = _handUpInitialRotation * Quaternion::Euler(HandUpAngleOffset);
}

void ZivivevIdadObstacleEnemyFiringController::OnFrame() {
  if (!CanUpdate || DidFire || !PlayerController || !PlayerController->Rigidbody) return HoldGun();
  const Vector3 toMonster = PlayerController->Rigidbody->GetPosition() - EnemyController->Transform->GetPosition();
  // The monster runs towards greater z, so the gap is positive until it has passed the enemy: a
  // monster at 16 and an enemy at 20 give 4.
  const float gap = -toMonster.z;
  if (gap <= 0) return;
  if (gap <= FiringRaiseHandDistanceRange.y) Aim(toMonster);
  // The distance is tested first, so the flag is used up only when the monster is near, and the
  // request is made once.
  if (gap < PlayerDistanceThresholdToTimeSlow && std::exchange(CallTimeSlow, false))
    PlayerController->CheckForTimeSlow();
}

void ZivivevIdadObstacleEnemyFiringController::Aim(const Vector3& toMonster) {
  const float gap = -toMonster.z;
  const Vector2& range = FiringRaiseHandDistanceRange;
  ShoulderTransformAimingToPlayerXZ->SetRotation(Quaternion::LookRotation(Flat(toMonster)));
  // Set even if CanFire is false, so a solved enemy also stops aiming at this distance and just
  // never shoots.
  DidFire = gap < range.x;
  // With the range 1 to 5, a gap of 5 feeds the curve 1 and a gap of 3 feeds it 0.5. The greater
  // its result, the lower the arm.
  const float lowered = DidFire ? 0 : HandUpCurve.Evaluate(InverseLerp(range.x, range.y, gap));
  HandUpTransform->SetLocalRotation(Slerp(_handUpFinalRotation, _handUpInitialRotation, lowered));
  // After the arm has turned, so the gun is in its new place before Fire reads the muzzle.
  HoldGun();
  if (DidFire && CanFire) Fire();
}

void ZivivevIdadObstacleEnemyFiringController::HoldGun() {
  // The gun copies the hand's pose, so whatever moves the arm has to call this afterwards.
  BulletTargetTransform->SetPositionAndRotation(BulletSourceTransform->GetPosition(),
                                                BulletSourceTransform->GetRotation());
}

void ZivivevIdadObstacleEnemyFiringController::Fire() {
  const Vector3 muzzle = BulletSpawnTransform->GetPosition();
  const Vector3 way =
      FirstOrderIntercept(muzzle, {}, BulletTemplate->Find<ZivivevIdadBullet>()->Speed,
                          PlayerController->Rigidbody->GetPosition(), Vector3::Forward * PlayerController->MoveSpeed) -
      muzzle;
  // Setup takes the velocity from the bullet's forward axis, so the rotation has to be given at
  // the spawn.
  ThisLevel::Spawn<ZivivevIdadBullet>(BulletTemplate, muzzle, Quaternion::LookRotation(Flat(way)))->Setup();
  OnBulletFired.Invoke(muzzle);
}

Vector3 ZivivevIdadObstacleEnemyFiringController::FirstOrderIntercept(const Vector3& shooterPosition,
                                                                      const Vector3& shooterVelocity, float shotSpeed,
                                                                      const Vector3& targetPosition,
                                                                      const Vector3& targetVelocity) {
  return targetPosition + targetVelocity * FirstOrderInterceptTime(shotSpeed, targetPosition - shooterPosition,
                                                                   targetVelocity - shooterVelocity);
}

float ZivivevIdadObstacleEnemyFiringController::FirstOrderInterceptTime(float shotSpeed,
                                                                        const Vector3& relativePosition,
                                                                        const Vector3& relativeVelocity) {
  // A target that hardly moves relative to the shooter is met where it is, however long the shot
  // takes.
  if (relativeVelocity.SquaredLength() < 0.001f) return 0;
  // Solves |p + v * t| = s * t, squared into a * t² + b * t + c = 0. A target 10 m off that closes
  // at 5 against a shot at 20 gives a = -375, b = -100, c = 100 and the roots -0.67 and 0.4. The
  // shot meets it after 0.4 s.
  const float a = relativeVelocity.SquaredLength() - shotSpeed * shotSpeed;
  const float b = 2 * Dot(relativeVelocity, relativePosition);
  const float c = relativePosition.SquaredLength();
  // At equal speeds the square term vanishes and 2 * a would divide by almost nothing. What is
  // left is b * t + c = 0, which has a positive answer only for a negative b.
  if (std::abs(a) < 0.001f) return b < 0 ? -c / b : 0;
  const float discriminant = b * b - 4 * a * c;
  if (discriminant < 0) return 0;
  const float first = (-b + std::sqrt(discriminant)) / (2 * a), second = (-b - std::sqrt(discriminant)) / (2 * a);
  // Two positive roots mean two meetings, and the earlier is taken. Otherwise it is the positive
  // one, or 0 if there is none.
  return first > 0 && second > 0 ? std::min(first, second) : std::max({first, second, 0.f});
}

void ZivivevIdadObstacleEnemyFiringController::OnDrawLines() {
  const Vector3 here = GetTransform().GetPosition(), ahead = GetTransform().GetForward();
  Lines::Color = Color::Red;
  Lines::Line(here + ahead * FiringRaiseHandDistanceRange.x, here + ahead * FiringRaiseHandDistanceRange.y);
}

// ---------------------------------------------------------------------------------------------------------- the bullet

namespace {

void ShowPausedCanvas(const std::string& name, bool isShown) {
  const Ref<SceneObject> state = FindObject("GS Paused");
  const Ref<Transform> canvas = state ? state->GetTransform().FindChild("Paused Object/" + name) : nullptr;
  // Only logs, so a missing canvas does not keep OnTriggerEnter from pausing the game.
  if (!canvas) return LogError("The revive finds no GS Paused/Paused Object/", name);
  canvas->GetObject().SetActive(isShown);
}

}  // namespace

DESCRIBE(ZivivevIdadBullet, FIELDS(Rigidbody, Speed, rebirthManager), OPERATIONS(Setup, DestroyBullet, PlayDie))

void ZivivevIdadBullet::OnCreated() {
  LogInfo(!rebirthManager);
  if (!rebirthManager) rebirthManager = ZivivevIdadLookUps::Tagged<RebirthManager>("Manager");
  LogInfo(!!rebirthManager);
}

void ZivivevIdadBullet::OnFirstFrame() {
  if (!rebirthManager) return;
  // Each bullet listens from its first frame, not just the one that hit, so a revive removes all
  // that are listening. OnDisabled must take back the same two listeners, or the manager would
  // call a destroyed bullet.
  rebirthManager->myRebirth.AddListener({this, &Self::DestroyBullet});
  rebirthManager->dieEvent.AddListener({this, &Self::PlayDie});
}

void ZivivevIdadBullet::OnDisabled() {
  if (!rebirthManager) return;
  rebirthManager->myRebirth.RemoveListener({this, &Self::DestroyBullet});
  rebirthManager->dieEvent.RemoveListener({this, &Self::PlayDie});
}

void ZivivevIdadBullet::OnTriggerEnter(Collider& other) {
  // Contacts outside gameplay are ignored, so a second bullet cannot open the revive screen again
  // during the pause.
  if (!OwnerOf<ZivivevIdadPlayerController>(other) || !GameplayManager::Instance->IsInGameplay()) return;
  if (!rebirthManager) return PlayDie();  // nothing would lead out of the pause
  ShowPausedCanvas("Rebirth Canvas", true);
  ShowPausedCanvas("Tutorial Canvas", false);
  ZivivevIdadLookUps::ChangeState<GameStatePaused>("GS Paused");
}

void ZivivevIdadBullet::DestroyBullet() { Destroy(&GetObject()); }

void ZivivevIdadBullet::PlayDie() {
  ZivivevIdadLookUps::ChangeState<GameStateGameOver>("GS GameOver");
  // A missing monster is logged and the game is over all the same. The bullet's position is read
  // here, before the bullet is destroyed.
  if (const auto monster = ZivivevIdadLookUps::Tagged<ZivivevIdadPlayerController>("Player"))
    monster->Die(Rigidbody->GetPosition(), {});
  DestroyBullet();
}
