/*
 * Scene tests that send a walking agent around a small yard and compare the events it raises, in
 * order, with an expected text. OpenYard builds the scene, hooks a listener to five events of the
 * controller and runs a frame, and each listener adds a word to Heard. A test then gives a
 * destination, lets time pass, and reads and empties the text with Take. Tests that open several
 * scenes in a loop reset the world at the end of each pass.
 */
#include "Engine/Physics/Rigidbody.h"
#include "Engine/Rendering/LineRenderer.h"
#include "Tests/Core/Game.h"
#include "ZidFramework/Components/NavMeshEntities.h"
#include "ZidFramework/Core/GameplayManager.h"

using engine::FindInScenes;
using engine::FindObject;
using engine::Quaternion;
using engine::Vector3;

namespace {

// The wall covers x from -10 to 6 on a floor that reaches from -10 to 10, so the only way from one
// side to the other is the gap beyond x = 6. The island starts at z = 27.5 while the yard ends at
// z = 10, which makes it ground that exists but cannot be walked to.
const char* const kYard = R"(
Yard:
  components: { NavigationSurface: {} }
  children:
    Floor: { components: { BoxCollider: { Center: [0, -0.5, 0], Size: [20, 1, 20] } } }
    Wall: { at: [-2, 1, 0], components: { BoxCollider: { Size: [16, 2, 1] } } }
Island: { at: [0, 0, 30], components: { NavigationSurface: {}, BoxCollider: { Center: [0, -0.5, 0], Size: [5, 1, 5] } } }
)";
// The text stops inside the braces of NavMeshEntityController, so that a test can add fields to
// it. Whoever uses it must append the closing " }", and added fields must begin with a comma.
const std::string kWalker = R"(
Walker:
  at: [0, 0, -5]
  components:
    Rigidbody: { IsKinematic: true }
    CapsuleCollider: { Center: [0, 1, 0] }
    NavigationAgent: { AngularSpeed: 720 }
    NavMeshEntityController: { _myRigidbody: Walker, _myNavMeshAgent: Walker, _myTransform: Walker)";

struct NavMeshEntities : Game {
  std::string Heard;

  // fields goes inside the controller's braces and more follows as further root objects, so more
  // has to start at the left margin. The listeners are added before the first frame, so events
  // raised during that frame are heard too.
  NavMeshEntityController& OpenYard(const std::string& fields = "", const std::string& more = "") {
    Open(kYard + kWalker + fields + " }\n" + more);
    NavMeshEntityController& walker = *FindInScenes<NavMeshEntityController>();
    const auto listen = [this](engine::SceneEvent& event, const char* name) {
      // The pointer to the name is copied into the listener. That holds only because the names are
      // string literals, which outlive the call.
      event.AddListener([=, this] { Heard += name; });
    };
    listen(walker.OnStartNavigation, "go ");
    listen(walker.OnStartNavigationFailed, "no way ");
    listen(walker.OnReachDestinationPosition, "there ");
    listen(walker.OnReachDestinationRotation, "turned ");
    listen(walker.OnStop, "stop ");
    Frames(1);
    return walker;
  }
  // Emptying the text on reading means that each expectation covers just the events since the last
  // one.
  std::string Take() { return std::exchange(Heard, ""); }
  engine::Transform& Place() { return FindObject("Walker")->GetTransform(); }
};

TEST_F(NavMeshEntities, WalkThereAndTurn) {
  // The same outcome is wanted with the defaults, without the manual stop and with a rotation
  // speed of 0, which must still end in the wished facing.
  for (const char* fields : {"", ", _useManualStop: false", ", _rotationLerpSpeed: 0"}) {
    NavMeshEntityController& walker = OpenYard(fields);
    const Quaternion facing = Quaternion::Euler(0, 135, 0);
    walker.SetDestination({0, 0, 5}, facing);
    // No frame has run since SetDestination, so both events must be raised within the call, the
    // stop first.
    EXPECT_EQ(Take(), "stop go ");
    Seconds(1);
    EXPECT_LT(Angle(Place().GetForward(), Vector3::Right), 45);  // towards the gap
    Seconds(12);
    EXPECT_EQ(Take(), "stop there turned ") << fields;
    EXPECT_LT(Distance(Place().GetPosition(), {0, 0, 5}), 0.6f);
    EXPECT_TRUE(IsNear(Place().GetRotation(), facing)) << fields;
    engine::World::Get().Reset();
  }
}

