/*
 * Plays the first character of the level by pushing the stick toward a goal in each frame.
 * ChooseGoal decides where to go, path finding replaces that by the next corner if something is in
 * the way, and KeepClear adds a push away from rivals. The sum is flattened to the ground plane
 * and limited to a full push.
 */
#include "Tests/Games/Player.h"

#include "Games/Rezararuza/RezararuzaAi.h"
#include "ZidFramework/Core/Finding.h"

using namespace engine;

namespace {

// Runs for the ball, wherever it is, and with it over the trampoline to the hoop.
struct Dunker : Player {
  Dunker() {
    PortraitLevel = 3;
    PortraitShare = 0.443f;
  }

  static Vector3 ChooseGoal(const RezararuzaLevelDefinition& level, const RezararuzaCharacter& me) {
    const Vector3 here = me.Movement->GetPosition();
    const RezararuzaHoop& hoop = *level.PlayerTeam.Hoop;
    // Above 1.5 it is already in the air, so it heads for the hoop itself. Lower down it has to
    // reach the trampoline first.
    if (me.IsCarrying()) return (here.y > 1.5f ? hoop.GetTransform() : hoop.Trampoline->GetTransform()).GetPosition();
    // The own character was dealt with above, so a carrier found here is somebody else. Aiming 0.2
    // seconds ahead of it makes up for its running.
    for (const auto& other : level.GetCharacters())
      if (other->IsCarrying()) return other->Movement->GetPosition() + other->Movement->Rigidbody->GetVelocity() * 0.2f;
    const auto ball = NearestOf(level.GetFreeBalls(), here);
    // With no free ball it stays where it is.
    return ball ? ball->GetTransform().GetPosition() : here;
  }

  // With the ball it swerves round those who could steal it. Without, it steps back for a new run-up: leaning on a
  // carrier steals nothing.
  static Vector3 KeepClear(const RezararuzaLevelDefinition& level, const RezararuzaCharacter& me) {
    Vector3 way;
    for (const auto& other : level.GetCharacters()) {
      if (other->TeamIndex == 0 || !other->Interaction->CanTakeBall) continue;
      const Vector3 away = me.Movement->GetPosition() - other->Movement->GetPosition();
      // The push back is twice the distance, so at one unit it is 2 and beats the run toward the
      // goal, which is at most 1. While it can't pick up a ball it keeps the larger distance.
      if (other->IsCarrying() && away.Length() < (me.Interaction->CanPickupBall ? 1.02f : 2)) way += away * 2;
      // A negative away.z means the rival is further along z. Those already behind are ignored,
      // and the dodge goes to the side it is on.
      if (me.IsCarrying() && other->Interaction->CanPickupBall && away.Length() < 4 && away.z < 0)
        way.x += Sign(away.x) * 1.2f;
    }
    return way;
  }

  void Win() override {
    const auto level = FindInScenes<RezararuzaLevelDefinition>();
    for (const auto me = level->GetCharacters()[0];; Frame()) {
      const Vector3 here = me->Movement->GetPosition();
      Vector3 goal = ChooseGoal(*level, *me);
      NavigationPath path;
      // Paths are looked for only near the ground. More than two corners means there is a bend, so
      // corner 2 exists when corner 1 is closer than 0.6 and already as good as reached.
      if (here.y < 0.5f && Navigation::FindPath(here, {goal.x, 0, goal.z}, path) && path.Corners.size() > 2)
        goal = path.Corners[Distance(path.Corners[1], here) < 0.6f ? 2 : 1];
      // The run slows in the last half unit: 0.25 away from the goal gives a push of 0.5.
      const Vector3 way = ClampLength(Vector3(goal.x - here.x, 0, goal.z - here.z) * 2, 1) + KeepClear(*level, *me);
      Push(ClampLength(Vector2(way.x, way.z) * 1.2f, 1));
    }
  }
};

}  // namespace

PLAYER(Rezararuza, Dunker)
