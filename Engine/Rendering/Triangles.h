#pragma once

#include <optional>
#include <span>

#include "Engine/Math/Color.h"
#include "Engine/Math/Geometry.h"
#include "Engine/Math/Matrix.h"
#include "Engine/Rendering/Texture.h"

namespace engine {

struct ColoredVertex {
  Vector3 position;
  Vector2 uv;
  Color color;
};

struct TriangleStyle {
  Matrix4 ToClip;                            // from the vertices' space to clip space, -1 to 1
  const engine::Texture* Texture = nullptr;  // none is plain colour
  bool IsAlphaOnly = false;                  // letters: the texture's alpha alone counts, its colour is the vertices'
  bool TestsDepth = false;                   // hidden by what is in front of it
  std::optional<Rect> Clip;                  // nothing is drawn outside, in pixels of the picture from the bottom left
};

// Draws blended triangles, three indices for each, over what is there: for the interface and text, which call it from
// within the frame's drawing. Outside of it nothing happens. Calls in the same style are drawn as one.
void DrawTriangles(std::span<const ColoredVertex> vertices, std::span<const unsigned short> indices,
                   const TriangleStyle& style);

}  // namespace engine
