/*
 * Spawns a body for a racer and follows it down the track: each update reads the body's z, reports
 * it under the racer's index and turns it into a share of the way to the finish. The player's
 * share goes to the common progress display, an enemy's to its own slider. An enemy also steps
 * through the level's blocks as its body reports obstacles, and picks a vehicle for each.
 */
#include "Games/DizozivirazUru/DizozivirazUruRacers.h"

#include <algorithm>

#include "Games/DizozivirazUru/DizozivirazUruGameManager.h"
#include "ZidFramework/Core/Lists.h"
#include "ZidFramework/Core/Progress.h"
#include "ZidFramework/Core/ThisLevel.h"
#include "ZidFramework/Core/Utilities.h"

using namespace engine;

DESCRIBE(DizozivirazUruEntityAbstractController, FIELDS(_entityTemplate, _spawnPoint, _spawnDelta, _crown),
         OPERATIONS(ChangeVehicle))

void DizozivirazUruEntityAbstractController::Setup() {
  Super::Setup();
  _spawnedEntity = ThisLevel::Spawn<DizozivirazUruSpawnedEntityController>(_entityTemplate);
  Transform& body = _spawnedEntity->GetTransform();
  _startPositionZ = body.GetPosition().z;
  _deltaZ = DizozivirazUruGameManager::Instance->GetFinishLineEndPosition() - _startPositionZ;
  body.SetPosition(_spawnPoint->GetPosition() + _spawnDelta);
  const auto& blocks = ThisLevel::GetData<DizozivirazUruLevelDataSerializable>().LevelBlocks;
  // The first block's vehicle is on from the start, so an enemy can err only once obstacles begin
  // to change.
  ChangeVehicle(blocks.empty() ? DizozivirazUruType::NATURAL : blocks.front().Type);
}

void DizozivirazUruEntityAbstractController::CustomUpdate() {
  const float z = _spawnedEntity->GetTransform().GetPosition().z;
  OnZChanged.Invoke(_index, z);
  // With a start at 10 and the finish at 110, _deltaZ is 100, and z = 60 gives a share of 0.5.
  ShowProgress(InverseLerp(0, _deltaZ, z - _startPositionZ));
}

void DizozivirazUruEntityAbstractController::ChangeCrownStatus(bool status) {
  if (_crown) _crown->SetActive(status);
}

DESCRIBE(DizozivirazUruPlayerController, FIELDS(_cameraFollow))

void DizozivirazUruPlayerController::Setup() {
  Super::Setup();
  ThisLevel::Follow(_cameraFollow, &GetSpawnedEntity()->GetTransform());
  ProgressController::Instance->ProgressValue = 0;
}

void DizozivirazUruPlayerController::ShowProgress(float share) { ProgressController::Instance->SetProgress(share); }

DESCRIBE(DizozivirazUruEnemyController, FIELDS(_typesToAvoidInRandom, _timerDelayToCorrectType, _progressSlider),
         OPERATIONS(SetCorrectType))

void DizozivirazUruEnemyController::Setup() {
  Super::Setup();
  ShowProgress(0);
  const auto& level = ThisLevel::GetData<DizozivirazUruLevelDataSerializable>();
  _blockInfos = level.LevelBlocks;
  _allowedTypes = level.SelectedTypes;
  // OnObstacleChanged counts up before it reads, so the first event lands on block 0.
  _currentBlockIndex = -1;
  Cast<DizozivirazUruSpawnedEnemyController>(GetSpawnedEntity())
      ->OnObstacleChanged.AddListener({this, &Self::OnObstacleChanged});
}

void DizozivirazUruEnemyController::ShowProgress(float share) {
  if (_progressSlider) _progressSlider->SetValue(share);
}

void DizozivirazUruEnemyController::OnObstacleChanged() {
  ++_currentBlockIndex;
  ChangeVehicle(SelectNextVehicle());
}

DizozivirazUruType DizozivirazUruEnemyController::SelectNextVehicle() {
  // Past the last block the racer keeps what it has.
  if (!HasIndex(_blockInfos, _currentBlockIndex)) return GetCurrentVehicle();
  const auto& block = _blockInfos[_currentBlockIndex];
  _correctType = block.Type;
  std::vector<DizozivirazUruType> mistakes = _allowedTypes;
  std::erase_if(mistakes, [&](DizozivirazUruType type) {
    return type == _correctType || std::ranges::count(_typesToAvoidInRandom, type) > 0;
  });
  if (block.IsAICorrect || mistakes.empty()) return _correctType;
  // SetCorrectType reads _correctType when the timer fires, so a racer already on the next block
  // gets that block's type.
  ThisLevel::After(_timerDelayToCorrectType, {this, &Self::SetCorrectType});
  return ListUtilityZid::GetAtRandomIndex(mistakes);
}
