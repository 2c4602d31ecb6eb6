/*
 * Checks the arena's rules: forms and the enemies they call up, barrels, saws, crates, shots, the
 * camera shake, walls and the power meter. Most tests enter a real level and then set power, form
 * or position directly, so that the event in question follows at once. Those with several cases
 * enter the level anew for each, and the fighter is fetched through its instance so that the
 * current one is used.
 */
#include "Engine/Content/Pack.h"
#include "Games/Vivo9000/Vivo9000CameraAndSound.h"
#include "Games/Vivo9000/Vivo9000Enemies.h"
#include "Games/Vivo9000/Vivo9000Interface.h"
#include "Games/Vivo9000/Vivo9000Obstacles.h"
#include "Games/Vivo9000/Vivo9000Player.h"
#include "Tests/Games/Match.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Effects/SequenceSteps.h"
#include "ZidFramework/Meta/Currency.h"

using namespace engine;

namespace {

using Form = Vivo9000PlayerForm;

struct Arena : Match {
  void Enter(int level) {
    Launch(level);
    GetIntoPlay();
  }
  static Vivo9000Player& Fighter() { return *Vivo9000Player::Instance; }
  static std::vector<Ref<Vivo9000Enemy>> Spawned(Vivo9000EnemyType type) {
    // FindAllInScenes covers every kind of enemy, so the others are dropped here.
    auto enemies = FindAllInScenes<Vivo9000Enemy>();
    std::erase_if(enemies, [&](const auto& enemy) { return enemy->GetEnemyType() != type; });
    return enemies;
  }
};

TEST_F(Arena, PowerDecidesTheFormHoweverFarItJumps) {
  struct Case {
    int gain, loss;
    Form form;
    bool isLost;
  };
  for (const auto [gain, loss, form, isLost] :
       {Case{2, 0, Form::Kid, false}, Case{3, 0, Form::Adult, false}, Case{3, 1, Form::Kid, false},
        Case{11, 3, Form::Super, false}, Case{50, 0, Form::Super, false}, Case{6, 50, Form::Kid, true}}) {
    SCOPED_TRACE(Join("+", gain, " -", loss));
    Enter(1);
    Fighter().IncreasePower(gain);
    Fighter().TakeDamage(loss);
    EXPECT_EQ(Fighter().GetForm(), form);
    for (const Form shown : {Form::Kid, Form::Adult, Form::Super})
      EXPECT_EQ(Fighter().GetTransform().FindChild(ToText(shown))->GetObject().IsActive(), shown == form && !isLost);
    EXPECT_EQ(GameplayManager::Instance->IsGameLost(), isLost);
  }
}

TEST_F(Arena, FormsCallUpEnemiesAndOnlyTheLastBossWins) {
  Enter(4);
  EXPECT_TRUE(Spawned(Vivo9000EnemyType::Medium).empty());
  // Each form brings its own enemies, so the bosses can be collected only after the second change.
  Fighter().EvolveTo(Form::Adult);
  EXPECT_FALSE(Spawned(Vivo9000EnemyType::Medium).empty());
  EXPECT_TRUE(Spawned(Vivo9000EnemyType::Boss).empty());
  Fighter().EvolveTo(Form::Super);
  const auto bosses = Spawned(Vivo9000EnemyType::Boss);
  ASSERT_EQ(bosses.size(), 2u);
  bosses[0]->TakeDamage(100, Form::Super);
  // A blow in the Adult form, however strong, must not finish a boss. That leaves this one
  // standing, and the game is won when the same blow comes from the Super form.
  bosses[1]->TakeDamage(100, Form::Adult);
  EXPECT_FALSE(GameplayManager::Instance->IsGameWon());
  bosses[1]->TakeDamage(100, Form::Super);
  EXPECT_TRUE(GameplayManager::Instance->IsGameWon());
}

TEST_F(Arena, BarrelsSetEachOtherOffAndPayOnlyTheFighter) {
  for (const bool byPlayer : {true, false}) {
    Enter(3);
    const auto first = FindObject("First Barrel"), second = FindObject("Second Barrel");
    const int before = CurrencyController::Instance->GetCurrentCurrency();
    first->Find<Vivo9000IObstacle>()->TakeDamage(byPlayer, 0);
    // Time for the first barrel to set off the second. The coins are compared with the sum before
    // the blow, as the purse need not be empty.
    Someone->Wait(0.6f);
    // The reference turns false once its object is destroyed.
    EXPECT_FALSE(second);
    const int paid = CurrencyController::Instance->GetCurrentCurrency() - before;
    EXPECT_TRUE(byPlayer ? paid >= 2 : paid == 0) << paid;
  }
}

TEST_F(Arena, ASawHurtsTheGrownFighterAndBreaksOnTheTopForm) {
  for (const Form form : {Form::Adult, Form::Super}) {
    Enter(3);
    Fighter().EvolveTo(form);
    const int power = Fighter().GetCurrentPower();
    const Ref<Transform> carriage = FindObject("Right Saw")->GetTransform().FindChild("Carriage");
    // Puts him on the floor right below the saw's carriage, wherever on its rail that is at the
    // moment.
    Fighter().GetTransform().SetPosition(ProjectOnPlane(carriage->GetPosition(), Vector3::Up));
    Frames(4);
    // Four frames of contact take a single point, so one touch does not hurt again at once.
    EXPECT_EQ(Fighter().GetCurrentPower(), form == Form::Super ? power : power - 1);
    EXPECT_EQ(!carriage, form == Form::Super);
  }
}

TEST_F(Arena, ACrateLetsItsEnemyOutOnce) {
  Enter(4);
  const auto crate = FindObject("Big Crate")->Find<Vivo9000IObstacle>();
  // The second blow falls on a crate that is already broken and must not let out another enemy.
  for (int blow = 0; blow < 2; ++blow) crate->TakeDamage(false, 0);
  EXPECT_EQ(Spawned(Vivo9000EnemyType::Medium).size(), 1u);
}

TEST_F(Arena, AShotPassesThroughWhoeverHasOutgrownItsThrower) {
  for (const int thrower : {0, 1}) {
    Enter(1);
    Fighter().IncreasePower(4);
    const Vector3 chest = Fighter().GetPosition() + Vector3::Up;
    const auto shot = Copy(FindTemplate("Fireball"), chest, Quaternion::Identity)->Find<Vivo9000EnemyProjectile>();
    // The last argument is the thrower's level. At power 5 he has outgrown level 0, so that shot
    // flies on and he keeps his 5; a shot from level 1 takes one point and is used up.
    shot->Initialize(chest, 1, 1, false, thrower);
    Frames(4);
    EXPECT_EQ(Fighter().GetCurrentPower(), 5 - thrower);
    EXPECT_EQ(!shot, thrower == 1);
  }
}

TEST_F(Play, AShakenCameraComesBack) {
  Open(R"(
View:
  at: [0, 0, -5]
  components:
    Vivo9000CameraController: { _tilt: 0 }
    EventEffect: { ExecuteEvent: [ { call: SetFollowTarget, with: [Fighter, 0] }, { call: Shake, with: [0.5, 0.2] } ] }
Fighter: {}
)");
  const auto camera = FindInScenes<Vivo9000CameraController>();
  const auto offPlace = [&] { return Distance(camera->GetTransform().GetPosition(), Vector3(0, 0, -5)); };
  // The target is set before the shake, in the order of the event list above.
  FindInScenes<EventEffect>()->Execute();
  Frames(3);
  EXPECT_NEAR(offPlace(), 0.5f, 0.001f);
  // Three frames are 0.05 seconds, still within the shake; this goes well past its end, and the
  // camera must be back exactly where it stood.
  Seconds(0.3);
  EXPECT_NEAR(offPlace(), 0, 0.001f);
}

TEST_F(Arena, AWallTurnsTheFighterAlongItself) {
  Enter(1);
  // Close to the wall and heading for it: he ends up turned by 90 degrees and held at 13.1.
  Fighter().GetTransform().SetPosition({0, 0, 12.5f});
  Someone->Wait(0.6f);
  EXPECT_NEAR(Fighter().GetTransform().GetEuler().y, 90, 0.1f);
  EXPECT_NEAR(Fighter().GetPosition().z, 13.1f, 0.01f);
  // Sliding to the right turns him further, from along the wall to away from it.
  Someone->Drag({0.4f, 0.3f}, {0.7f, 0.3f}, 0.3f);
  Someone->Wait(0.3f);
  EXPECT_LT(Fighter().GetPosition().z, 12.5f) << "and he can steer away from it";
}

TEST_F(Arena, TheMeterCountsWithinAForm) {
  Enter(1);
  const auto textOf = [](const char* name) { return FindObject(name)->Find<Label>()->Text; };
  const auto meter = [&] { return Join(textOf("This Form"), " ", textOf("Power"), " ", textOf("Next Form")); };
  FindInScenes<Vivo9000UIEvolutionMeter>()->ShowValue(true);
  // The count starts from zero within each form: power 1 reads as 0, power 3 as 2, and power 4 is
  // the next form with its own 0.
  EXPECT_EQ(meter(), "1 0/2 2");
  Fighter().IncreasePower(2);
  EXPECT_EQ(meter(), "1 2/2 2");
  Fighter().IncreasePower(1);
  EXPECT_EQ(meter(), "2 0/2 MAX");
}

}  // namespace
