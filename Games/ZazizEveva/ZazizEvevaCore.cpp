/*
 * Carries a cannon forward at the level's speed and lets the player fire a limited number of balls
 * from it. A ball goes from the pool to the muzzle, to the fly zone when it is shot, and back to
 * the pool when it enters the destroyer's trigger. BallsNumber in ZazizEvevaCore is the shared
 * count: Setup fills it from the level, Shoot lowers it, and the destroyer reads it together with
 * the fly zone to tell when the level is lost.
 */
#include "Games/ZazizEveva/ZazizEvevaCore.h"

#include "Engine/Scene/Time.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/PrimaryPointer.h"
#include "ZidFramework/Core/ThisLevel.h"

using namespace engine;

DESCRIBE(LevelDataSerializable_ZazizEveva, FIELDS(LevelTemplate, GlassNumber, BallsNumber, LevelSpeed))
DESCRIBE(LevelDataSO_ZazizEveva, FIELDS(LevelDataSerializable))
DESCRIBE(ZazizEvevaCore, FIELDS(CustomGravityModifier))
DESCRIBE(ZazizEvevaPlatformMovement)
DESCRIBE(ZazizEvevaBallDestroyer, FIELDS(BallPool, FlyZone))
DESCRIBE(ZazizEvevaCustomUIController, FIELDS(ThisCanvas, BallsNumberText), OPERATIONS(UpdateBallsNumber))
DESCRIBE(ZazizEvevaCustomGravity, FIELDS(GravityBoost))
DESCRIBE(ZazizEvevaFiringController,
         FIELDS(BulletBallTemplate, BulletBallRB, SourceOfEnergy, AimingPlatform, FlyZoneTransform, BallPoolTransform,
                MainCamera, FiringDirectionPointer, FiringStrength, PercentageOfAimingSpeed))

constexpr float kReloadSeconds = 0.3f;

void ZazizEvevaCore::Setup() {
  const auto& level = ThisLevel::GetData<LevelDataSerializable_ZazizEveva>();
  GlassLeft = level.GlassNumber;
  BallsNumber = level.BallsNumber;
  if (level.LevelTemplate)
    CurrentLevel =
        ThisLevel::Spawn(level.LevelTemplate, Vector3(), Quaternion::Identity, Ref<Transform>(&GetTransform()));
}

void ZazizEvevaCore::Stop() { Destroy(CurrentLevel); }

void ZazizEvevaPlatformMovement::Setup() {
  Super::Setup();
  _speed = ThisLevel::GetData<LevelDataSerializable_ZazizEveva>().LevelSpeed;
}

void ZazizEvevaPlatformMovement::Stop() {
  Super::Stop();
  GetTransform().SetPosition({});
}

void ZazizEvevaPlatformMovement::CustomUpdate() {
  GetTransform().TranslateLocal(Vector3::Forward * (_speed * Time::Step));
}

void ZazizEvevaBallDestroyer::OnTriggerEnter(Collider& other) {
  if (!ZazizEvevaCore::IsBall(other)) return;
  // The ball has to leave the fly zone before its children are counted, or the last ball would
  // count as still in flight and the game would go on.
  other.GetTransform().SetParent(BallPool);
  if (ZazizEvevaCore::Instance->BallsNumber == 0 && FlyZone->GetChildCount() == 0)
    GameplayManager::Instance->GameOver();
}

void ZazizEvevaCustomUIController::Setup() {
  ThisCanvas->SetEnabled(true);
  // Read from the level and not from ZazizEvevaCore, so the number is right whichever Setup runs
  // first.
  BallsNumberText->SetNumber(ThisLevel::GetData<LevelDataSerializable_ZazizEveva>().BallsNumber);
}

void ZazizEvevaCustomGravity::OnFrame() {
  // With a boost of 1, a step of 0.02 s and a modifier of -50 this is 1 * 0.02 * -50 = -1. As an
  // acceleration it does not depend on the mass of the body.
  const float pull = GravityBoost * Time::Step * ZazizEvevaCore::Instance->CustomGravityModifier;
  _rigidBody->AddForce({0, pull, 0}, ForceMode::Acceleration);
}

void ZazizEvevaFiringController::OnCreated() {
  _startBaseAngle = AimingPlatform->GetEuler();
  _startBallPosition = BulletBallRB->GetTransform().GetLocalPosition();
  // The ball in the scene has given its place and goes. The reference must be empty afterwards, or
  // Reload would take the cannon for loaded.
  Destroy(&std::exchange(BulletBallRB, nullptr)->GetObject());
}

void ZazizEvevaFiringController::Setup() {
  Super::Setup();
  AimingPlatform->GetObject().SetActive(true);
  AimingPlatform->SetEuler(_startBaseAngle);
  _canStart = _reloading = false;
  StartRoutine(EnableShooting());
  StartRoutine(Reload());
}

void ZazizEvevaFiringController::Pause() {
  Super::Pause();
  // Drops a drag without a shot. If the pointer is still held later, a new aim starts from where
  // it is then.
  StopAiming();
}

