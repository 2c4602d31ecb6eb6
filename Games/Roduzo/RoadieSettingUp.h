/*
 * Holds the types for carrying pieces into slots, along with the named points of a stage. A piece
 * and its slot carry the same string ID, and the piece finds the slot itself among the triggers it
 * has entered. The controller calls Setup on each piece, then for a drag DragStart, SetPosition as
 * the finger moves, and at the end either SlotToCorrectContainer or ReturnToInitialPosition.
 */
#pragma once

#include "Engine/Math/Curve.h"
#include "Games/Roduzo/RoadieCarrying.h"

// A slot on the stage: a trigger for the piece with its ID.
class RoadieSettingUpDraggableObjectContainerController : public engine::Component {
 public:
  engine::SceneEvent OnObjectSlotted;

  const std::string& GetID() const { return _id; }
  const engine::Ref<engine::Transform>& GetTargetTransform() const { return _targetTransform; }
  void ObjectSlotted() { OnObjectSlotted.Invoke(); }

 private:
  std::string _id;
  // Where the piece comes to rest; only the position is used, so the piece keeps its own rotation.
  engine::Ref<engine::Transform> _targetTransform;
  COMPONENT(RoadieSettingUpDraggableObjectContainerController, engine::Component)
};

// A piece of equipment.
class RoadieSettingUpDraggableObjectController : public engine::Component {
 public:
  using Slot = RoadieSettingUpDraggableObjectContainerController;

  engine::SceneEvent OnDragStart;
  engine::SceneEvent OnDragEnd;  // it has flown back
  // Raised at release in the right slot, where OnDragEnd stays silent; whoever needs both outcomes
  // of a drag must listen to both.
  engine::SceneEvent OnSlottedToCorrectContainer;

  const std::string& GetID() const { return _id; }
  bool CanBeDragged() const;
  // Worked out from the entered slots at each call, so it can also be true while the piece is
  // still being carried.
  bool IsInsideCorrectContainer() const { return static_cast<bool>(GetCorrectContainer()); }
  engine::Ref<Slot> GetCorrectContainer() const;
  engine::Vector3 GetPosition() const { return _rigidbody->GetPosition(); }
  engine::Vector3 ClampPosition(const engine::Vector3& position) const;
  void SetPosition(const engine::Vector3& position);
  void OffsetPosition(const engine::Vector3& offset) { SetPosition(_rigidbody->GetTransform().GetPosition() + offset); }

  // Must run while the piece is at its starting place.
  void Setup() { _initialPosition = GetPosition(); }
  void DragStart() { OnDragStart.Invoke(); }
  void DragEnd() {}
  void SlotToCorrectContainer() { OnSlottedToCorrectContainer.Invoke(); }
  // Only starts the flight; the piece is home when OnDragEnd fires.
  void ReturnToInitialPosition() { StartRoutine(ReturnToInitialPositionCRT()); }

  void OnReset() override;
  void OnTriggerEnter(engine::Collider& other) override;
  void OnTriggerExit(engine::Collider& other) override;

 private:
  engine::Routine ReturnToInitialPositionCRT();

  std::string _id;
  engine::Ref<engine::Rigidbody> _rigidbody;
  bool _canBeDraggedFromCorrectContainer = false;
  // In each vector x is the lower limit and y the upper one.
  engine::Vector2 _xLimits{-10, 10}, _zLimits{-10, 10};  // in the world
  engine::Curve _returningCurve = engine::Curve::EaseInOut();
  float _returningTimeXZ = 0.5f, _returningTimeY = 0.25f;  // seconds
  engine::Vector3 _initialPosition;
  // False only during the flight back.
  bool _canBeDragged = true;
  // Holds slots with other IDs too, each of them once.
  std::vector<engine::Ref<Slot>> _enteredContainerList;
  COMPONENT(RoadieSettingUpDraggableObjectController, engine::Component)
};

// Names points of a stage.
class RoadieSettingUpLevelData : public engine::Component {
 public:
  struct IDTransformData {
    std::string ID;
    engine::Ref<engine::Transform> Transform;
    RECORD(IDTransformData)
  };
  std::vector<IDTransformData> IDTransformDataList;

  // If an ID is listed twice the first entry wins; an unknown ID gives null, which callers must
  // check.
  engine::Ref<engine::Transform> GetTransformForID(const std::string& id) const;
  COMPONENT(RoadieSettingUpLevelData, engine::Component)
};

// The pieces are carried over the floor, each into its slot.
class RoadieSettingUpMainDraggableController : public RoadieMainDraggableController {
 public:
  using Piece = RoadieSettingUpDraggableObjectController;

  // Also raised with null, when the held piece is let go.
  SafeEvent<engine::Ref<Piece>> OnCurrentDraggableObjectChanged;

  const engine::Ref<Piece>& GetCurrentDraggableObject() const { return _currentDraggableObject; }

  void Setup() override;
  void Press(const engine::Vector3& pos) override;
  void UpdateDragPos(const engine::Vector3& pos) override;
  void Release(const engine::Vector3& pos) override;

 private:
  void SetCurrentDraggableObject(const engine::Ref<Piece>& piece);

  engine::Ref<engine::Transform> _spawnLevelTransformRoot;
  engine::Triggers _pressQueryTriggerInteraction = engine::Triggers::Include;
  float _draggingYPos = 1;  // the height at which pieces are carried
  // Replaced at each Setup by the pieces of the newly spawned template.
  std::vector<engine::Ref<Piece>> _draggableObjectList;
  // Null between drags: Press sets it, Release and Setup clear it.
  engine::Ref<Piece> _currentDraggableObject;
  COMPONENT(RoadieSettingUpMainDraggableController, RoadieMainDraggableController)
};
