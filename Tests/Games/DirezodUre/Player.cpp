#include "Tests/Games/Player.h"

#include "Games/DirezodUre/DirezodUreMainController.h"

using namespace engine;

namespace {

// Keeps to the middle of each platform, and makes for the next one shortly before the jump.
struct DirezodUrePlayer : Player {
  DirezodUrePlayer() { PortraitShare = 0.09f; }

  void Win() override {
    const Transform& runner = FindInScenes<DirezodUreMainController>()->PlayerInstance->GetTransform();
    Down();
    for (Frame();; Frame()) {
      const Vector3 here = runner.GetPosition();
      Vector3 next(here.x, 0, Infinity);
      for (const auto& platform : FindAllInScenes<DirezodUrePlatform>())
        if (const Vector3 at = platform->GetTransform().GetPosition(); at.z + 3.5f > here.z && at.z < next.z) next = at;
      Down(kThumb + Vector2(Clamp((next.x - here.x) * 0.1f, -0.15f, 0.15f), 0));
    }
  }
};

}  // namespace

PLAYER(DirezodUre, DirezodUrePlayer)
