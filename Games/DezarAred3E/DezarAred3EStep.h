#pragma once

#include "Engine/Interface/Widgets.h"
#include "ZidFramework/Core/GameplaySteps.h"
#include "ZidFramework/Core/Views.h"

// DezarAred3E is a craft game in four steps: a cylinder of glass is carved down to an outline, baked, sprayed and
// fitted with handles. It has no main controller: the framework's step machine plays these steps in turn.
class DezarAred3EStep : public GameplayBehaviourBaseStateWithView {
 public:
  virtual void Next() { NextEvaluator->EvaluateState(this); }  // the player is done with it
  COMPONENT(DezarAred3EStep, GameplayBehaviourBaseStateWithView)
};

// What the view of every step has.
class DezarAred3EStepView : public UIViewBase {
 public:
  engine::Ref<engine::Button> NextButton;
  engine::Ref<DezarAred3EStep> Controller;

  void Initialize() override { NextButton->OnClick.AddListener({Controller, &DezarAred3EStep::Next}); }
  COMPONENT(DezarAred3EStepView, UIViewBase)
};
