#pragma once

#include "Engine/Animation/Animator.h"
#include "Games/VevoRoz/VevoRozBlob.h"
#include "ZidFramework/Core/Singleton.h"
#include "ZidFramework/Play/BodyRunner.h"

class VevoRoz_MovementController : public BodyRunnerMovement {
 public:
  void MoveForward(float speed) override { MyRigidbody->AddTorque({speed, 0, 0}); }
  COMPONENT(VevoRoz_MovementController, BodyRunnerMovement)
};

// The rolling blob, and its fight at the finish.
class VevoRoz_Player : public BodyRunnerPlayer {
 public:
  engine::Ref<VevoRoz_MovementController> Movement;
  float PlayerAcceleration = 20;  // newton metres
  engine::Ref<VevoRoz_BlobExpander> Expander;
  engine::Ref<engine::SphereCollider> Collider;
  engine::Ref<engine::Transform> CameraHolderAnchorn;  // these two follow it without rolling
  engine::Ref<engine::Transform> Bloob;
  engine::Ref<VevoRoz_BlobEffectTest> BloobController;
  engine::Ref<engine::ParticleSystem> BublesHeavy;      // at a hit
  engine::Ref<engine::ParticleSystem> BublesExplosion;  // when it bursts
  engine::Ref<engine::Animator> BlobAnime;              // triggers "Jump", "Land" and "Hit"
  bool IsInFight = false;
  engine::Ref<VevoRoz_Boss> Boss;

  void AddBody() override;
  void RemoveBody(int howmuch);
  void Attack();  // takes a body from the boss
  void PlayEffect(const engine::Ref<engine::ParticleSystem>& effect, engine::Vector3 position) override;
  void OnFirstFrame() override;
  void OnPhysicsStep() override;
  void OnFrame() override;
  void OnLateFrame() override;
  void OnTriggerEnter(engine::Collider& other) override;

 protected:
  float GetJumpCeiling() const override { return GetTransform().GetLocalScale().y + 0.2f; }
  void LetGo() override;
  void Land() override;
  void Die() override;

 private:
  void FitToCount();
  void Burst();
  engine::Routine GetInFight();
  void SwingCameraAside();
  void LoseFight();
  void WinFight();
  COMPONENT(VevoRoz_Player, BodyRunnerPlayer)
};

// A blob rolls down a track and swallows the people on it; each obstacle knocks off half of them. At the finish it
// meets a boss blob, and the one with more bodies swallows the other.
class VevoRoz_Core : public BodyRunnerCore {
 public:
  inline static Singleton<VevoRoz_Core> Instance;
  engine::Ref<VevoRoz_Player> Player;
  COMPONENT(VevoRoz_Core, BodyRunnerCore)
};
