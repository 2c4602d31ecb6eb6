/*
 * Shows the checklist between chores and a timed hint for a chore. UpdateList slides the panel in
 * and lets CrossCRT strike a line, wait for a touch and slide it out again. GetTutPlaying swaps
 * the hint on show for a new one, which TutTimeCRT takes down when its time is over.
 */
#include "Games/RudezeVozuzud/RudezeVozuzudViews.h"

#include "Engine/Animation/Tween.h"
#include "ZidFramework/Core/PrimaryPointer.h"
#include "ZidFramework/Meta/Translated.h"

using namespace engine;

DESCRIBE(RudezeVozuzudUIController, FIELDS(Todolist, ListHolder, InteractionTemplate, ThingsText, OnStruck),
         OPERATIONS(ShowList, HideList, UpdateList, ClearList))

void RudezeVozuzudUIController::PopulateList(
    const std::vector<LevelDataSerializable_RudezeVozuzud::InteractionType>& interactions) {
  // Lines are appended in the order of the chores, because CrossCRT finds them by index.
  for (const auto type : interactions) {
    const auto label = Copy(InteractionTemplate, &ListHolder->GetTransform())->FindInChildren<RichLabel>(true);
    ThingsList.push_back(label);
    const int index = static_cast<int>(type);
    // A type beyond the end of ThingsText shows its own name instead.
    label->Text = Translated(index < std::ssize(ThingsText) ? ThingsText[index] : ToText(type));
  }
}

void RudezeVozuzudUIController::ShowList() {
  _isShown = true;
  SlideTo(0);
}

void RudezeVozuzudUIController::HideList() {
  // Several routines may wait for the same touch; only the first call slides the panel.
  if (std::exchange(_isShown, false)) SlideTo(kAway);
}

void RudezeVozuzudUIController::SlideTo(float x) {
  const Ref<Transform> panel = &Todolist->GetTransform();
  KillTweensOf(panel);
  MoveLocalTo(panel, {x, 0, 0}, 0.5f);
}

void RudezeVozuzudUIController::UpdateList(int crossNr) {
  ShowList();
  StartRoutine(CrossCRT(crossNr));
}

void RudezeVozuzudUIController::ClearList() {
  // A CrossCRT still in its delay would otherwise index the emptied list, and at() would throw.
  StopAllRoutines();
  for (const Ref<RichLabel>& label : ThingsList) Destroy(&label->GetObject());
  ThingsList.clear();
}

Routine RudezeVozuzudUIController::ShowHide() {
  ShowList();
  co_await Seconds(0.5f);
  co_await WaitForTouch();
  HideList();
}

Routine RudezeVozuzudUIController::CrossCRT(int i) {
  // As long as the slide takes, so the line is struck in full view.
  co_await Seconds(0.5f);
  ThingsList.at(i)->Strikethrough = true;
  OnStruck.Invoke();
  co_await WaitForTouch();
  HideList();
}

Routine RudezeVozuzudUIController::WaitForTouch() {
  while (!PrimaryPointer::IsHeld()) co_await Seconds(0.02f);
}

DESCRIBE(RudezeVozuzudTutorial, FIELDS(EnableTutorials, TutData, TutText, TextObj))

void RudezeVozuzudTutorial::GetTutPlaying(int tutNr, int lvlNr) {
  // lvlNr counts from 0: level 2 here matches a TutLvlDisplay of 3.
  if (!EnableTutorials || tutNr >= std::ssize(TutData) || TutData[tutNr].TutLvlDisplay != lvlNr + 1) return;
  // Must come before the new timer starts: it stops the old one, which would hide the new hint too
  // early.
  Hide();
  _currentTut = TutData[tutNr].TutObject;
  if (_currentTut) _currentTut->SetActive(true);
  StartRoutine(TutTimeCRT(TutData[tutNr].TutTime));
  TutText->Text = Translated(TutData[tutNr].TutText);
}

Routine RudezeVozuzudTutorial::TutTimeCRT(float time) {
  TextObj->SetActive(true);
  co_await Seconds(time);
  Hide();
}

void RudezeVozuzudTutorial::Hide() {
  if (_currentTut) _currentTut->SetActive(false);
  TextObj->SetActive(false);
  StopAllRoutines();
}

DESCRIBE(RudezeVozuzudTutorial::TutorialData, FIELDS(TutName, TutObject, TutLvlDisplay, TutTime, TutText))
