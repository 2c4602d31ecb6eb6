/*
 * Opens small scenes written as text and checks the path queries on a walkable surface, the agents
 * that walk it and the obstacles that cut it. All but one of the tests open kYard, two of them
 * with objects added to its text, then ask Navigation directly or give an agent a goal and let
 * time pass. Agents move only while Frames or Seconds run; where neither stands between a change
 * and a check, the effect has to be there within the same frame.
 */
#include "Engine/Navigation/Navigation.h"
#include "Tests/Play.h"

using namespace engine;

namespace {

// A floor of 20 by 20 with a wall through its middle that leaves a gap at x = 8, and a high shelf nobody reaches.
const char* kYard = R"(
Yard:
  components: { NavigationSurface: { Walker: { Radius: 0.4 } } }
  children:
    Floor: { components: { BoxCollider: { Center: [0, -0.5, 0], Size: [20, 1, 20] } } }
    Wall: { at: [-2, 1, 0], components: { BoxCollider: { Size: [16, 2, 1] } } }
    Shelf: { at: [0, 4, 7], components: { BoxCollider: { Size: [3, 0.5, 3] } } }
Walker: { at: [0, 0, -5], components: { NavigationAgent: { Radius: 0.4 } } }
)";

struct NavigationTest : Play {
  Ref<NavigationAgent> Agent() { return FindObject("Walker")->Find<NavigationAgent>(); }
  Vector3 Place() { return FindObject("Walker")->GetTransform().GetPosition(); }
};

TEST_F(NavigationTest, WaysLeadRoundWalls) {
  Open(kYard);
  NavigationPath path;
  // The wall spans x from -10 to 6, so the way has to swing out to the right. Keeping 0.4 metres
  // from the wall's corners it takes about 7.6 + 1.8 + 7.6 = 17 metres, where the straight line is
  // 10.
  ASSERT_TRUE(Navigation::FindPath({0, 0, -5}, {0, 0, 5}, path));
  EXPECT_EQ(path.Status, NavigationPath::State::Complete);
  EXPECT_GT(path.GetLength(), 15);  // by the gap
  float right = 0;
  for (const Vector3& corner : path.Corners) right = std::max(right, corner.x);
  EXPECT_GT(right, 6);
  // The shelf's top is at 4 + 0.25. A goal that can't be reached still returns true, with Partial
  // as the state, so a caller has to look at Status as well; a goal far off the floor returns
  // false.
  ASSERT_TRUE(Navigation::FindPath({0, 0, -5}, {0, 4.25f, 7}, path));
  EXPECT_EQ(path.Status, NavigationPath::State::Partial);
  EXPECT_FALSE(Navigation::FindPath({0, 0, -5}, {100, 0, 0}, path));
  EXPECT_NEAR(Navigation::FindNearest({0, 2, -5}, 3)->y, 0, 0.15);
  EXPECT_FALSE(Navigation::FindNearest({0, 20, -5}, 3));
  EXPECT_NEAR(Navigation::FindNearest({0, 2, -500}, Infinity)->z, -9.5f, 0.3f);
}

TEST_F(NavigationTest, AgentsWalkArriveAndStop) {
  Open(kYard);
  ASSERT_TRUE(Agent()->IsOnGround());
  ASSERT_TRUE(Agent()->SetDestination({0, 0, 5}));
  Seconds(1);
  EXPECT_GT(Agent()->GetVelocity().Length(), 3);
  // Stopping keeps the path: once IsStopped is false again, the agent goes on to the old goal
  // without a new SetDestination.
  Agent()->IsStopped = true;
  Seconds(1);
  const Vector3 rest = Place();
  Seconds(1);
  EXPECT_EQ(Place(), rest);
  Agent()->IsStopped = false;
  Seconds(10);
  EXPECT_LT(Distance(Place(), {0, 0, 5}), 0.2f);
  EXPECT_FALSE(Agent()->HasPath());
  EXPECT_EQ(Agent()->GetVelocity(), Vector3::Zero);
}

