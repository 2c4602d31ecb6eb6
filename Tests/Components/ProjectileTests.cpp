/*
 * Tests for thrown things, comparing the path that is shown beforehand with the flight that
 * follows. The first test checks the solver for the launch velocity by putting its answers back
 * into the equation of motion. The next fires a ball and measures its distance from the drawn
 * line, frame by frame. The last two use a preview that simulates a copy of a stone, and check
 * that the real stone follows it and that ordinary physics keeps its pace whatever becomes of the
 * preview.
 */
#include "Engine/Physics/Physics.h"
#include "Engine/Physics/Rigidbody.h"
#include "Engine/Platform/Input.h"
#include "Engine/Rendering/LineRenderer.h"
#include "Engine/Scene/Time.h"
#include "Tests/Play.h"
#include "ZidFramework/Components/Projectiles.h"

using engine::FindInScenes;
using engine::FindObject;
using engine::Quaternion;
using engine::Ref;
using engine::Vector3;

namespace {

struct Projectiles : Play {};

TEST_F(Projectiles, ArcsReachTheirTarget) {
  const struct {
    // Relative to the place of the shot, not to the origin.
    Vector3 target;
    float speed, gravity;
    // The number of launch directions that hit. On the level the farthest reach is speed * speed /
    // gravity: 30 * 30 / 9.81 is about 92, so 1000 has none, while 10 * 10 / 20 = 5 is just
    // reached, by a single direction.
    int count;
  } kCases[] = {
      {{30, 0, 40}, 30, 9.81f, 2},  {{0, 10, 5}, 20, 9.81f, 2}, {{0, -20, 5}, 10, 9.81f, 2},
      {{0, 0, 1000}, 30, 9.81f, 0}, {{3, 0, 4}, 10, 0, 2},      {{0, 0, 5}, 10, 20, 1},  // just so
      {{0, 5, 0}, 20, 9.81f, 1},                                                         // straight up
  };
  for (const auto& c : kCases) {
    const Vector3 from(1, 2, 3);
    Vector3 ways[2];
    ASSERT_EQ(Projectile::SolveBallisticArc(from, c.speed, from + c.target, c.gravity, ways[0], ways[1]), c.count);
    for (int i = 0; i < c.count; ++i) {
      EXPECT_NEAR(ways[i].Length(), c.speed, 1e-3f);
      if (c.gravity == 0 && i == 1) continue;  // straight up, and never back
      // The horizontal speed does not change in flight, so the distance over the ground divided by
      // it gives the time of arrival. For (30, 0, 40) that distance is 50.
      const float x = std::hypot(c.target.x, c.target.z);
      // Straight up there is no horizontal way, and the time below would be 0 / 0.
      if (x == 0) continue;
      const float time = x / std::hypot(ways[i].x, ways[i].z);
      const Vector3 reached = ways[i] * time - Vector3::Up * (c.gravity * time * time / 2);
      EXPECT_LT(Distance(reached, c.target), 0.02f) << c.target.x << " " << i;
    }
    // Of two answers the flatter one has to come first.
    EXPECT_TRUE(c.count < 2 || ways[0].y < ways[1].y);
  }
  // A target out of reach gives no rotation to fire with, and Identity is returned in its place.
  EXPECT_EQ(Projectile::GetRotationToFireAtPosition({}, {0, 0, 1000}, 30, 1, true), Quaternion::Identity);
}

// The ball is on layer 8 while the cast looks only at Default, so the path cannot end at the ball
// itself.
const char* const kCannon = R"(
Ball:
  at: [0, 1, 0]
  layer: 8
  components:
    Rigidbody: { IsKinematic: true }
    SphereCollider: { enabled: false, Radius: 0.2 }
    Projectile: { Collider: Ball, Speed: 15, SphereRadius: 0.2, CastMask: Default, GizmoTime: 4 }
Target: { at: [3, 0.5, 12], components: { BoxCollider: {} } }
Line: { components: { LineRenderer: { enabled: false }, ProjectileTrajectoryLineRenderer: { Projectile: Ball, LineRenderer: Line, EndArrowTransform: Arrow } } }
Arrow: {}
)";

