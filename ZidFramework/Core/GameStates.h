#pragma once

#include "ZidFramework/Core/Singleton.h"
#include "ZidFramework/Core/StateMachine.h"

// The game's one state machine.
class GameLogic : public StateMachine {
 public:
  inline static Singleton<GameLogic> Instance;

  void OnCreated() override;
  COMPONENT(GameLogic, StateMachine)
};

// What the changes between the game's states mean is the gameplay manager's business.
class GameStateMenu : public State {
  COMPONENT(GameStateMenu, State)
};
class GameStateSetup : public State {  // the level is chosen and set up; gameplay follows at once
  COMPONENT(GameStateSetup, State)
};
class GameStateGameplay : public State {
  COMPONENT(GameStateGameplay, State)
};
class GameStatePaused : public State {
  COMPONENT(GameStatePaused, State)
};
class GameStateLevelWon : public State {
  COMPONENT(GameStateLevelWon, State)
};
class GameStateGameOver : public State {
  COMPONENT(GameStateGameOver, State)
};
class GameStatePostOver : public State {  // the level is taken down
  COMPONENT(GameStatePostOver, State)
};

// Play is paused: the clock stands still until the state changes. Whoever slows the game down leaves it alone till
// then.
bool IsGamePaused();

// Changes the state for buttons and events that designers wire, and shows the ads that go with it.
class EffectChangeGameState : public engine::Component {
 public:
  engine::Ref<State> GameState;

  void Execute();

  void ShowBannerAds();
  void ShowSlider(bool show);  // the progress bar that shares its place with the banner
  void HideBigNative();
  void WatchAdsExecute();  // changes the state once a rewarded video was watched

 private:
  void OnVideoWatched();
  COMPONENT(EffectChangeGameState, engine::Component)
};

// Enters two states, one after the other, one frame after the scene began.
class StartGame : public engine::Component {
 public:
  engine::Ref<State> gameState;
  engine::Ref<State> gamePause;

  void OnFirstFrame() override;

 private:
  engine::Routine StartCRT();
  COMPONENT(StartGame, engine::Component)
};

// Ends the level for events that designers wire.
class WinLoseGameEffect : public engine::Component {
 public:
  void WinGame();
  void LoseGame();
  COMPONENT(WinLoseGameEffect, engine::Component)
};

class GameOverEffect : public engine::Component {
 public:
  engine::SceneEvent OnGameOverEvent;

  void OnEnabled() override;
  void OnDisabled() override;

 private:
  void OnGameOver(int levelIndex);
  COMPONENT(GameOverEffect, engine::Component)
};

// A reason for which the gameplay manager refuses a loss.
class GameOverPreventConditionBase : public engine::Component {
 public:
  virtual bool IsGameOverPrevented() = 0;
  COMPONENT(GameOverPreventConditionBase, engine::Component)
};

// The first levels can't be lost, see LevelManager::MaxLevelIndexToPreventGameOver.
class GameOverPreventConditionLevelIndex : public GameOverPreventConditionBase {
 public:
  bool IsGameOverPrevented() override;
  COMPONENT(GameOverPreventConditionLevelIndex, GameOverPreventConditionBase)
};
