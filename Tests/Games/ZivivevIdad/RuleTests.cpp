/*
 * Checks the drawing game from stroke recognition to the ways a run ends or goes on after a
 * revive. Begin launches a level and fetches its main controller and the player's monster, which
 * the tests then watch frame by frame with WaitFor. Shapes come in as real drags, as points handed
 * to the recogniser, or as a name passed straight to the monster. The last two tests need no
 * level: one opens a scene of its own, the other calls a static function.
 */
#include <random>

#include "Engine/Rendering/LineRenderer.h"
#include "Games/ZivivevIdad/ZivivevIdadMainController.h"
#include "Games/ZivivevIdad/ZivivevIdadViews.h"
#include "Tests/Games/Match.h"
#include "Tests/Games/ZivivevIdad/Strokes.h"
#include "ZidFramework/Core/GameplayManager.h"

using namespace engine;

namespace {

struct ZivivevIdadRules : Match {
  using Enemy = ZivivevIdadObstacleEnemyController;

  void Begin(int level) {
    Launch(level);
    GetIntoPlay();
    Main = FindInScenes<ZivivevIdadMainController>();
    Monster = Main->PlayerInstance;
  }
  void WaitFor(const std::function<bool()>& condition) {
    // The cap of 1200 frames keeps a condition that never comes true from hanging the run. A
    // failed ASSERT leaves only this function, so the calling test goes on.
    for (int i = 0; i < 1200 && !condition(); ++i) Someone->Frame();
    ASSERT_TRUE(condition());
  }
  void Press(const std::string& button) {
    Let([&] { Someone->TapButton(button); }, 10);
  }
  std::string Recognize(const std::vector<Vector2>& pixels) {
    std::string name;
    ShapeRecognizeTextureController& grid = *Main->TextureController;
    // The game's own listeners are removed so that a found shape only sets the name. If nothing is
    // recognised, the name stays empty.
    grid.OnMeasureFinishSuccess.RemoveAllListeners();
    grid.OnMeasureFinishSuccess.AddListener([&](const std::string& found) { name = found; });
    Main->InputController->CurrentPointList = pixels;
    grid.OnStrokeFinished(true);
    grid.OnStrokeCalculate();
    return name;
  }

