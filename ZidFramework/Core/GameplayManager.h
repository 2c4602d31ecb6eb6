#pragma once

#include <vector>

#include "ZidFramework/Core/GameStates.h"
#include "ZidFramework/Core/GameplayBehaviours.h"
#include "ZidFramework/Core/TestBridgeBase.h"

// Turns the changes of the game's state into calls on the level's behaviours and into the events that everybody else
// listens to. A level ends only through GameWon and GameOver, and is always taken down before the next one is chosen.
class GameplayManager : public engine::Component {
 public:
  inline static Singleton<GameplayManager> Instance;

  SafeEvent<bool, bool> OnSetupGameplayDone;  // the level advanced; the score is kept
  SafeEvent<> OnSessionStart;                 // a level was set up without advancing
  SafeEvent<int> OnGameStart;                 // these three: the current level index
  SafeEvent<int> OnGameOver;
  SafeEvent<int> OnGameWon;
  SafeEvent<bool> OnUnsetup;      // whether the player leaves for the menu
  SafeEvent<> OnGameStop;         // after a win or a loss, before the behaviours stop
  SafeEvent<bool> OnMenuEntered;  // whether the level was set up in the menu
  SafeEvent<> OnMenuExited;
  SafeEvent<> OnGameStateChangedStateless;  // these two: after the manager did its own work
  SafeEvent<engine::Ref<State>, engine::Ref<State>> OnGameStateChanged;  // last, new

  std::vector<engine::Ref<GameplayBehaviourBase>> GameplayBehaviourList;
  std::vector<engine::Ref<GameOverPreventConditionBase>> GameOverPreventConditionList;
  bool ShouldSetupGameplayInMenu = false;   // the level already stands behind the menu
  bool OverridePreventLose = false;         // nobody can lose
  bool ShouldAutoGoToNextState = true;      // on from post-over after one frame
  engine::Ref<State> CustomStateAfterOver;  // after post-over, instead of the next setup

  bool IsInMenu() const;
  bool IsInGameplay() const;
  bool IsGameWon() const;
  bool WasGameWon() const;  // in the state before this one
  bool IsGameLost() const;
  bool IsGameStateFinished() const { return IsGameWon() || IsGameLost(); }
  bool DidCallSetupFromMenu() const { return _didCallSetupFromMenu; }  // and play has not begun since
  bool DidSetupStateComeFromMenu() const { return _didSetupStateComeFromMenu; }
  bool CanLose() const;
  int GetPlayCount() const { return _playCount; }  // how often play began or went on: fingers may have moved meanwhile

  // Outside gameplay these two do nothing, nor while one of them is at work.
  void GameWon();
  void GameOver();
  void EndGame(bool isWon);  // by one of them

  void GoToSetup();
  void GoToMenu();              // after a win, the next level waits there
  void GoToSetupThroughMenu();  // takes a frame, like the way over post-over, but without its rewards and ads
  void DoResetLevelKeepScore();
  void DoNextLevelKeepScore();
  void ProgressToNextState();            // on from post-over
  void SetFromOverWonToMenuLevelFlag();  // a win has already led to the current level

  // The steps of a level. Pause and Resume only tell the behaviours; the game is paused by its state.
  void SetupFromSetupState();
  void SetupGameplay(bool isNextLevel, bool keepScore, bool didGoOverToMenuSetLevel);
  void GameStart();
  void Pause();
  void Resume();
  void Stop();
  void Unsetup(bool isQuittingGameplay);

  void OnCreated() override;
  void OnFirstFrame() override;

 private:
  void OnStateChanged(engine::Ref<State> lastState, engine::Ref<State> newState);
  void OnPostStateChanged(engine::Ref<State> lastState, engine::Ref<State> newState);
  void EnterMenu(const engine::Ref<State>& lastState);
  void ShowFollowingLevel();
  engine::Routine ProgressToNextStateCRT();
  engine::Routine LeaveMenuCRT();

  int _playCount = 0;
  bool _isLevelStanding = false;  // from Setup to Unsetup
  bool _isEnding = false;
  bool _didCallSetupFromMenu = false;
  bool _didSetupStateComeFromMenu = false;
  COMPONENT(GameplayManager, engine::Component)
};

class GameplayManagerEditorTestBridge : public TestBridgeBase {
 public:
  engine::KeyCode LoseKey = engine::KeyCode::Q;
  engine::KeyCode WinKey = engine::KeyCode::W;
  engine::KeyCode RestartKey = engine::KeyCode::R;
  engine::KeyCode PauseResumeKey = engine::KeyCode::Space;
  engine::KeyCode ResetAndPlayFirstLevelKey = engine::KeyCode::E;
  engine::KeyCode ResumePostOverKey = engine::KeyCode::S;
  COMPONENT(GameplayManagerEditorTestBridge, TestBridgeBase)
};
