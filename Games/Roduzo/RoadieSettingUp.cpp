/*
 * Carries pieces across the stage and completes the progress when each is in the slot with its ID.
 * The main controller spawns the level's template, picks a piece by a ray from the finger, moves
 * it at a fixed height and decides at release. The pieces list the slots they have entered through
 * trigger events, and that list alone says whether a piece is in place. A piece let go elsewhere
 * flies back to where Setup found it.
 */
#include "Games/Roduzo/RoadieSettingUp.h"

#include "ZidFramework/Core/FillOwn.h"
#include "ZidFramework/Core/Finding.h"
#include "ZidFramework/Core/ThisLevel.h"
#include "ZidFramework/Play/Motions.h"

using namespace engine;

DESCRIBE(RoadieSettingUpDraggableObjectContainerController, FIELDS(_id, _targetTransform, OnObjectSlotted),
         OPERATIONS(ObjectSlotted))

// ------------------------------------------------------------------------------------------------------------- a piece

DESCRIBE(RoadieSettingUpDraggableObjectController,
         FIELDS(_id, _rigidbody, _canBeDraggedFromCorrectContainer, _xLimits, _zLimits, _returningCurve,
                _returningTimeXZ, _returningTimeY, OnDragStart, OnDragEnd, OnSlottedToCorrectContainer),
         OPERATIONS(ReturnToInitialPosition))

void RoadieSettingUpDraggableObjectController::OnReset() { FillOwn(*this, _rigidbody); }

void RoadieSettingUpDraggableObjectController::OnTriggerEnter(Collider& other) {
  const auto slot = OwnerOf<Slot>(other);
  // A slot that is entered again while listed is not added twice.
  if (slot && std::ranges::count(_enteredContainerList, slot) == 0) _enteredContainerList.push_back(slot);
}

void RoadieSettingUpDraggableObjectController::OnTriggerExit(Collider& other) {
  std::erase(_enteredContainerList, OwnerOf<Slot>(other));
}

Ref<RoadieSettingUpDraggableObjectContainerController> RoadieSettingUpDraggableObjectController::GetCorrectContainer()
    const {
  // A piece may touch several slots at once; those with another ID are passed over.
  for (const Ref<Slot>& slot : _enteredContainerList)
    if (slot && slot->GetID() == _id) return slot;
  return nullptr;
}

bool RoadieSettingUpDraggableObjectController::CanBeDragged() const {
  // The flag is off during the flight back. A piece in its slot is fixed, unless the field allows
  // taking it out again.
  return _canBeDragged && (_canBeDraggedFromCorrectContainer || !IsInsideCorrectContainer());
}

Vector3 RoadieSettingUpDraggableObjectController::ClampPosition(const Vector3& position) const {
  // Height passes through unchanged: with limits -10 and 10, (14, 1, -3) becomes (10, 1, -3).
  return {Clamp(position.x, _xLimits.x, _xLimits.y), position.y, Clamp(position.z, _zLimits.x, _zLimits.y)};
}

void RoadieSettingUpDraggableObjectController::SetPosition(const Vector3& position) {
  _rigidbody->GetTransform().SetPosition(ClampPosition(position));
}

Routine RoadieSettingUpDraggableObjectController::ReturnToInitialPositionCRT() {
  _canBeDragged = false;
  // The way back has two legs, level first and then vertical: from (3, 1, 2) to (0, 0, 5) it goes
  // by way of (0, 1, 5). The piece cannot be picked up again until both are done.
  const Vector3 start = GetPosition(), above{_initialPosition.x, start.y, _initialPosition.z};
  const auto place = [this](const Vector3& at) { _rigidbody->SetPosition(at); };
  co_await Glide(_returningTimeXZ, _returningCurve, start, above, place);
  co_await Glide(_returningTimeY, _returningCurve, above, _initialPosition, place);
  _canBeDragged = true;
  OnDragEnd.Invoke();
}

// ----------------------------------------------------------------------------------------------------------- the stage

DESCRIBE(RoadieSettingUpLevelData, FIELDS(IDTransformDataList))

Ref<Transform> RoadieSettingUpLevelData::GetTransformForID(const std::string& id) const {
  const auto found = std::ranges::find(IDTransformDataList, id, &IDTransformData::ID);
  return found == IDTransformDataList.end() ? nullptr : found->Transform;
}

DESCRIBE(RoadieSettingUpLevelData::IDTransformData, FIELDS(ID, Transform))

DESCRIBE(RoadieSettingUpMainDraggableController,
         FIELDS(_spawnLevelTransformRoot, _pressQueryTriggerInteraction, _draggingYPos))

void RoadieSettingUpMainDraggableController::Setup() {
  Super::Setup();
  // Lets go of a piece still held from an earlier setup, and tells the listeners so.
  SetCurrentDraggableObject(nullptr);
  const auto& level = ThisLevel::GetData<LevelDataSerializable_Roadie>();
  _draggableObjectList = SpawnObjects(level.SettingUpTemplate, _spawnLevelTransformRoot).FindAllInChildren<Piece>();
  if (_draggableObjectList.empty()) ReportEmpty();
  // Each piece remembers where it stands now as the place to fly back to, so this must come before
  // any drag.
  for (const Ref<Piece>& piece : _draggableObjectList) piece->Setup();
}

void RoadieSettingUpMainDraggableController::SetCurrentDraggableObject(const Ref<Piece>& piece) {
  if (std::exchange(_currentDraggableObject, piece) != piece) OnCurrentDraggableObjectChanged.Invoke(piece);
}

void RoadieSettingUpMainDraggableController::Press(const Vector3& pos) {
  const auto piece =
      OwnerOf<Piece>(Physics::Raycast(GetRay(pos), Infinity, _dragObjectsLayerMask, _pressQueryTriggerInteraction));
  if (!piece || !piece->CanBeDragged()) return;
  SetCurrentDraggableObject(piece);
  // The piece is already under the finger, at carrying height, when OnDragStart goes out.
  UpdateDragPos(pos);
  piece->DragStart();
}

void RoadieSettingUpMainDraggableController::UpdateDragPos(const Vector3& pos) {
  if (_currentDraggableObject) _currentDraggableObject->SetPosition(ScreenPosToTargetYPos(pos, _draggingYPos));
}

void RoadieSettingUpMainDraggableController::Release(const Vector3& pos) {
  const Ref<Piece> piece = _currentDraggableObject;
  if (!piece) return;
  if (const auto slot = piece->GetCorrectContainer()) {
    // SetPosition clamps this too, so the slot's target must lie within the piece's limits to be
    // reached exactly.
    piece->SetPosition(slot->GetTargetTransform()->GetPosition());
    piece->SlotToCorrectContainer();
    slot->ObjectSlotted();
    // All pieces are asked again at each correct release, the one just placed included, so they
    // may be placed in any order.
    if (std::ranges::all_of(_draggableObjectList, [](const auto& each) { return each->IsInsideCorrectContainer(); }))
      _logicController->SetCurrentProgress(1);
  } else {
    piece->ReturnToInitialPosition();
  }
  SetCurrentDraggableObject(nullptr);
}
