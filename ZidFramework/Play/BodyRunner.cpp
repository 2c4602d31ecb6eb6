/*
 * Steers a ball down a track with one finger. OnFrame turns the drag into a side speed and a
 * lifted finger into a jump wish; Obey passes both to the movement component for a physics step
 * and uses up the wish. Contacts come in through the trigger and collision calls, which gather
 * bodies, end the run, or switch between rolling and being off the ground, a state that the trail
 * and the landing test share. Begin has to run first, as it sets the camera and starts the wait
 * before control is given.
 */
#include "ZidFramework/Play/BodyRunner.h"

#include <cmath>

#include "Engine/Scene/Time.h"
#include "ZidFramework/Core/ThisLevel.h"

using namespace engine;

std::vector<Vector3> BodyRunnerSpherePoints(int count) {
  constexpr float kGoldenAngle = 2.3999631f;
  std::vector<Vector3> points;
  for (int i = 0; i < count; ++i) {
    // The middle of one of count slices of equal height, which on a sphere also have equal area. A
    // count of 4 gives -0.75, -0.25, 0.25 and 0.75.
    const float y = -1 + (2.f * i + 1) / count;
    const float radius = std::sqrt(1 - y * y);
    points.emplace_back(radius * std::cos(i * kGoldenAngle), y, radius * std::sin(i * kGoldenAngle));
  }
  return points;
}

DESCRIBE(BodyRunnerCore, FIELDS(Camera))

void BodyRunnerCore::Setup() {
  // Comes before the spawn, because the player in the template turns this camera.
  ThisLevel::Restore(&Camera->GetTransform());
  ThisLevel::SpawnTemplate(Ref<Transform>(&GetTransform()));
}

DESCRIBE(BodyRunnerMovement, FIELDS(MyRigidbody, SideBoundsMinMax, MaxTorque, TorqueChangeFactor, JumpFrontalDirection))

void BodyRunnerMovement::MoveOnSides(float amount) {
  Vector3 position = MyRigidbody->GetPosition();
  position.x = Clamp(position.x + Time::PhysicsStep * amount, SideBoundsMinMax.x, SideBoundsMinMax.y);
  MyRigidbody->MovePosition(position);  // through the transform it would no longer glide between steps
}

void BodyRunnerMovement::Jump(float amount) { MyRigidbody->AddForce(_jumpDir * amount, ForceMode::VelocityChange); }

void BodyRunnerMovement::OnFirstFrame() {
  // The two shares add up to 1: at 0.25 a jump of 10 gives 7.5 m/s up and 2.5 forward, whatever
  // the mass.
  _jumpDir = {0, 1 - JumpFrontalDirection, JumpFrontalDirection};
  AddMaxTorque(MaxTorque);
}

DESCRIBE(BodyRunnerObstacle)

// One that meets two obstacles in a step is lost to the first.
bool BodyRunnerObstacle::IsBodyOnBall(const SceneObject& object) { return object.Tag == "Enemy" && object.IsActive(); }

void BodyRunnerObstacle::OnTriggerEnter(Collider& other) {
  if (IsBodyOnBall(other.GetObject())) KnockOff(other.GetObject());
}

DESCRIBE(BodyRunnerPatrol, FIELDS(Poligon, Speed, Ease))

void BodyRunnerPatrol::OnFirstFrame() {
  // Without corners the next one would be a remainder by zero.
  if (Poligon.empty()) return LogError("The patrol of ", GetObject().Name, " has no corners");
  GoToNextCorner();
}

void BodyRunnerPatrol::GoToNextCorner() {
  // The index starts at -1, so the first leg leads to corner 0; with three corners it goes 0, 1,
  // 2, 0.
  _currentIndex = (_currentIndex + 1) % std::ssize(Poligon);
  MoveTo(&GetTransform(), Poligon[_currentIndex]->GetPosition(), Speed)
      .Ease(Ease)
      .OnComplete({this, &Self::GoToNextCorner});
}

DESCRIBE(BodyRunnerWall, FIELDS(GlassOK, GlassShattered, GlassPiecesRB, ExplosionFX, ExplosionForce, Radius,
                                SecondsToDestroy, ExplosionShatterOffset, Collider))

