/*
 * Starts the game's state machine and lets scene content drive it. Buttons and wired events change
 * the state directly or, for the end of a level, ask the gameplay manager, which may refuse. In
 * the other direction, a loss announced by the manager is passed on to a designers' event, and a
 * condition tells the manager when a loss isn't allowed.
 */
#include "ZidFramework/Core/GameStates.h"

#include "Engine/Platform/StoredSettings.h"
#include "Publishing/Sdk/ChannelAds.h"
#include "Publishing/Sdk/SDKManager.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/Levels.h"

using namespace engine;

DESCRIBE(GameLogic)

void GameLogic::OnCreated() {
  Instance = this;
  // The levels are initialized before the state machine, since the gameplay manager turns to them
  // as soon as it handles a state.
  LevelManager::Instance->Initialize();
  Initialize();
}

DESCRIBE(GameStateMenu)
DESCRIBE(GameStateSetup)
DESCRIBE(GameStateGameplay)
DESCRIBE(GameStatePaused)
DESCRIBE(GameStateLevelWon)
DESCRIBE(GameStateGameOver)
DESCRIBE(GameStatePostOver)

bool IsGamePaused() {
  const GameLogic* logic = GameLogic::Instance.Get();
  // Without a GameLogic there is no pause, so this can be asked in any scene.
  return logic && IsState<GameStatePaused>(logic->CurrentState);
}

// ------------------------------------------------------------------------------------------------ changes from content

DESCRIBE(EffectChangeGameState, FIELDS(GameState),
         OPERATIONS(Execute, ShowBannerAds, ShowSlider, HideBigNative, WatchAdsExecute))

void EffectChangeGameState::Execute() {
  GameState->ChangeToThisState();
  LogInfo("开始游戏");
}

void EffectChangeGameState::ShowBannerAds() { ShowSlider(true); }

void EffectChangeGameState::ShowSlider(bool show) {
  // The slider exists for one scene, found by its exact name; elsewhere, or if the view or its
  // child is missing, nothing happens.
  if (GetActiveScene()->Name != "GameplayScene_Quarnovex_RichText") return;
  const Ref<SceneObject> view = FindObject("Quarnovex_Evolution_View");
  if (!view) return;
  if (auto slider = view->GetTransform().FindChild("Progress Canvas (initially inactive) (1)"))
    slider->GetObject().SetActive(show);
}

void EffectChangeGameState::HideBigNative() {
  ChannelAds::RestoreBanner();
  // Set by games whose win screen showed an ad.
  StoredSettings::Delete("WinShowAds");
  StoredSettings::Delete("GameEnd");
  StoredSettings::Flush();
}

// The state stays as it is until the callback comes.
void EffectChangeGameState::WatchAdsExecute() { ChannelAds::WatchVideo({this, &Self::OnVideoWatched}); }

void EffectChangeGameState::OnVideoWatched() {
  GameState->ChangeToThisState();
  SDKManager::Instance->ShowInters();
}

DESCRIBE(StartGame, FIELDS(gameState, gamePause))

void StartGame::OnFirstFrame() { StartRoutine(StartCRT()); }

Routine StartGame::StartCRT() {
  // The gameplay manager begins to listen in its own OnFirstFrame, which may run after this one's;
  // a frame later it hears both changes.
  co_await NextFrame();
  gameState->ChangeToThisState();
  gamePause->ChangeToThisState();
}

DESCRIBE(WinLoseGameEffect, OPERATIONS(WinGame, LoseGame))

void WinLoseGameEffect::WinGame() { GameplayManager::Instance->GameWon(); }
// Outside gameplay the manager ignores both calls, and a loss can also be prevented.
void WinLoseGameEffect::LoseGame() { GameplayManager::Instance->GameOver(); }

// -------------------------------------------------------------------------------------------------------- about losses

DESCRIBE(GameOverEffect, FIELDS(OnGameOverEvent))

void GameOverEffect::OnEnabled() { GameplayManager::Instance->OnGameOver.AddListener({this, &Self::OnGameOver}); }

void GameOverEffect::OnDisabled() {
  // When a scene closes, the manager may be gone before this component.
  if (auto manager = GameplayManager::Instance.GetStored())
    manager->OnGameOver.RemoveListener({this, &Self::OnGameOver});
}

void GameOverEffect::OnGameOver(int levelIndex) { OnGameOverEvent.Invoke(); }

DESCRIBE(GameOverPreventConditionBase)

DESCRIBE(GameOverPreventConditionLevelIndex)

bool GameOverPreventConditionLevelIndex::IsGameOverPrevented() {
  // One true answer is enough for GameplayManager::CanLose to refuse the loss.
  return !LevelManager::Instance->CanLoseByLevelIndex();
}
