/*
 * Plays small scenes written as text and checks where lane levels and path followers put things. A
 * test opens its scene, drives a component through calls such as Setup and a number of frames,
 * then compares positions, counts and log lines with values worked out by hand. Many lane tests go
 * through Build, which must fill the level data before the controller is set up, while path tests
 * start their mover themselves. Objects can be looked up only once Open has read them, and
 * movement shows only after frames have run. The lane data for curves is also tested without a
 * scene, straight on its own struct.
 */
#include "Engine/Math/Random.h"
#include "Engine/Scene/Scene.h"
#include "Tests/Math/Near.h"
#include "Tests/Play.h"
#include "ZidFramework/Core/ThisLevel.h"
#include "ZidFramework/Geometry/CurveRunner.h"
#include "ZidFramework/Geometry/PathMovers.h"
#include "ZidFramework/Geometry/StraightRunnerMovement.h"

using engine::Vector3;

// Holds the level text beside the controller, because the level manager is given a pointer to
// Text. Text therefore has to live as long as the level is in use.
class LaneLevels : public Play {
 protected:
  // The extra fields are pasted in right after six spaces of indentation, so the first one needs
  // none, and further lines must bring six spaces of their own to stay fields of the controller.
  void Build(const std::string& text, const std::string& fields) {
    Open(R"(
Managers: { components: { LevelManager: {} } }
Finish: {}
Long: {}
Shifted: { components: { GenericStraightRunnerOffsetEffect: { _transform: . } } }
Plain: {}
Builder:
  components:
    GenericStraightRunnerLevelController:
      FinishLineTransform: Finish
      LevelRootTransform: Builder
      FloorTemplate: Plain
      LongFloorRootTransform: Long
      LevelPieceList: [ { ID: A, Template: Shifted, RequiresFloor: true }, { ID: A, Template: Plain }, { ID: "2", Template: Shifted } ]
      UseCheckIDSettings: true
      )" +
         fields);
    Text.LevelDataAreaString = text;
    Text.ConvertStringsToData();
    // Has to happen after Open, which brings the LevelManager into being, and before Setup, so
    // that the level is built from this text.
    LevelManager::Instance->CurrentLevelData = &Text;
    Level = engine::FindInScenes<GenericStraightRunnerLevelController>();
    Level->Setup();
  }
  // Indexes pieces and floors alike, in the order in which they were made. A bad index throws
  // through at() and fails the test instead of reading past the end.
  Vector3 PlaceOf(int instance) { return Level->InstanceList.at(instance)->GetTransform().GetPosition(); }

  LevelDataSerializable_GenericRunnerLanes Text;
  engine::Ref<GenericStraightRunnerLevelController> Level;
};

TEST_F(LaneLevels, StandInLanesByTheirText) {
  // A line of text is a lane, and its cells follow one another along z, 4 apart. "A;\t;_;A" loses
  // its blank cell and becomes A, _, A at z 0, 4 and 8. The ";;" still counts as the middle lane,
  // though nothing is left in it, while the empty line counts for nothing.
  Build("A;\t;_;A\n\n;;\nB;;A\n", "ShouldSpawnFloor: true");
  // Lanes at -1, 0 and 1; empty cells fall out, and the first piece of an ID counts. Each has a floor, none is B's.
  EXPECT_TRUE(Near(PlaceOf(0), {-1.2f, 0, 0}));
  // The floor of the piece before it: floors stay on the lane's line, while the Shifted template
  // moves its piece 0.2 outwards, here from -1 to -1.2.
  EXPECT_TRUE(Near(PlaceOf(1), {-1, 0, 0}));
  EXPECT_TRUE(Near(PlaceOf(2), {-1, 0, 4}));
  EXPECT_TRUE(Near(PlaceOf(3), {-1.2f, 0, 8}));
  // B is unknown, so its cell at z 0 gets a floor but no piece. The blank cell after it falls out,
  // which brings the A behind it to z 4 and not 8.
  EXPECT_TRUE(Near(PlaceOf(5), {1, 0, 0}));
  EXPECT_TRUE(Near(PlaceOf(6), {1.2f, 0, 4}));
  // Lane -1 gives two pieces and three floors, lane 1 gives two floors and one piece, which makes
  // eight. Five more instances follow them.
  EXPECT_EQ(Level->InstanceList.size(), 8u + 5);
  // The longest lane has three cells, 3 * 4 = 12, and the finish stands 20 behind that.
  EXPECT_TRUE(Near(Level->FinishLineTransform->GetPosition(), {0, 0, 32}));
  EXPECT_TRUE(Near(Level->LongFloorRootTransform->GetPosition(), {0, 0, 32}));
  EXPECT_TRUE(Logged.Has("Level Controller - ID \"B\" not found in data list"));
  EXPECT_EQ(Logged.Count(engine::LogLevel::Warning), 1);
  Level->Unsetup(false);
  Frames(1);
  EXPECT_TRUE(Level->InstanceList.empty());
  EXPECT_EQ(Level->GetTransform().GetChildCount(), 0);
}

