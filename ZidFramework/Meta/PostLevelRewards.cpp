/*
 * Rewards won levels in two ways and deals out phrases. In the first way, the controller turns the
 * level index into a reward index and a share of the way there, its Stop raises that share after a
 * win, the view's Stop animates it, and the controller's Unsetup moves on to the next reward. The
 * view therefore needs the controller's Stop to run before its own. In the second, the manager
 * answers the post-over state by dealing unowned skins to cards, waits for a click, and then moves
 * the game on itself. The phrases depend on neither.
 */
#include "ZidFramework/Meta/PostLevelRewards.h"

#include "Engine/Interface/Canvas.h"
#include "Engine/Interface/Widgets.h"
#include "Engine/Platform/Log.h"
#include "Engine/Rendering/Material.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/Levels.h"
#include "ZidFramework/Core/OverTime.h"
#include "ZidFramework/Core/Utilities.h"
#include "ZidFramework/Meta/MetaHelpers.h"
#include "ZidFramework/Meta/SkinShop.h"
#include "ZidFramework/Meta/Skins.h"
#include "ZidFramework/Meta/Translated.h"

using namespace engine;

// --------------------------------------------------------------------------------------- a reward every so many levels

DESCRIBE(PostGameplayRewardController,
         FIELDS(LevelsPerReward, RewardList, OverrideHasRewardToFalse, OnContinue, OnStopNoMoreRewards),
         OPERATIONS(Continue))

void PostGameplayRewardController::OnFirstFrame() {
  // At least 1, because this method and Stop both divide by it.
  LevelsPerReward = std::max(LevelsPerReward, 1);
  const int level = std::max(LevelManager::Instance->GetCurrentLevelIndex(), 0);
  // With 5 levels per reward, level index 7 gives reward 1 and 2 / 5 = 0.4 of the way to it.
  CurrentRewardIndex = level / LevelsPerReward;
  CurrentRewardPercentage = static_cast<float>(level % LevelsPerReward) / static_cast<float>(LevelsPerReward);
}

// CurrentRewardIndex is the reward still ahead, so the last one won lies just before it: index 1
// gives entry 0, index 0 gives null. The min keeps it on the final entry once the index has gone
// past the end. The pointer leads into RewardList and holds only while that list is unchanged.
const PostGameplayReward* PostGameplayRewardController::GetLastWonReward() const {
  const int last = std::min(CurrentRewardIndex, CountRewards()) - 1;
  return last < 0 ? nullptr : &RewardList[last];
}

const PostGameplayReward& PostGameplayRewardController::GetCurrentlyAchievingReward() const {
  // Static, so that the reference handed out for an empty list outlives the call.
  static const PostGameplayReward kNothing;
  const int index = std::clamp(CurrentRewardIndex, 0, std::max(CountRewards() - 1, 0));
  return HasEntry(RewardList, index, *this) ? RewardList[index] : kNothing;
}

void PostGameplayRewardController::Stop() {
  if (!GameplayManager::Instance->IsGameWon()) return;
  const int level = LevelManager::Instance->GetCurrentLevelIndex();
  // With 3 rewards of 5 levels each, level index 14 is the last that counts and 15 raises the
  // event. The percentage is then left as it was.
  if (OverrideHasRewardToFalse || level >= LevelsPerReward * CountRewards()) return OnStopNoMoreRewards.Invoke();
  // The + 1 counts the level just won: index 9 gives (4 + 1) / 5 = 1, a full bar.
  CurrentRewardPercentage = static_cast<float>(level % LevelsPerReward + 1) / static_cast<float>(LevelsPerReward);
}

// The step to the next reward waits until here, so that between Stop and Unsetup the view can
// still ask for the reward that has just been filled.
void PostGameplayRewardController::Unsetup(bool isQuittingGameplay) {
  if (CurrentRewardPercentage < 1) return;
  ++CurrentRewardIndex;
  CurrentRewardPercentage = 0;
}

DESCRIBE(PostGameplayReward, FIELDS(Material, OutlineSprite, RewardSprite))

