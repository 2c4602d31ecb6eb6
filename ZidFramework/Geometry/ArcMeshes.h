#pragma once

#include <span>

#include "ZidFramework/Geometry/MeshBuilding.h"

// A piece of a thick ring about the object's y axis, closed on all sides. Angles are in degrees, from +x towards +z.
class ArcModelBase : public engine::Component {
 public:
  engine::Ref<engine::MeshFilter> MeshFilter;
  engine::Ref<engine::MeshCollider> MeshCollider;  // may be none; takes the filter's mesh
  float YStart = -0.5f;                            // bottom and top
  float YEnd = 0.5f;
  float InnerRadius = 1;
  float OuterRadius = 1.5f;
  float AngleDegreesPerPoint = 4;  // the largest step
  float StartAngle = 0;
  float EndAngle = 60;  // it reaches as far from the start as this, always towards larger angles
  bool GenerateCaps = true;
  bool GenerateUV = true;

  virtual void Generate() = 0;
  void CopyMeshToCollider();

  void OnReset() override;
  void OnEnabled() override { CopyMeshToCollider(); }

 protected:
  bool HasSteps() const;  // if not, that is logged
  // Of eight rows of points: each edge of the cross-section twice, once for either of the faces that meet there.
  void Fill(engine::Mesh& mesh, std::vector<engine::Vector3> vertices) const;
  COMPONENT(ArcModelBase, engine::Component)
};

// Makes a new mesh each time.
class GenerateArcModel : public ArcModelBase {
 public:
  static int GetCountForAngles(float startAngle, float endAngle, float degPerPoint);  // of steps
  static std::vector<engine::Vector3> GetArcVertices(float startAngle, float endAngle, const engine::Vector3& center,
                                                     float radius, float degPerPoint);
  // Fills two equal rows of `count` points, one after the other.
  static void GetArcVertices(std::span<engine::Vector3> vertices, int startIndex, int count, float startAngle,
                             float endAngle, const engine::Vector3& center, float radius);
  // The eight rows of an arc; the second form makes them one point shorter and fills the start of the given array.
  static std::vector<engine::Vector3> GetArc3DVertices(float yStart, float yEnd, float startAngle, float endAngle,
                                                       const engine::Vector3& position, float innerRadius,
                                                       float outerRadius, float angleDegreesPerPoint);
  static void GetArc3DVertices(std::span<engine::Vector3> vertices, float yStart, float yEnd, float startAngle,
                               float endAngle, const engine::Vector3& position, float innerRadius, float outerRadius,
                               float angleDegreesPerPoint);

  // Lines for designers.
  static void DrawArc(float startAngle, float endAngle, const engine::Vector3& center, float radius, float degPerPoint);
  static void DrawArc3D(float yStart, float yEnd, float startAngle, float endAngle, const engine::Vector3& position,
                        float innerRadius, float outerRadius, float angleDegreesPerPoint);

  void Generate() override;

 private:
  engine::Ref<engine::Mesh> _mesh;
  COMPONENT(GenerateArcModel, ArcModelBase)
};

// Refills the same mesh each time, with one point less in each row.
class GenerateArcModel2 : public ArcModelBase {
 public:
  void Generate() override;

 private:
  engine::Ref<engine::Mesh> _mesh;
  COMPONENT(GenerateArcModel2, ArcModelBase)
};

// The outside of a low cylinder, open above and below.
class GenerateRingModel : public engine::Component {
 public:
  engine::Ref<engine::MeshFilter> MeshFilter;
  int RadialCount = 36;    // points around, at least 2
  float Thickness = 0.1f;  // from bottom to top
  float Radius = 0.5f;
  float StartAngle = 0;
  float EndAngle = 360;

  void Generate();
  void OnReset() override;

 private:
  engine::Ref<engine::Mesh> _mesh;
  COMPONENT(GenerateRingModel, engine::Component)
};
