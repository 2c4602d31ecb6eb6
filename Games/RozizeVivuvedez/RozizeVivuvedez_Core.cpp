/*
 * Setup picks the level's data, hands it to the gameplay controller and then activates that
 * object, whose OnEnabled builds the steps, icons and end form. From there events carry control:
 * each step's procedure raises start, complete and post-complete, which lead to CalculateStep,
 * ProcedureOver and NextStep in turn. InteractionStep is the shared index into the steps, their
 * results and their icons, with the diagnosis at 0 and the treatments at 1 to 3. Moving past 3
 * shows the end form, and OnDisabled takes down what was spawned.
 */
#include "Games/RozizeVivuvedez/RozizeVivuvedez_Core.h"

#include "Engine/Platform/Input.h"
#include "Games/RozizeVivuvedez/RozizeVivuvedez_Diagnosis.h"
#include "Games/RozizeVivuvedez/RozizeVivuvedez_Report.h"
#include "ZidFramework/Core/ThisLevel.h"
#include "ZidFramework/Core/Utilities.h"
#include "ZidFramework/Meta/Translated.h"
#include "ZidFramework/Play/ByLevel.h"

using namespace engine;

DESCRIBE(RozizeVivuvedez_Core,
         FIELDS(InstructionsTxt, GameplayController, LvlData, GoodSmileys, BadSmileys, Electrode1, Electrode2))

void RozizeVivuvedez_Core::Setup() {
  if (LvlData.empty()) return LogError("There are no patients in LvlData");
  const RozizeVivuvedez_LvlData& level = LvlData[IndexForThisLevel(LvlData.size())];
  // Three treatments plus the diagnosis make the four steps that NextStep, the icon strip and the
  // end form count on.
  if (!level.AnimalType || level.Interactions.size() != 3)
    return LogError("A level needs an animal and three treatments");
  GameplayController->AnimalTemplates = {level.AnimalType};
  // The assignment yields the controller's own list, so adding the diagnosis leaves LvlData as it
  // was: {Food, Play, Listen} becomes {Diagnosis, Food, Play, Listen}.
  auto& steps = GameplayController->ChosenInteractions = level.Interactions;
  steps.insert(steps.begin(), HealingSteps::Diagnosis);
  // Activation comes last because OnEnabled reads the lists filled above.
  GameplayController->GetObject().SetActive(true);
}

DESCRIBE(RozizeVivuvedez_GameplayController,
         FIELDS(DiagnosisArrow, AnimalPositionHolder, ElectrodePositionHolder, ArrowMinMaxAngle, MonitorController,
                Confetti, StartPoof, EndFormTemplate, InteractionTemplates, AnimalTemplates, ChosenInteractions,
                ChosenInteractionIcons, IconsPass, IconsFail, IconsNormal))

void RozizeVivuvedez_GameplayController::OnEnabled() {
  // The routine waits before it touches HealingMechanic, which SpawnInteractions fills further
  // down in this same call.
  StartRoutine(SpawnAnimal());
  CurrentHealingStep = HealingSteps::Diagnosis;
  InteractionStep = 0;
  LastIconSet = 1;
  // A step counts as failed until CalculateStep finds a successful entry for the animal.
  AnimalHealingStepSucess.assign(ChosenInteractions.size(), false);
  SetArrowAngle(0, true);
  // This also creates EndGameController, so it has to come before the end icons are set.
  SpawnInteractions();
  EndGameController->SetEndgameIcons();
  ShowIcon(4, IconsNormal, HealingSteps::End);
}

void RozizeVivuvedez_GameplayController::OnDisabled() {
  // Emptying the member matters for the next activation, as SpawnInteractions takes its size as
  // the next slot number.
  for (const auto& step : std::exchange(HealingMechanic, {})) {
    if (!step) continue;
    step->GetObject().SetActive(false);  // now, or the old diagnosis would park the electrodes of the next
    Destroy(&step->GetObject());
  }
  if (CurrentAnimalController) Destroy(&CurrentAnimalController->GetObject());
  if (EndForm) Destroy(EndForm);
  if (MonitorController) MonitorController->SetDefaultScreen();
}

