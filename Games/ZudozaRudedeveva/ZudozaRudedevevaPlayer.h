#pragma once

#include "Engine/Math/Curve.h"
#include "Engine/Physics/Rigidbody.h"
#include "Games/ZudozaRudedeveva/ZudozaRudedevevaObstacles.h"
#include "ZidFramework/Geometry/PathMovers.h"

class ZudozaRudedevevaPlayerSlowdownController;
class ZudozaRudedevevaTreeController;

// On the root of a tool: how hard it bites, and events for its own sounds and effects.
class ZudozaRudedevevaToolController : public engine::Component {
 public:
  engine::SceneEvent OnPress;
  engine::SceneEvent OnRelease;
  SceneEventBool OnSwingStart;  // from left to right
  engine::SceneEvent OnSwingEnd;

  engine::Ref<engine::Transform> GetRootTransform() const { return _rootTransform; }
  float GetHealthChangePerCut() const { return _healthChangePerCut; }

 private:
  engine::Ref<engine::Transform> _rootTransform;  // where a cut is said to be
  float _healthChangePerCut = -1;
  COMPONENT(ZudozaRudedevevaToolController, engine::Component)
};

// Walks the path, and turns a press and a release into a swing through the plane of their two camera rays.
class ZudozaRudedevevaPlayerController : public AbstractMovementControllable {
 public:
  enum class MovementModeType { Straight, Linear, Curve };
  enum class StateType { Moving, Hiding, Hidden, Swinging, Showing };

  engine::Ref<LinearPathController> LinearMovementController;
  engine::Ref<::CurveAlignedMovementController> CurveAlignedMovementController;
  SceneEventFloat OnVelocityFactorChanged;  // the share of the full speed
  SceneEventBool OnSwingStart;              // from left to right
  engine::SceneEvent OnSwingEnd;
  engine::SceneEvent OnCut;

  engine::Ref<engine::Transform> GetMyTransform() const { return _myTransform; }
  bool IsSwingFromLeft() const { return _isSwingFromLeftToRight; }
  float GetSwingZAngle() const { return _swingZAngle; }
  float GetVelocityFactor() const { return _currentForwardVelocityFactor; }
  void SetVelocityFactor(float t);

  void Setup(const engine::Ref<engine::SceneObject>& toolTemplate);
  void Press();
  void Release(const engine::Vector3& pressPosition, const engine::Vector3& releasePosition);  // pixels on the screen
  void LowerTool();  // where a press was broken off
  void SetPosition(const engine::Vector3& position) override;
  void SetRotation(const engine::Quaternion& rotation) override;

  void OnFrame() override;
  void OnPhysicsStep() override;
  void OnTriggerEnter(engine::Collider& other) override;

 private:
  void SetupMover();
  void OnNextObjectChanged();
  bool MayCut() const { return _allowCutWhileMoving || _currentForwardVelocityFactor <= 0; }
  // False if the two points give no plane.
  bool Aim(const engine::Vector3& pressPosition, const engine::Vector3& releasePosition);
  void Bob(float seconds);
  void RestTool();
  engine::Routine HidingCRT();
  engine::Routine SwingingCRT();
  engine::Routine LerpCameraCRT();

  engine::Ref<ZudozaRudedevevaPlayerSlowdownController> _slowdownController;
  engine::Ref<engine::Transform> _myTransform;
  engine::Ref<engine::Rigidbody> _myRigidbody;
  engine::Ref<engine::Transform> _toolParentRootTransform;
  bool _useDebugCuttingPlane = false;                          // shows the marker after each swipe
  engine::Ref<engine::Transform> _debugCuttingPlaneTransform;  // the marker; the swing takes its pose
  float _debugCuttingPlaneForwardOffset = 0.5f;                // metres from the camera
  float _initialForwardVelocityFactor = 1;                     // metres per second when walking straight
  MovementModeType _movementMode = MovementModeType::Straight;
  bool _useMinScreenDistance = true;
  float _minScreenDistanceBetweenPoints = 10;  // pixels
  float _movingAmplitude = 0.25f;              // metres that the tool bobs
  float _movingPeriod = 1;                     // seconds
  float _movingTimeFactor = 1;                 // pace of the bobbing along a path
  engine::Vector3 _hidePositionOffset{-0.5f, 0, -0.5f};
  float _hideTime = 0.25f;  // seconds
  bool _useRotationToNextTarget = true;
  float _rotationToNextTargetFactor = 0;   // 0 looks along the path, 1 at the target
  float _rotationToNextTargetTime = 0.5f;  // seconds
  engine::Curve _rotationToNextTargetCurve = engine::Curve::EaseInOut();
  bool _allowCutWhileMoving = true;
  engine::Ref<engine::Transform> _swingRootXTransform;
  engine::Ref<engine::Transform> _swingRootYTransform;  // its child
  float _swingRadius = 0.5f;                            // metres
  float _swingTime = 0.5f;                              // seconds
  engine::Curve _swingCurve = engine::Curve::EaseInOut();

  engine::Ref<ZudozaRudedevevaToolController> _toolController;
  float _currentForwardVelocityFactor = 1;
  engine::Vector3 _initialToolPosition;
  engine::Quaternion _initialToolRotation;
  float _movingTime = 0;
  bool _isSwingFromLeftToRight = true;
  float _swingZAngle = 0;
  std::optional<engine::Plane> _cutPlane;  // none before the first swipe
  StateType _currentState = StateType::Moving;
  COMPONENT(ZudozaRudedevevaPlayerController, AbstractMovementControllable)
};

// Paces the walk: slows and stops the player at each obstacle until it is sliced, and at last before the tree.
class ZudozaRudedevevaPlayerSlowdownController : public engine::Component {
 public:
  enum class StateType { InSlowdown, OutOfSlowdown, CuttingFinalTree };

  engine::SceneEvent OnNextObjectChanged;

  engine::Ref<engine::Transform> GetNextObjectTransform() const { return _nextObjectTransform; }
  void ExitSlowdown();
  void SelectNextObject();

  void OnFirstFrame() override;
  void OnFrame() override;

 private:
  void OnCut();
  void ApproachObstacle();
  void ApproachTree();
  void Select(std::size_t index);
  engine::Routine SlowdownCRT();

  engine::Ref<ZudozaRudedevevaPlayerController> _playerController;
  bool _setCuttableSelectedWhenReached = false;  // it lights up at the stop, not when the slowing begins
  float _preDistanceToStartSlowdown = 4;         // these three: metres
  float _preDistanceToStop = 4;
  float _preDistanceToTree = 4;
  float _slowedVelocityFactor = 0.5f;
  float _slowdownDuration = 0.5f;  // seconds
  engine::Curve _slowdownCurve = engine::Curve::EaseInOut();

  std::vector<engine::Ref<ZudozaRudedevevaCuttableObjectController>> _cuttableObjectList;
  engine::Ref<ZudozaRudedevevaTreeController> _treeController;
  engine::Ref<ZudozaRudedevevaCuttableObjectController> _currentCuttableObject;
  std::size_t _currentCuttableObjectIndex = 0;
  StateType _currentState = StateType::OutOfSlowdown;
  engine::Ref<engine::Transform> _nextObjectTransform;
  COMPONENT(ZudozaRudedevevaPlayerSlowdownController, engine::Component)
};
