/*
 * Shoots again and again: waits until the launcher can be dragged, pulls back a little, corrects
 * the pull by how far the landing marker misses the goal, and lets go.
 */
#include "Tests/Games/Player.h"

#include "Games/VazarovedUdavuv/VazarovedUdavuvMainController.h"

using namespace engine;

namespace {

// Draws the band until the landing marker lies on the bonus, and lets go.
struct Slinger : Player {
  Slinger() {
    PortraitLevel = 1;  // before the first banner
    PortraitShare = 0.5f;
  }

  void Win() override {
    const auto& view = *FindInScenes<VazarovedUdavuvLauncherViewController>();
    for (;; Wait(0.2f)) {
      WaitUntil([&] { return view.Launcher->IsDraggable; });
      const Vector2 seat = OnScreen(view.Launcher->SlingshotGrabPoint->GetPosition());
      Down(seat);
      Frame();
      MoveTo(seat - Vector2(0, 0.06f), 0.2f);
      for (int i = 0; i < 35; ++i, Frame()) {
        const auto bonus = FindInScenes<VazarovedUdavuvSpawnModifier>();
        // Until there is a bonus, it aims straight ahead at depth 8.
        const Vector3 goal = bonus ? bonus->GetTransform().GetPosition() : Vector3(0, 0, 8);
        const Vector3 miss = goal - view.TargetRender->GetTransform().GetPosition();
        // The finger moves against the miss, as on a real sling: a marker 2 too far left slides it
        // 0.01 to the left.
        Slide({-miss.x * 0.005f, -miss.z * 0.001f});
      }
      Up();
    }
  }
};

}  // namespace

PLAYER(VazarovedUdavuv, Slinger)
