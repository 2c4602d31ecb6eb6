#pragma once

#include "ZidFramework/Geometry/MeshBuilding.h"

namespace engine {
class PolygonCollider2D;
}

// Turns an outline that designers draw as a 2D collider into things to see and to run into: its area, a prism below it,
// and a band of even width around it. For an outline that runs counter-clockwise the band lies outside.
class PolygonColliderToMesh : public engine::Component {
 public:
  engine::Ref<engine::PolygonCollider2D> PolygonCollider;
  bool UseFill = true;
  engine::Ref<engine::MeshFilter> MeshFilterFill;
  bool UseMeshColliderFill = false;
  engine::Ref<engine::MeshCollider> MeshColliderFill;
  float OutlineZMin = -2.5f;  // from here to there reaches the prism
  float OutlineZMax = 0;
  bool UseOutline = false;
  engine::Ref<engine::MeshFilter> MeshFilterOutline;
  bool UseMeshColliderOutline = false;
  engine::Ref<engine::MeshCollider> MeshColliderOutline;
  float MaxMergeVertexDist = 3;  // a sharp corner of the band reaches no further than so many thicknesses
  float OutlineThickness = 0.5f;
  float ZThickness = 1;  // of the band
  bool CreateMeshOnEnable = false;

  void CreateMesh();

  void OnReset() override;
  void OnEnabled() override;

 private:
  void CreateFill(const std::vector<engine::Vector2>& path);
  void CreateOutline(const std::vector<engine::Vector2>& path);
  std::vector<engine::Vector3> GetOuterEdge(const std::vector<engine::Vector2>& path) const;

  engine::Ref<engine::Mesh> _fill, _prism, _outline;
  COMPONENT(PolygonColliderToMesh, engine::Component)
};