// Icon lists are indexed by the value of the kind: Petting reads entry 4, and End needs an eighth
// entry. A list that is too short makes at() throw.
void RozizeVivuvedez_GameplayController::ShowIcon(int slot, const std::vector<Ref<Sprite>>& icons, HealingSteps kind) {
  ChosenInteractionIcons.at(slot)->Sprite = icons.at(static_cast<std::size_t>(kind));
}

Routine RozizeVivuvedez_GameplayController::SpawnAnimal() {
  StartPoof->Play();
  co_await Seconds(0.2f);
  const auto animal = Copy(AnimalTemplates.at(0), AnimalPositionHolder->GetPosition(),
                           AnimalPositionHolder->GetRotation(), AnimalPositionHolder)
                          ->Find<RozizeVivuvedez_AnimalController>();
  RozizeVivuvedez_Core::Init->AnimalController = CurrentAnimalController = animal;
  // The diagnosis was spawned as a child of this holder, so moving the holder to the head brings
  // the step along.
  ElectrodePositionHolder->SetPosition(animal->HeadTransform->GetPosition());
  // Replaces the diagnosis itself, which its OnEnabled sets as the target, with the points on this
  // animal.
  RozizeVivuvedez_Core::Init->Electrode1->Target = animal->ElectrodePos1;
  RozizeVivuvedez_Core::Init->Electrode2->Target = animal->ElectrodePos2;
  CurrentAnimalType = animal->AnimalType;
  // Only the diagnosis drives the monitor's animation, so the listener goes on step 0 alone.
  HealingMechanic.at(0)->OnProcedureStart.AddListener(
      {MonitorController, &RozizeVivuvedez_MonitorController::PlayAnimation});
}

void RozizeVivuvedez_GameplayController::SpawnInteractions() {
  const Ref<Transform> own = &GetTransform(), head = ElectrodePositionHolder;
  for (const HealingSteps kind : ChosenInteractions) {
    const int slot = static_cast<int>(HealingMechanic.size());
    // The diagnosis sits at the electrode holder; the treatments go under this object. NextStep
    // activates the treatments in their turn, but nothing here activates step 0, so its template
    // has to be active already.
    const auto step = Copy(InteractionTemplates.at(static_cast<std::size_t>(kind)),
                           slot == 0 ? head->GetPosition() : Vector3(), head->GetRotation(), slot == 0 ? head : own)
                          ->Find<RozizeVivuvedez_HealingBase>();
    step->OnProcedureStart.AddListener({this, &Self::CalculateStep});
    step->OnProcedureComplete.AddListener({this, &Self::ProcedureOver});
    step->OnPostProcedureComplete.AddListener({this, &Self::NextStep});
    HealingMechanic.push_back(step);
    ShowIcon(slot, IconsNormal, kind);
  }
  EndForm = Copy(EndFormTemplate, EndFormTemplate->GetTransform().GetPosition(), Quaternion::Identity, own);
  EndGameController = EndForm->Find<RozizeVivuvedez_EndGame>();
}

// Maps health to an angle: with limits 80 and -80, 0.5 gives 0 degrees. An animated turn stops at
// health 1, but there is no lower cap, so -0.25 swings to 120.
void RozizeVivuvedez_GameplayController::SetArrowAngle(float percent, bool isInstant) {
  Vector3 angles = DiagnosisArrow->GetEuler();
  angles.z = LerpUnclamped(ArrowMinMaxAngle.x, ArrowMinMaxAngle.y, isInstant ? percent : std::min(percent, 1.f));
  // A turn still under way would otherwise overwrite the new angle.
  KillTweensOf(DiagnosisArrow);
  if (isInstant) return DiagnosisArrow->SetEuler(angles);
  RotateTo(DiagnosisArrow, angles, 0.5f);
}

