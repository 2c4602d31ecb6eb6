/*
 * Walks the player along the path and turns a press and a release into a swing that cuts what the
 * tool touches. A pacing component chooses the next obstacle, and later the tree, and sets the
 * walker's share of full speed; the walker reads that choice back to turn its view. Press draws
 * the tool back, Release stores a cutting plane and starts the swing, and a trigger contact hands
 * this plane to the cuttable and then reports the cut to the pacer. Setup has to come before any
 * input, because it creates the tool.
 */
#include "Games/ZudozaRudedeveva/ZudozaRudedevevaPlayer.h"

#include "Engine/Physics/Collider.h"
#include "Engine/Rendering/Camera.h"
#include "Engine/Rendering/Lines.h"
#include "Games/ZudozaRudedeveva/ZudozaRudedevevaMainController.h"
#include "Games/ZudozaRudedeveva/ZudozaRudedevevaTree.h"
#include "ZidFramework/Core/CameraManager.h"
#include "ZidFramework/Core/Flat.h"
#include "ZidFramework/Core/OverTime.h"
#include "ZidFramework/Play/Motions.h"

using namespace engine;

DESCRIBE(ZudozaRudedevevaToolController,
         FIELDS(_rootTransform, _healthChangePerCut, OnPress, OnRelease, OnSwingStart, OnSwingEnd))
DESCRIBE(ZudozaRudedevevaPlayerController,
         FIELDS(_slowdownController, _myTransform, _myRigidbody, _toolParentRootTransform, _useDebugCuttingPlane,
                _debugCuttingPlaneTransform, _debugCuttingPlaneForwardOffset, _initialForwardVelocityFactor,
                LinearMovementController, CurveAlignedMovementController, _movementMode, _useMinScreenDistance,
                _minScreenDistanceBetweenPoints, _movingAmplitude, _movingPeriod, _movingTimeFactor,
                _hidePositionOffset, _hideTime, _useRotationToNextTarget, _rotationToNextTargetFactor,
                _rotationToNextTargetTime, _rotationToNextTargetCurve, _allowCutWhileMoving, _swingRootXTransform,
                _swingRootYTransform, _swingRadius, _swingTime, _swingCurve, OnVelocityFactorChanged, OnSwingStart,
                OnSwingEnd, OnCut),
         OPERATIONS(SetVelocityFactor))
DESCRIBE(ZudozaRudedevevaPlayerSlowdownController,
         FIELDS(_playerController, _setCuttableSelectedWhenReached, _preDistanceToStartSlowdown, _preDistanceToStop,
                _preDistanceToTree, _slowedVelocityFactor, _slowdownDuration, _slowdownCurve, OnNextObjectChanged),
         OPERATIONS(ExitSlowdown, SelectNextObject))

// ------------------------------------------------------------------------------------------------------------- walking

void ZudozaRudedevevaPlayerController::Setup(const Ref<SceneObject>& toolTemplate) {
  SetVelocityFactor(1);
  const Ref<Transform>& hand = _toolParentRootTransform;
  _initialToolPosition = hand->GetLocalPosition();
  _initialToolRotation = hand->GetLocalRotation();
  _toolController =
      Copy(toolTemplate, hand->GetPosition(), hand->GetRotation(), hand)->Find<ZudozaRudedevevaToolController>();
  _slowdownController->OnNextObjectChanged.AddListener({this, &Self::OnNextObjectChanged});
  SetupMover();
}

void ZudozaRudedevevaPlayerController::SetupMover() {
  if (_movementMode == MovementModeType::Linear) {
    LinearMovementController->LinearPathSampler = FindInScenes<LinearPathSampler>();
    if (!LinearMovementController->LinearPathSampler)
      return LogError("The level has no LinearPathSampler to walk along");
    LinearMovementController->Setup();
  } else if (_movementMode == MovementModeType::Curve) {
    CurveAlignedMovementController->MeshGenerator = FindInScenes<BezierSegment3DMeshGenerator>();
    CurveAlignedMovementController->Setup();
  }
}

void ZudozaRudedevevaPlayerController::SetVelocityFactor(float t) {
  _currentForwardVelocityFactor = _initialForwardVelocityFactor * t;
  OnVelocityFactorChanged.Invoke(t);
}

void ZudozaRudedevevaPlayerController::OnPhysicsStep() {
  if (_movementMode != MovementModeType::Straight) return;
  SetPosition(_myRigidbody->GetPosition() + _myTransform->GetForward() * (_currentForwardVelocityFactor * Time::Step));
}

