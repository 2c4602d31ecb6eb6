/*
 * Starts a level with the player's rider, its steering and a camera that shifts with the height of
 * the column, and settles the level's coins at the end. Setup spawns the rider and connects it.
 * After that a change in its cube count only sets a target, and CustomUpdate eases the camera
 * towards it. The payout works apart from this: it notes the balance in its own Setup and reads
 * the rider's multiplier in Stop, so that multiplier must be final by then.
 */
#include "Games/RuvarEvuva/RuvarEvuvaMainController.h"

#include "Engine/Scene/Time.h"
#include "Games/RuvarEvuva/RuvarEvuvaCubes.h"
#include "Games/RuvarEvuva/RuvarEvuvaEntityController.h"
#include "ZidFramework/Core/FollowTargetTransformController.h"
#include "ZidFramework/Core/InputManagers.h"
#include "ZidFramework/Core/PrimaryPointer.h"
#include "ZidFramework/Core/ThisLevel.h"
#include "ZidFramework/Geometry/StraightRunnerLevel.h"
#include "ZidFramework/Meta/Currency.h"

using namespace engine;

DESCRIBE(RuvarEvuvaMainController, FIELDS(PlayerTemplate, FollowTargetController, LevelController, InputController,
                                          StartTransform, CameraTransform, CameraZOffsetPerStack, CameraZLerpFactor))

void RuvarEvuvaMainController::Setup() {
  Super::Setup();
  PlayerInstance = ThisLevel::Spawn<RuvarEvuvaEntityController>(PlayerTemplate, StartTransform->GetPosition(),
                                                                StartTransform->GetRotation());
  FollowTargetController->FollowMode = FollowTargetTransformController::FollowType::Z;
  ThisLevel::Follow(FollowTargetController, PlayerInstance->InitialFollowTransform);
  PlayerInstance->Setup(LevelController->FinishLineTransform->GetPosition().z, 0);
  PlayerInstance->OnCurrentStackItemCountChanged.AddListener({this, &Self::OnStackItemCountChanged});
  SteerByDrag(InputController, {PlayerInstance, &RuvarEvuvaEntityController::MoveDeltaXLocal});
  ThisLevel::AtEnd(&RuvarEvuvaCubePickup::DestroyAllReferences);
  CameraZTransformTarget = 0;
  CameraTransform->SetLocalPosition(Vector3::Zero);
}

void RuvarEvuvaMainController::OnStackItemCountChanged(int count) {
  CameraZTransformTarget = CameraZOffsetPerStack * std::max(count - 1, 0);
}

void RuvarEvuvaMainController::CustomUpdate() {
  Vector3 position = CameraTransform->GetLocalPosition();
  // With a factor of 5 and a step of 0.02 seconds, an update covers a tenth of what is left, so
  // the camera slows down as it arrives.
  position.z = Lerp(position.z, CameraZTransformTarget, Time::Step * CameraZLerpFactor);
  CameraTransform->SetLocalPosition(position);
}

DESCRIBE(RuvarEvuvaPlayerController, FIELDS(Entity))

// ---------------------------------------------------------------------------------------------------------- the payout

DESCRIBE(RuvarEvuvaCurrencyController, FIELDS(MultiplierText, CurrencyText))

int RuvarEvuvaCurrencyController::GetPayout(int earned, float multiplier) {
  constexpr float kSlack = 0.001f;  // 1.2 + 0.2 is a little more than 1.4
  // Ten coins at a hair over 1.4 would round up to 15; the slack brings them to 14. A real
  // fraction still rounds up: 3 coins at 1.2 make 3.6 and pay 4.
  return CeilToInt(multiplier * earned - kSlack);
}

void RuvarEvuvaCurrencyController::Setup() {
  CurrencyOnLevelStart = CurrencyController::Instance->GetCurrentCurrency();
}

void RuvarEvuvaCurrencyController::Stop() {
  const float multiplier = FindInScenes<RuvarEvuvaPlayerController>()->Entity->EndGameMultiplier;
  const int paid = GetPayout(CurrencyController::Instance->GetCurrentCurrency() - CurrencyOnLevelStart, multiplier);
  // The multiplied sum replaces what was earned instead of adding to it: going from 100 to 130 at
  // 1.4 ends at 100 + 42.
  CurrencyController::Instance->SetCurrentCurrency(CurrencyOnLevelStart + paid);
  MultiplierText->Text = ToText(multiplier, 1) + "X";
  CurrencyText->SetNumber(paid);
}

DESCRIBE(RuvarEvuvaColorData, FIELDS(Color, Material, TrailMaterial, StackItemMaterial, StackItemGradientMaterial))
DESCRIBE(RuvarEvuvaVisualController, FIELDS(ColorDataList))
