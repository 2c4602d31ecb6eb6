/*
 * Drives the player's car along the road, handles its contacts with rivals and keeps the camera's
 * rig on the centre line. While updates are on, a frame turns the drag into a wished sideways
 * position and sets the speed, and a physics step uses both to place the body, unless a sweep
 * finds a rival in the way. The place on the road is a segment index plus a share of that segment,
 * and the road manager is told of crossings to stay in step. Too far from the world's origin, the
 * car, camera, road and rivals are moved by one common offset.
 */
#include "Games/VavoZaruz/VavoZaruzPlayerCar.h"

#include "Engine/Platform/Screen.h"
#include "Engine/Scene/Time.h"
#include "Games/VavoZaruz/VavoZaruzRivals.h"
#include "Games/VavoZaruz/VavoZaruzRoadManager.h"
#include "ZidFramework/Core/PrimaryPointer.h"
#include "ZidFramework/Core/Progress.h"

using namespace engine;

DESCRIBE(VavoZaruzCarInputManager,
         FIELDS(VisualsRootSceneObject, MaximumDistanceFromWorldCenter, XOffsetLimitHalf,
                XOffsetDirectInputSmoothFactor, XOffsetDirectInputAmplitude, UsePushCollisions, OtherCarsCastLayerMask,
                CastFactor, CastOffsetLength, CollisionTimeout, MinTimeBetweenSameCarCollisions, StartOnMaxSpeed),
         OPERATIONS(SetCanUpdate))

void VavoZaruzCarInputManager::Setup() {
  Super::Setup();
  GoToOrigin();
  CurrentSegmentIndex = 0;
  CurrentTValue = XPositionNew = XPositionCurrent = CurrentCollisionTimeout = 0;
  _collisionDict.clear();
  if (ProgressController::Instance) ProgressController::Instance->SetProgress(0);
  if (StartOnMaxSpeed) CurrentTSpeedInUnits = MaxTSpeedFinal();
}

void VavoZaruzCarInputManager::Stop() {
  Super::Stop();
  // A shift that still waits for its physics step must not run after the stop. The routine is
  // found by name, so the string has to follow the method's name.
  StopRoutines("RecenterWorldCRT");
}

void VavoZaruzCarInputManager::Unsetup(bool isQuittingGameplay) {
  CanUpdate = false;
  StopRoutines("RecenterWorldCRT");
  EndJump();
  GoToOrigin();
  StopAirForceVFX();
  ClearTrails();
}

void VavoZaruzCarInputManager::GoToOrigin() {
  // Transform and body are both set, so that neither keeps the old pose.
  MyTransform->SetPositionAndRotation(Vector3::Zero, Quaternion::Identity);
  MyRigidbody->SetPosition(Vector3::Zero);
  MyRigidbody->SetRotation(Quaternion::Identity);
  StopDrifting();
}

void VavoZaruzCarInputManager::OnFrame() {
  if (!CanUpdate) return;
  // Past the finish, braking replaces steering, the normal speed update and progress.
  if (IsFinishSlowingDown) return Brake();
  BackBumpMaxSpeedStat.Update(Time::Step);
  Steer();
  UpdateSpeed();
  const VavoZaruzRoadManager& road = *VavoZaruzRoadManager::Instance;
  // With 20 segments in all, 5 passed and half of the current one done, progress is 5.5 / 20 =
  // 0.275.
  if (ProgressController::Instance)
    ProgressController::Instance->SetProgress(
        InverseLerp(0, road.MaxGeneratedSegmentCount, CurrentTValue + road.CurrentPassedSegmentCount));
}

void VavoZaruzCarInputManager::Steer() {
  const bool wasSteered = std::exchange(_isSteered, PrimaryPointer::IsHeld());
  // The first frame of a touch only notes where it began; the drag counts from the next one.
  if (_isSteered && !wasSteered) {
    ScreenSpaceTouchDownPosition = PrimaryPointer::GetPosition();
  } else if (_isSteered) {
    // Half the screen's width is a full drag. On 1080 pixels, 270 to the right give 0.5, which an
    // amplitude of 3 turns into 1.5 units to the right of XOffsetBase.
    const float drag =
        Clamp((PrimaryPointer::GetPosition().x - ScreenSpaceTouchDownPosition.x) / (Screen::Width / 2.f), -1.f, 1.f);
    XPositionFinalDirectInput =
        Clamp(XOffsetBase + XOffsetDirectInputAmplitude * drag, -XOffsetLimitHalf, XOffsetLimitHalf);
    // A factor of 3 and a frame of 0.02 seconds cover 0.06 of the remaining way, so the car eases
    // towards its target.
    const float share = XOffsetDirectInputSmoothFactor <= 0 ? 1 : Time::Step * XOffsetDirectInputSmoothFactor;
    XPositionNew = Lerp(XPositionCurrent, XPositionFinalDirectInput, share);
  } else if (wasSteered) {
    // The next drag starts from where the car is now, so a new touch causes no jump sideways.
    XOffsetBase = XPositionCurrent;
  }
}

