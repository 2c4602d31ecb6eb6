#pragma once

#include "Engine/Animation/Animator.h"
#include "Engine/Animation/Tween.h"
#include "Engine/Physics/Rigidbody.h"
#include "ZidFramework/Components/Ragdoll.h"

// Gives the dummy another way to walk twice a second.
class RurazErevoZade_AnimationController : public engine::Component {
 public:
  engine::Ref<engine::Animator> MyAnimator;

  void Fall();
  void Left() { MyAnimator->SetTrigger("Left"); }
  void Right() { MyAnimator->SetTrigger("Right"); }
  void Winn() { MyAnimator->SetTrigger("Winn"); }

  void OnFirstFrame() override { _animCRT = StartRoutine(VaryCRT()); }

 private:
  engine::Routine VaryCRT();

  engine::RoutineHandle _animCRT;
  COMPONENT(RurazErevoZade_AnimationController, engine::Component)
};

// The dummy in one limp piece.
class RurazErevoZade_Ragdoll : public RagdollBase {
 public:
  engine::Ref<RurazErevoZade_AnimationController> AC;

 private:
  void StopAnimating() override;
  COMPONENT(RurazErevoZade_Ragdoll, RagdollBase)
};

// The dummy in loose pieces, which wait inactive until they take the place of its body.
class RurazErevoZade_PiecesDoll : public engine::Component {
 public:
  engine::Ref<engine::Rigidbody> PieceHead, PieceTopTorso, PieceDownTorso;
  std::vector<engine::Ref<engine::Rigidbody>> PieceLeftArm, PieceLeftLeg, PieceRightArm, PieceRightLeg;
  engine::Ref<engine::SceneObject> BodyRoot;
  engine::Ref<engine::Transform> PiecesRoot;
  // Not read.
  engine::Ref<engine::Transform> RigHead, RigTopTorso, RigDownTorso, RigLeftArm, RigLeftLeg, RigRightArm, RigRightLeg;
  engine::Ref<engine::SceneObject> RealHead, RealTopTorso, RealDownTorso, RealLeftArm, RealLeftLeg, RealRightArm,
      RealRightLeg;

  void FullRagdoll();
  std::vector<engine::Ref<engine::Rigidbody>> GetPieces() const;

 private:
  void ShowPieces(bool isShown);
  COMPONENT(RurazErevoZade_PiecesDoll, engine::Component)
};

// Walks down the street at a whim of its own, with the camera, and dies as the trap that was tapped last wants it.
class RurazErevoZade_Dummy : public engine::Component {
 public:
  enum Death { Sinks, IsThrown, IsCrushed, IsElectrocuted, IsSawn };

  engine::Ref<RurazErevoZade_Ragdoll> Ragdoll;
  engine::Ref<RurazErevoZade_AnimationController> AC;
  engine::Ref<RurazErevoZade_PiecesDoll> Ragdoll2;
  float Speed = 0;  // metres per second along z
  engine::Ref<engine::Transform> CameraHolder;
  engine::Ref<engine::Transform> Body;  // what sinks
  engine::Ref<engine::Transform> Hips;  // not read
  engine::Vector2 MinMaxSide;           // x of the left and of the right lane
  engine::Ref<engine::SceneObject> ElectroImage;
  std::vector<engine::Ref<engine::SceneObject>> FaceList;  // the living one, then the dead one

  bool IsInTrap = false;       // in a barrel's zone
  bool CanDieOnEnter = false;  // the next obstacle kills it
  int TrapType = Sinks;

  void Die();  // it stops, and falls to pieces
  void BlowUp(const engine::Vector3& center, float force);
  static void SetRotations(engine::Transform& transform, float factor);  // scales the angles of all below it

  void OnFirstFrame() override;
  void OnFrame() override;
  void OnLateFrame() override;
  void OnTriggerEnter(engine::Collider& other) override;
  void OnTriggerExit(engine::Collider& other) override;

 private:
  engine::Routine LaneCRT();
  engine::Routine PaceCRT();
  engine::Routine ElectrocutionCRT();
  void ChangeSpeed(float speed, float seconds);
  void StopWalking();
  void RunInto(engine::Collider& obstacle);
  void Throw(const engine::Vector3& center);
  void CountAsDead();
  void Escape();

  engine::Ref<engine::Transform> _myCamera;
  engine::RoutineHandle _moveCRT1, _moveCRT2;
  engine::Tween _laneTween;
  bool _isWalking = false;
  COMPONENT(RurazErevoZade_Dummy, engine::Component)
};
