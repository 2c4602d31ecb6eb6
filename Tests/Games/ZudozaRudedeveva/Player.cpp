/*
 * Plays by swiping: waits until the walker stands still, takes the next object from his slowdown
 * component and drags across it, over and over. The loop has no end of its own.
 */
#include "Tests/Games/Player.h"

#include "Games/ZudozaRudedeveva/ZudozaRudedevevaPlayer.h"
#include "Games/ZudozaRudedeveva/ZudozaRudedevevaTree.h"

using namespace engine;

namespace {

// Swipes across whatever has stopped him, from either side in turn; at the tree, between its marks.
struct Woodcutter : Player {
  Woodcutter() {
    LevelToLose = 0;
    Buttons.push_back("Continue");
    MeantErrors = {"Too small start-end distance to swipe"};
    PortraitShare = 0.92f;
  }

  void Win() override {
    const auto walker = FindInScenes<ZudozaRudedevevaPlayerController>();
    const auto pacer = walker->Find<ZudozaRudedevevaPlayerSlowdownController>();
    for (float side = 1;; side = -side) {
      WaitUntil([&] { return walker->GetVelocityFactor() == 0; });
      Wait(0.2f);
      const Ref<Transform> target = pacer->GetNextObjectTransform();
      if (!target) continue;
      const auto zone = target->FindInChildren<ZudozaRudedevevaCutZoneController>();
      const float height = zone ? (zone->GetTopLimit() + zone->GetBottomLimit()) / 2
                                : target->FindInChildren<MeshRenderer>()->GetBounds().Center.y;
      // Only the sideways half changes sign, so a swipe spans 0.6 of the screen's width in one
      // direction or the other and falls by 0.12 of its height both times.
      const Vector2 middle = OnScreen(target->GetPosition() + Vector3::Up * height), half(0.3f * side, -0.06f);
      Drag(middle - half, middle + half, 0.12f);
      Wait(0.55f);
    }
  }
};

}  // namespace

PLAYER(ZudozaRudedeveva, Woodcutter)