TEST_F(NavigationTest, ObstaclesCutTheWay) {
  // Bar is 5 wide around x = 8, so it covers 5.5 to 10.5 and with that the whole gap from 6 to 10.
  // Switched on, it has to close the gap at once; moved away, it gets two frames.
  Open(std::string(kYard) +
       "Bar: { at: [8, 0, 0], active: false, components: { NavigationObstacle: { Shape: Box, Size: [5, 3, 2] } } }");
  NavigationPath path;
  const auto reaches = [&] {
    return Navigation::FindPath({0, 0, -5}, {0, 0, 5}, path) && path.Status == NavigationPath::State::Complete;
  };
  EXPECT_TRUE(reaches());
  const Ref<SceneObject> bar = &GetActiveScene()->GetRoots().back()->GetTransform().GetObject();
  bar->SetActive(true);
  EXPECT_FALSE(reaches());
  bar->GetTransform().SetPosition({8, 0, 8});
  Frames(2);
  EXPECT_TRUE(reaches());
}

TEST_F(NavigationTest, WithoutGroundAgentsAreHarmless) {
  Open(kYard);
  Agent()->SetDestination({5, 0, -5});
  Seconds(0.5);
  FindObject("Yard")->Find<NavigationSurface>()->SetEnabled(false);
  const Vector3 rest = Place();
  Seconds(0.5);
  EXPECT_EQ(Place(), rest);
  EXPECT_FALSE(Agent()->IsOnGround());
  EXPECT_FALSE(Agent()->SetDestination({5, 0, -5}));
  const Ref<NavigationData> data = Make<NavigationData>();
  // Data made by hand from the same objects serves as ground while the surface is off. The second
  // RemoveAll finds nothing left to remove.
  data->Source = FindObject("Yard");
  Navigation::Add(data);
  EXPECT_TRUE(Agent()->SetDestination({5, 0, -5}));
  Navigation::RemoveAll();
  Navigation::RemoveAll();
  EXPECT_FALSE(Agent()->IsOnGround());
}

TEST_F(NavigationTest, AgentsTakeOrdersInTheFrameInWhichTheGroundIsBuilt) {
  Open(kYard);
  Frames(1);
  const Ref<NavigationSurface> surface = FindInScenes<NavigationSurface>();
  surface->GetTransform().SetPosition({100, 0, 0});  // another level
  surface->Build();
  Agent()->GetTransform().SetPosition({100, 0, -5});
  // No frame has passed since the surface and the agent were moved, so the order itself has to
  // take in the new ground and the new place.
  ASSERT_TRUE(Agent()->SetDestination({100, 0, 5}));
  Seconds(10);
  EXPECT_LT(Distance(Place(), {100, 0, 5}), 0.2f);
}

TEST_F(NavigationTest, AnAgentSetsOffFromWhereItsObjectWasPut) {
  Open(kYard);
  Frames(1);
  Agent()->GetTransform().SetPosition({0, 0, 2});  // behind the wall
  ASSERT_TRUE(Agent()->SetDestination({3, 0, 2}));
  // From the new place the way is a straight 3 metres. Counted from the old one at z = -5 it would
  // lead round the wall and be about 13.
  EXPECT_NEAR(Agent()->GetRemainingDistance(), 3, 0.1f);
}

TEST_F(NavigationTest, CollidersOfAgentsAndObstaclesAreNoGround) {
  Open(R"(
Yard:
  components: { NavigationSurface: {} }
  children:
    Floor: { components: { BoxCollider: { Center: [0, -0.5, 0], Size: [20, 1, 20] } } }
    Walker:
      components: { NavigationAgent: {} }
      children: { Body: { at: [0, 0.5, 0], components: { BoxCollider: {} } } }
    Crate: { at: [5, 0.5, 0], components: { BoxCollider: {}, NavigationObstacle: { Shape: Box } } }
)");
  // If Body's box counted as part of the level, it would cut the floor away around the origin.
  // Crate does cut, but as an obstacle, so the ground under it is back as soon as it is switched
  // off, without a new Build.
  EXPECT_TRUE(Navigation::FindNearest({0, 0, 0}, 0.3f));
  EXPECT_FALSE(Navigation::FindNearest({5, 0, 0}, 0.3f));
  FindObject("Crate")->SetActive(false);
  EXPECT_TRUE(Navigation::FindNearest({5, 0, 0}, 0.3f));
}

