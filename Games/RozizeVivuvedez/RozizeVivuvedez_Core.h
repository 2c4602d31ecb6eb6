#pragma once

#include "Engine/Animation/Animator.h"
#include "Engine/Audio/AudioSource.h"
#include "Engine/Interface/Widgets.h"
#include "Engine/Particles/ParticleSystem.h"
#include "Engine/Rendering/Material.h"
#include "ZidFramework/Core/GameplayBehaviours.h"
#include "ZidFramework/Core/Singleton.h"

class RozizeVivuvedez_Electrode;
class RozizeVivuvedez_EndGame;
class RozizeVivuvedez_MonitorController;

enum class HealingSteps { Diagnosis, ChewToy, Food, Listen, Petting, Play, Hypnose, End };
enum class AnimalType { Cat, Dog };

// What a step does for one kind of animal.
struct HealingInteractionStats {
  AnimalType ForAnimal = AnimalType::Cat;
  int Comfort = 0, Energy = 0, Optimism = 0, Responsiveness = 0;
  bool IsSuccesHealing = false;
  RECORD(HealingInteractionStats)
};

struct ListOfHealingInteractionStats {
  std::vector<HealingInteractionStats> ItemStats;
  RECORD(ListOfHealingInteractionStats)
};

struct RozizeVivuvedez_LvlData {
  engine::Ref<engine::SceneObject> AnimalType;  // its template
  std::vector<HealingSteps> Interactions;       // three
  RECORD(RozizeVivuvedez_LvlData)
};

// The diagnosis or a treatment: once the player has done their part, its procedure runs.
class RozizeVivuvedez_HealingBase : public engine::Component {
 public:
  HealingSteps ThisHealingStep = HealingSteps::Diagnosis;
  float ProcedureTime = 1, PostProcedureTime = 1;  // seconds
  std::vector<HealingInteractionStats> InteractionStats;
  std::vector<ListOfHealingInteractionStats> ItemsStats;  // by item or outcome
  engine::SceneEvent OnProcedureStart, OnProcedureComplete, OnPostProcedureComplete;
  std::string Instruction;  // or a key of words

  void TerapyEndProcedure();
  virtual engine::Routine Procedure();
  void OnEnabled() override;

 protected:
  static void Raise(engine::SceneEvent& moment);
  void ChooseStats(std::size_t item);

 private:
  bool _hasBegun = false;
  COMPONENT(RozizeVivuvedez_HealingBase, engine::Component)
};

// The patient: its mood, and how it shows it.
class RozizeVivuvedez_AnimalController : public engine::Component {
 public:
  float AnimalHealth = 0;  // 1 at its targets
  engine::Ref<engine::Transform> HeadTransform, ElectrodePos1, ElectrodePos2;
  engine::Ref<engine::Animator> AnimalAnimator;
  ::AnimalType AnimalType = ::AnimalType::Cat;
  engine::Ref<engine::SceneObject> ReactionSmiley, CapsuleCollider;
  engine::Ref<engine::Image> ReactionImage;
  bool IsIdllingActive = true;
  int CurrentComfort = 0, CurrentEnergy = 0, CurrentOptimism = 0, CurrentResponsiveness = 0;
  int TargetComfort = 5, TargetEnergy = 5, TargetOptimism = 5, TargetResponsiveness = 5;
  engine::Ref<engine::ParticleSystem> PositiveReactionFX, NegativeReactionFX;
  std::vector<engine::Ref<engine::AudioSource>> PositiveSounds, NegativeSounds;

  int GetTargetStats() const { return TargetComfort + TargetEnergy + TargetOptimism + TargetResponsiveness; }
  void AnimalStateChange(int comfort, int energy, int optimism, int responsiveness);
  void AnimalPositiveReaction() { StartRoutine(ReactCRT(true)); }
  void AnimalNegativeReaction() { StartRoutine(ReactCRT(false)); }
  void PauseAnimator() { AnimalAnimator->SetTime(0); }
  void OnFirstFrame() override { StartRoutine(IdleCRT()); }
  void OnFrame() override;

