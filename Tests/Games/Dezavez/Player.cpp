/*
 * Fights the cannon duel turn by turn: while the reticle is shown, it pushes the aim for 100
 * frames and then lifts the finger to fire. Winning steers towards a mark on the ship, while
 * losing pushes aside and gives up when asked.
 */
#include "Tests/Games/Player.h"

#include "Games/Dezavez/PiratesCannonMinigameController.h"

using namespace engine;

namespace {

// Shoots at a sail first, and then at the planks that are left.
struct DezavezPlayer : Player {
  DezavezPlayer() { PortraitShare = 0.315f; }

  static PiratesCannonMinigameController& Duel() { return *FindInScenes<PiratesCannonMinigameController>(); }
  static bool IsHisTurn() { return Duel().AimReticleCanvas->IsEnabled(); }

  static Vector3 FindMark() {
    const PiratesEnemyShip& ship = *FindInScenes<PiratesEnemyShip>();
    const Collider& sail = *ship.Sails[0].AttachedCollider;
    // At full health the mark is a plank. Once the ship is damaged, the sail comes first for as
    // long as its collider is on.
    if (ship.Health < ship.MaxHealth && sail.IsEnabled()) return sail.GetTransform().ToWorldPoint({0, 5.5f, 0});
    for (const Ref<Transform>& piece : ship.Pieces)
      if (piece && piece->GetParent()) return piece->GetPosition();
    return ship.GetTransform().GetPosition() + Vector3::Up;
  }

  void Win() override {
    for (;; Frame()) {
      if (!IsHisTurn()) continue;
      Wait(0.5f);
      for (int frame = 0; frame < 100; ++frame, Frame()) {
        const Vector2 off = OnScreen(FindMark()) - Vector2(0.5f, 0.5f);
        // Full push begins at 0.1 of the screen from the centre, and 0.05 gives half. The
        // alternating 0.02 keeps the push changing even when the aim is on the mark.
        Push(ClampLength(off * 10 + Vector2(frame % 2 ? 0.02f : -0.02f, 0), 1.f));
      }
      Up();
      Wait(0.2f);
    }
  }

  void Lose() override {
    for (;; Frame()) {
      if (FindTouchable("Give Up")) {
        Wait(1);
        TapButton("Give Up");
      }
      if (const auto close = FindTouchable("Close")) Tap(OnScreen(*close));
      if (!IsHisTurn()) continue;
      for (int frame = 0; frame < 100; ++frame, Frame()) Push({-1, frame % 2 ? 0.9f : 1});
      Up();
      Wait(0.2f);
    }
  }
};

}  // namespace

PLAYER(Dezavez, DezavezPlayer)