void VavoZaruzCarInputManager::OnPhysicsStep() {
  if (!CanUpdate) return;
  UpdateAirForce(false);
  Advance();
  CurrentCollisionTimeout = std::max(0.f, CurrentCollisionTimeout - Time::Step);
  MyRigidbody->MoveRotation(Quaternion::LookRotation(GetRoadFrame().Forward));
  if (!IsFinishSlowingDown) {
    StopDrifting();
    const Vector3 position = MyRigidbody->GetPosition();
    // Height does not count: x = 60 and z = 80 make 100, which reaches the default limit.
    if (std::hypot(position.x, position.z) >= MaximumDistanceFromWorldCenter) StartRoutine(RecenterWorldCRT());
  }
  OnXOffsetDirectionChanged.Invoke(XOffsetLimitHalf > 0 ? XPositionCurrent / XOffsetLimitHalf : 0);
}

void VavoZaruzCarInputManager::Advance() {
  VavoZaruzRoadManager& road = *VavoZaruzRoadManager::Instance;
  // Speed over length gives segments a second. At speed 100 on a segment of 50 units, a step of
  // 0.02 seconds adds 0.04, so 0.98 becomes 1.02: one crossing, and 0.02 into the next segment.
  const float t = CurrentTValue + CurrentTSpeedInUnits / road.CurrentSegment->MyTotalLength * Time::Step;
  const int crossings = std::max(FloorToInt(t), 0);
  XPositionCurrent = XPositionNew;
  const RoadFrame frame = road.GetFrame(CurrentSegmentIndex + crossings, t - crossings);
  const Vector3 target = frame.Position + frame.GetSide() * XPositionNew;
  // When a rival stops the car, RunIntoRivals has already set its place on the current segment, so
  // the crossings must not be applied.
  if (CurrentCollisionTimeout <= 0 && !IsFinishSlowingDown && RunIntoRivals(target - MyRigidbody->GetPosition()))
    return;
  CurrentSegmentIndex += crossings;
  CurrentTValue = t - crossings;
  for (int i = 0; i < crossings; ++i) road.UpdateToNextSegment();
  MyRigidbody->MovePosition(target);
}

bool VavoZaruzCarInputManager::RunIntoRivals(const Vector3& way) {
  const Vector3 from = MyRigidbody->GetPosition(), direction = way.Normalized();
  if (direction == Vector3::Zero) return false;
  // The box takes half sizes. With the default factor and offset, the sweep is as long as this
  // step's way.
  const int count =
      Physics::BoxCastInto(hits, {from, direction}, {CarWidth / 2, 0.5f, CarLength / 2}, MyRigidbody->GetRotation(),
                           way.Length() * CastFactor + CastOffsetLength, OtherCarsCastLayerMask, Triggers::Ignore);
  VavoZaruzRoadSegment& segment = *VavoZaruzRoadManager::Instance->CurrentSegment;
  bool wasStopped = false;
  for (const Hit& hit : std::span(hits).first(count)) {
    const Ref<VavoZaruzCarAICurve> rival = OwnerOf<VavoZaruzCarAICurve>(hit);
    // CanCollide also records the contact, so meeting a rival in the air counts as the first
    // contact too.
    if (!rival || !CanCollide(*hit.Collider)) continue;
    wasStopped = true;
    const Vector3 stop = from + direction * hit.Distance;
    MyRigidbody->MovePosition(stop);
    // The place on the road is worked out anew from the stopping point, or the next step would
    // start from where the car never got to.
    CurrentTValue = segment.GetTPositionOnSegment(stop);
    XPositionCurrent = Sign(XPositionNew) * segment.GetTrackDistanceOnSegment(CurrentTValue, stop);
    // In the air the car is still held back, but there is no crash, push or effect.
    if (IsInAir || rival->IsInAir) continue;
    const VavoZaruzCollisionType type = GetCollisionType(*this, *rival);
    Crash(type, *rival);
    PushAway(type, *rival);
    ShowContact(hit.Point);
  }
  return wasStopped;
}

