/*
 * Slides a row of platforms towards negative z, counts perfect passes and turns a run of them into
 * a fever on a platform of its own. Setup puts out the fever platform and builds the row from the
 * level data; CustomUpdate then advances the position and OnLateFrame applies it. Passes reach
 * SetPerfectCounter, which at a multiple of _pointsForFeverMode starts the fever or marks it
 * ready, depending on IsOnPlayerSide. With _pointsForFeverMode below 1 no fever platform is made,
 * and no fever starts.
 */
#include "Games/VoduzaRadu/VoduzaRaduGameManager.h"

#include "Engine/Scene/Time.h"
#include "Games/VoduzaRadu/VoduzaRaduPlayer.h"
#include "ZidFramework/Core/Finding.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/ThisLevel.h"

using namespace engine;

namespace {

// The share has to lie in 0 to 1. It is rounded down, so with four entries 0.5 gives index 1, and
// it takes a full 1 to reach the last.
template <class T>
Ref<T> PickBySpeed(const std::vector<Ref<T>>& slowToFast, float share) {
  if (slowToFast.empty()) return nullptr;
  return slowToFast[FloorToInt(share * static_cast<float>(slowToFast.size() - 1))];
}

}  // namespace

DESCRIBE(VoduzaRaduGameManager,
         FIELDS(_playerPlatform, _perfectCounterDisplay, _maximalDistanceForPerfect, _feverLevelTemplate,
                _feverLevelSpawnPoint, _feverModeLevelSpeed, _pointsForFeverMode, _startingFeverLevelWidth,
                _timeToRisePlayer, _goalFeverLevelZ, _feverLevelMoveInTime, _levelTransform, _platformWidth,
                _templatesList, _platformMaterials, _finishPlatformMaterial, _finishPlatformSprite, _platformSprites,
                _maxExpectedSpeed))

void VoduzaRaduGameManager::OnCreated() {
  if (!BecomeInstance(Instance, this)) return;
  DraggableManager = Find<GameplayBehaviourInputManagerDraggable>();
  _levelChild = _levelTransform->GetChild(0);
  // Entered as a positive speed, while the level moves towards negative z. The sign is turned here
  // and not in Setup, where a second run would flip it back.
  _feverModeLevelSpeed = -_feverModeLevelSpeed;
}

// ----------------------------------------------------------------------------------------------------------- the level

void VoduzaRaduGameManager::Setup() {
  Super::Setup();
  if (_pointsForFeverMode < 1) LogWarning("_pointsForFeverMode is below 1, so there is no fever");
  // Comes before SetPerfectCounter, which writes on the fever platform's counter.
  ReplaceFeverLevel();
  IsOnPlayerSide = false;
  _levelTransform->SetPosition({});
  SetPerfectCounter(0);
  const auto& level = ThisLevel::GetData<VoduzaRaduLevelDataSerializable>();
  _levelMovementSpeed = -level.LevelSpeed;
  _playerPlatform->Initialize(level.PlayerPlatformSpeed);
  _playerPlatform->ChangeTriggerState(false);
  BuildLevel(level);
}

void VoduzaRaduGameManager::BuildLevel(const VoduzaRaduLevelDataSerializable& level) {
  _levelLength = _currentZ = 0;
  for (const auto& slot : level.PlatformList) {
    if (slot.Type != VoduzaRaduLevelDataSerializable::LevelPlatformType::Gap) SpawnPlatform(slot);
    // A gap, or a platform that couldn't be made, still takes up its width: with a width of 2, the
    // third slot is at 4 whatever came before.
    _levelLength += _platformWidth;
  }
  if (!IsLevelBuilt()) return LogError("Level ", ThisLevel::GetIndex() + 1, " has no platform, and isn't set up");
  _spawnedPlatforms.back()->IsLast = true;
  _spawnedPlatforms.back()->SetMaterialAndArrow(_finishPlatformMaterial, _finishPlatformSprite);
}

void VoduzaRaduGameManager::SpawnPlatform(const VoduzaRaduLevelDataSerializable::PlatformInfo& slot) {
  // The type's number is the index, so _templatesList has to keep the order of LevelPlatformType.
  // A negative number turns huge here and fails the size test as well.
  const auto index = static_cast<std::size_t>(slot.Type);
  if (index >= _templatesList.size() || !_templatesList[index])
    return LogError("No template for platforms of type ", slot.Type);
  const auto platform = ThisLevel::Spawn<VoduzaRaduPlatform>(_templatesList[index], _levelChild);
  if (!platform) return;
  const float share = InverseLerp(0.f, _maxExpectedSpeed, slot.Speed);
  platform->SetMaterialAndArrow(PickBySpeed(_platformMaterials, share), PickBySpeed(_platformSprites, share));
  platform->Initialize(slot.Speed);
  platform->GetTransform().SetLocalPosition({0, 0, _levelLength});
  _spawnedPlatforms.push_back(platform);
}

void VoduzaRaduGameManager::Unsetup(bool isQuittingGameplay) {
  Super::Unsetup(isQuittingGameplay);
  // Cleared so that SetPerfectCounter(0) in the next Setup can't start a leftover fever.
  _moveFeverFast = _isFeverModeReady = false;
  _spawnedPlatforms.clear();
  SetFeverMode(false);
  _playerPlatform->Rest();
  // Written straight to the display, because SetPerfectCounter does nothing outside gameplay.
  _perfectCounterDisplay->SetCounter(0);
}

