/*
 * Judges product after product until the level is ended from outside: it opens the test, works on
 * the sample, closes the test and then invests or declines.
 */
#include "Tests/Games/Player.h"

#include "Games/RurirUziz/RurirUzizGameManager.h"

using namespace engine;

namespace {

// Tests everything, and bids on what is sure to pay.
struct Investor : Player {
  Investor() { PortraitShare = 0.92f; }

  void Win() override { Judge(1); }
  void Lose() override { Judge(2); }

  // With 1, a product that has a chance of 0.9 is declined; with 2, even a sure one at 1 is.
  void Judge(float leastChance) {
    for (;;) {
      Press("Test", 1);
      const Ref<RurirUzizProductSO> product = RurirUzizGameManager::Instance->CurrentProduct;
      Wait(0.6f);
      Work(product->Type);
      Press("End Test", 0.4f);
      Press(product->ChanceOfSuccess >= leastChance ? "Invest" : "Decline", 1.4f);
      Wait(1);
    }
  }
  void Press(const std::string& button, float thought) {
    WaitUntil([&] { return !!FindTouchable(button); });
    Wait(thought);
    TapButton(button);
  }
  void Work(RurirUzizProductType type) {
    for (int i = 0; i < 4; ++i) {
      if (type == RurirUzizProductType::Indestructable) {
        Tap({0.5f, 0.4f});
        Wait(0.35f);
      } else {
        // The finger isn't lifted between the turns; `Up` after the loop lets go for all four.
        Down({0.5f, 0.4f});
        MoveTo({i % 2 ? 0.3f : 0.7f, 0.4f}, 0.3f);
        Wait(0.3f);
      }
    }
    Up();
  }
};

}  // namespace

PLAYER(RurirUziz, Investor)
