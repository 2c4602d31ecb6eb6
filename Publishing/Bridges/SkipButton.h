#pragma once

#include <ctime>
#include <string>

#include "Engine/Math/Curve.h"
#include "Engine/Scene/SceneObject.h"
#include "ZidFramework/Core/Singleton.h"

namespace engine {
class Button;
class Canvas;
}  // namespace engine
class State;
enum class VideoIntentType;

// Some seconds into a level offers a button that wobbles, and a rewarded video behind it. Games may let the player off
// obstacles for a while afterwards.
class GameplayRVPlacementManager : public engine::Component {
 public:
  inline static Singleton<GameplayRVPlacementManager> Instance;
  static constexpr const char* PPKey_LastWatchedSkipTime = "LastWatchedSkipTime";

  engine::Ref<engine::Button> SkipButton;
  float TimeBeforeShowingSkip = 20;  // seconds
  engine::Ref<engine::Transform> ButtonTransform;
  engine::Ref<engine::Canvas> SkipCanvas;
  float WaitTimeBeforeShake = 2;  // seconds
  float ShakeTime = 2;
  engine::Curve ShakeCurve;       // over 0 to 1
  float ShakeAngleRotation = 30;  // degrees where the curve is 1
  bool OverrideShowButtonEventIfNoVideo = true;
  bool UseSkipPeriod = false;
  float SkipPeriod = 0;                   // seconds after a watched video
  std::string LastWatchedDateTimeString;  // "2021_06_30_17_05_09", local time
  std::time_t LastWatchDateTime = 0;

  void Setup();
  void OnGameSetupBeforeCarving();  // a level begins
  void Show();
  void TestShake();
  void Hide();
  bool AreObstaclesDisabledByLastWatch() const;
  void ResetTimeLastWatched();

 private:
  void OnSkipButtonClicked();
  void OnRewardVideoCompleted(bool isWatchedUntilEnd, VideoIntentType intent);
  void OnGameStateChanged(engine::Ref<State> lastState, engine::Ref<State> newState);
  engine::Routine ShowCRT();
  engine::Routine ShakeCRT();
  COMPONENT(GameplayRVPlacementManager, engine::Component)
};
