/*
 * Lets the player press, drag and release objects in the world. DraggableObjectController turns
 * screen positions into rays, picks the nearest object that can be interacted with, and passes it
 * the start, updates and end of the drag. The object answers in its DragStartCustom,
 * DragUpdateCustom and DragStopCustom: one kind moves a body within a plane, another acts as a
 * button. DragObjectController goes without picking and moves one body by the finger's deltas.
 */
#include "ZidFramework/Components/Dragging.h"

#include <algorithm>

#include "Engine/Physics/Physics.h"
#include "Engine/Platform/Screen.h"
#include "Engine/Rendering/Camera.h"
#include "Engine/Rendering/LineRenderer.h"
#include "Engine/Rendering/Lines.h"
#include "ZidFramework/Components/ComponentHelpers.h"
#include "ZidFramework/Core/CameraManager.h"
#include "ZidFramework/Core/Finding.h"
#include "ZidFramework/Core/InputManagers.h"
#include "ZidFramework/Core/Utilities.h"

using namespace engine;

DESCRIBE(InteractiveObjectBase, FIELDS(_canBeInteracted), OPERATIONS(SetCanBeInteracted, SetIsInteracting))

void InteractiveObjectBase::SetCanBeInteracted(bool value) {
  // Stored before the event goes out, because OnCanBeDraggedChanged reads it back through
  // CanBeInteracted and ignores the bool it is given.
  _canBeInteracted = value;
  OnCanBeInteractedChanged.Invoke(value);
}

void InteractiveObjectBase::SetIsInteracting(bool value) {
  // Only true can be refused. False has to pass, as a drag is also ended after the object was made
  // unavailable.
  if (value && !_canBeInteracted) return;
  _isInteracting = value;
  CustomIsInteractingChanged(value);
}

DESCRIBE(DraggableObjectBase, FIELDS(OnDragStart, OnDragStop), OPERATIONS(DragStopInterrupt))

void DraggableObjectBase::DragStart(const Ray& ray) {
  // DragStartCustom runs even if this is refused, so callers check CanBeInteracted first, as
  // OnDragPressed does.
  SetIsInteracting(true);
  DragStartCustom(ray);
}

// OnDragStop goes out before DragStopCustom, so its listeners run before the last move.
// DragStopInterrupt leaves that move out.
void DraggableObjectBase::DragStop(const Ray& ray) {
  SetIsInteracting(false);
  DragStopCustom(ray);
}

void DraggableObjectBase::CustomIsInteractingChanged(bool value) { (value ? OnDragStart : OnDragStop).Invoke(); }

// ------------------------------------------------------------------------------------------------- the player's finger

namespace {
Ray RayThrough(const Vector3& screenPosition) {
  return CameraManager::Instance->Camera->ScreenToRay(Vector2(screenPosition));
}
}  // namespace

DESCRIBE(DraggableObjectController, FIELDS(_inputManager, _draggableObjectsCastLayerMask))

void DraggableObjectController::OnFirstFrame() {
  _inputManager->OnDragPressed.AddListener({this, &Self::OnDragPressed});
  _inputManager->OnDragChangedNewPosition.AddListener({this, &Self::OnDragChangedNewPosition});
  _inputManager->OnDragReleasedPosition.AddListener({this, &Self::OnDragReleasedPosition});
  _inputManager->OnDragOver.AddListener({this, &Self::OnDragOver});
}

void DraggableObjectController::OnDragPressed(const Vector3& screenPosition) {
  const Ray ray = RayThrough(screenPosition);
  std::vector<Hit> hits = Physics::RaycastAll(ray, Infinity, _draggableObjectsCastLayerMask);
  // Nearest first, so the loop ends at the closest object that will do. Others don't block it:
  // with a wall at 2, a locked object at 3 and a free one at 5, the one at 5 is taken.
  std::sort(hits.begin(), hits.end(), [](const Hit& a, const Hit& b) { return a.Distance < b.Distance; });
  for (const Hit& hit : hits) {
    const Ref<DraggableObjectBase> object = OwnerOf<DraggableObjectBase>(hit);
    if (!object || !object->CanBeInteracted()) continue;
    _currentDraggableObject = object;
    break;
  }
  // A copy, because DragStart can empty _currentDraggableObject while it runs: a clickable object
  // makes itself unavailable there.
  const Ref<DraggableObjectBase> dragged = _currentDraggableObject;
  if (!dragged) return;
  // Added before DragStart, so that an object which becomes unavailable during its own start is
  // let go as well.
  dragged->OnCanBeInteractedChanged.AddListener({this, &DraggableObjectController::OnCanBeDraggedChanged});
  dragged->DragStart(ray);
}

void DraggableObjectController::OnDragChangedNewPosition(const Vector3& screenPosition) {
  if (_currentDraggableObject) _currentDraggableObject->DragUpdate(RayThrough(screenPosition));
}

