/*
 * Plays DizoriRuz, where a second figure mirrors the runner about the middle. LookAtHazards is
 * called once, shortly after the start, and gives the ground that hazards can reach; Win then
 * compares three distances from the middle in each frame and steers to the least dangerous.
 */
#include "Tests/Games/Player.h"

#include "Engine/Physics/Collider.h"
#include "Games/DizoriRuz/DizoriRuzMainController.h"

using namespace engine;

namespace {

// The ground that a hazard can reach.
struct Reach {
  float left, right, near, far;
};

std::vector<Reach> LookAtHazards() {
  std::vector<Reach> seen;
  for (const auto& hazard : FindAllInScenes<DizoriRuzTriggerEnterDamageController>()) {
    const Vector3 here = hazard->GetTransform().GetPosition();
    const float half = hazard->Find<BoxCollider>()->Size.x / 2;
    Reach reach{here.x - half, here.x + half, here.z - half, here.z + half};
    if (hazard->Find<DizoriRuzMovingObstacleController>())  // its poses stand beside it
      for (const auto& pose : hazard->GetTransform().GetParent()->GetChildren()) {
        // A hazard with half a width of 0.5 and poses at -1 and 2 reaches from -1.5 to 2.5.
        reach.left = std::min(reach.left, pose->GetPosition().x - half);
        reach.right = std::max(reach.right, pose->GetPosition().x + half);
      }
    seen.push_back(reach);
  }
  return seen;
}

// Finds the distance from the middle at which the next hazards leave room on both sides.
struct DizoriRuzPlayer : Player {
  DizoriRuzPlayer() {
    PortraitLevel = 1;  // the later ones have a banner
    PortraitShare = 0.27f;
  }

  void Win() override {
    Wait(0.1f);
    const std::vector<Reach> hazards = LookAtHazards();
    const Transform& runner = FindObjectWithTag("Player")->GetTransform();
    for (;; Frame()) {
      const Vector3 here = runner.GetPosition();
      const auto danger = [&](float x) {
        float sum = 0.001f * std::abs(x - here.x);
        // Both sides count because of the mirroring. A hazard 3 ahead adds 0.37 and one 6 ahead
        // 0.14, so the nearer one weighs more; one that is more than 0.5 behind adds nothing.
        for (const Reach& reach : hazards)
          for (const float side : {x, -x})
            if (reach.far + 0.5f > here.z && side > reach.left - 0.4f && side < reach.right + 0.4f)
              sum += std::exp((here.z - reach.near) / 3);
        return sum;
      };
      Steer(0.25f * (std::ranges::min({0.55f, 1.65f, 2.75f}, {}, danger) - here.x), 8);
    }
  }
  void Lose() override {
    Wait(0.1f);
    Tap();
    Hold(kThumb, 0.2f);
  }
};

}  // namespace

PLAYER(DizoriRuz, DizoriRuzPlayer)
