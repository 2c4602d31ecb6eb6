/*
 * Checks the helper functions and small components that the rest of a game builds on. The first
 * tests call plain functions on shapes, gradients, lists and texts and compare the results with
 * values that can be worked out by hand. The later ones open scenes from text, where components
 * register under an ID and are looked up through a controller. Refusals and failed lookups are
 * expected to return false or an empty result, and counting the log lines shows which of them also
 * leave a message.
 */
#include "Engine/Interface/Graphic.h"
#include "Engine/Interface/Label.h"
#include "Engine/Interface/Rectangle.h"
#include "Engine/Physics/Physics.h"
#include "Tests/Core/Game.h"
#include "ZidFramework/Core/Gradients.h"
#include "ZidFramework/Core/LevelViews.h"
#include "ZidFramework/Core/MeshUtilityZid.h"
#include "ZidFramework/Core/PriorityProperty.h"
#include "ZidFramework/Core/Registries.h"
#include "ZidFramework/Core/SceneEvents.h"
#include "ZidFramework/Core/StoredValues.h"
#include "ZidFramework/Core/StringLists.h"
#include "ZidFramework/Core/TrajectoryUtility.h"
#include "ZidFramework/Core/Utilities.h"

using engine::Vector2;
using engine::Vector3;

namespace {

struct UtilityTest : Game {};

TEST_F(UtilityTest, PolygonsBecomeTriangles) {
  const std::vector<Vector2> square{{0, 0}, {1, 0}, {1, 1}, {0, 1}};
  // A simple outline with n corners gives n - 2 triangles: 2 for the square, 3 for the notched
  // one. The area does not depend on the direction of the outline. Corners on one line, or fewer
  // than three, give no triangles.
  const struct {
    std::vector<Vector2> outline;
    float area;
    int triangles;
  } kCases[] = {
      {square, 1, 2},
      {{square.rbegin(), square.rend()}, 1, 2},
      {{{0, 0}, {4, 0}, {4, 4}, {2, 1}, {0, 4}}, 10, 3},  // with a notch
      {{{0, 0}, {1, 0}, {2, 0}}, 0, 0},
      {{{0, 0}, {1, 0}}, 0, 0},
  };
  for (const auto& c : kCases) {
    const std::vector<int> triangles = TriangulatorWiki(c.outline).Triangulate();
    EXPECT_EQ(triangles.size(), c.triangles * 3u);
    EXPECT_NEAR(MeshUtilityZid::CalculateArea2D(c.outline), c.area, 1e-5f);
    // The square comes in both directions, but the triangles must come out in one, or some of them
    // would face away.
    for (std::size_t i = 0; i < triangles.size(); i += 3)  // all clockwise
      EXPECT_LT(MeshUtilityZid::Sign(c.outline[triangles[i]], c.outline[triangles[i + 1]], c.outline[triangles[i + 2]]),
                0);
  }
  const std::vector<int> halves = TriangulatorWiki(square).Triangulate();
  // A point on the border counts as inside.
  EXPECT_TRUE(MeshUtilityZid::IsPositionInArea({1, 0.5f}, square, halves));
  EXPECT_FALSE(MeshUtilityZid::IsPositionInArea({1.01f, 0.5f}, square, halves));
  const auto mesh = MeshUtilityZid::GenerateMeshFromTriangles(square, halves, 5);
  EXPECT_NEAR(MeshUtilityZid::GetMeshArea(*mesh), 1, 1e-5f);
  // Clockwise triangles in the XY plane face towards negative z.
  EXPECT_NEAR(mesh->GetNormals()[0].z, -1, 1e-5f);
  // Five points at steps of 90 degrees, so the last falls on the first. They outline a square with
  // a diagonal of 4, which makes the area 4 * 4 / 2 = 8.
  const std::vector<Vector3> circle = MeshUtilityZid::GetPointsInCircleXY(2, 5);
  EXPECT_TRUE(engine::IsNear(circle[1], {0, 2, 0}));
  EXPECT_TRUE(engine::IsNear(circle[4], {2, 0, 0}));
  EXPECT_NEAR(MeshUtilityZid::GetSurfaceSizeOfPolygonOnZ(circle), 8, 1e-4f);
}

TEST_F(UtilityTest, GradientsBecomePictures) {
  engine::Gradient gradient = GradientUtilityZid::GradFromColors(engine::Color::Black, engine::Color::White);
  const auto texture = TextureUtilityZid::GenerateTextureFromGradient(gradient, 4, 2);
  // Reads the second row. The samples include both ends of the gradient, so four pixels lie at
  // thirds: 0, 85, 170 and 255.
  for (int x = 0; x < 4; ++x) EXPECT_EQ(texture->GetPixels()[4 + x].r, 85 * x);
  gradient.ColorKeys = {{engine::Color::Red, 0.2f}, {engine::Color::Blue, 0.9f}};
  const engine::Gradient mirrored = GradientUtilityZid::ReverseToNew(gradient);
  // The time is mirrored from 0.2 to 1 - 0.2 = 0.8, but the key keeps its place in the list. The
  // source gradient stays as it was.
  EXPECT_FLOAT_EQ(mirrored.ColorKeys[0].Time, 0.8f);
  EXPECT_EQ(mirrored.ColorKeys[0].Color, engine::Color::Red);
  EXPECT_EQ(gradient.ColorKeys[0].Time, 0.2f);
  const auto hues = [](float from, float to) {
    return GradientUtilityZid::GradFromColors(engine::Color::FromHsv(from, 1, 1), engine::Color::FromHsv(to, 1, 1));
  };
  EXPECT_NEAR(GradientUtilityZid::LowestGradientHue(hues(0.2f, 0.6f)), 0.2f, 1e-4f);
  // Falling hues give a negative result, which tells the two directions apart although both
  // contain the same hues.
  EXPECT_NEAR(GradientUtilityZid::LowestGradientHue(hues(0.6f, 0.2f)), -1.2f, 1e-4f);
}

TEST_F(UtilityTest, ListsAndChance) {
  std::vector<int> numbers;
  ListUtilityZid::FillWithIndices(numbers, 8);
  std::vector<int> some = ListUtilityZid::SubsampleToCountToNewList(numbers, 3);
  EXPECT_EQ(some.size(), 3u);
  // The numbers went in ascending, so a sorted result shows that the sample keeps the order of its
  // source.
  EXPECT_TRUE(std::is_sorted(some.begin(), some.end()));
  // Asking for more than there is leaves the list alone.
  ListUtilityZid::SubsampleToCount(some, 5);
  EXPECT_EQ(some.size(), 3u);
  std::vector<int> shuffled = numbers;
  ListUtilityZid::Shuffle(shuffled);
  EXPECT_NE(shuffled, numbers);
  EXPECT_TRUE(std::is_permutation(shuffled.begin(), shuffled.end(), numbers.begin()));
  ShuffleBag bag;
  // Eight draws give each index once. The second round shows that an empty bag fills up again.
  for (int round = 0; round < 2; ++round) {
    std::vector<int> drawn;
    for (int i = 0; i < 8; ++i) drawn.push_back(bag.Draw(8));
    EXPECT_TRUE(std::is_permutation(drawn.begin(), drawn.end(), numbers.begin()));
  }
  bool isEndReached = false;
  // The upper end is left out unless the last argument is true. With four equally likely values,
  // the chance of missing 5 in a hundred draws is 0.75 to the power of 100, practically none.
  for (int i = 0; i < 100; ++i) {
    EXPECT_LT(VectorUtilityZid::Random(engine::Vector2Int(2, 5)), 5);
    isEndReached |= VectorUtilityZid::Random(engine::Vector2Int(2, 5), true) == 5;
  }
  EXPECT_TRUE(isEndReached);
  EXPECT_TRUE(engine::IsNear(VectorUtilityZid::AngleTOXZVector(90), {0, 0, -1}));

  std::vector<engine::Ref<engine::SceneObject>> objects{engine::NewObject("A"), engine::NewObject("B")};
  // DestroyObjects empties the list it is given, so the fate of B has to be read from a copy. A is
  // already gone by then, and its dead reference in the list must do no harm.
  const std::vector<engine::Ref<engine::SceneObject>> copies = objects;
  engine::Destroy(objects[0]);
  Frames(1);
  ListUtilityZid::DestroyObjects(objects);
  Frames(1);
  EXPECT_TRUE(objects.empty());
  EXPECT_FALSE(copies[1]);
}

TEST_F(UtilityTest, TextsBecomeListsAndAreKept) {
  StringIDListData data;
  data.SeparatorToken = ",;";
  data.LevelDataAreaString = "a;b,c\t\n\n;;\nd;;e;\n";
  data.ReplaceTabsWithSeparatorToken();
  // Parsing again must replace the entries, not add to them.
  for (int i = 0; i < 2; ++i) data.ParseLevelData();
  // Empty cells drop out, so "d;;e;" gives d and e. Of the two lines without an ID in between,
  // exactly one yields an entry, at index 1.
  ASSERT_EQ(data.DataList.size(), 3u);
  EXPECT_EQ(data.DataList[0].IDList, (std::vector<std::string>{"a", "b", "c"}));
  EXPECT_EQ(data.DataList[2].IDList, (std::vector<std::string>{"d", "e"}));
  // The separators are whole characters of several bytes. In UTF-8 the letter 一 ends in 0x80, a
  // byte that also occurs in 、, so splitting at single bytes would tear it apart.
  EXPECT_EQ(SplitText("一、二；老虎、", "、；"), (std::vector<std::string>{"一", "二", "老虎"}));

  std::string language = "old";
  EXPECT_FALSE(SaveLoadManager::Load(SaveLoadManager::LANGUAGE_KEY, language));
  // A failed load overwrites the old value with an empty one.
  EXPECT_EQ(language, "");
  EXPECT_TRUE(Logged.Has("SaveLoadManager - no value for key \"language\""));
  SaveLoadManager::Save("language", "zh");
  EXPECT_TRUE(SaveLoadManager::Load("language", language));
  EXPECT_TRUE(Logged.Has("SaveLoadManager - loaded key-value pair [language]->[zh]"));
}

TEST_F(UtilityTest, TheHighestPriorityCounts) {
  PriorityPropertyBool property;
  std::string heard;
  // Kept in a variable because Subscribe and Unsubscribe have to recognise the same listener
  // again.
  const PriorityPropertyBool::ValueChanged listener = [&](bool value) { heard += value ? "1" : "0"; };
  EXPECT_TRUE(property.Subscribe(listener));
  EXPECT_FALSE(property.Subscribe(listener));
  property.SetDefault(true);
  EXPECT_TRUE(property.GetCurrentValue());
  EXPECT_TRUE(property.AddValue(5, false));
  EXPECT_TRUE(property.AddValue(-3, true));
  // Priority 5 is taken, so the call is refused and its value stays false.
  EXPECT_FALSE(property.AddValue(5, true));
  EXPECT_FALSE(property.GetCurrentValue());
  EXPECT_EQ(property.GetPriorities(), (std::vector<int>{-3, 5}));
  EXPECT_TRUE(property.RemoveValue(-3));
  EXPECT_TRUE(property.RemoveValue(5));
  EXPECT_FALSE(property.RemoveValue(5));
  // Setting the default to true was not reported, or a 1 would come first. The value 0 is heard
  // twice in a row, so a call does not prove a change. The final 1 is the default coming back once
  // priority 5 is gone.
  EXPECT_EQ(heard, "001");
  EXPECT_TRUE(property.Unsubscribe(listener));
  EXPECT_FALSE(property.Unsubscribe(listener));
  // Refusals are told through the return value alone.
  EXPECT_TRUE(Logged.Lines.empty());
}

TEST_F(UtilityTest, ARefusedDuplicateLeavesTheFirstEntryAlone) {
  // Pairs the components of an entry with a lookup for its ID. The last two share a cache but
  // differ in the Rectangle, which decides the lookup that is tried.
  const std::pair<const char*, bool (*)()> kRegistries[] = {
      {"TextID: { _id: X }", [] { return bool(TextIDMainController::Instance->GetTextID("X")); }},
      {"UIImageID: { _id: X }", [] { return bool(UIImageIDMainController::Instance->GetTextID("X")); }},
      {"TransformID: { _id: X }", [] { return bool(TransformIDMainController::Instance->GetTransformID("X")); }},
      {"TransformCacheElement: { ID: X }",
       [] { return bool(TransformCacheController::Instance->GetTransformForID("X")); }},
      {"Rectangle: {}, TransformCacheElement: { ID: X }",
       [] { return bool(TransformCacheController::Instance->GetRectTransformForID("X")); }}};
  for (const auto& [entry, isKnown] : kRegistries) {
    SCOPED_TRACE(entry);
    // Each round needs an empty world, or the entries and controllers of the round before would
    // still be there.
    engine::World::Get().Reset();
    Logged.Lines.clear();
    Open(
        engine::Join("All: { components: { TextIDMainController: {}, UIImageIDMainController: {}, "
                     "TransformIDMainController: {}, TransformCacheController: {} } }\n",
                     "First: { components: { ", entry, " } }\nSecond: { components: { ", entry, " } }"));
    Frames(1);
    // The refused entry goes first. If it cleared the ID without checking that the ID was its own,
    // First would be lost with it.
    engine::DestroyNow(engine::FindObject("Second"));
    EXPECT_TRUE(isKnown());
    EXPECT_TRUE(Logged.Has("duplicate") && Logged.Lines.size() == 1);
    engine::DestroyNow(engine::FindObject("First"));
    EXPECT_FALSE(isKnown());
  }
}

TEST_F(UtilityTest, AnUnknownIDCostsALineInTheLog) {
  Open("All: { components: { TextIDMainController: {}, UIImageIDMainController: {} } }");
  TextIDMainController::Instance->Setup("Title", "Hello");
  UIImageIDMainController::Instance->Setup("Flag", nullptr);
  EXPECT_FALSE(engine::Make<IDToTemplateDataSO>()->GetTemplateForID("Car"));
  EXPECT_TRUE(Logged.Has("\"Title\"") && Logged.Has("\"Flag\"") && Logged.Has("\"Car\""));
  // One line for each of the three misses, and no call throws.
  EXPECT_EQ(Logged.Lines.size(), 3u);
}

TEST_F(UtilityTest, ObjectsAreFoundByID) {
  Open(R"(
Controllers: { components: { TextIDMainController: {}, TransformIDMainController: {}, TransformCacheController: {} } }
First: { components: { Label: {}, TextID: { _id: Title } } }
Second: { components: { RichLabel: {}, TextID: { _id: Title } } }
Place: { components: { TransformID: { _id: Spot, _transform: First }, TransformCacheElement: { ID: Root } } }
Corner: { components: { Rectangle: {}, TransformCacheElement: { ID: Corner } } }
)");
  Frames(1);
  EXPECT_TRUE(
      Logged.Has("TextIDMainController - duplicate TextID ID \"Title\" on game object \"Second\" and \"First\""));
  TextIDMainController::Instance->Setup("Title", "Hello");
  // Second was refused, so the text goes to the label of First.
  EXPECT_EQ(engine::FindObject("First")->Find<engine::Label>()->Text, "Hello");
  const auto place = engine::FindObject("Place")->Find<TransformID>();
  // Disabling takes the entry out of the registry and enabling puts it back, without creating the
  // object anew.
  place->SetEnabled(false);
  EXPECT_FALSE(TransformIDMainController::Instance->GetTransformID("Spot"));
  EXPECT_TRUE(Logged.Has("TransformID \"Spot\" not found!"));
  place->SetEnabled(true);
  EXPECT_EQ(TransformIDMainController::Instance->GetTransformID("Spot"), place);
  const TransformCacheController& cache = *TransformCacheController::Instance;
  EXPECT_TRUE(cache.GetTransformForID("Root"));
  // Place has no Rectangle and is therefore found as a plain transform only, while Corner is found
  // both ways.
  EXPECT_FALSE(cache.GetRectTransformForID("Root"));
  EXPECT_TRUE(cache.GetTransformForID("Corner"));
  EXPECT_TRUE(cache.GetRectTransformForID("Corner"));
}

TEST_F(UtilityTest, TheLevelsNumberIsShown) {
  OpenGame("", "UseBonusLevels: true", R"(
View: { components: { LevelView: { LevelText: Number, LevelPrefixText_RichText: Prefix, LevelAreaNodeList: [ A, B, C ] } } }
Number: { components: { Label: {} } }
Prefix: { components: { RichLabel: {} } }
A: { components: { Image: {}, LevelAreaNode: { BGImage: A, FillImage: AFill } }, children: { AFill: { components: { Image: {} } } } }
B: { components: { Image: {}, LevelAreaNode: { BGImage: B, FillImage: BFill } }, children: { BFill: { components: { Image: {} } } } }
C: { components: { Image: {}, LevelAreaNode: { BGImage: C, FillImage: CFill } }, children: { CFill: { components: { Image: {} } } } }
Hint: {}
Switch: { components: { ChangeActiveAfterLevelX: { Go: Hint } } }
)");
  const LevelView& view = *engine::FindInScenes<LevelView>();
  // Writes the nodes as text: # for a fill in the active colour, ! for the selected background.
  const auto row = [&] {
    std::string nodes;
    for (const auto& node : view.LevelAreaNodeList)
      nodes += std::string(node->FillImage->Color == node->FillActiveColor ? "#" : "-") +
               (node->BGImage->Color == node->BGSelectedColor ? "! " : " ");
    return nodes;
  };
  EXPECT_EQ(view.LevelPrefixText_RichText->Text, "关卡");
  EXPECT_EQ(view.LevelText->Text + " " + row(), "1 -! - - ");
  EXPECT_TRUE(engine::FindObject("Hint"));
  // The switch has not yet acted when the scene opens, so Hint is still there above and the test
  // has to wait before it expects a change.
  Seconds(5.1);
  EXPECT_FALSE(engine::FindObject("Hint"));
  LevelManager::Instance->SetCurrentLevelIndex(7);
  // The number shown is the index plus one. The nodes fit the index modulo three: 7 gives 1, so
  // the second node is selected and the one before it is filled.
  EXPECT_EQ(view.LevelText->Text + " " + row(), "8 # -! - ");
  // Raises the event directly, which fills the node of the level won while the selection stays
  // where it is.
  GameplayManager::Instance->OnGameWon.Invoke(7);
  EXPECT_EQ(row(), "# #! - ");
  LevelManager::Instance->SetCurrentLevelIndex(9);
  EXPECT_EQ(view.LevelText->Text, "2");  // the second bonus level
}

TEST_F(UtilityTest, WhatShowsFromALevelOnStays) {
  // Stored before the scene opens, so that the game begins at this level.
  engine::StoredSettings::SetInt("PPKey_CurrentLevel", 5);
  OpenGame("", "", R"(
Switch: { components: { ChangeActiveAfterLevelX: { Go: Shop, VisibleBeforeLevelIndex: false } } }
Shop: {}
)");
  Seconds(5.1);
  EXPECT_TRUE(engine::FindObject("Shop"));
}

TEST_F(UtilityTest, ABallFallsAndBouncesOffWhatCarriesTheTag) {
  // The box is 1 high and centred on the origin, so the ball meets the floor at a height of 0.5.
  Open(
      "Floor: { tag: Wall, components: { BoxCollider: { Size: [100, 1, 100] } } }\nBall: { components: { "
      "TrajectoryUtility: {} } }");
  const TrajectoryUtility& ball = *engine::FindInScenes<TrajectoryUtility>();
  const auto path = [&](float height, int steps, const char* tag, const Vector3& direction = Vector3::Right) {
    return ball.GetTrajectoryPath({0, height, 0}, direction, 0.2f, 2, 0.9f, 0.1f, steps, tag, engine::LayerMask::All());
  };
  // No steps give an empty path, so the calls below that read a point must ask for at least one.
  EXPECT_TRUE(path(50, 0, "Wall").empty());
  const std::vector<Vector3> fall = path(50, 3, "Wall");
  EXPECT_NEAR(fall[2].x, 0.6f, 1e-4f);
  // The fall grows by 0.0981 with each step, so after three steps it is 1 + 2 + 3 = 6 times that.
  // The first step already falls.
  EXPECT_NEAR(fall[2].y, 50 - 0.0981f * 6, 1e-3f);
  const auto lowest = [&](const char* tag) {
    float y = 100;
    for (const Vector3& point : path(3, 30, tag)) y = std::min(y, point.y);
    return y;
  };
  EXPECT_GT(lowest("Wall"), 0);
  // The same box is within the layer mask, but without the right tag the ball falls through it.
  EXPECT_LT(lowest("Else"), -5);
  // The ball starts just 0.05 above the surface, and a floor it is leaving must not hold it back.
  EXPECT_GT(path(0.55f, 1, "Wall", Vector3::Up)[0].y, 0.6f);  // thrown off the floor
  // After 300 steps the bounces have died down, and the ball must lie on the floor without having
  // sunk in.
  const Vector3 rest = path(3, 300, "Wall").back();
  EXPECT_NEAR(rest.y, 0.5f, 0.1f);
}

}  // namespace
