/*
 * Tests for ragdolls and for the bridges that pass hand and foot goals to the solvers. The first
 * follows one figure from standing to lying, including the masses, the layers and what is switched
 * off at death. The second lets a mirrored figure copy the pose of another. The third sets goals
 * from scene data and reads them back from the solvers after a frame, and again once they are
 * turned off. RagdollTest supplies the look-ups and restores the layer names, which are shared by
 * the whole program.
 */
#include "Engine/Animation/Animator.h"
#include "Engine/Physics/Collider.h"
#include "Engine/Physics/Rigidbody.h"
#include "Engine/Scene/Layers.h"
#include "Tests/Play.h"
#include "ZidFramework/Components/LimbBridges.h"
#include "ZidFramework/Components/Ragdoll.h"

using engine::FindObject;
using engine::Rigidbody;
using engine::Vector3;

namespace {

const std::string kHero = R"(
Hero:
  at: [0, 3, 0]
  components:
    Rigidbody: { IsKinematic: true }
    CapsuleCollider: {}
    Animator: {}
    SimpleAnimationController: { Animator: Hero }
    GenericRagdoll: { RagdollRootObject: Bones, RagdollRigidbodies: [Hip, Head], MyRigidbody: Hero, MainCollider: Hero, AC: Hero, ChangePhysicsLayerOnDie: true, RigidbodyMassScale: 2 }
  children:
    Bones:
      children:
        Hip: { components: { Rigidbody: { Mass: 3 }, SphereCollider: { Radius: 0.2 } } }
        Head: { at: [0, 1, 0], components: { Rigidbody: {}, SphereCollider: { Radius: 0.2 } } }
)";

struct RagdollTest : Play {
  // Layer names are global, so the name given to layer 9 would otherwise reach the tests that run
  // later.
  ~RagdollTest() override { engine::Layers::Reset(); }
  Rigidbody& Body(const char* name) { return *FindObject(name)->Find<Rigidbody>(); }
  template <class T>
  T& The() {
    return *engine::FindInScenes<T>();
  }
};

TEST_F(RagdollTest, DiesOnceAndForGood) {
  // Has to come before Die, which moves the bones to the layer of this name.
  engine::Layers::Names[9] = "NonPlayer";
  Open(kHero);
  auto& hero = The<GenericRagdoll>();
  std::vector<Vector3> deaths;
  hero.OnDiePosition.AddListener([&](Vector3 position) { deaths.push_back(position); });
  Seconds(0.5);
  // The bones have bodies of their own, but for as long as the hero lives they must not fall.
  EXPECT_EQ(FindObject("Hip")->GetTransform().GetPosition(), Vector3(0, 3, 0));
  // The masses are cached before they are scaled, and summed up last. Hip goes from 3 to 6, while
  // Head and the main body go from 1 to 2 each, 10 in all.
  hero.CacheRigidbodiesMass();
  hero.ApplyRigidbodyMassScale();
  hero.SumRigidbodyMass();
  EXPECT_EQ(Body("Hip").Mass, 6);
  EXPECT_EQ(hero.TotalRigidbodyMass, 10);  // the main body, too
  hero.Die();
  // The second call must do nothing: the event below has been heard only once.
  hero.Die();
  EXPECT_EQ(deaths, std::vector<Vector3>{Vector3(0, 3, 0)});
  EXPECT_EQ(FindObject("Hip")->Layer, 9);
  EXPECT_EQ(FindObject("Hero")->Layer, 0);
  EXPECT_FALSE(FindObject("Hero")->Find<engine::Animator>()->IsEnabled());
  EXPECT_FALSE(FindObject("Hero")->Find<engine::Collider>()->IsEnabled());
  hero.SetEnabled(false);
  // Enabling the component again must not bring the hero back to life, so the bones are expected
  // to go on falling.
  hero.SetEnabled(true);
  Seconds(0.5);
  EXPECT_FALSE(FindObject("Hero")->Find<Rigidbody>());
  // Half a second of free fall is about 1.2, which takes the hip from 3 to well below 2.5.
  EXPECT_LT(FindObject("Hip")->GetTransform().GetPosition().y, 2.5f);
}

