/*
 * Lets boxes be dragged from a truck to a door. The carrying controller picks a box by raycast,
 * moves it in a plane in front of the containers, and on release snaps it to a container's grid if
 * the place is free. Containers keep their lists of boxes through trigger events, which a carried
 * box doesn't cause because its colliders are off. Once every box is assigned to the door, a
 * routine waits for all to come to rest below its top and then completes the activity.
 */
#include "Games/Roduzo/RoadieUnloading.h"

#include "ZidFramework/Core/FillOwn.h"
#include "ZidFramework/Core/Finding.h"
#include "ZidFramework/Core/ThisLevel.h"

using namespace engine;

// --------------------------------------------------------------------------------------------------------- a container

DESCRIBE(RoadieDraggableObject3DContainerController,
         FIELDS(_rootTransform, _topTransform, _width, _canPackagesBePlacedHere))

bool RoadieDraggableObject3DContainerController::IsObjectInside(
    const Ref<RoadieDraggableObject3DController>& box) const {
  return std::ranges::count(_draggableObjectsInsideList, box) > 0;
}

void RoadieDraggableObject3DContainerController::OnTriggerEnter(Collider& other) {
  const auto box = OwnerOf<RoadieDraggableObject3DController>(other);
  // A box has a collider for each cell and can enter several times; only the first entry lists it.
  if (!box || IsObjectInside(box)) return;
  std::erase_if(_draggableObjectsInsideList, [](const auto& ofEarlierLevel) { return !ofEarlierLevel; });
  _draggableObjectsInsideList.push_back(box);
  box->SetCurrentContainer(this);
}

void RoadieDraggableObject3DContainerController::OnTriggerExit(Collider& other) {
  if (const auto box = OwnerOf<RoadieDraggableObject3DController>(other)) Remove(box);
}

void RoadieDraggableObject3DContainerController::Remove(const Ref<RoadieDraggableObject3DController>& box) {
  std::erase(_draggableObjectsInsideList, box);
  box->SetCurrentContainer(nullptr);
}

// --------------------------------------------------------------------------------------------------------------- a box

DESCRIBE(RoadieDraggableObject3DController,
         FIELDS(_rigidbody, _colliderList, _width, _height, OnGrounded, OnLifted, OnLetGo))

void RoadieDraggableObject3DController::OnReset() {
  FillOwn(*this, _rigidbody);
  if (_colliderList.empty()) _colliderList = FindAllInChildren<Collider>(true);
}

void RoadieDraggableObject3DController::SetCurrentContainer(const Ref<Container>& container) {
  _lastContainer = std::exchange(_currentContainer, container);
}

void RoadieDraggableObject3DController::SetupForDrag() {
  _didReportGroundedCollision = false;
  SetCarried(true);
  // Colliders that are switched off leave no trigger, and a container that still listed the box would not take it back.
  for (const Ref<Container>& container : FindAllInScenes<Container>())
    if (container->IsObjectInside(this)) container->Remove(this);
}

void RoadieDraggableObject3DController::SetCarried(bool isCarried) {
  // While carried, the box has no active colliders, so the ray and overlap checks below don't find
  // the box itself.
  for (const Ref<Collider>& collider : _colliderList) collider->SetEnabled(!isCarried);
  _rigidbody->IsKinematic = isCarried;
  (isCarried ? OnLifted : OnLetGo).Invoke();
}

// Casts a ray from where each cell would be after the move. Only x and y of deltaPosition count;
// zOffset replaces its z and starts the rays ahead of the cells' middles.
bool RoadieDraggableObject3DController::HasObstaclesForward(const Vector3& deltaPosition, float zOffset,
                                                            LayerMask mask) const {
  const Vector3 offset{deltaPosition.x, deltaPosition.y, zOffset};
  return std::ranges::any_of(_colliderList, [&](const Ref<Collider>& cell) {
    return static_cast<bool>(
        Physics::Raycast({cell->GetTransform().GetPosition() + offset, Vector3::Forward}, 5, mask));
  });
}

// Looks only near the middle of each cell, so that neighbours may touch. With cells of 0.5 and a
// reach of 0.125, the face of a box alongside is 0.25 away and doesn't count. Triggers are
// ignored, or the containers themselves would count.
bool RoadieDraggableObject3DController::IsInAnother(float reach, LayerMask mask) const {
  return std::ranges::any_of(_colliderList, [&](const Ref<Collider>& cell) {
    return !Physics::OverlapBox(cell->GetTransform().GetPosition(), Vector3::One * reach, Quaternion::Identity, mask,
                                Triggers::Ignore)
                .empty();
  });
}

void RoadieDraggableObject3DController::OnCollisionBegin(const Collision& collision) {
  // Only the first touch of the ground after a lift is reported; SetupForDrag makes the next one
  // count again.
  if (_didReportGroundedCollision || collision.Collider->GetObject().Tag != "Ground") return;
  _didReportGroundedCollision = true;
  OnGrounded.Invoke(GetPosition());
}

// -------------------------------------------------------------------------------------------------------- the carrying

DESCRIBE(RoadieUnloadingMainDraggableController,
         FIELDS(_truckContainer, _doorContainer, _dragContainersLayerMask, _releaseRaycastCheckContainerUpOffset,
                _dragZPos, _containerZPos, _singleBoxSize))

