#pragma once

#include "Tests/Games/Player.h"
#include "Tests/Play.h"

// A game as a player has it: its pack, and its player. The fixture of the tests that every game must pass, and of a
// game's own that need the whole pack:
//
//   TEST_F(Match, CoinsPay) { Launch(2); GetIntoPlay(); PlayLevel(&Player::Win, 5); EXPECT_GT(Coins(), 0); }
//
// It fails if the log holds an error that the game doesn't mean to write.
class Match : public Play {
 protected:
  Match();
  ~Match() override;

  // A first start of the program, but for the stored level; up to its first screen.
  void Launch(int level = 1, std::vector<engine::Touch> touches = {});
  void GetIntoPlay();  // through whatever screens there are; throws if they lead nowhere
  // Lets the player at the level until it ends, or for so many seconds. Without a way to play, nothing is touched.
  enum class Ending { None, Won, Lost };
  Ending PlayLevel(void (Player::*way)(), float seconds = 0);
  void Let(const std::function<void()>& act, float seconds);  // the player do something else, for so long at most

  // Of so many first starts, each with its own chances, those in which the untouched level is won.
  int CountIdleWins(int level, int starts);

  int CountLevels() const;
  static bool IsInPlay();

  std::unique_ptr<Player> Someone = MakePlayer();
  Replay Run;
  std::string Locale = "en-US";  // of the device, at the next launch

 private:
  void Let(const std::function<void()>& act, float seconds, const std::function<bool()>& isEnough);
};