TEST_F(LaneLevels, SaySlipsInTheirHeights) {
  // The first line holds heights and is no lane. That leaves a single lane, and without floors the
  // instance index equals the row.
  Build("x;1o;+1 \nA;A;A;A", "UseFirstLaneDataAsHeight: true");
  // A height is multiplied by 4. "x" and "1o" cannot be read as numbers and count as 0, "+1 " is
  // read as 1 despite its sign and space, and the fourth row, which has no height, keeps the last
  // one.
  const float heights[] = {0, 0, 4, 4};
  for (int row = 0; row < 4; ++row) EXPECT_EQ(PlaceOf(row).y, heights[row]) << row;
  EXPECT_TRUE(Logged.Has("height \"x\"") && Logged.Has("height \"1o\"") && Logged.Has("4 rows but 3 heights"));
  EXPECT_EQ(Logged.Lines.size(), 3u);
}

TEST_F(LaneLevels, RiseByTheirFirstLine) {
  Build("0;1; 2\nA;A;A", R"(UseFirstLaneDataAsHeight: true
      SpawnHeightFloors: true
      UseHeightInHeightFloors: true
      GenericHeightFloorTemplate: Plain)");
  // Three height floors come first and three pieces after them. Instance 2 is thus the floor of
  // the third row, at height 2 * 4, and instance 4 the piece of the second row, shifted by 0.2
  // from the middle lane.
  ASSERT_EQ(Level->InstanceList.size(), 6u);
  EXPECT_TRUE(Near(PlaceOf(2), {0, 8, 8}));
  EXPECT_TRUE(Near(PlaceOf(4), {0.2f, 4, 4}));
  EXPECT_TRUE(Near(Level->FinishLineTransform->GetPosition(), {0, 8, 32}));
}

TEST_F(LaneLevels, TellWhichPiecesAreMissing) {
  // Only the piece list of this scene matters here, with its IDs A and 2. The texts to be checked
  // come from the asset below.
  Build("A", "");
  const auto asset = engine::Make<LevelDataSO_GenericRunnerLanes>();
  asset->Name = "Level7";
  asset->LevelDataSerializable.LevelDataAreaString = "A;_";
  Level->CheckIDLevelData(asset);
  EXPECT_TRUE(Logged.Has("Check IDs - All IDs from levelDataSO Level7 were found in the list."));
  asset->LevelDataSerializable.LevelDataAreaString = "A;X\nY;X";
  Level->CheckIDLevelData(asset);
  // The "_" of an empty cell was not missed above. Missing IDs are listed in the order of the text
  // and counted as often as they occur, so X appears twice.
  EXPECT_TRUE(Logged.Has("IDs missing for levelDataSO Level7:3 IDs: \"X\", \"Y\", \"X\""));
}

