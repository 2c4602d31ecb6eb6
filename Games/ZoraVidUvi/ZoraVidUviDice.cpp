/*
 * Shoots dice from a cannon and turns the way each one lands into a number and a power of spawns.
 * Initialize readies a die, UpdateAim turns the cannon and draws the arc, and Release frees the
 * die and starts the cooldown, after which OnFrame readies the next. A fired die waits until its
 * body sleeps, then passes its result through the modifiers it lies on and reports it once. The
 * drawn arc and the barrel take their pitch from the same calculation.
 */
#include "Games/ZoraVidUvi/ZoraVidUviDice.h"

#include "Engine/Rendering/Lines.h"
#include "ZidFramework/Core/ThisLevel.h"
#include "ZidFramework/Geometry/GizmoUtilityZid.h"
#include "ZidFramework/Play/Motions.h"

using namespace engine;

DESCRIBE(ZoraVidUviDice, FIELDS(OnResultEvent, DidInvokeResults, Rigidbody, Team))

void ZoraVidUviDice::OnFrame() {
  constexpr float kPadReach = 0.1f;
  // A kinematic die still sits in the cannon, so it is held straight and not scored, however still
  // it lies.
  if (Rigidbody->IsKinematic) return GetTransform().SetLocalRotation(Quaternion::Identity);
  if (DidInvokeResults || !Rigidbody->IsSleeping()) return;
  DidInvokeResults = true;
  Result result{GetResult(), 1};
  // Each pad changes what the one before it returned, so their order matters. A multiplier of 3
  // followed by a giant gives 1 giant; the other way round it gives 3.
  for (const auto& collider :
       Physics::OverlapSphere(GetTransform().GetPosition(), kPadReach, LayerMask::All(), Triggers::Include))
    if (const auto pad = collider->Find<ZoraVidUviDiceModifier>(); pad && collider->IsTrigger)
      result = pad->Modify(result);
  OnResult.Invoke(result);
}

int ZoraVidUviDice::GetResult() {
  constexpr float kUpright = 0.8f;
  OnResultEvent.Invoke();
  // The absolute value lets either end of an axis point up, so opposite faces count the same. A
  // limit of 0.8 allows a tilt of about 37 degrees; a die leaning further on both axes counts as
  // 1.
  if (std::abs(GetTransform().GetRight().y) > kUpright) return 3;
  return std::abs(GetTransform().GetUp().y) > kUpright ? 2 : 1;
}

DESCRIBE(ZoraVidUviDiceModifier, FIELDS(OnUsed))

void ZoraVidUviDiceModifier::UseUp() {
  OnUsed.Invoke();
  Destroy(&GetObject());
}

DESCRIBE(ZoraVidUviMultiplyResultModifier, FIELDS(Multiplier))

ZoraVidUviDice::Result ZoraVidUviMultiplyResultModifier::Modify(ZoraVidUviDice::Result res) {
  UseUp();
  return {res.SpawnCount * Multiplier, res.SpawnPower};
}

DESCRIBE(ZoraVidUviSpawnGiantModifier, FIELDS(PowerLevel))

ZoraVidUviDice::Result ZoraVidUviSpawnGiantModifier::Modify(ZoraVidUviDice::Result res) {
  UseUp();
  return {1, PowerLevel};
}

// -------------------------------------------------------------------------------------------------------------- cannon

DESCRIBE(ZoraVidUviDiceCannon,
         FIELDS(Cooldown, RangeMin, RangeMax, TargetHeight, ProjectileSpeed, DiceTemplate, AimHorizontalTransform,
                AimVerticalTransform, AimRangeDeadzone, AimRenderPointCount, AimRenderer, AimPointRenderer,
                CooldownFill, CooldownRemaining, OnShot))

void ZoraVidUviDiceCannon::Initialize() {
  Cleanup();
  AimHorizontalTransform->SetLocalRotation(Quaternion::Identity);
  AimVerticalTransform->SetLocalRotation(Quaternion::Identity);
  PrepareDice();
}

void ZoraVidUviDiceCannon::Cleanup() {
  if (_diceInstance) Destroy(&std::exchange(_diceInstance, nullptr)->GetObject());
  // At 0 OnFrame readies no die, so after a cleanup the cannon stays empty until Initialize.
  CooldownRemaining = 0;
  RefreshCooldownDisplay();
  HideAim();
}

void ZoraVidUviDiceCannon::PrepareDice() {
  _diceInstance = ThisLevel::Spawn(DiceTemplate, AimVerticalTransform->GetPosition(),
                                   AimHorizontalTransform->GetRotation(), AimHorizontalTransform);
  _diceInstance->Rigidbody->IsKinematic = true;
}

void ZoraVidUviDiceCannon::OnFrame() {
  if (CooldownRemaining > 0) {
    CooldownRemaining -= Time::Step;
    // True only in the frame in which the cooldown runs out, so one die is readied.
    if (CooldownRemaining <= 0) PrepareDice();
  }
  RefreshCooldownDisplay();
}

