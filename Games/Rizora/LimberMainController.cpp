/*
 * Runs a level as a state machine: the run, the camera's turn, the minigame and a short wait
 * before the win. Setup spawns the player before the level, because the level fits its obstacles
 * to the player's stack. Each update does the work of the current state, and bends go through
 * UpdatePlayerBend to the player. That call can make the stack fall, so the run has to expect an
 * empty one after it. Balls headed in the run are counted, and the count sets how many fall in the
 * minigame and how long it lasts.
 */
#include "Games/Rizora/LimberMainController.h"

#include "Engine/Math/Random.h"
#include "Engine/Platform/Screen.h"
#include "Engine/Scene/Time.h"
#include "Games/Rizora/LimberStack.h"
#include "Games/Rizora/LimberTrackObjects.h"
#include "ZidFramework/Core/CameraManager.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/Score.h"
#include "ZidFramework/Core/ThisLevel.h"
#include "ZidFramework/Meta/PooledFloatingTexts.h"

using namespace engine;

DESCRIBE(LimberMainController,
         FIELDS(_playerTemplate, _levelController, minigamePickupTemplate, _playerSpeed, _screenSpaceBendTotal,
                _bendReturnSpeed, _minigameBendChangeSpeed, _bendBySpeedMultiplier, _idlePlayerWobbleAmplitude,
                _idlePlayerWobbleFrequency, _idlePlayerWobbleFalloff, _idlePlayerWobbleFalloffTime, _cameraFollowSpeed,
                _cameraGameplayRotation, _cameraDistanceAddPerPieceCount, _cameraAngleChangeSpeed,
                _minigameTimeBetweenBalls, _timeBetweenShells))

void LimberMainController::OnCreated() {
  // Taken once, before a refresh moves the camera, so that the distance for the pieces is measured
  // from here and doesn't add up.
  _cameraDistanceCache = CameraManager::Instance->CameraTransform->GetLocalPosition().z;
}

void LimberMainController::Setup() {
  Super::Setup();
  ScoreManager::Instance->SetCurrentScore(0);
  ScoreManager::Instance->SetDiplayScoreToCurrentScore();
  _pointPickupCount = 0;
  // On a screen of 1080 by 1920 pixels, 0.9 makes a bend of 1 take 972 pixels. The floor of one
  // pixel keeps BendByDrag from dividing by zero.
  _pixelSpaceBendTotal = std::max(_screenSpaceBendTotal * std::min(Screen::Width, Screen::Height), 1.f);
  _currentState = State::Core;
  _localNextLevelElement.reset();
  _farthestTopPosition = -Infinity;
  _playerInstance = ThisLevel::Spawn(_playerTemplate);
  _playerInstance->OnBallHit.AddListener({this, &Self::PlayerHitBallListener});
  RefreshCameraPosition(true);
  CameraManager::Instance->GetTransform().SetEuler(_cameraGameplayRotation);
  _levelController->SpawnLevel(_playerInstance);
}

void LimberMainController::CustomUpdate() {
  if (!_playerInstance) return;
  switch (_currentState) {
    case State::Core:
      return Run();
    case State::Minigame:
      return PlayMinigame();
    case State::EnterMinigame:
      return TurnCameraToField();
    case State::EndGameState:
      UpdatePlayerBend(0, _bendReturnSpeed);
      _shellPopOffCountdown -= Time::Step;
      if (_shellPopOffCountdown <= 0) GameplayManager::Instance->GameWon();
  }
}

void LimberMainController::UpdatePlayerBend(float targetBend, float bendChangeSpeed) {
  const bool wasIdle = std::exchange(_isIdle, targetBend < 0.05f);
  if (_isIdle && !wasIdle) _idlePlayerWobbleStartTime = Time::Now;
  if (_isIdle && _idlePlayerWobbleFalloffTime > 0) {
    const float t = (Time::Now - _idlePlayerWobbleStartTime) / _idlePlayerWobbleFalloffTime;
    // With the defaults, an eighth of the way through the falloff time, the cosine of 180 degrees
    // is -1 and the falloff 0.875, so the target rises by 0.05 * 0.875, about 0.044.
    targetBend -= _idlePlayerWobbleFalloff.Evaluate(t) * _idlePlayerWobbleAmplitude *
                  std::cos(360 * Radians * _idlePlayerWobbleFrequency * t);
  }
  _playerInstance->SetBendAmount(
      MoveTowards(_playerInstance->GetBendAmount(), targetBend, bendChangeSpeed * Time::Step));
}

