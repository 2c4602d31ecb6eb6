/*
 * Spawns the roll, points the camera at it and turns touches into jumps. The roll is set up either
 * on entering the menu or in Setup, and only Setup lets it move. Its events are passed on through
 * this controller, so listeners need not know which roll is current.
 */
#include "Games/DezezoViri/DezezoViriMainController.h"

#include "Engine/Scene/Time.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/ThisLevel.h"

using namespace engine;

DESCRIBE(DezezoViriCameraController, FIELDS(SourceTransform, TargetTransform, SmoothFactor))

void DezezoViriCameraController::SetTarget(const Ref<Transform>& target, bool applyPositionImmediately) {
  TargetTransform = target;
  if (target && applyPositionImmediately) SourceTransform->SetPosition(target->GetPosition());
}

void DezezoViriCameraController::OnFrame() {
  Super::OnFrame();
  Follow();
}

void DezezoViriCameraController::Follow() {
  if (!IsUpdatingInGameplay() || !TargetTransform) return;
  const Vector3 target = TargetTransform->GetPosition();
  // Each frame closes a share of the gap: a step of 0.02 with a factor of 5 covers a tenth of it.
  // A factor of 0 sticks to the target.
  SourceTransform->SetPosition(
      SmoothFactor > 0 ? Lerp(SourceTransform->GetPosition(), target, Time::Step * SmoothFactor) : target);
}

DESCRIBE(DezezoViriMainController, FIELDS(InputController, CameraController, CharacterTemplate, StartTransform))

void DezezoViriMainController::OnCreated() {
  InputController->OnTouch.AddListener({this, &Self::OnTouch});
  GameplayManager::Instance->OnMenuEntered.AddListener({this, &Self::OnMenuEntered});
}

void DezezoViriMainController::OnMenuEntered(bool shouldSetupGameplayInMenu) {
  if (shouldSetupGameplayInMenu) CustomSetup();
}

void DezezoViriMainController::CustomSetup() {
  CharacterInstanceObject =
      ThisLevel::Spawn(CharacterTemplate, StartTransform->GetPosition(), Quaternion::Identity, &GetTransform());
  CharacterInstance = CharacterInstanceObject->FindInChildren<DezezoViriCharacterController>();
  CharacterInstance->OnRollJump.AddListener({this, [this] { OnRollJump.Invoke(); }});
  CharacterInstance->OnRollBounce.AddListener({this, [this](bool isHigh) { OnRollBounce.Invoke(isHigh); }});
  CharacterInstance->OnRollLand.AddListener({this, [this] { OnRollLand.Invoke(); }});
  CharacterInstance->OnBouncerBoxHit.AddListener({this, [this] { OnBouncerBoxHit.Invoke(); }});
  CameraController->SetTarget(CharacterInstance->RollTransform, true);
}

void DezezoViriMainController::Setup() {
  // A roll made for the menu is used again; setting up twice would leave two in the scene.
  if (!GameplayManager::Instance->DidCallSetupFromMenu() || !CharacterInstance) {
    LogInfo("MainController - call from Setup");
    CustomSetup();
  }
  CharacterInstance->CanMove = true;
}

void DezezoViriMainController::OnTouch(Vector3 position) {
  if (CharacterInstance) CharacterInstance->Jump();
}

void DezezoViriMainController::Stop() {
  // The camera lets go first, so the roll runs out of view after a win. After a loss it halts at
  // once, or on landing.
  CameraController->SetTarget(nullptr, false);
  CharacterInstance->Stop(GameplayManager::Instance->IsGameWon());
}

void DezezoViriMainController::Unsetup(bool isQuittingGameplay) {
  CameraController->SetTarget(nullptr, false);
  CharacterInstanceObject = nullptr;
  // With no instance left, the next Setup is bound to spawn a new roll, and touches until then do
  // nothing.
  CharacterInstance = nullptr;
}
