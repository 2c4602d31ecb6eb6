#pragma once

#include <vector>

#include "Engine/Math/Curve.h"
#include "Engine/Math/Vector.h"
#include "ZidFramework/Core/SafeEvent.h"
#include "ZidFramework/Geometry/MeshBuilding.h"

// A flat mass that the player spreads, like dough, up to its limits.

// A piece of the edge of the rectangle below.
class RectangleSpreadingTopChunk : public engine::Component {
 public:
  bool IsSideAlongZAxis = true;
  engine::Ref<engine::Transform> MainTransform;
  engine::Ref<engine::Transform> OuterTransform;  // these three are stretched along the side
  engine::Ref<engine::Transform> CenterTransform;
  engine::Ref<engine::Transform> InnerTransform;
  engine::Ref<engine::Transform> CornerTransform;

  void Apply(const engine::Vector3& center, const engine::Vector3& scale);
  COMPONENT(RectangleSpreadingTopChunk, engine::Component)
};

// A rectangle on the ground that only grows, to wherever it is touched or dragged.
class RectangleSpreadingController : public engine::Component {
 public:
  engine::Ref<engine::Transform> CenterTransformToScalePosition;  // becomes as large as the rectangle
  engine::Ref<engine::Transform> SideRootScaleYTransform;         // becomes thinner as it grows
  std::vector<engine::Ref<RectangleSpreadingTopChunk>> TopChunkList;
  engine::Vector2 SizeLimits{2, 2};            // how far it can reach from here along x and z
  engine::Vector3 ReachOffset{0.5f, 0, 0.5f};  // how far a touch reaches
  float MinScale = 0.001f;                     // of the side's height
  engine::Vector3 MinReachedSizeLeftBottom;    // the rectangle's corners in the world, by x and z
  engine::Vector3 MaxReachedSizeRightTop;
  engine::Vector3 CenterPosition;
  float FinalSurface = 0;              // square units
  engine::Vector2 SizeLimitsRuntimeX;  // from x to y
  engine::Vector2 SizeLimitsRuntimeZ;
  SafeEvent<> OnLimitsReached;

  void UpdateSpreading(const engine::Vector3& position);
  // By a drag on the screen, whose upward direction is the world's z.
  void UpdateSpreadingDirection(const engine::Vector3& screenSpaceDeltaRaw, float speed);

  void OnCreated() override;

 private:
  void Cover(const engine::Vector3& min, const engine::Vector3& max);
  void Grow(const engine::Vector3& min, const engine::Vector3& max);
  COMPONENT(RectangleSpreadingController, engine::Component)
};

// A slab whose border is a ring of points, which a round brush pushes outwards, each to its own limit.
class RectangleSpreadingMeshController : public engine::Component {
 public:
  enum class JoystickType {
    ClosestVertexByAngle,                             // the point that lies in the direction of the drag
    ClosestVertexByAngle_ClosestNeighbourByDistance,  // of it and its neighbours the one nearest the middle
    ClosestVertexByDistanceWithinAngle,               // as far out as the nearest of all about that direction
  };

  engine::Ref<engine::MeshFilter> MyMeshFilter;
  float Height = 0.1f;
  engine::Vector3 LocalExtentLimits{2, 0, 2};
  engine::Ref<engine::Mesh> MyMesh;
  engine::Vector3 DebugLocalCenter;  // these six are the default parameters
  engine::Vector3 DebugLocalExtents{2, 0, 2};
  int DebugVerticesPerSide = 4;
  float DebugBrushRadius = 1;
  float DebugBrushStrength = 0.1f;  // how far a point moves at most
  engine::Curve DebugBrushAnimationCurveFalloff{{{0, 0}, {0.5f, 1}, {1, 0}}};
  SafeEvent<> OnAllVerticesMovedToLimit;
  engine::Vector3 DebugSpreadDirection;
  JoystickType CurrentJoystickType = JoystickType::ClosestVertexByAngle;
  float JoystickClosestVertexByAngleDistanceReduction = 0.1f;  // how far inside the border the brush is put
  float JoystickClosestVertexByDistanceWithinAngleRange = 10;  // degrees to either side

  // All places are in the component's own space.
  void GenerateMesh(const engine::Vector3& localCenter, const engine::Vector3& localExtents, int verticesPerSide);
  void GenerateMeshWithDefaultParameters();
  void ClearMesh();
  void UpdateMesh(const engine::Vector3& localSpreadPosition, float brushRadius, float brushStrength,
                  const engine::Curve& brushFalloffCurve);
  void UpdateMeshWithDefaultParameters(const engine::Vector3& localSpreadPosition);
  void UpdateMeshWithDefaultParameters(const engine::Vector3& currentPosition, const engine::Vector3& pressPosition);

  void OnReset() override;
  void OnDestroyed() override { ClearMesh(); }
  void OnDrawLines() override;

 private:
  std::vector<engine::Vector3> MakeRing(const engine::Vector3& extents) const;
  void Rebuild();

  engine::Vector3 _localCenter;
  engine::Vector3 _localExtents;
  int _verticesPerSide = 0;
  std::vector<engine::Vector3> _border;  // each corner twice: at the end of one side and the start of the next
  std::vector<engine::Vector3> _limits;  // point by point
  std::vector<engine::Vector2> _uvs;     // those of the first generation stay with the points
  COMPONENT(RectangleSpreadingMeshController, engine::Component)
};
