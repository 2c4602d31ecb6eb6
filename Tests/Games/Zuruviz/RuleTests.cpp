/*
 * Checks the making of a figure piece by piece: shaping the clay, beginning anew, where each piece
 * lies, and leaving the level midway. The two tests that walk through the states call
 * FinishResizing straight from ColorSelection, which passes over the steps between, and let frames
 * carry the game on.
 */
#include "Games/Zuruviz/ZuruvizViews.h"
#include "Tests/Games/Match.h"
#include "ZidFramework/Core/Flat.h"
#include "ZidFramework/Core/GameplayManager.h"

using namespace engine;

TEST_F(Match, APressOnTheClayGrowsItAndOneBesideItShrinksIt) {
  for (const float pressX : {0.f, 2.2f}) {
    Launch();
    GetIntoPlay();
    Let([&] { Someone->TapButton("Coloured"); }, 2);
    Someone->Wait(0.2f);
    const auto clay = FindInScenes<ZuruvizObjectController>()->FindInChildren<MeshFilter>();
    const float before = clay->Mesh->GetBounds().Center.x;
    // The drag ends at x 0.95 both times. Begun on the clay at 0, it pushes that edge outwards and
    // the middle of the bounds moves right; begun at 2.2, it presses the edge in and the middle
    // moves left, which the factor -1 turns into a gain.
    Someone->Drag(Player::OnScreen({pressX, 0, 0}), Player::OnScreen({0.95f, 0.2f, 0}), 1);
    EXPECT_GT((clay->Mesh->GetBounds().Center.x - before) * (pressX == 0 ? 1 : -1), 0.01f) << pressX;
  }
}

TEST_F(Match, BeginningAnewReplacesThePiece) {
  Launch();
  GetIntoPlay();
  const auto first = FindInScenes<ZuruvizObjectController>();
  for (const char* button : {"Coloured", "Shaped", "Anew"}) Let([&] { Someone->TapButton(button); }, 2);
  Someone->Wait(0.1f);
  // The reference turns false once its object is destroyed, so the old piece is gone and not just
  // hidden.
  EXPECT_FALSE(first);
  EXPECT_EQ(FindInScenes<ZuruvizMainController>()->GetCurrentPartIndex(), 0);
  EXPECT_TRUE(Player::FindTouchable("Coloured"));
  EXPECT_FALSE(Player::FindTouchable("Sized"));
}

TEST_F(Match, TheOutlineOfAPartLiesUnderItsPiece) {
  using State = ZuruvizMainController::GameStateType;
  Launch();
  GetIntoPlay();
  const auto figures = FindAllInScenes<ZuruvizLevelDataController>();
  const auto outline = *std::ranges::find_if(
      figures, [](const auto& figure) { return figure->GetTransform().GetLocalScale().y < 0.1f; });
  const auto game = FindInScenes<ZuruvizMainController>();
  int partCount = 0;
  for (; game->GetCurrentState() != State::Finishing; Someone->Frame()) {
    if (game->GetCurrentState() != State::ColorSelection) continue;
    const Transform& part = *outline->GetElementAtIndex(partCount++)->GetMyTransform();
    const Transform& piece = *game->GetCurrentObjectControllerInstance()->GetMainTransform();
    EXPECT_LT(Distance(Flat(part.GetPosition()), Flat(piece.GetPosition())), 0.01f) << partCount;
    game->FinishResizing();
  }
  EXPECT_EQ(partCount, 3);
  EXPECT_LT(Flat(outline->GetTransform().GetPosition()).Length(), 0.01f) << "the figure is put together over it";
}

TEST_F(Match, StoringAndTheWaitForTheWinEndWithTheLevel) {
  using State = ZuruvizMainController::GameStateType;
  for (const State leftIn : {State::Animating, State::Finishing}) {
    Launch();
    GetIntoPlay();
    const auto game = FindInScenes<ZuruvizMainController>();
    for (; game->GetCurrentState() != leftIn; Someone->Frame())
      if (game->GetCurrentState() == State::ColorSelection) game->FinishResizing();
    GameplayManager::Instance->GoToMenu();
    GetIntoPlay();
    // Nobody plays here, so an ending or a further part could only come from a step begun before
    // the menu.
    EXPECT_TRUE(PlayLevel(nullptr, 3) == Ending::None);
    EXPECT_EQ(game->GetCurrentPartIndex(), 0);
  }
}
