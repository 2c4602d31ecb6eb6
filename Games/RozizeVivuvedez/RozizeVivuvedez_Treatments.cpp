/*
 * Carries out the treatments that need a choice or a judgement: feeding, squeezing a toy, petting
 * with a tool, tapping away emotions and swinging a watch. The first three share TryPick, which
 * accepts one item and grades it by its index, and then differ in what follows the choice.
 * Listening grades by errors once its last icon has left, and hypnosis counts swings of a body
 * that PushClock drives. Feeding, listening and hypnosis call TerapyEndProcedure themselves, while
 * toys and petting leave the end to their tap or swipe counters.
 */
#include "Games/RozizeVivuvedez/RozizeVivuvedez_Treatments.h"

#include "Engine/Animation/Tween.h"
#include "Engine/Platform/Screen.h"
#include "Engine/Scene/Time.h"
#include "ZidFramework/Core/PrimaryPointer.h"
#include "ZidFramework/Core/Utilities.h"

using namespace engine;

// -------------------------------------------------------------------------------------------------------- with an item

DESCRIBE(RozizeVivuvedez_PickingStep, FIELDS(PlayPosition, OnItemPicked))

bool RozizeVivuvedez_PickingStep::TryPick(const std::vector<Ref<SceneObject>>& items) {
  // Once an item is chosen the pointer is no longer asked, so the choice is final for this
  // component.
  const auto pressed = _picked ? nullptr : RozizeVivuvedez::GetPressedObject();
  const auto item = std::ranges::find(items, pressed);
  if (!pressed || pressed->Tag != "Player" || item == items.end()) return false;
  for (const auto& other : items) other->SetActive(other == pressed);
  MoveTo(&pressed->GetTransform(), PlayPosition, 0.5f);
  // Stored before OnItemPicked is raised, so a listener that calls ToySquezeOnce already finds its
  // toy.
  _picked = item - items.begin();
  ChooseStats(*_picked);
  OnItemPicked.Invoke();
  return true;
}

DESCRIBE(RozizeVivuvedez_FeedAnimal, FIELDS(Foods))

void RozizeVivuvedez_FeedAnimal::OnFrame() {
  // TryPick is true in a single frame, so the step is ended once.
  if (TryPick(Foods)) TerapyEndProcedure();
}

DESCRIBE(RozizeVivuvedez_SquezeToy, FIELDS(Toys, ToysScript), OPERATIONS(ToySquezeOnce))

void RozizeVivuvedez_SquezeToy::ToySquezeOnce() {
  if (_picked) Toys[*_picked]->FindInChildren<Animator>()->PlayAt("ToySqueese", 0, 0);
}

void RozizeVivuvedez_SquezeToy::OnFirstFrame() {
  for (const auto& script : ToysScript) script->SetEnabled(false);
}

void RozizeVivuvedez_SquezeToy::OnFrame() {
  // The index comes from Toys, so ToysScript needs an entry for each toy in the same order; at()
  // throws if it is shorter.
  if (TryPick(Toys)) ToysScript.at(*_picked)->SetEnabled(true);
}

DESCRIBE(RozizeVivuvedez_PetingAnimal, FIELDS(SwipeMechanic, Tools, StartRotation, DragReduction))

void RozizeVivuvedez_PetingAnimal::OnEnabled() {
  Super::OnEnabled();
  RozizeVivuvedez_AnimalController& animal = *RozizeVivuvedez_Core::Init->AnimalController;
  // The swipe counter and this step are given the same transform, which OnDisabled later uses to
  // find its way back to the animal.
  SwipeMechanic->ObjectToSwipe = AnimalToPet = &animal.GetTransform();
  SwipeMechanic->SetEnabled(false);  // strokes count once there is a tool
  animal.IsIdllingActive = false;
  animal.CapsuleCollider->SetActive(true);
  animal.PauseAnimator();
}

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
  // With its collider on, the tool under the finger would hide the animal from GetHeldObject.
  tool->Find<BoxCollider>()->SetEnabled(false);
  RotateTo(tool->GetChild(0), StartRotation, 0.5f);
  SwipeMechanic->SetEnabled(true);
  // TryPick's flight and the turn above take half a second each; the loop may set the position
  // only when they are over.
  co_await Seconds(1);
  LogInfo("Petting Start ");
  for (;;) {
    if (PrimaryPointer::IsHeld()) {
      // For a width of 1080 and DragReduction 6, a pointer at x 540 gives 3 - 3 = 0, the middle.
      // The y value gets no such shift, and z stays at the depth of PlayPosition.
      tool->SetPosition(Vector3(PrimaryPointer::GetPosition()) * (DragReduction / Screen::Width) +
                        Vector3(-3, 0, PlayPosition.z));
      const auto touched = RozizeVivuvedez::GetHeldObject();
      if (touched && touched->Tag == "Player") {
        tool->LookAt(touched->GetTransform().GetPosition());
      } else {
        tool->SetRotation(Quaternion::Identity);
      }
    }
    // Reached with the finger up as well, so each round yields a frame. The loop has no exit and
    // runs until the routine is stopped.
    co_await NextFrame();
  }
}

