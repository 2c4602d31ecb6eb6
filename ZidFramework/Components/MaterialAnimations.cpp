/*
 * Animates colours, floats and texture offsets of materials, frame by frame or in routines. The
 * components write to the material they are given, so whatever shares it changes too; the colour
 * tween can work on a copy instead. Most of them note the initial value before their first write
 * and put it back when disabled or destroyed. The colour tween goes to its start colour instead,
 * and the float sine restores nothing.
 */
#include "ZidFramework/Components/MaterialAnimations.h"

#include "Engine/Rendering/Renderer.h"
#include "Engine/Scene/Time.h"
#include "ZidFramework/Core/Utilities.h"

using namespace engine;

// ------------------------------------------------------------------------------------------------------------- colours

DESCRIBE(MaterialColorPropertyTween,
         FIELDS(StartOnEnable, ResetOnDisable, CreateMaterialInstance, Renderer, Material, UseMaterialIndex,
                MaterialIndex, ColorPropertyName, StartColor, EndColor, AnimationTime, LoopTime, AnimationCurve),
         OPERATIONS(SetStartOnEnable, Execute, SetToStart, SetToEnd))

void MaterialColorPropertyTween::OnEnabled() {
  if (StartOnEnable) Execute();
}
void MaterialColorPropertyTween::OnDisabled() {
  // Stopped before the reset, or the next frame of the tween would overwrite the start colour.
  StopRoutines("TweenCRT");
  if (ResetOnDisable) SetToStart();
}

void MaterialColorPropertyTween::Execute() {
  const auto target = UseMaterialIndex ? Renderer->GetSharedMaterial(MaterialIndex) : Material;
  if (!CreateMaterialInstance) {
    // Without a copy the tween colours the shared material itself.
    _materialInstance = target;
  } else if (!_materialInstance) {
    // Copied once and kept, so later calls tween the same copy even if Material has been changed
    // since.
    _materialInstance = target->Copy();
    // Puts the copy into each slot of this renderer that held the target; other renderers keep the
    // original.
    if (Renderer) std::replace(Renderer->Materials.begin(), Renderer->Materials.end(), target, _materialInstance);
  }
  StartRoutine(TweenCRT());
}

void MaterialColorPropertyTween::SetColor(const Color& color) {
  // Before the first Execute there is no material, and a reset on disabling does nothing.
  if (_materialInstance) _materialInstance->SetColor(ColorPropertyName, color);
}

Routine MaterialColorPropertyTween::TweenCRT() {
  float t = 0;
  while (true) {
    // Tested before the division below, so a time of 0 goes straight to the end colour.
    if (t >= AnimationTime) {
      if (!LoopTime || AnimationTime <= 0) break;
      // Keeps the overshoot so that loops don't drift: with a time of 2, 2.1 goes on at 0.1.
      t = std::fmod(t, AnimationTime);
    }
    SetColor(Lerp(StartColor, EndColor, AnimationCurve.Evaluate(t / AnimationTime)));
    t += Time::Step;
    co_await NextFrame();
  }
  // The last step in the loop falls short of the end: with a time of 1 and steps of 0.4 it stops
  // at 0.8.
  SetToEnd();
}

DESCRIBE(MaterialAlphaTween, FIELDS(Material, ColorID, AlphaRange, SinePeriod))

void MaterialAlphaTween::OnFirstFrame() {
  _colorIDNumber = ColorID;
  _initialColor = Material->GetColor(*_colorIDNumber);
}

void MaterialAlphaTween::OnFrame() {
  _currentTime += Time::Step;
  // Keeps the division below from meeting 0 or a negative period.
  SinePeriod = std::max(SinePeriod, 0.01f);
  // Goes from 1 to 0 and back: with a period of 2 it is 1 at the start, 0.5 after half a second
  // and 0 after one.
  const float wave = std::cos(_currentTime * 2 * Pi / SinePeriod) * 0.5f + 0.5f;
  Material->SetColor(*_colorIDNumber, _initialColor.WithAlpha(Clamp01(VectorUtilityZid::Lerp(AlphaRange, wave))));
}

void MaterialAlphaTween::OnDestroyed() {
  // The ID is empty if the first frame never came; then no colour was noted and there is nothing
  // to restore.
  if (_colorIDNumber && Material) Material->SetColor(*_colorIDNumber, _initialColor);
}

DESCRIBE(MaterialFloatSine, FIELDS(Material, ParamName, Offset, Amplitude, TimeScale, TimeOffset, UseSceneTime,
                                   CustomTime, CanUpdate, ExecuteInEditMode))