void LimberMainController::RefreshCameraPosition(bool doSnapInstantly) {
  const int count = _playerInstance->GetStackCount();
  const std::vector<float>& distances = _cameraDistanceAddPerPieceCount;
  // The amount is per piece and is then multiplied by their number: 4 pieces add 2.4 * 4 = 9.6.
  // The clamp lets 9 pieces use the last entry, and an empty stack reads the first one but adds
  // nothing.
  const float perPiece = distances.empty() ? 0 : distances[std::clamp<int>(count, 1, distances.size()) - 1];
  Transform& camera = *CameraManager::Instance->CameraTransform;
  const Vector3 local = camera.GetLocalPosition();
  camera.SetLocalPosition({local.x, local.y, _cameraDistanceCache - perPiece * count});

  const float height = std::floor(_playerInstance->GetStaticHeightTotal() * 100) / 100;
  const Vector3 target = _playerInstance->GetPosition() + Vector3::Up * height;
  Transform& rig = CameraManager::Instance->GetTransform();
  rig.SetPosition(doSnapInstantly ? target : MoveTowards(rig.GetPosition(), target, _cameraFollowSpeed * Time::Step));
}

// ------------------------------------------------------------------------------------------------------------- the run

void LimberMainController::Run() {
  const Vector3 position = _playerInstance->GetPosition() + Vector3::Right * (_playerSpeed * Time::Step);
  _playerInstance->SetPosition(position);
  RefreshCameraPosition(false);
  BendByDrag();
  if (_playerInstance->GetStackCount() == 0) return;  // it has fallen
  _farthestTopPosition = std::max(_farthestTopPosition, _playerInstance->GetTopPosition());
  // What comes next is judged from the farthest point that the top has reached, not from the feet,
  // so a stack that leans forwards meets an element earlier.
  SetNextLevelElement(_levelController->GetNextLevelElement(_farthestTopPosition));
  if (position.x >= _levelController->GetGoalPosition()) GoToEnterMinigameState();
}

void LimberMainController::BendByDrag() {
  // At 60 steps a second this allows a change of 15 a step, while bends span only -1 to 1, so the
  // stack follows the finger without lag.
  constexpr float kAtOnce = 900;
  const float bend = _playerInstance->GetBendAmount(), x = PrimaryPointer::GetPosition().x;
  const int lastHold = std::exchange(_hold, PrimaryPointer::GetHold());
  // A finger that was down before, as in a pause, goes on from the bend that there is, wherever it has slid to.
  if (_hold != lastHold) _straightX = x + (PrimaryPointer::IsPressed() ? 0 : bend * _pixelSpaceBendTotal);
  // Sliding left gives a positive bend: with 972 pixels for a bend of 1 and the straight point at
  // 500, a finger at 257 asks for 0.25.
  const float target = _hold ? (_straightX - x) / _pixelSpaceBendTotal : 0;
  _playerInstance->IsBendingForwards = target < bend;
  UpdatePlayerBend(target, _hold ? kAtOnce : _bendReturnSpeed);
}

void LimberMainController::SetNextLevelElement(const Element* element) {
  // Elements are told apart by distance, so two at the same distance count as one. The kept
  // element is a copy, which doesn't depend on the level's list staying as it is.
  if (element && _localNextLevelElement && element->Definition.Distance == _localNextLevelElement->Definition.Distance)
    return;
  if (_localNextLevelElement) Praise(*_localNextLevelElement);
  _localNextLevelElement = element ? std::optional(*element) : std::nullopt;
  if (element && element->Instance) Activate(*element);
}

void LimberMainController::Praise(const Element& passed) {
  if (!passed.Instance || GameplayManager::Instance->IsGameLost() || !FloatingTextController::Instance) return;
  const auto obstacle = passed.Instance->Find<LimberObstacle>();
  if (obstacle && obstacle != _playerInstance->LastHitObstacle)
    FloatingTextController::Instance->SpawnScreenSpaceFloatingText("Perfect!");
}

