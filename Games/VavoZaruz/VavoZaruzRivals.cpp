/*
 * Drives and ranks the computer cars. The manager's Setup places the rivals along road that is
 * already built, and sets each one up once its segment, t and offset are known. From then on a
 * rival adjusts its speed in each frame and its place in each physics step: its habits propose a
 * sideways move, Advance carries it along the road, and both together give the rigidbody's pose.
 * Late in each frame the manager sorts the cars by GetFinalT, and the player's rank in turn
 * decides whether the rivals get extra speed.
 */
#include "Games/VavoZaruz/VavoZaruzRivals.h"

#include "Engine/Math/Random.h"
#include "Engine/Scene/Time.h"
#include "Games/VavoZaruz/VavoZaruzGarage.h"
#include "Games/VavoZaruz/VavoZaruzPlayerCar.h"
#include "Games/VavoZaruz/VavoZaruzRoadManager.h"
#include "ZidFramework/Core/FillOwn.h"
#include "ZidFramework/Core/Finding.h"
#include "ZidFramework/Core/Flat.h"
#include "ZidFramework/Core/Utilities.h"

using namespace engine;

DESCRIBE(VavoZaruzCarAIBehaviourBase, FIELDS(MyCar))

void VavoZaruzCarAIBehaviourBase::OnReset() {
  if (!MyCar) MyCar = FindInParents<VavoZaruzCarAICurve>();
}

DESCRIBE(VavoZaruzCarAIBehaviourLaneSwitch,
         FIELDS(TUnitsCarFrontDistanceToChangeLane, XTurningSpeed, XLaneCarWidthFactor, IncludePlayerCar))

bool VavoZaruzCarAIBehaviourLaneSwitch::CustomUpdate() {
  // A turn that has begun is finished before the car looks ahead again, so its target can't change
  // halfway.
  if (!IsTurning) LookAhead();
  if (!IsTurning) return true;
  const float way = XTargetPosition - MyCar->XPositionCurrent;
  // The rival sets XOffsetToApply to 0 before its habits run, so this covers one step's share of
  // the remaining way. At speed 5 and a step of 0.02 s that is 0.1 units; once 0.04 are left, the
  // offset equals the way and the turn ends.
  MyCar->XOffsetToApply = MoveTowards(MyCar->XOffsetToApply, way, XTurningSpeed * Time::Step);
  IsTurning = MyCar->XOffsetToApply != way;
  return true;
}

void VavoZaruzCarAIBehaviourLaneSwitch::LookAhead() {
  const VavoZaruzLanes lanes = VavoZaruzLanes::OfRoad();
  // A single lane has no neighbour, and from the last segment before the finish onwards the cars
  // keep their lanes.
  if (lanes.Count < 2 || MyCar->CurrentSegmentIndex >= VavoZaruzRoadManager::Instance->MaxGeneratedSegmentCount - 1)
    return;
  const auto blocks = [&](const auto& car) {
    return MyCar->IsBehind(*car, TUnitsCarFrontDistanceToChangeLane, XLaneCarWidthFactor);
  };
  IsTurning = std::ranges::any_of(VavoZaruzCarAIManager::Instance->CarAIList, blocks) ||
              (IncludePlayerCar && blocks(&*VavoZaruzCarInputManager::Instance));
  CurrentTrackIndex = MyCar->GetCurrentLaneIndex();
  // The outer lanes leave no choice: lane 0 goes right and the last one left, while a coin decides
  // between them. With 3 lanes of 5 units, going left from lane 1 aims at offset -5.
  const bool goesLeft = CurrentTrackIndex > 0 && (CurrentTrackIndex >= lanes.Count - 1 || Random::Value() < 0.5f);
  XTargetPosition = lanes.GetCenter(CurrentTrackIndex + (goesLeft ? -1 : 1));
}

// ------------------------------------------------------------------------------------------------------------- a rival

DESCRIBE(VavoZaruzCarAICurve, FIELDS(TSpeedRange, PeriodRange, OffsetRange, CarAIBehaviourList))

void VavoZaruzCarAICurve::Setup() {
  Super::Setup();
  XOffsetToApply = 0;
  TCurrentMaxSpeedPeriod = VectorUtilityZid::Random(PeriodRange);
  TCurrentMaxSpeedOffset = VectorUtilityZid::Random(OffsetRange) * 360 * Radians;
  // Must precede the start on full speed below, because MaxTSpeedFinal builds on the
  // TCurrentMaxSpeed set here.
  SwingTopSpeed();
  // Advance adds this to the finish, so CurrentTValue must hold the grid place before Setup runs.
  StartTValue = CurrentTValue;
  CallEach(CarAIBehaviourList, &GameplayBehaviourBase::Setup);
  if (VavoZaruzCarInputManager::Instance->StartOnMaxSpeed) CurrentTSpeedInUnits = MaxTSpeedFinal();
  OnCarSetupFinished.Invoke();
}

