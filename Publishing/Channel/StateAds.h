#pragma once

#include "Engine/Scene/SceneObject.h"

class State;

// How the game's states and screens meet the channel's ads.

// Sets the first level up and lets it wait, paused, under the start screen.
class MyStartGame : public engine::Component {
 public:
  engine::Ref<State> setUpState;  // these two are found by name
  engine::Ref<State> pausedState;

  void OnFirstFrame() override;

 private:
  engine::Routine StartCRT();
  COMPONENT(MyStartGame, engine::Component)
};

// Leaves an end screen.
class MyStateManager : public engine::Component {
 public:
  engine::Ref<State> pastOverState;  // found by name

  void ToPastOverState();

  void OnCreated() override;
  COMPONENT(MyStateManager, engine::Component)
};

// Asks for the banner again every 8 seconds of play.
class MyBannerShow : public engine::Component {
 public:
  inline static engine::Ref<MyBannerShow> instance;
  bool canShowBanner = false;  // games switch it off
  float showBannerTimes = 0;   // seconds since the last one

  void OnCreated() override;
  void OnEnabled() override;
  void OnFrame() override;
  void OnDisabled() override;
  COMPONENT(MyBannerShow, engine::Component)
};

// On the game-over screen.
class MyGameOver : public engine::Component {
 public:
  engine::Ref<engine::SceneObject> retryBtn;  // appears after 2 seconds

  void OnEnabled() override;
  void OnDisabled() override;

 private:
  engine::Routine ShowAdsCRT();
  COMPONENT(MyGameOver, engine::Component)
};

// On the win screen.
class MyGameWin : public engine::Component {
 public:
  void OnEnabled() override;
  COMPONENT(MyGameWin, engine::Component)
};

// On a revive screen: the button to give up appears after 2 seconds, also while the game is paused.
class MyShowBtn : public engine::Component {
 public:
  engine::Ref<engine::SceneObject> startBtn;
  engine::Ref<engine::SceneObject> dieBtn;

  void OnEnabled() override;
  void OnDisabled() override;

 private:
  engine::Routine ShowDieButtonCRT();
  COMPONENT(MyShowBtn, engine::Component)
};