TEST_F(Projectiles, TheBallFliesWhereItsPathShows) {
  Open(kCannon);
  Projectile& ball = *FindInScenes<Projectile>();
  const Vector3 target = FindObject("Target")->GetTransform().GetPosition();
  for (const bool isFlat : {true, false}) {
    ball.UseSmallerAngle = isFlat;
    for (const bool useOverlap : {true, false}) {
      ball.UseSphereOverlap = useOverlap;
      const std::vector<Vector3> path = ball.GetPathForRotation(ball.GetRotationToFireAtPosition(target));
      EXPECT_EQ(path.front(), Vector3(0, 1, 0));
      // The path ends where the ball touches the box, not at its centre, hence the wide tolerance.
      EXPECT_LT(Distance(path.back(), target), 1.2f) << isFlat << useOverlap;
    }
  }
  ball.UseSmallerAngle = true;
  Frames(1);
  const auto line = FindInScenes<engine::LineRenderer>();
  // Nothing has been aimed yet, so the path runs straight ahead from the ball, misses the box and
  // goes on to its last point.
  EXPECT_EQ(line->GetPointCount(), 200);  // level: past the target
  ball.FireToPosition(target);
  Frames(1);
  const std::vector<Vector3> path = line->GetPoints();
  const engine::Transform& arrow = FindObject("Arrow")->GetTransform();
  EXPECT_EQ(arrow.GetPosition(), path.back());
  // The arrow's forward axis points back along the path, from the last point towards the one
  // before.
  EXPECT_GT(Dot(arrow.GetForward(), path[path.size() - 2] - path.back()), 0);
  float nearest = 100;
  for (int i = 0; i < 60; ++i) {
    Frames(1);
    for (const Vector3& point : path) nearest = std::min(nearest, Distance(point, ball.GetTransform().GetPosition()));
    EXPECT_TRUE(line->GetPoints() == path);  // that of the shot
    // Close to the target the ball may already have struck it and left the path, so the comparison
    // ends here.
    if (ball.GetTransform().GetPosition().z > 11) break;
    // Checks the distance to the closest point of the path and sets it back to 100, so that the
    // next frame is measured afresh.
    EXPECT_LT(std::exchange(nearest, 100), 0.3f) << i;
  }
  EXPECT_LT(Distance(ball.GetTransform().GetPosition(), target), 1.5f);

  ball.GizmoTime = 0;
  FindInScenes<ProjectileTrajectoryLineRenderer>()->RefreshPath();
  EXPECT_EQ(line->GetPointCount(), 0);
  FindInScenes<ProjectileTrajectoryLineRenderer>()->SetEnabled(false);
  EXPECT_FALSE(line->IsEnabled());
  EXPECT_FALSE(arrow.GetObject().IsActive());
}

// The yard is scaled by 2, so the wall stands at z = 4 with its near face at 3.8, and the top of
// the floor is at 0. The obstacles in the preview must take over this scale for the paths to
// agree.
const char* const kThrower = R"(
Preview: { components: { PredictionSimulationController: {}, LineRenderer: {} } }
Thrower:
  components:
    PredictionSourceController: { PredictionController: Preview, TemplateToPredict: Stone, ReferenceTransform: Hand, ObstacleRootObject: Yard, Force: 6, MaxIterations: 60 }
Hand: { at: [0, 1, 0], turn: [-20, 0, 0] }
Yard:
  scale: 2
  children:
    Floor: { at: [0, -0.25, 0], components: { BoxCollider: { Size: [20, 0.5, 20] }, MeshRenderer: {} } }
    Wall: { at: [0, 0.5, 2], components: { BoxCollider: { Size: [4, 1, 0.2] } } }
    Lamp: {}
Stone: { at: [50, 0, 0], components: { Rigidbody: {}, SphereCollider: { Radius: 0.2 } } }
)";

TEST_F(Projectiles, TheStoneFliesAsItsCopyDid) {
  Open(kThrower);
  Frames(1);
  const std::vector<Vector3> preview = FindInScenes<engine::LineRenderer>()->GetPoints();
  // The starting point and one more for each of the 60 iterations.
  ASSERT_EQ(preview.size(), 61u);
  EXPECT_EQ(preview.front(), Vector3(0, 1, 0));
  EXPECT_LT(preview.back().z, 3.9f);  // thrown back by the wall
  engine::Input::KeyDown(engine::KeyCode::Space);
  Frames(1, 0.02f);
  const auto stones = engine::FindAllInScenes<engine::Rigidbody>();
  // The template and the stone just thrown. The copy used by the preview must not turn up in the
  // search.
  ASSERT_EQ(stones.size(), 2u);
  for (int i = 1; i < 60; ++i) {
    Frames(1, 0.02f);
    // One frame of 0.02 s matches one step of the preview, so point i belongs to frame i after the
    // throw.
    EXPECT_LT(Distance(stones[1]->GetTransform().GetPosition(), preview[i]), 0.05f) << i;
  }

  auto& source = *FindInScenes<PredictionSourceController>();
  // The wish is held between 1 and 1000 iterations, and the starting point makes that 2 and 1001
  // points.
  for (const auto& [wish, points] : {std::pair(0, 2), {5000, 1001}}) {
    source.MaxIterations = wish;
    Frames(1);
    EXPECT_EQ(FindInScenes<engine::LineRenderer>()->GetPointCount(), points);
  }
}

TEST_F(Projectiles, PhysicsGoesOnWithoutThePreview) {
  Open(kThrower);
  Frames(1);
  engine::Copy(FindObject("Preview"));  // two move the world no faster
  const engine::Rigidbody& stone = *FindObject("Stone")->Find<engine::Rigidbody>();
  float speed = 0;
  // Returns the downward speed gained in half a second, 9.81 * 0.5 or about 4.9. If a preview also
  // stepped the main world, the gain would be larger, and if it had stopped it, there would be
  // none.
  const auto fall = [&] {
    Seconds(0.5);
    const float before = std::exchange(speed, stone.GetVelocity().y);
    return before - speed;
  };
  EXPECT_NEAR(fall(), 4.9f, 0.3f);
  FindObject("Preview")->SetActive(false);
  EXPECT_NEAR(fall(), 4.9f, 0.3f);
  // Now both previews and the thrower are out of action, and the world must still move by itself.
  engine::Destroy(FindObject("Preview(Clone)"));
  engine::Destroy(FindObject("Thrower"));
  EXPECT_NEAR(fall(), 4.9f, 0.3f);
}

}  // namespace
