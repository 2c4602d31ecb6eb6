/*
 * Plays entirely as RollingPlayer does and sets just two values.
 */
#include "Tests/Games/VevoRoz/RollingPlayer.h"

namespace {

struct VevoRozPlayer : RollingPlayer {
  VevoRozPlayer() {
    LevelToLose = 2;
    PortraitShare = 0.49f;
  }
};

}  // namespace

PLAYER(VevoRoz, VevoRozPlayer)
