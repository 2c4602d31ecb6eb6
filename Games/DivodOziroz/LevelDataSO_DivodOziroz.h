/*
 * Level data that adds a level template to the common record, held in an asset that hands it out
 * through the base type.
 */
#pragma once

#include "ZidFramework/Core/Levels.h"

struct LevelDataSerializable_DivodOziroz : LevelDataBaseSerializable {
  engine::Ref<engine::SceneObject> LevelTemplate;
  RECORD(LevelDataSerializable_DivodOziroz, LevelDataBaseSerializable)
};

class LevelDataSO_DivodOziroz : public LevelDataBaseSO {
 public:
  LevelDataSerializable_DivodOziroz LevelDataSerializable;

  /* Points into this asset, which keeps ownership. */
  LevelDataBaseSerializable* GetSerializableLevelData() override { return &LevelDataSerializable; }
  ASSET(LevelDataSO_DivodOziroz, LevelDataBaseSO)
};
