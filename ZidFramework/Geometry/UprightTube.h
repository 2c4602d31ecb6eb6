#pragma once

#include <span>

#include "Engine/Rendering/Mesh.h"

// One ring of a tube whose rings all stand upright across z, however it rises and falls: rails, the rims of slides.
struct UprightTubeRing {
  engine::Vector3 Center;
  float V = 0;  // the texture's second coordinate
};

// Its vertices come ring by ring, each from +x clockwise and back to +x. Only its start is closed.
engine::Ref<engine::Mesh> MakeUprightTube(std::span<const UprightTubeRing> rings, float radius, int pointsPerRing);
