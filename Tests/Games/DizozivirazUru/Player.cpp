#include "Tests/Games/Player.h"

#include "Games/DizozivirazUru/DizozivirazUruRacers.h"

using namespace engine;

namespace {

// The terrain of the last block that begins before that point of the middle lane.
DizozivirazUruType TerrainAt(const Vector3& point) {
  DizozivirazUruType terrain = DizozivirazUruType::NATURAL;
  for (const auto& block : FindAllInScenes<DizozivirazUruObstacleController>())
    if (const Vector3 start = block->GetTransform().GetPosition();
        start.x == 0 && start.z < point.z && start.y < point.y + 0.2f)
      terrain = block->GetInfo().ObstacleType;
  return terrain;
}

// Takes the helicopter before lava, and every other vehicle a moment after the ground has changed.
struct Racer : Player {
  Racer() {
    PortraitLevel = 4;
    PortraitShare = 0.15f;
  }

  void Win() override {
    const char* buttons[] = {"Take Runner", "Take Squad", "Take Dozer", "Take Helicopter", "Take Boat", "Take Spider"};
    const DizozivirazUruPlayerController& racer = *FindInScenes<DizozivirazUruPlayerController>();
    for (;; Frame()) {
      const Vector3 here = racer.GetSpawnedEntity()->GetTransform().GetPosition();
      const bool isLavaAhead = TerrainAt(here + Vector3::Forward * 2) == DizozivirazUruType::LAVA;
      const DizozivirazUruType suitable =
          isLavaAhead ? DizozivirazUruType::LAVA : TerrainAt(here + Vector3::Forward * 0.7f);
      if (suitable == racer.GetCurrentVehicle()) continue;
      if (!isLavaAhead) Wait(0.35f);
      TapButton(buttons[static_cast<int>(suitable)]);
    }
  }
};

}  // namespace

PLAYER(DizozivirazUru, Racer)
