/*
 * Checks the shopper's limbs and body, the scoring of items, the fall at a bar and the emptying of
 * shelves. Tests begin in a level that is in play and has settled for a moment, then either press
 * on chosen screen places or let the automatic player or nobody play on.
 */
#include "Games/ViravidEridudur/ViravidEridudur_Shop.h"
#include "Games/ViravidEridudur/ViravidEridudur_Shopper.h"
#include "Tests/Games/Match.h"

using namespace engine;

namespace {

class ViravidEridudur : public Match {
 protected:
  void Begin(int level = 1) {
    Launch(level);
    GetIntoPlay();
    Someone->Wait(0.3f);
  }
  static ViravidEridudur_IKcontroller& Shopper() { return *FindInScenes<ViravidEridudur_IKcontroller>(); }
  static Vector2 BodyHandle() { return Player::OnScreen(Shopper().Body_IK->GetObject()); }
};

TEST_F(ViravidEridudur, TheRegionThatIsPressedPicksTheLimb) {
  using enum BodyPartIK;
  Begin();
  // Both hands and legs answer near the sides only, hands at height 0.5 and legs at 0.3. The last
  // three cases lie in the middle, above and below those regions, and must take hold of nothing.
  const std::pair<Vector2, BodyPartIK> cases[] = {
      {{0.1f, 0.5f}, L_Hand},  {{0.9f, 0.5f}, R_Hand},  {{0.1f, 0.3f}, L_Leg},  {{0.9f, 0.3f}, R_Leg},
      {{0.5f, 0.3f}, nothing}, {{0.1f, 0.7f}, nothing}, {{0.9f, 0.1f}, nothing}};
  for (const auto& [place, limb] : cases) {
    Someone->Down(place);
    Someone->Frame();
    for (const BodyPartIK part : {L_Hand, R_Hand, L_Leg, R_Leg})
      EXPECT_EQ(Shopper().GetHandle(part).GetObject().IsActive(), part == limb) << place.x << " " << place.y;
    Someone->Up();
    Someone->Frame();
  }
}

TEST_F(ViravidEridudur, TheBodyStopsAtItsLimitsAndIsLetGoAfterAShortTapToo) {
  Begin();
  Someone->Down(BodyHandle());
  Someone->Frame();
  // Drags far past the corner, so the body has to stop at 0.4 sideways and 0.6 high while the left
  // foot stays above the floor.
  Someone->MoveTo({0.95f, 0.05f}, 0.6f);
  EXPECT_FLOAT_EQ(Shopper().GetTransform().GetPosition().x, 0.4f);
  EXPECT_FLOAT_EQ(Shopper().Body_IK_transform->GetPosition().y, 0.6f);
  EXPECT_GT(Shopper().IK_component->LeftFootBones.End->GetPosition().y, 0.05f);
  Someone->Up();
  Someone->Wait(0.8f);
  // A tap ends almost as soon as it starts, so this shows that the body's weight also returns to 0
  // after so brief a hold.
  Someone->Tap(BodyHandle());
  Someone->Wait(1);
  EXPECT_EQ(Shopper().IK_component->Body.PositionWeight, 0);
}

TEST_F(ViravidEridudur, EveryItemCanBeGrabbedAndCountsOnce) {
  for (const int level : {1, 2, 3, 4}) {
    Begin(level);
    int worth = 0;
    // Added up before playing, while all items are still on the shelves. An item on sale counts 3
    // and any other 1, so two plain ones and one on sale make 5.
    for (const auto& item : FindAllInScenes<ViravidEridudur_RandomItem>()) worth += item->IsOnSale ? 3 : 1;
    PlayLevel(&Player::Win);
    EXPECT_EQ(FindInScenes<ViravidEridudurScoreUi>()->ScoreText->Text, std::to_string(worth)) << level;
    EXPECT_TRUE(FindInScenes<ViravidEridudur_PlayerCollisions>()->ItemsInBasket->IsActive());
    EXPECT_LT(FindAllInScenes<ViravidEridudurItem>().size(), 2u) << "no bubble popped";
  }
}

TEST_F(ViravidEridudur, ABarKnocksOverWhoDoesNotDuck) {
  Begin(3);
  // Nobody touches the screen, so the bar in level 3 must end the run within six seconds.
  EXPECT_TRUE(PlayLevel(nullptr, 6) == Ending::Lost);
  Someone->Wait(2);
  EXPECT_LT(FindInScenes<ViravidEridudur_PlayerCollisions>()->BodyParts[0]->GetPosition().y, 1.1f);
}

TEST_F(ViravidEridudur, ReloadingEmptiesTheShelves) {
  Begin();
  ASSERT_TRUE(FindInScenes<ViravidEridudur_RandomItem>());
  FindInScenes<ViravidEridudur_ShelfReloader>()->Reload();
  EXPECT_FALSE(FindInScenes<ViravidEridudur_RandomItem>());
}

}  // namespace
