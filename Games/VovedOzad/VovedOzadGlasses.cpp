/*
 * Spawns rings of glasses for a level, knocks them about when a ball hits them, and declares the
 * win once none is left inside the check volume. The manager polls that volume on a timer and
 * tells each glass whether it is inside. The glass passes a change on through OnHasParentChanged,
 * which its face uses to alter the mouth and what it looks at. Glasses come from a pool, so a
 * glass resets itself as it is enabled and disabled. Setup() has to run before the checks, as it
 * fills the list and the starting count.
 */
#include "Games/VovedOzad/VovedOzadGlasses.h"

#include "Engine/Math/Random.h"
#include "Engine/Physics/Collision.h"
#include "Engine/Rendering/Lines.h"
#include "Engine/Scene/Time.h"
#include "ZidFramework/Core/CameraManager.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/PlayedTime.h"
#include "ZidFramework/Core/Pool.h"
#include "ZidFramework/Core/ThisLevel.h"
#include "ZidFramework/Core/Utilities.h"
#include "ZidFramework/Geometry/GizmoUtilityZid.h"

using namespace engine;

DESCRIBE(GlassSpawnData, FIELDS(Radius, Height, GlassCount, AngleOffset))
DESCRIBE(LevelDataSerializable_VovedOzad, FIELDS(IdealBallCount, GlassSpawnDataList))
DESCRIBE(LevelDataSO_VovedOzad, FIELDS(LevelDataSerializable))
DESCRIBE(VovedOzadFaceController, FIELDS(MyTransform, MyGlass, LookTargetPositionIfNoCurrentTarget, UseRotationSpeed,
                                         MaxYRotationSpeed, DistanceRange, SpeedRange, UseRotationToCameraInAir,
                                         MouthTransform, MouthLocalScaleRooted, MouthLocalScaleUnrooted))
DESCRIBE(VovedOzadGlass,
         FIELDS(MyTransform, MyRigidbody, ForceRange, RotationRange, UpRange, RotateScript, OnCollideWithBall,
                UseForceToCamera, ForceToCameraHemisphereAngle, UseForceToCameraTurnsOffGravity,
                ForceToCameraHemisphereAdditionVector, UseVelocityYThreshold, AllowVolumeSetParent))
DESCRIBE(VovedOzadGlassManager,
         FIELDS(GlassTemplate, RingCenterTransform, CheckVolumePosition, CheckVolumeHalfSize, UseCylinderCheckVolume,
                PreviewGlassSpawnDataList, UseSlowTime, TimeScaleSlowCurve, TimeScaleSlowEndTime, TimeScaleSlowDuration,
                ChanceToWatchInCamera, DelayBetweenChecks))

namespace {

constexpr float kRestingSpeed = 0.25f;  // metres per second, up or down

// The physics step shrinks with the time scale, so slow motion stays smooth: at 0.1 it is 0.002. A
// scale of 0 keeps the last step, since a step of 0 would not advance anything.
void SetPace(float timeScale) {
  Time::Scale = timeScale;
  if (timeScale > 0) Time::PhysicsStep = timeScale * 0.02f;
}

}  // namespace

Vector3 GlassSpawnData::GetOffset(int index) const {
  // The glasses share the circle evenly. With 4 glasses and an offset of 30, index 1 stands at 120
  // degrees. GlassCount must not be 0 here; both callers loop below it, so an empty ring doesn't
  // get this far.
  const float angle = (AngleOffset + 360.f / static_cast<float>(GlassCount) * static_cast<float>(index)) * Radians;
  return {std::cos(angle) * Radius, Height, std::sin(angle) * Radius};
}

void GlassSpawnData::DrawGizmos(const Vector3& center) const {
  for (int i = 0; i < GlassCount; ++i)
    GizmoUtilityZid::DrawCylinderY(center + GetOffset(i) + Vector3::Up * 0.375f, 0.25f, 0.75f, 16);
}

void VovedOzadFaceController::OnCreated() {
  CameraTransform = CameraManager::Instance->CameraTransform;
  // The event only reports later changes, so the present state is applied by hand first.
  SetRooted(MyGlass->HasParent);
  MyGlass->OnHasParentChanged.AddListener({this, &Self::SetRooted});
}

