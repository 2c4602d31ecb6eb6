/*
 * Holds the colours of a scheme, the assets that store them, and the components that bring them
 * into a scene. A scheme asset wraps a plain record, which the scene component reads or fills as a
 * whole. The older asset holds a record derived from the same one, so converting is a copy of the
 * shared part. The filming component works apart from these and picks among managers of schemes.
 */
#pragma once

#include "Engine/Interface/Graphic.h"
#include "Engine/Rendering/LineRenderer.h"
#include "ZidFramework/Components/MaterialSwaps.h"
#include "ZidFramework/Effects/ColorSchemes.h"
#include "ZidFramework/Effects/MaterialColors.h"

struct ColorData_VovedOzad {
  engine::Gradient BackgroundGradient;
  ColorDataStandardShader CDSS_Ball;  // its trail too
  ColorDataStandardShader CDSS_Cannon;
  engine::Color CannonTopUnlitColor = engine::Color::White;
  engine::Color FloorTrackColor = engine::Color::White;
  ColorDataStandardShader CDSS_Glass;
  ColorDataStandardShader CDSS_Ring;
  engine::Color UIColor = engine::Color::White;
  engine::Gradient BlinkMultiplyTextureGradient;  // only kept
  RECORD(ColorData_VovedOzad)
};

class ColorDataSO_VovedOzad : public ColorDataBaseSO {
 public:
  ColorData_VovedOzad ColorData;
  ASSET(ColorDataSO_VovedOzad, ColorDataBaseSO)
};

// The older form of a scheme, kept so that old assets can be converted.
struct ColorData : ColorData_VovedOzad {
  // Returning the base type cuts the copy down to the fields that the newer scheme knows.
  ColorData_VovedOzad DeepCopy() const { return *this; }
  RECORD(ColorData, ColorData_VovedOzad)
};

class ColorDataSO : public ColorDataBaseSO {
 public:
  // Must be assigned before Apply() runs, which follows it without a test.
  engine::Ref<ColorDataSO_VovedOzad> ColorDataVovedOzad;  // to be filled
  ::ColorData ColorData;

  // Overwrites the whole target scheme, including whatever was edited there before.
  void Apply() { ColorDataVovedOzad->ColorData = ColorData.DeepCopy(); }
  ASSET(ColorDataSO, ColorDataBaseSO)
};

// Writes a scheme into the scene, and reads one from it.
class SceneColorInfoMono_VovedOzad : public SceneColorInfoBaseMono {
 public:
  engine::Ref<engine::LineRenderer> BackgroundLineRenderer;
  // May be left empty; it is tested before use, while the line and the materials are needed.
  engine::Ref<SetTrailColor> BallTemplateTrailRenderer;
  // The colours go into the material itself, so they show on whatever shares it.
  engine::Ref<engine::Material> BallMaterial;
  engine::Ref<engine::Material> CannonMaterial;
  engine::Ref<engine::Material> CannonTopMaterial;
  engine::Ref<engine::Material> FloorTrackMaterial;
  engine::Ref<engine::Material> GlassMaterial;
  engine::Ref<engine::Material> RingMaterial;
  // Empty entries are skipped when a scheme is applied, but caching reads the first one, so that
  // one must be set.
  std::vector<engine::Ref<engine::Graphic>> UIGraphicsList;

  // A cd of another scheme type changes nothing, here and in the method below.
  void SetCurrentColorDataToScene(const engine::Ref<ColorDataBaseSO>& cd, bool isFromDestroy) override;
  void CacheColorsToColorDataSO(const engine::Ref<ColorDataBaseSO>& cd) override;
  COMPONENT(SceneColorInfoMono_VovedOzad, SceneColorInfoBaseMono)
};

// Dresses the scene in one of five looks, for filming.
class VovedOzadTestVideoFeaturesManager : public engine::Component {
 public:
  int FeatureMode = 1;  // 1 to 5; any other leaves the scene as it is
  engine::Ref<ColorDataManager> CDMDefault;
  engine::Ref<ColorDataManager> CDMDark;
  engine::Ref<ColorDataManager> CDMNonTransparent;
  engine::Ref<ColorDataManager> CDMDarkNonTransparent;
  // This and the knock effect are switched together, on in modes 4 and 5 and off in 1 to 3.
  engine::Ref<engine::SceneObject> VFXBallFire;
  engine::Ref<engine::SceneObject> VFXGlassKnock;
  engine::Ref<engine::SceneObject> BallTemplate;
  // The camera becomes a child of the chosen root and takes over its position and rotation.
  engine::Ref<engine::Transform> CameraTransformRootDefault;
  engine::Ref<engine::Transform> CameraTransformRootShifted;

  void OnCreated() override;
  COMPONENT(VovedOzadTestVideoFeaturesManager, engine::Component)
};
