/*
 * Checks how far a track can be turned, which egg and goal a level shows, and what becomes of a
 * fallen egg. The first test builds its own tracks and feeds them drags directly, and the others
 * look at the launched level through its main controller.
 */
#include "Games/RirIrov/RirIrovMainController.h"
#include "Tests/Games/Match.h"

using namespace engine;

namespace {

Ref<RirIrovMainController> Rules() { return FindInScenes<RirIrovMainController>(); }

TEST_F(Match, ATrackTurnsWithinItsLimitsWhereverItPointsAtFirst) {
  // With a scale of 20 a drag of 2 asks for 40 degrees but stops at 30, and a further -1 leads
  // back to 10. The limits go with the start: from 350 a long drag ends at 320 or 20.
  const struct {
    float start;
    bool usesCurve;
    std::vector<float> drags;
    float yaw;
  } cases[] = {
      {0, false, {2}, 30},           {0, false, {2, -1}, 10}, {350, false, {-9}, 320},         {350, false, {9}, 20},
      {170, false, {1, 0.25f}, 195}, {0, true, {0.25f}, 30},  {0, true, {0.25f, 1, -0.25f}, 0}};
  Launch();
  GetIntoPlay();
  for (const auto& [start, usesCurve, drags, yaw] : cases) {
    const Ref<SceneObject> object = NewObject("Track");
    // The object stays inactive until it has its yaw and its fields, so the track starts with the
    // values of this case.
    object->SetActive(false);
    object->GetTransform().SetEuler({0, start, 0});
    const auto track = object->Add<RirIrovTrack>();
    track->Rigidbody = object->Add<Rigidbody>();
    track->Rigidbody->IsKinematic = true;
    track->RotationSpeedScale = 20;
    track->LerpFactor = 0;
    track->UseCurve = usesCurve;
    object->SetActive(true);
    for (const float drag : drags) {
      track->UpdateByInput({drag, 0, 0});
      Someone->Wait(0.1f);
      track->SetEnabled(false);  // which must not move its limits
      track->SetEnabled(true);
    }
    // Compares the angles as a difference, so 320 and -40 count as equal.
    EXPECT_NEAR(DeltaAngle(object->GetTransform().GetEuler().y, yaw), 0, 0.05f) << start << " to " << yaw;
  }
}

TEST_F(Match, EggAndGoalChangeWithTheLevel) {
  Launch(6);
  GetIntoPlay();
  // Level 6 must show the second material and, below, the third goal.
  EXPECT_EQ(Rules()->EggController->FindInChildren<MeshRenderer>()->GetSharedMaterial(), Rules()->EggMaterialList[1]);
  EXPECT_EQ(Rules()->CameraController->Goal->GetObject().Name, Rules()->GoalList[2]->Name);
}

TEST_F(Match, AFallenEggControlsNothingAndBreaksUntilTheNextTry) {
  Launch();
  GetIntoPlay();
  // Loses by tipping the chutes without aiming.
  ASSERT_TRUE(PlayLevel(&Player::Lose) == Ending::Lost);
  EXPECT_FALSE(Rules()->CurrentControllableObject);
  ASSERT_TRUE(FindObject("BrokenEgg"));
  EXPECT_NEAR(FindObject("BrokenEgg")->GetTransform().GetPosition().y, 0, 0.01f);
  // Starting the next try must clear the broken egg away.
  GetIntoPlay();
  EXPECT_FALSE(FindObject("BrokenEgg"));
}

}  // namespace
