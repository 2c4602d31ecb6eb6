#pragma once

#include "Engine/Scene/SceneObject.h"

class State;

// What the pause shows: the start screen before the game has begun, and after that the offer to try on, with its ads.
class RarazIreGSPaused : public engine::Component {
 public:
  engine::Ref<engine::SceneObject> startCanvas;
  engine::Ref<engine::SceneObject> hintCanvas;
  engine::Ref<engine::SceneObject> gameOverCanvas;
  engine::Ref<engine::SceneObject> tryBtn;
  bool gameStart = false;

  void GameStart() { gameStart = true; }
  void ShowCanvas();
  engine::Routine ShowTryBtn(float waitTime);  // real seconds
  engine::Routine ShowInterAds(float waitTime);

  void OnEnabled() override { ShowCanvas(); }
  COMPONENT(RarazIreGSPaused, engine::Component)
};

// Enters a state half a second after the scene has started, and after each call.
class RarazIreGameManagerCN : public engine::Component {
 public:
  engine::Ref<State> gameState;

  void SwitchState() { StartRoutine(SwitchStateCRT()); }

  void OnFirstFrame() override { SwitchState(); }

 private:
  engine::Routine SwitchStateCRT();
  COMPONENT(RarazIreGameManagerCN, engine::Component)
};

// Enters a state as the scene starts, with the banner and an interstitial.
class RarazIreGameStart : public engine::Component {
 public:
  engine::Ref<State> gameState;

  void OnFirstFrame() override;
  COMPONENT(RarazIreGameStart, engine::Component)
};
