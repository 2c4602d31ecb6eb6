/*
 * Steers the units of a running crowd, lets them die on what they hit, and moves a slingshot with
 * its bands. In each physics step a living unit draws its velocity towards what target and
 * neighbours ask for, then picks its animation from the velocity it really has. A collision first
 * hands over what is to stay in the scene, then destroys the unit with whatever is still under it.
 * The slingshot works by frames: while it is drawn its centre follows the one who draws, and the
 * bands are laid anew between centre and poles.
 */
#include "Games/DavezedovUzude/DavezedovUzudeUnit.h"

#include <array>

#include "Engine/Animation/TweenTargets.h"
#include "Engine/Math/Random.h"
#include "Engine/Physics/Collision.h"
#include "Engine/Rendering/Lines.h"
#include "Games/DavezedovUzude/DavezedovUzudeTrack.h"
#include "ZidFramework/Play/Motions.h"

using namespace engine;

DESCRIBE(DavezedovUzudeAnimationController, FIELDS(MyAnimator, Speed, FirstAnimation))

void DavezedovUzudeAnimationController::OnFirstFrame() {
  if (!FirstAnimation.empty()) MyAnimator->Play(FirstAnimation);
}

void DavezedovUzudeAnimationController::PlayFlying() {
  constexpr const char* kFlyings[] = {"Fly", "Fly2", "Fly3"};
  // The index must stay within 0 to 2, so this counts on Range leaving out its upper bound.
  MyAnimator->SetTrigger(kFlyings[Random::Range(0, 3)]);
}

// ------------------------------------------------------------------------------------------------------------ flocking

DESCRIBE(DavezedovUzudeUnit,
         FIELDS(_maskVector, CanMove, FollowMaterial, _mRenderer, Target, BodyRoot, AnimatorController,
                _sphereCastRadius, _boidLayer, _speed, _targetFollowBias, _neighbourAvoidanceBias,
                _minDistanceFromTarget, _lerpAmount, BodyParts, IsDed, WallHitVFX, SlingForce))

void DavezedovUzudeUnit::OnCreated() {
  _body = Find<Rigidbody>();
  // Without a target the unit waits for OnPickup, and even then Flock runs only once Target is
  // set.
  if (Target) CanMove = true;
  AnimatorController->PlayIdle();
}

void DavezedovUzudeUnit::OnPickup() {
  _mRenderer->SetSharedMaterial(FollowMaterial);
  CanMove = true;
}

void DavezedovUzudeUnit::OnPhysicsStep() {
  if (IsDed) return;
  if (CanMove && Target) Flock();
  Animate();
}

// Adds up the directions away from the neighbours, each weighted by 1 / distance: one 0.5 m away
// counts 2, one 2 m away counts 0.5. After normalizing, just the direction is left, however many
// neighbours there are.
Vector3 DavezedovUzudeUnit::GetAvoidance() const {
  const Vector3 place = GetPosition();
  Vector3 sum;
  for (const Ref<Collider>& neighbour : Physics::OverlapSphere(place, _sphereCastRadius, _boidLayer)) {
    if (&neighbour->GetObject() == &GetObject()) continue;
    const Vector3 away = Scale(place - neighbour->GetTransform().GetPosition(), _maskVector);
    // A neighbour at the same place, or straight above under the default mask, would divide by
    // zero.
    if (away.SquaredLength() > 0) sum += away / away.SquaredLength();
  }
  return sum.Normalized();
}

void DavezedovUzudeUnit::Flock() {
  const Vector3 avoidance = GetAvoidance() * _neighbourAvoidanceBias;
  const Vector3 toTarget = Scale(Target->GetPosition() - GetPosition(), _maskVector);
  const bool isThere = toTarget.Length() <= _minDistanceFromTarget;
  // On the way the sum is normalized, so the biases shape the direction and not the speed. Within
  // the minimum distance the avoidance keeps its length: a bias of 0.5 at a _speed of 4 asks for 2
  // m/s.
  SetVelocity((isThere ? avoidance : (toTarget.Normalized() * _targetFollowBias + avoidance).Normalized()) * _speed);
}

