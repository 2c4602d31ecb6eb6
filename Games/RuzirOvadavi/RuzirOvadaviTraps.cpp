/*
 * Springs the traps and kills the dummies they catch. Trigger uses up the trap's one chance, waits
 * if a delay is set, and then Spring tells the listeners and calls the TriggerInternal of the kind
 * of trap. The bomb goes by distance, the floor and the holes ask the physics what overlaps them,
 * and the flamethrower and the laser keep a list of the colliders inside their triggers. The ball
 * works over many frames, so its trigger only sets a flag that OnFrame acts on.
 */
#include "Games/RuzirOvadavi/RuzirOvadaviTraps.h"

#include "Engine/Math/Random.h"
#include "Engine/Rendering/Lines.h"
#include "ZidFramework/Core/Finding.h"
#include "ZidFramework/Core/GameStates.h"
#include "ZidFramework/Core/PlayedTime.h"
#include "ZidFramework/Core/ThisLevel.h"
#include "ZidFramework/Play/Motions.h"

using namespace engine;

namespace {

void SetBlocking(const Ref<NavigationObstacle>& obstacle, bool isBlocking) {
  if (obstacle) obstacle->SetEnabled(isBlocking);
}

void DrawReach(const Transform& trap, const Vector3& size) {
  Lines::Placement = trap.ToWorld();
  Lines::Box(Vector3::Zero, size);
}

}  // namespace

DESCRIBE(RuzirOvadaviTrap, FIELDS(_indicatorTransform, DelayRange, OnSprung), OPERATIONS(Trigger))

void RuzirOvadaviTrap::Trigger() {
  // The chance is spent before the delay starts, so a second tap during the wait does nothing. The
  // laser gives it back after a harmless shot.
  if (!std::exchange(CanBeTriggered, false)) return;
  if (DelayRange.x > 0 || DelayRange.y > 0)
    StartRoutine(TriggerLater());
  else
    Spring();
}

Routine RuzirOvadaviTrap::TriggerLater() {
  co_await SecondsOfPlay(Random::Range(DelayRange.x, DelayRange.y));
  Spring();
}

void RuzirOvadaviTrap::Spring() {
  // Listeners come first, because a bomb destroys its own object in TriggerInternal.
  OnSprung.Invoke();
  TriggerInternal();
}

std::vector<Ref<RuzirOvadaviDummyController>> RuzirOvadaviTrap::FindLiving(const Colliders& colliders) {
  auto dummies = OwnersOf<RuzirOvadaviDummyController>(colliders);
  // A body can still lie in reach after its death; without this it would die a second time.
  std::erase_if(dummies, [](const auto& dummy) { return dummy->IsDead(); });
  return dummies;
}

void RuzirOvadaviTrap::Burn(const Colliders& colliders) {
  // The loop runs over a list of its own, so it doesn't matter if a death changes the colliders
  // that the trap has stored.
  for (const auto& dummy : FindLiving(colliders)) {
    dummy->View->BurnUp();
    dummy->Die();
  }
}

DESCRIBE(RuzirOvadaviBomb, FIELDS(Range, ExplodeVfx, OnExplode))

void RuzirOvadaviBomb::TriggerInternal() {
  const Vector3 here = GetTransform().GetPosition();
  // A copy, so that deaths may shorten the shared list during the loop. With a Range of 3, a dummy
  // at 2.9 dies and one at exactly 3 is spared.
  for (const auto& dummy : std::vector(*RuzirOvadaviDummyController::Dummies)) {
    if (Distance(dummy->GetTransform().GetPosition(), here) >= Range) continue;
    dummy->View->Burst();
    Destroy(dummy->Die());
  }
  if (ExplodeVfx) ThisLevel::Spawn(ExplodeVfx, here, Quaternion::Identity);
  OnExplode.Invoke();
  Destroy(&GetObject());
}

void RuzirOvadaviBomb::OnDrawLines() { Lines::Sphere(GetTransform().GetPosition(), Range); }

DESCRIBE(RuzirOvadaviElectricFloor, FIELDS(ActivateObstacle, Size, FallCastMask, ElectricEffect))

