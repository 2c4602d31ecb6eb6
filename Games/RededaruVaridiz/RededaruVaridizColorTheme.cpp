/*
 * Blends materials, fog and ambient light between two palettes, there and back, as the player
 * crosses the trigger. A single share drives it all: a crossing starts a routine that moves the
 * share, and ChangeColor writes the result out. The trigger jumps ahead at once, while the blend
 * is still running.
 */
#include "Games/RededaruVaridiz/RededaruVaridizColorTheme.h"

#include "Engine/Platform/Log.h"
#include "Engine/Rendering/Environment.h"
#include "ZidFramework/Play/Motions.h"

using namespace engine;

DESCRIBE(RededaruVaridiz_ColorThemeChange, FIELDS(ChangePositionsZ, TexturePairsForMaterials, MaterialsLerp,
                                                  MaterialsColor, PaletteList, PaletteSwapTime, IsPaletteChangeNext))

bool RededaruVaridiz_ColorThemeChange::HasPalettes() const {
  // ChangeColor reads indexes 0 to 7 of both palettes, so shorter lists must not get through.
  // Further palettes are ignored.
  return MaterialsColor.size() >= 2 && MaterialsColor[0] && MaterialsColor[1] && PaletteList.size() >= 2 &&
         PaletteList[0].ColorList.size() >= 8 && PaletteList[1].ColorList.size() >= 8;
}

void RededaruVaridiz_ColorThemeChange::OnFirstFrame() {
  if (!HasPalettes()) LogError("A colour theme needs two materials and two palettes of eight colours");
  ChangeColor(0);
  MoveOn();
  for (const ColorTextures& pair : TexturePairsForMaterials) {
    pair.Material->SetTexture("_MainTex", pair.TextureA);
    pair.Material->SetTexture("_OtherTex", pair.TextureB);
    pair.Material->SetColor("_Color", pair.ColorA);
    pair.Material->SetColor("_OtherColor", pair.ColorB);
  }
}

void RededaruVaridiz_ColorThemeChange::MoveOn() {
  if (ChangePositionsZ.empty()) return;
  // Once the list is used up the trigger stays at the first place: 50, 100, 150 are followed by 50
  // from then on.
  GetTransform().SetPosition({0, 0, ChangePositionsZ[_currentPosZ < std::ssize(ChangePositionsZ) ? _currentPosZ : 0]});
}

void RededaruVaridiz_ColorThemeChange::OnTriggerEnter(Collider& other) {
  if (other.GetObject().Tag != "Player") return;
  StartRoutine(ColorLerpSwap(IsPaletteChangeNext ? 1 : 0));
  ++_currentPosZ;
  MoveOn();
}

Routine RededaruVaridiz_ColorThemeChange::ColorLerpSwap(int num) {
  // Towards palette 0 the share runs backwards, so at t 0.25 it is 0.75.
  co_await Glide(PaletteSwapTime, [&](float t) { ChangeColor(num == 1 ? t : 1 - t); });
  // The direction turns only when the blend is over, so the places should lie further apart than
  // the player gets in PaletteSwapTime.
  IsPaletteChangeNext = num == 0;
}

void RededaruVaridiz_ColorThemeChange::ChangeColor(float share) {
  // Done before the palette check, so these materials blend even when the palettes are incomplete.
  for (const Ref<Material>& material : MaterialsLerp)
    if (material) material->SetFloat("_Lerp", share);
  if (!HasPalettes()) return;
  const auto mixed = [&](int i) { return Lerp(PaletteList[0].ColorList[i], PaletteList[1].ColorList[i], share); };
  MaterialsColor[0]->SetColor("_Color", mixed(0));
  MaterialsColor[1]->SetColor("_Color1", mixed(1));
  MaterialsColor[1]->SetColor("_Color2", mixed(2));
  MaterialsColor[1]->SetColor("_Color3", mixed(3));
  EnvironmentSettings& environment = Environment::Current();
  environment.FogColor = mixed(4);
  environment.AmbientSky = mixed(5);
  environment.AmbientEquator = mixed(6);
  environment.AmbientGround = mixed(7);
}

DESCRIBE(RededaruVaridiz_ColorThemeChange::Palette, FIELDS(ColorList))
DESCRIBE(RededaruVaridiz_ColorThemeChange::ColorTextures, FIELDS(Material, ColorA, ColorB, TextureA, TextureB))
