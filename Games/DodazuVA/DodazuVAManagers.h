#pragma once

#include "Games/DodazuVA/DodazuVAAgents.h"
#include "ZidFramework/Core/InputManagers.h"
#include "ZidFramework/Core/Levels.h"
#include "ZidFramework/Core/Singleton.h"

class DodazuVACharacterGenerationManager;
class FollowTargetTransformController;

// A level is where one can walk; the arena itself stands in the scene.
struct LevelDataSerializable_DodazuVA : LevelDataBaseSerializable {
  engine::Ref<engine::SceneObject> LevelTemplate;  // for designers: the game doesn't read it
  engine::Ref<engine::NavigationData> NavMeshData;
  RECORD(LevelDataSerializable_DodazuVA, LevelDataBaseSerializable)
};

class LevelDataSO_DodazuVA : public LevelDataBaseSO {
 public:
  LevelDataSerializable_DodazuVA LevelDataSerializable;
  LevelDataBaseSerializable* GetSerializableLevelData() override { return &LevelDataSerializable; }
  ASSET(LevelDataSO_DodazuVA, LevelDataBaseSO)
};

// Where the agents of an arena may begin.
class DodazuVALevelSetup : public engine::Component {
 public:
  std::vector<engine::Ref<engine::Transform>> SpawnPointTransformList;
  COMPONENT(DodazuVALevelSetup, engine::Component)
};

// Everybody shoots at everybody in an arena whose safe circle shrinks, and the last one standing wins. The player runs
// while the finger is down, and aims and fires by himself while it is up.
class DodazuVAAgentManager : public GameplayBehaviourBase {
 public:
  inline static Singleton<DodazuVAAgentManager> Instance;

  bool UseCharacterGenerationManager = false;
  engine::Ref<DodazuVACharacterGenerationManager> CharacterGenerationManager;
  int EnemyCount = 0;  // becomes the number that found a spawn point, and stays so
  engine::Ref<engine::SceneObject> EnemyTemplate;
  engine::Ref<engine::SceneObject> PlayerTemplate;
  engine::Ref<DodazuVALevelSetup> LevelSetup;
  engine::Ref<::FollowTargetTransformController> FollowTargetTransformController;
  bool OverrideHealth = false;
  int PlayerHealth = 10;
  int EnemyHealth = 10;
  std::vector<engine::Ref<engine::Material>> EnemyMaterialList;
  engine::Ref<engine::Material> PlayerMaterial;
  bool UseCustomUIColor = true;     // health bars are coloured
  bool UseSpecificUIColor = false;  // by the two colours below, not by the material
  bool UseFullValueUIColor = true;  // at full brightness
  engine::Color EnemyUIColor{1, 0, 1, 1};
  engine::Color PlayerUIColor{0, 1, 0, 1};

  std::vector<engine::Ref<DodazuVAAgent>> AllAgents;  // the player first, dead or not, and the living enemies
  std::vector<engine::Ref<DodazuVAAgent>> DeadAgents;
  SafeEvent<int> OnAliveEnemyCountChanged;
  SafeEvent<int> OnPlayerKilledCountChanged;

  void Setup() override;
  void Stop() override;
  void Unsetup(bool isQuittingGameplay) override;
  void Kill(engine::Ref<DodazuVAAgent> agent, IDamageSource* source);
  void SetAgentVisuals(DodazuVAAgent& agent, const engine::Ref<engine::Material>& m);

 private:
  std::vector<engine::Ref<engine::Material>> DealEnemyMaterials() const;
  void SpawnAgents();
  void Spawn(const engine::Ref<engine::SceneObject>& original, const engine::Vector3& place,
             const engine::Ref<engine::Material>& material, int health);
  COMPONENT(DodazuVAAgentManager, GameplayBehaviourBase)
};

// Steers the player while the finger is down, and lets him shoot while it is up. It comes after the agent manager in
// the list of behaviours.
class DodazuVAPlayerManager : public GameplayBehaviourInputManagerJoystick {
 public:
  inline static Singleton<DodazuVAPlayerManager> Instance;

  float ManualFireDistance = 5;  // metres
  float ManualFireStopDistance = 6;
  SafeEvent<> OnPlayerHurt;  // at any change of his stats
  engine::Ref<DodazuVAPlayer> Player;

  void Setup() override;
  void Stop() override;
  void Unsetup(bool isQuittingGameplay) override;
  void OnTouchOver() override;
  void OnTrackInput(bool hasInput) override;
  void OnJoystickMove(const engine::Vector2& moveDelta) override;
  void OnStatValueChangedListener(DodazuVAStatType type, float oldValue, float newValue) { OnPlayerHurt.Invoke(); }
  COMPONENT(DodazuVAPlayerManager, GameplayBehaviourInputManagerJoystick)
};
