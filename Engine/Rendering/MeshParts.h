#pragma once

#include "Engine/Rendering/Mesh.h"

namespace engine {

// Gathers coloured surfaces into one mesh, so that a thing of many shapes is one object and costs as little as one.
class MeshJoiner {
 public:
  // One submesh of a mesh, placed, and with its vertices' colours times the given one.
  void Add(const Mesh& mesh, int submesh, const Matrix4& placement, const Color& color, int toSubmesh = 0);
  void MoveInto(Mesh& mesh);

 private:
  std::vector<Vector3> _vertices, _normals;
  std::vector<Vector2> _uvs;
  std::vector<Color> _colors;
  std::vector<std::vector<int>> _triangles;
};

// Fills a mesh with the shapes that content lists under `shapes`:
//
//   - { shape: Cone, size: [2, 3, 2], at: [0, 2, 0], turn: [0, 30, 0], sides: 7, shade: 0.9 }
//   - { shape: Cylinder, size: [0.3, 1, 0.3], color: "#8a5a34" }
//
// Parts without a `color` make the first submesh, which takes its material's colour, darkened by `shade`. The others
// make the second. Besides:
//
//   sides: 7             of a sphere, cylinder or cone with flat faces
//   rough: 0.1           metres by which the corners of such a shape stray
//   top: [0, 1]          how wide and deep a box or such a shape is at its top, in shares of its size
//   round: 0.1           metres of a box's edges that are rounded off
//   repeat: [3, 2, 1]    so many along each axis, about `at`, and `step: [1, 1, 0]` metres apart
//   around: 6            so many about the upright axis
void ReadMeshParts(Mesh& mesh, const ContentNode& parts, ContentReader& reader);

}  // namespace engine
