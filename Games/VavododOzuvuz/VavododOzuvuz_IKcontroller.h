#pragma once

#include "Engine/Interface/Graphic.h"
#include "Engine/Particles/ParticleSystem.h"
#include "Games/VavododOzuvuz/VavododOzuvuz_Body.h"
#include "ZidFramework/Play/PosedFigure.h"

// A box in the world's x and y.
struct Bounds4 {
  float MinX = 0, MaxX = 0, MinY = 0, MaxY = 0;
  RECORD(Bounds4)
};

// The ball carrier: it runs, is posed in slow motion, takes the camera along, and scores.
class VavododOzuvuz_IKcontroller : public PosedFigure {
 public:
  engine::Ref<VavododOzuvuz_Ragdoll> Ragdoll;
  engine::Ref<VavododOzuvuz_SwerveMove> Swerve;
  float SlowMoTime = 0;                                // not read
  engine::Ref<engine::Transform> CameraRotationMount;  // the parent of the CameraMount
  float CameraRotationSpeed = 0;                       // of the orbit after a touchdown, degrees per second
  float CameraDistance = 0;                            // of that orbit: the mount's z
  // Where each goal is when slow motion begins.
  engine::Ref<engine::Transform> Body_NormalPos, L_Hand_NormalPos, R_Hand_NormalPos, L_Leg_NormalPos, R_Leg_NormalPos;
  engine::Ref<engine::Image> Body_RectImg, L_Hand_RectImg, R_Hand_RectImg, L_Leg_RectImg, R_Leg_RectImg;
  Bounds4 Arms_Bounds, Legs_Bounds, Body_Bounds;
  int RaysOnPlayer = 0;                    // its colliders that are in lanes, counted by those
  engine::Ref<engine::Animator> UIeffect;  // these two mark the end of slow motion
  engine::Ref<engine::ParticleSystem> SpeedEffect;
  float CameraControllSpeed = 40;  // for the test keys, degrees per second
  float CameraZoomSpeed = 20;      // metres per second

  void SelectBodypartToMove(BodyPartIK part) { _currentBodyPart = part; }
  void EnterAttackZone();  // slow motion begins, unless it is on or ending
  void ExitSlowMo();       // it ends, if it is on
  void PoseOut();
  void ApplyPace() const;  // time scale and physics step
  void Die();

  void OnCreated() override;
  void OnFrame() override;
  void OnLateFrame() override;
  void OnTriggerEnter(engine::Collider& other) override;

 private:
  engine::Routine StartSetings();
  engine::Routine SlowMo();
  engine::Routine SlowMoOut();
  engine::Routine PhotoshotSim();

  void Pose();
  Bounds4 GetBounds(BodyPartIK part) const;
  void FadeHandle(float alpha);
  void Zoom(float z, float seconds);
  void ChangeOrbit(float speed, float speedSeconds, float distance, float distanceSeconds);
  void ReadTestKeys();

  engine::RoutineHandle _slowMoCRT;
  engine::Tween _zoomTween, _handleTweens[std::size(kPosedParts)];
  engine::Vector3 _trueRotation, _trueZoom;
  float _normalStep = 0;     // of physics, outside slow motion
  float _timescale = 1;      // from before the test key's pause
  bool _isInAttack = false;  // from a lane's first touch until slow motion has ended
  bool _isLeavingAttack = false;
  bool _isSlow = false;
  bool _iK_enabled = false;
  bool _canMove = true;
  bool _isPhotoshotON = false;
  COMPONENT(VavododOzuvuz_IKcontroller, PosedFigure)
};
