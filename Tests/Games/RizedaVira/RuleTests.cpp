/*
 * Checks how drags bend the path, how the tank fills and runs dry, and where generated pieces of
 * road end up. The drag and fuel tests play a launched level through its core and controller. The
 * last test builds segments and roads by hand and compares their points with places worked out
 * from length and angle.
 */
#include "Engine/Rendering/Renderer.h"
#include "Games/RizedaVira/RizedaViraCore.h"
#include "Games/RizedaVira/RizedaViraPath.h"
#include "Games/RizedaVira/RizedaViraPieces.h"
#include "Tests/Games/Match.h"
#include "ZidFramework/Core/GameplayManager.h"

using namespace engine;

namespace {

struct RizedaViraRules : Match {
  void Begin() {
    Launch();
    GetIntoPlay();
  }
  static RizedaVira_Core& Core() { return *RizedaVira_Core::Instance; }
  // Brings the yaw into the range around 0, so 350 degrees read as -10.
  static float Heading() {
    return DeltaAngle(0, FindInScenes<RizedaVira_GameplayController>()->WaypointList.back()->GetEuler().y);
  }
  // Makes the four points children of the segment, so they belong to it and move with it.
  static Ref<BezierSegment> NewSegment() {
    const auto segment = NewObject("Segment")->Add<BezierSegment>();
    for (int i = 0; i < 4; ++i)
      segment->SegmentPoints.push_back(&NewObject("Point", &segment->GetTransform())->GetTransform());
    return segment;
  }
  static Ref<BezierSegment3DMeshGenerator> NewRoad() {
    const auto road = NewObject("Road")->Add<BezierSegment3DMeshGenerator>();
    road->MeshFilter = road->GetObject().Add<MeshFilter>();
    return road;
  }
};

TEST_F(RizedaViraRules, ADragTurnsThePathButNotThatOfTheNextLevel) {
  Begin();
  Someone->Drag({0.5f, 0.3f}, {0.6f, 0.3f});
  Someone->Wait(0.5f);
  // A tenth of the screen times 180 * 1.26 gives 22.68 degrees.
  EXPECT_NEAR(Heading(), 22.68f, 0.5f);
  GameplayManager::Instance->GameOver();
  // This drag over half the screen falls between two levels. If it were kept, the next path would
  // start about 113 degrees off.
  Someone->Drag({0.1f, 0.6f}, {0.6f, 0.6f});
  GetIntoPlay();
  EXPECT_NEAR(Heading(), 0, 0.01f);
}

TEST_F(RizedaViraRules, ADragInThePauseBendsNothing) {
  Begin();
  Someone->TapButton("Pause");
  // Here too half a screen would show up as about 113 degrees once the game goes on.
  Someone->Drag({0.1f, 0.1f}, {0.6f, 0.1f});
  Someone->TapButton("Resume");
  Someone->Wait(0.5f);
  EXPECT_NEAR(Heading(), 0, 0.01f);
}

TEST_F(RizedaViraRules, TheTankHoldsNoMoreThanItsSize) {
  Begin();
  Core().ChangePlayerFuel(500);
  EXPECT_EQ(Core().GetPlayerFuel(), Core().PlayerFuelMax);
  Core().SetPlayerFuel(Core().PlayerFuelMax / 4);
  EXPECT_FLOAT_EQ(Core().UIscript->FuelBar->FillAmount, 0.25f);
}

TEST_F(RizedaViraRules, ACanSavesTheFloorUpToHalfASecondAfterTheTankRanDry) {
  // Both waits must end with the level still open. The can comes in time after 0.4 seconds, but
  // after 0.9 it is too late and the level is lost soon after.
  for (const auto& [seconds, ending] : {std::pair{0.4f, Ending::None}, {0.9f, Ending::Lost}}) {
    Begin();
    Core().SetPlayerFuel(1);
    EXPECT_TRUE(PlayLevel(nullptr, seconds) == Ending::None);
    Core().ChangePlayerFuel(50);
    EXPECT_TRUE(PlayLevel(nullptr, 2) == ending) << seconds;
  }
}

TEST_F(RizedaViraRules, PiecesGoOnFromTheLastOneAndBend) {
  Begin();
  const auto ring = NewObject("Ring")->Add<RizedaVira_GeneratePath>();
  ring->SegmentList = {NewSegment(), NewSegment(), NewSegment()};
  ring->MeshGenerator = NewRoad();
  ring->MeshGenerator2 = NewRoad();
  ring->SingleSegmentLength = 9;
  Someone->Wait(0.1f);
  const auto off = [](const BezierSegment& segment, int point, const Vector3& place) {
    return Distance(segment.SegmentPoints[point]->GetPosition(), place);
  };
  // The segments are used in a ring: the next path takes the front one and puts it at the back, so
  // this one is kept to be recognised.
  const auto oldest = ring->SegmentList.front();
  ring->GenerateNextPath(0);
  EXPECT_EQ(ring->SegmentList.back(), oldest);
  // The piece of 9 begins at z 9 and ends at 18. Its third point lies a third of the length, 3,
  // before the end.
  EXPECT_LT(off(*oldest, 2, {0, 0, 15}) + off(*oldest, 3, {0, 0, 18}), 0.001f);
  ring->GenerateNextPath(1);  // 30 degrees
  // The piece starts at z 18, and its second point is still straight ahead at 21. The end is
  // turned by 30 degrees: 9 * 0.5 = 4.5 to the side and 18 + 9 * 0.866 = 25.794 along z.
  EXPECT_LT(off(*ring->SegmentList.back(), 1, {0, 0, 21}) + off(*ring->SegmentList.back(), 3, {4.5f, 0, 25.794f}),
            0.01f);
  EXPECT_EQ(ring->MeshGenerator2->BezierSegmentList.size(), 2u);

  const auto piece = NewObject("Piece")->Add<RizedaVira_OnePiece>();
  piece->Segment = NewSegment();
  piece->MeshGenerator = NewRoad();
  piece->MeshGenerator->BezierSegmentList = {piece->Segment};
  piece->SingleSegmentLength = 9;
  piece->MaxStering = 30;
  // The ring's oldest segment still ends at z 18, so steering -1 with a maximum of 30 degrees
  // gives the mirrored end at x -4.5.
  piece->GenerateNextPath(*oldest, -1);
  EXPECT_LT(off(*piece->Segment, 3, {-4.5f, 0, 25.794f}), 0.01f);
}

}  // namespace
