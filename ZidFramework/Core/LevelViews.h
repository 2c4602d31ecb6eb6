#pragma once

#include <vector>

#include "Engine/Math/Color.h"
#include "ZidFramework/Core/GameplayBehaviours.h"

namespace engine {
class Image;
class Label;
class RichLabel;
}  // namespace engine

// One place in the row that shows how far the player got in a group of levels.
class LevelAreaNode : public engine::Component {
 public:
  engine::Ref<engine::Image> BGImage;
  engine::Ref<engine::Image> FillImage;
  engine::Color BGSelectedColor{1, 1, 1, 1};
  engine::Color BGDeselectedColor{0.5f, 0.5f, 0.5f, 1};
  engine::Color FillActiveColor{0, 1, 0, 1};
  engine::Color FillInactiveColor{0.5f, 0.5f, 0.5f, 1};

  void SetBGSelected(bool value);
  void SetFillActive(bool value);
  COMPONENT(LevelAreaNode, engine::Component)
};

// Shows the level's number and the row of the levels around it. Where there is a plain label, the rich one rests.
class LevelView : public engine::Component {
 public:
  engine::Ref<engine::Label> LevelText;
  engine::Ref<engine::RichLabel> LevelText_RichText;
  engine::Ref<engine::Label> LevelPrefixText;
  engine::Ref<engine::RichLabel> LevelPrefixText_RichText;
  std::vector<engine::Ref<LevelAreaNode>> LevelAreaNodeList;

  void OnLevelNumberChangedListener(int level);
  void OnGameWon(int passedLevelIndex);
  void SetLevelAreaNodesToLevelIndex(int level, bool isThisActive);

  void OnFirstFrame() override;
  COMPONENT(LevelView, engine::Component)
};

// Shows an object before or from a certain level on. A hint for the first levels goes again after five seconds.
class ChangeActiveAfterLevelX : public engine::Component {
 public:
  bool VisibleBeforeLevelIndex = true;  // off: visible from there on
  int LevelIndexThreshold = 2;
  engine::Ref<engine::SceneObject> Go;

  void OnCurrentLevelIndexChanged(int levelIndex);

  void OnEnabled() override;
  void OnFirstFrame() override;

 private:
  engine::Routine ShowForAWhileCRT();
  COMPONENT(ChangeActiveAfterLevelX, engine::Component)
};
