#pragma once

#include <string>
#include <vector>

#include "Engine/Interface/Canvas.h"
#include "Engine/Interface/Graphic.h"
#include "Engine/Interface/Label.h"
#include "Engine/Rendering/Texture.h"
#include "Engine/Scene/Scene.h"

// A monster as the win screen shows it.
struct MonsterData {
  engine::Ref<engine::Sprite> MonsterImage, MonsterBackground;
  std::string MonsterName;  // may be a key of words
  RECORD(MonsterData)
};

// The panel on the win screen where the next monster's picture fills, level by level. All of it follows from the
// level's index.
class ZovidorIvired_MonsterUnlockController : public engine::Component {
 public:
  std::vector<MonsterData> Monsters;
  std::vector<int> MonsterUnlockLvl;  // for each, the level whose win unlocks it: from 1, ascending
  engine::Ref<engine::Image> MonsterBackground, MonsterPicture;
  engine::Ref<engine::Label> UnlockPercent, MonsterName;
  engine::Ref<engine::CanvasGroup> UnlockProgressCanvasGroup, UnlockedMonsterCanvasGroup;

  void OnGameWon();
  engine::Routine ProgressBarFillCRT(float from, float to);  // percent
  engine::Routine ProgressTextChangeCRT(int from, int to);

  void OnCreated() override { ChooseMonster(); }

 private:
  bool ChooseMonster();  // false, and the panel is hidden, when all are unlocked
  float GetProgress(int levelsWon) const;
  void ShowUnlocked(bool isUnlocked);

  int _currentMonsterUnlockIndex = 0;
  COMPONENT(ZovidorIvired_MonsterUnlockController, engine::Component)
};
