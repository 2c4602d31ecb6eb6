/*
 * Checks the level text parser, the choice of scenery, blasts, the arms and the skipping of a lost
 * level. The fixture launches nothing by itself: each test launches what it needs, and the parser
 * test needs no running game at all. Several tests place bare objects in the way to show that
 * things without the expected components are passed over.
 */
#include "Engine/Physics/Collider.h"
#include "Engine/Types/Untyped.h"
#include "Games/VidovevevAveriru/VidovevevAveriruArms.h"
#include "Games/VidovevevAveriru/VidovevevAveriruLevel.h"
#include "Games/VidovevevAveriru/VidovevevAveriruObstacles.h"
#include "Tests/Games/Match.h"

using namespace engine;

namespace {

using VidovevevAveriru = Match;

TEST_F(VidovevevAveriru, EveryCellKeepsItsPlace) {
  using Level = VidovevevAveriruLevelDataSerializable;
  using enum Level::ObstacleType;
  // Cells are parted by semicolons or tabs and spread evenly over the track, the first letter
  // deciding the kind. With a length of 100, ";3;;O;" has five cells of 20, so the 3 lands at 20
  // and the O at 60; empty cells yield nothing but still take up their place.
  const std::pair<std::string, std::vector<Level::TrackObstacle>> cases[] = {
      {"O", {{0, OBSTACLE}}},
      {"OX;Lz", {{0, OBSTACLE}, {50, LEFT_ENEMY}}},
      {"_\t9\tP\tR", {{25, GROUP_9}, {50, PUSHABLE}, {75, RIGHT_ENEMY}}},
      {";3;;O;", {{20, GROUP_3}, {60, OBSTACLE}}},
  };
  Level level;
  level.TrackLength = 100;
  for (const auto& [text, obstacles] : cases) {
    level.LevelDataAreaString = text;
    level.ConvertString();
    EXPECT_TRUE(level.TrackObstacles == obstacles) << text;
  }
}

TEST_F(VidovevevAveriru, TheLastTemplateIsNeverDrawn) {
  Launch();
  const auto environment = Make<VidovevevAveriruEnvironmentSO>();
  const std::vector<Ref<SceneObject>> chunks{NewObject("First"), NewObject("Last")};
  SetField(*environment, "_chunksToSpawn", chunks);
  // One draw could give the first chunk by luck; thirty in a row make that very unlikely if both
  // could be drawn.
  for (int draw = 0; draw < 30; ++draw) ASSERT_TRUE(environment->GetRandomChunk() == chunks.front());
}

TEST_F(VidovevevAveriru, ABlastPassesOverBareCollidersAndSetsOffTheNextBox) {
  Launch(3);
  GetIntoPlay();
  const auto boxes = FindAllInScenes<VidovevevAveriruBoxObstacleController>();
  const Vector3 place = boxes[0]->GetTransform().GetPosition();
  for (const bool hasBody : {false, true}) {
    const Ref<SceneObject> bare = NewObject("Bare");
    // Sharing the box's layer and place makes sure that the blast meets these objects, so it is
    // their missing parts that are tested and not a layer filter.
    bare->Layer = boxes[0]->GetObject().Layer;
    bare->GetTransform().SetPosition(place);
    bare->Add<BoxCollider>();
    if (hasBody) bare->Add<Rigidbody>();
  }
  const Ref<SceneObject> bodiless = NewObject("Bodiless");
  bodiless->Layer = boxes[0]->GetObject().Layer;
  bodiless->GetTransform().SetPosition(place);
  bodiless->Add<BoxCollider>();
  // This one is an obstacle but has no body, and so must come through the blast without being
  // marked as hit.
  const auto skipped = bodiless->Add<VidovevevAveriruPushableObstacle>();
  // Two units to the side is within the blast, so pushing the first box has to set this one off in
  // the same call.
  boxes.back()->GetTransform().SetPosition(place + Vector3::Right * 2);
  boxes[0]->Push({});
  EXPECT_TRUE(boxes.back()->IsHit);
  EXPECT_FALSE(skipped->IsHit);
}

TEST_F(VidovevevAveriru, AnArmStopsAtItsLimitsAndTheGuardStepsAside) {
  Launch();
  GetIntoPlay();
  Someone->Wait(0.1f);
  const auto arm = FindAllInScenes<VidovevevAveriruArmController>()[1];
  const Transform& limb = *arm->GetTransform().GetParent();
  // The target is far beyond both limits: the arm stretches to 7.5 and no further, and the limb
  // turns 50 degrees and no further.
  arm->DragArm(limb.GetPosition() + Vector3::Left * 50, false);
  EXPECT_NEAR(Distance(arm->GetTransform().GetPosition(), limb.GetPosition()), 7.5f, 0.01f);
  // DeltaAngle brings the angle into the range around zero, so a stored 310 compares as -50.
  EXPECT_NEAR(DeltaAngle(0, limb.GetEuler().y), -50, 0.1f);
  EXPECT_LT(FindInScenes<VidovevevAveriruPlayerCharacterController>()->GetTransform().GetPosition().x, 0);
  arm->BounceToIdle();
  Someone->Wait(1.5f);
  EXPECT_NEAR(Distance(arm->GetTransform().GetPosition(), limb.GetPosition()), 1.6f, 0.01f);
}

TEST_F(VidovevevAveriru, AFistPassesOverABareCollider) {
  Launch();
  GetIntoPlay();
  const auto arm = FindInScenes<VidovevevAveriruArmController>();
  const Vector3 shoulder = arm->GetTransform().GetParent()->GetPosition();
  const Ref<SceneObject> bare = NewObject("Bare");
  bare->Layer = FindInScenes<VidovevevAveriruAbstractObstacle>()->GetObject().Layer;
  bare->GetTransform().SetPosition(shoulder + Vector3::Forward * 6);
  // The collider's near face is at 5.5 and the fist is dragged to 4, so the ray has the collider
  // in front of it.
  bare->Add<BoxCollider>()->Size = {4, 4, 1};
  int hits = 0;
  arm->OnObstacleHit.AddListener([&] { ++hits; });
  arm->DragArm(shoulder + Vector3::Forward * 4, false);
  arm->ShootRay();
  EXPECT_EQ(hits, 0);
}

TEST_F(VidovevevAveriru, AReportersArmShootsOutAndComesBack) {
  Launch();
  GetIntoPlay();
  const auto limb = FindAllInScenes<VidovevevAveriruPushArmController>()[3]->GetTransform().GetParent();
  float longest = 0;
  // Five seconds at 60 frames a second. The greatest length is kept because the arm is back at its
  // resting 0.35 by the time the loop ends.
  for (int frame = 0; frame < 60 * 5; ++frame, Someone->Frame()) longest = std::max(longest, limb->GetLocalScale().z);
  EXPECT_GT(longest, 1);
  EXPECT_NEAR(limb->GetLocalScale().z, 0.35f, 0.01f);
}

TEST_F(VidovevevAveriru, AVideoSkipsALostLevel) {
  Launch();
  GetIntoPlay();
  ASSERT_TRUE(PlayLevel(nullptr) == Ending::Lost);
  Let([&] { Someone->TapButton("Skip"); }, 10);
  Someone->Wait(6);
  GetIntoPlay();
  // The level number moves on although level 1 was lost.
  EXPECT_EQ(Player::Level(), 2);
}

}  // namespace