void VoduzaRaduGameManager::CustomUpdate() {
  // A positive LevelSpeed gives a negative velocity, so a level of length 6 runs from 0 and stops
  // at -6.
  _currentZ = Clamp(_currentZ + GetVelocity(_isFeverMode) * Time::Step, -_levelLength, 0.f);
}

void VoduzaRaduGameManager::OnLateFrame() {
  _levelTransform->SetPosition({0, 0, _currentZ});
  if (_spawnedFeverLevelTransform)
    _spawnedFeverLevelTransform->Translate({0, 0, GetVelocity(_moveFeverFast) * Time::Step});
}

void VoduzaRaduGameManager::GameOver(bool hasCollided) {
  _playerPlatform->Find<VoduzaRaduPlayerPlatform>()->KillPlayer(hasCollided);
  GameplayManager::Instance->GameOver();
}

void VoduzaRaduGameManager::GameWon() { GameplayManager::Instance->GameWon(); }

// ------------------------------------------------------------------------------------------------------------- catches

void VoduzaRaduGameManager::SideChanged(float timeToWait) {
  // The side that the player leaves gets PlayerLeft with the wait, and the side now reached has
  // its triggers turned off.
  IsOnPlayerSide = !IsOnPlayerSide;
  if (IsOnPlayerSide) {
    for (const auto& platform : _spawnedPlatforms) platform->PlayerLeft(timeToWait);
    _playerPlatform->ChangeTriggerState(false);
  } else {
    _playerPlatform->PlayerLeft(timeToWait);
    SwitchLevelPlatformTriggers(false);
  }
}

void VoduzaRaduGameManager::SwitchLevelPlatformTriggers(bool isOn) {
  for (const auto& platform : _spawnedPlatforms) platform->ChangeTriggerState(isOn);
}

void VoduzaRaduGameManager::PlayerPassedThroughHole(float zDifference) {
  // A difference equal to the limit already ends the run.
  SetPerfectCounter(zDifference < _maximalDistanceForPerfect ? _perfectCounter + 1 : 0);
}

void VoduzaRaduGameManager::SetPerfectCounter(int value) {
  if (!GameplayManager::Instance->IsInGameplay()) return;
  _perfectCounter = value;
  _perfectCounterDisplay->SetCounter(value);
  // With no fever platform _pointsForFeverMode may be 0, so this also guards the remainders below.
  if (!_spawnedFeverLevel) return;
  // With 5 points to a fever, a count of 3 shows 2 to go, and a count of 5 shows 5 again.
  _spawnedFeverLevel->SetCounterText(_pointsForFeverMode - value % _pointsForFeverMode);
  if (value > 0 && value % _pointsForFeverMode == 0) {
    // A longer run earns a longer fever: at 5 points, a count of 10 gives twice the starting
    // width.
    _feverLength = _startingFeverLevelWidth * static_cast<float>(value / _pointsForFeverMode);
    if (IsOnPlayerSide) return StartFeverTransition();
    _isFeverModeReady = true;
  } else if (std::exchange(_isFeverModeReady, false)) {
    // A fever made ready earlier starts with the next count that is no such multiple, even when a
    // miss has set it to 0.
    StartFeverTransition();
  }
}

// --------------------------------------------------------------------------------------------------------------- fever

void VoduzaRaduGameManager::StartFeverTransition() {
  if (GameplayManager::Instance->IsGameWon()) return;
  // From here on OnLateFrame moves the fever platform too.
  _spawnedFeverLevelTransform = &_spawnedFeverLevel->GetTransform();
  _spawnedFeverLevel->InitializeFeverLevel(_feverModeLevelSpeed, _feverLength);
  _spawnedFeverLevel->PlayerLeft(_playerPlatform->GetQuarterTurnTime());
  _spawnedFeverLevel->ChangeTriggerState(true);
  _playerPlatform->ChangeY(_spawnedFeverLevelTransform->GetPosition().y, _timeToRisePlayer);
}

void VoduzaRaduGameManager::SetFeverMode(bool value) {
  _isFeverMode = value;
  if (value) {
    _moveFeverFast = true;
    return;
  }
  // _moveFeverFast stays set after a fever, so the used platform keeps its pace while the level
  // goes back to its own.
  _playerPlatform->ChangeY(0, _timeToRisePlayer);
  if (_spawnedFeverLevel) _spawnedFeverLevel->TurnOffColliders();
}

void VoduzaRaduGameManager::ReplaceFeverLevel() {
  if (_spawnedFeverLevel) Destroy(&_spawnedFeverLevel->GetObject());
  _spawnedFeverLevel = nullptr;
  _moveFeverFast = false;
  // Has to come before the remainder below, which can't be taken by 0.
  if (_pointsForFeverMode < 1) return;
  _spawnedFeverLevel = ThisLevel::Spawn<VoduzaRaduFeverPlatform>(
      _feverLevelTemplate, _feverLevelSpawnPoint->GetPosition(), Quaternion::Identity);
  if (!_spawnedFeverLevel) return;
  _spawnedFeverLevel->SetCounterText(_pointsForFeverMode - _perfectCounter % _pointsForFeverMode);
  _spawnedFeverLevel->MoveIn(_goalFeverLevelZ, _feverLevelMoveInTime);
}
