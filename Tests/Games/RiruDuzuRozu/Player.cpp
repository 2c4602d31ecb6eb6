/*
 * Sets the shared rolling player's losing level and portrait share for this game.
 */
#include "Tests/Games/VevoRoz/RollingPlayer.h"

namespace {

struct RiruDuzuRozuPlayer : RollingPlayer {
  RiruDuzuRozuPlayer() {
    LevelToLose = 2;
    PortraitShare = 0.555f;
  }
};

}  // namespace

PLAYER(RiruDuzuRozu, RiruDuzuRozuPlayer)
