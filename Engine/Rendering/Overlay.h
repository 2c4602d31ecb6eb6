#pragma once

namespace engine {

class Camera;

// Between these, DrawTriangles draws over the picture that is being made.
void BeginTriangles();
void EndTriangles();

// Designers' lines, where the camera sees them.
void DrawLines(const Camera& camera);

}  // namespace engine