void VavoZaruzCarAICurve::Stop() {
  Super::Stop();
  CallEach(CarAIBehaviourList, &GameplayBehaviourBase::Stop);
}

void VavoZaruzCarAICurve::Unsetup(bool isQuittingGameplay) {
  CanUpdate = false;
  CallEach(CarAIBehaviourList, &GameplayBehaviourBase::Unsetup, isQuittingGameplay);
}

// The cosine, scaled to 0..1, picks a speed within TSpeedRange: the upper bound at phase 0, the
// lower one half a turn later. At 2 degrees a second a whole swing takes 180 seconds. The phase
// comes from the scene's time and not from a running sum, so uneven frames don't shift it.
void VavoZaruzCarAICurve::SwingTopSpeed() {
  const float phase =
      TCurrentMaxSpeedOffset + TCurrentMaxSpeedPeriod * Radians * static_cast<float>(Time::SinceSceneLoaded());
  TCurrentMaxSpeed = Lerp(TSpeedRange.x, TSpeedRange.y, std::cos(phase) * 0.5f + 0.5f);
}

void VavoZaruzCarAICurve::OnFrame() {
  if (!CanUpdatePosition || !CanUpdate) return;
  if (IsFinishSlowingDown) return Brake();
  BackBumpMaxSpeedStat.Update(Time::Step);
  SwingTopSpeed();
  // Without a bonus both limits are equal, and just a car exactly at its top speed skips the
  // update.
  if (CurrentTSpeedInUnits < MaxTSpeedFinal() || CurrentTSpeedInUnits > TCurrentMaxSpeed) UpdateSpeed();
}

void VavoZaruzCarAICurve::OnPhysicsStep() {
  Super::OnPhysicsStep();
  if (!CanUpdatePosition || !CanUpdate) return;
  UpdateAirForce(true);
  XOffsetToApply = 0;
  // Habits run in list order until one returns false. While the car slows down after the finish
  // none of them runs, so the offset stays 0 and it keeps its place across the road.
  for (const auto& behaviour : CarAIBehaviourList)
    if (IsFinishSlowingDown || !behaviour->CustomUpdate()) break;
  XPositionCurrent += XOffsetToApply;
  Advance();
  const RoadFrame frame = GetRoadFrame();
  MyRigidbody->MovePosition(frame.Position + frame.GetSide() * XPositionCurrent);
  MyRigidbody->MoveRotation(Quaternion::LookRotation(frame.Forward));
  StopDrifting();
}

void VavoZaruzCarAICurve::Advance() {
  const VavoZaruzRoadManager& road = *VavoZaruzRoadManager::Instance;
  // GetSegment returns the last segment for an index past the end, so the road must be there
  // before its length is used. The second call covers a segment entered in this step.
  AskForRoad();
  // T is a share of the segment: 100 units a second on 500 units of road add 0.004 in 0.02 s.
  CurrentTValue += CurrentTSpeedInUnits / road.GetSegment(CurrentSegmentIndex).MyTotalLength * Time::Step;
  // A loop, since one long step may cross several short segments; 1.2 becomes 0.2 on the next one.
  for (; CurrentTValue >= 1; CurrentTValue -= 1) ++CurrentSegmentIndex;
  AskForRoad();
  // A rival that started at 0.04 on a road of 10 segments stops once GetFinalT passes 10.04.
  if (!IsFinishSlowingDown && GetFinalT() > road.MaxGeneratedSegmentCount + StartTValue) Stop();
}

void VavoZaruzCarAICurve::AskForRoad() const {
  VavoZaruzRoadManager& road = *VavoZaruzRoadManager::Instance;
  // An index equal to MaxGeneratedSegmentCount still goes on, because the call below then builds
  // the finish stretch. Beyond that there is nothing left to build.
  if (CurrentSegmentIndex < road.GeneratedSegmentCount || CurrentSegmentIndex > road.MaxGeneratedSegmentCount) return;
  LogError("Generate next segment from the car");
  road.GenerateNextSegmentFinal();
}

void VavoZaruzCarAICurve::OnCollisionBegin(const Collision& collision) {
  if (IsInAir || !CanUpdate) return;
  const Ref<VavoZaruzCarAICurve> other = OwnerOf<VavoZaruzCarAICurve>(collision);
  if (!other) return SlowDownOnCollision();
  ApplyCollision(GetCollisionType(*this, *other), *this, *other);
  ShowContact(collision.Points[0].Point);
}

