#pragma once

#include "Engine/Math/Quaternion.h"
#include "Engine/Scene/Transform.h"

namespace engine {

// Where the end of a limb should be. Weights go from 0, the animation alone, to 1.
struct LimbGoal {
  Ref<Transform> Target;
  Vector3 Position;  // in the world, for a goal without a target
  float PositionWeight = 0;
  float RotationWeight = 0;  // takes over the target's rotation
  RECORD(LimbGoal)

  Vector3 GetPosition() const { return Target ? Target->GetPosition() : Position; }
};

// Two bones and what hangs on them: shoulder, elbow and hand. Upper and Lower may be left out: they are the End's
// parents.
struct LimbBones {
  Ref<Transform> Upper, Lower, End;
  Ref<Transform> Bend;  // the joint bends towards it; none: as the animation does
  RECORD(LimbBones)
};

enum class Limb { LeftFoot, RightFoot, LeftHand, RightHand };

// Bends limbs after the animators have posed them and before every OnLateFrame. What it does lasts until the animators'
// next turn, so it always begins from the animated pose, or from the rest pose where no clip names a bone. Limbs that
// physics moves, as in a ragdoll, are left to it.
class LimbSolverBase : public Component {
 public:
  virtual void Solve() = 0;
  virtual void SetTargetPosition(const Vector3& position) = 0;  // a point in place of the target

  // Once a frame, by the engine: before the animators and after them.
  static void UndoAll();
  static void SolveAll();

  COMPONENT(LimbSolverBase, Component)

  void OnCopied(const Component& original) override;
};

// One limb.
class LimbSolver : public LimbSolverBase {
 public:
  LimbBones Bones;
  LimbGoal Goal;

  LimbSolver() { Goal.PositionWeight = 1; }
  void Solve() override;
  void SetTargetPosition(const Vector3& position) override;
  COMPONENT(LimbSolver, LimbSolverBase)
};

// Hands and feet. Straight knees bend forwards and straight elbows backwards.
class BipedSolver : public LimbSolverBase {
 public:
  LimbBones LeftFootBones, RightFootBones, LeftHandBones, RightHandBones;
  LimbGoal LeftFoot, RightFoot, LeftHand, RightHand;

  LimbGoal& GetGoal(Limb limb);
  const LimbBones& GetBones(Limb limb) const;
  void Solve() override { SolveLimbs(1); }
  void SetTargetPosition(const Vector3& position) override;  // of the right hand
  COMPONENT(BipedSolver, LimbSolverBase)

 protected:
  void SolveLimbs(float weight);
};

// Hands, feet and body. The body takes all that hangs on it along, and gives way where a limb is too short.
class FullBodySolver : public BipedSolver {
 public:
  Ref<Transform> BodyBone;  // the hips
  LimbGoal Body;
  float Weight = 1;  // of everything

  void Solve() override;
  COMPONENT(FullBodySolver, BipedSolver)
};

// Hands a figure over from its animator and solvers to physics, and back: its bodies lie on its bones.
class RagdollSwitch : public Component {
 public:
  void EnableRagdoll() { SetRagdoll(true); }
  void DisableRagdoll() { SetRagdoll(false); }
  COMPONENT(RagdollSwitch, Component)

 private:
  void SetRagdoll(bool isRagdoll);
};

}  // namespace engine
