#include "Tests/Games/Player.h"

#include "Games/ZoraVidUvi/ZoraVidUviMainController.h"

using namespace engine;

namespace {

// Aims a little short of the bonus pad, on whichever half that lies, and fires as soon as the cannon is loaded.
struct Gunner : Player {
  Gunner() {
    PortraitLevel = 2;
    PortraitShare = 0.467f;
  }

  void Win() override {
    const auto& cannon = *FindInScenes<ZoraVidUviMainController>()->PlayerDiceCannon;
    for (;; Wait(0.1f)) {
      WaitUntil([&] { return cannon.CooldownRemaining < 0.5f; });
      Down({0.5f, 0.35f});
      Frame();
      for (int i = 0; i < 40; ++i, Frame()) {
        const auto pad = FindInScenes<ZoraVidUviDiceModifier>();
        Vector3 goal = pad ? pad->GetTransform().GetPosition() : Vector3(-4, 0, 0);
        goal -= (goal - cannon.GetTransform().GetPosition()).Normalized() * 1.2f;
        const Vector3 miss = goal - cannon.AimPointRenderer->GetPosition();
        Slide({-miss.z * 0.008f, miss.x * 0.005f});
      }
      Up();
    }
  }
};

}  // namespace

PLAYER(ZoraVidUvi, Gunner)
