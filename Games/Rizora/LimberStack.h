#pragma once

#include <vector>

#include "Engine/Animation/Animator.h"
#include "Engine/Interface/Label.h"
#include "Engine/Physics/Physics.h"
#include "ZidFramework/Core/SafeEvent.h"

class LimberObstacle;
class PlayAudioEffect;

// One of those who stand on each other.
class LimberStackPiece : public engine::Component {
 public:
  engine::Ref<engine::Transform> Top;
  engine::Ref<engine::Transform> TopMountPoint;  // where the next one stands
  std::vector<int> PossibleMultipliers{1, 2, 3};
  engine::Ref<engine::Label> MultiplierText;
  float FearFrequency = 0;                               // swings per second
  engine::Vector2 FearAnimationAngleRange{-2.5f, 2.5f};  // degrees about y

  int GetMultiplier() const { return _multiplier; }
  // As it stands now.
  float GetMountedPieceHeight() const { return TopMountPoint->GetPosition().y - GetTransform().GetPosition().y; }
  float GetPieceHeight() const { return Top->GetPosition().y - GetTransform().GetPosition().y; }

  void SetIsRunning(bool value) { _animator->SetBool("IsRunning", value); }
  void SetSpeed(float deltaMove) { _animator->SetFloat("RunningSpeed", deltaMove); }
  void SetFearPlaying(bool isPlaying);
  void Tremble();  // if it is afraid
  void DoRagdoll(const engine::Vector3& impulse);

  void OnCreated() override;
  void OnFrame() override { Tremble(); }
  void OnCollisionBegin(const engine::Collision& collision) override;

 private:
  void SetYaw(float degrees);

  engine::Ref<engine::Animator> _animator;
  engine::Ref<PlayAudioEffect> _startRagdollingSfx;
  engine::Ref<PlayAudioEffect> _bounceRagdollingSfx;

  int _multiplier = 1;
  bool _isFearAnimationPlaying = false;
  bool _isRagdolling = false;
  COMPONENT(LimberStackPiece, engine::Component)
};

// The stack: each piece leans a little more than the one below. Blows from ahead knock pieces off, too much bend all of
// them, and with fewer than two the level is lost.
class LimberPlayerController : public engine::Component {
 public:
  engine::Ref<LimberStackPiece> StackPieceTemplate;
  int StartingStackPieces = 3;
  float MaxAngleBendPerPiece = 0;   // degrees, at a bend of 1
  engine::LayerMask ObstacleLayer;  // what knocks pieces off
  float FallOverBend = 0.8f;
  float FallWarningDelta = 0.15f;  // this near to that they tremble

  bool IsBendingForwards = false;
  engine::Ref<LimberObstacle> LastHitObstacle;
  SafeEvent<> OnBallHit;
  SafeEvent<> OnStackChanged;

  float GetBendAmount() const { return _bendAmount; }  // 1 is back, against the run; -1 forward
  void SetBendAmount(float value);
  float GetMaxBendTillFallOver() const { return FallOverBend; }
  int GetStackCount() const { return static_cast<int>(_stack.size()); }
  engine::Vector3 GetPosition() const { return _rigidbody->GetPosition(); }
  // By the transform, so that it is seen there in this frame, like the camera that follows it.
  void SetPosition(const engine::Vector3& position) { GetTransform().SetPosition(position); }
  void SetFacing(float);         // always along the run
  float GetTopPosition() const;  // x
  float GetHeightTotal() const;  // as it is bent now
  float GetStaticHeightTotal() const;
  float GetBendHeight(float bend, int count) const;  // of the lowest so many; -1: of all

  void SpawnStartingPieces();
  void PushToStack(bool isSilent);
  engine::Ref<LimberStackPiece> PopFromStack(bool isSilent);
  void RefreshStack(float bendAmount);
  void DropStackFrom(int index);  // that piece and all above
  void DropStackTo(int index);    // that piece and all below
  void SetIsFeared(bool value);
  void SetSpeed(float deltaMove);
  void RecordBallHit() { OnBallHit.Invoke(); }

  void OnCreated() override;
  void OnLateFrame() override;
  void OnCollisionBegin(const engine::Collision& collision) override;
  void OnDrawLines() override;

 private:
  void DropPiece(int index);

  engine::Ref<engine::SceneObject> _addedToStackEffectTemplate;
  engine::Ref<PlayAudioEffect> _addedToStackAudioEffect;

  float _bendAmount = 0;
  std::vector<engine::Ref<LimberStackPiece>> _stack;  // from the bottom
  engine::Ref<engine::Rigidbody> _rigidbody;
  COMPONENT(LimberPlayerController, engine::Component)
};

// A trigger that adds a piece to the stack.
class LimberStackPickup : public engine::Component {
 public:
  void OnTriggerEnter(engine::Collider& other) override;

 private:
  bool _isPickedUp = false;
  COMPONENT(LimberStackPickup, engine::Component)
};