TEST_F(NavigationTest, AnObstacleCutsWhatItsFieldsSay) {
  Open(kYard);
  Frames(1);
  const Ref<SceneObject> post = NewObject("Post");
  post->GetTransform().SetPosition({5, 0, -5});
  const Ref<NavigationObstacle> obstacle = post->Add<NavigationObstacle>();
  obstacle->Radius = 2;
  // The point is 1.7 metres from the post: inside a radius of 2, outside one of 0.5. Radius is set
  // after Add and asked about in the same frame, so the cut has to follow the field's present
  // value.
  EXPECT_FALSE(Navigation::FindNearest({6.7f, 0, -5}, 0.3f));
  obstacle->Radius = 0.5f;
  Frames(1);
  EXPECT_TRUE(Navigation::FindNearest({6.7f, 0, -5}, 0.3f));
}

TEST_F(NavigationTest, TwoOnOneSpotPartTheSameWayWhateverWasMadeBefore) {
  Open(kYard);
  // Two agents on the very same point have no direction between them to part along. This returns
  // the offset they reach in a second, then removes both, so that the next run differs only in
  // what was made before it.
  const auto part = [&] {
    const Ref<SceneObject> one = Copy(FindObject("Walker"), Vector3(4, 0, -5), Quaternion::Identity);
    const Ref<SceneObject> other = Copy(one);
    Seconds(1);
    const Vector3 way = other->GetTransform().GetPosition() - one->GetTransform().GetPosition();
    Destroy(one);
    Destroy(other);
    Frames(1);
    return way;
  };
  const Vector3 first = part();
  EXPECT_GT(first.Length(), 0.1f);
  EXPECT_LT(Distance(part(), first), 0.01f);
}

TEST_F(NavigationTest, AHordeFromOneSpotSpreadsStandingAndRunning) {
  Open(kYard);
  // Set before copying, Radius reaches all 41 agents; Avoidance is set after it and applies to
  // Walker alone.
  Agent()->Radius = 0.25f;
  for (int i = 0; i < 40; ++i) Copy(FindObject("Walker"));
  Agent()->Avoidance = NavigationAgent::Avoidances::None;
  const auto agents = FindAllInScenes<NavigationAgent>();
  const auto findClosest = [&] {
    float closest = Infinity;
    for (const auto& a : agents)
      for (const auto& b : agents)
        if (a != b) closest = std::min(closest, Distance(a->GetNextPosition(), b->GetNextPosition()));
    return closest;
  };
  Seconds(2);
  EXPECT_GT(findClosest(), 0.45f);
  EXPECT_LT(Distance(Place(), {0, 0, -5}), 0.15f);  // who avoids nobody isn't pushed

  const Vector3 goal{6, 0, -5};
  for (int i = 0; i < 360; ++i) {
    for (const auto& agent : agents) agent->SetDestination(goal);
    Frames(1);
  }
  EXPECT_GT(findClosest(), 0.35f);
  // Packed tightly, 41 discs of radius 0.25 fill a circle of about 1.7 metres, so 3 leaves room
  // for a loose crowd.
  for (const auto& agent : agents) EXPECT_LT(Distance(agent->GetNextPosition(), goal), 3);
}

TEST_F(NavigationTest, TwoWhoMeetPassEachOtherBesideACrowd) {
  std::string crowd;
  for (int i = 0; i < 18; ++i)
    crowd += Join("Watcher", i, ": { at: [", i * 0.45f - 1,
                  ", 0, -8], components: { NavigationAgent: { Radius: 0.4 } } }\n");
  Open(crowd + kYard + "Other: { at: [6, 0, -5], components: { NavigationAgent: { Radius: 0.4 } } }");
  const Ref<NavigationAgent> other = FindObject("Other")->Find<NavigationAgent>();
  Agent()->SetDestination({6, 0, -5});
  other->SetDestination({0, 0, -5});
  float nearest = 100;
  for (int i = 0; i < 360; ++i) {
    Frames(1);
    nearest = std::min(nearest, Distance(Place(), other->GetTransform().GetPosition()));
  }
  // Two radii of 0.4 make 0.8, so even at their closest in 360 frames the two may overlap by less
  // than 0.1.
  EXPECT_GT(nearest, 0.7f);
  EXPECT_LT(Distance(Place(), {6, 0, -5}), 0.3f);
}

}  // namespace
