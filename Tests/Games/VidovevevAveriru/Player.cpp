/*
 * Fights by dragging fists through obstacles. Each frame finds the nearest obstacle ahead that is
 * not yet hit, takes hold of a fist on its side if need be, and sweeps it across the obstacle. The
 * held fist is kept between rounds, and Win has no exit of its own.
 */
#include "Tests/Games/Player.h"

#include "Games/VidovevevAveriru/VidovevevAveriruArms.h"
#include "Games/VidovevevAveriru/VidovevevAveriruObstacles.h"
#include "ZidFramework/Core/Finding.h"

using namespace engine;

namespace {

// Takes the fist on the side of the nearest obstacle, and swipes through it.
struct Bouncer : Player {
  Bouncer() {
    PortraitLevel = 3;
    PortraitShare = 0.3f;
  }

  void Win() override {
    const Transform& guard = FindInScenes<VidovevevAveriruPlayerCharacterController>()->GetTransform();
    const auto fists = FindAllInScenes<VidovevevAveriruArmController>();
    const auto ahead = [&](VidovevevAveriruAbstractObstacle& obstacle) {
      const float way = obstacle.GetTransform().GetPosition().z - guard.GetPosition().z;
      // Infinity rules out obstacles already hit and those less than 0.5 ahead.
      return obstacle.IsHit || way < 0.5f ? Infinity : way;
    };
    for (Ref<VidovevevAveriruArmController> held;; Frame()) {
      const auto target = LeastOf(FindAllInScenes<VidovevevAveriruAbstractObstacle>(), ahead, 6.5f);
      if (!target) continue;
      const float x = target->GetTransform().GetPosition().x;
      // Near the middle, up to 2 to either side, the fist in hand will do even if it is the other
      // one, which saves letting go and pressing again.
      if (const auto fist = fists[x < 0 ? 0 : 1]; !held || (held != fist && std::abs(x) > 2)) {
        Up();
        Wait(0.1f);
        held = fist;
        Down(OnScreen(fist->GetTransform().GetPosition()));
        Frame();
      }
      for (const float side : {-1.4f, 1.4f}) {
        // The first stroke may already have hit or removed the target, so it is checked again
        // before its position is read.
        if (!target || target->IsHit) break;
        const Vector3 place = target->GetTransform().GetPosition();
        MoveTo(OnScreen({place.x + side, held->GetTransform().GetPosition().y, place.z - 0.3f}), 0.13f);
      }
    }
  }
};

}  // namespace

PLAYER(VidovevevAveriru, Bouncer)
