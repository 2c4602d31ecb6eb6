/*
 * Answers each question with a response of the wanted kind, correct for Win and incorrect for
 * Lose, in a loop that has no end of its own.
 */
#include "Tests/Games/Player.h"

#include "Games/Simulation/SimulationViews.h"

using namespace engine;

namespace {

// Reads the answers for a moment, and knows the stories.
struct ListenerPlayer : Player {
  ListenerPlayer() { PortraitLevel = 2, PortraitShare = 0.87f; }

  void Answer(SimulationChoiceData::ResponseType response) {
    for (;; Wait(1)) {
      WaitUntil([] { return !!FindTouchable("Answer"); });
      Wait(1.2f);
      // If no button has the wanted response nothing is tapped, and the loop looks again a second
      // later.
      for (const auto& button : FindAllInScenes<SimulationChoiceButton>())
        if (button->GetData().Response == response) {
          Tap(OnScreen(button->GetObject()));
          break;
        }
    }
  }

  void Win() override { Answer(SimulationChoiceData::ResponseType::Correct); }
  void Lose() override { Answer(SimulationChoiceData::ResponseType::Incorrect); }
};

}  // namespace

PLAYER(Simulation, ListenerPlayer)