DESCRIBE(PostGameplayRewardView,
         FIELDS(Controller, Canvas, FilledImage, OutlineImage, RewardImage, ContinueButtonCanvasGroup, FillUpdateTime,
                SliderUpdateCurve, ContinueText, ClaimTextContent, CollectTextContent, DefaultOutlineSprite,
                DefaultRewardSprite),
         OPERATIONS(Close))

void PostGameplayRewardView::OnCreated() { Canvas->SetEnabled(false); }

void PostGameplayRewardView::Stop() {
  if (!GameplayManager::Instance->IsGameWon() || !Controller->HasReward()) return;
  ContinueText->Text = Translated(Controller->CurrentRewardPercentage >= 1 ? CollectTextContent : ClaimTextContent);
  ContinueButtonCanvasGroup->Alpha = 0;
  // An earlier full bar may have left its reward's sprites here and the outline switched off.
  RewardImage->Sprite = DefaultRewardSprite;
  OutlineImage->SetEnabled(true);
  OutlineImage->Sprite = DefaultOutlineSprite;
  Canvas->SetEnabled(true);
  StartRoutine(FillCRT());
}

Routine PostGameplayRewardView::FillCRT() {
  const float end = Controller->CurrentRewardPercentage;
  // One level's worth back: with 5 levels per reward, a bar that ends at 0.6 starts at 0.4.
  const float start = end - 1 / static_cast<float>(Controller->LevelsPerReward);
  co_await OverTime(FillUpdateTime,
                    [&](float t) { FilledImage->FillAmount = Lerp(start, end, SliderUpdateCurve.Evaluate(t)); });
  // The curve need not end at 1, so the exact value is set afterwards.
  FilledImage->FillAmount = end;
  if (end >= 1) {
    const PostGameplayReward& reward = Controller->GetCurrentlyAchievingReward();
    RewardImage->Sprite = reward.RewardSprite;
    OutlineImage->Sprite = reward.OutlineSprite;
    OutlineImage->SetEnabled(static_cast<bool>(reward.OutlineSprite));
  }
  ContinueButtonCanvasGroup->Alpha = 1;
}

void PostGameplayRewardView::Close() {
  Canvas->SetEnabled(false);
  Controller->Continue();
}

// -------------------------------------------------------------------------------------- a skin behind one of the cards

DESCRIBE(RewardButtonView, FIELDS(Button, HiddenImage, RevealedImage), OPERATIONS(Click))

void RewardButtonView::SetRevealed(bool value) {
  HiddenImage->SetEnabled(!value);
  RevealedImage->SetEnabled(value);
}
void RewardButtonView::SetInteractable(bool value) { Button->Interactable = value; }
void RewardButtonView::SetAwardSprite(const Ref<Sprite>& sprite) { RevealedImage->Sprite = sprite; }

// Once SetChoosing(false) has run, the cards stay mute here, so one deal can't give away a second
// skin.
void RewardButtonView::Click() {
  if (Button->Interactable) OnClicked.Invoke(MyIndex);
}

DESCRIBE(PostGameplayRewardManager,
         FIELDS(FirstLevelIndexToWin, EachXLevelsWon, ApplyRewardedSkin, RewardChoiceCanvas, ContinueButton, SkipButton,
                RewardButtonsList, ObjectsToDeactivateWhileShownList))

void PostGameplayRewardManager::OnFirstFrame() {
  SetShown(false);
  for (std::size_t i = 0; i < RewardButtonsList.size(); ++i) {
    RewardButtonsList[i]->Setup(static_cast<int>(i));
    RewardButtonsList[i]->OnClicked.AddListener({this, &Self::OnCardClicked});
  }
  GameplayManager& game = *GameplayManager::Instance;
  game.OnGameStateChanged.AddListener({this, &PostGameplayRewardManager::OnGameStateChanged});
  // This class leaves post-over by calling ProgressToNextState itself, in GoOn or at once when no
  // cards are due.
  game.ShouldAutoGoToNextState = false;
  SkipButton->OnClick.AddListener({this, &PostGameplayRewardManager::GoOn});
  ContinueButton->OnClick.AddListener({this, &PostGameplayRewardManager::GoOn});
}