TEST_F(NavMeshEntities, WhoseAgentIsSentDirectlyArrivesToo) {
  NavMeshEntityController& walker = OpenYard(", _useManualStop: false");
  walker.SetupOnce();
  // The order goes to the agent and not to the controller, so no "go" is heard, but the arrival
  // must still be noticed and reported.
  FindInScenes<engine::NavigationAgent>()->SetDestination({3, 0, -5});
  Seconds(3);
  EXPECT_EQ(Take(), "stop there turned ");
  EXPECT_NEAR(Place().GetPosition().x, 3, 0.1f);
}

TEST_F(NavMeshEntities, DesignersSendThem) {
  // Two ways to call SetDestination from scene data: the first event passes the object Bell as a
  // fixed argument, the second hands on the vector it was invoked with.
  OpenYard("", R"(
Bell:
  components:
    SceneEventBoolEffect: { OnTrue: { target: Walker, call: NavMeshEntityController.SetDestination, with: Bell } }
    NavMeshAgentVelocityView: { _navMeshAgent: Walker, OnVelocityChanged: { target: Walker, call: NavMeshEntityController.SetDestination } }
  at: [5, 0, -5]
)");
  FindInScenes<SceneEventBoolEffect>()->Trigger(true);
  EXPECT_EQ(Take(), "stop go ");
  // The walker's own place is the destination here, so it arrives within the call, and "go" is
  // missing from the text.
  FindInScenes<NavMeshAgentVelocityView>()->OnVelocityChanged.Invoke(Place().GetPosition());
  EXPECT_EQ(Take(), "stop stop there turned ");
}

TEST_F(NavMeshEntities, TheTurnIsSmooth) {
  NavMeshEntityController& walker = OpenYard();
  walker.SetDestination(Vector3(0, 0, -4.6f));  // near enough: at once
  EXPECT_EQ(Take(), "stop stop there turned ");
  // Turned away by hand after the arrival, the walker has to come back to the facing it arrived
  // with.
  Place().SetRotation(Quaternion::Euler(0, 100, 0));
  Frames(2, 0.02f);
  const float left = Angle(Place().GetRotation(), Quaternion::Identity);
  EXPECT_LT(left, 99);
  Frames(1, 0.02f);
  // A frame of 0.02 s takes off a tenth of the angle that is left: 80 degrees would become 72.
  EXPECT_NEAR(Angle(Place().GetRotation(), Quaternion::Identity), left * 0.9f, 0.1f);
}

TEST_F(NavMeshEntities, WhatCannotBeReachedIsNotReported) {
  for (const char* fields : {"", ", _useManualStop: false"}) {
    NavMeshEntityController& walker = OpenYard(fields);
    const Quaternion facing = Place().GetRotation();
    // The goal lies on the island. The wished turn of 90 degrees must not be applied either, since
    // the walker never gets there.
    walker.SetDestination({0, 0, 30}, Quaternion::Euler(0, 90, 0));
    Seconds(1);
    EXPECT_EQ(Take(), "stop no way ") << fields;
    EXPECT_TRUE(walker.GetPath().empty());
    EXPECT_EQ(Place().GetRotation(), facing);
    engine::World::Get().Reset();
  }
}

