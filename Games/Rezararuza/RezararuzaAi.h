#pragma once

#include <functional>

#include "Engine/Navigation/Navigation.h"
#include "Games/Rezararuza/RezararuzaCharacter.h"

class RezararuzaAiStateBase;

// Steers a character as a joystick would: after an agent, which the first state that can run sends ahead.
class RezararuzaCharacterAi : public engine::Component {
 public:
  engine::Ref<RezararuzaCharacter> MyCharacter;
  std::vector<engine::Ref<RezararuzaAiStateBase>> StatesByPriority;
  engine::Ref<engine::NavigationAgent> Agent;
  float MaxAgentDistance = 1;
  float PathCompletionDistance = 0.5f;

  engine::Ref<RezararuzaCharacter> FollowerOf;

  void PickState(bool doOverrideSameState);
  void MoveTo(const engine::Vector3& position, std::function<void()> onDone = {});  // also done if there is no way
  void Stop();

  void OnFirstFrame() override { StartRoutine(Initialization()); }
  void OnFrame() override;
  void OnDestroyed() override;

 private:
  engine::Routine Initialization();
  void SetupAgent();
  bool CanWalk() const;
  void FollowAgent();

  engine::Ref<RezararuzaAiStateBase> _currentState;
  engine::Vector3 _pathTarget;
  bool _hasTarget = false;
  std::function<void()> _movementDoneCallback;
  COMPONENT(RezararuzaCharacterAi, engine::Component)
};

// One thing that such a character can be after.
class RezararuzaAiStateBase : public engine::Component {
 public:
  virtual void Initialize(const engine::Ref<RezararuzaCharacterAi>& agent) { _agent = agent; }
  virtual bool CanRun() = 0;
  virtual void OnEnter() {}
  virtual void OnExit() {}
  virtual bool OnUpdate() { return false; }  // true when it is done

  bool IsInitialized() const { return static_cast<bool>(_agent); }

 protected:
  RezararuzaCharacter& GetCharacter() const { return *_agent->MyCharacter; }
  void Seek(const engine::Vector3& position);
  void KeepSeeking(const engine::Vector3& position);  // something that may have moved since

  engine::Ref<RezararuzaCharacterAi> _agent;

 private:
  engine::Vector3 _seekedPosition;
  COMPONENT(RezararuzaAiStateBase, engine::Component)
};

// Runs for the nearest free ball.
class RezararuzaSeekBall : public RezararuzaAiStateBase {
 public:
  bool CanRun() override;
  void OnEnter() override;
  bool OnUpdate() override;

 private:
  engine::Ref<RezararuzaBallController> _ball;
  COMPONENT(RezararuzaSeekBall, RezararuzaAiStateBase)
};

// Runs into the nearest opponent who carries one.
class RezararuzaTakeBall : public RezararuzaAiStateBase {
 public:
  bool CanRun() override { return !GetCharacter().IsCarrying() && FindCarrier(); }
  void OnEnter() override;
  bool OnUpdate() override;

 private:
  engine::Ref<RezararuzaCharacter> FindCarrier() const;

  engine::Ref<RezararuzaCharacter> _character;
  COMPONENT(RezararuzaTakeBall, RezararuzaAiStateBase)
};

// Takes the ball to the trampoline, and steers over the hoop once it is high enough.
class RezararuzaScoreBall : public RezararuzaAiStateBase {
 public:
  bool CanRun() override { return GetCharacter().IsCarrying(); }
  void OnEnter() override { RunToTrampoline(); }
  bool OnUpdate() override;

 private:
  enum class Phase { ToTrampoline, Launched, OverHoop };

  void RunToTrampoline();

  Phase _state = Phase::ToTrampoline;
  COMPONENT(RezararuzaScoreBall, RezararuzaAiStateBase)
};

// Keeps near its leader.
class RezararuzaFollower : public RezararuzaAiStateBase {
 public:
  bool CanRun() override { return static_cast<bool>(_agent->FollowerOf); }
  void OnEnter() override;
  bool OnUpdate() override;
  COMPONENT(RezararuzaFollower, RezararuzaAiStateBase)
};

// Goes anywhere nearby.
class RezararuzaWanderState : public RezararuzaAiStateBase {
 public:
  float WanderDistance = 10;

  bool CanRun() override { return true; }
  void OnEnter() override;
  bool OnUpdate() override { return GetCharacter().IsCarrying() || _isDone; }

 private:
  bool _isDone = false;
  COMPONENT(RezararuzaWanderState, RezararuzaAiStateBase)
};
