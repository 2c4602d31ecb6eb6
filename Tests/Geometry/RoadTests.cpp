/*
 * Checks a generator that strings Bezier segments together into one road mesh. The fixture opens a
 * scene with a level and a rising segment, and the tests then call CalculateLength, GenerateMesh
 * or DestroyMesh on its generator. Both segments are straight, so the expected lengths, positions
 * and indices can be worked out by hand. GenerateMesh needs no CalculateLength before it.
 */
#include "Engine/Physics/Collider.h"
#include "Engine/Rendering/Renderer.h"
#include "Tests/Geometry/Meshes.h"
#include "Tests/Play.h"
#include "ZidFramework/Geometry/BezierRoad.h"

using engine::Vector2;
using engine::Vector3;

// Straight ahead for 30 metres, then 10 metres up a ramp.
class Road : public Play {
 protected:
  // The test framework builds the fixture anew for each test, so a mesh made in one can't reach
  // the next. In both segments the control points stand at even distances, which lets a cubic
  // Bezier run at constant speed: half its parameter is half its length.
  Road() {
    Open(R"(
Road:
  components:
    MeshFilter: {}
    MeshCollider: {}
    BezierSegment3DMeshGenerator:
      MeshFilter: .
      MeshCollider: .
      BezierSegmentList: [Flat, Ramp]
      PointCount: 11
      EndTransform: Finish
      Material: {}
  children:
    Flat:
      components: { BezierSegment: { SegmentPoints: [A, B, C, D], SampleCount: 4 } }
      children: { A: {}, B: { at: [0, 0, 10] }, C: { at: [0, 0, 20] }, D: { at: [0, 0, 30] } }
    Ramp:
      components: { BezierSegment: { SegmentPoints: [A, B, C, D] } }
      children:
        A: { at: [0, 0, 30] }
        B: { at: [0, 2, 32], turn: [-45, 0, 0] }
        C: { at: [0, 4, 34], turn: [-45, 0, 0] }
        D: { at: [0, 6, 36], turn: [-45, 0, 0] }
    Finish: {}
)");
    Generator = engine::FindInScenes<BezierSegment3DMeshGenerator>();
  }
  engine::Ref<BezierSegment3DMeshGenerator> Generator;
};

TEST_F(Road, SharesItsParameterByLength) {
  Generator->CalculateLength();
  // The ramp rises 6 metres over 6, so it is sqrt(36 + 36) = 8.485 long. With the level 30 the
  // total is 38.485, and the segments meet at t = 30 / 38.485 = 0.78.
  const float ramp = std::sqrt(72.f), border = 30 / (30 + ramp);
  EXPECT_NEAR(Generator->TotalLength, 30 + ramp, 1e-4);
  // An entry holds a segment's length, then the t at which it starts and ends. One ends where the
  // next starts, and the last ends at 1.
  ASSERT_EQ(Generator->SegmentLengthTStartEndList.size(), 2u);
  EXPECT_TRUE(Near(Generator->SegmentLengthTStartEndList[0], {30, 0, border}));
  EXPECT_TRUE(Near(Generator->SegmentLengthTStartEndList[1], {ramp, border, 1}));
  EXPECT_FALSE(Generator->HasGeneratedMesh);

  // Here t runs over the whole length: border / 2 is 15 metres along the level part, and (1 +
  // border) / 2 is the middle of the ramp. Values outside 0 to 1 give the nearer end.
  const struct {
    float t;
    Vector3 position;
  } cases[] = {
      {-1, {}}, {border / 2, {0, 0, 15}}, {border, {0, 0, 30}}, {(1 + border) / 2, {0, 3, 33}}, {7, {0, 6, 36}}};
  for (const auto& c : cases) EXPECT_TRUE(Near(Generator->GetPositionForT(c.t), c.position, 1e-3f)) << c.t;

  // At 45 degrees forward has equal parts of y and z, and the normal is forward turned back by a
  // quarter.
  const RoadFrame top = Generator->GetFrame(1);
  const float half = std::sqrt(0.5f);
  EXPECT_TRUE(Near(top.Forward, {0, half, half}));
  EXPECT_TRUE(Near(top.Normal, {0, half, -half}));
  EXPECT_TRUE(Near(top.GetSide(), Vector3::Right));
}

