#pragma once

#include "Games/Zizuz/MoatsEnemies.h"
#include "Games/Zizuz/MoatsHoles.h"
#include "Games/Zizuz/MoatsLevelData.h"
#include "Games/Zizuz/MoatsViews.h"
#include "ZidFramework/Core/GameplayBehaviours.h"
#include "ZidFramework/Core/SceneEvents.h"
#include "ZidFramework/Core/Utilities.h"

// Attackers march over a board of hexagons straight at the castle, and the player digs holes of water in their way, a
// few at a time. The level is won when all of them are gone, and lost when the castle has no health left.
class MoatsGameManager : public GameplayBehaviourBaseUpdateable {
 public:
  inline static Singleton<MoatsGameManager> Instance;
  static constexpr float kFullHealth = 100;

  SceneEventInt OnDigsChanged;  // holes in use
  SceneEventFloat OnHealthChanged;

  float GetHealth() const { return _health; }
  void SetHealth(float health);
  int GetNumberOfDigs() const { return _numberOfDigs; }

  void Setup() override;
  void CustomUpdate() override;
  void Unsetup(bool isQuittingGameplay) override;
  void DigTile(const engine::Ref<engine::SceneObject>& tile);  // with a free hole, or else the oldest
  void BuryTile(const engine::Ref<MoatsHoleIndicator>& hole);
  void SpawnEnemy();
  void RemoveEnemy(const MoatsEnemyController* enemy);
  void GameWon();
  void GameOver();
  template <class T>
  static T GetRandomElement(const std::vector<T>& list) {
    return ListUtilityZid::GetAtRandomIndex(list);
  }

  void OnCreated() override;

 private:
  void BuildTile(const MoatsLevelDataSerializable::TileInfo& info, float dimension);
  bool CanSpawn() const;
  std::size_t DrawEnemyKind() const;
  void TellDigs() { OnDigsChanged.Invoke(static_cast<int>(_occIndicators.size())); }

  engine::Ref<MoatsUIManager> _uiManager;
  engine::Ref<engine::Transform> _landBeneath;  // scaled to the board
  engine::Ref<engine::Transform> _landParent;
  engine::Ref<engine::SceneObject> _holeIndicatorTemplate;
  engine::Ref<engine::SceneObject> _diggableTileTemplate;
  engine::Ref<engine::SceneObject> _undiggableTileTemplate;
  std::vector<engine::Ref<engine::SceneObject>> _enemyTemplates;  // in the order of a level's kinds
  std::vector<engine::Ref<engine::SceneObject>> _obstacleTemplates;
  engine::Ref<engine::SceneObject> _castleTemplate;
  float _enemySpawnHeight = 0;  // metres above a tile's origin

  std::vector<engine::Ref<engine::Transform>> _spawnpoints;
  std::vector<engine::Ref<MoatsHoleIndicator>> _nonOccIndicators;
  std::vector<engine::Ref<MoatsHoleIndicator>> _occIndicators;  // the oldest first
  engine::Ref<engine::Transform> _castleTransform;
  float _health = 0;
  float _deltaSpawn = 0;
  float _timer = 0;
  std::vector<MoatsLevelDataSerializable::EnemyInfo> _enemyInfoList;
  int _enemyCount = 0;                                       // not yet destroyed, spawned or not
  std::vector<const MoatsEnemyController*> _spawnedEnemies;  // only compared: each reports while it is being destroyed
  int _numberOfDigs = 0;
  COMPONENT(MoatsGameManager, GameplayBehaviourBaseUpdateable)
};
