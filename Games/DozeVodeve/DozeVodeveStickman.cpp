/*
 * Moves, fights and kills the single stickmen of a horde. Initialize dresses one in the horde's
 * material and either sets him beside the leader or lets him jump out of a village; he follows
 * only once _target is set, which a jump delays until the landing. From then on OnFrame pins the
 * first stickman to the leader and sends the others after him. A touch compares the sizes of the
 * two hordes, and Die takes the loser out of the count before his body is thrown.
 */
#include "Games/DozeVodeve/DozeVodeveStickman.h"

#include "Engine/Math/Random.h"
#include "Games/DozeVodeve/DozeVodeveBomb.h"
#include "Games/DozeVodeve/DozeVodeveLeaders.h"
#include "ZidFramework/Components/Ragdoll.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Effects/ParticleEmission.h"
#include "ZidFramework/Play/Motions.h"

using namespace engine;

// Finding the way is much of what a horde costs, so those who have one take turns from frame to frame.
static constexpr int kTurns = 4;

DESCRIBE(DozeVodeveHelmetRendererInfoHolder, FIELDS(_renderers))

void DozeVodeveHelmetRendererInfoHolder::Activate(const Ref<Material>& material) {
  // A helmet may be made of several renderers, and all of them take the horde's material.
  for (const Ref<Renderer>& renderer : _renderers) {
    renderer->SetEnabled(true);
    renderer->SetSharedMaterial(material);
  }
}

DESCRIBE(DozeVodeveStickmanController,
         FIELDS(_leaderScaling, _renderer, _moveInFrontAmount, _helmets, _animator, _startVulnerableTime,
                _timeBeforeDeath, _forceStrength, _ragdoll, _rootRigidbody, _launchRotation, _jumpDuration,
                _jumpRotationSpeed, _jumpHeight, _jumpWidth, _maxBeginningOffset),
         OPERATIONS(Move, Die, ChangeCheer))

void DozeVodeveStickmanController::OnCreated() { _agent = Find<NavigationAgent>(); }

int DozeVodeveStickmanController::Initialize(const Ref<Leader>& leader, int hatIndex, bool jumpOut, bool isLeader) {
  // Comes first, because PutOnHelmet reads the material from it.
  _horde = leader;
  // The count doesn't include him yet, so newcomers get 0, 1, 2, 3, 0 and so on, which spreads
  // them evenly over the frames.
  _turn = leader->GetStickmenCount() % kTurns;
  _renderer->SetSharedMaterial(leader->HordeMaterial);
  hatIndex = PutOnHelmet(hatIndex);
  if (jumpOut) {
    StartRoutine(JumpOutCRT());
  } else {
    _target = leader;
    const float distance = Random::Range(0.f, _maxBeginningOffset);
    const Quaternion turn = Quaternion::Euler(0, Random::Range(0, 360), 0);
    GetTransform().SetPosition(leader->GetPosition() + turn * Vector3::Forward * distance);
  }
  // Until this is set it is infinite, so nobody can die before he has joined a horde.
  _vulnerableFrom = Time::Now + _startVulnerableTime;
  if (isLeader) BecomeLeader();
  return hatIndex;
}

int DozeVodeveStickmanController::PutOnHelmet(int hatIndex) {
  const int count = static_cast<int>(_helmets.size());
  // A single helmet needs no draw. Without any, 0 is still returned, and the check below puts
  // nothing on.
  if (hatIndex < 0) hatIndex = count > 1 ? Random::Range(0, count - 1) : 0;
  if (hatIndex < count) _helmets[hatIndex]->Activate(_horde->HordeMaterial);
  return hatIndex;
}

void DozeVodeveStickmanController::BecomeLeader() {
  _isLeader = true;
  GetTransform().SetLocalScale(GetTransform().GetLocalScale() * _leaderScaling);
  _agent->Avoidance = NavigationAgent::Avoidances::None;  // the crowd doesn't jostle him off his place
}

