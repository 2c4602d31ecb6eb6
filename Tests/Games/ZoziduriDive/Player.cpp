/*
 * Plays the game by touch alone, one room after another. Win taps a room's camera button, swings
 * the view with the desk stick and then repeats Watch until the room holds no undamaged thief.
 * Watch hands each inactive trap with such a thief within 1.6 of it to Spring, which taps the
 * button carrying the trap's ID.
 */
#include "Tests/Games/Player.h"

#include "Games/ZoziduriDive/ZoziduriDiveDesk.h"
#include "Games/ZoziduriDive/ZoziduriDiveEnemies.h"

using namespace engine;

namespace {

// Goes through the rooms, looks round in each, and springs a trap when a thief is about to reach it.
struct WatchmanPlayer : Player {
  WatchmanPlayer() { LevelToLose = 0, PortraitLevel = 3, PortraitShare = 0.48f; }

  void Spring(const ZoziduriDiveReactionController& reaction) {
    for (const auto& button : FindAllInScenes<ZoziduriDiveButtonController>())
      if (button->GetID() == reaction.GetID()) Tap(OnScreen(button->GetTransform().GetPosition()));
  }
  // False when nobody is left there.
  bool Watch(const ZoziduriDiveLevelRoomController& room) {
    bool isThreatened = false;
    for (const auto& thief : room.FindAllInChildren<SlowMoRescueHumanoidController>(true)) {
      if (thief->IsDamaged()) continue;
      // Set before the distance is looked at, so a thief still far from a trap keeps Win waiting
      // in this room.
      isThreatened = true;
      for (const auto& reaction : room.GetReactions())
        if (!reaction->IsActive() &&
            Distance(reaction->GetTransform().GetPosition(), thief->GetTransform().GetPosition()) < 1.6f)
          Spring(*reaction);
    }
    return isThreatened;
  }

  void LookRound() {
    const Vector2 stick = OnScreen(FindObject("Desk Stick")->GetTransform().GetPosition());
    Down(stick);
    MoveTo(stick - Vector2(0.1f, 0), 0.5f);
    MoveTo(stick - Vector2(0.005f, 0), 0.5f);
    Up();
    Frame();
  }

  void Win() override {
    const auto level = FindInScenes<ZoziduriDiveLevelController>();
    for (int i = 0; i < level->GetRoomCount(); ++i) {
      // Buttons count from 1 and rooms from 0, so room 0 is watched through Camera Button 1.
      Tap(OnScreen(FindObject(Join("Camera Button ", i + 1))->GetTransform().GetPosition()));
      LookRound();
      while (Watch(*level->GetRoomAtIndex(i))) Frame();
      Wait(1.2f);
    }
  }
};

}  // namespace

PLAYER(ZoziduriDive, WatchmanPlayer)
