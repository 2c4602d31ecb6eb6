/*
 * Checks lines of two kinds, strips built as meshes and the engine's own line renderers, by
 * comparing their points and vertices with geometry worked out by hand. MeshLines opens one scene
 * for its tests and feeds points to the strip, directly or through a trail that follows a runner.
 * Lines opens a small scene for each component it makes, then applies it or runs frames before
 * reading its points back. The last test draws the designers' helper lines into a picture and
 * looks at single pixels. It turns on a global switch for that and has to turn it off again.
 */
#include "Engine/Physics/Collider.h"
#include "Engine/Rendering/Lines.h"
#include "Tests/Geometry/Meshes.h"
#include "Tests/Play.h"
#include "Tests/Rendering/Painted.h"
#include "ZidFramework/Geometry/BezierRoad.h"
#include "ZidFramework/Geometry/CustomLineRenderer.h"
#include "ZidFramework/Geometry/LineRenderers.h"

using engine::Vector2;
using engine::Vector3;

// Line refers to the strip in the scene that the constructor opens, so a test can add points at
// once.
class MeshLines : public Play {
 protected:
  MeshLines() {
    Open(R"(
Runner: { at: [0, 3, 0] }
Trail:
  components:
    MeshFilter: {}
    MeshRenderer: {}
    CustomLineRenderer: { MeshRenderer: . }
    CustomLineRendererTrailController: { TrackingTransform: Runner }
)");
    Line = engine::FindInScenes<CustomLineRenderer>();
  }
  // Needs a mesh to be there, which is the case only once a second point has been added. After
  // Clear the mesh remains, without vertices.
  const engine::Mesh& GetMesh() { return *Line->MyMeshFilter->Mesh; }
  engine::Ref<CustomLineRenderer> Line;
};

TEST_F(MeshLines, AreStripsThatFaceUp) {
  Line->AddPosition({0, 0, 0});
  EXPECT_FALSE(Line->MyMeshFilter->Mesh);
  // Called while there is no mesh yet: it must do nothing then.
  Line->RebuildMeshColors();
  Line->AddPosition({0, 0, 1});
  // The left edge comes first for both points, then the right edge, each half the width of 1 away
  // from the line.
  const std::vector<Vector3> vertices{{-0.5f, 0, 0}, {-0.5f, 0, 1}, {0.5f, 0, 0}, {0.5f, 0, 1}};
  EXPECT_EQ(GetMesh().GetVertices(), vertices);
  EXPECT_EQ(GetMesh().GetTriangles(), std::vector<int>({0, 1, 2, 2, 1, 3}));
  // The first coordinate runs along the line from 0 to 1, the second across it from 0 to 0.5.
  EXPECT_EQ(GetMesh().GetUvs(), std::vector<Vector2>({{0, 0}, {1, 0}, {0, 0.5f}, {1, 0.5f}}));
  EXPECT_TRUE(Faces(GetMesh(), Vector3::Up));

  Line->ShouldReverseIndices = true;
  Line->UseWidthCurve = true;  // from 1 to 0
  Line->EndColor = engine::Color::Red;
  // Setting a point builds the mesh anew, and with it the options changed above take effect.
  Line->SetPosition(1, {0, 1, 1});
  EXPECT_LT(GetMesh().GetNormals()[0].y, 0);
  EXPECT_TRUE(Near(GetMesh().GetVertices()[0], {-0.5f, 0, 0}));
  // The width has run down to 0 here, so the right edge falls onto the point itself.
  EXPECT_TRUE(Near(GetMesh().GetVertices()[3], {0, 1, 1}));
  EXPECT_EQ(GetMesh().GetColors()[3], engine::Color::Red);

  Line->Clear();
  EXPECT_EQ(GetMesh().GetVertexCount(), 0);
}

TEST_F(MeshLines, ChooseTheirSides) {
  const float slope = std::sqrt(0.5f);
  // The direction is (1, 1, 1) / sqrt(3). By default its cross product with the normal is brought
  // to length 1; kept level, it stays at sqrt(2/3). With UseRight the given vector is itself the
  // side, so the left edge lies opposite to it. Forced forward, the side is the x axis, divided by
  // the forward share of 1 / sqrt(3).
  const struct {
    bool useRight, forceLevel, forceForward;
    Vector3 edge;  // from the first point of a line that climbs to the right and ahead
  } cases[] = {{false, false, false, {-slope, 0, slope}},
               {true, false, false, {0, -1, 0}},
               {false, true, false, Vector3(-1, 0, 1) / std::sqrt(3.f)},
               {false, false, true, {-std::sqrt(3.f), 0, 0}}};
  for (const auto& c : cases) {
    Line->Clear();
    // Half of 2 is 1, and the first point is the origin, so the first vertex is the side vector
    // itself.
    Line->StartWidth = Line->EndWidth = 2;
    Line->UseRight = c.useRight;
    Line->ForceYOffsetToZero = c.forceLevel;
    Line->ForceDirectionToForward = c.forceForward;
    Line->AddPosition({}, Vector3::Up);
    Line->AddPosition({1, 1, 1}, Vector3::Up);
    EXPECT_TRUE(Near(GetMesh().GetVertices()[0], c.edge)) << &c - cases;
  }
}

