#pragma once

#include "Engine/Animation/Animator.h"
#include "Engine/Audio/AudioSource.h"
#include "ZidFramework/Core/PrimaryPointer.h"

class GenericRagdoll;
class JoystickController;

// Attacks as the warrior enters a formation: the digit in "Formation1", 2 or 5 says how.
class RededaruVaridiz_PlayerAnimationController : public engine::Component {
 public:
  static constexpr const char* AttackParameter = "HandAttacks";
  int AnimationNum = 0;  // the last attack; -1 after death

  int SetAnimationInt(engine::AnimatorId animationHash, int animationNum);
  void PlayDeathAnimation() { AnimationNum = SetAnimationInt(AttackParameter, -1); }

  void OnTriggerEnter(engine::Collider& other) override;

 private:
  void Attack(const std::vector<int>& choice);

  engine::Ref<engine::Animator> _animator;
  std::vector<int> _formation1_Attacks{1, 2, 3, 6};
  std::vector<int> _formation2_Attacks{1, 4, 5, 6};
  int _formationSuper_Attack = 7;
  COMPONENT(RededaruVaridiz_PlayerAnimationController, engine::Component)
};

// On each attack's state, so that the next formation can start one again.
class RededaruVaridiz_StateMachineIntReset : public engine::StateBehaviour {
 public:
  void OnStateEntered(engine::Animator& animator) override;
  POLYMORPHIC_RECORD(RededaruVaridiz_StateMachineIntReset, engine::StateBehaviour)
};

// Runs on and follows the finger. A trigger tagged Obstacle loses, one tagged Finish wins.
class RededaruVaridiz_PlayerController : public engine::Component {
 public:
  engine::Ref<RededaruVaridiz_PlayerAnimationController> AnimationController;
  engine::Ref<JoystickController> Joystick;  // handed over, but the steering reads the finger itself
  float XDeltaPositionFactor = 3;            // metres for a screen's width

  void OnPhysicsStep() override;
  void OnFrame() override;
  void OnTriggerEnter(engine::Collider& other) override;

 private:
  engine::Ref<engine::Rigidbody> _myRigidbody;
  float _playerSpeed = 0;                        // metres per second
  float _playerGravity = 0;                      // metres per second squared, upwards
  engine::Vector2 _playerXmovementRange{2, -2};  // the right limit, then the left

  RelativeDrag _drag;
  COMPONENT(RededaruVaridiz_PlayerController, engine::Component)
};

// Is blown away by the warrior's touch. A zone tagged Respawn shows it, one tagged Death removes it.
class RededaruVaridiz_EnemyController : public engine::Component {
 public:
  engine::Ref<GenericRagdoll> Ragdoll;
  engine::Ref<engine::SceneObject> Body;
  float RagdollHitForce = 0;   // newtons on each bone
  float RagdollHitRadius = 0;  // metres
  engine::Ref<engine::SceneObject> Formation;
  engine::Ref<engine::AudioSource> SFXstickSlap;
  engine::Ref<engine::AudioSource> SFXkick;
  engine::Ref<engine::Transform> VFXhit;

  void OnTriggerEnter(engine::Collider& other) override;
  void OnCollisionBegin(const engine::Collision& collision) override;

 private:
  static constexpr int kSuperAttack = 7;
  static constexpr int kFallenLayer = 15;

  void BlowAway(const engine::Vector3& point, float force, float radius) const;
  void PlaySound(int attack);

  bool _playSfxOnce = true;
  COMPONENT(RededaruVaridiz_EnemyController, engine::Component)
};
