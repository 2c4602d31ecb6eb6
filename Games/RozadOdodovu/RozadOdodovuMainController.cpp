/*
 * Spawns the level and lets the player drag workers through it. A press picks a worker up, moves
 * carry it along the ground hit by the pointer's ray, and release drops it. At most one worker is
 * held, and the drop event, not the release itself, clears that hold.
 */
#include "Games/RozadOdodovu/RozadOdodovuMainController.h"

#include "Engine/Rendering/Camera.h"
#include "ZidFramework/Core/CameraManager.h"
#include "ZidFramework/Core/Finding.h"
#include "ZidFramework/Core/ThisLevel.h"

using namespace engine;

DESCRIBE(RozadOdodovuMainController, FIELDS(_inputController, _workerPickUpLayerMask, _validDragAreaLayerMask,
                                            _sphereCastRadius, _defaultCameraOrthoSize))

void RozadOdodovuMainController::OnCreated() {
  // Connected once on creation rather than for each level, so the handlers must cope with input
  // while no worker is held.
  _inputController->OnDragPressed.AddListener({this, &Self::OnDragPressed});
  _inputController->OnDragChangedNewPosition.AddListener({this, &Self::OnDragMoved});
  _inputController->OnDragOver.AddListener({this, &Self::OnDragOver});
}

void RozadOdodovuMainController::Setup() {
  _levelInstance = ThisLevel::SpawnTemplate();
  // Without a level the camera keeps its size.
  if (!_levelInstance) return;
  const auto view = _levelInstance->FindInChildren<RozadOdodovuLevelCameraData>();
  CameraManager::Instance->Camera->OrthographicSize = view ? view->CameraOrthoSize : _defaultCameraOrthoSize;
}

void RozadOdodovuMainController::OnDragPressed(const Vector3& screenPosition) {
  const Ray ray = CameraManager::Instance->Camera->ScreenToRay(Vector2(screenPosition));
  // The sphere gives a press some tolerance, so a near miss still finds a worker.
  const auto worker = OwnerOf<RozadOdodovuWorkerController>(
      Physics::SphereCast(ray, _sphereCastRadius, Infinity, _workerPickUpLayerMask, Triggers::Include));
  if (!worker || !worker->CanBePickedUp()) return;
  // Worker and listener are in place before PickUp, so even a drop raised during that call is
  // noticed.
  _currentPickedUpWorker = worker;
  worker->OnDrop.AddListener({this, &Self::OnWorkerDropped});
  worker->PickUp();
}

void RozadOdodovuMainController::OnDragMoved(const Vector3& screenPosition) {
  if (!_currentPickedUpWorker) return;
  const Ray ray = CameraManager::Instance->Camera->ScreenToRay(Vector2(screenPosition));
  // Where the ray misses the drag area, the worker stays at its last position.
  if (const Hit hit = Physics::Raycast(ray, Infinity, _validDragAreaLayerMask, Triggers::Include))
    _currentPickedUpWorker->MovePickUp(hit.Point);
}

void RozadOdodovuMainController::LetGo(bool canSearchForNewTask) {
  // The hold isn't cleared here: Drop is expected to raise OnDrop, which OnWorkerDropped answers.
  if (_currentPickedUpWorker) _currentPickedUpWorker->Drop(canSearchForNewTask);
}

void RozadOdodovuMainController::OnWorkerDropped() {
  if (const auto worker = std::exchange(_currentPickedUpWorker, nullptr))
    worker->OnDrop.RemoveListener({this, &Self::OnWorkerDropped});
}