TEST_F(NavMeshEntities, WhoLosesTheGroundHasNotArrived) {
  for (const char* fields : {"", ", _useManualStop: false"}) {
    NavMeshEntityController& walker = OpenYard(fields);
    walker.SetDestination(Vector3(0, 0, 5));
    Seconds(1);
    const Quaternion facing = Place().GetRotation();
    // The ground vanishes in the middle of the walk. An agent without a path could be mistaken for
    // one that has arrived, so neither "there" nor "turned" may be heard, not even after a surface
    // is built again.
    engine::Navigation::RemoveAll();
    Seconds(1);
    engine::FindInScenes<engine::NavigationSurface>()->Build();
    Seconds(1);
    EXPECT_EQ(Take(), "stop go stop ") << fields;
    EXPECT_TRUE(IsNear(Place().GetRotation(), facing));
    engine::World::Get().Reset();
  }
}

TEST_F(NavMeshEntities, OffTheGroundNothingHappens) {
  // Without the yard there is no ground at all, and the call must end in a single log line that
  // carries a context object.
  Open(kWalker + " }");
  FindInScenes<NavMeshEntityController>()->SetDestination(Vector3(0, 0, 5));
  ASSERT_EQ(Logged.Lines.size(), 1u);
  EXPECT_EQ(Logged.Lines[0].text, "NavMeshEntityController not on NavMesh");
  EXPECT_TRUE(Logged.Lines[0].context);
}

TEST_F(NavMeshEntities, WaysAndSpeedsAreShown) {
  NavMeshEntityController& walker = OpenYard("", R"(
Line: { components: { LineRenderer: {}, NavMeshEntityPathDrawer: { _navMeshEntityController: Walker, _lineRenderer: Line } } }
View: { components: { NavMeshAgentVelocityView: { _navMeshAgent: Walker } } }
)");
  float speed = 0;
  FindInScenes<NavMeshAgentVelocityView>()->OnVelocityMagnitudeChanged.AddListener([&](float now) { speed = now; });
  walker.SetDestination(Vector3(0, 0, 5));
  const auto line = FindInScenes<engine::LineRenderer>();
  EXPECT_GT(line->GetPointCount(), 3);  // round the wall
  EXPECT_NEAR(line->GetPoints().back().z, 5, 0.1f);
  Seconds(1);
  EXPECT_NEAR(speed, 3.5f, 0.1f);
  const int points = line->GetPointCount();
  // A destination that cannot be reached leaves the old line as it was, while the walker itself
  // comes to a halt.
  walker.SetDestination(Vector3(0, 0, 30));
  EXPECT_EQ(line->GetPointCount(), points);
  Seconds(2);
  EXPECT_EQ(speed, 0);
}

TEST_F(NavMeshEntities, ALevelsGroundLastsAsLongAsTheLevel) {
  // Both settings of the switch must give the same result: no ground before the setup, ground once
  // the level is there, and none after the return to the menu.
  for (const char* where : {"false", "true"}) {
    OpenGame(
        "GameplayBehaviourList: [ Ground ]",
        "LevelDataManager: { LevelData: [ { LevelDataTemplateSO: { LevelData: { Template: Floor } } } ] }",
        engine::Join("Ground: { components: { NavMeshSurfaceGameplayBehaviour: { GetNavMeshDataFromCurrentLevelData: ",
                     where, " } } }") +
            R"(
Floor:
  components:
    BoxCollider: { Size: [10, 1, 10] }
    NavMeshDataModel: { NavMeshData: { Source: Floor } }
)");
    EXPECT_FALSE(engine::Navigation::FindNearest({0, 0, 0}, 2));
    GameplayManager::Instance->GoToSetup();
    Frames(1);
    EXPECT_TRUE(engine::Navigation::FindNearest({0, 0, 0}, 2)) << where;
    GameplayManager::Instance->GoToMenu();
    Frames(1);
    EXPECT_FALSE(engine::Navigation::FindNearest({0, 0, 0}, 2));
    engine::World::Get().Reset();
  }
}

}  // namespace
