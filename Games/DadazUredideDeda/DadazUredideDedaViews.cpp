/*
 * Turns a racer's state into what is seen and heard, and plays the tutorial hand. The character
 * view picks one belly effect when it is created; SetFat only gives that effect a target, and the
 * view's own frame eases it there and has the subclass draw it. The tutorial hand runs on its own:
 * enabling it starts a looping tween and may stop game time, and finishing or disabling it lets
 * time go again.
 */
#include "Games/DadazUredideDeda/DadazUredideDedaViews.h"

#include <cmath>
#include <numbers>

#include "Engine/Animation/TweenTargets.h"
#include "Engine/Scene/Time.h"
#include "ZidFramework/Core/GameStates.h"
#include "ZidFramework/Core/InputManagers.h"
#include "ZidFramework/Core/ThisLevel.h"
#include "ZidFramework/Core/Utilities.h"

using namespace engine;

DESCRIBE(DadazUredideDedaViewInflationBase, FIELDS(ValueInterpolationSpeed))
DESCRIBE(DadazUredideDedaViewInflationBone::TransformScaleBone,
         FIELDS(ScaleTransform, ScaleRangeMin, ScaleRangeMax, IsInvertedValue))
DESCRIBE(DadazUredideDedaViewInflationBone, FIELDS(Bones, OffsetTransform, OffsetMax))
DESCRIBE(DadazUredideDedaViewInflationFat, FIELDS(Renderer, FatRange, ScaleTransform, ScaleRange))
DESCRIBE(DadazUredideDedaCharacterViewController,
         FIELDS(Animator, InflationEffects, BounceVfx, BounceClipList, BounceSfx, AtanFactor, MaxFat))
DESCRIBE(DadazUredideDedaPickupSoundEffect, FIELDS(PitchRange, Source), OPERATIONS(Play))
DESCRIBE(DadazUredideDedaTutorialHand, FIELDS(TargetTransform, OffsetRadius, AnimationTime, Loops, DoPauseTime, OnDone))

void DadazUredideDedaViewInflationBase::DoUpdate() {
  // Moves at a constant rate: at speed 1, going from 0 to 0.5 takes half a second.
  _value = MoveTowards(_value, _targetValue, ValueInterpolationSpeed * Time::Step);
  RefreshInternalValue(_value);
}

void DadazUredideDedaViewInflationBone::OnCreated() {
  // The thin position is taken from the scene as it stands; only the fat one is a field.
  if (OffsetTransform) _offsetMin = OffsetTransform->GetLocalPosition();
}

void DadazUredideDedaViewInflationBone::RefreshInternalValue(float value) {
  if (OffsetTransform) OffsetTransform->SetLocalPosition(LerpUnclamped(_offsetMin, OffsetMax, value));
  // A scale of 2 becomes 0.5, which cancels a parent's swelling. A scale of 0 has no inverse and
  // becomes 1.
  const auto invert = [](float scale) { return scale != 0 ? 1 / scale : 1; };
  for (const TransformScaleBone& bone : Bones) {
    const Vector3 scale = LerpUnclamped(bone.ScaleRangeMin, bone.ScaleRangeMax, value);
    bone.ScaleTransform->SetLocalScale(bone.IsInvertedValue ? Vector3(invert(scale.x), invert(scale.y), invert(scale.z))
                                                            : scale);
  }
}

void DadazUredideDedaViewInflationFat::RefreshInternalValue(float value) {
  // Unclamped, since the value may pass 1: with the default range, 3 gives a size of 4.
  ScaleTransform->SetLocalScale(Vector3::One * LerpUnclamped(ScaleRange.x, ScaleRange.y, value));
  Renderer->SetBlendShapeWeight(0, LerpUnclamped(FatRange.x, FatRange.y, value));
}

void DadazUredideDedaCharacterViewController::OnCreated() {
  const int index = *InflationEffectIndex;
  if (index >= std::ssize(InflationEffects)) LogError("The racer ", GetObject().Name, " has no belly look ", index);
  // An index past the end wraps round after the error is logged: 5 with three looks takes look 2.
  // An empty list leaves InflationEffect as it was set.
  if (!InflationEffects.empty()) InflationEffect = InflationEffects[index % InflationEffects.size()];
}

