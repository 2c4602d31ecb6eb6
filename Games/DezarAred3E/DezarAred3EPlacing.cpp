/*
 * Lets a press pick up a handle, moves its pivot over an upright plane while the pointer is held,
 * and on release either fixes it to the carved piece or sends it back to its slot.
 * CurrentPlacingObject carries the handle in hand from one frame to the next. Setup must run
 * first, since CustomUpdate does nothing until CanPlace is set. Unsetup takes the handles off the
 * piece again, so that the same list can serve another round.
 */
#include "Games/DezarAred3E/DezarAred3EPlacing.h"

#include "ZidFramework/Core/Flat.h"
#include "ZidFramework/Core/PrimaryPointer.h"
#include "ZidFramework/Core/Utilities.h"

using namespace engine;

DESCRIBE(DezarAred3EPlacingObject,
         FIELDS(SlotTransform, PivotTransform, Collider, Renderer, OnPickedUp, OnAttached, OnReturned))
DESCRIBE(DezarAred3EPlacingManager,
         FIELDS(CarveController, PaintingController, PlacingObjectsRootObject, PlacingObjectsList,
                PlacingObjectsLayerMask, DefaultPlacingObjectsRotation, PlacingRadius, YAngleLimit,
                AcceptableYRangePosition, PlacingZ, PlacingTargetMask, CanPlace))
DESCRIBE(DezarAred3EPlacingStateController)
DESCRIBE(DezarAred3EPlacingStateView)

namespace {

// Level direction from a point to the upright axis: (3, 4, -4) gives (-0.6, 0, 0.8). A point on
// the axis itself would have no direction.
Vector3 TowardsAxis(const Vector3& from) { return Flat(-from).Normalized(); }

}  // namespace

void DezarAred3EPlacingObject::OnReset() {
  // Fills in references that are still empty, so links already made are kept.
  if (!SlotTransform) SlotTransform = &GetTransform();
  if (!PivotTransform && GetTransform().GetChildCount() > 0) PivotTransform = GetTransform().GetChild(0);
}

void DezarAred3EPlacingManager::Setup() {
  Super::Setup();
  CanPlace = true;
  PlacingObjectsRootObject->SetActive(true);
  SetupObjectColors();
}

void DezarAred3EPlacingManager::SetupObjectColors() {
  const auto& colors = PaintingController->PaintingColorList;
  // An empty list offers no index to draw, so the handles keep the material they have.
  if (colors.empty()) return LogError("There are no colours for the handles");
  // One bag serves the whole loop, so a draw can take the earlier ones into account.
  ShuffleBag bag;
  for (const auto& handle : PlacingObjectsList) {
    const DezarAred3EPaintColorData& color = colors[bag.Draw(static_cast<int>(colors.size()))];
    handle->SetMaterial(CarveController->UseGlassVisual ? color.HandleMaterialGlass : color.HandleMaterialMetal);
  }
}

void DezarAred3EPlacingManager::CustomUpdate() {
  if (!CanPlace) return;
  if (PrimaryPointer::IsPressed()) {
    // The result is stored even when nothing was hit, so a press beside the handles ends at the
    // null check below.
    CurrentPlacingObject = PrimaryPointer::Pick<DezarAred3EPlacingObject>(PlacingObjectsLayerMask);
    if (CurrentPlacingObject) CurrentPlacingObject->OnPickedUp.Invoke();
  }
  if (!CurrentPlacingObject) return;
  if (PrimaryPointer::IsHeld()) {
    Drag(*CurrentPlacingObject->PivotTransform);
  } else {
    Drop();
  }
}

void DezarAred3EPlacingManager::Drop() {
  // Empties the field before any event goes out, so listeners find no handle in hand and the next
  // frame doesn't drop it again.
  DezarAred3EPlacingObject& handle = *std::exchange(CurrentPlacingObject, nullptr);
  if (Attach(handle)) return handle.OnAttached.Invoke();
  PutBack(handle);
  handle.OnReturned.Invoke();
}

void DezarAred3EPlacingManager::Drag(Transform& pivot) const {
  // If the pointer misses the plane, the handle stays where it was last.
  if (const auto point = PrimaryPointer::GetPointOn(Plane(Vector3::Forward, {0, 0, PlacingZ})))
    pivot.SetPositionAndRotation(*point, Quaternion::LookRotation(TowardsAxis(*point)));
}

bool DezarAred3EPlacingManager::Attach(DezarAred3EPlacingObject& handle) const {
  const Vector3 from = handle.PivotTransform->GetPosition();
  // Both limits are included: by default 2 and 6 are accepted, while 6.1 sends the handle back.
  if (from.y < AcceptableYRangePosition.x || from.y > AcceptableYRangePosition.y) return false;
  // The ray runs level, so the handle lands on the surface at the height where it was let go.
  const Hit hit = Physics::Raycast({from, TowardsAxis(from)}, Infinity, PlacingTargetMask);
  if (!hit) {
    LogError("No hit on current placing object");
    return false;
  }
  handle.PivotTransform->SetPosition(hit.Point);
  // The pivot alone joins the piece and moves with it; the slot stays behind as the way back for
  // ResetPlacingObjects.
  handle.PivotTransform->SetParent(&CarveController->MeshController->GetTransform());
  handle.SetColliderEnabled(false);
  return true;
}

void DezarAred3EPlacingManager::PutBack(DezarAred3EPlacingObject& handle) const {
  handle.PivotTransform->SetPositionAndRotation(handle.SlotTransform->GetPosition(),
                                                Quaternion::Euler(DefaultPlacingObjectsRotation));
}

void DezarAred3EPlacingManager::ResetPlacingObjects() {
  for (const auto& handle : PlacingObjectsList) {
    // The pivot leaves the piece before it gets its resting pose, or later movement of the piece
    // would carry it along.
    handle->PivotTransform->SetParent(handle->SlotTransform);
    PutBack(*handle);
    handle->SetColliderEnabled(true);
  }
}

void DezarAred3EPlacingManager::Stop() {
  Super::Stop();
  // Forgets a handle still in hand without raising its events; in Unsetup, ResetPlacingObjects
  // then puts it back.
  CurrentPlacingObject = nullptr;
  CanPlace = false;
  PlacingObjectsRootObject->SetActive(false);
}

void DezarAred3EPlacingManager::Unsetup(bool isQuittingGameplay) {
  Stop();
  ResetPlacingObjects();
}
