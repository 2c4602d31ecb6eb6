/*
 * Lets objects move and turn for a known time and compares where they end up with places and
 * angles worked out by hand. Scenes are text again, and many lean on the components' default
 * speeds and ranges, so a changed default shows up here as a wrong number. At and Place read an
 * object by name, and The fetches a component by type. Positions are set directly to stand for
 * teleports, pools or driving, with frames run before and after, since several components work
 * from the difference between two frames. Tolerances allow for a physics step that lags behind the
 * frames.
 */
#include "Engine/Physics/Rigidbody.h"
#include "Engine/Physics2D/Rigidbody2D.h"
#include "Engine/Scene/Time.h"
#include "Tests/Core/Game.h"
#include "ZidFramework/Components/Driving.h"
#include "ZidFramework/Components/Movers.h"
#include "ZidFramework/Components/Patrol.h"
#include "ZidFramework/Components/Rotators.h"
#include "ZidFramework/Components/SineMotion.h"

using engine::FindObject;
using engine::Time;
using engine::Transform;
using engine::Vector3;

namespace {

struct MotionTest : Game {
  Transform& At(const char* name) { return FindObject(name)->GetTransform(); }
  Vector3 Place(const char* name) { return At(name).GetPosition(); }
  template <class T>
  T& The() {
    // With several components of a type in the scene, one of them comes back. The sine test has
    // three SineAxisPosition and counts on getting the one on Away.
    return *engine::FindInScenes<T>();
  }
};
void ExpectNear(const Vector3& a, const Vector3& b, float tolerance = 1e-3f) {
  EXPECT_LT(engine::Distance(a, b), tolerance)
      << a.x << ' ' << a.y << ' ' << a.z << " is not " << b.x << ' ' << b.y << ' ' << b.z;
}

// All swing once in four seconds: after one they are at their farthest, after three at their nearest.
TEST_F(MotionTest, SineWavesAlongAnAxis) {
  Open(R"(
Away: { at: [1, 1, 1], components: { SineAxisPosition: { Axis: [2, 0, 0], MinOffset: 1, MaxOffset: 3, Period: 0.25, ResetOnDisable: true } } }
Turned: { turn: [0, 90, 0], components: { SineAxisPosition: { UseLocalDirection: true, Period: 0.25 } } }
Nested: { at: [9, 0, 0], children: { Inner: { at: [1, 0, 0], components: { SineAxisPosition: { UseLocalPosition: true, Period: 0.25 } } } } }
Bob: { at: [0, 2, 0], components: { SineUpDown: { Period: 0.25, PositionOffset: [0, 1, 0] } } }
Body: { at: [7, 4, 0], components: { Rigidbody: { IsKinematic: true }, SinePositionPhysics: { UseTransform: false, Period: 0.25 } } }
Relative: { at: [7, 4, 0], components: { Rigidbody: { IsKinematic: true }, SinePositionPhysics: { UseTransform: false, Period: 0.25, IsOffsetAbsolute: false } } }
Lift: { at: [0, 0, 5], components: { Rigidbody: { IsKinematic: true }, SineUpDownPhysics: { Period: 0.25, MinYOffset: -1, ResetPositionOnDisable: true } } }
)");
  Seconds(1);
  // Offsets scale the axis as given, without making it unit length: 1 + 2 * 3 = 7, and at the
  // nearest 1 + 2 * 1 = 3.
  ExpectNear(Place("Away"), {7, 1, 1});
  // The axis turns with the object: right, turned by 90 about y, points along -z.
  ExpectNear(Place("Turned"), {0, 0, -5});
  ExpectNear(Place("Inner"), {15, 0, 0});
  ExpectNear(Place("Bob"), {0, 8, 0});
  // An absolute offset replaces the coordinate, so x is 5 and the starting 7 is lost. The relative
  // one adds to it: 7 + 5 = 12.
  ExpectNear(Place("Body"), {5, 4, 0}, 0.01f);
  ExpectNear(Place("Relative"), {12, 4, 0}, 0.01f);
  ExpectNear(Place("Lift"), {0, 5, 5}, 0.01f);
  Seconds(2);
  ExpectNear(Place("Away"), {3, 1, 1});
  ExpectNear(Place("Body"), {0, 4, 0}, 0.01f);
  ExpectNear(Place("Lift"), {0, -1, 5}, 0.01f);
  The<SineAxisPosition>().SetEnabled(false);
  The<SineUpDownPhysics>().SetEnabled(false);
  The<SineUpDown>().SetEnabled(false);
  // Gives the physics body time to arrive at the position it was reset to.
  Frames(2);
  EXPECT_EQ(Place("Away"), Vector3(1, 1, 1));
  ExpectNear(Place("Lift"), {0, 0, 5});
  // Its height is the starting 2 plus the PositionOffset of 1, with the wave at its lowest.
  ExpectNear(Place("Bob"), {0, 3, 0});  // it stays where the wave left it
}

TEST_F(MotionTest, SineOffsetsByPlaceAndTime) {
  Open(R"(
Front: { at: [0, 0, 3], components: { SineUpDown: { Period: 0.1, UsePositionBasedTimeOffset: true } } }
Back: { at: [0, 0, -3], components: { SineUpDown: { Period: 0.1, UsePositionBasedTimeOffset: true } } }
Own: { at: [5, 0, 0], components: { SineUpDown: { Period: 0.25, UseLocalTimeAccumulation: true, CachePositionOnlyOnce: true } } }
Swing: { turn: [10, 0, 0], components: { SineAxisRotation: { Period: 0.25, CacheInitialRotationOnEnable: true, ResetOnDisable: true } } }
)");
  Seconds(1);
  // Three units from the origin count as three more seconds: 2 * pi * 0.1 * (1 + 3) = 0.8 * pi.
  // The sign of z doesn't matter, so Front and Back swing together.
  EXPECT_NEAR(Place("Front").y, 5 * (0.5 + 0.5 * std::sin(0.8 * M_PI)), 1e-3);
  EXPECT_EQ(Place("Front").y, Place("Back").y);
  ExpectNear(At("Swing").GetEuler(), {10, 0, 45}, 0.01f);
  The<SineAxisRotation>().SetEnabled(false);
  ExpectNear(At("Swing").GetEuler(), {10, 0, 0}, 0.01f);

  SineUpDown& own = *FindObject("Own")->Find<SineUpDown>();
  own.ResetAndDisable();
  EXPECT_EQ(Place("Own"), Vector3(5, 0, 0));
  // Moved while switched off. As the position is cached only once, enabling goes back to x = 5 and
  // ignores this place.
  At("Own").SetPosition({8, 8, 8});
  own.SetEnabled(true);
  Frames(1);
  ExpectNear(Place("Own"), {5, 2.5f, 0}, 0.1f);  // where it first was, in the middle of its wave
  // With time standing still, the component's own clock has to stand too.
  Time::Scale = 0;
  const float y = Place("Own").y;
  Frames(9);
  EXPECT_EQ(Place("Own").y, y);
}

TEST_F(MotionTest, Spinners) {
  const struct {
    const char* component;
    Vector3 after;  // a second, begun from (0, 90, 0)
  } kCases[] = {
      {"ObjectRotator3D: { RotationSpeed: [30, 0, 0] }", {30, 90, 0}},
      {"ObjectRotator3D: {}", {0, 90, 0}},
      {"ObjectRotator3D: { RotationSpeed: [0, 10, 0], UsePositionBasedTimeOffset: true }", {0, 120, 0}},  // at z = 2
      {"ObjectRotatorY: { YRotationSpeed: 30 }", {0, 120, 0}},
      {"ObjectRotatorY: { YRotationSpeed: 30, IsRotationLocal: false }", {0, 120, 0}},
      {"ConstantRotationSpeed: { Speed: 30, Axis: [1, 0, 0] }", {30, 90, 0}},
      {"Rigidbody: { IsKinematic: true }, ObjectRotatorPhysics: { RotationSpeed: [30, 0, 0] }", {30, 90, 0}},
      {"Rigidbody: { IsKinematic: true }, ObjectRotatorPhysics: { RotationSpeed: [0, 0, 30], IsLocal: true }",
       {330, 90, 0}},
      {"ObjectInitialRotationByPosition: { SourcePositionScale: [0, 0, 0.9], QuantizeSourceMagnitude: true }",
       {0, 180, 0}},
  };
  for (const auto& [component, after] : kCases) {
    SCOPED_TRACE(component);
    // Each case needs an empty world, or At could find the Mill of the case before.
    engine::World::Get().Reset();
    Open(engine::Join("Mill: { at: [0, 0, 2], turn: [0, 90, 0], components: { ", component, " } }"));
    Seconds(1.01);  // a physics step behind the frames at most
    // Measures the angle between the rotations, because one rotation can be written as different
    // Euler angles. The extra hundredth of a second is worth 0.3 degrees at 30 per second, well
    // within the limit.
    EXPECT_LT(engine::Angle(At("Mill").GetRotation(), engine::Quaternion::Euler(after)), 1);
  }
  engine::World::Get().Reset();
  Open(R"(
Wheel: { components: { Rigidbody2D: { IsKinematic: true }, ObjectRotatorPhysics2D: { RotationSpeed: 20 } } }
Disc: { components: { Rigidbody2D: { IsKinematic: true }, ObjectRotator2DPhysics: {} } }
)");
  Seconds(1.01);
  EXPECT_NEAR(At("Wheel").GetEuler().z, 20, 1);
  EXPECT_NEAR(At("Disc").GetEuler().z, 30, 1);
}

TEST_F(MotionTest, TurnedByTheWayTheyGo) {
  Open(R"(
Wheel: { components: { RotateByDistance: {} } }
Ball: { components: { RotateByDistanceInDirection: {} } }
Walker: { components: { RotationByDeltaPositionController: { _lerpFactor: 1 } } }
Sailor: { components: { RotationByDeltaPositionController: { _useInstantRotation: false, _lerpFactor: 30 } } }
)");
  // Lets the components see the starting places, from which the next frame's movement is measured.
  Frames(1);
  for (const char* name : {"Wheel", "Ball"}) At(name).SetPosition({0, 0, 0.5f});
  At("Walker").SetPosition({1, 5, 0});
  At("Sailor").SetPosition({1, 0, 0});
  Frames(1);
  ExpectNear(At("Wheel").GetEuler(), {45, 0, 0}, 0.01f);
  // Half a unit turns it by one radian, as a ball of radius 0.5 does when it rolls.
  ExpectNear(At("Ball").GetEuler(), {static_cast<float>(180 / M_PI), 0, 0}, 0.01f);
  // The rise of 5 is left out; only the way along the ground sets the heading.
  ExpectNear(At("Walker").GetEuler(), {0, 90, 0}, 0.01f);
  At("Wheel").SetPosition({0, 0, 0});
  Frames(1);
  EXPECT_NEAR(At("Wheel").GetEuler().x, 0, 0.01f);
  EXPECT_NEAR(At("Walker").GetEuler().y, 0, 0.01f);  // it stands
  for (int i = 0; i < 12; ++i) {
    At("Sailor").Translate({0.1f, 0, 0});
    Frames(1);
  }
  // This one turns gradually, so it needs a dozen frames of movement to come past 45 degrees.
  EXPECT_GT(At("Sailor").GetEuler().y, 45);
  Seconds(0.5);
  EXPECT_NEAR(At("Sailor").GetEuler().y, 0, 1);
}

TEST_F(MotionTest, FacingAndSwinging) {
  Open(R"(
Eye: { at: [0, 0, -10], turn: [0, 30, 0], components: { Camera: {}, CameraManager: {} } }
Sign: { components: { RotateToMainCamera: {} } }
Text: { components: { RotateToTarget: { SourceTransform: Text } } }
Head: { components: { ObjectLookAt: { LookAtObject: Ball } } }
Ball: { at: [3, 0, 0] }
Valve: { turn: [0, 80, 0], components: { RotateToTransformByFloatFactorController: {} } }
Pendulum: { components: { RotationSineFixedUpdate: { Min: [0, 0, -60], Max: [0, 0, 60] } } }
)");
  Frames(1);
  The<ObjectLookAt>().LookAt();
  // Turns to the place of the camera, straight behind at -z, while Text ends with the camera's own
  // heading of 30.
  EXPECT_NEAR(At("Sign").GetEuler().y, 180, 0.01f);
  EXPECT_NEAR(At("Text").GetEuler().y, 30, 0.01f);
  EXPECT_NEAR(At("Head").GetEuler().y, 90, 0.01f);
  // Still at its scene angle, since no factor has been given yet.
  EXPECT_NEAR(At("Valve").GetEuler().y, 80, 0.01f);
  The<RotateToTransformByFloatFactorController>().UpdateFactor(1);
  Seconds(0.5);
  EXPECT_NEAR(At("Pendulum").GetEuler().z, 60, 1);  // from the middle to the end in half its period
  Seconds(4);
  EXPECT_NEAR(At("Valve").GetEuler().y, 40, 0.01f);
}

TEST_F(MotionTest, Movers) {
  Open(R"(
Shuttle: { at: [2, 0.5, 0], components: { Rigidbody: { IsKinematic: true }, ObjectMoverPhysics: { UseCurve: false, MaxY: 2 } } }
Curved: { at: [2, 9, 0], components: { Rigidbody: { IsKinematic: true }, ObjectMoverPhysics: { Curve: [[0, 0], [1, 1]], MaxY: 4, Speed: 2 } } }
Moon: { at: [5, 0, 0], components: { CircleMovement: { PrimaryAxisVector: [2, 0, 0] } } }
Fish: { at: [0, 3, 0], components: { ChangeYByTime: {} } }
Stone: { components: { Rigidbody: { UseGravity: false }, ConstantGravityForce: { GravityScale: 0.5 } } }
Rock: { at: [9, 0, 0], components: { Rigidbody: { IsKinematic: true }, ConstantGravityForce: {} } }
)");
  Seconds(0.3);
  EXPECT_EQ(Place("Fish").y, 1);
  Seconds(0.7);
  EXPECT_EQ(Place("Fish").y, 3);
  // One unit a second from 0.5 gives 1.5. A second later it has been up to 2 and come half a unit
  // down again, which is 1.5 once more.
  EXPECT_NEAR(Place("Shuttle").y, 1.5f, 0.05f);
  // The height comes from the curve times MaxY, and the 9 from the scene is dropped. Speed 2
  // covers the height of 4 in two seconds.
  EXPECT_NEAR(Place("Curved").y, 2, 0.1f);
  // A quarter of the circle is done, so nothing of the primary axis is left and the whole offset
  // lies along y.
  ExpectNear(Place("Moon"), {5, 1, 0}, 0.01f);
  // Half of gravity for one second: 0.5 * -9.81 is about -4.9.
  EXPECT_NEAR(FindObject("Stone")->Find<engine::Rigidbody>()->GetVelocity().y, -4.9f, 0.2f);
  EXPECT_EQ(Place("Rock").y, 0);
  Seconds(1);
  EXPECT_NEAR(Place("Shuttle").y, 1.5f, 0.06f);  // it turned at 2
  EXPECT_NEAR(Place("Curved").y, 4, 0.1f);
}

TEST_F(MotionTest, APatrolTurnsAtItsEndsAndStopsWithALoss) {
  OpenGame("", "", R"(
Guard: { components: { Rigidbody: { IsKinematic: true }, LocalRightPatrolMovementController: { _initialX: 0 } } }
Stuck: { at: [0, 0, 9], components: { Rigidbody: { IsKinematic: true }, LocalRightPatrolMovementController: { _minX: 0, _maxX: 0, _initialX: 0 } } }
)");
  GameLogic::Instance->ChangeState<GameStateSetup>();
  Seconds(0.5);
  EXPECT_NEAR(Place("Guard").x, 1, 0.1f);
  EXPECT_NEAR(At("Guard").GetEuler().y, 90, 0.01f);
  // Switching off and on must leave one walk running, not two. Another half second at 2 units a
  // second then brings him from 1 to 2, not 3.
  The<LocalRightPatrolMovementController>().SetEnabled(false);  // it doesn't walk twice as fast then
  The<LocalRightPatrolMovementController>().SetEnabled(true);
  Seconds(0.5);
  EXPECT_LT(Distance(Place("Guard"), {2, 0, 0}), 0.1f);  // still on its line
  // He has gone 5 units by now: 3 out to the turn and 2 back, which puts him at 1 facing the other
  // way.
  Seconds(1.5);
  EXPECT_NEAR(At("Guard").GetEuler().y, 270, 0.01f);
  EXPECT_LT(Distance(Place("Guard"), {1, 0, 0}), 0.2f);
  GameplayManager::Instance->GameOver();
  const Vector3 place = Place("Guard");
  Seconds(0.2);
  EXPECT_EQ(Place("Guard"), place);
  // With both ends in one point there is no way to go, and he must stay exactly there.
  EXPECT_EQ(Place("Stuck"), Vector3(0, 0, 9));
}

TEST_F(MotionTest, AGuardFromAPoolWalksWhereHeIsPut) {
  Open("Guard: { components: { Rigidbody: { IsKinematic: true }, LocalRightPatrolMovementController: {} } }");
  const engine::Ref<engine::SceneObject> guard = FindObject("Guard");
  // The same turn comes twice on purpose: being put back on an old place must start the walk
  // afresh too.
  for (const float turn : {90.f, 90.f, 180.f, 0.f}) {
    Seconds(0.5);
    guard->SetActive(false);
    guard->GetTransform().SetPositionAndRotation({}, engine::Quaternion::Euler(0, turn, 0));
    guard->SetActive(true);
    Seconds(0.5);
    // Half a second is one unit along his own right, so the line has to be taken from the new
    // rotation, not the first.
    ExpectNear(Place("Guard"), engine::Quaternion::Euler(0, turn, 0) * Vector3::Right, 0.1f);
  }
  guard->SetActive(false);
  // Not moved this time, so he goes on from one unit out and reaches 2.
  guard->SetActive(true);  // where he was
  Seconds(0.5);
  ExpectNear(Place("Guard"), {2, 0, 0}, 0.1f);
}

TEST_F(MotionTest, InThePlaneThroughTheEdge) {
  Open("Cloud: { at: [7, 3, 0], components: { Rigidbody2D: { IsKinematic: true }, Movement2DAxisStraightWrap: {} } }");
  // Found by its base type, which is all the test needs to drive it.
  Movement2DBase& cloud = The<Movement2DBase>();
  const auto move = [&](float seconds) {
    // The movement is stepped by hand with a chosen time; the frames only let the body arrive.
    cloud.CustomUpdate(seconds);
    Frames(2);
    return Place("Cloud").x;
  };
  EXPECT_NEAR(move(0.25f), 7.5f, 1e-3f);
  EXPECT_NEAR(move(0.5f), -7, 1e-3f);
  cloud.SetLimits({-1, 1}, {});
  // One second backwards is 2 units: -7 - 2 = -9, though that lies far below the new limit of -1.
  EXPECT_NEAR(move(-1), -9, 1e-3f);  // it never wraps downwards
  cloud.MoveTo({0.9f, 1, 0});
  // The step goes to 1.4, which is 0.4 past the limit, and it comes back in at -1 + 2 * 0.4 =
  // -0.2.
  EXPECT_NEAR(move(0.25f), -0.2f, 1e-3f);
}

TEST_F(MotionTest, ABodyDrivenOverTheGround) {
  Open(R"(
Ground: { turn: [0, 0, 20], components: { BoxCollider: { Center: [0, -0.5, 0], Size: [90, 1, 90] } } }
Ball: { at: [0, 3, 0], components: { Rigidbody: {}, SphereCollider: {}, ZoroDidoRigidbodyVelocityController: { _maxGroundAngle: 40 } } }
)");
  auto& ball = The<ZoroDidoRigidbodyVelocityController>();
  std::vector<bool> heard;
  ball.OnGroundedChanged.AddListener([&](bool isOnGround) { heard.push_back(isOnGround); });
  // Five frames aren't enough to fall to the slope, and being in the air at the start isn't
  // announced as a change.
  Frames(5);
  EXPECT_TRUE(heard.empty());
  Seconds(2);
  EXPECT_EQ(heard, std::vector<bool>{true});
  Seconds(9);  // held where it stands, on a slope, it never loses the ground
  EXPECT_EQ(heard, std::vector<bool>{true});
  ball.DesiredVelocity = {-2, 0, 3};
  Seconds(1);
  const Vector3 velocity = ball.GetVelocity();
  // Points along the slope towards +x, which is uphill, because the turn of 20 degrees about z
  // lifts that side. A speed of -2 along it is therefore downhill, and the wanted x is measured
  // along the slope, not level.
  const Vector3 down(std::cos(20 * engine::Radians), std::sin(20 * engine::Radians), 0);
  EXPECT_NEAR(engine::Dot(velocity, down), -2, 0.3f);
  EXPECT_NEAR(velocity.z, 3, 0.1f);
  // Lifted clear of the ground, so the loss of contact must be heard, and once only.
  At("Ball").Translate({0, 20, 0});
  Frames(9);
  EXPECT_EQ(heard, (std::vector<bool>{true, false}));
}

TEST_F(MotionTest, ASeesawTiltsToTheHeavierSide) {
  Open(R"(
Plank: { turn: [0, 0, 5], components: { Rigidbody: { IsKinematic: true }, BoxCollider: { Size: [8, 0.2, 2] }, AngledPlatformController: { AngleLimits: [-20, 20], RotationCurve: [[0, 1]], RotationFactor: 5 } } }
Load: { at: [2, 1, 0], components: { Rigidbody: { Constraints: 112 }, BoxCollider: { Friction: 9 } } }
Crate: { at: [0, 0.7, 0], components: { Rigidbody: { Constraints: 112 }, BoxCollider: { Friction: 9 } } }
)");
  Seconds(0.8);
  auto& plank = The<AngledPlatformController>();
  EXPECT_EQ(plank.RigidbodyList.size(), 2u);
  // DeltaAngle makes the angle signed, because a tilt to the right past level would read as almost
  // 360. The plank began at 5 and has to have sunk towards the load at x = 2.
  EXPECT_LT(engine::DeltaAngle(0, At("Plank").GetEuler().z), 4);
  // Both bodies leave without sliding off: one is destroyed, the other switched off and moved. A
  // plank that still counted either would go on tilting or touch a body that is gone.
  engine::Destroy(FindObject("Load"));
  const engine::Ref<engine::SceneObject> crate = FindObject("Crate");
  crate->SetActive(false);
  crate->GetTransform().SetPosition({90, 0, 0});
  crate->SetActive(true);  // a pool hands it out elsewhere
  Frames(3);
  const float angle = At("Plank").GetEuler().z;
  Seconds(0.5);
  EXPECT_NEAR(At("Plank").GetEuler().z, angle, 1e-3f);
  EXPECT_EQ(Logged.Count(engine::LogLevel::Error), 0);
}

TEST_F(MotionTest, LeaningBouncingAndDrifting) {
  Open(R"(
Bike: { components: { Rigidbody: { UseGravity: false }, BodyTilting: { SideAxis: Frame, ForwardAxis: Fork, ExternalInputDirection: [1, 0] } }, children: { Frame: {}, Fork: {} } }
Jelly: { components: { SquashStretch: { ScaleCurveOnMovement: [[0, 0], [0.5, 1], [1, -1]], PositionCurveOnMovement: [[0, 0], [1, 1]], SquashScale_1: [2, 0.5, 2], StretchScale_m1: [0.5, 2, 0.5] } } }
Car: { at: [50, 0, 0], components: { Rigidbody: { UseGravity: false }, DriftMovementBehaviour: { ExternalInputDirection: [-1, 1] } } }
)");
  Frames(2);
  // The steering input is there from the start, but without speed the bike doesn't lean.
  EXPECT_NEAR(At("Frame").GetEuler().z, 0, 1e-3f);
  engine::Rigidbody& bike = *FindObject("Bike")->Find<engine::Rigidbody>();
  bike.SetVelocity({0, 0, 5});
  Seconds(3);
  EXPECT_NEAR(At("Frame").GetEuler().z, 20, 0.5f);
  bike.SetVelocity({});
  // The sudden stop has to tip the fork forward.
  Frames(3);
  EXPECT_GT(At("Fork").GetEuler().x, 1);
  EXPECT_GT(Place("Car").z, 1);
  EXPECT_GT(At("Car").GetEuler().y, 1);  // steering to the left by -1 turns right

  SquashStretch& jelly = The<SquashStretch>();
  // The scale curve is 1 at half way, which picks SquashScale_1, and at the end it is -1, which
  // picks StretchScale_m1. The position curve lifts it by 0.5.
  jelly.MoveProgress(0.5f);
  ExpectNear(At("Jelly").GetLocalScale(), {2, 0.5f, 2});
  ExpectNear(Place("Jelly"), {0, 0.5f, 0});
  jelly.MoveProgress(1);
  ExpectNear(At("Jelly").GetLocalScale(), {0.5f, 2, 0.5f});
  // Stopping has to give back both the scale and the place, though it was left stretched at the
  // end of its curve.
  jelly.Stop();
  Frames(3);
  EXPECT_EQ(At("Jelly").GetLocalScale(), Vector3::One);
  EXPECT_EQ(Place("Jelly"), Vector3::Zero);
}

TEST_F(MotionTest, TheCameraSwingsBehindWhatDrives) {
  Open(R"(
Car: {}
Eye: { components: { ZeduvErideCameraMovement: { ObjectToFollow: Car, _focusRadius: 0 } } }
)");
  Frames(1);
  EXPECT_NEAR(At("Eye").GetEuler().x, 45, 0.01f);
  // Each way is one frame's movement and the heading it leaves behind. The last doesn't move, and
  // the camera must keep its 270 instead of swinging back.
  const std::pair<Vector3, float> kWays[] = {{{0, 0, 0.2f}, 0}, {{0.2f, 0, 0}, 90}, {{-0.2f, 0, 0}, 270}, {{}, 270}};
  for (const auto& [way, heading] : kWays) {
    At("Car").Translate(way);
    Frames(1);
    EXPECT_NEAR(At("Eye").GetEuler().y, heading, 0.1f);
    // From the camera, five units along its view have to lead exactly to the car; a focus radius
    // of 0 allows no lag.
    ExpectNear(Place("Eye") + At("Eye").GetForward() * 5, Place("Car"));
  }
}

}  // namespace
