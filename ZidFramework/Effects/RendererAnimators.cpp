/*
 * Animates trails and sprites from their own clocks. The dashes and the sprite flipping are
 * endless routines, started on enabling and stopped by name on disabling, so the name passed to
 * StopRoutines has to match the method. The two fades instead work out an alpha from a sine wave
 * each frame.
 */
#include "ZidFramework/Effects/RendererAnimators.h"

#include "Engine/Math/Random.h"
#include "Engine/Rendering/LineRenderer.h"
#include "Engine/Rendering/SpriteRenderer.h"
#include "Engine/Scene/Time.h"
#include "ZidFramework/Components/ComponentHelpers.h"
#include "ZidFramework/Core/Utilities.h"

using namespace engine;

DESCRIBE(TrailEmissionController, FIELDS(Trail, TimeEnabled, TimeDisabled))

void TrailEmissionController::OnEnabled() { StartRoutine(CRT()); }
void TrailEmissionController::OnDisabled() { StopRoutines("CRT"); }
void TrailEmissionController::OnReset() { FillOwn(*this, Trail); }

Routine TrailEmissionController::CRT() {
  const Waiting on = Seconds(TimeEnabled), off = Seconds(TimeDisabled);
  while (true) {
    Trail->IsEmitting = true;
    co_await on;
    Trail->AddPoint(Trail->GetTransform().GetPosition());  // the dash ends right here
    Trail->IsEmitting = false;
    co_await off;
  }
}

DESCRIBE(TrailGradientColorController, FIELDS(Trail, AlphaRange, SinePeriod))

void TrailGradientColorController::OnEnabled() { _currentTime = 0; }
void TrailGradientColorController::OnFrame() {
  _currentTime += Time::Step;
  // Keeps the division below from meeting zero, and corrects the field itself.
  SinePeriod = std::max(SinePeriod, 0.01f);
  // A quarter of a cycle ahead, the wave starts at its top: with a period of 3 the alpha is lowest
  // after 1.5 seconds.
  const float alpha = VectorUtilityZid::Lerp(AlphaRange, SineWave(_currentTime / SinePeriod + 0.25));
  Trail->SetStartColor(Trail->GetStartColor().WithAlpha(Clamp01(alpha)));
}
void TrailGradientColorController::OnReset() { FillOwn(*this, Trail); }

// ------------------------------------------------------------------------------------------------------------- sprites

DESCRIBE(SpriteRendererFrameAnimationController,
         FIELDS(_renderer, _spriteList, _timePerSprite, _useTimePerSpriteRange, _timePerSpriteRange,
                _useRandomInitialWait, _useRandomInitialFrame, _currentFrameIndex))

void SpriteRendererFrameAnimationController::Show(int frame) {
  _currentFrameIndex = frame;
  _renderer->Sprite = _spriteList[frame];
}

void SpriteRendererFrameAnimationController::OnEnabled() {
  // The routine takes the frame index modulo the list's size, which must not be zero.
  if (_spriteList.empty()) return;
  if (_useTimePerSpriteRange) _timePerSprite = VectorUtilityZid::Random(_timePerSpriteRange);
  if (_useRandomInitialFrame) Show(Random::Range(0, static_cast<int>(_spriteList.size())));
  StartRoutine(CRT());
}
void SpriteRendererFrameAnimationController::OnDisabled() { StopRoutines("CRT"); }

Routine SpriteRendererFrameAnimationController::CRT() {
  // Up to one whole sprite time. Whatever is on show stays during this wait, and the loop then
  // begins with the frame after the current index.
  if (_useRandomInitialWait) co_await Seconds(Random::Value() * _timePerSprite);
  const Waiting wait = Seconds(_timePerSprite);
  while (true) {
    Show((_currentFrameIndex + 1) % static_cast<int>(_spriteList.size()));
    co_await wait;
  }
}

DESCRIBE(SpriteSineAlpha, FIELDS(MySpriteRenderer, SinTimeScale, MinMaxAlpha), OPERATIONS(SetColor))

void SpriteSineAlpha::SetColor() {
  // The clock is shared, so sprites with the same time scale fade in step.
  CachedColor.a = VectorUtilityZid::Lerp(MinMaxAlpha, SineWave(SinTimeScale * Time::Real()));
  MySpriteRenderer->Color = CachedColor;
}
void SpriteSineAlpha::OnFirstFrame() {
  // Taken once: a colour that other code gives the renderer later is overwritten on the next
  // frame.
  CachedColor = MySpriteRenderer->Color;
  SetColor();
}
void SpriteSineAlpha::OnFrame() { SetColor(); }
