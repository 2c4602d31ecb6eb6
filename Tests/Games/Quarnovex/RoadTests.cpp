/*
 * Follows a level from its text to the road: text becomes lanes of cells, cells become pieces
 * along a curve, and the runner converts distances on that curve. The text tests need only the
 * data object. The road tests share a small scene in which they overwrite the level's text and set
 * the road up again, taking the old pieces down in between. A frame runs after that removal before
 * the results are counted or the next road is built.
 */
#include "Games/DedivudodAri2/DedivudodAri2LevelController.h"
#include "Games/Quarnovex/QuarnovexPlayerController.h"
#include "Tests/Play.h"
#include "ZidFramework/Core/Levels.h"

using namespace engine;
using Level = LevelDataSerializable_DedivudodAri2;

namespace {

struct LevelTextTest : Play {
  static std::vector<std::vector<std::string>> CellsOf(const Level& level) {
    std::vector<std::vector<std::string>> cells;
    for (const Level::LaneData& lane : level.Data) cells.push_back(lane.IDList);
    return cells;
  }
  using Cells = std::vector<std::vector<std::string>>;
};

TEST_F(LevelTextTest, LinesAreLanesAndCellsAreSeparated) {
  // Empty lines and empty cells drop out, and tabs and carriage returns vanish, but a space stays
  // part of its cell, as in " B_1". A line of bare separators still makes a lane, with no cells.
  // Of several separator characters, each one parts cells by itself.
  const struct {
    const char* text;
    const char* separators;
    Cells cells;
  } kCases[] = {
      {"A_0,B_1\n\nC_2", ",", {{"A_0", "B_1"}, {"C_2"}}},
      {"A_0,, B_1,\r\n", ",", {{"A_0", " B_1"}}},
      {"A_0,\tB_1", ",", {{"A_0", "B_1"}}},
      {",,,", ",", {{}}},
      {"A_0;B_1,C_2", ",;", {{"A_0", "B_1", "C_2"}}},
  };
  // One asset serves for the whole table, so Initialize has to replace the lanes of the case
  // before instead of adding to them.
  const Ref<LevelDataSO_DedivudodAri2> asset = Make<LevelDataSO_DedivudodAri2>();
  Level& level = asset->LevelDataSerializable;
  for (const auto& [text, separators, cells] : kCases) {
    level.LevelDataAreaString = text;
    level.SeparatorToken = separators;
    asset->Initialize();
    EXPECT_EQ(CellsOf(level), cells) << text;
  }
  level.LevelDataAreaString = "";
  asset->Initialize();
  EXPECT_TRUE(Logged.Has("The LevelDataArea string is empty, please assign the string!"));
  // An empty text is reported and changes nothing: the lanes of the last case still stand.
  EXPECT_EQ(CellsOf(level), kCases[4].cells);
}

TEST_F(LevelTextTest, IsGeneratedFromPairs) {
  Level level;
  level.AllLanesElementIDList = {"G"};
  level.PerLaneElementIDList = {"0", "1", "2"};
  // The string is read as pairs of a name and a value, and each pair fills one column of cells. G
  // is listed for all lanes and gives a single G_5 in the middle lane. P isn't listed, so it gets
  // a value from the per-lane list in each lane, and its 9 appears nowhere.
  level.PregeneratorDataString = "G,5,P,9";
  level.ParsePregenerator();
  ASSERT_EQ(level.Data.size(), 3u);
  std::string values;
  for (int lane = 0; lane < 3; ++lane) {
    const std::vector<std::string>& cells = level.Data[lane].IDList;
    ASSERT_EQ(cells.size(), 2u);
    EXPECT_EQ(cells[0], lane == 1 ? "G_5" : "___");
    EXPECT_EQ(cells[1], "P_" + level.PerLaneElementIDList[lane]);
    values += level.PerLaneElementIDList[lane];
  }
  // The per-lane list may come back in another order, so the cells are compared with the list as
  // it stands after the call. Sorting shows that each value was used exactly once.
  std::sort(values.begin(), values.end());
  EXPECT_EQ(values, "012");

  // What can't be generated leaves the text alone.
  const std::string text = level.LevelDataAreaString;
  // The last name has no value here, and further down four lanes ask for P while the list has
  // three values. Both attempts must log one error and keep the old text.
  level.PregeneratorDataString = "G,5,P";
  level.ParsePregenerator();
  EXPECT_EQ(level.LevelDataAreaString, text);
  level.PregeneratorDataString = "P,1";
  level.PregeneratorLaneCount = 4;
  level.ParsePregenerator();
  EXPECT_EQ(level.LevelDataAreaString, text);
  EXPECT_EQ(Logged.Count(LogLevel::Error), 2);
  level.PregeneratorDataString = "G,1";
  level.ParsePregenerator();
  // Four lanes are still set. The middle one is 4 / 2 = 2, counted from 0, just as 3 / 2 gave lane
  // 1 above.
  EXPECT_EQ(level.LevelDataAreaString, "___\n___\nG_1\n___\n");
}

// Takes the colour that its cell names.
class Painted : public Component, public IDedivudodAri2ColorDataSetupable {
 public:
  std::string Paint;
  void Setup(const DedivudodAri2ColorData& colorData) override { Paint = colorData.ID; }
  COMPONENT(Painted, Component)
};
DESCRIBE(Painted)

struct RoadTest : Play {
  // A straight road of 100 metres, and a level that tests write.
  RoadTest() {
    // The control points lie at thirds of the way, which makes the curve even: t = 0.25 is at 25
    // metres. A is listed twice on purpose, and the expected layouts name Piece, so the first
    // entry counts. Own Way repeats the same road 7 metres higher.
    Open(R"(
Road:
  components:
    DedivudodAri2LevelController:
      MeshGenerator: Way
      ColorDataList: [ { ID: red }, { ID: blue } ]
      LevelPieceList: [ { ID: A, Template: Piece }, { ID: A, Template: Other }, { ID: B, Template: Other } ]
    LevelManager: { LevelDataManager: { LevelData: [ { LevelDataSO_DedivudodAri2: { LevelDataSerializable: { LevelDataAreaString: "A_red" } } } ] } }
Way: &way
  components:
    MeshFilter: {}
    BezierSegment3DMeshGenerator: { BezierSegmentList: [S], MeshFilter: . }
  children:
    S: { components: { BezierSegment: { SegmentPoints: [P0, P1, P2, P3] } } }
    P0: {}
    P1: { at: [0, 0, 33.333] }
    P2: { at: [0, 0, 66.667] }
    P3: { at: [0, 0, 100] }
Own Way: { at: [0, 7, 0], children: { Inner: *way } }
Piece: { components: { Painted: {} } }
Other: {}
)");
    LevelManager::Instance->Initialize();
    // The tests write into the very data that the manager hands out, so a new text reaches the
    // controller at its next Setup. Initialize has to come first.
    Level = LevelManager::Instance->GetLevelData<LevelDataSerializable_DedivudodAri2>();
    Road = FindInScenes<DedivudodAri2LevelController>();
    Frames(1);
  }
  void Build(const std::string& text) {
    Level->LevelDataAreaString = text;
    Road->Setup();
  }
  // Writes the pieces down in the order of the list. Rounding keeps tiny errors of the curve out
  // of the comparison.
  std::string Layout() const {
    std::string layout;
    for (const Ref<SceneObject>& piece : Road->InstanceList) {
      const Vector3& at = piece->GetTransform().GetPosition();
      layout += Join(piece->Name, " ", RoundToInt(at.x * 10), " ", RoundToInt(at.z), "; ");
    }
    return layout;
  }

