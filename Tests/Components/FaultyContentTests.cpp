/*
 * Feeds components with empty lists, zeros and missing references, and checks that the log gets
 * one fitting line while the object stays as it was. The first test runs a table: a row is pasted
 * into a small scene, which is opened and run for a few frames, and then log, transform and mesh
 * are looked at. The second calls the list helpers directly with nothing in the list.
 */
#include "Engine/Rendering/Renderer.h"
#include "Tests/Play.h"
#include "ZidFramework/Core/Utilities.h"

using namespace engine;

namespace {

// What can't be done with an empty list, or with nothing for a number, costs one clear line and changes nothing.
TEST_F(Play, AListOrNumberThatIsMissingIsNamedOnce) {
  const struct {
    // Components of the object Thing, as text for the scene. A dot stands for Thing itself, and
    // Parent is the object above it.
    const char* components;
    // The operation to call once the object is enabled, with its argument if it takes one. Empty
    // where the fault shows without a call.
    const char* call;
    // A part of the expected message, so the rest of its wording is free.
    const char* line;
  } kCases[] = {
      {"PositionRoundingSnapHelper: { RoundingAmount: 0, TransformList: [.] }", "ApplyRounding", "a step of 0"},
      {"ChangeObjectSpacing: { Parent: Parent, SnapPositionFactor: 0 }", "ExecuteSnapPosition", "a step of 0"},
      {"ChangeObjectSpacing: { Parent: Parent, SnapRotationFactor: 0 }", "ExecuteSnapRotation", "a step of 0"},
      {"Camera: {}, CameraManager: { Camera: . }, ScaleTransformByCameraOrthoSize: { TransformToScale: ., "
       "ReferenceOrthoSizeForDefaultScale: 0 }",
       "", "ReferenceOrthoSizeForDefaultScale must not be 0"},
      {"SetRandomRotationFromEulerListEffect: { Transform: . }", "Execute", "RotationList is empty"},
      {"WaypointUserController: {}", "GetNextWaypoint", "The route has no waypoints"},
      {"SetRandomMaterialIndexed: {}", "", "MaterialList is empty"},
      {"MaterialChangeByIndexEffect: {}", "Execute, with: 1", "Invalid index 1 with list count 0"},
      {"MeshRenderer: {}, ChangeMaterialEffect: { MaterialDataList: { Renderer: . } }", "", "Invalid index 0"},
      {"MeshRenderer: {}, SetMaterialInstancesRandomPan: { OffsetVectorRange: 0 }", "", "OffsetVectorRange"},
      {"SetMaterialInstancesRandomPanSharedRenderer: { RendererList: [ {} ] }", "", "has no renderers"},
      {"BezierSegment3DMeshGenerator: { MeshFilter: ., StartTransform: . }", "GenerateMesh", "needs a segment"},
      {"BezierSegment: { SegmentPoints: [., ., ., .] }, BezierSegment3DMeshGenerator: { MeshFilter: ., PointCount: 1, "
       "BezierSegmentList: . }",
       "GenerateMesh", "a PointCount of 2 or more"},
      {"BezierSegment3DMeshGenerator: {}, BezierSegmentPipeMeshGenerator: {}", "Generate", "the road has no segments"},
      {"BezierSegment3DMeshGenerator: {}, BezierSegmentPipeMeshGenerator: { RadialCount: 1 }", "Generate",
       "a RadialCount of 2 or more"},
      {"AnimationCurveSegment: { SampleCount: 1 }, AnimationCurveHorizontalMeshGenerator: { AnimationCurveSegment: . }",
       "Generate", "a SampleCount of 2 or more"},
      {"CylinderMeshGeneratorMono: {}", "TestApplyCurve", "Mesh is null!"},
      {"CylinderMeshGeneratorMono: {}", "TestCalculateTargetVertices", "the mesh has no ring 0"},
      {"GenerateArcModel: { AngleDegreesPerPoint: 0 }", "Generate", "AngleDegreesPerPoint must be above 0"},
      {"GenerateArcModel2: { AngleDegreesPerPoint: 0 }", "Generate", "AngleDegreesPerPoint must be above 0"},
      {"GenerateRingModel: { RadialCount: 1 }", "Generate", "a RadialCount of 2 or more"},
  };
  for (const auto& [components, call, line] : kCases) {
    SCOPED_TRACE(components);
    // The scene of the last case goes before the log is emptied, so that nothing logged on its way
    // out counts for this case.
    World::Get().Reset();
    Logged.Lines.clear();
    // A call of "Execute, with: 1" becomes "OnEnableEvent: { call: Execute, with: 1 }". The text
    // begins with a comma because it is put behind the other components.
    const std::string trigger =
        *call ? Join(", EnableTrigger: { TriggerOnFirstEnable: true, OnEnableEvent: { call: ", call, " } }") : "";
    // The MeshFilter is there in all cases, both for generators that refer to it and for the check
    // on its mesh at the end. The position isn't zero, so a reset or a bad rounding would show.
    Open(Join("Parent: { children: { Thing: { at: [1, 2, 3], components: { MeshFilter: {}, ", components, trigger,
              " } } } }"));
    // More than one frame, so that a message repeated in each of them would break the count below.
    Frames(3);
    // An ASSERT, since the next line reads the first entry for its message. It ends the whole
    // test, so the rows after a failing one are not tried.
    ASSERT_EQ(Logged.Lines.size(), 1u);
    EXPECT_TRUE(Logged.Has(line)) << Logged.Lines[0].text;
    const Transform& thing = FindObject("Thing")->GetTransform();
    // Compared exactly: the values must be untouched, not merely close. A division by zero in a
    // snap would leave something that equals none of them.
    EXPECT_EQ(thing.GetPosition(), Vector3(1, 2, 3));
    EXPECT_EQ(thing.GetLocalScale(), Vector3::One);
    EXPECT_EQ(thing.GetRotation(), Quaternion::Identity);
    EXPECT_FALSE(FindInScenes<MeshFilter>()->Mesh);
  }
}

TEST_F(Play, AnEmptyListHasNothingToDraw) {
  std::vector<int> none;
  // With nothing to remove it logs a line and returns. GetAtRandomIndex has no element to hand
  // back, so it throws instead.
  ListUtilityZid::RemoveAtRandomIndex(none);
  EXPECT_EQ(Logged.Lines.size(), 1u);
  EXPECT_THROW(ListUtilityZid::GetAtRandomIndex(none), std::out_of_range);
}

}  // namespace
