/*
 * Runs the leaders of the hordes. Stickmen join through AddStickman and leave through
 * RemoveStickman, and both end in SetStickmenCount, which resizes the search radius, tells the
 * listeners and ends the horde at zero. Each physics step looks for a bomb or, once one is
 * carried, for another horde to throw it at. The player turns a drag into a velocity and steps by
 * it each frame, while an enemy is walked by its navigation agent under one routine at a time. The
 * derived OnCreated and OnFirstFrame call the base first, for its colour and its place in the game
 * manager.
 */
#include "Games/DozeVodeve/DozeVodeveLeaders.h"

#include "Engine/Math/Random.h"
#include "Engine/Scene/Time.h"
#include "Games/DozeVodeve/DozeVodeveBomb.h"
#include "Games/DozeVodeve/DozeVodeveGameManager.h"
#include "Games/DozeVodeve/DozeVodeveStickman.h"
#include "Games/DozeVodeve/DozeVodeveVillage.h"
#include "ZidFramework/Core/Finding.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/ThisLevel.h"

using namespace engine;

DESCRIBE(DozeVodeveAbstractHordeLeader,
         FIELDS(VillageIndex, OnLeaderDestroyed, OnStickmanCountChanged, Name, HordeMaterial, _stickmanTemplate,
                _beginningDetectionRadius, _deltaRadiusScaler, _bombLayer, _playerLayer),
         OPERATIONS(ChangeCheer))

void DozeVodeveAbstractHordeLeader::OnCreated() {
  // Gives the bomb search a centre before the first late frame has worked out an average.
  _averagePosition = GetPosition();
  Color = HordeMaterial->Has("_DiffuseColor") ? HordeMaterial->GetColor("_DiffuseColor") : HordeMaterial->GetColor();
}

void DozeVodeveAbstractHordeLeader::OnFirstFrame() { DozeVodeveGameManager::Instance->AddLeader(this); }

void DozeVodeveAbstractHordeLeader::OnDestroyed() {
  // Die takes a stickman off this list before his horde can end, so bodies already thrown stay for
  // their own time.
  for (const Ref<DozeVodeveStickmanController>& stickman : _spawnedPlayers)
    if (stickman) Destroy(&stickman->GetObject());
  OnLeaderDestroyed.Invoke();
}

Vector3 DozeVodeveAbstractHordeLeader::GetLeaderPosition() const {
  // Until the first stickman has joined, the leader's own place stands in.
  return _leaderStickman ? _leaderStickman->GetPosition() : GetPosition();
}

void DozeVodeveAbstractHordeLeader::SetStickmenCount(int count) {
  _stickmanCount = count;
  _isWipedOut = count == 0;
  // The radius grows by a power: 3 metres with a scaler of 1.1 and ten stickmen give 3 * 1.1^10,
  // about 7.8. A scaler of 1 keeps it at 3 for a horde of any size.
  _detectionRadius = _beginningDetectionRadius * std::pow(_deltaRadiusScaler, static_cast<float>(count));
  OnStickmanCountChanged.Invoke(count);
  // Comes last, so that the listeners have heard of the 0 before the horde is taken down.
  if (_isWipedOut) Remove();
}

void DozeVodeveAbstractHordeLeader::Initialize(int count) {
  for (int i = 0; i < count; ++i)
    AddStickman(ThisLevel::Spawn(_stickmanTemplate, GetPosition(), Quaternion::Identity), false);
}

void DozeVodeveAbstractHordeLeader::AddStickman(const Ref<SceneObject>& object, bool isJumpOut) {
  const auto stickman = object->Find<DozeVodeveStickmanController>();
  // Must be asked before the push, after which the list is never empty.
  const bool isFirst = _spawnedPlayers.empty();
  _spawnedPlayers.push_back(stickman);
  if (isFirst) _leaderStickman = &object->GetTransform();
  // The first call passes -1 and gets back the helmet that was drawn; later ones pass that on, so
  // the whole horde wears the same kind. The count is raised only afterwards, so Initialize sees
  // the horde without the newcomer.
  _hatIndex = stickman->Initialize(this, _hatIndex, isJumpOut, isFirst);
  SetStickmenCount(_stickmanCount + 1);
}