TEST_F(RagdollTest, AMirrorImageLiesLikeIt) {
  Open(R"(
Left:
  components: { GenericRagdoll: { RagdollRootObject: Left/Bones, RagdollRigidbodies: [Left/Bones/Hip] }, GenericRagdollSyncController: { OtherSync: Right } }
  children: { Bones: { children: { Hip: { at: [1, 0, 0], turn: [0, 0, 30], components: { Rigidbody: {}, SphereCollider: {} } } } } }
Right:
  at: [10, 0, 0]
  scale: [2, 2, 2]
  components: { GenericRagdoll: { RagdollRootObject: Right/Bones, RagdollRigidbodies: [Right/Bones/Hip] }, GenericRagdollSyncController: {} }
  children: { Bones: { children: { Hip: { components: { Rigidbody: {}, SphereCollider: {} } } } } }
)");
  GenericRagdollSyncController& sync = *FindObject("Left")->Find<GenericRagdollSyncController>();
  // Switching on twice must neither fill the lists twice nor flip the mirror back: the x scale is
  // still -2 at the end.
  for (const bool value : {true, false, true}) sync.SetIsSyncing(value);
  EXPECT_EQ(sync.MyTransformsList.size(), 1u);
  EXPECT_EQ(sync.OtherTransformsList.size(), 1u);
  Seconds(0.1);
  const engine::Transform& right = FindObject("Right")->GetTransform();
  const engine::Transform& hip = *right.FindChild("Bones/Hip");
  EXPECT_EQ(right.GetLocalScale(), Vector3(-2, 2, 2));
  // The hip's local x of 1 is taken over from the left figure. Under a scale of -2 at x = 10 that
  // gives 10 - 2 = 8.
  EXPECT_LT(engine::Distance(hip.GetPosition(), {8, 0, 0}), 1e-3f);
  // The copying figure is only posed, so its colliders are off.
  EXPECT_FALSE(hip.Find<engine::Collider>()->IsEnabled());
}

TEST_F(RagdollTest, DesignersMoveHandsAndFeet) {
  // Both bridges get the same two goals. The one for the left foot is neither marked active nor
  // given a target, so its weight of 1 must not reach the solver.
  const std::string goals =
      "_ikActive: true, _avatarIKGoalDataList: [ { IsActive: true, AvatarIKGoalType: RightHand, TargetTransform: Cup, "
      "PositionWeight: 1, RotationWeight: 0.5 }, { AvatarIKGoalType: LeftFoot, PositionWeight: 1 } ]";
  Open("Hero: { components: { BipedSolver: {}, BipedIKCustomLimbIKBridgeController: { " + goals +
       " } } }\nGiant: { components: { FullBodySolver: {}, FullBodyBipedIKCustomLimbIKBridgeController: { " + goals +
       " } } }\nArm: { components: { LimbSolver: {}, IKCustomLimbIKBridgeController: { IK: Arm, TargetTransform: Cup } "
       "} }\nCup: { at: [1, 2, 3] }");
  Frames(1);
  for (const auto& solver : engine::FindAllInScenes<engine::BipedSolver>()) {
    EXPECT_EQ(solver->RightHand.GetPosition(), Vector3(1, 2, 3));
    EXPECT_EQ(solver->RightHand.RotationWeight, 0.5f);
    EXPECT_EQ(solver->LeftFoot.PositionWeight, 0);
  }
  for (const auto& bridge : engine::FindAllInScenes<LimbGoalsBridge>()) {
    bridge->SetIKActive(false);
    // Passes the change on at once, without waiting for a frame.
    bridge->Refresh();
  }
  for (const auto& solver : engine::FindAllInScenes<engine::BipedSolver>()) {
    EXPECT_EQ(solver->RightHand.PositionWeight, 0);
    // Turning the goals off takes away only the weight; the target stays set.
    EXPECT_TRUE(solver->RightHand.Target);
  }
  The<IKCustomLimbIKBridgeController>().SetTargetPositionFromTransform();
  EXPECT_EQ(The<engine::LimbSolver>().Goal.GetPosition(), Vector3(1, 2, 3));
}

}  // namespace