void VavoZaruzCarAICurve::SidePush(bool isFromLeft) {
  Super::SidePush(isFromLeft);
  ClearTrails();
}

DESCRIBE(VavoZaruzCarAI,
         FIELDS(MyTransform, MyRigidbody, ReturnRotationSpeed, AccelerationForward, MaxVelocity, CanUpdate))

void VavoZaruzCarAI::OnReset() {
  if (!MyTransform) MyTransform = &GetTransform();
  FillOwn(*this, MyRigidbody);
}

void VavoZaruzCarAI::OnFrame() {
  // GetCurrentRoadForwardVector uses CurrentSegment without a test, so it has to be checked here.
  if (!CanUpdate || !VavoZaruzRoadManager::Instance->CurrentSegment) return;
  const Vector3 ahead = VavoZaruzRoadManager::Instance->GetCurrentRoadForwardVector(MyTransform->GetPosition());
  ReturnRotation =
      Slerp(MyRigidbody->GetRotation(), Quaternion::LookRotation(Flat(ahead)), Time::Step * ReturnRotationSpeed);
  HasReturnRotation = true;
  RotationSpeedToApply = 1;
  if (CurrentVelocityForward < MaxVelocity)
    CurrentVelocityForward = MoveTowards(CurrentVelocityForward, MaxVelocity, AccelerationForward * Time::Step);
}

void VavoZaruzCarAI::OnPhysicsStep() {
  if (!CanUpdate) return;
  Rigidbody& body = *MyRigidbody;
  // The exchange uses up the frame's target rotation, so it is applied once. Further physics steps
  // before the next frame turn the car by RotationSpeedToApply, in degrees a second.
  body.MoveRotation(std::exchange(HasReturnRotation, false)
                        ? ReturnRotation
                        : body.GetRotation() * Quaternion::Euler(0, RotationSpeedToApply * Time::Step, 0));
  body.MovePosition(body.GetPosition() + MyTransform->GetForward() * (CurrentVelocityForward * Time::Step));
  // The two moves above drive this car, so speed picked up from contacts is wiped before it can
  // add to them.
  body.SetVelocity(Vector3::Zero);
  body.SetAngularVelocity(Vector3::Zero);
}

// ----------------------------------------------------------------------------------------------------------- the field

DESCRIBE(VavoZaruzCarAIManager,
         FIELDS(MyTransform, CarAITemplate, CarsToSpawnCount, TrackCount, OtherCarsSpacing, CarScale),
         OPERATIONS(SetCanUpdate))

void VavoZaruzCarAIManager::Setup() {
  const int count = std::max(CarsToSpawnCount, 0);
  std::vector<std::string> names;
  std::vector<int> countries, visuals, properties;
  CountryNameManager::Instance->GenerateData(count, names, countries);
  VavoZaruzCarVisualManager::Instance->GenerateData(count, visuals, properties);
  CarOrderList = {&*VavoZaruzCarInputManager::Instance};

  const VavoZaruzLanes lanes = VavoZaruzLanes::OfRoad();
  // The first rival stands one lane width to the left or right of the centre line and leaves this
  // at -1, so the second may draw any lane. Each later one gets a different lane from the rival
  // before it.
  int lane = -1;
  for (int i = 0; i < count; ++i) {
    if (i > 0) lane = lanes.DrawOtherThan(lane);
    const auto car = PutOnGrid(i + 1, i > 0 ? lanes.GetCenter(lane) : lanes.Width * RandomUtilityZid::RandomSign());
    car->CarName = names[i];
    car->CarCountryIndex = countries[i];
    const auto look = car->Find<VavoZaruzCarVisualDataRuntime>();
    look->Setup(visuals[i], properties[i]);
    if (look->Instance) look->Instance->GetTransform().SetLocalScale(Vector3::One * CarScale);
    car->Setup();
    CarAIList.push_back(car);
    CarOrderList.push_back(car);
  }
  CarOrderCount = count + 1;
  RecalculateOrder();
  CanUpdate = true;
  // Has to come after the loop, as the start line is placed ahead of the last car in CarAIList.
  VavoZaruzRoadManager::Instance->SetStartObjectTransform();
}

