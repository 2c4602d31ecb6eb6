#pragma once

// What the makers of meshes share.

#include <vector>

#include "Engine/Rendering/Mesh.h"
#include "Engine/Scene/Component.h"

namespace engine {
class MeshCollider;
class MeshFilter;
}  // namespace engine

inline void AddTriangle(std::vector<int>& triangles, int a, int b, int c) {
  triangles.insert(triangles.end(), {a, b, c});
}
// Between the edges a-b and c-d, which run the same way.
inline void AddQuad(std::vector<int>& triangles, int a, int b, int c, int d) {
  triangles.insert(triangles.end(), {a, b, c, c, b, d});
}
// Between two rows of vertices, which run the same way.
inline void AddStrip(std::vector<int>& triangles, int firstRow, int secondRow, int quadCount) {
  for (int i = 0; i < quadCount; ++i)
    AddQuad(triangles, firstRow + i, firstRow + i + 1, secondRow + i, secondRow + i + 1);
}

// Shows a newly made mesh. `made` is where its maker remembers it: the mesh made before is destroyed, one that somebody
// else put into the filter is not.
void ReplaceMesh(engine::Ref<engine::Mesh>& made, const engine::Ref<engine::Mesh>& mesh,
                 const engine::Ref<engine::MeshFilter>& filter,
                 const engine::Ref<engine::MeshCollider>& collider = nullptr);

// Makes a mesh for its filter, and refills that same mesh whenever it generates anew.
class KeptMeshGenerator : public engine::Component {
 public:
  engine::Ref<engine::MeshFilter> MyMeshFilter;
  engine::Ref<engine::Mesh> MyMesh;

  virtual void Generate() = 0;

  void OnReset() override;
  void OnDestroyed() override;

 protected:
  engine::Mesh& TakeMesh();  // emptied, and shown by the filter
  COMPONENT(KeptMeshGenerator, engine::Component)
};