void DavezedovUzudeUnit::SetVelocity(const Vector3& velocity) {
  // With a _lerpAmount of 5 and a step of 0.02 s, a tenth of the difference goes in each step.
  // Height is blended too, so Flock, which asks for a y of 0 under the default mask, also slows a
  // fall.
  _body->SetVelocity(Lerp(GetVelocity(), velocity, _lerpAmount * Time::Step));
}

void DavezedovUzudeUnit::Animate() {
  constexpr float kStanding = 0.1f;
  const float speed = GetVelocity().Length();
  // exchange stores the new state and yields the old one, so a trigger goes out on a change and
  // not in each step.
  const bool wasRunning = std::exchange(_animationTriggerRunning, speed >= kStanding);
  if (!wasRunning) {
    if (_animationTriggerRunning) AnimatorController->PlayRunning();
    return;
  }
  if (!_animationTriggerRunning) AnimatorController->PlayIdle();
  AnimatorController->SetSpeed(speed);
  // The minus is there because BodyRoot looks backwards. Each step takes half of the angle that is
  // left: 90 degrees become 45, then 22.5.
  BodyRoot->SetRotation(Slerp(BodyRoot->GetRotation(), Quaternion::LookRotation(-GetVelocity()), 0.5f));
}

void DavezedovUzudeUnit::OnTriggerEnter(Collider& other) {
  if (IsDed || other.GetObject().Tag != "PlatformJump") return;
  AnimatorController->PlayJump();
  // A second platform during a jump must not leave two sequences moving the same height.
  JumpTween.Kill();
  JumpTween = NewSequence().Append(MoveTo(_body, Axis::Y, 1.5f, 1)).Append(MoveTo(_body, Axis::Y, 0.5f, 1.5f));
}

void DavezedovUzudeUnit::Board(const Ref<Transform>& carrier) {
  // Steering, jump and leftover velocity must all end, or they would carry the unit off its new
  // parent.
  SetEnabled(false);
  JumpTween.Kill();
  _body->SetVelocity({});
  GetTransform().SetParent(carrier);
}

// --------------------------------------------------------------------------------------------------------------- dying

void DavezedovUzudeUnit::OnCollisionBegin(const Collision& collision) {
  if (IsDed) return;
  SceneObject& other = collision.Collider->GetObject();
  if (other.Tag == "Wall") {
    // A wall goes with the unit that hits it, while an obstacle stays and can kill the next one.
    Destroy(&other);
    Shatter();
  } else if (other.Tag == "Obstacle") {
    FallDead();
  } else {
    return;
  }
  IsDed = true;
  JumpTween.Kill();
  // Children go with their parent, so Shatter and FallDead must have moved the pieces, the effect
  // or the corpse elsewhere by now.
  Destroy(&GetObject());
}

namespace {

// The anchor runs on, so what a unit leaves behind belongs above that.
Ref<Transform> GetStillParent(const Transform& unit) {
  const Ref<Transform> parent = unit.GetParent();
  return parent && parent->GetObject().Tag == "Waypoint" ? parent->GetParent() : parent;
}

}  // namespace

void DavezedovUzudeUnit::Shatter() {
  BodyBreak();
  if (!WallHitVFX) return;
  WallHitVFX->GetObject().SetActive(true);
  WallHitVFX->Play();
  WallHitVFX->GetTransform().SetParent(GetStillParent(GetTransform()));
}

void DavezedovUzudeUnit::BodyBreak() {
  BodyRoot->GetObject().SetActive(false);
  const auto level = FindInScenes<DavezedovUzudeLvlData>();
  for (const Ref<Transform>& part : BodyParts) {
    const Ref<Rigidbody> body = ThrowOff(part);
    if (level) part->SetParent(&level->GetTransform());
    const int x = Random::Range(-3, 3), y = Random::Range(-3, 3), z = Random::Range(-20, -10);
    // The pieces fly on along z at 10 to 20 less than SlingForce: with 30 and a z of -15 that is
    // 15 m/s. A SlingForce below 10 throws them back.
    body->SetVelocity(Vector3(x, y, SlingForce + z));
    body->AddTorque(Vector3::One * static_cast<float>(Random::Range(100, 1000)), ForceMode::Impulse);
    body->Drag = 0.5f;
  }
}

