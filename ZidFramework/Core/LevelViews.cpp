/*
 * Keeps what the player sees of the level count in step with LevelManager: the number with its row
 * of nodes, and objects that depend on a threshold. Both views subscribe on their first frame to
 * OnCurrentLevelIndexChanged and then call their own listener once, because an index set earlier
 * isn't reported again. A win comes separately, through GameplayManager, and fills the node of the
 * level just passed.
 */
#include "ZidFramework/Core/LevelViews.h"

#include "Engine/Interface/Graphic.h"
#include "Engine/Interface/Label.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/Levels.h"

using namespace engine;

DESCRIBE(LevelAreaNode,
         FIELDS(BGImage, FillImage, BGSelectedColor, BGDeselectedColor, FillActiveColor, FillInactiveColor),
         OPERATIONS(SetBGSelected, SetFillActive))

void LevelAreaNode::SetBGSelected(bool value) { BGImage->Color = value ? BGSelectedColor : BGDeselectedColor; }
void LevelAreaNode::SetFillActive(bool value) { FillImage->Color = value ? FillActiveColor : FillInactiveColor; }

DESCRIBE(LevelView, FIELDS(LevelText, LevelText_RichText, LevelPrefixText, LevelPrefixText_RichText, LevelAreaNodeList))

void LevelView::OnFirstFrame() {
  LevelManager& levels = *LevelManager::Instance;
  levels.OnCurrentLevelIndexChanged.AddListener({this, &Self::OnLevelNumberChangedListener});
  OnLevelNumberChangedListener(levels.GetCurrentLevelIndex());
  GameplayManager::Instance->OnGameWon.AddListener({this, &Self::OnGameWon});
}

void LevelView::OnLevelNumberChangedListener(int level) {
  const LevelManager& levels = *LevelManager::Instance;
  // Bonus levels are counted among themselves: with a BonusLevelMod of 5, index 9 is shown as (9 +
  // 1) / 5 = 2, but index 10 as 11.
  const int number = levels.IsBonusLevel() ? (level + 1) / std::max(levels.BonusLevelMod, 1) : level + 1;
  const Ref<Label> prefix = LevelPrefixText ? LevelPrefixText : LevelPrefixText_RichText;
  const Ref<Label> text = LevelText ? LevelText : LevelText_RichText;
  if (prefix) prefix->Text = "关卡";
  if (text) text->SetNumber(number);
  SetLevelAreaNodesToLevelIndex(level, false);
}

void LevelView::OnGameWon(int passedLevelIndex) { SetLevelAreaNodesToLevelIndex(passedLevelIndex, true); }

void LevelView::SetLevelAreaNodesToLevelIndex(int level, bool isThisActive) {
  const int count = static_cast<int>(LevelAreaNodeList.size());
  if (count == 0) return;
  // The row starts over after its last node. With 4 nodes, level 6 gives 2: nodes 0 and 1 are
  // filled, node 2 is selected, and filled too only after the win.
  const int current = level % count;
  for (int i = 0; i < count; ++i) {
    LevelAreaNodeList[i]->SetFillActive(i < current || (isThisActive && i == current));
    LevelAreaNodeList[i]->SetBGSelected(i == current);
  }
}

DESCRIBE(ChangeActiveAfterLevelX, FIELDS(VisibleBeforeLevelIndex, LevelIndexThreshold, Go))

void ChangeActiveAfterLevelX::OnFirstFrame() {
  LevelManager& levels = *LevelManager::Instance;
  levels.OnCurrentLevelIndexChanged.AddListener({this, &Self::OnCurrentLevelIndexChanged});
  OnCurrentLevelIndexChanged(levels.GetCurrentLevelIndex());  // it may not have been loaded when this was enabled
}

void ChangeActiveAfterLevelX::OnEnabled() {
  // Ends a wait left from an earlier enabling, which could hide Go before the new five seconds are
  // up.
  StopRoutines("ShowForAWhileCRT");
  if (LevelManager::Instance->GetCurrentLevelIndex() < LevelIndexThreshold) StartRoutine(ShowForAWhileCRT());
}

Routine ChangeActiveAfterLevelX::ShowForAWhileCRT() {
  OnCurrentLevelIndexChanged(LevelManager::Instance->GetCurrentLevelIndex());
  co_await Seconds(5);
  if (VisibleBeforeLevelIndex) Go->SetActive(false);  // what shows from a later level on may have come by now
}

void ChangeActiveAfterLevelX::OnCurrentLevelIndexChanged(int levelIndex) {
  // With a threshold of 2 and VisibleBeforeLevelIndex on, index 1 shows Go and index 2 hides it;
  // with it off, the reverse.
  Go->SetActive((levelIndex < LevelIndexThreshold) == VisibleBeforeLevelIndex);
}
