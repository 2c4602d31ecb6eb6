/*
 * Poses a small figure through a FullBodySolver and checks where its bones stand once frames have
 * run. Begin opens the scene text and hands back the solver in it; a test then sets goals and
 * weights, steps frames through Play, and reads world positions by object name with ExpectAt. The
 * expected places follow from arms and legs that are two metres long and hang straight down at
 * rest.
 */
#include "Engine/Animation/Animator.h"
#include "Engine/Animation/InverseKinematics.h"
#include "Engine/Physics/Rigidbody.h"
#include "Engine/Scene/Scene.h"
#include "Tests/Play.h"

using namespace engine;

namespace {

// Limbs of two bones, each a metre long, hanging from the hips at height 2 and from the shoulders at height 3.
const char* const kFigure = R"(
Figure:
  components:
    FullBodySolver:
      BodyBone: Hips
      LeftFootBones: { End: FootL }
      RightFootBones: { End: FootR }
      LeftHandBones: { End: HandL }
      RightHandBones: { End: HandR }
  children:
    Hips:
      at: [0, 2, 0]
      children:
        LegL: { at: [-0.2, 0, 0], children: { ShinL: { at: [0, -1, 0], children: { FootL: { at: [0, -1, 0] } } } } }
        LegR: { at: [0.2, 0, 0], children: { ShinR: { at: [0, -1, 0], children: { FootR: { at: [0, -1, 0] } } } } }
        ArmL: { at: [-0.4, 1, 0], children: { ForeL: { at: [0, -1, 0], children: { HandL: { at: [0, -1, 0] } } } } }
        ArmR: { at: [0.4, 1, 0], children: { ForeR: { at: [0, -1, 0], children: { HandR: { at: [0, -1, 0] } } } } }
Goal: { at: [0.4, 3, 1.2], turn: [0, 90, 0] }
)";

class InverseKinematicsTest : public Play {
 protected:
  FullBodySolver& Begin() {
    // Open has to come first: the solver is looked up among the opened scenes and dereferenced at
    // once.
    Open(kFigure);
    return *FindInScenes<FullBodySolver>();
  }
  static const Transform& At(const char* name) { return FindObject(name)->GetTransform(); }
  static void ExpectAt(const char* name, const Vector3& place) {
    const Vector3 position = At(name).GetPosition();
    EXPECT_LT(Distance(position, place), 0.001f) << name << " " << position.x << " " << position.y << " " << position.z;
  }
};

TEST_F(InverseKinematicsTest, AHandReachesItsGoalAndWeightZeroLeavesTheAnimation) {
  FullBodySolver& solver = Begin();
  // The weights still have their defaults here, so the first frame must leave the hand hanging two
  // metres below the shoulder, at 3 - 2 = 1.
  solver.RightHand.Target = &FindObject("Goal")->GetTransform();
  Frames(1);
  ExpectAt("HandR", {0.4f, 1, 0});
  solver.RightHand.PositionWeight = 1;
  solver.RightHand.RotationWeight = 1;
  Frames(1);
  ExpectAt("HandR", {0.4f, 3, 1.2f});
  // The goal is 1.2 m from the shoulder and the arm is 2 m long, so the elbow must bend while the
  // forearm keeps its metre.
  EXPECT_NEAR(Distance(At("ForeR").GetPosition(), At("HandR").GetPosition()), 1, 0.001f);
  EXPECT_LT(At("ForeR").GetPosition().y, 3);  // elbows point down and back, not up
  EXPECT_NEAR(At("HandR").GetEuler().y, 90, 0.1f);
  ExpectAt("Hips", {0, 2, 0});
  ExpectAt("FootL", {-0.2f, 0, 0});
}

TEST_F(InverseKinematicsTest, TheBodyGoesDownBetweenFeetThatStay) {
  FullBodySolver& solver = Begin();
  // Lowering the hips leaves 1.5 m between hip and foot for a 2 m leg. The knee must then stand
  // out by the root of 1 - 0.75², about 0.66, well over the 0.3 asked for below.
  solver.Body.Position = {0, 1.5f, 0};
  solver.Body.PositionWeight = 1;
  for (const Limb limb : {Limb::LeftFoot, Limb::RightFoot}) {
    solver.GetGoal(limb).Position = {limb == Limb::LeftFoot ? -0.2f : 0.2f, 0, 0};
    solver.GetGoal(limb).PositionWeight = 1;
  }
  Frames(1);
  ExpectAt("Hips", {0, 1.5f, 0});
  ExpectAt("FootL", {-0.2f, 0, 0});
  ExpectAt("FootR", {0.2f, 0, 0});
  EXPECT_GT(At("ShinL").GetPosition().z, 0.3f);  // knees bend forwards
  // The goals keep their own weight of 1, so this shows that the solver's weight scales them all:
  // the knee returns to its rest height of 1.
  solver.Weight = 0;
  Frames(1);
  ExpectAt("Hips", {0, 2, 0});
  ExpectAt("ShinL", {-0.2f, 1, 0});
}

