#pragma once

#include "Engine/Math/Color.h"
#include "Engine/Math/Vector.h"
#include "Engine/Scene/Component.h"

namespace engine {

class Canvas;
class Material;
class Rectangle;
class Sprite;
class Texture;
class InterfaceMesh;

// Anything that is drawn on a canvas, in its rectangle; it gets one if it has none. Fields may be written at any time.
class Graphic : public Component {
 public:
  engine::Color Color = engine::Color::White;
  Ref<engine::Material> Material;  // none: plain
  bool TakesPointer = true;        // off: touches pass through

  float GetAlpha() const { return Color.a; }
  void SetAlpha(float alpha) { Color.a = alpha; }
  void SetColor(const engine::Color& color) { Color = color; }
  Rectangle& GetRectangle() const;

  COMPONENT(Graphic, Component)

  // --------------------------------------------------------------------------------------- for the drawing of canvases
  // A number that changes whenever the shape would.
  virtual unsigned long long GetFingerprint() const;
  virtual void Build(InterfaceMesh& mesh) const {}

 protected:
  void OnCreated() override;
  void OnReset() override;
};

enum class ImageKind {
  Simple,  // the whole sprite, stretched
  Sliced,  // its borders keep their size
  Tiled,
  Filled,  // as much of it as FillAmount says
};
enum class FillMethod { Horizontal, Vertical, Radial };

// A sprite, or without one a coloured shape: rounded, shaded and framed, so that panels and buttons need no pictures.
//
//   Image: { Color: "#3fa9f5", Radius: 24, Shade: 0.8, Border: 6, BorderColor: white }
class Image : public Graphic {
 public:
  Ref<engine::Sprite> Sprite;
  ImageKind Kind = ImageKind::Simple;
  FillMethod Method = FillMethod::Horizontal;
  int FillOrigin = 0;  // from the left or bottom, 1 from the right or top; radial: bottom, right, top, left
  bool FillClockwise = true;
  float FillAmount = 1;  // 0 to 1; less shows as nothing, more as all
  bool PreservesAspect = false;

  float Radius = 0;  // of the corners; as large as can be makes a pill or a circle
  float Shade = 1;   // brightness at the lower edge; the upper one has the full colour
  float Border = 0;  // width of the frame, inside the rectangle
  engine::Color BorderColor = engine::Color::White;

  void SetSprite(const Ref<engine::Sprite>& sprite) { Sprite = sprite; }
  void SetFillAmount(float amount) { FillAmount = amount; }
  void SetNativeSize();  // the rectangle becomes as large as the sprite

  COMPONENT(Image, Graphic)
  unsigned long long GetFingerprint() const override;
  void Build(InterfaceMesh& mesh) const override;
};

// Any texture, also one that is drawn into.
class RawImage : public Graphic {
 public:
  Ref<engine::Texture> Texture;
  Vector2 Offset;      // of the part that is shown, 0 to 1 from the bottom left
  Vector2 Part{1, 1};  // its size; above 1 repeats

  COMPONENT(RawImage, Graphic)
  unsigned long long GetFingerprint() const override;
  void Build(InterfaceMesh& mesh) const override;
};

// Beside a graphic: a copy of it, moved, below it.
class Shadow : public Component {
 public:
  engine::Color Color{0, 0, 0, 0.5f};
  Vector2 Offset{0, -4};

  void SetColor(const engine::Color& color) { Color = color; }
  COMPONENT(Shadow, Component)
};

// Beside a graphic: an even line around it. Makes labels legible on any ground.
class Outline : public Component {
 public:
  engine::Color Color = engine::Color::Black;
  float Width = 3;

  void SetColor(const engine::Color& color) { Color = color; }
  COMPONENT(Outline, Component)
};

}  // namespace engine