// Runs as a procedure starts, so the result is stored before ProcedureOver reads it. Without an
// entry for this animal, health stays the same and the step remains failed.
void RozizeVivuvedez_GameplayController::CalculateStep() {
  const auto& entries = HealingMechanic.at(InteractionStep)->InteractionStats;
  const auto entry = std::ranges::find(entries, CurrentAnimalType, &HealingInteractionStats::ForAnimal);
  if (entry != entries.end()) {
    CurrentAnimalController->AnimalStateChange(entry->Comfort, entry->Energy, entry->Optimism, entry->Responsiveness);
    AnimalHealingStepSucess.at(InteractionStep) = entry->IsSuccesHealing;
  }
  SetArrowAngle(CurrentAnimalController->AnimalHealth, false);
  MonitorController->SetSmileyState(CurrentAnimalController->AnimalHealth);
}

void RozizeVivuvedez_GameplayController::ProcedureOver() {
  const bool isSuccess = AnimalHealingStepSucess.at(InteractionStep);
  if (isSuccess) Confetti->Play();
  if (isSuccess) {
    CurrentAnimalController->AnimalPositiveReaction();
  } else {
    CurrentAnimalController->AnimalNegativeReaction();
  }
  ShowIcon(InteractionStep, isSuccess ? IconsPass : IconsFail, CurrentHealingStep);
}

void RozizeVivuvedez_GameplayController::NextStep() {
  // After the last step the index equals the number of steps, and further calls do nothing.
  if (InteractionStep >= std::ssize(HealingMechanic)) return;
  if (InteractionStep == 0) {
    // The diagnosis gets the pass icon whatever ProcedureOver showed. It is not deactivated here,
    // as it does that itself after this event.
    ShowIcon(0, IconsPass, HealingSteps::Diagnosis);
  } else {
    SceneObject& done = HealingMechanic.at(InteractionStep)->GetObject();
    done.SetActive(false);
    LogInfo(done.Name, " Done!");
  }
  // Index and kind move on before the next object is activated. After the last treatment next is
  // 4, beyond both lists, and the end form opens.
  const std::size_t next = ++InteractionStep;
  if (next < ChosenInteractions.size()) CurrentHealingStep = ChosenInteractions[next];
  if (next < HealingMechanic.size()) HealingMechanic[next]->GetObject().SetActive(true);
  if (next > 3) EndResult();
}

DESCRIBE(RozizeVivuvedez_SelectInteractionsButton, FIELDS(Interaction, GameplayController, Button, Icon),
         OPERATIONS(OnInteractionClicked))

void RozizeVivuvedez_SelectInteractionsButton::OnInteractionClicked() {
  RozizeVivuvedez_GameplayController& flow = *GameplayController;
  // With every icon slot taken, clicks are ignored, which keeps the index below in range.
  if (flow.LastIconSet >= std::ssize(flow.ChosenInteractionIcons)) return;
  flow.ChosenInteractions.push_back(Interaction);
  flow.ChosenInteractionIcons.at(flow.LastIconSet++)->Sprite = Icon;
  Button->Interactable = false;
  if (flow.LastIconSet == std::ssize(flow.ChosenInteractionIcons)) flow.NextStep();
}

DESCRIBE(RozizeVivuvedez_HealingBase,
         FIELDS(ThisHealingStep, ProcedureTime, PostProcedureTime, InteractionStats, ItemsStats, OnProcedureStart,
                OnProcedureComplete, OnPostProcedureComplete, Instruction),
         OPERATIONS(TerapyEndProcedure))

void RozizeVivuvedez_HealingBase::OnEnabled() {
  RozizeVivuvedez_Core::Init->InstructionsTxt->Text = Translated(Instruction);
}