// Dividing by the forward share would give 0.5 / 0.0001 = 5000, or infinity at z 0. The offset
// must stop at 2, four times the half width. Its sign may follow that of z, hence the absolute
// value.
TEST_F(MeshLines, ForcedForwardStayNarrowWhereTheyRunSideways) {
  Line->ForceDirectionToForward = true;
  for (const float z : {0.f, 0.0001f, -0.0001f}) {
    Line->Clear();
    Line->AddPosition({0, 0, 0});
    Line->AddPosition({1, 0, z});
    EXPECT_FLOAT_EQ(std::abs(GetMesh().GetVertices()[0].x), 2) << z;
  }
}

TEST_F(MeshLines, SmoothTheNewestPoints) {
  Line->SmoothCount = 2;
  for (const Vector3& point : {Vector3(0, 0, 0), {0, 0, 1}, {4, 0, 2}, {0, 0, 3}}) Line->AddPosition(point);
  // The caller provides the room; the return value tells how many points were written.
  std::vector<Vector3> points(4);
  EXPECT_EQ(Line->GetPositions(points), 4);
  // The third moved the second to (2, 0, 1); the fourth moves both between their neighbours as they were then.
  EXPECT_EQ(points, std::vector<Vector3>({{0, 0, 0}, {2, 0, 1}, {1, 0, 2}, {0, 0, 3}}));
}

TEST_F(MeshLines, TrailsStayBounded) {
  const auto trail = engine::FindInScenes<CustomLineRendererTrailController>();
  trail->VertexLimitBeforeClear = 10;
  trail->VertexLimitToClearTo = 4;
  Line->SetUVByLength = true;
  // A runner that has not moved yet leaves no point.
  Frames(1);
  EXPECT_EQ(Line->GetPositionCount(), 0);
  for (int i = 1; i <= 11; ++i) {
    trail->TrackingTransform->SetPosition({0, 3, static_cast<float>(i)});
    Frames(2);  // the second adds nothing
    // Ten points are still within the limit. The next step exceeds it and cuts the trail down to
    // four, not just by one.
    if (i == 10) {
      EXPECT_EQ(Line->GetPositionCount(), 10);
    }
  }
  ASSERT_EQ(Line->GetPositionCount(), 4);
  // The runner moves at height 3, but the trail lies at 0.01, just above the ground.
  EXPECT_TRUE(Near(GetMesh().GetVertices()[0], {-0.5f, 0.01f, 7}));
  // With coordinates by length, the oldest remaining point keeps its value of 3. Counting anew
  // from 0 would shift the texture along the strip.
  EXPECT_FLOAT_EQ(GetMesh().GetUvs()[0].x, 3);  // the texture did not jump
}

// --------------------------------------------------------------------------------------------- engine's line renderers

class Lines : public Play {
 protected:
  // May be called several times in a test: each call opens another Line and Wall beside the
  // earlier ones, and the last match is taken as the new one. The near side of the wall is at x =
  // 3 - 0.5 = 2.5.
  template <class T>
  engine::Ref<T> Make(const std::string& fields = "{}") {
    Open("Line: { components: { LineRenderer: {}, " + std::string(T::Describe().name) + ": " + fields + " } }\n" +
         "Wall: { at: [3, 0, 0], components: { BoxCollider: { Size: [1, 9, 9] } } }\n");
    return engine::FindAllInScenes<T>().back();
  }
};

