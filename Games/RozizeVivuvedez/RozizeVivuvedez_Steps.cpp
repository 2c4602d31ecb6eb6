/*
 * Plays the hands-on steps of an animal's therapy: two electrodes are dragged to a target,
 * treatments are done by picking, tapping, swiping or sorting emotions, and a signed report
 * decides between GameWon and GameOver. Dragging, the tap and swipe counters, the item choice and
 * the signature pad learn what the finger is on from HeldObject or PressedObject. The counters
 * know nothing of the step they serve and speak through scene events. A treatment with a graded
 * outcome passes it to ChooseStats and then finishes through TerapyEndProcedure. The steps read
 * their animal, electrodes and results from RozizeVivuvedez_Core::Init, which has to be filled
 * before they are enabled.
 */
#include "Games/RozizeVivuvedez/RozizeVivuvedez_Steps.h"

#include "Engine/Platform/Screen.h"
#include "Engine/Scene/Time.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/ThisLevel.h"
#include "ZidFramework/Core/Utilities.h"
#include "ZidFramework/Meta/Translated.h"

using namespace engine;

namespace {

// Null stands for three cases: the finger is up, the game is not in gameplay, or nothing lies
// under the pointer.
Ref<SceneObject> HeldObject() {
  if (!PrimaryPointer::IsHeld() || !GameplayManager::Instance->IsInGameplay()) return nullptr;
  const Hit hit = PrimaryPointer::GetHit();
  return hit ? &hit.Collider->GetObject() : nullptr;
}

Ref<SceneObject> PressedObject() { return PrimaryPointer::IsPressedInPlay() ? HeldObject() : nullptr; }

}  // namespace

// A press takes hold, the held frames after it move the object by the pointer's change, and the
// first frame without the finger lets go. With DragReduction 6 and a screen 1080 pixels wide, 180
// pixels move it by 180 * 6 / 1080 = 1.
void RozizeVivuvedez_DragAndDrop::OnFrame() {
  const Vector2 pointer = PrimaryPointer::GetPosition();
  if (const auto pressed = PressedObject(); pressed && pressed->Tag == "Waypoint") {
    // Set before OnDraggStart, because UnSnap compares its electrode with DraggableObject to learn
    // whether it is the one meant.
    DraggableObject = &pressed->GetTransform();
    OnDraggStart.Invoke();
  } else if (DraggableObject && PrimaryPointer::IsHeld()) {
    DraggableObject->Translate(Vector3(pointer - _lastDraggPosition) * (DragReduction / Screen::Width));
  } else if (DraggableObject) {
    // Invoked while DraggableObject is still set. If that were cleared first, IsDragged() would be
    // false for both electrodes and TrySnap would do nothing.
    OnDraggEnd.Invoke();
    DraggableObject = nullptr;
  }
  // Kept up to date in idle frames too, so that a drag starts from the press and not with a jump
  // from an older position.
  _lastDraggPosition = pointer;
}

// Undoes LockElectrode if there was one; taking _desk also empties it, so a second Park leaves the
// parent alone. Older tweens are killed so that they do not compete with the new move, and
// clearing IsInSnap ends the pull toward Target.
void RozizeVivuvedez_Electrode::Park(const Vector3& place, float seconds) {
  const Ref<Transform> own = &GetTransform();
  if (_desk) own->SetParent(*std::exchange(_desk, {}));
  KillTweensOf(own);
  MoveTo(own, place, seconds);
  MyRigidbody->Constraints = FreezeAll;
  IsInSnap = false;
}

// Both electrodes hear the end of a drag, but only the one just let go answers. Park left its body
// frozen, so the constraints must go before the force in OnPhysicsStep can move it.
void RozizeVivuvedez_Electrode::TrySnap() {
  if (!IsDragged()) return;
  IsInSnap = true;
  MyRigidbody->Constraints = FreezeNone;
}

void RozizeVivuvedez_Electrode::UnSnap() {
  if (!IsDragged()) return;
  // The electrode may be gripped while the flight begun by Park still runs, and that tween would
  // fight the finger.
  KillTweensOf(DragNdropController->DraggableObject);
  IsInSnap = false;
}

void RozizeVivuvedez_Electrode::LockElectrode() {
  // Remembered on the first lock only. On a second one the parent is already Target, and Park
  // would then leave the electrode there.
  if (!_desk) _desk = GetTransform().GetParent();
  GetTransform().SetParent(Target);
  MyRigidbody->Constraints = FreezeAll;
}

