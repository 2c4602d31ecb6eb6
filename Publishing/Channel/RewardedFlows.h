#pragma once

#include "Engine/Scene/SceneEvent.h"
#include "Engine/Scene/SceneObject.h"

namespace engine {
class Button;
}
class State;

// What the player gets for watching a video to its end. Buttons call these; any other outcome changes nothing.

// Skips the level, and tells the analytics.
class PassLevel : public engine::Component {
 public:
  engine::Ref<State> pastOverState;

  void PassAds();

  void OnFocus(bool hasFocus) override;

 private:
  void OnVideoWatched();
  COMPONENT(PassLevel, engine::Component)
};

// Skips the level. Games derive their own from it.
class TulvoAdsManagerBase : public engine::Component {
 public:
  engine::Ref<State> postOverState;

  void WatchAdsToPassLevel();
  void NextLevel();  // without a video, and without skipping

  void OnFocus(bool hasFocus) override;

 private:
  void OnVideoWatched();
  COMPONENT(TulvoAdsManagerBase, engine::Component)
};

class ZivaduRuridoAdsManager : public TulvoAdsManagerBase {
  COMPONENT(ZivaduRuridoAdsManager, TulvoAdsManagerBase)
};

// Has the lost level won, with all that a win brings, and leads on to the next one. Games derive their own from it.
class AdsManager : public engine::Component {
 public:
  engine::Ref<State> nextLevelState;
  engine::Ref<State> pausedState;  // in which the next level waits; if none, it is played at once
  engine::Ref<engine::SceneObject> winCanvas;

  void HideBigNative();
  void WatchAds();
  void NextLevel();  // without a video

 private:
  engine::Routine PassCRT();
  COMPONENT(AdsManager, engine::Component)
};

class MyAdsManager : public AdsManager {
  COMPONENT(MyAdsManager, AdsManager)
};

// Revives the player for a video, or lets it be.
class RebirthManager : public engine::Component {
 public:
  using RebirthEvent = engine::SceneEvent;
  using DeadEvent = engine::SceneEvent;

  RebirthEvent myRebirth;
  DeadEvent dieEvent;
  engine::Ref<engine::Button> rebirthBtn;
  engine::Ref<engine::Button> deadBtn;

  void WatchAdsToRebirth();
  void ToDie();

  void OnEnabled() override;

 private:
  void OnVideoWatched();
  bool _isBound = false;
  COMPONENT(RebirthManager, engine::Component)
};

class ShowRebirthUI : public engine::Component {
 public:
  engine::Ref<engine::SceneObject> startGameCanvas;
  engine::Ref<engine::SceneObject> rebirthCanvas;

  void ShowCanvas();

  void OnDisabled() override;
  COMPONENT(ShowRebirthUI, engine::Component)
};
