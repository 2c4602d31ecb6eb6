#include "Tests/Games/Player.h"

#include "Games/RozizeVivuvedez/RozizeVivuvedez_Steps.h"

using namespace engine;

namespace {

// Gives each animal what it likes, or what it doesn't.
struct Therapist : Player {
  Therapist() { PortraitShare = 0.35f; }
  void Win() override { Treat(true); }
  void Lose() override { Treat(false); }

  static Vector2 At(const char* name) { return OnScreen(FindObject(name)->GetTransform().GetPosition()); }

  void Treat(bool isKind) {
    const auto flow = FindInScenes<RozizeVivuvedez_GameplayController>();
    Wait(2);
    for (const char* electrode : {"Electrode1", "Electrode2"}) Drag(At(electrode), {0.5f, 0.42f}, 0.5f);
    const bool isCat = flow->CurrentAnimalType == AnimalType::Cat;
    for (int step = 1; step <= 3; ++step) {
      WaitUntil([&] { return flow->InteractionStep == step; });
      Wait(1);
      const HealingSteps kind = flow->CurrentHealingStep;
      if (kind == HealingSteps::Food) Tap(At(isCat == isKind ? "Fish" : "Bone"));
      if (kind == HealingSteps::Petting) Tap(At(isKind ? "Brush" : "Prickles"));
      for (int i = 0; flow->InteractionStep == step; ++i, Wait(0.4f)) {
        if (kind == HealingSteps::ChewToy || kind == HealingSteps::Play)
          Tap(At(isCat == isKind ? "Mouse" : "Tennis Ball"));
        if (kind == HealingSteps::Petting) Drag({0.4f, 0.5f}, {0.6f, 0.4f}, 0.4f);
        if (kind == HealingSteps::Hypnose && i % 6 == 0) Drag({0.3f, 0.5f}, {0.7f, 0.5f});
        if (kind == HealingSteps::Listen) TapAwayAWorry();
      }
    }
    Wait(0.5f);
    for (const char* result : {"First Result", "Second Result", "Third Result"}) TapButton(result);
    Drag(At("Plane") - Vector2(0.2f, 0.02f), At("Plane") + Vector2(0.2f, 0.02f), 0.8f);
    for (;;) Frame();
  }
  void TapAwayAWorry() {
    for (const auto& icon : FindAllInScenes<RozizeVivuvedez_IconEmotion>())
      if (const Vector2 at = OnScreen(icon->GetObject()); icon->IsBadEmotion && at.x > 0.2f && at.x < 0.7f)
        return Tap(at - Vector2(0.03f, 0));
  }
};

}  // namespace

PLAYER(RozizeVivuvedez, Therapist)
