/*
 * Copies the three colour sets of a level between a scheme asset and the scene's materials, one
 * way to show a scheme and the other way to record it. Both directions start in FindColors, and a
 * scheme of another kind ends the call with nothing changed.
 */
#include "Games/VuvaVadored/VuvaVadoredColors.h"

#include "Engine/Platform/Log.h"

using namespace engine;

DESCRIBE(ColorData_VuvaVadored, FIELDS(CDSS_Track, CDSS_SideFloor, CDSS_Boxes))
DESCRIBE(ColorDataSO_VuvaVadored, FIELDS(ColorData))
DESCRIBE(SceneColorInfoMono_VuvaVadored, FIELDS(TrackMaterial, SideFloorMaterial, BoxesMaterial))

ColorData_VuvaVadored* SceneColorInfoMono_VuvaVadored::FindColors(const Ref<ColorDataBaseSO>& cd) const {
  if (const auto scheme = Cast<ColorDataSO_VuvaVadored>(cd)) return &scheme->ColorData;
  // The type's name is read only if there is a scheme, so a null one is reported as "none".
  Log(LogLevel::Error, Join("Not a colour scheme of this game: ", cd ? std::string(cd->GetType().name) : "none"), this);
  return nullptr;
}

void SceneColorInfoMono_VuvaVadored::SetCurrentColorDataToScene(const Ref<ColorDataBaseSO>& cd, bool isFromDestroy) {
  const ColorData_VuvaVadored* colors = FindColors(cd);
  if (!colors) return;
  colors->CDSS_Track.ApplyToMaterial(*TrackMaterial);
  colors->CDSS_SideFloor.ApplyToMaterial(*SideFloorMaterial);
  colors->CDSS_Boxes.ApplyToMaterial(*BoxesMaterial);
}

void SceneColorInfoMono_VuvaVadored::CacheColorsToColorDataSO(const Ref<ColorDataBaseSO>& cd) {
  ColorData_VuvaVadored* colors = FindColors(cd);
  if (!colors) return;
  *colors = {};
  // The scheme has just been reset, so whatever the caching leaves unwritten holds its default and
  // not an earlier recording.
  colors->CDSS_Track.CacheFromMaterial(*TrackMaterial);
  colors->CDSS_SideFloor.CacheFromMaterial(*SideFloorMaterial);
  colors->CDSS_Boxes.CacheFromMaterial(*BoxesMaterial);
}
