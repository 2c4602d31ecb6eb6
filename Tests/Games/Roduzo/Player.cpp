/*
 * Plays the four activities of a level one after another by finger. Win looks at the current
 * state, runs the method that fits it, taps Done and starts over with the state that is then
 * current. Unloading and setting up go through Carry, which drags from one place in the world to
 * another. Tuning and mixing hold the finger down and slide until the string or the musician says
 * that it is right.
 */
#include "Tests/Games/Player.h"

#include "Games/Roduzo/RoadieMixing.h"
#include "Games/Roduzo/RoadieSettingUp.h"
#include "Games/Roduzo/RoadieTuning.h"
#include "Games/Roduzo/RoadieUnloading.h"

using namespace engine;

namespace {

struct Roadie : Player {
  Roadie() {
    LevelToLose = 0;
    Patience = 90;
    PortraitLevel = 4;
    PortraitShare = 0.88f;
  }

  void Win() override {
    for (;;) {
      // Taken once for the whole round, so a state that changes during the work cannot set off a
      // second activity before Done is tapped.
      const auto activity = FindInScenes<RoadieGameplayBehaviourStateMachine>()->CurrentState;
      Wait(0.7f);
      if (activity->ID == "Unloading") Unload();
      if (activity->ID == "SettingUp") SetUp();
      if (activity->ID == "Tuning") Tune(*activity->Find<RoadieTuningLogicController>());
      if (activity->Find<RoadieVolumeMixingLogicController>()) Mix(*activity);
      Wait(1);
      TapButton("Done");
      Wait(0.1f);
    }
  }

  void Carry(const Vector3& from, const Vector3& to) {
    Down(OnScreen(from));
    Wait(0.1f);
    MoveTo(OnScreen(to), 0.6f);
    Wait(0.1f);
    Up();
    Wait(0.6f);
  }

  // Stacks them in the door as they stood in the truck, the lowest first.
  void Unload() {
    const auto placeOf = [](const char* name) { return FindObject(name)->GetTransform().GetPosition(); };
    // One offset for all boxes keeps their arrangement; only the zone they stand in changes.
    const Vector3 way = placeOf("Door Zone") - placeOf("Truck Zone") + Vector3(0, 0.1f, -0.6f);
    std::vector<std::pair<Ref<RoadieDraggableObject3DController>, Vector3>> plan;
    for (const auto& box : FindAllInScenes<RoadieDraggableObject3DController>())
      plan.emplace_back(box, box->GetPosition() + way);
    // The goals are fixed before the first box moves. Sorting them by height puts a box down
    // before those that rest on it, and equal heights stay in the order found.
    std::ranges::stable_sort(plan, {}, [](const auto& step) { return step.second.y; });
    for (const auto& [box, goal] : plan) Carry(box->GetPosition() + Vector3(0.1f, 0.25f, -0.24f), goal);
  }

  void SetUp() {
    // Pieces and slots belong together by ID; the small lifts are where the finger grips a piece
    // and where it lets go.
    for (const auto& piece : FindAllInScenes<RoadieSettingUpDraggableObjectController>())
      for (const auto& slot : FindAllInScenes<RoadieSettingUpDraggableObjectContainerController>())
        if (slot->GetID() == piece->GetID())
          Carry(piece->GetPosition() + Vector3::Up * 0.4f, slot->GetTransform().GetPosition() + Vector3::Up * 0.3f);
  }

  void Tune(const RoadieTuningLogicController& logic) {
    while (logic.GetCurrentProgress() < 1) {
      // Asked for again each time round, because another string is current once one is tuned.
      const auto string = logic.GetGuitarMainStringController()->GetCurrentString();
      const float side = Sign(string->GetGoalTuning() - string->GetCurrentTuning());
      // Starts on the side away from the goal to have room: to tune higher, it presses at 0.5 -
      // 0.35 = 0.15 and slides right.
      Down({0.5f - side * 0.35f, 0.5f});
      for (Wait(0.2f); !string->IsTunedCorrectly(); Frame()) Slide({side * 0.008f, 0});
      Wait(0.15f);
      Up();
      Wait(0.4f);
    }
  }

  // Takes each fader by its knob, and pushes it the way that its musician shows.
  void Mix(const Component& desk) {
    using State = RoadieVolumeMixingSignalController::StateType;
    for (const auto& signal : desk.FindAllInChildren<RoadieVolumeMixingSignalController>()) {
      if (!signal->IsVisible()) continue;
      for (const auto& channel : desk.FindAllInChildren<RoadieVolumeMixingSliderController>())
        if (channel->GetID() == signal->GetID()) Down(OnScreen(channel->FindInChildren<Slider>()->Handle->GetObject()));
      // Relies on the order of the enum: states up to Lower mean that the level is still wrong. A
      // new state put before Lower would keep the finger pushing, and downwards unless it is
      // Higher.
      for (Wait(0.2f); signal->GetCurrentStateType() <= State::Lower; Frame())
        Slide({0, signal->GetCurrentStateType() == State::Higher ? 0.0015f : -0.0015f});
      Up();
      Wait(0.5f);
    }
  }
};

}  // namespace

PLAYER(Roduzo, Roadie)
