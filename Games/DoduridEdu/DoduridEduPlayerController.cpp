/*
 * Drives the sausage forward in physics steps, shifts it sideways by the drag and takes it apart.
 * A trigger contact goes to the obstacle, which calls back Burn, CutPosition or Slip, while
 * reaching the finish line leads to StopAndWin. The bend controller owns the row of segments, so a
 * segment is popped from it before it is thrown, and the caps fly once it is disabled. A loss
 * reports GameOver from here, but a win is just noted for others to read through HasFinished.
 */
#include "Games/DoduridEdu/DoduridEduPlayerController.h"

#include "Engine/Math/Random.h"
#include "Games/DoduridEdu/DoduridEduSausage.h"
#include "ZidFramework/Core/Finding.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Play/Motions.h"

using namespace engine;

DESCRIBE(DoduridEduPlayerController,
         FIELDS(Speed, _rigidbody, _bendController, _segmentTemplate, _flyOffImpulse, _invulnerableTime, _obstacleMask,
                _finishImpulse, _finishImpulseRight, _moveRange, _bendMultiplier, _burnMaterial, _smokeParticleSystems),
         OPERATIONS(AddSegment, Burn, Slip, StopAndWin))

int DoduridEduPlayerController::GetSegmentCount() const { return _bendController->GetSegmentCount(); }

void DoduridEduPlayerController::SetCanMove(bool value) {
  _canMove = value;
  if (!value) _rigidbody->SetVelocity(Vector3::Zero);
}

// The invulnerable time runs down even while the sausage may not move. The velocity is written
// anew in each moving step, so a changed Speed takes effect at the next one.
void DoduridEduPlayerController::OnPhysicsStep() {
  _invTimeRemaining -= Time::Step;
  if (!_canMove) return;
  _rigidbody->SetVelocity(Vector3::Forward * Speed);
  if (_rigidbody->GetPosition().z >= FinishLineZ) StopAndWin();
}

void DoduridEduPlayerController::AddTargetPosition(float toAdd) {
  const float width = _moveRange.y - _moveRange.x;
  if (!_canMove || width <= 0 || toAdd == 0) return;
  const Vector3 position = _rigidbody->GetNextPosition();
  const float x = Clamp(position.x + width * toAdd, _moveRange.x, _moveRange.y);
  // The bend follows the distance left after clamping, so dragging against the edge bends nothing.
  // In the range -3 to 3, a drag of 0.25 from x = 2 asks for 3.5 and gets 3; with ten segments and
  // a multiplier of 1 the bend grows by 1 / 6 / 10, about 0.017.
  const float bend = (x - position.x) * _bendMultiplier / width / std::max(GetSegmentCount(), 1);
  _bendController->SetBend(_bendController->GetBend() + bend);
  _rigidbody->MovePosition({x, position.y, position.z});
}

void DoduridEduPlayerController::AddSegment() { _bendController->AddSegment(Copy(_segmentTemplate, &GetTransform())); }

// -------------------------------------------------------------------------------------------------------- coming apart

void DoduridEduPlayerController::OnTriggerEnter(Collider& other) {
  if (!_canMove || !_obstacleMask.Has(other.GetObject().Layer) || _invTimeRemaining > 0) return;
  // Set before the obstacle acts, and also for a collider on such a layer that has no obstacle
  // component.
  _invTimeRemaining = _invulnerableTime;
  if (const auto obstacle = other.Find<DoduridEduObstacle>()) obstacle->OnEnterObstacle(*this);
}

// Pieces cut off lose their collider first; those thrown at the finish keep it, since the score
// board learns of them by collision.
void DoduridEduPlayerController::FlyOff(const Ref<Transform>& segment, const Vector3& forwardMomentum,
                                        bool disableCollider, float sideMomentuum) {
  if (const auto collider = segment->Find<Collider>(); collider && disableCollider) collider->SetEnabled(false);
  const Vector3 sideways = Vector3::Right * Random::Range(-sideMomentuum, sideMomentuum);
  ThrowOff(segment, (forwardMomentum + sideways) * _flyOffImpulse)->Interpolation = Interpolation::Interpolate;
}

void DoduridEduPlayerController::ThrowAllForward() {
  const auto throwOne = [this](const Ref<Transform>& piece, float side) {
    FlyOff(piece, {Random::Range(-1.f, 1.f) * _finishImpulseRight, 0, _finishImpulse}, false, side);
  };
  _bendController->SetEnabled(false);  // or it would go on placing the caps
  throwOne(_bendController->GetTop(), 0.1f);
  throwOne(_bendController->GetBase(), 0.1f);
  while (GetSegmentCount() > 0) throwOne(_bendController->PopSegmentAt(0), 0);
}

// Material and smoke go on before the throw, because popped segments are no longer reached by
// ForeachSegment.
void DoduridEduPlayerController::Burn() {
  _bendController->ApplyMaterialToAllSegments(_burnMaterial);
  if (_smokeParticleSystems)
    _bendController->ForeachSegment([this](const Ref<Transform>& part) { Copy(_smokeParticleSystems, part); });
  _rigidbody->SetVelocity(Vector3::Forward * (2 * Speed));
  ThrowAllForward();
  GameplayManager::Instance->GameOver();
}

void DoduridEduPlayerController::CutPosition(const Vector3& position) {
  // The segment nearest to the cut is the first one lost. With heights 1, 1.3, 1.6 and 1.9, a cut
  // at 1.5 gives index 2, so two stay and two fly off from the top down. Without segments the -1
  // becomes 0 and the caps go at once.
  const int kept = std::max(_bendController->GetClosestSegmentIndex(position.y), 0);
  while (GetSegmentCount() > kept) FlyOff(_bendController->PopSegmentAt(GetSegmentCount() - 1), Vector3::Back, true, 1);
  if (kept > 0) return;
  _bendController->SetEnabled(false);
  FlyOff(_bendController->GetTop(), Vector3::Back, true, 1);
  FlyOff(_bendController->GetBase(), Vector3::Back, true, 1);
  GameplayManager::Instance->GameOver();
}

void DoduridEduPlayerController::Slip() {
  // Keeps the next physics step from writing the running speed over the tumble.
  _canMove = false;
  // The pieces then keep their last places and fall with the body as a whole.
  _bendController->SetEnabled(false);
  _rigidbody->Constraints = FreezeNone;
  _rigidbody->UseGravity = true;
  _rigidbody->Drag = _rigidbody->AngularDrag = 1;
  _rigidbody->AddTorque(Vector3::Left * 100, ForceMode::Impulse);
  GameplayManager::Instance->GameOver();
}

void DoduridEduPlayerController::StopAndWin() {
  // Clearing the flag first also stops the next physics step, still beyond the line, from
  // finishing a second time.
  SetCanMove(false);
  _hasFinished = true;
  ThrowAllForward();
}

// -------------------------------------------------------------------------------------------------------- on the track

DESCRIBE(DoduridEduPartPickup, FIELDS(_onPickup, _destroyOnPickup))

void DoduridEduPartPickup::OnTriggerEnter(Collider& other) {
  const auto player = OwnerOf<DoduridEduPlayerController>(other);
  if (!player || !player->GetCanMove() || _isTaken) return;
  _isTaken = _destroyOnPickup;  // several segments enter in one step
  player->AddSegment();
  _onPickup.Invoke();
  if (_destroyOnPickup) Destroy(&GetObject());
}

DESCRIBE(DoduridEduObstacle)
DESCRIBE(DoduridEduBurnObstacle)
DESCRIBE(DoduridEduCutObstacle)
DESCRIBE(DoduridEduSlipObstacle)
