/*
 * Tests the rules of the stages, the labels of the gates and the end panel on small scenes written
 * out as text. EvolutionTest hangs listeners on the runner's events that all add to one string, so
 * a test can compare what was heard, and in what order, with a single text. The gate tests open
 * scenes of their own and read the components in them.
 */
#include <algorithm>

#include "Engine/Interface/Graphic.h"
#include "Games/Quarnovex/QuarnovexEvolution.h"
#include "Games/Quarnovex/QuarnovexGates.h"
#include "Games/Quarnovex/QuarnovexPresentation.h"
#include "Tests/Play.h"

using namespace engine;

namespace {

struct EvolutionTest : Play {
  EvolutionTest() {
    Open(R"(
Levels:
  components:
    QuarnovexLevelData:
      EvolutionDataList:
        - { EvolutionStageTitle: Fish, EvolutionPickupCountToEvolve: 3 }
        - { EvolutionStageTitle: Frog, EvolutionPickupCountToEvolve: 5 }
        - { EvolutionStageTitle: Ape, EvolutionPickupCountToEvolve: 8 }
Runner: { components: { QuarnovexPlayerEvolutionController: {} } }
)");
    Runner = QuarnovexPlayerEvolutionController::instance;
    // The listeners are in place before Setup, so whatever Setup sends lands in Heard too; the
    // test of the points clears it before a step.
    Runner->OnEvolve.AddListener([this] { Heard += "evolve "; });
    Runner->OnDevolve.AddListener([this] { Heard += "devolve "; });
    Runner->OnFullyDevolved.AddListener([this] { Heard += "nothing left "; });
    Runner->OnPositiveOffset.AddListener([this] { Heard += "up "; });
    Runner->OnNegativeOffset.AddListener([this] { Heard += "down "; });
    Runner->OnOffsetApplied.AddListener([this](const std::string& text) { Heard += text + " "; });
    Runner->OnEvolutionPickupCountChanged.AddListener(
        [this](int points, int target) { Heard += Join(points, "/", target, " "); });
    Runner->OnEvolutionStageIndexChanged.AddListener([this](int stage) { Heard += Join("stage ", stage, " "); });
    Runner->Setup();
  }
  Ref<QuarnovexPlayerEvolutionController> Runner;
  std::string Heard;
};

TEST_F(EvolutionTest, PointsFillAndEmptyTheStages) {
  // The steps build on one another, and changes tells whether the stage is another one afterwards.
  // 2 + 4 = 6 passes the 3 of Fish and leaves 3/5; 3 - 5 = -2 falls back and, with Fish's 3 added,
  // gives 1/3. From 0, +20 takes off 3 and 5 and leaves 12/8 in the last stage, which is cut to
  // 8/8 at the next step. From 1/8, -20 gets back 5 and 3, is still below zero and stops at 0/3.
  const struct {
    int offset;
    bool changes;
    const char* heard;
  } kSteps[] = {
      {2, false, "up +2 2/3 "},
      {4, true, "up +4 evolve 3/5 stage 1 "},
      {-5, true, "down -5 devolve 1/3 stage 0 "},
      {-3, false, "down -3 nothing left 0/3 "},
      {20, true, "up +20 evolve evolve 12/8 stage 2 "},
      {1, false, "up +1 8/8 "},
      {0, false, "down +0 8/8 "},
      {-7, false, "down -7 1/8 "},
      {-20, true, "down -20 devolve devolve 0/3 stage 0 "},
  };
  for (const auto& [offset, changes, heard] : kSteps) {
    Heard.clear();
    EXPECT_EQ(Runner->ChangeEvolutionStep(offset), changes) << offset;
    EXPECT_EQ(Heard, heard);
  }
}

TEST_F(EvolutionTest, ThereIsOneRunner) {
  const Ref<SceneObject> second = Copy(&Runner->GetObject());
  Runner->GetObject().SetActive(false);  // out of sight it is still the one
  Frames(1);
  // A Ref turns false when its object is destroyed: the copy has gone, and the first runner keeps
  // its place although it is inactive.
  EXPECT_FALSE(second);
  EXPECT_EQ(QuarnovexPlayerEvolutionController::instance, Runner);
  Destroy(&Runner->GetObject());
  Frames(1);
  // The place is free once the first runner is destroyed, so a new one can take it.
  NewObject("Next")->Add<QuarnovexPlayerEvolutionController>();
  Frames(1);
  EXPECT_TRUE(QuarnovexPlayerEvolutionController::instance);
}

struct GateTest : Play {
  std::string Draw(const char* set, int count) {
    std::string drawn;
    for (int i = 0; i < count; ++i) drawn += QuarnovexGateData::Instance->GetDataForID(set)->ID;
    return drawn;
  }
};

TEST_F(GateTest, LabelsComeInTurnOrByChanceWithoutRepeats) {
  Open(R"(
Data:
  components:
    QuarnovexGateData:
      _dataSetList:
        - { ID: Turns, SpriteList: [ { ID: a }, { ID: b }, { ID: c } ] }
        - { ID: Chance, UseRandomSampling: true, SpriteList: [ { ID: a }, { ID: b }, { ID: c } ] }
        - { ID: Empty }
Gate: { active: false, components: { QuarnovexGateDataController: { _dataId: Turns, _text: . }, RichLabel: { Text: own } } }
Stray: { active: false, components: { QuarnovexGateDataController: { _dataId: Empty, _text: . }, RichLabel: { Text: own } } }
)");
  EXPECT_EQ(Draw("Turns", 4), "abca");
  // Three draws use up the set, so a round brings all three labels; sorting takes the chance out
  // of their order.
  for (int round = 0; round < 5; ++round) {
    std::string drawn = Draw("Chance", 3);
    std::sort(drawn.begin(), drawn.end());
    EXPECT_EQ(drawn, "abc");
  }
  // The four draws above ended on a, so the two activations of Gate take b and then c.
  for (const Ref<SceneObject>& object : GetActiveScene()->GetRoots()) {
    for (int i = 0; i < 2; ++i) {
      object->SetActive(false);
      object->SetActive(true);
    }
  }
  EXPECT_EQ(FindObject("Gate")->Find<RichLabel>()->Text, "c");
  EXPECT_EQ(FindObject("Stray")->Find<RichLabel>()->Text, "own");
  // Stray was activated twice with an empty set, yet one error is expected, not two.
  EXPECT_EQ(Logged.Count(LogLevel::Error), 1);
}

TEST_F(GateTest, TheEndPanelShowsTheStageAndTheNextOne) {
  Open(R"(
Panel:
  components: { Canvas: {}, GameOverShow: { end: End, more: More, other: Other, showCanvas: Both, otherCanvas: One,
    endSprites: [{}, {}, {}, {}, {}], moreSprites: [{}, {}, {}, {}, {}] } }
  children:
    Both: { children: { End: { components: { Image: {} } }, More: { components: { Image: {} } } } }
    One: { children: { Other: { components: { Image: {} } } } }
)");
  const GameOverShow& panel = *GameOverShow::instance;
  const auto indexOf = [](const std::vector<Ref<Sprite>>& sprites, const Ref<Image>& image) {
    // A sprite that isn't in the list gives 5, which matches none of the expected places.
    return std::find(sprites.begin(), sprites.end(), image->Sprite) - sprites.begin();
  };
  for (const int stage : {0, 1, 4, 5, 9}) {
    GameOverShow::instance->GetShowSprite(stage);
    // Stage 1 shows end sprite 0 beside more sprite 1, and stage 4 shows 3 beside 4. Stage 0 has
    // nothing behind it and shows more sprite 0 alone; 5 and 9 lie past the last more sprite and
    // show end sprite 4 alone.
    const bool hasBoth = stage == 1 || stage == 4;
    EXPECT_EQ(panel.showCanvas->IsActive(), hasBoth) << stage;
    EXPECT_EQ(panel.otherCanvas->IsActive(), !hasBoth) << stage;
    if (hasBoth) {
      EXPECT_EQ(indexOf(panel.endSprites, panel.end), stage - 1);
      EXPECT_EQ(indexOf(panel.moreSprites, panel.more), stage);
    } else {
      EXPECT_EQ(indexOf(stage == 0 ? panel.moreSprites : panel.endSprites, panel.other), stage == 0 ? 0 : 4);
    }
  }
}

}  // namespace
