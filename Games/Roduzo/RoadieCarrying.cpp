/*
 * Turns finger positions into points of the world and looks after the copy of the level's template
 * that the carried things come from. The logic controller listens to the drag input and passes
 * press, move and release on to the draggable controller, whose derived classes decide what is
 * carried. SpawnObjects keeps the root of the copy, and both Stop and Unsetup take it away again.
 */
#include "Games/Roduzo/RoadieCarrying.h"

#include "Engine/Rendering/Camera.h"
#include "ZidFramework/Core/CameraManager.h"
#include "ZidFramework/Core/ThisLevel.h"

using namespace engine;

DESCRIBE(RoadieMainDraggableController, FIELDS(_logicController, _dragObjectsLayerMask))

Ray RoadieMainDraggableController::GetRay(const Vector3& pos) {
  return CameraManager::Instance->Camera->ScreenToRay(Vector2(pos));
}

Vector3 RoadieMainDraggableController::ScreenPosToTargetYPos(const Vector3& pos, float targetY) {
  const Ray ray = GetRay(pos);
  // The ray meets the height at (targetY - origin) / direction: from y 10, going down by 0.5 per
  // unit, height 1 is reached at 18. A level ray has no single such point, so 0 gives its origin
  // instead of a division by zero.
  return ray.At(ray.Direction.y == 0 ? 0 : (targetY - ray.Origin.y) / ray.Direction.y);
}

Vector3 RoadieMainDraggableController::ScreenPosToTargetZPos(const Vector3& pos, float targetZ) {
  const Ray ray = GetRay(pos);
  return ray.At(ray.Direction.z == 0 ? 0 : (targetZ - ray.Origin.z) / ray.Direction.z);
}

SceneObject& RoadieMainDraggableController::SpawnObjects(const Ref<SceneObject>& original, const Ref<Transform>& root) {
  // The empty object takes the place of a missing template, so callers get a valid root and simply
  // find no pieces under it.
  _levelInstanceObjectsRoot =
      original ? Copy(original, root->GetPosition(), root->GetRotation(), root) : NewObject("Nothing", root);
  return *_levelInstanceObjectsRoot;
}

void RoadieMainDraggableController::ReportEmpty() const {
  LogError("Level ", ThisLevel::GetIndex() + 1, " has nothing to carry in ", _logicController->GetObject().Name);
}

void RoadieMainDraggableController::RemoveObjects() {
  StopAllRoutines();
  if (!_levelInstanceObjectsRoot) return;
  _levelInstanceObjectsRoot->SetActive(false);  // the next ones may come in this frame
  Destroy(_levelInstanceObjectsRoot);
}

void RoadieMainDraggableController::Stop() {
  Super::Stop();
  RemoveObjects();
}

void RoadieMainDraggableController::Unsetup(bool isQuittingGameplay) {
  Super::Unsetup(isQuittingGameplay);
  RemoveObjects();
}

DESCRIBE(RoadieCarryingLogicController, FIELDS(_inputDraggable, _mainDraggableController))

void RoadieCarryingLogicController::OnFirstFrame() {
  Super::OnFirstFrame();
  if (!IsUpdatingInGameplay()) _envRoot->SetActive(false);
  const auto handOn = [this](SafeEvent<Vector3>& event, void (RoadieMainDraggableController::*call)(const Vector3&)) {
    // TakesInput is asked at each event, not when subscribing, and the member pointer still
    // reaches the derived class's override.
    event.AddListener({this, [this, call](const Vector3& pos) {
                         if (TakesInput()) (_mainDraggableController.Get()->*call)(pos);
                       }});
  };
  handOn(_inputDraggable->OnDragPressed, &RoadieMainDraggableController::Press);
  handOn(_inputDraggable->OnDragChangedNewPosition, &RoadieMainDraggableController::UpdateDragPos);
  // This listener gets no position, so the last dragged one is fetched from the input.
  _inputDraggable->OnDragOver.AddListener({this, [this] {
                                             if (TakesInput())
                                               _mainDraggableController->Release(
                                                   _inputDraggable->GetCurrentDraggedPosition());
                                           }});
}

DESCRIBE(RoadieUnloadingLogicController)
DESCRIBE(RoadieSettingUpLogicController)
