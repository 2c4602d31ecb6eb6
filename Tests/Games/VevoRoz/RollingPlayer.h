/*
 * Plays with one finger: sliding steers the ball and letting go makes it jump. Each frame Win
 * first asks MustJump, then puts the finger down if it is up, and otherwise slides towards what
 * ChooseLane returns. Both judge by the bounds that Ahead collects, nearest first. IsLow divides
 * the obstacles between them, so that none is both jumped over and gone round.
 */
#pragma once

#include "Engine/Physics/Physics.h"
#include "Tests/Games/Player.h"
#include "ZidFramework/Play/BodyRunner.h"

// For both games with a rolling ball: makes for the next person, goes round what is high, and jumps over the rest.
class RollingPlayer : public Player {
 public:
  void Win() override {
    const engine::Ref<engine::SphereCollider> ball =
        engine::FindInScenes<BodyRunnerPlayer>()->Find<engine::SphereCollider>();
    Wait(0.5f);  // until it obeys
    for (;; Frame()) {
      if (!ball->IsEnabled()) continue;
      const engine::Bounds me = ball->GetBounds();
      if (MustJump(me) && IsDown()) {
        Up();
      } else if (!IsDown()) {
        // Puts the finger where the ball is across the track: x 3 becomes 0.75.
        Down({0.5f + me.Center.x / 12, 0.3f});
      } else {
        // Full speed from about one unit away, slower when nearer.
        Slide({engine::Clamp((ChooseLane(me) - me.Center.x) / 60, -0.016f, 0.016f), 0});
      }
    }
  }

 private:
  static std::vector<engine::Bounds> Ahead(const engine::Bounds& me, const char* tag, float range) {
    std::vector<engine::Bounds> seen;
    for (const auto& object : engine::FindObjectsWithTag(tag)) {
      const float distance = object->GetTransform().GetPosition().z - me.Center.z;
      // What is level with the ball still counts until it is behind by half the ball's depth.
      if (distance < -me.Extents.z || distance > range) continue;
      seen.push_back(object->Find<engine::Collider>()->GetBounds());
      if (object->Find<BodyRunnerPatrol>()) seen.back().Extents.x = 9;  // it may be anywhere by then
    }
    std::ranges::sort(seen, {}, [](const engine::Bounds& one) { return one.Center.z; });
    return seen;
  }
  static bool IsLow(const engine::Bounds& obstacle) { return obstacle.Center.y + obstacle.Extents.y < 1; }
  // The gap between the two edges, negative where they overlap. A ball of half width 0.5 at 0 and
  // an obstacle of half width 1 at 2 leave 0.5.
  static float Clearance(const engine::Bounds& me, float x, const engine::Bounds& obstacle) {
    return std::abs(x - obstacle.Center.x) - obstacle.Extents.x - me.Extents.x;
  }

  static bool MustJump(const engine::Bounds& me) {
    // In the air, letting go would be of no use. On the ground the centre is one radius up.
    if (me.Center.y > me.Extents.y + 0.1f) return false;
    // Looks straight down a little ahead of the ball. If nothing is hit, the track has a hole
    // there; triggers do not count as ground.
    const engine::Ray ahead{{me.Center.x, 0.5f, me.Center.z + 1.2f}, engine::Vector3::Down};
    if (!engine::Physics::Raycast(ahead, 9, engine::LayerMask::All(), engine::Triggers::Ignore)) return true;
    return std::ranges::any_of(Ahead(me, "Obstacle", 4.6f), [&](const engine::Bounds& obstacle) {
      return IsLow(obstacle) && obstacle.Center.z > me.Center.z && Clearance(me, me.Center.x, obstacle) < 0;
    });
  }

  static float ChooseLane(const engine::Bounds& me) {
    const std::vector<engine::Bounds> people = Ahead(me, "Formation", 25);
    const float lane = people.empty() ? me.Center.x : people.front().Center.x;
    // The first high obstacle in the way decides, and the ball passes on its other side: at x 1 it
    // goes to -3.3.
    for (const engine::Bounds& obstacle : Ahead(me, "Obstacle", 6))
      if (!IsLow(obstacle) && Clearance(me, lane, obstacle) < 0.3f) return obstacle.Center.x > 0 ? -3.3f : 3.3f;
    return lane;
  }
};
