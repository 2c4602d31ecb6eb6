/*
 * Drives a runner over floors made of many flush pieces or triangles and checks that the seams
 * between them can't be felt. The scene text comes from helpers that lay out the floor, and
 * OpenWithRunner puts it into a fresh world together with one body. Tests then advance one physics
 * step at a time, often setting the forward speed anew but leaving the vertical speed alone, and
 * record the extremes. Others make sure that real obstacles and edges still work, and that one
 * rolling contact is reported once.
 */
#include "Engine/Physics/Collision.h"
#include "Engine/Physics/Physics.h"
#include "Engine/Scene/Time.h"
#include "Tests/Play.h"

using namespace engine;

namespace {

// Sits on the runner and counts how often a contact starts. Each opened scene has a new runner, so
// the count begins at 0.
class BumpCounter : public Component {
 public:
  int Begins = 0;
  void OnCollisionBegin(const Collision&) override { ++Begins; }
  COMPONENT(BumpCounter, Component)
};
DESCRIBE(BumpCounter)

struct SeamTest : Play {
  // One frame lasts exactly one physics step, so no step passes between two samples unseen.
  void Step() { Frames(1, Time::PhysicsStep); }

  // Eighty metres along z, in pieces of two, with their tops at height 0.
  static std::string Pieces(const char* components, const char* otherComponents = nullptr) {
    std::string content;
    // Piece i is centred at z = 2 * i and is 2 long, so piece 0 covers -1 to 1 and the seams lie
    // at odd z. With a second kind given, the odd pieces use it and every seam joins two kinds.
    for (int i = 0; i < 40; ++i)
      content += Join("Piece", i, ": { at: [0, -0.5, ", 2 * i, "], scale: [8, 1, 2], components: { ",
                      i % 2 && otherComponents ? otherComponents : components, " } }\n");
    return content;
  }
  // The same as one mesh of squares.
  static std::string Grid() {
    // Covers the same area as Pieces: x from -4 to 4 and z from -1 to 79, but with a seam at every
    // metre.
    std::string vertices, triangles;
    for (int z = 0; z <= 80; ++z)
      for (int x = 0; x <= 8; ++x) {
        vertices += Join("[", x - 4, ", 0, ", z - 1, "], ");
        // A row has nine vertices, so the one behind vertex i is i + 9. The square at x = 1, z = 0
        // becomes triangles 1, 10, 2 and 2, 10, 11.
        const int i = z * 9 + x;
        // The last column and the last row only close the squares before them. Starting squares
        // there would use vertices of the next row or past the end.
        if (x < 8 && z < 80)
          triangles += Join(i, ", ", i + 9, ", ", i + 1, ", ", i + 1, ", ", i + 9, ", ", i + 10, ", ");
      }
    return Join("Grid: { components: { MeshCollider: { Mesh: { vertices: [", vertices, "], triangles: [", triangles,
                "] } } } }\n");
  }
  // Resets the world first, so bodies returned by earlier calls must not be used any more. The
  // runner starts at x = 0.13, off the grid's lines of vertices, and at the default height a shape
  // reaching 0.5 down just touches the floor. The constraints go into the text as a number.
  Ref<Rigidbody> OpenWithRunner(const std::string& floor, const char* collider, int constraints, float height = 0.5f) {
    World::Get().Reset();
    Open(Join(floor, "Runner: { at: [0.13, ", height, ", 0], components: { BumpCounter: {}, Rigidbody: { Constraints: ",
              constraints, " }, ", collider, " } }"));
    return FindObject("Runner")->Find<Rigidbody>();
  }
};

// Runners keep their vertical speed, so that the least kick from an edge becomes a hop.
TEST_F(SeamTest, FlushPiecesAreOneFloor) {
  const char* const mesh = "MeshCollider: { Mesh: { shape: Box } }";
  const std::pair<const char*, std::string> floors[] = {
      {"boxes", Pieces("BoxCollider: {}")},
      {"kinematic boxes", Pieces("BoxCollider: {}, Rigidbody: { IsKinematic: true }")},
      {"hulls", Pieces("MeshCollider: { Mesh: { shape: Box }, Convex: true }")},
      {"meshes", Pieces(mesh)},
      {"boxes and meshes", Pieces("BoxCollider: {}", mesh)},
      {"grid", Grid()},
  };
  // The raised capsule centres keep the lowest point where the sphere has it, so one height check
  // fits every runner.
  const std::pair<const char*, int> runners[] = {
      {"CapsuleCollider: { Center: [0, 0.5, 0] }", FreezeRotation},
      {"SphereCollider: {}", FreezeRotation},
      {"SphereCollider: {}", FreezeNone},
      {"BoxCollider: {}", FreezeRotation},
      {"BoxCollider: { Friction: 0 }", FreezeNone},
      {"MeshCollider: { Mesh: { shape: Box } }", FreezeRotation},
      {"SphereCollider: {}, CapsuleCollider: { Center: [0, 1, 0] }", FreezeRotation},
  };
  for (const auto& [name, floor] : floors)
    for (const auto& [collider, constraints] : runners)
      for (const float speed : {4.3f, 15.1f}) {
        const Ref<Rigidbody> runner = OpenWithRunner(floor, collider, constraints);
        // The starting values lie on the wrong side of 0.5, so the first sample replaces both
        // highest and lowest.
        float highest = 0, lowest = 1, slowest = speed;
        for (int i = 0; i < 200; ++i) {
          // The forward speed is restored before each step, so friction can't add up and slowest
          // shows what a single step took away. A seam that catches the runner shows as a sudden
          // loss.
          runner->SetVelocity({0, runner->GetVelocity().y, speed});
          Step();
          highest = std::max(highest, runner->GetPosition().y);
          lowest = std::min(lowest, runner->GetPosition().y);
          slowest = std::min(slowest, runner->GetVelocity().z);
        }
        const float sag = constraints == FreezeNone ? 0.07f : 0.025f;  // a loose box rocks on a hull
        EXPECT_TRUE(highest < 0.525f && lowest > 0.5f - sag && slowest > speed - 1)
            << name << ", " << collider << " " << constraints << " at " << speed << ": from " << lowest << " to "
            << highest << ", down to " << slowest;
      }
}

// Across the corners of tiles, down a hill, far from the origin, and not laid quite true.
TEST_F(SeamTest, TiledSlopesAreSmoothAtAnyAngle) {
  for (const char* kind : {"BoxCollider: {}", "MeshCollider: { Mesh: { shape: Box } }"})
    for (const char* collider : {"SphereCollider: { Radius: 0.15 }", "SphereCollider: { Radius: 1.5 }",
                                 "CapsuleCollider: { Radius: 0.3 }", "BoxCollider: {}"})
      for (int run = 0; run < 24; ++run) {
        // Even runs are level and odd runs tilt by 15 degrees.
        const float slope = run % 2 * 15;
        std::string tiles;
        // Ten tiles across and forty along. Their heights differ by up to 2 mm, and because 10 % 3
        // is 1, neighbours differ along z as well as along x.
        for (int i = 0; i < 400; ++i)
          tiles += Join("Tile", i, ": { at: [", i % 10 - 2, ", ", -0.1 + i % 3 * 0.001, ", ", i / 10 - 2,
                        "], scale: [1, 0.2, 1], components: { ", kind, " } }, ");
        World::Get().Reset();
        // The runner is a child of the hill, so it starts above the tiles however the hill is
        // turned. At 1.6 even the sphere of radius 1.5 starts clear of them.
        Open(Join("Hill: { at: [300, 0, 500], turn: [", slope, ", 40, 0], children: { ", tiles,
                  "Runner: { at: [0, 1.6, 0], components: { Rigidbody: { Constraints: 112 }, ", collider, " } } } }"));
        const Transform& hill = FindObject("Hill")->GetTransform();
        const Ref<Rigidbody> runner = FindObject("Runner")->Find<Rigidbody>();
        // Time to land, so that the fall isn't taken for a bump.
        Seconds(1);
        float fastest = 0;
        for (int i = 0; i < 100; ++i) {
          const float up = Dot(runner->GetVelocity(), hill.GetUp());
          // The sideways part shrinks from 2.3 in run 0 to about 0.07 in run 23, so seams are
          // crossed at angles from about 9 degrees down to nearly straight. The speed away from
          // the slope is passed through untouched.
          runner->SetVelocity(hill.ToWorldDirection({2.3f - run * 0.097f, up, 15}));
          fastest = std::max(fastest, up);
          Step();
        }
        EXPECT_LT(fastest, 0.3) << kind << ", " << collider << " at " << slope;
        EXPECT_GT(hill.ToLocalPoint(runner->GetPosition()).z, 28) << kind << ", " << collider << " at " << slope;
      }
}

TEST_F(SeamTest, ABallFollowsTheCurveOfABowl) {
  std::string vertices, triangles;
  for (int i = 0; i <= 60; ++i) {
    // Half a circle of radius 5 around y = 5, z = 0, in steps of 3 degrees. Step 0 is the rim at z
    // = -5 and step 30 the bottom at height 0.
    const float angle = (i - 30) * 3 * Radians, y = 5 - 5 * std::cos(angle), z = 5 * std::sin(angle);
    vertices += Join("[-4, ", y, ", ", z, "], [4, ", y, ", ", z, "], ");
    if (i < 60)
      triangles +=
          Join(2 * i, ", ", 2 * i + 2, ", ", 2 * i + 1, ", ", 2 * i + 1, ", ", 2 * i + 2, ", ", 2 * i + 3, ", ");
  }
  const Ref<Rigidbody> ball = OpenWithRunner(Join("Bowl: { components: { MeshCollider: { Mesh: { vertices: [", vertices,
                                                  "], triangles: [", triangles, "] } } } }\n"),
                                             "SphereCollider: {}", FreezeNone);
  ball->SetVelocity({0, 0, 8});
  float highestBack = 0;
  for (int i = 0; i < 200; ++i) {
    Step();
    const Vector3 at = ball->GetPosition();
    // Taking x from the ball itself leaves the distance to the bowl's axis. It is the radius of 5
    // less the ball's 0.5, so both a hop and a sinking ball fail.
    ASSERT_NEAR(Distance(at, {at.x, 5, 0}), 4.5, 0.03) << i;
    // The ball sets out towards positive z, so height at negative z means that it came back
    // through the bottom and climbed the other side.
    if (at.z < 0) highestBack = std::max(highestBack, at.y);
  }
  EXPECT_GT(highestBack, 2);
}

// They come down deep into the floor, and cross a seam before they are out of it.
TEST_F(SeamTest, LandingNearASeamThrowsNothingUp) {
  for (const char* collider : {"SphereCollider: {}", "BoxCollider: {}"})
    for (float height = 2; height < 4; height += 0.17f) {
      const Ref<Rigidbody> runner = OpenWithRunner(Pieces("BoxCollider: {}"), collider, FreezeRotation, height);
      float fastest = 0;
      for (int i = 0; i < 70; ++i) {
        runner->SetVelocity({0, runner->GetVelocity().y, 15});
        Step();
        // Read after the step, when the contact has answered. Being pushed out of the floor must
        // not leave upward speed behind.
        fastest = std::max(fastest, runner->GetVelocity().y);
      }
      EXPECT_LT(fastest, 0.3) << collider << height;
      EXPECT_GT(runner->GetPosition().z, 20) << collider << height;
    }
}

TEST_F(SeamTest, KerbsAndLedgesStayWhatTheyAre) {
  for (const char* kind : {"BoxCollider: {}", "MeshCollider: { Mesh: { shape: Box } }"}) {
    SCOPED_TRACE(kind);
    const std::string kerb = Join("Kerb: { at: [0, 0.1, 4], scale: [8, 0.2, 2], components: { ", kind, " } }\n");
    Ref<Rigidbody> runner = OpenWithRunner(Pieces(kind) + kerb, "BoxCollider: {}", FreezeRotation);
    for (int i = 0; i < 100; ++i) {
      runner->SetVelocity({0, runner->GetVelocity().y, 3});
      Step();
    }
    // The kerb is 2 long and centred at z = 4, so its face is at 3, and the runner's half width of
    // 0.5 stops it at 2.5. Smoothing that took this face for a seam would let it through.
    EXPECT_NEAR(runner->GetPosition().z, 2.5, 0.07);

    runner = OpenWithRunner(Pieces(kind), "SphereCollider: {}", FreezeNone);
    // The floor ends at x = 4, so the centre is already past the edge and the ball has to roll
    // off.
    runner->SetPosition({4.1f, 0.5f, 1});  // just over the side, at a seam
    Seconds(2);
    EXPECT_LT(runner->GetPosition().y, -1);
  }
}

TEST_F(SeamTest, ARollingBallTouchesAMeshOnce) {
  for (const float speed : {1.f, 5.f, 12.f}) {
    const Ref<Rigidbody> ball = OpenWithRunner(Grid(), "SphereCollider: {}", FreezeNone);
    // The sideways drift takes the ball over the lengthwise edges too. Even at speed 12 it covers
    // at most 72 in six seconds, short of the grid's end at 79.
    ball->SetVelocity({0.2f, 0, speed});
    Seconds(6);
    // A contact that lapsed at an edge, or was counted per triangle, would give more than one.
    EXPECT_EQ(ball->Find<BumpCounter>()->Begins, 1) << speed;
    EXPECT_GT(ball->GetPosition().z, speed * 3);
  }
}

}  // namespace
