#pragma once

#include <string>
#include <vector>

#include "Engine/Content/Asset.h"
#include "Engine/Math/Curve.h"
#include "ZidFramework/Core/GameStates.h"
#include "ZidFramework/Core/GameplayBehaviours.h"
#include "ZidFramework/Core/Utilities.h"

namespace engine {
class Button;
class Canvas;
class CanvasGroup;
class Image;
class Label;
class Material;
class Sprite;
}  // namespace engine

// --------------------------------------------------------------------------------------- a reward every so many levels

struct PostGameplayReward {
  engine::Ref<engine::Material> Material;  // for the game to use
  engine::Ref<engine::Sprite> OutlineSprite;
  engine::Ref<engine::Sprite> RewardSprite;
  RECORD(PostGameplayReward)
};

// Counts the way to the next reward. Stands before its view among the gameplay behaviours.
class PostGameplayRewardController : public GameplayBehaviourBase {
 public:
  int LevelsPerReward = 5;
  std::vector<PostGameplayReward> RewardList;
  bool OverrideHasRewardToFalse = true;  // there are none
  int CurrentRewardIndex = 0;            // the one that is worked towards
  float CurrentRewardPercentage = 0;     // 0 to 1
  engine::SceneEvent OnContinue;
  engine::SceneEvent OnStopNoMoreRewards;  // won, and nothing to show for it

  bool HasReward() const { return !OverrideHasRewardToFalse && CurrentRewardIndex < CountRewards(); }
  const PostGameplayReward* GetLastWonReward() const;  // may be none
  const PostGameplayReward& GetCurrentlyAchievingReward() const;
  void Continue() { OnContinue.Invoke(); }

  void Setup() override {}
  void Stop() override;
  void Unsetup(bool isQuittingGameplay) override;
  void OnFirstFrame() override;

 private:
  int CountRewards() const { return static_cast<int>(RewardList.size()); }
  COMPONENT(PostGameplayRewardController, GameplayBehaviourBase)
};

// Fills up after each level that was won, and shows the reward when it is full.
class PostGameplayRewardView : public GameplayBehaviourBase {
 public:
  engine::Ref<PostGameplayRewardController> Controller;
  engine::Ref<engine::Canvas> Canvas;
  engine::Ref<engine::Image> FilledImage;
  engine::Ref<engine::Image> OutlineImage;
  engine::Ref<engine::Image> RewardImage;
  engine::Ref<engine::CanvasGroup> ContinueButtonCanvasGroup;
  float FillUpdateTime = 2;  // seconds of game time
  engine::Curve SliderUpdateCurve = engine::Curve::EaseInOut();
  engine::Ref<engine::Label> ContinueText;
  std::string ClaimTextContent = "Claim";
  std::string CollectTextContent = "Collect";        // when it is full
  engine::Ref<engine::Sprite> DefaultOutlineSprite;  // while nobody knows yet what it will be
  engine::Ref<engine::Sprite> DefaultRewardSprite;

  void Close();

  void Setup() override {}
  void Stop() override;
  void Unsetup(bool isQuittingGameplay) override {}
  void OnCreated() override;

 private:
  engine::Routine FillCRT();
  COMPONENT(PostGameplayRewardView, GameplayBehaviourBase)
};

// -------------------------------------------------------------------------------------- a skin behind one of the cards

class RewardButtonView : public engine::Component {
 public:
  engine::Ref<engine::Button> Button;
  engine::Ref<engine::Image> HiddenImage;
  engine::Ref<engine::Image> RevealedImage;
  SafeEvent<int> OnClicked;  // with MyIndex
  int MyIndex = 0;

  void Setup(int index) { MyIndex = index; }
  void SetRevealed(bool value);
  void SetInteractable(bool value);
  void SetAwardSprite(const engine::Ref<engine::Sprite>& sprite);
  void Click();
  COMPONENT(RewardButtonView, engine::Component)
};

// Every so many levels that were won, the player turns over one card and gets the skin on it. The game goes on from
// post-over through here.
class PostGameplayRewardManager : public engine::Component {
 public:
  int FirstLevelIndexToWin = 0;
  int EachXLevelsWon = 2;
  bool ApplyRewardedSkin = false;  // puts it on at once
  engine::Ref<engine::Canvas> RewardChoiceCanvas;
  engine::Ref<engine::Button> ContinueButton;
  engine::Ref<engine::Button> SkipButton;
  std::vector<engine::Ref<RewardButtonView>> RewardButtonsList;
  std::vector<engine::Ref<engine::SceneObject>> ObjectsToDeactivateWhileShownList;
  int LastAwardIndex = -1;
  std::vector<std::string> AwardIDList;  // the skins behind the cards

  void OnFirstFrame() override;

 private:
  void OnGameStateChanged(engine::Ref<State> lastState, engine::Ref<State> newState);
  bool ShouldShow(const engine::Ref<State>& lastState) const;
  void SetShown(bool isShown);
  void Deal();
  void SetChoosing(bool isChoosing);
  void OnCardClicked(int index);
  void GoOn();
  COMPONENT(PostGameplayRewardManager, engine::Component)
};

// ------------------------------------------------------------------------------------------------------------- phrases

struct RewardTextData {
  bool NonRepeating = true;  // none comes back before all were used
  std::vector<std::string> PhraseList;

  std::string GetPhrase();
  RECORD(RewardTextData)

 private:
  ShuffleBag _bag;
};

class RewardTextDataManager : public engine::DataAsset {
 public:
  std::vector<RewardTextData> DataList;

  std::string GetRandomPhraseForIndex(int index);  // an index that isn't there is taken for 0
  ASSET(RewardTextDataManager, engine::DataAsset)
};
