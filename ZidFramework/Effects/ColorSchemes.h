#pragma once

#include <vector>

#include "Engine/Content/Asset.h"
#include "ZidFramework/Core/SafeEvent.h"
#include "ZidFramework/Core/Singleton.h"
#include "ZidFramework/Core/TestBridgeBase.h"
#include "ZidFramework/Effects/ObjectEffects.h"

// A game that looks different from level to level has a scheme for each look: an asset of its own class, with its
// colours, gradients and materials. An adapter of its own class knows the scene's renderers and writes a scheme into
// them. A game without classes of its own uses those of GenericColorData.h.
class ColorDataBaseSO : public engine::DataAsset {
 public:
  // For authoring: a scheme of the scene as it looks, and a look at the scheme.
  void CacheColorsFromScene();
  void SetColorsToColorManagerCurrentColorData();

 protected:
  ColorDataBaseSO() = default;
  ASSET(ColorDataBaseSO, engine::DataAsset)
};

class SceneColorInfoBaseMono : public engine::Component {
 public:
  // Of another game's scheme, or none, nothing is taken. When the scene is being destroyed, only what lives longer than
  // it is written: shared materials.
  virtual void SetCurrentColorDataToScene(const engine::Ref<ColorDataBaseSO>& currentColorData, bool isFromDestroy) = 0;
  virtual void CacheColorsToColorDataSO(const engine::Ref<ColorDataBaseSO>& cd) = 0;  // the scene's, as they are now
  COMPONENT(SceneColorInfoBaseMono, engine::Component)
};

// The schemes in the order of the levels.
class ColorDataManager : public engine::DataAsset {
 public:
  engine::Ref<ColorDataBaseSO> ColorDataSOForBonusLevel;
  std::vector<engine::Ref<ColorDataBaseSO>> ColorDataSOList;

  // Each scheme serves so many levels; after the last one, the first one comes again. With bonus levels coloured apart,
  // only the others are counted.
  engine::Ref<ColorDataBaseSO> GetColorDataForLevelIndex(int index, bool isBonusLevel, bool useBonusLevelColoring,
                                                         int colorDataPerLevelsCount) const;
  ASSET(ColorDataManager, engine::DataAsset)
};

// Holds the current scheme.
class ColorRuntimeManager : public engine::Component {
 public:
  inline static Singleton<ColorRuntimeManager> Instance;
  engine::Ref<::ColorDataManager> ColorDataManager;
  engine::Ref<::SceneColorInfoBaseMono> SceneColorInfoBaseMono;
  engine::Ref<ColorDataBaseSO> CurrentColorData;
  SafeEvent<> OnColorDataChanged;  // after it was written into the scene

  void SetColorDataInstant(const engine::Ref<ColorDataBaseSO>& colorData, bool forceOverrideNewData);
  void SetCurrentColorDataToScene(bool isFromDestroy);
  void CacheColorsToColorDataSO(const engine::Ref<ColorDataBaseSO>& cd);
  COMPONENT(ColorRuntimeManager, engine::Component)
};

enum class SceneColorSetupType {
  BeforeFirstFrame,  // listens from then on
  EnableDisable      // listens while it is enabled
};
// Redraws itself whenever the scheme changes.
class SceneColorSetupObjectBase : public engine::Component {
 public:
  SceneColorSetupType SetupType = SceneColorSetupType::BeforeFirstFrame;

  virtual void RefreshColors() = 0;

  void OnEnabled() override;
  void OnFirstFrame() override;
  void OnDisabled() override;

 private:
  void Join();
  COMPONENT(SceneColorSetupObjectBase, engine::Component)
};

// -------------------------------------------------------------------------------------------- what changes the colours

// Chooses the scheme of each level.
class ColorRuntimeBridgeLevels : public engine::Component {
 public:
  inline static Singleton<ColorRuntimeBridgeLevels> Instance;
  bool UsedInRuntime = true;
  bool SetupColorDataInStart = true;
  int ColorDataPerLevelsCount = 5;  // 1 or more
  bool UseBonusLevelColoring = false;

  void SetupColorByLevel();  // as for a level that is no bonus level
  void OnCurrentLevelNumberChangedListener(int level);

  void OnFirstFrame() override;

 private:
  void Choose(int level, bool isBonusLevel);
  COMPONENT(ColorRuntimeBridgeLevels, engine::Component)
};

class ColorRuntimeBridgeLevelsEditorTestBridge : public TestBridgeBase {
 public:
  engine::Ref<::ColorRuntimeBridgeLevels> ColorRuntimeBridgeLevels;
  engine::KeyCode PreviousColorKey = engine::KeyCode::A;
  engine::KeyCode NextColorKey = engine::KeyCode::Y;

  void OnReset() override;
  COMPONENT(ColorRuntimeBridgeLevelsEditorTestBridge, TestBridgeBase)
};

// Flashes materials when a life is lost.
class ColorRuntimeBridgeLives : public engine::Component {
 public:
  inline static Singleton<ColorRuntimeBridgeLives> Instance;
  float BlinkingDuration = 0.25f;                // seconds
  std::vector<ExtraBlinkSet> ExtraBlinkSetList;  // their gradients end with the normal colour

  void ResetBlinkingColor() { Apply(1); }
  void OnLifeLost(int newLives) { StartBlinking(); }
  void StartBlinking();  // from the beginning, if it is blinking
  void AddExtraBlinkSet(const engine::Ref<engine::Material>& material, const engine::Color& dangerColor,
                        const engine::Color& okColor);

  void OnFirstFrame() override;

 private:
  void Apply(float t);
  engine::Routine BlinkCRT();
  COMPONENT(ColorRuntimeBridgeLives, engine::Component)
};

class ColorPaletteDataSO : public engine::DataAsset {
 public:
  std::vector<engine::Color> Colors{engine::Color::White};
  ASSET(ColorPaletteDataSO, engine::DataAsset)
};
