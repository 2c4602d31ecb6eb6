#pragma once

// A level is a row of activities. Each is a state, a view with a button that leads on, and a logic controller; the
// four differ in their logic alone.

#include "Engine/Interface/Widgets.h"
#include "Engine/Scene/Scene.h"
#include "ZidFramework/Core/GameplaySteps.h"
#include "ZidFramework/Core/Levels.h"
#include "ZidFramework/Core/Views.h"

// Where a channel of the desk must stand.
struct RoadieIDFloatData {
  std::string ID;
  float Float = 0;
  RECORD(RoadieIDFloatData)
};

// The activities of a level, and what each works on.
struct LevelDataSerializable_Roadie : LevelDataBaseSerializable {
  std::vector<std::string> ActivityIDList;  // of the states, first to last
  engine::Ref<engine::SceneObject> UnpackingBoxesTemplate;
  engine::Ref<engine::SceneObject> SettingUpTemplate;          // the mixing takes the band's places from it, too
  std::vector<float> TuningTargetValueList{1, 1, 1, 1, 1, 1};  // for each string
  std::vector<RoadieIDFloatData> VolumeMixingTargetValueList;  // only these channels are shown
  RECORD(LevelDataSerializable_Roadie, LevelDataBaseSerializable)
};

// A level as an asset.
class LevelDataSO_Roadie : public LevelDataBaseSO {
 public:
  LevelDataSerializable_Roadie LevelDataSerializable;

  LevelDataBaseSerializable* GetSerializableLevelData() override { return &LevelDataSerializable; }
  ASSET(LevelDataSO_Roadie, LevelDataBaseSO)
};

// A stage crew gets a concert ready: unloads the truck, sets up the stage, tunes the guitar and mixes the band. The
// level says which of these are played; it can't be lost, and is won after the last.
class RoadieGameplayBehaviourStateMachine : public GameplayBehaviourBaseStateMachine {
 public:
  bool IsInLastState() const;
  void ChangeToSameState();

  void Setup() override;
  void CustomSetup() override;
  void ChangeToNextState() override;

 private:
  int _currentStateIndex = 0;
  std::vector<std::string> _activities;
  COMPONENT(RoadieGameplayBehaviourStateMachine, GameplayBehaviourBaseStateMachine)
};

// Shows an activity's surroundings, places the camera, and keeps the progress.
class RoadieLogicController : public GameplayBehaviourBaseUpdateable {
 public:
  SafeEvent<float> OnProgressChanged;
  SafeEvent<> OnProgressCompleted;
  SafeEvent<> OnPrepareForNextStateCompleted;  // a frame after the player asked to go on

  float GetCurrentProgress() const { return _currentProgress; }
  void SetCurrentProgress(float value);
  bool TakesInput() const { return IsUpdatingInGameplay() && _currentProgress < 1; }
  void PrepareForNextState();

  void Setup() override;
  void Stop() override;
  void Unsetup(bool isQuittingGameplay) override;
  void CustomUpdate() override {}

 protected:
  virtual void SetupUnseen() {}  // before the surroundings are shown

  engine::Ref<engine::SceneObject> _envRoot;
  engine::Ref<engine::Transform> _cameraTransformReference;

 private:
  engine::Routine PrepareForNextStateCRT();

  float _currentProgress = 0;
  COMPONENT(RoadieLogicController, GameplayBehaviourBaseUpdateable)
};

class RoadieStateView;

// An activity as a state of the machine: shows its view, and goes on when its logic says so.
class RoadieStateController : public GameplayBehaviourBaseState {
 public:
  const engine::Ref<RoadieLogicController>& GetLogicController() const { return _logicController; }
  void PrepareForNextState();
  void Next();

  void Initialize() override;
  void Show() override;
  void Hide() override;

 private:
  engine::Ref<RoadieStateView> _view;
  engine::Ref<RoadieLogicController> _logicController;
  COMPONENT(RoadieStateController, GameplayBehaviourBaseState)
};

// Shows its button when the work is done.
class RoadieStateView : public UIViewBase {
 public:
  void Initialize() override;
  void Show() override;

 private:
  void OnProgressCompleted() { _nextButton->GetObject().SetActive(true); }

  engine::Ref<RoadieStateController> _controller;
  engine::Ref<engine::Button> _nextButton;
  COMPONENT(RoadieStateView, UIViewBase)
};

// Each activity's own names for the two.
class RoadieUnloadingStateController : public RoadieStateController {
  COMPONENT(RoadieUnloadingStateController, RoadieStateController)
};
class RoadieUnloadingStateView : public RoadieStateView {
  COMPONENT(RoadieUnloadingStateView, RoadieStateView)
};
class RoadieSettingUpStateController : public RoadieStateController {
  COMPONENT(RoadieSettingUpStateController, RoadieStateController)
};
class RoadieSettingUpStateView : public RoadieStateView {
  COMPONENT(RoadieSettingUpStateView, RoadieStateView)
};
class RoadieTuningStateController : public RoadieStateController {
  COMPONENT(RoadieTuningStateController, RoadieStateController)
};
class RoadieTuningStateView : public RoadieStateView {
  COMPONENT(RoadieTuningStateView, RoadieStateView)
};
class RoadieVolumeMixingStateController : public RoadieStateController {
  COMPONENT(RoadieVolumeMixingStateController, RoadieStateController)
};
class RoadieVolumeMixingStateView : public RoadieStateView {
  COMPONENT(RoadieVolumeMixingStateView, RoadieStateView)
};
