/*
 * Carries a table game's colours both ways between its scheme and the scene: the gradient of the
 * background line and the table's material. A scheme for which FindColors gives none changes
 * nothing.
 */
#include "ZidFramework/Play/TableColors.h"

using namespace engine;

DESCRIBE(TableColorData, FIELDS(BackgroundGradient, CDSS_Table))
DESCRIBE(TableSceneColorInfo, FIELDS(BackgroundLineRenderer, TableMaterial))

void TableSceneColorInfo::SetCurrentColorDataToScene(const Ref<ColorDataBaseSO>& cd, bool isFromDestroy) {
  const TableColorData* colors = FindColors(cd);
  if (!colors) return;
  // On destroy the line renderer is not touched; only the material is set.
  if (!isFromDestroy) BackgroundLineRenderer->Colors = colors->BackgroundGradient;
  SetFromCDSSToMaterial(colors->CDSS_Table, *TableMaterial);
}

void TableSceneColorInfo::CacheColorsToColorDataSO(const Ref<ColorDataBaseSO>& cd) {
  TableColorData* colors = FindColors(cd);
  if (!colors) return;
  *colors = {};
  colors->BackgroundGradient = BackgroundLineRenderer->Colors;
  CacheFromMaterialToCDSS(*TableMaterial, colors->CDSS_Table);
}
