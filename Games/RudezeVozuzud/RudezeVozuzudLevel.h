#pragma once

#include "ZidFramework/Core/Levels.h"

// The chores of a level, first to last.
struct LevelDataSerializable_RudezeVozuzud : LevelDataBaseSerializable {
  // Also the index into every list that has an entry for each.
  enum class InteractionType {
    BulbChange,
    Drilling,
    LeafBlowing,
    ReposCamera,
    UnclogPipe,
    RestockVendingMachine,
    TrashSort
  };

  std::vector<InteractionType> Interactions;
  RECORD(LevelDataSerializable_RudezeVozuzud, LevelDataBaseSerializable)
};

// A level as an asset.
class LevelDataSO_RudezeVozuzud : public LevelDataBaseSO {
 public:
  LevelDataSerializable_RudezeVozuzud LevelDataSerializable;

  LevelDataBaseSerializable* GetSerializableLevelData() override { return &LevelDataSerializable; }
  ASSET(LevelDataSO_RudezeVozuzud, LevelDataBaseSO)
};
