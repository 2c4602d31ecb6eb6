#pragma once

#include "ZidFramework/Geometry/CurveRunner.h"

// The curve road on which Quarnovex runs: the curve runner's kit, with levels of its own.

struct LevelDataSerializable_DedivudodAri2 : LevelDataSerializable_GenericCurve {
  RECORD(LevelDataSerializable_DedivudodAri2, LevelDataSerializable_GenericCurve)
};

class LevelDataSO_DedivudodAri2 : public LevelDataFromTextBaseSO {
 public:
  LevelDataSerializable_DedivudodAri2 LevelDataSerializable;

  void ParsePregenerator() { LevelDataSerializable.ParsePregenerator(); }
  LevelDataFromTextBaseSerializable* GetSerializableLevelDataFromText() override { return &LevelDataSerializable; }
  ASSET(LevelDataSO_DedivudodAri2, LevelDataFromTextBaseSO)
};

using DedivudodAri2ColorData = GenericCurveColorData;
using IDedivudodAri2ColorDataSetupable = ICurveColorDataSetupable;

// Stands before the game's main controller among the gameplay behaviours, for that one needs the finished road.
class DedivudodAri2LevelController : public GenericCurveLevelController {
 protected:
  // By the road's own t: pieces stand closer where its curves do.
  float GetTForShare(float share) const override { return share; }
  COMPONENT(DedivudodAri2LevelController, GenericCurveLevelController)
};
