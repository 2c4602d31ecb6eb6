/*
 * Runs a level from setup to takedown by listening to the state machine. OnStateChanged does the
 * work of a change and then tells the other listeners; OnPostStateChanged moves on from the states
 * that don't last. GameWon and GameOver decide the end, change the state and stop the behaviours,
 * while LevelManager's Next carries the choice of the next level from there to the following
 * setup. _isLevelStanding makes sure that a level left by an unusual way is still taken down
 * before another is set up.
 */
#include "ZidFramework/Core/GameplayManager.h"

#include "Engine/Scene/Time.h"
#include "Engine/Scene/World.h"
#include "ZidFramework/Core/Levels.h"
#include "ZidFramework/Core/ThisLevel.h"

using namespace engine;

namespace {

template <class T>
bool IsGameIn() {
  return IsState<T>(GameLogic::Instance->CurrentState);
}

// Written by OnStateChanged on entering the pause. Compared with the current frame, it tells a win
// or loss decided in the very frame of the pause from one reported later, which is dropped.
PerRun<long long> frameOfPause;

// What a game had decided when the pause came between is told only once, and would leave a level that can't end.
bool HasJustPaused() { return IsGameIn<GameStatePaused>() && *frameOfPause == Time::Frame; }

// Set as long as this lives.
struct Flag {
  // Cleared by the destructor, so an early return or an exception can't leave the flag set and
  // block every later end of a level.
  bool& isSet;
  explicit Flag(bool& flag) : isSet(flag) { isSet = true; }
  ~Flag() { isSet = false; }
};

// Calls the same method again after the pause, where all its checks are made anew: if the player
// went to the menu instead, nothing is won or lost.
Routine EndAfterPause(void (GameplayManager::*end)()) {
  while (IsGameIn<GameStatePaused>()) co_await NextFrame();
  (GameplayManager::Instance.Get()->*end)();
}

}  // namespace

DESCRIBE(GameplayManager,
         FIELDS(GameplayBehaviourList, GameOverPreventConditionList, ShouldSetupGameplayInMenu, OverridePreventLose,
                ShouldAutoGoToNextState, CustomStateAfterOver),
         OPERATIONS(GameWon, GameOver, GoToSetup, GoToMenu, DoResetLevelKeepScore, DoNextLevelKeepScore,
                    ProgressToNextState, SetFromOverWonToMenuLevelFlag, Pause, Resume, Stop, Unsetup))

bool GameplayManager::IsInMenu() const { return IsGameIn<GameStateMenu>(); }
// What goes with a scene that closes neither wins nor loses: everything in it is switched off by then.
bool GameplayManager::IsInGameplay() const { return IsGameIn<GameStateGameplay>() && GetObject().IsActive(); }
bool GameplayManager::IsGameWon() const { return IsGameIn<GameStateLevelWon>(); }
bool GameplayManager::WasGameWon() const { return IsState<GameStateLevelWon>(GameLogic::Instance->LastState); }
bool GameplayManager::IsGameLost() const { return IsGameIn<GameStateGameOver>(); }

bool GameplayManager::CanLose() const {
  // The first condition that objects decides. Empty entries are passed over, and with an empty
  // list a loss is allowed.
  for (const Ref<GameOverPreventConditionBase>& condition : GameOverPreventConditionList)
    if (condition && condition->IsGameOverPrevented()) return false;
  return true;
}

void GameplayManager::OnCreated() { Instance = this; }

void GameplayManager::OnFirstFrame() {
  GameLogic& logic = *GameLogic::Instance;
  logic.OnStateChanged.AddListener({this, &Self::OnStateChanged});
  // No change has been heard for the state the game began in, so it is handled by hand, with null
  // as the last state; EnterMenu takes that for an ordinary arrival.
  OnStateChanged(nullptr, logic.CurrentState);  // the game may begin in any state
  logic.OnPostStateChanged.AddListener({this, &Self::OnPostStateChanged});
}

// ------------------------------------------------------------------------------------------------ changes of the state

void GameplayManager::OnStateChanged(Ref<State> lastState, Ref<State> newState) {
  const bool wasMenu = IsState<GameStateMenu>(lastState);
  const bool wasPaused = IsState<GameStatePaused>(lastState);
  const bool isMenu = IsState<GameStateMenu>(newState);
  const bool isSetup = IsState<GameStateSetup>(newState);
  const bool isGameplay = IsState<GameStateGameplay>(newState);

  // Set before the setup below, whose listeners may already ask for it.
  if (isSetup) _didSetupStateComeFromMenu = wasMenu;
  if ((isMenu || isSetup) && _isLevelStanding) Unsetup(isMenu);  // it was left by another way than post-over
  if (isMenu) EnterMenu(lastState);
  // From a menu that has set up the level behind it, a second setup would choose the level again.
  if (isSetup && !(wasMenu && ShouldSetupGameplayInMenu)) SetupFromSetupState();
  if (isGameplay) ++_playCount;
  // Coming back from the pause counts as a play but doesn't start the level again.
  if (isGameplay && !wasPaused) GameStart();
  if (IsState<GameStatePaused>(newState)) {
    // The clock changes first, so behaviours find it at 0 in Pause and back at 1 in Resume.
    // Leaving the pause for the menu also restores it, but without Resume, as the level was
    // already taken down above.
    Time::Scale = 0;
    *frameOfPause = Time::Frame;
    Pause();
  } else if (wasPaused) {
    Time::Scale = 1;
    if (isGameplay) Resume();
  }
  if (IsState<GameStatePostOver>(newState)) Unsetup(false);
  if (wasMenu && !isMenu) OnMenuExited.Invoke();
  OnGameStateChangedStateless.Invoke();
  OnGameStateChanged.Invoke(lastState, newState);
}

