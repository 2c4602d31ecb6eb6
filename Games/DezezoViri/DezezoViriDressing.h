#pragma once

// How the game looks and feels: its surroundings, the roll's skins, and haptics.

#include <vector>

#include "Engine/Platform/Haptics.h"
#include "Engine/Rendering/Camera.h"
#include "Engine/Rendering/Environment.h"
#include "ZidFramework/Effects/MaterialColors.h"
#include "ZidFramework/Meta/Skins.h"

// Gives the scene one of two looks, under a sky or before a plain colour, each with its own obstacles.
class DezezoViriEnvironmentVariantsManager : public engine::Component {
 public:
  struct FogSettingsData {
    bool UseFog = true;
    engine::FogMode FogMode = engine::FogMode::Linear;
    engine::Color FogColor = engine::Color::White;
    float FogExponentialDensity = 0.01f;
    float FogStartDistance = 15;  // metres
    float FogEndDistance = 70;

    void Apply() const;
    RECORD(FogSettingsData)
  };

  bool UseSkyboxMode = false;
  FogSettingsData SkyboxFog;
  FogSettingsData NormalFog;
  engine::Ref<engine::Camera> BackgroundCamera;
  engine::Ref<engine::SceneObject> SkyboxSceneObjectRoot;  // either may be none
  engine::Ref<engine::SceneObject> NormalModeSceneObjectRoot;
  std::vector<engine::Ref<engine::SceneObject>> SkyboxModeObstacleTemplateList;
  std::vector<engine::Ref<engine::SceneObject>> NormalModeObstacleTemplateList;

  void Apply();

  void OnCreated() override { Apply(); }
  COMPONENT(DezezoViriEnvironmentVariantsManager, engine::Component)
};

// A paper for the roll and its trail.
class SkinDataSO_DezezoViri : public SkinDataBaseSO {
 public:
  ColorDataSurfaceSpecularRimTexturesTiling MaterialColorData;
  bool ShouldTileAlbedo = true;  // the pattern keeps its size while the roll thins
  bool ShouldTileEmissive = true;
  ASSET(SkinDataSO_DezezoViri, SkinDataBaseSO)
};

// Puts a skin on the roll that stands in the scene, and on those to come.
class SkinInfoMono_DezezoViri : public SkinInfoBaseMono {
 public:
  engine::Ref<engine::SceneObject> DezezoViriTemplate;

  static void SetSkinDataToObject(const engine::Ref<SkinDataSO_DezezoViri>& skinData,
                                  const engine::Ref<engine::SceneObject>& target);

  void SetCurrentSkinDataToScene(const engine::Ref<SkinDataBaseSO>& skinData, bool isFromDestroy) override;
  void CacheSkinToSkinDataSO(const engine::Ref<SkinDataBaseSO>& skinData) override;
  COMPONENT(SkinInfoMono_DezezoViri, SkinInfoBaseMono)
};

// Lets the player feel what the roll does.
class DezezoViriVibrationBridge : public engine::Component {
 public:
  engine::HapticKind RollJumpHapticType = engine::HapticKind::Light;
  engine::HapticKind RollLandHapticType = engine::HapticKind::Light;
  engine::HapticKind RollBounceHapticType = engine::HapticKind::Medium;
  engine::HapticKind BouncerBoxHitHapticType = engine::HapticKind::Heavy;
  engine::HapticKind CoinPickupHapticType = engine::HapticKind::Selection;

  void OnFirstFrame() override;
  COMPONENT(DezezoViriVibrationBridge, engine::Component)
};
