/*
 * Checks how level text becomes track objects and how picks become a quality, a rank and an
 * ending. Apart from the parsing test, each test begins with Begin, which rewrites the first level
 * as one short lane, so that the text alone decides what the baby meets.
 */
#include "Engine/Interface/Label.h"
#include "Engine/Rendering/Renderer.h"
#include "Games/RudaRizo/RudaRizoLevel.h"
#include "Games/RudaRizo/RudaRizoPlayer.h"
#include "Games/RudaRizo/RudaRizoViews.h"
#include "Tests/Games/Match.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/ThisLevel.h"

using namespace engine;
using enum RudaRizoLevelDataSerializable::TrackObjectType;

namespace {

struct RudaRizoRules : Match {
  // The first level, written anew: one lane of 24 m.
  void Begin(const std::string& text) {
    Launch();
    GetIntoPlay();
    // The level is left before its data changes and set up again afterwards, so that the track is
    // built from the new text.
    GameplayManager::Instance->GoToMenu();
    Someone->Wait(0.2f);
    auto& level = ThisLevel::GetData<RudaRizoLevelDataSerializable>();
    level.LevelDataAreaString = text;
    level.LevelLength = 24;
    level.ConvertString();
    GameplayManager::Instance->GoToSetup();
    GetIntoPlay();
  }
  static Ref<Label> Text(const std::string& name) { return FindObject(name)->Find<Label>(); }
};

TEST_F(Play, LevelTextIsReadAndBadCellsAreSkipped) {
  RudaRizoLevelDataSerializable level;
  level.LevelWidth = 6;
  level.LevelLength = 40;
  // Three lines share the width of 6 and four cells the length of 40, which puts P7 at x -2 and z
  // 10. Five cells are bad and each logs an error; one of them still takes a place in the list, as
  // UNDEFINED.
  level.LevelDataAreaString = "_;P7;1C0;X\n;C;3C;3\nB\n";
  level.ConvertStringsToData();
  ASSERT_EQ(level.PickupList.size(), 4u);
  EXPECT_EQ(level.NumberOfChoices, 1);
  EXPECT_EQ(level.PickupList[0].ObjectType, PUDDLE);
  EXPECT_LT(Distance(level.PickupList[0].Position, Vector3(-2, 0, 10)), 0.001f);
  EXPECT_EQ(level.PickupList[1].Indeces, (std::vector{1, 0}));
  EXPECT_EQ(level.PickupList[2].ObjectType, UNDEFINED);
  EXPECT_EQ(level.PickupList[3].ObjectType, BOTTLE);
  EXPECT_EQ(Logged.Count(LogLevel::Error), 1 + 4);
}

// In the middle the baby takes a gate's first side. Even choices are right; bottles and puddles count 0.06.
TEST_F(RudaRizoRules, TheFinishJudgesByQuality) {
  // Without gates the quality starts at 0.5, otherwise at the share of right choices: three of
  // four give 0.75, and none of two plus a bottle gives 0.06.
  const struct {
    const char* text;
    float quality;
  } cases[] = {{"_", 0.5f},         {"_;P", 0.44f},         {"_;B", 0.56f},
               {"_;0C1;1C0", 0.5f}, {"_;1C0;1C0;B", 0.06f}, {"_;0C1;0C1;0C1;1C0", 0.75f}};
  for (const auto& [text, quality] : cases) {
    Begin(text);
    // Exactly 0.5 still wins.
    EXPECT_TRUE(PlayLevel(nullptr) == (quality >= 0.5f ? Ending::Won : Ending::Lost)) << text;
    EXPECT_NEAR(RudaRizoPlayerManager::Instance->EvaluateChoices(), quality, 0.0001f) << text;
  }
}

TEST_F(RudaRizoRules, OnlyAPuddleMakesTheBabyDirty) {
  Begin("_");
  const auto getDirt = [this] {
    // Gives the dirt time to show before the highest value of all materials is read.
    Someone->Wait(0.4f);
    float dirt = 0;
    for (const auto& renderer : FindInScenes<RudaRizoPlayerController>()->FindAllInChildren<Renderer>())
      for (const auto& material : renderer->Materials) dirt = std::max(dirt, material->GetFloat("_Dirtiness"));
    return dirt;
  };
  EXPECT_EQ(getDirt(), 0);
  RudaRizoPlayerManager::Instance->SetPuddlesPickedUp(1);
  EXPECT_GT(getDirt(), 0);
}

TEST_F(RudaRizoRules, ABabyThatIsStoppedWhileItGetsUpStaysThere) {
  Begin("_;0C1;_");
  Let([&] { Someone->WaitUntil([] { return RudaRizoPlayerManager::Instance->GetGoodPicks() > 0; }); }, 10);
  // Wins the game as soon as the first good pick is seen, while the baby is still at the gate;
  // from then on its position must not change at all.
  GameplayManager::Instance->GameWon();
  const Transform& baby = FindInScenes<RudaRizoPlayerController>()->GetTransform();
  const Vector3 place = baby.GetPosition();
  Someone->Wait(2);
  EXPECT_EQ(baby.GetPosition(), place);
}

TEST_F(RudaRizoRules, TheRankPopsUpOnlyWhileItRises) {
  Begin("_");
  const Ref<RudaRizoPickQualityBar> bar = FindInScenes<RudaRizoPickQualityBar>();
  EXPECT_EQ(Text("Rank")->Text, "Good");
  EXPECT_EQ(Text("Rank Pop")->GetAlpha(), 0);
  bar->UpdateSlider(1.3f);
  EXPECT_EQ(Text("Rank")->Text, "Angel");
  EXPECT_EQ(Text("Rank Pop")->GetAlpha(), 1);
  // The rank changes again, but downwards, so the pop-up has to vanish at once.
  bar->UpdateSlider(-0.4f);
  EXPECT_EQ(Text("Rank")->Text, "Terror");
  EXPECT_EQ(Text("Rank Pop")->GetAlpha(), 0);
}

}  // namespace
