/*
 * Passes joystick and drag input to the player's runner and draws the camera back while his ladder
 * grows. Setup() spawns him and listens to his ladder events. Those events only set camera targets
 * and a speed; CustomUpdate() does the moving, a part of the way in each step.
 */
#include "Games/VavaReriv/VavaRerivMainController.h"

#include "Engine/Platform/Screen.h"
#include "Engine/Scene/Time.h"
#include "Games/VavaReriv/VavaRerivLadders.h"
#include "Games/VavaReriv/VavaRerivLevel.h"
#include "Games/VavaReriv/VavaRerivRunners.h"
#include "ZidFramework/Core/FollowTargetTransformController.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/InputManagers.h"
#include "ZidFramework/Core/ThisLevel.h"

using namespace engine;

DESCRIBE(VavaRerivMainController,
         FIELDS(PlayerTemplate, FollowTargetController, Joystick, CameraTransform, CameraZOffsetPerStack,
                CameraYOffsetPerStack, CameraZLerpFactor, CameraYLerpFactor),
         OPERATIONS(OnDragChangedDeltaFromLastMove, OnDraggedSideways, OnJoystickReleased))

void VavaRerivMainController::OnCreated() {
  // Added once, not per level, so input can arrive while there is no player; the handlers check
  // for that.
  Joystick->OnJoystickDeltaChanged.AddListener({this, &Self::OnJoystickDeltaChanged});
  Joystick->OnJoystickReleased.AddListener({this, &Self::OnJoystickReleased});
}

void VavaRerivMainController::Setup() {
  Super::Setup();
  ThisLevel::Restore(CameraTransform);
  // ReturnCamera() overwrites this factor during play.
  ThisLevel::Restore(this, &Self::CameraZLerpFactor);
  // Target and start are equal at first, so the camera rests until a ladder event. Later targets
  // count from the start values and don't add up.
  CameraZTransformTarget = _initialCameraZPos = CameraTransform->GetLocalPosition().z;
  CameraYTransformTarget = _initialCameraYPos = CameraTransform->GetLocalPosition().y;

  // Spawn point 0 is the player's. Without a runner the rest is skipped, and PlayerInstance stays
  // null for the checks elsewhere.
  PlayerInstance = Cast<VavaRerivPlayerController>(VavaRerivEntityController::Spawn(PlayerTemplate, 0));
  if (!PlayerInstance) return;
  _buildLadderController = PlayerInstance->Find<VavaRerivPlayerBuildLadderController>();
  ThisLevel::Follow(FollowTargetController, PlayerInstance->RootTransform);
  FollowTargetController->ApplyInstant();

  // Only the player's own controller is heard, so the enemies' ladders don't move the camera.
  ThisLevel::Listen(_buildLadderController->OnLadderStackItemCountChanged,
                    {this, &Self::OnLadderStackItemCountChanged});
  ThisLevel::Listen(PlayerInstance->OnStartClimbingLadder, {this, &Self::OnStartClimbingLadder});
  ThisLevel::Listen(_buildLadderController->OnLadderBuildFinished, {this, &Self::OnLadderBuildFinished});
}

void VavaRerivMainController::Unsetup(bool isQuittingGameplay) {
  Super::Unsetup(isQuittingGameplay);
  PlayerInstance = nullptr;
}

// ------------------------------------------------------------------------------------------------------------ steering

bool VavaRerivMainController::IsSteerable() const {
  return PlayerInstance && GameplayManager::Instance->IsInGameplay();
}

void VavaRerivMainController::OnJoystickDeltaChanged(Vector2 delta) {
  // Recorded even when he can't be steered, so a finger held down since before play doesn't count
  // as a new push.
  const bool wasPushed = std::exchange(_isJoystickPushed, delta != Vector2());
  if (!IsSteerable()) return;
  if (!wasPushed) PlayerInstance->InputEnabled = true;  // he turned around while no finger was down
  PlayerInstance->SetMoveDirection(delta);
}

void VavaRerivMainController::OnJoystickReleased() {
  if (PlayerInstance) PlayerInstance->InputEnabled = true;
}

void VavaRerivMainController::OnDragChangedDeltaFromLastMove(const Vector3& delta) {
  // A drag of 108 pixels on a screen 1080 wide gives 0.1, whatever the resolution.
  OnDraggedSideways(delta.x / Screen::Width);
}

void VavaRerivMainController::OnDraggedSideways(float way) {
  if (IsSteerable()) PlayerInstance->RotateDeltaXLocal(way);
}

// ---------------------------------------------------------------------------------------------------------- the camera

void VavaRerivMainController::OnLadderStackItemCountChanged(int count) {
  // With the default offsets the first human moves the target by -3 in z and 1 in y, the fifth by
  // -9 and 3.
  CameraZTransformTarget = _initialCameraZPos + CameraZOffsetPerStack * (count + 1);
  CameraYTransformTarget = _initialCameraYPos + CameraYOffsetPerStack * (count + 1);
}

// Called with 1 when the climb starts, for a slow return, and with 5 when the build ends, also if
// the pile fell short. The speed in y stays as it is.
void VavaRerivMainController::ReturnCamera(float zLerpFactor) {
  CameraZTransformTarget = _initialCameraZPos;
  CameraYTransformTarget = _initialCameraYPos;
  CameraZLerpFactor = zLerpFactor;
}

void VavaRerivMainController::CustomUpdate() {
  const Vector3 place = CameraTransform->GetLocalPosition();
  // Covers a share of what is left: a step of 0.02 s at factor 5 takes 10 percent, at factor 1
  // only 2, so the camera slows as it nears its target.
  CameraTransform->SetLocalPosition({place.x, Lerp(place.y, CameraYTransformTarget, Time::Step * CameraYLerpFactor),
                                     Lerp(place.z, CameraZTransformTarget, Time::Step * CameraZLerpFactor)});
}
