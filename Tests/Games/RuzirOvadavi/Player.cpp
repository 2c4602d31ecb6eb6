#include "Tests/Games/Player.h"

#include "Games/RuzirOvadavi/RuzirOvadaviMainController.h"

using namespace engine;

namespace {

// Taps when the leading dummy is about to leave a trap, so that those behind it are in it too.
struct Trapper : Player {
  Trapper() {
    PortraitLevel = 3;
    PortraitShare = 0.555f;
  }

  static bool IsTime(const Ref<RuzirOvadaviTrap>& trap, const Transform& leader) {
    if (!trap || !trap->CanBeTriggered) return false;
    const float past = trap->GetTransform().ToLocalPoint(leader.GetPosition()).z;
    if (const auto laser = Cast<RuzirOvadaviLaser>(trap))
      return past > -0.5f && laser->RendererLeft->GetSharedMaterial(1) == laser->ActiveMaterial;
    return past > (Cast<RuzirOvadaviWreakingBall>(trap) ? -0.4f : 1.1f);
  }

  void Win() override {
    for (const auto game = FindInScenes<RuzirOvadaviMainController>();; Frame()) {
      const auto zone = game->GetCurrentZone();
      const auto leader = game->CameraController->FollowTransform;
      if (Time::Scale == 0 || (zone && leader && IsTime(zone->GetTraps().front(), *leader))) Tap();
    }
  }

  void Lose() override {  // by no more than the tap that the tutorial asks for
    WaitUntil([] { return Time::Scale == 0; });
    Tap();
  }
};

}  // namespace

PLAYER(RuzirOvadavi, Trapper)
