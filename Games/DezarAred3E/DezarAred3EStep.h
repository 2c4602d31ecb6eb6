#pragma once

#include "ZidFramework/Core/GameplaySteps.h"
#include "ZidFramework/Play/StepView.h"

// DezarAred3E is a craft game in four steps: a cylinder of glass or metal is carved down to an outline, baked, sprayed
// and fitted with handles. It has no main controller: the framework's step machine plays these steps in turn.
class DezarAred3EStep : public GameplayBehaviourBaseStateWithView, public IPlayerEndedStep {
 public:
  void Next() override { NextEvaluator->EvaluateState(this); }
  COMPONENT(DezarAred3EStep, GameplayBehaviourBaseStateWithView)
};
