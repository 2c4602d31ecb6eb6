/*
 * Tests DizoriRuz in two ways. MovingObstacles builds a small scene from text and lets time pass,
 * while Pair launches the real game and finds the runner and his mirror image. Pair's Begin has to
 * be called before Runner and Clone are used; it also moves the two once, so they stand 2.45 from
 * the middle.
 */
#include "Games/DizoriRuz/DizoriRuzViews.h"
#include "Tests/Games/Match.h"
#include "ZidFramework/Components/Ragdoll.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/StoredValues.h"
#include "ZidFramework/Meta/Currency.h"

using namespace engine;

namespace {

using CharacterState = DizoriRuzCharacterController::State;

struct MovingObstacles : Play {
  void OpenWith(const std::string& fields) {
    // The targets stand at x 1, 2 and 3, so GetX tells by a digit which of them the body is at.
    Open(Join("A: { at: [1, 0, 0] }\nB: { at: [2, 0, 0] }\nC: { at: [3, 0, 0] }\n",
              "Body: { components: { Rigidbody: { IsKinematic: true }, DizoriRuzMovingObstacleController: { ", fields,
              " } } }"));
  }
  static float GetX() { return FindObject("Body")->GetTransform().GetPosition().x; }
};

TEST_F(MovingObstacles, VisitTheirTargetsInOrder) {
  for (const auto& [repeat, order] : {std::pair("Loop", "123123"), std::pair("PingPong", "123212")}) {
    World::Get().Reset();
    std::string targets, visited;
    for (const char* name : {"A", "B", "C"})
      targets += Join("{ Transform: ", name, ", MoveDuration: 0.2, WaitDuration: 0.8 }, ");
    OpenWith(Join("_repeatType: ", repeat, ", _moveDataList: [", targets, "]"));
    for (int i = 0; i < 6; ++i) {
      // A target takes 0.2 + 0.8 = 1 second. The first look at 0.7 falls into a rest, and so do
      // those that follow at 1.7, 2.7 and so on.
      Seconds(i == 0 ? 0.7 : 1);
      visited += ToText(GetX());
    }
    EXPECT_EQ(visited, order);
  }
}

TEST_F(MovingObstacles, BearTooFewTargetsAndNoTime) {
  // No target leaves the body at 0, a single one holds it at 2, and a duration of 0 must still
  // bring it to C.
  const std::pair<const char*, float> cases[] = {
      {"_repeatType: PingPong", 0},
      {"_repeatType: PingPong, _moveDataList: { Transform: B, MoveDuration: 0.1 }", 2},
      {"_defaultMoveDuration: 0, _moveDataList: [{ Transform: C }, { Transform: C }]", 3}};
  for (const auto& [fields, x] : cases) {
    World::Get().Reset();
    OpenWith(fields);
    Seconds(1);
    EXPECT_FLOAT_EQ(GetX(), x) << fields;
  }
  EXPECT_TRUE(Logged.Has("Invalid move duration on move data at index 1"));
  EXPECT_EQ(Logged.Count(LogLevel::Error), 2);  // once for each target
}

struct Pair : Match {
  void Begin() {
    Launch();
    GetIntoPlay();
    Someone->Wait(0.1f);
    Runner = FindObjectWithTag("Player")->Find<DizoriRuzCharacterController>();
    Clone = FindAllInScenes<DizoriRuzCharacterController>().back();
    // A Move of 1 is 8 units wide, so this one shifts the runner by 0.8, from 1.65 to 2.45.
    FindInScenes<DizoriRuzCharacterMainController>()->Move(0.1f);
    Someone->Wait(0.1f);
  }
  Ref<DizoriRuzCharacterController> Runner, Clone;
};

TEST_F(Pair, IsMirroredAndLosesTogether) {
  Begin();
  EXPECT_NEAR(Runner->GetTransform().GetPosition().x, 2.45f, 0.01f);
  EXPECT_NEAR(Clone->GetTransform().GetPosition().x, -2.45f, 0.01f);
  const auto health = Clone->Find<DizoriRuzDamageableEntityController>();
  // Hits fall at 0, 0.5 and 1.1. The second costs nothing, so the two that count are the first and
  // the last, and the last one loses.
  for (const float wait : {0.5f, 0.6f}) {  // the second of these hits comes too soon
    health->ApplyHealthOffset(-1);
    EXPECT_TRUE(FindObject("Bubble"));
    Someone->Wait(wait);
  }
  EXPECT_TRUE(IsInPlay());
  EXPECT_FALSE(FindObject("Bubble"));
  health->ApplyHealthOffset(-1);
  EXPECT_TRUE(GameplayManager::Instance->IsGameLost());
  EXPECT_TRUE(Runner->GetCurrentState() == CharacterState::Lost);
  const auto sync = Runner->FindInChildren<GenericRagdollSyncController>();
  EXPECT_FALSE(sync->IsSyncing);
  // Losing alone doesn't start the ragdoll's sync; Die does.
  Runner->Die();
  EXPECT_TRUE(sync->IsSyncing);
}

TEST_F(Pair, IsTheFirstWhereNoneListsTheLevel) {
  Someone->MeantErrors = {"No pair of templates"};
  Launch();
  auto& levels = LevelManager::Instance->LevelDataManager->LevelData;
  // The copy becomes the last level, index 4, which no pair of templates lists, so the first pair
  // has to stand in.
  levels.push_back(levels.front());
  LevelManager::Instance->OverrideNextLevelIndex = static_cast<int>(levels.size()) - 1;
  GetIntoPlay();
  GameplayManager::Instance->DoResetLevelKeepScore();
  Someone->Wait(0.3f);
  EXPECT_TRUE(Logged.Has("No pair of templates lists the level index 4"));
  EXPECT_EQ(FindObjectWithTag("Player")->Name, "Runner");
}

TEST_F(Pair, TheBalanceIsStoredAsALevelBegins) {
  Begin();
  CurrencyController::Instance->SetCurrentCurrency(17);
  GameplayManager::Instance->GameWon();
  Someone->Wait(2.5f);
  EXPECT_FALSE(FindInScenes<DizoriRuzWon>()->continueBtn->IsActive());
  GetIntoPlay();
  // Read once the next level is in play, as the balance has to be stored by then.
  EXPECT_EQ(StoredSettings::GetInt("DizoriRuz", 0), 17);
}

TEST_F(Pair, ComingBackToTheGameBringsAnAd) {
  Begin();
  World::Get().SetFocus(false);
  EXPECT_FALSE(Logged.Has("interstitial"));
  World::Get().SetFocus(true);
  EXPECT_TRUE(Logged.Has("interstitial"));
}

TEST_F(Pair, TakesTurnsAtPassingInFront) {
  Begin();
  const auto moveTo = [&](float x) {
    Runner->Move((x - Runner->GetTransform().GetPosition().x) / 8);
    Someone->Wait(0.1f);
    return Runner->GetTransform().FindChild("Weave")->GetLocalPosition().z;
  };
  // The side changes when the runner comes back to the middle, not while he stays there: a second
  // stop at 0 keeps 0.5, and the way back from -2.5 gives -0.5.
  for (const auto& [x, z] : {std::pair(0.f, 0.5f), {0, 0.5f}, {-2.5f, 0}, {0, -0.5f}, {2.5f, 0}, {0, 0.5f}})
    EXPECT_NEAR(moveTo(x), z, 0.02f) << x;
}

}  // namespace
