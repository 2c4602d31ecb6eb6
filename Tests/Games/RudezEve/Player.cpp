/*
 * Poses the model by dragging. Win waits for the handles' canvas, drags each active handle to its
 * marker, and waits for the canvas to go.
 */
#include "Tests/Games/Player.h"

#include "Games/RudezEve/RudezEveIKController.h"

using namespace engine;

namespace {

// Drags each handle that appears into its ring.
struct Stylist : Player {
  Stylist() {
    LevelToLose = 0;
    IsWonByWaiting = true;
    PortraitLevel = 4;
    PortraitShare = 0.5f;
  }

  void Win() override {
    const auto& model = *FindInScenes<RudezEve::RudezEveIKController>();
    for (;;) {
      WaitUntil([&] { return model.IK_Canvas->IsEnabled(); });
      Wait(0.7f);
      for (const BodyPartIK part : kPosedParts) {
        const SceneObject& handle = model.GetHandle(part).GetObject();
        if (!handle.IsActive()) continue;
        Drag(OnScreen(handle), OnScreen(model.GetMarker(part).GetObject()), 0.5f);
        Wait(0.2f);
      }
      // Without this wait the next round would begin on the same pose.
      WaitUntil([&] { return !model.IK_Canvas->IsEnabled(); });
    }
  }
};

}  // namespace

PLAYER(RudezEve, Stylist)
