/*
 * Checks that the number of bodies shown on the ball agrees with the number counted, while it
 * grows, shrinks, has gaps and runs out at the finish. Begin launches a level and brings the ball
 * to a given size through AddBody, KnockOff leaves a gap, and CountSeen adds up what is visible.
 */
#include "Games/RiruDuzuRozu/RiruDuzuRozuPlayer.h"
#include "Tests/Games/Match.h"
#include "ZidFramework/Core/GameplayManager.h"

using namespace engine;

namespace {

struct RiruDuzuRozuRules : Match {
  void Begin(int bodies) {
    Launch();
    GetIntoPlay();
    Ball = RiruDuzuRozu_Core::Instance->Player;
    // The ball starts with one body, so one fewer is added. Ball was fetched anew before this,
    // since a test may call Begin several times.
    for (int i = 1; i < bodies; ++i) Ball->AddBody();
  }
  // Hides the stickman before reporting it, which leaves a gap at exactly this index.
  void KnockOff(int stickman) {
    Ball->BodyInBall[stickman]->SetActive(false);
    Ball->RemoveBody2(Ball->BodyInBall[stickman]);
  }
  // The ball at index i stands for i + 1 bodies and a stickman for one. Index 2 with five stickmen
  // is therefore 3 + 5 = 8.
  int CountSeen() const {
    int seen = 0;
    for (int i = 0; i < 4; ++i) seen += Ball->BodyBalls[i]->IsActive() * (i + 1);
    for (const Ref<SceneObject>& stickman : Ball->BodyInBall) seen += stickman->IsActive();
    return seen;
  }
  float GetSize() const { return Ball->GetTransform().GetLocalScale().x; }

  Ref<RiruDuzuRozu_Player> Ball;
};

TEST_F(RiruDuzuRozuRules, AsManyAreSeenAsCountedOnTheWayUpAndDown) {
  Begin(1);
  for (const int change : {1, -1})
    for (int i = 0; i < 13; ++i) {
      if (change > 0) {
        Ball->AddBody();
      } else {
        Ball->RemoveBody();
      }
      EXPECT_EQ(CountSeen(), Ball->GetBodyNr());
      EXPECT_EQ(Ball->BodyToChange[0]->Mesh, Ball->GetBodyNr() > 10 ? Ball->LoCurve : Ball->HiCurve);
    }
  EXPECT_TRUE(IsInPlay());
  Ball->RemoveBody();
  EXPECT_TRUE(GameplayManager::Instance->IsGameLost());
}

TEST_F(RiruDuzuRozuRules, AGapIsFilledBeforeTheBallGrows) {
  Begin(6);
  KnockOff(2);
  // The size stays that of six bodies although one is missing, and filling the gap mustn't change
  // it either.
  EXPECT_NEAR(GetSize(), 2.45f, 0.001f);
  Ball->AddBody();
  EXPECT_TRUE(Ball->BodyInBall[2]->IsActive());
  EXPECT_NEAR(GetSize(), 2.45f, 0.001f);
}

TEST_F(RiruDuzuRozuRules, AWallClosesTheGaps) {
  for (const int bodies : {6, 12}) {
    Begin(bodies);
    KnockOff(0);
    KnockOff(1);
    // Two were knocked off and the wall takes one more, so 6 bodies leave 3, and adding one makes
    // 4.
    Ball->RemoveBody();
    EXPECT_EQ(CountSeen(), bodies - 3);
    Ball->AddBody();
    EXPECT_EQ(CountSeen(), bodies - 2);
  }
}

TEST_F(RiruDuzuRozuRules, MoreBodiesThanLayoutsStayOnTheLast) {
  Begin(105);
  EXPECT_EQ(CountSeen(), 105);
  EXPECT_NEAR(GetSize(), 5.187f, 0.001f);
}

TEST_F(RiruDuzuRozuRules, TheRunOutEndsABallOfAnySizeAndCountsAllButTheLast) {
  // The counter shows one less than the bodies, so 6 give "+5". For 1 and 4 bodies it must stay
  // empty.
  for (const auto& [bodies, text] : {std::pair(1, ""), {4, ""}, {6, "+5"}, {50, "+49"}}) {
    Begin(bodies);
    const Ref<Label> counter = Ball->CounterText;
    const Vector3 finish = FindObjectWithTag("Finish")->GetTransform().GetPosition();
    // Half the size as height sets the ball on the ground right at the finish, whatever its size.
    Ball->GetTransform().SetPosition({0, GetSize() / 2, finish.z});
    EXPECT_TRUE(PlayLevel(nullptr, 20) == Ending::Won) << bodies;
    EXPECT_EQ(counter->Text, text);
  }
}

}  // namespace
