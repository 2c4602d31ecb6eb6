/*
 * Moves a runner by setting targets for his body: CustomFixedUpdate adds the way forward and Move
 * the way sideways, and both go through MoveBy, so they add up within one physics step. The
 * endless lanes start from the level controller's finish line and follow a source transform's z,
 * with _lastPickupZPosition marking how far they are filled. For the position sets, Setup groups
 * them by z and listens to each, and OnActivate then turns off the rest of a group until Unsetup
 * lets go of them.
 */
#include "ZidFramework/Geometry/StraightRunnerMovement.h"

#include "Engine/Math/Random.h"
#include "Engine/Physics/Rigidbody.h"
#include "Engine/Scene/Scene.h"
#include "Engine/Scene/Time.h"
#include "ZidFramework/Core/ThisLevel.h"

using namespace engine;

// ------------------------------------------------------------------------------------------------------------ movement

DESCRIBE(GenericStraightRunnerMovementController,
         FIELDS(_rigidbody, _transform, _speed, _moveFactor, _xRange, _canMove, _selfCallFixedUpdate),
         OPERATIONS(Setup, Move, Stop, SetSpeed, CustomFixedUpdate))

void GenericStraightRunnerMovementController::Setup() {
  // Only the run forward depends on this; Move works before Setup and after Stop as well.
  _canMove = true;
  OnXPositionChangedNormalized.Invoke(0.5f);
}

void GenericStraightRunnerMovementController::Stop() { _canMove = false; }

void GenericStraightRunnerMovementController::OnPhysicsStep() {
  if (_selfCallFixedUpdate) CustomFixedUpdate();
}

void GenericStraightRunnerMovementController::CustomFixedUpdate() {
  // Measured for one physics step, so an owner who calls this himself must do so once a step. At
  // speed 5 and a step of 0.02 the body goes 0.1 further.
  if (_canMove && _rigidbody) MoveBy(Vector3::Forward * (Time::Step * _speed));
}

void GenericStraightRunnerMovementController::Move(float deltaX) {
  const float before = _rigidbody->GetNextPosition().x;
  // The range binds the target, not the input. From 1.5 in a range of -2 to 2, an input of 1 at
  // factor 1 gives 2, so the body goes 0.5 and listeners get 1. Pushing on at the edge changes
  // nothing and tells nobody.
  const float x = Clamp(before + _moveFactor * deltaX, _xRange.x, _xRange.y);
  MoveBy(Vector3::Right * (x - before));
  if (x != before) OnXPositionChangedNormalized.Invoke(InverseLerp(_xRange.x, _xRange.y, x));
}

// On from where it already goes: a kinematic body gets there with the next step only, and that runs on as well.
void GenericStraightRunnerMovementController::MoveBy(const Vector3& way) {
  _rigidbody->MovePosition(_rigidbody->GetNextPosition() + way);
  // Drops any velocity the body has picked up, so that it travels by these targets alone.
  _rigidbody->SetVelocity({});
}

float GenericStraightRunnerMovementController::GetPositionZ() const { return _transform->GetPosition().z; }
// Where the body is now, not the target that Move has set, so it can trail the last value the
// event reported.
float GenericStraightRunnerMovementController::GetPositionX() const { return _rigidbody->GetPosition().x; }

// ------------------------------------------------------------------------------------------------------- endless lanes

DESCRIBE(GenericStraightRunnerInfiniteLaneObjectGenerationController,
         FIELDS(_myTransform, _sourceTransform, _forwardOffset, _offsetFromFinishLinePositionToFirstObject,
                _offsetBetweenObjects, _laneCount, _laneSpacing, _objectTemplate, _objectTemplateLength,
                _despawnInstancesZOffset))