void GameplayManager::EnterMenu(const Ref<State>& lastState) {
  ShowFollowingLevel();
  // Setup and announcement differ by origin. After a win the level may be set up, but
  // OnMenuEntered stays silent; from gameplay or setup, neither happens.
  const bool isAnnounced = !lastState || IsState<GameStatePaused>(lastState) || IsState<GameStatePostOver>(lastState) ||
                           IsState<GameStateGameOver>(lastState);
  if (ShouldSetupGameplayInMenu && (isAnnounced || IsState<GameStateLevelWon>(lastState))) {
    _didCallSetupFromMenu = true;
    SetupFromSetupState();
  }
  if (isAnnounced) OnMenuEntered.Invoke(ShouldSetupGameplayInMenu);
}

// Between two levels, a menu already tells of the one to come.
void GameplayManager::ShowFollowingLevel() {
  // Next is checked first, so a level that is to be repeated stays the current one.
  LevelManager& levels = *LevelManager::Instance;
  if (levels.Next == NextLevel::Following) levels.GoToFollowingLevel();
}

void GameplayManager::OnPostStateChanged(Ref<State> lastState, Ref<State> newState) {
  if (IsState<GameStateSetup>(newState)) {
    // Setup lasts no longer than its own handling, while post-over waits a frame.
    GameLogic::Instance->ChangeState<GameStateGameplay>();
  } else if (IsState<GameStatePostOver>(newState)) {
    StartRoutine(ProgressToNextStateCRT());
  }
}

Routine GameplayManager::ProgressToNextStateCRT() {
  co_await NextFrame();
  // Somebody may have moved on meanwhile.
  if (ShouldAutoGoToNextState && IsGameIn<GameStatePostOver>()) ProgressToNextState();
}

void GameplayManager::ProgressToNextState() {
  GameLogic& logic = *GameLogic::Instance;
  if (!CustomStateAfterOver) {
    logic.ChangeState<GameStateSetup>();
    return;
  }
  // No setup follows directly that would choose the next level, so it is chosen before the custom
  // state is entered.
  ShowFollowingLevel();
  logic.ChangeState(CustomStateAfterOver);
}

// ------------------------------------------------------------------------------------------------ the steps of a level

void GameplayManager::SetupFromSetupState() {
  const LevelManager& levels = *LevelManager::Instance;
  const bool isFollowing = levels.IsFollowingLevelNext();
  // Translates Next into three answers. For AgainWithScore, with no following level due, they are
  // false, true, false: the index is chosen without advancing, the score is kept and
  // OnSessionStart is sent.
  SetupGameplay(isFollowing, isFollowing || levels.Next == NextLevel::AgainWithScore,
                levels.Next == NextLevel::CurrentAfterWin);
}

void GameplayManager::SetupGameplay(bool isNextLevel, bool keepScore, bool didGoOverToMenuSetLevel) {
  // After SetFromOverWonToMenuLevelFlag the current level is already the right one. Its index is
  // left alone, but listeners are told of an advance with the score kept.
  if (!didGoOverToMenuSetLevel) LevelManager::Instance->SetNewCurrentLevelIndex(isNextLevel);
  const bool didAdvance = isNextLevel || didGoOverToMenuSetLevel;
  OnSetupGameplayDone.Invoke(didAdvance, keepScore || didGoOverToMenuSetLevel);
  if (!didAdvance) OnSessionStart.Invoke();
}

void GameplayManager::GameStart() {
  _isLevelStanding = true;
  // From here on, repeating the level is the default; a loss or an early exit keeps it unless
  // somebody sets Next.
  LevelManager::Instance->Next = NextLevel::Again;
  ThisLevel::Begin();
  OnGameStart.Invoke(LevelManager::Instance->GetCurrentLevelIndex());
  // Comes after ThisLevel::Begin and OnGameStart, so behaviours are set up in a level that has
  // already begun.
  CallEach(GameplayBehaviourList, &GameplayBehaviourBase::Setup);
  _didCallSetupFromMenu = false;
}