void DraggableObjectController::OnDragReleasedPosition(const Vector3& screenPosition) {
  if (const auto dragged = TakeFromHand()) dragged->DragStop(RayThrough(screenPosition));
}

// A touch that was broken off leaves it where it is.
void DraggableObjectController::OnDragOver() {
  if (const auto dragged = TakeFromHand()) dragged->DragStopInterrupt();
}

// Empties the hand before the caller tells the object, so when a release and OnDragOver both
// arrive, the second finds nothing and the drag isn't stopped twice.
Ref<DraggableObjectBase> DraggableObjectController::TakeFromHand() {
  if (_currentDraggableObject)
    _currentDraggableObject->OnCanBeInteractedChanged.RemoveListener({this, &Self::OnCanBeDraggedChanged});
  return std::exchange(_currentDraggableObject, nullptr);
}

// Objects that were held before still tell it, too.
void DraggableObjectController::OnCanBeDraggedChanged(bool) {
  // Asks the held object itself, so a call caused by another one changes nothing while the held
  // one is available.
  if (!_currentDraggableObject || _currentDraggableObject->CanBeInteracted()) return;
  // The hand is emptied first, so a listener of OnDragStop that calls back into here returns at
  // the check above.
  std::exchange(_currentDraggableObject, nullptr)->DragStopInterrupt();
}

// ---------------------------------------------------------------------------------------------------------- in a plane

DESCRIBE(DraggableObjectPosition2AxisController,
         FIELDS(_rigidbody, _2axisType, _axis1PositionLimits, _axis2PositionLimits),
         OPERATIONS(SetPosition, OffsetPosition))

Vector3 DraggableObjectPosition2AxisController::GetPosition() const { return _rigidbody->GetPosition(); }

int DraggableObjectPosition2AxisController::GetFixedAxis() const {
  return _2axisType == DraggableObject2AxisType::XY ? 2 : _2axisType == DraggableObject2AxisType::XZ ? 1 : 0;
}

Vector3 DraggableObjectPosition2AxisController::RayToTargetXPos(const Ray& ray, float targetX) {
  return MeetAxisPlane(ray, 0, targetX);
}
Vector3 DraggableObjectPosition2AxisController::RayToTargetYPos(const Ray& ray, float targetY) {
  return MeetAxisPlane(ray, 1, targetY);
}
Vector3 DraggableObjectPosition2AxisController::RayToTargetZPos(const Ray& ray, float targetZ) {
  return MeetAxisPlane(ray, 2, targetZ);
}

Vector3 DraggableObjectPosition2AxisController::RayToAxisPlanePos(const Ray& ray) const {
  const int axis = GetFixedAxis();
  // A ray with no movement along the fixed axis never meets the plane, so the body's own position
  // is used. The plane stays at _initialPosition, wherever the body has got to since.
  return ray.Direction[axis] == 0 ? GetPosition() : MeetAxisPlane(ray, axis, _initialPosition[axis]);
}

Vector3 DraggableObjectPosition2AxisController::ClampPosition(Vector3 position) const {
  // The two limits go to the free axes in the order x, y, z: x and y for XY, x and z for XZ, y and
  // z for YZ. The fixed coordinate passes unchanged. With XZ and limits of -10 to 10, (14, 3, -12)
  // becomes (10, 3, -10).
  float& first = position[GetFixedAxis() == 0 ? 1 : 0];
  float& second = position[GetFixedAxis() == 2 ? 1 : 2];
  first = Clamp(first, _axis1PositionLimits.x, _axis1PositionLimits.y);
  second = Clamp(second, _axis2PositionLimits.x, _axis2PositionLimits.y);
  return position;
}

void DraggableObjectPosition2AxisController::SetPosition(const Vector3& position) {
  _rigidbody->MovePosition(ClampPosition(position));
}
void DraggableObjectPosition2AxisController::OffsetPosition(const Vector3& offset) {
  SetPosition(_rigidbody->GetNextPosition() + offset);
}

// Taken at each enabling, so a body moved while this was disabled gets a new plane.
void DraggableObjectPosition2AxisController::OnEnabled() { _initialPosition = GetPosition(); }
void DraggableObjectPosition2AxisController::OnReset() { FillOwn(*this, _rigidbody); }

DESCRIBE(DraggableObjectPosition2AxisView,
         FIELDS(_controller, _lineRenderer, _meshRenderer, _transform, _useLineRenderer, _width, _offset,
                _enabledOnlyInSlowdown, _tilingPerUnitFactor, _length),
         OPERATIONS(Setup, OnSlowdownStarted, OnSlowdownFinished))