void MaterialFloatSine::OnFrame() {
  if (!CanUpdate || !Material) return;
  const double time = UseSceneTime ? Time::Now : CustomTime;
  // Computed in double and narrowed last, so that a long running time costs little precision.
  // Offset 1 with amplitude 0.5 swings between 0.5 and 1.5.
  Material->SetFloat(ParamName, static_cast<float>(Offset + Amplitude * std::sin(time * TimeScale + TimeOffset)));
}

// ------------------------------------------------------------------------------------------------------------ textures

DESCRIBE(MaterialPan, FIELDS(SpeedFactor, PanSpeed, MaterialToPan))

void MaterialPan::OnFirstFrame() {
  _id = GetTextureID();
  _initialPan = _currentOffset = MaterialToPan->GetTextureOffset(*_id);
}

void MaterialPan::OnFrame() {
  // Adds up steps instead of multiplying by the total time, so changing the speed doesn't make the
  // texture jump.
  _currentOffset += PanSpeed * (SpeedFactor * Time::Step);
  MaterialToPan->SetTextureOffset(*_id, _currentOffset);
}

void MaterialPan::OnDestroyed() {
  if (_id && MaterialToPan) MaterialToPan->SetTextureOffset(*_id, _initialPan);
}

DESCRIBE(MaterialPanCustomTexture, FIELDS(TextureIDToPan))

DESCRIBE(MaterialPanCustomVector, FIELDS(SpeedFactor, PanSpeed, MaterialToPan, VectorIDToPan))

void MaterialPanCustomVector::OnFirstFrame() {
  _id = VectorIDToPan;
  // The whole vector is noted and moved, so its other components pan too if PanSpeed has them.
  _initialPan = _currentOffset = MaterialToPan->GetVector(*_id);
}

void MaterialPanCustomVector::OnFrame() {
  _currentOffset += PanSpeed * (SpeedFactor * Time::Step);
  MaterialToPan->SetVector(*_id, _currentOffset);
}

void MaterialPanCustomVector::OnDestroyed() {
  if (_id && MaterialToPan) MaterialToPan->SetVector(*_id, _initialPan);
}

DESCRIBE(MaterialDiscretePan, FIELDS(Material, Offset, Delay))

void MaterialDiscretePan::OnEnabled() {
  _initialOffset = Material->GetTextureOffset();
  StartRoutine(StepCRT());
}

Routine MaterialDiscretePan::StepCRT() {
  while (true) {
    // Waits first, so the material keeps its offset for one delay after enabling.
    co_await Seconds(Delay);
    _currentOffset += Offset;
    Material->SetTextureOffset(_currentOffset);
  }
}

void MaterialDiscretePan::OnDisabled() {
  // A step after the restoring would move the texture again, so the routine ends first.
  StopRoutines("StepCRT");
  if (Material) Material->SetTextureOffset(_initialOffset);
}

DESCRIBE(MaterialRandomUVOffset,
         FIELDS(IDOfTextureToOffset, Material, TimeBetweenOffsetsRange, TimeBetweenOffsetsFactor, OffsetXRange,
                OffsetYRange),
         OPERATIONS(Initialize, Stop, ResetOffset))

void MaterialRandomUVOffset::Initialize() {
  // Runs at each enabling, but only the first may note the offset: after Stop without a reset, a
  // later one would take a random offset for the initial one.
  if (_parameterID) return;
  _parameterID = IDOfTextureToOffset;
  _initialOffset = Material->GetTextureOffset(*_parameterID);
}

void MaterialRandomUVOffset::OnEnabled() {
  Initialize();
  StartRoutine(JumpCRT());
}

Routine MaterialRandomUVOffset::JumpCRT() {
  while (true) {
    const float x = VectorUtilityZid::Random(OffsetXRange);
    // Each jump sets a fresh offset rather than adding to the last, so it stays within the ranges.
    Material->SetTextureOffset(*_parameterID, {x, VectorUtilityZid::Random(OffsetYRange)});
    const float factor = TimeBetweenOffsetsFactor;
    // A factor of 0 or less asks for no wait at all; a drawn time of 2 with factor 0.5 waits 1
    // second.
    co_await Seconds(factor > 0 ? factor * VectorUtilityZid::Random(TimeBetweenOffsetsRange) : 0);
  }
}

// Leaves the texture at its last jump; ResetOffset is a separate operation.
void MaterialRandomUVOffset::Stop() { StopRoutines("JumpCRT"); }

void MaterialRandomUVOffset::ResetOffset() {
  if (_parameterID && Material) Material->SetTextureOffset(*_parameterID, _initialOffset);
}

void MaterialRandomUVOffset::OnDisabled() {
  Stop();
  ResetOffset();
}
