#include "Tests/Games/Player.h"

#include "Games/Duvevuveza/BallooningMainController.h"
#include "ZidFramework/Core/Finding.h"

using namespace engine;

namespace {

// Holds its breath, and lets go only for a mine that is near or a hoop that it is too large for.
struct Balloonist : Player {
  Balloonist() { PortraitShare = 0.36f; }

  void Win() override {
    const auto& balloon = *FindInScenes<BallooningPlayerController>();
    for (;; Frame()) {
      const float z = balloon.Rigidbody->GetPosition().z;
      const auto isAhead = [&](const auto& thing, float reach) {
        const float way = thing->GetTransform().GetPosition().z - z;
        return way > 0 && way < reach;
      };
      const bool isBlocked = std::ranges::any_of(FindAllInScenes<BallooningObstacle>(), [&](const auto& piece) {
        return piece->IsDeadly && isAhead(piece, 8) && piece->Rigidbody->GetVelocity().y < 1;
      });
      const bool isTooLarge =
          balloon.GetCurrentBulletCount() > 1 &&
          std::ranges::any_of(FindObjectsWithTag("Hoop"), [&](const auto& hoop) { return isAhead(hoop, 12); });
      if (isBlocked || isTooLarge) {
        Up();
      } else {
        Down();
      }
    }
  }
};

}  // namespace

PLAYER(Duvevuveza, Balloonist)
