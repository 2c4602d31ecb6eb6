/*
 * Drives the player's forms and settles what they run into. Initialize places a form on the track,
 * OnFrame smooths its steering, and each physics step Run turns that into a velocity, holds the
 * body within the track and reports the velocity to listeners. A collision is looked up by tag and
 * ends either the game or the obstacle. The animal forms add a jump or a sideways drift to this,
 * while the hero's lasers and the spy's disguise are separate components that start routines from
 * their triggers.
 */
#include "Games/VoredoDov/VoredoDovForms.h"

#include "Engine/Animation/Animator.h"
#include "Engine/Math/Random.h"
#include "Engine/Physics/Collision.h"
#include "Games/VoredoDov/VoredoDovObstacles.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Effects/ParticleEmission.h"
#include "ZidFramework/Play/Motions.h"
#include "ZidFramework/Play/TextGrid.h"

using namespace engine;

namespace VoredoDov {

DESCRIBE(VoredoDovPlayerForm::SerializableDictionary, FIELDS(ObstacleTags, CanDestroyObstacleBools))
DESCRIBE(VoredoDovPlayerForm,
         FIELDS(OnRandomGatesPassed, OnDragChanged, OnEnableEvent, _forwardSpeed, _sideSpeed, _responsiveness,
                _isChasedByEnemies, _behaviourDictionary, _transformationParticles, _deathParticles),
         OPERATIONS(Transform, Stop, SetSteeringFactor, ResetSteeringFactor))

bool VoredoDovPlayerForm::SerializableDictionary::IsTagRegistered(const std::string& tag) const {
  return std::ranges::count(ObstacleTags, tag) > 0;
}

bool VoredoDovPlayerForm::SerializableDictionary::operator[](const std::string& tag) const {
  // A tag without a flag counts as one that the form can't break.
  return FindPaired(ObstacleTags, CanDestroyObstacleBools, tag).value_or(false);
}

void VoredoDovPlayerForm::OnCreated() {
  _body = Find<Rigidbody>();
  // Half the vertical scale: a scale of 2 gives a height of 1. Jumps land at this height too.
  _yPos = GetTransform().GetLocalScale().y / 2;
}

// Takes only x and z from the position. The height comes from OnCreated, which must have run
// before.
void VoredoDovPlayerForm::Initialize(const Vector3& positionToSet, float levelWidth) {
  // Through its transform, for a body's own place only shows with the next physics step.
  GetTransform().SetPosition({positionToSet.x, _yPos, positionToSet.z});
  _levelWidth = levelWidth;
  ResetSteeringFactor();  // the drag that it last felt is long over
}

void VoredoDovPlayerForm::OnFrame() {
  // Closes a share of the gap each frame: with 0.1 and a goal of 1, the factor goes from 0 to 0.1,
  // then to 0.19.
  _currentSteeringFactor = Lerp(_currentSteeringFactor, _goalSteeringFactor, _responsiveness);
}

void VoredoDovPlayerForm::Run(float drift) {
  // The vertical part is set to 0 in each step, so no falling speed builds up. Jumps change the
  // height by moving the body instead.
  _body->SetVelocity({_currentSteeringFactor * _sideSpeed + drift, 0, _forwardSpeed});
  // Keeps half a metre from each edge: a width of 10 allows x from -4.5 to 4.5. A width below 1
  // gives 0, not a negative limit.
  const float limit = std::max(_levelWidth / 2 - 0.5f, 0.f);
  const Vector3 position = _body->GetPosition();
  if (std::abs(position.x) > limit) _body->MovePosition({Sign(position.x) * limit, position.y, position.z});
  OnDragChanged.Invoke(_body->GetVelocity());
}

// Doesn't swap the form itself. It only shows the particles and passes the body's position to the
// listeners.
void VoredoDovPlayerForm::Transform() {
  if (_transformationParticles) _transformationParticles->EmitWithMyPosition();
  OnRandomGatesPassed.Invoke(_body->GetPosition());
}

void VoredoDovPlayerForm::OnCollisionBegin(const Collision& collision) {
  const SceneObject& other = *collision.Object;
  // Must come before the lookup below, which also answers false for unknown tags: without it,
  // touching anything unlisted would end the game.
  if (!_behaviourDictionary.IsTagRegistered(other.Tag)) return;
  if (!_behaviourDictionary[other.Tag]) {
    GameplayManager::Instance->GameOver();
    if (_deathParticles) _deathParticles->EmitWithMyPosition();
    Destroy(&GetObject());
  } else if (const Ref<VoredoDovObstacle> obstacle = other.Find<VoredoDovObstacle>()) {
    obstacle->Destroy(_body->GetPosition());
  } else {
    LogError(other.Name, " can't be broken: it has no VoredoDovObstacle");
  }
}

// ------------------------------------------------------------------------------------------------------------- animals

DESCRIBE(VoredoDovJumpingAnimalForm, FIELDS(_jumpHeight, _jumpDistance, _animator, _runAnimationSpeed))

void VoredoDovJumpingAnimalForm::OnCreated() {
  constexpr float kJumpClipSeconds = 1.2166667f;
  Super::OnCreated();
  // The time to cover the jump's distance at running speed: 6 metres at 12 metres per second take
  // 0.5 s. A form that stands still gets 0 and avoids the division.
  _jumpTime = _forwardSpeed > 0 ? _jumpDistance / _forwardSpeed : 0;
  _jumpAnimationSpeed = _jumpTime / kJumpClipSeconds;
}

void VoredoDovJumpingAnimalForm::OnEnabled() {
  Super::OnEnabled();
  // A jump that was cut short when the form was switched off may have left its own speed on the
  // animator.
  _animator->Speed = _runAnimationSpeed;
}

void VoredoDovJumpingAnimalForm::OnTriggerEnter(Collider& other) {
  if (other.GetObject().Tag != "Wall") return;
  // A second wall can come while the form is still in the air. The old jump has to end, or both
  // routines would move the body.
  StopRoutine(_jump);
  _animator->Play("Jump");
  _animator->Speed = _jumpAnimationSpeed;
  _jump = StartRoutine(JumpCRT());
}

// One that begins in the air ends on the ground too.
Routine VoredoDovJumpingAnimalForm::JumpCRT() {
  const float start = _body->GetPosition().y;
  co_await Glide(_jumpTime, [&](float t) {
    const Vector3 position = _body->GetPosition();
    // A straight line from the start height to the ground, plus a parabola that is 0 at both ends
    // and full at t = 0.5. From 2 to 1 with a height of 3, the middle is 1.5 + 3 = 4.5. Taking x
    // and z afresh lets running and steering go on meanwhile.
    _body->MovePosition({position.x, Lerp(start, _yPos, t) + _jumpHeight * 4 * t * (1 - t), position.z});
  });
  _animator->Speed = _runAnimationSpeed;
}

DESCRIBE(VoredoDovSlowAnimalForm, FIELDS(_minMaxTimeToRandomDecision, _maxRandomSpeed))

void VoredoDovSlowAnimalForm::Stop() {
  Super::Stop();
  // The maximum is cleared as well, or the next decision in OnFrame would set the form drifting
  // again.
  _maxRandomSpeed = _currentRandomSideSpeed = 0;
}

void VoredoDovSlowAnimalForm::OnFrame() {
  Super::OnFrame();
  _currentTimer -= Time::Step;
  // The timer starts at 0, so the first frame already picks a drift.
  if (_currentTimer > 0) return;
  _currentRandomSideSpeed = Random::Range(-_maxRandomSpeed, _maxRandomSpeed);
  _currentTimer = Random::Range(_minMaxTimeToRandomDecision.x, _minMaxTimeToRandomDecision.y);
}

// ----------------------------------------------------------------------------------------------------------- abilities

DESCRIBE(VoredoDovHeroObstacleDetector,
         FIELDS(_lasersTransform, _lasersSpeed, _obstacleTagsToDestroy, _particleSystemEmitID))

void VoredoDovHeroObstacleDetector::OnTriggerEnter(Collider& other) {
  if (std::ranges::count(_obstacleTagsToDestroy, other.GetObject().Tag) == 0) return;
  if (const Ref<VoredoDovObstacle> obstacle = other.Find<VoredoDovObstacle>()) StartRoutine(ShootCRT(obstacle));
}

Routine VoredoDovHeroObstacleDetector::ShootCRT(Ref<VoredoDovObstacle> obstacle) {
  const float distance = Distance(_lasersTransform->GetPosition(), obstacle->GetTransform().GetPosition());
  // 20 metres at 40 metres per second take 0.5 s. Without a speed, the obstacle breaks at once and
  // the beam doesn't grow.
  const float duration = _lasersSpeed > 0 ? distance / _lasersSpeed : 0;
  for (float t = 0; t < duration; t += Time::Step) {
    co_await NextFrame();
    _lasersTransform->SetLocalScale(_lasersTransform->GetLocalScale() + Vector3(0, 0, _lasersSpeed * Time::Step));
  }
  CollapseBeam();
  // The obstacle may have gone during the frames that the beam took to grow.
  if (obstacle) obstacle->Destroy(_lasersTransform->GetPosition());
  ParticleSystemEmit::Emit(_particleSystemEmitID, _lasersTransform->GetPosition() + Vector3(0, 0, distance));
}

void VoredoDovHeroObstacleDetector::CollapseBeam() {
  // The mask keeps the beam's thickness and removes its length: (0.2, 0.2, 15) becomes (0.2, 0.2,
  // 0).
  _lasersTransform->SetLocalScale(Scale(_lasersTransform->GetLocalScale(), _laserMaskVector));
}

DESCRIBE(VoredoDovSpyTransformationController, FIELDS(_spySceneObject, _enemySceneObject, _transformationDuration))

void VoredoDovSpyTransformationController::OnTriggerEnter(Collider& other) {
  if (other.GetObject().Tag == "Waypoint") StartRoutine(DisguiseCRT());
}

Routine VoredoDovSpyTransformationController::DisguiseCRT() {
  SetDisguised(true);
  co_await Seconds(_transformationDuration);
  SetDisguised(false);
}

// Sets both objects together, so that one shows while the other is hidden.
void VoredoDovSpyTransformationController::SetDisguised(bool isDisguised) {
  _spySceneObject->SetActive(!isDisguised);
  _enemySceneObject->SetActive(isDisguised);
}

}  // namespace VoredoDov