void VavoZaruzCarInputManager::OnCollisionBegin(const Collision& collision) {
  if (IsInAir) return;
  const Ref<VavoZaruzCarBase> other = OwnerOf<VavoZaruzCarBase>(collision);
  // Something that is not a car just slows the player, even while updates are off.
  if (!other) return SlowDownOnCollision();
  if (!CanUpdate) return;
  const VavoZaruzCollisionType type = GetCollisionType(*this, *other);
  ShowContact(collision.Points[0].Point);
  PushAway(type, *other);
  // The timeout is tested first, so that a contact within it is not recorded by CanCollide. The
  // push above happens regardless of both.
  if (CurrentCollisionTimeout <= 0 && CanCollide(*collision.Collider)) Crash(type, *other);
}

bool VavoZaruzCarInputManager::CanCollide(const engine::Collider& collider) {
  // An existing entry keeps its time, as emplace does not overwrite; Setup clears them all.
  const auto [entry, isNew] = _collisionDict.emplace(collider.GetNumber(), Time::Now);
  return isNew || Time::Now - entry->second >= MinTimeBetweenSameCarCollisions;
}

void VavoZaruzCarInputManager::Crash(VavoZaruzCollisionType type, VavoZaruzCarBase& other) {
  ApplyCollision(type, *this, other);
  // Until this runs out, Advance skips the sweep and OnCollisionBegin starts no further crash.
  CurrentCollisionTimeout = CollisionTimeout;
  OnPlayerCollision.Invoke(type);
}

void VavoZaruzCarInputManager::PushAway(VavoZaruzCollisionType type, VavoZaruzCarBase& other) const {
  // Positions grow to the right: a player at -1 and a rival at 2 give true, a push from the left.
  if (type == VavoZaruzCollisionType::Side && UsePushCollisions)
    other.SidePush(XPositionCurrent < other.XPositionCurrent);
}

Routine VavoZaruzCarInputManager::RecenterWorldCRT() {
  // MovePosition takes effect with the physics step, so the offset is read only after it.
  co_await NextPhysicsStep();
  const Vector3 offset = -MyRigidbody->GetPosition();
  Teleport(offset);
  // Camera, road and rivals need the very same offset as the car, or their distances to it would
  // change.
  VavoZaruzCameraManager::Instance->CameraTransformToRotateY->Translate(offset);
  VavoZaruzRoadManager::Instance->ShiftWorld(offset);
  VavoZaruzCarAIManager::Instance->ShiftWorld(offset);
}

// ---------------------------------------------------------------------------------------------------------- the camera

DESCRIBE(VavoZaruzCameraManager, FIELDS(CameraTransformToRotateY, FollowPositionSpeed, RotationSpeed),
         OPERATIONS(UpdateCameraInstant), ORDER(10))

void VavoZaruzCameraManager::Rewind(bool canUpdate) {
  CanUpdate = canUpdate;
  CameraTransformToRotateY->SetPositionAndRotation(Vector3::Zero, Quaternion::Identity);
}

// Skips the smoothing and puts the rig straight onto the player's place on the centre line.
void VavoZaruzCameraManager::UpdateCameraInstant() {
  const RoadFrame frame =
      VavoZaruzRoadManager::Instance->CurrentSegment->GetFrame(VavoZaruzCarInputManager::Instance->CurrentTValue);
  CameraTransformToRotateY->SetPositionAndRotation(frame.Position, Quaternion::LookRotation(frame.Forward));
}

void VavoZaruzCameraManager::OnPhysicsStep() {
  if (!CanUpdate) return;
  // A speed of 5 and a step of 0.02 seconds close a tenth of the gap; zero or less closes it at
  // once.
  const auto share = [](float speed) { return speed <= 0 ? 1 : Time::Step * speed; };
  const RoadFrame frame = VavoZaruzCarInputManager::Instance->GetRoadFrame();
  Transform& rig = *CameraTransformToRotateY;
  const Vector3 position = Lerp(rig.GetPosition(), frame.Position, share(FollowPositionSpeed));
  const Quaternion rotation = Slerp(rig.GetRotation(), Quaternion::LookRotation(frame.Forward), share(RotationSpeed));
  const Ref<Rigidbody> body = rig.GetObject().Find<Rigidbody>();
  // Without a body the transform is set directly; with one, the move is left to physics.
  if (!body) return rig.SetPositionAndRotation(position, rotation);
  body->MovePosition(position);
  body->MoveRotation(rotation);
}

DESCRIBE(VavoZaruzCarBaseFovSpeedBridge, FIELDS(CarBase))
