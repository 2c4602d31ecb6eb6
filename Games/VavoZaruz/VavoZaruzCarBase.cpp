/*
 * Holds what the cars share: speed and its bonuses, contacts, the slipstream, jumps and being
 * thrown off the road. A car's place is a segment index, a fraction along it and a sideways
 * offset, and cars are compared by these rather than by physics. CanUpdatePosition tells the two
 * modes apart: once SidePush clears it, the rigidbody carries the car until it has fallen far
 * enough. Bumps and pickups feed one fading stat, which GetSpeedBonus adds to the slipstream's
 * gain. Setup returns a car to its starting values, while Stop begins the slowing down at the
 * finish.
 */
#include "Games/VavoZaruz/VavoZaruzCarBase.h"

#include "Engine/Math/Random.h"
#include "Games/VavoZaruz/VavoZaruzPlayerCar.h"
#include "Games/VavoZaruz/VavoZaruzRivals.h"
#include "Games/VavoZaruz/VavoZaruzRoadManager.h"
#include "ZidFramework/Core/FillOwn.h"
#include "ZidFramework/Core/Finding.h"
#include "ZidFramework/Core/OverTime.h"
#include "ZidFramework/Core/ThisLevel.h"
#include "ZidFramework/Core/Utilities.h"

using namespace engine;

DESCRIBE(JDStat, FIELDS(DefaultValue, Buffs))

int JDStat::GetBuffIDIndex(const JDBuff& buff) const {
  const auto found = std::ranges::find(Buffs, buff.ID, &JDBuff::ID);
  return found == Buffs.end() ? -1 : static_cast<int>(found - Buffs.begin());
}

// The value rises at once, without waiting for Update. The list keeps one entry for each ID, so
// for an ID already listed the rise lasts until the next recalculation.
void JDStat::AddBuff(JDBuff buff) {
  buff.CurrentDuration = 0;
  DefaultValue += buff.StartValue;
  if (GetBuffIDIndex(buff) < 0) Buffs.push_back(std::move(buff));
}

void JDStat::Update(float deltaTime) {
  for (JDBuff& buff : Buffs) buff.CurrentDuration += deltaTime;
  // A buff without a positive duration goes at the first Update, so it acts just until then.
  std::erase_if(Buffs, [](const JDBuff& buff) { return buff.Duration <= 0 || buff.CurrentDuration > buff.Duration; });
  RecalculateValue();
}

// Each buff fades in a straight line: a StartValue of 10 with a Duration of 4 is worth 7.5 after
// one second. The sum is built afresh, so whatever AddBuff added directly is replaced.
void JDStat::RecalculateValue() {
  DefaultValue = 0;
  for (const JDBuff& buff : Buffs)
    if (buff.Duration > 0) DefaultValue += buff.StartValue * Clamp01(1 - buff.CurrentDuration / buff.Duration);
}

void JDStat::Clear() {
  DefaultValue = 0;
  Buffs.clear();
}

DESCRIBE(JDBuff, FIELDS(ID, StartValue, Duration, CurrentDuration))

// ------------------------------------------------------------------------------------------------------------- driving

DESCRIBE(VavoZaruzCarBase,
         FIELDS(MyTransform, RB, MyRigidbody, Col, TrailRootObject, TrailsList, CarLength, CarWidth,
                TAccelerationInUnits, TDecelerationInUnits, MaxTSpeedInUnits, FinishSpeed, FinishDeceleration,
                SideCollisionPercentageLength, SpeedReductionOnCollisionFactor, CollisionVFX, UseBackBumpBuff,
                BackBumpSpeedToAdd, BackBumpTOffsetUnits, BackBumpMaxSpeedStat, BackBumpMaxSpeedBuff),
         FIELDS(CanUpdatePosition, PushForce, PushForwardSpeedFactor, AngularVelocityRange, SidedForceAngleZRange,
                YStopThreshold, UseAirForceSpeed, AirForceMaxSpeed, AirForceTBehindUnits, AirForceMaxSpeedGainPerSec,
                AirForceMaxSpeedLossPerSec, AirForceCarWidthFactor, MinSpeedFactorForEmission, EmissionRange,
                AirForcePSList),
         FIELDS(JumpTransform, JumpTransformChild, JumpCurve, JumpRotationCurve, JumpHeight, JumpTotalRotationDelta360,
                JumpTotalRotationDelta360Child, UseRandomRotationDirection, DisableCollidersWhileJumping, Collider,
                JumpObjectsToDisable, JumpObjectsToEnable),
         OPERATIONS(TestAddBuff, Jump, EnableTrails, ClearTrails))

