/*
 * Switches the start, pause and play screens as the game's state changes, and turns button presses
 * into such changes. The buttons' methods mostly leave the screens alone: they move the game to
 * another state, and the listener bound in OnFirstFrame sets the screens anew from that state and
 * the kind of pause. If the level is to be seen at the start, entering the menu also starts a
 * routine that builds it, lets it run for a moment and pauses it. Two small components beside it
 * delay touches on a group and hide a hint once the pointer is pressed.
 */
#include "ZidFramework/Meta/LevelScreens.h"

#include "Engine/Content/Pack.h"
#include "Engine/Interface/Canvas.h"
#include "Engine/Interface/Label.h"
#include "Engine/Scene/Time.h"
#include "Publishing/Sdk/SDKManager.h"
#include "ZidFramework/Core/FillOwn.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/InputManagers.h"
#include "ZidFramework/Core/Levels.h"
#include "ZidFramework/Core/PlayedTime.h"
#include "ZidFramework/Core/PrimaryPointer.h"
#include "ZidFramework/Meta/LocalizationAssigners.h"

using namespace engine;

DESCRIBE(LevelScreens,
         FIELDS(ShowsLevelAtStart, StartScreen, PauseScreen, PlayScreen, PauseButton, Title, LevelNumber, PostOver),
         OPERATIONS(Play, Pause, GoOn, GoHome))

void LevelScreens::OnFirstFrame() {
  if (Title->Text.empty()) Title->Text = Pack::Get().GetTitle();
  const int last = static_cast<int>(PlayScreen->GetTransform().GetChildren().size()) - 1;
  PauseButton->GetTransform().SetSiblingIndex(last);  // over whatever the game put there

  LevelManager& levels = *LevelManager::Instance;
  levels.OnCurrentLevelIndexChanged.AddListener({this, &Self::ShowLevelNumber});
  ShowLevelNumber(levels.GetCurrentLevelIndex());

  GameplayManager& manager = *GameplayManager::Instance;
  manager.OnGameStart.AddListener({this, &Self::OnGameStart});
  manager.OnGameStateChangedStateless.AddListener({this, &Self::OnStateChanged});
  // The listener hears only of later changes, so the state the game is already in is shown by
  // hand.
  OnStateChanged();
}

void LevelScreens::OnGameStart(int levelIndex) { _frameOfSetup = Time::Frame; }

// A pause that matches no branch keeps the kind it had: so the ByPlayer set in Pause() survives
// the change of state, until the game runs again and resets it to ByGame.
void LevelScreens::OnStateChanged() {
  const GameplayManager& manager = *GameplayManager::Instance;
  if (_isSettling) {
    _pauseKind = PauseKind::AtStart;
  } else if (!IsGamePaused()) {
    _pauseKind = PauseKind::ByGame;
  } else if (_frameOfSetup == Time::Frame) {
    _pauseKind = PauseKind::AtStart;
  }
  const bool isPlayed = manager.IsInGameplay() && !_isSettling;
  StartScreen->SetActive(manager.IsInMenu() || _pauseKind == PauseKind::AtStart);
  PauseScreen->SetActive(_pauseKind == PauseKind::ByPlayer);
  PlayScreen->SetEnabled(isPlayed || _pauseKind == PauseKind::ByPlayer);
  PauseButton->SetActive(isPlayed);
  if (manager.IsInMenu() && ShowsLevelAtStart) StartRoutine(BuildLevelCRT());
}

void LevelScreens::ShowLevelNumber(int levelIndex) {
  LevelNumber->SetupKeyAndLocalize(LevelManager::Instance->IsBonusLevel() ? "BonusLevel" : "LevelNumber",
                                   {std::to_string(levelIndex + 1)});
}

Routine LevelScreens::BuildLevelCRT() {
  co_await NextFrame();  // by then everybody listens, and the level before is gone
  GameplayManager& manager = *GameplayManager::Instance;
  // Play may have been pressed during that frame; then the level is already being set up.
  if (!manager.IsInMenu()) co_return;
  _isSettling = true;
  manager.GoToSetup();
  // Bodies and cameras reach their places only with a step of physics and a frame of their own.
  for (int i = 0; i < 2 && manager.IsInGameplay(); ++i) co_await NextFrame();
  // Still under _isSettling, so that this pause counts as AtStart and the start screen stays.
  if (manager.IsInGameplay()) GameLogic::Instance->ChangeState<GameStatePaused>();
  _isSettling = false;
  // Lowering the flag raises no event, yet isPlayed depends on it.
  OnStateChanged();
}

void LevelScreens::Play() { StartRoutine(PlayCRT()); }

Routine LevelScreens::PlayCRT() {
  // Noted before the wait, since afterwards being in the menu could mean two things: Play was
  // pressed there, or the player left a paused game within this frame.
  const bool wasPaused = IsGamePaused();
  co_await EndOfFrame();  // the finger that leaves the button is no move of the game
  if (wasPaused && GameplayManager::Instance->IsInMenu()) co_return;  // a second finger chose to go home
  if (IsGamePaused()) {
    GameLogic::Instance->ChangeState<GameStateGameplay>();
  } else if (GameplayManager::Instance->IsInMenu()) {
    GameplayManager::Instance->GoToSetup();
    co_await NextFrame();
    co_await EndOfFrame();
  }
  // After the menu they wait for that finger to lift, and would take the first move for it.
  for (const auto& input : FindAllInScenes<GameplayBehaviourInputManagerBase>()) input->PreventWaitingForUp();
}

void LevelScreens::Pause() {
  if (!GameplayManager::Instance->IsInGameplay()) return;
  // Set before the change of state, because OnStateChanged reads it but can't tell who paused.
  _pauseKind = PauseKind::ByPlayer;
  GameLogic::Instance->ChangeState<GameStatePaused>();
}

void LevelScreens::GoOn() {
  HideLargeAd();
  PostOver->GameState->ChangeToThisState();
}

void LevelScreens::GoHome() {
  HideLargeAd();
  GameplayManager::Instance->GoToMenu();
}

void LevelScreens::HideLargeAd() {
  if (SDKManager::Instance.GetStored()) PostOver->HideBigNative();  // a game that asks for no ads gets no banner
}

DESCRIBE(LateTouches, FIELDS(Delay, Group))

void LateTouches::OnReset() { FillOwn(*this, Group); }

void LateTouches::OnEnabled() { StartRoutine(CRT()); }

Routine LateTouches::CRT() {
  Group->BlocksPointer = false;
  co_await SecondsOfPlay(Delay);
  Group->BlocksPointer = true;
}

DESCRIBE(HintUntilTouched, FIELDS(LevelCount, Hint))

void HintUntilTouched::OnFirstFrame() {
  GameplayManager::Instance->OnGameStart.AddListener({this, &Self::OnGameStart});
  OnGameStart(LevelManager::Instance->GetCurrentLevelIndex());
}

// Levels count from 0: with a LevelCount of 1, index 0 gives an alpha of 1 and index 1 gives 0.
void HintUntilTouched::OnGameStart(int levelIndex) { Hint->Alpha = levelIndex < LevelCount ? 1 : 0; }

void HintUntilTouched::OnFrame() {
  if (PrimaryPointer::IsPressed()) Hint->Alpha = 0;
}
