/*
 * Builds small physics scenes from scene text, lets simulated time run and checks where the bodies
 * end up. A test opens its scene, advances it with Seconds or Frames, then finds objects by name
 * and reads their pose, velocity or sleep state. The world is shared, so tests that open a scene
 * several times reset it before each round. Some tests look at the end state alone, while others
 * sample after every frame to catch a brief jump or a joint that comes apart.
 */
#include "Engine/Math/Random.h"
#include "Engine/Physics/Joint.h"
#include "Engine/Physics/Physics.h"
#include "Engine/Scene/Time.h"
#include "Tests/Play.h"

using namespace engine;

namespace {

// The box is 1 high and centred at -0.5, so its top lies at height 0 and a resting unit box has
// its centre at 0.5.
constexpr const char* kFloor = "Floor: { at: [0, -0.5, 0], components: { BoxCollider: { Size: [40, 1, 40] } } }\n";

struct RestTest : Play {
  Ref<Rigidbody> Body(const char* name) { return FindObject(name)->Find<Rigidbody>(); }
};

TEST_F(RestTest, AStackOfBoxesRestsFlatAndSleeps) {
  std::string content = kFloor;
  // Neighbours touch from the start: Box0 is centred at 0.5 and Box9 at 9.5, so the stack has
  // nowhere to fall.
  for (int i = 0; i < 10; ++i)
    content += Join("Box", i, ": { at: [0, ", 0.5 + i, ", 0], components: { Rigidbody: {}, BoxCollider: {} } }\n");
  Open(content);
  Seconds(3);
  for (int i = 0; i < 10; ++i) {
    const Ref<SceneObject> box = FindObject(Join("Box", i));
    EXPECT_TRUE(box->Find<Rigidbody>()->IsSleeping()) << i;
    EXPECT_NEAR(box->GetTransform().GetPosition().y, 0.5 + i, 0.02) << i;
    // The y of the up vector is the cosine of the tilt, so 0.9999 allows about 0.8 degrees.
    EXPECT_GT(box->GetTransform().GetUp().y, 0.9999) << i;
  }
  // Nothing hovers when its support goes.
  Destroy(FindObject("Box0"));
  Seconds(3);
  // Without Box0 the rest come down by one box, which takes Box9 from 9.5 to 8.5. Boxes that
  // stayed asleep would still be at the old height.
  EXPECT_LT(Body("Box9")->GetPosition().y, 8.6);
  Ref<SceneObject> floor = FindObject("Floor");
  floor->GetTransform().Translate({0, -20, 0});
  Seconds(0.5);
  // Box5 had come down to about 4.5, so it must have dropped at least another half metre since the
  // floor moved.
  EXPECT_LT(Body("Box5")->GetPosition().y, 4);
}

TEST_F(RestTest, DiceLandOnAFace) {
  for (int seed = 1; seed <= 20; ++seed) {
    // Without this, the floor and die of the last round would still be there, and a lookup by name
    // could find the old die.
    World::Get().Reset();
    Random::Seed(seed);
    Open(Join(kFloor, "Die: { at: [0, 3, 0], scale: 0.3, components: { Rigidbody: {}, BoxCollider: {} } }"));
    // Rotation, push and spin are drawn from one seeded sequence. Changing the order of these
    // three lines changes every throw.
    Body("Die")->SetRotation(Random::Rotation());
    Body("Die")->AddForce(Random::OnSphere() * 3, ForceMode::VelocityChange);
    Body("Die")->AddTorque(Random::OnSphere() * 20, ForceMode::VelocityChange);
    Seconds(6);
    ASSERT_TRUE(Body("Die")->IsSleeping()) << seed;
    // Whichever axis is closest to vertical wins, and the absolute value lets a face count either
    // way up. A die balanced on an edge would give about 0.71, one on a corner about 0.58.
    float best = 0;
    for (const Vector3& face : {Vector3::Up, Vector3::Right, Vector3::Forward})
      best = std::max(best, std::abs((Body("Die")->GetRotation() * face).y));
    EXPECT_GT(best, 0.999) << seed;
    // The die's side is 0.3, so its centre rests at half of that.
    EXPECT_NEAR(Body("Die")->GetPosition().y, 0.15, 0.01) << seed;
  }
}

TEST_F(RestTest, APendulumSwingsBack) {
  Open(R"(
Clock:
  at: [0, 5, 0]
  turn: [0, 0, 60]
  components: { Rigidbody: { AngularDrag: 0 }, HingeJoint: { Axis: [0, 0, 1] }, SphereCollider: { Center: [0, -2, 0], Radius: 0.3 } }
)");
  const Ref<HingeJoint> hinge = FindObject("Clock")->Find<HingeJoint>();
  // The angle counts from the starting pose, so the swing runs from 0 down to about -120 and back.
  // The -180 values lie below that range, so the first real sample replaces them.
  float lowest = 0, highest = -180, back = -180;
  for (int i = 0; i < 600; ++i) {
    Frames(1);
    const float angle = hinge->GetAngle();
    lowest = std::min(lowest, angle);
    // The way back counts only after the far side was reached. Otherwise the starting angle of 0
    // would pass for a return.
    if (lowest < -100) back = std::max(back, angle);
    highest = std::max(highest, angle);
    ASSERT_LT(Distance(FindObject("Clock")->GetTransform().GetPosition(), {0, 5, 0}), 0.02f);
  }
  EXPECT_NEAR(lowest, -120, 5);  // from 60 degrees on one side to 60 on the other
  EXPECT_NEAR(back, 0, 5);
  // A value clearly above 0 would mean that the swing gained energy.
  EXPECT_NEAR(highest, 0, 3);
}

TEST_F(RestTest, HingesStopAtTheirLimits) {
  for (const float sign : {1.f, -1.f}) {
    World::Get().Reset();
    Open(R"(
Post: { at: [-1, 0, 0], components: { Rigidbody: { IsKinematic: true } } }
Door:
  components:
    Rigidbody: { UseGravity: false }
    BoxCollider: { Size: [2, 2, 0.1] }
    HingeJoint: { ConnectedBody: Post, Anchor: [-1, 0, 0], Axis: [0, 1, 0], UseLimits: true, MinimumAngle: -30, MaximumAngle: 70 }
)");
    for (int i = 0; i < 100; ++i) {
      // The torque is renewed for each physics step, so the door keeps pushing against its limit
      // and the limit has to hold under load.
      Body("Door")->AddTorque({0, sign * 20, 0});
      Frames(1, Time::PhysicsStep);
    }
    const float expected = sign > 0 ? 70 : -30;  // a positive turn takes the door's right end back
    EXPECT_NEAR(FindObject("Door")->Find<HingeJoint>()->GetAngle(), expected, 3);
    // The joint's own angle isn't enough: the door itself must have turned. DeltaAngle makes 330
    // and -30 the same turn.
    EXPECT_NEAR(DeltaAngle(0, FindObject("Door")->GetTransform().GetEuler().y), expected, 3);
  }
}

// Eleven bodies held kinematic under an animated model, set free at once.
TEST_F(RestTest, ARagdollFallsAndStaysWhole) {
  // Writes one body with its joint as scene text. The position is relative to the object it is
  // nested in, while the joint names its partner separately, so both have to agree on who the
  // parent is.
  const auto limb = [](const char* name, const char* at, const char* size, const char* parent, const char* anchor,
                       const std::string& children = "") {
    return Join(name, ": { at: ", at, ", components: { Rigidbody: { IsKinematic: true }, BoxCollider: { Size: ", size,
                " }, BallJoint: { ConnectedBody: ", parent, ", Axis: [0, 1, 0], SwingAxis: [1, 0, 0], Anchor: ", anchor,
                " } }, children: { ", children, " } }");
  };
  std::string limbs = limb("Head", "[0, 0.55, 0]", "[0.25, 0.3, 0.25]", "Hips", "[0, -0.15, 0]");
  // The sign is put right before the number, so "-" gives [-0.3, 0.2, 0] for the left arm.
  for (const char* side : {"-", ""}) {
    const std::string name = *side ? "Left" : "Right";
    limbs += ", " + limb((name + "Arm").c_str(), Join("[", side, "0.3, 0.2, 0]").c_str(), "[0.12, 0.4, 0.12]", "Hips",
                         "[0, 0.2, 0]",
                         limb((name + "Hand").c_str(), "[0, -0.4, 0]", "[0.1, 0.4, 0.1]", (name + "Arm").c_str(),
                              "[0, 0.2, 0]"));
    limbs += ", " + limb((name + "Leg").c_str(), Join("[", side, "0.12, -0.6, 0]").c_str(), "[0.15, 0.45, 0.15]",
                         "Hips", "[0, 0.22, 0]",
                         limb((name + "Foot").c_str(), "[0, -0.45, 0]", "[0.13, 0.45, 0.13]", (name + "Leg").c_str(),
                              "[0, 0.22, 0]"));
  }
  Open(Join(kFloor, "Man: { at: [0, 1.4, 0], children: { Hips: { components: { Rigidbody: { IsKinematic: true }, ",
            "BoxCollider: { Size: [0.4, 0.75, 0.25] } }, children: { ", limbs, " } } } }"));
  Transform& man = FindObject("Man")->GetTransform();
  const std::vector<Ref<Rigidbody>> bodies = man.GetObject().FindAllInChildren<Rigidbody>();
  // Hips and head, then arm, hand, leg and foot on two sides: 2 + 2 * 4 = 10.
  ASSERT_EQ(bodies.size(), 10u);
  for (int i = 0; i < 30; ++i) {
    man.Translate({0, 0, 0.1f});
    Frames(1);
  }
  // Thirty moves of 0.1 make 3. The foot is nested deepest, so it shows that kinematic bodies
  // follow through the whole hierarchy.
  EXPECT_NEAR(Body("LeftFoot")->GetPosition().z, 3, 0.001);
  for (const Ref<Rigidbody>& body : bodies) {
    body->IsKinematic = false;
    // The starting speed is 5, since 3, 4 and 5 make a right triangle. The limit of 15 below
    // leaves room for the fall but not for joints that fling limbs away.
    body->SetVelocity({0, 3, 4});
  }
  float fastest = 0;
  for (int i = 0; i < 600; ++i) {
    Frames(1);
    for (const Ref<Rigidbody>& body : bodies) fastest = std::max(fastest, body->GetVelocity().Length());
    // The hand hangs 0.4 below the arm's centre, so its top at 0.2 and the arm's bottom at -0.2
    // are the same point. Their distance is the gap in the elbow.
    const Transform& hand = Body("LeftHand")->GetTransform();
    ASSERT_LT(Distance(hand.ToWorldPoint({0, 0.2f, 0}), hand.GetParent()->ToWorldPoint({0, -0.2f, 0})), 0.1f) << i;
  }
  EXPECT_LT(fastest, 15);
  for (const Ref<Rigidbody>& body : bodies) {
    EXPECT_TRUE(body->IsSleeping()) << body->GetLabel();
    EXPECT_LT(body->GetPosition().y, 0.6) << body->GetLabel();
    EXPECT_GT(body->GetPosition().y, 0.02) << body->GetLabel();
  }
}

// Over the edges between the triangles of a road.
TEST_F(RestTest, RoadsOfTrianglesAreSmooth) {
  std::string vertices, triangles;
  for (int z = 0; z <= 40; ++z) vertices += Join("[-4, 0, ", z, "], [4, 0, ", z, "], ");
  // Vertices come in pairs, left then right, so row z starts at index 2 * z. For i = 0 the square
  // becomes triangles 0, 2, 1 and 1, 2, 3, and the last one ends at vertex 81.
  for (int i = 0; i < 80; i += 2)
    triangles += Join(i, ", ", i + 2, ", ", i + 1, ", ", i + 1, ", ", i + 2, ", ", i + 3, ", ");
  Open(Join("Road: { components: { MeshCollider: { Mesh: { vertices: [", vertices, "], triangles: [", triangles,
            "] } } } }\n",
            "Ball: { at: [-1, 0.5, 1], components: { Rigidbody: {}, SphereCollider: {} } }\n"
            "Box: { at: [1, 0.51, 1], components: { Rigidbody: {}, BoxCollider: { Friction: 0 } } }\n"
            "Cup: { at: [3, 0.51, 1], components: { Rigidbody: {}, MeshCollider: { Mesh: { shape: Box } } } }"));
  for (const char* name : {"Ball", "Box", "Cup"}) Body(name)->SetVelocity({0, 0, 15});
  for (int i = 0; i < 120; ++i) {
    Frames(1);
    for (const char* name : {"Ball", "Box", "Cup"}) EXPECT_NEAR(Body(name)->GetPosition().y, 0.5, 0.03) << name << i;
  }
  EXPECT_GT(Body("Ball")->GetPosition().z, 15);
  EXPECT_GT(Body("Box")->GetPosition().z, 8);
  EXPECT_GT(Body("Box")->GetTransform().GetUp().y, 0.999);
  Seconds(5);
  // The cup alone is asked to sleep, because the ball can roll on and the box has no friction to
  // stop it.
  EXPECT_TRUE(Body("Cup")->IsSleeping());
  EXPECT_GT(Body("Cup")->GetTransform().GetUp().y, 0.999);
}

}  // namespace
