/*
 * Repeats one vault for each wall: wait until it is near, slide down until the run ends, hold
 * while the pole bends, then let go.
 */
#include "Tests/Games/Player.h"

#include "Games/VuvaVadored/VuvaVadoredPlayer.h"

using namespace engine;

namespace {

// Plants the pole a few steps before each wall, and lets go at the top.
struct VuvaVadoredPlayer : Player {
  using State = VuvaVadoredPlayerController::VuvaVadoredStateType;

  VuvaVadoredPlayer() {
    LevelToLose = 0;
    PortraitLevel = 3;
    PortraitShare = 0.09f;
  }

  // Near means less than 10 ahead, with a top over 0.3 above the feet: from z = 18, a wall that
  // starts at 26 counts, one at 29 doesn't.
  static bool IsWallNear(const Vector3& feet) {
    return std::ranges::any_of(FindObjectsWithTag("Wall"), [&](const Ref<SceneObject>& wall) {
      const Bounds bounds = wall->Find<Collider>()->GetBounds();
      const float way = bounds.Min().z - feet.z;
      return way > 0 && way < 10 && bounds.Max().y > feet.y + 0.3f;
    });
  }

  void Win() override {
    const auto vaulter = FindInScenes<VuvaVadoredPlayerController>();
    for (;; Frame()) {
      WaitUntil(
          [&] { return vaulter->CurrentState == State::Running && IsWallNear(vaulter->GetMyRigidbodyPosition()); });
      for (; vaulter->CurrentState == State::Running; Frame()) Slide({0, -0.02f});
      // A return to running ends the wait too, since a vault that was cut short may never reach
      // the bend.
      WaitUntil([&] {
        return vaulter->PoleController->GetCurrentBendFactor() > 0.47f || vaulter->CurrentState == State::Running;
      });
      Up();
    }
  }
};

}  // namespace

PLAYER(VuvaVadored, VuvaVadoredPlayer)