void ZoraVidUviDiceCannon::RefreshCooldownDisplay() {
  // With a cooldown of 2 seconds and 0.5 left, the fill is 0.75.
  if (CooldownFill) CooldownFill->FillAmount = 1 - InverseLerp(0.f, Cooldown, CooldownRemaining);
}

void ZoraVidUviDiceCannon::UpdateAim(Vector2 aim) {
  // Aiming backwards is cut off, which keeps the yaw within a half turn.
  aim.y = std::max(0.f, aim.y);
  _targetRange = Lerp(RangeMin, RangeMax, aim.Length() - AimRangeDeadzone);
  // An aim of (0, 1) gives 90 - 90 = 0, straight ahead, and (1, 0) gives -90.
  AimHorizontalTransform->SetLocalEuler({0, std::atan2(aim.y, aim.x) * Degrees - 90, 0});
  AimVerticalTransform->SetLocalEuler({-GetVerticalAimAngleFromRange(_targetRange), 0, 0});
  UpdateLineRenderer();
}

// Solves the throw's height equation, a quadratic in the tangent of the pitch, and takes the
// flatter of its two answers. With gravity -10, speed 10, range 8 and no rise, drop is -3.2,
// square is 23.04 and the tangent is (4.8 - 8) / -6.4 = 0.5, about 27 degrees.
float ZoraVidUviDiceCannon::GetVerticalAimAngleFromRange(float range) const {
  const float rise = TargetHeight - GetTransform().GetPosition().y;
  const float drop = Physics::Gravity.y / 2 * range * range / (ProjectileSpeed * ProjectileSpeed);
  // No range, no gravity or no speed would lead to a division by zero or to infinity, so the aim
  // stays level.
  if (!std::isnormal(drop)) return 0;
  const float square = range * range - 4 * drop * (drop - rise);  // below 0 when it can't be reached
  return std::atan((std::sqrt(std::max(square, 0.f)) - range) / (2 * drop)) * Degrees;
}

Vector3 ZoraVidUviDiceCannon::SampleParabola(float normalizedT, float targetRange) const {
  const float pitch = GetVerticalAimAngleFromRange(targetRange) * Radians;
  const float ahead = std::cos(pitch) * ProjectileSpeed, up = std::sin(pitch) * ProjectileSpeed;
  const ThrownArc arc{GetTransform().GetPosition(), AimHorizontalTransform->GetForward() * ahead + Vector3::Up * up};
  // Range over forward speed is the flight time, so 1 gives the landing point; without forward
  // speed the start is returned.
  return arc.At(ahead > 0 ? normalizedT * targetRange / ahead : 0);
}

std::vector<Vector3> ZoraVidUviDiceCannon::GetArc(float range, int count) const {
  std::vector<Vector3> points;
  // A count of 5 samples 0, 0.25, 0.5, 0.75 and 1. It must be at least 2, or the division is 0 by
  // 0, which is why UpdateLineRenderer raises its count.
  for (int i = 0; i < count; ++i) points.push_back(SampleParabola(static_cast<float>(i) / (count - 1), range));
  return points;
}

void ZoraVidUviDiceCannon::UpdateLineRenderer() {
  if (AimRenderer) AimRenderer->SetPoints(GetArc(_targetRange, std::max(AimRenderPointCount, 2)));
  if (AimPointRenderer) AimPointRenderer->SetPosition(SampleParabola(1, _targetRange));
  ShowAim(CooldownRemaining <= 0);
}

void ZoraVidUviDiceCannon::ShowAim(bool isShown) {
  if (AimRenderer) AimRenderer->SetEnabled(isShown);
  if (AimPointRenderer) AimPointRenderer->GetObject().SetActive(isShown);
}

void ZoraVidUviDiceCannon::Release() {
  if (CooldownRemaining > 0 || !_diceInstance) return;
  // Letting go of the reference here keeps a later Cleanup from destroying the die in flight.
  const Ref<ZoraVidUviDice> dice = std::exchange(_diceInstance, nullptr);
  dice->GetTransform().SetParent(nullptr);
  dice->Rigidbody->IsKinematic = false;
  dice->Rigidbody->SetVelocity(AimVerticalTransform->GetForward() * ProjectileSpeed);
  HideAim();
  CooldownRemaining = Cooldown;
  // OnFrame only readies a die when a cooldown runs out, so without a cooldown it has to happen
  // here.
  if (Cooldown <= 0) PrepareDice();
  OnShot.Invoke();
  OnDiceFired.Invoke(dice);
}

void ZoraVidUviDiceCannon::OnDrawLines() {
  constexpr int kSides = 50, kPoints = 21;
  const Vector3 place = GetTransform().GetPosition();
  // The circles lie at the target height, where the arcs for the same ranges end if the speed
  // suffices.
  for (const float range : {RangeMin, RangeMax}) {
    GizmoUtilityZid::DrawCircleY({place.x, TargetHeight, place.z}, range, kSides);
    GizmoUtilityZid::DrawPath(GetArc(range, kPoints));
  }
  Lines::Color = Color::Green;
  GizmoUtilityZid::DrawPath(GetArc(_targetRange, kPoints));
}
