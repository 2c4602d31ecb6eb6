/*
 * Checks the traps and the count of dummies left, mostly by setting up the moment directly: tests
 * move the dummy, blow him up or call a trap's own methods instead of waiting for a run.
 * `RespawnNum` is the usual evidence, as a death takes one from it. Some tests first shorten a
 * list of pieces, bodies or wires, so that code counting on a fixed length would show.
 */
#include "Engine/Physics/Collider.h"
#include "Games/RurazErevoZade/RurazErevoZade_Core.h"
#include "Tests/Games/Match.h"
#include "ZidFramework/Core/GameplayManager.h"

using namespace engine;

namespace {

class RurazErevoZade : public Match {
 protected:
  void Begin(int level) {
    Launch(level);
    GetIntoPlay();
  }
  void Restart() {
    GameplayManager::Instance->GameOver();
    GameplayManager::Instance->GoToSetup();
  }
  static RurazErevoZade_Core& Core() { return *RurazErevoZade_Core::Instance; }
  // Aims at the collider's middle, since a trap's own position need not lie where it can be
  // tapped.
  static Vector2 PlaceOf(Component& trap) { return Player::OnScreen(trap.Find<Collider>()->GetBounds().Center); }
};

// The last level has one of each. A dummy may step back at the wrong moment, so there are several tries.
TEST_F(RurazErevoZade, EachKindOfTrapGetsADummy) {
  Launch(3);
  Ending ending = Ending::None;
  for (int tries = 0; tries < 6 && ending != Ending::Won; ++tries) {
    GetIntoPlay();
    Core().RespawnNum = 6;
    ending = PlayLevel(&Player::Win);
  }
  EXPECT_TRUE(ending == Ending::Won);
  EXPECT_EQ(Core().DummyNr->Text, "Dummy: 1");
}

TEST_F(RurazErevoZade, ADummyThatWasDueDoesNotComeIntoTheNextLevel) {
  Begin(1);
  Someone->Wait(0.6f);
  Core().Player->BlowUp({}, 0);
  Restart();
  Someone->Wait(2);
  EXPECT_EQ(FindAllInScenes<RurazErevoZade_Dummy>().size(), 1u);
}

TEST_F(RurazErevoZade, ATrapThatIsTappedBetweenTwoDummiesWaitsForTheNext) {
  Begin(1);
  const auto putAt = [](float z) { Core().Player->GetTransform().SetPosition({0, 0, z}); };
  Someone->Wait(0.6f);
  putAt(5);
  Someone->Frame();
  Someone->Tap(PlaceOf(*FindInScenes<RurazErevoZade_TrapManhole>()));
  Someone->Wait(0.8f);
  ASSERT_EQ(Core().RespawnNum, 1);
  // Nobody is there to be hit now, so the trap has to keep its tap. The next dummy is still alive
  // 1.3 seconds later and dies only when put beyond the manhole, which takes the count from 1 to
  // 0.
  Someone->Tap(PlaceOf(*FindInScenes<RurazErevoZade_TrapHydrant>()));
  Someone->Wait(1.3f);
  ASSERT_EQ(Core().RespawnNum, 1);
  putAt(13);  // past the manhole
  Someone->Wait(1);
  EXPECT_EQ(Core().RespawnNum, 0);
}

TEST_F(RurazErevoZade, TapsCountOnlyHalfASecondAfterThisLevelBegan) {
  Begin(1);
  Restart();
  Someone->Wait(0.4f);
  Restart();
  // By now 0.4 + 0.25 = 0.65 seconds have gone since the first restart but only 0.25 since the
  // second, so a clock that isn't set back would let the tap through.
  Someone->Wait(0.25f);
  const auto manhole = FindInScenes<RurazErevoZade_TrapManhole>();
  Someone->Tap(PlaceOf(*manhole));
  EXPECT_FALSE(manhole->IsOpen);
  Someone->Wait(0.4f);
  Someone->Tap(PlaceOf(*manhole));
  EXPECT_TRUE(manhole->IsOpen);
}

TEST_F(RurazErevoZade, ACraneOfFewPiecesDropsOnce) {
  Begin(2);
  const auto crane = FindInScenes<RurazErevoZade_TrapCrane>();
  crane->ContainerPieces.resize(2);
  crane->Activate();
  // A second call during the drop must not add a second body. Afterwards the crane has none
  // itself, while the last piece has its own.
  crane->Activate();
  EXPECT_EQ(crane->FindAll<Rigidbody>().size(), 1u);
  Someone->Wait(2);
  crane->Activate();
  EXPECT_FALSE(crane->Find<Rigidbody>());
  EXPECT_TRUE(crane->ContainerPieces[1]->Find<Rigidbody>());
}

TEST_F(RurazErevoZade, ADeadDummyDiesNoSecondTime) {
  Begin(1);
  Someone->Wait(0.6f);
  const int before = Core().RespawnNum;
  Core().Player->BlowUp({}, 0);
  // Set by hand, so that only his being dead can keep the trigger from taking another one off the
  // count.
  Core().Player->CanDieOnEnter = true;
  Core().Player->OnTriggerEnter(*FindInScenes<RurazErevoZade_TrapManhole>()->Find<Collider>());
  EXPECT_EQ(Core().RespawnNum, before - 1);
}

TEST_F(RurazErevoZade, AHydrantThrowsADummyOfFewBodies) {
  Begin(1);
  Someone->Wait(0.6f);
  RurazErevoZade_Dummy& dummy = *Core().Player;
  dummy.Ragdoll->RagdollRigidbodies.resize(8);
  dummy.TrapType = RurazErevoZade_Dummy::IsThrown;
  dummy.CanDieOnEnter = true;
  dummy.OnTriggerEnter(*FindInScenes<RurazErevoZade_TrapHydrant>()->Find<Collider>());
  EXPECT_TRUE(dummy.Ragdoll->IsDead());
  EXPECT_EQ(Core().RespawnNum, 1);
}

TEST_F(RurazErevoZade, APoleDropsAsManyWiresAsItHas) {
  Begin(3);
  const auto pole = FindInScenes<RurazErevoZade_ElectricPole>();
  pole->WireRBs.resize(2);
  pole->Activate();
  EXPECT_FALSE(pole->WireRBs[1]->IsKinematic);
}

TEST_F(RurazErevoZade, ADummyOfFewPiecesIsBlownUpToo) {
  Begin(1);
  Someone->Wait(0.6f);
  RurazErevoZade_PiecesDoll& doll = *Core().Player->Ragdoll2;
  doll.PieceLeftArm.resize(1);
  Core().Player->BlowUp({}, 0);
  EXPECT_TRUE(doll.PieceLeftArm[0]->GetObject().IsActive());
}

}  // namespace
