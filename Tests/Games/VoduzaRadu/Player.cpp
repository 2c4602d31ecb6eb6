/*
 * Moves the own tube along z so that the ball passes from tube to tube. Each frame Win looks at
 * where the ball is: in the own tube, Serve picks the mouth to send it to; in another tube or in
 * the air, Catch puts a mouth where it will arrive. Both work with positions predicted for the
 * moment the ball leaves, since the level's tubes move on meanwhile.
 */
#include "Tests/Games/Player.h"

#include "Games/VoduzaRadu/VoduzaRaduGameManager.h"
#include "Games/VoduzaRadu/VoduzaRaduPlayer.h"
#include "ZidFramework/Core/ThisLevel.h"

using namespace engine;

namespace {

// Holds a mouth of its tube to where the ball will come out, or to where the ball should go in.
struct TubePlayer : Player {
  static constexpr float kRadius = 1.1f, kReach = 5, kMetresPerScreen = 14.4f;

  TubePlayer() {
    PortraitLevel = 1;  // the later ones have a banner
    PortraitShare = 0.27f;
  }

  static float Z(const Component& thing) { return thing.GetTransform().GetPosition().z; }

  // Where the own tube should be when the ball, so many seconds from now, leaves it by the mouth at `exit`.
  static float Serve(const VoduzaRaduPlatform& own, float exit, float seconds) {
    const float speed = ThisLevel::GetData<VoduzaRaduLevelDataSerializable>().LevelSpeed;
    const auto pipe = FindInScenes<VoduzaRaduFeverPlatform>();
    if (pipe->PlayerSpeedOnPlatform > 0 && Z(*pipe) > -kReach && own.GetTransform().GetPosition().y > 0.01f &&
        pipe->GetTransform().FindChild("Entry/Mouth")->GetObject().IsActive())
      return Z(*pipe) - kRadius - speed * seconds - exit;
    float best = Z(own), least = Infinity;
    for (const auto& tube : FindAllInScenes<VoduzaRaduPlatform>()) {
      if (tube->IsPlayerPlatform || tube->FindInChildren<VoduzaRaduObstacle>()) continue;
      for (const float mouth : {-kRadius, kRadius}) {
        // The own centre that brings its exit to this mouth. For a still tube at 3, an exit of 1.1
        // and the own tube at 0, the two mouths give places 0.8 and 3 at costs 4.34 and 2.8, so 3
        // wins.
        const float middle = Z(*tube) - speed * seconds, place = middle + mouth - exit;
        const float comesOut = middle - mouth - speed * 2 * tube->GetQuarterTurnTime();
        // Favours a ball that comes out near zero, then a short way to go. The other costs are
        // never negative, so -1 puts a last tube within reach first.
        const float cost = tube->IsLast ? -1 : std::abs(comesOut) + 0.3f * std::abs(place - Z(own));
        if (std::abs(place) < kReach + 0.2f && cost < least) least = cost, best = place;
      }
    }
    return best;
  }

  static float Catch(const VoduzaRaduPlatform& own, float z) {
    // Meets z with the mouth that is nearer, unless the centre would then be out of reach: with
    // the ball at 4.5 and the tube at 4.8 that would be 5.6, so the tube goes to 3.4.
    const float nearer = z + (z > Z(own) ? -kRadius : kRadius);
    return std::abs(nearer) < kReach ? nearer : z - Sign(z) * kRadius;
  }

  void Win() override {
    const auto own = FindInScenes<VoduzaRaduPlayerPlatform>()->Find<VoduzaRaduPlatform>();
    const auto ball = FindInScenes<VoduzaRaduBallMovementController>();
    const float speed = ThisLevel::GetData<VoduzaRaduLevelDataSerializable>().LevelSpeed;
    for (;; Frame()) {
      const auto tube = ball->GetCenter()->Find<VoduzaRaduPlatform>();
      float goal = Catch(*own, Z(*ball));
      if (tube) {
        const float exit = kRadius * ball->GetDirection() * (tube == own ? -1 : 1);
        // The rest of the turn divided by the turning speed. Only the sign of exit matters here,
        // as an angle does not depend on length.
        const float seconds =
            Angle(ball->GetTransform().GetRight(), Vector3::Forward * exit) / tube->PlayerSpeedOnPlatform;
        goal = tube == own ? Serve(*own, exit, seconds) : Catch(*own, Z(*tube) + exit - speed * seconds);
      }
      Steer((Clamp(goal, -kReach, kReach) - Z(*own)) * 0.25f, kMetresPerScreen);
    }
  }
};

}  // namespace

PLAYER(VoduzaRadu, TubePlayer)
