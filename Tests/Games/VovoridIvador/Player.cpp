/*
 * Steers the flier past one row of obstacles at a time. Each pass of the main loop gathers the
 * nearest row as bounds and goes by the width of its first piece: over 4 it is a fence to jump or
 * duck, otherwise there is a free lane to look for. Where the flier carries a
 * VovoridIvador_Player1, three fixed drags answer the hints instead.
 */
#include "Tests/Games/Player.h"

#include "Engine/Physics/Physics.h"
#include "Games/VovoridIvador/VovoridIvador_Body.h"
#include "Games/VovoridIvador/VovoridIvador_Player.h"

using namespace engine;

namespace {

// Flies for the gap in the next row, and fires the jet when a fence lies where it would come by.
struct FlierPlayer : Player {
  FlierPlayer() { LevelToLose = 2, PortraitLevel = 4, PortraitShare = 0.29f; }

  // Keeps obstacles whose far side is at most 0.5 behind z, sorts them by centre and drops those
  // over 3 beyond the first: centres at 20, 21 and 26 leave 20 and 21. The result may be empty, so
  // check it before calling front().
  static std::vector<Bounds> NextRow(float z) {
    std::vector<Bounds> row;
    for (const Ref<SceneObject>& obstacle : FindObjectsWithTag("Obstacle"))
      if (const Bounds bounds = obstacle->Find<Collider>()->GetBounds(); bounds.Max().z > z - 0.5f)
        row.push_back(bounds);
    std::ranges::sort(row, {}, [](const Bounds& bounds) { return bounds.Center.z; });
    const float first = row.empty() ? 0 : row.front().Center.z;
    std::erase_if(row, [&](const Bounds& bounds) { return bounds.Center.z > first + 3; });
    return row;
  }

  void Win() override {
    const VovoridIvador_Player& flier = *FindInScenes<VovoridIvador_Player>();
    if (flier.Find<VovoridIvador_Player1>()) return FollowHints();
    Wait(0.6f);
    for (;; Frame()) {
      const std::vector<Bounds> row = NextRow(flier.GetTransform().GetPosition().z);
      if (!row.empty()) {
        if (row.front().Size().x > 4) {
          PassFence(flier, row.front());
        } else {
          FindGap(flier, row);
        }
      }
    }
  }

  void FollowHints() {
    for (const Vector2 way : {Vector2(0.4f, 0), Vector2(0, 0.25f), Vector2(0, 0.25f)}) {
      WaitUntil([] { return Time::Scale == 0; });
      Wait(1.2f);
      Drag(kThumb, kThumb + way);
    }
  }

  void FindGap(const VovoridIvador_Player& flier, const std::vector<Bounds>& row) {
    const auto where = [&] { return flier.GetTransform().GetPosition(); };
    // Starts beyond the distance to any lane, so the first free one replaces it and a nearer one
    // may follow. With pieces at 0 and 1.7, only -1.7 is free.
    float way = 100;
    for (const float lane : {-1.7f, 0.f, 1.7f}) {
      const bool isFree = std::ranges::none_of(row, [&](const Bounds& b) { return std::abs(b.Center.x - lane) < 1; });
      if (isFree && std::abs(lane - where().x) < std::abs(way)) way = lane - where().x;
    }
    Drag(kThumb, kThumb + Vector2(way / (flier.PlayerSideSpeed * 12), 0), 0.2f);
    WaitUntil([&] { return where().z > row.back().Max().z + 0.5f; });
  }

  void PassFence(const VovoridIvador_Player& flier, const Bounds& fence) {
    const Rigidbody& body = *flier.Movement->MyRigidbody;
    const float seconds = (fence.Center.z - body.GetPosition().z) / flier.PlayerSpeed;
    // The height on reaching the fence, under constant gravity: from 1 at rest, with gravity 10
    // and 0.5 seconds to go, it is 1 - 2.5 * 0.5 = -0.25.
    const float feet = body.GetPosition().y + (body.GetVelocity().y - flier.Movement->Gravity * seconds / 2) * seconds;
    const bool isLow = fence.Center.y < 2;
    // No drag if the fence is too far off or too close, or if the predicted path already clears
    // it; the main loop asks again in the next frame.
    if (seconds > 1 || seconds < 0.1f || (isLow ? feet > fence.Max().y + 0.5f : feet + 2 < fence.Min().y)) return;
    Drag(kThumb, kThumb + Vector2(0, isLow ? 0.15f : -0.15f), 0.1f);
  }
};

}  // namespace

PLAYER(VovoridIvador, FlierPlayer)
