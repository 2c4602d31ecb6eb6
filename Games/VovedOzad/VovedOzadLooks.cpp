/*
 * Carries colours between a scheme asset and the scene's materials, line, trail and interface, and
 * can dress the scene in a preset look. Applying and caching are near mirror images: one writes
 * the scheme's fields into the scene, the other fills them from it. The preset code doesn't write
 * colours itself; it hands a set of schemes to the colour manager and switches effects, the ball's
 * hopping and the camera's place.
 */
#include "Games/VovedOzad/VovedOzadLooks.h"

#include "ZidFramework/Components/Movers.h"
#include "ZidFramework/Core/CameraManager.h"

using namespace engine;

DESCRIBE(ColorData_VovedOzad, FIELDS(BackgroundGradient, CDSS_Ball, CDSS_Cannon, CannonTopUnlitColor, FloorTrackColor,
                                     CDSS_Glass, CDSS_Ring, UIColor, BlinkMultiplyTextureGradient))
DESCRIBE(ColorDataSO_VovedOzad, FIELDS(ColorData))
DESCRIBE(ColorData)
DESCRIBE(ColorDataSO, FIELDS(ColorDataVovedOzad, ColorData), OPERATIONS(Apply))
DESCRIBE(SceneColorInfoMono_VovedOzad,
         FIELDS(BackgroundLineRenderer, BallTemplateTrailRenderer, BallMaterial, CannonMaterial, CannonTopMaterial,
                FloorTrackMaterial, GlassMaterial, RingMaterial, UIGraphicsList))
DESCRIBE(VovedOzadTestVideoFeaturesManager,
         FIELDS(FeatureMode, CDMDefault, CDMDark, CDMNonTransparent, CDMDarkNonTransparent, VFXBallFire, VFXGlassKnock,
                BallTemplate, CameraTransformRootDefault, CameraTransformRootShifted))

void SceneColorInfoMono_VovedOzad::SetCurrentColorDataToScene(const Ref<ColorDataBaseSO>& cd, bool isFromDestroy) {
  const auto scheme = Cast<ColorDataSO_VovedOzad>(cd);
  // A scheme of another type is passed over, and the scene keeps its colours.
  if (!scheme) return;
  const ColorData_VovedOzad& colors = scheme->ColorData;
  // The background line is left alone when the call comes from a teardown; the materials are still
  // written.
  if (!isFromDestroy) BackgroundLineRenderer->Colors = colors.BackgroundGradient;
  for (const auto& graphic : UIGraphicsList)
    if (graphic) graphic->Color = colors.UIColor;
  colors.CDSS_Ball.ApplyToMaterial(*BallMaterial);
  colors.CDSS_Cannon.ApplyToMaterial(*CannonMaterial);
  colors.CDSS_Glass.ApplyToMaterial(*GlassMaterial);
  colors.CDSS_Ring.ApplyToMaterial(*RingMaterial);
  CannonTopMaterial->SetColor(colors.CannonTopUnlitColor);
  FloorTrackMaterial->SetColor(colors.FloorTrackColor);
  // The trail has no colour of its own in the scheme and follows the ball's diffuse colour.
  if (BallTemplateTrailRenderer) BallTemplateTrailRenderer->SetColorFade(colors.CDSS_Ball.DiffuseColor);
}

void SceneColorInfoMono_VovedOzad::CacheColorsToColorDataSO(const Ref<ColorDataBaseSO>& cd) {
  const auto scheme = Cast<ColorDataSO_VovedOzad>(cd);
  if (!scheme) return;
  // The scheme is reset first, so whatever isn't read below falls back to its default. That
  // includes BlinkMultiplyTextureGradient, which has no source in the scene.
  ColorData_VovedOzad& colors = scheme->ColorData = {};
  colors.BackgroundGradient = BackgroundLineRenderer->Colors;
  // Applying gives all the graphics one colour, so the first can speak for the rest. With an empty
  // list the colour stays white.
  if (!UIGraphicsList.empty()) colors.UIColor = UIGraphicsList.front()->Color;
  colors.CDSS_Ball.CacheFromMaterial(*BallMaterial);
  colors.CDSS_Cannon.CacheFromMaterial(*CannonMaterial);
  colors.CDSS_Glass.CacheFromMaterial(*GlassMaterial);
  colors.CDSS_Ring.CacheFromMaterial(*RingMaterial);
  colors.CannonTopUnlitColor = CannonTopMaterial->GetColor("_Color");
  colors.FloorTrackColor = FloorTrackMaterial->GetColor("_Color");
}

void VovedOzadTestVideoFeaturesManager::OnCreated() {
  // One row for each mode, in order: schemes, effects, hopping ball, camera root. Mode 3 is the
  // only one with the shifted camera.
  const struct {
    Ref<ColorDataManager> schemes;
    bool hasEffects, ballHops;
    Ref<Transform> cameraRoot;
  } modes[] = {{CDMDefault, false, true, CameraTransformRootDefault},
               {CDMDark, false, false, CameraTransformRootDefault},
               {CDMDefault, false, false, CameraTransformRootShifted},
               {CDMNonTransparent, true, false, CameraTransformRootDefault},
               {CDMDarkNonTransparent, true, true, CameraTransformRootDefault}};
  if (FeatureMode < 1 || FeatureMode > std::ssize(modes)) return;
  // Modes count from 1 and rows from 0, so mode 5 reads row 4. The range test above must come
  // first.
  const auto& mode = modes[FeatureMode - 1];
  ColorRuntimeManager::Instance->ColorDataManager = mode.schemes;
  VFXBallFire->SetActive(mode.hasEffects);
  VFXGlassKnock->SetActive(mode.hasEffects);
  // The change is made to the template, not to a ball in play.
  BallTemplate->Find<ChangeYByTime>()->SetEnabled(mode.ballHops);
  Transform& camera = *CameraManager::Instance->CameraTransform;
  camera.SetParent(mode.cameraRoot);
  // Cleared after the new parent is set, so the camera lands exactly on the root; done before, it
  // would keep an offset from it.
  camera.SetLocalPosition({});
  camera.SetLocalRotation(Quaternion::Identity);
}
