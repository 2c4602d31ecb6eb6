#pragma once

#include "ZidFramework/Geometry/MeshBuilding.h"
#include "ZidFramework/Geometry/Noise.h"

// Merges the meshes below its object into one of its own, which saves drawing calls. The result is in the world's
// space: the object stands at the origin.
class MeshCombineController : public engine::Component {
 public:
  static constexpr int MAX_VERTEX_COUNT = 65536;

  bool CanCombine() const;
  void Combine(bool includeInactive);

 private:
  engine::Ref<engine::Mesh> _combined;
  COMPONENT(MeshCombineController, engine::Component)
};

// Makes a mesh breathe: noise pushes its vertices away from the middle, and changes as the object moves.
class Mesh3DNoise : public engine::Component {
 public:
  engine::Ref<engine::Transform> Transform;
  engine::Ref<engine::MeshFilter> MeshFilter;
  float MeshScale = 1;
  float NoiseScale = 1;     // from the vertices' places to those in the noise
  float PositionScale = 1;  // from the object's place in the world likewise
  float Depth = 0;          // how far noise can push, as a part of the distance from the middle
  engine::Ref<engine::Mesh> Mesh;

  void OnReset() override;
  void OnFirstFrame() override;
  void OnFrame() override;

 private:
  std::vector<engine::Vector3> _rest;
  Noise _noise;
  COMPONENT(Mesh3DNoise, engine::Component)
};

// Dents a mesh with spheres; the dents stay until reset.
class DeformMeshInsideSphereController : public engine::Component {
 public:
  engine::Ref<engine::Transform> TestSphere;
  float TestSphereRadius = 1;  // times the sphere's scale
  float RadiusOffset = 0.1f;   // how far beyond the sphere the vertices end that were in it
  engine::Ref<engine::MeshFilter> MeshFilter;
  engine::Ref<engine::Mesh> OriginalMesh;
  engine::Ref<engine::Mesh> DeformingMesh;

  void Initialize();
  void Deform(const engine::Vector3& spherePosition, float radius);  // in the world; in units of the mesh
  void ResetDeform();
  void TestDeform();

  void OnFirstFrame() override { Initialize(); }
  COMPONENT(DeformMeshInsideSphereController, engine::Component)
};
