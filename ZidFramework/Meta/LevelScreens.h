#pragma once

#include "ZidFramework/Core/GameStates.h"

class LocalizationKeyAssign;
namespace engine {
class Canvas;
class CanvasGroup;
class Label;
}  // namespace engine

// Leads the player from screen to screen of a game with levels; the buttons of the stock `LevelGame` call it.
//
// The paused state serves three ends. Entered right after a level was built, it waits under the start screen;
// entered by the player, it shows the pause screen; otherwise it is the game's own, which brings a screen for it.
class LevelScreens : public engine::Component {
 public:
  bool ShowsLevelAtStart = true;  // it is built behind the start screen and waits, paused; off: it is built on Play
  engine::Ref<engine::SceneObject> StartScreen;
  engine::Ref<engine::SceneObject> PauseScreen;
  engine::Ref<engine::Canvas> PlayScreen;  // only hidden, so that the game's things on it live on through a pause
  engine::Ref<engine::SceneObject> PauseButton;
  engine::Ref<engine::Label> Title;  // gets the pack's
  engine::Ref<LocalizationKeyAssign> LevelNumber;
  engine::Ref<EffectChangeGameState> PostOver;

  void Play();  // from the start screen or the pause screen
  void Pause();
  void GoOn();    // to the next level after a win, else to the same one anew
  void GoHome();  // to the start screen

  void OnFirstFrame() override;

 private:
  enum class PauseKind { AtStart, ByPlayer, ByGame };

  void OnGameStart(int levelIndex);
  void OnStateChanged();
  void ShowLevelNumber(int levelIndex);
  void HideLargeAd();
  engine::Routine BuildLevelCRT();
  engine::Routine PlayCRT();

  PauseKind _pauseKind = PauseKind::ByGame;
  long long _frameOfSetup = -1;
  bool _isSettling = false;  // the level runs for a moment behind the start screen
  COMPONENT(LevelScreens, engine::Component)
};

// On an end screen, beside its CanvasGroup: it takes no touch in its first moments, so that a finger that still plays
// presses nothing that it hasn't seen.
class LateTouches : public engine::Component {
 public:
  float Delay = 0.5f;  // seconds
  engine::Ref<engine::CanvasGroup> Group;

  void OnEnabled() override;
  void OnReset() override;

 private:
  engine::Routine CRT();
  COMPONENT(LateTouches, engine::Component)
};

// Shows how to play in the first levels, until the player first touches the game.
class HintUntilTouched : public engine::Component {
 public:
  int LevelCount = 1;  // how many levels have it
  engine::Ref<engine::CanvasGroup> Hint;

  void OnFirstFrame() override;
  void OnFrame() override;

 private:
  void OnGameStart(int levelIndex);
  COMPONENT(HintUntilTouched, engine::Component)
};
