#include "ZidFramework/Effects/ColorSchemes.h"

#include "Engine/Platform/Log.h"
#include "ZidFramework/Components/ComponentHelpers.h"
#include "ZidFramework/Core/Gradients.h"
#include "ZidFramework/Core/Levels.h"
#include "ZidFramework/Core/OverTime.h"
#include "ZidFramework/Core/Progress.h"

using engine::Ref;

void ColorDataBaseSO::CacheColorsFromScene() {
  if (ColorRuntimeManager::Instance) ColorRuntimeManager::Instance->CacheColorsToColorDataSO(this);
}
void ColorDataBaseSO::SetColorsToColorManagerCurrentColorData() {
  if (ColorRuntimeManager::Instance) ColorRuntimeManager::Instance->SetColorDataInstant(this, true);
}
DESCRIBE(ColorDataBaseSO, OPERATIONS(CacheColorsFromScene, SetColorsToColorManagerCurrentColorData))
DESCRIBE(SceneColorInfoBaseMono)

Ref<ColorDataBaseSO> ColorDataManager::GetColorDataForLevelIndex(int index, bool isBonusLevel,
                                                                 bool useBonusLevelColoring,
                                                                 int colorDataPerLevelsCount) const {
  if (ColorDataSOList.empty()) return nullptr;
  if (useBonusLevelColoring) {
    if (isBonusLevel) return ColorDataSOForBonusLevel;
    index -= index / std::max(LevelManager::Instance->BonusLevelMod, 1);
  }
  const int count = static_cast<int>(ColorDataSOList.size());
  return ColorDataSOList.at(index / std::max(colorDataPerLevelsCount, 1) % count);
}
DESCRIBE(ColorDataManager, FIELDS(ColorDataSOForBonusLevel, ColorDataSOList))

// ------------------------------------------------------------------------------------------------------------- manager

void ColorRuntimeManager::SetColorDataInstant(const Ref<ColorDataBaseSO>& colorData, bool forceOverrideNewData) {
  if (!forceOverrideNewData && colorData == CurrentColorData) return;
  CurrentColorData = colorData;
  SetCurrentColorDataToScene(false);
}
void ColorRuntimeManager::SetCurrentColorDataToScene(bool isFromDestroy) {
  SceneColorInfoBaseMono->SetCurrentColorDataToScene(CurrentColorData, isFromDestroy);
  if (!isFromDestroy) OnColorDataChanged.Invoke();
}
void ColorRuntimeManager::CacheColorsToColorDataSO(const Ref<ColorDataBaseSO>& cd) {
  SceneColorInfoBaseMono->CacheColorsToColorDataSO(cd);
}
DESCRIBE(ColorRuntimeManager, FIELDS(ColorDataManager, SceneColorInfoBaseMono, CurrentColorData))

void SceneColorSetupObjectBase::Join() {
  RefreshColors();
  if (ColorRuntimeManager::Instance)
    ColorRuntimeManager::Instance->OnColorDataChanged.AddListener({this, &SceneColorSetupObjectBase::RefreshColors});
}
void SceneColorSetupObjectBase::OnEnabled() {
  if (SetupType == SceneColorSetupType::EnableDisable) Join();
}
void SceneColorSetupObjectBase::OnFirstFrame() {
  if (SetupType == SceneColorSetupType::BeforeFirstFrame) Join();
}
void SceneColorSetupObjectBase::OnDisabled() {
  const Ref<ColorRuntimeManager> manager = ColorRuntimeManager::Instance.GetStored();
  if (SetupType == SceneColorSetupType::EnableDisable && manager)
    manager->OnColorDataChanged.RemoveListener({this, &SceneColorSetupObjectBase::RefreshColors});
}
DESCRIBE(SceneColorSetupObjectBase, FIELDS(SetupType), OPERATIONS(RefreshColors))

// -------------------------------------------------------------------------------------------------------------- levels

void ColorRuntimeBridgeLevels::OnFirstFrame() {
  if (!UsedInRuntime) {
    engine::LogError("ColorRuntimeBridgeLevels active, but not used in runtime");
    return;
  }
  LevelManager::Instance->OnCurrentLevelIndexChanged.AddListener(
      {this, &ColorRuntimeBridgeLevels::OnCurrentLevelNumberChangedListener});
  if (SetupColorDataInStart) SetupColorByLevel();
}
void ColorRuntimeBridgeLevels::SetupColorByLevel() {
  if (UsedInRuntime) Choose(LevelManager::Instance->GetCurrentLevelIndex(), false);
}
void ColorRuntimeBridgeLevels::OnCurrentLevelNumberChangedListener(int level) {
  Choose(level, LevelManager::Instance->IsBonusLevel());
}
void ColorRuntimeBridgeLevels::Choose(int level, bool isBonusLevel) {
  ColorRuntimeManager& manager = *ColorRuntimeManager::Instance;
  manager.SetColorDataInstant(manager.ColorDataManager->GetColorDataForLevelIndex(
                                  level, isBonusLevel, UseBonusLevelColoring, ColorDataPerLevelsCount),
                              true);
}
DESCRIBE(ColorRuntimeBridgeLevels,
         FIELDS(UsedInRuntime, SetupColorDataInStart, ColorDataPerLevelsCount, UseBonusLevelColoring),
         OPERATIONS(SetupColorByLevel))

void ColorRuntimeBridgeLevelsEditorTestBridge::OnReset() { FillOwn(*this, ColorRuntimeBridgeLevels); }
DESCRIBE(ColorRuntimeBridgeLevelsEditorTestBridge, FIELDS(ColorRuntimeBridgeLevels, PreviousColorKey, NextColorKey))

// --------------------------------------------------------------------------------------------------------------- lives

void ColorRuntimeBridgeLives::OnFirstFrame() {
  if (!LivesController::Instance) return;
  ResetBlinkingColor();
  LivesController::Instance->OnLifeLost.AddListener({this, &ColorRuntimeBridgeLives::OnLifeLost});
}
void ColorRuntimeBridgeLives::StartBlinking() {
  StopRoutines("BlinkCRT");
  StartRoutine(BlinkCRT());
}
engine::Routine ColorRuntimeBridgeLives::BlinkCRT() {
  co_await Glide(BlinkingDuration, [this](float t) { Apply(t); });
}
void ColorRuntimeBridgeLives::Apply(float t) {
  for (ExtraBlinkSet& set : ExtraBlinkSetList) set.Apply(t);
}
void ColorRuntimeBridgeLives::AddExtraBlinkSet(const Ref<engine::Material>& material, const engine::Color& dangerColor,
                                               const engine::Color& okColor) {
  ExtraBlinkSetList.push_back({GradientUtilityZid::GradFromColors(dangerColor, okColor, 0.85f, 1), material});
}
DESCRIBE(ColorRuntimeBridgeLives, FIELDS(BlinkingDuration, ExtraBlinkSetList),
         OPERATIONS(StartBlinking, ResetBlinkingColor))

DESCRIBE(ColorPaletteDataSO, FIELDS(Colors))
