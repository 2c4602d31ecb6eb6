/*
 * Plays the game by itself. While the carrier's IK canvas is shown, Win asks FindGap for a place
 * across the field and Dodge drags the body parts there one by one. While it is hidden, the
 * carrier is steered back to the middle, but not before the last enemy has stopped being active.
 */
#include "Tests/Games/Player.h"

#include "Games/VavododOzuvuz/VavododOzuvuz_IKcontroller.h"
#include "Games/VavododOzuvuz/VavododOzuvuz_Opponents.h"
#include "Tests/Games/Choosing.h"

using namespace engine;
using enum BodyPartIK;

namespace {

// The place across the field that is furthest from all who charge, now and when they arrive.
float FindGap(const Vector3& carrier) {
  return BestOf(Steps(-1, 1.01f, 0.05f), [&](float x) {
    // Room beyond 0.95 counts for nothing, so among places that are wide enough the small cost of
    // distance below picks the nearest.
    float room = 0.95f;
    for (const auto& tackler : FindAllInScenes<VavododOzuvuz_Enemy>()) {
      if (!tackler->IsActive || !tackler->IsEnabled()) continue;
      const Vector3 from = tackler->GetTransform().GetPosition(), way = tackler->GetTransform().GetForward();
      // Follows the tackler's line to the carrier's depth and to halfway there. From x 1, z 10
      // with a slope of 0.1 towards a carrier at z 0, it passes x 0.5 halfway and x 0 at the end.
      for (const float z : {carrier.z, (carrier.z + from.z) / 2})
        room = std::min(room, std::abs(from.x + way.x / way.z * (z - from.z) - x));
    }
    return room - 0.01f * std::abs(x - carrier.x);
  });
}

// Runs down the middle, and in slow motion drags all of the carrier into the gap.
struct Dodger : Player {
  Dodger() {
    PortraitLevel = 2;
    PortraitShare = 0.745f;
  }

  void Win() override {
    const auto& carrier = *FindInScenes<VavododOzuvuz_IKcontroller>();
    for (;; Frame()) {
      const Vector3 place = carrier.GetTransform().GetPosition();
      if (carrier.IK_Canvas->IsEnabled()) {
        Dodge(carrier, FindGap(place));
      } else if (std::ranges::none_of(FindAllInScenes<VavododOzuvuz_Enemy>(),
                                      [](const auto& tackler) { return tackler->IsActive && tackler->IsEnabled(); })) {
        // Full speed until x is within 0.036 of the middle, then ever slower, so that it does not
        // swing across.
        Slide({Clamp(-place.x / 3.6f, -0.01f, 0.01f), 0});
      }
    }
  }

  void Dodge(const VavododOzuvuz_IKcontroller& carrier, float gap) {
    Up();
    Wait(0.6f);
    const bool isToRight = gap > carrier.GetTransform().GetPosition().x;
    // The limbs on the side of the gap go first and the body follows them.
    const BodyPartIK toRight[] = {R_Hand, R_Leg, Body, L_Leg, L_Hand}, toLeft[] = {L_Hand, L_Leg, Body, R_Leg, R_Hand};
    for (const BodyPartIK part : isToRight ? toRight : toLeft) {
      // Slow motion may end between two drags, and then there are no handles left to pull.
      if (!carrier.IK_Canvas->IsEnabled()) return;
      Vector3 goal = carrier.GetGoal(part).GetPosition();
      goal.x = gap + OfPart(part, 0.f, -0.14f, 0.14f, -0.12f, 0.12f);
      if (part == L_Hand || part == R_Hand) goal.y = 1.7f;
      Drag(OnScreen(carrier.GetHandle(part).GetObject()), OnScreen(goal), 0.35f);
      Wait(0.1f);
    }
    // Without this wait Win would begin a second dodge in the same slow motion.
    WaitUntil([&] { return !carrier.IK_Canvas->IsEnabled(); });
  }
};

}  // namespace

PLAYER(VavododOzuvuz, Dodger)