void DozeVodeveAbstractHordeLeader::RemoveStickman(const Ref<DozeVodeveStickmanController>& stickman) {
  // He has to be off the list before the count falls, because a count of 0 may destroy all who are
  // still on it.
  std::erase(_spawnedPlayers, stickman);
  SetStickmenCount(_stickmanCount - 1);
}

void DozeVodeveAbstractHordeLeader::ChangeCheer(bool play) {
  for (const Ref<DozeVodeveStickmanController>& stickman : _spawnedPlayers) stickman->ChangeCheer(play);
}

void DozeVodeveAbstractHordeLeader::Remove() {
  DozeVodeveGameManager::Instance->RemoveLeader(this);
  Destroy(&GetObject());
}

void DozeVodeveAbstractHordeLeader::OnLateFrame() {
  Vector3 sum;
  for (const Ref<DozeVodeveStickmanController>& stickman : _spawnedPlayers)
    sum += stickman->GetTransform().GetPosition();
  // An empty horde would divide by zero here.
  _averagePosition = _spawnedPlayers.empty() ? GetPosition() : sum / static_cast<float>(_spawnedPlayers.size());
}

void DozeVodeveAbstractHordeLeader::OnPhysicsStep() {
  // One bomb at a time: while one is carried no other is sought, and a throw comes in a later step
  // than the pickup at the earliest.
  if (_bombController) {
    LookForBombTarget();
  } else {
    LookForBomb();
  }
}

void DozeVodeveAbstractHordeLeader::LookForBomb() {
  const auto bombs =
      OwnersOf<DozeVodeveBombController>(Physics::OverlapSphere(_averagePosition, _detectionRadius, _bombLayer));
  if (bombs.empty()) return;
  // The first that the query gives, not the nearest.
  _bombController = bombs.front();
  _bombController->Pickup(this);
}

void DozeVodeveAbstractHordeLeader::LookForBombTarget() {
  const auto colliders = Physics::OverlapSphere(_averagePosition, _detectionRadius, _playerLayer);
  // The horde's own leader may be among those found and is passed over. The bomb is let go of
  // before the throw, so the next step looks for a new one; with nobody else in reach it stays in
  // hand.
  for (const auto& leader : OwnersOf<DozeVodeveAbstractHordeLeader>(colliders))
    if (leader.Get() != this) return std::exchange(_bombController, nullptr)->Throw(leader->GetAveragePosition());
}

// ---------------------------------------------------------------------------------------------------------- the player

DESCRIBE(DozeVodevePlayerController, FIELDS(_footStepsSource, _speed, _maxDeltaMovement))

void DozeVodevePlayerController::OnCreated() {
  Super::OnCreated();
  IsPlayer = true;
}

void DozeVodevePlayerController::Move(const Vector3& delta) {
  // The drag's y becomes z on the ground. With 100 pixels and 5 metres per second, a drag of (30,
  // 40) is 50 long, half of the full length, and gives 2.5; anything beyond 100 pixels stays at 5.
  // The lower bound of 1 keeps a zero setting from dividing by zero.
  SpeedVector = ClampLength(Vector3(delta.x, 0, delta.y) / std::max(_maxDeltaMovement, 1.f), 1) * _speed;
  const bool isMoving = delta != Vector3::Zero;
  // Acts only when the state changes, or the sound would start afresh with each call.
  if (_footStepsSource && _footStepsSource->IsPlaying() != isMoving) {
    if (isMoving) {
      _footStepsSource->Play();
    } else {
      _footStepsSource->Stop();
    }
  }
}

