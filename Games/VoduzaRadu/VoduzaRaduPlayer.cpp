/*
 * Swings the ball round the middle of the platform that caught it, and moves the player's platform
 * with the finger. A catch sets the centre, direction and goal speed, and each physics step then
 * follows that centre and turns the body, until Stop or Drop. Drags only add up in _currentZ,
 * which the platform's own physics step applies. Setup spawns the ball and sends it in like any
 * other catch.
 */
#include "Games/VoduzaRadu/VoduzaRaduPlayer.h"

#include "Games/VoduzaRadu/VoduzaRaduGameManager.h"
#include "ZidFramework/Core/ThisLevel.h"
#include "ZidFramework/Play/Motions.h"

using namespace engine;

DESCRIBE(VoduzaRaduBallMovementController, FIELDS(_playerInstanceTransform, _dropForce, _speedLerpLength))

void VoduzaRaduBallMovementController::SetMovementParameters(const VoduzaRaduAbstractPlatform& platform,
                                                             Ref<Transform> rotationCenter, bool isLeftPoint,
                                                             float pointZ) {
  VoduzaRaduGameManager& manager = *VoduzaRaduGameManager::Instance;
  // The old goal becomes the start of the ramp in the same move that stores the new one.
  _startingAngularSpeed = std::exchange(_goalAngularSpeed, platform.PlayerSpeedOnPlatform);
  ThisLevel::Rerun(_c, this, LerpSpeed());
  manager.SideChanged(platform.GetQuarterTurnTime());
  _playerInstanceTransform->SetLocalPosition({platform.Radius, 0, 0});
  _center = rotationCenter;
  _rigidbody->MoveRotation(Quaternion::Euler(0, isLeftPoint ? 90 : -90, 0));
  _isPlayerPlatform = platform.IsPlayerPlatform;
  // The player's tube and the row's tubes face each other, so the same mouth needs opposite turns:
  // the first mouth gives -1 in the player's tube and 1 in the row, the second the reverse.
  _direction = isLeftPoint == _isPlayerPlatform ? -1 : 1;
  // The turn lands with the next step, so the ball is still where it met the mouth.
  if (pointZ != Infinity) manager.PlayerPassedThroughHole(std::abs(pointZ - _playerInstanceTransform->GetPosition().z));
}

Routine VoduzaRaduBallMovementController::LerpSpeed() {
  for (float t = Time::Step; t < _speedLerpLength; t += Time::Step) {
    _actualAngularSpeed = Lerp(_startingAngularSpeed, _goalAngularSpeed, t / _speedLerpLength);
    co_await NextFrame();
  }
  // The loop ends short of the full length, so the goal is set outright. With a length of 0 it
  // applies at once.
  _actualAngularSpeed = _goalAngularSpeed;
}

void VoduzaRaduBallMovementController::OnPhysicsStep() {
  if (!_isMoving || !_center) return;
  _rigidbody->MovePosition(_center->GetPosition());
  _rigidbody->MoveRotation(Quaternion::Euler(0, _direction * _actualAngularSpeed * Time::Step, 0) *
                           _rigidbody->GetRotation());
}

void VoduzaRaduBallMovementController::Drop() {
  _isMoving = false;
  _rigidbody->UseGravity = true;
  // A _dropForce of 4 at 180 degrees per second gives a push of 2, towards -x from the player's
  // platform and +x from the others.
  const float push = _dropForce * _goalAngularSpeed / 360;
  _rigidbody->AddForce({_isPlayerPlatform ? -push : push, 0, 0}, ForceMode::Impulse);
}

void VoduzaRaduBallMovementController::Stop() {
  _isMoving = false;
  // Sets the angle outright, so that the ball stands exactly on the -x side, however far the last
  // step had turned it.
  _rigidbody->MoveRotation(Quaternion::Euler(0, 180, 0));
}

void VoduzaRaduBallMovementController::Continue(Ref<Transform> center) {
  _isMoving = true;
  _center = center;
}

DESCRIBE(VoduzaRaduPlayerPlatform, FIELDS(_playerTemplate, _maxZ, _dragSpeedFactor))

void VoduzaRaduPlayerPlatform::OnCreated() {
  _rigidbody = Find<Rigidbody>();
  _playerPlatform = Find<VoduzaRaduPlatform>();
}

void VoduzaRaduPlayerPlatform::OnFirstFrame() {
  VoduzaRaduGameManager::Instance->DraggableManager->OnDragChangedDeltaFromLastMove.AddListener(
      {this, &Self::SetTubeOffset});
}

void VoduzaRaduPlayerPlatform::Setup() {
  _currentZ = 0;
  if (!VoduzaRaduGameManager::Instance->IsLevelBuilt()) return;
  const Vector3 place = GetTransform().GetPosition();
  GetTransform().SetPosition({place.x, place.y, 0});
  _spawnedPlayer = ThisLevel::Spawn<VoduzaRaduBallMovementController>(_playerTemplate);
  if (_spawnedPlayer) _playerPlatform->SendPlayer(*_spawnedPlayer);
}

void VoduzaRaduPlayerPlatform::SetTubeOffset(Vector3 screenSpacePosition) {
  // What goes beyond the limit is not kept: at 2.8 with a limit of 3, a drag worth 0.5 metres
  // gives 3, and dragging back takes effect at once.
  _currentZ = Clamp(_currentZ + _dragSpeedFactor * screenSpacePosition.x, -_maxZ, _maxZ);
}

// Asked for only now, so that a drag and a change of height in one frame don't undo each other.
void VoduzaRaduPlayerPlatform::OnPhysicsStep() {
  const Vector3 place = _rigidbody->GetPosition();
  _rigidbody->MovePosition({place.x, place.y, _currentZ});
}

void VoduzaRaduPlayerPlatform::KillPlayer(bool isCollided) {
  if (_spawnedPlayer) {
    if (isCollided) {
      Destroy(&_spawnedPlayer->GetObject());
    } else {
      _spawnedPlayer->Drop();
    }
  }
}
