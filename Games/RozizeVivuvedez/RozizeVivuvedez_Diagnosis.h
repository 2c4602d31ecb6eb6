#pragma once

#include "Engine/Physics/Rigidbody.h"
#include "Games/RozizeVivuvedez/RozizeVivuvedez_Core.h"
#include "Games/RozizeVivuvedez/RozizeVivuvedez_Gestures.h"

// Once let go, it is pulled to the animal's head.
class RozizeVivuvedez_Electrode : public engine::Component {
 public:
  engine::Ref<engine::Transform> Target;
  engine::Ref<RozizeVivuvedez_DragAndDrop> DragNdropController;
  engine::Ref<engine::Rigidbody> MyRigidbody;
  bool IsInSnap = false;
  int SnapForce = 50;  // metres per second squared
  engine::Vector3 StartPos, HiddenPos;

  void PrepareElectrode() { Park(StartPos, 2); }
  void HideElectrode() { Park(HiddenPos, 1); }
  void TrySnap();
  void UnSnap();
  void LockElectrode();
  void OnPhysicsStep() override;

 private:
  void Park(const engine::Vector3& place, float seconds);
  bool IsDragged() const { return DragNdropController->DraggableObject.Get() == &GetTransform(); }

  std::optional<engine::Ref<engine::Transform>> _desk;  // its parent, while it is locked to an animal
  COMPONENT(RozizeVivuvedez_Electrode, engine::Component)
};

// Keeps to another object, as a cable's end does.
class RozizeVivuvedez_FollowObject : public engine::Component {
 public:
  engine::Ref<engine::Transform> ObjectToFollow;
  void OnPhysicsStep() override;
  COMPONENT(RozizeVivuvedez_FollowObject, engine::Component)
};

// Measures, then shows the health as a face.
class RozizeVivuvedez_MonitorController : public engine::Component {
 public:
  engine::Ref<engine::Animator> Animator;
  engine::Ref<engine::SceneObject> Smiley;
  engine::Ref<engine::Transform> SmileyMouth;
  float AngleSpan = 50;          // degrees
  float TimeToTurnOnSmiley = 1;  // seconds
  engine::Ref<engine::Material> SmileyMaterial;

  void PlayAnimation() { StartRoutine(MeasureCRT()); }
  void SetSmileyState(float amount);
  void SetDefaultScreen();

 private:
  engine::Routine MeasureCRT();
  COMPONENT(RozizeVivuvedez_MonitorController, engine::Component)
};

// Runs when both electrodes have reached its trigger.
class RozizeVivuvedez_Diagnosis : public RozizeVivuvedez_HealingBase {
 public:
  engine::Ref<RozizeVivuvedez_Electrode> Electrode1, Electrode2;
  engine::Ref<RozizeVivuvedez_DragAndDrop> DragAndDrop;

  engine::Routine Procedure() override;
  void TurnOffDragAndDropElectrodes() { DragAndDrop->SetEnabled(false); }
  void OnEnabled() override;
  void OnDisabled() override;
  void OnTriggerEnter(engine::Collider& other) override;

 private:
  bool _electrode1set = false, _electrode2set = false;
  COMPONENT(RozizeVivuvedez_Diagnosis, RozizeVivuvedez_HealingBase)
};
