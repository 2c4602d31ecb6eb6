/*
 * Runs the shift by dragging workers across the screen. Win goes over the tasks again and again,
 * skips those that are inactive or have a worker, and brings the nearest free worker to each of
 * the others.
 */
#include "Tests/Games/Player.h"

#include "Games/RozadOdodovu/RozadOdodovuWorkers.h"
#include "ZidFramework/Core/Finding.h"

using namespace engine;

namespace {

// Carries the nearest worker with nothing to do to whatever calls for one.
struct ShiftManager : Player {
  using Worker = RozadOdodovuWorkerController;

  ShiftManager() {
    MeantErrors = {"Worker reached task, but no task found"};  // the new shift has walked in
    PortraitLevel = 3;
    PortraitShare = 0.4f;
  }

  // A worker at a permanent task still counts as free while no customer is there.
  static bool IsFree(const Worker& worker) {
    const auto& task = worker.GetCurrentTask();
    return worker.CanBePickedUp() && (!task || (task->IsPermanentTask() && !task->HasCustomers()));
  }

  void Win() override {
    for (;; Wait(0.3f))
      for (const auto& task : FindAllInScenes<RozadOdodovuTaskController>()) {
        if (!task->IsActive() || task->HasWorker()) continue;
        const Vector3 spot = task->GetWorkTransform().GetPosition();
        const auto worker = LeastOf(FindAllInScenes<Worker>(), [&](Worker& one) {
          // Infinite distance keeps busy workers from being chosen ahead of a free one.
          return IsFree(one) ? Distance(one.GetMyTransform().GetPosition(), spot) : Infinity;
        });
        if (!worker) continue;
        Drag(OnScreen(worker->GetMyTransform().GetPosition() + Vector3::Up), OnScreen(spot), 0.5f);
        Wait(0.3f);
      }
  }
};

}  // namespace

PLAYER(RozadOdodovu, ShiftManager)
