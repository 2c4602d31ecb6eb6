#include "Tests/Games/Player.h"

#include "Games/ZaziZediv/ZaziZedivLogicController.h"

using namespace engine;

namespace {

// Knows each puzzle by heart. A move is a cell's column and row, and the way from there: down, left or right.
struct JuicePlayer : Player {
  JuicePlayer() {
    MeantErrors = {"unwinnable", "filled with wrong colors"};
    PortraitLevel = 4;
    PortraitShare = 0.9f;
  }

  void Play(const char* moves) {
    const ZaziZedivMainController& game = *ZaziZedivMainController::Instance;
    for (const std::string& move : SplitText(moves, " ")) {
      WaitUntil([&] { return game.LogicController->CanUseInput; });
      Wait(0.3f);
      const Vector3 cell = game.GridController->GetCell(move[0] - '0', move[1] - '0')->MyTransform->GetPosition();
      const Vector3 way = move[2] == 'd' ? Vector3(0, -1, 0) : Vector3(move[2] == 'r' ? 1 : -1, 0, 0);
      if (game.CurrentGameplayMode == ZaziZedivMainController::GameplayModeType::SolidMode) {
        Drag(OnScreen(cell), OnScreen(cell + way));
      } else {
        Tap(OnScreen(cell + way / 2));
      }
      Wait(0.1f);
    }
  }

  void Win() override {
    const char* const solutions[] = {
        "10d 11d 12r 10d 11d 00d 01d 00d 10d 20d", "10d 20d 11r 11d 21d 00d 01d 00d 10d 20d 01r",
        "00d 03r 00d 00d 20d 20d 11d 10d 12r 00d 10d 01r 20d",
        "20d 30d 21r 21l 11d 12d 13l 31l 21l 11d 12d 00d 10d 01r 11r 21d 22d 23r 01r 11r 21d 22d "
        "30d 31l 21l 11d 12l 00d 01r 11r 21d 22r 10d 20d 11r 11d 21d 00d 10d 01r 20d 30d 21r"};
    Play(solutions[(Level() - 1) % std::size(solutions)]);
    Wait(5);
  }
  void Lose() override { Play("20d 21d"); }
};

}  // namespace

PLAYER(ZaziZediv, JuicePlayer)
