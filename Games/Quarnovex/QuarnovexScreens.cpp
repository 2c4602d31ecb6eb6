/*
 * Opens the offer or the guide that a level's number calls for, holds back buttons on other
 * screens, and pays out the rewards for watched videos. The number is not passed in but parsed
 * from the text of a label, so what GameStart does depends on that label being filled in first.
 * Rewards go through the single UpdateModel to the runner's evolution controller, whose instance
 * has to exist by the time a video pays out.
 */
#include "Games/Quarnovex/QuarnovexScreens.h"

#include "Engine/Interface/Widgets.h"
#include "Engine/Platform/Log.h"
#include "Engine/Scene/Scene.h"
#include "Games/Quarnovex/QuarnovexEvolution.h"
#include "Publishing/Sdk/ChannelAds.h"
#include "Publishing/Sdk/SDKManager.h"
#include "ZidFramework/Core/Overloads.h"
#include "ZidFramework/Core/StateMachine.h"
#include "ZidFramework/Play/TextGrid.h"

using namespace engine;

DESCRIBE(GameStart, FIELDS(gameState, levelText, getFrog, getApe, guideCanvas), OPERATIONS(HideAds),
         OVERLOADS(ShowAds, int))
DESCRIBE(BtnManager, FIELDS(nextBtn))
DESCRIBE(WaitShowBtn, FIELDS(btn02))
DESCRIBE(StartAds)
DESCRIBE(UpdateModel, FIELDS(frogModel, apeModel, getFrog, getApe),
         OPERATIONS(GetFrogModel, GetApeModel, HideAllUi, ShowInter))
DESCRIBE(HideSlider)

// --------------------------------------------------------------------------------------------------------------- start

void GameStart::OnFirstFrame() { StartRoutine(StartCRT()); }

Routine GameStart::StartCRT() {
  co_await Seconds(0.5);
  // The state is entered before the routine that reads the label and opens a panel is started.
  gameState->ChangeToThisState();
  StartRoutine(ShowAdsCRT());
}

Routine GameStart::ShowAdsCRT() {
  co_await RealSeconds(0);
  ShowAds();
}

std::optional<int> GameStart::ReadLevelNumber() const {
  // Without a number the result is empty, and the callers then leave panels and banner as they
  // are.
  const std::optional<int> number = ParseInt(levelText->Text);
  if (!number) LogError("The level label holds no number: \"", levelText->Text, "\"");
  return number;
}

void GameStart::OpenPanel(int levelNumber) {
  LogInfo("当前关卡", levelNumber);
  // Five goes before three: level 15 opens only the ape panel, 9 the frog panel, and 7 the guide.
  // The panels are only switched on here; UpdateModel has the methods that switch its panels off.
  const bool opensApe = levelNumber % 5 == 0;
  const bool opensFrog = !opensApe && levelNumber % 3 == 0;
  if (opensApe) getApe->SetActive(true);
  if (opensFrog) getFrog->SetActive(true);
  guideCanvas->SetActive(!opensApe && !opensFrog);
}

void GameStart::ShowAds() {
  if (const std::optional<int> current = ReadLevelNumber()) OpenPanel(*current);
}

void GameStart::ShowAds(int number) {
  // Shown even if the label turns out to hold no number.
  SDKManager::Instance->ShowInters();
  // With 4 on the label and a number of 1, the panel for level 5 opens, which is the ape's.
  if (const std::optional<int> current = ReadLevelNumber()) OpenPanel(*current + number);
}

void GameStart::HideAds() {
  const std::optional<int> current = ReadLevelNumber();
  if (!current) return;
  const int next = *current + 1;
  LogInfo("隐藏广告调用1");
  // The same test as in OpenPanel, so the two must change together. With 4 on the label the next
  // level is 5 and the banner is left alone; with 6 it is 7 and the banner is restored.
  if (next % 5 == 0 || next % 3 == 0) return;
  LogInfo("隐藏广告调用2");
  ChannelAds::RestoreBanner();
}

// ------------------------------------------------------------------------------------------------------------- buttons

void BtnManager::OnEnabled() {
  nextBtn->Interactable = false;
  // A wait left over from an earlier showing would unlock the button before this showing's 1.5
  // seconds are up.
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

// -------------------------------------------------------------------------------------------------------------- boosts

void UpdateModel::OnCreated() {
  if (!instance) instance = this;
}

void UpdateModel::GetFrogModel() {
  // The reward is paid in the callback, while the banner is restored as soon as the video has been
  // asked for. Preview and panel are looked up only when the callback runs.
  ChannelAds::WatchVideo({this, [this] { Reward(1, *frogModel, *getFrog); }});
  ChannelAds::RestoreBanner();
}

void UpdateModel::GetApeModel() {
  ChannelAds::WatchVideo({this, [this] { Reward(2, *apeModel, *getApe); }});
  ChannelAds::RestoreBanner();
}

void UpdateModel::Reward(int boosts, SceneObject& preview, SceneObject& panel) {
  // Each boost is a step of its own, so the ape's 20 points arrive as two changes of 10.
  for (int i = 0; i < boosts; ++i) QuarnovexPlayerEvolutionController::instance->ChangeEvolutionStep(10);
  preview.SetActive(false);
  panel.SetActive(false);
  ShowInter();
}

void UpdateModel::HideAllUi() {
  for (const auto& object : {frogModel, getFrog, apeModel, getApe}) object->SetActive(false);
  ChannelAds::RestoreBanner();
}

void UpdateModel::ShowInter() { SDKManager::Instance->ShowInters(); }

void HideSlider::OnEnabled() {
  // Both names must match the scene exactly; after a renaming this does nothing, and reports
  // nothing.
  if (GetActiveScene()->Name != "GameplayScene_Quarnovex_RichText") return;
  if (const Ref<SceneObject> slider = FindObject("Progress Canvas (initially inactive) (1)")) slider->SetActive(false);
}