void GenericStraightRunnerInfiniteLaneObjectGenerationController::OnEnabled() {
  const auto level = FindInScenes<GenericStraightRunnerLevelController>();
  // The finish line must already stand in its place here, as its z is read once. At 100 with the
  // default offsets the mark is 105, and the first object comes one gap later, at 110.
  _lastPickupZPosition = level->FinishLineTransform->GetPosition().z + _offsetFromFinishLinePositionToFirstObject;
  // The list is emptied before anything is destroyed, so it holds no objects of the old stretch.
  for (const Ref<Transform>& instance : std::exchange(_instanceList, {}))
    if (instance) Destroy(&instance->GetObject());
}

void GenericStraightRunnerInfiniteLaneObjectGenerationController::OnFrame() {
  const float source = _sourceTransform->GetPosition().z;
  // Old objects are cleared away only in frames that also place new ones.
  if (_lastPickupZPosition >= source + _forwardOffset) return;

  std::erase_if(_instanceList, [&](const Ref<Transform>& instance) {
    if (!instance) return true;  // picked up
    if (instance->GetPosition().z >= source + _despawnInstancesZOffset) return false;
    Destroy(&instance->GetObject());
    return true;
  });
  // From one object to the next: its length and the gap, 10 by default.
  const float step = _objectTemplateLength + _offsetBetweenObjects;
  // The check above has shown that one is due, so the first needs no test. A step of 0 or less
  // would never reach the goal; then it is one object a frame.
  do {
    const int lane = Random::Range(0, _laneCount);
    // Centres the lanes on x = 0: three lanes 2 apart lie at -2, 0 and 2.
    const Vector3 position(_laneSpacing * (lane - (_laneCount - 1) * 0.5f), 0,
                           _lastPickupZPosition + _offsetBetweenObjects);
    _instanceList.push_back(
        &ThisLevel::Spawn(_objectTemplate, position, Quaternion::Identity, _myTransform)->GetTransform());
    _lastPickupZPosition += step;
  } while (step > 0 && _lastPickupZPosition < source + _forwardOffset);
}

// ------------------------------------------------------------------------------------------------------- position sets

DESCRIBE(GenericStraightRunnerObjectPositionSetController, FIELDS(OnDeactivate, _transform),
         OPERATIONS(Activate, Deactivate))

float GenericStraightRunnerObjectPositionSetController::GetZ() const { return _transform->GetPosition().z; }

DESCRIBE(GenericStraightRunnerObjectPositionSetMainController)

void GenericStraightRunnerObjectPositionSetMainController::Setup() {
  _dict.clear();
  for (const PositionSet& set : FindAllInScenes<GenericStraightRunnerObjectPositionSetController>()) {
    // Keys are compared exactly: sets at 10 and 10.001 are two groups and don't affect each other.
    _dict[set->GetZ()].push_back(set);
    set->OnActivate.AddListener({this, &Self::OnActivate});
  }
}

void GenericStraightRunnerObjectPositionSetMainController::Unsetup(bool isQuittingGameplay) {
  // The groups are the only record of whom Setup listens to, so they are cleared after the
  // listeners are gone.
  for (const auto& [z, sets] : _dict)
    for (const PositionSet& set : sets)
      if (set) set->OnActivate.RemoveListener({this, &Self::OnActivate});
  _dict.clear();
}

void GenericStraightRunnerObjectPositionSetMainController::OnActivate(PositionSet positionSet) {
  const auto found = _dict.find(positionSet->GetZ());
  if (found == _dict.end()) return;
  // Goes over a copy, since a listener of OnDeactivate may lead to Unsetup, which clears the
  // groups during the loop.
  for (const PositionSet& other : std::vector<PositionSet>(found->second))
    if (other && other != positionSet) other->Deactivate();
}

DESCRIBE(GenericStraightRunnerOffsetEffect, FIELDS(_transform, _offset))

void GenericStraightRunnerOffsetEffect::Setup(float x, int laneIndex, int laneCount) {
  // An x of 0 counts as right. The shift is added to the present position, so a second call shifts
  // the piece again.
  _transform->SetLocalPosition(_transform->GetLocalPosition() + _transform->GetRight() * (x < 0 ? -_offset : _offset));
}