void RuzirOvadaviElectricFloor::TriggerInternal() {
  SetBlocking(ActivateObstacle, true);
  ElectricEffect->Play();
  const Transform& place = GetTransform();
  // The floor kills only at this moment. The effect and the obstacle last longer, but whoever
  // steps on it meanwhile isn't shocked.
  for (const auto& dummy : FindLiving(
           Physics::OverlapBox(place.GetPosition(), Size / 2, place.GetRotation(), FallCastMask, Triggers::Include))) {
    dummy->View->Electrify();
    dummy->Die();
  }
  StartRoutine(Deactivate());
}

Routine RuzirOvadaviElectricFloor::Deactivate() {
  co_await Seconds(2);
  ElectricEffect->Stop();
  SetBlocking(ActivateObstacle, false);
}

void RuzirOvadaviElectricFloor::OnDrawLines() { DrawReach(GetTransform(), Size); }

DESCRIBE(RuzirOvadaviFlamethrowerTrap, FIELDS(StayActiveFor, ActivateObstacle, Effect))

void RuzirOvadaviFlamethrowerTrap::OnTriggerEnter(Collider& other) {
  // Entries stop counting once it has fired, since the list is burnt a single time, in
  // TriggerInternal.
  if (!_isTriggered) _inside.push_back(&other);
}

void RuzirOvadaviFlamethrowerTrap::TriggerInternal() {
  if (std::exchange(_isTriggered, true)) return;
  Effect->Play();
  SetBlocking(ActivateObstacle, true);
  Burn(_inside);
  StartRoutine(DelayedTurnOff());
}

Routine RuzirOvadaviFlamethrowerTrap::DelayedTurnOff() {
  co_await Seconds(StayActiveFor);
  Effect->Stop();
  SetBlocking(ActivateObstacle, false);
}

DESCRIBE(RuzirOvadaviHoleBase, FIELDS(PlankForce, PlankAngularForce, PlankObjects, ActivateObstacle, FallCastMask))

void RuzirOvadaviHoleBase::TriggerInternal() {
  for (const Ref<Rigidbody>& plank : PlankObjects) {
    // A kinematic body ignores forces, so this has to come before the push.
    plank->IsKinematic = false;
    plank->AddForce(Random::InSphere() * PlankForce, ForceMode::Impulse);
    plank->AddTorque(Random::InSphere() * PlankAngularForce, ForceMode::Impulse);
  }
  // Nothing here turns this obstacle off again, unlike that of the electric floor: the hole stays
  // open.
  SetBlocking(ActivateObstacle, true);
  for (const auto& dummy : FindLiving(FindAbove())) {
    // The ragdoll needs its layer settings before Die, which is when they are meant to apply.
    dummy->View->Ragdoll->ChangePhysicsLayerOnDie = true;
    dummy->View->Ragdoll->PhysicsLayerName = "PlayerBlock";  // which the road doesn't hold
    dummy->View->FlyOff();
    dummy->Die();
  }
}

DESCRIBE(RuzirOvadaviHole, FIELDS(CastSize))

RuzirOvadaviTrap::Colliders RuzirOvadaviHole::FindAbove() const {
  return Physics::OverlapBox(GetTransform().GetPosition(), CastSize / 2, GetTransform().GetRotation(), FallCastMask);
}

void RuzirOvadaviHole::OnDrawLines() { DrawReach(GetTransform(), CastSize); }

DESCRIBE(RuzirOvadaviHoleRound, FIELDS(Radius))

RuzirOvadaviTrap::Colliders RuzirOvadaviHoleRound::FindAbove() const {
  return Physics::OverlapSphere(GetTransform().GetPosition(), Radius, FallCastMask);
}

void RuzirOvadaviHoleRound::OnDrawLines() { Lines::Sphere(GetTransform().GetPosition(), Radius); }

DESCRIBE(RuzirOvadaviLaser, FIELDS(SwitchTime, OnTime, Inactive, Active, RendererLeft, RendererRight, ActiveMaterial,
                                   PassiveMaterial, SmokeSystem))

void RuzirOvadaviLaser::OnCreated() {
  ShowBeam(false);
  // This makes the first phase the deadly one and sets the materials to match. As the countdown
  // starts at 0, the first idle frame swaps to harmless, and that phase is the first to last
  // SwitchTime.
  SwapDangerState();
}

void RuzirOvadaviLaser::SwapDangerState() {
  _isInDangerState = !_isInDangerState;
  for (const Ref<Renderer>& emitter : {RendererLeft, RendererRight})
    emitter->SetSharedMaterial(_isInDangerState ? ActiveMaterial : PassiveMaterial, 1);
}

