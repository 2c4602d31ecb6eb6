/*
 * Sets the scene's look, dresses the roll and ties haptics to its events. One flag picks fog,
 * camera background, scenery and obstacle templates together, so the two looks never mix. A skin
 * is written both to the template, for rolls spawned later, and to the roll already in the scene;
 * caching goes the other way, from the roll's material into the skin. The haptics listen to the
 * main controller, which passes on the events of whichever roll is current.
 */
#include "Games/DezezoViri/DezezoViriDressing.h"

#include "Games/DezezoViri/DezezoViriObstacleController.h"
#include "ZidFramework/Meta/CurrencyPickups.h"
#include "ZidFramework/Meta/Vibration.h"

using namespace engine;

DESCRIBE(DezezoViriEnvironmentVariantsManager::FogSettingsData,
         FIELDS(UseFog, FogMode, FogColor, FogExponentialDensity, FogStartDistance, FogEndDistance))

void DezezoViriEnvironmentVariantsManager::FogSettingsData::Apply() const {
  EnvironmentSettings& environment = Environment::Current();
  // All values are set whatever the mode is: linear fog works from start and end, the exponential
  // kinds from density.
  environment.HasFog = UseFog;
  environment.FogColor = FogColor;
  environment.FogMode = FogMode;
  environment.FogDensity = FogExponentialDensity;
  environment.FogStart = FogStartDistance;
  environment.FogEnd = FogEndDistance;
}

// After the scene's Environment, whose fog it replaces.
DESCRIBE(DezezoViriEnvironmentVariantsManager,
         FIELDS(UseSkyboxMode, SkyboxFog, NormalFog, BackgroundCamera, SkyboxSceneObjectRoot, NormalModeSceneObjectRoot,
                SkyboxModeObstacleTemplateList, NormalModeObstacleTemplateList),
         OPERATIONS(Apply), ORDER(10))

void DezezoViriEnvironmentVariantsManager::Apply() {
  (UseSkyboxMode ? SkyboxFog : NormalFog).Apply();
  BackgroundCamera->Clear = UseSkyboxMode ? CameraClear::Sky : CameraClear::Color;
  if (SkyboxSceneObjectRoot) SkyboxSceneObjectRoot->SetActive(UseSkyboxMode);
  if (NormalModeSceneObjectRoot) NormalModeSceneObjectRoot->SetActive(!UseSkyboxMode);
  // Scenes without a track controller still get the rest of the look.
  if (const auto track = FindInScenes<DezezoViriObstacleController>())
    track->ObstacleTemplateList = UseSkyboxMode ? SkyboxModeObstacleTemplateList : NormalModeObstacleTemplateList;
}

// --------------------------------------------------------------------------------------------------------------- skins

DESCRIBE(SkinInfoMono_DezezoViri, FIELDS(DezezoViriTemplate))

void SkinInfoMono_DezezoViri::SetSkinDataToObject(const Ref<SkinDataSO_DezezoViri>& skinData,
                                                  const Ref<SceneObject>& target) {
  // The target must have a roll among its children, as the result is used untested.
  DezezoViriCharacterController& roll = *target->FindInChildren<DezezoViriCharacterController>(true);
  roll.ShouldTileAlbedo = skinData->ShouldTileAlbedo;
  roll.ShouldTileEmissive = skinData->ShouldTileEmissive;
  // The roll needs the tilings as well as the material does: Unroll scales them anew whenever it
  // moves, and OnDisabled puts them back. Set on the material alone, they would be overwritten
  // with those of the skin before.
  roll.RollOriginalAlbedoTiling = skinData->MaterialColorData.AlbedoTiling;
  roll.RollOriginalEmissiveTiling = skinData->MaterialColorData.EmissiveTiling;
  for (const Ref<Material>& material : {roll.RollMaterial, roll.TrailMaterial})
    if (material) skinData->MaterialColorData.ApplyToMaterial(*material);
}

void SkinInfoMono_DezezoViri::SetCurrentSkinDataToScene(const Ref<SkinDataBaseSO>& skinData, bool isFromDestroy) {
  const auto skin = Cast<SkinDataSO_DezezoViri>(skinData);
  // Skins arrive as their base type, so one made for something else is turned away here before
  // anything changes.
  if (!skin) return LogError("That is no skin for a roll");
  if (DezezoViriTemplate) SetSkinDataToObject(skin, DezezoViriTemplate);
  if (const auto roll = FindInScenes<DezezoViriCharacterController>()) SetSkinDataToObject(skin, &roll->GetObject());
}

void SkinInfoMono_DezezoViri::CacheSkinToSkinDataSO(const Ref<SkinDataBaseSO>& skinData) {
  const auto skin = Cast<SkinDataSO_DezezoViri>(skinData);
  const auto roll = FindInScenes<DezezoViriCharacterController>();
  if (!skin || !roll) return LogError("Caching takes a roll in the scene, and a skin for a roll");
  // Takes only the colours and tilings; the two ShouldTile flags in the skin stay as they were.
  skin->MaterialColorData.CacheFromMaterial(*roll->RollMaterial);
}

DESCRIBE(SkinDataSO_DezezoViri, FIELDS(MaterialColorData, ShouldTileAlbedo, ShouldTileEmissive))

// ------------------------------------------------------------------------------------------------------------- haptics

DESCRIBE(DezezoViriVibrationBridge, FIELDS(RollJumpHapticType, RollLandHapticType, RollBounceHapticType,
                                           BouncerBoxHitHapticType, CoinPickupHapticType))

void DezezoViriVibrationBridge::OnFirstFrame() {
  // Each kind is held by reference to a field of this component, so a change to the field counts
  // from the next event on. A local copy must not be passed in, as it would be gone by then.
  const auto vibrating = [](const HapticKind& kind) {
    // Taking any arguments lets one lambda serve OnRollBounce, which sends a bool, as well as the
    // events that send none.
    return [&kind](auto...) { VibrationManager::Instance->Vibrate(kind); };
  };
  // Rolls come and go with each setup, so subscribing to one directly would lose the haptics with
  // it.
  DezezoViriMainController& main = *FindInScenes<DezezoViriMainController>();
  main.OnRollJump.AddListener({this, vibrating(RollJumpHapticType)});
  main.OnRollBounce.AddListener({this, vibrating(RollBounceHapticType)});
  main.OnRollLand.AddListener({this, vibrating(RollLandHapticType)});
  main.OnBouncerBoxHit.AddListener({this, vibrating(BouncerBoxHitHapticType)});
  CurrencyPickupController::OnCurrencyPickedUp->AddListener({this, vibrating(CoinPickupHapticType)});
}
