/*
 * Registers the track's components and makes a wall answer the player's touch with nothing but a
 * log line.
 */
#include "Games/VevoRoz/VevoRozTrack.h"

#include "Engine/Platform/Log.h"

using namespace engine;

DESCRIBE(VevoRoz_Obstacle)
DESCRIBE(VevoRoz_ObstaclePatrolMove)
DESCRIBE(VevoRoz_Wall)

void VevoRoz_Wall::OnTriggerEnter(engine::Collider& other) {
  if (other.GetObject().Tag == "Player") LogInfo("Ok");
}