// Steered between the steps in which they run on: nothing of either way gets lost, whatever the body.
TEST_F(LaneLevels, AreRunBySteeredBodies) {
  for (const std::string kind : {"true", "false"}) {
    // Clears away the runner of the round before, so that the search by type can only find the new
    // one.
    engine::World::Get().Reset();
    Open(R"(
Runner:
  components:
    Rigidbody: { UseGravity: false, IsKinematic: )" +
         kind + R"( }
    SphereCollider: {}
    GenericStraightRunnerMovementController: { _rigidbody: ., _transform: . }
)");
    const auto runner = engine::FindInScenes<GenericStraightRunnerMovementController>();
    std::vector<float> told;
    const auto listen = [&](float x) { told.push_back(x); };
    runner->OnXPositionChangedNormalized.AddListener(listen);
    runner->Setup();
    for (int i = 0; i < 100; ++i) {  // four frames a step
      // Several moves fall between two physics steps and have to add up: ten times 0.1 must give
      // exactly 1 on the x axis.
      if (i < 10) runner->Move(0.1f);
      Frames(1, 0.005f);
    }
    EXPECT_NEAR(runner->GetPositionX(), 1, 1e-4f) << kind;
    // Half a second at a speed of 5 makes 2.5. The tolerance leaves room for one physics step,
    // 0.02 * 5 = 0.1.
    EXPECT_NEAR(runner->GetPositionZ(), 2.5f, 0.11f) << kind;
    runner->Move(5);
    runner->Move(5);  // at the limit already
    // Taken from the limit of 2 and not from an unclamped sum: 1 + 5 + 5 - 1 would be 10, but the
    // runner has to end at 1.
    runner->Move(-1);
    Frames(2, 0.02f);
    EXPECT_NEAR(runner->GetPositionX(), 1, 1e-4f) << kind;
    EXPECT_EQ(told.size(), 13u) << kind;
    runner->Stop();
    Frames(2, 0.02f);
    // Read only after two more frames, so that a step already under way when Stop was called does
    // not count as running on.
    const float stopped = runner->GetPositionZ();
    Frames(9, 0.02f);
    EXPECT_EQ(runner->GetPositionZ(), stopped) << kind;
  }
}

TEST_F(LaneLevels, GoOnForEverBehindTheFinish) {
  Build("A;A", "");
  Open(R"(
Source: {}
Endless:
  components:
    GenericStraightRunnerInfiniteLaneObjectGenerationController: { _myTransform: ., _sourceTransform: Source, _objectTemplate: Coin }
Coin: {}
Game: { components: { GameplayManager: {} } }
)");
  engine::Transform& endless = engine::FindObject("Endless")->GetTransform();
  engine::Transform& source = engine::FindObject("Source")->GetTransform();
  Frames(2);
  std::vector<float> places;
  for (const engine::Transform* coin : endless.GetChildren()) {
    places.push_back(coin->GetPosition().z);
    EXPECT_TRUE(std::abs(coin->GetPosition().x) == 2 || coin->GetPosition().x == 0);
  }
  // Two cells and the 20 behind them put the finish at 28. Coins stand ten apart, so the next one,
  // at 58, would lie beyond 50.
  EXPECT_EQ(places, std::vector<float>({38, 48}));  // from 10 behind the line at 28, up to 50 ahead of the source
  source.SetPosition({0, 0, 60});
  Frames(2);
  EXPECT_EQ(endless.GetChild(0)->GetPosition().z, 58);
  // The source at 60 sees as far as 110, which leaves 58, 68 and so on up to 108. Those at 38 and
  // 48 are gone.
  EXPECT_EQ(endless.GetChildCount(), 6);

  endless.GetObject().SetActive(false);
  endless.GetObject().SetActive(true);  // begins anew
  Frames(2);
  // Eight is what a fresh start holds, from 38 to 108. Coins left over from the first run would
  // raise the count.
  EXPECT_EQ(endless.GetChildCount(), 8);
  // Switched off before the level ends, because the coins must be cleared away even while their
  // maker is inactive.
  endless.GetObject().SetActive(false);
  ThisLevel::End();
  Frames(1);
  EXPECT_EQ(endless.GetChildCount(), 0);
}

