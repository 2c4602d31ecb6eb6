/*
 * Runs one level, from building the board to the win or the loss. Setup turns the level's data
 * into tiles, a castle, spawn points and a pool of holes, and CustomUpdate then sends enemies by a
 * timer. Holes only move between the free list and the list in use, so their total stays at the
 * number of digs. Enemies report their destruction through RemoveEnemy, which counts down to the
 * win, while SetHealth calls the loss.
 */
#include "Games/Zizuz/MoatsGameManager.h"

#include "Engine/Math/Random.h"
#include "Engine/Scene/Time.h"
#include "ZidFramework/Core/Finding.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/ThisLevel.h"

using namespace engine;

DESCRIBE(MoatsGameManager,
         FIELDS(OnDigsChanged, OnHealthChanged, _uiManager, _landBeneath, _landParent, _holeIndicatorTemplate,
                _diggableTileTemplate, _undiggableTileTemplate, _enemyTemplates, _obstacleTemplates, _castleTemplate,
                _enemySpawnHeight),
         OPERATIONS(SpawnEnemy, GameWon, GameOver))

void MoatsGameManager::OnCreated() { BecomeInstance(Instance, this); }
void MoatsGameManager::GameWon() { GameplayManager::Instance->GameWon(); }
void MoatsGameManager::GameOver() { GameplayManager::Instance->GameOver(); }

void MoatsGameManager::SetHealth(float health) {
  // The clamp lets the test below compare with exactly 0: 10 health less 25 damage gives 0, not
  // -15.
  _health = Clamp(health, 0.f, kFullHealth);
  OnHealthChanged.Invoke(_health);
  if (_health == 0) GameOver();
}

// ----------------------------------------------------------------------------------------------------------- the board

void MoatsGameManager::Setup() {
  Super::Setup();
  SetHealth(kFullHealth);
  const auto& level = ThisLevel::GetData<MoatsLevelDataSerializable>();
  _numberOfDigs = level.NumberOfDigs;
  // The first enemy waits a whole interval too.
  _timer = _deltaSpawn = level.SpawnDeltaTime;
  _enemyCount = level.EnemyAmount;
  _enemyInfoList = level.EnemyInfoList;

  for (const auto& tile : level.TileList) BuildTile(tile, level.TileDimensions);
  for (int i = 0; i < _numberOfDigs; ++i) {
    const auto hole = _nonOccIndicators.emplace_back(ThisLevel::Spawn<MoatsHoleIndicator>(_holeIndicatorTemplate));
    hole->ShutOff();
    hole->Initialize(level.TileDimensions);
  }
  if (_castleTransform) _uiManager->SetHealthBar(_castleTransform->GetPosition());
  _landBeneath->SetLocalScale({level.LevelWidth, 1, level.LevelHeight});
  TellDigs();
  // This can only be checked after the tiles are built, since they supply the castle and the spawn
  // points.
  if (!CanSpawn())
    LogError("Level ", ThisLevel::GetIndex() + 1,
             " needs a castle, a spawn tile, and a template for each kind of enemy");
}

void MoatsGameManager::BuildTile(const MoatsLevelDataSerializable::TileInfo& info, float dimension) {
  using enum MoatsLevelDataSerializable::TileType;
  const bool isDiggable = info.Type == TILE || info.Type == UNDEFINED;
  const Ref<Transform> tile =
      &ThisLevel::Spawn(isDiggable ? _diggableTileTemplate : _undiggableTileTemplate, _landParent)->GetTransform();
  tile->SetLocalPosition(info.Position);
  // Width and depth follow the board's scale, while the height stays that of the template.
  tile->SetLocalScale(Scale(tile->GetLocalScale(), Vector3(dimension, 1, dimension)));
  const auto putOnTile = [&](const Ref<SceneObject>& original) {
    const Ref<Transform> thing =
        &Copy(original, tile->GetPosition() + Vector3(0, dimension, 0), original->GetTransform().GetRotation())
             ->GetTransform();
    thing->SetParent(tile);
    return thing;
  };
  if (info.Type == SPAWNPOINT) _spawnpoints.push_back(tile);
  if (info.Type == CASTLE) _castleTransform = putOnTile(_castleTemplate);
  if (info.Type == OBSTACLE && !_obstacleTemplates.empty()) putOnTile(GetRandomElement(_obstacleTemplates));
}

