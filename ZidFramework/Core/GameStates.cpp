#include "ZidFramework/Core/GameStates.h"

#include "Engine/Platform/StoredSettings.h"
#include "Publishing/Sdk/ChannelAds.h"
#include "Publishing/Sdk/SDKManager.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/Levels.h"

void GameLogic::OnCreated() {
  Instance = this;
  LevelManager::Instance->Initialize();
  Initialize();
}

DESCRIBE(GameLogic)
DESCRIBE(GameStateMenu)
DESCRIBE(GameStateSetup)
DESCRIBE(GameStateGameplay)
DESCRIBE(GameStatePaused)
DESCRIBE(GameStateLevelWon)
DESCRIBE(GameStateGameOver)
DESCRIBE(GameStatePostOver)

bool IsGamePaused() {
  const GameLogic* logic = GameLogic::Instance.Get();
  return logic && IsState<GameStatePaused>(logic->CurrentState);
}

// ------------------------------------------------------------------------------------------------ changes from content

void EffectChangeGameState::Execute() {
  GameState->ChangeToThisState();
  engine::LogInfo("开始游戏");
}

void EffectChangeGameState::ShowBannerAds() { ShowSlider(true); }

void EffectChangeGameState::ShowSlider(bool show) {
  if (engine::GetActiveScene()->Name != "GameplayScene_Quarnovex_RichText") return;
  const engine::Ref<engine::SceneObject> view = engine::FindObject("Quarnovex_Evolution_View");
  if (!view) return;
  if (auto slider = view->GetTransform().FindChild("Progress Canvas (initially inactive) (1)"))
    slider->GetObject().SetActive(show);
}

void EffectChangeGameState::HideBigNative() {
  ChannelAds::RestoreBanner();
  // Set by games whose win screen showed an ad.
  engine::StoredSettings::Delete("WinShowAds");
  engine::StoredSettings::Delete("GameEnd");
  engine::StoredSettings::Flush();
}

void EffectChangeGameState::WatchAdsExecute() {
  ChannelAds::WatchVideo({this, &EffectChangeGameState::OnVideoWatched});
}

void EffectChangeGameState::OnVideoWatched() {
  GameState->ChangeToThisState();
  SDKManager::Instance->ShowInters();
}

DESCRIBE(EffectChangeGameState, FIELDS(GameState),
         OPERATIONS(Execute, ShowBannerAds, ShowSlider, HideBigNative, WatchAdsExecute))

void StartGame::OnFirstFrame() { StartRoutine(StartCRT()); }

engine::Routine StartGame::StartCRT() {
  co_await engine::NextFrame();
  gameState->ChangeToThisState();
  gamePause->ChangeToThisState();
}

DESCRIBE(StartGame, FIELDS(gameState, gamePause))

void WinLoseGameEffect::WinGame() { GameplayManager::Instance->GameWon(); }
void WinLoseGameEffect::LoseGame() { GameplayManager::Instance->GameOver(); }

DESCRIBE(WinLoseGameEffect, OPERATIONS(WinGame, LoseGame))

// -------------------------------------------------------------------------------------------------------- about losses

void GameOverEffect::OnEnabled() {
  GameplayManager::Instance->OnGameOver.AddListener({this, &GameOverEffect::OnGameOver});
}

void GameOverEffect::OnDisabled() {
  if (auto manager = GameplayManager::Instance.GetStored())
    manager->OnGameOver.RemoveListener({this, &GameOverEffect::OnGameOver});
}

void GameOverEffect::OnGameOver(int levelIndex) { OnGameOverEvent.Invoke(); }

DESCRIBE(GameOverEffect, FIELDS(OnGameOverEvent))
DESCRIBE(GameOverPreventConditionBase)

bool GameOverPreventConditionLevelIndex::IsGameOverPrevented() {
  return !LevelManager::Instance->CanLoseByLevelIndex();
}

DESCRIBE(GameOverPreventConditionLevelIndex)
