#pragma once

#include "Engine/Physics/Physics.h"
#include "Engine/Scene/Scene.h"
#include "Engine/Scene/SceneEvent.h"

// What all chores share: their view, and their ways with the finger. Each ends by calling the core's NextInteraction.
class RudezeVozuzudMissionBase : public engine::Component {
 public:
  float CameraRotationSpeed = -1;                     // degrees a second; below 0 it snaps
  engine::Ref<engine::SceneObject> ObjectToInteract;  // what the camera looks at
  engine::Ref<engine::Transform> CameraPositionHolder;
  engine::SceneEvent OnStepDone;            // a bit of the work: for sounds and sparks
  engine::Ref<engine::Transform> MissMark;  // on the screen; goes to where a tap missed. None is fine
  engine::SceneEvent OnMissed;              // a tap beside what was asked for

  void UpdateCameraRotation(bool doSnap);
  void Miss();  // by the press of this frame

  static bool IsPressed();          // in this frame of play, and not to send the checklist away
  static engine::Hit GetPressed();  // what was
  static bool HasTag(const engine::Hit& hit, const std::string& tag);
  // In place of whatever flight it was on.
  static void Fly(const engine::Ref<engine::Transform>& thing, const engine::Vector3& to, float seconds);
  static void Fly(const engine::Ref<engine::Transform>& thing, const engine::Vector3& to, float seconds,
                  const engine::Quaternion& rotation, float turnSeconds);
  static void FlyCamera(const engine::Transform& to, const engine::Transform& lookAt, float seconds);

  void OnFirstFrame() override { UpdateCameraRotation(true); }

 protected:
  engine::Routine EnableInteraciton();  // after a second without
  bool TakesInput() const;
  engine::Routine WaitForTapCRT();  // on something tagged Player, which is then in _rayHit

  bool _enableInteraction = false;
  engine::Hit _rayHit;
  COMPONENT(RudezeVozuzudMissionBase, engine::Component)
};
