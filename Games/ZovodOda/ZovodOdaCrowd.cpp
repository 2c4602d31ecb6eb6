/*
 * Runs the crowd of thieves and links it to drags, the counter and the end of the level. The
 * manager spawns a controller, initializes it and only then connects the counter, so starting
 * values are set by hand rather than by events. From there triggers drive the controller: thieves
 * join through Meet and loot through Pickup, while LoseThief takes members out. These keep the
 * thief count, carried weight, trigger size and sweat particles in step, and the game is lost once
 * the weight exceeds the count.
 */
#include "Games/ZovodOda/ZovodOdaCrowd.h"

#include "Engine/Particles/ParticleSystem.h"
#include "Engine/Platform/Screen.h"
#include "Games/ZovodOda/ZovodOdaLevel.h"
#include "Games/ZovodOda/ZovodOdaThiefController.h"
#include "Games/ZovodOda/ZovodOdaTrackObjects.h"
#include "Games/ZovodOda/ZovodOdaViews.h"
#include "ZidFramework/Core/Flat.h"
#include "ZidFramework/Core/FollowTargetTransformController.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/InputManagers.h"
#include "ZidFramework/Core/ThisLevel.h"
#include "ZidFramework/Play/Motions.h"

using namespace engine;

// The turn into the next ring is made when a place is asked for, not when the last one is given
// out. With steps of 100 degrees the first ring gets 0, 100, 200 and 300; the next call finds 400,
// keeps the remainder of 40 and starts ring 2 there. The step is the same on every ring, so outer
// rings are more thinly filled.
Vector3 ZovodOdaRings::TakeSlot(float distanceBetweenLayers, float angleDistance) {
  if (Angle >= 360) {
    Angle = std::fmod(Angle, 360.f);
    ++Layer;
  }
  const Vector3 slot = Quaternion::Euler(0, Angle, 0) * Vector3::Forward * (distanceBetweenLayers * Layer);
  Angle += angleDistance;
  return slot;
}

DESCRIBE(ZovodOdaPlayerController,
         FIELDS(OnThiefNumberChanged, OnWeightChanged, _smallPlayerTemplate, _target, _targetTopPoint, _forwardSpeed,
                _distanceBetweenLayers, _angleDistance, _deltaScalePerThief, _collider, _beginningSinAmplitude,
                _sinAmplitudeDelta, _sinFrequency, _lerpSpeed, _timeBeforeRegroup, _cargoDropDuration,
                _carryingParticleSystem, _radiusFactorPerThief, _minBoundaryToPlayParticles),
         OPERATIONS(MovePlayers, Regroup))

void ZovodOdaPlayerController::Initialize(int beginningNumberOfPlayers, float maxX,
                                          const Ref<FollowTargetTransformController>& cameraFollow,
                                          const Ref<ZovodOdaParticleSystemGroupEmit>& particleEmitter) {
  // A negative limit would turn the bounds of the clamp in MovePlayers upside down; 0 just holds
  // the crowd in the middle.
  _maxX = std::max(maxX, 0.f);
  _rings = {};
  _particleEmitter = particleEmitter;
  for (int i = 0; i < beginningNumberOfPlayers; ++i) {
    const Vector3 slot = TakeSlot();
    _spawnedPlayers.push_back(ThisLevel::Spawn<ZovodOdaThiefController>(
        _smallPlayerTemplate, _target->GetPosition() + slot, Quaternion::Identity));
    // The first thieves are spawned on their slots already, so they needn't glide there as those
    // from Meet and Regroup do.
    Lead(*_spawnedPlayers.back(), slot, false);
  }
  FitTrigger();
  ThisLevel::Follow(cameraFollow, &_target->GetTransform());
  _currentAmplitude = _beginningSinAmplitude;
}

void ZovodOdaPlayerController::Lead(ZovodOdaThiefController& thief, const Vector3& slot, bool lerpToPos) {
  thief.Initialize(&_target->GetTransform(), slot, _maxX, this, _particleEmitter, lerpToPos);
}

void ZovodOdaPlayerController::FitTrigger() {
  // Computed afresh from the count, so joins and deaths in any order leave no drift. A factor of
  // 1.1 gives 1.21 for two thieves, and no thieves give size 1.
  _collider->Size = Vector3::One * std::pow(_deltaScalePerThief, static_cast<float>(GetThiefCount()));
}

// Overwrites the whole velocity at each step, so sideways movement has to come from MovePlayers,
// and a _forwardSpeed of 0 is enough to halt the crowd.
void ZovodOdaPlayerController::OnPhysicsStep() { _target->SetVelocity(Vector3::Forward * _forwardSpeed); }

