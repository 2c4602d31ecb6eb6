/*
 * Checks when water may be shifted and when boats start, wait and leave. The tests launch a level,
 * write water levels and boat positions straight into it, and call WaterLevelChangedListener
 * themselves where boats should react. The boats' tweens and the ending of the level then show
 * what was started. The last test needs no boat and measures a fill bar built by hand.
 */
#include "Games/VodoruDadev/VodoruDadevInputs.h"
#include "Games/VodoruDadev/VodoruDadevMainController.h"
#include "Tests/Games/Match.h"
#include "ZidFramework/Core/GameplayManager.h"

using namespace engine;

namespace {

struct VodoruDadevRules : Match {
  void Begin(int level) {
    Launch(level);
    GetIntoPlay();
    Someone->Wait(0.5f);
  }
  static VodoruDadevMainController& Game() { return *FindInScenes<VodoruDadevMainController>(); }
  static VodoruDadevLevelController& Canal() { return *Game().LevelController; }
  static void Fill(const std::vector<int>& water) {
    for (int pool = 0; pool < std::ssize(water); ++pool) Canal().GetPillar(0, pool)->SetWaterLevel(water[pool]);
  }
};

TEST_F(VodoruDadevRules, WaterMovesOnlyWhereItMay) {
  // With water 1, 3, 4, 2, 2 the refusals are a pool into itself, a source down to 1, a target
  // already at 4, a pool beyond the five, and a pool two away under the neighbour rule. The last
  // two rows are the counterparts that pass.
  const struct {
    int from, to;
    bool isNearOnly, moves;
  } cases[] = {{1, 1, false, false}, {0, 1, false, false}, {1, 2, false, false}, {1, 7, false, false},
               {1, 3, true, false},  {1, 3, false, true},  {1, 0, true, true}};
  Begin(1);
  for (const auto& [from, to, isNearOnly, moves] : cases) {
    Fill({1, 3, 4, 2, 2});
    Canal().IsWaterShiftRestrictedByNeighbourhood = isNearOnly;
    const int before = Canal().GetWaterLevel(0, from);
    EXPECT_EQ(Canal().TryShiftWaterLevel(Vector2Int(0, from), Vector2Int(0, to)), moves) << from << " to " << to;
    // The bool subtracts as 0 or 1: pool 1 goes from 3 to 2 on a shift and stays at 3 on a
    // refusal.
    EXPECT_EQ(Canal().GetWaterLevel(0, from), before - moves);
  }
}

TEST_F(VodoruDadevRules, ALeavingBoatIsNotStartedAgain) {
  Begin(2);
  Game().PlayerInstances[0].CurrentPillarIndex = 4;
  Fill({1, 4, 1, 4, 1});
  int departures = 0;
  Game().OnBoatLeft.AddListener({&Game(), [&](float) { ++departures; }});
  Game().WaterLevelChangedListener();
  // Comes with no frame in between, so the departure begun by the first call is still under way.
  Game().WaterLevelChangedListener();
  Someone->Wait(1);
  EXPECT_EQ(departures, 1);
}

TEST_F(VodoruDadevRules, ASailingBoatIsNotStartedAgain) {
  Begin(1);
  Fill({2, 2, 4, 1, 1});
  Game().WaterLevelChangedListener();
  const Tween move = Game().PlayerInstances[0].CurrentTween;
  Someone->Wait(0.2f);
  Game().WaterLevelChangedListener();
  // The tween must have run, or the comparison below would prove nothing. A restarted one would be
  // back at zero.
  EXPECT_GT(move.GetElapsed(), 0);
  EXPECT_EQ(Game().PlayerInstances[0].CurrentTween.GetElapsed(), move.GetElapsed());
}

TEST_F(VodoruDadevRules, ABoatsMoveEndsWithItsLevel) {
  for (const int pool : {0, 4}) {  // it sails on, or leaves
    Begin(1);
    Game().PlayerInstances[0].CurrentPillarIndex = pool;
    Fill({2, 2, 4, 1, 1});
    Game().WaterLevelChangedListener();
    ASSERT_TRUE(Game().PlayerInstances[0].CurrentTween);
    GameplayManager::Instance->DoResetLevelKeepScore();
    EXPECT_TRUE(PlayLevel(nullptr, 3) == Ending::None) << pool;
    EXPECT_EQ(Game().PlayerInstances.at(0).CurrentPillarIndex, 0) << pool;
  }
}

TEST_F(VodoruDadevRules, ABoatWaitsBehindAnotherAndFollowsWhenItIsGone) {
  Begin(1);
  auto& boats = Game().PlayerInstances;
  boats.push_back(boats[0]);
  boats[0].CurrentPillarIndex = 3;
  boats[1].CurrentPillarIndex = 4;
  // The water is the same in all five pools, so what holds the first boat back is the one ahead of
  // it in pool 4.
  Fill({1, 1, 1, 1, 1});
  Game().WaterLevelChangedListener();
  EXPECT_FALSE(boats[0].CurrentTween);
  EXPECT_TRUE(PlayLevel(nullptr, 3) == Ending::Won);
}

TEST_F(VodoruDadevRules, TheFillBarEndsWithinAPiece) {
  Begin(1);
  const Ref<SceneObject> object = NewObject("Bar");
  object->Add<MeshFilter>();
  object->Add<MeshRenderer>();
  const auto bar = object->Add<VodoruDadevFillBar>();
  bar->Renderer = object->Add<CustomLineRenderer>();
  // The line is 1 + 2 = 3 long, so half of it is 1.5: the whole first piece and 0.5 of the second.
  // That leaves three points, the start, the corner and the cut end.
  bar->SetPoints({{0, 0, 0}, {1, 0, 0}, {1, 2, 0}});
  bar->SetFill(0.5f);
  Vector3 line[4];
  ASSERT_EQ(bar->Renderer->GetPositions(line), 3);
  EXPECT_EQ(line[2], Vector3(1, 0.5f, -0.01f));
}

}  // namespace
