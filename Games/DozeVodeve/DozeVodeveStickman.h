#pragma once

#include "Engine/Animation/Animator.h"
#include "Engine/Navigation/Navigation.h"
#include "Engine/Physics/Rigidbody.h"
#include "Engine/Rendering/Renderer.h"

class DozeVodeveAbstractHordeLeader;
class GenericRagdoll;

// One kind of helmet, unseen until it is chosen.
class DozeVodeveHelmetRendererInfoHolder : public engine::Component {
 public:
  void Activate(const engine::Ref<engine::Material>& material);

 private:
  std::vector<engine::Ref<engine::Renderer>> _renderers;
  COMPONENT(DozeVodeveHelmetRendererInfoHolder, engine::Component)
};

// One of a horde. He kills whom he touches of a smaller one. The first is larger, stands for the leader, and dies last.
class DozeVodeveStickmanController : public engine::Component {
 public:
  using Leader = DozeVodeveAbstractHordeLeader;

  bool IsDead = false;

  // Gives the helmet that he took: any but the last, if the index is negative.
  int Initialize(const engine::Ref<Leader>& leader, int hatIndex, bool jumpOut, bool isLeader);
  void Die(const engine::Vector3& source);
  void ChangeCheer(bool play);
  void Move(const engine::Vector3& pos) { _agent->SetDestination(pos); }
  int GetNumberOfCollegues() const;  // 0 until he has landed

  void OnCreated() override;
  void OnFrame() override;
  void OnTriggerEnter(engine::Collider& other) override;

 private:
  int PutOnHelmet(int hatIndex);
  void BecomeLeader();
  engine::Routine JumpOutCRT();

  float _leaderScaling = 1.5f;
  engine::Ref<engine::Renderer> _renderer;
  float _moveInFrontAmount = 1;  // metres ahead of the leader that he runs for
  std::vector<engine::Ref<DozeVodeveHelmetRendererInfoHolder>> _helmets;
  engine::Ref<engine::Animator> _animator;  // with "Speed", "Cheer" and "Stop Cheer"
  float _startVulnerableTime = 1;           // seconds before he can die
  float _timeBeforeDeath = 2;               // seconds that his body stays
  float _forceStrength = 10;                // the impulse that throws it
  engine::Ref<GenericRagdoll> _ragdoll;
  engine::Ref<engine::Rigidbody> _rootRigidbody;
  float _launchRotation = 45;      // degrees by which that is tilted
  float _jumpDuration = 0.8f;      // seconds, out of a village
  float _jumpRotationSpeed = 360;  // degrees per second
  float _jumpHeight = 5;           // metres
  float _jumpWidth = 1;
  float _maxBeginningOffset = 1;  // metres from the leader

  engine::Ref<engine::NavigationAgent> _agent;
  engine::Ref<Leader> _horde;   // that counts him
  engine::Ref<Leader> _target;  // the same, while he follows it
  engine::Vector3 _lastPos;
  double _vulnerableFrom = engine::Infinity;
  bool _isLeader = false;
  int _turn = 0;  // at finding the way anew
  COMPONENT(DozeVodeveStickmanController, engine::Component)
};
