#pragma once

#include "Games/RozizeVivuvedez/RozizeVivuvedez_Core.h"
#include "ZidFramework/Components/UVPainting.h"
#include "ZidFramework/Core/SceneEvents.h"
#include "ZidFramework/Play/PrimaryPointer.h"

// Moves whatever has the tag Waypoint with the finger.
class RozizeVivuvedez_DragAndDrop : public engine::Component {
 public:
  float DragReduction = 6;  // metres to a screen's width
  engine::Ref<engine::Transform> DraggableObject;
  engine::SceneEvent OnDraggStart, OnDraggEnd;
  void OnFrame() override;

 private:
  engine::Vector2 _lastDraggPosition;
  COMPONENT(RozizeVivuvedez_DragAndDrop, engine::Component)
};

// Once let go, it is pulled to the animal's head.
class RozizeVivuvedez_Electrode : public engine::Component {
 public:
  engine::Ref<engine::Transform> Target;
  engine::Ref<RozizeVivuvedez_DragAndDrop> DragNdropController;
  engine::Ref<engine::Rigidbody> MyRigidbody;
  bool IsInSnap = false;
  int SnapForce = 50;  // metres per second squared
  engine::Vector3 StartPos, HiddenPos;

  void PrepareElectrode() { Park(StartPos, 2); }
  void HideElectrode() { Park(HiddenPos, 1); }
  void TrySnap();
  void UnSnap();
  void LockElectrode();
  void OnPhysicsStep() override;

 private:
  void Park(const engine::Vector3& place, float seconds);
  bool IsDragged() const { return DragNdropController->DraggableObject.Get() == &GetTransform(); }

  std::optional<engine::Ref<engine::Transform>> _desk;  // its parent, while it is locked to an animal
  COMPONENT(RozizeVivuvedez_Electrode, engine::Component)
};

// Keeps to another object, as a cable's end does.
class RozizeVivuvedez_FollowObject : public engine::Component {
 public:
  engine::Ref<engine::Transform> ObjectToFollow;
  void OnPhysicsStep() override;
  COMPONENT(RozizeVivuvedez_FollowObject, engine::Component)
};

// Measures, then shows the health as a face.
class RozizeVivuvedez_MonitorController : public engine::Component {
 public:
  engine::Ref<engine::Animator> Animator;
  engine::Ref<engine::SceneObject> Smiley;
  engine::Ref<engine::Transform> SmileyMouth;
  float AngleSpan = 50;          // degrees
  float TimeToTurnOnSmiley = 1;  // seconds
  engine::Ref<engine::Material> SmileyMaterial;

  void PlayAnimation() { StartRoutine(MeasureCRT()); }
  void SetSmileyState(float amount);
  void SetDefaultScreen();

 private:
  engine::Routine MeasureCRT();
  COMPONENT(RozizeVivuvedez_MonitorController, engine::Component)
};

// Runs when both electrodes have reached its trigger.
class RozizeVivuvedez_Diagnosis : public RozizeVivuvedez_HealingBase {
 public:
  engine::Ref<RozizeVivuvedez_Electrode> Electrode1, Electrode2;
  engine::Ref<RozizeVivuvedez_DragAndDrop> DragAndDrop;

  engine::Routine Procedure() override;
  void TurnOffDragAndDropElectrodes() { DragAndDrop->SetEnabled(false); }
  void OnEnabled() override;
  void OnDisabled() override;
  void OnTriggerEnter(engine::Collider& other) override;

 private:
  bool _electrode1set = false, _electrode2set = false;
  COMPONENT(RozizeVivuvedez_Diagnosis, RozizeVivuvedez_HealingBase)
};

// Counts taps on an object.
class RozizeVivuvedez_Taping : public engine::Component {
 public:
  int NumberOfTaps = 3;
  engine::Ref<engine::Transform> TapableObject;
  engine::SceneEvent OnTapingStart, OnTap, OnXtapEndEnd;
  void OnFrame() override;

 private:
  int _currentTaps = 0;
  COMPONENT(RozizeVivuvedez_Taping, engine::Component)
};

// Counts swipes that touch something with a tag.
class RozizeVivuvedez_Swipe : public engine::Component {
 public:
  int NumberOfSwipes = 0;       // 0 never ends
  float MinSwipeDistance = 60;  // pixels
  engine::Ref<engine::Transform> ObjectToSwipe;
  std::string ObjectTag;
  bool SwipeDirectionIsLeft = false;  // it came from the left
  engine::SceneEvent OnSwipingStart, OnSwipe, OnXswipeEnd;
  void OnFrame() override;

 private:
  void Track(const engine::SceneObject& touched);
  void Count();

  int _currentSwipes = 0;
  bool _isFirstSwipe = true, _isNewSwipe = true, _hasSwipeTouchedObject = true;
  engine::Vector2 _lastMousePos;
  float _swipeDistance = 0, _startPosX = 0;
  COMPONENT(RozizeVivuvedez_Swipe, engine::Component)
};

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

// The report: three results to reveal and a signature, then the stamp.
class RozizeVivuvedez_EndGame : public engine::Component {
 public:
  engine::Ref<engine::Label> AnimalTypeTxt;
  std::string Instruction;
  std::vector<engine::Ref<engine::Image>> InteractionIcons, InteractionPass, InteractionFail;
  std::array<bool, 5> StepsCompleted{};
  engine::Ref<engine::Sprite> ChecklistIcon;
  engine::Ref<engine::Image> CheckListImage, Signature;
  engine::Ref<engine::SceneObject> Stamp;

  void SetEndgameIcons();
  void OnFirstButtonPress() { Reveal(0); }
  void OnSecondButtonPress() { Reveal(1); }
  void OnThirdButtonPress() { Reveal(2); }
  void OnFourthButtonPress();
  void SetFourthStepComplette();
  void CheckIfAllStepsAreDone();
  engine::Routine StampAndEnd(bool isWin);
  void OnEnabled() override;

 private:
  void Reveal(int treatment);
  COMPONENT(RozizeVivuvedez_EndGame, engine::Component)
};

// The pad, named Plane. A signature is done when the finger has rested for a second or two.
class RozizeVivuvedez_DrawingController : public engine::Component {
 public:
  engine::Ref<UVPaintingController> PaintingController;
  engine::SceneEvent OnDrawingDone;
  engine::Routine DrawingSignature();
  engine::Routine DrawingLoop();
  void OnEnabled() override { PaintingController->ClearTexture(); }
  void OnFrame() override;

 private:
  bool _isDrawing = false, _isDrawingStarted = false;
  engine::RoutineHandle _drawingCtr;
  COMPONENT(RozizeVivuvedez_DrawingController, engine::Component)
};
