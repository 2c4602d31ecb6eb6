/*
 * Drives a racer's rigid body with a velocity that is worked out anew when it enters a block or
 * changes its vehicle, and kept in between. Both ways in store the new state first, then derive
 * speed and gravity from it and announce vehicle and terrain to listeners. A deadly pairing ends
 * in Die, which the computer racers override with nothing.
 */
#include "Games/DizozivirazUru/DizozivirazUruBodies.h"

#include "Engine/Scene/Time.h"
#include "Games/DizozivirazUru/DizozivirazUruGameManager.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/ThisLevel.h"

using namespace engine;

DESCRIBE(DizozivirazUruSpawnedEntityController,
         FIELDS(_playerForms, _puffParticleSystem, _puffSound, _simpleCharacterAnimator, _speeds,
                OnWrongTerrainActivate, OnCorrectTerrainActivate, OnGameWon),
         OPERATIONS(ChangeCurrentVehicle, CalculateSpeed, Die))

void DizozivirazUruSpawnedEntityController::OnFirstFrame() {
  // Win is virtual, so this pointer reaches a computer racer's own empty version.
  ThisLevel::Listen(GameplayManager::Instance->OnGameWon, {this, &Self::Win});
}

void DizozivirazUruSpawnedEntityController::OnPhysicsStep() {
  if (GameplayManager::Instance->IsInGameplay())
    _rigidbody->MovePosition(_rigidbody->GetPosition() + _calculatedSpeed * Time::Step);
}

Ref<Transform> DizozivirazUruSpawnedEntityController::GetPlayerFormTransform(DizozivirazUruType vehicle) const {
  const Ref<SceneObject> form = DizozivirazUruEntry(_playerForms, vehicle, "_playerForms");
  return form ? &form->GetTransform() : nullptr;
}

void DizozivirazUruSpawnedEntityController::ChangeCurrentVehicle(DizozivirazUruType newType) {
  _puffSound.Play();
  if (_puffParticleSystem) _puffParticleSystem->Play();
  if (const auto form = GetPlayerFormTransform(_currentVehicleType)) form->GetObject().SetActive(false);
  if (const auto form = GetPlayerFormTransform(newType)) form->GetObject().SetActive(true);
  _currentVehicleType = newType;
  // Before the first block there is no speed table to read, and AnnounceVehicle and
  // IsOnDeadlyGround would dereference an empty optional. Entering that block makes up for the
  // steps skipped here.
  if (!_currentObstacle) return;
  CalculateSpeed();
  AnnounceVehicle();
  // Death comes after the announcement, so that its animation is not replaced by the vehicle's
  // pose.
  if (IsOnDeadlyGround()) Die();
}

void DizozivirazUruSpawnedEntityController::ChangeCurrentObstacle(const ObstacleInfo& info, bool doesEnemyReport) {
  _currentObstacle = info;
  if (IsOnDeadlyGround()) {
    Die();
  } else {
    AnnounceVehicle();
  }
  CalculateSpeed();
}

bool DizozivirazUruSpawnedEntityController::IsOnDeadlyGround() const {
  // The optional must hold a block. A vehicle missing from the table reads as NO_SPEED, which is
  // not deadly.
  return _currentObstacle->GetSpeed(_currentVehicleType) == DizozivirazUruObstacleController::SpeedTypes::DEATH;
}

void DizozivirazUruSpawnedEntityController::CalculateSpeed() {
  if (!_currentObstacle) return;
  _rigidbody->UseGravity = _currentObstacle->EnableGravity;
  const auto speedType = _currentObstacle->GetSpeed(_currentVehicleType);
  (speedType == _currentObstacle->GetMaxSpeed() ? OnCorrectTerrainActivate : OnWrongTerrainActivate).Invoke();
  // Direction gives the way and _speeds the size: on a cliff, whose direction is up, a speed of 3
  // becomes (0, 3, 0). On foot the animator then gets 9.
  _calculatedSpeed = _currentObstacle->Direction * DizozivirazUruEntry(_speeds, speedType, "_speeds");
  if (_currentVehicleType == DizozivirazUruType::NATURAL && _simpleCharacterAnimator)
    _simpleCharacterAnimator->SetFloat("Speed", _calculatedSpeed.SquaredLength());
}

void DizozivirazUruSpawnedEntityController::Die() {
  DizozivirazUruGameManager::Instance->GameOver();
  OnDeath.Invoke(_currentVehicleType, _currentObstacle ? _currentObstacle->ObstacleType : DizozivirazUruType::NATURAL);
}

DESCRIBE(DizozivirazUruSpawnedEnemyController, FIELDS(OnObstacleChanged))

void DizozivirazUruSpawnedEnemyController::ChangeCurrentObstacle(const ObstacleInfo& info, bool doesEnemyReport) {
  _currentObstacle = info;
  AnnounceVehicle();
  CalculateSpeed();
  // Listeners come last, so a vehicle they choose at once is not overwritten by the old one's
  // speed.
  if (doesEnemyReport) OnObstacleChanged.Invoke();
}
