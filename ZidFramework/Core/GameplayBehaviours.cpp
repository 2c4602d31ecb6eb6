#include "ZidFramework/Core/GameplayBehaviours.h"

#include "ZidFramework/Core/GameplayManager.h"

DESCRIBE(GameplayBehaviourBase, OPERATIONS(Setup, Pause, Resume, Stop, Unsetup))

// ------------------------------------------------------------------------------------------------------- with updates

void GameplayBehaviourBaseUpdateable::OnFirstFrame() {
  const bool isPlayed = _isUpdatingInGameplay || _startUpdatingCRT;  // a scene may begin with play
  if (DisableInPause && !isPlayed) SetEnabled(false);
}

void GameplayBehaviourBaseUpdateable::Setup() {
  if (DisableInPause) SetEnabled(true);
  if (WaitFrameBeforeUpdating) {
    _startUpdatingCRT = StartRoutine(StartUpdatingCRT());
  } else {
    _isUpdatingInGameplay = true;
  }
}

engine::Routine GameplayBehaviourBaseUpdateable::StartUpdatingCRT() {
  co_await engine::NextFrame();
  _isUpdatingInGameplay = true;
}

void GameplayBehaviourBaseUpdateable::Pause() {
  if (ChangeInPause) StopUpdating();
  if (DisableInPause) SetEnabled(false);
}

void GameplayBehaviourBaseUpdateable::Resume() {
  if (ChangeInPause) _isUpdatingInGameplay = true;
  if (DisableInPause) SetEnabled(true);
}

void GameplayBehaviourBaseUpdateable::Stop() {
  StopUpdating();
  if (DisableInPause) SetEnabled(false);
}

void GameplayBehaviourBaseUpdateable::Unsetup(bool isQuittingGameplay) { GameplayBehaviourBaseUpdateable::Stop(); }

void GameplayBehaviourBaseUpdateable::StopUpdating() {
  _isUpdatingInGameplay = false;
  StopRoutine(_startUpdatingCRT);
}

void GameplayBehaviourBaseUpdateable::OnFrame() {
  if (_isUpdatingInGameplay && IsSelfUpdating) CustomUpdate();
}

DESCRIBE(GameplayBehaviourBaseUpdateable,
         FIELDS(ChangeInPause, DisableInPause, IsSelfUpdating, WaitFrameBeforeUpdating))

// ---------------------------------------------------------------------------------------------------------- composite

void GameplayBehaviourBaseUpdateableComposite::Setup() {
  GameplayBehaviourBaseUpdateable::Setup();
  CallEach(GameplayBehaviourList, &GameplayBehaviourBase::Setup);
}

void GameplayBehaviourBaseUpdateableComposite::Pause() {
  CallEach(GameplayBehaviourList, &GameplayBehaviourBase::Pause);
}

void GameplayBehaviourBaseUpdateableComposite::Resume() {
  CallEach(GameplayBehaviourList, &GameplayBehaviourBase::Resume);
}

void GameplayBehaviourBaseUpdateableComposite::Stop() {
  GameplayBehaviourBaseUpdateable::Stop();
  CallEach(GameplayBehaviourList, &GameplayBehaviourBase::Stop);
}

void GameplayBehaviourBaseUpdateableComposite::Unsetup(bool isQuittingGameplay) {
  GameplayBehaviourBaseUpdateable::Unsetup(isQuittingGameplay);
  CallEach(GameplayBehaviourList, &GameplayBehaviourBase::Unsetup, isQuittingGameplay);
}

void GameplayBehaviourBaseUpdateableComposite::CustomUpdate() {
  for (std::size_t i = 0; i < GameplayBehaviourList.size(); ++i)
    if (GameplayBehaviourList[i]) GameplayBehaviourList[i]->CustomUpdate();
}

void GameplayBehaviourBaseUpdateableComposite::OnFrame() {
  if (AllowSelfUpdate) GameplayBehaviourBaseUpdateable::OnFrame();
}

DESCRIBE(GameplayBehaviourBaseUpdateableComposite, FIELDS(AllowSelfUpdate, GameplayBehaviourList))

// -------------------------------------------------------------------------------------------------------------- events

void GameplayBehaviourEventEffect::OnCreated() {
  GameplayManager::Instance->OnGameWon.AddListener({this, &GameplayBehaviourEventEffect::OnGameWon});
  GameplayManager::Instance->OnGameOver.AddListener({this, &GameplayBehaviourEventEffect::OnGameOver});
}

DESCRIBE(GameplayBehaviourEventEffect, FIELDS(OnSetup, OnStop, OnWin, OnLose, OnUnsetup))