// The direction is normalised, so the pull is equally strong near and far, and
// ForceMode::Acceleration keeps it independent of the body's mass.
void RozizeVivuvedez_Electrode::OnPhysicsStep() {
  if (!IsInSnap || !Target) return;
  const Vector3 way = Target->GetPosition() - GetTransform().GetPosition();
  GetTransform().SetRotation(Quaternion::LookRotation(way, GetTransform().GetUp()));
  MyRigidbody->AddForce(way.Normalized() * static_cast<float>(SnapForce), ForceMode::Acceleration);
}

void RozizeVivuvedez_FollowObject::OnPhysicsStep() {
  if (ObjectToFollow)
    GetTransform().SetPositionAndRotation(ObjectToFollow->GetPosition(), ObjectToFollow->GetRotation());
}

Routine RozizeVivuvedez_MonitorController::MeasureCRT() {
  Animator->Play("RozizeVivuvedez_Monitor");
  co_await Seconds(TimeToTurnOnSmiley);
  Smiley->SetActive(true);
}

// With AngleSpan 50, amount 0 gives a mouth angle of 230 degrees, 0.5 gives 180 and 1 gives 130,
// where larger amounts are held. _Lerp runs the other way, from 1 at amount 0 down to 0 at amount
// 1.
void RozizeVivuvedez_MonitorController::SetSmileyState(float amount) {
  LogInfo(SmileyMouth->GetEuler().x);
  // Angles that are read back past a quarter turn have y and z flipped, so they are not built on.
  SmileyMouth->SetLocalEuler({-100 * std::min(amount, 1.f) + AngleSpan + 180, 0, 0});
  SmileyMaterial->SetFloat("_Lerp", 1 - amount);
}

void RozizeVivuvedez_MonitorController::SetDefaultScreen() {
  // A MeasureCRT that is still waiting would show the smiley after the reset, so it is stopped
  // before the smiley is hidden.
  StopAllRoutines();
  if (Animator) Animator->Play("RozizeVivuvedez_MonitorDefaultState");
  if (Smiley) Smiley->SetActive(false);
}

void RozizeVivuvedez_Diagnosis::OnEnabled() {
  Super::OnEnabled();
  Electrode1 = RozizeVivuvedez_Core::Init->Electrode1;
  Electrode2 = RozizeVivuvedez_Core::Init->Electrode2;
  for (const auto& electrode : {Electrode1, Electrode2}) {
    // The trigger is itself the target, so an electrode that is pulled home also sets off
    // OnTriggerEnter.
    electrode->Target = &GetTransform();
    electrode->DragNdropController = DragAndDrop;
    electrode->PrepareElectrode();
    DragAndDrop->OnDraggEnd.AddListener({electrode, &RozizeVivuvedez_Electrode::TrySnap});
    DragAndDrop->OnDraggStart.AddListener({electrode, &RozizeVivuvedez_Electrode::UnSnap});
  }
}

// Hiding also returns a locked electrode to its former parent, so it does not stay attached to
// this object.
void RozizeVivuvedez_Diagnosis::OnDisabled() {
  for (const auto& electrode : {Electrode1, Electrode2})
    if (electrode) electrode->HideElectrode();
}

// Electrodes are recognised by object name, so the names in the scene must match. The flags are
// only ever set, so the two may arrive in either order, and one that drifts out again still
// counts.
void RozizeVivuvedez_Diagnosis::OnTriggerEnter(Collider& other) {
  if (!RozizeVivuvedez_Core::Init->AnimalController) return;
  _electrode1set |= other.GetObject().Name == "Electrode1";
  _electrode2set |= other.GetObject().Name == "Electrode2";
  if (_electrode1set && _electrode2set) TerapyEndProcedure();
}

Routine RozizeVivuvedez_Diagnosis::Procedure() {
  Raise(OnProcedureStart);
  // At least a second passes, whatever the setting: a ProcedureTime of 0.2 becomes 1.
  co_await Seconds(std::max(ProcedureTime, 1.f));
  TurnOffDragAndDropElectrodes();
  Raise(OnProcedureComplete);
  co_await Seconds(PostProcedureTime);
  Raise(OnPostProcedureComplete);
  GetObject().SetActive(false);
}