TEST_F(InverseKinematicsTest, EachFrameBeginsFromTheRestPose) {
  FullBodySolver& solver = Begin();
  solver.SetTargetPosition({0.4f, 3, 1});
  // A fifth of the way from rest (0.4, 1, 0) to the goal is (0.4, 1.4, 0.2). If a frame started
  // from the previous result instead of the rest pose, the hand would creep on to the goal within
  // the second.
  solver.RightHand.PositionWeight = 0.2f;
  Seconds(1);
  ExpectAt("HandR", {0.4f, 1.4f, 0.2f});

  // The copy is taken while the arm is posed. At weight zero its hand must still hang at height 1,
  // so the posed bones must not become the copy's rest pose.
  const Ref<FullBodySolver> copy = Copy(Ref(&solver.GetObject()))->Find<FullBodySolver>();
  copy->Weight = 0;
  Frames(1);
  EXPECT_LT(Distance(copy->RightHandBones.End->GetPosition(), {0.4f, 1, 0}), 0.001f);

  solver.SetEnabled(false);
  // Turning the straight arm by 90 degrees about z carries the hand from (0, -2) to (2, 0)
  // relative to the shoulder, hence x = 0.4 + 2. A bend left over from the solver would make it
  // fall short.
  FindObject("ArmR")->GetTransform().SetLocalEuler({0, 0, 90});  // a new rest
  Frames(1);
  ExpectAt("HandR", {2.4f, 3, 0});
}

TEST_F(InverseKinematicsTest, BonesKeepTheirLengthUnderASpinningParent) {
  FullBodySolver& solver = Begin();
  solver.SetTargetPosition({0.4f, 3, 1});
  solver.RightHand.PositionWeight = 1;
  // Thousands of small turns let rounding errors add up, which is why the lengths below are held
  // to a tenth of a millimetre.
  for (int i = 0; i < 3600; ++i) {
    solver.GetTransform().RotateWorld(Vector3::Up, 1.7f);
    FindObject("LegL")->GetTransform().RotateWorld({1, 2, 3}, 2.3f);
    Frames(1);
  }
  EXPECT_NEAR(Distance(At("ForeR").GetPosition(), At("HandR").GetPosition()), 1, 0.0001f);
  EXPECT_NEAR(Distance(At("LegL").GetPosition(), At("ShinL").GetPosition()), 1, 0.0001f);
  EXPECT_NEAR(At("LegL").GetUp().Length(), 1, 0.0001f);
}

TEST_F(InverseKinematicsTest, ALimbOutOfReachStretchesTowardsItsGoalAndPullsTheBody) {
  FullBodySolver& solver = Begin();
  // The goal is 3 m from the shoulder and the arm reaches 2. The body makes up half of the missing
  // metre, so the hips go to 0.5 and the straight arm ends at 0.5 + 2 = 2.5.
  solver.SetTargetPosition({0.4f, 3, 3});
  solver.RightHand.PositionWeight = 1;
  Frames(1);
  ExpectAt("Hips", {0, 2, 0.5f});
  ExpectAt("HandR", {0.4f, 3, 2.5f});
}

TEST_F(InverseKinematicsTest, FeetWithoutAGoalGoAlongWithTheBodyButNotIntoTheFloor) {
  FullBodySolver& solver = Begin();
  solver.Body.PositionWeight = 1;
  // The hips start at height 2. Going down to 1.5 would put the feet at -0.5, so they stay at 0;
  // going up to 2.5 lifts them to 0.5. Sideways they follow in full: -0.2 + 1 = 0.8.
  for (const auto& [hips, foot] : {std::pair(1.5f, 0.f), {2.5f, 0.5f}}) {
    solver.Body.Position = {1, hips, 0};
    Frames(1);
    ExpectAt("FootL", {0.8f, foot, 0});
  }
}

TEST_F(InverseKinematicsTest, ARagdollIsLeftToPhysics) {
  FullBodySolver& solver = Begin();
  const Ref<Animator> animator = solver.GetObject().Add<Animator>();
  const Ref<RagdollSwitch> ragdoll = solver.GetObject().Add<RagdollSwitch>();
  // Without gravity the loose arm stays where it is, so the positions below can be compared
  // exactly.
  FindObject("ArmR")->Add<Rigidbody>()->UseGravity = false;
  solver.SetTargetPosition({0.4f, 3, 1});
  solver.RightHand.PositionWeight = 1;
  Frames(1);
  // The body on the arm is not kinematic yet, so the solver must hold back even though the hand's
  // weight is 1.
  ExpectAt("HandR", {0.4f, 1, 0});
  ragdoll->DisableRagdoll();
  Frames(1);
  ExpectAt("HandR", {0.4f, 3, 1});
  ragdoll->EnableRagdoll();
  EXPECT_FALSE(animator->IsEnabled() || solver.IsEnabled() || FindObject("ArmR")->Find<Rigidbody>()->IsKinematic);
  Frames(1);
  ExpectAt("HandR", {0.4f, 3, 1});  // it falls from where it was held
}

}  // namespace
