/*
 * Checks the rules of the roadie's four activities: which string or channel comes next, where
 * boxes and pieces come to rest, and what a pause does to something carried. Tests start with
 * Begin, which launches level 4 and switches to the activity by its ID. Boxes and pieces are moved
 * by a real drag on the screen, while strings and faders are set directly.
 */
#include "Games/Roduzo/RoadieMixing.h"
#include "Games/Roduzo/RoadieSettingUp.h"
#include "Games/Roduzo/RoadieTuning.h"
#include "Games/Roduzo/RoadieUnloading.h"
#include "Tests/Games/Match.h"
#include "ZidFramework/Core/GameplayManager.h"

using namespace engine;

namespace {

struct Crew : Match {
  // With the biggest stage and the fullest truck.
  Ref<RoadieStateController> Begin(const std::string& activity) {
    Launch(4);
    GetIntoPlay();
    const auto machine = FindInScenes<RoadieGameplayBehaviourStateMachine>();
    // The activity that the level starts with is left as it began; only another one has to be
    // switched to.
    if (machine->CurrentState->ID != activity) machine->ChangeToStateWithID(activity);
    Someone->Wait(0.5f);
    return Cast<RoadieStateController>(machine->CurrentState);
  }
  // The second after the drag gives what was carried time to settle. Tests that look at the moment
  // of release call Drag themselves.
  void Carry(const Vector3& from, const Vector3& to) {
    Someone->Drag(Player::OnScreen(from), Player::OnScreen(to));
    Someone->Wait(1);
  }
};

TEST_F(Crew, AfterTheLastStringComesTheFirstThatIsOutOfTune) {
  const auto head = Begin("Tuning")->Find<RoadieTuningGuitarMainStringController>();
  // String 1 is followed by D, string 2, though that one is already in tune. After string 5 the
  // search starts from the front: 0, 1 and 2 are done, so it ends at G, string 3.
  for (const auto& [tuned, next] : {std::pair(0, "A"), std::pair(2, "G"), std::pair(1, "D"), std::pair(5, "G")}) {
    head->SelectStringAtIndex(tuned);
    // Adding just the difference lands the string on its goal, whatever it started from.
    head->UpdateTuning(head->GetCurrentString()->GetGoalTuning() - head->GetCurrentString()->GetCurrentTuning());
    head->CheckChangeToNextWire();
    EXPECT_EQ(head->GetCurrentString()->GetDisplayText(), next);
  }
}

TEST_F(Crew, TheTunerShowsTheFirstStringAnewAtEachSetup) {
  const auto head = Begin("Tuning")->Find<RoadieTuningGuitarMainStringController>();
  // Sets up again by hand after the activity has begun; the slider must then show the string that
  // is current now, not one from before.
  head->Setup();
  EXPECT_FLOAT_EQ(FindObject("Now")->Find<Slider>()->GetValue(), head->GetCurrentString()->GetCurrentTuning());
}

TEST_F(Crew, ABoxThatWentBackToTheTruckIsTakenByTheDoorAgain) {
  Begin("Unloading");
  const auto box = FindAllInScenes<RoadieDraggableObject3DController>().back();
  // The third trip is the one that matters: the door has held this box before and must take it
  // again.
  for (const char* zone : {"Door Zone", "Truck Zone", "Door Zone"}) {
    const Vector3 above = FindObject(zone)->GetTransform().GetPosition() + Vector3::Up * 1.6f;
    Carry(box->GetPosition() + Vector3(0, 0.25f, -0.24f), above);
    ASSERT_TRUE(box->GetCurrentContainer());
    EXPECT_EQ(box->GetCurrentContainer()->GetObject().Name, zone);
  }
}

TEST_F(Crew, ABoxLetGoBelowTheTruckOrBesideItLiesOnTheRoad) {
  Begin("Unloading");
  const auto box = FindObject("Long")->Find<RoadieDraggableObject3DController>();
  // Four places on the screen where neither zone may catch the box. Each drag starts from where
  // the last one left it, and a height of 0 is the road.
  for (const Vector2& place : {Vector2(0.15f, 0.22f), {0.35f, 0.28f}, {0.5f, 0.22f}, {0.6f, 0.34f}}) {
    Someone->Drag(Player::OnScreen(box->GetPosition() + Vector3(0.1f, 0.25f, -0.24f)), place);
    Someone->Wait(1.5f);
    EXPECT_NEAR(box->GetPosition().y, 0, 0.02f);
  }
}

TEST_F(Crew, ABoxLetGoInAnotherLiesOnItAndPushesNoneAside) {
  Begin("Unloading");
  const auto lower = FindObject("Small")->Find<RoadieDraggableObject3DController>();
  const auto upper = FindObject("Last")->Find<RoadieDraggableObject3DController>();
  const auto putOnRoad = [&](const auto& box, float x) {
    Carry(box->GetPosition() + Vector3(0.1f, 0.25f, -0.24f), {x, 0, 1.4f});
  };
  putOnRoad(lower, -1);
  // The lower box lies at -1. Let go at -0.9 the upper one overlaps it and has to rest on top at
  // 0.5; at -0.58 it is clear of it and reaches the road. The lower one may not shift in either
  // case.
  for (const auto& [x, height] : {std::pair(-0.9f, 0.5f), {-0.58f, 0.0f}}) {
    putOnRoad(upper, x);
    EXPECT_NEAR(upper->GetPosition().y, height, 0.02f);
    EXPECT_NEAR(lower->GetPosition().x, -1, 0.01f);
  }
}

TEST_F(Crew, AStackThatIsHigherThanTheDoorIsNotDone) {
  const auto activity = Begin("Unloading");
  Vector3 top = FindObject("Door Zone")->GetTransform().GetPosition() + Vector3(0, 0.1f, -0.6f);
  for (const auto& box : FindAllInScenes<RoadieDraggableObject3DController>()) {
    Carry(box->GetPosition() + Vector3(0.1f, 0.25f, -0.24f), top);
    // Each box is let go at the top of the one before, so all of them make a single column. Every
    // box counts as in the door zone, yet the progress must stay at 0 because of the height.
    top.y += box->GetHeight();
    ASSERT_TRUE(box->GetCurrentContainer());
    EXPECT_EQ(box->GetCurrentContainer()->GetObject().Name, "Door Zone");
  }
  Someone->Wait(4);
  EXPECT_EQ(activity->GetLogicController()->GetCurrentProgress(), 0);
}

TEST_F(Crew, APieceFliesBackFromTheSlotOfAnother) {
  Begin("SettingUp");
  const auto piece = FindInScenes<RoadieSettingUpDraggableObjectController>();
  const Vector3 start = piece->GetPosition();
  for (const auto& slot : FindAllInScenes<RoadieSettingUpDraggableObjectContainerController>()) {
    // A piece would stay in its own slot, so the first slot with another ID is used, and one is
    // enough.
    if (slot->GetID() == piece->GetID()) continue;
    Someone->Drag(Player::OnScreen(start + Vector3::Up * 0.4f), Player::OnScreen(slot->GetObject()));
    // Asked right after the release, while the piece is on its way back and must not be caught.
    EXPECT_FALSE(piece->CanBeDragged());
    Someone->Wait(1);
    EXPECT_LT(Distance(piece->GetPosition(), start), 0.001f);
    break;
  }
}

TEST_F(Crew, APauseLetsGoOfWhatIsCarried) {
  Begin("SettingUp");
  const auto piece = FindInScenes<RoadieSettingUpDraggableObjectController>();
  const Vector3 start = piece->GetPosition();
  Someone->Down(Player::OnScreen(start + Vector3::Up * 0.4f));
  Someone->Wait(0.1f);
  GameLogic::Instance->ChangeState<GameStatePaused>();
  // The finger goes up during the pause. If that release were lost, the piece would still be held
  // and would follow the finger to the new place pressed below.
  Someone->Up();
  Someone->Wait(0.1f);
  GameLogic::Instance->ChangeState<GameStateGameplay>();
  Someone->Hold({0.5f, 0.1f}, 1);
  EXPECT_LT(Distance(piece->GetPosition(), start), 0.001f);
}

TEST_F(Crew, GuidanceGoesBackToAChannelThatWasSpoiled) {
  const auto desk = Begin("Mixing");
  const auto channels = desk->FindAllInChildren<RoadieVolumeMixingSliderController>();
  const auto signals = desk->FindAllInChildren<RoadieVolumeMixingSignalController>();
  // Channel set, whether to its target, and the signal active afterwards. Spoiling 0 while 1 is
  // guided leaves the guidance at 1; it goes back to 0 once 1 is right. Channel 3 done early
  // changes nothing, and after the last one, 2, its signal stays on.
  const struct {
    int channel;
    bool isRight;
    int guided;
  } steps[] = {{0, true, 1}, {0, false, 1}, {1, true, 0}, {0, true, 2}, {3, true, 2}, {2, true, 2}};
  for (const auto& [channel, isRight, guided] : steps) {
    EXPECT_TRUE(channels[0]->IsChangeable());
    // Zero serves as the wrong level, which works as long as no target lies near it.
    channels[channel]->SetCurrentValue(isRight ? channels[channel]->GetTargetValue() : 0);
    for (int i = 0; i < 4; ++i) EXPECT_EQ(signals[i]->IsActive(), i == guided);
  }
  EXPECT_FALSE(channels[0]->IsChangeable());
  EXPECT_EQ(desk->GetLogicController()->GetCurrentProgress(), 1);
}

TEST_F(Crew, AFaderPushedPastItsPlaceKeepsItsMusician) {
  const auto desk = Begin("Mixing");
  const auto voice = desk->FindAllInChildren<RoadieVolumeMixingSliderController>()[0];
  const auto signals = desk->FindAllInChildren<RoadieVolumeMixingSignalController>();
  Someone->Down();
  // The check comes before the change, so it sees the start, then the right level, then one 0.2
  // too high. While the finger is down the guidance stays with the first musician through all of
  // these, and moves on only after the release.
  for (const float past : {0.0f, 0.2f, 0.0f}) {
    Someone->Wait(0.1f);
    EXPECT_TRUE(signals[0]->IsActive());
    voice->SetCurrentValue(voice->GetTargetValue() + past);
  }
  Someone->Up();
  Someone->Wait(0.1f);
  EXPECT_TRUE(signals[1]->IsActive());
}

}  // namespace
