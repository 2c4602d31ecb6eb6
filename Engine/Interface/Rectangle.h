#pragma once

#include <array>
#include <optional>

#include "Engine/Math/Geometry.h"
#include "Engine/Scene/Component.h"

namespace engine {

class Canvas;

// The part of the surrounding rectangle that a rectangle keeps to, 0 to 1 from the bottom left. Where its corners lie
// apart, the rectangle grows with its surroundings.
//
// In content [left, bottom, right, top], or a name: Center Top Bottom Left Right TopLeft TopRight BottomLeft
// BottomRight; Stretch fills everything, StretchTop, StretchBottom and StretchMiddle the width, StretchLeft,
// StretchRight and StretchCenter the height.
struct Anchors {
  Vector2 Min{0.5f, 0.5f};
  Vector2 Max{0.5f, 0.5f};
  bool operator==(const Anchors&) const = default;
};
ENGINE_PLAIN_VALUE(Anchors)

// Where an interface object is and how large, beside its transform, which it drives. Lengths are those of the canvas.
//
//   Pause:
//     components:
//       Rectangle: { Anchor: TopRight, Position: [-20, -20], Size: [96, 96] }
//
// Moving the transform is as good as moving the rectangle: each follows the other at once. On an overlay canvas the
// transform's world position is the pivot's place on the screen, in pixels from the bottom left.
class Rectangle : public Component {
 public:
  // In content also `Margins: [left, bottom, right, top]`, kept free within the anchored part, and `Size`, which counts
  // from there: with `Anchor: Stretch` alone all is filled.
  const Anchors& GetAnchor() const { return _anchor; }
  void SetAnchor(const Anchors& anchor);
  // The point of itself that is placed, 0 to 1 from its bottom left. Until it is set, that of its anchor: what keeps to
  // the top left corner is placed by its own top left corner.
  Vector2 GetPivot() const;
  void SetPivot(const Vector2& pivot);

  Vector2 GetPosition() const;  // of the pivot, from where the anchor holds it
  void SetPosition(const Vector2& position);
  Vector2 GetSize() const;  // as it is now, whatever the anchor
  void SetSize(const Vector2& size);
  float GetWidth() const { return GetSize().x; }
  float GetHeight() const { return GetSize().y; }
  void SetWidth(float width) { SetSize({width, GetSize().y}); }
  void SetHeight(float height) { SetSize({GetSize().x, height}); }

  Rect GetRect() const;                       // in its transform's own space
  std::array<Vector3, 4> GetCorners() const;  // in the world: bottom left, top left, top right, bottom right
  Ref<Canvas> GetCanvas() const;              // the outermost one that it lies on

  // From a place on the screen, in pixels, to one in the transform's own space; nothing if the canvas is seen edge-on
  // or lies behind the camera.
  std::optional<Vector2> ToLocalPoint(const Vector2& screenPoint) const;
  bool Contains(const Vector2& screenPoint) const;

  COMPONENT(Rectangle, Component)

 protected:
  void OnCreated() override;
  void OnReset() override;

 private:
  friend class Canvas;
  Rectangle* FindParent() const;
  void Follow() const;  // what happened to the transform and to the surroundings since
  void Place();         // the transform, from the fields
  void Resize(const Vector2& size);
  Rect FindHold() const;  // the anchored part, in the parent's space

  Anchors _anchor;
  Vector2 _pivot{-1, -1};  // below 0: that of the anchor
  Vector2 _position;
  Vector2 _size{100, 100};
  Vector4 _margins;
  Vector2 _placed;  // the transform's place as it was last set from here
  Vector2 _area;    // size as it was last
};

}  // namespace engine
