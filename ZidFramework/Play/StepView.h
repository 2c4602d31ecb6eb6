#pragma once

#include "Engine/Interface/Widgets.h"
#include "ZidFramework/Core/Views.h"

// A step of a craft, which lasts until the player says that it is done.
class IPlayerEndedStep {
 public:
  virtual void Next() = 0;
  virtual void ReportReset() {}  // the player wants to begin anew

 protected:
  ~IPlayerEndedStep() = default;
};

// The buttons of such a step.
class StepView : public UIViewBase {
 public:
  engine::Ref<IPlayerEndedStep> Controller;
  engine::Ref<engine::Button> NextButton;
  engine::Ref<engine::Button> ResetButton;  // may be none

  void Initialize() override;
  COMPONENT(StepView, UIViewBase)
};
