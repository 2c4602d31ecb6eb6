/*
 * Drives a whole game from a test: resets the world, opens the game's pack and lets the scripted
 * player act on a replay, frame by frame. Launch comes first, GetIntoPlay then taps through the
 * screens, and PlayLevel waits for a new outcome in Run. The last two hand their work to Let,
 * which sets a stop condition; Player::Frame checks it after a step and throws Enough, so the
 * endless loops here end inside Let.
 */
#include "Tests/Games/Match.h"

#include "Engine/Content/Pack.h"
#include "Engine/Math/Random.h"
#include "Engine/Platform/Device.h"
#include "Engine/Platform/StoredSettings.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/Levels.h"

using namespace engine;

Match::Match() { Someone->_replay = &Run; }

Match::~Match() {
  World::Get().Reset();
  Pack::Get().Close();
  std::set<std::string> told;
  // The log is read after the world is reset, so errors written while it is taken down count as
  // well. Ten different texts are reported at most.
  for (const LogRecord::Line& line : Logged.Lines) {
    const auto isIn = [&](const std::string& part) { return line.text.find(part) != std::string::npos; };
    if (line.level == LogLevel::Error && std::ranges::none_of(Someone->MeantErrors, isIn) && told.size() < 10 &&
        told.insert(line.text).second)
      ADD_FAILURE() << "error: " << line.text;
  }
}

void Match::Launch(int level, std::vector<Touch> touches) {
  World::Get().Reset();
  Pack::Get().Close();  // games write to their templates and data
  Pack::Get().Open(std::string("Content/") + kGame);
  if (level > 1) {
    // The stored index counts from 0: Launch(3) stores 2.
    StoredSettings::SetInt(LevelManager::PPKey_CurrentLevel, level - 1);
    StoredSettings::SetInt(TutorialManager::PPKey_DidPlayTutorial, 1);
  }
  Device::SetLocale(Locale);
  OpenWithoutWindow();
  // Assigned in place, so the player's pointer to Run, set in the constructor, stays good.
  Run = Replay(std::move(touches));
  Someone->_isDown = false;
  Someone->Wait(1);
}

bool Match::IsInPlay() { return GameplayManager::Instance && GameplayManager::Instance->IsInGameplay(); }

void Match::GetIntoPlay() {
  const auto tapOn = [this] {
    for (;; Someone->Frame()) {
      Someone->BetweenLevels();
      for (const std::string& name : Someone->Buttons) {
        const Ref<SceneObject> button = Player::FindTouchable(name);
        if (!button) continue;
        Someone->Tap(Player::OnScreen(*button));
        Someone->Wait(0.5f);
        break;
      }
    }
  };
  // Some games pass through play for a few frames on their way to the start screen.
  int frames = 0;
  // The count goes back to 0 in a frame out of play, so the fourth frame of play in a row ends the
  // tapping.
  if (!IsInPlay()) Let(tapOn, 60, [&] { return (frames = IsInPlay() ? frames + 1 : 0) > 3; });
  if (!IsInPlay()) throw std::runtime_error("none of the player's Buttons leads into play");
}

Match::Ending Match::PlayLevel(void (Player::*way)(), float seconds) {
  // Run keeps the outcomes since the launch, so a longer list, not a filled one, means that this
  // level has ended.
  const std::size_t before = Run.GetOutcomes().size();
  const auto hasEnded = [&] { return Run.GetOutcomes().size() > before; };
  const auto play = [&] {
    if (way) (*Someone.*way)();
    for (;;) Someone->Frame();
  };
  Let(play, seconds > 0 ? seconds : Someone->Patience, hasEnded);
  return !hasEnded() ? Ending::None : Run.GetOutcomes().back().IsWon ? Ending::Won : Ending::Lost;
}

void Match::Let(const std::function<void()>& act, float seconds) {
  Let(act, seconds, [] { return false; });
}

void Match::Let(const std::function<void()>& act, float seconds, const std::function<bool()>& isEnough) {
  const int last = Run.GetFrame() + static_cast<int>(seconds * Touch::kFramesPerSecond);
  // Holds references to last and isEnough, which die with this call, so it must be cleared before
  // Let returns.
  Someone->_hasSeenEnough = [&] { return isEnough() || Run.GetFrame() >= last; };
  try {
    act();
  } catch (const Player::Enough&) {
  } catch (const std::exception& failure) {
    ADD_FAILURE() << "the player failed at " << Run.GetFrame() / 60.0 << " s: " << failure.what();
  }
  Someone->_hasSeenEnough = nullptr;
  Someone->Up();
}

int Match::CountIdleWins(int level, int starts) {
  int wins = 0;
  for (int start = 1; start <= starts; ++start) {
    Launch(level);
    // Seeded after Launch, so draws made during the launch don't shift the chances of this start.
    Random::Seed(start);
    GetIntoPlay();
    wins += PlayLevel(nullptr, 90) == Ending::Won;
  }
  return wins;
}

int Match::CountLevels() const {
  if (Someone->Levels > 0) return Someone->Levels;
  return static_cast<int>(LevelManager::Instance->LevelDataManager->LevelData.size());
}
