/*
 * Plays a level with whichever control is in use: Win asks whether the aiming input is enabled and
 * then stays in one of two endless loops. Both take the lane from FindLane, which measures the way
 * to the next spikes by ray, and change lanes before they punch what is ahead. Dragging steers the
 * boxer and punches by a short tap. Aiming does both by Punch, and turns to treasure when the lane
 * is right and nothing hittable is ahead.
 */
#include "Tests/Games/Player.h"

#include <algorithm>

#include "Engine/Physics/Physics.h"
#include "Games/RizoraVodav/RizoraVodavHittables.h"
#include "Games/RizoraVodav/RizoraVodavInput.h"
#include "Games/RizoraVodav/RizoraVodavMainController.h"
#include "Games/RizoraVodav/RizoraVodavPlayerController.h"

using namespace engine;

namespace {

// Punches what is in its lane, goes round spikes, and takes treasure when there is time.
struct BoxerPlayer : Player {
  BoxerPlayer() {
    PortraitShare = 0.7f;
    Lasting = {"CratePile", "BrickWall"};  // the level behind the start screen draws its own, by chance
  }

  static RizoraVodavPlayerController& Boxer() { return *RizoraVodavMainController::Instance->PlayerInstance; }
  static Vector3 Chest() { return Boxer().GetTransform().GetPosition() + Vector3::Up; }
  // The ray starts one unit behind the chest, so something right at the boxer is still found; a
  // reach of 4 therefore sees 3 units ahead of him.
  static Hit LookDown(float x, float reach) {
    return Physics::Raycast({{x, 1, Chest().z - 1}, Vector3::Forward}, reach,
                            LayerMask::Only(Layers::Find("Obstacle")));
  }
  // Looks through whatever stands before the spikes, as it takes all hits along the ray. A result
  // of 100 means that there are none within reach.
  static float DistanceToSpikes(float x) {
    float nearest = 100;
    for (const Hit& hit : Physics::RaycastAll({{x, 1, Chest().z - 1.5f}, Vector3::Forward}, nearest))
      if (hit.Collider->GetObject().Name == "SpikedPost") nearest = std::min(nearest, hit.Distance);
    return nearest;
  }
  static float FindLane() {
    // Lanes lie at -2, 0 and 2, so an x of 1.3 rounds to lane 2.
    float best = std::round(Chest().x / 2) * 2;
    if (DistanceToSpikes(best) > 16) return best;
    // Another lane has to be better by more than 1, which keeps him from wavering between two that
    // are about equal.
    for (const float lane : {0.f, -2.f, 2.f})
      if (DistanceToSpikes(lane) > DistanceToSpikes(best) + 1) best = lane;
    // Goes from the chosen lane back towards the boxer. On the way from -2 to 2 it tests 2 and
    // then 0, and stops at -2, his own. If one of them is blocked close by, he stays where he is
    // for now.
    for (float x = best; std::abs(x - Chest().x) > 1; x -= 2 * Sign(x - Chest().x))
      if (LookDown(x, 4) || DistanceToSpikes(x) < 6) return std::round(Chest().x / 2) * 2;  // not past it yet
    return best;
  }

  void Win() override { Boxer().Find<RizoraVodavInputController>()->IsEnabled() ? PlayByAiming() : PlayByDragging(); }

  void PlayByDragging() {
    for (;; Frame()) {
      const float way = FindLane() - Chest().x;
      const Hit ahead = LookDown(Chest().x, 12);
      if (std::abs(way) > 0.2f) {
        Steer(Clamp(way, -0.25f, 0.25f), 8);
      } else if (ahead && ahead.Collider->Find<RizoraVodavHittable>()) {
        // Pressing where the finger already is keeps the tap from being a sideways drag as well.
        Down(GetPlace());
        Frame();
        Up();
        Wait(0.3f);
      } else {
        Up();
      }
    }
  }

  void PlayByAiming() {
    // The z of the last treasure punched at. Those at or before it are passed over, so none is
    // tried twice.
    float lastTreasure = 0;
    for (;; Frame()) {
      const float way = FindLane() - Chest().x;
      const Hit ahead = Physics::SphereCast({Chest() + Vector3::Back, Vector3::Forward}, 0.45f, 13,
                                            LayerMask::Only(Layers::Find("Obstacle")));
      if (std::abs(way) > 1) {
        // There is no steering here: a punch slanted to the side, 10 across for 20 ahead, stands
        // in for it.
        Punch(Chest() + Vector3(Sign(way) * 10, 0, 20), 0.1f);
      } else if (ahead && ahead.Collider->Find<RizoraVodavHittable>()) {
        Punch(ahead.Collider->GetBounds().Center, 0.4f);
      } else {
        for (const auto& treasure : FindAllInScenes<RizoraVodavEventHittable>()) {
          const Vector3 place = treasure->GetTransform().GetPosition();
          if (place.z <= lastTreasure || place.z < Chest().z + 9 || place.z > Chest().z + 13) continue;
          lastTreasure = place.z;
          Punch(place, 0.4f);
        }
      }
    }
  }

  void Punch(const Vector3& target, float secondsOfAiming) {
    for (float t = 0; t < secondsOfAiming; t += 1 / 60.f) {
      const Vector3 way = target - Chest();
      // The width of the screen spans 60 degrees: straight ahead is 0.5, and 30 degrees to the
      // right is 0.5 + 30 / 60 = 1. The angle is worked out anew each frame, since the boxer moves
      // while he aims.
      Down({0.5f + std::atan2(way.x, way.z) * Degrees / 60, 0.55f});
      Frame();
    }
    Up();
    Wait(0.5f);
  }
};

}  // namespace

PLAYER(RizoraVodav, BoxerPlayer)
