/*
 * Applies extra gravity and a speed limit to the egg, reports its landings, and ties it to the end
 * of the level. Collision callbacks set IsLanded and the current piece; the physics step uses both
 * and then clears or rechecks them. Losing reaches the egg through the game manager's event, while
 * winning goes the other way, from the goal's trigger to the manager.
 */
#include "Games/RirIrov/RirIrovEggController.h"

#include "Engine/Math/Random.h"
#include "Engine/Physics/Collider.h"
#include "Engine/Physics/Collision.h"
#include "Engine/Physics/Physics.h"
#include "ZidFramework/Core/FillOwn.h"
#include "ZidFramework/Core/Finding.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/ThisLevel.h"

using namespace engine;

DESCRIBE(RirIrovEggController,
         FIELDS(GravityScale, MyRigidbody, MovementFactor, OnEggBreak, OnRampCollision, OnNewRampLand, EggBreakTemplate,
                GroundLayerMask, RampLayerMask, GroundCheckDistance, GravityScaleInAir, GravityScaleLanded,
                CurrentLimitVelocityType, VelocityLimit),
         OPERATIONS(SetMovementFactor))
DESCRIBE(RirIrovGoal)
DESCRIBE(RirIrovReferencePosition)

void RirIrovEggController::OnReset() { FillOwn(*this, MyRigidbody); }

void RirIrovEggController::OnEnabled() { GameplayManager::Instance->OnGameOver.AddListener({this, &Self::OnGameOver}); }

void RirIrovEggController::OnDisabled() {
  // The manager may be gone before the egg is disabled, and then there is nothing left to
  // unsubscribe from.
  if (const auto manager = GameplayManager::Instance.GetStored())
    manager->OnGameOver.RemoveListener({this, &Self::OnGameOver});
}

void RirIrovEggController::OnPhysicsStep() {
  // With the defaults this adds four times the world's gravity on contact and one times in the
  // air. Any lasting contact counts as landed, not just one with a ramp.
  MyRigidbody->AddForce(Physics::Gravity * ((IsLanded ? GravityScaleLanded : GravityScaleInAir) * GravityScale),
                        ForceMode::Acceleration);
  LimitVelocity();
  // Forgetting the piece lets a later landing on the same one raise OnNewRampLand again. A bounce
  // lower than GroundCheckDistance keeps it, and so stays silent.
  if (_currentControllableObject && !Physics::Raycast({MyRigidbody->GetPosition(), -Vector3::Up}, GroundCheckDistance,
                                                      RampLayerMask, Triggers::Ignore))
    _currentControllableObject = nullptr;
  IsLanded = false;  // a contact that lasts says so again
}

void RirIrovEggController::LimitVelocity() {
  const Vector3 velocity = MyRigidbody->GetVelocity(), allowed = ClampLength(velocity, VelocityLimit);
  if (velocity.Length() <= VelocityLimit) return;
  if (CurrentLimitVelocityType == LimitVelocityType::ClampMagnitude) MyRigidbody->SetVelocity(allowed);
  // At a velocity of 25 and a limit of 20 this is a force of 5 against the motion. It depends on
  // mass and acts over time, so the egg can stay above the limit for a while, unlike with
  // ClampMagnitude.
  if (CurrentLimitVelocityType == LimitVelocityType::OppositeForce)
    MyRigidbody->AddForce(allowed - velocity, ForceMode::Force);
}

void RirIrovEggController::OnCollisionBegin(const Collision& collision) {
  if (!RampLayerMask.Has(collision.Collider->GetObject().Layer)) return;
  const Vector3 point = collision.Points.empty() ? MyRigidbody->GetPosition() : collision.Points[0].Point;
  const auto piece = OwnerOf<RirIrovControllableObject>(collision);
  // A ramp collider without a controllable object raises just the general event below.
  if (piece && piece != _currentControllableObject) {
    _currentControllableObject = piece;
    OnNewRampLand.Invoke(point);
  }
  OnRampCollision.Invoke(point);
}

void RirIrovEggController::OnGameOver(int) {
  OnEggBreak.Invoke();
  // Starts one unit above the egg, so that ground level with its centre is still hit from above.
  // OnEggBreak has been raised by now, whether or not ground is found.
  const Hit ground = Physics::Raycast({MyRigidbody->GetPosition() + Vector3::Up, -Vector3::Up}, Infinity,
                                      GroundLayerMask, Triggers::Ignore);
  if (!ground) return LogError("No ground found");
  if (EggBreakTemplate)
    ThisLevel::Spawn(EggBreakTemplate, ground.Point, Quaternion::Euler(0, Random::Range(0, 360), 0));
}

void RirIrovGoal::OnTriggerEnter(Collider& other) {
  if (OwnerOf<RirIrovEggController>(other)) GameplayManager::Instance->GameWon();
}
