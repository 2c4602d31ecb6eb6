/*
 * Runs a level as one state at a time. In each update the current state names its successor, and
 * GoToState exits the old one before it enters the new. Reaching the pool forces the dive from
 * outside that chain. Setup restores score, fog and camera before the first state is entered.
 */
#include "Games/RozoVaduZove/RozoVaduZoveMainController.h"

#include "Engine/Platform/Log.h"
#include "Engine/Rendering/Environment.h"
#include "Games/RozoVaduZove/RozoVaduZoveStates.h"

using namespace engine;

DESCRIBE(RozoVaduZoveStateBase)
DESCRIBE(RozoVaduZoveMainController,
         FIELDS(PlayerSpawnPoint, PlayerTemplate, CameraController, LevelController, Pool, States))

const Ref<RozoVaduZovePlayerControllerRoll>& RozoVaduZoveStateBase::GetPlayer() const {
  return _mainController->PlayerInstance;
}

void RozoVaduZoveMainController::OnCreated() {
  for (const auto& state : States) state->Initialize(this);
  // Read once on creation, so that each Setup can bring back these distances.
  _fogStartEnd = {Environment::Current().FogStart, Environment::Current().FogEnd};
}

void RozoVaduZoveMainController::Setup() {
  Super::Setup();
  Score = 0;
  Camera::GetMain()->Clear = CameraClear::Sky;
  Environment::Current().FogStart = _fogStartEnd.x;
  Environment::Current().FogEnd = _fogStartEnd.y;
  CameraController->DoReset();
  Pool->OnPlayerEnteredPool.AddListener({this, &Self::PlayerEntersPoolListener});
  GoToState(nullptr);  // a level that was left before its first tap must be entered anew, too
  if (States.empty()) return LogError("There is no state to begin with");
  if (LevelController->GetCurrentRamp()) GoToState(States.front());
}

void RozoVaduZoveMainController::CustomUpdate() {
  if (_currentState) GoToState(_currentState->DoUpdate());
}

void RozoVaduZoveMainController::Unsetup(bool isQuittingGameplay) {
  CameraController->DoReset();
  PlayerInstance = nullptr;
  Super::Unsetup(isQuittingGameplay);
}

void RozoVaduZoveMainController::GoToState(const Ref<RozoVaduZoveStateBase>& state) {
  // A state that returns itself is neither exited nor entered again; entering it anew takes a step
  // through null first.
  if (state == _currentState) return;
  if (_currentState) _currentState->Exited();
  _currentState = state;
  if (_currentState) _currentState->Entered();
}

void RozoVaduZoveMainController::PlayerEntersPoolListener() {
  // Compares the exact type, so a class derived from the dive state would not be found.
  for (const auto& state : States)
    if (state && typeid(*state.Get()) == typeid(RozoVaduZoveStateDive)) return GoToState(state);
  LogError("There is no state for the dive");
  GoToState(nullptr);
}
