#pragma once

#include "Games/ZoraVidUvi/ZoraVidUviDice.h"
#include "Games/ZoraVidUvi/ZoraVidUviRope.h"
#include "Publishing/Channel/RewardedFlows.h"
#include "ZidFramework/Components/NavMeshEntities.h"

// The root of a level. It lays out the ground, and keeps one bonus pad on it.
class ZoraVidUviLevelDefinition : public engine::Component {
 public:
  int StartingPlayerCharacters = 3;
  int StartingEnemyCharacters = 3;
  engine::Ref<NavMeshDataModel> Model;
  engine::Rect BonusSpawningArea;  // in x and z; mirrored into all four quarters
  std::vector<engine::Ref<engine::SceneObject>> BonusTemplates;
  float FinishLineOffset = 0;                         // metres that the rope has to go
  engine::Ref<engine::SceneObject> MiddleDangerZone;  // switched on when it has

  engine::Vector3 GetRandomBonusPosition() const;

  void OnCreated() override;
  void OnFrame() override;
  void OnDrawLines() override;

 private:
  engine::Ref<engine::SceneObject> _bonusInstance;
  COMPONENT(ZoraVidUviLevelDefinition, engine::Component)
};

// A tug of war in which both sides fire dice from a cannon: on one's own half a die brings pullers, on the other it
// takes some of the opponent's out. Whoever pulls the rope over their line, or is the last to hold it, wins.
class ZoraVidUviMainController : public GameplayBehaviourBaseUpdateable {
 public:
  using Character = ZoraVidUviRopeController::Character;

  engine::Ref<engine::Transform> LevelRoot;  // the player's half lies below its x of 0
  engine::Ref<ZoraVidUviDiceCannon> PlayerDiceCannon;
  engine::Ref<ZoraVidUviDiceCannon> EnemyDiceCannon;
  engine::Ref<ZoraVidUviRopeController> RopeController;  // of the level
  Character PlayerCharacterTemplate;
  Character EnemyCharacterTemplate;
  std::vector<engine::Ref<engine::SceneObject>> Backgrounds;

  ZoraVidUviMainController() { WaitFrameBeforeUpdating = true; }

  void SpawnCharacter(int team, int spawnPower);  // on the rope at once
  Character SpawnCharacter(int team, const engine::Vector3& position, int spawnPower);
  void DiceResultListener(const engine::Ref<ZoraVidUviDice>& dice, ZoraVidUviDice::Result result);

  void OnCreated() override;
  void Setup() override;
  void Unsetup(bool isQuittingGameplay) override;
  void CustomUpdate() override;

 private:
  void ShowBackground(const engine::Ref<engine::SceneObject>& original);
  void RemoveFallenDice();
  void UpdateCannon();
  void DiceFiredListener(engine::Ref<ZoraVidUviDice> dice);
  void Reinforce(int team, const engine::Vector3& from, int power);
  void Attack(int team, const engine::Vector3& from, int count);
  void SendTo(const Character& runner, const Character& target, engine::Callback<> onArrival);
  void TestForEnd();
  void End(int winner, bool isOverTheLine);

  engine::Ref<engine::SceneObject> _backgroundInstance;
  std::vector<engine::Ref<ZoraVidUviDice>> _dice;  // fired, and not read yet
  engine::Ref<ZoraVidUviLevelDefinition> _levelInstance;
  std::vector<Character> _inboundCharacters;  // on their way to another one
  bool _isAiming = false;
  COMPONENT(ZoraVidUviMainController, GameplayBehaviourBaseUpdateable)
};

// Fires the enemy's cannon whenever it is loaded, mostly at its own half.
class ZoraVidUviEnemyAi : public GameplayBehaviourBaseUpdateable {
 public:
  engine::Ref<ZoraVidUviDiceCannon> Cannon;
  float ChangeToGoRandom = 0.2f;  // the chance of a shot anywhere
  engine::Ref<ZoraVidUviMainController> MainController;

  void Launch();
  engine::Vector2 SelectCompletelyRandomAim() const;
  engine::Vector3 SelectRandomPointWithinBounds(bool mySide) const;

  void CustomUpdate() override;

 private:
  engine::Vector2 GetAimAt(const engine::Vector3& target) const;
  COMPONENT(ZoraVidUviEnemyAi, GameplayBehaviourBaseUpdateable)
};

// The channel's usual ads.
class ZoraVidUviAdsManager : public TulvoAdsManagerBase {
  COMPONENT(ZoraVidUviAdsManager, TulvoAdsManagerBase)
};
