/*
 * Works through days of traffic stops by asking in each frame which state the main controller is
 * in and doing what that state needs. The steps keep no plan of their own, so states may come in
 * whatever order the game chooses. The first stop of a day is handled by approaching the driver
 * and later ones by looking up the plate, whose result decides between arrest and fine.
 */
#include "Tests/Games/Player.h"

#include "Games/DiDur/DiDurChaseCars.h"
#include "Games/DiDur/DiDurStates.h"

using namespace engine;

namespace {

// Stops the first car that has been measured, uses whatever his rank allows, and chases whoever flees.
struct DiDurPlayer : Player {
  DiDurPlayer() {
    LevelToLose = 0;
    PortraitShare = 0.82f;
  }

  static DiDurMainController& Day() { return *FindInScenes<DiDurMainController>(); }
  template <class State>
  static Ref<State> In() {
    // Gives null in any other state, so callers can use the result as the condition.
    return Cast<State>(Day().GetCurrentState());
  }

  void Choose(const std::string& button) {
    Wait(0.9f);
    TapButton(button);
    Wait(0.1f);
  }

  void LookUpPlate() {
    Wait(1.2f);
    const DiDurLaptopController& laptop = *Day().GetPlayerRigController()->Laptop;
    const auto press = [&](const Ref<DiDurWorldButton>& key, float seconds) {
      Tap(OnScreen(key->GetTransform().GetPosition()));
      Wait(seconds);
    };
    // Skips the first character of the plate. The keys start at 1, so '7' presses KbButtons[6];
    // the rest of the plate must be digits from 1 to 9.
    for (const char digit : laptop.LicensePlateText->Text.substr(1)) press(laptop.KbButtons[digit - '1'], 0.2f);
    press(laptop.EnterButton, 0.8f);
    press(laptop.EnterButton, 1.2f);
  }

  void Follow() {
    const Ref<DiDurChasePlayerController> car = FindInScenes<DiDurChasePlayerController>();
    // Lifts the finger while there is no chase car or it stands still.
    if (!car || car->PlayerSpeed == 0) return Up();
    const float aside = car->EnemyCar->GetPosition().x - car->GetTransform().GetPosition().x;
    // The push follows the sideways gap, 0.2 for 4 units, and fades as the cars line up.
    Steer(aside * 0.05f, car->XDeltaPositionFactor);
  }

  void Win() override {
    for (;; Frame()) {
      const bool isFirstStop = Day().GetStoppedCarCount() == 1;
      if (const auto waiting = In<DiDurStateWaitingForStop>(); waiting && waiting->StopButton->Interactable) {
        Wait(1.2f);
        // The button may have been switched off during the wait, so it is asked again before the
        // tap.
        if (waiting->StopButton->Interactable) Tap(OnScreen(waiting->StopButton->GetObject()));
      } else if (In<DiDurStateLaptopOrApproach>()) {
        Choose(isFirstStop ? "Approach" : "Look Up");
      } else if (In<DiDurStateLookup>()) {
        LookUpPlate();
      } else if (const auto menu = In<DiDurStateInspectionMenu>(); menu && menu->Canvas->IsEnabled()) {
        // The breath test needs both the first stop and an enabled button; otherwise the licence
        // is checked.
        Choose(isFirstStop && menu->AlchoTestButton->Interactable ? "Breath Test" : "Check Licence");
      } else if (In<DiDurStateEndInspectionChoice>()) {
        // A red result on the laptop counts as wanted.
        const bool isWanted = Day().GetPlayerRigController()->Laptop->ResultStatus->Color == Color::Red;
        Wait(0.8f);
        Choose(isWanted ? "Arrest" : "Fine");
        // Waits until the state is left, or the next frame would choose a second time.
        WaitUntil([] { return !In<DiDurStateEndInspectionChoice>(); });
      } else if (In<DiDurChaseChoiceState>()) {
        Choose("Give Chase");
      } else if (In<DiDurStateChase>()) {
        Follow();
      } else if (In<DiDurStateDayEnd>()) {
        Wait(2);
        Choose("Next Day");
      }
    }
  }
};

}  // namespace

PLAYER(DiDur, DiDurPlayer)
