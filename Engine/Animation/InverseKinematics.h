#pragma once

#include "Engine/Math/Quaternion.h"
#include "Engine/Scene/Component.h"

namespace engine {

// Where the end of a limb should be. Weights go from 0, the animation alone, to 1.
struct LimbGoal {
  Ref<Transform> Target;
  Vector3 Position;  // in the world, for a goal without a target
  float PositionWeight = 0;
  float RotationWeight = 0;  // takes over the target's rotation
  RECORD(LimbGoal)
};

// Two bones and what hangs on them: shoulder, elbow and hand.
struct LimbBones {
  Ref<Transform> Upper, Lower, End;
  Ref<Transform> Bend;  // the joint bends towards it; none: as the animation does
  RECORD(LimbBones)
};

enum class Limb { LeftFoot, RightFoot, LeftHand, RightHand };

// Bends limbs after the animators have posed them and before every OnLateFrame. Bones that a body of physics moves
// (kinematic off) are left to it.
class LimbSolverBase : public Component {
 public:
  virtual void Solve() = 0;
  virtual void SetTargetPosition(const Vector3& position) = 0;  // a point in place of the target
  COMPONENT(LimbSolverBase, Component)
};

// One limb.
class LimbSolver : public LimbSolverBase {
 public:
  LimbBones Bones;  // Lower and Upper may be left out: the parents of the End
  LimbGoal Goal{.PositionWeight = 1};

  void Solve() override;
  void SetTargetPosition(const Vector3& position) override;
  COMPONENT(LimbSolver, LimbSolverBase)
};

// Hands and feet.
class BipedSolver : public LimbSolverBase {
 public:
  LimbBones LeftFootBones, RightFootBones, LeftHandBones, RightHandBones;
  LimbGoal LeftFoot, RightFoot, LeftHand, RightHand;

  LimbGoal& GetGoal(Limb limb);
  void Solve() override;
  void SetTargetPosition(const Vector3& position) override;  // of the right hand
  COMPONENT(BipedSolver, LimbSolverBase)
};

// Hands, feet and body: the body is moved first and takes all with it, and follows a little where a limb is too short.
class FullBodySolver : public BipedSolver {
 public:
  Ref<Transform> BodyBone;  // the hips: everything else hangs below it
  LimbGoal Body;
  float Weight = 1;  // of everything

  void Solve() override;
  COMPONENT(FullBodySolver, BipedSolver)
};

}  // namespace engine
