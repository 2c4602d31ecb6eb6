/*
 * Checks when a turned thing counts as solved, what a restart does to a reveal, and how an icon
 * brings a solved thing back. The tests skip the turning by hand: they set an angle or the matched
 * flag and let time pass.
 */
#include "Games/Viduvedoz/VignettesMainController.h"
#include "Tests/Games/Match.h"

using namespace engine;

namespace {

Ref<VignettesItem> Item() { return FindInScenes<VignettesMainController>()->GetCurrentItem(); }

TEST_F(Match, AThingTakesOverWithinFiveDegreesAndKeepsItsRoll) {
  Launch();
  GetIntoPlay();
  // One angle on each side of the five-degree limit: 4.9 is pulled to the solution, 5.1 is left
  // exactly where it was.
  for (const float off : {4.9f, 5.1f}) {
    const Ref<SceneObject> thing = NewObject("Thing");
    NewObject("Start", &thing->GetTransform());
    NewObject("Solution", &thing->GetTransform());
    thing->GetTransform().SetEuler({0, 180 + off, 40});
    const auto item = thing->Add<VignettesItem>();
    Someone->Wait(2);
    EXPECT_EQ(item->TargetOrientationMatched, off < 5);
    // The roll of 40 stays in both cases, so the yaw is the only difference measured.
    EXPECT_NEAR(Angle(thing->GetTransform().GetRotation(), Quaternion::Euler(0, 180, 40)), off < 5 ? 0 : off, 0.01f);
  }
}

TEST_F(Match, ARevealEndsWithItsLevel) {
  Launch();
  GetIntoPlay();
  Item()->TargetOrientationMatched = true;
  // Waits for the item to be switched off, so that the restart falls in the middle of the reveal.
  Let([&] { Someone->WaitUntil([] { return !Item()->IsEnabled(); }); }, 5);
  ASSERT_FALSE(Item()->IsEnabled());
  Someone->TapButton("Pause");
  Someone->TapButton("Restart");
  GetIntoPlay();
  Someone->Wait(2);
  EXPECT_EQ(FindAllInScenes<VignettesItem>().size(), 1u);
  EXPECT_FALSE(FindObject("Icon_1")->Find<Button>()->IsEnabled());
}

TEST_F(Match, AnIconBringsItsThingBackScrambled) {
  Launch();
  GetIntoPlay();
  const std::string first = Item()->GetObject().Name;
  const float angle = Item()->GetAngleToSolution();
  Item()->TargetOrientationMatched = true;
  Someone->Wait(4);
  // Makes sure that another thing is on show, or finding the first one again below would prove
  // nothing.
  ASSERT_NE(Item()->GetObject().Name, first);
  Let([&] { Someone->TapButton("Icon_0"); }, 2);
  Someone->Wait(0.1f);
  EXPECT_EQ(Item()->GetObject().Name, first);
  EXPECT_NEAR(Item()->GetAngleToSolution(), angle, 0.01f);
  EXPECT_NEAR(Item()->GradientLerpFactor, 1, 0.01f);
}

}  // namespace