void RozizeVivuvedez_HealingBase::TerapyEndProcedure() {
  // The exchange returns the old flag, so the first call starts the procedure and later ones, such
  // as repeated triggers, have no effect.
  if (!std::exchange(_hasBegun, true)) StartRoutine(Procedure());
}

void RozizeVivuvedez_HealingBase::Raise(SceneEvent& moment) {
  moment.Invoke();
  // Listeners are dropped once called, so each serves a single procedure.
  moment.RemoveAllListeners();
}

// Call this before the procedure starts, because CalculateStep reads InteractionStats at that
// moment. An index out of range keeps the current stats.
void RozizeVivuvedez_HealingBase::ChooseStats(std::size_t item) {
  if (item >= ItemsStats.size()) return LogError(GetObject().Name, " has too few ItemsStats");
  InteractionStats = ItemsStats[item].ItemStats;
}

Routine RozizeVivuvedez_HealingBase::Procedure() {
  Raise(OnProcedureStart);
  co_await Seconds(ProcedureTime);
  Raise(OnProcedureComplete);
  co_await Seconds(PostProcedureTime);
  Raise(OnPostProcedureComplete);
}

DESCRIBE(RozizeVivuvedez_AnimalController,
         FIELDS(HeadTransform, ElectrodePos1, ElectrodePos2, AnimalAnimator, AnimalType, ReactionSmiley,
                CapsuleCollider, ReactionImage, IsIdllingActive, TargetComfort, TargetEnergy, TargetOptimism,
                TargetResponsiveness, PositiveReactionFX, NegativeReactionFX, PositiveSounds, NegativeSounds))

void RozizeVivuvedez_AnimalController::AnimalStateChange(int comfort, int energy, int optimism, int responsiveness) {
  // The changes add up over the steps, and a surplus in one stat makes up for a lack in another.
  // From zero, changes of 2, 1, 1 and 1 against four targets of 5 give 5 / 20 = 0.25.
  const int sum = (CurrentComfort += comfort) + (CurrentEnergy += energy) + (CurrentOptimism += optimism) +
                  (CurrentResponsiveness += responsiveness);
  // The cast avoids integer division, and the test avoids dividing by zero. The result can be
  // negative or above 1.
  AnimalHealth = GetTargetStats() == 0 ? 0 : static_cast<float>(sum) / GetTargetStats();
}

Routine RozizeVivuvedez_AnimalController::ReactCRT(bool isGlad) {
  (isGlad ? PositiveReactionFX : NegativeReactionFX)->Play();
  const auto& sounds = isGlad ? PositiveSounds : NegativeSounds;
  if (!sounds.empty()) ListUtilityZid::GetAtRandomIndex(sounds)->Play();
  const auto& smileys = isGlad ? RozizeVivuvedez_Core::Init->GoodSmileys : RozizeVivuvedez_Core::Init->BadSmileys;
  // Without smileys to choose from, the image keeps its last sprite.
  if (!smileys.empty()) ReactionImage->Sprite = ListUtilityZid::GetAtRandomIndex(smileys);
  ReactionSmiley->SetActive(true);
  co_await Seconds(2);
  ReactionSmiley->SetActive(false);
}

Routine RozizeVivuvedez_AnimalController::IdleCRT() {
  for (;;) {
    co_await Seconds(10);
    // The flag is read after each ten-second wait, so clearing it silences the idle animation
    // without ending the routine.
    if (IsIdllingActive) AnimalAnimator->SetTrigger("Idle2");
  }
}

void RozizeVivuvedez_AnimalController::OnFrame() {
  if (Input::IsKeyPressed(KeyCode::Space)) AnimalAnimator->SetTrigger("Eat");
}

DESCRIBE(HealingInteractionStats, FIELDS(ForAnimal, Comfort, Energy, Optimism, Responsiveness, IsSuccesHealing))
DESCRIBE(ListOfHealingInteractionStats, FIELDS(ItemStats))
DESCRIBE(RozizeVivuvedez_LvlData, FIELDS(AnimalType, Interactions))
