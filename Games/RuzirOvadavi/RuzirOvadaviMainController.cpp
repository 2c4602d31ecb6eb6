/*
 * Runs a level in which a crowd walks along a road over traps. Setup spawns the level and hands
 * its navigation data, paths and events to the dummies, the camera and the display. Each update
 * first finds the foremost dummy, which decides the camera's target, the progress and the current
 * trap zone, and then passes a press to that zone. A change of zone is sent out as an event, which
 * drives both the tutorial and the arrows.
 */
#include "Games/RuzirOvadavi/RuzirOvadaviMainController.h"

#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/PrimaryPointer.h"
#include "ZidFramework/Core/ThisLevel.h"

using namespace engine;

DESCRIBE(RuzirOvadaviMainController, FIELDS(CameraController, UiController))

void RuzirOvadaviMainController::Setup() {
  Super::Setup();
  // Cleared so that the first zone reached in the new level counts as a change and is announced.
  _currentZone = nullptr;
  LevelInstance =
      ThisLevel::SpawnTemplate<RuzirOvadaviLevelController>(Vector3::Zero, Quaternion::Identity, Ref(&GetTransform()));
  if (!LevelInstance) return;
  if (LevelInstance->Platforms.empty()) LogError("Level ", ThisLevel::GetIndex() + 1, " has no platforms");
  Navigation::RemoveAll();
  Navigation::Add(LevelInstance->NavMeshData->NavMeshData);
  ThisLevel::AtEnd(&Navigation::RemoveAll);
  ThisLevel::Listen(*RuzirOvadaviDummyController::OnDummyDied, {this, &Self::DummyDiedListener});
  ThisLevel::Listen(LevelInstance->OnGoalReached, {this, &Self::LevelInstance_OnGoalReached});
  CameraController->Level = LevelInstance;
  CameraController->FollowTransform = nullptr;
  CameraController->SnapToOriginalPositionRotation();
  // Each dummy draws a path of its own. The dummies must be on the shared list by now, or they get
  // no path and aren't counted below.
  for (const auto& dummy : *RuzirOvadaviDummyController::Dummies) dummy->PathfindingQueue = LevelInstance->DrawPath();
  UiController->SetVisible(true);
  UiController->SetRemainingDummies(static_cast<int>(RuzirOvadaviDummyController::Dummies->size()));
}

void RuzirOvadaviMainController::Unsetup(bool isQuittingGameplay) {
  Super::Unsetup(isQuittingGameplay);
  UiController->SetVisible(false);
}

void RuzirOvadaviMainController::CustomUpdate() {
  if (LevelInstance) FollowLeader();
  if (_currentZone && PrimaryPointer::IsPressed()) _currentZone->Trigger();
}

void RuzirOvadaviMainController::FollowLeader() {
  // Starts on platform -1 with factor 0. Points compare by platform and then by factor, so
  // platform 2 at 0.1 beats platform 1 at 0.9, and a dummy on no platform can't lead.
  RuzirOvadaviLevelController::RoadPoint lead;
  for (const auto& dummy : *RuzirOvadaviDummyController::Dummies) {
    const auto point = LevelInstance->GetClosestPlatformPoint(dummy->GetTransform().GetPosition());
    if (point <= lead) continue;
    lead = point;
    CameraController->FollowTransform = &dummy->GetTransform();
  }
  if (lead.PlatformIndex < 0) return;
  // Halfway along the platform with index 1 of 4, this is (0.5 + 1) / 4 = 0.375.
  UiController->SetLevelProgress((lead.Factor + lead.PlatformIndex) / LevelInstance->Platforms.size());
  const auto zone = LevelInstance->Platforms[lead.PlatformIndex]->GetZoneForPosition(lead.Factor);
  // Where the leader is in no zone, the last one stays current and a tap still goes to it.
  if (!zone || zone == _currentZone) return;
  _currentZone = zone;
  OnTrapZoneChanged.Invoke(zone);
}

