#pragma once

#include <memory>

#include "Engine/Math/Color.h"
#include "Engine/Math/Vector.h"
#include "Engine/Scene/Component.h"

namespace engine {

class Material;
class Rectangle;
class Sprite;
class Texture;
struct Shape;
struct ShapeLayer;
class Rect;

// Anything that is drawn on a canvas, in its rectangle; it gets one if it has none. Fields may be written at any time.
class Graphic : public Component {
 public:
  engine::Color Color = engine::Color::White;
  Ref<engine::Material> Material;  // its main colour multiplies the graphic's, its main texture replaces it
  bool TakesPointer = true;        // off: touches pass through

  void SetColor(const engine::Color& color) { Color = color; }
  float GetAlpha() const { return Color.a; }
  void SetAlpha(float alpha) { Color.a = alpha; }
  Rectangle& GetRectangle() const;
  virtual Vector2 GetNaturalSize() const { return {100, 100}; }  // of a rectangle that has no size of its own

  COMPONENT(Graphic, Component)

  void OnCreated() override;
  void OnReset() override;

 protected:
  friend class CanvasPainter;
  Graphic();
  ~Graphic() override;
  // A number that changes whenever the shape does, its colour aside; and the shape, in the transform's own space.
  virtual unsigned long long GetFingerprint() const = 0;
  virtual void Build(Shape& shape, const ShapeLayer& layer) const = 0;

 private:
  std::unique_ptr<Shape> _shape;  // as last drawn
};

enum class FillMethod { Horizontal, Vertical, Radial };

// A sprite, or without one a coloured shape: rounded, shaded and framed, so that panels and buttons need no pictures.
// A sprite with a border keeps the border's width when it is stretched.
//
//   Image: { Color: "#3fa9f5", Radius: 24, Shade: 0.8, Depth: 10 }
class Image : public Graphic {
 public:
  Ref<engine::Sprite> Sprite;
  bool KeepsAspect = false;  // the sprite isn't stretched out of shape

  float FillAmount = 1;  // the part that is seen; below 0 shows nothing, above 1 all
  engine::FillMethod FillMethod = engine::FillMethod::Horizontal;
  int FillOrigin = 0;  // 0 left or bottom, 1 right or top; radial: 0 bottom, 1 right, 2 top, 3 left
  bool FillsClockwise = true;

  float Radius = 0;  // of the corners; as large as can be makes a pill or a circle
  float Shade = 1;   // brightness at the lower edge, where 1 is the full colour that the upper one has
  float Frame = 0;   // width of the edge that has a colour of its own
  engine::Color FrameColor = engine::Color::White;
  float Depth = 0;  // height of the darker side below the face, as of a thick key seen from above

  void SetSprite(const Ref<engine::Sprite>& sprite) { Sprite = sprite; }
  void SetFillAmount(float amount) { FillAmount = amount; }
  void SetNativeSize();  // the rectangle becomes as large as the sprite
  Vector2 GetNaturalSize() const override;

  COMPONENT(Image, Graphic)

 protected:
  unsigned long long GetFingerprint() const override;
  void Build(Shape& shape, const ShapeLayer& layer) const override;

 private:
  void DrawBlock(Shape& shape, const Rect& rect, const ShapeLayer& layer) const;
  void DrawFace(Shape& shape, const Rect& rect, const ShapeLayer& layer) const;
  void CutToFill(Shape& shape, std::size_t firstIndex, const Rect& rect) const;
};

// Any texture, also one that is drawn into.
class RawImage : public Graphic {
 public:
  Ref<engine::Texture> Texture;
  Vector2 Offset;      // of the part that is shown, 0 to 1 from the texture's bottom left
  Vector2 Part{1, 1};  // its size; more than 1 repeats

  void SetTexture(const Ref<engine::Texture>& texture) { Texture = texture; }
  Vector2 GetNaturalSize() const override;

  COMPONENT(RawImage, Graphic)

 protected:
  unsigned long long GetFingerprint() const override;
  void Build(Shape& shape, const ShapeLayer& layer) const override;
};

// Beside a graphic: draws its outline below it once more.
class GraphicEffect : public Component {
 public:
  engine::Color Color{0, 0, 0, 0.5f};

  void SetColor(const engine::Color& color) { Color = color; }
  COMPONENT(GraphicEffect, Component)
};

class Shadow : public GraphicEffect {
 public:
  Vector2 Offset{0, -4};
  float Softness = 0;  // width of its soft edge, for shapes without a sprite

  COMPONENT(Shadow, GraphicEffect)
};

// An even line around it: makes labels legible on any ground.
class Outline : public GraphicEffect {
 public:
  float Width = 3;

  Outline() { Color = engine::Color::Black; }
  COMPONENT(Outline, GraphicEffect)
};

}  // namespace engine
