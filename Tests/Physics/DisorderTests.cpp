/*
 * Builds random scenes, disturbs them for 300 frames under ten seeds, and after each frame
 * compares an overlap query with distances worked out collider by collider. Add hangs random
 * components on an object and Disturb changes a random object, sometimes by calling Add. Disturb
 * runs from the test loop and, through Meddler, from inside contact callbacks, so bodies and
 * colliders can vanish while contacts are being reported. The random choices come from the one
 * seeded generator, so adding, removing or reordering a draw changes the rest of that seed's run.
 */
#include <algorithm>

#include "Engine/Math/Random.h"
#include "Engine/Physics/Joint.h"
#include "Engine/Physics/Physics.h"
#include "Engine/Physics2D/Collider2D.h"
#include "Engine/Rendering/Mesh.h"
#include "Tests/Play.h"

using namespace engine;

namespace {

// Meddles with whatever it meets.
class Meddler : public Component {
 public:
  // Shared by all instances and set to zero for each seed; the test reads it to prove that
  // callbacks really ran.
  static inline int Calls = 0;
  void OnCollisionBegin(const Collision&) override { Meddle(); }
  void OnTriggerEnter(Collider&) override { Meddle(); }
  void OnTriggerExit(Collider&) override { Meddle(); }
  void OnCollisionBegin2D(const Collision2D&) override { Meddle(); }
  void OnTriggerEnter2D(Collider2D&) override { Meddle(); }
  static void Meddle();
  COMPONENT(Meddler, Component)
};
DESCRIBE(Meddler)

std::vector<Ref<Transform>> Everything() {
  std::vector<Ref<Transform>> all;
  for (const Ref<SceneObject>& root : GetActiveScene()->GetRoots())
    for (const Ref<Transform>& transform : root->FindAllInChildren<Transform>(true)) all.push_back(transform);
  return all;
}
// The scene must hold at least one object, as an empty list has no valid index. Range leaves out
// its upper bound for integers.
Ref<SceneObject> Any() {
  const std::vector<Ref<Transform>> all = Everything();
  return &all[Random::Range(0, static_cast<int>(all.size()))]->GetObject();
}

void Add(const Ref<SceneObject>& object) {
  switch (Random::Range(0, 11)) {
    case 0:
      object->Add<BoxCollider>()->Size = Random::InSphere() * 3;
      break;
    case 1:
      object->Add<SphereCollider>()->Radius = Random::Value();
      break;
    case 2:
      object->Add<CapsuleCollider>()->Axis = static_cast<CapsuleAxis>(Random::Range(0, 3));
      break;
    case 3: {
      const Ref<MeshCollider> collider = object->Add<MeshCollider>();
      collider->Mesh = Mesh::Box();
      collider->Convex = Random::Value() < 0.5f;
      break;
    }
    case 4:
    case 5:
      // An object takes only one body, hence the check. Two of the eleven cases lead here, so
      // bodies come up twice as often as any other component.
      if (!object->Find<Rigidbody>()) object->Add<Rigidbody>()->IsKinematic = Random::Value() < 0.3f;
      break;
    case 6:
      object->Add<Meddler>();
      break;
    case 7: {
      const Ref<BallJoint> joint = object->Add<BallJoint>();
      // Switched off while the other end is set, so that enabling it finds ConnectedBody filled
      // in. The picked object may have no body, which leaves that end empty.
      joint->SetEnabled(false);
      joint->ConnectedBody = Any()->Find<Rigidbody>();
      joint->SetEnabled(true);
      break;
    }
    case 8:
      object->Add<CircleCollider2D>()->IsTrigger = Random::Value() < 0.5f;
      break;
    case 9:
      // The points are drawn one by one without regard to each other, so the outline may cross
      // itself.
      for (Vector2& point : object->Add<PolygonCollider2D>()->Path) point = Random::InCircle() * 2;
      break;
    case 10:
      if (!object->Find<Rigidbody2D>()) object->Add<Rigidbody2D>()->IsKinematic = Random::Value() < 0.3f;
      break;
  }
}

void Disturb() {
  const Ref<SceneObject> object = Any();
  Transform& transform = object->GetTransform();
  // Either may be empty, so the cases below that use them check first.
  const Ref<Rigidbody> body = object->Find<Rigidbody>();
  const Ref<Collider> collider = object->Find<Collider>();
  switch (Random::Range(0, 16)) {
    case 0:
      transform.SetPosition(Random::InSphere() * 4);
      break;
    case 1:
      transform.SetRotation(Random::Rotation());
      break;
    case 2:
      // One draw in five flattens the object to nothing; the test's distance check leaves out
      // colliders without extents.
      transform.SetLocalScale(Random::Value() < 0.2f ? Vector3::Zero : Vector3::One * Random::Range(0.5f, 2.f));
      break;
    case 3: {
      const Ref<SceneObject> other = Any();
      // Hanging an object below one of its own descendants would close a loop in the hierarchy, so
      // such a pick does nothing.
      if (!other->GetTransform().IsChildOf(transform)) transform.SetParent(&other->GetTransform());
      break;
    }
    case 4:
      transform.SetParent(nullptr);
      break;
    case 5:
      if (Random::Value() < 0.5f) object->SetActive(false);
      break;
    case 6:
      if (body) body->MovePosition(Random::InSphere() * 4);
      break;
    case 7:
      if (body) body->IsKinematic = !body->IsKinematic;
      break;
    case 8:
      if (body) body->AddForceAtPosition(Random::OnSphere() * 5, Random::InSphere(), ForceMode::Impulse);
      break;
    case 9:
      if (collider) collider->IsTrigger = !collider->IsTrigger;
      break;
    case 10:
      if (collider) collider->SetEnabled(!collider->IsEnabled());
      break;
    case 11:
      if (body) {
        if (Random::Value() < 0.5f) {
          Destroy(body);
        } else {
          DestroyNow(body);
        }
      }
      if (const Ref<Rigidbody2D> flat = object->Find<Rigidbody2D>()) DestroyNow(flat);
      break;
    case 12:
      if (Random::Value() < 0.3f) Destroy(object);
      break;
    case 13:
      if (collider) DestroyNow(collider);
      break;
    case 14:
      // Layers 0 to 9 include 3 and 4, the pair that the test keeps from colliding.
      object->Layer = Random::Range(0, 10);
      break;
    case 15:
      Add(object);
      break;
  }
}

// Disturb may destroy the very component whose callback is running. Being static, this uses no
// instance afterwards.
void Meddler::Meddle() {
  ++Calls;
  Disturb();
}

// Objects are made, hung about, switched, pushed and destroyed by chance, also from contact calls. Nothing may break,
// and queries must find exactly what is there.
TEST_F(Play, PhysicsSurvivesDisorder) {
  for (int seed = 1; seed <= 10; ++seed) {
    SCOPED_TRACE(seed);
    World::Get().Reset();
    Random::Seed(seed);
    // Holds beyond the seed, so Layers::Reset at the end undoes it for other tests.
    Layers::SetCollide(3, 4, false);
    Meddler::Calls = 0;
    NewObject("Floor")->Add<BoxCollider>()->Size = {20, 1, 20};
    FindObject("Floor")->GetTransform().SetPosition({0, -5, 0});
    for (int frame = 0; frame < 300; ++frame) {
      // At most one new object a frame, up to about 60 transforms, which also replaces what was
      // destroyed.
      if (Everything().size() < 60) {
        const Ref<SceneObject> made = NewObject("Thing");
        made->GetTransform().SetPosition(Random::InSphere() * 4);
        for (int i = 0; i < 3; ++i) Add(made);
      }
      for (int i = 0; i < 3; ++i) Disturb();
      Frames(1);

      const Vector3 point = Random::InSphere() * 3;
      std::vector<Ref<Collider>> found = Physics::OverlapSphere(point, 0.5f);
      for (const Ref<Collider>& collider : FindAllInScenes<Collider>()) {
        const bool isFound = std::find(found.begin(), found.end(), collider) != found.end();
        EXPECT_TRUE(collider->IsRunning() || !isFound);
        if (!collider->IsRunning() || collider->GetBounds().Extents == Vector3::Zero || Cast<MeshCollider>(collider))
          continue;
        const float distance = Distance(collider->ClosestPoint(point), point);
        // Within 0.1 of the radius either answer will do. At distance 0.3 the collider must be
        // found, at 0.7 it must not, at 0.45 both pass.
        EXPECT_TRUE(std::abs(distance - 0.5f) < 0.1f || isFound == (distance < 0.5f))
            << collider->GetType().name << distance;
      }
    }
    EXPECT_GT(Meddler::Calls, 20);
    // A single infinite or undefined coordinate makes the length so too, and one test of it covers
    // all three axes.
    for (const Ref<Rigidbody>& body : FindAllInScenes<Rigidbody>())
      EXPECT_TRUE(std::isfinite(body->GetPosition().Length()));
  }
  Layers::Reset();
}

}  // namespace
