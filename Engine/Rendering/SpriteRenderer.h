#pragma once

#include "Engine/Rendering/Renderer.h"

namespace engine {

enum class MaskInteraction { None, VisibleInside, VisibleOutside };

// Shows a sprite in the object's x-y plane.
class SpriteRenderer : public Renderer {
 public:
  engine::Ref<engine::Sprite> Sprite;
  engine::Color Color = engine::Color::White;
  bool FlipX = false;
  bool FlipY = false;
  Vector2 Size;  // in units: stretches the sprite by its border; its own size if left at 0
  MaskInteraction Masks = MaskInteraction::None;

  void SetSprite(const engine::Ref<engine::Sprite>& sprite) { Sprite = sprite; }
  void SetColor(const engine::Color& color) { Color = color; }
  Bounds GetBounds() const override;
  void AddTriangles(const Camera& camera, DrawnTriangles& to) const override;
  const Texture* GetDrawnTexture() const override;
  const Material& GetPlainMaterial() const override;

  COMPONENT(SpriteRenderer, Renderer)
};

// Where its sprite is, sprites that ask for it are shown or hidden; with a custom range only those whose sorting order
// is above BackOrder and not above FrontOrder.
class SpriteMask : public Renderer {
 public:
  engine::Ref<engine::Sprite> Sprite;
  float AlphaCutoff = 0.2f;
  bool HasCustomRange = false;
  int FrontOrder = 0;
  int BackOrder = 0;

  Bounds GetBounds() const override;
  void AddTriangles(const Camera& camera, DrawnTriangles& to) const override;
  const Texture* GetDrawnTexture() const override;

  COMPONENT(SpriteMask, Renderer)
};

}  // namespace engine
