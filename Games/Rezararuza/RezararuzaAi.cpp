/*
 * Drives a character by sending a navigation agent ahead along a path and steering the body after
 * it. PickState takes the first state in the list that is initialized and can run; the state
 * chooses a target through MoveTo, and OnFrame asks it whether it is done before the body follows
 * the agent. Arrival, a call to Stop or the lack of a path calls the move's callback, by which
 * scoring and wandering learn how far they are. OnFrame picks anew only when the current state is
 * done, so the first state has to come from a call to PickState.
 */
#include "Games/Rezararuza/RezararuzaAi.h"

#include "Engine/Math/Random.h"
#include "ZidFramework/Core/Finding.h"
#include "ZidFramework/Core/Flat.h"
#include "ZidFramework/Play/Leash.h"

using namespace engine;

DESCRIBE(RezararuzaCharacterAi, FIELDS(MyCharacter, StatesByPriority, Agent, MaxAgentDistance, PathCompletionDistance))

Routine RezararuzaCharacterAi::Initialization() {
  // The states get their controller only after this wait, so a PickState before then finds none
  // initialized and leaves the character without a state.
  co_await NextFrame();
  if (Agent) SetupAgent();
  for (const Ref<RezararuzaAiStateBase>& state : StatesByPriority) state->Initialize(this);
}

void RezararuzaCharacterAi::SetupAgent() {
  Agent->Speed = MyCharacter->Movement->MaxSpeed * MyCharacter->Movement->MaxSpeedModifier;
  Agent->StoppingDistance = PathCompletionDistance;
  Leash::LetOut(*Agent);
}

void RezararuzaCharacterAi::OnDestroyed() {
  if (Agent) Destroy(&Agent->GetObject());
}

void RezararuzaCharacterAi::PickState(bool doOverrideSameState) {
  const auto first = std::ranges::find_if(StatesByPriority,
                                          [](const auto& state) { return state->IsInitialized() && state->CanRun(); });
  const Ref<RezararuzaAiStateBase> chosen = first == StatesByPriority.end() ? nullptr : *first;
  // Without the override, a state that is still the best choice runs on undisturbed. OnFrame
  // passes true, so a finished state can exit and enter again with a new target, such as the next
  // ball.
  if (!doOverrideSameState && chosen == _currentState) return;
  if (_currentState) _currentState->OnExit();
  _currentState = chosen;
  if (_currentState) _currentState->OnEnter();
}

bool RezararuzaCharacterAi::CanWalk() const {
  return Agent && Agent->IsEnabled() && Agent->IsOnActiveObject() && Agent->IsOnGround();
}

void RezararuzaCharacterAi::OnFrame() {
  if (_currentState && _currentState->OnUpdate()) PickState(true);
  if (CanWalk()) FollowAgent();
}

void RezararuzaCharacterAi::FollowAgent() {
  RezararuzaCharacterMovement& movement = *MyCharacter->Movement;
  const Vector3 body = movement.GetPosition();
  const Vector3 way = Leash::Hold(*Agent, body, MaxAgentDistance, movement.MaxSpeed * movement.MaxSpeedModifier * 1.5f);
  // The shortened vector minus the whole one points back along it: with a limit of 1 and a way 3
  // long, the agent is moved 2 back.
  if (way.Length() > MaxAgentDistance) Agent->Move(ClampLength(way, MaxAgentDistance) - way);

  if (_hasTarget && Distance(_pathTarget, Flat(body)) < PathCompletionDistance) {
    Agent->IsStopped = true;
    Stop();
  } else {
    movement.SetTargetDirection(way * 10);
  }
}

void RezararuzaCharacterAi::MoveTo(const Vector3& position, std::function<void()> onDone) {
  // Without a usable agent the call changes nothing: an earlier target and its callback stand, and
  // onDone isn't called.
  if (!CanWalk()) return;
  const std::optional<Vector3> point = Navigation::FindNearest(Flat(position), 10);
  NavigationPath path;
  _hasTarget = point && Agent->CalculatePath(*point, path) && Agent->SetPath(path);
  Agent->IsStopped = !_hasTarget;
  // An earlier move's callback is dropped without being called, so a move that is overtaken
  // doesn't report that it is done.
  _movementDoneCallback = _hasTarget ? onDone : nullptr;
  if (_hasTarget)
    _pathTarget = *point;
  else if (onDone)
    onDone();
}

void RezararuzaCharacterAi::Stop() {
  _hasTarget = false;
  // Taken out before it is called, so that it runs only once and a MoveTo inside it can store a
  // new callback that stays.
  if (const auto onDone = std::exchange(_movementDoneCallback, nullptr)) onDone();
  MyCharacter->Movement->SetTargetDirection(Vector3::Zero);
}