// ------------------------------------------------------------------------------------------------------------ the ball

DESCRIBE(BodyRunnerPlayer,
         FIELDS(JumpStrength, PlayerSideSpeed, CameraHolder, Bubles, Bodyparts, TraceSmall, TraceMedium, TraceBig,
                TraceTrail, CounterText),
         OPERATIONS(AddBody))

void BodyRunnerPlayer::Begin(const BodyRunnerCore& core) {
  _camera = &core.Camera->GetTransform();
  _camera->SetRotation(CameraHolder->GetRotation());
  ThisLevel::After(0.5f, {this, [this] { _isControlable = true; }});
}

void BodyRunnerPlayer::OnFrame() {
  const float dragged = _drag.TakePixels().x;
  _sideMove = _isControlable ? dragged * PlayerSideSpeed : 0;
  if (PrimaryPointer::IsPressed()) _isWoundUp = true;
  if (PrimaryPointer::IsHeld()) return;
  // The exchange stands first so that the wind-up is cleared even when the release doesn't count;
  // behind the other test it could be skipped and linger.
  const bool isLetGo = std::exchange(_isWoundUp, false) && PrimaryPointer::IsReleased();
  if (isLetGo && _isControlable && !_hasReachFinish) LetGo();
}

void BodyRunnerPlayer::LetGo() {
  // Only notes the wish, as the force belongs in a physics step. Too high up there is no jump, but
  // dust and trail still react.
  if (GetTransform().GetPosition().y < GetJumpCeiling()) _isPlayerJumping = true;
  PlayDust();
  LeaveGround();
}

void BodyRunnerPlayer::LeaveGround() {
  _hasJumped = true;
  TraceTrail->Stop();
}

void BodyRunnerPlayer::Land() {
  // Has to be cleared before PlaceTrail, which leaves the trail alone while the ball is off the
  // ground.
  _hasJumped = false;
  PlaceTrail();  // or it would draw a line from where the jump began
  TraceTrail->Play();
  PlayDust();
}

void BodyRunnerPlayer::PlaceTrail() {
  const Vector3 position = GetTransform().GetPosition();
  if (!_hasJumped) TraceTrail->GetTransform().SetPosition({position.x, 0.1f, position.z});
}

void BodyRunnerPlayer::Obey(BodyRunnerMovement& movement) {
  // Several physics steps may fall into one frame: the wish is taken once, so one release gives
  // one jump, while the side speed holds for each step.
  if (std::exchange(_isPlayerJumping, false)) movement.Jump(JumpStrength);
  movement.MoveOnSides(_sideMove);
}

void BodyRunnerPlayer::OnTriggerEnter(Collider& other) {
  SceneObject& object = other.GetObject();
  if (object.Tag == "Formation" && object.IsActive()) {
    object.SetActive(false);  // several of the ball's colliders may meet it in one step
    Destroy(&object);
    AddBody();
  } else if (object.Tag == "Water") {
    // No force is added; the ball just counts as off the ground, so the next ground it meets is a
    // landing.
    LeaveGround();
  } else if (object.Tag == "Death") {
    Die();
  }
}

void BodyRunnerPlayer::OnCollisionBegin(const Collision& collision) {
  // Without the flag, rolling from one piece of ground to the next would replay the dust.
  if (_hasJumped && collision.Object->Tag == "Ground") Land();
}

void BodyRunnerPlayer::PlayDust() {
  const Vector3 position = GetTransform().GetPosition();
  PlayEffect(_bodyNumber <= 5    ? TraceSmall
             : _bodyNumber <= 11 ? TraceMedium
                                 : TraceBig,
             {position.x, 0.05f, position.z + 0.5f});
}

void BodyRunnerPlayer::PlayEffect(const Ref<ParticleSystem>& effect, Vector3 position) {
  if (!effect) return;
  // The copy hangs beside the ball and not on it, so it doesn't roll along.
  const Ref<ParticleSystem> copy = Copy(effect, GetTransform().GetParent());
  copy->GetTransform().SetPosition(position);
  copy->Play();
  Destroy(&copy->GetObject(), 5);
}
