/*
 * Treats the patient by taps and drags. Win and Lose share one path, Treat, which places both
 * electrodes, goes through three healing steps and ends in the report. The two differ in the item
 * that Choose picks: one whose stats promise success for this animal, or one that promises
 * failure.
 */
#include "Tests/Games/Player.h"

#include "Games/RozizeVivuvedez/RozizeVivuvedez_Diagnosis.h"
#include "Games/RozizeVivuvedez/RozizeVivuvedez_Treatments.h"

using namespace engine;

namespace {

// Gives each animal what it likes, or what it doesn't.
struct Therapist : Player {
  Therapist() { PortraitLevel = 1, PortraitShare = 0.245f; }
  void Win() override { Treat(true); }
  void Lose() override { Treat(false); }

  static Vector2 At(const char* name) { return OnScreen(FindObject(name)->GetTransform().GetPosition()); }

  void Treat(bool isKind) {
    const auto flow = RozizeVivuvedez_Core::Init->GameplayController;
    Wait(2);
    for (const char* electrode : {"Electrode1", "Electrode2"}) Drag(At(electrode), {0.5f, 0.42f}, 0.5f);
    for (int step = 1; step <= 3; ++step) {
      // The game moves InteractionStep on by itself, so the kind of step and the item are read
      // after it has arrived.
      WaitUntil([&] { return flow->InteractionStep == step; });
      Wait(1.5f);
      const HealingSteps kind = flow->CurrentHealingStep;
      const Ref<Transform> item = Choose(*flow->HealingMechanic[step], flow->CurrentAnimalType, isKind);
      if (item) Tap(OnScreen(item->GetPosition()));
      // Repeats the gesture until the game moves on; an item that is just picked needs no more
      // than the tap above.
      for (int i = 0; flow->InteractionStep == step; ++i, Wait(0.4f)) {
        if (kind == HealingSteps::ChewToy || kind == HealingSteps::Play) Tap(OnScreen(item->GetPosition()));
        if (kind == HealingSteps::Petting) Drag({0.4f, 0.5f}, {0.6f, 0.4f}, 0.4f);
        // The slow swing comes in rounds 0, 6, 12 and so on, with at least 2.4 seconds of waiting
        // between.
        if (kind == HealingSteps::Hypnose && i % 6 == 0) Drag({0.3f, 0.5f}, {0.7f, 0.5f});
        if (kind == HealingSteps::Listen) TapAwayAWorry();
      }
    }
    Report();
  }
  // The items are the step's children, in the order of their stats.
  static Ref<Transform> Choose(const RozizeVivuvedez_HealingBase& step, AnimalType animal, bool isKind) {
    // Steps without a choice of items give null, and Treat then skips the first tap.
    if (!step.Find<RozizeVivuvedez_PickingStep>()) return nullptr;
    for (int i = 0; i < std::ssize(step.ItemsStats); ++i)
      for (const HealingInteractionStats& stats : step.ItemsStats[i].ItemStats)
        if (stats.ForAnimal == animal && stats.IsSuccesHealing == isKind) return step.GetTransform().GetChild(i);
    return nullptr;
  }
  void Report() {
    Wait(0.5f);
    for (const char* result : {"First Result", "Second Result", "Third Result"}) TapButton(result);
    if (Level() % 2 == 0) {
      TapButton("Sign For Me");
    } else {
      Down(At("Plane") - Vector2(0.24f, 0));
      // Scribbles a zigzag in eight strokes, from 0.18 left of the plane's middle to 0.24 right of
      // it, switching between above and below.
      for (int i = -3; i <= 4; ++i) MoveTo(At("Plane") + Vector2(0.06f * i, i % 2 ? 0.035f : -0.035f), 0.15f);
      Up();
    }
    // Keeps the frames running, as the report is the last thing to do.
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