void RoadieUnloadingMainDraggableController::Setup() {
  Super::Setup();
  SetCurrentDraggableObject(nullptr);
  const auto& level = ThisLevel::GetData<LevelDataSerializable_Roadie>();
  _draggableObjectList =
      SpawnObjects(level.UnpackingBoxesTemplate, _truckContainer->GetRootTransform()).FindAllInChildren<Box>();
  if (_draggableObjectList.empty()) ReportEmpty();
  for (const Ref<Box>& box : _draggableObjectList) box->SetLastContainer(_truckContainer);
}

void RoadieUnloadingMainDraggableController::SetCurrentDraggableObject(const Ref<Box>& box) {
  if (std::exchange(_currentDraggableObject, box) != box) OnCurrentDraggableObjectChanged.Invoke(box);
}

void RoadieUnloadingMainDraggableController::Press(const Vector3& pos) {
  const auto box = OwnerOf<Box>(Physics::Raycast(GetRay(pos), Infinity, _dragObjectsLayerMask, Triggers::Ignore));
  if (!box) return;
  SetCurrentDraggableObject(box);
  box->SetupForDrag();
  box->SetPosition(ScreenPosToTargetZPos(pos, _dragZPos));
}

void RoadieUnloadingMainDraggableController::UpdateDragPos(const Vector3& pos) {
  if (!_currentDraggableObject) return;
  Vector3 place = ScreenPosToTargetZPos(pos, _dragZPos);
  place.y = std::max(place.y, 0.f);
  // The box goes back to the carrying plane before the container is tried, because the obstacle
  // rays start from where its colliders are now.
  _currentDraggableObject->SetPosition(place);
  // Moving a box again calls off the wait for rest that an earlier Release may have started.
  StopRoutines("TrackStillCRT");
  const Ref<Container> container = FindContainer(pos);
  if (container && CanObstacleBeSnappedInsideContainer(*container))
    _currentDraggableObject->SetPosition({place.x, place.y, _containerZPos});
}

void RoadieUnloadingMainDraggableController::Release(const Vector3& pos) {
  const Ref<Box> box = _currentDraggableObject;
  if (!box) return;
  const Ref<Container> container = FindContainer(pos);
  if (container)
    if (const auto place = CanObstacleBeSnappedInsideContainer(*container)) box->SetPosition(*place);
  // Boxes that can't slide don't make room: they would stay in each other, or press one into the road.
  while (box->IsInAnother(_singleBoxSize / 4, _dragObjectsLayerMask)) box->OffsetPosition(Vector3::Up * 0.1f);
  box->SetupForRelease();
  const auto isUnloaded = [&](const Ref<Box>& each) {
    // The released box has had its colliders off, so no trigger has told it where it is; the
    // container under the finger stands in for that. The other boxes are asked for theirs.
    return (each == box ? container : each->GetCurrentContainer()) == _doorContainer;
  };
  if (std::ranges::all_of(_draggableObjectList, isUnloaded)) StartRoutine(TrackStillCRT());
  SetCurrentDraggableObject(nullptr);
}

Ref<RoadieDraggableObject3DContainerController> RoadieUnloadingMainDraggableController::FindContainer(
    const Vector3& pos) const {
  // The ray starts well above the finger and goes down, so a container is found even if the finger
  // is somewhat below its top edge.
  const Vector3 above =
      ScreenPosToTargetZPos(pos, _containerZPos) + Vector3::Up * _releaseRaycastCheckContainerUpOffset;
  const auto container = OwnerOf<Container>(
      Physics::Raycast({above, Vector3::Down}, Infinity, _dragContainersLayerMask, Triggers::Include));
  return container && container->CanPackagesBePlacedHere() ? container : nullptr;
}

// Works from the box's left bottom edge, counted in cells from the container's left bottom corner.
// With cells of 0.5, a corner at x = -2 and a box 1 wide at x = 1.3, the edge is 2.8 along, which
// rounds to 6 cells or 3; the box's middle then lands at 1.5. A cell size of 0 or less turns
// snapping off and avoids the division.
std::optional<Vector3> RoadieUnloadingMainDraggableController::CanObstacleBeSnappedInsideContainer(
    const Container& containerToDropTo) const {
  const Box& box = *_currentDraggableObject;
  const Vector3 boxLeft = box.GetPosition() - Vector3::Right * (box.GetWidth() / 2);
  const Vector3 corner =
      containerToDropTo.GetRootTransform()->GetPosition() - Vector3::Right * (containerToDropTo.GetWidth() / 2);
  const auto snap = [&](float way) {
    return _singleBoxSize > 0 ? static_cast<float>(RoundToInt(way / _singleBoxSize)) * _singleBoxSize : way;
  };
  const Vector3 cell = corner + Vector3(snap(boxLeft.x - corner.x), snap(boxLeft.y - corner.y), 0);
  if (box.HasObstaclesForward(cell - boxLeft, 0.51f * _singleBoxSize, _dragObjectsLayerMask)) return {};
  return cell + Vector3::Right * (box.GetWidth() / 2);
}

Routine RoadieUnloadingMainDraggableController::TrackStillCRT() {
  const auto restsInside = [&](const Ref<Box>& box) {
    return box->IsStill() &&
           box->GetPosition().y + box->GetHeight() <= _doorContainer->GetTopTransform()->GetPosition().y;
  };
  // At least one physics step passes before the first look, so the box just let go can begin to
  // move. A box that rests too high keeps the routine waiting: standing at 1.5 with a height of 1,
  // it fails a top of 2.2.
  do co_await NextPhysicsStep();
  while (!std::ranges::all_of(_draggableObjectList, restsInside));
  _logicController->SetCurrentProgress(1);
}