void RuzirOvadaviLaser::ShowBeam(bool isOn) {
  _isActive = isOn;
  Active->SetActive(isOn && _isInDangerState);
  Inactive->SetActive(isOn && !_isInDangerState);
}

void RuzirOvadaviLaser::OnFrame() {
  // Phases change only while the laser is idle and can be triggered. During a delay the phase is
  // frozen, so the shot is of the kind that showed at the tap, and a spent laser stays as it is.
  if (_isActive) {
    _activeCountdown -= Time::Step;
    if (_activeCountdown <= 0) Deactivate();
  } else if (CanBeTriggered) {
    _switchCountdown -= Time::Step;
    if (_switchCountdown > 0) return;
    SwapDangerState();
    _switchCountdown = SwitchTime;
  }
}

void RuzirOvadaviLaser::TriggerInternal() {
  if (_isActive) return;
  _activeCountdown = OnTime;
  ShowBeam(true);
  if (_isInDangerState) Burn(_inside);
}

void RuzirOvadaviLaser::OnTriggerEnter(Collider& other) {
  // A deadly beam burns latecomers at once. They needn't be listed, since a deadly shot is the
  // last one.
  if (_isActive && _isInDangerState)
    Burn({&other});
  else
    _inside.push_back(&other);
}

void RuzirOvadaviLaser::Deactivate() {
  ShowBeam(false);
  // After a deadly shot CanBeTriggered stays false, and that is what uses the laser up; Break only
  // adds smoke.
  if (_isInDangerState)
    Break();
  else
    CanBeTriggered = true;
}

void RuzirOvadaviLaser::Break() {
  if (SmokeSystem) SmokeSystem->Play();
}

DESCRIBE(RuzirOvadaviWreakingBall, FIELDS(RotateTransform, BallTransform, BallCastRadius, EndRotationEuler, SwingSpeed,
                                          DummyMask, ImpactForce, DirectionForce))

void RuzirOvadaviWreakingBall::OnFrame() {
  // A step of 0, as in a pause, would make the division for the velocity below fail.
  if (!_isSwinging || Time::Step <= 0) return;
  const Quaternion end = Quaternion::Euler(EndRotationEuler);
  if (Angle(RotateTransform->GetLocalRotation(), end) < 1) return SwingOut();
  // The ball's way is read from its position before and after the arm turns. Sweeping all of it
  // catches dummies that the ball would jump over between two frames.
  const Vector3 from = BallTransform->GetPosition();
  RotateTransform->SetLocalRotation(RotateTowards(RotateTransform->GetLocalRotation(), end, SwingSpeed * Time::Step));
  const Vector3 way = BallTransform->GetPosition() - from;
  Sweep(from, way);
  _lastVelocity = way / Time::Step;
}

void RuzirOvadaviWreakingBall::Sweep(const Vector3& from, const Vector3& way) {
  for (const Hit& hit : Physics::SphereCastAll({from, way.Normalized()}, BallCastRadius, way.Length(), DummyMask)) {
    const auto dummy = OwnerOf<RuzirOvadaviDummyController>(hit);
    if (!dummy || dummy->IsDead()) continue;
    dummy->View->FlyOff();
    // The normal points at the ball, so its reverse pushes away from it, and a downward part is
    // cut. A normal of (0, 0.6, -0.8) gives (0, 0, 1).
    const Vector3 push = Vector3(-hit.Normal.x, std::max(-hit.Normal.y, 0.f), -hit.Normal.z).Normalized();
    if (const auto& bodies = dummy->View->Ragdoll->RagdollRigidbodies; !bodies.empty())
      bodies.front()->AddForce(push * ImpactForce + way.Normalized() * DirectionForce, ForceMode::Impulse);
    Destroy(dummy->Die(), 3);
  }
}

void RuzirOvadaviWreakingBall::SwingOut() {
  _isSwinging = false;
  // The ball leaves with the speed of its last step on the arm. It is thrown off first, because
  // the trap's own object goes at once while the ball has 5 seconds left.
  ThrowOff(BallTransform)->SetVelocity(_lastVelocity);
  Destroy(&BallTransform->GetObject(), 5);
  Destroy(&GetObject());
}
