#pragma once

#include <map>
#include <string>
#include <vector>

#include "Engine/Scene/SceneEvent.h"
#include "Engine/Scene/SceneObject.h"
#include "ZidFramework/Core/SafeEvent.h"

class StateMachine;

// One of the states of a machine, told apart by its type. While it is current it shows a scene object.
class State : public engine::Component {
 public:
  engine::Ref<engine::SceneObject> ObjectToActivate;
  float ObjectDelay = 0;  // seconds after which it is shown: a blow that ends a level is seen before the card
  engine::SceneEvent OnStart;
  engine::SceneEvent OnFrameAfterStart;  // one frame after each entry, even when the state was left meanwhile
  engine::SceneEvent OnEnd;

  std::string GetID() const;  // the type's name unless designers gave it another

  void Initialize(const engine::Ref<StateMachine>& stateMachine);
  virtual void CustomInitialize() {}
  virtual void OnStateStart(engine::Ref<State> lastState);
  virtual void OnStateUpdate(float t) {}  // t: seconds since the last one
  virtual void OnStateEnd(engine::Ref<State> nextState);
  virtual void ChangeToThisState();

 private:
  engine::Routine FrameAfterStartCRT();
  engine::Routine ShowObjectCRT();

  engine::RoutineHandle _showingObject;
  std::string _id;
  engine::Ref<StateMachine> _myStateMachine;
  COMPONENT(State, engine::Component)
};

// Whether there is a state and it is of this type or of one derived from it.
template <class T>
bool IsState(const engine::Ref<State>& state) {
  return state && state->GetType().Is(T::Describe());
}

// Enters one of its states at a time and tells of each change.
class StateMachine : public engine::Component {
 public:
  bool UpdateMachineInMonoUpdate = true;
  bool ResetToInitialStateInInitialize = true;
  engine::Ref<State> InitialState;
  std::vector<engine::Ref<State>> States;

  engine::Ref<State> LastState;
  engine::Ref<State> CurrentState;
  SafeEvent<engine::Ref<State>, engine::Ref<State>> OnStateChanged;  // last, new
  // After all of the above heard; with the states as they are by then, when one of them changed the state again.
  SafeEvent<engine::Ref<State>, engine::Ref<State>> OnPostStateChanged;

  // Throws when two states are of one type or have one ID; those before the second are known then, the rest is not.
  void Initialize();
  void ResetToInitialState();

  void ChangeState(engine::Ref<State> newState);
  void ChangeState(const std::string& stateID);
  template <class T>
  void ChangeState() {
    ChangeState(T::Describe());
  }
  void ChangeState(const engine::Type& type);  // the state of exactly this type

  // The first state of exactly this type; also before the machine is initialised.
  template <class T>
  engine::Ref<T> GetState() const {
    for (const engine::Ref<State>& state : States)
      if (state && &state->GetType() == &T::Describe()) return static_cast<T*>(state.Get());
    return nullptr;
  }

  void MachineUpdate(float t);
  void OnFrame() override;

 private:
  std::map<const engine::Type*, engine::Ref<State>> _typeToStateDict;
  std::map<std::string, engine::Ref<State>, std::less<>> _idToStateDict;
  COMPONENT(StateMachine, engine::Component)
};
