#pragma once

#include "Engine/Interface/Canvas.h"
#include "Engine/Interface/Graphic.h"
#include "Engine/Interface/Label.h"
#include "Engine/Interface/Widgets.h"
#include "Engine/Math/Gradient.h"
#include "Engine/Rendering/Texture.h"
#include "Games/RozadOdodovu/RozadOdodovuCustomers.h"
#include "Games/RozadOdodovu/RozadOdodovuWorkers.h"
#include "ZidFramework/Components/AnimatorComponents.h"

// Shows the state and the two timers of a place.
class RozadOdodovuTaskView : public engine::Component {
 public:
  SceneEventBool OnActivate;  // true while it waits for a worker

  void OnFirstFrame() override;

 private:
  void ShowState(RozadOdodovuTaskController::StateType state);
  void ShowWorking(bool isWorking);

  engine::Ref<RozadOdodovuTaskController> _taskController;
  engine::Ref<engine::Image> _failFillImage, _completedFillImage;
  engine::Ref<engine::Canvas> _activeExpiringCanvas, _activeWorkingCanvas, _failedCanvas, _completedCanvas;  // optional
  COMPONENT(RozadOdodovuTaskView, engine::Component)
};

// The face that tells how satisfied a customer is.
class RozadOdodovuCustomerView : public engine::Component {
 public:
  struct SatisfactionViewData {
    engine::Ref<engine::Sprite> Sprite;
    float PercentageThreshold = 0;  // shown up to this share of the initial value
    RECORD(SatisfactionViewData)
  };

  void OnFirstFrame() override;

 private:
  void Show(float current, float initial);

  engine::Ref<RozadOdodovuStatEntityController> _statController;
  std::string _satisfactionStatID = "Satisfaction";
  engine::Ref<engine::Image> _image;
  std::vector<SatisfactionViewData> _dataList;  // ascending
  COMPONENT(RozadOdodovuCustomerView, engine::Component)
};

// A worker's stamina bar.
class RozadOdodovuWorkerView : public engine::Component {
 public:
  void OnFirstFrame() override;

 private:
  void Show(float current, float initial);

  engine::Ref<RozadOdodovuStatEntityController> _statEntityController;
  std::string _staminaStatName = "Stamina";
  engine::Ref<engine::Image> _fillImage, _colorImage;
  engine::Gradient _staminaGradient;  // from spent to fresh
  COMPONENT(RozadOdodovuWorkerView, engine::Component)
};

// How much of the shift's work is behind the player.
class RozadOdodovuGlobalProgressView : public GameplayBehaviourBase {
 public:
  void Setup() override;
  void Unsetup(bool isQuittingGameplay) override { _canvas->SetEnabled(false); }

  void OnCreated() override;

 private:
  void Show(float factor);

  engine::Ref<RozadOdodovuTaskMainController> _taskController;
  engine::Ref<engine::Canvas> _canvas;
  engine::Ref<engine::Slider> _slider;
  engine::Ref<engine::Label> _text;
  COMPONENT(RozadOdodovuGlobalProgressView, GameplayBehaviourBase)
};

// Lets a customer's figure stand or walk.
class RozadOdodovuCustomerAnimationController : public engine::Component {
 public:
  void OnCreated() override;

 private:
  void Play(RozadOdodovuCustomerController::StateType state);

  engine::Ref<RozadOdodovuCustomerController> _customerController;
  engine::Ref<SimpleAnimationController> _animationController;
  COMPONENT(RozadOdodovuCustomerAnimationController, engine::Component)
};

// Lets a worker's figure stand, walk, dangle or work.
class RozadOdodovuWorkerAnimationController : public engine::Component {
 public:
  void OnCreated() override;

 private:
  std::string GetAnimation(RozadOdodovuWorkerController::StateType state) const;
  void Play(RozadOdodovuWorkerController::StateType state) { _animationController->ChangeState(GetAnimation(state)); }

  engine::Ref<RozadOdodovuWorkerController> _workerController;
  engine::Ref<SimpleAnimationController> _animationController;
  COMPONENT(RozadOdodovuWorkerAnimationController, engine::Component)
};

// Tells designers what a worker works on, such as to hand it the right tool.
class RozadOdodovuWorkerTaskCategoryController : public engine::Component {
 public:
  SceneEventString OnStartedWorkingOnTask;  // the category
  engine::SceneEvent OnStoppedWorkingOnTask;

  void OnFirstFrame() override;

 private:
  void OnStateChanged(RozadOdodovuWorkerController::StateType state);

  engine::Ref<RozadOdodovuWorkerController> _workerController;
  RozadOdodovuWorkerController::StateType _lastState{};
  COMPONENT(RozadOdodovuWorkerTaskCategoryController, engine::Component)
};
