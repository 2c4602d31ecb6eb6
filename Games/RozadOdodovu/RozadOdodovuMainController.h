#pragma once

#include "Games/RozadOdodovu/RozadOdodovuWorkers.h"
#include "ZidFramework/Core/InputManagers.h"

// A shift in a store: the player carries tiring workers to spills, empty shelves and counters while customers come and
// queue. Getting through all the work wins; three missed tasks, or three customers who walk out, lose.
//
// It is set up before the controllers of tasks, customers and workers.
class RozadOdodovuMainController : public GameplayBehaviourBase {
 public:
  void Setup() override;
  void Stop() override { LetGo(false); }
  void Unsetup(bool isQuittingGameplay) override { _currentPickedUpWorker = nullptr; }

  void OnCreated() override;

 private:
  void OnDragPressed(const engine::Vector3& screenPosition);
  void OnDragMoved(const engine::Vector3& screenPosition);
  void OnDragOver() { LetGo(true); }
  void LetGo(bool canSearchForNewTask);
  void OnWorkerDropped();

  engine::Ref<GameplayBehaviourInputManagerDraggable> _inputController;
  engine::LayerMask _workerPickUpLayerMask = engine::LayerMask::All();
  engine::LayerMask _validDragAreaLayerMask = engine::LayerMask::All();
  float _sphereCastRadius = 0.25f;     // metres that a press may miss by
  float _defaultCameraOrthoSize = 20;  // for levels without camera data

  engine::Ref<RozadOdodovuWorkerController> _currentPickedUpWorker;
  engine::Ref<engine::SceneObject> _levelInstance;
  COMPONENT(RozadOdodovuMainController, GameplayBehaviourBase)
};
