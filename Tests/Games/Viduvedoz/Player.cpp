#include "Tests/Games/Player.h"

#include "Games/Viduvedoz/VignettesMainController.h"

using namespace engine;

namespace {

// Pulls the side with the star round to the front, a short stroke at a time.
struct Turner : Player {
  Turner() {
    LevelToLose = 0;
    PortraitLevel = 3;
    PortraitShare = 0.995f;
  }

  void Win() override {
    for (;; Wait(0.5f)) {
      const Ref<VignettesItem> item = FindInScenes<VignettesMainController>()->GetCurrentItem();
      if (!item->IsEnabled() || item->TargetOrientationMatched) continue;
      const Vector2 side(item->GetTransform().GetChild(1)->GetForward());
      const Vector2 way = side.Length() > 0.01f ? -side.Normalized() : Vector2(1, 0);
      const float stroke = std::min(item->GetAngleToSolution(), 50.f) / 300;
      Drag({0.5f, 0.45f}, {0.5f + way.x * stroke * 0.8f, 0.45f + way.y * stroke * 0.4f}, 0.35f);
    }
  }
};

}  // namespace

PLAYER(Viduvedoz, Turner)
