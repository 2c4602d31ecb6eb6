#include "Tests/Games/VevoRoz/RollingPlayer.h"

namespace {

struct VevoRozPlayer : RollingPlayer {
  VevoRozPlayer() {
    LevelToLose = 2;
    PortraitShare = 0.44f;
  }
};

}  // namespace

PLAYER(VevoRoz, VevoRozPlayer)