// With NumberOfTaps 3, the first tap raises OnTap and OnTapingStart, the second OnTap alone, and
// the third OnTap and OnXtapEndEnd. Objects are compared by name, so one that shares the name
// counts as well.
void RozizeVivuvedez_Taping::OnFrame() {
  const auto pressed = PressedObject();
  if (!pressed || pressed->Name != TapableObject->GetObject().Name) return;
  OnTap.Invoke();
  if (++_currentTaps == 1) OnTapingStart.Invoke();
  if (_currentTaps >= NumberOfTaps) OnXtapEndEnd.Invoke();
}

// Track gathers the stroke while the finger is down, and the release judges it. The state is then
// reset whether or not the stroke counted, so that short strokes do not add up to a long one.
void RozizeVivuvedez_Swipe::OnFrame() {
  if (const auto touched = HeldObject()) Track(*touched);
  if (!PrimaryPointer::IsReleased()) return;
  if (_swipeDistance > MinSwipeDistance && _hasSwipeTouchedObject) Count();
  _swipeDistance = 0;
  _isNewSwipe = true;
  _hasSwipeTouchedObject = false;
}

// Measures the path and not the gap between its ends: 40 pixels out and 40 back make 80, enough
// for a minimum of 60. Frames with nothing under the finger are not tracked; the next tracked one
// adds the straight line across.
void RozizeVivuvedez_Swipe::Track(const SceneObject& touched) {
  const Vector2 pointer = PrimaryPointer::GetPosition();
  _hasSwipeTouchedObject |= touched.Tag == ObjectTag;
  if (std::exchange(_isFirstSwipe, false)) OnSwipingStart.Invoke();
  // Brings the last position to the new finger before the sum below, or the way from the previous
  // swipe's end would be added.
  if (std::exchange(_isNewSwipe, false)) _startPosX = (_lastMousePos = pointer).x;
  _swipeDistance += (pointer - std::exchange(_lastMousePos, pointer)).Length();
}

void RozizeVivuvedez_Swipe::Count() {
  // The swipe is counted inside this call, so the limit below depends on it. The log shows the
  // number before the increment, 0 for the first swipe.
  LogInfo("Swipe ", _currentSwipes++, " distance ", _swipeDistance, " ");
  // Settled before OnSwipe is raised, since PushClock reads it to choose its side.
  SwipeDirectionIsLeft = _startPosX < PrimaryPointer::GetPosition().x;
  OnSwipe.Invoke();
  if (NumberOfSwipes != 0 && _currentSwipes >= NumberOfSwipes) OnXswipeEnd.Invoke();
}

// Succeeds once: afterwards _picked holds a value, pressed stays null and each later call returns
// false. A press on the third item hides the others, stores index 2 and hands it to ChooseStats.
bool RozizeVivuvedez_PickingStep::TryPick(const std::vector<Ref<SceneObject>>& items) {
  const auto pressed = _picked ? nullptr : PressedObject();
  const auto item = std::ranges::find(items, pressed);
  if (!pressed || pressed->Tag != "Player" || item == items.end()) return false;
  for (const auto& other : items) other->SetActive(other == pressed);
  MoveTo(&pressed->GetTransform(), PlayPosition, 0.5f);
  _picked = item - items.begin();
  ChooseStats(*_picked);
  OnItemPicked.Invoke();
  return true;
}

void RozizeVivuvedez_FeedAnimal::OnFrame() {
  if (TryPick(Foods)) TerapyEndProcedure();
}

// Toys and ToysScript run in parallel, so script 1 belongs to toy 1. The scripts stay off until
// OnFrame enables the one that matches the choice.
void RozizeVivuvedez_SquezeToy::OnFirstFrame() {
  for (const auto& script : ToysScript) script->SetEnabled(false);
}

void RozizeVivuvedez_SquezeToy::OnFrame() {
  if (TryPick(Toys)) ToysScript.at(*_picked)->SetEnabled(true);
}

void RozizeVivuvedez_SquezeToy::ToySquezeOnce() {
  if (_picked) Toys[*_picked]->FindInChildren<Animator>()->PlayAt("ToySqueese", 0, 0);
}

void RozizeVivuvedez_PetingAnimal::OnEnabled() {
  Super::OnEnabled();
  RozizeVivuvedez_AnimalController& animal = *RozizeVivuvedez_Core::Init->AnimalController;
  SwipeMechanic->ObjectToSwipe = AnimalToPet = &animal.GetTransform();
  SwipeMechanic->SetEnabled(false);  // strokes count once there is a tool
  animal.IsIdllingActive = false;
  animal.CapsuleCollider->SetActive(true);
  animal.PauseAnimator();
}

