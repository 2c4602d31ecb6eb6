/*
 * Checks the generators of simple shapes: arcs, cylinders and their slices, prisms, outlines,
 * rings, floors and terrain. A test makes a component through Make, runs its generating method and
 * reads the mesh back from the filter, the collider or the component. Closed shapes are held
 * against exact counts and a volume known from geometry, open ones against their sizes, facing and
 * indices. Several tests also generate twice, to see whether the old mesh is replaced, reused or
 * emptied.
 */
#include "Engine/Physics/Collider.h"
#include "Engine/Physics2D/Collider2D.h"
#include "Engine/Rendering/Renderer.h"
#include "Tests/Geometry/Meshes.h"
#include "Tests/Play.h"
#include "ZidFramework/Geometry/ArcMeshes.h"
#include "ZidFramework/Geometry/CylinderMeshGeneratorMono.h"
#include "ZidFramework/Geometry/PerlinOneDirectionalTerrain.h"
#include "ZidFramework/Geometry/PolygonColliderToMesh.h"
#include "ZidFramework/Geometry/SimpleMeshes.h"

using engine::Mesh;
using engine::Ref;
using engine::Vector2;
using engine::Vector3;

class Shapes : public Play {
 protected:
  // A component on an object of its own, with a mesh filter.
  template <class T>
  Ref<T> Make(const std::string& fields = "{}") {
    // The component's described name becomes its key in the scene text, and fields are its values
    // in the same notation, where a dot means the object itself.
    Open("Shape: { components: { MeshFilter: {}, MeshCollider: {}, PolygonCollider2D: {}, " +
         std::string(T::Describe().name) + ": " + fields + " } }");
    // Shapes made earlier in a test stay open beside the new one, so the last one found is taken.
    // The first test relies on this when it makes a second GenerateArcModel.
    return engine::FindAllInScenes<T>().back();
  }
};

TEST_F(Shapes, AreClosedAndLookOutwards) {
  const auto arc = Make<GenerateArcModel>("{ MeshCollider: . }");
  arc->Generate();
  // The angles run backwards, from 90 to 30. The 60 degrees between them must give the same volume
  // as the first arc, not a negative one or one turned inside out.
  const auto second = Make<GenerateArcModel2>("{ StartAngle: 90, EndAngle: 30 }");
  second->Generate();
  const auto full = Make<GenerateArcModel>("{ EndAngle: 360, AngleDegreesPerPoint: 1 }");
  full->Generate();
  const auto cylinder = Make<CylinderMeshGeneratorMono>();
  cylinder->GenerateMesh();
  const auto prism =
      Make<PolygonColliderToMesh>("{ UseMeshColliderFill: true, MeshColliderFill: ., UseOutline: true }");
  prism->PolygonCollider->Path = {{0, 0}, {1, 0}, {1, 1}, {0, 1}};
  // Fill and outline share one filter here. What the table reads back from it is the outline,
  // while the fill is read from its mesh collider.
  prism->MeshFilterOutline = prism->MeshFilterFill;
  prism->CreateMesh();
  // An arc of n points has 8n + 8 vertices and 24(n - 1) + 12 indices: four sides of two triangles
  // for a step, and two ends. The first has 16 points, so 136 and 372. Its radii of 1 and 1.5 and
  // height of 1 give (2.25 - 1) * pi * 60 / 360. Slices with coarse steps are counted as flat
  // triangles instead: 60 degrees in steps of 25 become 25, 25 and 10, which explains the two
  // sines.
  const struct {
    Ref<Mesh> mesh;
    int vertices, indices;
    float volume;
  } cases[] = {
      {arc->MeshFilter->Mesh, 136, 372, 1.25f * engine::Pi / 6},
      {second->MeshFilter->Mesh, 128, 348, 1.25f * engine::Pi / 6},
      {full->MeshFilter->Mesh, 8 * 361 + 8, 24 * 361 - 12, 1.25f * engine::Pi},
      {GenerateCylinderSliceMesh::GenerateMesh(5, 1, 1, 330), 278, 804, engine::Pi * 330 / 360},
      {GenerateCylinderSliceMesh::GenerateMesh(90, 1, 2, 60, 30), 18, 24, std::sqrt(0.75f)},
      {GenerateCylinderSliceMesh::GenerateMesh(25, 1, 1, 60, 30), 26, 48,
       (2 * std::sin(25 * engine::Radians) + std::sin(10 * engine::Radians)) / 2},
      {cylinder->Mesh, 4736, 27258, engine::Pi / 4},
      {prism->MeshColliderFill->Mesh, 8, 36, 2.5f},
      {prism->MeshFilterOutline->Mesh, 48, 96, 3},  // twice as wide as the square, without it
  };
  for (const auto& c : cases) {
    EXPECT_EQ(c.mesh->GetVertexCount(), c.vertices) << &c - cases;
    EXPECT_EQ(static_cast<int>(c.mesh->GetTriangles().size()), c.indices) << &c - cases;
    EXPECT_TRUE(IsClosed(*c.mesh)) << &c - cases;
    // Flat facets hold a little less than the true curve. With steps of 5 degrees, sin(5°) / 5°
    // leaves 99.87 percent, well within the one percent allowed.
    EXPECT_NEAR(VolumeOf(*c.mesh), c.volume, 0.01f * c.volume) << &c - cases;
    EXPECT_TRUE(c.mesh->GetNormals().empty() || HasFittingNormals(*c.mesh)) << &c - cases;
  }
  EXPECT_EQ(arc->MeshCollider->Mesh, arc->MeshFilter->Mesh);
  // With 16 points in a row, 15 is the last of the first row: radius 1.5, at the lower edge, 30
  // degrees away from z.
  EXPECT_TRUE(Near(arc->MeshFilter->Mesh->GetVertices()[15], {0.75f, -0.5f, 1.5f * std::sqrt(0.75f)}));
  EXPECT_EQ(arc->MeshFilter->Mesh->GetUvs()[3 * 16 + 15], Vector2(1, 0.25f));
}

