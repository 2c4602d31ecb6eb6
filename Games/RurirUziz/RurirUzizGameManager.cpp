/*
 * Runs a level as a chain of rounds, one for each product. SpawnInventor picks the product and the
 * inventor, the stage shows them, the player may test, and AnswerBid settles the round and starts
 * the departure, which brings in the next pair. Money passes through KeepMoney, which wins the
 * level as soon as the goal is reached, while running out of products loses it in SpawnInventor.
 */
#include "Games/RurirUziz/RurirUzizGameManager.h"

#include "Engine/Math/Random.h"
#include "Games/RurirUziz/RurirUzizStage.h"
#include "Games/RurirUziz/RurirUzizTesting.h"
#include "Games/RurirUziz/RurirUzizUIManager.h"
#include "ZidFramework/Core/Finding.h"
#include "ZidFramework/Core/ThisLevel.h"
#include "ZidFramework/Core/Utilities.h"

using namespace engine;

DESCRIBE(RurirUzizGameManager,
         FIELDS(_uiManager, _stage, _tester, _waitTimeBetweenInventors, _waitTimeBeforeProfit, _waitTimeBeforeDeparture,
                _onDecisionMade, _onBidSettled, _timerBeforeWinLose),
         OPERATIONS(StartTestingPhase, EndTestingPhase, AnswerBid, GameWon, GameLost))

void RurirUzizGameManager::OnCreated() { BecomeInstance(Instance, this); }

// The order matters: the goal must be set before KeepMoney compares the money with it, and the
// products must be filtered before BringInInventor takes the first.
void RurirUzizGameManager::Setup() {
  const auto& level = ThisLevel::GetData<RurirUzizLevelData>();
  _uiManager->InitInstructionText();
  CurrentProductIndex = 0;
  _availableProducts = level.AvailableProducts;
  const auto isLacking = [](const Ref<RurirUzizProductSO>& product) {
    return !product || !product->ProductTemplate ||
           (product->UseDifferentItemForTesting && !product->AdditionalTemplate);
  };
  // The stage copies ProductTemplate without a check, so entries that lack a needed template are
  // dropped here, and the level goes on with the rest.
  if (std::erase_if(_availableProducts, isLacking) > 0)
    LogError("Level ", ThisLevel::GetIndex() + 1, " lists a product that has no template");
  _availableInvestors = level.AvailableInvestors;
  if (_availableInvestors.empty()) LogWarning("The level has no inventors: products go for their average price");
  _goalEarnings = level.GoalAmount;
  _uiManager->SetGoalMoney(_goalEarnings);
  KeepMoney(level.StartAmount);  // neither a gain nor a loss
  BringInInventor();
}

void RurirUzizGameManager::Unsetup(bool) {
  EndTestingPhase(false);
  _tester->ClearTable();
  _stage->Clear();
  _uiManager->Clear();
  _availableProducts.clear();
  _availableInvestors.clear();
  CurrentProductIndex = 0;
}

void RurirUzizGameManager::SetCurrentMoney(float value) {
  // The change is worked out while _currentMoney still holds the old sum: going from 500 to 380
  // reports -120.
  _uiManager->MoneyChanged(value - _currentMoney);
  KeepMoney(value);
}

void RurirUzizGameManager::KeepMoney(float value) {
  _currentMoney = value;
  _uiManager->SetMoney(value, _goalEarnings);
  if (_goalEarnings <= value) GameWon();
}

float RurirUzizGameManager::GetPrice() const {
  // An average price of 100 and a PriceChange of 0.2 give 120; without an inventor it stays 100.
  return CurrentProduct->AveragePrice * (1 + (CurrentInventor ? CurrentInventor->PriceChange : 0));
}

void RurirUzizGameManager::GameWon() {
  ThisLevel::WinAfter(_timerBeforeWinLose);
  CurrentProductIndex = 0;
}

