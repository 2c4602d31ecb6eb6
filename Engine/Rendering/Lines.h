#pragma once

#include "Engine/Math/Color.h"
#include "Engine/Math/Geometry.h"
#include "Engine/Math/Matrix.h"

namespace engine {

// Lines that show designers what components do. They are in the world, and only drawn while Lines::AreShown.
// Components draw theirs in OnDrawLines, which is called for each frame that shows them, on all objects. Fields that
// tell whether to draw always or for a selected object only are for authoring tools.
struct Lines {
  static inline bool AreShown = false;
  static inline engine::Color Color = engine::Color::White;  // of what is drawn next; white again for each component
  static inline Matrix4 Placement;                           // of what is drawn next; the world's own likewise

  static void Line(const Vector3& from, const Vector3& to);
  static void Ray(const Vector3& from, const Vector3& way) { Line(from, from + way); }
  static void Box(const Vector3& center, const Vector3& size);
  static void FilledBox(const Vector3& center, const Vector3& size);  // a clear colour lets through what is in it
  static void Sphere(const Vector3& center, float radius);
  static void Circle(const Vector3& center, float radius, const Vector3& normal = Vector3::Up);

  // From anywhere, for so many seconds; 0 is one frame.
  static void Keep(const Vector3& from, const Vector3& to, const engine::Color& color, float seconds = 0);
};

}  // namespace engine
