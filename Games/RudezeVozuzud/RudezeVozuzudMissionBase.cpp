/*
 * Gives the chores their shared handling of the camera, the finger and flights. A chore can poll,
 * with TakesInput and GetPressed in its frame, or await WaitForTapCRT and then read what was hit
 * from _rayHit. The camera and the press checks go through the core's instance, which has to exist
 * by then.
 */
#include "Games/RudezeVozuzud/RudezeVozuzudMissionBase.h"

#include "Engine/Scene/Time.h"
#include "Games/RudezeVozuzud/RudezeVozuzudCore.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/PrimaryPointer.h"
#include "ZidFramework/Core/ThisLevel.h"

using namespace engine;

DESCRIBE(RudezeVozuzudMissionBase,
         FIELDS(CameraRotationSpeed, ObjectToInteract, CameraPositionHolder, OnStepDone, MissMark, OnMissed),
         OPERATIONS(UpdateCameraRotation))

void RudezeVozuzudMissionBase::UpdateCameraRotation(bool doSnap) {
  Transform& camera = RudezeVozuzudCore::Instance->MainCamera->GetTransform();
  const Vector3 place = CameraPositionHolder->GetPosition();
  const Quaternion look = Quaternion::LookRotation(ObjectToInteract->GetTransform().GetPosition() - place);
  // The place always jumps and only the turn is gradual: at 30 degrees a second, a frame of 0.02
  // seconds turns it by 0.6 at most. A speed of 0 never turns it.
  const bool turns = !doSnap && CameraRotationSpeed >= 0;
  camera.SetPositionAndRotation(
      place, turns ? RotateTowards(camera.GetRotation(), look, CameraRotationSpeed * Time::Step) : look);
}

void RudezeVozuzudMissionBase::Miss() {
  if (MissMark) MissMark->SetPosition(Vector3(PrimaryPointer::GetPosition()));
  OnMissed.Invoke();
}

bool RudezeVozuzudMissionBase::IsPressed() {
  return PrimaryPointer::IsPressed() && !RudezeVozuzudCore::Instance->UIController->IsListInView();
}

Hit RudezeVozuzudMissionBase::GetPressed() { return IsPressed() ? PrimaryPointer::GetHit() : Hit(); }

bool RudezeVozuzudMissionBase::HasTag(const Hit& hit, const std::string& tag) {
  return hit && hit.Collider->GetObject().Tag == tag;
}

void RudezeVozuzudMissionBase::Fly(const Ref<Transform>& thing, const Vector3& to, float seconds) {
  KillTweensOf(thing);
  MoveTo(thing, to, seconds);
}

void RudezeVozuzudMissionBase::Fly(const Ref<Transform>& thing, const Vector3& to, float seconds,
                                   const Quaternion& rotation, float turnSeconds) {
  // Has to come before the turn is started, because it kills the tweens the thing already has.
  Fly(thing, to, seconds);
  RotateTo(thing, rotation, turnSeconds);
}

void RudezeVozuzudMissionBase::FlyCamera(const Transform& to, const Transform& lookAt, float seconds) {
  const Ref<Transform> camera = &RudezeVozuzudCore::Instance->MainCamera->GetTransform();
  ThisLevel::Own(MoveTo(camera, to.GetPosition(), seconds));
  // The look is worked out from where the camera will be, so it is right on arrival.
  ThisLevel::Own(RotateTo(camera, Quaternion::LookRotation(lookAt.GetPosition() - to.GetPosition()), seconds));
}

Routine RudezeVozuzudMissionBase::EnableInteraciton() {
  _enableInteraction = false;
  co_await Seconds(1);
  _enableInteraction = true;
}

bool RudezeVozuzudMissionBase::TakesInput() const {
  return _enableInteraction && GameplayManager::Instance->IsInGameplay();
}

Routine RudezeVozuzudMissionBase::WaitForTapCRT() {
  for (;;) {
    // Waiting first keeps the press that ended one wait from also ending the next in the same
    // frame.
    co_await NextFrame();
    if (!IsPressed()) continue;
    _rayHit = PrimaryPointer::GetHit();
    if (_rayHit) LogInfo(_rayHit.Collider->GetObject().Name);
    if (HasTag(_rayHit, "Player")) co_return;
    Miss();
  }
}