void ZudozaRudedevevaPlayerController::OnFrame() {
  if (_movementMode != MovementModeType::Straight || _currentState != StateType::Moving) return;
  // Dividing by full speed gives back the share, so at half speed a 0.02 s frame advances the
  // bobbing by 0.01 s, and at a stop it freezes. The check keeps a full speed of 0 out of the
  // division.
  if (_initialForwardVelocityFactor != 0)
    Bob(Time::Step * _currentForwardVelocityFactor / _initialForwardVelocityFactor);
}

void ZudozaRudedevevaPlayerController::SetPosition(const Vector3& position) {
  if (_movementMode == MovementModeType::Straight) return _myRigidbody->MovePosition(position);  // once a physics step
  if (position != _myTransform->GetPosition()) Bob(Time::Step * _movingTimeFactor);
  _myTransform->SetPosition(position);  // not only the body's: the camera would wait for the next physics step
}

void ZudozaRudedevevaPlayerController::SetRotation(const Quaternion& rotation) {
  const Ref<Transform> next = _slowdownController->GetNextObjectTransform();
  if (!next) return _myTransform->SetRotation(rotation);
  const Vector3 way = next->GetPosition() - _myTransform->GetPosition();
  _myTransform->SetRotation(Slerp(rotation, Quaternion::LookRotation(Flat(way)), _rotationToNextTargetFactor));
}

void ZudozaRudedevevaPlayerController::OnNextObjectChanged() {
  if (!_useRotationToNextTarget) return;
  StopRoutines("LerpCameraCRT");
  if (_slowdownController->GetNextObjectTransform()) StartRoutine(LerpCameraCRT());
}

Routine ZudozaRudedevevaPlayerController::LerpCameraCRT() {
  co_await OverTime(_rotationToNextTargetTime,
                    [this](float t) { _rotationToNextTargetFactor = _rotationToNextTargetCurve.Evaluate(t); });
  _rotationToNextTargetFactor = 1;
}

void ZudozaRudedevevaPlayerController::Bob(float seconds) {
  _movingPeriod = std::max(_movingPeriod, 0.01f);
  _movingTime += seconds;
  // With an amplitude of 0.25 and a period of 1, the tool is 0.25 m up after 0.25 s, level at 0.5
  // s and 0.25 m down at 0.75 s.
  const float height = _movingAmplitude * std::sin(360 * Radians * _movingTime / _movingPeriod);
  // A tool that is drawn back or swung isn't in the walker's hand.
  if (_currentState == StateType::Moving)
    _toolParentRootTransform->SetLocalPosition(_initialToolPosition + Vector3::Up * height);
}

// ------------------------------------------------------------------------------------------------------------ swinging

void ZudozaRudedevevaPlayerController::Press() {
  if (_useDebugCuttingPlane) _debugCuttingPlaneTransform->GetObject().SetActive(false);
  _toolController->OnPress.Invoke();
  if (_currentState != StateType::Moving || !MayCut()) return;
  _currentState = StateType::Hiding;
  StartRoutine(HidingCRT());
}

Routine ZudozaRudedevevaPlayerController::HidingCRT() {
  // Starts from wherever the bobbing left the hand, so it doesn't jump. The local lives in the
  // coroutine's frame, which keeps the lambda's reference valid across the wait.
  const Vector3 start = _toolParentRootTransform->GetLocalPosition();
  co_await Glide(_hideTime,
                 [&](float t) { _toolParentRootTransform->SetLocalPosition(start + _hidePositionOffset * t); });
  _currentState = StateType::Hidden;
}

// Accepts a release while the tool is still being drawn back, so a quick swipe needn't wait. A
// swipe that gives no usable plane puts the tool back to rest.
void ZudozaRudedevevaPlayerController::Release(const Vector3& pressPosition, const Vector3& releasePosition) {
  _toolController->OnRelease.Invoke();
  if (_currentState == StateType::Swinging || _currentState == StateType::Showing || !MayCut()) return;
  // Left running, HidingCRT would pull at the hand during the swing and overwrite Swinging with
  // Hidden.
  StopRoutines("HidingCRT");
  // The limit itself is too short: at 10 pixels, a swipe of exactly 10 is refused. Aim is then not
  // called, and the former plane stays.
  const bool isTooShort =
      _useMinScreenDistance && Distance(pressPosition, releasePosition) <= _minScreenDistanceBetweenPoints;
  if (isTooShort || !Aim(pressPosition, releasePosition)) {
    LogError("Too small start-end distance to swipe");
    return RestTool();
  }
  OnSwingStart.Invoke(_isSwingFromLeftToRight);
  _toolController->OnSwingStart.Invoke(_isSwingFromLeftToRight);
  _currentState = StateType::Swinging;
  StartRoutine(SwingingCRT());
}

