#pragma once

#include <optional>
#include <vector>

#include "Engine/Interface/Canvas.h"
#include "Engine/Interface/Graphic.h"
#include "Engine/Math/Geometry.h"
#include "Engine/Math/Matrix.h"

namespace engine {

// A graphic as it is on the screen now, with everything above it taken into account.
struct SeenGraphic {
  Graphic* graphic = nullptr;
  Color tint = Color::White;
  Matrix4 placement;         // from its own space to the world, pressed buttons a little smaller
  std::optional<Rect> clip;  // pixels
  bool takesPointer = true;
};

// Adds what is on a canvas, in the order in which it is drawn: later ones cover earlier ones.
void FindSeenGraphics(const Canvas& canvas, std::vector<SeenGraphic>& seen);

// The canvases that are on, from back to front: those of a camera, or without one those over everything.
void FindCanvases(const Camera* camera, std::vector<Canvas*>& canvases);

}  // namespace engine