void RurirUzizGameManager::GameLost() { ThisLevel::LoseAfter(_timerBeforeWinLose); }

bool RurirUzizGameManager::SpawnInventor() {
  // The goal is checked before the products, so a level whose last product brings in enough is won
  // and not lost.
  if (_goalEarnings <= _currentMoney) {
    GameWon();
    return false;
  }
  if (CurrentProductIndex >= GetNumberOfProducts()) {
    GameLost();
    return false;
  }
  // The index moves on as the product is taken, so it equals the number of products pitched so
  // far.
  CurrentProduct = _availableProducts[CurrentProductIndex++];
  CurrentInventor = nullptr;
  if (!_availableInvestors.empty()) CurrentInventor = ListUtilityZid::GetAtRandomIndex(_availableInvestors);
  _uiManager->InventorChanged();
  return true;
}

void RurirUzizGameManager::BringInInventor() {
  if (SpawnInventor()) _stage->BringInInventor(_waitTimeBetweenInventors / 2);
}

// A button that slides away can still be hit: each of the three counts only in its own phase.
void RurirUzizGameManager::StartTestingPhase() {
  if (!_uiManager->IsTestButtonShown()) return;
  _uiManager->ChangeTestUIState(true);
  _tester->StartTestingPhase();
  _isInTestingPhase = true;
}

void RurirUzizGameManager::EndTestingPhase(bool continueLevel) {
  // Clearing the flag here makes a second call do nothing, which lets Unsetup call this whether or
  // not a test is running.
  if (!std::exchange(_isInTestingPhase, false)) return;
  _tester->EndTestingPhase();
  if (continueLevel) {
    _uiManager->ChangeTestUIState(false);
  } else {
    _uiManager->TurnOnButton(1);
  }
}

void RurirUzizGameManager::AnswerBid(bool isBid) {
  if (!_uiManager->IsBidShown()) return;
  _uiManager->SetBidShown(false);
  if (isBid) {
    // The price is paid at once and a profit is added later: with 500, a price of 120 and earnings
    // of 300, the money falls to 380 and then rises to 680.
    SetCurrentMoney(_currentMoney - GetPrice());
    const float profit = CurrentProduct->MaxEarnings;
    const bool pays = Random::Value() <= CurrentProduct->ChanceOfSuccess;
    // Profit and outcome are captured because CurrentProduct may have changed by then. This wait
    // must stay shorter than the departure, or the last product's profit would come after
    // SpawnInventor has called the level lost.
    ThisLevel::After(_waitTimeBeforeProfit, {this, [this, profit, pays] {
                                               if (pays) SetCurrentMoney(_currentMoney + profit);
                                               _onBidSettled.Invoke(pays);
                                             }});
  }
  _onDecisionMade.Invoke(isBid);
  ThisLevel::Rerun(_inventorBringOutC, this, DepartureCRT());
}

Routine RurirUzizGameManager::DepartureCRT() {
  co_await Seconds(_waitTimeBeforeDeparture);
  // The next pair is brought in only once the curtains have closed, so the swap is hidden. Each
  // way takes half of _waitTimeBetweenInventors: 0.6 of the default 1.2 seconds.
  co_await _stage->MoveCurtains(_waitTimeBetweenInventors / 2, true);
  BringInInventor();
}

DESCRIBE(RurirUzizProductSO,
         FIELDS(Name, Type, ProductTemplate, AveragePrice, MaxEarnings, ChanceOfSuccess, AdditionalTemplate,
                UseDifferentItemForTesting, PlatformLocalPosition, TestingLocalPosition, TestingRotation))
DESCRIBE(RurirUzizInventorSO, FIELDS(PriceChange))
DESCRIBE(RurirUzizLevelData, FIELDS(LossRate, GoalAmount, StartAmount, AvailableProducts, AvailableInvestors))
DESCRIBE(RurirUzizLevelSO, FIELDS(Data))
