/*
 * Plays the scenes of the effects pack as a player would meet them. The fixture opens the pack for
 * each test; one test runs through its scenes looking for logged errors, the other checks what a
 * few of them have come to after some seconds.
 */
#include "Engine/Content/Pack.h"
#include "Engine/Interface/Label.h"
#include "Engine/Interface/Rectangle.h"
#include "Engine/Physics/Rigidbody.h"
#include "Engine/Platform/Input.h"
#include "Tests/Effects/Diary.h"

namespace {

struct EffectsPack : EffectPlay {
  EffectsPack() { engine::Pack::Get().Open("Tests/Packs/Effects"); }
  ~EffectsPack() override {
    // The world goes first, while the pack its scenes were loaded from is still open.
    engine::World::Get().Reset();
    engine::Pack::Get().Close();
  }
  void PlayScene(const char* name, float seconds) {
    engine::LoadScene(name);
    Seconds(seconds);
  }
};

TEST_F(EffectsPack, EverySceneWorksByItself) {
  EXPECT_GE(engine::CountScenes(), 4);
  for (int scene = 0; scene < engine::CountScenes(); ++scene) {
    engine::LoadScene(scene);
    Seconds(4);
    for (const engine::LogRecord::Line& line : Logged.Lines)
      if (line.level == engine::LogLevel::Error) ADD_FAILURE() << engine::GetActiveScene()->Name << ": " << line.text;
    // Cleared so that an error is blamed on the scene it came from, not again on the next.
    Logged.Lines.clear();
  }
}

TEST_F(EffectsPack, WhatAPlayerSeesInTheEnd) {
  PlayScene("Sequence", 4);
  EXPECT_EQ(Get<engine::Label>("Title").Text, "PERFECT!");
  EXPECT_EQ(At("Star3").GetLocalScale(), engine::Vector3::One);
  EXPECT_LT(Distance(At("Camera").GetPosition(), At("Near").GetPosition()), 0.01f);

  PlayScene("Breaking", 4);
  EXPECT_FALSE(engine::FindObject("Lid"));
  EXPECT_GT(At("Stone5").GetPosition().x, At("Wall").GetPosition().x + 2);
  EXPECT_EQ(At("Crate").GetParent(), &At("Raft"));

  PlayScene("Players", 0.5f);
  engine::Input::Down(0, 360, 108);
  // The press has opened the drawer by now; waiting longer would find it closing again.
  Seconds(0.6);
  EXPECT_NEAR(Get<engine::Rectangle>("Drawer").GetPosition().y, 220, 0.1f);
  Seconds(2);  // the open door closes it
  EXPECT_NEAR(Get<engine::Rectangle>("Drawer").GetPosition().y, -460, 0.1f);
}

}  // namespace