void ZudozaRudedevevaPlayerController::LowerTool() {
  if (_currentState != StateType::Hiding && _currentState != StateType::Hidden) return;
  StopRoutines("HidingCRT");
  RestTool();
}

bool ZudozaRudedevevaPlayerController::Aim(const Vector3& pressPosition, const Vector3& releasePosition) {
  const Ref<Camera> camera = CameraManager::Instance->Camera;
  const Ray first = camera->ScreenToRay(Vector2(pressPosition)), last = camera->ScreenToRay(Vector2(releasePosition));
  // The plane holds both view rays, so its normal is their cross product. Rays in the same
  // direction give zero, and returning here leaves the former plane and pose as they were.
  const Vector3 normal = Cross(first.Direction, last.Direction).Normalized();
  if (normal == Vector3::Zero) return false;
  Lines::Keep(first.Origin, first.At(100), Color::Red, 5);
  Lines::Keep(last.Origin, last.At(100), Color::Green, 5);

  const Vector3 forward = _myTransform->GetForward();
  // Side lies in the plane at right angles to the walk, and ahead is the walking direction laid
  // into the plane. With normal (0, 1, 0) and forward (0, 0, 1), side is (1, 0, 0) and ahead
  // equals forward. Swapping press and release flips the normal and side but not ahead, which is
  // how one fixed half turn in SwingingCRT serves both directions.
  const Vector3 side = Cross(normal, forward).Normalized(), ahead = Cross(side, normal).Normalized();
  _debugCuttingPlaneTransform->SetPositionAndRotation(
      camera->GetTransform().GetPosition() + ahead * _debugCuttingPlaneForwardOffset,
      Quaternion::LookRotation(ahead, normal));
  if (_useDebugCuttingPlane) _debugCuttingPlaneTransform->GetObject().SetActive(true);
  _isSwingFromLeftToRight = pressPosition.x <= releasePosition.x;
  _swingZAngle = SignedAngle(_myTransform->GetRight(), side, forward);
  // Fixed in the world at release; it doesn't follow a player who walks on during the swing.
  _cutPlane = Plane(normal, first.Origin);
  return true;
}

Routine ZudozaRudedevevaPlayerController::SwingingCRT() {
  _swingRootXTransform->SetPositionAndRotation(_debugCuttingPlaneTransform->GetPosition(),
                                               _debugCuttingPlaneTransform->GetRotation());
  _toolParentRootTransform->SetParent(_swingRootYTransform);
  // The hand now hangs from the swing root, so its place is set anew: half a turn about y carries
  // it from -_swingRadius to +_swingRadius on x.
  _toolParentRootTransform->SetLocalPosition({-_swingRadius, 0, 0});
  _toolParentRootTransform->SetLocalEuler({0, 0, 90});
  co_await Glide(_swingTime, [this](float t) {
    _swingRootYTransform->SetLocalEuler({0, t < 1 ? Lerp(0.f, 180.f, _swingCurve.Evaluate(t)) : 180, 0});
  });
  co_await NextFrame();
  OnSwingEnd.Invoke();
  _toolController->OnSwingEnd.Invoke();
  // RestTool writes local values, so the hand must have its walking parent back first.
  _toolParentRootTransform->SetParent(_myTransform);
  RestTool();
}

void ZudozaRudedevevaPlayerController::RestTool() {
  _toolParentRootTransform->SetLocalPosition(_initialToolPosition);
  _toolParentRootTransform->SetLocalRotation(_initialToolRotation);
  _currentState = StateType::Moving;
}

void ZudozaRudedevevaPlayerController::OnTriggerEnter(Collider& other) {
  const auto cuttable = other.FindInParents<IZudozaRudedevevaCuttable>();
  if (!cuttable || !_cutPlane) return;
  cuttable->Cut(_toolController->GetHealthChangePerCut(), _toolController->GetRootTransform()->GetPosition(),
                _isSwingFromLeftToRight, *_cutPlane);
  // Sent after Cut, so the pacer's OnCut asks IsSliced with the hit already dealt.
  OnCut.Invoke();
}

// -------------------------------------------------------------------------------------------------------------- pacing

