/*
 * Shows the state of the health, the bat and the player on canvases. Each view subscribes in
 * OnCreated and from then on changes only when an event arrives, without polling. The health and
 * one-shot views also listen to the gameplay manager, so that they hide when the game stops, and
 * take that listener back when they are destroyed.
 */
#include "Games/ZizivozoVid/ZizivozoVidViews.h"

#include "ZidFramework/Core/GameplayManager.h"

using namespace engine;

DESCRIBE(ZizivozoVidHealthView::HealthDataView, FIELDS(FrontImage))
DESCRIBE(ZizivozoVidHealthView, FIELDS(_healthController, _canvas, _healthDataViewList))

void ZizivozoVidHealthView::OnCreated() {
  _healthController->OnCurrentHealthChanged.AddListener({this, &Self::Show});
  // No image is lit until the first health event comes.
  Show(0, 0);
  GameplayManager::Instance->OnGameStop.AddListener({this, &Self::Hide});
}

void ZizivozoVidHealthView::OnDestroyed() {
  // The manager may already be gone, and then there is nothing to unsubscribe from.
  if (const auto manager = GameplayManager::Instance.GetStored())
    manager->OnGameStop.RemoveListener({this, &Self::Hide});
}

void ZizivozoVidHealthView::Show(float health, float initial) {
  // Health 2 with three images lights the first two; health beyond the number of images just
  // lights them all.
  for (int i = 0; i < std::ssize(_healthDataViewList); ++i)
    _healthDataViewList[i].FrontImage->SetEnabled(i < RoundToInt(health));
}

DESCRIBE(ZizivozoVidOneShotView, FIELDS(_batController, _canvas, _image))

void ZizivozoVidOneShotView::OnCreated() {
  _batController->OnOneShotTimeChanged.AddListener({this, &Self::Show});
  GameplayManager::Instance->OnGameStop.AddListener({this, &Self::Hide});
  _canvas->SetEnabled(false);
}

void ZizivozoVidOneShotView::OnDestroyed() {
  if (const auto manager = GameplayManager::Instance.GetStored())
    manager->OnGameStop.RemoveListener({this, &Self::Hide});
}

void ZizivozoVidOneShotView::Show(float old, float seconds, float maximum) {
  _canvas->SetEnabled(seconds > 0);
  // With 3 of 5 seconds left the image is filled to 0.6.
  _image->FillAmount = InverseLerp(0, maximum, seconds);
}

// For good: time that is left at the level's end goes on running down.
void ZizivozoVidOneShotView::Hide() {
  _batController->OnOneShotTimeChanged.RemoveListener({this, &Self::Show});
  _canvas->SetEnabled(false);
}

DESCRIBE(ZizivozoVidCatcherView, FIELDS(_batController, _canvas, _fillImage, OnLock, OnUnlock, OnTaken))

void ZizivozoVidCatcherView::OnCreated() {
  _batController->OnLocked.AddListener({this, [this] { Change(true, OnLock); }});
  _batController->OnUnlocked.AddListener({this, [this] { Change(false, OnUnlock); }});
  _batController->OnTaken.AddListener({this, [this] { Change(false, OnTaken); }});
  _batController->OnUnlockFactorChanged.AddListener({this, [this](float share) { _fillImage->FillAmount = share; }});
  _canvas->SetEnabled(false);
}

// The fill is refreshed before the canvas is switched, so that no share from an earlier catch
// shows up. Being unlocked and being taken both hide the canvas and differ only in the event they
// raise.
void ZizivozoVidCatcherView::Change(bool isLocked, const SceneEvent& event) {
  _fillImage->FillAmount = _batController->GetCurrentUnlockFactor();
  _canvas->SetEnabled(isLocked);
  event.Invoke();
}

DESCRIBE(ZizivozoVidBlockadeView,
         FIELDS(_leftCanvas, _rightCanvas, _leftTween, _rightTween, _zizivozoVidPlayerController))

void ZizivozoVidBlockadeView::OnCreated() {
  _zizivozoVidPlayerController->OnBlockadeEnterRange.AddListener({this, &Self::Show});
  _zizivozoVidPlayerController->OnBlockadeExitRange.AddListener({this, &Self::Hide});
  Hide();
}

void ZizivozoVidBlockadeView::Show(bool isLeft) {
  // Both sides are set, so a blockade with its lever on the other side can follow without a Hide
  // in between.
  _leftCanvas->SetEnabled(isLeft);
  _rightCanvas->SetEnabled(!isLeft);
  (isLeft ? _leftTween : _rightTween)->StartScaling();
}

// A blockade can report its exit in several steps, and OnCreated calls this before anything was
// shown, so it must bear repeats. It stops both tweens because it isn't told which one runs.
void ZizivozoVidBlockadeView::Hide() {
  _leftCanvas->SetEnabled(false);
  _rightCanvas->SetEnabled(false);
  _leftTween->StopScaling();
  _rightTween->StopScaling();
}