void DozeVodevePlayerController::OnFrame() {
  // A house would hold him for as long as he runs at it, so he walks round it. There is ground beyond it, other than at
  // the field's edge.
  const bool isHeld = Distance(GetPosition(), _lastPosition) < _lastStep.Length() / 4 &&
                      Navigation::FindNearest(GetPosition() + SpeedVector.Normalized() * 3, 1.5f);
  // Taken before the move, so that the next frame can measure how much of the step came through.
  _lastPosition = GetPosition();
  _lastStep = SpeedVector * Time::Step;
  GetTransform().Translate(isHeld ? Quaternion::Euler(0, 70, 0) * _lastStep : _lastStep);
}

// Places count from 0, and only the first wins.
void DozeVodevePlayerController::FinalPlace(int place) { GameplayManager::Instance->EndGame(place == 0); }

// Replaces the base's version without destroying the object: the player's end is the end of the
// game.
void DozeVodevePlayerController::Remove() {
  DozeVodeveGameManager::Instance->RemoveLeader(this);
  GameplayManager::Instance->GameOver();
}

// ------------------------------------------------------------------------------------------------------------ an enemy

DESCRIBE(DozeVodeveEnemyHordeLeaderController, FIELDS(_waitTimeModifier, _minDirectionTime, _maxDirectionTime,
                                                      _beginningNumberOfStickmen, _toleranceForRotationChange))

void DozeVodeveEnemyHordeLeaderController::Stop() {
  // Both are needed: without its routine the agent would still walk to the last destination.
  StopRoutine(_moveRoutine);
  _agent->ResetPath();
}

void DozeVodeveEnemyHordeLeaderController::OnCreated() {
  Super::OnCreated();
  _agent = Find<NavigationAgent>();
  _speed = _agent->Speed;
  _lastPos = GetPosition();
}

void DozeVodeveEnemyHordeLeaderController::OnFirstFrame() {
  Super::OnFirstFrame();
  _moveRoutine = StartRoutine(MoveCRT());
  Initialize(_beginningNumberOfStickmen);
}

void DozeVodeveEnemyHordeLeaderController::OnFrame() {
  const Vector3 way = GetPosition() - std::exchange(_lastPos, GetPosition());
  // With the tolerance at 0.0001 a move of under 1 centimetre counts as standing, and the heading
  // is then a fixed one instead of the direction of a tiny jitter.
  SpeedVector = way.SquaredLength() < _toleranceForRotationChange ? Vector3::Forward : way.Normalized();
}

void DozeVodeveEnemyHordeLeaderController::OnTriggerEnter(Collider& other) {
  const auto village = OwnerOf<DozeVodeveVillageController>(other);
  if (!village) return;
  StopRoutine(_moveRoutine);
  // GetLeader gives nobody until the flag is fully up, so a village that is only half taken is
  // waited in again. The path isn't reset, so the agent walks on to its end during the wait.
  const bool isOwn = village->GetLeader().Get() == this;
  _moveRoutine = StartRoutine(isOwn ? MoveCRT() : WaitCRT(_waitTimeModifier * village->GetMyWaitTime(*this)));
}

Routine DozeVodeveEnemyHordeLeaderController::MoveCRT() {
  for (;;) {
    const float seconds = Random::Range(_minDirectionTime, _maxDirectionTime);
    const Vector3 heading = Quaternion::Euler(0, Random::Range(0.f, 360.f), 0) * Vector3::Forward;
    // The leg is as long as the agent can walk in that time: 1.5 seconds at speed 4 give 6 metres.
    _agent->SetDestination(GetPosition() + heading * seconds * _speed);
    co_await Seconds(seconds);
    const auto village = DozeVodeveGameManager::Instance->FindNewVillage(*this);
    if (!village) continue;
    _agent->SetDestination(village->GetPosition());
    // Entering the village ends this routine. One who was inside already gets no such call, and wanders on.
    co_await Until([this] { return !_agent->HasPath(); });
  }
}

Routine DozeVodeveEnemyHordeLeaderController::WaitCRT(float seconds) {
  co_await Seconds(seconds);
  // MoveCRT never returns, so the handle of the wait also covers the wandering after it.
  co_await MoveCRT();
}