  LevelDataSerializable_DedivudodAri2* Level;
  Ref<DedivudodAri2LevelController> Road;
};

TEST_F(RoadTest, PiecesStandLaneByLane) {
  const struct {
    const char* text;
    const char* layout;  // x in tenths
  } kCases[] = {
      {"A_red,___,A_blue\nB_red,B_red\n___,___,___,___,A_red",
       "Piece -20 0; Piece -20 100; Other 0 0; Other 0 100; Piece 20 100; "},
      {"A_red,A_red", "Piece 0 0; Piece 0 100; "},  // one lane: the middle of the road
      {"A_red\nC_red,nonsense", "Piece -20 0; "},   // one cell: the start
  };
  // Three lanes stand at -2, 0 and 2, and each spreads its own cells over the full length: three
  // cells lie at 0, 50 and 100 metres, five at every 25. A blank cell keeps its place without a
  // piece. Cells with unknown names build nothing, yet their line still counts as a lane and
  // pushes the first one to -2.
  for (const auto& [text, layout] : kCases) {
    Build(text);
    EXPECT_EQ(Layout(), layout);
    Road->Unsetup(false);
    Frames(1);
    EXPECT_TRUE(Road->InstanceList.empty());
  }
  EXPECT_EQ(FindAllInScenes<Painted>().size(), 1u);  // the template alone

  // The last cell names no colour. Its piece is built all the same, but stays unpainted and is
  // reported.
  Build("A_red,A_blue,A");
  EXPECT_EQ(Road->InstanceList[1]->Find<Painted>()->Paint, "blue");
  EXPECT_EQ(Road->InstanceList[2]->Find<Painted>()->Paint, "");
  EXPECT_TRUE(Logged.Has("\"A\" names no colour"));
}

TEST_F(RoadTest, ALevelsOwnRoadServesAsLongAsTheLevel) {
  const Ref<BezierSegment3DMeshGenerator> sceneRoad = Road->MeshGenerator;
  Level->Template = FindObject("Own Way");
  Build("A_red,A_red");
  EXPECT_NE(Road->MeshGenerator, sceneRoad);
  EXPECT_FALSE(sceneRoad->GetObject().IsActive());
  EXPECT_EQ(Road->InstanceList[1]->GetTransform().GetPosition().y, 7);
  Road->Unsetup(false);
  Frames(1);
  // The level gives up its own road, so the next Setup has to return to the scene's road and
  // switch it on again.
  Level->Template = nullptr;
  Build("A_red,A_red");
  EXPECT_EQ(Road->MeshGenerator, sceneRoad);
  EXPECT_TRUE(sceneRoad->GetObject().IsActive());
  EXPECT_EQ(Road->InstanceList[1]->GetTransform().GetPosition().y, 0);
}

TEST_F(RoadTest, TheRunnerMeasuresIt) {
  Build("A_red,A_red");
  const Ref<SceneObject> object = NewObject("Runner");
  const Ref<QuarnovexPlayerController> runner = object->Add<QuarnovexPlayerController>();
  // The road has to be set before sampling, as that is what gets measured.
  runner->LevelController = Road;
  runner->PresampleDistances();
  EXPECT_NEAR(runner->GetTForDistance(0), 0, 1e-5f);
  EXPECT_NEAR(runner->GetTForDistance(25), 0.25f, 1e-3f);
  // A distance past the end gives exactly 1, the end of the road.
  EXPECT_EQ(runner->GetTForDistance(101), 1);
  runner->SampleCount = 1;
  // A single sample leaves no stretch to measure, and even distance 0 comes out as the end.
  runner->PresampleDistances();
  EXPECT_EQ(runner->GetTForDistance(0), 1);
}

}  // namespace
