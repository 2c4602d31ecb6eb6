/*
 * Turns what happens to tasks, customers and workers into canvases, fill bars, sprites, animation
 * names and events for designers. Each component subscribes once, in OnCreated or OnFirstFrame,
 * and from then on is driven by those events instead of polling. The task view and the stamina bar
 * also draw the present values when they subscribe, since an event tells of later changes alone.
 */
#include "Games/RozadOdodovu/RozadOdodovuViews.h"

using namespace engine;

DESCRIBE(RozadOdodovuTaskView, FIELDS(_taskController, _failFillImage, _completedFillImage, _activeExpiringCanvas,
                                      _activeWorkingCanvas, _failedCanvas, _completedCanvas, OnActivate))
DESCRIBE(RozadOdodovuCustomerView::SatisfactionViewData, FIELDS(Sprite, PercentageThreshold))
DESCRIBE(RozadOdodovuCustomerView, FIELDS(_statController, _satisfactionStatID, _image, _dataList))
DESCRIBE(RozadOdodovuWorkerView,
         FIELDS(_statEntityController, _staminaStatName, _fillImage, _colorImage, _staminaGradient))
DESCRIBE(RozadOdodovuGlobalProgressView, FIELDS(_taskController, _canvas, _slider, _text))
DESCRIBE(RozadOdodovuCustomerAnimationController, FIELDS(_customerController, _animationController))
DESCRIBE(RozadOdodovuWorkerAnimationController, FIELDS(_workerController, _animationController))
DESCRIBE(RozadOdodovuWorkerTaskCategoryController,
         FIELDS(_workerController, OnStartedWorkingOnTask, OnStoppedWorkingOnTask))

void RozadOdodovuTaskView::OnFirstFrame() {
  RozadOdodovuTaskController& task = *_taskController;
  task.OnCurrentStateChanged.AddListener({this, &Self::ShowState});
  task.OnIsWorkingChanged.AddListener({this, &Self::ShowWorking});
  task.OnTimeToFailFactorChanged.AddListener({_failFillImage, &Image::SetFillAmount});
  task.OnTimeToCompleteFactorChanged.AddListener({_completedFillImage, &Image::SetFillAmount});
  ShowState(task.GetCurrentState());
  _failFillImage->FillAmount = task.GetCurrentTimeToFailFactor();
  _completedFillImage->FillAmount = task.GetCurrentTimeToCompleteFactor();
}

// The hidden outcomes match neither canvas, so FailedHidden and CompletedHidden switch both off.
void RozadOdodovuTaskView::ShowState(RozadOdodovuTaskController::StateType state) {
  using enum RozadOdodovuTaskController::StateType;
  if (_failedCanvas) _failedCanvas->SetEnabled(state == FailedVisible);
  if (_completedCanvas) _completedCanvas->SetEnabled(state == CompletedVisible);
  // The two active canvases depend on the state as well as on the work flag, so they are worked
  // out again here; a task that ends would otherwise leave one of them showing.
  ShowWorking(_taskController->IsWorking());
}

void RozadOdodovuTaskView::ShowWorking(bool isWorking) {
  const bool isActive = _taskController->IsActive();
  if (_activeExpiringCanvas) _activeExpiringCanvas->SetEnabled(isActive && !isWorking);
  if (_activeWorkingCanvas) _activeWorkingCanvas->SetEnabled(isActive && isWorking);
  // Raised at each call, even when the value is the same as before, so listeners must bear
  // repeats.
  OnActivate.Invoke(isActive && !isWorking);
}

// Nothing is drawn here: the image keeps its sprite until the stat first changes.
void RozadOdodovuCustomerView::OnFirstFrame() {
  if (auto* stat = _statController->GetStatByID(_satisfactionStatID))
    stat->OnCurrentValueChanged.AddListener({this, &Self::Show});
}

