/*
 * Checks the wind, debris, slings and tornado of DivodOziroz, mostly by placing the runner and
 * waiting for what happens. Begin starts a level, PutRunnerAt sets the scene and Await lets frames
 * pass until a condition holds. Runner, Wind and Score go through the game's shared instances on
 * each call, so no test keeps one from an earlier level.
 */
#include "Engine/Interface/Label.h"
#include "Engine/Rendering/LineRenderer.h"
#include "Games/DivodOziroz/DivodOzirozBonus.h"
#include "Games/DivodOziroz/DivodOzirozMainController.h"
#include "Games/DivodOziroz/DivodOzirozPlayerController.h"
#include "Games/DivodOziroz/DivodOzirozScore.h"
#include "Games/DivodOziroz/DivodOzirozSling.h"
#include "Games/DivodOziroz/DivodOzirozWind.h"
#include "Tests/Games/Match.h"
#include "ZidFramework/Core/GameplayManager.h"

using namespace engine;

namespace {

struct StormRules : Match {
  void Begin(int level) {
    Launch(level);
    GetIntoPlay();
  }
  void StandStill() {
    Begin(1);
    Runner().CurrentForwardSpeed = 0;
  }
  static DivodOzirozPlayerController& Runner() { return *DivodOzirozMainController::Instance->PlayerInstance; }
  static DivodOzirozWindController& Wind() { return *DivodOzirozMainController::Instance->WindController; }
  static DivodOzirozCurrencyController& Score() { return *DivodOzirozCurrencyController::Instance; }
  // Follower takes the same z but stays at x 0, so that it isn't left behind by the jump.
  void PutRunnerAt(const Vector3& place) {
    Runner().GetTransform().SetPosition(place);
    FindObject("Follower")->GetTransform().SetPosition({0, 0, place.z});
  }
  void Await(const std::function<bool()>& condition) {
    for (int frame = 0; frame < 900 && !condition(); ++frame) Someone->Frame();
    ASSERT_TRUE(condition());
  }
};

TEST_F(StormRules, WithoutLanesTheTornadoWaitsAndThenTakesThemInTurn) {
  StandStill();
  Wind().FlyingObjectXPosIndexList.clear();
  Wind().StartFlyingObjects();
  Someone->Wait(3);
  EXPECT_TRUE(Wind().FlyingObjects.empty());
  // Both entries name the same lane, so the place is known whichever is taken: lane 7 is at x 2.5.
  Wind().FlyingObjectXPosIndexList = {7, 7};
  Await([] { return !Wind().FlyingObjects.empty(); });
  EXPECT_EQ(Wind().FlyingObjects[0]->GetTransform().GetPosition().x, 2.5f);
}

TEST_F(StormRules, DebrisWaitsInAPauseAndGoesWithTheLevel) {
  StandStill();
  Wind().FlyingObjectXPosIndexList = {7};
  Wind().StartWind({0, 0, 0.1f}, true, true);
  Await([] { return !Wind().FlyingObjects.empty(); });
  Score().SetMultiplier(3);
  Someone->TapButton("Pause");
  // Held so that the test can ask after the restart whether the object still exists; the Ref has
  // to be false once it is destroyed.
  const Ref<SceneObject> debris = Wind().FlyingObjects.at(0);
  const Vector3 place = debris->GetTransform().GetPosition();
  Someone->Wait(2);
  EXPECT_EQ(debris->GetTransform().GetPosition(), place);
  Someone->TapButton("Restart");
  Someone->Wait(0.2f);
  EXPECT_FALSE(debris);
  EXPECT_TRUE(Wind().FlyingObjects.empty());
  EXPECT_EQ(Wind().WindDirection, Vector3());
  EXPECT_EQ(DivodOzirozUIController::Instance->MultiplierTxt->Text, "x1");
}

TEST_F(StormRules, ASideWindCarriesTheRunnerUnlessItSteersIntoIt) {
  StandStill();
  Wind().StartWind({-2, 0, 0}, false, false);
  Someone->Wait(0.5f);
  EXPECT_NEAR(Runner().MainRigidbody->GetPosition().x, -1, 0.15f);  // the floor brakes a little
  // 0.5 is the middle between the limits, x 0, which has to be reached while the wind still blows.
  Runner().MoveToTarget(0.5f, true);
  Someone->Wait(2);
  EXPECT_NEAR(Runner().MainRigidbody->GetPosition().x, 0, 0.1f);
}

TEST_F(StormRules, OnlyASlingThatIsHitAndHasWindLaunches) {
  // A launch needs a hit near the middle: 3 to either side misses, and SlackSling sends nobody off
  // even at 0.
  const struct {
    int level;
    const char* sling;
    float aside;
    bool launches;
  } cases[] = {{1, "Sling", 0, true},
               {1, "Sling", 3, false},
               {2, "Sling", -3, false},
               {3, "Sling", 3, false},
               {3, "SlackSling", 0, false}};
  for (const auto& [level, name, aside, launches] : cases) {
    SCOPED_TRACE(Join(name, " of level ", level, ", ", aside));
    Begin(level);
    const Vector3 sling = FindObject(name)->GetTransform().GetPosition();
    PutRunnerAt(sling + Vector3(aside, 0, -6));
    const auto hasFlown = [&] { return Runner().GetTransform().GetPosition().z > sling.z + 18; };
    // The runner starts 6 before the sling. A launch takes him more than 18 past it, and a failure
    // must leave him more than 3 short of it.
    Await([&] { return hasFlown() || GameplayManager::Instance->IsGameLost(); });
    EXPECT_EQ(hasFlown(), launches);
    EXPECT_TRUE(launches || Runner().GetTransform().GetPosition().z < sling.z - 3) << "it wasn't blown back";
  }
}

TEST_F(StormRules, TheBandIsDrawnWithTheRunnerAndSnapsBack) {
  Begin(1);
  const auto band = FindInScenes<DivodOzirozSlingBand>();
  PutRunnerAt(FindObject("Sling")->GetTransform().GetPosition() + Vector3(0, 0, -6));
  Await([] { return Runner().CurrentForwardSpeed == 0; });
  EXPECT_LT(band->Line->GetPoints().at(1).z, -2.5f);
  Await([] { return Runner().CurrentForwardSpeed > 0; });
  // The band gets one frame after the release to be drawn again, now with two points: a straight
  // line without the pulled middle.
  Someone->Frame();
  EXPECT_EQ(band->Line->GetPointCount(), 2);
}

TEST_F(StormRules, TheNearerToTheTornadosMiddleTheHigherTheMultiplier) {
  for (const auto& [aside, multiplier] : {std::pair(0.f, 4), std::pair(0.9f, 3), std::pair(1.45f, 2)}) {
    Begin(1);
    DivodOzirozTornado& tornado = *Wind().ChaseTornado;
    tornado.MovingSpeed = 0;
    PutRunnerAt({tornado.GetTransform().GetPosition().x + aside, 0, tornado.InitialPos.z - 3});
    Await([] { return Score().Multiplier > 1; });
    const int before = Score().CurrencyAmount;
    Score().Collect();
    // One Collect is worth 10 times the multiplier, so the three distances give 40, 30 and 20. The
    // difference is taken because the amount before it needn't be 0.
    EXPECT_EQ(Score().CurrencyAmount - before, 10 * multiplier) << aside;
  }
}

}  // namespace