void ZovodOdaPlayerController::MovePlayers(float xOffset) {
  Vector3 position = _target->GetPosition();
  position.x = Clamp(position.x + xOffset, -_maxX, _maxX);
  _target->MovePosition(position);
}

void ZovodOdaPlayerController::OnLateFrame() {
  _tForSwing += Time::Step;
  const float swayed = _target->GetPosition().x + _currentAmplitude * std::sin(_sinFrequency * _tForSwing);
  Vector3 top = _targetTopPoint->GetPosition();
  // The stack trails behind the swaying goal instead of jumping to it, so a drag to the side makes
  // it lag as well.
  top.x = Lerp(top.x, swayed, _lerpSpeed * Time::Step);
  _targetTopPoint->SetPosition(top);
}

void ZovodOdaPlayerController::OnTriggerEnter(Collider& other) {
  const std::string& tag = other.GetObject().Tag;
  if (tag == "Player") {
    if (const auto thief = other.Find<ZovodOdaThiefController>(); thief && !thief->IsDead()) Meet(thief);
  } else if (tag == "Item") {
    // Both of a choice may be touched in one step: the second is switched off by then.
    const auto stealable = other.Find<ZovodOdaStealableObjectController>();
    if (stealable && other.IsEnabled() && std::ranges::count(_currentlyStolenObjects, stealable) == 0)
      Pickup(stealable);
  } else if (tag == "Finish") {
    GameplayManager::Instance->GameWon();
  }
}

void ZovodOdaPlayerController::Meet(const Ref<ZovodOdaThiefController>& thief) {
  // A thief who already belongs to the crowd must not take a second slot or be counted twice.
  if (std::ranges::count(_spawnedPlayers, thief) == 0) {
    _spawnedPlayers.push_back(thief);
    FitTrigger();
    Lead(*thief, TakeSlot(), true);
  }
  OnThiefNumberChanged.Invoke(GetThiefCount());
  ParticleEvaluation();
}

void ZovodOdaPlayerController::Pickup(const Ref<ZovodOdaStealableObjectController>& stealable) {
  _currentlyCarryingWeight += stealable->Weight;
  OnWeightChanged.Invoke(_currentlyCarryingWeight);
  stealable->Pickup(_targetTopPoint, _targetTopPoint);
  // New loot goes in at the bottom: the piece that stood there is hung on the newcomer's TopPoint.
  // This must come before the push_back, while back() is still the former lowest piece.
  if (!_currentlyStolenObjects.empty()) _currentlyStolenObjects.back()->Pickup(stealable->TopPoint, _targetTopPoint);
  _currentlyStolenObjects.push_back(stealable);
  _currentAmplitude += _sinAmplitudeDelta;
  // Weight equal to the count is still carried: five thieves manage 5, and 6 loses the game.
  if (_currentlyCarryingWeight > GetThiefCount()) GameplayManager::Instance->GameOver();
  _carryingParticleSystem->Shape.Radius *= _radiusFactorPerThief;
  ParticleEvaluation();
}

void ZovodOdaPlayerController::ParticleEvaluation() {
  // Those who stand still, or are gone, don't sweat.
  const bool isStraining =
      _forwardSpeed != 0 && GetThiefCount() > 0 &&
      _minBoundaryToPlayParticles <= static_cast<float>(_currentlyCarryingWeight) / static_cast<float>(GetThiefCount());
  if (isStraining) {
    _carryingParticleSystem->Play();
  } else {
    _carryingParticleSystem->Stop();
  }
}

void ZovodOdaPlayerController::LoseThief(const Ref<ZovodOdaThiefController>& thief) {
  std::erase(_spawnedPlayers, thief);
  OnThiefNumberChanged.Invoke(GetThiefCount());
  if (_currentlyCarryingWeight > GetThiefCount() || _spawnedPlayers.empty()) GameplayManager::Instance->GameOver();
  // Each death starts the wait again, so the crowd closes up only after a full _timeBeforeRegroup
  // without losses.
  StopRoutine(_regroupWait);
  _regroupWait = StartRoutine(WaitForRegroupCRT());
  FitTrigger();
  if (_radiusFactorPerThief > 0) _carryingParticleSystem->Shape.Radius /= _radiusFactorPerThief;
  ParticleEvaluation();
}

Routine ZovodOdaPlayerController::WaitForRegroupCRT() {
  co_await Seconds(_timeBeforeRegroup);
  Regroup();
}

