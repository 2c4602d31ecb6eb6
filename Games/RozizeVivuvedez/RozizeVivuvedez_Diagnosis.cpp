/*
 * Lets the player attach two electrodes and shows the measured health on a monitor. When the
 * diagnosis is enabled it brings the electrodes to their start places and ties them to its drag
 * events; letting one go starts a pull towards its target on each physics step. Once both have
 * entered the trigger, the procedure runs, and disabling the step sends the electrodes back to
 * their hidden places. The electrodes belong to the core and are reused, so Park has to undo
 * whatever a round did to them.
 */
#include "Games/RozizeVivuvedez/RozizeVivuvedez_Diagnosis.h"

#include "Engine/Animation/Tween.h"
#include "Engine/Physics/Collider.h"
#include "Engine/Platform/Log.h"

using namespace engine;

// ------------------------------------------------------------------------------------------------------ the electrodes

DESCRIBE(RozizeVivuvedez_Electrode, FIELDS(Target, MyRigidbody, SnapForce, StartPos, HiddenPos),
         OPERATIONS(PrepareElectrode, HideElectrode, TrySnap, UnSnap, LockElectrode))

void RozizeVivuvedez_Electrode::TrySnap() {
  // Both electrodes hear the same drag events, so each checks that it is the one being dragged.
  if (!IsDragged()) return;
  IsInSnap = true;
  // Park leaves the body frozen, and the pull could not move it in that state.
  MyRigidbody->Constraints = FreezeNone;
}

void RozizeVivuvedez_Electrode::UnSnap() {
  if (!IsDragged()) return;
  // Stops a slide begun by Park, which would compete with the finger.
  KillTweensOf(DragNdropController->DraggableObject);
  IsInSnap = false;
}

void RozizeVivuvedez_Electrode::LockElectrode() {
  // The parent is noted on the first lock only; a second one would record the animal's point
  // instead.
  if (!_desk) _desk = GetTransform().GetParent();
  GetTransform().SetParent(Target);
  MyRigidbody->Constraints = FreezeAll;
}

void RozizeVivuvedez_Electrode::OnPhysicsStep() {
  if (!IsInSnap || !Target) return;
  const Vector3 way = Target->GetPosition() - GetTransform().GetPosition();
  GetTransform().SetRotation(Quaternion::LookRotation(way, GetTransform().GetUp()));
  // The direction is normalized, so the pull is equally strong at any distance, and acceleration
  // mode makes it independent of mass.
  MyRigidbody->AddForce(way.Normalized() * static_cast<float>(SnapForce), ForceMode::Acceleration);
}

void RozizeVivuvedez_Electrode::Park(const Vector3& place, float seconds) {
  const Ref<Transform> own = &GetTransform();
  // Back to the old parent first, so that the electrode is no longer under the animal when that is
  // destroyed.
  if (_desk) own->SetParent(*std::exchange(_desk, {}));
  KillTweensOf(own);
  MoveTo(own, place, seconds);
  MyRigidbody->Constraints = FreezeAll;
  IsInSnap = false;
}

DESCRIBE(RozizeVivuvedez_FollowObject, FIELDS(ObjectToFollow))

void RozizeVivuvedez_FollowObject::OnPhysicsStep() {
  if (ObjectToFollow)
    GetTransform().SetPositionAndRotation(ObjectToFollow->GetPosition(), ObjectToFollow->GetRotation());
}

// --------------------------------------------------------------------------------------------------------- the monitor

DESCRIBE(RozizeVivuvedez_MonitorController,
         FIELDS(Animator, Smiley, SmileyMouth, AngleSpan, TimeToTurnOnSmiley, SmileyMaterial))

void RozizeVivuvedez_MonitorController::SetSmileyState(float amount) {
  // With AngleSpan at 50 the mouth, set below, turns from 230 degrees at health 0 to 130 at health
  // 1 and goes no further above that.
  LogInfo(SmileyMouth->GetEuler().x);
  // Angles that are read back past a quarter turn have y and z flipped, so they are not built on.
  SmileyMouth->SetLocalEuler({-100 * std::min(amount, 1.f) + AngleSpan + 180, 0, 0});
  // Unlike the angle this is not capped: health 1.2 gives -0.2.
  SmileyMaterial->SetFloat("_Lerp", 1 - amount);
}

void RozizeVivuvedez_MonitorController::SetDefaultScreen() {
  // Otherwise a measurement still waiting would switch the face on after the reset.
  StopAllRoutines();
  if (Animator) Animator->Play("RozizeVivuvedez_MonitorDefaultState");
  if (Smiley) Smiley->SetActive(false);
}

Routine RozizeVivuvedez_MonitorController::MeasureCRT() {
  Animator->Play("RozizeVivuvedez_Monitor");
  co_await Seconds(TimeToTurnOnSmiley);
  Smiley->SetActive(true);
}

// ------------------------------------------------------------------------------------------------------------ the step

DESCRIBE(RozizeVivuvedez_Diagnosis, FIELDS(DragAndDrop), OPERATIONS(TurnOffDragAndDropElectrodes))

Routine RozizeVivuvedez_Diagnosis::Procedure() {
  Raise(OnProcedureStart);
  // Waits at least a second, even for a ProcedureTime of 0.5; the monitor's default delay before
  // the face appears is as long.
  co_await Seconds(std::max(ProcedureTime, 1.f));
  TurnOffDragAndDropElectrodes();
  Raise(OnProcedureComplete);
  co_await Seconds(PostProcedureTime);
  Raise(OnPostProcedureComplete);
  // NextStep leaves step 0 active, so the step puts itself away, and OnDisabled then hides the
  // electrodes.
  GetObject().SetActive(false);
}

void RozizeVivuvedez_Diagnosis::OnEnabled() {
  Super::OnEnabled();
  Electrode1 = RozizeVivuvedez_Core::Init->Electrode1;
  Electrode2 = RozizeVivuvedez_Core::Init->Electrode2;
  for (const auto& electrode : {Electrode1, Electrode2}) {
    // A stand-by target until SpawnAnimal supplies the points on the animal.
    electrode->Target = &GetTransform();
    electrode->DragNdropController = DragAndDrop;
    electrode->PrepareElectrode();
    DragAndDrop->OnDraggEnd.AddListener({electrode, &RozizeVivuvedez_Electrode::TrySnap});
    DragAndDrop->OnDraggStart.AddListener({electrode, &RozizeVivuvedez_Electrode::UnSnap});
  }
}

void RozizeVivuvedez_Diagnosis::OnDisabled() {
  for (const auto& electrode : {Electrode1, Electrode2})
    if (electrode) electrode->HideElectrode();
}

void RozizeVivuvedez_Diagnosis::OnTriggerEnter(Collider& other) {
  // Contacts do not count before there is an animal, since CalculateStep needs one.
  if (!RozizeVivuvedez_Core::Init->AnimalController) return;
  // The flags stay set, so the electrodes may arrive at different times and in either order.
  _electrode1set |= other.GetObject().Name == "Electrode1";
  _electrode2set |= other.GetObject().Name == "Electrode2";
  if (_electrode1set && _electrode2set) TerapyEndProcedure();
}
