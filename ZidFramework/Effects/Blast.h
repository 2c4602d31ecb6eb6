#pragma once

#include <optional>
#include <vector>

#include "Engine/Math/Vector.h"
#include "Engine/Scene/SceneObject.h"

// What throws the pieces of something away from a point. All forces are impulses.
struct Blast {
  bool IsExplosion = true;  // weaker further off; else as the fields from Forward on say
  float Force = 0;
  float Upwards = 0;  // metres that the centre counts as lower
  float Radius = 0;
  float Forward = 0;  // along the world's axes
  float Away = 0;
  float Up = 0;
  bool HasRandomSide = false;
  engine::Vector2 Sideways;  // drawn between the two, for each piece
  bool IsAwayLevel = true;
  std::optional<int> Layer;  // of the pieces from then on

  // A piece without a body gets one.
  void Throw(const std::vector<engine::Ref<engine::SceneObject>>& pieces, const engine::Vector3& from) const;
};