// Gives back what OnEnabled took: idling is allowed again and the petting collider goes off.
// Without an animal there is nothing to restore.
void RozizeVivuvedez_PetingAnimal::OnDisabled() {
  if (!AnimalToPet) return;
  const auto animal = AnimalToPet->Find<RozizeVivuvedez_AnimalController>();
  animal->IsIdllingActive = true;
  if (animal->CapsuleCollider) animal->CapsuleCollider->SetActive(false);
}

void RozizeVivuvedez_PetingAnimal::OnFrame() {
  if (TryPick(Tools)) StartRoutine(PetCRT(&Tools[*_picked]->GetTransform()));
}

Routine RozizeVivuvedez_PetingAnimal::PetCRT(Ref<Transform> tool) {
  // The pointer would otherwise hit the tool it carries and not the animal behind it.
  tool->Find<BoxCollider>()->SetEnabled(false);
  RotateTo(tool->GetChild(0), StartRotation, 0.5f);
  SwipeMechanic->SetEnabled(true);
  // Outlasts both half-second tweens, the flight begun in TryPick and the turn above, so that they
  // do not compete with the loop.
  co_await Seconds(1);
  LogInfo("Petting Start ");
  for (;;) {
    if (PrimaryPointer::IsHeld() && GameplayManager::Instance->IsInGameplay()) {
      // At DragReduction 6 the screen's width maps to x from -3 to 3. The fixed -3 is half of that
      // span, so the two have to change together.
      tool->SetPosition(Vector3(PrimaryPointer::GetPosition()) * (DragReduction / Screen::Width) +
                        Vector3(-3, 0, PlayPosition.z));
      const auto touched = HeldObject();
      touched && touched->Tag == "Player" ? tool->LookAt(touched->GetTransform().GetPosition())
                                          : tool->SetRotation(Quaternion::Identity);
    }
    co_await NextFrame();
  }
}

// The first NumberOfBadEmotions icons are the bad ones, and the shuffled slots scatter them along
// the row. At a distance of 200, slot 3 starts 600 beyond StartSpawnPosition.
void RozizeVivuvedez_ListenAnimal::OnFirstFrame() {
  XpositonToDestroy = static_cast<float>(-(Screen::Width / 2));
  // Without icons nothing would ever call Leave, so the end has to come from here.
  if (NumberOfEmotions <= 0) return OnSlideshowEnd();
  std::vector<int> slots;
  for (int i = 0; i < NumberOfEmotions; ++i) slots.push_back(i);
  ListUtilityZid::Shuffle(slots);
  for (int i = 0; i < NumberOfEmotions; ++i) {
    const auto icon = Copy(IconTemplate, IconHolder)->Find<RozizeVivuvedez_IconEmotion>();
    icon->Find<Rectangle>()->SetPosition(StartSpawnPosition + Vector2(DistanceBetweenIcons * slots[i], 0));
    icon->Interaction = this;
    icon->IsBadEmotion = i < NumberOfBadEmotions;
    const auto& pictures = icon->IsBadEmotion ? BadEmotions : GoodEmotions;
    if (!pictures.empty()) icon->Find<Image>()->Sprite = ListUtilityZid::GetAtRandomIndex(pictures);
  }
}

void RozizeVivuvedez_ListenAnimal::OnSlideshowEnd() {
  ChooseStats(NumberOfErrors > NumberOfErrorsTolerance ? 1 : 0);
  TerapyEndProcedure();
}

void RozizeVivuvedez_IconEmotion::OnFrame() {
  const auto place = Find<Rectangle>();
  place->SetPosition(place->GetPosition() - Vector2(Interaction->IconsSpeed * Time::Step, 0));
  if (GetTransform().GetPosition().x < Interaction->XpositonToDestroy) Leave();
}

void RozizeVivuvedez_IconEmotion::OnInteractionClicked() {
  // Counted before Leave, which may end the show and have the errors judged at once.
  if (!IsBadEmotion) ++Interaction->NumberOfErrors;
  Interaction->OnEmotionTapped.Invoke(IsBadEmotion);
  Leave();
}

// Counted here, so that icons which go with the level end nothing.
void RozizeVivuvedez_IconEmotion::Leave() {
  GetObject().SetActive(false);
  Destroy(&GetObject());
  if (++Interaction->NumberOfDestroyed == Interaction->NumberOfEmotions) Interaction->OnSlideshowEnd();
}

