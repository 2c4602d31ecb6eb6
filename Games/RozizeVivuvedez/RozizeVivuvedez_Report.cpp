/*
 * Runs the end form, where the player uncovers the three treatment results and signs. Reveal and
 * the signature each tick off a step, and the fourth tick decides the level, stamps the form and
 * reports the outcome to the gameplay manager. The results come from the gameplay controller,
 * whose lists begin with the diagnosis, so treatment i is found at i + 1. The drawing controller
 * paints the signature and raises OnDrawingDone when the player pauses.
 */
#include "Games/RozizeVivuvedez/RozizeVivuvedez_Report.h"

#include "Games/RozizeVivuvedez/RozizeVivuvedez_Core.h"
#include "Games/RozizeVivuvedez/RozizeVivuvedez_Gestures.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/PrimaryPointer.h"
#include "ZidFramework/Meta/Translated.h"

using namespace engine;

// --------------------------------------------------------------------------------------------------------- the results

DESCRIBE(RozizeVivuvedez_EndGame,
         FIELDS(AnimalTypeTxt, Instruction, InteractionIcons, InteractionPass, InteractionFail, ChecklistIcon,
                Signature, Stamp),
         OPERATIONS(OnFirstButtonPress, OnSecondButtonPress, OnThirdButtonPress, OnFourthButtonPress,
                    SetFourthStepComplette))

void RozizeVivuvedez_EndGame::SetEndgameIcons() {
  const RozizeVivuvedez_GameplayController& flow = *RozizeVivuvedez_Core::Init->GameplayController;
  // Entry 0 is the diagnosis, which has no place on the form.
  for (int i = 0; i < 3; ++i)
    InteractionIcons.at(i)->Sprite = flow.IconsNormal.at(static_cast<std::size_t>(flow.ChosenInteractions.at(i + 1)));
}

void RozizeVivuvedez_EndGame::OnFourthButtonPress() {
  Signature->GetObject().SetActive(true);
  SetFourthStepComplette();
}

void RozizeVivuvedez_EndGame::SetFourthStepComplette() {
  StepsCompleted[3] = true;
  CheckIfAllStepsAreDone();
}

void RozizeVivuvedez_EndGame::CheckIfAllStepsAreDone() {
  if (std::ranges::count(StepsCompleted, true) < 4) return;
  LogInfo("All steps complete");
  const auto& results = RozizeVivuvedez_Core::Init->GameplayController->AnimalHealingStepSucess;
  // Skips the diagnosis. Results of {false, true, false, true} hold one failed treatment and win;
  // a second failure loses.
  const bool isWin = std::count(results.begin() + 1, results.end(), false) < 2;
  // After a loss the slot keeps its End icon.
  if (isWin) CheckListImage->Sprite = ChecklistIcon;
  StartRoutine(StampAndEnd(isWin));
}

Routine RozizeVivuvedez_EndGame::StampAndEnd(bool isWin) {
  co_await Seconds(1);
  Stamp->SetActive(true);
  co_await Seconds(1);
  if (isWin) {
    GameplayManager::Instance->GameWon();
  } else {
    GameplayManager::Instance->GameOver();
  }
}

void RozizeVivuvedez_EndGame::OnEnabled() {
  const RozizeVivuvedez_GameplayController& flow = *RozizeVivuvedez_Core::Init->GameplayController;
  // Marks start hidden, so that Reveal can show either the pass or the fail one.
  for (const auto* marks : {&InteractionPass, &InteractionFail})
    for (const auto& mark : *marks) mark->GetObject().SetActive(false);
  AnimalTypeTxt->Text = Translated(ToText(flow.CurrentAnimalType));
  // The fifth slot of the strip, needed by the time all steps are done.
  CheckListImage = flow.ChosenInteractionIcons.at(4);
  RozizeVivuvedez_Core::Init->InstructionsTxt->Text = Translated(Instruction);
}

void RozizeVivuvedez_EndGame::Reveal(int treatment) {
  const bool isSuccess = RozizeVivuvedez_Core::Init->GameplayController->AnimalHealingStepSucess.at(treatment + 1);
  (isSuccess ? InteractionPass : InteractionFail).at(treatment)->GetObject().SetActive(true);
  // Treatments 0 to 2 use the first three flags; the fourth is the signature's.
  StepsCompleted[treatment] = true;
  CheckIfAllStepsAreDone();
}

// ------------------------------------------------------------------------------------------------------- the signature

DESCRIBE(RozizeVivuvedez_DrawingController, FIELDS(PaintingController, OnDrawingDone))

Routine RozizeVivuvedez_DrawingController::DrawingSignature() {
  while (std::exchange(_isDrawing, false)) co_await Seconds(1);
  // Reached once a whole second has gone by without paint. After a last stroke at 0.4 seconds, the
  // check at 1 finds and clears the flag, and the one at 2 ends the wait.
  OnDrawingDone.Invoke();
  // The painting loop has no end of its own.
  StopRoutine(_drawingCtr);
}

Routine RozizeVivuvedez_DrawingController::DrawingLoop() {
  for (;;) {
    // Waiting comes first so that the continue below also gives up the frame instead of spinning.
    co_await NextFrame();
    if (const auto touched = RozizeVivuvedez::GetHeldObject(); !touched || touched->Name != "Plane") continue;
    PaintingController->PaintOnUV(PrimaryPointer::GetHit().Uv);
    _isDrawing = true;
  }
}

void RozizeVivuvedez_DrawingController::OnFrame() {
  const auto touched = _isDrawingStarted ? nullptr : RozizeVivuvedez::GetHeldObject();
  if (!touched || touched->Name != "Plane") return;
  // The drawing flag has to be set before DrawingSignature starts, or its first check would finish
  // the signature at once. The started flag stays set, so this happens a single time.
  _isDrawingStarted = _isDrawing = true;
  StartRoutine(DrawingSignature());
  _drawingCtr = StartRoutine(DrawingLoop());
}
