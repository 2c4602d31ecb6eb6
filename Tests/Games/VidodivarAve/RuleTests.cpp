/*
 * Checks the bomb's evolution, the coins it earns, the path it follows, the camera and the level
 * editing calls. Each test starts from a freshly launched level that is already in play, and
 * mostly drives the singletons directly rather than playing, so that pickups and the arrival at
 * the base happen at a known moment.
 */
#include "Engine/Rendering/Renderer.h"
#include "Games/VidodivarAve/VidodivarAveCameraController.h"
#include "Games/VidodivarAve/VidodivarAveEnemyBase.h"
#include "Games/VidodivarAve/VidodivarAveLevel.h"
#include "Games/VidodivarAve/VidodivarAveLevelRunner.h"
#include "Games/VidodivarAve/VidodivarAvePlayer.h"
#include "Games/VidodivarAve/VidodivarAveUI.h"
#include "Tests/Games/Match.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Meta/Currency.h"

using namespace engine;

namespace {

struct BombRules : Match {
  BombRules() {
    Launch();
    GetIntoPlay();
  }
  static VidodivarAvePlayer& Bomb() { return *VidodivarAvePlayer::Instance; }
  static int Coins() { return CurrencyController::Instance->GetCurrentCurrency(); }
  // Adds pickups singly, so that a large count passes through each level on its way, as it would
  // in play.
  static void PickUp(int count) {
    for (int i = 0; i < count; ++i) Bomb().AddPickup();
  }
  static void ReachBase() { Bomb().ActivatePlayerReachedEnemyBase(FindInScenes<VidodivarAveEnemyBase>()); }
  static std::string Reads(const char* name) {
    const Ref<SceneObject> label = FindObject(name);
    return label ? label->Find<Label>()->Text : "hidden";
  }
};

TEST_F(BombRules, PickupsEvolveItAndTheMeterFollows) {
  // The steps add up: each level takes ten pickups, so 31 in all gives level 4 with 1 over. Level
  // 5 is reached at 40, where the meter disappears and the remaining 12 are still counted and
  // paid.
  const struct {
    int more, level;
    const char* meter;
  } steps[] = {{3, 1, "1 3/9 2"},
               {6, 1, "1 9/9 2"},
               {1, 2, "2 0/9 3"},
               {21, 4, "4 1/9 MAX"},
               {9, 5, "hidden hidden hidden"},
               {12, 5, "hidden hidden hidden"}};
  for (const auto& [more, level, meter] : steps) {
    PickUp(more);
    EXPECT_EQ(Bomb().GetCurrentLevel(), level);
    EXPECT_EQ(Join(Reads("Level Now"), " ", Reads("Count"), " ", Reads("Level Next")), meter);
  }
  EXPECT_EQ(Bomb().GetCurrentPickups(), 12);
  EXPECT_EQ(Coins(), 52);
}

TEST_F(BombRules, TheBasePaysTheDamageAndLosesOnlyWhatIsNoStronger) {
  PickUp(10);
  ReachBase();
  EXPECT_TRUE(PlayLevel(nullptr, 5) == Ending::Won);
  // Ten coins come from the pickups and twenty from the damage done to the base.
  EXPECT_EQ(Coins(), 10 + 20);
  EXPECT_FALSE(FindObject("Left Wall")->FindInChildren<Renderer>()->IsEnabled());
  EXPECT_TRUE(FindObject("Left Tower")->FindInChildren<Renderer>()->IsEnabled());
}

TEST_F(BombRules, DefeatedInTheBaseItEarnsNothingMore) {
  ReachBase();
  // The defeat comes after the base has been reached but before it pays; the pickup that follows
  // must not earn a coin either.
  Bomb().Defeat(true);
  PickUp(1);
  Someone->Wait(4);
  EXPECT_TRUE(GameplayManager::Instance->IsGameLost());
  EXPECT_EQ(Coins(), 0);
}

TEST_F(BombRules, CornersKeepThePathInTheMiddleWhereverTheRunnerIs) {
  // With the road cleared nothing can end the run before the last segment.
  for (const auto& thing : FindAllInScenes<VidodivarAveInteractable>()) Destroy(&thing->GetObject());
  VidodivarAveLevelRunner& runner = *Bomb().GetRunner();
  runner.Swerve(5);
  Vector3 last = runner.GetPathTrackerX()->GetPosition();
  const auto& segments = VidodivarAveLevelController::Instance->GetSegments();
  for (std::size_t i = 2; i < segments.size(); ++i) {
    const Transform& origin = *segments[i]->GetOriginPoint();
    // Runs until the bomb is close to a point 3 past the segment's start and 1.8 to the side,
    // where the swerve holds it. The limit of 900 frames keeps a runner that misses the point from
    // looping forever.
    for (int frame = 0; frame < 900 && Distance(last, origin.ToWorldPoint({1.8f, 0, 3})) > 0.3f; ++frame) {
      Someone->Frame();
      // exchange stores the new position and returns the one before it, so this is the distance
      // covered in a single frame; a jump at a corner would exceed the limit.
      ASSERT_LT(Distance(std::exchange(last, runner.GetPathTrackerX()->GetPosition()),
                         runner.GetPathTrackerX()->GetPosition()),
                0.35f);
    }
    EXPECT_NEAR(origin.ToLocalPoint(runner.GetPathTracker()->GetPosition()).x, 0, 0.15f) << "segment " << i;
  }
}

TEST_F(BombRules, CameraAndBombMoveAsFarInEveryFrame) {
  Someone->Wait(1.5f);
  for (const Transform* mover : {&VidodivarAveCameraController::Instance->GetTransform(), &Bomb().GetTransform()})
    for (int frame = 0; frame < 12; ++frame) {
      const float before = mover->GetPosition().z;
      Someone->Frame();
      // At a speed of 7.5 and 60 frames a second, each frame covers 0.125.
      EXPECT_NEAR(mover->GetPosition().z - before, 7.5f / 60, 0.01f) << mover->GetObject().Name;
    }
}

TEST_F(BombRules, TheCameraShakesAtABlast) {
  // The runner must stand still first, or the camera's own travel would be counted as shaking.
  Bomb().GetRunner()->Stop();
  Someone->Wait(1.5f);
  const Transform& camera = VidodivarAveCameraController::Instance->GetTransform();
  const Vector3 rest = camera.GetPosition();
  Bomb().Detonate();
  Someone->Wait(0.1f);
  EXPECT_NEAR(Distance(camera.GetPosition(), rest), 0.1f, 0.02f);
}

TEST_F(BombRules, AuthorsSnapSegmentsTogetherAndClearThem) {
  VidodivarAveLevelController& level = *VidodivarAveLevelController::Instance;
  const auto segments = level.GetSegments();
  for (const auto& segment : segments) segment->GetTransform().Translate({3, 2, 1});
  // One segment is moved further than the rest, so the chain is really broken and not just shifted
  // as a whole.
  segments[1]->GetTransform().Translate({5, 0, 0});
  level.SnapSegments();
  Vector3 joint;
  for (const auto& segment : segments) {
    // The first origin is compared with the starting value of joint, each later one with the end
    // of the segment before it.
    EXPECT_LT(Distance(segment->GetOriginPoint()->GetPosition(), joint), 0.001f);
    joint = segment->GetEndPoint()->GetPosition();
  }
  level.ClearLevel();
  EXPECT_TRUE(level.GetSegments().empty());
  EXPECT_FALSE(FindInScenes<VidodivarAveLevelSegment>());
}

}  // namespace
