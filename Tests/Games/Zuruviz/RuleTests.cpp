#include "Games/Zuruviz/ZuruvizViews.h"
#include "Tests/Games/Match.h"

using namespace engine;

TEST_F(Match, APressOnTheClayGrowsItAndOneBesideItShrinksIt) {
  for (const float pressX : {0.f, 2.2f}) {
    Launch();
    GetIntoPlay();
    Let([&] { Someone->TapButton("Coloured"); }, 2);
    Someone->Wait(0.2f);
    const auto clay = FindInScenes<ZuruvizObjectController>()->FindInChildren<MeshFilter>();
    const float before = clay->Mesh->GetBounds().Center.x;
    Someone->Drag(Player::OnScreen({pressX, 0, 0}), Player::OnScreen({0.95f, 0.2f, 0}), 1);
    EXPECT_GT((clay->Mesh->GetBounds().Center.x - before) * (pressX == 0 ? 1 : -1), 0.01f) << pressX;
  }
}
