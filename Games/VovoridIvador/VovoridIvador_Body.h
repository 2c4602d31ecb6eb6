#pragma once

#include "Engine/Math/Vector.h"
#include "ZidFramework/Components/Ragdoll.h"

namespace engine {
class Animator;
}

// How the flier's body moves: forward, sideways, by its jet and off the floor.
class VovoridIvador_MovementController : public engine::Component {
 public:
  engine::Ref<engine::Rigidbody> MyRigidbody;
  engine::Ref<engine::Transform> RotateBody;  // turns and banks with the steering
  engine::Vector4 SideBoundsMinMax;           // the lowest and the highest x; the other two mean nothing
  float MinimumBounce = 0;                    // metres per second
  float Gravity = 0;                          // metres per second squared, downwards

  void MoveForward(float speed);   // these two in each physics step
  void MoveOnSides(float amount);  // metres per second
  void Jump(float amount);         // an impulse; below 0 downwards
  void Bounce();                   // once a second at most

 private:
  engine::Routine BouncePauseCRT();

  engine::Vector3 _tilt;
  float _targetX = 0;
  bool _canBounce = true;
  COMPONENT(VovoridIvador_MovementController, engine::Component)
};

// The flier's poses. While it floats, it changes between three by itself.
class VovoridIvador_AnimationController : public engine::Component {
 public:
  engine::Ref<engine::Animator> MyAnimator;

  void PlayVictory() { Play("Winn", false); }
  void PlayFloatFail() { Play("Deded", false); }
  void PlayBounce() { Play("Bounce", false); }
  void PlayFalling() { Play("Falling", false); }
  void PlayFloatNormal();

  void OnFirstFrame() override;

 private:
  void Play(const char* trigger, bool isFloating);
  engine::Routine VaryCRT();

  bool _isFloating = false;
  COMPONENT(VovoridIvador_AnimationController, engine::Component)
};

// A ragdoll that also stops the flier's animator and movement.
class VovoridIvador_Ragdoll : public GenericRagdoll {
 public:
  engine::Ref<engine::Animator> MyAnimator;
  engine::Ref<VovoridIvador_MovementController> MovementController;

  void Die();
  COMPONENT(VovoridIvador_Ragdoll, GenericRagdoll)
};
