#pragma once

#include <string_view>

#include "ZidFramework/Core/Levels.h"

// A row of slots, each a letter for its kind and the ball's speed on it: "P8;G;O10;C12".
struct VoduzaRaduLevelDataSerializable : LevelDataFromTextBaseSerializable {
  enum class LevelPlatformType { Standard, Obstacle, Coin, Gap };

  struct PlatformInfo {
    LevelPlatformType Type = LevelPlatformType::Standard;
    float Speed = 0;  // of the ball, metres per second
    RECORD(PlatformInfo)
  };

  // Entry k of one list belongs to entry k of the other.
  struct PlatformDictionary {
    std::vector<LevelPlatformType> PlatformTypes{LevelPlatformType::Standard, LevelPlatformType::Obstacle,
                                                 LevelPlatformType::Coin, LevelPlatformType::Gap};
    std::vector<char> Shortcuts{'P', 'O', 'C', 'G'};

    LevelPlatformType FindPlatformType(char shortcut) const;  // an unknown one is logged, and is a gap
    char FindShortcut(LevelPlatformType type) const;          // 0 if it has none
    RECORD(PlatformDictionary)
  };

  std::vector<PlatformInfo> PlatformList;  // what the text says
  float LevelSpeed = 0;                    // metres per second
  float PlayerPlatformSpeed = 0;           // of the ball in the player's tube, metres per second
  PlatformDictionary Dictionary;

  void ParseLevelData() override;
  void ConvertString();  // for authoring: a row that was pasted with tabs gets its separators, and is parsed
  PlatformInfo ReadSlot(std::string_view piece) const;
  RECORD(VoduzaRaduLevelDataSerializable, LevelDataFromTextBaseSerializable)
};

class VoduzaRaduLevelDataSO : public LevelDataFromTextBaseSO {
 public:
  VoduzaRaduLevelDataSerializable Data;

  LevelDataFromTextBaseSerializable* GetSerializableLevelDataFromText() override { return &Data; }
  ASSET(VoduzaRaduLevelDataSO, LevelDataFromTextBaseSO)
};
