/*
 * Moves a camera rig along the road after a target, lets keys turn it, and fits the camera's
 * distance to the screen once at creation. Each update asks the level for the road point nearest
 * the target, then eases the rig there and turns it along that platform. Follow needs both a
 * target and a level, and clearing the level is how the outro stops it.
 */
#include "Games/RuzirOvadavi/RuzirOvadaviCamera.h"

#include "Engine/Math/Random.h"
#include "Engine/Platform/Input.h"
#include "ZidFramework/Core/ThisLevel.h"

using namespace engine;

DESCRIBE(RuzirOvadaviCameraController, FIELDS(Camera, RotationSpeed, FollowSpeed, SmoothTime, InaccuracyRange,
                                              RotationTransform, XRotationRange, ManualRotationSpeed))

void RuzirOvadaviCameraController::OnCreated() {
  _originalPosition = GetTransform().GetPosition();
  _originalRotation = GetTransform().GetRotation();
}

void RuzirOvadaviCameraController::SnapToOriginalPositionRotation() {
  GetTransform().SetPositionAndRotation(_originalPosition, _originalRotation);
  // Left as it was, the old speed would carry the rig away from its starting place.
  _velocity = _inaccuracy = Vector3::Zero;
}

void RuzirOvadaviCameraController::CustomUpdate() {
  if (FollowTransform && Level && Time::Step > 0) Follow();
  if (RotationTransform) TurnByKeys();
}

void RuzirOvadaviCameraController::Follow() {
  const auto [index, factor] = Level->GetClosestPlatformPoint(FollowTransform->GetPosition());
  // The target is beside no platform, so the rig waits where it is.
  if (index < 0) return;
  const RuzirOvadaviLevelPlatform& platform = *Level->Platforms[index];
  Transform& rig = GetTransform();
  // The goal is a new random point on each update, but the step towards it is short, so the drift
  // wanders instead of jumping.
  _inaccuracy = MoveTowards(_inaccuracy, Random::InSphere() * InaccuracyRange, FollowSpeed * Time::Step);
  rig.SetPosition(
      SmoothDamp(rig.GetPosition(), platform.SamplePoint(factor) + _inaccuracy, _velocity, SmoothTime, Time::Step));
  const Quaternion wanted = Quaternion::LookRotation(platform.GetDirection());
  // The turn slows as it lines up: 90 degrees off gives half of RotationSpeed.
  const float urgency = Angle(wanted, rig.GetRotation()) / 180;
  rig.SetRotation(RotateTowards(rig.GetRotation(), wanted, Time::Step * RotationSpeed * urgency));
}

void RuzirOvadaviCameraController::TurnByKeys() {
  const float step = ManualRotationSpeed * Time::Step;
  RotationTransform->RotateWorld(Vector3::Up, Input::GetAxis("Horizontal") * step);
  RotationTransform->Rotate({Input::GetAxis("Vertical") * step, 0, 0});
  Vector3 angles = RotationTransform->GetEuler();
  // Angles may read as 350 for 10 below zero; DeltaAngle makes that -10, which clamps to the lower
  // limit and not the upper.
  angles.x = Clamp(DeltaAngle(0, angles.x), XRotationRange.x, XRotationRange.y);
  RotationTransform->SetEuler(angles);
}

void RuzirOvadaviCameraController::GameOverOutro(const RuzirOvadaviDummyController& dummy) {
  Level = nullptr;
  GetTransform().SetPosition(dummy.GetTransform().GetPosition());
  ThisLevel::Restore(&Camera->GetTransform());
  ThisLevel::Own(MoveLocalTo(&Camera->GetTransform(), {0, 1.42f, -2.61f}, 0.5f));
}

DESCRIBE(RuzirOvadaviCameraAdjust, FIELDS(Camera, NormalAspect, MaxAspect, Distance, MaxDistance))

void RuzirOvadaviCameraAdjust::OnCreated() {
  Vector3 place = Camera->GetTransform().GetLocalPosition();
  // NormalAspect gives Distance and MaxAspect gives MaxDistance; halfway between them the defaults
  // give about -27.06.
  place.z = Lerp(MaxDistance, Distance, InverseLerp(MaxAspect, NormalAspect, Camera->GetAspect()));
  Camera->GetTransform().SetLocalPosition(place);
}
