/*
 * Checks the reading of level text, what each form survives, and that forms, guards and jumps
 * leave nothing behind when they change or end. Begin takes the list of forms to draw from and the
 * text of the middle lane, then sets the level up a second time with both. Outcomes are seen
 * either by letting the level run unsteered or by calling transformations and trigger handlers
 * directly, so that no collision has to be timed.
 */
#include "Engine/Animation/Animator.h"
#include "Engine/Physics/Collider.h"
#include "Engine/Physics/Rigidbody.h"
#include "Games/VoredoDov/VoredoDovObstacles.h"
#include "Games/VoredoDov/VoredoDovPlayer.h"
#include "Tests/Games/Match.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/ThisLevel.h"

using namespace engine;
using namespace VoredoDov;
using enum VoredoDovTransformationType;
using enum VoredoDovLevelDataSerializable::ObstacleType;

namespace {

struct VoredoDovRules : Match {
  // The first level, written anew: three lanes and 40 m.
  void Begin(std::vector<VoredoDovTransformationType> forms, const std::string& text) {
    Launch();
    GetIntoPlay();
    GameplayManager::Instance->GoToMenu();
    Someone->Wait(0.2f);
    auto& level = ThisLevel::GetData<VoredoDovLevelDataSerializable>();
    level.PossibleTransformations = forms;
    // The rows around the text are empty, so it fills the middle lane, where an unsteered form
    // runs. Cells are 10 m apart: the W in "_;W" stands at 10 m.
    level.LevelDataAreaString = "_;_;_;_\n" + text + "\n_";
    level.LevelLength = 4;
    level.ConvertString();
    GameplayManager::Instance->GoToSetup();
    GetIntoPlay();
  }
  static Ref<VoredoDovPlayerForm> Form() { return FindInScenes<VoredoDovPlayerForm>(); }
};

TEST_F(Play, LevelTextIsReadLaneByLaneAndSlipsAreLogged) {
  VoredoDovLevelDataSerializable level;
  level.LevelWidth = 0.9f;
  level.LevelLength = 4;
  // Rows are lanes at x -3, 0 and 3, and cells are steps of 10 m. The empty cell is logged but
  // keeps its place, so the W after it stands at 20 and not at 10. Letters after the first do not
  // matter: "_x" is empty and "Gate" a gate. An unknown symbol is logged and still listed, as
  // UNDEFINED.
  level.LevelDataAreaString = "_\tE\t_x\t_\n_;;W;Gate\nL;?\n";
  level.ConvertString();
  const std::vector<VoredoDovLevelDataSerializable::ObstacleInfo> expected{{ENEMY, {-3, 0, 10}},
                                                                           {WALL, {0, 0, 20}},
                                                                           {GATE_WIDE, {0, 0, 30}},
                                                                           {LETHAL_OBSTACLE, {3, 0, 0}},
                                                                           {UNDEFINED, {3, 0, 10}}};
  ASSERT_EQ(level.ObstacleList.size(), expected.size());
  for (std::size_t i = 0; i < expected.size(); ++i) {
    EXPECT_EQ(level.ObstacleList[i].Type, expected[i].Type);
    EXPECT_LT(Distance(level.ObstacleList[i].Position, expected[i].Position), 0.001f) << i;
  }
  EXPECT_TRUE(Logged.Has("Skipped \"\" in row 2, cell 2"));
  EXPECT_TRUE(Logged.Has("No defined type for symbol ?"));
}

TEST_F(VoredoDovRules, AGateGivesAnotherFormOrKeepsTheOnlyOne) {
  // With four cars to one spy, a plain draw from the list would mostly give a car again; the gate
  // has to leave out the present form. The second list has nothing else to offer, so the car
  // stays.
  Begin({CAR, CAR, CAR, CAR, SPY}, "_;G");
  const Ref<VoredoDovPlayerForm> first = Form();
  EXPECT_TRUE(PlayLevel(nullptr) == Ending::Won);
  EXPECT_TRUE(Form() != first);

  Begin({CAR, CAR}, "_;G");
  EXPECT_TRUE(PlayLevel(nullptr) == Ending::Won);
  EXPECT_EQ(Form()->GetObject().Name, "Car");
}

TEST_F(VoredoDovRules, EachFormPassesWhatItCanAndDiesOnTheRest) {
  const struct {
    VoredoDovTransformationType form;
    const char* text;
    Ending ending;
  } cases[] = {{CAR, "_;W", Ending::Won},
               {CAR, "_;L", Ending::Lost},
               {SPY, "_;W", Ending::Lost},
               {SUPERHERO, "_;W;W", Ending::Won},
               {FAST_ANIMAL, "_;W;W", Ending::Won}};
  for (const auto& [form, text, ending] : cases) {
    Begin({form}, text);
    EXPECT_TRUE(PlayLevel(nullptr, 20) == ending) << Join(form, " ", text);
  }
  // Looks at the form left by the last case, so the jumping one has to stay last in the table.
  EXPECT_NEAR(Form()->GetTransform().GetPosition().y, 0.5f, 0.01f) << "the jumper is back on the ground";
}

TEST_F(VoredoDovRules, AFormComesBackWithoutItsOldSteeringBeamOrDisguise) {
  Begin({SUPERHERO, SPY}, "_;_;_;E");
  const auto player = FindInScenes<VoredoDovPlayerController>();
  const auto transform = [&] { player->Transform(Form()->GetTransform().GetPosition()); };
  // The first form is drawn, so this makes sure of the hero. With two forms a transformation gives
  // the other one, and the steps below count on that order: spy, hero, spy.
  if (Form()->GetObject().Name != "Hero") transform();
  const Ref<SceneObject> beam = FindObject("Lasers");
  // A stretched beam and a sideways push are the traces that must be gone when the hero returns.
  beam->GetTransform().SetLocalScale({1, 1, 3});
  player->SetSteeringFactor(0.01f);
  transform();
  Form()->Find<VoredoDovSpyTransformationController>()->OnTriggerEnter(*FindObject("Spy Waypoint")->Find<Collider>());
  ASSERT_TRUE(FindObject("Disguise"));
  transform();
  Someone->Wait(0.1f);
  EXPECT_EQ(beam->GetTransform().GetLocalScale().z, 0);
  EXPECT_EQ(Form()->Find<Rigidbody>()->GetVelocity().x, 0);
  transform();
  EXPECT_FALSE(FindObject("Disguise"));
}

TEST_F(VoredoDovRules, AJumpThatBeginsInTheAirEndsOnTheGround) {
  Begin({FAST_ANIMAL}, "_;_;_;W");
  Collider& wall = *FindInScenes<VoredoDovBrickWall>()->Find<Collider>();
  // The second call comes 0.3 seconds after the first, while the jump is still going on; the full
  // second after it leaves time to land.
  for (const float seconds : {0.3f, 1.f}) {
    Cast<VoredoDovJumpingAnimalForm>(Form())->OnTriggerEnter(wall);
    Someone->Wait(seconds);
  }
  EXPECT_NEAR(Form()->GetTransform().GetPosition().y, 0.5f, 0.01f);
}

TEST_F(VoredoDovRules, OnlyAGuardOnItsFeetGivesChase) {
  for (const bool hasFallen : {false, true}) {
    Begin({CAR}, "_;_;_;E");
    const auto guard = FindInScenes<VoredoDovEnemyController>();
    if (hasFallen) guard->Destroy({});
    // Switched on in both cases, so that a missing chase is the guard's doing and not that of an
    // animator that is off.
    guard->Find<Animator>()->SetEnabled(true);
    guard->OnTriggerEnter(*Form()->Find<Collider>());
    Someone->Frame();
    EXPECT_EQ(guard->Find<Animator>()->IsPlaying("Chase"), !hasFallen);
  }
}

TEST_F(VoredoDovRules, TheWandererStandsStillAtTheFinish) {
  Begin({SLOW_ANIMAL}, "_");
  ASSERT_TRUE(PlayLevel(nullptr) == Ending::Won);
  Someone->Wait(0.5f);
  // Compared without tolerance, so even a slight drift left over from wandering fails.
  EXPECT_EQ(Form()->Find<Rigidbody>()->GetVelocity(), Vector3::Zero);
}

TEST_F(VoredoDovRules, AFingerMayLiftWhenThereIsNoPlayer) {
  Begin({CAR}, "_;L");
  ASSERT_TRUE(PlayLevel(nullptr) == Ending::Lost);
  Someone->Wait(0.1f);
  const Ref<VoredoDovPlayerManager> manager = FindInScenes<VoredoDovPlayerManager>();
  EXPECT_NO_THROW(manager->OnDragReleased());
  // First the player was lost with the level still there; now the level is taken down as well.
  GameplayManager::Instance->Unsetup(true);
  Someone->Wait(0.1f);
  EXPECT_NO_THROW(manager->OnDragReleased());
}

}  // namespace