void VovedOzadFaceController::OnEnabled() {
  VovedOzadCannonManager::Instance->OnCurrentBallChanged.AddListener({this, &Self::Watch});
  Watch(VovedOzadCannonManager::Instance->CurrentBall);
}

void VovedOzadFaceController::OnDisabled() {
  // The cannon's manager may already be gone when the scene closes, hence the test.
  if (const auto cannon = VovedOzadCannonManager::Instance.GetStored())
    cannon->OnCurrentBallChanged.RemoveListener({this, &Self::Watch});
  MyTransform->SetLocalRotation(Quaternion::Identity);
}

void VovedOzadFaceController::SetRooted(bool isRooted) {
  MouthTransform->SetLocalScale(isRooted ? MouthLocalScaleRooted : MouthLocalScaleUnrooted);
  IsInAir = !isRooted;
}

void VovedOzadFaceController::Watch(Ref<VovedOzadBall> ball) {
  // Without a ball the target is null, and GetTarget() falls back to the fixed point.
  CurrentTargetTransform = ball ? &ball->MyRigidbody->GetTransform() : nullptr;
}

Vector3 VovedOzadFaceController::GetTarget() const {
  // The camera takes precedence over the ball, but only for a glass that was drawn for it and is
  // off the table.
  if (IsChanceRollToWatchInCamera && UseRotationToCameraInAir && IsInAir) return CameraTransform->GetPosition();
  return CurrentTargetTransform ? CurrentTargetTransform->GetPosition() : LookTargetPositionIfNoCurrentTarget;
}

void VovedOzadFaceController::OnLateFrame() {
  const Vector3 way = GetTarget() - MyTransform->GetPosition();
  // The yaw is measured from +z in the world, and the parent's yaw is taken off because the
  // rotation is set locally. A target at 45 degrees under a parent turned by 30 gives 15.
  const float yaw = std::atan2(way.x, way.z) * Degrees - MyTransform->GetParent()->GetEuler().y;
  // With the default ranges, a target 5.5 metres away is halfway, so the share is 0.625 and the
  // rate 18.75. Times the frame's step, that is the fraction of the remaining turn made now, not
  // an angle.
  const float rate =
      MaxYRotationSpeed * Lerp(SpeedRange.x, SpeedRange.y, InverseLerp(DistanceRange.x, DistanceRange.y, way.Length()));
  MyTransform->SetLocalRotation(
      Slerp(MyTransform->GetLocalRotation(), Quaternion::Euler(0, yaw, 0), UseRotationSpeed ? rate * Time::Step : 1));
}

void VovedOzadGlass::OnEnabled() {
  // A pooled glass may come back as its last hit left it, with its collider and gravity off. Both
  // are restored here.
  Find<Collider>()->SetEnabled(true);
  MyRigidbody->UseGravity = _usesGravity;
  // The parent must be set by now, because Ride() later puts the glass back under the one read
  // here.
  MyParent = MyTransform->GetParent();
  HasParent = true;
  OnHasParentChanged.Invoke(true);
}

void VovedOzadGlass::OnDisabled() {
  MyRigidbody->SetVelocity({});
  MyRigidbody->SetAngularVelocity({});
  MyRigidbody->SetRotation(Quaternion::Identity);
}

// Moves only the transform in or out of the turntable's hierarchy. HasParent and its event are
// left alone, so a glass can stop riding for a moment and still count as on the table.
void VovedOzadGlass::Ride(bool isRiding) {
  const Ref<Transform> parent = isRiding ? MyParent : nullptr;
  if (MyTransform->GetParent() != parent) MyTransform->SetParent(parent);
}

void VovedOzadGlass::OnPhysicsStep() {
  if (!UseVelocityYThreshold) return;
  Ride(std::abs(MyRigidbody->GetVelocity().y) < kRestingSpeed &&
       VovedOzadGlassManager::Instance->IsPositionInCheckVolume(MyRigidbody->GetPosition()));
}

void VovedOzadGlass::SetParent(bool value) {
  // CheckWin() calls this at each check, so an unchanged value must not raise the event again.
  if (!AllowVolumeSetParent || value == HasParent) return;
  HasParent = value;
  Ride(value);
  OnHasParentChanged.Invoke(value);
}