TEST_F(LaneLevels, LetOneOfSeveralBeChosen) {
  Open(R"(
Main: { components: { GenericStraightRunnerObjectPositionSetMainController: {} } }
Left: { at: [-1, 0, 40], components: { &set GenericStraightRunnerObjectPositionSetController: { _transform: ., OnDeactivate: { target: Left, call: SetActive, with: false } } } }
Right: { at: [1, 0, 40], components: { *set : { _transform: ., OnDeactivate: { target: Right, call: SetActive, with: false } } } }
Later: { at: [0, 0, 80], components: { *set : { _transform: ., OnDeactivate: { target: Later, call: SetActive, with: false } } } }
)");
  const auto main = engine::FindInScenes<GenericStraightRunnerObjectPositionSetMainController>();
  // The second round shows that the group can be set up again after Unsetup without anything being
  // logged.
  for (int level = 0; level < 2; ++level) {
    main->Setup();
    engine::FindObject("Left")->Find<GenericStraightRunnerObjectPositionSetController>()->Activate();
    // Left and Right share z 40 and so exclude each other, while Later at z 80 is another choice
    // and stays. A deactivated object is no longer found by name.
    EXPECT_FALSE(engine::FindObject("Right"));
    EXPECT_TRUE(engine::FindObject("Left") && engine::FindObject("Later"));
    main->Unsetup(false);
  }
  EXPECT_TRUE(Logged.Lines.empty());
}

TEST_F(LaneLevels, ArePregeneratedByDesignersToo) {
  Open(R"(
Writer:
  components:
    EnableTrigger:
      TriggerOnFirstEnable: true
      OnEnableEvent:
        call: ParsePregenerator
        target: { LevelDataSO_GenericCurve: { LevelDataSerializable: { PregeneratorDataString: "Gate,5", AllLanesElementIDList: Gate } } }
)");
  // No frame is run: enabling the trigger while the scene opens is enough to make the call.
  EXPECT_TRUE(Logged.Has("___\nGate_5\n___\n"));
}

TEST(CurveLevels, ArePregeneratedIntoLanes) {
  // Fixes the shuffle of the per-lane IDs so that runs repeat. The checks still accept any order
  // of them.
  engine::Random::Seed(5);
  LevelDataSerializable_GenericCurve level;
  level.PregeneratorDataString = "Gate,5,Coin,1";
  level.AllLanesElementIDList = {"Gate"};
  level.PerLaneElementIDList = {"R", "G", "B"};
  level.ParsePregenerator();
  ASSERT_EQ(level.Data.size(), 3u);
  std::string colors;
  for (int lane = 0; lane < 3; ++lane) {
    ASSERT_EQ(level.Data[lane].IDList.size(), 2u);
    // Gate is listed as spanning all lanes, so it is written once, in the middle lane, and the
    // lanes beside it get the empty mark.
    EXPECT_EQ(level.Data[lane].IDList[0], lane == 1 ? "Gate_5" : "___");
    EXPECT_EQ(level.Data[lane].IDList[1].substr(0, 5), "Coin_");
    colors += level.Data[lane].IDList[1].substr(5);
  }
  // Sorting removes the shuffled order. "BGR" then proves that each of the three IDs was dealt to
  // exactly one lane.
  std::sort(colors.begin(), colors.end());
  EXPECT_EQ(colors, "BGR");
  const std::string written = level.LevelDataAreaString;
  // IDs and numbers come in pairs, and here the last number is absent. The parser must report one
  // error and leave the text written before untouched.
  level.PregeneratorDataString = "Gate,5,Coin";
  engine::LogRecord logged;
  level.ParsePregenerator();
  EXPECT_EQ(level.LevelDataAreaString, written);
  EXPECT_EQ(logged.Count(engine::LogLevel::Error), 1);
}

// -------------------------------------------------------------------------------------------------------------- movers

class Carried : public AbstractMovementControllable {
 public:
  // Passes straight through to its own transform, so tests can read the result of a path
  // controller from the Mover object that carries both.
  void SetPosition(const Vector3& position) override { GetTransform().SetPosition(position); }
  void SetRotation(const engine::Quaternion& rotation) override { GetTransform().SetRotation(rotation); }
  COMPONENT(Carried, AbstractMovementControllable)
};
DESCRIBE(Carried)

class PathMovers : public Play {};

