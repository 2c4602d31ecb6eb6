/*
 * Shows the score and plays the sounds that go with it. The bar takes each new quality in
 * UpdateSlider, which glides the slider there from where it stands and names the rank.
 * SwitchTarget has to come before a new baby's first quality, or the bar would compare it with the
 * old rank. The mother looks at the score a frame after a change. The steps player remembers the
 * last dirtiness it was told and picks the step sound by it, through the sound manager.
 */
#include "Games/RudaRizo/RudaRizoViews.h"

#include "Engine/Animation/Animator.h"
#include "Engine/Audio/AudioSource.h"
#include "Engine/Interface/Label.h"
#include "Engine/Interface/Rectangle.h"
#include "Engine/Interface/Widgets.h"
#include "Engine/Math/Random.h"
#include "Games/RudaRizo/RudaRizoPlayer.h"
#include "ZidFramework/Core/Finding.h"
#include "ZidFramework/Core/Lists.h"
#include "ZidFramework/Meta/Translated.h"
#include "ZidFramework/Play/Motions.h"

using namespace engine;

DESCRIBE(RudaRizoPickQualityBar,
         FIELDS(_slider, _sliderMoveDuration, _barImage, _colorGradient, _positionWhenCrawling, _positionWhenWalking,
                _stateTextText, _duplicateStateText, _duplicateStateTextText, _texts, _maxTextScale, _textScaleDuration,
                _textFadeDuration),
         OPERATIONS(SwitchTarget, OnStandUp, UpdateSlider))

void RudaRizoPickQualityBar::OnCreated() { _minTextScale = _duplicateStateText->GetTransform().GetLocalScale(); }

void RudaRizoPickQualityBar::SwitchTarget(const Ref<SceneObject>& baby) {
  // With no rank to compare with, the first one of the new baby is shown without a pop-up.
  _currentIndex = -1;
  if (_duplicateStateTextText) _duplicateStateTextText->SetAlpha(0);
  Find<Rectangle>()->SetPosition(_positionWhenCrawling);
}

void RudaRizoPickQualityBar::OnStandUp() { Find<Rectangle>()->SetPosition(_positionWhenWalking); }

void RudaRizoPickQualityBar::UpdateSlider(float value) {
  StopRoutine(_slide);
  _slide = StartRoutine(SliderCRT(value));
  // Comes before ShowRank, which may start the next pop-up and keep it in the same handle.
  StopRoutine(_popUp);
  _duplicateStateTextText->SetAlpha(0);  // or one that was cut short would stay
  ShowRank(value);
}

void RudaRizoPickQualityBar::ShowRank(float value) {
  if (_texts.empty()) return LogError("The quality bar has no names for its ranks");
  const auto count = static_cast<float>(_texts.size());
  // With 5 names, 0.5 gives 2.5 and so rank 2. A quality of 1 would give 5 and is held at 4, and
  // one below 0 gives rank 0.
  const int previous = std::exchange(_currentIndex, static_cast<int>(Clamp(count * value, 0, count - 1)));
  LogInfo("Debug1:", _currentIndex);
  LogInfo(!_stateTextText);
  _stateTextText->Text = _duplicateStateTextText->Text = Translated(_texts[_currentIndex]);
  // A rank that falls or stays changes the text only.
  if (previous != -1 && previous < _currentIndex) _popUp = StartRoutine(ScaleBarTextCRT());
}

Routine RudaRizoPickQualityBar::SliderCRT(float value) {
  const float start = _slider->GetValue();
  // The references stay good, since the routine keeps its locals while it waits for Glide.
  const auto slide = [&](float t) {
    _slider->SetValue(Lerp(start, value, QuadraticInterpolation(t, false)));
    // Taken from where the slider is now, so the colour runs through the gradient along with it.
    Tint(_colorGradient.Evaluate(_slider->GetValue()));
  };
  co_await Glide(_sliderMoveDuration, slide, GlideStart::NextFrame);
}

void RudaRizoPickQualityBar::Tint(const Color& color) {
  _barImage->Color = _stateTextText->Color = color;
  // Keeps its own alpha, which ScaleBarTextCRT may be fading at the same time.
  _duplicateStateTextText->Color = {color.r, color.g, color.b, _duplicateStateTextText->GetAlpha()};
}

Routine RudaRizoPickQualityBar::ScaleBarTextCRT() {
  _duplicateStateTextText->SetAlpha(1);
  co_await Glide(_textScaleDuration, [&](float t) {
    // Unclamped, because the bounce goes beyond 1 before it settles.
    _duplicateStateText->GetTransform().SetLocalScale(
        LerpUnclamped(_minTextScale, _maxTextScale, BounceInterpolation(t)));
  });
  co_await Glide(_textFadeDuration, [&](float t) { _duplicateStateTextText->SetAlpha(1 - t); });
}

float RudaRizoPickQualityBar::QuadraticInterpolation(float x, bool isBack) {
  // Forward, 0, 0.5 and 1 give 0, 0.75 and 1, fast first and then slower. With isBack they give 0,
  // 1 and 0, there and back.
  const float y = (isBack ? 2 : 1) * Clamp01(x) - 1;
  return 1 - y * y;
}

float RudaRizoPickQualityBar::BounceInterpolation(float x) {
  const float t = 10 * Clamp01(x);
  // A swing that dies away around 1: it starts at 0, reaches about 1.35 at 0.15 and ends within a
  // thousandth of 1.
  return std::exp2(-t) * std::sin((t - 0.75f) * 120 * Radians) + 1;
}

DESCRIBE(RudaRizoMomAnimationController, OPERATIONS(OnChangeInProgress))

Routine RudaRizoMomAnimationController::MakeDecisionCRT() {
  // The events for single picks are raised before the count changes, so the score is read a frame
  // later.
  co_await NextFrame();
  Find<Animator>()->Play(RudaRizoPlayerManager::Instance->DidPlayerWin() ? "Happy" : "Sad");
}

DESCRIBE(RudaRizoSFXManager,
         FIELDS(_sfxDatas, _stepSource, _normalStepSound, _dirtyStepSound, _crawlSound, _minPitch, _maxPitch),
         OPERATIONS(Play, PlayStep, PlayCrawl))

void RudaRizoSFXManager::OnCreated() { BecomeInstance(Instance, this); }

void RudaRizoSFXManager::Play(int index) {
  // The number comes from outside, so a wrong one is logged and not used as an index.
  if (!HasIndex(_sfxDatas, index)) return LogError("There is no sound number ", index);
  _sfxDatas[index].Play();
}

void RudaRizoSFXManager::PlayStep(bool isDirty) {
  // Only steps do this; a crawl sound goes straight to PlayPitched and stops nothing.
  _stepSource->Stop();
  PlayPitched(isDirty ? _dirtyStepSound : _normalStepSound);
}

void RudaRizoSFXManager::PlayPitched(const Ref<AudioClip>& clip) {
  // A random pitch keeps a repeated clip from sounding the same each time.
  _stepSource->Pitch = Random::Range(_minPitch, _maxPitch);
  _stepSource->PlayOnce(clip);
}

// Dirtiness equal to the limit still counts as dry.
DESCRIBE(RudaRizoStepsPlayer, FIELDS(_maxDirtinessForDrySteps), OPERATIONS(OnDirtinessChanged, PlayStep, PlayCrawl))