TEST_F(Shapes, OfNothingShowNothing) {
  const auto arc = Make<GenerateArcModel2>();
  arc->Generate();
  // The arc has been generated once before its angle shrinks to nothing, so a count of 0 also
  // shows that the old vertices don't stay behind.
  arc->EndAngle = 0;
  arc->Generate();
  EXPECT_EQ(arc->MeshFilter->Mesh->GetVertexCount(), 0);

  // Steps of 0 degrees would never get round the slice, so the value is turned down with a
  // message.
  const auto slice = Make<GenerateCylinderSliceMesh>("{ TestDegreesPerVertex: 0 }");
  slice->TestGenerateMesh();
  EXPECT_TRUE(Logged.Has("TestDegreesPerVertex must be above 0"));
}

TEST_F(Shapes, OpenOnesHaveTheirSizes) {
  const auto ring = Make<GenerateRingModel>();
  ring->Generate();
  const Ref<Mesh> band = ring->MeshFilter->Mesh;
  // 36 pairs of vertices make 72, and the 35 quads between them 210 indices.
  EXPECT_EQ(band->GetVertexCount(), 72);
  EXPECT_EQ(band->GetTriangles().size(), 210u);
  EXPECT_TRUE(HasFittingNormals(*band));
  EXPECT_TRUE(Near(band->GetBounds().Size(), {1, 0.1f, 1}, 0.01f));
  // A second run makes a new mesh and destroys the old one, so band turns false. The floor below
  // behaves differently: it fills the same mesh again.
  ring->Generate();
  Frames(1);
  EXPECT_FALSE(band);

  const auto floor = Make<GenerateFloorWithHoleMesh>("{ OuterSizeHalf: 10, MeshFilter: . }");
  floor->Generate();
  const Ref<Mesh> square = floor->MeshFilter->Mesh;
  EXPECT_TRUE(Faces(*square, Vector3::Up));
  // Vertices 0 to 3 go round the hole and 4 to 7 round the outer edge. A side joins i and i + 1 to
  // i + 4 and i + 5, and the last side wraps round to 0 and 4.
  EXPECT_EQ(square->GetTriangles(),
            std::vector<int>({0, 1, 4, 4, 1, 5, 1, 2, 5, 5, 2, 6, 2, 3, 6, 6, 3, 7, 3, 0, 7, 7, 0, 4}));
  EXPECT_EQ(square->GetUvs()[4], Vector2(10, -10));
  floor->Generate();
  EXPECT_EQ(floor->MeshFilter->Mesh, square);

  // The first point is left empty and so lies at the origin. From there the order goes by z to x,
  // which makes the triangle face up.
  const auto points = Make<GenerateMeshFromPoints>(
      "{ MeshFilter: ., Indices: [0, 1, 2], "
      "PointList: [{}, { Position: [0, 0, 1] }, { Position: [1, 0, 0], Uv: [1, 0] }] }");
  points->Generate();
  EXPECT_TRUE(Faces(*points->MeshFilter->Mesh, Vector3::Up));
  EXPECT_EQ(points->MeshFilter->Mesh->GetUvs()[2], Vector2(1, 0));
}

// Vertex i + 3 is the outer partner of corner i. For a width of 0.5 the true mitre at the sharp
// corner would be about 50 long, as half its angle has a tangent of 0.01; it is cut to 1.5, three
// times the width. At a right angle the mitre is 0.5 * sqrt(2) and stays whole.
TEST_F(Shapes, OutlinesKeepTheirWidthUpToSharpCorners) {
  const auto shape = Make<PolygonColliderToMesh>("{ UseFill: false, UseOutline: true, MeshFilterOutline: . }");
  shape->PolygonCollider->Path = {{0, 0}, {10, -0.1f}, {10, 0.1f}};
  shape->CreateMesh();
  const std::vector<Vector3>& vertices = shape->MeshFilterOutline->Mesh->GetVertices();
  EXPECT_NEAR(Distance(vertices[0], vertices[3]), 1.5f, 1e-4);                    // the sharp one
  EXPECT_NEAR(Distance(vertices[1], vertices[4]), 0.5f * std::sqrt(2.f), 0.01f);  // nearly square
  // The corner at the origin points towards negative x, so its outer vertex must lie there.
  EXPECT_LT(vertices[3].x, 0);
}

