/*
 * Plays a level on its own. While the main state is Core, the bend wanted for the next bar or ball
 * is turned into a thumb position and slid to; after that the player steers under the lowest ball
 * still in the air. WantedBend reads the scene anew at each call, bars before balls, so no plan
 * has to be kept between frames.
 */
#include "Tests/Games/Player.h"

#include "Games/Rizora/LimberMainController.h"
#include "Games/Rizora/LimberStack.h"
#include "Games/Rizora/LimberTrackObjects.h"
#include "ZidFramework/Core/Finding.h"

using namespace engine;

namespace {

// Leans back under bars, nods into balls, and at the goal slides under what falls.
struct Acrobat : Player {
  Acrobat() {
    LevelToLose = 2;  // bars leave two acrobats; it takes a step to trip those
    PortraitLevel = 3;
    PortraitShare = 0.083f;
  }

  static constexpr float kScreensPerBend = 0.5f;
  static LimberPlayerController& Me() { return *FindInScenes<LimberPlayerController>(); }

  static float WantedBend() {
    const float x = Me().GetPosition().x;
    for (const auto& bar : FindAllInScenes<LimberObstacle>()) {
      const float at = bar->GetTransform().GetPosition().x;
      if (at > x + 3 || at < Me().GetTopPosition() - 0.5f) continue;
      // Tries bends in steps of 0.01 until the stack fits under the bar; the 0.05 added on return
      // is headroom.
      float bend = 0;
      while (bend < 0.7f && Me().GetBendHeight(bend, -1) > bar->GetTargetHeight()) bend += 0.01f;
      return bend + 0.05f;
    }
    for (const auto& ball : FindAllInScenes<LimberLevelBallElement>())
      if (const float ahead = ball->GetTransform().GetPosition().x - x; ahead > -0.5f && ahead < 2.5f)
        return 0.06f + 0.02f * (ahead + 0.5f);
    return 0;
  }

  void Win() override {
    const auto main = FindInScenes<LimberMainController>();
    Down();
    // A bend of 0.4 wants the thumb 0.4 * 0.5 = 0.2 left of kThumb, reached by at most 0.025 a
    // frame.
    for (Frame(); main->GetCurrentState() == LimberMainController::State::Core; Frame())
      Slide({Clamp(kThumb.x - WantedBend() * kScreensPerBend - GetPlace().x, -0.025f, 0.025f), 0});
    for (;; Frame()) {
      // Infinity sorts out balls that are picked up or already below the ground.
      const auto next = LeastOf(FindAllInScenes<LimberMinigamePickup>(), [](LimberMinigamePickup& ball) {
        const float y = ball.GetTransform().GetPosition().y;
        return ball.IsPickedUp() || y < 0 ? Infinity : y;
      });
      if (next) Steer(Clamp(next->GetTransform().GetPosition().x - Me().GetPosition().x, -0.1f, 0.1f), 5);
    }
  }
};

}  // namespace

PLAYER(Rizora, Acrobat)
