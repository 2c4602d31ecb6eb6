#pragma once

#include "ZidFramework/Core/GameplayBehaviours.h"
#include "ZidFramework/Core/Levels.h"

struct LevelDataSerializable_ZaduzOdeRevav : LevelDataBaseSerializable {
  int InitialBallCount = 5;  // 0 or less: as many as the ball controller says
  engine::Ref<engine::SceneObject> Template;
  RECORD(LevelDataSerializable_ZaduzOdeRevav, LevelDataBaseSerializable)
};

class LevelDataSO_ZaduzOdeRevav : public LevelDataBaseSO {
 public:
  LevelDataSerializable_ZaduzOdeRevav LevelData;

  LevelDataBaseSerializable* GetSerializableLevelData() override { return &LevelData; }
  ASSET(LevelDataSO_ZaduzOdeRevav, LevelDataBaseSO)
};

// Each tap drops a ball on panes of glass, which take one hit or several. The level is won when all are broken, and
// lost when the last ball rests before that.
class ZaduzOdeRevavMainController : public GameplayBehaviourBase {
 public:
  engine::Ref<engine::SceneObject> LevelInstance;

  void Setup() override;
  void Unsetup(bool isQuittingGameplay) override {}
  COMPONENT(ZaduzOdeRevavMainController, GameplayBehaviourBase)
};

// Marks the game's own screen.
class ZaduzOdeRevavMainView : public engine::Component {
  COMPONENT(ZaduzOdeRevavMainView, engine::Component)
};
