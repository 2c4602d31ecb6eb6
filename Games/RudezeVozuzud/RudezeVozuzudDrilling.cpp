/*
 * Fixes a panel to a wall in steps that hand over to one another. The drill bores a hole at
 * DrillSpot, and WhenDillingStop then enables Screw, whose PutIn routine has the player place the
 * anchor and calls ScrewStage. DriveScrew turns the screw in and invokes WhenAllStops, on which
 * the panel appears and the next interaction is asked for. Between _drillStage and _screwStage
 * neither flag is set, so presses on the wall do not move the drill.
 */
#include "Games/RudezeVozuzud/RudezeVozuzudDrilling.h"

#include "Engine/Animation/Tween.h"
#include "Engine/Scene/Time.h"
#include "Games/RudezeVozuzud/RudezeVozuzudCore.h"
#include "ZidFramework/Core/PrimaryPointer.h"

using namespace engine;

// ----------------------------------------------------------------------------------------------------------- the drill

DESCRIBE(RudezeVozuzudDrillingWall,
         FIELDS(CameraPositionScrew, PowerDrill, DrillingHole, DrillingTip, DrillWhenScrewPosition, ScrewingTip,
                DrillAnimator, DrillingSpeed, DrillRotationSpeed, DrillingDistance, DrillingDust, Motor, WhenAllStops,
                DrillOut, ScrewOffset, ScrewDistance, Screw),
         OPERATIONS(ScrewStage))

void RudezeVozuzudDrillingWall::OnEnabled() {
  StartRoutine(EnableInteraciton());
  _drillStart = PowerDrill->GetPosition();
  _drillStartAngle = PowerDrill->GetRotation();
  DrillSpot = ObjectToInteract->GetTransform().GetPosition();  // the mark on the wall
  _drillStage = true;
}

void RudezeVozuzudDrillingWall::OnFrame() {
  if (Motor) Motor->SetActive(_enableDrill && TakesInput());
  if (!TakesInput()) return;
  if (const Hit hit = GetPressed(); HasTag(hit, "Wall")) Press(hit);
  if (PrimaryPointer::IsHeld() && !_doOnce && !_enableDrill) {  // a finger may have waited there for the tool to come
    Hit hit = PrimaryPointer::GetHit();
    if (IsOnHole(hit)) {
      // Press would otherwise shift the hole to wherever within 0.1 of it the finger rests.
      hit.Point = DrillSpot;
      Press(hit);
    }
  }
  if (PrimaryPointer::IsHeld() && _drillStage) Drill();
  if (PrimaryPointer::IsHeld() && _screwStage) DriveScrew();
  // A finger may also have left in a pause.
  if (PrimaryPointer::IsReleased() || (_enableDrill && !PrimaryPointer::IsHeld())) Release();
}

// Sends the tool to the wall and sets _doOnce, which means that it is under way; StartAt clears it
// on arrival. While drilling, a press anywhere on the wall moves the hole there, but while
// screwing only one near the hole counts.
void RudezeVozuzudDrillingWall::Press(const Hit& wall) {
  const Quaternion rotation = wall.Collider->GetTransform().GetRotation();
  if (_drillStage) {
    StopRoutine(_retreat);  // or it would pull the drill from under the finger
    DrillSpot = wall.Point;
    Fly(PowerDrill, DrillSpot, 1, rotation, 0.3f);
    _doOnce = true;
  } else if (_screwStage && IsOnHole(wall)) {
    Fly(PowerDrill, GetScrewingPlace(), 1, rotation, 0.5f);
    _doOnce = true;
  } else if (_screwStage) {
    StartRoutine(MissScrewCRT(wall.Point, rotation));
  }
}

bool RudezeVozuzudDrillingWall::IsOnHole(const Hit& hit) const {
  return HasTag(hit, "Wall") && Distance(hit.Point, DrillSpot) < 0.1f;
}

// Returns true only in the frame in which the tool arrives, so Drill runs its start effects once
// for a press. The flight is killed first, or it would go on moving the tool.
bool RudezeVozuzudDrillingWall::StartAt(const Vector3& place, float reach) {
  if (!_doOnce || Distance(PowerDrill->GetPosition(), place) >= reach) return false;
  KillTweensOf(PowerDrill);
  PowerDrill->SetPosition(place);
  _doOnce = false;
  _enableDrill = true;
  return true;
}

void RudezeVozuzudDrillingWall::Drill() {
  if (StartAt(DrillSpot, 0.02f)) {
    DrillAnimator->SetBool("Drilling", true);
    DrillingDust->GetTransform().SetPosition(DrillSpot);
    DrillingDust->Play();
    DrillingHole->SetPosition(DrillSpot);
    DrillingHole->GetObject().SetActive(true);
    _isDrilling = true;
  }
  if (!_enableDrill) return;
  // Depth is the distance from the spot: a speed of 0.05 and a distance of 0.1 take 2 seconds.
  // StartAt puts the drill back on the spot, so a new press starts from zero.
  if (Distance(DrillSpot, PowerDrill->GetPosition()) < DrillingDistance) {
    PowerDrill->Translate(Vector3::Right * (DrillingSpeed * Time::Step));
    DrillingTip->Rotate({0, 0, DrillRotationSpeed * Time::Step});
    return;
  }
  _drillStage = false;
  StopDrilling();
  OnStepDone.Invoke();
}