void RozizeVivuvedez_Hypnosis::OnEnabled() {
  Super::OnEnabled();
  SwipeMechanic->ObjectToSwipe = ClockTrans;
  // Progress is not reset on enabling, so the label shows the swings still to go.
  Timer->SetNumber(NumberOfSwings - NumberOfSwingPassed);
}

void RozizeVivuvedez_Hypnosis::PushClock() {
  ClockRigidbody->AddForce(Vector3::Right * (SwipeMechanic->SwipeDirectionIsLeft ? ForceAmount : -ForceAmount),
                           ForceMode::VelocityChange);
}

// Angles are read from 0 to 360, so a swing to the other side appears as, say, 340 and is kept out
// by the limit of 300. Falling below 5 arms the count and counting disarms it: the readings 3, 25,
// 30, 4, 22 make two swings.
void RozizeVivuvedez_Hypnosis::OnFrame() {
  const float angle = ClockTrans->GetEuler().z;
  if (angle > TargetAngle && angle < 300 && _doOnce && NumberOfSwingPassed < NumberOfSwings) {
    _doOnce = false;
    Timer->SetNumber(NumberOfSwings - ++NumberOfSwingPassed);
    if (NumberOfSwingPassed == NumberOfSwings) TerapyEndProcedure();
  }
  if (angle < 5) _doOnce = true;
}

// Entry 0 of ChosenInteractions is skipped; the three treatments sit at 1 to 3, the same shift
// that Reveal uses.
void RozizeVivuvedez_EndGame::SetEndgameIcons() {
  const RozizeVivuvedez_GameplayController& flow = *RozizeVivuvedez_Core::Init->GameplayController;
  for (int i = 0; i < 3; ++i)
    InteractionIcons.at(i)->Sprite = flow.IconsNormal.at(static_cast<std::size_t>(flow.ChosenInteractions.at(i + 1)));
}

void RozizeVivuvedez_EndGame::OnEnabled() {
  const RozizeVivuvedez_GameplayController& flow = *RozizeVivuvedez_Core::Init->GameplayController;
  for (const auto* marks : {&InteractionPass, &InteractionFail})
    for (const auto& mark : *marks) mark->GetObject().SetActive(false);
  AnimalTypeTxt->Text = Translated(ToText(flow.CurrentAnimalType));
  CheckListImage = flow.ChosenInteractionIcons.at(4);
  RozizeVivuvedez_Core::Init->InstructionsTxt->Text = Translated(Instruction);
}

void RozizeVivuvedez_EndGame::Reveal(int treatment) {
  const bool isSuccess = RozizeVivuvedez_Core::Init->GameplayController->AnimalHealingStepSucess.at(treatment + 1);
  (isSuccess ? InteractionPass : InteractionFail).at(treatment)->GetObject().SetActive(true);
  // A flag and not a counter, so pressing the same button again does not pass for another step.
  StepsCompleted[treatment] = true;
  CheckIfAllStepsAreDone();
}

void RozizeVivuvedez_EndGame::OnFourthButtonPress() {
  Signature->GetObject().SetActive(true);
  SetFourthStepComplette();
}

void RozizeVivuvedez_EndGame::SetFourthStepComplette() {
  StepsCompleted[3] = true;
  CheckIfAllStepsAreDone();
}

// The four flags needed are the three reveals and the signature. The first result is left out of
// the verdict, and one failure among the rest is forgiven: true, false, true wins, while two false
// lose.
void RozizeVivuvedez_EndGame::CheckIfAllStepsAreDone() {
  if (std::ranges::count(StepsCompleted, true) < 4) return;
  LogInfo("All steps complete");
  const auto& results = RozizeVivuvedez_Core::Init->GameplayController->AnimalHealingStepSucess;
  const bool isWin = std::count(results.begin() + 1, results.end(), false) < 2;
  if (isWin) CheckListImage->Sprite = ChecklistIcon;
  StartRoutine(StampAndEnd(isWin));
}

Routine RozizeVivuvedez_EndGame::StampAndEnd(bool isWin) {
  co_await Seconds(1);
  Stamp->SetActive(true);
  co_await Seconds(1);
  isWin ? GameplayManager::Instance->GameWon() : GameplayManager::Instance->GameOver();
}