Routine DozeVodeveStickmanController::JumpOutCRT() {
  _agent->SetEnabled(false);  // it would hold him to the ground
  DozeVodeveQuadraticPositionInterpolator arc(_jumpHeight, _jumpWidth);
  Vector3 landing = _horde->GetAveragePosition();
  landing.y = _horde->GetPosition().y;  // those in the air lift the average, and up there he would find no ground
  arc.InitializeInterpolation(GetTransform().GetPosition(), landing);
  // Captures by reference hold, since this routine waits for the glide and keeps its locals until
  // then.
  const auto fly = [&](float t) {
    GetTransform().Rotate({0, _jumpRotationSpeed * Time::Step, 0});
    GetTransform().SetPosition(arc.Interpolate(t));
  };
  co_await Glide(_jumpDuration, fly, GlideStart::NextFrame);
  _agent->SetEnabled(true);
  // From here on he follows the horde and weighs in a fight.
  _target = _horde;
  if (_target) Move(_target->GetPosition() + _target->SpeedVector.Normalized() * _moveInFrontAmount);
}

void DozeVodeveStickmanController::OnFrame() {
  const Vector3 position = GetTransform().GetPosition();
  // The square of the way made in a frame, times 100: 0.1 metres give 1.
  _animator->SetFloat("Speed", (position - _lastPos).SquaredLength() * 100);
  if (!_target) return;
  const Vector3 heading = _target->SpeedVector.Normalized();
  // The first is put exactly on the leader. The others ask for a path when they have none or when
  // their turn comes: turn 2 does so in frames 2, 6 and 10.
  if (_isLeader) {
    GetTransform().SetPositionAndRotation(_target->GetPosition(), Quaternion::LookRotation(heading));
  } else if (!_agent->HasPath() || (Time::Frame + _turn) % kTurns == 0) {
    Move(_target->GetLeaderPosition() + heading * _moveInFrontAmount);
  }
  // The place from before this frame's move, so the next frame measures that move.
  _lastPos = position;
}

int DozeVodeveStickmanController::GetNumberOfCollegues() const { return _target ? _target->GetStickmenCount() : 0; }

void DozeVodeveStickmanController::OnTriggerEnter(Collider& other) {
  if (IsDead || other.GetObject().Tag != "Player") return;
  const auto foe = other.Find<DozeVodeveStickmanController>();
  // Hordes of equal size do each other no harm; of 12 and 9, only the nine lose men. A foe in the
  // air counts as 0 and is smaller than any who has landed, so only his time of grace protects
  // him. By default that is 1 second, against 0.8 for the jump.
  if (foe && foe->_horde != _horde && foe->GetNumberOfCollegues() < GetNumberOfCollegues())
    foe->Die(GetTransform().GetPosition());
}

void DozeVodeveStickmanController::Die(const Vector3& source) {
  if (!GameplayManager::Instance->IsInGameplay()) return;
  // The first stickman can fall only when he is the last one left, so the others always have
  // someone to follow.
  if (IsDead || Time::Now < _vulnerableFrom || !_horde || (_isLeader && _horde->GetStickmenCount() > 1)) return;
  // Set before anything else, so that a second touch can't lower the count twice.
  IsDead = true;
  StopAllRoutines();
  const Vector3 position = GetTransform().GetPosition();
  if (const auto effect = Find<ParticleSystemEmitInvoker>()) effect->Emit(position);
  // If he was the last, this ends the horde. He is off its list by then, so his body isn't
  // destroyed with it.
  _horde->RemoveStickman(this);
  _target = nullptr;
  _agent->SetEnabled(false);
  _ragdoll->Die();
  const Vector3 away = (position - source).Normalized();
  // The axis lies level, across the way he flies, so the turn lifts the push. Thrown along x with
  // 45 degrees and a force of 10, he gets about 7.1 along x and 7.1 upwards.
  const Quaternion tilt = Quaternion::AngleAxis(_launchRotation, Cross(away, Vector3::Up));
  _rootRigidbody->AddForce(tilt * away * _forceStrength, ForceMode::Impulse);
  Destroy(&GetObject(), _timeBeforeDeath);
}

void DozeVodeveStickmanController::ChangeCheer(bool play) {
  // The opposite trigger may still be waiting, and would undo this one afterwards.
  _animator->ResetTrigger(play ? "Stop Cheer" : "Cheer");
  _animator->SetTrigger(play ? "Cheer" : "Stop Cheer");
}
