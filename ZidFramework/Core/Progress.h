#pragma once

#include <vector>

#include "Engine/Math/Color.h"
#include "ZidFramework/Core/SafeEvent.h"
#include "ZidFramework/Core/Singleton.h"

namespace engine {
class Image;
class Label;
class RichLabel;
class Slider;
}  // namespace engine

// How far the player got in the level, 0 to 1.
class ProgressController : public engine::Component {
 public:
  inline static Singleton<ProgressController> Instance;

  bool CanReduceValue = false;             // off: it never goes back
  std::vector<float> ProgressPointValues;  // to be passed on the way
  std::vector<bool> ProgressPointsPassed;  // one for each
  float ProgressValue = 0;

  SafeEvent<float> OnProgressValueChanged;
  SafeEvent<> OnReportProgressPointPassed;     // once for all that were passed at a time
  SafeEvent<float> OnInstantlyUpdateProgress;  // to be shown at once: a level begins or ends

  void SetProgress(float newProgress);
  void ResetProgress();

  void OnFirstFrame() override;

 private:
  void OnGameStart(int levelIndex);
  void OnGameEnd(int levelIndex);
  COMPONENT(ProgressController, engine::Component)
};

class ProgressBridge : public engine::Component {
 public:
  void OnFirstFrame() override;

 private:
  void OnGameStart(int levelIndex);
  COMPONENT(ProgressBridge, engine::Component)
};

class ProgressView : public engine::Component {
 public:
  engine::Ref<engine::Slider> ProgressSlider;
  engine::Ref<engine::Label> ProgressText;
  engine::Ref<engine::RichLabel> ProgressText_RichText;  // where the plain one is missing or hidden
  bool UseSmoothedProgressDisplay = false;
  bool UseDeltaUpdatePerFrame = false;  // smoothed at an even pace: 1 a second
  float LerpSpeed = 5;                  // else this share of the way per second

  void UpdateProgressUI(float t);
  void SetProgressSliderActive(bool value);

  void OnFirstFrame() override;
  void OnFrame() override;

 private:
  void OnProgressUpdateListener(float value);

  float _targetValue = 0;
  COMPONENT(ProgressView, engine::Component)
};

class LivesController : public engine::Component {
 public:
  inline static Singleton<LivesController> Instance;

  int InitialLives = 3;
  bool CanLoseLives = true;
  int CurrentLives = 0;

  SafeEvent<int, int> OnLivesChanged;  // old, new
  SafeEvent<int> OnLifeLost;           // how many are left

  bool HasAllLives() const { return CurrentLives == InitialLives; }
  void SetNewLives(int value);
  void LoseALife();
  void ResetLives() { SetNewLives(InitialLives); }
  COMPONENT(LivesController, engine::Component)
};

// New lives for each level; without one the level is lost.
class LivesBridge : public engine::Component {
 public:
  void OnFirstFrame() override;

 private:
  void OnGameStart(int levelIndex);
  void OnLifeLost(int lives);
  COMPONENT(LivesBridge, engine::Component)
};

class LivesView : public engine::Component {
 public:
  std::vector<engine::Ref<engine::Image>> LivesImageList;  // one for each life
  engine::Color LifeLostColor = engine::Color::Red;
  engine::Color LifeNormalColor = engine::Color::White;

  void OnFirstFrame() override;

 private:
  void OnLivesChanged(int oldLives, int newLives);
  COMPONENT(LivesView, engine::Component)
};