// ----------------------------------------------------------------------------------------------------------- listening

DESCRIBE(RozizeVivuvedez_ListenAnimal,
         FIELDS(DistanceBetweenIcons, IconsSpeed, IconHolder, IconTemplate, GoodEmotions, BadEmotions,
                StartSpawnPosition, NumberOfEmotions, NumberOfBadEmotions, NumberOfErrorsTolerance, OnEmotionTapped))

void RozizeVivuvedez_ListenAnimal::OnSlideshowEnd() {
  // With a tolerance of 1, a single error still gives outcome 0 and the second gives 1. Only good
  // emotions that were tapped are errors; a bad one that drifts past adds none.
  ChooseStats(NumberOfErrors > NumberOfErrorsTolerance ? 1 : 0);
  TerapyEndProcedure();
}

void RozizeVivuvedez_ListenAnimal::OnFirstFrame() {
  XpositonToDestroy = static_cast<float>(-(Screen::Width / 2));
  // The end is normally reported by the last icon to leave, and here there is none.
  if (NumberOfEmotions <= 0) return OnSlideshowEnd();
  std::vector<int> slots;
  for (int i = 0; i < NumberOfEmotions; ++i) slots.push_back(i);
  ListUtilityZid::Shuffle(slots);
  for (int i = 0; i < NumberOfEmotions; ++i) {
    const auto icon = Copy(IconTemplate, IconHolder)->Find<RozizeVivuvedez_IconEmotion>();
    icon->Find<Rectangle>()->SetPosition(StartSpawnPosition + Vector2(DistanceBetweenIcons * slots[i], 0));
    icon->Interaction = this;
    // Badness follows the loop index and place follows the shuffled slot, so the number of bad
    // icons is exact while their order varies.
    icon->IsBadEmotion = i < NumberOfBadEmotions;
    const auto& pictures = icon->IsBadEmotion ? BadEmotions : GoodEmotions;
    if (!pictures.empty()) icon->Find<Image>()->Sprite = ListUtilityZid::GetAtRandomIndex(pictures);
  }
}

DESCRIBE(RozizeVivuvedez_IconEmotion, FIELDS(IsBadEmotion), OPERATIONS(OnInteractionClicked))

void RozizeVivuvedez_IconEmotion::OnInteractionClicked() {
  if (!IsBadEmotion) ++Interaction->NumberOfErrors;
  Interaction->OnEmotionTapped.Invoke(IsBadEmotion);
  Leave();
}

void RozizeVivuvedez_IconEmotion::OnFrame() {
  const auto place = Find<Rectangle>();
  place->SetPosition(place->GetPosition() - Vector2(Interaction->IconsSpeed * Time::Step, 0));
  // The icon moves by its rectangle but leaves by its transform's position, which is what
  // XpositonToDestroy is compared with.
  if (GetTransform().GetPosition().x < Interaction->XpositonToDestroy) Leave();
}

// Counted here, so that icons which go with the level end nothing.
void RozizeVivuvedez_IconEmotion::Leave() {
  GetObject().SetActive(false);
  Destroy(&GetObject());
  // Tapped and drifted icons both pass here. With 8 emotions the eighth departure ends the show,
  // whichever way it went.
  if (++Interaction->NumberOfDestroyed == Interaction->NumberOfEmotions) Interaction->OnSlideshowEnd();
}

// ------------------------------------------------------------------------------------------------------------ hypnosis

DESCRIBE(RozizeVivuvedez_Hypnosis,
         FIELDS(ClockTrans, ClockRigidbody, SwipeMechanic, Timer, ForceAmount, TargetAngle, NumberOfSwings),
         OPERATIONS(PushClock))

void RozizeVivuvedez_Hypnosis::PushClock() {
  // A swipe that came from the left pushes to the right. VelocityChange adds the speed at once and
  // regardless of mass.
  ClockRigidbody->AddForce(Vector3::Right * (SwipeMechanic->SwipeDirectionIsLeft ? ForceAmount : -ForceAmount),
                           ForceMode::VelocityChange);
}

void RozizeVivuvedez_Hypnosis::OnEnabled() {
  Super::OnEnabled();
  SwipeMechanic->ObjectToSwipe = ClockTrans;
  Timer->SetNumber(NumberOfSwings - NumberOfSwingPassed);
}

void RozizeVivuvedez_Hypnosis::OnFrame() {
  const float angle = ClockTrans->GetEuler().z;
  // _doOnce starts false, so the watch must first be seen between 0 and 5 degrees. The upper limit
  // shuts out swings to the other side, which read just below 360.
  if (angle > TargetAngle && angle < 300 && _doOnce && NumberOfSwingPassed < NumberOfSwings) {
    _doOnce = false;
    Timer->SetNumber(NumberOfSwings - ++NumberOfSwingPassed);
    if (NumberOfSwingPassed == NumberOfSwings) TerapyEndProcedure();
  }
  if (angle < 5) _doOnce = true;
}
