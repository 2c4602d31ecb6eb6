/*
 * Steps the game at a fixed frame rate with recorded touches, and notes the frame in which a level
 * was won or lost. Each step sends the touches that are due, sees that the present manager is
 * listened to, runs one world frame and turns an ending heard meanwhile into an outcome. What was
 * heard is kept outside the class, so replays share it.
 */
#include "ZidFramework/Play/Replay.h"

#include <cstdio>
#include <optional>

#include "Engine/Content/Pack.h"
#include "Engine/Platform/Screen.h"
#include "Engine/Scene/World.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/Levels.h"

using namespace engine;

namespace {

// Endings are listened for, not looked for: a game with an end screen of its own may win and go on within one frame.
Ref<GameplayManager> heardManager;
std::optional<LevelOutcome> heardEnding;  // in this frame

void HearState(Ref<State>, Ref<State> state) {
  const bool isWon = IsState<GameStateLevelWon>(state);
  // The index is read at the moment of the ending, as the game may have moved on to the next level
  // by the end of the frame.
  if (isWon || IsState<GameStateGameOver>(state))
    heardEnding = {LevelManager::Instance->GetCurrentLevelIndex() + 1, isWon};
}

void ListenForEnding() {
  heardEnding.reset();
  // A manager gets the listener once, however many frames it lives; only a different one is
  // listened to anew.
  if (!GameplayManager::Instance || GameplayManager::Instance.GetStored() == heardManager) return;
  heardManager = GameplayManager::Instance.GetStored();
  heardManager->OnGameStateChanged.AddListener(&HearState);
}

}  // namespace

std::string LevelOutcome::ToText() const {
  char text[64];
  std::snprintf(text, sizeof text, "level %d %s at %.1f s", Level, IsWon ? "won" : "lost",
                static_cast<double>(Frame) / Touch::kFramesPerSecond);
  return text;
}

void Replay::Add(Touch::Kind what, const Vector2& place) {
  // Half a frame keeps rounding from shifting a touch. Added after 10 frames it is stamped 10.5,
  // so on repeating it frame 10 leaves it and frame 11 sends it.
  _touches.push_back({(_frame + 0.5) / Touch::kFramesPerSecond, what, place});
}

bool Replay::Step() {
  ++_frame;
  for (; HasTouchesLeft() && _touches[_next].Time * Touch::kFramesPerSecond < _frame; ++_next) _touches[_next].Send();
  ListenForEnding();
  World::Get().Frame(1.0f / Touch::kFramesPerSecond);
  if (!heardEnding) return false;
  _outcomes.push_back({heardEnding->Level, heardEnding->IsWon, _frame});
  return true;
}

void OpenWithoutWindow(int sceneIndex) {
  Pack& pack = Pack::Get();
  Screen::Width = pack.GetScreenWidth();
  Screen::Height = pack.GetScreenHeight();
  World::Get().Open(pack.GetSceneName(sceneIndex), pack.GetScene(sceneIndex), sceneIndex);
}