TEST_F(Shapes, CylindersAreCarvedRingByRing) {
  const auto cylinder = Make<CylinderMeshGeneratorMono>("{ YCount: 4, RadialCount: 8, Radius: 1, Height: 2 }");
  cylinder->UpdateMesh();
  // Before GenerateMesh there is no mesh to update, and that is logged.
  EXPECT_TRUE(Logged.Has("Mesh is null!"));
  cylinder->GenerateMesh();
  // Four steps over a height of 2 put rings 0 to 4 at y = -1, -0.5, 0, 0.5 and 1. For -0.4 the
  // ring below is 1 and the one above is 2; a height that hits a ring gives the same index both
  // ways.
  const struct {
    float at;
    int floor, ceil;
  } rings[] = {{-1, 0, 0}, {-0.4f, 1, 2}, {0, 2, 2}, {1, 4, 4}};
  for (const auto& ring : rings) {
    EXPECT_EQ(cylinder->GetFloorRingIndexFromYInMeshSpace(ring.at), ring.floor) << ring.at;
    EXPECT_EQ(cylinder->GetCeilRingIndexFromXInMeshSpace(ring.at), ring.ceil) << ring.at;
  }
  // (0.3 + 1) / 0.5 = 2.6, which rounds to 3.
  EXPECT_EQ(cylinder->GetRoundedRingIndexFromX(0.3f), 3);

  cylinder->CalculateTargetVerticesFromCurve(engine::Curve::Constant(0.5f));
  // The distance is summed over the rings: five of them are each 0.5 away from their target.
  EXPECT_FLOAT_EQ(cylinder->GetCurrentTargetDistance(), 2.5f);
  cylinder->SetRingRadius(4, 0.5f);
  // There is no ring 5, so this must change nothing. The sum then falls by ring 4's share alone,
  // from 2.5 to 2.
  cylinder->SetRingRadius(5, 9);
  cylinder->UpdateMesh();
  EXPECT_FLOAT_EQ(cylinder->GetCurrentTargetDistance(), 2);
  EXPECT_TRUE(IsClosed(*cylinder->Mesh));  // the cap follows its ring
  cylinder->ApplyCurveToEntireMesh(engine::Curve::Constant(0.5f));
  EXPECT_NEAR(cylinder->GetCurrentTargetDistance(), 0, 1e-5);
  EXPECT_TRUE(Near(cylinder->Mesh->GetBounds().Size(), {1, 2, 1}));

  cylinder->TestRingX = 3;
  cylinder->TestRing();
  // (3 + 1) / 0.5 = 8, past the last ring.
  EXPECT_TRUE(Logged.Has("Ring index for x = 3 is equal to 8 which is outside of [0,4] range"));
}

TEST_F(Shapes, TerrainFollowsItsNoise) {
  const auto terrain =
      Make<PerlinOneDirectionalTerrain>("{ MeshFilter: ., MeshCollider: ., OffsetAfterScaleCurve: 1 }");
  terrain->GenerateTerrain();
  const Ref<Mesh> mesh = terrain->MeshCollider->Mesh;
  EXPECT_EQ(mesh, terrain->MeshFilter->Mesh);
  EXPECT_EQ(mesh->Name, "Terrain_Shape");
  // The 100 points give 200 vertices for the top, 400 for the two sides, which take turns from 200
  // on, and 4 for the bottom from 600. Three strips of 99 quads and one quad below make 298 * 6 =
  // 1788 indices, with none for the ends.
  EXPECT_EQ(mesh->GetVertexCount(), 604);
  EXPECT_EQ(mesh->GetTriangles().size(), 1788u);
  const std::vector<Vector3>& normals = mesh->GetNormals();
  EXPECT_GT(normals[0].y, 0.9f);
  EXPECT_TRUE(Near(normals[200], Vector3::Left));
  EXPECT_TRUE(Near(normals[201], Vector3::Right));
  EXPECT_TRUE(Near(normals[600], Vector3::Down));
  ASSERT_EQ(terrain->Points.size(), 100u);
  // The curve is 0 at the start and mutes the noise, which leaves the offset of 1.
  EXPECT_EQ(terrain->Points[0], Vector3(0, 1, 0));
  for (const int i : {30, 99}) {
    const float t = i / 99.f;
    const float height = 1 + engine::PerlinNoise(25 * t, 0) * engine::Curve::EaseInOut().Evaluate(t);
    EXPECT_TRUE(Near(terrain->Points[i], {0, height, 100 * t}, 1e-3f));
    // The top's vertices come in pairs, so 2i + 1 is the second one at point i.
    EXPECT_NEAR(mesh->GetVertices()[2 * i + 1].y, height, 1e-3f);
  }
}
