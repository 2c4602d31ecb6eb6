/*
 * Checks how formations and obstacles are placed, and how attacks, colour blends, music and the
 * tap recorder behave in a running level. The Placing tests use a generator built by hand, so
 * tempo, notes and lanes are known exactly. The Match tests launch the real game, bring it into
 * play and often call trigger handlers directly instead of waiting for a collision.
 */
#include "Engine/Audio/AudioSource.h"
#include "Engine/Physics/Joint.h"
#include "Engine/Platform/Input.h"
#include "Engine/Rendering/Environment.h"
#include "Games/RededaruVaridiz/RededaruVaridizColorTheme.h"
#include "Games/RededaruVaridiz/RededaruVaridizCore.h"
#include "Games/RededaruVaridiz/RededaruVaridizPlacement.h"
#include "Tests/Games/Match.h"

using namespace engine;

namespace {

// Gives the generator one formation, one obstacle and three lanes. The names of the two templates
// are what Placed later tells the spawned children apart by.
struct Placing : Match {
  Placing() {
    Launch();
    Placer = NewObject("Placer")->Add<RededaruVaridiz_EnemyPosGenerator>();
    Placer->Formations = {NewObject("Group")};
    Placer->Obstacles = {NewObject("Block")};
    Placer->LinePositions = {-2, 0, 2};
  }
  // Returns the places in the order of the children. The tests compare neighbours by index, so
  // they count on that being the order along the track.
  std::vector<Vector3> Placed(const std::string& name) const {
    std::vector<Vector3> places;
    for (const auto& child : Placer->GetTransform().GetChildren())
      if (child->GetObject().Name == name) places.push_back(child->GetPosition());
    return places;
  }
  // Puts note i at time i, and with one unit of distance per second time and distance can be
  // compared directly.
  void WriteNotes(int count) {
    Placer->DistancePerSecond = 1;
    for (int i = 0; i < count; ++i) Placer->NoteInfoList.emplace_back().TimeMetric = i;
  }
  Ref<RededaruVaridiz_EnemyPosGenerator> Placer;
};

TEST_F(Placing, TheTempoCountsInWholeBeatsAndABadOnePlacesNothing) {
  // These errors are provoked on purpose: the tempo of 59 and the speed of 0 each log one, which
  // makes the two counted at the end.
  Someone->MeantErrors = {"Formations by tempo need"};
  Placer->IsManualSpawn = true;
  Placer->LvlLength = 25;
  for (const auto& [tempo, speed, count] : {std::tuple(59, 10, 0u), {120, 0, 0u}, {150, 10, 3u}}) {
    Placer->MusicBPM = tempo;
    Placer->PlayerSpeed = speed;
    Placer->SpawnFormations();
    ASSERT_EQ(Placed("Group").size(), count);
  }
  EXPECT_EQ(Placed("Group").back().z, 30);
  EXPECT_EQ(Logged.Count(LogLevel::Error), 2);
}

TEST_F(Placing, NotesKeepTheLaneRuleAndObstaclesLeaveTheirFormationFree) {
  WriteNotes(300);
  Placer->ObstacleRythm = 1;
  Placer->SpawnFormations();
  const auto groups = Placed("Group"), blocks = Placed("Block");
  ASSERT_EQ(groups.size(), 300u);
  ASSERT_EQ(blocks.size(), 296u);
  // Obstacles set in with the fifth formation, so block i - 4 belongs to group i, and 300 groups
  // have 296 blocks.
  for (int i = 4; i < 300; ++i) {
    EXPECT_LE(std::abs(groups[i].x - groups[i - 1].x), 2);
    // Four in a row on the same outer lane would add up to 4 * 2 = 8. Three outer ones and a
    // middle one make 6 and are allowed.
    EXPECT_LT(std::abs(groups[i].x + groups[i - 1].x + groups[i - 2].x + groups[i - 3].x), 8);
    EXPECT_NE(blocks[i - 4].x, groups[i].x);
    // The obstacle's z is checked against the note numbers: the block for group 4 stands at 3.
    EXPECT_EQ(blocks[i - 4].z, i - 1);
  }
}

TEST_F(Placing, WithoutARhythmThereAreNoObstacles) {
  Someone->MeantErrors = {"Obstacles need a rhythm"};
  WriteNotes(20);
  // Skipping one unit after each one used leaves 10 of the 20 notes.
  Placer->SkipRythimUnits = 1;
  Placer->SpawnFormations();
  EXPECT_EQ(Placed("Group").size(), 10u);
  EXPECT_TRUE(Placed("Block").empty());
  EXPECT_TRUE(Logged.Has("Obstacles need a rhythm"));
}

TEST_F(Match, AFormationsNamePicksTheAttack) {
  Launch();
  GetIntoPlay();
  const auto arms = RededaruVaridiz_Core::Instance->PlayerAnimationController;
  // Names with no number or with a 3 must give attack 0, and the one with a 5 attack 7. A renamed
  // copy is handed to the handler, so the warrior needn't run into it.
  for (const auto& [name, attack] : {std::pair("Few", 0), {"Formation3", 0}, {"Formation5", 7}}) {
    const auto formation = Copy(FindObjectWithTag("Formation"));
    formation->Name = name;
    arms->OnTriggerEnter(*formation->Find<Collider>());
    EXPECT_EQ(arms->AnimationNum, attack) << name;
  }
}

TEST_F(Match, TwoBlendsAtOnceEndInThePalette) {
  Launch();
  GetIntoPlay();
  const auto theme = FindInScenes<RededaruVaridiz_ColorThemeChange>();
  // The second blend starts 0.4 seconds after the first. The wait of 1.2 seconds then gives it
  // time to finish, so the fog must match the palette entry almost exactly.
  for (const float seconds : {0.4f, 1.2f}) {
    theme->OnTriggerEnter(*RededaruVaridiz_Core::Instance->Player->Find<Collider>());
    Someone->Wait(seconds);
  }
  EXPECT_NEAR(Environment::Current().FogColor.r, theme->PaletteList[1].ColorList[4].r, 1e-5f);
  EXPECT_FALSE(theme->IsPaletteChangeNext);
}

TEST_F(Match, TheSuperAttackThrowsFarAndTearsNobodyApart) {
  Launch(2);
  GetIntoPlay();
  for (const auto& formation : FindObjectsWithTag("Formation")) {
    formation->Name = "Formation5";
    // Takes away the formation's own x, which brings it to the middle, where the warrior meets it
    // without steering.
    formation->GetTransform().Translate(Vector3::Left * formation->GetTransform().GetPosition().x);
  }
  // With the obstacles gone nothing cuts the 400 frames short.
  for (const auto& obstacle : FindObjectsWithTag("Obstacle")) obstacle->SetActive(false);
  constexpr float kThigh = 0.31f;
  float widest = 0, fastest = 0;
  for (int frame = 0; frame < 400; ++frame, Someone->Frame())
    for (const auto& knee : FindAllInScenes<HingeJoint>()) {
      const Transform& shin = knee->GetTransform();
      const float ahead = shin.GetPosition().z - RededaruVaridiz_Core::Instance->Player->GetPosition().z;
      // Takes only leg joints up to 30 units ahead of the warrior.
      if (!knee->GetObject().Name.ends_with("Leg") || ahead > 30) continue;
      // The shin's distance from its parent should stay at the length of the thigh. The difference
      // shows how far the knee has been pulled apart, in whichever direction.
      widest = std::max(widest, std::abs(shin.GetLocalPosition().Length() - kThigh));
      fastest = std::max(fastest, knee->Find<Rigidbody>()->GetVelocity().Length());
    }
  EXPECT_LT(widest, 0.12f);
  // Without this lower bound the test would also pass if the bodies were hardly thrown at all.
  EXPECT_GT(fastest, 40);
}

TEST_F(Match, ADeadWarriorStartsNoAttack) {
  Launch();
  GetIntoPlay();
  const auto arms = RededaruVaridiz_Core::Instance->PlayerAnimationController;
  // The death must come first: the collider handed over next is one that would otherwise start an
  // attack, and AnimationNum has to stay at -1.
  arms->PlayDeathAnimation();
  arms->OnTriggerEnter(*FindObjectWithTag("Formation")->Find<Collider>());
  EXPECT_EQ(arms->AnimationNum, -1);
}

TEST_F(Match, TheMusicWaitsInAPause) {
  Launch();
  GetIntoPlay();
  Someone->Wait(1.2f);
  // False comes first, so Pause is tapped and the music must stop, then Resume and it must play
  // again.
  for (const bool isOn : {false, true}) {
    Let([&] { Someone->TapButton(isOn ? "Resume" : "Pause"); }, 5);
    Someone->Wait(0.2f);
    EXPECT_EQ(FindInScenes<RededaruVaridiz_LevelData>()->LvlMusic->IsPlaying(), isOn);
  }
}

TEST_F(Match, TheRecorderHandsItsTapsOverWhenItIsDisabled) {
  Launch();
  GetIntoPlay();
  Someone->Wait(1);
  const auto recorder = FindInScenes<RededaruVaridiz_RythmProducer>();
  Input::KeyDown(KeyCode::Space);
  Someone->Frame();
  Input::KeyUp(KeyCode::Space);
  // Disabling is what writes the taps to DataSO, so the list can be read only after this.
  recorder->SetEnabled(false);
  ASSERT_EQ(recorder->DataSO->RythmUnits.size(), 1u);
  const RythmUnit tap = recorder->DataSO->RythmUnits[0];
  // Time counts physics steps, so multiplied by PhysicsStep it gives seconds. At nine units a
  // second a tap after one second belongs at about 9.
  EXPECT_NEAR(tap.Z_Distance, 9 * tap.Time * Time::PhysicsStep, 0.5f);
}

}  // namespace
