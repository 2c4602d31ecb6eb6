/*
 * Leads through the level's list of missions, one at a time. Setup and NextInteraction start
 * NextInteractionCRT, which strikes the finished line, waits for a touch, hides the old mission
 * and has CreateMission spawn and set up the next. _currentInteraction already points past the
 * running mission, and running out of entries wins the level.
 */
#include "Games/RudezeVozuzud/RudezeVozuzudCore.h"

#include "Games/RudezeVozuzud/RudezeVozuzudLeaves.h"
#include "Games/RudezeVozuzud/RudezeVozuzudRepositionCamera.h"
#include "ZidFramework/Core/Finding.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/ThisLevel.h"

using namespace engine;

DESCRIBE(RudezeVozuzudCore,
         FIELDS(MainCamera, TutController, SchoolYardEnviroment, ClassroomEnviroment, Joystick, JoystickController,
                CameraFollow, UIController, InteractionList, InteractionPositions, CamPositions, OnMissionDone),
         OPERATIONS(NextInteraction))

void RudezeVozuzudCore::OnCreated() { BecomeInstance(Instance, this); }

void RudezeVozuzudCore::Setup() {
  ThisLevel::Restore(&MainCamera->GetTransform());
  _currentInteraction = 0;
  LvlInteractionList = ThisLevel::GetData<LevelDataSerializable_RudezeVozuzud>().Interactions;
  UIController->PopulateList(LvlInteractionList);
  StartRoutine(UIController->ShowHide());
  StartRoutine(NextInteractionCRT());
}

// Stopping the routines keeps a NextInteractionCRT that still waits for a touch from creating a
// mission after the level is gone. Emptying InstantiatedList keeps the next level from reaching
// for a mission of this one.
void RudezeVozuzudCore::Unsetup(bool isQuittingGameplay) {
  InstantiatedList.clear();
  UIController->ClearList();
  UIController->HideList();
  TutController->Hide();
  StopAllRoutines();
  CameraFollow->SetEnabled(false);
  Joystick->SetActive(false);
  ShowSet(false);
}

void RudezeVozuzudCore::NextInteraction() {
  TutController->Hide();
  OnMissionDone.Invoke();
  StartRoutine(NextInteractionCRT());
}

Routine RudezeVozuzudCore::NextInteractionCRT() {
  co_await Seconds(0.5f);
  if (_currentInteraction > 0) UIController->UpdateList(_currentInteraction - 1);
  co_await RudezeVozuzudUIController::WaitForTouch();
  co_await Seconds(0.5f);
  UIController->HideList();  // also after a touch that came before the line was struck
  if (!InstantiatedList.empty()) InstantiatedList.back()->SetActive(false);
  // The index moves on even when a mission cannot be created, so a bad entry is passed over
  // instead of tried again.
  while (_currentInteraction < std::ssize(LvlInteractionList))
    if (CreateMission(LvlInteractionList[_currentInteraction++])) co_return;
  GameplayManager::Instance->GameWon();
}

bool RudezeVozuzudCore::CreateMission(InteractionType type) {
  LogInfo(type);
  const int index = static_cast<int>(type);
  if (index >= std::ssize(InteractionList) || index >= std::ssize(InteractionPositions)) {
    LogError("The mission ", type, " has no template or no place, and is left out");
    return false;
  }
  const Transform& place = *InteractionPositions[index];
  const Ref<Transform> parent = &GetTransform();
  const auto mission = ThisLevel::Spawn<RudezeVozuzudMissionBase>(InteractionList[index], place.GetPosition(),
                                                                  place.GetRotation(), parent);
  if (!mission) return false;
  const bool isLeaves = type == InteractionType::LeafBlowing;
  // The leaf mission's component sits on a child, so its parent is kept as the object to hide
  // later.
  InstantiatedList.push_back(isLeaves ? &mission->GetTransform().GetParent()->GetObject() : &mission->GetObject());

  using Core = RudezeVozuzudCore;
  // Indexed by the value of InteractionType, so the order here must match the enum, and a new type
  // needs its own entry.
  constexpr std::array kSetups{&Core::SetupBulbChange,       &Core::SetupWallDrill,  &Core::SetupLeafBlowing,
                               &Core::SetupCameraReposition, &Core::SetupUnclogPipe, &Core::SetupRestockVendingMachine,
                               &Core::SetupTrashSort};
  (this->*kSetups[index])(mission);
  TutController->GetTutPlaying(index, ThisLevel::GetIndex());
  return true;
}

void RudezeVozuzudCore::SetupIndoors(const Ref<RudezeVozuzudMissionBase>& interaction) {
  Joystick->SetActive(false);
  interaction->GetObject().SetActive(true);
  ShowSet(false);
}

void RudezeVozuzudCore::SetupCameraReposition(Ref<RudezeVozuzudMissionBase> interaction) {
  interaction->GetObject().SetActive(true);
  ShowSet(false);
  Cast<RudezeVozuzudRepositionCamera>(interaction)->Joystick = JoystickController;
}

void RudezeVozuzudCore::SetupLeafBlowing(Ref<RudezeVozuzudMissionBase> interaction) {
  Joystick->SetActive(true);
  interaction->GetTransform().GetParent()->GetObject().SetActive(true);
  ShowSet(true);
  Cast<RudezeVozuzudBlowLeaf>(interaction)->Joystick = JoystickController;
  CameraFollow->SetTarget(interaction->CameraPositionHolder);
  CameraFollow->SetEnabled(true);
}

// One flag drives both, so that the yard and the classroom are not shown together.
void RudezeVozuzudCore::ShowSet(bool isYard) {
  SchoolYardEnviroment->SetActive(isYard);
  ClassroomEnviroment->SetActive(!isYard);
}
