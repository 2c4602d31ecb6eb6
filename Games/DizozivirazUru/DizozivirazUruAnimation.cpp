/*
 * Turns the events of a racer's body into animation. A change of vehicle or terrain leads through
 * two lookups, the animators by vehicle and the pose by terrain and vehicle, to a height, objects
 * to switch and a state to play. Death plays a state on the vehicle's first animator and, on
 * listed terrains, lowers the form. Two small components beside it turn rotors and switch particle
 * systems.
 */
#include "Games/DizozivirazUru/DizozivirazUruAnimation.h"

#include <algorithm>

#include "ZidFramework/Core/Overloads.h"
#include "ZidFramework/Play/Motions.h"

using namespace engine;

DESCRIBE(DizozivirazUruPlayerAnimationController,
         FIELDS(_entityController, _amountToSink, _sinkTime, _sinkableObstacles, _animatorDataList, _animationDataList),
         OVERLOAD(Win, int))

void DizozivirazUruPlayerAnimationController::OnCreated() {
  _entityController->OnCurrentVehicleTypeChanged.AddListener({this, &Self::OnCurrentVehicleTypeChanged});
  _entityController->OnDeath.AddListener({this, &Self::Die});
}

auto DizozivirazUruPlayerAnimationController::FindAnimators(DizozivirazUruType vehicle) const
    -> const AnimatorListData* {
  // The enum value is the index, so the list must keep the enum's order. An empty entry is
  // reported like a missing one, which lets PlayOnFirst call front() on a result that is not null.
  const auto index = static_cast<std::size_t>(vehicle);
  if (index < _animatorDataList.size() && !_animatorDataList[index].AnimatorList.empty())
    return &_animatorDataList[index];
  Log(LogLevel::Error, Join("Animator not found for vehicle type ", vehicle), this);
  return nullptr;
}

auto DizozivirazUruPlayerAnimationController::FindPose(DizozivirazUruType vehicle, DizozivirazUruType terrain) const
    -> const VehicleTypeAnimationData* {
  // Terrains are matched by their ObstacleType field, so this list may stand in any order; of two
  // entries for one terrain the first is taken.
  const auto poses = std::ranges::find(_animationDataList, terrain, &TerrainTypeAnimationData::ObstacleType);
  if (poses == _animationDataList.end()) {
    Log(LogLevel::Error, Join("Obstacle data not found for obstacle type ", terrain), this);
    return nullptr;
  }
  const auto pose = std::ranges::find(poses->VehicleTypeDataList, vehicle, &VehicleTypeAnimationData::VehicleType);
  if (pose != poses->VehicleTypeDataList.end()) return &*pose;
  Log(LogLevel::Error, Join("VehicleType data not found for vehicle type ", vehicle), this);
  return nullptr;
}

void DizozivirazUruPlayerAnimationController::OnCurrentVehicleTypeChanged(DizozivirazUruType vehicleType,
                                                                          DizozivirazUruType terrainType) {
  const AnimatorListData* animators = FindAnimators(vehicleType);
  // Without animators the pose is not looked up, so that gap logs one error, and the form and
  // objects stay as they were.
  const VehicleTypeAnimationData* pose = animators ? FindPose(vehicleType, terrainType) : nullptr;
  if (!pose) return;
  if (const auto form = _entityController->GetPlayerFormTransform(vehicleType))
    form->SetLocalPosition({0, pose->CustomYPosition, 0});
  if (pose->ActiveObject) pose->ActiveObject->SetActive(true);
  if (pose->InactiveObject) pose->InactiveObject->SetActive(false);
  // The objects are switched first, so that an animator on ActiveObject can count as active here.
  for (const Ref<Animator>& animator : animators->AnimatorList)
    if (animator && animator->IsOnActiveObject()) animator->Play(pose->AnimationName);
}

void DizozivirazUruPlayerAnimationController::PlayOnFirst(DizozivirazUruType vehicle, const std::string& state) {
  if (const AnimatorListData* animators = FindAnimators(vehicle)) animators->AnimatorList.front()->Play(state);
}

void DizozivirazUruPlayerAnimationController::Die(DizozivirazUruType vehicleType, DizozivirazUruType terrainType) {
  PlayOnFirst(vehicleType, "Death");
  const Ref<Transform> form = _entityController->GetPlayerFormTransform(vehicleType);
  if (!form || std::ranges::count(_sinkableObstacles, terrainType) == 0) return;
  // Each step counts from the captured start and not from the last position, so the steps do not
  // add up: with _amountToSink 2, a share of 0.25 puts the form 0.5 metres below its start.
  StartRoutine(Glide(_sinkTime, [this, form, start = form->GetPosition()](float share) {
    form->SetPosition(start - Vector3::Up * (_amountToSink * share));
  }));
}

DESCRIBE(DizozivirazUruPlayerAnimationController::AnimatorListData, FIELDS(AnimatorList))
DESCRIBE(DizozivirazUruPlayerAnimationController::VehicleTypeAnimationData,
         FIELDS(VehicleType, AnimationName, ActiveObject, InactiveObject, CustomYPosition))
DESCRIBE(DizozivirazUruPlayerAnimationController::TerrainTypeAnimationData, FIELDS(ObstacleType, VehicleTypeDataList))

DESCRIBE(DizozivirazUruChopperAnimator,
         FIELDS(_mainPropellerTransform, _backPropellerTransform, _rotationSpeed, _lerpRoatationSpeed))

void DizozivirazUruChopperAnimator::OnLateFrame() {
  Spin(*_mainPropellerTransform, Vector3::Up);
  Spin(*_backPropellerTransform, Vector3::Right);
}

// Not by adding to its angles: those about x turn back at 90 degrees.
void DizozivirazUruChopperAnimator::Spin(Transform& rotor, const Vector3& axis) const {
  // At 720 degrees per second, a step of 0.02 seconds and a share of 0.5, the rotor turns by 7.2
  // degrees.
  rotor.Rotate(axis * (_rotationSpeed * Time::Step * Clamp01(_lerpRoatationSpeed)));
}

DESCRIBE(DizozivirazUruSpeedUXController, FIELDS(_particleSystemList), OPERATIONS(Activate, Deactivate))

void DizozivirazUruSpeedUXController::Activate() {
  for (const Ref<ParticleSystem>& lines : _particleSystemList) lines->Play();
}

void DizozivirazUruSpeedUXController::Deactivate() {
  for (const Ref<ParticleSystem>& lines : _particleSystemList) {
    lines->Stop();
    lines->Clear();
  }
}
