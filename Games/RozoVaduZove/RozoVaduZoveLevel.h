#pragma once

#include <vector>

#include "Engine/Math/Curve.h"
#include "Games/RozoVaduZove/RozoVaduZoveEnvironment.h"
#include "ZidFramework/Core/Levels.h"

enum class RozoVaduZoveLevelElementType { Coins, SlowDownZone, SpeedUpZone, BumpObstacle };

// A level: its slopes from the top down, and what lies on them and on the jumps between them.
struct LevelDataSerializable_RozoVaduZove : LevelDataBaseSerializable {
  struct LevelElementDefinition {
    RozoVaduZoveLevelElementType ElementType = RozoVaduZoveLevelElementType::Coins;
    float FactorAlongCurve = 0.5f;  // share of the path's length
    float PositionX = 0;            // -1 at the left edge, 1 at the right
    RECORD(LevelElementDefinition)
  };
  struct SlopeDefinition {
    float SlopeHeight = 50;    // metres, where the curve is 1
    float SlopeLength = 200;   // metres along z
    engine::Curve SlopeCurve;  // its profile, over 0 to 1
    std::vector<LevelElementDefinition> Elements;
    std::vector<LevelElementDefinition> JumpElements;  // on the jump that leaves it
    RECORD(SlopeDefinition)
  };

  engine::Ref<RozoVaduZoveEnvironment> Environment;  // not read: the level controller draws one of its own
  std::vector<SlopeDefinition> Slopes;
  RECORD(LevelDataSerializable_RozoVaduZove, LevelDataBaseSerializable)
};

class LevelDataSO_RozoVaduZove : public LevelDataBaseSO {
 public:
  LevelDataSerializable_RozoVaduZove LevelDataSerializable;
  LevelDataBaseSerializable* GetSerializableLevelData() override { return &LevelDataSerializable; }
  ASSET(LevelDataSO_RozoVaduZove, LevelDataBaseSO)
};
