/*
 * Chooses the current colour scheme and brings it into the scene. The bridge for levels turns a
 * level's index into a scheme from the ColorDataManager and hands it to the ColorRuntimeManager,
 * which has the scene's adapter write it and then tells the listeners, who redraw themselves. The
 * bridge for lives stands apart from the schemes and runs materials through their gradients when a
 * life is lost. Both bridges start listening on their first frame.
 */
#include "ZidFramework/Effects/ColorSchemes.h"

#include "Engine/Platform/Log.h"
#include "ZidFramework/Components/ComponentHelpers.h"
#include "ZidFramework/Core/Gradients.h"
#include "ZidFramework/Core/Levels.h"
#include "ZidFramework/Core/OverTime.h"
#include "ZidFramework/Core/Progress.h"

using namespace engine;

DESCRIBE(ColorDataBaseSO, OPERATIONS(CacheColorsFromScene, SetColorsToColorManagerCurrentColorData))

void ColorDataBaseSO::CacheColorsFromScene() {
  if (ColorRuntimeManager::Instance) ColorRuntimeManager::Instance->CacheColorsToColorDataSO(this);
}
void ColorDataBaseSO::SetColorsToColorManagerCurrentColorData() {
  // Forced, so that changes made to the scheme that is already current show too.
  if (ColorRuntimeManager::Instance) ColorRuntimeManager::Instance->SetColorDataInstant(this, true);
}

DESCRIBE(SceneColorInfoBaseMono)

DESCRIBE(ColorDataManager, FIELDS(ColorDataSOForBonusLevel, ColorDataSOList))

Ref<ColorDataBaseSO> ColorDataManager::GetColorDataForLevelIndex(int index, bool isBonusLevel,
                                                                 bool useBonusLevelColoring,
                                                                 int colorDataPerLevelsCount) const {
  // Comes first, so an empty list gives none even for a bonus level that has its own scheme.
  if (ColorDataSOList.empty()) return nullptr;
  if (useBonusLevelColoring) {
    if (isBonusLevel) return ColorDataSOForBonusLevel;
    // Leaves out one index for each full BonusLevelMod before this one. With a mod of 5, index 12
    // becomes 12 - 2 = 10.
    index -= index / std::max(LevelManager::Instance->BonusLevelMod, 1);
  }
  const int count = static_cast<int>(ColorDataSOList.size());
  // With 5 levels for each scheme and 3 schemes, index 17 gives 17 / 5 = 3 and 3 % 3 = 0, the
  // first scheme again. A levels count below 1 is taken as 1, which avoids a division by zero.
  return ColorDataSOList.at(index / std::max(colorDataPerLevelsCount, 1) % count);
}

// ------------------------------------------------------------------------------------------------------------- manager

DESCRIBE(ColorRuntimeManager, FIELDS(ColorDataManager, SceneColorInfoBaseMono, CurrentColorData))

void ColorRuntimeManager::SetColorDataInstant(const Ref<ColorDataBaseSO>& colorData, bool forceOverrideNewData) {
  if (!forceOverrideNewData && colorData == CurrentColorData) return;
  // Stored before the writing, which takes the scheme from this field.
  CurrentColorData = colorData;
  SetCurrentColorDataToScene(false);
}
void ColorRuntimeManager::SetCurrentColorDataToScene(bool isFromDestroy) {
  // The adapter comes before the event, because listeners such as ColorDataAssignBaseMono read
  // their values from it. No event is sent while the scene is being destroyed.
  SceneColorInfoBaseMono->SetCurrentColorDataToScene(CurrentColorData, isFromDestroy);
  if (!isFromDestroy) OnColorDataChanged.Invoke();
}
void ColorRuntimeManager::CacheColorsToColorDataSO(const Ref<ColorDataBaseSO>& cd) {
  SceneColorInfoBaseMono->CacheColorsToColorDataSO(cd);
}

DESCRIBE(SceneColorSetupObjectBase, FIELDS(SetupType), OPERATIONS(RefreshColors))