void RudezeVozuzudDrillingWall::DriveScrew() {
  StartAt(GetScrewingPlace(), 0.01f);
  if (!_enableDrill) return;
  const float way = DrillingSpeed * Time::Step, turn = DrillRotationSpeed * Time::Step;
  PowerDrill->Translate(Vector3::Right * way);
  Screw->ScrewPart->Translate(Vector3::Right * way);
  ScrewingTip->Rotate({turn, 0, 0});
  Screw->ScrewPart->Rotate({0, 0, turn});
  // Unlike the drilling depth, this adds up over several presses, and the tool docks on the screw
  // where it was left.
  _lastScrewPos += way;
  if (_lastScrewPos <= ScrewDistance) return;
  _screwStage = false;
  StopDrilling();
  OnStepDone.Invoke();
  WhenAllStops.Invoke();
}

// Once drilling has begun, the drill backs out through WhenDillingStop; before that it flies
// straight to rest. When the hole is finished both stage flags are down, so lifting the finger
// does not disturb the handover.
void RudezeVozuzudDrillingWall::Release() {
  _doOnce = _enableDrill = false;
  if (_drillStage && _isDrilling) return StopDrilling();
  if (_drillStage || _screwStage) FlyToRest();
}

void RudezeVozuzudDrillingWall::StopDrilling() {
  _enableDrill = false;
  DrillAnimator->SetBool("Drilling", false);
  DrillingDust->Stop();
  StopRoutine(_retreat);
  _retreat = StartRoutine(WhenDillingStop());
}

void RudezeVozuzudDrillingWall::FlyToRest(const Vector3& offset) {
  Fly(PowerDrill, _drillStart - offset, 1, _drillStartAngle, 0.5f);
}

Vector3 RudezeVozuzudDrillingWall::GetScrewingPlace() const { return Screw->ScrewPart->GetPosition() - ScrewOffset; }

// Input stays off for the 2 seconds of both flights, so that no press or release sends the drill
// elsewhere in between.
Routine RudezeVozuzudDrillingWall::MissScrewCRT(Vector3 point, Quaternion rotation) {
  _enableInteraction = false;
  Miss();
  Fly(PowerDrill, point, 1, rotation, 0.5f);
  co_await Seconds(1);
  FlyToRest();
  co_await Seconds(1);
  _enableInteraction = true;
}

Routine RudezeVozuzudDrillingWall::WhenDillingStop() {
  co_await Seconds(0.3f);
  Fly(PowerDrill, DrillSpot, 0.7f);
  co_await Seconds(0.7f);
  // The flag still being set means that the hole was left unfinished, and the drill goes back to
  // wait for another press.
  if (_drillStage) {
    Fly(PowerDrill, _drillStart, 1);
    co_return;
  }
  FlyToRest(DrillOut);
  Screw->SetEnabled(true);
}

void RudezeVozuzudDrillingWall::ScrewStage() {
  _screwStage = true;
  StartRoutine(EnableInteraciton());
  // Later releases and misses return to this new rest place.
  _drillStart = DrillWhenScrewPosition->GetPosition();
  FlyToRest();
  DrillingTip->GetObject().SetActive(false);
  ScrewingTip->GetObject().SetActive(true);
  OnStepDone.Invoke();
}

// ---------------------------------------------------------------------------------------------------------- the anchor

DESCRIBE(RudezeVozuzudSetScrew, FIELDS(Drillin, PlasticPart, ScrewPart, ScrewSize))

void RudezeVozuzudSetScrew::OnEnabled() {
  PlasticPart->GetObject().SetActive(true);
  RudezeVozuzudMissionBase::FlyCamera(*Drillin->CameraPositionScrew, *Drillin->DrillingHole, 1);
  StartRoutine(PutIn());
}

Routine RudezeVozuzudSetScrew::PutIn() {
  using Mission = RudezeVozuzudMissionBase;
  const Vector3 startPosition = PlasticPart->GetPosition();
  const Quaternion startAngle = PlasticPart->GetRotation();
  for (;;) {
    // Waiting here gives each pass a pause, also after a continue; without it the loop would never
    // yield.
    co_await NextFrame();
    const Hit hit = Mission::GetPressed();
    if (!Mission::HasTag(hit, "Wall")) continue;
    const bool isOnHole = Drillin->IsOnHole(hit);
    if (!isOnHole) Drillin->Miss();
    // ScrewSize holds the anchor back from the wall at first; the flight after the loop brings it
    // to DrillSpot itself.
    Mission::Fly(PlasticPart, (isOnHole ? Drillin->DrillSpot : hit.Point) - ScrewSize, 1,
                 hit.Collider->GetTransform().GetRotation(), 0.5f);
    co_await Seconds(1);
    if (isOnHole) break;
    Mission::Fly(PlasticPart, startPosition, 1, startAngle, 0.5f);
    co_await Seconds(1);
  }
  Mission::Fly(PlasticPart, Drillin->DrillSpot, 0.7f);
  co_await Seconds(1);
  Drillin->ScrewStage();
}

// ----------------------------------------------------------------------------------------------------------- the panel

DESCRIBE(RudezeVozuzudPutPano, FIELDS(ThisAnimator, Pano, Drillin, CameraEnd))

void RudezeVozuzudPutPano::OnEnabled() { Drillin->WhenAllStops.AddListener({this, &Self::OnScrewIn}); }

void RudezeVozuzudPutPano::OnDisabled() {
  if (Drillin) Drillin->WhenAllStops.RemoveListener({this, &Self::OnScrewIn});
}

void RudezeVozuzudPutPano::OnScrewIn() {
  // The hole lies where the player drilled it, so the panel's place is known only now.
  GetTransform().SetPosition(Drillin->DrillingHole->GetPosition());
  StartRoutine(Ending());
}

Routine RudezeVozuzudPutPano::Ending() {
  RudezeVozuzudMissionBase::FlyCamera(*CameraEnd, *Drillin->DrillingHole, 1.5f);
  co_await Seconds(2);
  Pano->SetActive(true);
  ThisAnimator->SetEnabled(true);
  co_await Seconds(2);
  RudezeVozuzudCore::Instance->NextInteraction();
}
