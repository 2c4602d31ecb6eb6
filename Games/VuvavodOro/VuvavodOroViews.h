#pragma once

#include "Games/VuvavodOro/VuvavodOroEnemy.h"
#include "Publishing/Channel/AdPlacements.h"
#include "ZidFramework/Components/AnimatorComponents.h"

// Plays what a guard does. Its animator needs Idle, Move, LookAround, Punch and BeingAbsorbed.
class VuvavodOroEnemyAnimationController : public engine::Component {
 public:
  void OnStateChanged(VuvavodOroEnemy::StateType state);
  void OnIsWatingInPatrol(bool isWaiting);
  void OnMove(float speed);
  void OnStop();

  void OnFirstFrame() override;

 private:
  engine::Ref<VuvavodOroEnemy> _enemy;
  engine::Ref<SimpleAnimationController> _animationController;
  float _maxAnimationSpeed = 2;
  COMPONENT(VuvavodOroEnemyAnimationController, engine::Component)
};

// The signs over a guard's head.
class VuvavodOroEnemyView : public engine::Component {
 public:
  void OnCurrentStateChanged(VuvavodOroEnemy::StateType state);

  void OnFirstFrame() override;

 private:
  engine::Ref<VuvavodOroEnemy> _enemy;
  engine::Ref<engine::SceneObject> _chasingObject;
  engine::Ref<engine::SceneObject> _confusedObject;
  COMPONENT(VuvavodOroEnemyView, engine::Component)
};

// Plays what the creature does. Its animator needs Idle, Move and Die.
class VuvavodOroPlayerAnimationController : public engine::Component {
 public:
  void OnCurrentStateChanged(VuvavodOroPlayerController::StateType stateType);
  void OnVelocityMagnitudeChanged(float magnitude);

  void OnCreated() override;

 private:
  engine::Ref<VuvavodOroPlayerController> _playerController;
  engine::Ref<SimpleAnimationController> _animationController;
  float _lastValue = 0;
  COMPONENT(VuvavodOroPlayerAnimationController, engine::Component)
};

// Banner and interstitial, 2 real seconds after its first frame.
class VuvavodOroShowAds : public ShowAds {
  COMPONENT(VuvavodOroShowAds, ShowAds)
};

// On the game-over panel: the large native ad first, and 2 seconds later the retry button with an interstitial.
class GameOverBtnShow : public engine::Component {
 public:
  engine::Ref<engine::SceneObject> RetryBtn;

  void OnEnabled() override { StartRoutine(ShowCRT()); }

 private:
  engine::Routine ShowCRT();
  COMPONENT(GameOverBtnShow, engine::Component)
};
