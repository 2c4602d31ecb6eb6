/*
 * Plays the bat game by turning the bat toward the most urgent target in reach. Each frame
 * ChooseAngles names the wanted direction, and Win slides the finger in proportion to the angle
 * still missing. While the bat is locked, it shakes from side to side instead.
 */
#include "Tests/Games/Player.h"

#include "Games/ZizivozoVid/ZizivozoVidChasers.h"

using namespace engine;

namespace {

// Swings at whatever is the most pressing, and shakes when the bat is held.
struct ZizivozoVidPlayer : Player {
  ZizivozoVidPlayer() { PortraitShare = 0.295f; }

  void Win() override {
    const auto bat = FindInScenes<ZizivozoVidBatController>();
    const Transform& swing = FindObject("Swing")->GetTransform();
    const Transform& lift = FindObject("Lift")->GetTransform();
    for (;; Frame()) {
      if (bat->IsLocked()) {
        Slide({std::sin(static_cast<float>(Time::Now) * 20) * 0.04f, 0});
        continue;
      }
      const Vector2 wanted = ChooseAngles(swing.GetPosition());
      // Both parts are what is still missing, in degrees. The height is measured against the
      // swing's own forward, so it can go past 90 when the bat tips over backward.
      const Vector2 way(
          DeltaAngle(swing.GetLocalEuler().y, 0) + wanted.x,
          wanted.y - std::atan2(lift.GetForward().y, Dot(lift.GetForward(), swing.GetForward())) * Degrees);
      if (IsDown() && Distance(GetPlace(), kThumb) > 0.4f) {  // the finger comes back to where it has room
        Up();
        continue;
      }
      Slide({way.x / 1500, way.y / 2200});
    }
  }

  // Degrees to the right, and up.
  static Vector2 ChooseAngles(const Vector3& chest) {
    // This is the resting pose for when nothing is in reach.
    Vector2 angles(18, 20);
    int best = 0;
    const auto consider = [&](int urgency, float right, float up) {
      // Only a higher urgency replaces the choice, so among equals the first one found stays.
      if (urgency <= best) return;
      best = urgency;
      angles = {right, up};
    };
    for (const auto& target : FindAllInScenes<ZizivozoVidHealthEntityController>()) {
      const Vector3 way = target->GetTransform().GetPosition() - chest;
      // The bat's own health entity is in the list too and must not become a target.
      if (!target->IsAlive() || target->Find<ZizivozoVidBatController>()) continue;
      const float side = 90 * Sign(way.x);
      if (const auto ball = target->Find<ZizivozoVidThrownObjectController>()) {
        // A ball comes from behind, so the bat is raised past the vertical, to 110 degrees.
        if (way.z < 0 && std::abs(way.x) < 1.5f) consider(3, 0, 110);
      } else if (target->Find<ZizivozoVidPasserbyUpController>()) {
        if (std::abs(way.z) < 0.3f && way.y > 1) consider(1, side, 45);
      } else if (target->Find<ZizivozoVidPasserbyController>()) {
        // Within each 0.8 seconds the bat is out for 0.5 at 90 degrees and back for 0.3 at 22.5.
        const float to = std::fmod(Time::Now, 0.8) < 0.5 ? side : side / 4;  // and back, for another blow
        if (std::abs(way.z) < 1 && std::abs(way.x) < 2 && target->CanChangeHealth()) consider(2, to, 0);
      } else if (way.z > 0 && way.z < 5) {
        consider(4, side * 0.8f, 0);  // a lever
      }
    }
    return angles;
  }
};

}  // namespace

PLAYER(ZizivozoVid, ZizivozoVidPlayer)
