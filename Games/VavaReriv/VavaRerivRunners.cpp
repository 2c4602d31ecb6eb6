/*
 * Takes runners across a floor, up a ladder and onto the next floor, by one state that both
 * controller classes read and write. The base class owns the climb, the push off its top and the
 * landing, and its physics step carries them out. The player's class runs that step first, then
 * adds running and the walk to the ladder. ClimbLadder must come before ApproachLadder, which
 * needs its destination. After a landing the player stands until a call such as EnableMovement
 * makes him roam again.
 */
#include "Games/VavaReriv/VavaRerivRunners.h"

#include "Engine/Physics/Collision.h"
#include "Engine/Physics/Physics.h"
#include "Engine/Physics/Rigidbody.h"
#include "Engine/Scene/Time.h"
#include "Games/VavaReriv/VavaRerivHumans.h"
#include "Games/VavaReriv/VavaRerivLevel.h"
#include "ZidFramework/Components/AnimatorComponents.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/ThisLevel.h"

using namespace engine;

// -------------------------------------------------------------------------------------------------------- every runner

DESCRIBE(VavaRerivEntityController,
         FIELDS(MainRigidbody, RootTransform, RotationTransform, AnimationController, TrailController, Speed,
                UnscaledSpeed, AnimationSpeedFactor, MaxAnimationSpeedFactor, MoveDirection, DeltaDirectionRotFactor,
                ClimbJumpHeight, ClimbedPushFactor, FloorLayerMask, OtherPlayerLayerMask, InputEnabled),
         OPERATIONS(TurnAround, EnableMovement, StopMovement))

Ref<VavaRerivEntityController> VavaRerivEntityController::Spawn(const Ref<SceneObject>& original, int spawnPoint) {
  const Ref<Transform> start = ThisLevel::GetData<LevelDataSerializable_VavaReriv>().GetSpawnPoint(spawnPoint);
  if (!start) return nullptr;
  const auto runner = ThisLevel::Spawn<VavaRerivEntityController>(original, start->GetPosition(), start->GetRotation());
  runner->LevelController = VavaRerivLevelController::Instance.Get();
  runner->LevelData = runner->LevelController->LevelTemplateData;
  return runner;
}

void VavaRerivEntityController::OnEnabled() {
  GameplayManager::Instance->OnGameWon.AddListener({this, &Self::OnGameWon});
  GameplayManager::Instance->OnGameOver.AddListener({this, &Self::OnGameOver});
}

void VavaRerivEntityController::OnDisabled() {
  // The manager may be gone by the time a runner is disabled, so it is tested before the listeners
  // are taken off.
  const Ref<GameplayManager> manager = GameplayManager::Instance.GetStored();
  if (!manager) return;
  manager->OnGameWon.RemoveListener({this, &Self::OnGameWon});
  manager->OnGameOver.RemoveListener({this, &Self::OnGameOver});
}

void VavaRerivEntityController::OnGameWon(int levelIndex) {
  CurrentStateType = StateType::Won;
  StopMovement();
}

void VavaRerivEntityController::OnGameOver(int levelIndex) {
  CurrentStateType = StateType::Dead;
  StopMovement();
}

float VavaRerivEntityController::GetCurrentSpeed() const { return Time::Scale < 1 ? UnscaledSpeed : Speed; }

void VavaRerivEntityController::Move() {
  if (CurrentStateType == StateType::Idle) {
    CurrentStateType = StateType::Moving;
    if (AnimationController) AnimationController->Move();
  }
  SetAnimationSpeed();
}

// With the defaults, 5 metres per second give 5 * 0.2 = 1, and the cap of 2 is reached at 10.
void VavaRerivEntityController::SetAnimationSpeed() {
  if (AnimationController)
    AnimationController->SetSpeed(std::min(GetCurrentSpeed() * AnimationSpeedFactor, MaxAnimationSpeedFactor));
}

// Reverses the run on the ground plane and takes the input away. The time is noted just for a turn
// made while input was still on, so that further turns don't prolong the wait in SetMoveDirection.
void VavaRerivEntityController::TurnAround() {
  if (std::exchange(InputEnabled, false)) _turnedAroundAt = Time::Now;  // beyond an edge he turns at every step
  MoveDirection = {-MoveDirection.x, MoveDirection.y, -MoveDirection.z};
}

void VavaRerivEntityController::StandStill() {
  if (AnimationController) AnimationController->Idle();
  MainRigidbody->SetVelocity({});
}

void VavaRerivEntityController::EnableMovement() {
  CurrentStateType = StateType::Idle;
  StandStill();
}

void VavaRerivEntityController::StopMovement() {
  InputEnabled = false;
  StandStill();
  SetEnabled(false);
}

void VavaRerivEntityController::StartBuildingLadder() {
  if (std::exchange(CurrentStateType, StateType::BuildingLadder) != StateType::BuildingLadder) StandStill();
}

// The first call fixes the destination; calls made while the runner is on its way are ignored,
// even with another position.
void VavaRerivEntityController::ClimbLadder(const Vector3& nextToLadderPos) {
  if (std::exchange(CurrentStateType, StateType::MovingToLadder) == StateType::MovingToLadder) return;
  _targetDestination = nextToLadderPos;
  if (AnimationController) AnimationController->Move();
  SetAnimationSpeed();
}

