/*
 * Taps turf tiles in front of approaching enemies, in a loop without an end of its own. Each pass
 * of Win looks at the scene afresh, picks the enemy with the lowest z for which FindTileFor still
 * has a tile, and taps there; nothing is remembered between taps.
 */
#include "Tests/Games/Player.h"

#include "Games/Zizuz/MoatsGameManager.h"
#include "ZidFramework/Core/Finding.h"

using namespace engine;

namespace {

// Digs in the way of whoever has come nearest and has no hole before him.
struct Digger : Player {
  Digger() {
    PortraitLevel = 5;
    PortraitShare = 0.7f;
  }

  // Measures in the enemy's own space, so that ahead follows its heading: with a range of 0.5 to
  // 3, a tile at local x 0.5 and z 2 counts, one at x 0.8 does not.
  static bool IsInTheWay(const Transform& enemy, const Vector3& tile, float from, float to) {
    const Vector3 seen = enemy.ToLocalPoint(tile);
    return std::abs(seen.x) < 0.75f && seen.z > from && seen.z < to;
  }

  static Ref<SceneObject> FindTileFor(const Transform& enemy) {
    for (const auto& hole : FindAllInScenes<MoatsHoleIndicator>())
      if (hole->GetTile() && IsInTheWay(enemy, hole->GetTransform().GetPosition(), 0, 4)) return nullptr;
    for (const auto& tile : FindObject("Board")->GetTransform().GetChildren()) {
      const SceneObject& object = tile->GetObject();
      if (object.IsActive() && object.Name == "Turf" && IsInTheWay(enemy, tile->GetPosition(), 0.5f, 3))
        return &tile->GetObject();
    }
    return nullptr;
  }

  void Win() override {
    for (;; Frame()) {
      const Ref<MoatsEnemyController> next =
          LeastOf(FindAllInScenes<MoatsEnemyController>(), [](MoatsEnemyController& enemy) {
            const float z = enemy.GetTransform().GetPosition().z;
            // Infinity rules out an enemy that is still far off or has no tile to offer.
            return z < 2.5f && FindTileFor(enemy.GetTransform()) ? z : Infinity;
          });
      if (!next) continue;
      Tap(OnScreen(FindTileFor(next->GetTransform())->GetTransform().GetPosition() + Vector3::Up));
      Wait(0.4f);
    }
  }
};

}  // namespace

PLAYER(Zizuz, Digger)