void LimberMainController::Activate(const Element& element) {
  const auto obstacle = element.Instance->Find<LimberObstacle>();
  if (obstacle) obstacle->PopUp();
  const auto ball = obstacle ? element.Instance->FindInChildren<LimberLevelBallElement>()
                             : element.Instance->Find<LimberLevelBallElement>();
  if (!ball || _playerSpeed <= 0) return;
  // The ball is given the time that the runner needs to reach it: 14 metres at 4 metres per second
  // make 3.5 seconds. The check above keeps a speed of zero out of the division.
  const float way = ball->GetTransform().GetPosition().x - _playerInstance->GetPosition().x;
  ball->Activate(way / _playerSpeed, _playerInstance->GetHeightTotal());
}

// -------------------------------------------------------------------------------------------------------- the minigame

void LimberMainController::GoToEnterMinigameState() {
  _playerInstance->SetSpeed(0);
  _playerInstance->SetFacing(0);
  _currentState = State::EnterMinigame;
}

void LimberMainController::TurnCameraToField() {
  UpdatePlayerBend(0, _bendReturnSpeed);
  Transform& rig = CameraManager::Instance->GetTransform();
  Vector3 angles = rig.GetEuler();
  // DeltaAngle turns an angle such as 350 into -10, so the camera takes the shorter way to 0. From
  // 35 degrees at 30 per second, it arrives after about 1.2 seconds.
  angles.y = MoveTowards(DeltaAngle(0, angles.y), 0.f, _cameraAngleChangeSpeed * Time::Step);
  rig.SetEuler(angles);
  if (std::abs(angles.y) < 0.1f) GoToMiniGameState();
}

void LimberMainController::GoToMiniGameState() {
  _currentState = State::Minigame;
  _spawnedPickups = 0;
  _minigameStartTime = Time::Now;
  _minigameDrag.Reset();
}

void LimberMainController::PlayMinigame() {
  constexpr float kDropHeight = 10, kExtent = LimberLevelController::GoalExtent;
  const double passed = Time::Now - _minigameStartTime;
  // With 3 balls and 5 seconds between them, they fall just after 0, 5 and 10 seconds, and the
  // minigame ends after 20. Without balls it still lasts 5.
  if (_spawnedPickups < _pointPickupCount && passed > _minigameTimeBetweenBalls * _spawnedPickups) {
    ++_spawnedPickups;
    const float x = _levelController->GetGoalPosition() + Random::Range(-kExtent, kExtent);
    ThisLevel::Spawn(minigamePickupTemplate, Vector3(x, kDropHeight, 0), Quaternion::Identity);
  }
  if (passed > _minigameTimeBetweenBalls * (_pointPickupCount + 1)) return GoToEndGameState();
  UpdatePlayerBend(SlideByDrag(), _minigameBendChangeSpeed);
}

float LimberMainController::SlideByDrag() {
  constexpr float kExtent = LimberLevelController::GoalExtent;
  const float way = _minigameDrag.TakeScreenWidths().x;
  _playerInstance->SetSpeed(std::ceil(std::abs(way)));
  if (!PrimaryPointer::IsHeld()) return 0;
  const Vector3 position = _playerInstance->GetPosition();
  const float goal = _levelController->GetGoalPosition();
  const float x = Clamp(position.x + way * 2 * kExtent, goal - kExtent, goal + kExtent);
  _playerInstance->SetPosition({x, position.y, position.z});
  // The share is taken after the clamp, so pushing on at the field's edge gives no bend.
  const float share = (x - position.x) / (2 * kExtent);
  // Sliding slower than 2 percent of the field per second counts as standing, which lets the stack
  // straighten.
  return std::abs(share) > Time::Step * 0.02f ? _playerInstance->GetBendAmount() + share * _bendBySpeedMultiplier : 0;
}

void LimberMainController::GoToEndGameState() {
  _currentState = State::EndGameState;
  _shellPopOffCountdown = _timeBetweenShells;
}
