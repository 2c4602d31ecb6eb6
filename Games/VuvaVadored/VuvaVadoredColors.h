/*
 * Holds a level's colours as plain data, wraps them in an asset, and declares the scene component
 * that carries them to and from the materials. The asset is handed over as its base type, so the
 * component has to check its kind before it can reach the colours.
 */
#pragma once

#include "Engine/Rendering/Material.h"
#include "ZidFramework/Effects/ColorSchemes.h"
#include "ZidFramework/Effects/MaterialColors.h"

// The colours of a level.
struct ColorData_VuvaVadored {
  // Each set goes with the material of the same name; a fourth would need its own line in both
  // copying directions.
  ColorDataStandardShader CDSS_Track, CDSS_SideFloor, CDSS_Boxes;
  RECORD(ColorData_VuvaVadored)
};

class ColorDataSO_VuvaVadored : public ColorDataBaseSO {
 public:
  ColorData_VuvaVadored ColorData;
  ASSET(ColorDataSO_VuvaVadored, ColorDataBaseSO)
};

// Writes them into the three materials that the course's pieces share.
class SceneColorInfoMono_VuvaVadored : public SceneColorInfoBaseMono {
 public:
  // Set all three before either copy runs, as both dereference them.
  engine::Ref<engine::Material> TrackMaterial, SideFloorMaterial, BoxesMaterial;

  void SetCurrentColorDataToScene(const engine::Ref<ColorDataBaseSO>& cd, bool isFromDestroy) override;
  void CacheColorsToColorDataSO(const engine::Ref<ColorDataBaseSO>& cd) override;

  static void SetFromCDSSToMaterial(const ColorDataStandardShader& s, engine::Material& m) { s.ApplyToMaterial(m); }
  static void SetFromCDSSRToMaterial(const ColorDataSurfaceSpecularRim& s, engine::Material& m) {
    s.ApplyToMaterial(m);
  }
  static void CacheFromMaterialToCDSS(const engine::Material& m, ColorDataStandardShader& s) { s.CacheFromMaterial(m); }
  static void CacheFromMaterialToCDSSR(const engine::Material& m, ColorDataSurfaceSpecularRim& s) {
    s.CacheFromMaterial(m);
  }

 private:
  // The pointer leads into the asset itself, so writing through it changes the scheme.
  ColorData_VuvaVadored* FindColors(
      const engine::Ref<ColorDataBaseSO>& cd) const;  // none, and logged, in another game's scheme
  COMPONENT(SceneColorInfoMono_VuvaVadored, SceneColorInfoBaseMono)
};