 private:
  engine::Routine ReactCRT(bool isGlad);
  engine::Routine IdleCRT();
  COMPONENT(RozizeVivuvedez_AnimalController, engine::Component)
};

// Builds a level's steps when its object is activated, and runs them in order.
class RozizeVivuvedez_GameplayController : public engine::Component {
 public:
  HealingSteps CurrentHealingStep = HealingSteps::Diagnosis;
  AnimalType CurrentAnimalType = AnimalType::Cat;
  std::vector<bool> AnimalHealingStepSucess;  // the diagnosis first
  engine::Ref<engine::Transform> DiagnosisArrow, AnimalPositionHolder, ElectrodePositionHolder;
  engine::Vector2 ArrowMinMaxAngle{80, -80};  // degrees at health 0 and 1
  std::vector<engine::Ref<RozizeVivuvedez_HealingBase>> HealingMechanic;
  engine::Ref<RozizeVivuvedez_AnimalController> CurrentAnimalController;
  engine::Ref<RozizeVivuvedez_EndGame> EndGameController;
  engine::Ref<RozizeVivuvedez_MonitorController> MonitorController;
  engine::Ref<engine::ParticleSystem> Confetti, StartPoof;
  engine::Ref<engine::SceneObject> EndForm, EndFormTemplate;
  std::vector<engine::Ref<engine::SceneObject>> InteractionTemplates, AnimalTemplates;
  std::vector<HealingSteps> ChosenInteractions;
  int InteractionStep = 0, LastIconSet = 1;
  std::vector<engine::Ref<engine::Image>> ChosenInteractionIcons;              // five
  std::vector<engine::Ref<engine::Sprite>> IconsPass, IconsFail, IconsNormal;  // by kind of step

  engine::Routine SpawnAnimal();
  void SetArrowAngle(float percent, bool isInstant);
  void SpawnInteractions();
  void CalculateStep();
  void ProcedureOver();
  void NextStep();
  void EndResult() { EndForm->SetActive(true); }
  void OnEnabled() override;
  void OnDisabled() override;

 private:
  void ShowIcon(int slot, const std::vector<engine::Ref<engine::Sprite>>& icons, HealingSteps kind);
  COMPONENT(RozizeVivuvedez_GameplayController, engine::Component)
};

// The player diagnoses a cat or a dog, gives it three treatments and signs the report. The level is won unless two of
// the treatments failed.
class RozizeVivuvedez_Core : public GameplayBehaviourBase {
 public:
  inline static Singleton<RozizeVivuvedez_Core> Init;
  engine::Ref<engine::Label> InstructionsTxt;
  engine::Ref<RozizeVivuvedez_AnimalController> AnimalController;
  engine::Ref<RozizeVivuvedez_GameplayController> GameplayController;
  std::vector<RozizeVivuvedez_LvlData> LvlData;  // begins again after the last
  std::vector<engine::Ref<engine::Sprite>> GoodSmileys, BadSmileys;
  engine::Ref<RozizeVivuvedez_Electrode> Electrode1, Electrode2;

  void Setup() override;
  void Stop() override { GameplayController->GetObject().SetActive(false); }
  void Unsetup(bool isQuittingGameplay) override { Stop(); }
  COMPONENT(RozizeVivuvedez_Core, GameplayBehaviourBase)
};

// Lets the player add a treatment to the strip.
class RozizeVivuvedez_SelectInteractionsButton : public engine::Component {
 public:
  HealingSteps Interaction = HealingSteps::Food;
  engine::Ref<RozizeVivuvedez_GameplayController> GameplayController;
  engine::Ref<engine::Button> Button;
  engine::Ref<engine::Sprite> Icon;

  void OnInteractionClicked();
  COMPONENT(RozizeVivuvedez_SelectInteractionsButton, engine::Component)
};
