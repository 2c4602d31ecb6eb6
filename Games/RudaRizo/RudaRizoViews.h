#pragma once

// What the player sees and hears of the score. Designers bind these to the player manager's events and to the baby's
// clips.

#include <string>
#include <vector>

#include "Engine/Math/Gradient.h"
#include "Engine/Scene/Scene.h"
#include "ZidFramework/Core/Singleton.h"
#include "ZidFramework/Meta/AudioManager.h"

namespace engine {
class AudioSource;
class Image;
class Label;
class Slider;
}  // namespace engine

// The quality as a bar, with the name of its rank, which pops up when the rank rises.
class RudaRizoPickQualityBar : public engine::Component {
 public:
  void SwitchTarget(const engine::Ref<engine::SceneObject>& baby);  // a new one
  void OnStandUp();
  void UpdateSlider(float value);
  static float QuadraticInterpolation(float x, bool isBack);
  static float BounceInterpolation(float x);

  void OnCreated() override;

 private:
  void ShowRank(float value);
  void Tint(const engine::Color& color);
  engine::Routine SliderCRT(float value);
  engine::Routine ScaleBarTextCRT();

  engine::Ref<engine::Slider> _slider;
  float _sliderMoveDuration = 0;  // seconds
  engine::Ref<engine::Image> _barImage;
  engine::Gradient _colorGradient;  // over the slider's value
  engine::Vector2 _positionWhenCrawling;
  engine::Vector2 _positionWhenWalking;
  engine::Ref<engine::Label> _stateTextText;
  engine::Ref<engine::SceneObject> _duplicateStateText;  // what pops up, and its label
  engine::Ref<engine::Label> _duplicateStateTextText;
  std::vector<std::string> _texts;  // the ranks, the lowest first
  engine::Vector3 _maxTextScale;
  float _textScaleDuration = 0;  // seconds
  float _textFadeDuration = 0;

  engine::Vector3 _minTextScale;
  int _currentIndex = -1;  // of the rank; -1: none yet
  engine::RoutineHandle _slide;
  engine::RoutineHandle _popUp;
  COMPONENT(RudaRizoPickQualityBar, engine::Component)
};

// The mother: her animator plays "Happy" or "Sad", as the baby is doing.
class RudaRizoMomAnimationController : public engine::Component {
 public:
  void OnChangeInProgress() { StartRoutine(MakeDecisionCRT()); }

 private:
  engine::Routine MakeDecisionCRT();
  COMPONENT(RudaRizoMomAnimationController, engine::Component)
};

// The game's sounds.
class RudaRizoSFXManager : public engine::Component {
 public:
  inline static Singleton<RudaRizoSFXManager> Instance;

  void Play(int index);
  void PlayStep(bool isDirty);  // cuts the last one short
  void PlayCrawl() { PlayPitched(_crawlSound); }

  void OnCreated() override;

 private:
  void PlayPitched(const engine::Ref<engine::AudioClip>& clip);

  std::vector<AudioSFXData> _sfxDatas;
  engine::Ref<engine::AudioSource> _stepSource;
  engine::Ref<engine::AudioClip> _normalStepSound;
  engine::Ref<engine::AudioClip> _dirtyStepSound;
  engine::Ref<engine::AudioClip> _crawlSound;
  float _minPitch = 1;
  float _maxPitch = 1;
  COMPONENT(RudaRizoSFXManager, engine::Component)
};

// On the baby's model, for its clips to call.
class RudaRizoStepsPlayer : public engine::Component {
 public:
  void OnDirtinessChanged(float dirtiness) { _currentDirtiness = dirtiness; }
  void PlayStep() { RudaRizoSFXManager::Instance->PlayStep(_currentDirtiness > _maxDirtinessForDrySteps); }
  void PlayCrawl() { RudaRizoSFXManager::Instance->PlayCrawl(); }

 private:
  float _maxDirtinessForDrySteps = 0;

  float _currentDirtiness = 0;
  COMPONENT(RudaRizoStepsPlayer, engine::Component)
};