void ZazizEvevaFiringController::Stop() {
  Super::Stop();
  // Goes first, so that a Reload still waiting cannot load a ball after the cannon has been
  // emptied.
  StopAllRoutines();
  StopAiming();
  AimingPlatform->GetObject().SetActive(false);
  if (const auto loaded = std::exchange(BulletBallRB, nullptr)) Destroy(&loaded->GetObject());
  while (const auto ball = FlyZoneTransform->GetChild(0)) ball->SetParent(BallPoolTransform);
}

Routine ZazizEvevaFiringController::EnableShooting() {
  co_await Seconds(kReloadSeconds);
  _canStart = true;
}

Routine ZazizEvevaFiringController::Reload() {
  if (BulletBallRB) co_return;
  _reloading = true;
  co_await Seconds(kReloadSeconds);
  // The cannon swings back to its base angles before the ball is put on it, and a new aim has to
  // wait until _reloading is cleared.
  AimingPlatform->SetEuler(_startBaseAngle);
  PickBallFromPool();
  _reloading = false;
}

void ZazizEvevaFiringController::PickBallFromPool() {
  if (BulletBallRB) return;
  Ref<Transform> ball = BallPoolTransform->GetChild(0);
  if (!ball) ball = &Copy(BulletBallTemplate, AimingPlatform)->GetTransform();
  // A ball from the pool may still be falling. Without gravity, collider and velocity it rests on
  // the muzzle until Shoot gives them back.
  ball->Find<ZazizEvevaCustomGravity>()->SetEnabled(false);
  ball->Find<SphereCollider>()->SetEnabled(false);
  ball->SetParent(AimingPlatform);
  ball->SetLocalPosition(_startBallPosition);
  BulletBallRB = ball->Find<Rigidbody>();
  BulletBallRB->SetVelocity({});
  BulletBallRB->IsKinematic = true;  // or the pull that it still has coming would take it off the muzzle
}

void ZazizEvevaFiringController::CustomUpdate() {
  if (!_canStart) return;
  // A pointer held through a reload starts to aim as soon as the reload is over, measured from its
  // position at that moment.
  if (PrimaryPointer::IsHeld() && !_aiming && !_reloading) StartAiming();
  if (_aiming) Aim();
  // Comes after Aim, so the shot includes the movement of the frame in which the pointer is let
  // go. If Shoot finds no ball, the next line still ends the aim.
  if (_aiming && PrimaryPointer::IsReleased()) Shoot();
  if (!PrimaryPointer::IsHeld()) StopAiming();
}

void ZazizEvevaFiringController::StartAiming() {
  if (ZazizEvevaCore::Instance->BallsNumber < 1) return;
  FiringDirectionPointer->SetEnabled(true);
  _aiming = true;
  _startAimPosition = AimingPlatform->GetEuler();
  _offsetCenter = PrimaryPointer::GetPosition();
}

void ZazizEvevaFiringController::Aim() {
  // With a setting of 90 and a screen 1080 pixels wide, a drag of 540 pixels swings the cannon by
  // 45 degrees. Aim adds the whole drag to the angles at the press, so rounding does not build up
  // over the frames.
  const float degreesPerPixel = PercentageOfAimingSpeed / static_cast<float>(std::max(MainCamera->GetPixelWidth(), 1));
  const Vector2 swing = (PrimaryPointer::GetPosition() - _offsetCenter) * degreesPerPixel;
  AimingPlatform->SetEuler({_startAimPosition.x - swing.y, _startAimPosition.y + swing.x, 0});
}

void ZazizEvevaFiringController::StopAiming() {
  _aiming = false;
  FiringDirectionPointer->SetEnabled(false);
}

void ZazizEvevaFiringController::Shoot() {
  int& ballsLeft = ZazizEvevaCore::Instance->BallsNumber;
  if (ballsLeft < 1 || !BulletBallRB) return;
  StopAiming();
  // Emptied here because Reload returns at once while a ball is loaded.
  const Ref<Rigidbody> body = std::exchange(BulletBallRB, nullptr);
  Transform& ball = body->GetTransform();
  ball.Find<SphereCollider>()->SetEnabled(true);
  ball.SetParent(FlyZoneTransform);
  ball.SetRotation(AimingPlatform->GetRotation());
  // Has to come before the impulse, since a kinematic body does not answer to forces.
  body->IsKinematic = false;
  body->SetVelocity({});
  // The impulse grows with the distance: 2 metres at a strength of 5 give 10 newton seconds.
  body->AddForce((SourceOfEnergy->GetPosition() - ball.GetPosition()) * FiringStrength, ForceMode::Impulse);
  ball.Find<ZazizEvevaCustomGravity>()->SetEnabled(true);
  if (--ballsLeft > 0) StartRoutine(Reload());
  ZazizEvevaCustomUIController::Instance->UpdateBallsNumber();
}
