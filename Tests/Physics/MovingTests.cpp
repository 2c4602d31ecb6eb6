/*
 * Checks how 3D bodies move when code, forces, parents, tweens or interpolation act on them, and
 * when the transform, the body and the queries learn of it. A test opens a small scene from text,
 * lets time pass through Step, Frames or Seconds, and compares places and speeds with values
 * worked out by hand. Those values rest on a physics step of 0.02 seconds and a default frame of a
 * sixtieth, so a frame doesn't always contain a step. Tests that loop over cases reset the world
 * first, and look their bodies up again afterwards.
 */
#include "Engine/Animation/TweenTargets.h"
#include "Engine/Physics/Physics.h"
#include "Engine/Scene/Time.h"
#include "Tests/Play.h"

using namespace engine;

namespace {

// Walks from where its transform is, step by step.
class Marcher : public Component {
 public:
  void OnPhysicsStep() override {
    // Five units a second, or 0.1 a step. It starts from the transform, not the body, so it only
    // keeps its speed if the transform stands at the body's true place during a step, even when
    // interpolated.
    Find<Rigidbody>()->MovePosition(GetTransform().GetPosition() + Vector3(0, 0, 5 * Time::Step));
  }
  COMPONENT(Marcher, Component)
};
DESCRIBE(Marcher)

// Stands on whatever is below it and throws its child, all when created.
class Thrower : public Component {
 public:
  void OnCreated() override {
    // Runs while the scene is still being created, so the ground's collider must answer rays and
    // the child's body must take forces before any step. Without a hit the object stays where it
    // is.
    if (const Hit hit = Physics::Raycast({GetTransform().GetPosition(), Vector3::Down}))
      GetTransform().SetPosition(hit.Point);
    FindInChildren<Rigidbody>()->AddForce({0, 7, 0}, ForceMode::VelocityChange);
  }
  COMPONENT(Thrower, Component)
};
DESCRIBE(Thrower)

struct MovingTest : Play {
  // Looks the body up on every call, so it stays right after a world reset. The named object must
  // exist.
  Ref<Rigidbody> Body(const char* name = "Ball") { return FindObject(name)->Find<Rigidbody>(); }
  // One frame exactly as long as a physics step, so that each call runs one step. A default frame
  // is shorter and may run none.
  void Step() { Frames(1, Time::PhysicsStep); }
};

TEST_F(MovingTest, AnObjectHasOneBody) {
  Open("Ball: { components: { Rigidbody: {}, SphereCollider: {} } }");
  const Ref<Rigidbody> second = FindObject("Ball")->Add<Rigidbody>();
  // The refused body must not pass this speed on: x stays 0 while the first body falls about 1.2
  // units in half a second.
  second->SetVelocity({9, 0, 0});
  Seconds(0.5);
  EXPECT_FALSE(second);
  EXPECT_TRUE(Logged.Has("has a body already"));
  EXPECT_EQ(Body()->GetPosition().x, 0);
  EXPECT_LT(Body()->GetPosition().y, -1);
}

// Each way to move a body against who sees it at once, and who with the next step.
TEST_F(MovingTest, ThreeWaysToMoveABody) {
  const Vector3 goal{3, 0, 0};
  const auto move = [&](int way) {
    if (way == 0) FindObject("Ball")->GetTransform().SetPosition(goal);
    if (way == 1) Body()->SetPosition(goal);
    if (way == 2) Body()->MovePosition(goal);
  };
  // Only MovePosition on a kinematic body waits for the step; on any other body it acts at once,
  // like SetPosition. Both body calls leave the transform behind until the step, though rays
  // already meet the collider at its new place.
  const struct {
    const char* name;
    bool isKinematic;
    int way;
    bool bodyAtOnce, transformAtOnce, rayAtOnce;
  } kCases[] = {
      {"transform", false, 0, true, true, true}, {"transform, kinematic", true, 0, true, true, true},
      {"position", false, 1, true, false, true}, {"position, kinematic", true, 1, true, false, true},
      {"moved", false, 2, true, false, true},    {"moved, kinematic", true, 2, false, false, false},
  };
  for (const auto& row : kCases) {
    SCOPED_TRACE(row.name);
    World::Get().Reset();
    Open("Ball: { components: { Rigidbody: { UseGravity: false }, SphereCollider: {} } }");
    Body()->IsKinematic = row.isKinematic;
    Step();
    const auto isThere = [&](const Vector3& position) { return Distance(position, goal) < 0.0001f; };
    // Looks straight down at x = 3. The ball has radius 0.5 and starts at the origin, so the ray
    // meets it only once it has arrived.
    const auto isSeen = [] { return static_cast<bool>(Physics::Raycast({{3, 5, 0}, Vector3::Down})); };
    move(row.way);
    EXPECT_EQ(isThere(Body()->GetPosition()), row.bodyAtOnce);
    EXPECT_EQ(isThere(FindObject("Ball")->GetTransform().GetPosition()), row.transformAtOnce);
    EXPECT_EQ(isSeen(), row.rayAtOnce);
    Step();
    EXPECT_TRUE(isThere(Body()->GetPosition()));
    EXPECT_TRUE(isThere(FindObject("Ball")->GetTransform().GetPosition()));
    EXPECT_TRUE(isSeen());
    // Three units within one step of 0.02 seconds make 150 units a second. The other ways are
    // jumps and must leave no speed behind.
    EXPECT_NEAR(Body()->GetVelocity().Length(), row.isKinematic && row.way == 2 ? 150 : 0, 0.1);
    // Neither the speed just reported nor an old request may carry the body past its goal.
    Frames(3);
    EXPECT_TRUE(isThere(Body()->GetPosition()));
  }
}

TEST_F(MovingTest, MovesAddUpAndTheLastRequestWins) {
  Open(R"(
Ball: { components: { Rigidbody: { UseGravity: false, Interpolation: Interpolate }, SphereCollider: {} } }
Lift: { at: [0, 9, 0], components: { Rigidbody: { IsKinematic: true }, BoxCollider: {} } }
)");
  Step();
  // From a drag handler and from the step, several times between two steps: nothing is lost.
  for (int i = 0; i < 4; ++i) Body()->MovePosition(Body()->GetPosition() + Vector3(i % 2, 0, 1));
  Step();
  EXPECT_TRUE(IsNear(Body()->GetPosition(), {2, 0, 4}));
  // On a kinematic body the second request replaces the whole first one, so the height of 10 is
  // lost. The rotation is a request of its own and survives.
  Body("Lift")->MovePosition({0, 10, 0});
  Body("Lift")->MovePosition({0, 9, 5});
  Body("Lift")->MoveRotation(Quaternion::Euler(0, 90, 0));
  Step();
  EXPECT_TRUE(IsNear(Body("Lift")->GetPosition(), {0, 9, 5}));
  EXPECT_NEAR(Angle(Body("Lift")->GetRotation(), Quaternion::Euler(0, 90, 0)), 0, 0.01);
}

TEST_F(MovingTest, AKinematicBodyPushesWhatIsInItsWay) {
  Open(R"(
Floor: { at: [0, -0.5, 0], components: { BoxCollider: { Size: [50, 1, 50] } } }
Box: { at: [2, 0.5, 0], components: { Rigidbody: {}, BoxCollider: {} } }
Ram: { at: [0, 0.5, 0], components: { Rigidbody: { IsKinematic: true }, BoxCollider: {} } }
)");
  // The last request is 99 * 0.04 = 3.96. Half a box on either side puts the pushed box at 4.96 or
  // beyond, while the ram keeps its course exactly.
  for (int i = 0; i < 100; ++i) {
    Body("Ram")->MovePosition({i * 0.04f, 0.5f, 0});
    Step();
  }
  EXPECT_GT(Body("Box")->GetPosition().x, 4.9f);
  EXPECT_NEAR(Body("Ram")->GetPosition().x, 3.96, 0.001);
}

// Whatever moves a parent carries the bodies below it, asleep, interpolated or not.
TEST_F(MovingTest, BodiesRideOnTheirParents) {
  for (const char* settings : {"IsKinematic: true", "UseGravity: false", "Constraints: 126", "",
                               "Interpolation: Interpolate", "UseGravity: false, Interpolation: Interpolate"}) {
    SCOPED_TRACE(settings);
    World::Get().Reset();
    Open(Join("Cart: { at: [0, 100, 0], children: { Ball: { at: [0, 0, 2], components: { Rigidbody: { ", settings,
              " }, SphereCollider: {} } } } }"));
    Transform& cart = FindObject("Cart")->GetTransform();
    for (int i = 1; i <= 60; ++i) {
      // After 60 frames the cart is at x = 6 and turned by 180 degrees, which swings the ball from
      // 2 in front of it to 2 behind.
      cart.SetPositionAndRotation({i * 0.1f, 100, 0}, Quaternion::Euler(0, i * 3, 0));
      Frames(1);
    }
    const Vector3 position = FindObject("Ball")->GetTransform().GetPosition();
    EXPECT_NEAR(position.x, 6, 0.01);
    EXPECT_NEAR(position.z, -2, 0.01);
    // Reads the expectation from the text: only the empty settings and those with interpolation
    // alone fall. The others switch gravity off, are kinematic, or have all six axes held (126 is
    // bits 1 to 6).
    const bool falls = !std::string(settings).starts_with("U") &&
                       std::string(settings).find("1") == std::string::npos &&
                       std::string(settings).find("K") == std::string::npos;
    EXPECT_NEAR(position.y, falls ? 100 - 9.81 / 2 : 100, 0.25);
  }
}

TEST_F(MovingTest, FallsFreelyWhileHungElsewhereEachStep) {
  Open(R"(
Left: { at: [3, 0, 0] }
Right: { at: [-3, 1, 0], turn: [0, 40, 0] }
Ball: { at: [0, 100, 0], components: { Rigidbody: { Interpolation: Interpolate }, SphereCollider: {} } }
)");
  Transform& ball = FindObject("Ball")->GetTransform();
  for (int i = 0; i < 60; ++i) {
    // A new parent leaves the world place alone, so fall and speed must match those of a ball
    // without one. The parents differ in place and turn, so a mix-up of local and world values
    // would show.
    ball.SetParent(&FindObject(i % 2 ? "Left" : "Right")->GetTransform());
    Frames(1);
  }
  EXPECT_NEAR(ball.GetPosition().y, 100 - 9.81 / 2, 0.25);
  EXPECT_NEAR(Body()->GetVelocity().y, -9.81, 0.2);
}

TEST_F(MovingTest, BodiesAndGroundAreThereFromTheStart) {
  Open(R"(
Thrower: { at: [0, 5, 0], components: { Thrower: {} }, children: { Ball: { components: { Rigidbody: { UseGravity: false } } } } }
Ground: { at: [0, 1, 0], components: { BoxCollider: {} } }
)");
  // The ground comes after the thrower in the scene and no step has run yet. Its box is one high
  // around y = 1, so its top is at 1.5.
  EXPECT_NEAR(FindObject("Thrower")->GetTransform().GetPosition().y, 1.5, 0.001);
  Step();
  EXPECT_EQ(Body("Ball")->GetVelocity(), Vector3(0, 7, 0));
}

TEST_F(MovingTest, InterpolationGlidesBetweenSteps) {
  Open("Ball: { components: { Rigidbody: { UseGravity: false, Interpolation: Interpolate }, SphereCollider: {} } }");
  Body()->SetVelocity({0, 0, 10});
  // Four frames make one step. These first 20 aren't measured; after them the transform must gain
  // 10 * 0.005 = 0.05 in every frame instead of jumping by 0.2 in every fourth.
  Frames(20, 0.005f);
  float last = FindObject("Ball")->GetTransform().GetPosition().z;
  for (int i = 0; i < 20; ++i) {
    Frames(1, 0.005f);
    const float now = FindObject("Ball")->GetTransform().GetPosition().z;
    EXPECT_NEAR(now - last, 0.05, 0.001);
    last = now;
  }
}

TEST_F(MovingTest, InterpolationCostsNoSpeed) {
  // Marcher adds to the transform's place each step. If it saw the gliding place, which trails the
  // body, some of each move would be lost and the ball would fall short of 10.
  for (const char* kind : {"false", "true"}) {
    World::Get().Reset();
    Open(Join("Ball: { components: { Marcher: {}, SphereCollider: {}, Rigidbody: { UseGravity: false, IsKinematic: ",
              kind, ", Interpolation: Interpolate } } }"));
    Seconds(2);
    EXPECT_NEAR(FindObject("Ball")->GetTransform().GetPosition().z, 10, 0.2);
  }
}

// What a second of each kind of push does to two kilograms, and to the spin of a ball.
TEST_F(MovingTest, ForcesCountAsTheirModeSays) {
  // The pushes of 1 and 2 add up to 3. A ball of mass 2 and radius 0.5 has inertia 0.4 * 2 * 0.25
  // = 0.2. Force thus gives 3 * 0.02 / 2 = 0.03 in speed and 0.06 / 0.2 = 0.3 in spin, while the
  // last mode ignores mass, inertia and time.
  const struct {
    ForceMode mode;
    float speed, spin;
  } kCases[] = {
      {ForceMode::Force, 3 * 0.02f / 2, 3 * 0.02f / 0.2f},
      {ForceMode::Acceleration, 3 * 0.02f, 3 * 0.02f},
      {ForceMode::Impulse, 3 / 2.f, 3 / 0.2f},
      {ForceMode::VelocityChange, 3, 3},
  };
  for (const auto& [mode, speed, spin] : kCases) {
    World::Get().Reset();
    Open("Ball: { components: { SphereCollider: {} } }");
    const Ref<Rigidbody> body = FindObject("Ball")->Add<Rigidbody>();
    body->Mass = 2;
    body->UseGravity = false;
    body->AngularDrag = 0;
    body->AddForce({0, 0, 1}, mode);
    body->AddForce({0, 0, 2}, mode);
    body->AddTorque({0, 3, 0}, mode);
    EXPECT_EQ(body->GetVelocity(), Vector3::Zero);
    Step();
    // A second step shows that the first one used the pushes up; otherwise the Force row would end
    // at 0.06 instead of 0.03.
    Step();
    EXPECT_NEAR(body->GetVelocity().z, speed, 0.0001) << ToText(mode);
    EXPECT_NEAR(body->GetAngularVelocity().y, spin, 0.0001) << ToText(mode);
  }
}

TEST_F(MovingTest, TurnsTheEnginesWay) {
  Open("Ball: { turn: [0, 0, 90], components: { Rigidbody: { UseGravity: false, AngularDrag: 0 }, BoxCollider: {} } }");
  // Its own x axis points up: a positive turn about up takes forward to the right.
  Body()->AddLocalTorque({Pi / 2, 0, 0}, ForceMode::VelocityChange);
  // Fifty steps are one second, and Pi / 2 a second is then a quarter turn, which takes forward
  // from z to x.
  for (int i = 0; i < 50; ++i) Step();
  EXPECT_NEAR(FindObject("Ball")->GetTransform().GetForward().x, 1, 0.01);

  // Pushed at its right side forward, it turns to the left.
  Body()->Sleep();
  Body()->SetRotation(Quaternion::Identity);
  // A lever of 0.5 along x with a push of 1 along z makes a torque of -0.5 about y, so the spin is
  // negative. The speed along z is the same as for a push at the centre.
  Body()->AddForceAtPosition({0, 0, 1}, Body()->GetPosition() + Vector3(0.5f, 0, 0), ForceMode::Impulse);
  Step();
  EXPECT_LT(Body()->GetAngularVelocity().y, -1);
  EXPECT_NEAR(Body()->GetVelocity().z, 1, 0.001);
}

TEST_F(MovingTest, SpinsAsFastAsAsked) {
  Open(
      "Coin: { components: { Rigidbody: { UseGravity: false, AngularDrag: 0 }, BoxCollider: { Size: [1, 0.1, 1] } } }");
  // At 180 radians a second one step turns 3.6 radians, about 206 degrees, so even more than half
  // a turn in a step must come out right. Resetting the rotation keeps each angle that of a single
  // step.
  for (const float speed : {10.f, 60.f, 180.f}) {
    Body("Coin")->SetRotation(Quaternion::Identity);
    Body("Coin")->SetAngularVelocity({0, speed, 0});
    Step();
    EXPECT_NEAR(Angle(Body("Coin")->GetRotation(), Quaternion::Euler(0, speed * 0.02f * Degrees, 0)), 0, 0.1) << speed;
    EXPECT_NEAR(Body("Coin")->GetAngularVelocity().y, speed, 0.1);
  }
}

TEST_F(MovingTest, ConstraintsHoldTheirAxes) {
  for (int bit = 1; bit <= 6; ++bit) {
    World::Get().Reset();
    Open("Ball: { components: { Rigidbody: { UseGravity: false, AngularDrag: 0 }, SphereCollider: {} } }");
    // Bits 1 to 3 hold the place along x, y and z, bits 4 to 6 the turn about them. For bit 5 the
    // value is 32 and only the spin about y must stay 0.
    Body()->Constraints = 1 << bit;
    Body()->SetVelocity(Vector3::One);
    Body()->AddTorque(Vector3::One, ForceMode::VelocityChange);
    Step();
    for (int axis = 0; axis < 3; ++axis) {
      EXPECT_EQ(Body()->GetVelocity()[axis], bit - 1 == axis ? 0 : 1) << bit;
      EXPECT_EQ(Body()->GetAngularVelocity()[axis], bit - 4 == axis ? 0 : 1) << bit;
    }
  }
}

TEST_F(MovingTest, ExplosionsPushAwayAndFade) {
  Open(R"(
Near: { at: [1.5, 0, 0], components: { Rigidbody: { UseGravity: false }, SphereCollider: {} } }
Far: { at: [0, 0, 3.5], components: { Rigidbody: { UseGravity: false }, SphereCollider: {} } }
Out: { at: [-9, 0, 0], components: { Rigidbody: { UseGravity: false }, SphereCollider: {} } }
)");
  // The push fades with the distance to the surface, not to the centre. Near's is 1 away, so 8 *
  // (1 - 1/4) = 6; Far's is 3 away, so 8 * (1 - 3/4) = 2; Out lies beyond the radius of 4.
  for (const char* name : {"Near", "Far", "Out"}) Body(name)->AddExplosionForce(8, {}, 4, 0, ForceMode::Impulse);
  Step();
  EXPECT_TRUE(IsNear(Body("Near")->GetVelocity(), {6, 0, 0}));
  EXPECT_TRUE(IsNear(Body("Far")->GetVelocity(), {0, 0, 2}));
  EXPECT_EQ(Body("Out")->GetVelocity(), Vector3::Zero);
  // From its own centre there is no direction away, so the upward share of 1 has to decide, and
  // the body goes up.
  Body("Near")->AddExplosionForce(8, Body("Near")->GetPosition(), 4, 1, ForceMode::Impulse);
  Step();
  EXPECT_GT(Body("Near")->GetVelocity().y, 7);
}

TEST_F(MovingTest, FlightFollowsTheArcThatIsDrawnForIt) {
  Open("Ball: { components: { Rigidbody: {}, SphereCollider: {} } }");
  Body()->AddForce({0, 5, 5}, ForceMode::Impulse);
  Vector3 velocity{0, 5, 5}, position;
  for (int i = 0; i < 100; ++i) {
    Step();
    // Speed first, then place, in the order the engine steps. The other way round each step would
    // be off by 9.81 * 0.02 * 0.02, about 0.004, which is over the limit at once.
    velocity += Physics::Gravity * 0.02f;
    position += velocity * 0.02f;
    ASSERT_LT(Distance(FindObject("Ball")->GetTransform().GetPosition(), position), 0.001f) << i;
  }
}

// The limb overlaps the walker, as those of a figure do its capsule.
TEST_F(MovingTest, HeldBodiesRideOnAParentThatPhysicsMoves) {
  for (const char* limb :
       {"IsKinematic: true", "Constraints: 126", "Constraints: 14", "IsKinematic: true, Interpolation: Interpolate"})
    for (const std::string walker : {"Mass: 1", "Interpolation: Interpolate", "Drag: 0", "IsKinematic: true"}) {
      SCOPED_TRACE(Join(limb, " on ", walker));
      World::Get().Reset();
      // Used for Arm and for Hand below it, so the ride has to reach through two bodies.
      const std::string parts = Join("components: { SphereCollider: {}, Rigidbody: { ", limb, " } }");
      Open(Join("Walker: { components: { CapsuleCollider: {}, Rigidbody: { UseGravity: false, ", walker,
                " } }, children: { Arm: { at: [0.5, 0, 0], ", parts, ", children: { Hand: { at: [0.5, 0, 0], ", parts,
                " } } } } }"));
      // Two walkers are moved by requests and two by their own speed; both ways make 5 units a
      // second and 10 after two seconds.
      if (walker == "Drag: 0" || walker == "IsKinematic: true") {
        FindObject("Walker")->Add<Marcher>();
      } else {
        Body("Walker")->SetVelocity({0, 0, 5});
      }
      Seconds(2);
      const Vector3 there = FindObject("Walker")->GetTransform().GetPosition();
      EXPECT_LT(Distance(there, {0, 0, 10}), 0.21);
      EXPECT_LT(Distance(FindObject("Hand")->GetTransform().GetPosition(), there + Vector3::Right), 0.01);
      // The transform must sit exactly, but the body may differ from the drawn place by one step's
      // travel, 0.1, and a little slack.
      EXPECT_LT(Distance(Body("Hand")->GetPosition(), there + Vector3::Right), 0.11);
    }
}

TEST_F(MovingTest, ARiderMayTurnAndAFreeBodyGoesItsOwnWay) {
  Open(R"(
Cart:
  components: { Rigidbody: { IsKinematic: true }, Marcher: {} }
  children:
    Blade: { components: { Rigidbody: { IsKinematic: true } } }
    Ball: { components: { Rigidbody: { UseGravity: false } } }
)");
  for (int i = 1; i <= 90; ++i) {
    Body("Blade")->MoveRotation(Quaternion::Euler(0, i, 0));
    Step();
  }
  EXPECT_NEAR(Body("Blade")->GetPosition().z, 9, 0.01);
  EXPECT_NEAR(FindObject("Blade")->GetTransform().GetEuler().y, 90, 0.1);
  // A parent that physics moves doesn't carry a free body, unlike a parent whose transform is set
  // by code. Blade is kinematic and rides along, 90 steps of 0.1, while only its turn is
  // requested.
  EXPECT_NEAR(FindObject("Ball")->GetTransform().GetPosition().z, 0, 0.01);
}

TEST_F(MovingTest, AFreeBodyIsNotDraggedByAParentThatGlidesBetweenSteps) {
  Open(R"(
Cart:
  components: { Rigidbody: { UseGravity: false, Interpolation: Interpolate } }
  children: { Ball: { components: { Rigidbody: { UseGravity: false } } } }
)");
  Body("Cart")->SetVelocity({0, 0, 5});
  for (int i = 0; i < 120; ++i) {
    // Interpolation writes the cart's transform in every frame. That must not pass for code moving
    // the parent, which would carry the ball along.
    Frames(1);
    ASSERT_NEAR(FindObject("Ball")->GetTransform().GetPosition().z, 0, 0.01) << "frame " << i;
    ASSERT_NEAR(Body("Ball")->GetPosition().z, 0, 0.01) << "frame " << i;
  }
}

TEST_F(MovingTest, TurningLeavesMovesAndSpeedAlone) {
  for (const bool isKinematic : {false, true})
    for (const bool isMoved : {false, true})
      for (const char* interpolation : {"None", "Interpolate"})
        for (const bool byTransform : {false, true}) {
          // Kinematic bodies are tested with move requests only, which leaves twelve of the
          // sixteen combinations.
          if (isKinematic && !isMoved) continue;
          SCOPED_TRACE(Join(isKinematic, isMoved, interpolation, byTransform));
          World::Get().Reset();
          Open(Join("Level: { turn: [0, 30, 0], children: { Ball: { components: { SphereCollider: {}, Rigidbody: { ",
                    "UseGravity: false, Interpolation: ", interpolation, " } } } } }"));
          Body()->IsKinematic = isKinematic;
          if (!isMoved) Body()->SetVelocity({0, 0, 5});
          Transform& ball = FindObject("Ball")->GetTransform();
          for (int i = 1; i <= 60; ++i) {
            // Some frames run no step, so a kinematic body may still have a request waiting.
            // Adding to the next position keeps it, while adding to the current one would drop
            // that frame's share; 60 shares of 5 / 60 make 5.
            if (isMoved) Body()->MovePosition(Body()->GetNextPosition() + Vector3(0, 0, 5 / 60.f));
            const Quaternion rotation = Quaternion::Euler(0, i, 0);
            if (byTransform) {
              ball.SetRotation(rotation);
            } else {
              Body()->SetRotation(rotation);
            }
            Frames(1);
          }
          EXPECT_LT(Distance(ball.GetPosition(), {0, 0, 5}), 0.21);
          EXPECT_NEAR(Body()->GetRotation().GetEuler().y, 60, 0.1);
        }
}

TEST_F(MovingTest, TweensOfSingleAxesRunSideBySide) {
  Open("Ball: { components: { Rigidbody: { IsKinematic: true } } }");
  // A later request replaces an earlier one on a kinematic body, so a tween must not put back an
  // old value on the axis it doesn't own. Both goals being reached shows that neither did.
  MoveTo(Body(), Axis::X, 3, 0.5f);
  MoveTo(Body(), Axis::Z, 5, 0.5f);
  Seconds(1);
  EXPECT_TRUE(IsNear(Body()->GetPosition(), {3, 0, 5}));
}

}  // namespace
