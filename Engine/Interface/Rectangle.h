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

// Room along the edges. In content one number for all, [sides, ends] or [left, bottom, right, top].
struct Margins {
  float Left = 0, Bottom = 0, Right = 0, Top = 0;
  bool operator==(const Margins&) const = default;
};
ENGINE_PLAIN_VALUE(Margins)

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
  // In content also `Margins`, kept free within the anchored part, and `Size`, which counts from there: with
  // `Anchor: Stretch` alone all is filled. Without a size it takes that of its label, sprite or texture, or 100.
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
  void SetWidth(float width);
  void SetHeight(float height);
  void FillAnchor(const Anchors& anchor);  // becomes exactly that part of its surroundings
  bool HasOwnWidth() const;                // or else it is as wide as what it shows

  Rect GetRect() const;                       // in its transform's own space
  std::array<Vector3, 4> GetCorners() const;  // in the world: bottom left, top left, top right, bottom right
  Ref<Canvas> GetCanvas() const;              // the outermost one that it lies on

  // From a place on the screen, in pixels, to one in the transform's own space; nothing if the canvas is seen edge-on
  // or lies behind the camera.
  std::optional<Vector2> ToLocalPoint(const Vector2& screenPoint) const;
  bool Contains(const Vector2& screenPoint) const;

  COMPONENT(Rectangle, Component)

  void OnCreated() override { Follow(); }
  void OnReset() override { Follow(); }

 private:
  static constexpr float kUnset = -1e30f;

  const Rectangle* FindParent() const;
  Rect FindHold() const;  // the anchored part, in the parent's space
  void Follow() const;    // takes over what happened to the transform and its parent
  void Resize(std::optional<float> width, std::optional<float> height);
  void Place();  // puts the transform where the fields say
  void ArrangeChildren();
  static void Arrange(Transform& child);

  Anchors _anchor;
  Vector2 _pivot{kUnset, kUnset};
  Vector2 _position;
  Vector2 _size{kUnset, kUnset};  // beyond the anchored part
  Margins _margins;
  Vector2 _placed;  // where the transform was put last
  const Transform* _parent = nullptr;
  bool _isPlaced = false;
};

}  // namespace engine
