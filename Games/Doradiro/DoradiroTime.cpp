/*
 * Slows and restores the game's time and lets the cameras answer to it. A released joystick, a
 * kill, a death or a win starts a coroutine that walks a factor between 0 and 1. The time
 * controller turns that factor into Time::Scale and raises an event, from which the cameras take
 * their field of view and roll. Two flags decide which coroutine may start, and Setup clears them
 * for each level.
 */
#include "Games/Doradiro/DoradiroTime.h"

#include "Engine/Scene/Time.h"
#include "Games/Doradiro/DoradiroFloor.h"
#include "Games/Doradiro/DoradiroMainController.h"
#include "ZidFramework/Core/GameStates.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/PlayedTime.h"

using namespace engine;

DESCRIBE(DoradiroTimeController, FIELDS(TimeScaleBaseOffset, TimeScaleRange, TargetTimeScaleLerpSpeed, TargetTimeScale))

float DoradiroTimeController::GetNormalizedTimeScale() const {
  // Undoes the mapping of the setter below: with the defaults the scale runs from 0.1 to 1, so a
  // scale of 0.55 gives 0.5.
  return InverseLerp(TimeScaleBaseOffset + TimeScaleRange.x, TimeScaleBaseOffset + TimeScaleRange.y, Time::Scale);
}

void DoradiroTimeController::SetTimeScaleByNormalizedFactor(float f, bool isInstant) {
  TargetTimeScale = TimeScaleBaseOffset + Lerp(TimeScaleRange.x, TimeScaleRange.y, f);
  // With smoothing on, a call that is not instant moves only the target, and OnFrame walks the
  // scale there. An instant call sets both, so OnFrame finds no gap to close.
  if (!isInstant && TargetTimeScaleLerpSpeed > 0) return;
  Time::Scale = TargetTimeScale;
  OnTimeScaleChangedNormalized.Invoke(GetNormalizedTimeScale(), isInstant);
}

void DoradiroTimeController::OnFrame() {
  // A pause holds the scale at 0, and going on here would pull it back towards the target.
  if (!GameplayManager::Instance->IsInGameplay()) return;
  // Closes a share of the gap that is left: at speed 1 and a step of 0.02 s, 2% of it in a frame.
  const float share = TargetTimeScaleLerpSpeed > 0 ? Time::Step * TargetTimeScaleLerpSpeed : 1;
  Time::Scale = Lerp(Time::Scale, TargetTimeScale, share);
  OnTimeScaleChangedNormalized.Invoke(GetNormalizedTimeScale(), false);
}

// ----------------------------------------------------------------------------------------------------------- sequences

DESCRIBE(DoradiroTileBasedTimeController,
         FIELDS(MainController, FloorController, TimeController, TargetController, TimeScaleFadeDuration,
                PlayerDeathFadeToZeroTime, PlayerDeathWaitOnZeroScaleTimeBeforeGameOver,
                PlayerDeathWaitOnZeroScaleTimeAfterGameOver, PlayerDeathFadeFromZeroTime),
         OPERATIONS(StartTimeScale, OnPlayerWin))

void DoradiroTileBasedTimeController::OnCreated() {
  MainController->OnJoystickReleasedEvent.AddListener({this, &Self::StartTimeScale});
  TargetController->OnPlayerKilledEnemy.AddListener({this, &Self::OnPlayerKilledEnemy});
}

void DoradiroTileBasedTimeController::Setup() {
  _isInTileFading = _isGameFinishing = false;
  TimeController->SetTimeScaleByNormalizedFactor(1, true);
  MainController->PlayerInstance->OnDie.AddListener({this, &Self::OnPlayerDie});
}

void DoradiroTileBasedTimeController::Unsetup(bool) {
  // The routines go first, or a running fade could write over the full speed set next.
  StopAllRoutines();
  TimeController->SetTimeScaleByNormalizedFactor(1, true);
}

void DoradiroTileBasedTimeController::StartTimeScale() {
  if (_isGameFinishing || _isInTileFading || FloorController->EnteredTileList.empty()) return;
  // Ends a kill's dip, whose way back to full speed would work against the slowdown of the tiles.
  StopAllRoutines();
  StartRoutine(FadeTilesCRT());
}

void DoradiroTileBasedTimeController::OnPlayerKilledEnemy(Vector3) {
  if (!_isGameFinishing && !_isInTileFading) StartRoutine(EnemyDeathCRT());
}

void DoradiroTileBasedTimeController::OnPlayerDie(Vector3) {
  if (BeginFinishing()) StartRoutine(PlayerDeathCRT());
}

void DoradiroTileBasedTimeController::OnPlayerWin() {
  if (BeginFinishing()) StartRoutine(PlayerWinCRT());
}