void ZovodOdaPlayerController::Regroup() {
  // Starting again from the first ring closes the gaps that the dead left, in the order in which
  // the thieves joined.
  _rings = {};
  for (const Ref<ZovodOdaThiefController>& thief : _spawnedPlayers) Lead(*thief, TakeSlot(), true);
}

void ZovodOdaPlayerController::OnGameWon() {
  _forwardSpeed = 0;
  for (const Ref<ZovodOdaThiefController>& thief : _spawnedPlayers) thief->Win();
  _carryingParticleSystem->Stop();
}

void ZovodOdaPlayerController::OnGameLost() {
  _forwardSpeed = 0;
  // Loops over a copy, because LoseThief erases from _spawnedPlayers and would invalidate the
  // iteration if a death leads there.
  for (const Ref<ZovodOdaThiefController>& thief : std::vector(_spawnedPlayers)) thief->Die();
  StartRoutine(DropCargo());
  _currentAmplitude = 0;
  _carryingParticleSystem->Stop();
}

// Starts slowly and speeds up like a fall: after half the time the cargo has gone a quarter of the
// way.
float ZovodOdaPlayerController::QuadraticInterpolation(float x) { return Clamp01(x) * Clamp01(x); }

Routine ZovodOdaPlayerController::DropCargo() {
  const Vector3 start = _targetTopPoint->GetPosition(), goal = Flat(start);
  co_await Glide(_cargoDropDuration,
                 [&](float t) { _targetTopPoint->SetPosition(Lerp(start, goal, QuadraticInterpolation(t))); });
}

void ZovodOdaPlayerController::OnDestroyed() {
  // The thieves are objects of their own, so they are removed along with the crowd; some may be
  // gone already.
  for (const Ref<ZovodOdaThiefController>& thief : _spawnedPlayers)
    if (thief) Destroy(&thief->GetObject());
}

// ------------------------------------------------------------------------------------------------------------- manager

DESCRIBE(ZovodOdaPlayerManager,
         FIELDS(_playerTemplate, _spawnPoint, _dragManager, _cameraFollowController, _dragMultiplier, _particlesEmitter,
                _counter),
         OPERATIONS(OnDragChanged))

void ZovodOdaPlayerManager::OnFirstFrame() {
  // Connected once, while Setup replaces _currentPlayer for each level; the handlers therefore
  // look it up when called and check that it is there.
  GameplayManager::Instance->OnGameWon.AddListener({this, &Self::OnGameWon});
  GameplayManager::Instance->OnGameOver.AddListener({this, &Self::OnGameLost});
}

void ZovodOdaPlayerManager::Setup() {
  const auto& level = ThisLevel::GetData<ZovodOdaLevelDataSerializable>();
  _currentPlayer =
      ThisLevel::Spawn<ZovodOdaPlayerController>(_playerTemplate, _spawnPoint->GetPosition(), Quaternion::Identity);
  // Lanes are a metre apart with the middle one at x = 0: a width of 5 lets the crowd go 2 to
  // either side.
  _currentPlayer->Initialize(level.BeginningNumberOfThieves, (level.LevelWidth - 1) / 2, _cameraFollowController,
                             _particlesEmitter);
  ThisLevel::Listen(_dragManager->OnDragChangedDeltaFromLastMove, {this, &Self::OnDragChanged});
  ConnectCounter(level.BeginningNumberOfThieves);
}

void ZovodOdaPlayerManager::ConnectCounter(int thiefNumber) {
  _counter->SetWeight(0);
  _counter->SetThiefNumber(thiefNumber);
  _counter->Target = &_currentPlayer->GetTransform();
  _currentPlayer->OnWeightChanged.AddListener({_counter, &ZovodOdaCounter::SetWeight});
  _currentPlayer->OnThiefNumberChanged.AddListener({_counter, &ZovodOdaCounter::SetThiefNumber});
}

void ZovodOdaPlayerManager::OnDragChanged(const Vector3& delta) {
  // Divided by the screen's width so that a drag feels alike at any resolution. With a multiplier
  // of 6, 270 pixels on a screen 1080 wide move the crowd 1.5 metres.
  if (_currentPlayer) _currentPlayer->MovePlayers(_dragMultiplier * delta.x / static_cast<float>(Screen::Width));
}

void ZovodOdaPlayerManager::OnGameWon(int level) {
  if (_currentPlayer) _currentPlayer->OnGameWon();
}

void ZovodOdaPlayerManager::OnGameLost(int level) {
  if (_currentPlayer) _currentPlayer->OnGameLost();
}