void ZudozaRudedevevaPlayerSlowdownController::OnFirstFrame() {
  const Ref<SceneObject> level = FindInScenes<ZudozaRudedevevaMainController>()->LevelInstance;
  _treeController = level->FindInChildren<ZudozaRudedevevaTreeController>();
  if (!_treeController) LogError("The level ", level->Name, " has no tree to fell");
  // Obstacles are queued in the order the level returns them, with no sorting by distance, so that
  // order has to match the walk. Initialize stores the position that ApproachObstacle measures to.
  for (const auto& obstacle : level->FindAllInChildren<ZudozaRudedevevaCuttableObjectController>()) {
    obstacle->Initialize();
    if (obstacle->IsStoppingPlayer()) _cuttableObjectList.push_back(obstacle);
  }
  if (!_cuttableObjectList.empty()) Select(0);
  _playerController->OnCut.AddListener({this, &Self::OnCut});
}

void ZudozaRudedevevaPlayerSlowdownController::OnFrame() {
  if (_currentCuttableObject) {
    ApproachObstacle();
  } else if (_treeController && _currentState != StateType::CuttingFinalTree) {
    ApproachTree();
  }
}

void ZudozaRudedevevaPlayerSlowdownController::ApproachObstacle() {
  const float distance =
      Distance(_playerController->GetMyTransform()->GetPosition(), _currentCuttableObject->GetPosition());
  // InSlowdown keeps the routine from starting anew each frame. With a start distance of 8 and a
  // stop distance of 4 the player slows in the stretch between; with both at 4 the slowing starts
  // and is stopped in the same frame.
  if (distance <= _preDistanceToStartSlowdown && _currentState == StateType::OutOfSlowdown) {
    _currentState = StateType::InSlowdown;
    if (!_setCuttableSelectedWhenReached) _currentCuttableObject->SetSelected(true);
    StartRoutine(SlowdownCRT());
  }
  if (distance <= _preDistanceToStop) {
    if (_setCuttableSelectedWhenReached) _currentCuttableObject->SetSelected(true);
    StopRoutines("SlowdownCRT");
    _playerController->SetVelocityFactor(0);
  }
  if (!_currentCuttableObject->IsSliced()) return;
  _currentCuttableObject->SetSelected(false);
  // The state must be OutOfSlowdown before the next obstacle is measured, or its own slowing
  // wouldn't start.
  ExitSlowdown();
  SelectNextObject();
}

void ZudozaRudedevevaPlayerSlowdownController::ApproachTree() {
  if (Distance(_playerController->GetMyTransform()->GetPosition(), _treeController->GetPosition()) > _preDistanceToTree)
    return;
  _currentState = StateType::CuttingFinalTree;
  _playerController->SetVelocityFactor(0);
  _treeController->Setup();
  _nextObjectTransform = &_treeController->GetTransform();
  OnNextObjectChanged.Invoke();
}

Routine ZudozaRudedevevaPlayerSlowdownController::SlowdownCRT() {
  co_await OverTime(_slowdownDuration, [this](float t) {
    _playerController->SetVelocityFactor(Lerp(1.f, _slowedVelocityFactor, _slowdownCurve.Evaluate(t)));
  });
}

void ZudozaRudedevevaPlayerSlowdownController::ExitSlowdown() {
  _currentState = StateType::OutOfSlowdown;
  StopRoutines("SlowdownCRT");
  _playerController->SetVelocityFactor(1);
}

void ZudozaRudedevevaPlayerSlowdownController::SelectNextObject() { Select(_currentCuttableObjectIndex + 1); }

// An index past the end clears both the obstacle and the target: after three obstacles, index 3
// gives null and OnFrame turns to the tree. The event goes out in that case too.
void ZudozaRudedevevaPlayerSlowdownController::Select(std::size_t index) {
  _currentCuttableObjectIndex = index;
  _currentCuttableObject = index < _cuttableObjectList.size() ? _cuttableObjectList[index] : nullptr;
  _nextObjectTransform = _currentCuttableObject ? _currentCuttableObject->GetMyTransform() : nullptr;
  OnNextObjectChanged.Invoke();
}

// Runs for contacts with other cuttables too, so the current obstacle is checked before moving on.
// ApproachObstacle makes the same check; whichever sees the slice first selects the next obstacle,
// and the slice counts once.
void ZudozaRudedevevaPlayerSlowdownController::OnCut() {
  if (_currentState == StateType::CuttingFinalTree) _treeController->OnSwingStart.Invoke();
  if (_currentState != StateType::InSlowdown || !_currentCuttableObject) return;
  _currentCuttableObject->OnSwingStart.Invoke();
  if (!_currentCuttableObject->IsSliced()) return;
  ExitSlowdown();
  SelectNextObject();
}
