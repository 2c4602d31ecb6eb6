/*
 * Turns the events of the guards and the creature into animations and signs, and runs the ads and
 * the retry button of the game-over panel. The views subscribe to their subject's events and hold
 * next to no state, so what is shown follows from the latest event.
 */
#include "Games/VuvavodOro/VuvavodOroViews.h"

#include "Publishing/Sdk/ChannelAds.h"
#include "Publishing/Sdk/SDKManager.h"

using namespace engine;

DESCRIBE(VuvavodOroEnemyAnimationController, FIELDS(_enemy, _animationController, _maxAnimationSpeed))

void VuvavodOroEnemyAnimationController::OnFirstFrame() {
  _enemy->OnCurrentStateChanged.AddListener({this, &Self::OnStateChanged});
  _enemy->OnMove.AddListener({this, &Self::OnMove});
  _enemy->OnStop.AddListener({this, &Self::OnStop});
  _enemy->OnIsWatingInPatrol.AddListener({this, &Self::OnIsWatingInPatrol});
  // Events raised before the subscription were missed, so the current state is played once by
  // hand.
  OnStateChanged(_enemy->GetCurrentState());
}

void VuvavodOroEnemyAnimationController::OnStateChanged(VuvavodOroEnemy::StateType state) {
  switch (state) {
    using enum VuvavodOroEnemy::StateType;
    case Idle:
    case RotatingToChase:
    case Stopped:
      return _animationController->Idle();
    case LookingAround:
      return _animationController->ChangeState("LookAround");
    case Chasing:
    case Returning:
      return _animationController->Move();
    case PunchStopped:
      return _animationController->ChangeState("Punch");
    case BeingAbsorbed:
      return _animationController->ChangeState("BeingAbsorbed");
    case Patrolling:
      // Goes through the patrol handler so that a guard with a single patrol point stands idle
      // instead of walking on the spot.
      return OnIsWatingInPatrol(false);
  }
}

void VuvavodOroEnemyAnimationController::OnIsWatingInPatrol(bool isWaiting) {
  if (isWaiting || _enemy->GetPatrollingDataCount() == 1) {
    _animationController->Idle();
  } else {
    _animationController->Move();
  }
}

void VuvavodOroEnemyAnimationController::OnMove(float speed) {
  // Changes the pace, not the animation. With the limit at 2, a speed of 3.5 plays at 2.
  _animationController->SetSpeed(std::min(speed, _maxAnimationSpeed));
}

void VuvavodOroEnemyAnimationController::OnStop() {
  // A guard that stops in order to punch must not have its Punch cut off by Idle.
  if (_enemy->GetCurrentState() != VuvavodOroEnemy::StateType::PunchStopped) _animationController->Idle();
}

DESCRIBE(VuvavodOroEnemyView, FIELDS(_enemy, _chasingObject, _confusedObject))

void VuvavodOroEnemyView::OnFirstFrame() {
  _enemy->OnCurrentStateChanged.AddListener({this, &Self::OnCurrentStateChanged});
  OnCurrentStateChanged(_enemy->GetCurrentState());
}

void VuvavodOroEnemyView::OnCurrentStateChanged(VuvavodOroEnemy::StateType state) {
  using enum VuvavodOroEnemy::StateType;
  // The sign is already up while the guard is still turning towards the creature, before it runs.
  _chasingObject->SetActive(state == RotatingToChase || state == Chasing);
  _confusedObject->SetActive(state == LookingAround);
}

DESCRIBE(VuvavodOroPlayerAnimationController, FIELDS(_playerController, _animationController))

void VuvavodOroPlayerAnimationController::OnCreated() {
  _playerController->OnVelocityMagnitudeChanged.AddListener({this, &Self::OnVelocityMagnitudeChanged});
  _playerController->OnCurrentStateChanged.AddListener({this, &Self::OnCurrentStateChanged});
}

void VuvavodOroPlayerAnimationController::OnCurrentStateChanged(VuvavodOroPlayerController::StateType stateType) {
  using enum VuvavodOroPlayerController::StateType;
  _animationController->ChangeState(stateType == Moving ? "Move" : stateType == Dead ? "Die" : "Idle");
}

void VuvavodOroPlayerAnimationController::OnVelocityMagnitudeChanged(float magnitude) {
  // Stores the new value and compares the old one in one go, so a steady joystick does not restart
  // the animation. A first value of 0 is skipped as well, since _lastValue begins at 0.
  if (std::exchange(_lastValue, magnitude) == magnitude) return;
  if (magnitude <= 0.01f) return _animationController->Idle();
  _animationController->SetSpeed(magnitude);
  _animationController->Move();
}

DESCRIBE(VuvavodOroShowAds)

DESCRIBE(GameOverBtnShow, FIELDS(RetryBtn))

Routine GameOverBtnShow::ShowCRT() {
  // Hidden first, so the button cannot be pressed during the wait, even if the panel was enabled
  // with it showing.
  RetryBtn->SetActive(false);
  ChannelAds::SwapBannerForBigNative();
  co_await Seconds(2);
  RetryBtn->SetActive(true);
  SDKManager::Instance->ShowInters();
}
