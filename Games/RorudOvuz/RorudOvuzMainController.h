#pragma once

#include "Engine/Navigation/Navigation.h"
#include "ZidFramework/Core/Levels.h"
#include "ZidFramework/Play/StickShooter.h"

struct LevelDataSerializable_RorudOvuz : LevelDataBaseSerializable {
  engine::Ref<engine::SceneObject> LevelTemplate;  // its first child marks the start
  engine::Ref<engine::NavigationData> NavMeshData;
  RECORD(LevelDataSerializable_RorudOvuz, LevelDataBaseSerializable)
};

class LevelDataSO_RorudOvuz : public LevelDataBaseSO {
 public:
  LevelDataSerializable_RorudOvuz LevelDataSerializable;

  LevelDataBaseSerializable* GetSerializableLevelData() override { return &LevelDataSerializable; }
  ASSET(LevelDataSO_RorudOvuz, LevelDataBaseSO)
};

// A shooter, steered by joystick, fires by himself at the nearest enemy, and each shot costs a tile of the stack on his
// back. Enemies kill by touch; when enough of them are dead the door opens, and the pack says what wins.
class RorudOvuzMainController : public StickShooterMain {
 public:
  void Setup() override;
  COMPONENT(RorudOvuzMainController, StickShooterMain)
};

// The roster of enemies that walk: it lays their ground. As many must die as the level begins with.
class RorudOvuzAgentController : public StickShooterRoster {
 public:
  void Setup() override;
  void Stop() override;
  COMPONENT(RorudOvuzAgentController, StickShooterRoster)
};

class RorudOvuzDoorController : public StickShooterDoor {
  COMPONENT(RorudOvuzDoorController, StickShooterDoor)
};

// Shows the kills as the level's progress. It is set up after the main controller.
class RorudOvuzKillCountView : public GameplayBehaviourBase {
 public:
  engine::Ref<RorudOvuzMainController> MainController;
  engine::Ref<RorudOvuzAgentController> AgentController;

  void OnPlayerKilledEnemyCountChanged(int count);

  void Setup() override;
  void Unsetup(bool) override {}
  COMPONENT(RorudOvuzKillCountView, GameplayBehaviourBase)
};
