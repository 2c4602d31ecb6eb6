/*
 * Checks single rules of the game that a plain win or loss would not show: pickup colours, stored
 * paintings, thrown brushes, the offer to go on, both finales and fingers held through a change of
 * state. Most tests enter a level first, then bring about the situation directly on the objects in
 * the scenes and let time pass through Someone. The painting progress lives in the stored settings
 * as well as in the scene, so tests of it look at both.
 */
#include "Engine/Physics/Collider.h"
#include "Engine/Platform/StoredSettings.h"
#include "Engine/Rendering/Renderer.h"
#include "Games/RarazIre/RarazIreBrushes.h"
#include "Games/RarazIre/RarazIreChannelScreens.h"
#include "Games/RarazIre/RarazIreLogicController.h"
#include "Games/RarazIre/RarazIreMPArea.h"
#include "Games/RarazIre/RarazIrePaintings.h"
#include "Games/RarazIre/RarazIrePlayer.h"
#include "Tests/Games/Match.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Effects/ColorSchemes.h"
#include "ZidFramework/Meta/LevelScreens.h"

using namespace engine;

namespace {

class RarazIreRules : public Match {
 protected:
  static constexpr const char* kPaintingKey = RarazIrePaintingController::PPKey_LastPaintingIndex;

  void Begin(int level = 1) {
    Launch(level);
    GetIntoPlay();
  }
  // The short wait lets the reset take effect before a test looks anything up again.
  void Restart() {
    GameplayManager::Instance->DoResetLevelKeepScore();
    Someone->Wait(0.1f);
  }
  static RarazIreLogicController& Game() { return *RarazIreLogicController::Instance; }
  // These helpers search anew at each call and dereference at once. They follow the object that a
  // restart has put in place, but need a level that is already open.
  static RarazIrePlayerPickupController& Row() { return *FindInScenes<RarazIrePlayerPickupController>(); }
  static RarazIrePainting& Painting() { return *FindInScenes<RarazIrePainting>(); }
  // Adds paint unit by unit until no piece is left undone, so it ends only if all pieces can be
  // filled.
  static void FinishPainting() {
    while (!Painting().FindNotDonePieces().empty()) Painting().AddToPiece(1);
  }
};

TEST_F(RarazIreRules, ColourByPositionGoesRoundThePaletteBothWays) {
  Begin(2);
  const Ref<SceneObject> pot = FindObject("RainbowPot");
  // The palette repeats every 12 metres, rounded down also below zero: 23.5 leaves 11.5 and gives
  // 11, -0.5 lies in the same colour, and -15 + 24 gives 9. Two neighbouring colours share one
  // type, so index 11 has type 5.
  for (const auto& [z, index] : {std::pair{23.5f, 11}, {-0.5f, 11}, {-15.f, 9}, {12.f, 0}}) {
    const auto pickup = Copy(pot, Vector3(50, 0, z), Quaternion::Identity)->FindInChildren<RarazIrePickup>();
    EXPECT_EQ(pickup->PickupColor, Game().ColorPalette->Colors[index]) << z;
    EXPECT_EQ(static_cast<int>(pickup->ColorType), index / 2) << z;
  }
}

TEST_F(RarazIreRules, AStoredPaintingOutsideTheListIsTheFirst) {
  Begin();
  for (const int stored : {-1, 99}) {
    const auto easel = FindInScenes<RarazIrePaintingController>();
    easel->Unsetup(false);
    // Setup is what reads the stored number, so the bad one goes in after the old painting was
    // taken down and before the new one is set up.
    StoredSettings::SetInt(kPaintingKey, stored);
    easel->Setup();
    EXPECT_EQ(Painting().PaintingIndex, 0);
  }
}

TEST_F(RarazIreRules, PaintingsAreStoredAsTheyGrowAndBeginAnewAfterTheLast) {
  Begin();
  const int count = static_cast<int>(FindInScenes<RarazIrePaintingController>()->Paintings.size());
  for (int i = 0; i < count; ++i) {
    ASSERT_EQ(Painting().PaintingIndex, i);
    EXPECT_EQ(StoredSettings::GetInt(kPaintingKey, 0), i) << "before the level has ended";
    FinishPainting();
    // The key ends in the painting's number and the piece's number, here piece 2. The amount must
    // be stored before the restart below, not by it.
    EXPECT_EQ(StoredSettings::GetInt(Join("PPKey_PaintingPieceAmount_RarazIre", i, 2), 0),
              Painting().PaintingPieces[2]->NeededAmount);
    Restart();
  }
  EXPECT_EQ(Painting().FindNotDonePieces().size(), Painting().PaintingPieces.size());
  // This is piece 2 of painting 1, which the loop had filled. Beginning anew has to delete such
  // entries, not just empty the pieces in the scene.
  EXPECT_FALSE(StoredSettings::Has("PPKey_PaintingPieceAmount_RarazIre12"));
}

TEST_F(RarazIreRules, APaintingThatWasFinishedBeforeANewStartGivesWayToTheNext) {
  Begin();
  FinishPainting();
  // The objects now look unpainted although the painting was completed. The restart must still
  // move on to painting 1 and not offer painting 0 again.
  for (const auto& piece : Painting().PaintingPieces) piece->ResetPiece();  // as a new start finds it
  Restart();
  EXPECT_EQ(Painting().PaintingIndex, 1);
  EXPECT_FALSE(Painting().FindNotDonePieces().empty());
}

TEST_F(RarazIreRules, EachThrownBrushAddsOneUnitOfPaintHoweverFastThePlayerGoesOn) {
  Begin();
  int thrown = 0;
  // The brushes are counted when the run ends, as throwing them empties the row.
  FindInScenes<RarazIrePlayerMainController>()->OnReachMultiplerEnd.AddListener(
      [&] { thrown = Row().GetSegmentAmount(); });
  // With so much paint needed, no piece fills up, and no unit can be lost to a finished painting.
  for (const auto& piece : Painting().PaintingPieces) piece->NeededAmount = 100;
  ASSERT_TRUE(PlayLevel(&Player::Win) == Ending::Won);
  // The player goes on while brushes may still be in the air; their paint has to be counted
  // nevertheless.
  Someone->TapButton("Next");
  Someone->Wait(1);
  int paint = 0;
  for (const auto& piece : Painting().PaintingPieces) paint += piece->GetCurrentAmount();
  // Without this, a run that threw nothing would pass with 0 equal to 0.
  EXPECT_GT(thrown, 5);
  EXPECT_EQ(paint, thrown);
}

TEST_F(RarazIreRules, TheLastBrushStaysAndTheOfferComesInRealTime) {
  Begin();
  const Ref<Collider> obstacle = FindInScenes<RarazIreObstacle>()->Find<Collider>();
  Row().RemoveSegment(0, obstacle);
  // The game is paused by now, and the buttons are still missing. They appear within 2.2 seconds
  // in all, so their delay must not depend on game time, which stands still.
  Someone->Wait(1.8f);
  EXPECT_TRUE(IsGamePaused());
  // The obstacle that was hit is removed, which leaves the reference empty, while the last brush
  // remains in the row.
  EXPECT_FALSE(obstacle);
  EXPECT_EQ(Row().GetSegmentAmount(), 1);
  for (const char* answer : {"Go On", "Give Up"}) EXPECT_FALSE(Player::FindTouchable(answer)) << answer;
  Someone->Wait(0.4f);
  for (const char* answer : {"Go On", "Give Up"}) EXPECT_TRUE(Player::FindTouchable(answer)) << answer;
}

TEST_F(RarazIreRules, TheOfferComesAlsoAfterResumeAndHomeAtOnce) {
  Begin();
  Someone->TapButton("Pause");
  // Play and the way to the menu follow each other without a frame between them. Nothing left over
  // from that may keep the offer from coming in the next run.
  FindInScenes<LevelScreens>()->Play();
  GameplayManager::Instance->GoToMenu();
  Someone->Wait(1);
  GetIntoPlay();
  Row().RemoveSegment(0, FindInScenes<RarazIreObstacle>()->Find<Collider>());
  Someone->Wait(2.2f);
  EXPECT_TRUE(Player::FindTouchable("Go On"));
}

TEST_F(RarazIreRules, TheFinaleFollowsFromTheLevelAlsoAfterARestart) {
  // The restart stays on the same level, so the choice has to come out the same and not move on as
  // it would for a next level.
  for (const auto& [level, isThrowing] : {std::pair{5, true}, {6, false}, {7, false}, {11, true}}) {
    Begin(level);
    EXPECT_EQ(Game().UseThrowingEnd, isThrowing) << level;
    Restart();
    EXPECT_EQ(Game().UseThrowingEnd, isThrowing) << level << " once more";
  }
}

TEST_F(RarazIreRules, TheFirstBlockThatCannotBePaidEndsTheLevel) {
  Begin(6);
  const auto area = FindInScenes<RarazIreMPAreaController>();
  // At the end of the track all brushes take the colour of the first block. They can pay for that
  // one but not for the second, so one block is passed and the row stops short of the third.
  FindInScenes<RarazIrePlayerMainController>()->OnReachTrackEnd.AddListener([&] {
    for (const auto& brush : Row().GetSegments()) brush->ColorType = area->EndAreaBlocks[0]->BlockColorType;
  });
  int passed = 0;
  area->OnMPPass.AddListener([&](int) { ++passed; });
  ASSERT_TRUE(PlayLevel(&Player::Win) == Ending::Won);
  EXPECT_EQ(passed, 1);
  EXPECT_LT(Row().GetTransform().GetPosition().z, area->EndAreaBlocks[2]->GetTransform().GetPosition().z);
}

TEST_F(RarazIreRules, AFingerLiftedInAPauseThrowsNothing) {
  Begin();
  const auto player = FindInScenes<RarazIrePlayerMainController>();
  Someone->Down({0.5f, 0.7f});
  Someone->Wait(0.1f);
  // The finger goes down in play and comes up during the pause, so the release falls into a state
  // that doesn't play. After resuming at the line, the old touch must not count as a throw.
  GameLogic::Instance->ChangeState<GameStatePaused>();
  Someone->Up();
  Someone->Wait(0.1f);
  GameLogic::Instance->ChangeState<GameStateGameplay>();
  player->Find<Rigidbody>()->SetPosition(FindObject("Line")->GetTransform().GetPosition());
  // Nobody acts in this time. The level must not end, and the brush must still be in the row.
  EXPECT_TRUE(PlayLevel(nullptr, 5) == Ending::None);
  EXPECT_EQ(player->GetCurrentGameState(), RarazIrePlayerMainController::GameStateType::ThrowEnd);
  EXPECT_EQ(Row().GetSegmentAmount(), 1);
}

TEST_F(RarazIreRules, TheFingerThatSteeredPaintsOnceItIsOnTheCanvas) {
  Begin();
  const auto player = FindInScenes<RarazIrePlayerMainController>();
  // The finger stays down from the run into the finale and is never lifted. Moving onto the canvas
  // has to be enough to throw, until the row is empty.
  const auto holdOn = [&] {
    Someone->Down();
    Someone->WaitUntil(
        [&] { return player->GetCurrentGameState() == RarazIrePlayerMainController::GameStateType::ThrowEnd; });
    Someone->Wait(2);
    Someone->MoveTo({0.5f, 0.7f}, 0.4f);
    Someone->Wait(5);
  };
  Let(holdOn, 60);
  EXPECT_EQ(Row().GetSegmentAmount(), 0);
}

TEST_F(RarazIreRules, TheOpeningComesWithTheBannerAndGivesWayToTheMenu) {
  Launch();
  EXPECT_TRUE(FindObject("ChannelBanner"));
  EXPECT_TRUE(Player::FindTouchable("Play"));
  FindObject("GS Opening")->Find<State>()->ChangeToThisState();
  Time::Scale = 1;
  FindInScenes<RarazIreGameManagerCN>()->SwitchState();
  // The opening is still there after 0.4 seconds and gone after 0.6, so the change must fall in
  // between.
  Someone->Wait(0.4f);
  EXPECT_TRUE(FindObject("Opening Screen"));
  Someone->Wait(0.2f);
  EXPECT_FALSE(FindObject("Opening Screen"));
}

TEST_F(RarazIreRules, APickupTriggerTellsOfPaintAndLeavesIt) {
  Begin();
  const auto pot = FindInScenes<RarazIrePickup>();
  const Ref<SceneObject> feeler = NewObject("Feeler");
  // A kinematic body with a trigger collider notices the touch without being pushed about.
  feeler->Add<Rigidbody>()->IsKinematic = true;
  feeler->Add<SphereCollider>()->IsTrigger = true;
  Ref<RarazIrePickup> told;
  feeler->Add<RarazIrePlayerPickupTrigger>()->OnPickup.AddListener([&](Ref<RarazIrePickup> paint) { told = paint; });
  feeler->GetTransform().SetPosition(pot->GetTransform().GetPosition());
  Someone->Wait(0.4f);
  // The listener must have been given this very pot, and the pot must still exist: the trigger
  // reports the paint but doesn't use it up.
  EXPECT_TRUE(pot && told == pot);
}

TEST_F(Play, ASkinnedBrushIsPaintedInTwoPlacesAndMayOutlastItsRemoval) {
  Open(R"(
Row: { components: { RarazIrePlayerPickupController: {} } }
Brush:
  components: { RarazIreBrushSegment: { _useSkinnedRend: true } }
  children:
    Model: { children: { Look: { components: { SkinnedMeshRenderer: { Materials: [{}, {}, {}] } } } } }
    Tip: {}
)");
  const auto row = FindInScenes<RarazIrePlayerPickupController>();
  const auto brush = FindInScenes<RarazIreBrushSegment>();
  // Of the three materials, slots 1 and 2 take the colour while slot 0 keeps its own.
  brush->SetSegment(row, Color::Red, ColorTypeEnum::Red, true, 0, true);
  for (const int slot : {0, 1, 2})
    EXPECT_EQ(FindInScenes<Renderer>()->GetMaterial(slot)->GetColor("_DiffuseColor") == Color::Red, slot > 0) << slot;
  brush->RemoveSegment();
  // No frame has run since the removal. The brush still exists and hangs on the row.
  EXPECT_TRUE(brush->GetTransform().GetParent() == &row->GetTransform());
}

}  // namespace