TEST_F(PathMovers, FollowStraightPieces) {
  Open(R"(
Path: { components: { LinearPathSampler: { TransformList: [A, B, C] } } }
A: {}
B: { at: [0, 0, 10] }
C: { at: [10, 0, 10] }
Mover: { components: { Carried: {}, LinearPathController: { LinearPathSampler: Path, Controllable: . } } }
)");
  const auto mover = engine::FindInScenes<LinearPathController>();
  mover->Setup();
  Vector3 position, forward;
  // The path is 10 + 10 = 20 long. A length beyond it gives the last point and the direction of
  // the last piece.
  mover->LinearPathSampler->GetPositionForwardFromLength(25, position, forward);
  EXPECT_TRUE(Near(position, {10, 0, 10}) && Near(forward, Vector3::Right));
  // At a speed of 5 this is 15 along the path: the first piece of 10 and half of the second. The
  // end at 20 is reached after four seconds, within the next wait.
  Seconds(3);
  EXPECT_TRUE(Near(mover->GetTransform().GetPosition(), {5, 0, 10}, 0.01f));
  EXPECT_TRUE(Near(mover->GetTransform().GetForward(), Vector3::Right));
  Seconds(1.1);
  EXPECT_TRUE(Near(mover->GetTransform().GetPosition(), {10, 0, 10}, 0.01f));
  EXPECT_FALSE(mover->CanUpdate);
}

TEST_F(PathMovers, StayWhereThereIsNoWay) {
  for (const char* way :
       {"LinearPathSampler: { TransformList: [., .] }", "LinearPathSampler: { TransformList: [.] }",
        "LinearPathSampler: {}", "BezierSegment3DMeshGenerator: {}",
        "BezierSegment: { SegmentPoints: [., ., ., .] }, BezierSegment3DMeshGenerator: { BezierSegmentList: [.] }"}) {
    SCOPED_TRACE(way);
    engine::World::Get().Reset();
    const bool isLinear = std::string_view(way).starts_with("Linear");
    Open(engine::Join("Way: { components: { ", way, " } }\nMover: { components: { Carried: {}, ",
                      isLinear ? "LinearPathController: { LinearPathSampler"
                               : "CurveAlignedMovementController: { UpdateMode: TSpeed, MeshGenerator",
                      ": Way, Controllable: ., TSpeedFactor: 0 } } }"));
    // Drops what opening the scene may have logged, so that the count below covers only Setup and
    // the frames.
    Logged.Lines.clear();
    // Sent by name because the two kinds of controller have different types.
    engine::FindObject("Mover")->SendMessage("Setup");
    Frames(3);
    // Also catches a division by the missing length, since a position of NaN equals nothing.
    EXPECT_EQ(engine::FindObject("Mover")->GetTransform().GetPosition(), Vector3::Zero);
    EXPECT_TRUE(Logged.Has("no length") && Logged.Lines.size() == 1);
  }
}

TEST_F(PathMovers, FollowRoadsAtTheirSpeed) {
  Open(R"(
Road: { components: { BezierSegment: { SegmentPoints: [A, A, A, D] }, BezierSegment3DMeshGenerator: { BezierSegmentList: [.] } } }
A: {}
D: { at: [0, 0, 40] }
Mover: { components: { Carried: {}, CurveAlignedMovementController: { MeshGenerator: Road, Controllable: . } } }
)");
  const auto mover = engine::FindInScenes<CurveAlignedMovementController>();
  using Mode = CurveAlignedMovementController::UpdateModeType;
  // Along t the road begins slowly: half of t is an eighth of the way.
  for (const auto& [mode, half] :
       {std::pair(Mode::PresampledDistance, 20.f), {Mode::TDistance, 5.f}, {Mode::TSpeed, 5.f}}) {
    mover->UpdateMode = mode;
    // Starts the same mover over for each mode, which must bring both its progress and its
    // sideways offset back to zero.
    mover->Setup();
    mover->MoveDeltaXLocal(1);
    Seconds(2);
    // Three control points at 0 and one at 40 give z = 40 * t * t * t, which is 5 at t = 0.5. By
    // distance it is 2 seconds at 10, thus 20.
    EXPECT_TRUE(Near(mover->GetTransform().GetPosition(), {2, 0, half}, 0.1f)) << static_cast<int>(mode);
    mover->MoveDeltaXLocal(1);
    Seconds(2.1);
    // A move of 1 shifts by 2, and the second would lead to 4 but stops at the limit of 2.5. The
    // road takes four seconds, so 4.1 end it.
    EXPECT_TRUE(Near(mover->GetTransform().GetPosition(), {2.5f, 0, 40}, 0.01f)) << static_cast<int>(mode);
    EXPECT_FALSE(mover->CanUpdate);
  }
}
