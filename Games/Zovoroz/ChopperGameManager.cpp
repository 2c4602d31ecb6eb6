/*
 * Runs a helicopter level from its spawning to victory or defeat. Zones, the goal and obstacles
 * report to the one Instance. Leaving a zone starts a countdown that drains the colours and ends
 * in GameOver(), while entering one stops it and lets them return. Countdown and game over both
 * set the saturation, so starting either stops the other's routine.
 */
#include "Games/Zovoroz/ChopperGameManager.h"

#include "Engine/Physics/Collider.h"
#include "Engine/Physics/Collision.h"
#include "ZidFramework/Core/Finding.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/ThisLevel.h"
#include "ZidFramework/Meta/Translated.h"
#include "ZidFramework/Play/Motions.h"

using namespace engine;

namespace {
// A wreck that falls through the zones neither counts down nor brings the colours back.
bool IsPilot(const Collider& other) {
  return other.GetObject().Tag == "Player" && GameplayManager::Instance->IsInGameplay();
}
}  // namespace

DESCRIBE(ChopperLevelDataSerializable, FIELDS(ChopperToUse))
DESCRIBE(ChopperLevelSO, FIELDS(Data))
DESCRIBE(ChopperGameManager,
         FIELDS(_playerMover, _maxOutOfZoneTimer, _counterSceneObject, _cameraSaturizer, _countdownPrefix,
                _gameOverTimer, _goalCameraSlowdown),
         OPERATIONS(GameWon, GameOver, StartCountdown, StopCountdown, CleanupCountdown))
DESCRIBE(ChopperZoneTrigger)
DESCRIBE(ChopperWinTrigger)
DESCRIBE(ChopperObstacleController)

void ChopperGameManager::OnCreated() { BecomeInstance(Instance, this); }

void ChopperGameManager::Setup() {
  const auto helicopter = ThisLevel::GetData<ChopperLevelDataSerializable>().ChopperToUse;
  _currentlySpawnedLevel = ThisLevel::SpawnTemplate();
  // The order of the tests matters: children are counted only once the level is known to exist.
  // The index counts from 0, the message from 1.
  if (!helicopter || !_currentlySpawnedLevel || _currentlySpawnedLevel->GetTransform().GetChildCount() == 0)
    return LogError("Level ", ThisLevel::GetIndex() + 1, " needs a helicopter, and a course with a place to begin");
  // The first child of the course marks where the helicopter begins.
  _playerMover->CreateChopper(*_currentlySpawnedLevel->GetTransform().GetChild(0), helicopter);
}

void ChopperGameManager::Unsetup(bool isQuittingGameplay) {
  _playerMover->DestroyChopper();
  // Gives the full colours back at once, without a fade.
  CleanupCountdown(true);
}

void ChopperGameManager::GameWon() { GameplayManager::Instance->GameWon(); }

void ChopperGameManager::GameOver() {
  // Once play is over, further knocks of the falling wreck change nothing.
  if (!GameplayManager::Instance->IsInGameplay()) return;
  StopRoutine(_countdownCoroutine);
  ThisLevel::Rerun(_gameOverCoroutine, this, GameOverLerp());
  _playerMover->DropChopper();
  GameplayManager::Instance->GameOver();
}

Routine ChopperGameManager::GameOverLerp() {
  return Glide(_gameOverTimer, [this](float t) {
    // Taking the smaller value keeps colours from flaring up again: at 0.3 after a countdown they
    // stay there until t passes 0.7, then fade on to 0.
    _cameraSaturizer->SetSaturationAmount(std::min(1 - t, _cameraSaturizer->GetSaturationAmount()));
    // Slows the whole game down step by step: with a goal of 0.2 the scale is 0.6 at half time.
    Time::Scale = Lerp(1.f, _goalCameraSlowdown, t);
  });
}

void ChopperGameManager::StartCountdown() {
  _counterSceneObject->SetActive(true);
  StopRoutine(_gameOverCoroutine);
  ThisLevel::Rerun(_countdownCoroutine, this, Countdown());
}

Routine ChopperGameManager::Countdown() {
  for (float left = _maxOutOfZoneTimer; left > 0; left -= Time::Step) {
    // Cuts off the fraction, so 4.9 seconds left read as 4.
    _counterText->Text = Join(Translated(_countdownPrefix), static_cast<int>(left), " ", Translated("seconds"));
    // The colours follow the time left: 2 of 5 seconds give 0.4.
    _cameraSaturizer->SetSaturationAmount(left / _maxOutOfZoneTimer);
    co_await NextFrame();
  }
  // The loop ends without having shown the end itself, so text and colour are set to 0 here.
  _counterText->SetNumber(0);
  _cameraSaturizer->SetSaturationAmount(0);
  // Stays last, because GameOver() stops this very routine.
  GameOver();
}

// Also runs on entering a zone with no countdown under way. The saturation is then usually full,
// and the return ends at once.
void ChopperGameManager::StopCountdown() {
  StopRoutine(_countdownCoroutine);
  CleanupCountdown(false);
}

void ChopperGameManager::CleanupCountdown(bool isInstant) {
  _counterSceneObject->SetActive(false);
  if (isInstant) {
    _cameraSaturizer->SetSaturationAmount(1);
  } else {
    _cameraSaturizer->LerpBackSaturation();
  }
}

void ChopperZoneTrigger::OnTriggerEnter(Collider& other) {
  if (IsPilot(other)) ChopperGameManager::Instance->StopCountdown();
}

void ChopperZoneTrigger::OnTriggerExit(Collider& other) {
  if (IsPilot(other)) ChopperGameManager::Instance->StartCountdown();
}

void ChopperWinTrigger::OnTriggerEnter(Collider& other) {
  LogInfo(other.GetObject().Name);
  if (other.GetObject().Tag == "Player") ChopperGameManager::Instance->GameWon();
}

void ChopperObstacleController::OnCollisionBegin(const Collision& collision) {
  // Needs no test for gameplay of its own, as GameOver() makes it.
  if (collision.Collider->GetObject().Tag == "Player") ChopperGameManager::Instance->GameOver();
}