void RuzirOvadaviMainController::DummyDiedListener() {
  // The number comes from the shared list, so the win depends on the last dummy being off that
  // list when this event fires.
  const int count = static_cast<int>(RuzirOvadaviDummyController::Dummies->size());
  UiController->SetRemainingDummies(count);
  if (count == 0) GameplayManager::Instance->GameWon();
}

void RuzirOvadaviMainController::LevelInstance_OnGoalReached(const Ref<RuzirOvadaviDummyController>& dummy) {
  CameraController->GameOverOutro(*dummy);
  GameplayManager::Instance->GameOver();
}

DESCRIBE(RuzirOvadaviTutorialController, FIELDS(Canvas), OPERATIONS(Display))

void RuzirOvadaviTutorialController::Setup() {
  Super::Setup();
  _wasDisplayed = false;
  if (ThisLevel::GetIndex() == 0)
    ThisLevel::Listen(FindInScenes<RuzirOvadaviMainController>()->OnTrapZoneChanged,
                      {this, &Self::MainController_OnTrapZoneChanged});
}

void RuzirOvadaviTutorialController::MainController_OnTrapZoneChanged(const Ref<RuzirOvadaviTrapZone>&) {
  if (!std::exchange(_wasDisplayed, true)) Display();
}

void RuzirOvadaviTutorialController::Display() {
  Canvas->SetEnabled(true);
  Time::Scale = 0;
}

void RuzirOvadaviTutorialController::CustomUpdate() {
  // The enabled canvas is itself the mark of the pause. The press isn't used up here, so the main
  // controller can act on it too.
  if (!Canvas->IsEnabled()) return;
  const bool isDone = PrimaryPointer::IsPressed();
  Time::Scale = isDone ? 1 : 0;  // in each frame, since the end of a pause sets it to 1
  Canvas->SetEnabled(!isDone);
}

void RuzirOvadaviTutorialController::Unsetup(bool isQuittingGameplay) {
  Super::Unsetup(isQuittingGameplay);
  Canvas->SetEnabled(false);
}

DESCRIBE(RuzirOvadaviTrapIndicatorController, FIELDS(ArrowTemplate))

void RuzirOvadaviTrapIndicatorController::Setup() {
  ThisLevel::Listen(FindInParents<RuzirOvadaviMainController>()->OnTrapZoneChanged,
                    {this, &Self::TrapZoneChangeListener});
}

void RuzirOvadaviTrapIndicatorController::TrapZoneChangeListener(const Ref<RuzirOvadaviTrapZone>& zone) {
  // The listener moves along with the zone, so an old zone can't refresh the arrows. Null just
  // removes it and leaves the arrows hidden.
  if (_currentZone) _currentZone->OnTriggered.RemoveListener({this, &Self::ZoneTriggerListener});
  _currentZone = zone;
  if (zone) zone->OnTriggered.AddListener({this, &Self::ZoneTriggerListener});
  ZoneTriggerListener();
}

void RuzirOvadaviTrapIndicatorController::ZoneTriggerListener() {
  // Arrows are kept and reused from the front: after a zone with three traps, one with two moves
  // the first two and leaves the third hidden.
  for (const Ref<SceneObject>& arrow : _arrowInstances) arrow->SetActive(false);
  if (!_currentZone) return;
  std::size_t shown = 0;
  for (const Ref<RuzirOvadaviTrap>& trap : _currentZone->GetTraps()) {
    if (!trap || !trap->CanBeTriggered) continue;
    if (shown == _arrowInstances.size()) _arrowInstances.push_back(Copy(ArrowTemplate));
    SceneObject& arrow = *_arrowInstances[shown++];
    arrow.GetTransform().SetPosition(trap->GetTransform().GetPosition());
    arrow.SetActive(true);
  }
}

DESCRIBE(RuzirOvadaviGameplayUi, FIELDS(ProgressSlider, RemainingText, Canvas))
