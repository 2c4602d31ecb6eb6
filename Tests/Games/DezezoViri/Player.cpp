#include "Tests/Games/Player.h"

#include "Games/DezezoViri/DezezoViriCharacterController.h"
#include "Games/DezezoViri/DezezoViriPieces.h"

using namespace engine;

namespace {

template <class Piece>
bool IsAhead(const Component& roll, float nearest, float furthest) {
  return std::ranges::any_of(FindAllInScenes<Piece>(), [&](const Ref<Piece>& piece) {
    const float distance = piece->GetTransform().GetPosition().z - roll.GetTransform().GetPosition().z;
    return distance > nearest && distance < furthest;
  });
}

// Jumps over each obstacle, and from the second level on onto the trampolines that it has room for.
struct DezezoViriPlayer : Player {
  DezezoViriPlayer() {
    // A drawn track goes on from the one before.
    Lasting = {"PlainFloor", "CoinFloor", "BalloonFloor", "SpikeRow", "SpikeBed",
               "Candles",    "Saw",       "Trampoline",   "Coin"};
    PortraitShare = 0.48f;
  }

  void Win() override {
    const DezezoViriCharacterController& roll = *FindInScenes<DezezoViriCharacterController>();
    for (;; Frame())
      if (roll.CanJump &&
          (IsAhead<DezezoViriObstacle>(roll, 0, 3.2f) || (Level() > 1 && IsAhead<DezezoViriBouncer>(roll, 5.2f, 5.8f))))
        Tap();
  }
};

}  // namespace

PLAYER(DezezoViri, DezezoViriPlayer)