// Needs the destination that ClimbLadder stored, since value() throws without one. The spot counts
// as reached within nearEnough or one step's travel, whichever is longer: at speed 10 and a step
// of 0.02 seconds that is 0.2 rather than the player's 0.1.
bool VavaRerivEntityController::ApproachLadder(float nearEnough) {
  MoveDirection = _targetDestination.value() - MainRigidbody->GetPosition();
  MainRigidbody->SetRotation(Quaternion::Euler(0, 0, 1));
  // A fast runner would step to and fro over the spot for ever.
  if (MoveDirection.Length() >= std::max(nearEnough, GetCurrentSpeed() * Time::PhysicsStep)) {
    MoveDirection = MoveDirection.Normalized();
    Move();
    return false;
  }
  CurrentStateType = StateType::ClimbingLadder;
  _targetDestination.reset();
  StandStill();
  // Gravity would pull against the climb; Climb turns it on again at the top.
  MainRigidbody->UseGravity = false;
  return true;
}

void VavaRerivEntityController::OnPhysicsStep() {
  if (CurrentStateType == StateType::InAir) {
    LookForLanding();
  } else if (CurrentStateType == StateType::ClimbingLadder) {
    Climb();
  }
}

void VavaRerivEntityController::Climb() {
  const Vector3 position = MainRigidbody->GetPosition();
  // The index is held at LevelNum, so PlatformHeights must reach that far. With the next floor at
  // 3 and a ClimbJumpHeight of 2 the climb ends at a height of 5.
  const float nextFloor = LevelData->PlatformHeights[std::min(CurrentFloor + 1, LevelData->LevelNum)];
  if (position.y < nextFloor + ClimbJumpHeight) {
    MoveDirection = Vector3::Up;
    MainRigidbody->SetVelocity(Vector3::Up * GetCurrentSpeed());
    TrailController->UpdateTrailPositions(position);
    return;
  }
  // The upward speed is cleared first, so that the push alone decides how the runner leaves the
  // ladder.
  MainRigidbody->SetVelocity({});
  MainRigidbody->AddForce(Vector3::Forward * ClimbedPushFactor, ForceMode::VelocityChange);
  MainRigidbody->UseGravity = true;
  CurrentStateType = StateType::InAir;
}

void VavaRerivEntityController::LookForLanding() {
  const Vector3 from = MainRigidbody->GetPosition() + Vector3::Up * 0.9f;
  if (!Physics::Raycast({from, Vector3::Down}, 1, FloorLayerMask, Triggers::Ignore)) return;
  MoveDirection = Vector3::Forward;
  // The floor is counted before the event, so listeners read the new number, while the state is
  // still InAir.
  ++CurrentFloor;
  OnVavaRerivReached.Invoke();
  CurrentStateType = StateType::Landed;
}

// ---------------------------------------------------------------------------------------------------------- the player

DESCRIBE(VavaRerivPlayerController, OPERATIONS(RotateDeltaXLocal))

void VavaRerivPlayerController::SetMoveDirection(const Vector2& delta) {
  constexpr float kRetreat = 0.3f;  // seconds; a stick that is held against a wall makes him bounce off it
  if (!IsRoaming() || delta == Vector2()) return;
  if (Time::Now - _turnedAroundAt > kRetreat) InputEnabled = true;
  // The stick's x is mirrored and its y becomes z. Normalizing drops how far it is pushed: (0,
  // 0.5) gives (0, 0, 1).
  if (InputEnabled) MoveDirection = Vector3(-delta.x, 0, delta.y).Normalized();
}

void VavaRerivPlayerController::RotateDeltaXLocal(float delta) {
  using enum StateType;
  if (CurrentStateType == MovingToLadder || CurrentStateType == ClimbingLadder || CurrentStateType == InAir) return;
  MoveDirection = Quaternion::Euler(0, DeltaDirectionRotFactor * delta, 0) * MoveDirection;
}

void VavaRerivPlayerController::OnPhysicsStep() {
  Super::OnPhysicsStep();
  if (IsRoaming()) {
    Move();
  } else if (CurrentStateType == StateType::MovingToLadder && ApproachLadder(0.1f)) {
    RotationTransform->SetLocalRotation(Quaternion::Identity);  // the ladder leans against the floor ahead
    OnStartClimbingLadder.Invoke();
  }
}

// Runs while he roams and also from ApproachLadder, through the virtual call, so the look for
// floor ahead applies on the way to the ladder too.
void VavaRerivPlayerController::Move() {
  Super::Move();
  RotationTransform->SetLocalRotation(Quaternion::LookRotation(MoveDirection));
  const Vector3 position = MainRigidbody->GetPosition();
  const auto leadsOverFloor = [&](const Vector3& velocity) {
    // The ray starts 0.1 above the point he would reach in one physics step and ends 0.9 below it,
    // so a small step down still counts as floor.
    const Vector3 ahead = position + velocity * Time::PhysicsStep + Vector3::Up * 0.1f;
    return static_cast<bool>(Physics::Raycast({ahead, Vector3::Down}, 1, FloorLayerMask, Triggers::Ignore));
  };
  if (!leadsOverFloor(MoveDirection * Speed)) {
    // One step beyond the edge there may be no floor either way, and he would slide on and fall.
    if (!leadsOverFloor(MainRigidbody->GetVelocity())) MainRigidbody->SetVelocity({});
    return TurnAround();
  }
  MainRigidbody->SetVelocity(MoveDirection.Normalized() * GetCurrentSpeed());
  TrailController->UpdateTrailPositions(position);
}

void VavaRerivPlayerController::FinishLevel(StateType victoryState) {
  if (victoryState == StateType::Dead) GameplayManager::Instance->GameOver();
  if (victoryState == StateType::Won) GameplayManager::Instance->GameWon();
}

DESCRIBE(VavaRerivObstacle)

void VavaRerivObstacle::OnCollisionBegin(const Collision& collision) {
  // The turn also takes the input away for a moment, so a stick still held towards the obstacle
  // can't steer him straight back.
  if (const auto player = collision.Object->Find<VavaRerivPlayerController>()) player->TurnAround();
}
