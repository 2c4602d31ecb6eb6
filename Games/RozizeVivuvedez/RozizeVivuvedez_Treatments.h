#pragma once

#include "Engine/Physics/Rigidbody.h"
#include "Games/RozizeVivuvedez/RozizeVivuvedez_Core.h"
#include "Games/RozizeVivuvedez/RozizeVivuvedez_Gestures.h"
#include "ZidFramework/Core/SceneEvents.h"

// A treatment that begins with the choice of an item, tagged Player.
class RozizeVivuvedez_PickingStep : public RozizeVivuvedez_HealingBase {
 public:
  engine::Vector3 PlayPosition;  // where it flies
  engine::SceneEvent OnItemPicked;

 protected:
  bool TryPick(const std::vector<engine::Ref<engine::SceneObject>>& items);  // true in the frame of the choice
  std::optional<std::size_t> _picked;
  COMPONENT(RozizeVivuvedez_PickingStep, RozizeVivuvedez_HealingBase)
};

// Is done with the choice of a food.
class RozizeVivuvedez_FeedAnimal : public RozizeVivuvedez_PickingStep {
 public:
  std::vector<engine::Ref<engine::SceneObject>> Foods;
  void OnFrame() override;
  COMPONENT(RozizeVivuvedez_FeedAnimal, RozizeVivuvedez_PickingStep)
};

// The chosen toy is squeezed until its own script, a tap counter, ends the step.
class RozizeVivuvedez_SquezeToy : public RozizeVivuvedez_PickingStep {
 public:
  std::vector<engine::Ref<engine::SceneObject>> Toys;
  std::vector<engine::Ref<engine::Component>> ToysScript;
  void ToySquezeOnce();
  void OnFirstFrame() override;
  void OnFrame() override;
  COMPONENT(RozizeVivuvedez_SquezeToy, RozizeVivuvedez_PickingStep)
};

// The chosen tool follows the finger until the swipe counter ends the step.
class RozizeVivuvedez_PetingAnimal : public RozizeVivuvedez_PickingStep {
 public:
  engine::Ref<engine::Transform> AnimalToPet;
  engine::Ref<RozizeVivuvedez_Swipe> SwipeMechanic;
  std::vector<engine::Ref<engine::SceneObject>> Tools;
  engine::Vector3 StartRotation;  // degrees, for the tool's first child
  float DragReduction = 6;        // metres to a screen's width
  void OnEnabled() override;
  void OnDisabled() override;
  void OnFrame() override;

 private:
  engine::Routine PetCRT(engine::Ref<engine::Transform> tool);
  COMPONENT(RozizeVivuvedez_PetingAnimal, RozizeVivuvedez_PickingStep)
};

// Emotions drift by; only the bad ones are to be tapped away.
class RozizeVivuvedez_ListenAnimal : public RozizeVivuvedez_HealingBase {
 public:
  float DistanceBetweenIcons = 200, IconsSpeed = 300;
  engine::Ref<engine::Transform> IconHolder;
  engine::Ref<engine::SceneObject> IconTemplate;
  std::vector<engine::Ref<engine::Sprite>> GoodEmotions, BadEmotions;
  engine::Vector2 StartSpawnPosition;
  int NumberOfEmotions = 8, NumberOfBadEmotions = 3, NumberOfErrorsTolerance = 1;
  SceneEventBool OnEmotionTapped;  // true: a bad one
  float XpositonToDestroy = 0;
  int NumberOfErrors = 0, NumberOfDestroyed = 0;

  void OnSlideshowEnd();
  void OnFirstFrame() override;
  COMPONENT(RozizeVivuvedez_ListenAnimal, RozizeVivuvedez_HealingBase)
};

// One of the emotions that drift by.
class RozizeVivuvedez_IconEmotion : public engine::Component {
 public:
  bool IsBadEmotion = false;
  engine::Ref<RozizeVivuvedez_ListenAnimal> Interaction;
  void OnInteractionClicked();
  void OnFrame() override;

 private:
  void Leave();
  COMPONENT(RozizeVivuvedez_IconEmotion, engine::Component)
};

// Swipes swing a watch; each wide swing to the right counts.
class RozizeVivuvedez_Hypnosis : public RozizeVivuvedez_HealingBase {
 public:
  engine::Ref<engine::Transform> ClockTrans;
  engine::Ref<engine::Rigidbody> ClockRigidbody;
  engine::Ref<RozizeVivuvedez_Swipe> SwipeMechanic;
  engine::Ref<engine::Label> Timer;
  float ForceAmount = 3;   // metres a second
  float TargetAngle = 20;  // degrees
  int NumberOfSwings = 3, NumberOfSwingPassed = 0;

  void PushClock();
  void OnEnabled() override;
  void OnFrame() override;

 private:
  bool _doOnce = false;
  COMPONENT(RozizeVivuvedez_Hypnosis, RozizeVivuvedez_HealingBase)
};