void MoatsGameManager::Unsetup(bool isQuittingGameplay) {
  Super::Unsetup(isQuittingGameplay);
  _occIndicators.clear();
  _nonOccIndicators.clear();
  _spawnpoints.clear();
  // Enemies of this level that are destroyed later are no longer found by RemoveEnemy, so they
  // can't lower the next level's count.
  _spawnedEnemies.clear();
  _castleTransform = nullptr;
}

// --------------------------------------------------------------------------------------------------------------- holes

void MoatsGameManager::DigTile(const Ref<SceneObject>& tile) {
  // With 3 digs all in use, a fourth tile takes the hole of the first one, and Place brings that
  // first tile back. Taking from the front and appending at the back keeps the list in use ordered
  // by age. Both lists are empty when the level allows no digs.
  auto& holes = _nonOccIndicators.empty() ? _occIndicators : _nonOccIndicators;
  if (holes.empty()) return;
  const Ref<MoatsHoleIndicator> hole = holes.front();
  holes.erase(holes.begin());
  hole->Place(tile);
  _occIndicators.push_back(hole);
  TellDigs();
}

void MoatsGameManager::BuryTile(const Ref<MoatsHoleIndicator>& hole) {
  // A hole that isn't in use is ignored, or it could enter the free list twice.
  if (std::erase(_occIndicators, hole) == 0) return;
  _nonOccIndicators.push_back(hole);
  TellDigs();
}

// ------------------------------------------------------------------------------------------------------------- enemies

void MoatsGameManager::CustomUpdate() {
  _timer -= Time::Step;
  // Both numbers leave out the destroyed enemies: with 5 still to be destroyed and 5 on the board,
  // none is left to spawn.
  if (_timer < 0 && _enemyCount > std::ssize(_spawnedEnemies)) SpawnEnemy();
}

bool MoatsGameManager::CanSpawn() const {
  return _castleTransform && !_spawnpoints.empty() && !_enemyInfoList.empty() &&
         _enemyTemplates.size() >= _enemyInfoList.size();
}

// Adds up the chances until the sum reaches the random number. With 0.66, 0.33 and 0, a draw of
// 0.5 gives kind 0, 0.8 gives kind 1, and 0.995 falls through to kind 2. The last chance is never
// read, so a sum below 1 still gives a valid index. The list must not be empty, which CanSpawn
// checks beforehand.
std::size_t MoatsGameManager::DrawEnemyKind() const {
  const float chance = Random::Value();
  float sum = 0;
  for (std::size_t kind = 0; kind + 1 < _enemyInfoList.size(); ++kind) {
    sum += _enemyInfoList[kind].EnemyChance;
    if (chance <= sum) return kind;
  }
  return _enemyInfoList.size() - 1;
}

void MoatsGameManager::SpawnEnemy() {
  if (!CanSpawn()) return;
  const Vector3 start = GetRandomElement(_spawnpoints)->GetPosition();
  const std::size_t kind = DrawEnemyKind();
  const auto enemy = ThisLevel::Spawn<MoatsEnemyController>(
      _enemyTemplates[kind], start + Vector3(0, _enemySpawnHeight, 0), Quaternion::Identity);
  enemy->Initialize(Random::Range(1.f, _enemyInfoList[kind].SpeedMultiplier),
                    (_castleTransform->GetPosition() - start).Normalized());
  _spawnedEnemies.push_back(enemy.Get());
  _timer = _deltaSpawn;
}

// Counts swallowed enemies and those that struck the castle alike, so the level ends when the last
// of either kind is gone.
void MoatsGameManager::RemoveEnemy(const MoatsEnemyController* enemy) {
  // Those of the last level report when the next one stands already.
  if (std::erase(_spawnedEnemies, enemy) > 0 && --_enemyCount <= 0 && GameplayManager::Instance) GameWon();
}
