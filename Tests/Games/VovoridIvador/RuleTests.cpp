/*
 * Checks how obstacles end a flight, how drags steer and fire the jet, and how the tutorial holds
 * the flier. The obstacle tests move one piece of level 2 into the flier's path and let the level
 * run without a player, so that the collision alone decides the outcome. They then read the
 * flier's place and whether it has gone limp.
 */
#include "Engine/Interface/Canvas.h"
#include "Engine/Physics/Physics.h"
#include "Games/VovoridIvador/VovoridIvador_Body.h"
#include "Games/VovoridIvador/VovoridIvador_Core.h"
#include "Games/VovoridIvador/VovoridIvador_Player.h"
#include "Tests/Games/Match.h"
#include "ZidFramework/Core/Levels.h"

using namespace engine;

namespace {

class Flight : public Match {
 protected:
  static VovoridIvador_Player& Flier() { return *FindInScenes<VovoridIvador_Player>(); }
  static Vector3 Place() { return Flier().GetTransform().GetPosition(); }
  // A limp flier has no movement rigidbody any more, so velocity can be read only while this is
  // false.
  static bool IsLimp() { return !Flier().Movement->MyRigidbody; }

  // Moves the piece onto the centre line, 6 ahead of the origin, where a flier that nobody steers
  // runs into it.
  Ref<SceneObject> PutInTheWay(const std::string& piece) {
    Launch(2);
    GetIntoPlay();
    FindObject(piece)->GetTransform().SetPosition({0, 0, 6});
    return FindObject(piece);
  }
};

TEST_F(Flight, AnObstaclesNameSaysHowItKills) {
  // The first three names each have an outcome of their own: limp, fallen below -2, or held at the
  // piece. The last two must still lose the level, but with none of these.
  for (const std::string name : {"Obstacle Kind 0", "Obstacle Kind 1", "Obstacle Kind 2", "Obstacle Kind 7", "Pit 0"}) {
    SCOPED_TRACE(name);
    PutInTheWay("Whirl 5")->FindInChildren<Collider>()->GetObject().Name = name;
    ASSERT_TRUE(PlayLevel(nullptr, 2) == Ending::Lost);
    Someone->Wait(2);
    EXPECT_EQ(IsLimp(), name == "Obstacle Kind 0");
    EXPECT_EQ(Place().y < -2, name == "Obstacle Kind 1");
    EXPECT_EQ(Distance(Place(), Vector3(0, 0.6f, 6)) < 0.1f, name == "Obstacle Kind 2");
  }
}

TEST_F(Flight, NoCourseIsFlownTwiceInARow) {
  Launch();
  LevelManager& levels = *LevelManager::Instance;
  // Starts out null, so the first round checks that there is a course at all; later rounds compare
  // neighbours.
  Ref<SceneObject> last;
  for (int index = 1; index < 12; ++index) {
    levels.SetCurrentLevelIndex(index);
    const Ref<SceneObject> course = levels.GetLevelData<LevelDataTemplateSerializable>()->Template;
    EXPECT_NE(course, last) << index;
    last = course;
  }
}

TEST_F(Flight, ACoilDrawsTheFlierIntoAShock) {
  PutInTheWay("Coil 7");
  ASSERT_TRUE(PlayLevel(nullptr, 2) == Ending::Lost);
  EXPECT_FALSE(IsLimp());
  // The flier is still whole when the level is lost; the shock has to follow within these 3
  // seconds.
  Someone->Wait(3);
  EXPECT_TRUE(IsLimp());
  EXPECT_TRUE(Flier().Skelet->IsActive() && VovoridIvador_Core::Instance->Light->IsActive());
  EXPECT_FALSE(Flier().SkeletImg->IsActive());
}

TEST_F(Flight, AShockAloneStopsTheFlier) {
  // Without this child nothing draws the flier in, so it must be limp at once and not only after a
  // wait.
  PutInTheWay("Coil 7")->GetTransform().FindChild("Obstacle Kind 2")->GetObject().SetActive(false);
  ASSERT_TRUE(PlayLevel(nullptr, 2) == Ending::Lost);
  const Vector3 place = Place();
  Someone->Drag({0.5f, 0.6f}, {0.8f, 0.9f}, 1);
  EXPECT_TRUE(IsLimp());
  EXPECT_LT(Distance(Place(), place), 0.2f);
}

TEST_F(Flight, TheJetFiresOnceInAHoldAndOnlyPastItsThreshold) {
  for (const auto& [way, gain] : {std::pair(0.05f, 0.f), {0.5f, 6.5f}}) {
    Launch(2);
    GetIntoPlay();
    // With no gravity, the vertical speed after the drag comes from the jet alone: 0 for a drag of
    // 0.05, about 6.5 for one of 0.5.
    Flier().Movement->Gravity = 0;
    int blasts = 0;
    Flier().OnJetFired.AddListener([&] { ++blasts; });
    Someone->Wait(0.6f);
    Someone->Drag({0.5f, 0.2f}, {0.5f, 0.2f + way}, 0.2f);
    EXPECT_NEAR(Flier().Movement->MyRigidbody->GetVelocity().y, gain, 0.5f);
    EXPECT_EQ(blasts, gain > 0 ? 1 : 0);
  }
}

TEST_F(Flight, TheTutorialWaitsForALongDragToTheRightEvenOverAPause) {
  Launch();
  GetIntoPlay();
  PlayLevel(nullptr, 4);
  const float z = Place().z;
  EXPECT_EQ(FindObject("Right Hint")->Find<CanvasGroup>()->Alpha, 1);
  Someone->TapButton("Pause");
  Someone->TapButton("Resume");
  // Neither a long drag to the left nor one of 0.25 to the right may release the flier; the drag
  // of 0.3 further down does.
  for (const float way : {-0.4f, 0.25f}) Someone->Drag({0.5f, 0.3f}, {0.5f + way, 0.3f});
  EXPECT_NEAR(Place().z, z, 0.2f);
  Someone->Drag({0.5f, 0.3f}, {0.8f, 0.3f});
  Someone->Wait(1);
  EXPECT_NEAR(Place().x, 1.5f, 0.01f);
  EXPECT_EQ(FindObject("Right Hint")->Find<CanvasGroup>()->Alpha, 0);
}

}  // namespace