void RozizeVivuvedez_DrawingController::OnFrame() {
  const auto touched = _isDrawingStarted ? nullptr : HeldObject();
  if (!touched || touched->Name != "Plane") return;
  // _isDrawing must be true before DrawingSignature starts, or its first test would end the
  // signature at once.
  _isDrawingStarted = _isDrawing = true;
  StartRoutine(DrawingSignature());
  _drawingCtr = StartRoutine(DrawingLoop());
}

// Each second this clears the flag, and DrawingLoop sets it again while the finger paints. If the
// last paint falls at 2.3 seconds, the test at 3 still finds it set and the one at 4 ends the
// signature.
Routine RozizeVivuvedez_DrawingController::DrawingSignature() {
  while (std::exchange(_isDrawing, false)) co_await Seconds(1);
  OnDrawingDone.Invoke();
  StopRoutine(_drawingCtr);
}

Routine RozizeVivuvedez_DrawingController::DrawingLoop() {
  for (;;) {
    // Waiting comes first so that continue also gives up the frame; otherwise a lifted finger
    // would keep the loop spinning.
    co_await NextFrame();
    if (const auto touched = HeldObject(); !touched || touched->Name != "Plane") continue;
    PaintingController->PaintOnUV(PrimaryPointer::GetHit().Uv);
    _isDrawing = true;
  }
}

// DragNdropController, AnimalToPet and CheckListImage are not listed in these descriptions, as the
// OnEnabled methods above fill them.
DESCRIBE(RozizeVivuvedez_DragAndDrop, FIELDS(DragReduction, OnDraggStart, OnDraggEnd))
DESCRIBE(RozizeVivuvedez_Electrode, FIELDS(Target, MyRigidbody, SnapForce, StartPos, HiddenPos),
         OPERATIONS(PrepareElectrode, HideElectrode, TrySnap, UnSnap, LockElectrode))
DESCRIBE(RozizeVivuvedez_FollowObject, FIELDS(ObjectToFollow))
DESCRIBE(RozizeVivuvedez_MonitorController,
         FIELDS(Animator, Smiley, SmileyMouth, AngleSpan, TimeToTurnOnSmiley, SmileyMaterial))
DESCRIBE(RozizeVivuvedez_Diagnosis, FIELDS(DragAndDrop), OPERATIONS(TurnOffDragAndDropElectrodes))
DESCRIBE(RozizeVivuvedez_Taping, FIELDS(NumberOfTaps, TapableObject, OnTapingStart, OnTap, OnXtapEndEnd))
DESCRIBE(RozizeVivuvedez_Swipe,
         FIELDS(NumberOfSwipes, MinSwipeDistance, ObjectToSwipe, ObjectTag, OnSwipingStart, OnSwipe, OnXswipeEnd))
DESCRIBE(RozizeVivuvedez_PickingStep, FIELDS(PlayPosition, OnItemPicked))
DESCRIBE(RozizeVivuvedez_FeedAnimal, FIELDS(Foods))
DESCRIBE(RozizeVivuvedez_SquezeToy, FIELDS(Toys, ToysScript), OPERATIONS(ToySquezeOnce))
DESCRIBE(RozizeVivuvedez_PetingAnimal, FIELDS(SwipeMechanic, Tools, StartRotation, DragReduction))
DESCRIBE(RozizeVivuvedez_ListenAnimal,
         FIELDS(DistanceBetweenIcons, IconsSpeed, IconHolder, IconTemplate, GoodEmotions, BadEmotions,
                StartSpawnPosition, NumberOfEmotions, NumberOfBadEmotions, NumberOfErrorsTolerance, OnEmotionTapped))
DESCRIBE(RozizeVivuvedez_IconEmotion, FIELDS(IsBadEmotion), OPERATIONS(OnInteractionClicked))
DESCRIBE(RozizeVivuvedez_Hypnosis,
         FIELDS(ClockTrans, ClockRigidbody, SwipeMechanic, Timer, ForceAmount, TargetAngle, NumberOfSwings),
         OPERATIONS(PushClock))
DESCRIBE(RozizeVivuvedez_EndGame,
         FIELDS(AnimalTypeTxt, Instruction, InteractionIcons, InteractionPass, InteractionFail, ChecklistIcon,
                Signature, Stamp),
         OPERATIONS(OnFirstButtonPress, OnSecondButtonPress, OnThirdButtonPress, OnFourthButtonPress,
                    SetFourthStepComplette))
DESCRIBE(RozizeVivuvedez_DrawingController, FIELDS(PaintingController, OnDrawingDone))
