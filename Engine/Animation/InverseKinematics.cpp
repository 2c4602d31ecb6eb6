/*
 * Bends limbs towards goals and shifts a body bone on top of the animated pose, noting what it did
 * in boneChanges so that it can be taken back. SolveAll runs the Solve of the running solvers,
 * which reach the bones through MoveBone and TurnBone. UndoAll has to run before the next animated
 * pose is made, or the solvers would build on their own results. A limb whose first bone physics
 * moves is skipped, and RagdollSwitch switches animators, solvers and bodies together.
 */
#include "Engine/Animation/InverseKinematics.h"

#include "Engine/Animation/Animator.h"
#include "Engine/Physics/Rigidbody.h"
#include "Engine/Scene/World.h"

namespace engine {

DESCRIBE(LimbGoal, FIELDS(Target, Position, PositionWeight, RotationWeight))
DESCRIBE(LimbBones, FIELDS(Upper, Lower, End, Bend))
DESCRIBE(LimbSolverBase, OPERATIONS(SetTargetPosition))
DESCRIBE(LimbSolver, FIELDS(Bones, Goal))
DESCRIBE(BipedSolver,
         FIELDS(LeftFootBones, RightFootBones, LeftHandBones, RightHandBones, LeftFoot, RightFoot, LeftHand, RightHand))
DESCRIBE(FullBodySolver, FIELDS(BodyBone, Body, Weight))
DESCRIBE(RagdollSwitch, OPERATIONS(EnableRagdoll, DisableRagdoll))

namespace {

// A body that is disabled or kinematic does not count, so its bone can still be solved.
bool IsMovedByPhysics(const Transform& bone) {
  const Ref<Rigidbody> body = bone.Find<Rigidbody>();
  return body && body->IsEnabled() && !body->IsKinematic;
}

// What a solver did to a bone, within its parent.
struct BoneChange {
  Ref<Transform> bone;
  Ref<Transform> limb;  // the first bone of its limb, or itself
  // A move leaves both rotations equal and a turn both positions, so Undo finds nothing to take
  // back of the other kind.
  Vector3 position, solvedPosition;
  Quaternion rotation, solvedRotation;