void DraggableObjectPosition2AxisView::Setup() {
  if (!_controller || (_useLineRenderer && !_lineRenderer)) return;
  const int across = _controller->GetFixedAxis();
  const Vector2 first = _controller->GetAxis1PositionLimits(), second = _controller->GetAxis2PositionLimits();
  // Uses the same axis order as ClampPosition. For XZ, limits of -10 to 10 and an offset of 0.01,
  // the guide runs from (-10, 0.01, -10) to (10, 0.01, 10), and _length is about 28.3.
  const auto corner = [&](float a, float b) {
    return across == 2 ? Vector3(a, b, _offset) : across == 1 ? Vector3(a, _offset, b) : Vector3(_offset, a, b);
  };
  const Vector3 start = corner(first.x, second.x), end = corner(first.y, second.y);
  _length = Distance(start, end);
  if (_useLineRenderer) {
    // The corners are world positions, so the line must not follow its own transform.
    _lineRenderer->UsesWorldSpace = true;
    _lineRenderer->SetPoints({start, end});
  } else {
    _transform->SetPosition(start);
    _transform->LookAt(end);
    // LookAt has turned the z axis towards the end, so z takes the length. The scale is local: a
    // scaled parent would stretch the guide further.
    _transform->SetLocalScale({_width, 1, _length});
  }
}

void DraggableObjectPosition2AxisView::Show(bool isShown) {
  if (_lineRenderer) _lineRenderer->SetEnabled(isShown);
  if (_meshRenderer) _meshRenderer->SetEnabled(isShown);
}

void DraggableObjectPosition2AxisView::OnEnabled() {
  if (!_enabledOnlyInSlowdown) return;
  Show(false);
  const Ref<Material> material = _meshRenderer ? _meshRenderer->GetSharedMaterial() : nullptr;
  if (!material) return;
  // A copy, so that the tiling doesn't change other objects that use this material.
  _materialInstance = material->Copy();
  // Uses the _length of the last Setup; a later Setup doesn't renew the tiling. A length of 28
  // with a factor of 4 gives 112 repeats.
  _materialInstance->SetTextureScale({_length * _tilingPerUnitFactor, 1});
  _meshRenderer->SetSharedMaterial(_materialInstance);
}

void DraggableObjectPosition2AxisView::OnReset() {
  if (!_lineRenderer) _lineRenderer = FindInChildren<LineRenderer>();
  if (!_meshRenderer) _meshRenderer = FindInChildren<MeshRenderer>();
  if (!_controller) _controller = FindInParents<DraggableObjectPosition2AxisController>();
  if (!_transform) _transform = &GetTransform();
  // Last, because it returns early without the controller found above.
  Setup();
}

DESCRIBE(ClickableInteractiveObjectController, FIELDS(OnInteracted))

void ClickableInteractiveObjectController::DragStartCustom(const Ray& ray) {
  Super::DragStartCustom(ray);
  // Comes before OnInteracted, so a listener can make the button available again at once. If the
  // controller holds it, this also ends the drag.
  SetCanBeInteracted(false);
  OnInteracted.Invoke();
}

// ----------------------------------------------------------------------------------------------- by the finger's moves

DESCRIBE(DragObjectController,
         FIELDS(InputDraggable, InitialPositionTransform, MinLimit, MaxLimit, DragSpeed, InputXAxisOffset,
                InputYAxisOffset, RigidbodyToMove, CanMove),
         OPERATIONS(MoveRigidbody))

void DragObjectController::OnCreated() {
  InputDraggable->OnDragChangedDeltaFromLastMove.AddListener({this, &Self::OnDragged});
}

void DragObjectController::OnDragged(const Vector3& pixels) {
  if (!CanMove) return;
  // Both axes are divided by the width, so a finger moves the body equally fast up and sideways.
  // With a width of 1000 and a speed of 2, 100 pixels give 0.2.
  const Vector3 way = pixels * (DragSpeed / Screen::Width);
  MoveRigidbody(InputXAxisOffset * way.x + InputYAxisOffset * way.y);
}

void DragObjectController::MoveRigidbody(const Vector3& moveDelta) {
  const Vector3 center = InitialPositionTransform->GetPosition();
  const Vector3 old = RigidbodyToMove->GetNextPosition();
  // The box follows the transform, as its position is read at each move. From 0.9, a move of 0.3
  // with a limit of 1 ends at 1, and OnPositionChanged reports 0.1.
  const Vector3 target = Min(Max(old + moveDelta, center + MinLimit), center + MaxLimit);
  RigidbodyToMove->MovePosition(target);
  OnPositionChanged.Invoke(target - old);
}

void DragObjectController::OnDrawLines() {
  if (InitialPositionTransform)
    Lines::Box(InitialPositionTransform->GetPosition() + (MinLimit + MaxLimit) / 2, MaxLimit - MinLimit);
}
