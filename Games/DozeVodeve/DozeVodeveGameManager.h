#pragma once

#include "Engine/Navigation/Navigation.h"
#include "ZidFramework/Core/GameplayBehaviours.h"
#include "ZidFramework/Core/Levels.h"
#include "ZidFramework/Core/SceneEvents.h"
#include "ZidFramework/Core/Singleton.h"

class DozeVodeveAbstractHordeLeader;
class DozeVodeveArrowPointerController;
class DozeVodeveCameraController;
class DozeVodevePlayerController;
class DozeVodeveVillageController;
class GameplayBehaviourInputManagerDraggable;

struct DozeVodeveLevelDataSerializable : LevelDataBaseSerializable {
  engine::Ref<engine::SceneObject> LevelTemplate;  // with a DozeVodeveLevelInfoHolder
  int BeginningStickmanCount = 0;                  // the player's
  float Seconds = 0;
  RECORD(DozeVodeveLevelDataSerializable, LevelDataBaseSerializable)
};

class DozeVodeveLevelDataSO : public LevelDataBaseSO {
 public:
  DozeVodeveLevelDataSerializable Data;
  LevelDataBaseSerializable* GetSerializableLevelData() override { return &Data; }
  ASSET(DozeVodeveLevelDataSO, LevelDataBaseSO)
};

// What the game must know of a level's template.
class DozeVodeveLevelInfoHolder : public engine::Component {
 public:
  engine::Ref<engine::Transform> SpawnPoint;
  std::vector<engine::Ref<DozeVodeveVillageController>> Villages;  // of two equally near, the earlier is chosen
  engine::Ref<engine::NavigationSurface> NavMeshSurface;
  COMPONENT(DozeVodeveLevelInfoHolder, engine::Component)
};

// The player leads a horde that grows by capturing villages, and overruns smaller hordes. He wins with the largest one
// when the time is up, or at once with the last one left.
class DozeVodeveGameManager : public GameplayBehaviourBaseUpdateable {
 public:
  using Leader = DozeVodeveAbstractHordeLeader;
  inline static Singleton<DozeVodeveGameManager> Instance;

  engine::SceneEvent OnStandingsChanged;
  SceneEventFloat OnTimeChanged;  // seconds left
  engine::SceneEvent OnTimeUp;    // just before the places are told

  engine::Ref<engine::Transform> SpawnPoint;
  std::vector<engine::Ref<DozeVodeveVillageController>> Villages;

  int GetNumberOfLeaders() const { return static_cast<int>(_leaders.size()); }
  Leader& operator[](int place) const;  // from 0, the largest horde first

  void AddLeader(const engine::Ref<Leader>& leader);
  void RemoveLeader(const engine::Ref<Leader>& leader);
  engine::Ref<DozeVodeveVillageController> FindNewVillage(const Leader& leader) const;  // none if it can take none
  void RecalculateStandings();
  void NotifyLeaders();

  void OnCreated() override;
  void Setup() override;
  void Stop() override;
  void Unsetup(bool isQuittingGameplay) override;
  void CustomUpdate() override;

 private:
  float _gameDuration = 0;  // seconds left
  std::vector<engine::Ref<Leader>> _leaders;
  COMPONENT(DozeVodeveGameManager, GameplayBehaviourBaseUpdateable)
};

// Makes the player's horde and hands it the drags. It comes after the game manager in the list of behaviours.
class DozeVodevePlayerManager : public GameplayBehaviourBase {
 public:
  void Move(engine::Vector3 offset);  // pixels from the press

  void OnFirstFrame() override;
  void Setup() override;
  void Stop() override { Halt(); }
  void Unsetup(bool isQuittingGameplay) override {}

 private:
  void Halt() { Move({}); }

  engine::Ref<GameplayBehaviourInputManagerDraggable> _inputManager;
  engine::Ref<engine::SceneObject> _playerTemplate;
  engine::Ref<DozeVodeveCameraController> _cameraController;
  engine::Ref<DozeVodeveArrowPointerController> _arrow;
  engine::Ref<DozeVodevePlayerController> _playerController;
  COMPONENT(DozeVodevePlayerManager, GameplayBehaviourBase)
};
