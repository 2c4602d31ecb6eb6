#include "Games/Quarnovex/QuarnovexScreens.h"

#include <charconv>

#include "Engine/Interface/Widgets.h"
#include "Engine/Platform/Log.h"
#include "Engine/Scene/Scene.h"
#include "Games/Quarnovex/QuarnovexEvolution.h"
#include "Publishing/Sdk/SDKManager.h"
#include "ZidFramework/Core/Overloads.h"
#include "ZidFramework/Core/StateMachine.h"

using namespace engine;

DESCRIBE(GameStart, FIELDS(gameState, levelText, getFrog, getApe, guideCanvas), OPERATIONS(HideAds),
         OVERLOADS(ShowAds, int))
DESCRIBE(BtnManager, FIELDS(nextBtn))
DESCRIBE(WaitShowBtn, FIELDS(btn02))
DESCRIBE(StartAds)
DESCRIBE(UpdateModel, FIELDS(frogModel, apeModel, getFrog, getApe),
         OPERATIONS(GetFrogModel, GetApeModel, HideAllUi, ShowInter))
DESCRIBE(HideSlider)

// ------------------------------------------------------------------------------------------------------------- start

void GameStart::OnFirstFrame() { StartRoutine(StartCRT()); }

Routine GameStart::StartCRT() {
  co_await Seconds(0.5);
  gameState->ChangeToThisState();
  StartRoutine(ShowAdsCRT());
}

Routine GameStart::ShowAdsCRT() {
  co_await RealSeconds(0);
  ShowAds();
}

bool GameStart::ReadLevelNumber(int& number) const {
  const std::string& text = levelText->Text;
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
  if (error == std::errc() && end == text.data() + text.size()) return true;
  LogError("The level label holds no number: \"", text, "\"");
  return false;
}

void GameStart::OpenPanel(int levelNumber) {
  LogInfo("当前关卡", levelNumber);
  const bool opensApe = levelNumber % 5 == 0;
  const bool opensFrog = !opensApe && levelNumber % 3 == 0;
  if (opensApe) getApe->SetActive(true);
  if (opensFrog) getFrog->SetActive(true);
  guideCanvas->SetActive(!opensApe && !opensFrog);
}

void GameStart::ShowAds() {
  int number;
  if (ReadLevelNumber(number)) OpenPanel(number);
}

void GameStart::ShowAds(int number) {
  SDKManager::Instance->ShowInters();
  int current;
  if (ReadLevelNumber(current)) OpenPanel(current + number);
}

void GameStart::HideAds() {
  int number;
  if (!ReadLevelNumber(number)) return;
  ++number;
  LogInfo("隐藏广告调用1");
  if (number % 5 == 0 || number % 3 == 0) return;
  LogInfo("隐藏广告调用2");
  SDKManager::Instance->HideBigNative();
  SDKManager::Instance->ShowBanner("0");
}

// ----------------------------------------------------------------------------------------------------------- buttons

void BtnManager::OnEnabled() {
  nextBtn->Interactable = false;
  StopRoutines("WaitCRT");
  StartRoutine(WaitCRT());
}

Routine BtnManager::WaitCRT() {
  co_await Seconds(1.5);
  nextBtn->Interactable = true;
}

void WaitShowBtn::OnEnabled() {
  btn02->SetActive(false);
  StopRoutines("WaitCRT");
  StartRoutine(WaitCRT());
}

Routine WaitShowBtn::WaitCRT() {
  co_await RealSeconds(3);
  btn02->SetActive(true);
}

// ------------------------------------------------------------------------------------------------------------ boosts

void UpdateModel::OnCreated() {
  if (!instance) instance = this;
}

void UpdateModel::ShowReward(void (UpdateModel::*handler)(const std::string&)) {
  ChannelSdk::Instance->OnRewardVideoResult = {this, handler};
  SDKManager::Instance->ShowReward();
  SDKManager::Instance->HideBigNative();
  SDKManager::Instance->ShowBanner("0");
}

void UpdateModel::GetFrogModel() { ShowReward(&UpdateModel::OnFrogResult); }
void UpdateModel::GetApeModel() { ShowReward(&UpdateModel::OnApeResult); }

void UpdateModel::OnFrogResult(const std::string& code) {
  if (code != "1") return;
  QuarnovexPlayerEvolutionController::instance->ChangeEvolutionStepForEvent(10);
  frogModel->SetActive(false);
  getFrog->SetActive(false);
  ShowInter();
}

void UpdateModel::OnApeResult(const std::string& code) {
  if (code != "1") return;
  QuarnovexPlayerEvolutionController::instance->ChangeEvolutionStepForEvent(10);
  QuarnovexPlayerEvolutionController::instance->ChangeEvolutionStepForEvent(10);
  apeModel->SetActive(false);
  getApe->SetActive(false);
  ShowInter();
}

void UpdateModel::HideAllUi() {
  for (const auto& object : {frogModel, getFrog, apeModel, getApe}) object->SetActive(false);
  SDKManager::Instance->HideBigNative();
  SDKManager::Instance->ShowBanner("0");
}

void UpdateModel::ShowInter() { SDKManager::Instance->ShowInters(); }

void HideSlider::OnEnabled() {
  if (GetActiveScene()->Name != "GameplayScene_Quarnovex_RichText") return;
  if (const Ref<SceneObject> slider = FindObject("Progress Canvas (initially inactive) (1)")) slider->SetActive(false);
}