void DavezedovUzudeUnit::FallDead() {
  // Turned before BodyRoot gets its new parent, so that the corpse takes the random heading along.
  GetTransform().RotateWorld(Vector3::Up, static_cast<float>(Random::Range(-180, 180)));
  AnimatorController->PlayDeath();
  BodyRoot->SetParent(GetStillParent(GetTransform()));
}

// ----------------------------------------------------------------------------------------------------------- slingshot

DESCRIBE(DavezedovUzudeSlingshotController,
         FIELDS(LeftPole, RightPole, LeftRubber, RightRubber, CenterPart, PreparePosition, IsWorking, IsPrepared, Unit))

void DavezedovUzudeSlingshotController::OnFirstFrame() {
  const Vector3 stand = Unit->GetLocalPosition();
  // Read before the centre is drawn back below, for ReleaseSlingshot returns it to this place.
  _centerPos = CenterPart->GetPosition();
  _centerPrep = stand + Vector3(0, -0.8f, 0);
  // With the centre at z 10, a PreparePosition of (0, 0, 3) and a stand at z 1, the drawer ends at
  // 11.4 - 3 + 1 = 9.4. OnFrame takes the stand off again, which leaves the centre at 8.4.
  _drawnPlace = Vector3(0, 0, _centerPos.z + 1.4f) - PreparePosition + stand;
  if (!IsPrepared) return;
  CenterPart->Translate(-PreparePosition);
  Unit->SetPosition(Vector3(0, 0, CenterPart->GetPosition().z) + stand);
}

void DavezedovUzudeSlingshotController::OnFrame() {
  // Comes before Stretch, so that the bands reach to this frame's centre and not to the last
  // one's.
  if (_canFollowTarget) CenterPart->SetPosition(Unit->GetPosition() - _centerPrep);
  if (!IsWorking) return;
  Stretch(*LeftRubber, *LeftPole);
  Stretch(*RightRubber, *RightPole);
}

void DavezedovUzudeSlingshotController::Stretch(Transform& rubber, const Transform& pole) const {
  const Vector3 way = pole.GetPosition() - CenterPart->GetPosition();
  // A band lies midway between its ends and is scaled to their distance along z, which suits a
  // mesh of length 1: for a pole 2 m away it sits 1 m out with a z scale of 2.
  rubber.SetPositionAndRotation(CenterPart->GetPosition() + way / 2, Quaternion::LookRotation(way));
  rubber.SetLocalScale({0.02f, 0.8f, way.Length()});
}

void DavezedovUzudeSlingshotController::OnDrawLines() {
  for (const Ref<Transform>& pole : {LeftPole, RightPole}) Lines::Line(pole->GetPosition(), CenterPart->GetPosition());
}

void DavezedovUzudeSlingshotController::PrepareSlingshot() {
  if (IsPrepared) return;
  _canFollowTarget = true;
  const auto figure = Unit->FindInChildren<DavezedovUzudeAnimationController>();
  figure->PlayPull();
  figure->SetSpeed(4.5f);
  // IsPrepared isn't set here, so a second call gets this far and must replace the running pull.
  _pull.Kill();
  _pull = MoveTo(Unit, _drawnPlace, 2.2f).OnComplete({figure, &DavezedovUzudeAnimationController::PlayIdle});
}

void DavezedovUzudeSlingshotController::ReleaseSlingshot() {
  // Must end first, or OnFrame would put the centre back to the drawer in each frame of the tween.
  _canFollowTarget = false;
  MoveTo(CenterPart, _centerPos, 0.3f).Ease(Ease::OutElastic);
}
