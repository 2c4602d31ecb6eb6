/*
 * Shows the swipe hint at the start of a level and the tap hint when asked, each until its stored
 * flag is set. The flags are read on creation and set by a won game, so a lost one leaves the
 * hints in use.
 */
#include "Games/RarazIre/RarazIreTutorialController.h"

#include "Games/RarazIre/RarazIreLogicController.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/StoredValues.h"
#include "ZidFramework/Core/ThisLevel.h"

using namespace engine;

DESCRIBE(RarazIreTutorialController, FIELDS(TutorialGestures, TutorialGesturesTap, UseTutorial, HideOnFirstTouch),
         OPERATIONS(ShowTapTutorial, HideGesture, HideGestureTap, SetDidPlayTutorial, SetDidPlayTutorialTap, ClearSave))

void RarazIreTutorialController::OnCreated() {
  Load();
  GameplayManager::Instance->OnGameWon.AddListener({this, &Self::OnGameWon});
}

void RarazIreTutorialController::Setup() {
  TutorialGestures->SetActive(ShouldPlayTutorial());
  HideGestureTap();
  // With this off, the swipe hint stays until the tap hint replaces it or the level is taken down.
  if (!HideOnFirstTouch) return;
  RarazIreLogicController& game = *RarazIreLogicController::Instance;
  ThisLevel::Listen(game.OnFirstTouch, {this, &Self::HideGesture});
  ThisLevel::Listen(game.OnFirstTouchEnd, {this, &Self::HideGestureTap});
}

void RarazIreTutorialController::Unsetup(bool isQuittingGameplay) {
  HideGesture();
  HideGestureTap();
}

void RarazIreTutorialController::ShowTapTutorial() {
  HideGesture();
  TutorialGesturesTap->SetActive(ShouldPlayTutorialTap());
}

void RarazIreTutorialController::OnGameWon(int index) {
  if (!DidPlayTutorial) SetDidPlayTutorial(true);
  // The check matters: in the level with index 0 the setter would turn a flag that is already true
  // back to false.
  if (!DidPlayTutorialTap) SetDidPlayTutorialTap(true);
}

void RarazIreTutorialController::SetDidPlayTutorial(bool value) {
  DidPlayTutorial = value;
  Save();
}

void RarazIreTutorialController::SetDidPlayTutorialTap(bool value) {
  // True sticks only from index 1 on, while false is taken in any level, which ClearSave relies
  // on.
  DidPlayTutorialTap = value && ThisLevel::GetIndex() > 0;
  SaveTap();
}

void RarazIreTutorialController::Load() {
  // A missing key reads as 0, so a new player gets both hints.
  DidPlayTutorial = StoredSettings::GetInt(PPKey_DidPlayTutorial, 0) == 1;
  DidPlayTutorialTap = StoredSettings::GetInt(PPKey_DidPlayTutorialTap, 0) == 1;
}

void RarazIreTutorialController::Save() {
  Store(PPKey_DidPlayTutorial, DidPlayTutorial);
  SaveTap();
}

void RarazIreTutorialController::SaveTap() { Store(PPKey_DidPlayTutorialTap, DidPlayTutorialTap); }

void RarazIreTutorialController::ClearSave() {
  SetDidPlayTutorial(false);
  SetDidPlayTutorialTap(false);
}
