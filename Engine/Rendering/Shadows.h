#pragma once

#include <span>
#include <vector>

#include "Engine/Rendering/Camera.h"
#include "Engine/Rendering/Graphics.h"

namespace engine {

// How far the sun sees, for the part of the scene that a camera does: finely for what is near, coarsely up to where
// shadows end.
class Shadows {
 public:
  // Fills in what shaders need to know; false if nothing casts a shadow on any of the given boxes.
  bool Draw(const Camera& camera, std::span<const Bounds> receivers, const Vector3& toSun, FrameValues& frame);
  void Bind() const;  // for all that is drawn from here on

 private:
  struct Caster {
    const MeshBuffers* buffers;
    const Renderer* renderer;
  };

  void MakeReady();
  // The part of the map for what lies between two distances from the camera.
  bool DrawPart(const Camera& camera, std::span<const Bounds> receivers, int part, FrameValues& frame);

  Matrix4 _toLight;  // seen along the sun's light
  std::vector<Caster> _casters;
  std::vector<Instance> _instances;
  std::vector<Matrix4> _bones;
  GLuint _frame = 0, _map = 0, _program = 0;
};

}  // namespace engine