DESCRIBE(RezararuzaAiStateBase)

void RezararuzaAiStateBase::Seek(const Vector3& position) {
  // Lets KeepSeeking leave the path alone while the thing stays within half a metre of this place.
  _seekedPosition = position;
  _agent->MoveTo(position);
}

void RezararuzaAiStateBase::KeepSeeking(const Vector3& position) {
  if (Distance(position, _seekedPosition) > 0.5f) _agent->MoveTo(position);
}

DESCRIBE(RezararuzaSeekBall)

bool RezararuzaSeekBall::CanRun() {
  return !GetCharacter().IsCarrying() && !GetCharacter().Level->GetFreeBalls().empty();
}

void RezararuzaSeekBall::OnEnter() {
  _ball = NearestOf(GetCharacter().Level->GetFreeBalls(), GetTransform().GetPosition());
  if (_ball) Seek(_ball->GetTransform().GetPosition());
}

bool RezararuzaSeekBall::OnUpdate() {
  if (GetCharacter().IsCarrying() || !_ball) return true;
  KeepSeeking(_ball->GetTransform().GetPosition());
  return false;
}

DESCRIBE(RezararuzaTakeBall)

Ref<RezararuzaCharacter> RezararuzaTakeBall::FindCarrier() const {
  return LeastOf(GetCharacter().Level->GetCharacters(), [this](RezararuzaCharacter& other) {
    const bool isPrey = other.TeamIndex != GetCharacter().TeamIndex && other.IsCarrying();
    // Infinity keeps teammates, empty-handed opponents and the character itself from being the
    // nearest.
    return isPrey ? Distance(other.Movement->GetPosition(), GetTransform().GetPosition()) : Infinity;
  });
}

void RezararuzaTakeBall::OnEnter() {
  _character = FindCarrier();
  if (_character) Seek(_character->Movement->GetPosition());
}

bool RezararuzaTakeBall::OnUpdate() {
  if (GetCharacter().IsCarrying() || !_character || !_character->IsCarrying()) return true;
  KeepSeeking(_character->Movement->GetPosition());
  return false;
}

DESCRIBE(RezararuzaScoreBall)

void RezararuzaScoreBall::RunToTrampoline() {
  _agent->Agent->Avoidance = NavigationAgent::Avoidances::Highest;
  // Must come before MoveTo, which calls the callback at once if there is no path; set afterwards,
  // it would overwrite Launched.
  _state = Phase::ToTrampoline;
  const Vector3 trampoline = GetCharacter().GetMyTeamDefinition().Hoop->Trampoline->GetTransform().GetPosition();
  _agent->MoveTo(trampoline, [this] { _state = Phase::Launched; });
}

bool RezararuzaScoreBall::OnUpdate() {
  if (!GetCharacter().IsCarrying()) return true;
  const Rigidbody& body = *GetCharacter().Movement->Rigidbody;
  const Vector3 hoop = GetCharacter().GetMyTeamDefinition().Hoop->GetTransform().GetPosition();
  if (_state == Phase::ToTrampoline) {
    // Such a speed upwards means the body has been thrown, perhaps before it came near enough to
    // count as arrived. Stop calls the callback from RunToTrampoline, which moves the phase on to
    // Launched.
    if (body.GetVelocity().y > 5) _agent->Stop();
  } else if (_state == Phase::Launched && body.GetPosition().y > hoop.y) {
    _agent->Agent->Avoidance = NavigationAgent::Avoidances::None;
    _state = Phase::OverHoop;
    _agent->MoveTo(hoop);
  } else if (_state == Phase::OverHoop && hoop.y > body.GetPosition().y) {
    // Below the hoop again and still carrying the ball: the whole run starts over, with avoidance
    // back at its highest.
    RunToTrampoline();
  }
  return false;
}

DESCRIBE(RezararuzaFollower)

void RezararuzaFollower::OnEnter() {
  Seek(_agent->FollowerOf->Movement->GetPosition());
  _agent->PathCompletionDistance = 4;
}

bool RezararuzaFollower::OnUpdate() {
  if (!_agent->FollowerOf) return true;
  KeepSeeking(_agent->FollowerOf->Movement->GetPosition());
  return false;
}

DESCRIBE(RezararuzaWanderState, FIELDS(WanderDistance))

void RezararuzaWanderState::OnEnter() {
  // Cleared first, because MoveTo may call the callback before it returns, and clearing afterwards
  // would wipe out that signal.
  _isDone = false;
  _agent->MoveTo(GetTransform().GetPosition() + Random::InSphere() * WanderDistance, [this] { _isDone = true; });
}
