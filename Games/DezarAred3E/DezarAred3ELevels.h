#pragma once

#include <vector>

#include "Engine/Math/Curve.h"
#include "ZidFramework/Core/Levels.h"
#include "ZidFramework/Play/ByLevel.h"
#include "ZidFramework/Play/TableColors.h"

// Draws profiles by chance. A profile runs along the piece from 0 to 1, and gives factors on its full radius.
struct CurveGenerationParameters {
  int MinMiddlePointCount = 1;
  int MaxMiddlePointCount = 1;
  float FlatTangentChance = 0;                    // has no effect
  engine::Vector2 TimeRange{0.75f, 0.75f};        // how far a middle key strays, in half key spacings
  engine::Vector2 MinimumValueRange{0.2f, 0.4f};  // of a narrow part
  engine::Vector2 MaximumValueRange{0.8f, 0.9f};  // of a wide part

  engine::Curve GenerateCurve(int min, int max) const;  // with so many middle keys
  engine::Curve GenerateCurve() const { return GenerateCurve(MinMiddlePointCount, MaxMiddlePointCount); }
  RECORD(CurveGenerationParameters)
};

using AnimationCurveList = std::vector<engine::Curve>;

// The profiles of all levels: those that designers drew, and after them generated ones.
class DezarAred3EModelData : public engine::DataAsset {
 public:
  bool UseCurve = false;  // off: all levels keep Curve
  engine::Curve Curve;    // of the current level
  bool LoopPresampledCurves = false;
  bool RandomizeCurve = true;  // a new level takes its presampled curve
  std::vector<CurveGenerationParameters> CurveGenerationParametersList;
  int MinMiddlePointCount = 1;
  int MaxMiddlePointCount = 5;
  int LevelsForMiddlePointCountIncrease = 5;
  engine::Curve TutorialCurve;
  bool UsePresampledCurvesForLevels = true;  // has no effect
  int PresampledCurveCount = 100;            // that GeneratePresampledCurves makes
  AnimationCurveList PresampledCurvesList;

  static engine::Ref<DezarAred3EModelData> FindCurrent();  // of the first level asset, whatever the level

  void Initialize(bool isNewLevel, int levelIndex, bool isPlayingTutorial,
                  const std::vector<int>& customLevelIndexList);
  void GenerateCurve(int levelIndex);  // the same level always gets the same
  void GenerateCurve();
  void GeneratePresampledCurves();

 private:
  CurveGenerationParameters DrawParameters() const;
  ASSET(DezarAred3EModelData, engine::DataAsset)
};

// A level. It has no record: all levels take their profiles from the model of the first.
class LevelDataSO_DezarAred3E : public LevelDataBaseSO {
 public:
  engine::Ref<DezarAred3EModelData> TargetModelData;
  LevelDataBaseSerializable* GetSerializableLevelData() override { return nullptr; }
  ASSET(LevelDataSO_DezarAred3E, LevelDataBaseSO)
};

// Other surroundings for each level.
class DezarAred3EEnvironmentSetup : public EnvironmentSetup {
  COMPONENT(DezarAred3EEnvironmentSetup, EnvironmentSetup)
};

// The colours of the bench and the backdrop.
struct ColorData_DezarAred3E : TableColorData {
  ColorData_DezarAred3E DeepCopy() const { return *this; }
  RECORD(ColorData_DezarAred3E, TableColorData)
};

// Those colours as a scheme.
class ColorDataSO_DezarAred3E : public ColorDataBaseSO {
 public:
  ColorData_DezarAred3E ColorData;
  ASSET(ColorDataSO_DezarAred3E, ColorDataBaseSO)
};

// Puts a scheme onto the scene.
class SceneColorInfoMono_DezarAred3E : public TableSceneColorInfo {
 protected:
  TableColorData* FindColors(const engine::Ref<ColorDataBaseSO>& cd) const override;
  COMPONENT(SceneColorInfoMono_DezarAred3E, TableSceneColorInfo)
};
