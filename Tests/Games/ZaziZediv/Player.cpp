/*
 * Wins and loses the puzzle by replaying fixed moves. Win picks the list for the current level and
 * hands it to Play, and Lose hands over two other moves. Play holds each move back until the game
 * accepts input, then turns it into a drag or a tap, depending on the level's mode.
 */
#include "Tests/Games/Player.h"

#include "Games/ZaziZediv/ZaziZedivLogicController.h"

using namespace engine;

namespace {

// Knows each puzzle by heart. A move is a cell's column and row, and the way from there: up, down, left or right.
struct JuicePlayer : Player {
  JuicePlayer() {
    MeantErrors = {"unwinnable", "filled with wrong colors"};
    PortraitLevel = 6;
    PortraitShare = 0.955f;
  }

  void Play(const char* moves) {
    const ZaziZedivMainController& game = *ZaziZedivMainController::Instance;
    for (const std::string& move : SplitText(moves, " ")) {
      WaitUntil([&] { return game.LogicController->CanUseInput; });
      Wait(0.3f);
      // Column and row are one digit each: in "12r" they are 1 and 2, and r gives a way of (1, 0).
      const Vector3 cell = game.GridController->GetCell(move[0] - '0', move[1] - '0')->MyTransform->GetPosition();
      const Vector3 way((move[2] == 'r') - (move[2] == 'l'), (move[2] == 'u') - (move[2] == 'd'), 0);
      if (game.CurrentGameplayMode == ZaziZedivMainController::GameplayModeType::SolidMode) {
        Drag(OnScreen(cell), OnScreen(cell + way));
      } else {
        // Half a step from the cell lies the edge it shares with its neighbour, and there the gate
        // is tapped.
        Tap(OnScreen(cell + way / 2));
      }
      Wait(0.1f);
    }
  }

  void Win() override {
    const char* const solutions[] = {
        "10d 11d 12r 10d 11d 00d 01d 00d 10d 20d",
        "10d 20d 11r 11d 21d 00d 01d 00d 10d 01r 20d",
        "00d 01d 02r 12d 13r 01d 02r 12d 13l 00d 01d 02r 12d 10d 11l 01d 02r 10d 11r 21d 11l 01d 00d 01r 20d 11r 00d",
        "00d 03r 00d 00d 20d 20d 11d 10d 12r 00d 10d 01r 20d",
        "20d 30d 21r 21l 11d 12d 13l 31l 21l 11d 12d 00d 10d 01r 11r 21d 22d 23r 01r 11r 21d 22d "
        "30d 31l 21l 11d 12l 00d 01r 11r 21d 22r 10d 20d 11r 11d 21d 20d 30d 21r 21l 31l 00d 30d",
        "20d 30d 21r 31d 32d 33l 23l 13u 12r 00d 01d 02d 03r 13u 12r 21r 31d 32d 33l 23l 20d 21r 31d 32d 33l "
        "00d 01r 11r 30d 21r 31d 32d 21l 11l 01d 02d 00d 01d 30d 31d 00d 10d 01r 20d 30d"};
    // Six lists serve all levels by wrapping round, so level 7 replays the first.
    Play(solutions[(Level() - 1) % std::size(solutions)]);
    Wait(5);
  }
  void Lose() override { Play("20d 21d"); }
};

}  // namespace

PLAYER(ZaziZediv, JuicePlayer)
