/*
 * Runs the steps of a dialogue: lines, answers, jumps, the level's end and camera shots. A step
 * either calls Complete when it is done or hands over to another step through JumpTo, which
 * doesn't complete the step it leaves. Lines and shots wait in routines of their own, and running
 * such a step again restarts its wait.
 */
#include "Games/Simulation/SimulationEffects.h"

#include "Engine/Rendering/Camera.h"
#include "Engine/Scene/Scene.h"
#include "Games/Simulation/SimulationMainController.h"
#include "Games/Simulation/SimulationViews.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/PrimaryPointer.h"
#include "ZidFramework/Meta/Translated.h"

using namespace engine;

DESCRIBE(SimulationSequenceEffectBase)

void SimulationSequenceEffectBase::JumpTo(const Ref<SequenceEffectBase>& step) {
  if (!step) return Log(LogLevel::Error, Join("The step ", GetObject().Name, " leads nowhere"), this);
  step->Execute();
}

DESCRIBE(SimulationSequenceSpeakEffect, FIELDS(_character, _speechText, _animation, _facialExpression, _delayNext))

float SimulationSequenceSpeakEffect::GetDuration(const std::string& line) const {
  int units = 0;  // of UTF-16: one for each first byte, two for that of a letter of four bytes
  // Bytes that continue a letter add nothing, so an é of two bytes counts once. With a delay of 2
  // seconds, 16 plain letters give 2 + 16 * 0.125 = 4 seconds.
  for (const unsigned char byte : line) units += byte >= 0xF0 ? 2 : (byte & 0xC0) != 0x80;
  return _delayNext + SPEECH_DURATION_MULTIPLIER_FOR_TEXT_LENGTH_BASED_MODE * static_cast<float>(units);
}

void SimulationSequenceSpeakEffect::CustomExecute() {
  // A wait left from an earlier run would call Complete a second time.
  StopAllRoutines();
  StartRoutine(SpeakCRT());
}

Routine SimulationSequenceSpeakEffect::SpeakCRT() {
  const std::string line = Translated(_speechText);
  // An empty line opens no bubble, but the animation, the face and the delay still follow.
  if (!line.empty()) SimulationSpeechBubbleView::Instance->Open(line, _character);
  if (_character) {
    _character->PlayAnimation(_animation);
    _character->SetFacialExpression(_facialExpression);
  }
  const double end = Time::Now + GetDuration(line);
  co_await Until([&] { return Time::Now >= end || PrimaryPointer::IsPressed(); });  // who has read it taps on
  // Closed before Complete, so that a bubble opened by what follows isn't shut by this line.
  SimulationSpeechBubbleView::Instance->Close();
  Complete();
}

DESCRIBE(SimulationChoiceData, FIELDS(Text, Response, NextEffect))
DESCRIBE(SimulationSequenceChoiceEffect, FIELDS(_choices))

void SimulationSequenceChoiceEffect::CustomExecute() {
  if (_choices.empty()) return JumpTo(nullptr);
  // The step stays open until an answer comes, and the answer's own effect takes over from there.
  SimulationChoiceButtonsView::Instance->Open(
      _choices, {this, [this](int, const SimulationChoiceData& choice) { JumpTo(choice.NextEffect); }});
}

DESCRIBE(SimulationSequenceNextEffect, FIELDS(_nextEffect))
DESCRIBE(SimulationSequenceEndLevelEffect, FIELDS(_win))

void SimulationSequenceEndLevelEffect::CustomExecute() {
  GameplayManager::Instance->EndGame(_win);
  Complete();
}

DESCRIBE(SimulationSequenceCameraEffect, FIELDS(_delayNext, _prevCamera, _duration, _curve))

void SimulationSequenceCameraEffect::Setup() {
  // Only the camera goes; the object's transform is still needed as the place of the shot.
  if (const auto preview = Find<Camera>()) Destroy(preview);
}

void SimulationSequenceCameraEffect::CustomExecute() {
  StopAllRoutines();
  // Without a previous shot both ends are the same, which makes the transition a cut.
  const Transform &to = GetTransform(), &from = _prevCamera ? _prevCamera->GetTransform() : to;
  SimulationCamera::Instance->Transition(from.GetPosition(), from.GetRotation(), to.GetPosition(), to.GetRotation(),
                                         _duration, _curve);
  StartRoutine(DelayCRT());
}

Routine SimulationSequenceCameraEffect::DelayCRT() {
  // This wait doesn't depend on _duration: with a delay of 1 and a glide of 3 seconds, the step
  // completes 2 seconds before the glide is due to end.
  co_await Seconds(_delayNext);
  Complete();
}
