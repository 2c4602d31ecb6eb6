/*
 * Steers the sausage by rating three lanes in every frame and moving towards the best. Slices add
 * to a lane's worth and obstacles take from it, both more the nearer they are.
 */
#include "Tests/Games/Player.h"

#include "Games/DoduridEdu/DoduridEduPlayerController.h"

using namespace engine;

namespace {

// Takes the lane in which the next metres hold most slices and least harm.
struct SausageRunner : Player {
  static float GainIn(float lane, const Vector3& here) {
    const auto nearness = [&](const Vector3& at, float from) {
      const float ahead = at.z - here.z;
      return std::abs(at.x - lane) > 1 || ahead < from || ahead > 9 ? 0 : 1 / (3 + ahead);
    };
    // The small cost of distance keeps the runner from changing lanes for nothing.
    float gain = -0.002f * std::abs(lane - here.x);
    for (const auto& slice : FindAllInScenes<DoduridEduPartPickup>())
      gain += nearness(slice->GetTransform().GetPosition(), 0.5f);
    for (const auto& obstacle : FindAllInScenes<DoduridEduObstacle>()) {
      const Vector3 at = obstacle->GetTransform().GetPosition();
      gain -= (at.y > 2 ? 3 : 12) * nearness(at, -1.5f);
      // The product is negative when the obstacle lies between the runner and the lane: from -2 to
      // 2 past one at 0 it is -2 * 2 = -4.
      if (at.z - here.z < 2.5f && at.z - here.z > -1.5f && (at.x - lane) * (at.x - here.x) < -1)
        gain -= 9;  // in the way
    }
    return gain;
  }

  void Win() override {
    for (;; Frame()) {
      const Vector3 here = FindInScenes<DoduridEduPlayerController>()->Find<Rigidbody>()->GetPosition();
      const float lane = std::ranges::max({-2.f, 0.f, 2.f}, {}, [&](float x) { return GainIn(x, here); });
      Steer(Clamp(lane - here.x, -0.2f, 0.2f), 4.6f);
    }
  }
};

}  // namespace

PLAYER(DoduridEdu, SausageRunner)
