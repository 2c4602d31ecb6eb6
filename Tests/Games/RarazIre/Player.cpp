/*
 * Plays the levels by itself: it steers for the next paint while keeping the row of brushes clear
 * of obstacles, then draws strokes over the canvas. To lose, it steers for the obstacles until it
 * may give up. Positions are looked up anew in each frame, so whatever has been taken or removed
 * drops out of the reckoning.
 */
#include "Tests/Games/Player.h"

#include "Engine/Physics/Collider.h"
#include "Games/RarazIre/RarazIreBrushes.h"
#include "Games/RarazIre/RarazIrePlayer.h"
#include "Tests/Games/Choosing.h"

using namespace engine;

namespace {

struct RarazIrePlayer : Player {
  static constexpr float kMetresPerScreen = 9;

  RarazIrePlayer() {
    Buttons.push_back("Go On");
    Lasting = {"Paintings"};  // what was painted stays
    PortraitLevel = 3;
    PortraitShare = 0.42f;
  }

  static RarazIrePlayerMainController& Row() { return *FindInScenes<RarazIrePlayerMainController>(); }
  static Vector3 Here() { return Row().GetTransform().GetPosition(); }
  static bool IsBeforePainting() {
    return Row().GetCurrentGameState() == RarazIrePlayerMainController::GameStateType::ThrowEnd;
  }

  // Gives the x of the nearest T that is more than 0.3 metres ahead. With none left it returns the
  // player's own x, so steering by it changes nothing.
  template <class T>
  static float NextX() {
    const Vector3 here = Here();
    Vector3 next{here.x, 0, Infinity};
    for (const Ref<T>& thing : FindAllInScenes<T>())
      if (const Vector3 place = thing->GetTransform().GetPosition(); place.z > here.z + 0.3f && place.z < next.z)
        next = place;
    return next.x;
  }

  // As near to the next paint as the obstacles on the way allow.
  static float BestX() {
    const Vector3 here = Here();
    const float paint = NextX<RarazIrePickup>();
    // Half the width to keep clear grows with the brushes up to five: three give 0.9, five or more
    // give 1.4.
    const float halfRow = 0.25f * std::min(Row().Find<RarazIrePlayerPickupController>()->GetSegmentAmount(), 5) + 0.15f;
    std::vector<Bounds> dangers;
    // An obstacle still counts up to 3 metres behind, as long as the row may not have cleared it.
    for (const auto& obstacle : FindAllInScenes<RarazIreObstacle>())
      if (const float ahead = obstacle->GetTransform().GetPosition().z - here.z; ahead > -3 && ahead < 4.5f)
        dangers.push_back(obstacle->Find<Collider>()->GetBounds());
    // A metre away from the paint costs 1, a metre inside an obstacle's range costs 20. Half a
    // metre of overlap thus costs 10 and outweighs a detour across the full 5 metres.
    return CheapestOf(Steps(-2.5f, 2.5f, 0.25f), [&](float x) {
      float cost = std::abs(x - paint);
      for (const Bounds& danger : dangers)
        cost += 20 * std::max(0.f, halfRow + danger.Extents.x - std::abs(x - danger.Center.x));
      return cost;
    });
  }

  void Win() override {
    for (; !IsBeforePainting(); Frame()) {
      if (const auto offer = FindTouchable("Go On")) Tap(OnScreen(*offer));
      // A quarter of the remaining way per frame lets the row settle on its goal instead of
      // swinging past it.
      Steer((BestX() - Here().x) * 0.25f, kMetresPerScreen);
    }
    Up();
    Wait(1);
    // The strokes go back and forth without end; a call inside has to break off the loop when the
    // level is over.
    for (;;) {
      Drag({0.3f, 0.75f}, {0.7f, 0.6f}, 1.6f);
      Drag({0.7f, 0.78f}, {0.3f, 0.58f}, 1.6f);
    }
  }

  void Lose() override {
    for (; !FindTouchable("Give Up"); Frame()) Steer((NextX<RarazIreObstacle>() - Here().x) * 0.25f, kMetresPerScreen);
    TapButton("Give Up");
  }
};

}  // namespace

PLAYER(RarazIre, RarazIrePlayer)