void DadazUredideDedaCharacterViewController::OnFrame() {
  if (InflationEffect) InflationEffect->DoUpdate();
}

void DadazUredideDedaCharacterViewController::SetFat(float fat) {
  // The arctangent flattens growth, so the look nears MaxFat without passing it. With the
  // defaults, fat 1 shows as 5 * 2 * 0.314 / pi, about 1, and fat 3 as about 2.5.
  if (InflationEffect) InflationEffect->SetValue(MaxFat * 2 * std::atan(AtanFactor * fat) / std::numbers::pi_v<float>);
}

void DadazUredideDedaCharacterViewController::SetSpeed(float speed) {
  constexpr AnimatorId kSpeed("Speed");
  if (Animator) Animator->SetFloat(kSpeed, speed);
}

void DadazUredideDedaCharacterViewController::Win() { Animator->SetTrigger("Win"); }

void DadazUredideDedaCharacterViewController::Punch() {
  Animator->SetTrigger("Punch");
  // The second layer covers the others only while its weight is up; the timer lowers it again
  // after a second.
  Animator->SetLayerWeight(1, 1);
  _punchEnd.Kill();  // or the punch before would cut this one short
  _punchEnd = After(1, {Animator.Get(), [animator = Animator] { animator->SetLayerWeight(1, 0); }});
}

void DadazUredideDedaCharacterViewController::Bounce() {
  // An animator left running would go on posing the bones that a ragdoll has to move. SetSpeed
  // allows for its absence.
  Destroy(Animator);
  if (BounceSfx && !BounceClipList.empty()) {
    BounceSfx->Clip = ListUtilityZid::GetAtRandomIndex(BounceClipList);
    BounceSfx->Play();
  }
  if (BounceVfx) ThisLevel::Spawn(BounceVfx, GetTransform().GetPosition(), GetTransform().GetRotation());
}

void DadazUredideDedaPickupSoundEffect::Play(float fatValue) {
  Source->Stop();
  // With the default range, 0.5 plays at the normal pitch of 1.
  Source->Pitch = Lerp(PitchRange.x, PitchRange.y, fatValue);
  Source->Play();
}

void DadazUredideDedaTutorialHand::OnEnabled() {
  _startPosition = TargetTransform->GetPosition();
  if (DoPauseTime) Freeze(true);
  // Each way takes 1 + 2 + 1 steps and there are two ways, so eight steps fill a pass: 0.375
  // seconds each at the default 3.
  const float step = AnimationTime / 8;
  const Sequence pass = NewSequence();
  for (const Vector2& way : {Vector2(OffsetRadius, 0), Vector2(0, OffsetRadius)})
    pass.Append(MoveTo(TargetTransform, _startPosition + way, step))
        .Append(MoveTo(TargetTransform, _startPosition - way * 2, 2 * step))
        .Append(MoveTo(TargetTransform, _startPosition + way, step));
  // Unscaled, because with DoPauseTime the time scale is 0 and the tween would otherwise never
  // reach Finish.
  _passes = pass.Loops(Loops).Unscaled().OnComplete({this, &Self::Finish});
}

void DadazUredideDedaTutorialHand::OnFrame() {
  if (_isFreezing) Time::Scale = 0;  // the end of a pause sets it going
}

void DadazUredideDedaTutorialHand::OnDisabled() {
  _passes.Kill();
  // OnEnabled reads its start from this transform, so a pass cut short must not leave it
  // displaced.
  if (TargetTransform) TargetTransform->SetPosition(_startPosition);
  Freeze(false);
}

void DadazUredideDedaTutorialHand::Finish() {
  // Time and joystick are given back before the listeners run.
  Freeze(false);
  OnDone.Invoke();
}

void DadazUredideDedaTutorialHand::Freeze(bool isFrozen) {
  // Acts on changes only, so disabling after Finish, or a hand that never froze anything, leaves
  // the joystick and the time scale alone.
  if (std::exchange(_isFreezing, isFrozen) == isFrozen) return;
  if (const auto joystick = FindInScenes<GameplayBehaviourInputManagerJoystick>()) joystick->CanUseInput = !isFrozen;
  // During a pause the scale belongs to the pause.
  if (!IsGamePaused()) Time::Scale = isFrozen ? 0 : 1;
}