  // What somebody else has set since stays, and a limb that physics took over falls from where it was held.
  void Undo() const {
    if (!bone || !limb || IsMovedByPhysics(*bone) || IsMovedByPhysics(*limb)) return;
    if (position != solvedPosition && Distance(bone->GetLocalPosition(), solvedPosition) < 0.0001f)
      bone->SetLocalPosition(position);
    if (rotation != solvedRotation && IsNear(bone->GetLocalRotation(), solvedRotation))
      bone->SetLocalRotation(rotation);
  }
};
PerRun<std::vector<BoneChange>> boneChanges;  // since the animators' last turn, in order

// The position is given in the world but noted within the parent, so undoing it does not depend on
// where the parent stands by then.
void MoveBone(Transform& bone, const Vector3& position) {
  const Vector3 before = bone.GetLocalPosition();
  bone.SetPosition(position);
  boneChanges->push_back({&bone, &bone, before, bone.GetLocalPosition(), {}, {}});
}
void TurnBone(Transform& bone, Transform& limb, const Quaternion& rotation) {
  const Quaternion before = bone.GetLocalRotation();
  bone.SetRotation(rotation);
  boneChanges->push_back({&bone, &limb, {}, {}, before, bone.GetLocalRotation()});
}

// The three joints of a limb, as far as they exist.
struct Joints {
  Ref<Transform> upper, lower, end;
  // With End alone, its parent becomes the lower joint and the parent of that the upper one. If
  // the parents run out, the limb counts as missing and is not solved.
  explicit Joints(const LimbBones& bones) : upper(bones.Upper), lower(bones.Lower), end(bones.End) {
    if (end && !lower) lower = end->GetParent();
    if (lower && !upper) upper = lower->GetParent();
  }
  explicit operator bool() const { return upper && lower && end && !IsMovedByPhysics(*upper); }
  // Measured between the joints in the world, so scaling counts. Ask only once the joints are
  // known to exist.
  float GetReach() const {
    return Distance(upper->GetPosition(), lower->GetPosition()) + Distance(lower->GetPosition(), end->GetPosition());
  }
};

void Turn(Transform& bone, Transform& limb, const Vector3& from, const Vector3& to) {
  TurnBone(bone, limb, Quaternion::FromTo(from, to) * bone.GetRotation());
}

// The joint lies on a circle around the line from the upper end to the goal; of its points, the one is taken that keeps
// the side to which the limb bends. A straight limb bends as it is told.
void SolveLimb(const LimbBones& bones, const LimbGoal& goal, float weight, const Vector3& straightBend) {
  const Joints limb(bones);
  if (!limb) return;
  if (const float share = Clamp01(goal.PositionWeight * weight); share > 0) {
    const Vector3 root = limb.upper->GetPosition(), joint = limb.lower->GetPosition(), end = limb.end->GetPosition();
    const Vector3 wanted = Lerp(end, goal.GetPosition(), share) - root;
    const float first = Distance(root, joint), second = Distance(joint, end);
    // A goal too far away leaves the limb stretched towards it. The lower bound is the closest
    // that two unequal bones can fold, and the bit on top keeps the division by length below away
    // from zero.
    const float length = Clamp(wanted.Length(), std::abs(first - second) + 0.0001f, first + second);
    if (first <= 0 || second <= 0) return;
    const Vector3 way = wanted.Normalized();
    const Quaternion swing = Quaternion::FromTo(end - root, wanted);
    // The present bend is carried along with the swing from the old end to the wanted one, and
    // only its part across the new line counts.
    Vector3 side = ProjectOnPlane(swing * (joint - root), way);
    if (bones.Bend) side = ProjectOnPlane(bones.Bend->GetPosition() - root, way);
    // With the joint or the Bend point practically on the line there is no side to keep, so the
    // given direction decides.
    if (side.Length() < 0.001f * first) side = ProjectOnPlane(swing * straightBend, way);
    // The law of cosines gives how far along the line the joint lies. Bones of 3 and 4 with a
    // length of 5 give along = (9 + 25 - 16) / 10 = 1.8 and aside = sqrt(9 - 3.24) = 2.4.
    const float along = (first * first + length * length - second * second) / (2 * length);
    const float aside = std::sqrt(std::max(first * first - along * along, 0.0f));
    Turn(*limb.upper, *limb.upper, joint - root, way * along + side.Normalized() * aside);
    // Turning the upper bone has carried the lower joint and the end along, so their positions are
    // read again here instead of taken from joint and end.
    Turn(*limb.lower, *limb.upper, limb.end->GetPosition() - limb.lower->GetPosition(),
         root + way * length - limb.lower->GetPosition());
  }
  // Comes last, since the turns above also turn the end. A goal with only a position has no
  // rotation to offer.
  if (const float share = Clamp01(goal.RotationWeight * weight); share > 0 && goal.Target)
    TurnBone(*limb.end, *limb.upper, Slerp(limb.end->GetRotation(), goal.Target->GetRotation(), share));
}

// A foot that the body took down with it goes back up to the height that the animation gave it.
void KeepAbove(const LimbBones& leg, const Vector3& animated, const Transform& figure) {
  if (!leg.End) return;
  const float sunk = Dot(animated - leg.End->GetPosition(), figure.GetUp());
  if (sunk <= 0) return;
  LimbGoal goal;
  goal.Position = leg.End->GetPosition() + figure.GetUp() * sunk;
  goal.PositionWeight = 1;
  SolveLimb(leg, goal, 1, figure.GetForward());
}

Vector3 GetEnd(const LimbBones& bones) { return bones.End ? bones.End->GetPosition() : Vector3::Zero; }

constexpr Limb kLimbs[] = {Limb::LeftFoot, Limb::RightFoot, Limb::LeftHand, Limb::RightHand};

}  // namespace

// Goes from the newest change to the oldest. A bone solved from A to B and then to C returns to B
// first and then to A; the other way round, the first change would find C instead of its B and
// leave it.
void LimbSolverBase::UndoAll() {
  for (; !boneChanges->empty(); boneChanges->pop_back()) boneChanges->back().Undo();
}

// The copy's bones stand as they were solved, so that is to be undone for them too.
void LimbSolverBase::OnCopied(const Component&) {
  // The count is fixed beforehand, because the loop appends to the list it walks. The copies'
  // changes keep their order, which UndoAll relies on.
  for (std::size_t i = 0, count = boneChanges->size(); i < count; ++i) {
    const BoneChange& original = (*boneChanges)[i];
    if (original.bone.Twin() == original.bone) continue;
    // A copy, since push_back may move the list and leave the reference to the original dangling.
    BoneChange change = original;
    change.bone = original.bone.Twin();
    change.limb = original.limb.Twin();
    boneChanges->push_back(change);
  }
}

void LimbSolverBase::SolveAll() {
  for (const Type* type : TypesDerivedFrom(Describe()))
    for (std::size_t i = 0; i < type->instances.size(); ++i)
      if (Component* solver = type->instances[i]; solver && solver->IsRunning())
        World::Guard(*solver, [&] { static_cast<LimbSolverBase*>(solver)->Solve(); });
}

void LimbSolver::Solve() { SolveLimb(Bones, Goal, 1, -GetTransform().GetForward()); }
// The target has to go, because a goal with a target ignores its Position.
void LimbSolver::SetTargetPosition(const Vector3& position) {
  Goal.Target = nullptr;
  Goal.Position = position;
}

LimbGoal& BipedSolver::GetGoal(Limb limb) {
  switch (limb) {
    case Limb::LeftFoot:
      return LeftFoot;
    case Limb::RightFoot:
      return RightFoot;
    case Limb::LeftHand:
      return LeftHand;
    default:
      return RightHand;
  }
}
const LimbBones& BipedSolver::GetBones(Limb limb) const {
  switch (limb) {
    case Limb::LeftFoot:
      return LeftFootBones;
    case Limb::RightFoot:
      return RightFootBones;
    case Limb::LeftHand:
      return LeftHandBones;
    default:
      return RightHandBones;
  }
}
void BipedSolver::SetTargetPosition(const Vector3& position) {
  RightHand.Target = nullptr;
  RightHand.Position = position;
}
void BipedSolver::SolveLimbs(float weight) {
  // These directions matter only to limbs that are straight and have no usable Bend; others keep
  // their side.
  const Vector3 forward = GetTransform().GetForward();
  for (const Limb limb : kLimbs) {
    const bool isFoot = limb == Limb::LeftFoot || limb == Limb::RightFoot;
    SolveLimb(GetBones(limb), GetGoal(limb), weight, isFoot ? forward : -forward);
  }
}

void FullBodySolver::Solve() {
  const float weight = Clamp01(Weight);
  if (weight == 0) return;
  if (BodyBone && !IsMovedByPhysics(*BodyBone)) {
    // Noted before the body moves, as KeepAbove needs the height that the animation gave the feet.
    const Vector3 leftFoot = GetEnd(LeftFootBones), rightFoot = GetEnd(RightFootBones);
    const float share = Clamp01(Body.PositionWeight * weight);
    if (share > 0) MoveBone(*BodyBone, Lerp(BodyBone->GetPosition(), Body.GetPosition(), share));
    if (const float turn = Clamp01(Body.RotationWeight * weight); turn > 0 && Body.Target)
      TurnBone(*BodyBone, *BodyBone, Slerp(BodyBone->GetRotation(), Body.Target->GetRotation(), turn));

    // What a limb lacks, the body makes up for by half; a body that is held in place does less.
    Vector3 pull;
    // Measured after the body has gone to its own goal, so only what is still out of reach pulls.
    // The pulls of several limbs add up.
    for (const Limb limb : kLimbs) {
      const LimbGoal& goal = GetGoal(limb);
      const Joints joints(GetBones(limb));
      if (!joints || goal.PositionWeight <= 0) continue;
      const Vector3 way = goal.GetPosition() - joints.upper->GetPosition();
      const float lack = way.Length() - joints.GetReach();
      if (lack > 0) pull += way.Normalized() * (lack * Clamp01(goal.PositionWeight));
    }
    // With a lack of 0.4 at full weights and a Body.PositionWeight of 0.5, the body moves 0.4 *
    // 0.5 * 0.5 = 0.1.
    if (pull != Vector3::Zero) MoveBone(*BodyBone, BodyBone->GetPosition() + pull * (0.5f * weight * (1 - share)));
    KeepAbove(LeftFootBones, leftFoot, GetTransform());
    KeepAbove(RightFootBones, rightFoot, GetTransform());
  }
  // The limbs come after the body, since their upper joints move with it.
  SolveLimbs(weight);
}

// Once the bodies are no longer kinematic, IsMovedByPhysics holds for their bones, and changes
// still waiting to be undone are left as they are.
void RagdollSwitch::SetRagdoll(bool isRagdoll) {
  for (const Ref<Animator>& animator : FindAllInChildren<Animator>(true)) animator->SetEnabled(!isRagdoll);
  for (const Ref<LimbSolverBase>& solver : FindAllInChildren<LimbSolverBase>(true)) solver->SetEnabled(!isRagdoll);
  for (const Ref<Rigidbody>& body : FindAllInChildren<Rigidbody>(true)) body->IsKinematic = !isRagdoll;
}

}  // namespace engine
