/*
 * Sets up a race between a player steered by dragging and a row of rivals, dresses the runners and
 * swings the camera. Player and rivals share one runner class and are told apart by the flag given
 * to its Setup. The visual controller reads the runners that the other two controllers spawned, so
 * it has to be set up after both. The camera's swing runs as a routine, and Unsetup undoes it.
 */
#include "Games/DirezodUre/DirezodUreMainController.h"

#include <algorithm>

#include "Engine/Platform/Screen.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/ThisLevel.h"
#include "ZidFramework/Core/Utilities.h"
#include "ZidFramework/Play/Motions.h"

using namespace engine;

DESCRIBE(DirezodUreMainController, FIELDS(PlayerTemplate, FollowTargetController, LevelController, InputController,
                                          StartTransform, UseTotalDeltaInput))

void DirezodUreMainController::OnCreated() {
  // Only one of the two events gets the listener, and the choice falls at creation; changing
  // UseTotalDeltaInput later has no effect.
  auto& event =
      UseTotalDeltaInput ? InputController->OnDragChangedDelta : InputController->OnDragChangedDeltaFromLastMove;
  event.AddListener({this, &Self::OnDrag});
}

void DirezodUreMainController::OnDrag(const Vector3& delta) {
  // Drags outside play are dropped, which also covers the time before a runner exists. The delta
  // becomes a share of the screen's width, 270 on a width of 1080 being 0.25, so a swipe counts
  // alike on any resolution.
  if (GameplayManager::Instance->IsInGameplay())
    PlayerInstance->MoveDeltaXLocal(delta.x / static_cast<float>(Screen::Width));
}

void DirezodUreMainController::Setup() {
  PlayerInstance = ThisLevel::Spawn<DirezodUrePlayerController>(PlayerTemplate, StartTransform->GetPosition(),
                                                                StartTransform->GetRotation());
  ThisLevel::Follow(FollowTargetController, PlayerInstance->RootTransform);
  PlayerInstance->Setup(LevelController, true, StartTransform);
}

void DirezodUreMainController::Stop() { PlayerInstance->Stop(GameplayManager::Instance->IsGameWon(), true); }

// -------------------------------------------------------------------------------------------------------------- rivals

DESCRIBE(DirezodUreEnemyMainController, FIELDS(EnemyTemplate, LevelController, EnemyCount, EnemySpawnTransforms))

void DirezodUreEnemyMainController::Setup() {
  const int places = static_cast<int>(EnemySpawnTransforms.size());
  // A shortage of places is logged but doesn't stop the race: five rivals with three places become
  // three, on entries 0 to 2.
  if (EnemyCount > places) LogError("There are ", EnemyCount, " rivals, but places for only ", places);
  for (int i = 0; i < std::min(EnemyCount, places); ++i) {
    const Ref<Transform>& spawn = EnemySpawnTransforms[i];
    // Setup only appends, so the list must be empty when a level begins.
    EnemyInstanceList.push_back(
        ThisLevel::Spawn<DirezodUrePlayerController>(EnemyTemplate, spawn->GetPosition(), spawn->GetRotation()));
    EnemyInstanceList.back()->Setup(LevelController, false, spawn);
  }
}

void DirezodUreEnemyMainController::Stop() {
  // Rivals get the same two values however the race ended, whereas the player is given the actual
  // result.
  for (const auto& rival : EnemyInstanceList) rival->Stop(true, false);
}

// --------------------------------------------------------------------------------------------------------------- looks

DESCRIBE(DirezodUreVisualController, FIELDS(MainController, EnemyController, RandomizeMaterials, MaterialList,
                                            UseHeadgear, UseHumanoidMaterialOnHeadgear, UsePlayerMaterialOnHeadgear,
                                            PlayerSpecificHeadgear, HeadgearTemplateList))

void DirezodUreVisualController::Setup() {
  // Empty lists only cause a warning. The runners then keep their materials, and PutOn ignores the
  // null that draw returns for hats.
  if (RandomizeMaterials && MaterialList.empty()) LogWarning("The rivals have no materials to draw from");
  if (UseHeadgear && HeadgearTemplateList.empty()) LogWarning("The runners have no headgear to draw from");
  // Each list has a bag of its own, because Draw is given that list's size. Both bags live for
  // this call only, so no draws carry over into the next level.
  ShuffleBag materials, hats;
  const auto draw = [](ShuffleBag& bag, const auto& list) {
    return list.empty() ? nullptr : list[bag.Draw(static_cast<int>(list.size()))];
  };
  for (const auto& rival : EnemyController->EnemyInstanceList) {
    // The list is checked here as well, or the null from an empty draw would be set as the rival's
    // material.
    if (RandomizeMaterials && !MaterialList.empty())
      rival->MainRenderer->SetSharedMaterial(draw(materials, MaterialList));
    // The hat must come after the material, because PutOn copies whatever MainRenderer holds at
    // that moment.
    if (UseHeadgear) PutOn(draw(hats, HeadgearTemplateList), *rival, UseHumanoidMaterialOnHeadgear);
  }
  // The player's own headgear goes before a drawn one, and nothing is taken from the bag then.
  // Otherwise the player draws from the same bag as the rivals. The body's material needs both
  // flags here, but only the first for rivals.
  if (UseHeadgear)
    PutOn(PlayerSpecificHeadgear ? PlayerSpecificHeadgear : draw(hats, HeadgearTemplateList),
          *MainController->PlayerInstance, UseHumanoidMaterialOnHeadgear && UsePlayerMaterialOnHeadgear);
}

void DirezodUreVisualController::PutOn(const Ref<SceneObject>& headgear, const DirezodUrePlayerController& runner,
                                       bool isOfBodyMaterial) {
  if (!headgear) return;
  const Ref<Transform>& head = runner.HeadgearReferenceTransform;
  // The head becomes the hat's parent, so the hat moves along with it.
  const Ref<SceneObject> hat = Copy(headgear, head->GetPosition(), head->GetRotation(), head);
  if (isOfBodyMaterial) SetHatMaterial(runner.MainRenderer->GetSharedMaterial(), hat);
}

void DirezodUreVisualController::SetHatMaterial(const Ref<Material>& targetMaterial,
                                                const Ref<SceneObject>& hatObject) {
  // Only the one renderer found here is repainted, though in all its slots; a hat without any
  // keeps its look.
  const Ref<Renderer> renderer = hatObject->FindInChildren<Renderer>();
  if (!renderer) return;
  for (int slot = 0; slot < std::ssize(renderer->Materials); ++slot) renderer->SetSharedMaterial(targetMaterial, slot);
}

// -------------------------------------------------------------------------------------------------------------- camera

DESCRIBE(DirezodUreCameraController, FIELDS(CameraMainTransform, StopRotation, StopRotationTime, StopRotationCurve))

Routine DirezodUreCameraController::RotationCRT() {
  // The swing is relative to where the camera stands now: from (20, 0, 0), a StopRotation of (0,
  // 180, 0) ends at (20, 180, 0). Working in angles allows a full round of 360, which as a
  // quaternion would equal no turn.
  const Vector3 start = CameraMainTransform->GetLocalEuler();
  const auto turn = [this](const Vector3& angles) { CameraMainTransform->SetLocalEuler(angles); };
  Routine swing = Glide(StopRotationTime, StopRotationCurve, start, start + StopRotation, turn);
  co_await std::move(swing);
}

void DirezodUreCameraController::Unsetup(bool isQuittingGameplay) {
  // The swing is stopped before the reset, or its next step would turn the camera away again.
  StopRoutines("RotationCRT");
  CameraMainTransform->SetLocalRotation(_initialRotation);
}