// Turns a row into a segment and a t: row 30 at a spacing of 20 on segments of 500 gives 1.2, so
// index 1 and t 0.2. The three fields must match the pose, because the first physics step rebuilds
// the pose from them.
Ref<VavoZaruzCarAICurve> VavoZaruzCarAIManager::PutOnGrid(int row, float offset) {
  const VavoZaruzRoadManager& road = *VavoZaruzRoadManager::Instance;
  const float t = row * OtherCarsSpacing / road.SegmentLength;
  const int index = FloorToInt(t);
  const RoadFrame frame = road.GetFrame(index, t - index);
  const auto car = Copy(CarAITemplate, frame.Position + frame.GetSide() * offset,
                        Quaternion::LookRotation(frame.Forward), MyTransform)
                       ->Find<VavoZaruzCarAICurve>();
  car->CurrentSegmentIndex = index;
  car->CurrentTValue = t - index;
  car->XPositionCurrent = offset;
  return car;
}

void VavoZaruzCarAIManager::Stop() {
  CallEach(CarAIList, &GameplayBehaviourBase::Stop);
  CanUpdate = false;
}

void VavoZaruzCarAIManager::Unsetup(bool isQuittingGameplay) {
  CallEach(CarAIList, &GameplayBehaviourBase::Unsetup, isQuittingGameplay);
  for (const auto& car : CarAIList) Destroy(&car->GetObject());
  // Setup appends to this list, so destroyed cars left in it would be ranked again in the next
  // race.
  CarAIList.clear();
  CarOrderList.clear();
  CanUpdate = false;
}

void VavoZaruzCarAIManager::OnLateFrame() {
  if (CanUpdate) RecalculateOrder();
}

bool VavoZaruzCarAIManager::CarBaseComparer(const Ref<VavoZaruzCarBase>& a, const Ref<VavoZaruzCarBase>& b) {
  return a->GetFinalT() < b->GetFinalT();
}

// Sorts from the rearmost car to the leader and counts down from CarOrderCount, which must equal
// the list's size: five cars get 4, 3, 2, 1, 0. The stable sort keeps tied cars in their former
// order, so ranks don't flicker.
void VavoZaruzCarAIManager::RecalculateOrder() {
  std::ranges::stable_sort(CarOrderList, CarBaseComparer);
  int order = CarOrderCount;
  for (const auto& car : CarOrderList) car->SetNewOrder(--order);
}

float VavoZaruzCarAIManager::GetFirstAIProgress() const {
  float furthest = 0;
  for (const auto& car : CarAIList) furthest = std::max(furthest, car->GetFinalT());
  return furthest / std::max(VavoZaruzRoadManager::Instance->MaxGeneratedSegmentCount, 1);
}

void VavoZaruzCarAIManager::ShiftWorld(const Vector3& offset) {
  for (const auto& car : CarAIList) car->Teleport(offset);
}

void VavoZaruzCarAIManager::SetCanUpdate(bool value) {
  for (const auto& car : CarAIList) car->CanUpdate = value;
}

DESCRIBE(VavoZaruzCarAIStrategyPlayerFirst, FIELDS(ExtraMaxSpeedPlayerFirst, ActiveModeExitTime))

void VavoZaruzCarAIStrategyPlayerFirst::Setup() {
  Super::Setup();
  SetPlayerMode(Mode::Inactive);
}

void VavoZaruzCarAIStrategyPlayerFirst::Unsetup(bool isQuittingGameplay) {
  Super::Unsetup(isQuittingGameplay);
  SetPlayerMode(Mode::Inactive);
}

void VavoZaruzCarAIStrategyPlayerFirst::CustomUpdate() {
  if (VavoZaruzCarInputManager::Instance->MyCurrentOrder == 0) {
    SetPlayerMode(Mode::Active);
  } else if (CurrentPlayerFirstMode == Mode::Active) {
    SetPlayerMode(Mode::Exiting);
  }
}

void VavoZaruzCarAIStrategyPlayerFirst::SetPlayerMode(Mode mode) {
  // Repeating the current mode does nothing, so CustomUpdate can call this each time without
  // restarting the timer.
  if (std::exchange(CurrentPlayerFirstMode, mode) == mode) return;
  // Cancels a pending exit, or the old timer would end the mode of a player who has just regained
  // the lead.
  StopRoutines("CRT");
  // Returns before the loop below, so the rivals keep their extra speed until CRT sets Inactive.
  if (mode == Mode::Exiting) {
    StartRoutine(CRT());
    return;
  }
  for (const auto& car : VavoZaruzCarAIManager::Instance->CarAIList)
    car->ExtraMaxSpeedPlayerFirst = mode == Mode::Active ? ExtraMaxSpeedPlayerFirst : 0;
}

Routine VavoZaruzCarAIStrategyPlayerFirst::CRT() {
  co_await Seconds(ActiveModeExitTime);
  SetPlayerMode(Mode::Inactive);
}
