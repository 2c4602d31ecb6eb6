/*
 * Moves the character along the track at a steady speed and steers him by drags. A drag only
 * changes the wanted x in _currentX; CustomUpdate then applies it each frame, along with the step
 * forward and the heading, and carries the trigger zones along at the same z. Setup spawns a new
 * character and new zones for every level and works out how far he may go sideways.
 */
#include "Games/RiradaDov/RiradaDovPlayerController.h"

#include "Engine/Platform/Screen.h"
#include "Engine/Scene/Time.h"
#include "Games/RiradaDov/RiradaDovGameManager.h"
#include "ZidFramework/Components/Ragdoll.h"
#include "ZidFramework/Core/FollowTargetTransformController.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/InputManagers.h"
#include "ZidFramework/Core/ThisLevel.h"

using namespace engine;

DESCRIBE(RiradaDovPlayerController,
         FIELDS(_playerTemplate, _triggerTemplates, _startingPosition, _dragManager, _cameraFollow, _forwardSpeed,
                _sideSpeedFactor, _rotationSlowDown, _xChangeTolerance, _rotationLimit, _rotationDeltaFactor))

void RiradaDovPlayerController::OnFirstFrame() {
  Super::OnFirstFrame();
  _dragManager->OnDragChangedDeltaFromLastMove.AddListener({this, &Self::ChangePlayerVelocity});
}

Ref<Rigidbody> RiradaDovPlayerController::SpawnAtStart(const Ref<SceneObject>& original) {
  return ThisLevel::Spawn<Rigidbody>(original, _startingPosition, Quaternion::Identity, &GetTransform());
}

void RiradaDovPlayerController::Setup() {
  Super::Setup();
  _currentX = 0;
  _playerRigidbody = SpawnAtStart(_playerTemplate);
  _triggerRigidbodies.clear();
  for (const Ref<SceneObject>& zone : _triggerTemplates) _triggerRigidbodies.push_back(SpawnAtStart(zone));
  ThisLevel::Follow(_cameraFollow, &_playerRigidbody->GetTransform());
  // Half the track less half a lane, so he stops at the centres of the outer lanes: a width of 5
  // gives -2 to 2. The lower bound of 0 keeps the range from turning inside out.
  const float outermost = std::max(RiradaDovGameManager::Instance->GetTrackWidth() - 1, 0) / 2.f;
  _xMovementRange = {-outermost, outermost};
}

void RiradaDovPlayerController::ChangePlayerVelocity(const Vector3& screenSpacePosition) {
  if (!GameplayManager::Instance->IsInGameplay()) return;
  // Scaled by the screen's width, so the same gesture works at any resolution: with a factor of 6,
  // a quarter of the screen is 1.5 metres. Since the sum itself is clamped, dragging past the edge
  // stores nothing and turning back acts at once.
  _currentX =
      Clamp(_currentX + _sideSpeedFactor * screenSpacePosition.x / Screen::Width, _xMovementRange.x, _xMovementRange.y);
}

void RiradaDovPlayerController::CustomUpdate() {
  // After death the body is left to the ragdoll.
  if (RiradaDovGameManager::Instance->IsDead) return;
  const Vector3 place = _playerRigidbody->GetPosition();
  const float z = place.z + _forwardSpeed * Time::Step;
  for (const Ref<Rigidbody>& zone : _triggerRigidbodies) zone->MovePosition({0, 0, z});
  // By its transform, which the body follows at once: it is then seen to move in every frame, not in every step.
  _playerRigidbody->GetTransform().SetPositionAndRotation({_currentX, place.y, z},
                                                          Quaternion::Euler(0, CalcualateRotation(), 0));
  // What a cube that he brushed gave him would put him off the beat for the rest of the level.
  _playerRigidbody->SetVelocity({0, _playerRigidbody->GetVelocity().y, 0});
}

// Compares the wanted x with where the body still is, so it must be evaluated before the move.
float RiradaDovPlayerController::CalcualateRotation() const {
  const float change = _currentX - _playerRigidbody->GetPosition().x;
  const float heading = _playerRigidbody->GetTransform().GetEuler().y;
  // Small shifts keep the heading, which avoids jitter, but no shift at all goes on below so that
  // he straightens up.
  if (change != 0 && std::abs(change) <= _xChangeTolerance) return heading;
  if (_rotationSlowDown == 0) return 0;
  // DeltaAngle makes the heading signed, so 350 counts as -10. With a slowdown of 2 and no shift
  // it becomes -5, then -2.5.
  return Clamp((DeltaAngle(0, heading) + change * _rotationDeltaFactor) / _rotationSlowDown, -_rotationLimit,
               _rotationLimit);
}

void RiradaDovPlayerController::Die() {
  // The camera lets go first, so it doesn't chase the tumbling body.
  _cameraFollow->SetTarget(nullptr);
  LogInfo("Ragdolling uwu");
  if (const auto ragdoll = _playerRigidbody->FindInChildren<GenericRagdoll>()) ragdoll->Die();
}