void SceneColorSetupObjectBase::Join() {
  // The event tells only of later changes, so the scheme that is already there is drawn first.
  // Without a manager this is the only refresh.
  RefreshColors();
  if (ColorRuntimeManager::Instance)
    ColorRuntimeManager::Instance->OnColorDataChanged.AddListener({this, &Self::RefreshColors});
}
void SceneColorSetupObjectBase::OnEnabled() {
  if (SetupType == SceneColorSetupType::EnableDisable) Join();
}
void SceneColorSetupObjectBase::OnFirstFrame() {
  if (SetupType == SceneColorSetupType::BeforeFirstFrame) Join();
}
void SceneColorSetupObjectBase::OnDisabled() {
  const Ref<ColorRuntimeManager> manager = ColorRuntimeManager::Instance.GetStored();
  // One set to BeforeFirstFrame is not taken off the event here and stays registered while it is
  // disabled.
  if (SetupType == SceneColorSetupType::EnableDisable && manager)
    manager->OnColorDataChanged.RemoveListener({this, &Self::RefreshColors});
}

// -------------------------------------------------------------------------------------------------------------- levels

DESCRIBE(ColorRuntimeBridgeLevels,
         FIELDS(UsedInRuntime, SetupColorDataInStart, ColorDataPerLevelsCount, UseBonusLevelColoring),
         OPERATIONS(SetupColorByLevel))

void ColorRuntimeBridgeLevels::OnFirstFrame() {
  if (!UsedInRuntime) {
    LogError("ColorRuntimeBridgeLevels active, but not used in runtime");
    return;
  }
  // This tells only of changes; the level that is already running gets its colours from the call
  // below.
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
// Forced, so that a level with the same scheme as the last one still has it written and the
// listeners told. The manager, its ColorDataManager and, for the callers, the LevelManager must
// exist.
void ColorRuntimeBridgeLevels::Choose(int level, bool isBonusLevel) {
  ColorRuntimeManager& manager = *ColorRuntimeManager::Instance;
  manager.SetColorDataInstant(manager.ColorDataManager->GetColorDataForLevelIndex(
                                  level, isBonusLevel, UseBonusLevelColoring, ColorDataPerLevelsCount),
                              true);
}

DESCRIBE(ColorRuntimeBridgeLevelsEditorTestBridge, FIELDS(ColorRuntimeBridgeLevels, PreviousColorKey, NextColorKey))

void ColorRuntimeBridgeLevelsEditorTestBridge::OnReset() { FillOwn(*this, ColorRuntimeBridgeLevels); }

// --------------------------------------------------------------------------------------------------------------- lives

DESCRIBE(ColorRuntimeBridgeLives, FIELDS(BlinkingDuration, ExtraBlinkSetList),
         OPERATIONS(StartBlinking, ResetBlinkingColor))

void ColorRuntimeBridgeLives::OnFirstFrame() {
  if (!LivesController::Instance) return;
  // The materials may still hold a colour from an earlier flash, so they are put to the end of
  // their gradients first.
  ResetBlinkingColor();
  LivesController::Instance->OnLifeLost.AddListener({this, &Self::OnLifeLost});
}
void ColorRuntimeBridgeLives::StartBlinking() {
  // Two running at once would write different colours to the same materials.
  StopRoutines("BlinkCRT");
  StartRoutine(BlinkCRT());
}
Routine ColorRuntimeBridgeLives::BlinkCRT() {
  co_await Glide(BlinkingDuration, [this](float t) { Apply(t); });
}
void ColorRuntimeBridgeLives::Apply(float t) {
  for (ExtraBlinkSet& set : ExtraBlinkSetList) set.Apply(t);
}
void ColorRuntimeBridgeLives::AddExtraBlinkSet(const Ref<Material>& material, const Color& dangerColor,
                                               const Color& okColor) {
  // Danger comes first and the normal colour last, since ResetBlinkingColor takes the gradient at
  // 1. If a material is added twice, both sets are applied in the order of the list and the later
  // one shows.
  ExtraBlinkSetList.push_back({GradientUtilityZid::GradFromColors(dangerColor, okColor, 0.85f, 1), material});
}

DESCRIBE(ColorPaletteDataSO, FIELDS(Colors))
