/*
 * Opens small scenes written as text, moves bodies into each other and checks which events, forces
 * and state changes follow. A listener component collects a word for each call it gets, whether
 * through an interface or through an event wired in the scene text by target and call. Tests that
 * use it compare the collected text after a step, which shows what was called and in which order.
 * A move needs frames to pass before it is heard, and taking the text empties it for the next
 * step.
 */
#include "Engine/Physics/Collision.h"
#include "Engine/Physics/Physics.h"
#include "Tests/Core/Game.h"
#include "ZidFramework/Components/BodyEffects.h"
#include "ZidFramework/Components/BodyTrackers.h"
#include "ZidFramework/Components/ContactRelays.h"
#include "ZidFramework/Components/LifeCycleEvents.h"
#include "ZidFramework/Components/PhysicsSettings.h"

using engine::FindObject;
using engine::Rigidbody;
using engine::Vector3;

namespace {

// Counts whatever it hears of, by name.
class RelayListener : public engine::Component,
                      public ICollisionDispatchReceiver,
                      public ITriggerEnterDispatchReceiver,
                      public IVisibleChangeDispatchReceiver,
                      public ICustomDestroy {
 public:
  // Words in order of arrival, each followed by a space, so "hit " is one call and "" is none.
  std::string Heard;
  Vector3 Point;

  void Hear(const std::string& what) { Heard += what + " "; }
  void HearPoint(const Vector3& point) {
    Point = point;
    Hear("point");
  }
  void ProcessCollision(const engine::Collision& collision) override { Hear("hit"); }
  void ProcessTriggerEnter(engine::Collider& collider) override { Hear("enter"); }
  void VisibleChanged(bool value) override { Hear(value ? "seen" : "unseen"); }
  void CustomDestroy(bool isSilentDestroy) override { Hear(isSilentDestroy ? "silent" : "destroy"); }
  std::string Take() { return std::exchange(Heard, {}); }
  COMPONENT(RelayListener, engine::Component)
};
// Hear and HearPoint are listed because scene text calls them by name, as in call: Hear.
DESCRIBE(RelayListener, OPERATIONS(Hear, HearPoint))

struct RelayTest : Game {
  RelayListener& Ear() { return *engine::FindInScenes<RelayListener>(); }
  Rigidbody& Body(const char* name) { return *FindObject(name)->Find<Rigidbody>(); }
  template <class T>
  T& The() {
    return *engine::FindInScenes<T>();
  }
  // Sets the position directly instead of pushing the body, then lets three frames pass so that
  // physics can notice the new overlap.
  void Jump(const char* name, const Vector3& place) {
    FindObject(name)->GetTransform().SetPosition(place);
    Frames(3);
  }
};

TEST_F(RelayTest, DispatchersFindTheirReceiverAbove) {
  Open(R"(
Player:
  children:
    Hull: { components: { Rigidbody: { IsKinematic: true }, BoxCollider: {}, OnCollisionEnterStayDispatch: { InvokeStay: false } } }
    Sense: { at: [0, 9, 0], components: { BoxCollider: { IsTrigger: true }, OnTriggerEnterDispatch: { UseLayerMaskFilter: true, LayerMaskFilter: [Default] } } }
    Look: { at: [0, 0, 3], components: { MeshFilter: { Mesh: { shape: Box } }, MeshRenderer: {}, OnVisibleChangeDispatch: {} } }
Ball: { at: [5, 0, 0], components: { Rigidbody: { UseGravity: false }, SphereCollider: {} } }
Ghost: { at: [5, 9, 0], layer: 4, components: { Rigidbody: { UseGravity: false }, SphereCollider: {} } }
Eye: { at: [0, 0, -5], components: { Camera: {} } }
)");
  Frames(2);
  const auto& hull = The<OnCollisionEnterStayDispatch>();
  EXPECT_FALSE(hull.IsEnabled());
  FindObject("Player")->Add<RelayListener>();
  // The listener was added after the dispatchers had looked for a receiver above them, so they are
  // enabled again to make them look anew.
  for (const auto& part : FindObject("Player")->FindAllInChildren<engine::Component>()) part->SetEnabled(true);
  // The box reaches 0.5 from the origin and the ball 0.5 from its centre, so at 0.8 they overlap
  // by 0.2. InvokeStay is false, hence one word although three frames pass.
  Jump("Ball", {0.8f, 0, 0});
  EXPECT_EQ(Ear().Take(), "hit ");
  // Ghost is on layer 4, outside the mask of Default, so the trigger stays silent for it.
  Jump("Ghost", {0, 9, 0});
  EXPECT_EQ(Ear().Take(), "");
  Jump("Ball", {0, 9, 0});
  EXPECT_EQ(Ear().Take(), "enter ");
  FindObject("Look")->GetTransform().SetPosition({99, 0, 0});
  Frames(1);
  EXPECT_EQ(Ear().Take(), "unseen ");
}

TEST_F(RelayTest, CollisionsOfWhatIsNamed) {
  Open(R"(
Ear: { components: { RelayListener: {} } }
Wall:
  components:
    BoxCollider: {}
    OnCollisionEnterSceneEvent:
      UseCustomIDFilter: true
      CustomIDList: [Bullet]
      OnFirstCollisionEnterEvent: { target: Ear, call: Hear, with: first }
      OnFirstCollisionEnterPositionEvent: { target: Ear, call: HearPoint }
      OnCollisionEnterEvent: { target: Ear, call: Hear, with: every }
      OnCollisionEnterPositionEvent: { target: Ear, call: HearPoint }
Stone: { at: [5, 0, 0], components: { Rigidbody: { UseGravity: false }, SphereCollider: {} } }
Arrow: { at: [6, 0, 0], components: { CustomID: { ID: bullet }, Rigidbody: { UseGravity: false }, SphereCollider: {} } }
Bullet: { at: [7, 0, 0], components: { CustomID: { ID: Bullet }, Rigidbody: { UseGravity: false } }, children: { Tip: { components: { SphereCollider: {} } } } }
)");
  // Stone has no CustomID and Arrow's differs only in its small first letter, so neither passes
  // the filter. Bullet passes although its collider is on the child Tip and its ID on the parent.
  // Its second visit brings only the "every" events, as the first ones are spent.
  const std::pair<const char*, const char*> kHits[] = {
      {"Stone", ""}, {"Arrow", ""}, {"Bullet", "first point every point "}, {"Bullet", "every point "}};
  for (const auto& [name, heard] : kHits) {
    Jump(name, {0.95f, 0, 0});
    EXPECT_EQ(Ear().Take(), heard) << name;
    // Ends the contact, or Bullet's second visit would not be a new entry.
    Jump(name, {9, 9, 0});
  }
  EXPECT_NEAR(Ear().Point.x, 0.5f, 0.1f);
}

TEST_F(RelayTest, WhatHappensOnContact) {
  OpenGame("", "", R"(
Ear: { at: [0, 9, 0], components: { RelayListener: {}, BoxCollider: {} } }
Glass: { at: [0, 0, 9], components: { BoxCollider: {}, OnCollisionDestroy: { UseLayerMaskFilter: true, OnBeforeDestroy: { target: Ear, call: Hear, with: breaks } } } }
Ball: { at: [5, 0, 0], components: { Rigidbody: { UseGravity: false }, SphereCollider: {} } }
Saw: { at: [5, 5, 5], components: { Rigidbody: { IsKinematic: true }, BoxCollider: { IsTrigger: true }, OnTrigger3DCustomDestroy: {} } }
Spike: { components: { BoxCollider2D: { IsTrigger: true }, OnCollision2DGameOver: {}, OnTrigger2DCustomDestroy: {} } }
Hero: { at: [5, 0, 0], components: { Rigidbody2D: { GravityScale: 0 }, CircleCollider2D: {} } }
)");
  GameLogic::Instance->ChangeState<GameStateSetup>();
  FindObject("Ball")->GetTransform().SetPosition({0, 0, 8.1f});
  // Stops in the frame the event is heard, after five at most, because the next checks tell that
  // frame, when Glass still exists, from the one after it.
  for (int i = 0; i < 5 && Ear().Heard.empty(); ++i) Frames(1);
  EXPECT_EQ(Ear().Take(), "breaks ");
  EXPECT_TRUE(FindObject("Glass"));
  Frames(1);
  EXPECT_FALSE(FindObject("Glass"));
  Jump("Saw", {0, 9, 0});
  EXPECT_EQ(Ear().Take(), "destroy ");
  EXPECT_TRUE(GameplayManager::Instance->IsInGameplay());
  Jump("Hero", {0, 0, 0});
  EXPECT_TRUE(GameplayManager::Instance->IsGameLost());
}

TEST_F(RelayTest, ComingAndGoing) {
  OpenGame("", "", R"(
Ear: { components: { RelayListener: {} } }
Door:
  components:
    - EnableTrigger: { OnEnableEvent: { target: Ear, call: Hear, with: back } }
    - EnableTrigger: { TriggerOnFirstEnable: true, OnEnableEvent: { target: Ear, call: Hear, with: here } }
    - DisableTrigger: { OnDisableEvent: { target: Ear, call: Hear, with: gone } }
    - DisableTrigger: { TriggerOnFirstDisable: true, OnDisableEvent: { target: Ear, call: Hear, with: once } }
Vase: { at: [1, 2, 3], components: { DestroyTrigger: { OnDestroyEvent: { target: Ear, call: Hear, with: broken } }, OnDestroyInstantiate: { Template: Shard } } }
Shard: {}
)");
  EXPECT_EQ(Ear().Take(), "here ");
  FindObject("Door")->SetActive(false);
  // The two flags work differently. TriggerOnFirstEnable adds the first time to the later ones,
  // while TriggerOnFirstDisable limits its trigger to the first time, so "once" is not heard again
  // below.
  EXPECT_EQ(Ear().Take(), "gone once ");
  // An inactive object is not found by name, so the door is reached through the roots, where it is
  // second after Ear.
  engine::Ref<engine::SceneObject> door = engine::FindObject("Ear")->GetScene()->GetRoots()[1];
  door->SetActive(true);
  EXPECT_EQ(Ear().Take(), "back here ");
  door->SetActive(false);
  EXPECT_EQ(Ear().Take(), "gone ");
  engine::Copy(FindObject("Vase"));
  engine::Destroy(FindObject("Vase"));
  Frames(1);
  EXPECT_EQ(Ear().Take(), "");  // in the menu
  GameLogic::Instance->ChangeState<GameStateSetup>();
  engine::Destroy(FindObject("Vase"));
  Frames(1);
  EXPECT_EQ(Ear().Take(), "broken ");
  int shards = 0;
  for (const auto& root : FindObject("Ear")->GetScene()->GetRoots())
    shards += root->Name == "Shard" && root->GetTransform().GetPosition() == Vector3(1, 2, 3);
  // Both vases leave a shard at their place, even the one destroyed in the menu, where the destroy
  // event stays silent. The template itself lies elsewhere and is not counted.
  EXPECT_EQ(shards, 2);
}

TEST_F(RelayTest, PushingAndFreezing) {
  Open(R"(
Ball: { turn: [0, 90, 0], components: { Rigidbody: { UseGravity: false, IsKinematic: true, Constraints: 32 }, SphereCollider: {}, RigidbodyAddForceEffect: { Force: [0, 0, 3], IsForceLocal: true }, RigidbodySetConstraintsEffect: {}, RigidbodyAddRotationTorqueEffect: { Force: [1, 0, 0], ForceMode: VelocityChange, ExecuteInEnable: true }, RigidbodySetCollisionDetectionModeEffect: {}, ChangeColliderActiveInChildren: {} } }
Gravity: { components: { GravityRuntimeManager: { GravityScale: -2 } } }
)");
  Rigidbody& ball = Body("Ball");
  auto& freeze = The<RigidbodySetConstraintsEffect>();
  // Bits 2, 4 and 8 hold the position axes, 16, 32 and 64 the rotation axes. Starting from 32,
  // freezing all positions gives 14 + 32 = 46 and leaves the rotation bit alone.
  freeze.SetAllPositionConstraints(true);
  EXPECT_EQ(ball.Constraints, 14 + 32);
  // The toggle flips each rotation bit by itself: 32 goes off, 16 and 64 come on.
  freeze.ToggleAllRotationConstraints();
  EXPECT_EQ(ball.Constraints, 14 + 16 + 64);
  freeze.SetAllConstraints(true);
  EXPECT_EQ(ball.Constraints, 126);
  // Everything is released first, since a frozen ball could neither move nor turn under the
  // effects below.
  freeze.SetAllConstraints(false);
  The<RigidbodyAddForceEffect>().Execute();
  The<RigidbodySetCollisionDetectionModeEffect>().Execute();
  EXPECT_FALSE(ball.IsKinematic);
  EXPECT_EQ(ball.Detection, engine::CollisionDetection::Continuous);
  Frames(2);
  // The force of 3 along the ball's own z points along world x, because the ball is turned 90
  // degrees about y.
  EXPECT_LT(engine::Distance(ball.GetVelocity(), {3, 0, 0}), 1e-3f);
  The<RigidbodyAddRotationTorqueEffect>().Execute();
  Frames(2);
  EXPECT_NEAR(ball.GetAngularVelocity().z, -1, 0.01f);  // its own x
  EXPECT_EQ(engine::Physics::Gravity, Vector3(0, -2, 0));
  The<ChangeColliderActiveInChildren>().DisableAllColliders();
  EXPECT_FALSE(FindObject("Ball")->Find<engine::Collider>()->IsEnabled());
}

TEST_F(RelayTest, AHitPushesWhatIsNear) {
  Open(R"(
Bomb: { at: [0, 0.3, 0], components: { Rigidbody: { UseGravity: false }, SphereCollider: {}, AddForceOnCollision: { ForceAmount: 4 } } }
Floor: { at: [0, -0.5, 0], components: { BoxCollider: {} } }
Near: { at: [1.5, 0.3, 0], components: { Rigidbody: { UseGravity: false }, SphereCollider: {} } }
Far: { at: [0, 0.3, 5], components: { Rigidbody: { UseGravity: false }, SphereCollider: {} } }
)");
  // Bomb reaches down to y -0.2 and the floor's top is at 0, so the hit comes without any move.
  // Near, 1.5 away, is pushed; Far, 5 away, is not.
  Frames(4);
  EXPECT_NEAR(Body("Near").GetVelocity().x, 4, 0.5f);
  EXPECT_EQ(Body("Far").GetVelocity(), Vector3::Zero);
  EXPECT_LT(std::abs(Body("Bomb").GetVelocity().x), 1);
}

TEST_F(RelayTest, RestAndSpeed) {
  Open(R"(
Ear: { components: { RelayListener: {}, RigidbodySleepTrackerManager: {} } }
Ground: { components: { BoxCollider: { Center: [0, -0.5, 0], Size: [90, 1, 90] } } }
One: { at: [0, 0.5, 0], components: { Rigidbody: {}, BoxCollider: {}, RigidbodySleepTracker: {} } }
Two: { at: [5, 3, 0], components: { Rigidbody: {}, BoxCollider: {}, RigidbodySleepTracker: {}, RigidbodyVelocityTracker: { OnHigherVelocityAchieved: { target: Ear, call: Hear, with: fast }, OnLowerVelocityAchieved: { target: Ear, call: Hear, with: slow } }, RigidbodyCollisionTracker: { VelocityThreshold: 2, OnCollisionAboveThreshold: { target: Ear, call: Hear, with: crash } } } }
)");
  auto& manager = The<RigidbodySleepTrackerManager>();
  std::string heard;
  manager.OnAllSleepChanged.AddListener([&](bool allSleep) { heard += allSleep ? "rest " : "move "; });
  Seconds(3);
  EXPECT_EQ(heard, "move rest ");
  EXPECT_EQ(Ear().Heard.substr(0, 5), "fast ");
  EXPECT_EQ(Ear().Heard.substr(Ear().Heard.size() - 5), "slow ");
  // Throwing One up wakes the group. It is then destroyed while still moving, and "rest" follows
  // only if the manager stops counting it.
  Body("One").SetVelocity({0, 5, 0});
  Frames(2);
  engine::Destroy(FindObject("One"));
  Frames(1);
  EXPECT_EQ(heard, "move rest move rest ");
  engine::World::Get().Quit();
  // Tearing the world down removes the trackers too, which must not be reported as a change.
  EXPECT_EQ(heard, "move rest move rest ");
}

}  // namespace
