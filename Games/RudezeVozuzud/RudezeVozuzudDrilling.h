#pragma once

#include "Engine/Animation/Animator.h"
#include "Engine/Particles/ParticleSystem.h"
#include "Games/RudezeVozuzud/RudezeVozuzudMissionBase.h"

class RudezeVozuzudSetScrew;

// A held finger drills a hole and, once the anchor is in, drives the screw. The wall is tagged Wall, the world's x
// points into it, and the tools take its rotation.
class RudezeVozuzudDrillingWall : public RudezeVozuzudMissionBase {
 public:
  engine::Ref<engine::Transform> CameraPositionScrew;
  engine::Ref<engine::Transform> PowerDrill;  // its origin is its tip
  engine::Ref<engine::Transform> DrillingHole;
  engine::Ref<engine::Transform> DrillingTip;
  engine::Ref<engine::Transform> DrillWhenScrewPosition;
  engine::Ref<engine::Transform> ScrewingTip;
  engine::Ref<engine::Animator> DrillAnimator;  // its flag "Drilling"
  float DrillingSpeed = 0;                      // metres a second
  float DrillRotationSpeed = 0;                 // degrees a second
  float DrillingDistance = 0;                   // metres
  engine::Ref<engine::ParticleSystem> DrillingDust;
  engine::Ref<engine::SceneObject> Motor;  // active while a bit turns, for its sound; none is fine
  engine::SceneEvent WhenAllStops;         // the screw is in
  engine::Vector3 DrillOut;                // it is put aside to its rest less this
  engine::Vector3 ScrewOffset;             // it works at the screw's place less this
  float ScrewDistance = 0;                 // metres
  engine::Ref<RudezeVozuzudSetScrew> Screw;
  engine::Vector3 DrillSpot;

  void ScrewStage();  // the anchor is in
  bool IsDrillStage() const { return _drillStage; }
  bool IsScrewStage() const { return _screwStage; }
  bool IsOnHole(const engine::Hit& hit) const;  // on the wall, as near the hole as a thumb gets

  void OnEnabled() override;
  void OnFrame() override;

 private:
  void Press(const engine::Hit& wall);
  void Drill();
  void DriveScrew();
  void Release();
  bool StartAt(const engine::Vector3& place, float reach);
  void StopDrilling();
  void FlyToRest(const engine::Vector3& offset = {});
  engine::Vector3 GetScrewingPlace() const;
  engine::Routine MissScrewCRT(engine::Vector3 point, engine::Quaternion rotation);
  engine::Routine WhenDillingStop();

  engine::Vector3 _drillStart;
  engine::Quaternion _drillStartAngle;
  float _lastScrewPos = 0;  // how far it is driven
  bool _doOnce = false;     // a press has armed the hold
  bool _enableDrill = false;
  bool _drillStage = false;
  bool _screwStage = false;
  bool _isDrilling = false;  // has begun at least once
  engine::RoutineHandle _retreat;
  COMPONENT(RudezeVozuzudDrillingWall, RudezeVozuzudMissionBase)
};

// Enabled when the hole is drilled: a tap on the hole pushes the anchor in.
class RudezeVozuzudSetScrew : public engine::Component {
 public:
  engine::Ref<RudezeVozuzudDrillingWall> Drillin;
  engine::Ref<engine::Transform> PlasticPart;
  engine::Ref<engine::Transform> ScrewPart;
  engine::Vector3 ScrewSize;  // the anchor first goes to the hole less this

  void OnEnabled() override;

 private:
  engine::Routine PutIn();
  COMPONENT(RudezeVozuzudSetScrew, engine::Component)
};

// Hangs the panel on the screw, and ends the mission.
class RudezeVozuzudPutPano : public engine::Component {
 public:
  engine::Ref<engine::Animator> ThisAnimator;
  engine::Ref<engine::SceneObject> Pano;
  engine::Ref<RudezeVozuzudDrillingWall> Drillin;
  engine::Ref<engine::Transform> CameraEnd;

  void OnEnabled() override;
  void OnDisabled() override;

 private:
  void OnScrewIn();
  engine::Routine Ending();
  COMPONENT(RudezeVozuzudPutPano, engine::Component)
};