TEST_F(Road, BuildsAStripThatRunsOnAcrossSegments) {
  Generator->GenerateMesh();
  const engine::Ref<engine::Mesh> mesh = Generator->MeshFilter->Mesh;
  EXPECT_EQ(Generator->MeshCollider->Mesh, mesh);
  // Two segments of 11 points with a vertex on either edge make 2 * 11 * 2 = 44; ten quads of six
  // indices in each segment make 120.
  ASSERT_EQ(mesh->GetVertexCount(), 44);
  const std::vector<int>& triangles = mesh->GetTriangles();
  ASSERT_EQ(triangles.size(), 120u);
  EXPECT_EQ(std::vector<int>(triangles.begin(), triangles.begin() + 6), std::vector<int>({0, 2, 1, 1, 2, 3}));
  // The second segment's indices begin after 10 * 6 = 60 and its vertices at 22, so no quad joins
  // the pairs 20, 21 and 22, 23 at the border.
  EXPECT_EQ(std::vector<int>(triangles.begin() + 60, triangles.begin() + 66),
            std::vector<int>({22, 24, 23, 23, 24, 25}));
  EXPECT_TRUE(HasFittingNormals(*mesh));
  for (int i = 0; i < 44; ++i) {
    EXPECT_FLOAT_EQ(mesh->GetVertices()[i].x, i % 2 ? 2.5f : -2.5f);
    EXPECT_EQ(mesh->GetUvs()[i].y, i % 2);
  }
  // Along the road, UVs count metres. Vertex 21 ends the level part and 22 begins the ramp, so
  // both must say 30 or the texture would jump there.
  EXPECT_FLOAT_EQ(mesh->GetUvs()[21].x, 30);
  EXPECT_FLOAT_EQ(mesh->GetUvs()[22].x, 30);
  EXPECT_FLOAT_EQ(mesh->GetUvs()[43].x, Generator->TotalLength);
  EXPECT_FLOAT_EQ(Generator->Material->GetTextureScale().x, Generator->TotalLength / 100);
  EXPECT_TRUE(Near(Generator->EndTransform->GetPosition(), {0, 6, 36}));
  EXPECT_TRUE(Near(Generator->EndTransform->GetForward(), Generator->GetFrame(1).Forward));
}

// A Ref turns false once its object is destroyed, which tells a mesh that was only taken off the
// filter from one that is gone.
TEST_F(Road, DestroysOnlyTheMeshItMade) {
  const engine::Ref<engine::Mesh> authored = engine::Mesh::Box();
  Generator->MeshFilter->Mesh = authored;
  Generator->DestroyMesh();
  EXPECT_FALSE(Generator->MeshFilter->Mesh);
  Generator->GenerateMesh();
  const engine::Ref<engine::Mesh> made = Generator->MeshFilter->Mesh;
  Generator->DestroyMesh();
  // Gives a destruction that waits for the end of the frame its time.
  Frames(1);
  EXPECT_TRUE(authored);
  EXPECT_FALSE(made);
}

TEST_F(Road, GivesItsSegmentsPoints) {
  const std::vector<Vector3> points = Generator->BezierSegmentList[0]->GetPoints3D();
  ASSERT_EQ(points.size(), 4u);
  EXPECT_TRUE(Near(points[1], {0, 0, 10}));
  // In 2D the z is dropped, so D at (0, 0, 30) becomes (0, 0).
  EXPECT_EQ(Generator->BezierSegmentList[0]->GetPoints2D()[3], Vector2());
}