void RozadOdodovuCustomerView::Show(float current, float initial) {
  const float share = InverseLerp(0.f, initial, current);
  // Takes the first entry whose threshold reaches the share, which is why the list must ascend.
  // With thresholds 0.3, 0.6 and 1, a value of 50 out of 100 gives 0.5 and picks the second.
  const auto found =
      std::ranges::find_if(_dataList, [&](const auto& data) { return data.PercentageThreshold >= share; });
  // A share above the last threshold finds no entry and leaves the previous sprite in place.
  if (found != _dataList.end()) _image->Sprite = found->Sprite;
}

void RozadOdodovuWorkerView::OnFirstFrame() {
  auto* stat = _statEntityController->GetStatByID(_staminaStatName);
  if (!stat) return;
  stat->OnCurrentValueChanged.AddListener({this, &Self::Show});
  Show(stat->GetCurrentValue(), stat->GetInitialValue());
}

// Bar and colour use the same share: 25 of 100 fills a quarter and takes the gradient at 0.25.
void RozadOdodovuWorkerView::Show(float current, float initial) {
  const float share = InverseLerp(0.f, initial, current);
  _colorImage->Color = _staminaGradient.Evaluate(share);
  _fillImage->FillAmount = share;
}

void RozadOdodovuGlobalProgressView::OnCreated() {
  _canvas->SetEnabled(false);
  // Subscribed here and not in Setup, so that a repeated Setup adds no second listener.
  _taskController->OnTaskCompletedFactorChanged.AddListener({this, &Self::Show});
}

void RozadOdodovuGlobalProgressView::Setup() {
  _canvas->SetEnabled(true);
  // Clears what an earlier level left on the slider and the label.
  Show(0);
}

void RozadOdodovuGlobalProgressView::Show(float factor) {
  _slider->SetValue(factor);
  // A factor of 0.256 becomes 25.6 and is shown as 26%.
  _text->Text = Join(RoundToInt(factor * 100), "%");
}

void RozadOdodovuCustomerAnimationController::OnCreated() {
  _customerController->OnStateChanged.AddListener({this, &Self::Play});
}

void RozadOdodovuCustomerAnimationController::Play(RozadOdodovuCustomerController::StateType state) {
  using enum RozadOdodovuCustomerController::StateType;
  _animationController->ChangeState(state == Entering || state == MovingToDestination || state == Leaving ? "Move"
                                                                                                          : "Idle");
}

void RozadOdodovuWorkerAnimationController::OnCreated() {
  _workerController->OnStateChanged.AddListener({this, &Self::Play});
}

std::string RozadOdodovuWorkerAnimationController::GetAnimation(RozadOdodovuWorkerController::StateType state) const {
  using enum RozadOdodovuWorkerController::StateType;
  if (state == InAir) return "Floating";
  // Needs a current task. The worker enters this state on arrival with its task set, and leaves it
  // before or without announcing it again once the task is cleared.
  if (state == WorkingOnTask) return _workerController->GetCurrentTask()->GetExecutionAnimation();
  // Walking to a place and leaving the store both end up as "Move".
  return state == Idle || state == Left || state == Stopped ? "Idle" : "Move";
}

void RozadOdodovuWorkerTaskCategoryController::OnFirstFrame() {
  // Taken before subscribing, so that the first change is compared with the state the worker was
  // really in.
  _lastState = _workerController->GetCurrentState();
  _workerController->OnStateChanged.AddListener({this, &Self::OnStateChanged});
}

void RozadOdodovuWorkerTaskCategoryController::OnStateChanged(RozadOdodovuWorkerController::StateType state) {
  using enum RozadOdodovuWorkerController::StateType;
  if (state == WorkingOnTask) {
    OnStartedWorkingOnTask.Invoke(_workerController->GetCurrentTask()->GetCategory());
  } else if (_lastState == WorkingOnTask) {
    OnStoppedWorkingOnTask.Invoke();
  }
  // Stored last, because the test above needs the state before this change.
  _lastState = state;
}