void VavoZaruzCarBase::OnReset() {
  if (!MyTransform) MyTransform = &GetTransform();
  FillOwn(*this, RB);
  FillOwn(*this, MyRigidbody);
}

void VavoZaruzCarBase::Setup() {
  // The jump has to end first: it puts back the pose from before take-off, which the lines below
  // then reset.
  EndJump();
  if (JumpTransform) JumpTransform->SetLocalPosition(Vector3::Zero);
  for (const auto& turned : {JumpTransform, JumpTransformChild})
    if (turned) turned->SetLocalRotation(Quaternion::Identity);
  IsFinishSlowingDown = false;
  Col->SetEnabled(true);
  CanUpdate = true;
  CurrentTSpeedInUnits = XOffsetBase = XPositionFinalDirectInput = AirForceMaxSpeedCurrentValue = 0;
  BackBumpMaxSpeedStat.Clear();
  ClearTrails();
  EnableTrails();
  OnXOffsetDirectionChanged.Invoke(0);
}

void VavoZaruzCarBase::Stop() {
  // A second call must not lift the speed back to FinishSpeed while Brake is bringing it down.
  if (std::exchange(IsFinishSlowingDown, true)) return;
  Col->SetEnabled(false);
  BackBumpMaxSpeedStat.Clear();
  AirForceMaxSpeedCurrentValue = 0;
  SetAirForceEmission(0);
  CurrentTSpeedInUnits = FinishSpeed;
}

void VavoZaruzCarBase::OnPhysicsStep() {
  // A car thrown off the road is frozen once it has dropped below the threshold, so it doesn't
  // fall on for ever.
  if (!CanUpdatePosition && RB->GetPosition().y < YStopThreshold) RB->IsKinematic = true;
}

void VavoZaruzCarBase::SetNewOrder(int order) {
  if (std::exchange(MyCurrentOrder, order) != order) OnMyOrderChanged.Invoke(order);
}

int VavoZaruzCarBase::GetCurrentLaneIndex() const { return VavoZaruzLanes::OfRoad().GetNearest(XPositionCurrent); }

RoadFrame VavoZaruzCarBase::GetRoadFrame() const {
  return VavoZaruzRoadManager::Instance->GetFrame(CurrentSegmentIndex, CurrentTValue);
}

// The gap is a fraction of a segment: with a SegmentLength of 100, 20 units allow a gap of up to
// 0.2. It must be above zero, so a car is not behind itself and may stand in the list that is
// searched. Cars thrown off the road don't count.
bool VavoZaruzCarBase::IsBehind(const VavoZaruzCarBase& other, float units, float widthFactor) const {
  const float gap = other.GetFinalT() - GetFinalT();
  return other.CanUpdatePosition && gap > 0 && gap <= units / VavoZaruzRoadManager::Instance->SegmentLength &&
         std::abs(other.XPositionCurrent - XPositionCurrent) < CarWidth * widthFactor;
}

float VavoZaruzCarBase::GetSpeedBonus() const {
  return BackBumpMaxSpeedStat.DefaultValue + (UseAirForceSpeed ? AirForceMaxSpeedCurrentValue : 0);
}

void VavoZaruzCarBase::UpdateSpeed() {
  // Above the top speed, as when a bonus runs out, the car slows at its own rate instead of
  // dropping at once: from 30 towards 25 at 10 per second, a step of 0.02 gives 29.8.
  const float top = MaxTSpeedFinal(), rate = CurrentTSpeedInUnits < top ? TAccelerationInUnits : TDecelerationInUnits;
  CurrentTSpeedInUnits = MoveTowards(CurrentTSpeedInUnits, top, rate * Time::Step);
}

void VavoZaruzCarBase::Brake() {
  CurrentTSpeedInUnits = std::max(0.f, CurrentTSpeedInUnits - FinishDeceleration * Time::Step);
}

void VavoZaruzCarBase::StopDrifting() {
  MyRigidbody->SetVelocity(Vector3::Zero);
  MyRigidbody->SetAngularVelocity(Vector3::Zero);
}

// Trails are cleared before the move, or they would streak across the gap. Transform and rigidbody
// both get the new position so that they agree. A car in flight keeps its velocity, and its trails
// stay off.
void VavoZaruzCarBase::Teleport(const Vector3& offset) {
  ClearTrails();
  const Vector3 position = MyRigidbody->GetPosition() + offset;
  MyTransform->SetPosition(position);
  MyRigidbody->SetPosition(position);
  if (!CanUpdatePosition) return;  // it flies on
  StopDrifting();
  EnableTrails();
}

void VavoZaruzCarBase::EnableTrails() {
  if (TrailRootObject) TrailRootObject->SetActive(true);
}

void VavoZaruzCarBase::ClearTrails() {
  if (TrailRootObject) TrailRootObject->SetActive(false);
  for (const auto& trail : TrailsList) trail->Clear();
}

