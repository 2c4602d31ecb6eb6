#pragma once

#include "ZidFramework/Effects/ColorSchemes.h"

// The look of the background.
struct ColorData_Zuruviz {
  engine::Color Color = engine::Color::White;
  engine::Ref<engine::Texture> Texture;
  engine::Vector2 Tiling{1, 1};
  RECORD(ColorData_Zuruviz)
};

// That look as a scheme.
class ColorDataSO_Zuruviz : public ColorDataBaseSO {
 public:
  ColorData_Zuruviz ColorData;
  ASSET(ColorDataSO_Zuruviz, ColorDataBaseSO)
};

// Puts a scheme onto the background.
class SceneColorInfoMono_Zuruviz : public SceneColorInfoBaseMono {
 public:
  engine::Ref<engine::Material> BackgroundMaterial;

  void SetCurrentColorDataToScene(const engine::Ref<ColorDataBaseSO>& cd, bool isFromDestroy) override;
  void CacheColorsToColorDataSO(const engine::Ref<ColorDataBaseSO>& cd) override;
  COMPONENT(SceneColorInfoMono_Zuruviz, SceneColorInfoBaseMono)
};
