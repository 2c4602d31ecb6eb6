/*
 * Carries the background's colour, texture and tiling from a scheme asset to the material, and
 * back from the material into the asset.
 */
#include "Games/Zuruviz/ZuruvizColors.h"

using namespace engine;

DESCRIBE(ColorData_Zuruviz, FIELDS(Color, Texture, Tiling))
DESCRIBE(ColorDataSO_Zuruviz, FIELDS(ColorData))
DESCRIBE(SceneColorInfoMono_Zuruviz, FIELDS(BackgroundMaterial))

void SceneColorInfoMono_Zuruviz::SetCurrentColorDataToScene(const Ref<ColorDataBaseSO>& cd, bool isFromDestroy) {
  const auto scheme = Cast<ColorDataSO_Zuruviz>(cd);
  // A scheme of another type leaves the background as it is.
  if (!scheme) return;
  BackgroundMaterial->SetColor(scheme->ColorData.Color);
  BackgroundMaterial->SetTexture(scheme->ColorData.Texture);
  BackgroundMaterial->SetTextureScale(scheme->ColorData.Tiling);
}

void SceneColorInfoMono_Zuruviz::CacheColorsToColorDataSO(const Ref<ColorDataBaseSO>& cd) {
  // The values are listed in the order of the fields in ColorData_Zuruviz.
  if (const auto scheme = Cast<ColorDataSO_Zuruviz>(cd))
    scheme->ColorData = {BackgroundMaterial->GetColor(), BackgroundMaterial->GetTexture(),
                         BackgroundMaterial->GetTextureScale()};
}
