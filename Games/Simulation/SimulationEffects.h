#pragma once

#include "Engine/Math/Curve.h"
#include "Games/Simulation/SimulationCharacter.h"
#include "ZidFramework/Effects/SequenceEffects.h"

// A step of a dialogue.
class SimulationSequenceEffectBase : public SequenceEffectBase {
 protected:
  void CustomExecute() override {}
  void JumpTo(const engine::Ref<SequenceEffectBase>& step);  // none is logged
  COMPONENT(SimulationSequenceEffectBase, SequenceEffectBase)
};

// Somebody says a line, or a key of words, which stands for the longer the longer it is.
class SimulationSequenceSpeakEffect : public SimulationSequenceEffectBase {
 public:
  static constexpr float SPEECH_DURATION_MULTIPLIER_FOR_TEXT_LENGTH_BASED_MODE = 0.125f;  // seconds a letter

  float GetDuration(const std::string& line) const;

 private:
  void CustomExecute() override;
  engine::Routine SpeakCRT();

  engine::Ref<SimulationCharacter> _character;
  std::string _speechText = "What should I say?";
  engine::Ref<SimulationAnimationDataSO> _animation;
  engine::Ref<SimulationFacialExpressionDataSO> _facialExpression;
  float _delayNext = 2;  // seconds more
  COMPONENT(SimulationSequenceSpeakEffect, SimulationSequenceEffectBase)
};

// An answer, and where it leads.
struct SimulationChoiceData {
  enum class ResponseType { NotSpecified, Correct, Incorrect };

  std::string Text;
  ResponseType Response = ResponseType::NotSpecified;  // only colours its button
  engine::Ref<SequenceEffectBase> NextEffect;
  RECORD(SimulationChoiceData)
};

// Lets the player answer.
class SimulationSequenceChoiceEffect : public SimulationSequenceEffectBase {
 private:
  void CustomExecute() override;

  std::vector<SimulationChoiceData> _choices{{"Choice A"}, {"Choice B"}};
  COMPONENT(SimulationSequenceChoiceEffect, SimulationSequenceEffectBase)
};

// Goes on elsewhere, as at the end of a branch.
class SimulationSequenceNextEffect : public SimulationSequenceEffectBase {
 private:
  void CustomExecute() override { JumpTo(_nextEffect); }

  engine::Ref<SequenceEffectBase> _nextEffect;
  COMPONENT(SimulationSequenceNextEffect, SimulationSequenceEffectBase)
};

// Wins or loses the level. The steps after it still run.
class SimulationSequenceEndLevelEffect : public SimulationSequenceEffectBase {
 private:
  void CustomExecute() override;

  bool _win = false;
  COMPONENT(SimulationSequenceEndLevelEffect, SimulationSequenceEffectBase)
};

// A shot: the camera cuts to where this object is, or glides there from another shot.
class SimulationSequenceCameraEffect : public SimulationSequenceEffectBase {
 public:
  void Setup() override;

 private:
  void CustomExecute() override;
  engine::Routine DelayCRT();

  float _delayNext = 2;  // seconds
  engine::Ref<SimulationSequenceCameraEffect> _prevCamera;
  float _duration = 2;  // seconds
  engine::Curve _curve = engine::Curve::EaseInOut();
  COMPONENT(SimulationSequenceCameraEffect, SimulationSequenceEffectBase)
};
