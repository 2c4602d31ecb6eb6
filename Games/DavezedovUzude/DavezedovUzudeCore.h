#pragma once

#include "Engine/Rendering/LineRenderer.h"
#include "Games/DavezedovUzude/DavezedovUzudeUnit.h"
#include "ZidFramework/Core/GameplayBehaviours.h"
#include "ZidFramework/Core/PrimaryPointer.h"
#include "ZidFramework/Core/Singleton.h"

// The player steers a flock down a track, gathers more of them, and launches them all from slingshots over the gaps.
// Reaching the finish wins, losing the last of them loses.
class DavezedovUzudeCore : public GameplayBehaviourBase {
 public:
  inline static Singleton<DavezedovUzudeCore> Instance;

  engine::Ref<engine::Transform> Camera;

  void Setup() override;
  void Unsetup(bool isQuittingGameplay) override {}
  COMPONENT(DavezedovUzudeCore, GameplayBehaviourBase)
};

// The anchor that the units flock to, tagged Waypoint. It runs, swerves, is aimed and flies; the camera goes with it.
class DavezedovUzudeCrowdControll : public engine::Component {
 public:
  float Speed = 0;  // metres per second
  engine::Ref<engine::Transform> CamHolder;
  float SwerveFactor = 0;    // metres to the left for each pixel to the right
  engine::Vector2 LRbounds;  // of x
  std::vector<engine::Ref<DavezedovUzudeUnit>> Units;
  engine::Ref<engine::Transform> ShootTrans;  // a body of 1 kg that flies; its forward is the aim
  engine::Ref<engine::Rigidbody> ShootTransRB;
  float RotationSpeed = 0;      // degrees of aim for each pixel; below 0 one pulls away from the goal
  engine::Vector2 MinRotation;  // degrees: yaw, and pitch, where upwards is below 0
  engine::Vector2 MaxRotation;
  int MaxTrajectoryIteration = 0;  // physics steps that the preview shows
  engine::Ref<engine::LineRenderer> Trajectory;
  float ShootSpeed = 0;  // metres per second
  engine::Ref<engine::ParticleSystem> Airflow;
  engine::SceneEvent OnLaunched;
  engine::SceneEvent OnLanded;

  bool CanAim() const { return _slingShotAimOn; }
  void CheckForGameOver();

  void OnFirstFrame() override;
  void OnPhysicsStep() override;
  void OnFrame() override;
  void OnLateFrame() override;
  void OnTriggerEnter(engine::Collider& other) override;

 private:
  void Run(float draggedPixels);
  void Finish();
  engine::Routine LoadCRT(engine::Ref<DavezedovUzudeSlingshotController> sling);
  void Aim(const engine::Vector2& draggedPixels);
  void Launch();
  void Fly();
  void Land();

  bool _canMove = false;
  bool _isControlable = false;
  bool _slingShotAimOn = false;
  int _pull = 0;  // the hold that began at the slingshot
  bool _isAiming = false;
  bool _releaseReady = false;
  bool _isFlying = false;
  RelativeDrag _drag;
  engine::Ref<engine::Transform> _camera;
  engine::Vector3 _unitGroundPos;
  engine::Vector3 _trueRotation;  // it carries over to the next slingshot
  engine::Ref<DavezedovUzudeSlingshotController> _currentSling;
  COMPONENT(DavezedovUzudeCrowdControll, engine::Component)
};
