/*
 * Plays by turning the glasses before each shot to the angle that scores best, then firing and
 * waiting for the used ball count to rise.
 */
#include "Tests/Games/Player.h"

#include "Engine/Platform/Screen.h"
#include "Games/VovedOzad/VovedOzadGlasses.h"

using namespace engine;

namespace {

// Between shots, turns as many glasses as it can into the line of fire.
struct BarkeeperPlayer : Player {
  BarkeeperPlayer() {
    LevelToLose = 0;
    PortraitShare = 0.275f;
  }

  // Tries 60 angles from -90 to 87 and scores each by the parented glasses within 0.45 of the line
  // x = 0: one that ends up 0.2 aside adds 0.9. The strict comparison keeps the first of equal
  // angles, and a turn of 0 if nothing scores.
  static float FindBestTurn() {
    const VovedOzadGlassManager& table = *VovedOzadGlassManager::Instance;
    float best = 0, most = 0;
    for (float degrees = -90; degrees < 90; degrees += 3) {
      float worth = 0;
      for (const auto& glass : table.GlassInstances) {
        const float aside = std::abs((Quaternion::Euler(0, degrees, 0) * glass->MyTransform->GetPosition()).x);
        if (glass->HasParent && aside < 0.45f) worth += 1 - aside / 2;
      }
      if (worth > most) best = degrees, most = worth;
    }
    return best;
  }

  void Win() override {
    const float degreesPerScreen = FindInScenes<HorizontalPositionInput>()->TouchInputSpeed * Screen::Width;
    const VovedOzadCannonManager& cannon = *VovedOzadCannonManager::Instance;
    for (Wait(0.4f);; Wait(1.1f)) {
      // Read before the drag, so a ball that is fired during it also ends the wait below.
      const int shots = cannon.UsedBallCountThisLevel;
      Drag(kThumb, kThumb + Vector2(FindBestTurn() / degreesPerScreen, 0), 0.5f);
      if (!cannon.Autofire) TapButton("Fire");
      WaitUntil([&] { return cannon.UsedBallCountThisLevel > shots; });
    }
  }
};

}  // namespace

PLAYER(VovedOzad, BarkeeperPlayer)
