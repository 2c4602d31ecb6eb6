/*
 * Taps the level's traps one after another, in the order of `TrapList`, each when `IsTime` finds
 * the dummy near enough. A trap whose moment doesn't come holds up all those after it.
 */
#include "Tests/Games/Player.h"

#include "Engine/Physics/Collider.h"
#include "Games/RurazErevoZade/RurazErevoZade_Core.h"

using namespace engine;

namespace {

// Springs each trap when the dummy is as far from it as that kind needs.
struct Prankster : Player {
  Prankster() {
    PortraitLevel = 3;
    PortraitShare = 0.45f;
  }

  static bool IsTime(char kind, float ahead) {
    const RurazErevoZade_Dummy& dummy = *RurazErevoZade_Core::Instance->Player;
    if (!dummy.IsEnabled()) return false;
    if (kind == 'E') return dummy.IsInTrap;
    if (kind == 'C') return ahead < 1.6f;
    // The dummy must also be running: an 'X' at z = 10 is sprung once he is past 7.1 and faster
    // than 1.5.
    return ahead < (kind == 'X' ? 2.9f : 3.2f) && dummy.Speed > 1.5f;
  }

  void Win() override {
    Wait(0.6f);
    for (const auto& trap : FindInScenes<RurazErevoZade_LvlData>()->TrapList) {
      const Collider& collider = *trap->Find<Collider>();
      WaitUntil([&] {
        const float dummy = RurazErevoZade_Core::Instance->Player->GetTransform().GetPosition().z;
        return IsTime(trap->GetKind(collider), trap->GetTransform().GetPosition().z - dummy);
      });
      Tap(OnScreen(collider.GetBounds().Center));
    }
    WaitUntil([] { return false; });
  }
};

}  // namespace

PLAYER(RurazErevoZade, Prankster)
