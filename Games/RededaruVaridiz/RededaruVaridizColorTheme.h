#pragma once

#include "Engine/Physics/Physics.h"
#include "Engine/Rendering/Material.h"

// A trigger across the track. Each time the warrior passes, the scene blends to the other of two palettes, and the
// trigger goes on to its next place.
class RededaruVaridiz_ColorThemeChange : public engine::Component {
 public:
  struct Palette {
    // "_Color" of the first of MaterialsColor; "_Color1" to 3 of the second; the fog; ambient sky, equator and ground.
    std::vector<engine::Color> ColorList;
    RECORD(Palette)
  };
  struct ColorTextures {
    engine::Ref<engine::Material> Material;
    engine::Color ColorA, ColorB;
    engine::Ref<engine::Texture> TextureA, TextureB;
    RECORD(ColorTextures)
  };

  std::vector<float> ChangePositionsZ;
  std::vector<ColorTextures> TexturePairsForMaterials;
  std::vector<engine::Ref<engine::Material>> MaterialsLerp;  // their "_Lerp" goes from 0 to 1
  std::vector<engine::Ref<engine::Material>> MaterialsColor;
  std::vector<Palette> PaletteList;
  float PaletteSwapTime = 1;        // seconds
  bool IsPaletteChangeNext = true;  // the next blend goes to palette 1

  void OnFirstFrame() override;
  void OnTriggerEnter(engine::Collider& other) override;
  void OnDestroyed() override { ChangeColor(0); }

 private:
  bool HasPalettes() const;
  void MoveOn();
  void ChangeColor(float share);  // 0 is the first palette, 1 the second
  engine::Routine ColorLerpSwap(int num);

  int _currentPosZ = 0;
  COMPONENT(RededaruVaridiz_ColorThemeChange, engine::Component)
};