// ------------------------------------------------------------------------------------------------------------ contacts

VavoZaruzCollisionType VavoZaruzCarBase::GetCollisionType(const VavoZaruzCarBase& a, const VavoZaruzCarBase& b) {
  // Lengths become fractions of the segment that a is on. With a CarLength of 4, a length of 100
  // and a SideCollisionPercentageLength of 0.5, a lead below 0.02 either way is a side contact.
  // Back means that a is ahead and was hit from behind.
  const float length = VavoZaruzRoadManager::Instance->GetSegment(a.CurrentSegmentIndex).MyTotalLength;
  const float lead = a.GetFinalT() - b.GetFinalT();
  if (std::abs(lead) < a.CarLength / length * a.SideCollisionPercentageLength) return VavoZaruzCollisionType::Side;
  return lead > 0 ? VavoZaruzCollisionType::Back : VavoZaruzCollisionType::Front;
}

void VavoZaruzCarBase::ApplyCollision(VavoZaruzCollisionType type, VavoZaruzCarBase& a, VavoZaruzCarBase& b) {
  // Swapping the cars turns a hit in the back into a front hit by the other, so the rest handles
  // two cases: the car behind slows down and the one ahead may be bumped on.
  if (type == VavoZaruzCollisionType::Back) return ApplyCollision(VavoZaruzCollisionType::Front, b, a);
  a.SlowDownOnCollision();
  if (type == VavoZaruzCollisionType::Side) {
    b.SlowDownOnCollision();
  } else if (b.UseBackBumpBuff) {
    b.AddBackBumpBuff();
  }
}

void VavoZaruzCarBase::SlowDownOnCollision() {
  CurrentTSpeedInUnits *= SpeedReductionOnCollisionFactor;
  if (CanUpdatePosition) StopDrifting();  // the contact that threw it off the road must not stop its flight
}

void VavoZaruzCarBase::AddBackBumpBuff() {
  BackBumpMaxSpeedStat.AddBuff(BackBumpMaxSpeedBuff);
  CurrentTSpeedInUnits += std::max(BackBumpSpeedToAdd, 0.f);
  // The place moves on at once as well, which opens a gap to the car behind: 2 units on a segment
  // of 100 add 0.02.
  CurrentTValue += BackBumpTOffsetUnits / VavoZaruzRoadManager::Instance->SegmentLength;
}

void VavoZaruzCarBase::SidePush(bool isFromLeft) {
  // The body must stop being kinematic before it can fly with the velocities set below, and it
  // passes through other things on its way.
  RB->IsKinematic = RB->DetectsCollisions = false;
  RB->UseGravity = true;
  RB->Constraints = FreezeNone;
  RB->Detection = CollisionDetection::Continuous;
  Col->SetEnabled(false);
  const Vector3 axis = Random::InSphere();
  RB->SetAngularVelocity(axis * VectorUtilityZid::Random(AngularVelocityRange));
  const RoadFrame frame = GetRoadFrame();
  const float sign = isFromLeft ? 1 : -1;
  // The sign turns both the tilt and the push, so hits from the left and from the right throw the
  // car along mirrored paths.
  const Quaternion tilt = Quaternion::AngleAxis(sign * VectorUtilityZid::Random(SidedForceAngleZRange), frame.Forward);
  RB->SetVelocity(tilt * frame.GetSide() * (sign * PushForce) +
                  frame.Forward * (CurrentTSpeedInUnits * PushForwardSpeedFactor));
  CanUpdatePosition = false;
  SetAirForceEmission(0);
}

void VavoZaruzCarBase::ShowContact(const Vector3& point) {
  if (CollisionVFX) ThisLevel::Spawn(CollisionVFX, point, Quaternion::Identity, MyTransform);
}

// ------------------------------------------------------------------------------------------------------ the slipstream

void VavoZaruzCarBase::UpdateAirForce(bool checkPlayerToo) {
  if (!CanUpdatePosition || IsFinishSlowingDown || !UseAirForceSpeed) return;
  const auto tows = [&](const auto& car) { return IsBehind(*car, AirForceTBehindUnits, AirForceCarWidthFactor); };
  const bool isTowed = std::ranges::any_of(VavoZaruzCarAIManager::Instance->CarAIList, tows) ||
                       (checkPlayerToo && tows(&*VavoZaruzCarInputManager::Instance));
  float& bonus = AirForceMaxSpeedCurrentValue;
  // The bonus builds up and drains over time rather than switching: a gain of 5 per second adds
  // 0.1 in a step of 0.02.
  bonus = Clamp(bonus + (isTowed ? AirForceMaxSpeedGainPerSec : -AirForceMaxSpeedLossPerSec) * Time::Step, 0.f,
                AirForceMaxSpeed);
  // Emission starts from a minimum share of the bonus. With a maximum of 10 and a
  // MinSpeedFactorForEmission of 0.2, a bonus of 6 gives 0.6, then (0.6 - 0.2) / 0.8 = 0.5, the
  // middle of EmissionRange.
  const float share = InverseLerp(MinSpeedFactorForEmission, 1, InverseLerp(0, AirForceMaxSpeed, bonus));
  SetAirForceEmission(Lerp(EmissionRange.x, EmissionRange.y, share));
}

