/*
 * Checks what rays, sweeps, overlaps, closest points and bounds report for each kind of collider,
 * and that they follow changes to the scene. A test opens a scene from text, asks, and mostly
 * compares the names of the objects found as sets. Many questions come right after a write to a
 * transform or field with no frame between, so queries have to take in such changes by themselves.
 * A few tests run a frame first, after a mesh was edited or an object destroyed.
 */
#include <set>

#include "Engine/Physics/Physics.h"
#include "Engine/Rendering/Renderer.h"
#include "Engine/Scene/Time.h"
#include "Tests/Play.h"

using namespace engine;

namespace {

struct QueryTest : Play {
  // A set drops order and repeats, so tests that use it say nothing about the order of hits or how
  // often an object was hit.
  static std::set<std::string> Names(const std::vector<Hit>& hits) {
    std::set<std::string> names;
    for (const Hit& hit : hits) names.insert(hit.Collider->GetObject().Name);
    return names;
  }
  static std::set<std::string> Names(const std::vector<Ref<Collider>>& colliders) {
    std::set<std::string> names;
    for (const Ref<Collider>& collider : colliders) names.insert(collider->GetObject().Name);
    return names;
  }
  using Set = std::set<std::string>;
};

// The same ray into every kind of shape, alone, in a body, and beside another collider of its body.
TEST_F(QueryTest, RaysAndSweepsHitEveryShape) {
  // Distances are in world units even if the direction isn't of length one. In the second row the
  // box's far face is at z = 1.5, so a ray from 9 travels 7.5 although its direction has length 3.
  const struct {
    const char* collider;
    Vector3 from, direction;
    float distance;
    Vector3 normal;
  } kCases[] = {
      {"BoxCollider: { Size: [2, 2, 2] }", {0.3f, 0.2f, -5}, {0, 0, 1}, 4, {0, 0, -1}},
      {"BoxCollider: { Center: [0, 0, 1] }", {0, 0, 9}, {0, 0, -3}, 7.5f, {0, 0, 1}},
      {"SphereCollider: { Radius: 1 }", {0, 5, 0}, {0, -1, 0}, 4, {0, 1, 0}},
      {"CapsuleCollider: {}", {0, 5, 0}, {0, -1, 0}, 4, {0, 1, 0}},
      {"CapsuleCollider: {}", {-5, 0.2f, 0}, {1, 0, 0}, 4.5f, {-1, 0, 0}},
      {"CapsuleCollider: { Axis: Z, Height: 4 }", {0, 0, -5}, {0, 0, 1}, 3, {0, 0, -1}},
      {"MeshCollider: { Mesh: { shape: Box, size: [2, 2, 2] } }", {5, 0.3f, 0.1f}, {-1, 0, 0}, 4, {1, 0, 0}},
      {"MeshCollider: { Mesh: { shape: Box, size: [2, 2, 2] }, Convex: true }",
       {5, 0.3f, 0.1f},
       {-1, 0, 0},
       4,
       {1, 0, 0}},
      {"MeshCollider: { Mesh: { shape: Quad, size: [2, 2, 0] } }", {0.1f, 0.2f, -5}, {0, 0, 1}, 5, {0, 0, -1}},
  };
  for (const auto& row : kCases) {
    for (const char* body : {"", "Rigidbody: { IsKinematic: true }, "}) {
      // With a body on Thing, the box at z = 90 becomes a second collider of that body; it must
      // not change the hit.
      for (const char* more : {"", "children: { More: { at: [0, 0, 90], components: { BoxCollider: {} } } }"}) {
        SCOPED_TRACE(Join(row.collider, " ", body, more));
        World::Get().Reset();
        Open(Join("Thing: { at: [100, 0, 0], components: { ", body, row.collider, " }, ", more, " }"));
        const Ray ray{row.from + Vector3(100, 0, 0), row.direction};
        const Hit hit = Physics::Raycast(ray);
        ASSERT_TRUE(hit);
        EXPECT_NEAR(hit.Distance, row.distance, 0.001);
        EXPECT_LT(Distance(hit.Normal, row.normal), 0.01);
        EXPECT_LT(Distance(hit.Point, ray.Origin + row.direction.Normalized() * row.distance), 0.001);
        // The text starts with a character only when there is a body, and the hit must name a body
        // in just that case.
        EXPECT_EQ(static_cast<bool>(hit.Body), *body != 0);
        EXPECT_FALSE(Physics::Raycast(ray, row.distance - 0.01f));
        EXPECT_TRUE(Physics::Raycast(ray, row.distance + 0.01f));
        EXPECT_FALSE(Physics::Raycast(ray, 0));
        // The row that starts at z = 9 looks back towards the extra box, whose near face is 80.5
        // away. The limit of 50 keeps it out.
        EXPECT_FALSE(Physics::Raycast({ray.Origin, -ray.Direction}, 50));
        const Hit sweep = Physics::SphereCast(ray, 0.1f);
        ASSERT_TRUE(sweep);
        // The sphere stops when its surface touches, which is its radius of 0.1 sooner than the
        // ray. The box below does too, since its size is given as half extents.
        EXPECT_NEAR(sweep.Distance, row.distance - 0.1f, 0.01);
        EXPECT_LT(Distance(sweep.Normal, row.normal), 0.05);
        const Hit box = Physics::BoxCast(ray, Vector3::One * 0.1f, Quaternion::Identity, 50);
        ASSERT_TRUE(box);
        EXPECT_NEAR(box.Distance, row.distance - 0.1f, 0.02);
      }
    }
  }
}

TEST_F(QueryTest, MasksTriggersAndStarts) {
  Open(R"(
Ghost: { at: [0, 0, 1], components: { BoxCollider: { IsTrigger: true } } }
Hidden: { at: [0, 0, 2], layer: 2, components: { BoxCollider: {} } }
Off: { at: [0, 0, 3], components: { BoxCollider: { enabled: false } } }
Near: { at: [0, 0, 4], layer: 8, components: { SphereCollider: {} } }
Far: { at: [0, 0, 6], components: { Rigidbody: {}, BoxCollider: {} } }
)");
  const Ray ray{{0, 0, -2}, Vector3::Forward};
  // The default leaves out Hidden's layer 2 but takes triggers. Off is disabled and turns up under
  // no mask.
  EXPECT_EQ(Names(Physics::RaycastAll(ray)), Set({"Ghost", "Near", "Far"}));
  EXPECT_EQ(Names(Physics::RaycastAll(ray, Infinity, LayerMask::All())), Set({"Ghost", "Hidden", "Near", "Far"}));
  // A ray of 7 from z = -2 ends at z = 5, short of Far's front face at 5.5.
  EXPECT_EQ(Names(Physics::RaycastAll(ray, 7, LayerMask::All(), Triggers::Ignore)), Set({"Hidden", "Near"}));
  EXPECT_EQ(Names(Physics::RaycastAll(ray, Infinity, LayerMask::Only(8))), Set({"Near"}));
  EXPECT_EQ(Physics::Raycast(ray, Infinity, Physics::SeenLayers, Triggers::Ignore).Collider->GetObject().Name, "Near");
  // Changes only what a query does when it isn't told; the sweep that asks for triggers still gets
  // them.
  Physics::QueriesHitTriggers = false;
  EXPECT_EQ(Names(Physics::RaycastAll(ray)), Set({"Near", "Far"}));
  EXPECT_EQ(Names(Physics::SphereCastAll(ray, 0.2f, Infinity, Physics::SeenLayers, Triggers::Include)),
            Set({"Ghost", "Near", "Far"}));
  Hit hits[2];
  // The result counts the hits written, not those there are: four objects match here.
  EXPECT_EQ(Physics::RaycastInto(hits, ray, Infinity, LayerMask::All()), 2);  // more than it holds
  EXPECT_EQ(Physics::RaycastInto(hits, ray, Infinity, LayerMask::Only(8)), 1);

  // From within a collider it isn't seen, nor by a sweep that begins in it.
  EXPECT_EQ(Names(Physics::RaycastAll({{0, 0, 4.2f}, Vector3::Forward})), Set({"Far"}));
  EXPECT_EQ(Names(Physics::SphereCastAll({{0, 0, 4}, Vector3::Forward}, 0.3f)), Set({"Far"}));
  // The sphere's centre is outside Near, but its front reaches z = 3.6, past Near's surface at
  // 3.5. It begins in touch and doesn't report it.
  EXPECT_EQ(Names(Physics::SphereCastAll({{0, 0, 3.3f}, Vector3::Forward}, 0.3f)), Set({"Far"}));
}

TEST_F(QueryTest, OverlapsFindWhatIsThere) {
  Open(R"(
Box: { turn: [0, 45, 0], components: { BoxCollider: {} } }
Ball: { at: [3, 0, 0], components: { Rigidbody: {}, SphereCollider: {} } }
Zone: { at: [3, 0, 0], components: { BoxCollider: { IsTrigger: true } } }
Hill: { at: [0, -5, 0], components: { MeshCollider: { Mesh: { shape: Plane, size: [20, 0, 20] } } } }
)");
  const auto sphere = [](const Vector3& at, float radius) { return Names(Physics::OverlapSphere(at, radius)); };
  EXPECT_EQ(sphere({}, 0.1f), Set({"Box"}));
  // Turned by 45 degrees, the box's corner is at x = 0.707, which is 0.093 from the point: 0.12
  // reaches it, 0.05 doesn't.
  EXPECT_EQ(sphere({0.8f, 0, 0}, 0.12f), Set({"Box"}));  // at its corner
  EXPECT_EQ(sphere({0.8f, 0, 0}, 0.05f), Set());
  // The point lies 0.849 from the centre and the face 0.5, a gap of 0.349. It is inside the box's
  // upright bounds, so a test against bounds alone would wrongly find it.
  EXPECT_EQ(sphere({0.6f, 0, 0.6f}, 0.3f), Set());  // beside its flat side
  EXPECT_EQ(sphere({3, 0, 0}, 0.1f), Set({"Ball", "Zone"}));
  EXPECT_EQ(sphere({7, -4.8f, 7}, 0.3f), Set({"Hill"}));
  EXPECT_EQ(Names(Physics::OverlapSphere({3, 0, 0}, 1, LayerMask::All(), Triggers::Ignore)), Set({"Ball"}));
  // Only 0.1 deep along z, this box ends at 0.8, short of the corner at 0.707. Turned by 90
  // degrees it reaches 0.4 and overlaps.
  EXPECT_EQ(Names(Physics::OverlapBox({0, 0, 0.9f}, {0.5f, 0.1f, 0.1f})), Set());
  EXPECT_EQ(Names(Physics::OverlapBox({0, 0, 0.9f}, {0.5f, 0.1f, 0.1f}, Quaternion::Euler(0, 90, 0))), Set({"Box"}));
  // The capsule's lower end is at -4.1, still above Hill at -5.
  EXPECT_EQ(Names(Physics::OverlapCapsule({0, -4, 0}, {0, 4, 0}, 0.1f)), Set({"Box"}));
  EXPECT_EQ(Names(Physics::OverlapCapsule({1.5f, 0, 0}, {4, 0, 0}, 0.1f)), Set({"Ball", "Zone"}));
  Ref<Collider> one[1];
  // Ball and Zone both match, but the array holds one, so the count stops at 1.
  EXPECT_EQ(Physics::OverlapSphereInto(one, {3, 0, 0}, 1), 1);
  EXPECT_EQ(Physics::OverlapSphereInto(one, {30, 0, 0}, 1), 0);
}

// Moved, resized and switched within the frame, by transforms, parents and fields.
TEST_F(QueryTest, SeesEverythingWhereItIsNow) {
  Open(R"(
Level: { children: { Post: { components: { BoxCollider: {} } } } }
Crate: { at: [0, 0, 50], components: { Rigidbody: {} }, children: { Lid: { components: { BoxCollider: {} } } } }
)");
  const Ref<SceneObject> level = FindObject("Level"), crate = FindObject("Crate");
  // Probes a point on the x axis, so that a single number tells where a collider is now.
  const auto names = [](float x) { return Names(Physics::OverlapSphere({x, 0, 0}, 0.1f)); };
  EXPECT_EQ(names(0), Set({"Post"}));
  level->GetTransform().SetPosition({10, 0, 0});
  crate->GetTransform().SetPosition({20, 0, 0});
  EXPECT_EQ(names(0), Set());
  EXPECT_EQ(names(10), Set({"Post"}));
  EXPECT_EQ(names(20), Set({"Lid"}));
  FindObject("Lid")->GetTransform().SetLocalPosition({2, 0, 0});
  EXPECT_EQ(names(20), Set());
  EXPECT_EQ(names(22), Set({"Lid"}));
  FindObject("Lid")->Find<Collider>()->SetEnabled(false);
  EXPECT_EQ(names(22), Set());
  level->GetTransform().SetLocalScale(Vector3::One * 4);
  // Scaled by 4, the post reaches 2 to each side of x = 10. With a width of 2 it reaches 4, up to
  // 14.
  EXPECT_EQ(names(11.9f), Set({"Post"}));
  FindObject("Post")->Find<BoxCollider>()->Size = {2, 1, 1};
  Frames(1);
  EXPECT_EQ(names(13.9f), Set({"Post"}));
  NewObject("New")->Add<SphereCollider>();
  EXPECT_EQ(names(0), Set({"New"}));
  Destroy(FindObject("New"));
  Frames(1);
  EXPECT_EQ(names(0), Set());
}

TEST_F(QueryTest, HitsOnMeshesTellTextureCoordinates) {
  Open(
      "Wall: { at: [5, 0, 0], scale: [4, 2, 1], components: { MeshCollider: {}, MeshFilter: { Mesh: "
      "{ vertices: [[0, 0, 0], [0, 1, 0], [1, 1, 0], [1, 0, 0]], triangles: [0, 1, 2, 0, 2, 3] } } } }");
  const Ref<MeshCollider> wall = FindObject("Wall")->Find<MeshCollider>();
  ASSERT_TRUE(wall->Mesh);  // its filter's
  wall->Mesh->SetUvs({{0, 0}, {0, 1}, {1, 1}, {1, 0}});
  const Hit hit = Physics::Raycast({{6, 1.5f, -3}, Vector3::Forward});
  ASSERT_TRUE(hit);
  // The wall spans x from 5 to 9 and y from 0 to 2, so the hit is at (6 - 5) / 4 = 0.25 and 1.5 /
  // 2 = 0.75.
  EXPECT_TRUE(IsNear(hit.Uv, {0.25f, 0.75f}));
  EXPECT_FALSE(Physics::Raycast({{6, 1.5f, 3}, Vector3::Back}));  // from behind

  // Carved while playing.
  wall->Mesh->SetTriangles({0, 2, 3});
  Frames(1);
  EXPECT_FALSE(Physics::Raycast({{6, 1.5f, -3}, Vector3::Forward}));
  EXPECT_TRUE(Physics::Raycast({{8, 0.5f, -3}, Vector3::Forward}));
}

TEST_F(QueryTest, ClosestPointsAndBounds) {
  // Values are for a scale of 1 at the origin; the checks double them and add the offset. The last
  // row shows that a disabled collider still answers.
  const struct {
    const char* collider;
    Vector3 point, closest, size;
  } kCases[] = {
      {"BoxCollider: { Size: [2, 2, 2] }", {5, 0.5f, 0}, {1, 0.5f, 0}, {2, 2, 2}},
      {"SphereCollider: { Center: [0, 1, 0], Radius: 1 }", {0, 5, 0}, {0, 2, 0}, {2, 2, 2}},
      {"CapsuleCollider: {}", {3, 0.25f, 0}, {0.5f, 0.25f, 0}, {1, 2, 1}},
      {"MeshCollider: { Mesh: { shape: Box, size: [2, 4, 2] } }", {0, 1, 6}, {0, 1, 1}, {2, 4, 2}},
      {"MeshCollider: { Mesh: { shape: Box, size: [2, 4, 2] }, Convex: true }", {0, 1, 6}, {0, 1, 1}, {2, 4, 2}},
      {"BoxCollider: { Size: [2, 2, 2], enabled: false }", {5, 0.5f, 0}, {1, 0.5f, 0}, {2, 2, 2}},
  };
  for (const auto& [content, point, closest, size] : kCases) {
    SCOPED_TRACE(content);
    World::Get().Reset();
    Open(Join("Thing: { at: [0, 0, 30], scale: 2, components: { ", content, " } }"));
    const Ref<Collider> collider = FindObject("Thing")->Find<Collider>();
    const Vector3 offset{0, 0, 30};
    EXPECT_LT(Distance(collider->ClosestPoint(point * 2 + offset), closest * 2 + offset), 0.01);
    EXPECT_LT(Distance(collider->GetBounds().Size(), size * 2), 0.05);
    // A point inside a box, sphere or capsule is its own closest point. Mesh colliders aren't held
    // to that here.
    if (std::string(content).find("Mesh") == std::string::npos) {
      const Vector3 inside = offset + Vector3(0.1f, 0.4f, 0.1f);
      EXPECT_TRUE(IsNear(collider->ClosestPoint(inside), inside));
    }
  }
}

TEST_F(QueryTest, SeesFieldsThatWereWrittenSinceTheLastQuery) {
  Open(R"(
Ball: { components: { SphereCollider: {} } }
Box: { at: [0, 10, 0], components: { Rigidbody: {}, BoxCollider: {} } }
Pill: { at: [0, 20, 0], components: { CapsuleCollider: { Height: 6 } } }
Rock: { at: [0, 30, 0], components: { MeshCollider: { Mesh: { shape: Box } } } }
)");
  const auto names = [](LayerMask layers = LayerMask::All()) {
    // The ray falls at x = 2, past every shape at first. Each write below widens one shape to at
    // least 2.5 from the axis, and no frame runs between write and query.
    return Names(Physics::RaycastAll({{2, 50, 0}, Vector3::Down}, Infinity, layers, Triggers::Ignore));
  };
  EXPECT_EQ(names(), Set());
  FindObject("Ball")->Find<SphereCollider>()->Radius = 3;
  EXPECT_EQ(names(), Set({"Ball"}));
  FindObject("Box")->Find<BoxCollider>()->Size.x = 5;
  FindObject("Pill")->Find<CapsuleCollider>()->Axis = CapsuleAxis::X;
  FindObject("Rock")->Find<MeshCollider>()->Mesh = Mesh::Box({5, 1, 1});
  EXPECT_EQ(names(), Set({"Ball", "Box", "Pill", "Rock"}));
  FindObject("Box")->Layer = 9;
  EXPECT_EQ(names(LayerMask::Only(9)), Set({"Box"}));
  FindObject("Box")->Find<Collider>()->IsTrigger = true;
  EXPECT_EQ(names(LayerMask::Only(9)), Set());
}

TEST_F(QueryTest, CollidersThatCodeAddsFitTheMesh) {
  Open(
      "Sail: { components: { MeshFilter: { Mesh: { vertices: [[1, 0, 0], [1, 4, 0], [3, 0, 1]], triangles: [0, 1, 2] } "
      "} } }");
  const Ref<SceneObject> sail = FindObject("Sail");
  const Ref<BoxCollider> box = sail->Add<BoxCollider>();
  // The corners span 1 to 3, 0 to 4 and 0 to 1, which gives this centre and size.
  EXPECT_TRUE(IsNear(box->Center, {2, 2, 0.5f}));
  EXPECT_TRUE(IsNear(box->Size, {2, 4, 1}));
  EXPECT_EQ(sail->Add<MeshCollider>()->Mesh, sail->Find<MeshFilter>()->Mesh);
  box->Size = Vector3::One;
  // Fitting is for colliders newly added by code. A copy has to keep the size that was set since.
  EXPECT_EQ(Copy(sail)->Find<BoxCollider>()->Size, Vector3::One);
}

// The first questions search all triangles, later ones a tree.
TEST_F(QueryTest, AMeshAnswersAlikeHoweverOftenItIsAsked) {
  Open("Clay: { scale: [2, -1, 3], components: { MeshCollider: { Mesh: { shape: Sphere } } } }");
  const Ray ray{{0.3f, 5, 0.4f}, Vector3::Down};
  const Hit first = Physics::Raycast(ray);
  ASSERT_TRUE(first);
  // Undoing the scale puts the ray at x = 0.15 and z = 0.133, where a ball of radius 0.5 is 0.458
  // high. The slack is for its flat facets. The negative scale mirrors the mesh, which must not
  // turn its outside in.
  EXPECT_NEAR(first.Point.y, 0.458, 0.02);
  for (int i = 0; i < 100; ++i) {
    // Compared exactly, so both ways of searching must settle on the same triangle and work out
    // the point alike.
    ASSERT_EQ(Physics::Raycast(ray).Point, first.Point);
    ASSERT_EQ(Physics::OverlapSphere(first.Point, 0.05f).size(), 1u);
  }
}

}  // namespace