void VovedOzadGlass::OnCollisionBegin(const Collision& collision) {
  // The collider doubles as the mark of a struck glass: once it is off, further contacts are
  // ignored until OnEnabled() turns it on again.
  if (!collision.Object->Find<VovedOzadBall>() || !Find<Collider>()->IsEnabled()) return;
  Find<Collider>()->SetEnabled(false);
  const Vector3 way = UseForceToCamera ? DrawWayToCamera() : DrawWayBack();
  if (UseForceToCamera && UseForceToCameraTurnsOffGravity) MyRigidbody->UseGravity = false;
  MyRigidbody->AddForce(way * VectorUtilityZid::Random(ForceRange), ForceMode::Impulse);
  Vector3 spin;
  for (int axis = 0; axis < 3; ++axis) {
    // A size is drawn first and a sign after it, so with the default range each axis turns at 90
    // degrees per second or more, one way or the other.
    spin[axis] = VectorUtilityZid::Random(RotationRange) * Radians;
    spin[axis] *= static_cast<float>(RandomUtilityZid::RandomSign());
  }
  MyRigidbody->SetAngularVelocity(spin);
  OnCollideWithBall.Invoke(collision.Points[0].Point);
}

Vector3 VovedOzadGlass::DrawWayToCamera() const {
  const Quaternion toCamera =
      Quaternion::LookRotation(CameraManager::Instance->CameraTransform->GetPosition() - MyRigidbody->GetPosition());
  const Quaternion around = Quaternion::Euler(0, 0, Random::Range(0.f, 360.f));
  const Quaternion aside = Quaternion::Euler(0, Random::Range(0.f, ForceToCameraHemisphereAngle), 0);
  // The turns apply from right to left: forward is tilted aside, that tilt is rolled around the
  // forward axis, and the result is aimed at the camera. A tilt of 30 and a roll of 90 give (0,
  // 0.5, 0.87) before aiming. The addition is in world axes and, after normalizing, bends the
  // direction without changing the force.
  return (toCamera * around * aside * Vector3::Forward + ForceToCameraHemisphereAdditionVector).Normalized();
}

Vector3 VovedOzadGlass::DrawWayBack() const {
  const Vector3 point = Random::InSphere();
  // Before normalizing, z is -1 or less, so the push goes towards -z whatever point was drawn.
  return Vector3(point.x, std::abs(point.y) + VectorUtilityZid::Random(UpRange), -std::abs(point.z) - 1).Normalized();
}

void VovedOzadGlass::OnInvisible() {
  // A glass still on the table may turn out of view and has to stay; only one that has left is
  // given back.
  if (!GetObject().IsActive() || HasParent) return;
  if (const auto manager = VovedOzadGlassManager::Instance.GetStored()) manager->OnGlassDestroy(this);
}

void VovedOzadGlass::CustomDestroy(bool isFromGameplay) {
  if (!IsRunning()) return LogError("Prevent double despawn");
  Pool::Instance->Despawn(MyTransform, false);
}

void VovedOzadGlassManager::Setup() {
  // The slow motion after a win leaves the pace lowered, so each level starts by resetting it.
  SetPace(1);
  for (const GlassSpawnData& ring : ThisLevel::GetData<LevelDataSerializable_VovedOzad>().GlassSpawnDataList)
    SpawnRing(ring);
  ChooseWhoWatchesTheCamera();
  // All the glasses count as inside at first, which gives CheckWin() something to compare its
  // first count with.
  DebugCountInside = static_cast<int>(GlassInstances.size());
  CurrentDelayBetweenChecks = 0;
  IsCheckingWin = LevelManager::Instance->GetLevelData<LevelDataSerializable_VovedOzad>() != nullptr;
}

void VovedOzadGlassManager::SpawnRing(const GlassSpawnData& ring) {
  for (int i = 0; i < ring.GlassCount; ++i) {
    const Vector3 place = RingCenterTransform->GetPosition() + ring.GetOffset(i);
    GlassInstances.push_back(
        Pool::Instance->Spawn(&GlassTemplate->GetTransform(), place, Quaternion::Identity, RingCenterTransform)
            ->Find<VovedOzadGlass>());
  }
}

