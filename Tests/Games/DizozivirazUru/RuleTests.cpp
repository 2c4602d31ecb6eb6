/*
 * Checks the rules of a race on levels that the tests lay themselves. Race brings the game into
 * play, overwrites the vehicles and blocks in the level's data and sets the game up again, so the
 * lanes come from those two lists. In and Own look the racers up by lane at the moment of the
 * call. A test then lets time run and compares vehicles, places and objects with what the rule
 * demands.
 */
#include "Games/DizozivirazUru/DizozivirazUruGameManager.h"
#include "Tests/Games/Match.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Meta/LevelScreens.h"

using namespace engine;
using enum DizozivirazUruType;

namespace {

class DizozivirazUru : public Match {
 protected:
  using Block = DizozivirazUruLevelDataSerializable::LevelBlockInfo;

  static Block Of(DizozivirazUruType terrain, int length, bool isAICorrect = true) {
    Block block;
    block.Type = terrain, block.Length = length, block.IsAICorrect = isAICorrect;
    return block;
  }
  // The level must be loaded before its data can be overwritten, and GoToSetup must come last,
  // because the lanes are laid from that data. The short wait lets the new lanes settle before a
  // test looks at them.
  void Race(std::vector<DizozivirazUruType> vehicles, std::vector<Block> blocks) {
    Launch();
    GetIntoPlay();
    auto& level = *LevelManager::Instance->GetLevelData<DizozivirazUruLevelDataSerializable>();
    level.SelectedTypes = vehicles;
    level.LevelBlocks = blocks;
    GameplayManager::Instance->GoToSetup();
    Someone->Wait(0.1f);
  }
  static DizozivirazUruEntityAbstractController& In(const std::string& lane) {
    return *FindObject(lane + " Lane")->Find<DizozivirazUruEntityAbstractController>();
  }
  static Transform& Own() { return In("Middle").GetSpawnedEntity()->GetTransform(); }
};

TEST_F(DizozivirazUru, ARivalErrsForAWhileUnlessNoWrongVehicleQualifies) {
  // With IsAICorrect false a rival may begin in a wrong vehicle. The boat is the only wrong one
  // offered here, so the lane that avoids it has nothing to err with.
  Race({NATURAL, WATER}, {Of(NATURAL, 60, false)});
  EXPECT_EQ(In("Left").GetCurrentVehicle(), WATER);
  EXPECT_EQ(In("Right").GetCurrentVehicle(), NATURAL);  // it avoids the boat
  Someone->Wait(2);
  EXPECT_EQ(In("Left").GetCurrentVehicle(), NATURAL);
  EXPECT_TRUE(FindObject("Own Crown") && !FindObject("Left Crown") && !FindObject("Right Crown"));
}

TEST_F(DizozivirazUru, ACliffRaisesAllThatFollowsAndIsLeftLevelWithItsTop) {
  Race({NATURAL}, {Of(NATURAL, 4), Of(SOLID_BLOCK, 3), Of(WATER, 50)});
  // The blocks are 4, 3 and 50 long, yet the finish lies at z = 4 + 50 = 54: the cliff adds to the
  // height and nothing to the distance.
  EXPECT_EQ(FindObject("Finish")->GetTransform().GetPosition(), Vector3(0, 4, 54));
  Someone->Wait(4);
  EXPECT_NEAR(Own().GetPosition().y, 4, 0.1f);
  // The cliff stands at z = 4, so a racer beyond 6 has come over its top and not stopped at its
  // foot.
  EXPECT_GT(Own().GetPosition().z, 6);
}

TEST_F(DizozivirazUru, OnlyTheToggleOfTheVehicleIsOnAfterATap) {
  Race({NATURAL, WATER}, {Of(WATER, 60)});
  EXPECT_FALSE(FindObject("Take Dozer"));
  // The second tap falls on a toggle that is already on, and must not turn it off.
  for (int taps = 0; taps < 2; ++taps) {
    Let([&] { Someone->TapButton("Take Runner"); }, 1);
    EXPECT_EQ(In("Middle").GetCurrentVehicle(), NATURAL);
    EXPECT_TRUE(FindObject("Take Runner")->Find<Toggle>()->GetValue());
    EXPECT_FALSE(FindObject("Take Boat")->Find<Toggle>()->GetValue());
  }
}

TEST_F(DizozivirazUru, LavaAndHazardsKillWhoComesOnFootAndOnlyLavaSwallows) {
  for (const DizozivirazUruType terrain : {LAVA, BARREL, ENEMY}) {
    SCOPED_TRACE(ToText(terrain));
    Race({NATURAL}, {Of(NATURAL, 3), Of(terrain, 16), Of(NATURAL, 200)});
    EXPECT_TRUE(PlayLevel(nullptr, 6) == Ending::Lost);
    Someone->Wait(2);
    // This compares two truths: the runner must be below -1 in the round with lava and must not be
    // in the other two.
    EXPECT_EQ(Own().FindChild("Runner")->GetPosition().y < -1, terrain == LAVA);
  }
}

TEST_F(DizozivirazUru, AFormationClearsHazardsAndTheCameraComesToRest) {
  for (const DizozivirazUruType terrain : {BARREL, ENEMY}) {
    SCOPED_TRACE(ToText(terrain));
    Race({terrain}, {Of(terrain, 16), Of(NATURAL, 200)});
    const Transform& camera = Camera::GetMain()->GetTransform();
    const Vector3 rest = camera.GetLocalPosition();
    bool wasShaken = false;
    // The shake may be over long before the 300 frames are, so one frame away from the resting
    // place is enough to count.
    for (int frame = 0; frame < 300; ++frame, Someone->Frame()) wasShaken |= camera.GetLocalPosition() != rest;
    EXPECT_TRUE(IsInPlay() && wasShaken);
    EXPECT_EQ(camera.GetLocalPosition(), rest);
    EXPECT_FALSE(FindInScenes<DovazEviBarrelController>() || FindInScenes<DovazEviEnemyPlatformStickman>());
  }
}

TEST_F(DizozivirazUru, ABlockSaysWhetherItsRacerHasWeight) {
  Race({NATURAL}, {Of(NATURAL, 60)});
  auto info = FindInScenes<DizozivirazUruObstacleController>()->GetInfo();
  for (const bool hasWeight : {true, false}) {
    info.EnableGravity = hasWeight;
    In("Middle").GetSpawnedEntity()->ChangeCurrentObstacle(info, true);
    EXPECT_EQ(Own().Find<Rigidbody>()->UseGravity, hasWeight);
  }
}

TEST_F(DizozivirazUru, LanesLaidBehindTheMenuAreNotLaidAgain) {
  Race({NATURAL}, {Of(NATURAL, 60)});
  GameplayManager::Instance->ShouldSetupGameplayInMenu = true;
  FindInScenes<LevelScreens>()->ShowsLevelAtStart = false;
  GameLogic::Instance->ChangeState<GameStatePaused>();
  GameplayManager::Instance->GoToMenu();
  Someone->Wait(0.5f);
  const auto blocks = FindAllInScenes<DizozivirazUruObstacleController>();
  EXPECT_EQ(blocks.size(), 3u);
  GetIntoPlay();
  Someone->Wait(1);
  // The lists are equal only if they hold the very same objects, so lanes that were laid anew
  // would fail here even if they looked alike.
  EXPECT_TRUE(FindAllInScenes<DizozivirazUruObstacleController>() == blocks);
  EXPECT_GT(Own().GetPosition().z, 5);
}

}  // namespace
