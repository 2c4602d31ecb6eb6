/*
 * Plays a level as a chain of steps: the machine keeps one current state, ends it, starts the next
 * and tells listeners through OnStateChanged. Pause, resume, stop and updates go on to the current
 * state alone, while Unsetup reaches the whole list. An evaluator turns a finished state into a
 * call on its MyStateMachine, or into a won game. That call can arrive while the state is still
 * inside StartState; _isOn lets it notice that it has been left.
 */
#include "ZidFramework/Core/GameplaySteps.h"

#include <algorithm>

#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/Lists.h"
#include "ZidFramework/Core/Views.h"

using namespace engine;

using StateRef = engine::Ref<GameplayBehaviourBaseState>;

// ----------------------------------------------------------------------------------------------------------- the steps

DESCRIBE(GameplayBehaviourBaseState, FIELDS(ID, NextEvaluator), OPERATIONS(Show, Hide))

void GameplayBehaviourBaseState::StartState() {
  _isOn = true;
  // _isOn is set before this call because a controller that finishes during Setup can lead through
  // ChangeToState to Stop; set afterwards, it would undo Stop's clearing and show a finished step.
  Setup();
  if (_isOn) {
    Show();
  } else {
    Super::Stop();  // done at once: some of its controllers have begun since, but its view may be the next step's
  }
}

void GameplayBehaviourBaseState::EndState() {
  Hide();
  Stop();
}

void GameplayBehaviourBaseState::Stop() {
  _isOn = false;
  Super::Stop();
  Hide();
}

void GameplayBehaviourBaseState::Unsetup(bool isQuittingGameplay) {
  _isOn = false;
  Super::Unsetup(isQuittingGameplay);
  Hide();
}

DESCRIBE(GameplayBehaviourBaseStateWithView, FIELDS(View))

void GameplayBehaviourBaseStateWithView::Initialize() {
  Hide();
  View->Initialize();
}

void GameplayBehaviourBaseStateWithView::Show() { View->Show(); }
void GameplayBehaviourBaseStateWithView::Hide() { View->Hide(); }

// --------------------------------------------------------------------------------------------------------- the machine

DESCRIBE(GameplayBehaviourBaseStateMachine, FIELDS(InitialState, StateList),
         OPERATIONS(ChangeToState, ChangeToStateWithID, ChangeToNextState))

void GameplayBehaviourBaseStateMachine::OnFirstFrame() {
  for (const StateRef& state : StateList) {
    state->MyStateMachine = this;
    state->Initialize();
  }
  GameplayBehaviourBaseUpdateable::OnFirstFrame();
}

void GameplayBehaviourBaseStateMachine::Setup() {
  Super::Setup();
  CustomSetup();
}

void GameplayBehaviourBaseStateMachine::CustomSetup() { ChangeToState(InitialState); }

void GameplayBehaviourBaseStateMachine::ChangeToState(StateRef state) {
  if (!state && !CurrentState) return;
  // state cannot be null here, as the return above covers the case of both being null. The log
  // does not prevent the change.
  if (state == CurrentState)
    Log(LogLevel::Error, Join("GameplayBehaviourBaseStateMachine - Changing to the same state \"", state->ID, "\""),
        &GetObject());
  if (CurrentState) CurrentState->EndState();
  CurrentState = state;
  if (state) state->StartState();
  // Passes CurrentState, not state: if StartState led to a further change, listeners hear the
  // newer state again rather than the one already left.
  OnStateChanged.Invoke(CurrentState);
}

void GameplayBehaviourBaseStateMachine::ChangeToStateWithID(const std::string& id) {
  if (GameplayBehaviourBaseState* state = FindByID(StateList, id)) return ChangeToState(state);
  Log(LogLevel::Error, Join("GameplayBehaviourBaseStateMachine - state with id = \"", id, "\" not found"),
      &GetObject());
}

void GameplayBehaviourBaseStateMachine::ChangeToNextState() {
  const auto current = std::find(StateList.begin(), StateList.end(), CurrentState);
  // No current state leads to the first one. A state missing from the list, or the last in it,
  // gives end() and nothing changes: of three, index 1 leads to 2, and 2 to end().
  const auto next = !CurrentState ? StateList.begin() : current == StateList.end() ? current : current + 1;
  if (next != StateList.end()) ChangeToState(*next);
}

void GameplayBehaviourBaseStateMachine::Pause() {
  Super::Pause();
  if (CurrentState) CurrentState->Pause();
}

void GameplayBehaviourBaseStateMachine::Resume() {
  Super::Resume();
  if (CurrentState) CurrentState->Resume();
}

void GameplayBehaviourBaseStateMachine::Stop() {
  Super::Stop();
  if (CurrentState) CurrentState->Stop();
}

void GameplayBehaviourBaseStateMachine::Unsetup(bool isQuittingGameplay) {
  Super::Unsetup(isQuittingGameplay);
  CallEach(StateList, &GameplayBehaviourBase::Unsetup, isQuittingGameplay);
  // Ends the current state after the whole list is unset; with none current it returns early and
  // OnStateChanged stays silent.
  ChangeToState(nullptr);
}

void GameplayBehaviourBaseStateMachine::CustomUpdate() {
  if (CurrentState) CurrentState->CustomUpdate();
}

DESCRIBE(GameplayBehaviourBaseStateNextEvaluator, OPERATIONS(EvaluateState))

void GameplayBehaviourBaseStateNextEvaluator::EvaluateState(StateRef state) {
  state->MyStateMachine->ChangeToNextState();
}

DESCRIBE(GameplayBehaviourBaseStateWinEvaluator)

void GameplayBehaviourBaseStateWinEvaluator::EvaluateState(StateRef state) { GameplayManager::Instance->GameWon(); }
