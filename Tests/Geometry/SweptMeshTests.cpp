/*
 * Checks meshes swept along a line: an area filled beneath a curve, and ropes and pipes around a
 * path. Each test opens its own scene and, where there is a mesh, generates it and compares it
 * with numbers that follow from the sample and radial counts. Paths are kept straight so that a
 * tube's volume is the area of its polygon times its length. The last test asks a Catmull-Rom path
 * for positions directly.
 */
#include "Engine/Physics2D/Collider2D.h"
#include "Engine/Rendering/Renderer.h"
#include "Tests/Geometry/Meshes.h"
#include "Tests/Play.h"
#include "ZidFramework/Geometry/HorizontalMeshes.h"
#include "ZidFramework/Geometry/TubeMeshes.h"

using engine::Vector2;
using engine::Vector3;

class SweptMeshes : public Play {};

TEST_F(SweptMeshes, FillBelowAnOutline) {
  Open(R"(
Hill:
  components:
    MeshFilter: {}
    PolygonCollider2D: {}
    AnimationCurveSegment: { Curve: [[0, 0], [0.5, 2], [1, 0]], SampleCount: 3 }
    AnimationCurveHorizontalMeshGenerator: { AnimationCurveSegment: ., UsePolygonCollider: true }
)");
  const auto hill = engine::FindInScenes<AnimationCurveHorizontalMeshGenerator>();
  hill->Generate();
  const engine::Ref<engine::Mesh> mesh = hill->MyMeshFilter->Mesh;
  // The three samples of the curve, (0, 0), (0.5, 2) and (1, 0), are stretched by 10 across and 5
  // up. Vertices 3 to 5 stand below them on a level floor at y = -10, whatever the height above.
  const std::vector<Vector3> corners{{0, 0, 0}, {5, 10, 0}, {10, 0, 0}, {0, -10, 0}, {5, -10, 0}, {10, -10, 0}};
  EXPECT_EQ(mesh->GetVertices(), corners);
  EXPECT_EQ(mesh->GetTriangles(), std::vector<int>({0, 1, 3, 3, 1, 4, 1, 2, 4, 4, 2, 5}));
  EXPECT_EQ(mesh->GetUvs()[4], Vector2(5, -10));
  EXPECT_TRUE(Faces(*mesh, Vector3::Back));
  // The collider's path goes round the area, so it takes the floor from right to left, unlike the
  // mesh's vertices.
  EXPECT_EQ(hill->MyPolygonCollider->Path, std::vector<Vector2>({{0, 0}, {5, 10}, {10, 0}, {10, -10}, {0, -10}}));

  // The mesh is reused, so its old UVs have to be cleared when they are switched off.
  hill->UseUVs = false;
  hill->Generate();
  EXPECT_EQ(hill->MyMeshFilter->Mesh, mesh);
  EXPECT_TRUE(mesh->GetUvs().empty());
}

TEST_F(SweptMeshes, TubesAreClosedAndLookOutwards) {
  Open(R"(
Rope:
  components:
    MeshFilter: {}
    CatmullRomSegmentMeshGenerator:
      { SegmentPoints: [A, B, C], SampleCount: 4, RadialCount: 6, Radius: 1, GenerateCaps: true }
  children: { A: {}, B: { at: [0, 0, 5] }, C: { at: [0, 0, 10] } }
Pipe:
  components:
    MeshFilter: {}
    BezierSegment: { SegmentPoints: [A, B, C, D] }
    BezierSegment3DMeshGenerator: { BezierSegmentList: [.] }
    BezierSegmentPipeMeshGenerator: { SampleCount: 2, RadialCount: 4, Radius: 1, GenerateCaps: true }
  children: { A: {}, B: { at: [0, 0, 3] }, C: { at: [0, 0, 7] }, D: { at: [0, 0, 10] } }
)");
  const auto rope = engine::FindInScenes<CatmullRomSegmentMeshGenerator>();
  rope->Generate();
  const engine::Ref<engine::Mesh> mesh = rope->MyMeshFilter->Mesh;
  // Four rings of 6 vertices and two caps of 7, a middle and its own rim, make 38. The indices are
  // 3 * 6 * 6 = 108 for the wall and 2 * 6 * 3 = 36 for the caps.
  EXPECT_EQ(mesh->GetVertexCount(), 38);
  EXPECT_EQ(mesh->GetTriangles().size(), 144u);
  EXPECT_TRUE(IsClosed(*mesh));
  EXPECT_TRUE(HasFittingNormals(*mesh));
  // A hexagon of radius 1 has an area of 1.5 * sqrt(3), and the rope is 10 long.
  EXPECT_NEAR(VolumeOf(*mesh), 10 * 1.5f * std::sqrt(3.f), 1e-3);

  const auto pipe = engine::FindInScenes<BezierSegmentPipeMeshGenerator>();
  pipe->Generate();
  // The scene asks for 2 samples; generating raises the field itself to 3.
  EXPECT_EQ(pipe->SampleCount, 3);
  EXPECT_TRUE(IsClosed(*pipe->MyMesh));
  EXPECT_TRUE(HasFittingNormals(*pipe->MyMesh));
  // Four points on a circle of radius 1 form a square of area 2, times a length of 10.
  EXPECT_NEAR(VolumeOf(*pipe->MyMesh), 20, 1e-3);
  EXPECT_TRUE(Near(pipe->MyMesh->GetVertices()[1], Vector3::Up));

  // With two points left, generating only logs a message and the mesh made before keeps its
  // vertices.
  rope->SegmentPoints.pop_back();
  rope->Generate();
  EXPECT_TRUE(Logged.Has("Generating mesh requires at least 3 segment points"));
  EXPECT_EQ(mesh->GetVertexCount(), 38);
}

TEST_F(SweptMeshes, CatmullRomSegmentsFindTheirWay) {
  Open(R"(
Path:
  components: { CatmullRomSegment: { SegmentPoints: [A, B, C, D, E] } }
  children: { A: {}, B: { at: [0, 0, 1] }, C: { at: [0, 0, 2] }, D: { at: [0, 0, 3] }, E: { at: [0, 0, 4] } }
)");
  const auto path = engine::FindInScenes<CatmullRomSegment>();
  // The points are one metre apart, so z is t * (points - 1): 0.625 of five points gives 2.5. A
  // negative t counts as 0, and with one point or none the answer is 0. The rows must go from many
  // points to few, since resize can't bring back those it cut off.
  const struct {
    int points;
    float t, z;
  } cases[] = {{5, -0.5f, 0}, {5, 0.625f, 2.5f}, {5, 1, 4},    {4, 0.5f, 1.5f}, {3, 0.5f, 1},
               {3, 1, 2},     {2, 0.5f, 0.5f},   {1, 0.5f, 0}, {0, 0, 0}};
  for (const auto& c : cases) {
    path->SegmentPoints.resize(c.points);
    EXPECT_NEAR(path->GetPosition(c.t).z, c.z, 1e-5) << c.points << " points at " << c.t;
  }
}
