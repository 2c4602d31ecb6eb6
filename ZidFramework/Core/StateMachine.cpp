/*
 * Registers the listed states by type and by ID, then moves between them one at a time. Requests
 * by type or ID are looked up and end in the ChangeState that takes a state; it ends the old one,
 * swaps the two fields, starts the new one and tells the listeners. A state learns its machine in
 * Initialize, which therefore has to come before ChangeToThisState.
 */
#include "ZidFramework/Core/StateMachine.h"

#include <stdexcept>

#include "Engine/Scene/Time.h"
#include "ZidFramework/Core/Overloads.h"
#include "ZidFramework/Core/PlayedTime.h"

using namespace engine;

DESCRIBE(State, FIELDS(_id, ObjectToActivate, ObjectDelay, OnStart, OnFrameAfterStart, OnEnd),
         OPERATIONS(ChangeToThisState))

std::string State::GetID() const { return _id.empty() ? std::string(GetType().name) : _id; }

void State::Initialize(const Ref<StateMachine>& stateMachine) {
  _myStateMachine = stateMachine;
  CustomInitialize();
}

void State::OnStateStart(Ref<State> lastState) {
  if (ObjectToActivate && ObjectDelay > 0) {
    _showingObject = StartRoutine(ShowObjectCRT());
  } else if (ObjectToActivate) {
    ObjectToActivate->SetActive(true);
  }
  OnStart.Invoke();
  StartRoutine(FrameAfterStartCRT());
}

Routine State::FrameAfterStartCRT() {
  co_await NextFrame();
  OnFrameAfterStart.Invoke();
}

Routine State::ShowObjectCRT() {
  co_await SecondsOfPlay(ObjectDelay);
  ObjectToActivate->SetActive(true);
}

void State::OnStateEnd(Ref<State> nextState) {
  // Without this, a state left before ObjectDelay is over would still show its object afterwards.
  StopRoutine(_showingObject);
  if (ObjectToActivate) ObjectToActivate->SetActive(false);
  OnEnd.Invoke();
}

void State::ChangeToThisState() { _myStateMachine->ChangeState(this); }

DESCRIBE(StateMachine, FIELDS(UpdateMachineInMonoUpdate, ResetToInitialStateInInitialize, InitialState, States),
         OVERLOAD(ChangeState, const std::string&), OPERATIONS(ResetToInitialState))

void StateMachine::Initialize() {
  for (const Ref<State>& state : States) {
    if (!state) continue;
    if (!_typeToStateDict.emplace(&state->GetType(), state).second)
      throw std::invalid_argument(Join("Two states of type ", state->GetType().name));
    if (!_idToStateDict.emplace(state->GetID(), state).second)
      throw std::invalid_argument(Join("Two states with ID \"", state->GetID(), "\""));
    state->Initialize(this);
  }
  // By now all the states are registered, so the first one may already change to another while it
  // starts.
  if (ResetToInitialStateInInitialize) ResetToInitialState();
}

void StateMachine::ResetToInitialState() { ChangeState(InitialState); }

void StateMachine::ChangeState(Ref<State> newState) {
  const Ref<State> lastState = CurrentState;
  // From no state to no state is dropped as well, but without a warning.
  if (newState == lastState) {
    if (newState) LogWarning("Discarded attempt to change to the same state: ", newState->GetType().name);
    return;
  }
  if (lastState) lastState->OnStateEnd(newState);
  LastState = lastState;
  // Set before the new state starts, so that a change made from its OnStateStart leaves the right
  // state.
  CurrentState = newState;
  if (newState) newState->OnStateStart(lastState);
  // If A changes to B and B's start changes to C, listeners hear (B, C) from the inner call first,
  // then (A, B) here, and the event below repeats (B, C).
  OnStateChanged.Invoke(lastState, newState);
  OnPostStateChanged.Invoke(LastState, CurrentState);
}

void StateMachine::ChangeState(const std::string& stateID) {
  const auto found = _idToStateDict.find(stateID);
  if (found == _idToStateDict.end()) {
    LogError("No State with ID \"", stateID, "\"");
    return;
  }
  ChangeState(found->second);
}

void StateMachine::ChangeState(const Type& type) {
  const auto found = _typeToStateDict.find(&type);
  if (found == _typeToStateDict.end()) {
    LogError("No State of type ", type.name);
    return;
  }
  ChangeState(found->second);
}

void StateMachine::MachineUpdate(float t) {
  if (CurrentState) CurrentState->OnStateUpdate(t);
}

void StateMachine::OnFrame() {
  if (UpdateMachineInMonoUpdate) MachineUpdate(Time::Step);
}