TEST_F(Lines, DrawShapes) {
  const auto rectangle = Make<LineRendererRoundedRectangleController>();
  rectangle->Apply();
  const std::vector<Vector3>& points = rectangle->LR->GetPoints();
  ASSERT_EQ(points.size(), 63u);
  // The outline starts and ends at the middle of the top, which with the point after it, four
  // corners of 15 points and the closing one makes 2 + 60 + 1 = 63. Corners fill 2 to 16, 17 to
  // 31, 32 to 46 and 47 to 61, clockwise. Points 1 and 2 coincide, where the top side meets the
  // first corner.
  const struct {
    int index;
    Vector3 point;
  } corners[] = {{0, {0, 1, 0}},       {1, {1.25f, 1, 0}},       {2, {1.25f, 1, 0}},   {16, {1.5f, 0.75f, 0}},
                 {31, {1.25f, -1, 0}}, {46, {-1.5f, -0.75f, 0}}, {61, {-1.25f, 1, 0}}, {62, {0, 1, 0}}};
  for (const auto& corner : corners) EXPECT_TRUE(Near(points[corner.index], corner.point)) << corner.index;

  const auto circle = Make<LineRendererToCircle>("{ Radius: 2, Count: 5, AngleOffset: 90 }");
  circle->Apply();
  // Five points make four steps of 90 degrees, the last one closing the circle. From an offset of
  // 90, point 1 is at 180 degrees.
  EXPECT_TRUE(Near(circle->LR->GetPoint(1), {-2, 0, 0}));

  const auto bent = Make<SetLineRendererByCurve>("{ Start: Line, End: Wall, PointCount: 3, Curve: [[0, 0], [1, 1]] }");
  bent->Generate();
  // The ends keep 0.1 away from both objects. The height is 0.5 plus a quarter of the curve's
  // value, so 0.625 in the middle.
  EXPECT_TRUE(Near(bent->LineRenderer->GetPoint(0), {0.1f, 0.5f, 0}));
  EXPECT_TRUE(Near(bent->LineRenderer->GetPoint(1), {1.5f, 0.625f, 0}));
  EXPECT_TRUE(Near(bent->LineRenderer->GetPoint(2), {2.9f, 0.75f, 0}));
}

TEST_F(Lines, EndWhereABeamHits) {
  const auto beam = Make<LineRendererRaycastDraw>("{ InvertPointOrder: true }");
  Frames(3);
  // The order is inverted, so the hit on the wall comes first and the origin second.
  EXPECT_TRUE(Near(beam->LR->GetPoint(0), {2.5f, 0, 0}));
  EXPECT_TRUE(Near(beam->LR->GetPoint(1), {}));
  beam->UseCustomCastVector = true;
  Frames(3);
  // The custom vector leads down past the wall. With nothing hit, the line ends at its full length
  // of 100.
  EXPECT_TRUE(Near(beam->LR->GetPoint(0), {0, -100, 0}));

  const auto own = Make<LineRendererRaycastWorld>("{ CastDistanceLengthOffset: 0.5 }");
  own->CastTransform->SetEuler({0, 90, 0});
  Frames(3);
  // Turned by 90 degrees, the line's forward points at the wall. The point is given in the line's
  // own space, so the hit at 2.5 plus the offset of 0.5 appears on z.
  EXPECT_TRUE(Near(own->LR->GetPoint(1), {0, 0, 3}));
}

TEST_F(Lines, WithTooFewKeysOrPointsSaySoOnce) {
  const auto flash = Make<LineRendererRadialFade>();
  flash->LR->Colors.AlphaKeys = {{1, 0}, {1, 1}};
  flash->StartFade();
  Seconds(1);
  // The fade runs for a second of frames, yet the complaint must come once and not in each of
  // them.
  EXPECT_TRUE(Logged.Has("three alpha keys") && Logged.Lines.size() == 1);
  flash->ResetVisibility(false);
  // Resetting must leave keys alone as well when there are too few of them.
  EXPECT_EQ(flash->LR->Colors.AlphaKeys[1].Alpha, 1);
  EXPECT_EQ(flash->LR->Colors.AlphaKeys[1].Time, 1);

  const auto bent = Make<SetLineRendererByCurve>("{ Start: Line, End: Wall, PointCount: 1 }");
  // One point has no spacing to divide by; it must come to rest at the start, where the first of
  // three would be.
  bent->Generate();
  EXPECT_TRUE(Near(bent->LineRenderer->GetPoint(0), {0.1f, 0.5f, 0}));
  EXPECT_EQ(Logged.Lines.size(), 3u);
}

TEST_F(Lines, FlashFromEndToEnd) {
  const auto flash = Make<LineRendererRadialFade>();
  flash->LR->Colors.AlphaKeys = {{0, 0}, {0, 0}, {0, 0}};
  Frames(1, 0.025f);
  flash->StartFade();
  // Reads the keys afresh at each call, since they change from frame to frame.
  const auto times = [&] {
    const auto& keys = flash->LR->Colors.AlphaKeys;
    return Vector3(keys[0].Time, keys[1].Time, keys[2].Time);
  };
  Frames(5, 0.025f);
  // The lit key stays 0.01 behind the front one, and the rear key trails the front by 0.25. Their
  // order in time must hold throughout.
  EXPECT_TRUE(Near(times(), {0.25f, 0.49f, 0.5f}));
  EXPECT_EQ(flash->LR->Colors.AlphaKeys[1].Alpha, 1);
  Frames(6, 0.025f);
  EXPECT_TRUE(Near(times(), {0.75f, 0.99f, 1}));
  Frames(11, 0.025f);
  // Back at the beginning the rear key cannot go below 0, and the three still keep 0.01 between
  // them.
  EXPECT_TRUE(Near(times(), {0, 0.01f, 0.02f}));
}

