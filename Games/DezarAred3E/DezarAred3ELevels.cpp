/*
 * Works out the profile that each level's piece is to get, as a curve from 0 to 1 along it.
 * FindCurrent yields the model asset, and Initialize then leaves in its Curve the tutorial's, a
 * presampled or a generated profile. Generated ones are drawn by a parameter record that
 * DrawParameters picks, with the level index as seed so that a level can be made again.
 */
#include "Games/DezarAred3E/DezarAred3ELevels.h"

#include <algorithm>

#include "Engine/Math/Random.h"
#include "Engine/Platform/Log.h"
#include "ZidFramework/Core/Utilities.h"

using namespace engine;

DESCRIBE(CurveGenerationParameters, FIELDS(MinMiddlePointCount, MaxMiddlePointCount, FlatTangentChance, TimeRange,
                                           MinimumValueRange, MaximumValueRange))
DESCRIBE(DezarAred3EModelData,
         FIELDS(UseCurve, Curve, LoopPresampledCurves, RandomizeCurve, CurveGenerationParametersList,
                MinMiddlePointCount, MaxMiddlePointCount, LevelsForMiddlePointCountIncrease, TutorialCurve,
                UsePresampledCurvesForLevels, PresampledCurveCount, PresampledCurvesList))
DESCRIBE(LevelDataSO_DezarAred3E, FIELDS(TargetModelData))
DESCRIBE(DezarAred3EEnvironmentSetup)
DESCRIBE(ColorData_DezarAred3E)
DESCRIBE(ColorDataSO_DezarAred3E, FIELDS(ColorData))
DESCRIBE(SceneColorInfoMono_DezarAred3E)

Curve CurveGenerationParameters::GenerateCurve(int min, int max) const {
  // A coin toss for each key, the ends included, makes it narrow or wide, so neighbours may both
  // be narrow.
  const auto drawValue = [&] {
    const Vector2& range = Random::Value() < 0.5f ? MinimumValueRange : MaximumValueRange;
    return Random::Range(range.x, range.y);
  };
  const int middleCount = Random::Range(min, max + 1);
  std::vector<float> times{0}, values{drawValue()};
  for (int i = 1; i <= middleCount; ++i) {
    const float sign = Random::Value() < 0.5f ? -1.f : 1.f;
    // With one middle key and a TimeRange of 0.75 the key lands at (1 - 0.375) / 2 = 0.3125 or at
    // 0.6875. Up to a range of 1, neighbouring keys can't change places.
    times.push_back((i + sign * Random::Range(TimeRange.x, TimeRange.y) / 2) / (middleCount + 1));
    values.push_back(drawValue());
  }
  times.push_back(1);
  values.push_back(drawValue());
  // Wider ranges may mix up the order. Values needn't move along, as they were drawn without
  // regard to time.
  std::ranges::sort(times);
  std::vector<CurveKey> keys;
  for (std::size_t i = 0; i < times.size(); ++i) keys.push_back({times[i], values[i]});
  return keys;
}

Ref<DezarAred3EModelData> DezarAred3EModelData::FindCurrent() {
  const auto& levels = LevelManager::Instance->LevelDataManager->LevelData;
  if (!levels.empty())
    if (const auto first = Cast<LevelDataSO_DezarAred3E>(levels.front()); first && first->TargetModelData)
      return first->TargetModelData;
  // Callers get a plain piece of full radius rather than null.
  LogError("The first level has no target model");
  const auto whole = Make<DezarAred3EModelData>();
  whole->Curve = Curve::Constant(1);
  return whole;
}

void DezarAred3EModelData::Initialize(bool isNewLevel, int levelIndex, bool isPlayingTutorial,
                                      const std::vector<int>& customLevelIndexList) {
  if (isPlayingTutorial) Curve = TutorialCurve;
  if (isPlayingTutorial || !UseCurve) return;
  // Looping takes the plain level index and passes over the custom list.
  if (LoopPresampledCurves) return GenerateCurve(levelIndex);
  if (levelIndex < std::ssize(customLevelIndexList)) levelIndex = customLevelIndexList.at(levelIndex);
  // A level that is played again keeps the Curve it has, unless it lies past the presampled ones.
  if (levelIndex >= std::ssize(PresampledCurvesList) || (RandomizeCurve && isNewLevel)) GenerateCurve(levelIndex);
}

void DezarAred3EModelData::GenerateCurve(int levelIndex) {
  const int count = static_cast<int>(PresampledCurvesList.size());
  if (count > 0 && (LoopPresampledCurves || levelIndex < count)) {
    // With 10 curves in a loop, level 23 takes number 3.
    Curve = PresampledCurvesList.at(levelIndex % count);
    return;
  }
  // The shared generator is put back afterwards, so that the fixed seed doesn't make later draws
  // elsewhere repeat.
  const RandomState before = Random::GetState();
  Random::Seed(levelIndex);
  // By default level 14 gets 15 / 5 = 3 middle keys, and level 29 gets 5 instead of 6.
  const int middleCount = Clamp((levelIndex + 1) / std::max(LevelsForMiddlePointCountIncrease, 1), MinMiddlePointCount,
                                MaxMiddlePointCount);
  Curve = DrawParameters().GenerateCurve(middleCount, middleCount);
  Random::SetState(before);
}

void DezarAred3EModelData::GenerateCurve() { Curve = DrawParameters().GenerateCurve(); }

void DezarAred3EModelData::GeneratePresampledCurves() {
  PresampledCurvesList.clear();
  const CurveGenerationParameters parameters = DrawParameters();
  const int blocks = std::max(parameters.MaxMiddlePointCount - parameters.MinMiddlePointCount + 1, 1);
  // For 100 curves with 1 to 4 middle keys a block is 25 long, so curve 30 gets 30 / 25 + 1 = 2.
  const int perBlock = std::max(PresampledCurveCount / blocks, 1);
  for (int i = 0; i < PresampledCurveCount; ++i) {
    const int middleCount = i / perBlock + parameters.MinMiddlePointCount;
    LogInfo("Min [", i, "] = ", middleCount);
    PresampledCurvesList.push_back(parameters.GenerateCurve(middleCount, middleCount));
  }
}

CurveGenerationParameters DezarAred3EModelData::DrawParameters() const {
  if (!CurveGenerationParametersList.empty()) return ListUtilityZid::GetAtRandomIndex(CurveGenerationParametersList);
  LogError("The target model has no parameters to generate a curve from");
  return {};
}

TableColorData* SceneColorInfoMono_DezarAred3E::FindColors(const Ref<ColorDataBaseSO>& cd) const {
  // Points into the asset itself, and is null for a scheme of another kind.
  const auto scheme = Cast<ColorDataSO_DezarAred3E>(cd);
  return scheme ? &scheme->ColorData : nullptr;
}
