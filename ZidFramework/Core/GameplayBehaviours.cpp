/*
 * Gives the parts of a level their default answers to its steps. An updateable keeps one flag,
 * raised by Setup or Resume and lowered by Pause, Stop or Unsetup, and OnFrame calls CustomUpdate
 * while it is up. The composite passes the same steps on to a list of children, and the event
 * effect turns them into designers' events.
 */
#include "ZidFramework/Core/GameplayBehaviours.h"

#include "ZidFramework/Core/GameplayManager.h"

using namespace engine;

DESCRIBE(GameplayBehaviourBase, OPERATIONS(Setup, Pause, Resume, Stop, Unsetup))

// -------------------------------------------------------------------------------------------------------- with updates

DESCRIBE(GameplayBehaviourBaseUpdateable,
         FIELDS(ChangeInPause, DisableInPause, IsSelfUpdating, WaitFrameBeforeUpdating))

void GameplayBehaviourBaseUpdateable::OnFirstFrame() {
  const bool isPlayed = _isUpdatingInGameplay || _startUpdatingCRT;  // a scene may begin with play
  // Setup may have run before the first frame; disabling now would switch off a component that is
  // already in play.
  if (DisableInPause && !isPlayed) SetEnabled(false);
}

void GameplayBehaviourBaseUpdateable::Setup() {
  if (DisableInPause) SetEnabled(true);
  if (WaitFrameBeforeUpdating) {
    // After a Setup in frame 10, the flag goes up in frame 11.
    _startUpdatingCRT = StartRoutine(StartUpdatingCRT());
  } else {
    _isUpdatingInGameplay = true;
  }
}

Routine GameplayBehaviourBaseUpdateable::StartUpdatingCRT() {
  co_await NextFrame();
  _isUpdatingInGameplay = true;
}

void GameplayBehaviourBaseUpdateable::Pause() {
  // This also cancels a start that still waits for its frame; otherwise the flag would go up in
  // the middle of the pause, as frames go on while the clock stands still.
  if (ChangeInPause) StopUpdating();
  if (DisableInPause) SetEnabled(false);
}

void GameplayBehaviourBaseUpdateable::Resume() {
  // Goes on at once, even with WaitFrameBeforeUpdating, and so makes up for a start that Pause
  // cancelled.
  if (ChangeInPause) _isUpdatingInGameplay = true;
  if (DisableInPause) SetEnabled(true);
}

void GameplayBehaviourBaseUpdateable::Stop() {
  StopUpdating();
  if (DisableInPause) SetEnabled(false);
}

// The qualified name calls this class's own Stop, not an override: a composite's children would
// otherwise get a Stop on top of their Unsetup.
void GameplayBehaviourBaseUpdateable::Unsetup(bool isQuittingGameplay) { GameplayBehaviourBaseUpdateable::Stop(); }

void GameplayBehaviourBaseUpdateable::StopUpdating() {
  _isUpdatingInGameplay = false;
  StopRoutine(_startUpdatingCRT);
}

void GameplayBehaviourBaseUpdateable::OnFrame() {
  if (_isUpdatingInGameplay && IsSelfUpdating) CustomUpdate();
}

// ----------------------------------------------------------------------------------------------------------- composite

DESCRIBE(GameplayBehaviourBaseUpdateableComposite, FIELDS(AllowSelfUpdate, GameplayBehaviourList))

void GameplayBehaviourBaseUpdateableComposite::Setup() {
  // The composite is ready before its children are set up.
  Super::Setup();
  CallEach(GameplayBehaviourList, &GameplayBehaviourBase::Setup);
}

void GameplayBehaviourBaseUpdateableComposite::Pause() {
  CallEach(GameplayBehaviourList, &GameplayBehaviourBase::Pause);
}

void GameplayBehaviourBaseUpdateableComposite::Resume() {
  CallEach(GameplayBehaviourList, &GameplayBehaviourBase::Resume);
}

void GameplayBehaviourBaseUpdateableComposite::Stop() {
  Super::Stop();
  CallEach(GameplayBehaviourList, &GameplayBehaviourBase::Stop);
}

void GameplayBehaviourBaseUpdateableComposite::Unsetup(bool isQuittingGameplay) {
  Super::Unsetup(isQuittingGameplay);
  CallEach(GameplayBehaviourList, &GameplayBehaviourBase::Unsetup, isQuittingGameplay);
}

void GameplayBehaviourBaseUpdateableComposite::CustomUpdate() {
  // Children are called whatever their own flags say, so one that also updates itself would run
  // twice a frame. The index keeps the loop valid if a child adds to the list.
  for (std::size_t i = 0; i < GameplayBehaviourList.size(); ++i)
    if (GameplayBehaviourList[i]) GameplayBehaviourList[i]->CustomUpdate();
}

void GameplayBehaviourBaseUpdateableComposite::OnFrame() {
  // Needs AllowSelfUpdate on top of the two conditions of the base class.
  if (AllowSelfUpdate) Super::OnFrame();
}

// -------------------------------------------------------------------------------------------------------------- events

DESCRIBE(GameplayBehaviourEventEffect, FIELDS(OnSetup, OnStop, OnWin, OnLose, OnUnsetup))

void GameplayBehaviourEventEffect::OnCreated() {
  // Stop doesn't tell a win from a loss, so these come from the manager, which announces them
  // before it stops the behaviours: OnWin or OnLose precedes OnStop.
  GameplayManager::Instance->OnGameWon.AddListener({this, &Self::OnGameWon});
  GameplayManager::Instance->OnGameOver.AddListener({this, &Self::OnGameOver});
}