void VovedOzadGlassManager::ChooseWhoWatchesTheCamera() {
  // A copy is shuffled, so GlassInstances keeps its order.
  auto glasses = GlassInstances;
  ListUtilityZid::Shuffle(glasses);
  // Rounded up, so 12 glasses at 0.1 give 2, and any share above 0 picks at least one. The flag is
  // written for the others too, since a pooled glass may still carry an old one.
  int toChoose = CeilToInt(ChanceToWatchInCamera * static_cast<float>(glasses.size()));
  for (const auto& glass : glasses) glass->RotateScript->IsChanceRollToWatchInCamera = toChoose-- > 0;
}

void VovedOzadGlassManager::Unsetup(bool isQuittingGameplay) {
  IsCheckingWin = false;
  // The list is emptied before the loop, so a glass that reports itself through OnGlassDestroy()
  // meanwhile can't disturb the iteration.
  for (const auto& glass : std::exchange(GlassInstances, {}))
    if (glass) glass->CustomDestroy(false);
}

void VovedOzadGlassManager::OnGlassDestroy(const Ref<VovedOzadGlass>& glass) {
  // It leaves the list before it is despawned, so that CheckWin() and Unsetup() don't meet it
  // again.
  std::erase(GlassInstances, glass);
  glass->CustomDestroy(true);
}

bool VovedOzadGlassManager::IsPositionInCheckVolume(const Vector3& position) const {
  const Vector3 way = position - CheckVolumePosition, &half = CheckVolumeHalfSize;
  if (std::abs(way.y) >= half.y) return false;
  // The cylinder takes its radius from half.x and ignores half.z. With the defaults, a glass at x
  // 2 and z 2 is inside the box but outside the cylinder, as 8 exceeds 6.25. The border itself
  // counts as outside.
  if (UseCylinderCheckVolume) return way.x * way.x + way.z * way.z < half.x * half.x;
  return std::abs(way.x) < half.x && std::abs(way.z) < half.z;
}

void VovedOzadGlassManager::OnFrame() {
  if (!IsCheckingWin) return;
  if (CurrentDelayBetweenChecks > DelayBetweenChecks) {
    CurrentDelayBetweenChecks = 0;
    CheckWin();
  }
  CurrentDelayBetweenChecks += Time::Step;
}

void VovedOzadGlassManager::CheckWin() {
  // The old count is kept so that the event can tell how many have left since the last check. If
  // glasses came back instead, nothing is raised.
  const int before = std::exchange(DebugCountInside, 0);
  for (const auto& glass : GlassInstances) {
    const bool isInside = glass->IsRunning() && IsPositionInCheckVolume(glass->MyRigidbody->GetPosition());
    glass->SetParent(isInside);
    DebugCountInside += isInside;
  }
  if (before > DebugCountInside) OnGlassCountInsideChanged.Invoke(before - DebugCountInside);
  if (DebugCountInside > 0) return;
  // Cleared before the win is announced, so that the next frame doesn't announce it again. A level
  // without glasses gets here at its first check.
  IsCheckingWin = false;
  if (UseSlowTime) ThisLevel::Run(this, SlowCRT());
  GameplayManager::Instance->GameWon();
}

Routine VovedOzadGlassManager::SlowCRT() {
  co_await OverPlayedTime(TimeScaleSlowDuration,
                          [&](float t) { SetPace(Lerp(1.f, TimeScaleSlowEndTime, TimeScaleSlowCurve.Evaluate(t))); });
  // The curve need not end at exactly 1, so the final pace is set outright. It lasts until Setup()
  // resets it.
  SetPace(TimeScaleSlowEndTime);
}

void VovedOzadGlassManager::OnDrawLines() {
  Lines::Color = {1, 1, 1, 0.5f};
  // The box is drawn for the cylinder too, so its corners may show space that doesn't count.
  Lines::Box(CheckVolumePosition, CheckVolumeHalfSize * 2);
  for (const GlassSpawnData& ring : PreviewGlassSpawnDataList) ring.DrawGizmos(RingCenterTransform->GetPosition());
}