void GameplayManager::Pause() { CallEach(GameplayBehaviourList, &GameplayBehaviourBase::Pause); }
void GameplayManager::Resume() { CallEach(GameplayBehaviourList, &GameplayBehaviourBase::Resume); }

void GameplayManager::Stop() {
  OnGameStop.Invoke();
  CallEach(GameplayBehaviourList, &GameplayBehaviourBase::Stop);
}

void GameplayManager::Unsetup(bool isQuittingGameplay) {
  // Lowered first, so that a change to menu or setup made during the takedown, or right after it,
  // doesn't take the level down again.
  _isLevelStanding = false;
  World::Guard(*this, [&] {  // whoever fails, the level ends
    CallEach(GameplayBehaviourList, &GameplayBehaviourBase::Unsetup, isQuittingGameplay);
    OnUnsetup.Invoke(isQuittingGameplay);
  });
  // Behaviours and listeners come before this, so they still work within the level; both calls
  // here also run when one of them failed.
  ThisLevel::End();
  LevelManager::Instance->SaveNextLevel();
}

// ------------------------------------------------------------------------------------------------- what moves the game

void GameplayManager::GameWon() {
  // In the frame of the pause the win is put off, and the next line then returns because the state
  // isn't gameplay.
  if (HasJustPaused()) ThisLevel::Run(EndAfterPause(&Self::GameWon));
  // _isEnding keeps a listener of OnGameWon from calling GameOver, or GameWon again, while the
  // state is still gameplay.
  if (!IsInGameplay() || _isEnding) return;
  const Flag ending(_isEnding);
  LevelManager& levels = *LevelManager::Instance;
  if (!levels.HasLevel()) return;  // nor is there anything to win
  OnGameWon.Invoke(levels.GetCurrentLevelIndex());
  // Stored before the state changes, so the progress is saved by the time anybody reacts to the
  // win. The event above still gets the index of the level that was won.
  levels.Next = NextLevel::Following;
  levels.SaveNextLevel();
  GameLogic::Instance->ChangeState<GameStateLevelWon>();
  // By now the state has changed, so behaviours can ask in Stop how the level ended.
  Stop();
}

void GameplayManager::GameOver() {
  if (HasJustPaused()) ThisLevel::Run(EndAfterPause(&Self::GameOver));
  if (!IsInGameplay() || _isEnding) return;
  // A refused loss sends no event and leaves the state alone: play goes on.
  if (OverridePreventLose || !CanLose()) {
    Log(LogLevel::Error, "GameOver() - OverridePreventLose is true", &GetObject());
    return;
  }
  const Flag ending(_isEnding);
  OnGameOver.Invoke(LevelManager::Instance->GetCurrentLevelIndex());
  // Unlike a win, a loss doesn't touch Next, so what GameStart or somebody since has put there is
  // saved.
  LevelManager::Instance->SaveNextLevel();
  GameLogic::Instance->ChangeState<GameStateGameOver>();
  Stop();
}

void GameplayManager::EndGame(bool isWon) {
  if (isWon) {
    GameWon();
  } else {
    GameOver();
  }
}

void GameplayManager::GoToSetup() { GameLogic::Instance->ChangeState<GameStateSetup>(); }

void GameplayManager::GoToMenu() {
  // The behaviours are taken down while the old state still holds; OnStateChanged then finds no
  // standing level.
  Unsetup(true);
  GameLogic::Instance->ChangeState<GameStateMenu>();
}

void GameplayManager::GoToSetupThroughMenu() {
  // Done here with false because the player comes straight back; left to OnStateChanged, the
  // change to the menu would pass true.
  Unsetup(false);
  GameLogic::Instance->ChangeState<GameStateMenu>();
  StartRoutine(LeaveMenuCRT());
}

Routine GameplayManager::LeaveMenuCRT() {
  co_await NextFrame();  // until then the old level's objects can still be found
  // If somebody has left the menu during that frame, their choice stands.
  if (IsInMenu()) GoToSetup();
}

void GameplayManager::DoResetLevelKeepScore() {
  // Next has to be set before the change, since the takedown in post-over saves it and the setup
  // after that reads it.
  LevelManager::Instance->Next = NextLevel::AgainWithScore;
  GameLogic::Instance->ChangeState<GameStatePostOver>();
}

void GameplayManager::DoNextLevelKeepScore() {
  LevelManager::Instance->Next = NextLevel::Following;
  GameLogic::Instance->ChangeState<GameStatePostOver>();
}

// To be called before the next setup; the next GameStart puts Next back to Again.
void GameplayManager::SetFromOverWonToMenuLevelFlag() { LevelManager::Instance->Next = NextLevel::CurrentAfterWin; }

DESCRIBE(GameplayManagerEditorTestBridge,
         FIELDS(LoseKey, WinKey, RestartKey, PauseResumeKey, ResetAndPlayFirstLevelKey, ResumePostOverKey))