void PostGameplayRewardManager::OnGameStateChanged(Ref<State> lastState, Ref<State> newState) {
  if (!IsState<GameStatePostOver>(newState)) return;
  if (!ShouldShow(lastState)) return GameplayManager::Instance->ProgressToNextState();
  Deal();
  // Cards are turned face down before the canvas appears, or the one picked last time would show
  // its new skin.
  for (const Ref<RewardButtonView>& card : RewardButtonsList) card->SetRevealed(false);
  SetChoosing(true);
  SetShown(true);
}

bool PostGameplayRewardManager::ShouldShow(const Ref<State>& lastState) const {
  if (!SkinRuntimePurchaseManager::Instance->HasAvailableRewards()) {
    LogError("No awards available, skipping reward screen");
    return false;
  }
  const int levels = LevelManager::Instance->GetCurrentLevelIndex() - FirstLevelIndexToWin;
  // With a first index of 3 and every 2 levels, the screen comes at 3, 5, 7. The test for >= 0 is
  // needed because -2 % 2 is 0 as well, and the max avoids a division by zero.
  return IsState<GameStateLevelWon>(lastState) && levels >= 0 && levels % std::max(EachXLevelsWon, 1) == 0;
}

void PostGameplayRewardManager::SetShown(bool isShown) {
  RewardChoiceCanvas->SetEnabled(isShown);
  for (const Ref<SceneObject>& object : ObjectsToDeactivateWhileShownList) object->SetActive(!isShown);
}

void PostGameplayRewardManager::SetChoosing(bool isChoosing) {
  for (const Ref<RewardButtonView>& card : RewardButtonsList) card->SetInteractable(isChoosing);
  SkipButton->GetObject().SetActive(isChoosing);
  ContinueButton->GetObject().SetActive(!isChoosing);
}

// Fills AwardIDList in step with RewardButtonsList, so a card's index also finds its skin. There
// must be at least one unowned skin to draw from; ShouldShow asks HasAvailableRewards before this
// is reached.
void PostGameplayRewardManager::Deal() {
  std::vector<const SkinData*> skins;
  for (const SkinData& skin : SkinRuntimePurchaseManager::Instance->SkinPurchaseDataManager->SkinDataList)
    if (!skin.IsOwned()) skins.push_back(&skin);
  AwardIDList.clear();
  ShuffleBag bag;  // so that a skin lies there twice only if there are more cards than skins
  for (const Ref<RewardButtonView>& card : RewardButtonsList) {
    const SkinData& skin = *skins[bag.Draw(static_cast<int>(skins.size()))];
    AwardIDList.push_back(skin.ID);
    card->SetAwardSprite(skin.PreviewSprite);
  }
}

// The skin is granted at the click, not at Continue. LastAwardIndex is the card's position, not
// the skin's.
void PostGameplayRewardManager::OnCardClicked(int index) {
  SetChoosing(false);
  RewardButtonsList[index]->SetRevealed(true);
  LastAwardIndex = index;
  SkinRuntimePurchaseManager::Instance->ExternalPurchaseOverrideID(AwardIDList[index]);
  if (ApplyRewardedSkin) SkinRuntimeManager::Instance->SetSkinID(AwardIDList[index]);
}

// Serves both buttons: after Skip nothing has been granted, after Continue OnCardClicked has
// already done it.
void PostGameplayRewardManager::GoOn() {
  SetShown(false);
  GameplayManager::Instance->ProgressToNextState();
}

// ------------------------------------------------------------------------------------------------------------- phrases

DESCRIBE(RewardTextData, FIELDS(NonRepeating, PhraseList))

std::string RewardTextData::GetPhrase() {
  if (PhraseList.empty()) {
    LogError("RewardTextData has no phrases");
    return {};
  }
  // The bag is kept between calls, which is how it knows which phrases were already used.
  return NonRepeating ? PhraseList[_bag.Draw(static_cast<int>(PhraseList.size()))]
                      : ListUtilityZid::GetAtRandomIndex(PhraseList);
}

DESCRIBE(RewardTextDataManager, FIELDS(DataList))

std::string RewardTextDataManager::GetRandomPhraseForIndex(int index) {
  // Without any data, a blank entry logs the error and gives the empty string.
  if (DataList.empty()) return RewardTextData().GetPhrase();
  return DataList[index >= 0 && index < std::ssize(DataList) ? index : 0].GetPhrase();
}