// Lets the first of death and win through and turns down later ones until Setup. As it stops all
// routines, the caller has to start its own after this call.
bool DoradiroTileBasedTimeController::BeginFinishing() {
  if (_isGameFinishing) return false;
  _isGameFinishing = true;
  StopAllRoutines();
  return true;
}

// A pause holds time at 0, so nothing here may go on in one.
Routine DoradiroTileBasedTimeController::TimeScaleCRT(bool fadeToZero, float fadeTime, float lerpFactor) {
  const float start = TimeController->GetNormalizedTimeScale(), end = fadeToZero ? 0 : 1;
  co_await OverPlayedTime(lerpFactor * fadeTime, [&](float t) {
    TimeController->SetTimeScaleByNormalizedFactor(Lerp(start, end, lerpFactor * t), true);
  });
  TimeController->SetTimeScaleByNormalizedFactor(end, true);
}

// By default the factor falls from 1 to 0.5 in 0.0625 s and jumps to 0, then climbs to 0.5 in
// another 0.0625 s and jumps to 1.
Routine DoradiroTileBasedTimeController::EnemyDeathCRT() {
  co_await TimeScaleCRT(true, TimeScaleFadeDuration, 0.5f);
  co_await TimeScaleCRT(false, TimeScaleFadeDuration, 0.5f);
}

Routine DoradiroTileBasedTimeController::FadeTilesCRT() {
  _isInTileFading = true;
  FloorController->FadeEnteredTile();
  co_await TimeScaleCRT(true, TimeScaleFadeDuration);
  for (bool isLast = FloorController->EnteredTileList.empty(); !isLast;) {
    // Read before the wait, so a tile entered during the last pass does not prolong the slowdown.
    isLast = FloorController->EnteredTileList.size() <= 1;
    FloorController->FadeEnteredTile();
    co_await SecondsOfPlay(TimeScaleFadeDuration);
  }
  co_await TimeScaleCRT(false, TimeScaleFadeDuration);
  _isInTileFading = false;
}

// With the default times the game over comes 0.5 s after the death, and full speed is back after
// 1.25 s.
Routine DoradiroTileBasedTimeController::PlayerDeathCRT() {
  co_await TimeScaleCRT(true, PlayerDeathFadeToZeroTime);
  co_await SecondsOfPlay(PlayerDeathWaitOnZeroScaleTimeBeforeGameOver);
  GameplayManager::Instance->GameOver();
  co_await SecondsOfPlay(PlayerDeathWaitOnZeroScaleTimeAfterGameOver);
  co_await TimeScaleCRT(false, PlayerDeathFadeFromZeroTime);
}

Routine DoradiroTileBasedTimeController::PlayerWinCRT() {
  co_await TimeScaleCRT(false, TimeScaleFadeDuration);
  GameplayManager::Instance->GameWon();
}

// -------------------------------------------------------------------------------------------------------------- camera

DESCRIBE(DoradiroCameraFieldOfViewController, FIELDS(CameraList, FovRange, TimeController, LerpFactor))

void DoradiroCameraFieldOfViewController::OnCreated() {
  TimeController->OnTimeScaleChangedNormalized.AddListener({this, &Self::OnTimeScaleChanged});
}

void DoradiroCameraFieldOfViewController::OnTimeScaleChanged(float t, bool isInstant) {
  // Kept for an instant change too, or OnFrame would slide the view back to an older target.
  _targetFactor = t;
  if (LerpFactor > 0 && !isInstant) return;
  _currentFactor = t;
  UpdateFovByFactor();
}

void DoradiroCameraFieldOfViewController::OnFrame() {
  if (LerpFactor <= 0 || _currentFactor == _targetFactor) return;
  _currentFactor = Lerp(_currentFactor, _targetFactor, LerpFactor);
  UpdateFovByFactor();
}

void DoradiroCameraFieldOfViewController::UpdateFovByFactor() {
  for (const auto& camera : CameraList) camera->FieldOfView = Lerp(FovRange.x, FovRange.y, _currentFactor);
}

DESCRIBE(DoradiroCameraRotationController, FIELDS(TimeController, RotationCurve, RotationAmplitude, RotationTransform))

void DoradiroCameraRotationController::OnCreated() {
  TimeController->OnTimeScaleChangedNormalized.AddListener({this, &Self::OnTimeScaleChangedNormalized});
}

void DoradiroCameraRotationController::OnTimeScaleChangedNormalized(float t, bool) {
  // Replaces the whole local rotation, so a tilt about x or y that RotationTransform had is lost.
  RotationTransform->SetLocalRotation(Quaternion::Euler(0, 0, RotationAmplitude * RotationCurve.Evaluate(t)));
}

DESCRIBE(DoradiroPostProcessingDesaturateController, FIELDS(TimeController, SaturationRange))
