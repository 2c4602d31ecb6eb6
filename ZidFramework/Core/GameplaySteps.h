#pragma once

#include <string>
#include <vector>

#include "ZidFramework/Core/GameplayBehaviours.h"
#include "ZidFramework/Core/SafeEvent.h"

class GameplayBehaviourBaseStateMachine;
class GameplayBehaviourBaseStateNextEvaluator;
class UIViewBase;

// One step of a level that is played in steps; its behaviours are the step's controllers.
class GameplayBehaviourBaseState : public GameplayBehaviourBaseUpdateableComposite {
 public:
  std::string ID;
  engine::Ref<GameplayBehaviourBaseStateMachine> MyStateMachine;
  engine::Ref<GameplayBehaviourBaseStateNextEvaluator> NextEvaluator;  // asked by a controller when the step is done

  void Stop() override;
  void Unsetup(bool isQuittingGameplay) override;
  virtual void Initialize() {}
  virtual void Show() {}
  virtual void Hide() {}
  virtual void StartState();
  virtual void EndState();

 private:
  bool _isOn = false;  // from its start until it is over
  COMPONENT(GameplayBehaviourBaseState, GameplayBehaviourBaseUpdateableComposite)
};

class GameplayBehaviourBaseStateWithView : public GameplayBehaviourBaseState {
 public:
  engine::Ref<UIViewBase> View;  // seen while the step is current

  void Initialize() override;
  void Show() override;
  void Hide() override;
  COMPONENT(GameplayBehaviourBaseStateWithView, GameplayBehaviourBaseState)
};

// Plays the steps of a level, one at a time.
class GameplayBehaviourBaseStateMachine : public GameplayBehaviourBaseUpdateable {
 public:
  engine::Ref<GameplayBehaviourBaseState> InitialState;
  std::vector<engine::Ref<GameplayBehaviourBaseState>> StateList;
  engine::Ref<GameplayBehaviourBaseState> CurrentState;
  SafeEvent<engine::Ref<GameplayBehaviourBaseState>> OnStateChanged;  // the new one; none when the level is taken down

  void ChangeToState(engine::Ref<GameplayBehaviourBaseState> state);  // the current one begins anew
  void ChangeToStateWithID(const std::string& id);
  virtual void ChangeToNextState();  // stays at the last one
  virtual void CustomSetup();

  void Setup() override;
  void Pause() override;
  void Resume() override;
  void Stop() override;
  void Unsetup(bool isQuittingGameplay) override;
  void CustomUpdate() override;
  void OnFirstFrame() override;
  COMPONENT(GameplayBehaviourBaseStateMachine, GameplayBehaviourBaseUpdateable)
};

// What follows a step: the next one.
class GameplayBehaviourBaseStateNextEvaluator : public engine::Component {
 public:
  virtual void EvaluateState(engine::Ref<GameplayBehaviourBaseState> state);
  COMPONENT(GameplayBehaviourBaseStateNextEvaluator, engine::Component)
};

// Or the level is won.
class GameplayBehaviourBaseStateWinEvaluator : public GameplayBehaviourBaseStateNextEvaluator {
 public:
  void EvaluateState(engine::Ref<GameplayBehaviourBaseState> state) override;
  COMPONENT(GameplayBehaviourBaseStateWinEvaluator, GameplayBehaviourBaseStateNextEvaluator)
};
