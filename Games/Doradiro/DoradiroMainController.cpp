/*
 * Ties the player, the enemies and the phone's vibration to the course of a level. The main
 * controller spawns the player and the target controller builds the enemies, both from the level's
 * template. The vibration controller then hooks itself to the bodies that these two made, so its
 * Setup has to follow theirs. Releases of the joystick are passed on through
 * OnJoystickReleasedEvent.
 */
#include "Games/Doradiro/DoradiroMainController.h"

#include "Games/Doradiro/DoradiroEntities.h"
#include "Games/Doradiro/DoradiroTime.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/InputManagers.h"
#include "ZidFramework/Core/ThisLevel.h"
#include "ZidFramework/Meta/Vibration.h"

using namespace engine;

DESCRIBE(DoradiroMainController, FIELDS(TimeController, DestroyAllBulletsOnWin))

void DoradiroMainController::OnCreated() {
  Super::OnCreated();
  // Subscribed once at creation and not per level, so releases outside play arrive as well and the
  // handler has to filter them.
  Joystick->OnJoystickReleased.AddListener({this, &Self::OnJoystickReleased});
}

void DoradiroMainController::OnJoystickReleased() {
  if (GameplayManager::Instance->IsInGameplay()) OnJoystickReleasedEvent.Invoke();
}

void DoradiroMainController::Setup() { SpawnPlayer(ThisLevel::GetData<LevelDataTemplateSerializable>().Template); }

void DoradiroMainController::Stop() {
  // Bullets are cleared only after a win; when a level stops in any other way they are left as
  // they are.
  if (!DestroyAllBulletsOnWin || !GameplayManager::Instance->IsGameWon()) return;
  for (const auto& bullet : FindAllInScenes<DoradiroBullet>()) Destroy(&bullet->GetObject());
}

DESCRIBE(DoradiroTargetController, FIELDS(EnemyPercentageKilledThreshold))

void DoradiroTargetController::Setup() {
  Super::Setup();
  BuildLevel(ThisLevel::GetData<LevelDataTemplateSerializable>().Template, EnemyPercentageKilledThreshold);
  // When no kill is required, the count of 0 already meets the goal, so it is reported here
  // without waiting for a kill. The report comes a frame later, after whatever else is set up in
  // this frame.
  if (RequiredKillCount < 1) ThisLevel::Run(this, CRT());
}

Routine DoradiroTargetController::CRT() {
  co_await NextFrame();
  OnPlayerKilledEnemyCountChanged(0);
}

DESCRIBE(DoradiroDoorController)

DESCRIBE(DoradiroVibrationController, FIELDS(MainController, TargetController, PlayerDieVibrationType,
                                             EnemyDieVibrationType, PlayerFireBulletVibrationType))

void DoradiroVibrationController::Setup() {
  // PlayerInstance is used unchecked, so the player must have been spawned by now.
  MainController->PlayerInstance->OnDie.AddListener({this, &Self::OnPlayerDie});
  MainController->PlayerInstance->OnBulletFiredAtPosition.AddListener({this, &Self::OnPlayerBulletFired});
  // Walks the roster once: an empty one adds no listeners, and an enemy that joins it later dies
  // without a vibration.
  for (const auto& enemy : TargetController->AllAgents) enemy->GetBody().OnDie.AddListener({this, &Self::OnEnemyDie});
}

void DoradiroVibrationController::OnPlayerDie(Vector3) { VibrationManager::Instance->Vibrate(PlayerDieVibrationType); }
void DoradiroVibrationController::OnEnemyDie(Vector3) { VibrationManager::Instance->Vibrate(EnemyDieVibrationType); }
void DoradiroVibrationController::OnPlayerBulletFired(Vector3) {
  VibrationManager::Instance->Vibrate(PlayerFireBulletVibrationType);
}
