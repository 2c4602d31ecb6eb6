/*
 * Bends the path by sliding a held finger sideways in each frame. GetGoal picks the point to head
 * for from the tip of the path, and Win compares the direction to it with the heading that the
 * finger's offset from its starting place stands for.
 */
#include "Tests/Games/Player.h"

#include "Games/RizedaVira/RizedaViraCore.h"
#include "Games/RizedaVira/RizedaViraPath.h"

using namespace engine;

namespace {

// Points the tip of the path at the next can, and at last at the finish.
struct PathPlayer : Player {
  // Comes to 226.8, so sliding a tenth of the screen turns the path by 22.68 degrees.
  static constexpr float kDegreesPerScreen = 180 * 1.26f;

  PathPlayer() { PortraitLevel = 3, PortraitShare = 0.085f; }

  static Vector3 GetGoal(const Vector3& tip) {
    Vector3 goal = FindInScenes<RizedaVira_Finish>()->GetTransform().GetPosition() + Vector3::Forward * 8;
    for (const auto& can : FindAllInScenes<RizedaVira_Fuel>()) {
      const Vector3 place = can->GetTransform().GetPosition();
      // Each can nearer than the goal so far replaces it, which leaves the nearest one more than
      // 0.8 ahead of the tip.
      if (place.z > tip.z + 0.8f && place.z < goal.z) goal = place;
    }
    return goal;
  }

  void Win() override {
    const auto path = FindInScenes<RizedaVira_GameplayController>();
    Down();
    for (;; Frame()) {
      const Vector3 tip = path->WaypointList.back()->GetPosition(), way = GetGoal(tip) - tip;
      const float heading = (GetPlace().x - kThumb.x) * kDegreesPerScreen;
      // Makes up 0.3 of the remaining angle per frame: 10 degrees off gives 3 degrees, about 0.013
      // of the screen. The heading settles without swinging past.
      Slide({0.3f * DeltaAngle(heading, std::atan2(way.x, way.z) * Degrees) / kDegreesPerScreen, 0});
    }
  }
};

}  // namespace

PLAYER(RizedaVira, PathPlayer)