  Ref<ZivivevIdadMainController> Main;
  Ref<ZivivevIdadPlayerController> Monster;
};

TEST_F(ZivivevIdadRules, ShapesAreRecognisedWhenSquashedTiltedAndShaky) {
  Begin(1);
  // The fixed seed gives the same hundred distortions on each run, so a failure can be repeated.
  std::mt19937 chance(3);
  // The remainder runs from 0 to 2000, which maps to -1 to 1. A remainder of 500 with a reach of
  // 12 gives -6.
  const auto within = [&](float reach) { return reach * (static_cast<float>(chance() % 2001) / 1000 - 1); };
  for (const auto& [name, corners] : kZivivevIdadStrokes) {
    int recognised = 0;
    for (int attempt = 0; attempt < 100; ++attempt) {
      // The exponent lies between -0.5 and 0.5, so the width goes from about 91 to 247 pixels
      // against a fixed height of 150.
      const float width = 150 * std::exp(within(0.5f));
      const Quaternion tilt = Quaternion::Euler(0, 0, within(12));
      std::vector<Vector2> pixels;
      for (const Vector2& corner : corners) {
        const Vector3 shaken((corner.x + within(0.15f)) * width, (corner.y + within(0.15f)) * 150, 0);
        pixels.push_back(Vector2(tilt * shaken));
      }
      recognised += Recognize(pixels) == name;
    }
    EXPECT_GE(recognised, 95) << name;
  }
  // A slanted line lies between Dash and Bar and must not be taken for either.
  EXPECT_EQ(Recognize({{0, 0}, {300, 300}}), "");
}

TEST_F(ZivivevIdadRules, ATapLeavesNoInkInTheNextStroke) {
  Begin(1);
  Someone->Tap({0.2f, 0.5f});
  Someone->Tap({0.8f, 0.5f});
  // Only the second tap's own point may be left; ink kept from the first would add to the count.
  EXPECT_EQ(FindInScenes<LineRenderer>()->GetPointCount(), 1);
}

TEST_F(ZivivevIdadRules, AShapeCountsHoweverSoonItFollowsTheLast) {
  Begin(1);
  int compared = 0;
  Monster->OnCheckedStrokeOnLevelDidSolveSingle.AddListener([&](bool) { ++compared; });
  for (int i = 0; i < 2; ++i) {
    Someone->Drag({0.3f, 0.3f}, {0.7f, 0.3f}, 0.3f);
    // A single frame lies between the strokes, so the second ends while the first may still be in
    // evaluation. Both must be compared.
    Someone->Frame();
  }
  EXPECT_EQ(compared, 2);
}

TEST_F(ZivivevIdadRules, AStrokeThatABulletCutsOffIsGoneAfterTheRevive) {
  Begin(1);
  const auto ink = FindInScenes<LineRenderer>();
  Someone->Down({0.2f, 0.3f});
  // The tiny step in each frame keeps the stroke growing until the hit pauses the game, so the
  // finger is still down at that moment.
  for (float x = 0.2f; !IsGamePaused(); x += 0.001f) {
    Someone->Down({x, 0.3f});
    Someone->Frame();
  }
  Someone->Up();
  Press("Revive");
  WaitFor(IsInPlay);
  EXPECT_EQ(ink->GetPointCount(), 0);
}

TEST_F(ZivivevIdadRules, AVideoRemovesTheShootersAndTheirBullets) {
  Begin(2);
  // The list is copied before the revive, so the references can be asked afterwards whether their
  // shooters are gone.
  const auto shooters = Monster->GetGroupAhead()->ObstacleList;
  WaitFor(IsGamePaused);
  Press("Revive");
  WaitFor(IsInPlay);
  Someone->Wait(0.1f);
  for (const auto& shooter : shooters) EXPECT_FALSE(shooter);
  EXPECT_FALSE(FindInScenes<ZivivevIdadBullet>());
  Monster->SetLastDrawnShapeID("Dash", true);  // at a group that is gone
  // This pause comes from the button and not from a hit, so it must not offer a revive.
  Press("Pause");
  EXPECT_FALSE(Player::FindTouchable("Revive"));
}

TEST_F(ZivivevIdadRules, AReviveWithNoEnemyLeftGoesBackToPlay) {
  Begin(1);
  WaitFor(IsGamePaused);
  for (const auto& enemy : FindAllInScenes<Enemy>()) Destroy(&enemy->GetObject());
  // The frame lets the destruction take effect before the revive looks for enemies.
  Someone->Frame();
  Monster->rebirthManager->myRebirth.Invoke();
  EXPECT_TRUE(IsInPlay());
}

TEST_F(ZivivevIdadRules, WithoutAManagerABulletKills) {
  Someone->MeantErrors = {"tagged Manager"};
  Begin(1);
  // Without the tag the manager can't be found, so the hit can't lead to a revive; it has to log
  // the error and lose the game.
  FindObjectWithTag("Manager")->Tag = "Nobody";
  WaitFor([] { return GameplayManager::Instance->IsGameLost(); });
  EXPECT_TRUE(Logged.Has("tagged Manager"));
}

TEST_F(ZivivevIdadRules, AMissingReviveScreenOrStateIsLogged) {
  Someone->MeantErrors = {"The revive finds no"};
  for (const std::string name : {"Tutorial Canvas", "GS Paused"}) {
    Begin(1);
    // Inactive children are searched too, since the pause screen is hidden during play.
    for (const auto& part : FindObject("GS Paused")->FindAllInChildren<Transform>(true))
      if (part->GetObject().Name == name) part->GetObject().Name = "Renamed";
    const bool isState = name == "GS Paused";
    WaitFor([&] { return Logged.Has((isState ? "named " : "Paused Object/") + name); });
    // A missing screen still leaves the game paused, while without the state it can't pause at
    // all.
    EXPECT_EQ(IsGamePaused(), !isState) << name;
  }
}

TEST_F(ZivivevIdadRules, ACaptainShowsBothSignsAndWhichIsDrawn) {
  Begin(4);
  // The enemy at index 1 asks for two shapes. The first has its own image and the second is the
  // first of the further ones, so drawing Bar may colour only that one.
  const auto view = Monster->GetGroupAhead()->ObstacleList[1]->Find<ZivivevIdadObstacleEnemyView>();
  const Ref<Image> second = view->FurtherShapeImages.at(0);
  EXPECT_EQ(second->Sprite, ZivivevIdadShapeDataController::Instance->GetDataForShapeID("Bar")->Sprite);
  Monster->SetLastDrawnShapeID("Bar", true);
  EXPECT_TRUE(second->Color == view->SolveColor);
  EXPECT_FALSE(view->ShapeImage->Color == view->SolveColor);
}

TEST_F(ZivivevIdadRules, AnUnsolvedEnemyInTheWayLosesAtOnceButOneSolvedLateIsSlashed) {
  for (const bool isSolvedLate : {false, true}) {
    Begin(1);
    const Ref<Enemy> enemy = Monster->GetGroupAhead()->ObstacleList[0];
    // With its fire off, the enemy can end the game only by being run into.
    enemy->Find<ZivivevIdadObstacleEnemyFiringController>()->CanFire = false;
    WaitFor([&] { return enemy->GetTransform().GetPosition().z - Monster->Rigidbody->GetPosition().z < 1.5f; });
    // At less than 1.5 units the shape still counts: the enemy's trigger is switched off and the
    // run goes on.
    if (isSolvedLate) Monster->SetLastDrawnShapeID(enemy->ShapeIDList[0].ID, true);
    Someone->Wait(1);
    EXPECT_EQ(GameplayManager::Instance->IsGameLost(), !isSolvedLate);
    EXPECT_EQ(enemy->TriggerObject->IsActive(), !isSolvedLate);
  }
}

TEST_F(Play, AnEnemyNeedsEachOfItsShapesOnceInAnyOrder) {
  Open("Enemy: { components: { ZivivevIdadObstacleEnemyController: { ShapeIDList: [ID: A, ID: B, ID: A] } } }");
  const auto enemy = FindInScenes<ZivivevIdadObstacleEnemyController>();
  // False means that something is still open. B solves its own entry only, the empty name and the
  // small a solve nothing, and a second B adds nothing; one A then settles both remaining entries.
  for (const char* id : {"B", "", "a", "B"}) EXPECT_FALSE(enemy->TrySolvingShapeID(id));
  EXPECT_TRUE(enemy->TrySolvingShapeID("A"));
}

TEST(ZivivevIdadAim, MeetsTheTargetAtTheEarliestTime) {
  const struct {
    float shotSpeed;
    Vector3 velocity;
    float seconds;
  } cases[] = {{15, {0, 0, -5}, 0.5f}, {5, {0, 0, -5}, 1}, {5, {0, 0, -15}, 0.5f}, {15, {0, 0, 5}, 1},
               {2, {0, 0, 5}, 0},      {5, {5, 0, 0}, 0},  {2, {5, 0, 0}, 0},      {5, {}, 0}};
  for (const auto& [shotSpeed, velocity, seconds] : cases)
    EXPECT_FLOAT_EQ(ZivivevIdadObstacleEnemyFiringController::FirstOrderInterceptTime(shotSpeed, {0, 0, 10}, velocity),
                    seconds);
}

}  // namespace