TEST_F(Lines, FollowTransforms) {
  Open(R"(
Lines:
  components:
    LineRendererMultipleEffectController:
      { _lineRendererTemplate: Line, _dataList: [ { TransformList: [A, B] } ], _offsetForAllPoints: [0, 1, 0] }
Line: { components: { LineRenderer: {} } }
A: {}
B: { at: [0, 0, 5] }
)");
  const auto lines = engine::FindInScenes<LineRendererMultipleEffectController>();
  Frames(1);
  // Nothing is made from the template until updating is allowed. After that there is one line for
  // the single entry of the data list.
  EXPECT_EQ(lines->GetTransform().GetChildCount(), 0);
  lines->SetCanUpdate(true);
  Frames(2);
  ASSERT_EQ(lines->GetTransform().GetChildCount(), 1);
  engine::FindObject("B")->GetTransform().SetPosition({7, 0, 0});
  Frames(1);
  // Taken from the transform anew in the next frame, with the offset of 1 upwards added.
  EXPECT_EQ(lines->FindInChildren<engine::LineRenderer>()->GetPoint(1), Vector3(7, 1, 0));
}

// ---------------------------------------------------------------------------------------------------- designers' lines

class DesignersLines : public Painted {};

TEST_F(DesignersLines, ShowPathsAndAreas) {
  // Sees 18 x 32 metres, ten pixels for each; lines run through the middle of pixels.
  Open(R"(
Camera: { at: [0, 0, -50], components: { Camera: { IsOrthographic: true, OrthographicSize: 16, Clear: Color, Background: black } } }
Bezier:
  at: [0.05, 14.05, 0]
  components: { BezierSegment: { SegmentPoints: [A, B, C, D], GizmoSampleRate: 0, GizmoCurveT: 0.9 } }
  children: { A: { at: [-8, 0, 0] }, B: { at: [-3, 0, 0] }, C: { at: [3, 0, 0] }, D: { at: [8, 0, 0] } }
Road:
  components: { BezierSegment3DMeshGenerator: { BezierSegmentList: [Bezier], GizmoT: 0.5, GizmoRadius: 1.55, GizmoVectorLength: -3 } }
Catmull:
  at: [0, 8.05, 0]
  components: { CatmullRomSegment: { SegmentPoints: [A, B, C], GizmoPathColor: yellow } }
  children: { A: { at: [-8, 0, 0] }, B: {}, C: { at: [8, 0, 0] } }
Path:
  at: [0, 5.05, 0]
  components: { LinearPathSampler: { TransformList: [A, B], GizmoColor: cyan } }
  children: { A: { at: [-8, 0, 0] }, B: { at: [8, 0, 0] } }
Hill: { at: [-5, -3.95, 0], components: { AnimationCurveSegment: { GizmoCurveT: -1 } } }
Circle: { at: [0, -9.95, 0], components: { LineRendererToCircle: { Radius: 2 } } }
Voxels: { at: [6.05, -14.95, 0], components: { VoxelGrid3DController: { VoxelGridSize: [2, 2, 1] } } }
)");
  // A switch shared by the whole program: it has to be on before the frame runs, and off again so
  // that later tests do not draw such lines.
  engine::Lines::AreShown = true;
  Frames(1);
  const engine::Ref<engine::Texture> picture = TakePicture();
  engine::Lines::AreShown = false;
  const struct {
    float x, y;
    engine::Color color;
  } cases[] = {{-4, 14.5f, engine::Color::Green}, {0, 11.5f, engine::Color::Yellow}, {-4, 8, engine::Color::Yellow},
               {-4, 5, engine::Color::Cyan},      {2, -4, engine::Color::Red},       {0, -8, engine::Color::White},
               {6, -14.5f, engine::Color::White}, {5, -14.5f, engine::Color::Green}, {0, -6, engine::Color::Black}};
  for (const auto& c : cases) {
    // The picture is 180 by 320 pixels with the origin at 90, 160. A y of 8 gives pixel 240, which
    // covers 8.0 to 8.1, so the line at 8.05 runs through its middle.
    const engine::Color seen = picture->GetPixel(90 + static_cast<int>(c.x * 10), 160 + static_cast<int>(c.y * 10));
    EXPECT_TRUE(Near(seen, c.color, 0.3f)) << c.x << ", " << c.y;
  }
  // The scene asked for a step of 0, with which sampling would never get ahead. It has been raised
  // to the smallest step allowed.
  EXPECT_EQ(engine::FindInScenes<BezierSegment>()->GizmoSampleRate, 0.001f);
  EXPECT_EQ(Logged.Count(engine::LogLevel::Error), 0);
}