void VavoZaruzCarBase::SetAirForceEmission(float rate) {
  for (const auto& particles : AirForcePSList) particles->Emission.RateOverTime = rate;
}

// Clearing removes the particles already in the air, and the zero rate keeps new ones from coming.
// The speed bonus stays.
void VavoZaruzCarBase::StopAirForceVFX() {
  for (const auto& particles : AirForcePSList) particles->Clear();
  SetAirForceEmission(0);
}

// --------------------------------------------------------------------------------------------------------------- jumps

void VavoZaruzCarBase::Jump(float duration) {
  EndJump();  // else it would land at the height at which it took off
  _jumpDuration = duration;
  if (duration > 0 && JumpTransform && JumpTransformChild) StartRoutine(JumpCRT());
}

Routine VavoZaruzCarBase::JumpCRT() {
  SetInAir(true);
  // The pose at take-off is kept in fields because EndJump may have to restore it before the
  // routine is through.
  _restPosition = JumpTransform->GetLocalPosition();
  _restRotation = JumpTransform->GetLocalRotation();
  _childRestRotation = JumpTransformChild->GetLocalRotation();
  // The random direction applies to JumpTransform; its child turns the same way each time.
  const float fullTurn = UseRandomRotationDirection && Random::Value() >= 0.5f ? -360 : 360;
  co_await OverTime(_jumpDuration, [&](float t) {
    JumpTransform->SetLocalPosition(_restPosition + Vector3::Up * (JumpHeight * JumpCurve.Evaluate(t)));
    JumpTransform->SetLocalEuler(JumpTotalRotationDelta360 * (fullTurn * JumpRotationCurve.Evaluate(t)));
    JumpTransformChild->SetLocalEuler(JumpTotalRotationDelta360Child * (360 * t));
  });
  EndJump();
}

void VavoZaruzCarBase::EndJump() {
  // The stored pose is valid just during a jump, so without one nothing may be written back.
  if (!IsInAir) return;
  JumpTransform->SetLocalPosition(_restPosition);
  JumpTransform->SetLocalRotation(_restRotation);
  JumpTransformChild->SetLocalRotation(_childRestRotation);
  SetInAir(false);
  StopRoutines("JumpCRT");
}

void VavoZaruzCarBase::SetInAir(bool isInAir) {
  IsInAir = isInAir;
  if (DisableCollidersWhileJumping && Collider) Collider->SetEnabled(!isInAir);
  for (const auto& object : JumpObjectsToDisable) object->SetActive(!isInAir);
  for (const auto& object : JumpObjectsToEnable) object->SetActive(isInAir);
}

DESCRIBE(VavoZaruzPickupBarrier, FIELDS(IsPlayerOnly, IsSpeedChangePercentage, SpeedChange, UseBuff, BuffToAdd,
                                        OnTriggerEnterEvent, OnPlayerTriggerEnterEvent))

void VavoZaruzPickupBarrier::OnTriggerEnter(Collider& other) {
  const Ref<VavoZaruzCarBase> car = OwnerOf<VavoZaruzCarBase>(other);
  // A car sets off each barrier once, however many of its colliders enter or how often it returns.
  if (!car || (IsPlayerOnly && !car->IsPlayer()) || std::ranges::count(_carsEntered, car) > 0) return;
  _carsEntered.push_back(car);
  // The jump lasts as long as the buff is set to, even when UseBuff is off; a duration of zero
  // merely ends a jump under way.
  car->Jump(BuffToAdd.Duration);
  float& speed = car->CurrentTSpeedInUnits;
  // At speed 20, a SpeedChange of 50 gives 30 as a percentage and 70 as an amount. An amount of
  // -25 would go below zero and is held there.
  speed = std::max(0.f, IsSpeedChangePercentage ? speed * (1 + SpeedChange / 100) : speed + SpeedChange);
  if (UseBuff) car->BackBumpMaxSpeedStat.AddBuff(BuffToAdd);
  OnTriggerEnterEvent.Invoke();
  if (car->IsPlayer()) OnPlayerTriggerEnterEvent.Invoke();
}
