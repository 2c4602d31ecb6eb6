#pragma once

#include "ZidFramework/Core/GameplayBehaviours.h"
#include "ZidFramework/Core/Levels.h"
#include "ZidFramework/Core/SceneEvents.h"
#include "ZidFramework/Core/Singleton.h"

class RurirUzizStageController;
class RurirUzizTestingPhaseController;
class RurirUzizUIManager;

enum class RurirUzizProductType { Indestructable, Noncombustible, Cleaning };

// An invention, and what a bid on it costs and may bring.
class RurirUzizProductSO : public engine::DataAsset {
 public:
  std::string Name;  // or a key of words
  RurirUzizProductType Type = RurirUzizProductType::Indestructable;
  engine::Ref<engine::SceneObject> ProductTemplate;
  float AveragePrice = 0;
  float MaxEarnings = 0;
  float ChanceOfSuccess = 0;                            // 0 to 1; also how well it does in its test
  engine::Ref<engine::SceneObject> AdditionalTemplate;  // what is tested in its place, or what the hammer leaves of it
  bool UseDifferentItemForTesting = false;
  engine::Vector3 PlatformLocalPosition;
  engine::Vector3 TestingLocalPosition;
  engine::Vector3 TestingRotation;  // degrees
  ASSET(RurirUzizProductSO, engine::DataAsset)
};

// How greedy an inventor is.
class RurirUzizInventorSO : public engine::DataAsset {
 public:
  float PriceChange = 0;  // 0.2 asks a fifth more
  ASSET(RurirUzizInventorSO, engine::DataAsset)
};

struct RurirUzizLevelData : LevelDataBaseSerializable {
  float LossRate = 0;  // no rule reads it
  float GoalAmount = 0;
  float StartAmount = 0;
  std::vector<engine::Ref<RurirUzizProductSO>> AvailableProducts;    // pitched in this order
  std::vector<engine::Ref<RurirUzizInventorSO>> AvailableInvestors;  // one is drawn for each
  RECORD(RurirUzizLevelData, LevelDataBaseSerializable)
};

class RurirUzizLevelSO : public LevelDataBaseSO {
 public:
  RurirUzizLevelData Data;
  LevelDataBaseSerializable* GetSerializableLevelData() override { return &Data; }
  ASSET(RurirUzizLevelSO, LevelDataBaseSO)
};

// Inventors pitch their products, and the player tests each with a hammer, a flame or a sponge before bidding on it or
// declining. A level is won when the money reaches its goal, and lost when the products run out first.
class RurirUzizGameManager : public GameplayBehaviourBase {
 public:
  inline static Singleton<RurirUzizGameManager> Instance;
  engine::Ref<RurirUzizProductSO> CurrentProduct;
  engine::Ref<RurirUzizInventorSO> CurrentInventor;
  int CurrentProductIndex = 0;  // pitched so far

  float GetCurrentMoney() const { return _currentMoney; }
  void SetCurrentMoney(float value);
  float GetPrice() const;
  int GetNumberOfProducts() const { return static_cast<int>(_availableProducts.size()); }

  void StartTestingPhase();
  void EndTestingPhase(bool continueLevel);
  void AnswerBid(bool isBid = false);
  void GameWon();
  void GameLost();

  void OnCreated() override;
  void Setup() override;
  void Unsetup(bool isQuittingGameplay) override;

 private:
  void KeepMoney(float value);
  bool SpawnInventor();
  void BringInInventor();
  engine::Routine DepartureCRT();

  engine::Ref<RurirUzizUIManager> _uiManager;
  engine::Ref<RurirUzizStageController> _stage;
  engine::Ref<RurirUzizTestingPhaseController> _tester;
  float _waitTimeBetweenInventors = 1.2f;  // seconds, like the next three
  float _waitTimeBeforeProfit = 0.8f;
  float _waitTimeBeforeDeparture = 1.5f;
  float _timerBeforeWinLose = 0.8f;
  SceneEventBool _onDecisionMade;  // true: a bid
  SceneEventBool _onBidSettled;    // when a profit comes, or would have come; true: it does

  std::vector<engine::Ref<RurirUzizProductSO>> _availableProducts;
  std::vector<engine::Ref<RurirUzizInventorSO>> _availableInvestors;
  float _goalEarnings = 0;
  float _currentMoney = 0;
  bool _isInTestingPhase = false;
  engine::RoutineHandle _inventorBringOutC;
  COMPONENT(RurirUzizGameManager, GameplayBehaviourBase)
};
