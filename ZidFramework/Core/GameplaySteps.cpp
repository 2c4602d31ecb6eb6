#include "ZidFramework/Core/GameplaySteps.h"

#include <algorithm>

#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/Views.h"

using StateRef = engine::Ref<GameplayBehaviourBaseState>;

// ----------------------------------------------------------------------------------------------------------- the steps

void GameplayBehaviourBaseState::StartState() {
  Setup();
  Show();
}

void GameplayBehaviourBaseState::EndState() {
  Hide();
  Stop();
}

void GameplayBehaviourBaseState::Stop() {
  GameplayBehaviourBaseUpdateableComposite::Stop();
  Hide();
}

void GameplayBehaviourBaseState::Unsetup(bool isQuittingGameplay) {
  GameplayBehaviourBaseUpdateableComposite::Unsetup(isQuittingGameplay);
  Hide();
}

DESCRIBE(GameplayBehaviourBaseState, FIELDS(ID, NextEvaluator), OPERATIONS(Show, Hide))

void GameplayBehaviourBaseStateWithView::Initialize() {
  Hide();
  View->Initialize();
}

void GameplayBehaviourBaseStateWithView::Show() { View->Show(); }
void GameplayBehaviourBaseStateWithView::Hide() { View->Hide(); }

DESCRIBE(GameplayBehaviourBaseStateWithView, FIELDS(View))

// --------------------------------------------------------------------------------------------------------- the machine

void GameplayBehaviourBaseStateMachine::OnFirstFrame() {
  for (const StateRef& state : StateList) {
    state->MyStateMachine = this;
    state->Initialize();
  }
  GameplayBehaviourBaseUpdateable::OnFirstFrame();
}

void GameplayBehaviourBaseStateMachine::Setup() {
  GameplayBehaviourBaseUpdateable::Setup();
  CustomSetup();
}

void GameplayBehaviourBaseStateMachine::CustomSetup() { ChangeToState(InitialState); }

void GameplayBehaviourBaseStateMachine::ChangeToState(StateRef state) {
  if (!state && !CurrentState) return;
  if (state == CurrentState)
    engine::Log(engine::LogLevel::Error,
                engine::Join("GameplayBehaviourBaseStateMachine - Changing to the same state \"", state->ID, "\""),
                &GetObject());
  if (CurrentState) CurrentState->EndState();
  CurrentState = state;
  if (state) state->StartState();
  OnStateChanged.Invoke(CurrentState);
}

void GameplayBehaviourBaseStateMachine::ChangeToStateWithID(const std::string& id) {
  const auto found = std::find_if(StateList.begin(), StateList.end(), [&](const StateRef& s) { return s->ID == id; });
  if (found != StateList.end()) return ChangeToState(*found);
  engine::Log(engine::LogLevel::Error,
              engine::Join("GameplayBehaviourBaseStateMachine - state with id = \"", id, "\" not found"), &GetObject());
}

void GameplayBehaviourBaseStateMachine::ChangeToNextState() {
  const auto current = std::find(StateList.begin(), StateList.end(), CurrentState);
  const auto next = !CurrentState ? StateList.begin() : current == StateList.end() ? current : current + 1;
  if (next != StateList.end()) ChangeToState(*next);
}

void GameplayBehaviourBaseStateMachine::Pause() {
  GameplayBehaviourBaseUpdateable::Pause();
  if (CurrentState) CurrentState->Pause();
}

void GameplayBehaviourBaseStateMachine::Resume() {
  GameplayBehaviourBaseUpdateable::Resume();
  if (CurrentState) CurrentState->Resume();
}

void GameplayBehaviourBaseStateMachine::Stop() {
  GameplayBehaviourBaseUpdateable::Stop();
  if (CurrentState) CurrentState->Stop();
}

void GameplayBehaviourBaseStateMachine::Unsetup(bool isQuittingGameplay) {
  GameplayBehaviourBaseUpdateable::Unsetup(isQuittingGameplay);
  CallEach(StateList, &GameplayBehaviourBase::Unsetup, isQuittingGameplay);
  ChangeToState(nullptr);
}

void GameplayBehaviourBaseStateMachine::CustomUpdate() {
  if (CurrentState) CurrentState->CustomUpdate();
}

DESCRIBE(GameplayBehaviourBaseStateMachine, FIELDS(InitialState, StateList),
         OPERATIONS(ChangeToState, ChangeToStateWithID, ChangeToNextState))

void GameplayBehaviourBaseStateNextEvaluator::EvaluateState(StateRef state) {
  state->MyStateMachine->ChangeToNextState();
}

DESCRIBE(GameplayBehaviourBaseStateNextEvaluator, OPERATIONS(EvaluateState))

void GameplayBehaviourBaseStateWinEvaluator::EvaluateState(StateRef state) { GameplayManager::Instance->GameWon(); }

DESCRIBE(GameplayBehaviourBaseStateWinEvaluator)
