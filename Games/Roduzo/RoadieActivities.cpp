/*
 * Leads the player through a level's list of activities. The machine enters a state by its ID; the
 * logic controller places the camera and keeps the progress, and when that reaches 1 the view
 * shows its button. A press hides the view and goes through the logic controller, which answers a
 * frame later with an event; the state then asks its evaluator what comes next.
 */
#include "Games/Roduzo/RoadieActivities.h"

#include "ZidFramework/Core/CameraManager.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/ThisLevel.h"

using namespace engine;

DESCRIBE(RoadieIDFloatData, FIELDS(ID, Float))
DESCRIBE(LevelDataSerializable_Roadie, FIELDS(ActivityIDList, UnpackingBoxesTemplate, SettingUpTemplate,
                                              TuningTargetValueList, VolumeMixingTargetValueList))
DESCRIBE(LevelDataSO_Roadie, FIELDS(LevelDataSerializable))

// --------------------------------------------------------------------------------------------------------- the machine

DESCRIBE(RoadieGameplayBehaviourStateMachine, OPERATIONS(ChangeToSameState))

void RoadieGameplayBehaviourStateMachine::Setup() {
  _currentStateIndex = 0;
  // Loaded before the base class sets up, because CustomSetup picks the first state from this
  // list.
  _activities = ThisLevel::GetData<LevelDataSerializable_Roadie>().ActivityIDList;
  Super::Setup();
}

void RoadieGameplayBehaviourStateMachine::CustomSetup() {
  if (!_activities.empty()) return ChangeToStateWithID(_activities.front());
  LogError("Level ", ThisLevel::GetIndex() + 1, " has no activities");
  // Without activities nothing could ever finish the level, so it is won instead.
  ThisLevel::WinAfter(1);
}

void RoadieGameplayBehaviourStateMachine::ChangeToNextState() {
  // With three activities, a call at index 2 wins the game. The index is raised only if another
  // activity follows.
  if (_currentStateIndex + 1 >= std::ssize(_activities)) return GameplayManager::Instance->GameWon();
  ChangeToStateWithID(_activities[++_currentStateIndex]);
}

void RoadieGameplayBehaviourStateMachine::ChangeToSameState() {
  // The index stays as it is, so after a replay the next change still leads to the following
  // activity.
  if (CurrentState) ChangeToStateWithID(CurrentState->ID);
}

bool RoadieGameplayBehaviourStateMachine::IsInLastState() const {
  return CurrentState && !_activities.empty() && CurrentState->ID == _activities.back();
}

// ----------------------------------------------------------------------------------------------------------- the logic

DESCRIBE(RoadieLogicController, FIELDS(_envRoot, _cameraTransformReference), OPERATIONS(PrepareForNextState))

void RoadieLogicController::SetCurrentProgress(float value) {
  // Stored before the events go out, so listeners that ask for the progress get the new value.
  // Completion is raised again on each call with 1 or more.
  _currentProgress = value;
  OnProgressChanged.Invoke(value);
  if (_currentProgress >= 1) OnProgressCompleted.Invoke();
}

void RoadieLogicController::Setup() {
  Super::Setup();
  CameraManager::Instance->CameraTransform->SetPositionAndRotation(_cameraTransformReference->GetPosition(),
                                                                   _cameraTransformReference->GetRotation());
  // The reset and SetupUnseen come before the surroundings are switched on, so the player doesn't
  // see them being prepared.
  SetCurrentProgress(0);
  SetupUnseen();
  _envRoot->SetActive(true);
}

void RoadieLogicController::Stop() {
  Super::Stop();
  const auto machine = FindInParents<RoadieGameplayBehaviourStateMachine>();
  // After the last activity its surroundings stay in view until Unsetup hides them.
  if (!machine || !machine->IsInLastState()) _envRoot->SetActive(false);
}

void RoadieLogicController::Unsetup(bool isQuittingGameplay) {
  Super::Unsetup(isQuittingGameplay);
  _envRoot->SetActive(false);
}

void RoadieLogicController::PrepareForNextState() { ThisLevel::Run(this, PrepareForNextStateCRT()); }

Routine RoadieLogicController::PrepareForNextStateCRT() {
  // Listeners change the state a frame later, not in the middle of the button's click.
  co_await NextFrame();
  OnPrepareForNextStateCompleted.Invoke();
}

// ---------------------------------------------------------------------------------------------- the state and its view

DESCRIBE(RoadieStateController, FIELDS(_view, _logicController), OPERATIONS(PrepareForNextState, Next))

void RoadieStateController::Initialize() {
  Hide();
  _view->Initialize();
  _logicController->OnPrepareForNextStateCompleted.AddListener({this, &Self::Next});
}

void RoadieStateController::Show() { _view->Show(); }
void RoadieStateController::Hide() { _view->Hide(); }
void RoadieStateController::Next() { NextEvaluator->EvaluateState(this); }

void RoadieStateController::PrepareForNextState() {
  // Hidden first, so the button can't be pressed again during that frame.
  _view->Hide();
  _logicController->PrepareForNextState();
}

DESCRIBE(RoadieStateView, FIELDS(_controller, _nextButton))

void RoadieStateView::Initialize() {
  _nextButton->OnClick.AddListener({_controller, &RoadieStateController::PrepareForNextState});
  _controller->GetLogicController()->OnProgressCompleted.AddListener({this, &Self::OnProgressCompleted});
}

void RoadieStateView::Show() {
  Super::Show();
  // An earlier completion leaves the button active, so it has to be hidden whenever the view is
  // shown.
  _nextButton->GetObject().SetActive(false);
}

// These kinds add no behaviour of their own; a change to the two base classes reaches all four
// activities.
DESCRIBE(RoadieUnloadingStateController)
DESCRIBE(RoadieUnloadingStateView)
DESCRIBE(RoadieSettingUpStateController)
DESCRIBE(RoadieSettingUpStateView)
DESCRIBE(RoadieTuningStateController)
DESCRIBE(RoadieTuningStateView)
DESCRIBE(RoadieVolumeMixingStateController)
DESCRIBE(RoadieVolumeMixingStateView)
