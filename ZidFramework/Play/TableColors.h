#pragma once

#include "Engine/Rendering/LineRenderer.h"
#include "ZidFramework/Effects/ColorSchemes.h"
#include "ZidFramework/Effects/MaterialColors.h"

// The colours of a game that is played on a table before a gradient. Its own record and adapter derive from these.
struct TableColorData {
  engine::Gradient BackgroundGradient;
  ColorDataStandardShader CDSS_Table;
  RECORD(TableColorData)
};

class TableSceneColorInfo : public SceneColorInfoBaseMono {
 public:
  engine::Ref<engine::LineRenderer> BackgroundLineRenderer;
  engine::Ref<engine::Material> TableMaterial;

  void SetCurrentColorDataToScene(const engine::Ref<ColorDataBaseSO>& cd, bool isFromDestroy) override;
  void CacheColorsToColorDataSO(const engine::Ref<ColorDataBaseSO>& cd) override;
  static void SetFromCDSSToMaterial(const ColorDataStandardShader& s, engine::Material& m) { s.ApplyToMaterial(m); }
  static void CacheFromMaterialToCDSS(const engine::Material& m, ColorDataStandardShader& s) { s.CacheFromMaterial(m); }

 protected:
  virtual TableColorData* FindColors(
      const engine::Ref<ColorDataBaseSO>& cd) const = 0;  // none in another game's scheme
  COMPONENT(TableSceneColorInfo, SceneColorInfoBaseMono)
};
