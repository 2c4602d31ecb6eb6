#pragma once

#include "Games/Roduzo/RoadieCarrying.h"

class RoadieDraggableObject3DController;

// The truck or the door: a trigger, in which boxes snap to a grid.
class RoadieDraggableObject3DContainerController : public engine::Component {
 public:
  const engine::Ref<engine::Transform>& GetRootTransform() const { return _rootTransform; }
  const engine::Ref<engine::Transform>& GetTopTransform() const { return _topTransform; }
  float GetWidth() const { return _width; }
  bool CanPackagesBePlacedHere() const { return _canPackagesBePlacedHere; }
  bool IsObjectInside(const engine::Ref<RoadieDraggableObject3DController>& box) const;
  void Remove(const engine::Ref<RoadieDraggableObject3DController>& box);

  void OnTriggerEnter(engine::Collider& other) override;
  void OnTriggerExit(engine::Collider& other) override;

 private:
  engine::Ref<engine::Transform> _rootTransform;  // the middle of its bottom
  engine::Ref<engine::Transform> _topTransform;
  float _width = 1;  // metres
  bool _canPackagesBePlacedHere = true;
  std::vector<engine::Ref<RoadieDraggableObject3DController>> _draggableObjectsInsideList;
  COMPONENT(RoadieDraggableObject3DContainerController, engine::Component)
};

// A box. Its origin is the middle of its bottom, and it has a collider in the middle of each cell that it fills.
class RoadieDraggableObject3DController : public engine::Component {
 public:
  using Container = RoadieDraggableObject3DContainerController;

  SceneEventVector3 OnGrounded;  // once for each time that it was picked up
  engine::SceneEvent OnLifted, OnLetGo;

  float GetWidth() const { return _width; }
  float GetHeight() const { return _height; }
  bool IsStill() const { return _rigidbody->IsSleeping(); }
  engine::Vector3 GetPosition() const { return _rigidbody->GetPosition(); }
  void SetPosition(const engine::Vector3& position) { _rigidbody->GetTransform().SetPosition(position); }
  void OffsetPosition(const engine::Vector3& offset) { _rigidbody->GetTransform().Translate(offset); }
  const engine::Ref<Container>& GetLastContainer() const { return _lastContainer; }
  void SetLastContainer(const engine::Ref<Container>& container) { _lastContainer = container; }
  const engine::Ref<Container>& GetCurrentContainer() const { return _currentContainer; }
  void SetCurrentContainer(const engine::Ref<Container>& container);

  void SetupForDrag();
  void SetupForRelease() { SetCarried(false); }
  bool HasObstaclesForward(const engine::Vector3& deltaPosition, float zOffset, engine::LayerMask mask) const;
  bool IsInAnother(float reach, engine::LayerMask mask) const;  // this far about the middle of a cell, metres

  void OnReset() override;
  void OnCollisionBegin(const engine::Collision& collision) override;

 private:
  void SetCarried(bool isCarried);

  engine::Ref<engine::Rigidbody> _rigidbody;
  std::vector<engine::Ref<engine::Collider>> _colliderList;
  float _width = 1, _height = 1;  // metres
  engine::Ref<Container> _lastContainer, _currentContainer;
  bool _didReportGroundedCollision = false;
  COMPONENT(RoadieDraggableObject3DController, engine::Component)
};

// The boxes are carried from the truck to the door, and must come to rest there below its top.
class RoadieUnloadingMainDraggableController : public RoadieMainDraggableController {
 public:
  using Box = RoadieDraggableObject3DController;
  using Container = RoadieDraggableObject3DContainerController;

  SafeEvent<engine::Ref<Box>> OnCurrentDraggableObjectChanged;

  const engine::Ref<Box>& GetCurrentDraggableObject() const { return _currentDraggableObject; }
  // Where the carried box would stand; nothing if another is there.
  std::optional<engine::Vector3> CanObstacleBeSnappedInsideContainer(const Container& containerToDropTo) const;

  void Setup() override;
  void Press(const engine::Vector3& pos) override;
  void UpdateDragPos(const engine::Vector3& pos) override;
  void Release(const engine::Vector3& pos) override;

 private:
  void SetCurrentDraggableObject(const engine::Ref<Box>& box);
  engine::Ref<Container> FindContainer(const engine::Vector3& pos) const;
  engine::Routine TrackStillCRT();

  engine::Ref<Container> _truckContainer, _doorContainer;
  engine::LayerMask _dragContainersLayerMask = engine::LayerMask::All();
  float _releaseRaycastCheckContainerUpOffset = 10;  // metres above the finger, from where containers are looked for
  float _dragZPos = 1;                               // the plane in which boxes are carried
  float _containerZPos = 2;                          // and that in which they stand
  float _singleBoxSize = 0.5f;                       // of a cell, metres
  std::vector<engine::Ref<Box>> _draggableObjectList;
  engine::Ref<Box> _currentDraggableObject;
  COMPONENT(RoadieUnloadingMainDraggableController, RoadieMainDraggableController)
};
