/*
 * Builds the level and the creature and passes input on to the creature during gameplay. Joystick
 * changes go both to the creature, as velocity, and to the tap detector, which uses them to tell a
 * tap from a drag.
 */
#include "Games/VuvavodOro/VuvavodOroMainController.h"

#include "Engine/Platform/Log.h"
#include "Engine/Scene/Time.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/ThisLevel.h"

using namespace engine;

DESCRIBE(LevelDataSerializable_VuvavodOro, FIELDS(LevelTemplate, NavMeshData))
DESCRIBE(LevelDataSO_VuvavodOro, FIELDS(LevelDataSerializable))

DESCRIBE(VuvavodOroTapInputManager, FIELDS(TapTimeWindow))

void VuvavodOroTapInputManager::OnTouchBegan(const Vector3& screenSpacePosition) { _touchBeginTime = Time::Now; }

void VuvavodOroTapInputManager::OnTouchEnded(const Vector3& screenSpacePosition) {
  // With a window of 0.2, a touch from 10.0 to 10.15 s is a tap and one until 10.25 s isn't.
  if (!_joystickMoved && Time::Now <= _touchBeginTime + TapTimeWindow) OnTap.Invoke(screenSpacePosition);
}

DESCRIBE(VuvavodOroMainController,
         FIELDS(PlayerTemplate, FollowTargetController, Joystick, TapInputController, CameraTransform))

void VuvavodOroMainController::OnCreated() {
  // Connected before Setup has spawned a creature, so the handlers check IsPlayed first.
  Joystick->OnJoystickDeltaChanged.AddListener({this, &Self::OnJoystickDeltaChanged});
  Joystick->OnJoystickDeltaChanged.AddListener(
      {TapInputController, &VuvavodOroTapInputManager::OnJoystickDeltaChanged});
  Joystick->OnJoystickReleased.AddListener({TapInputController, &VuvavodOroTapInputManager::OnJoystickReleased});
  TapInputController->OnTap.AddListener({this, &Self::OnTap});
}

void VuvavodOroMainController::Setup() {
  if (const auto level = ThisLevel::GetData<LevelDataSerializable_VuvavodOro>().LevelTemplate) {
    LevelInstance = ThisLevel::Spawn(level);
  } else {
    // The creature is still spawned without a level.
    LogError("The level has no LevelTemplate");
  }
  PlayerInstance = ThisLevel::Spawn<VuvavodOroPlayerController>(PlayerTemplate, Vector3(), Quaternion::Identity);
  ThisLevel::Follow(FollowTargetController, &PlayerInstance->GetTransform());
  // Needs the target that was set just above.
  FollowTargetController->ApplyInstant();
}

bool VuvavodOroMainController::IsPlayed() const { return PlayerInstance && GameplayManager::Instance->IsInGameplay(); }

void VuvavodOroMainController::OnJoystickDeltaChanged(Vector2 delta) {
  if (IsPlayed()) PlayerInstance->SetVelocity(delta);
}

void VuvavodOroMainController::OnTap(Vector3 screenPos) {
  // The position isn't used: a tap counts wherever it lands.
  if (IsPlayed()) PlayerInstance->ChangeHiddenState(false);
}
