/*
 * Steps small scenes and checks which collision and trigger messages reach components, how often
 * and in what order, and how bodies are stopped, bounce or pass. A Witness writes a line for each
 * begin and end into a list shared by all Witnesses, and merely counts the stays. ContactTest
 * clears that list, advances by physics steps and takes the lines out, so a check sees only what
 * came since the last one. Tests that loop over cases reset the World and open a new scene for
 * each case.
 */
#include <algorithm>
#include <functional>

#include "Engine/Physics/Collision.h"
#include "Engine/Physics/Physics.h"
#include "Engine/Scene/Time.h"
#include "Tests/Play.h"

using namespace engine;

namespace {

// Writes down whom it met, and may do something about it.
class Witness : public Component {
 public:
  // List and hook are static and so outlive a scene, which is why ContactTest has to clear them.
  static inline std::vector<std::string> Lines;
  static inline std::function<void(Witness&, Collider&)> OnEnter;
  int Stays = 0;

  void Write(const char* what, const Collider& other) {
    Lines.push_back(Join(GetObject().Name, what, other.GetObject().Name));
  }
  void OnCollisionBegin(const Collision& collision) override {
    Write(" hits ", *collision.Collider);
    EXPECT_FALSE(collision.Points.empty());
    // Own is the collider on this side. It sits on this object or on a child whose body is here,
    // as Front does for Car. A floor without a body already passes the first half, so its missing
    // body is never followed.
    EXPECT_TRUE(&collision.Own->GetObject() == &GetObject() || &collision.Own->GetBody()->GetObject() == &GetObject());
    for (const ContactPoint& point : collision.Points) Normal = point.Normal;
  }
  void OnCollisionStay(const Collision& collision) override { ++Stays; }
  void OnCollisionEnd(const Collision& collision) override { Write(" leaves ", *collision.Collider); }
  void OnTriggerEnter(Collider& other) override {
    // Written before the hook runs, because the hook may destroy this very object or throw.
    Write(" in ", other);
    if (OnEnter) OnEnter(*this, other);
  }
  void OnTriggerStay(Collider& other) override { ++Stays; }
  void OnTriggerExit(Collider& other) override { Write(" out ", other); }

  Vector3 Normal;
  COMPONENT(Witness, Component)
};
DESCRIBE(Witness)

struct ContactTest : Play {
  using Lines = std::vector<std::string>;
  ContactTest() {
    Witness::Lines.clear();
    Witness::OnEnter = nullptr;
  }
  ~ContactTest() override { Witness::OnEnter = nullptr; }
  void Step() { Frames(1, Time::PhysicsStep); }
  // What was written since the last time, sorted where the order between both sides is free.
  Lines Take() {
    // The exchange empties the list, so a line is taken only once. Sorting hides the order, so a
    // test about order has to read Witness::Lines itself.
    Lines lines = std::exchange(Witness::Lines, {});
    std::sort(lines.begin(), lines.end());
    return lines;
  }
  Lines TakeAfterStep() {
    Step();
    return Take();
  }
  Ref<SceneObject> Object(const char* name) { return FindObject(name); }
};

// A trigger and a ball in it: who has a body, who moves, and whether they meet.
TEST_F(ContactTest, TriggersMeetWhateverMoves) {
  const struct {
    const char* ball;
    const char* zone;
    bool isMoved, meets;
  } kCases[] = {
      {"Rigidbody: { UseGravity: false }", "", false, true},
      {"Rigidbody: { UseGravity: false }", "", true, true},
      {"Rigidbody: { IsKinematic: true }", "", true, true},
      {"Rigidbody: { Constraints: 126 }", "", true, true},
      {"", "", true, true},
      {"", "", false, false},  // a level's ground is no visitor
      {"", "Rigidbody: { IsKinematic: true }", false, true},
      {"Rigidbody: { IsKinematic: true }", "Rigidbody: { IsKinematic: true }", true, true},
  };
  for (const auto& [ball, zone, isMoved, meets] : kCases) {
    SCOPED_TRACE(Join(ball, " / ", zone, " ", isMoved));
    World::Get().Reset();
    const auto parts = [](const char* body) { return *body ? Join(", ", body) : std::string(); };
    Open(Join("Ball: { at: [", isMoved ? 9 : 0, ", 0, 0], components: { SphereCollider: {}, Witness: {}", parts(ball),
              " } }\nZone: { components: { BoxCollider: { IsTrigger: true }, Witness: {}", parts(zone), " } }"));
    Step();
    // In these cases Ball starts at x = 9, outside Zone, and the first step has to be silent.
    // Setting its position, without any velocity, then counts as moving.
    if (isMoved) {
      EXPECT_EQ(Take(), Lines());
      Object("Ball")->GetTransform().SetPosition({0.5f, 0, 0});
      Step();
    }
    EXPECT_EQ(Take(), meets ? Lines({"Ball in Zone", "Zone in Ball"}) : Lines());
    Step();
    // The step that brings the entry brings no stay, so two steps together make Stays 1.
    EXPECT_EQ(Object("Ball")->Find<Witness>()->Stays, meets ? 1 : 0);
    Object("Ball")->GetTransform().SetPosition({0, 9, 0});
    EXPECT_EQ(TakeAfterStep(), meets ? Lines({"Ball out Zone", "Zone out Ball"}) : Lines());
  }
}

// What is done to a trigger or to what is in it, and what is heard of that.
TEST_F(ContactTest, SwitchingGrowingAndDestroying) {
  // Ball's centre is at 0.9. A box of size 1 reaches to 0.5 and leaves 0.4 for the ball's radius
  // to bridge; at size 0.5 it reaches to 0.25 and leaves 0.65, which is too far.
  Open(R"(
Ball: { at: [0.9, 0, 0], components: { Rigidbody: { UseGravity: false }, SphereCollider: {} } }
Zone: { components: { BoxCollider: { IsTrigger: true }, Witness: {} } }
)");
  const Ref<BoxCollider> zone = Object("Zone")->Find<BoxCollider>();
  const Ref<Collider> ball = Object("Ball")->Find<Collider>();
  SceneObject& ballObject = ball->GetObject();
  SceneObject& zoneObject = zone->GetObject();
  const Lines in{"Zone in Ball"}, out{"Zone out Ball"}, nothing;
  EXPECT_EQ(TakeAfterStep(), in);
  // There are two ways to part. If one side is switched off, deactivated, destroyed or stops
  // detecting, no exit is heard; if both remain and only cease to overlap, or their layers no
  // longer collide, it is. Coming back is a new entry either way.
  zone->SetEnabled(false);
  EXPECT_EQ(TakeAfterStep(), nothing);
  zone->SetEnabled(true);
  EXPECT_EQ(TakeAfterStep(), in);
  zone->Size = Vector3::One * 0.5f;
  EXPECT_EQ(TakeAfterStep(), out);
  zone->Size = Vector3::One;
  EXPECT_EQ(TakeAfterStep(), in);
  zone->Center = {-5, 0, 0};
  EXPECT_EQ(TakeAfterStep(), out);
  zone->Center = {};
  EXPECT_EQ(TakeAfterStep(), in);
  zone->GetTransform().SetLocalScale({});  // a flame that goes out
  EXPECT_EQ(TakeAfterStep(), out);
  zone->GetTransform().SetLocalScale(Vector3::One);
  EXPECT_EQ(TakeAfterStep(), in);
  ballObject.SetActive(false);
  EXPECT_EQ(TakeAfterStep(), nothing);
  ballObject.SetActive(true);
  EXPECT_EQ(TakeAfterStep(), in);
  ball->SetEnabled(false);
  ball->SetEnabled(true);  // within one frame: it is a new visitor
  EXPECT_EQ(TakeAfterStep(), in);
  ball->GetBody()->DetectsCollisions = false;
  EXPECT_EQ(TakeAfterStep(), nothing);
  ball->GetBody()->DetectsCollisions = true;
  EXPECT_EQ(TakeAfterStep(), in);
  ballObject.Layer = 9;
  Layers::SetCollide(9, 0, false);
  EXPECT_EQ(TakeAfterStep(), out);
  ballObject.Layer = 8;
  EXPECT_EQ(TakeAfterStep(), in);
  // SetCollide isn't tied to a scene, so the changed pair has to be put back before other tests
  // run.
  Layers::Reset();
  Seconds(3);  // asleep, and still in
  EXPECT_TRUE(ball->GetBody()->IsSleeping());
  EXPECT_EQ(Take(), nothing);
  // Ball is asleep and isn't touched here; Zone still has to find it when it comes back.
  zoneObject.SetActive(false);
  zoneObject.SetActive(true);
  EXPECT_EQ(TakeAfterStep(), in);
  Destroy(&ballObject);
  Step();
  EXPECT_EQ(TakeAfterStep(), nothing);
}

TEST_F(ContactTest, BothSidesHearOnTheColliderAndOnItsBody) {
  Open(R"(
Floor: { at: [0, -0.5, 0], components: { BoxCollider: { Size: [9, 1, 9] }, Witness: { enabled: false } } }
Car:
  at: [0, 0.48, 0]
  components: { Rigidbody: {}, Witness: {} }
  children:
    Front: { at: [0, 0, 1], components: { BoxCollider: {}, Witness: {} } }
    Back: { at: [0, 0, -1], components: { BoxCollider: {} } }
)");
  // The boxes start 0.02 deep in the floor, since 0.48 - 0.5 = -0.02, so the first step already
  // has contacts. Car hears one line for each of its two child colliders and Front one for itself,
  // while Back has no Witness. Floor's Witness is disabled and is told all the same.
  EXPECT_EQ(TakeAfterStep(),
            Lines({"Car hits Floor", "Car hits Floor", "Floor hits Back", "Floor hits Front", "Front hits Floor"}));
  EXPECT_GT(Object("Front")->Find<Witness>()->Normal.y, 0.99);  // towards who is told
  EXPECT_LT(Object("Floor")->Find<Witness>()->Normal.y, -0.99);
  Seconds(1);
  EXPECT_EQ(Take(), Lines());  // resting never flickers
  EXPECT_GT(Object("Front")->Find<Witness>()->Stays, 40);
  Object("Car")->GetTransform().SetPosition({0, 5, 0});
  EXPECT_EQ(TakeAfterStep(), Lines({"Car leaves Floor", "Car leaves Floor", "Floor leaves Back", "Floor leaves Front",
                                    "Front leaves Floor"}));
}

TEST_F(ContactTest, ExitsComeBeforeEntries) {
  Open(R"(
Box: { components: { Rigidbody: { UseGravity: false }, BoxCollider: {}, Witness: {} } }
First: { components: { BoxCollider: { IsTrigger: true } } }
Second: { at: [5, 0, 0], components: { BoxCollider: { IsTrigger: true } } }
)");
  for (int i = 0; i < 4; ++i) {
    Step();
    Witness::Lines.clear();
    Object("Box")->GetTransform().SetPosition({i % 2 ? 0.f : 5.f, 0, 0});
    Step();
    // Read unsorted, since the order is what counts here. At i = 0 the box goes from First to
    // Second, at i = 1 back again.
    EXPECT_EQ(Witness::Lines,
              i % 2 ? Lines({"Box out Second", "Box in First"}) : Lines({"Box out First", "Box in Second"}));
  }
}

TEST_F(ContactTest, HandlersMayDoWhatTheyLike) {
  const struct {
    const char* name;
    std::function<void(Witness&, Collider&)> act;
  } kCases[] = {
      {"destroy the other", [](Witness&, Collider& other) { Destroy(&other.GetObject()); }},
      {"destroy both at once",
       [](Witness& self, Collider& other) {
         // The other goes first, because self is still needed to name the second object.
         DestroyNow(&other.GetObject());
         DestroyNow(&self.GetObject());
       }},
      {"destroy the own object at once", [](Witness& self, Collider&) { DestroyNow(&self.GetObject()); }},
      {"switch off", [](Witness&, Collider& other) { other.SetEnabled(false); }},
      {"deactivate itself", [](Witness& self, Collider&) { self.GetObject().SetActive(false); }},
      {"hang it on the other",
       [](Witness& self, Collider& other) { self.GetTransform().SetParent(&other.GetTransform()); }},
      {"take its body", [](Witness&, Collider& other) { Destroy(other.GetBody()); }},
      {"take its body at once", [](Witness&, Collider& other) { DestroyNow(other.GetBody()); }},
      {"give a body and push",
       [](Witness& self, Collider&) {
         self.GetObject().FindOrAdd<Rigidbody>()->AddForce({0, 5, 0}, ForceMode::Impulse);
       }},
      {"copy",
       [](Witness& self, Collider&) {
         // A copy can enter as well and copy again in its turn; the limit of 40 keeps this from
         // growing without end.
         if (FindAllInScenes<Witness>().size() < 40) Copy(Ref<SceneObject>(&self.GetObject()));
       }},
      {"make it solid", [](Witness&, Collider& other) { other.IsTrigger = !other.IsTrigger; }},
      {"step on", [](Witness& self, Collider&) { Physics::Step(self.GetObject().GetScene(), 0.02f); }},
      {"fail", [](Witness&, Collider&) { throw std::runtime_error("ouch"); }},
  };
  for (const auto& [name, act] : kCases) {
    SCOPED_TRACE(name);
    World::Get().Reset();
    std::string content = "Zone: { components: { BoxCollider: { IsTrigger: true }, Witness: {} } }\n";
    for (int i = 0; i < 5; ++i)
      content += Join("Ball", i, ": { at: [", i * 0.1f,
                      ", 0, 0], components: { Rigidbody: {}, SphereCollider: {}, Witness: {} } }\n");
    Open(content);
    Witness::OnEnter = act;
    Frames(30);
    // The line is written before the hook acts, so even the case that throws leaves some.
    EXPECT_FALSE(Take().empty());
    EXPECT_FALSE(Logged.Has("none"));
  }
}

// A collider belongs to the nearest body above it, asked afresh.
TEST_F(ContactTest, CollidersFollowTheBodyAboveThem) {
  Open(R"(
Truck: { components: { Rigidbody: { UseGravity: false } }, children: { Bed: { components: { BoxCollider: {} } } } }
Car: { at: [0, 2, 0], components: { Rigidbody: { UseGravity: false }, BoxCollider: {} } }
Post: { at: [0, 2, 9], components: { BoxCollider: {} } }
)");
  Step();
  const Ref<Collider> car = Object("Car")->Find<Collider>();
  const Ref<Rigidbody> truck = Object("Truck")->Find<Rigidbody>();
  EXPECT_EQ(car->GetBody(), Object("Car")->Find<Rigidbody>());
  EXPECT_FALSE(Object("Post")->Find<Collider>()->GetBody());
  Object("Car")->GetTransform().SetParent(&Object("Truck")->GetTransform());
  // Car's own body is nearer than Truck's, so being hung under Truck changes nothing yet. Once
  // that body is destroyed, the collider counts for Truck without a step between, and the mass
  // centre lies halfway between two equal boxes at y = 0 and y = 2.
  EXPECT_EQ(car->GetBody(), Object("Car")->Find<Rigidbody>());
  DestroyNow(Object("Car")->Find<Rigidbody>());
  EXPECT_EQ(car->GetBody(), truck);
  EXPECT_TRUE(IsNear(truck->GetMassCenter(), {0, 1, 0}));
  truck->SetVelocity({0, 0, 50});
  // At 50 metres a second, 20 steps of 0.02 seconds make the 20 metres. Post stands at Car's
  // height and Bed passes below it, so only Car's collider can stop the truck.
  for (int i = 0; i < 20; ++i) Step();
  EXPECT_LT(truck->GetPosition().z, 12);  // of 20 metres: the car on it ran into the post
  const Hit hit = Physics::Raycast({car->GetTransform().GetPosition() + Vector3(0, 3, 0), Vector3::Down});
  EXPECT_EQ(hit.Collider, car);
  EXPECT_EQ(hit.Body, truck);
}

TEST_F(ContactTest, FastThingsPassThroughNothingWhenContinuous) {
  for (const CollisionDetection detection : {CollisionDetection::Discrete, CollisionDetection::Continuous}) {
    World::Get().Reset();
    Open(R"(
Wall: { at: [0, 0, 5], components: { BoxCollider: { Size: [9, 9, 0.1] }, Witness: {} } }
Bullet: { components: { Rigidbody: { UseGravity: false }, SphereCollider: { Radius: 0.1 } } }
)");
    const Ref<Rigidbody> bullet = Object("Bullet")->Find<Rigidbody>();
    bullet->Detection = detection;
    // A step of 0.02 seconds covers 2.6 metres, so without a hit the bullet is at 2.6 and then at
    // 5.2. There it begins at 5.1, and the wall ends at 5.05: no step ends in contact, and only
    // continuous detection notices the wall.
    bullet->SetVelocity({0, 0, 130});
    Seconds(0.5);
    EXPECT_EQ(bullet->GetPosition().z < 5, detection == CollisionDetection::Continuous);
    EXPECT_EQ(Take().size(), detection == CollisionDetection::Continuous ? 1u : 0u);
  }
}

TEST_F(ContactTest, ScenesOfTheirOwnAreSteppedByHand) {
  Open("Ball: { at: [0, 50, 0], components: { Rigidbody: {}, SphereCollider: {}, Witness: {} } }");
  const Ref<Scene> preview = NewScene("Preview");
  const Ref<SceneObject> floor = NewObject("Floor");
  floor->Add<BoxCollider>()->Size = {9, 1, 9};
  MoveToScene(floor, preview);
  const Ref<SceneObject> ball = Copy(Object("Ball"));
  ball->Name = "Copy";
  MoveToScene(ball, preview);
  // From here on frames step no scene, and Physics::Step moves only the scene it is given. So Ball
  // has to be at exactly 50 still, after a thousand steps of Preview and a second of frames.
  Physics::SimulatesByItself = false;
  ball->GetTransform().SetPosition({0, 5, 0});
  ball->Find<Rigidbody>()->AddForce({1, 0, 0}, ForceMode::Impulse);
  float last = 5;
  for (int i = 0; i < 1000; ++i) {
    Physics::Step(preview, 0.02f);
    if (i == 10) {
      EXPECT_LT(ball->GetTransform().GetPosition().y, last);
    }
  }
  // In sorted lines Ball's would come before Copy's, so this also shows that Ball met nothing.
  EXPECT_EQ(Take()[0], "Copy hits Floor");
  EXPECT_NEAR(ball->GetTransform().GetPosition().y, -50, 1000);
  Seconds(1);
  EXPECT_EQ(Object("Ball")->GetTransform().GetPosition().y, 50);
  Physics::Step(GetActiveScene(), 0.02f);
  EXPECT_LT(Object("Ball")->GetTransform().GetPosition().y, 50);
  CloseScene(preview);
  Frames(2);
  // Closing a scene destroys what is in it, and a Ref to a destroyed object turns false.
  EXPECT_FALSE(ball);
  Physics::SimulatesByItself = true;
  Seconds(1);
  EXPECT_LT(Object("Ball")->GetTransform().GetPosition().y, 46);
}

// Each step ends 0.3 metres further, and wall and trigger together are 0.4 thick.
TEST_F(ContactTest, AFastTriggerEntersWhatItEndsAStepIn) {
  // The wall's 0.2 and the sphere's width of 0.2 make the 0.4: the two touch while the centre is
  // between 2.8 and 3.2, which a step of 0.3 can't jump over. The 20 starting places, 0.015 apart,
  // vary where in that range a step ends.
  for (const char* shot :
       {"components: { Rigidbody: { UseGravity: false }, SphereCollider: { Radius: 0.1, IsTrigger: true } }",
        "components: { Rigidbody: { UseGravity: false } }, children: { Tip: { components: { Rigidbody: "
        "{ IsKinematic: true }, SphereCollider: { Radius: 0.1, IsTrigger: true } } } }"})
    for (int i = 0; i < 20; ++i) {
      World::Get().Reset();
      Open(Join("Wall: { at: [0, 0, 3], components: { BoxCollider: { Size: [9, 9, 0.2] }, Witness: {} } }\n",
                "Shot: { at: [0, 0, ", i * 0.015f + 0.001f, "], ", shot, " }"));
      const Ref<Rigidbody> body = Object("Shot")->Find<Rigidbody>();
      body->SetVelocity({0, 0, 15});
      // Silence is checked before each step, so what the step that reaches 2.8 brings is left for
      // the check after the loop.
      while (body->GetPosition().z < 2.8f) {
        ASSERT_EQ(Take(), Lines());
        Step();
      }
      EXPECT_EQ(Take().size(), 1u) << shot << i;
    }
}

TEST_F(ContactTest, WithoutBodiesSwitchingOnAndGrowingEnter) {
  using Act = std::function<void(SceneObject&)>;
  const struct {
    const char* zone;
    Act act;
  } kCases[] = {
      {"components: { SphereCollider: { IsTrigger: true } }",
       [](SceneObject& zone) { zone.Find<SphereCollider>()->Radius = 2; }},
      {"components: { SphereCollider: { IsTrigger: true } }",
       [](SceneObject& zone) {
         zone.GetTransform().SetLocalScale({4, 4, 4});
       }},
      {"components: { SphereCollider: { IsTrigger: true, Radius: 2, enabled: false } }",
       [](SceneObject& zone) { zone.Find<Collider>()->SetEnabled(true); }},
      {"active: false, components: { SphereCollider: { IsTrigger: true, Radius: 2 } }",
       [](SceneObject& zone) { zone.SetActive(true); }},
      {"components: { SphereCollider: { Radius: 2 } }",
       [](SceneObject& zone) { zone.Find<Collider>()->IsTrigger = true; }},
  };
  for (const auto& [zone, act] : kCases) {
    SCOPED_TRACE(zone);
    World::Get().Reset();
    Open(Join(
        "Post: { at: [2, 0, 0], components: { BoxCollider: {}, Witness: {} }, children: { Zone: { at: [-2, 0, 0], ",
        zone, " } } }"));
    EXPECT_EQ(TakeAfterStep(), Lines());
    // Zone is at 2 - 2 = 0 in the world, so a radius of 2 reaches Post's centre. Neither has a
    // body and neither moves, so the change to Zone alone has to bring the entry, and only once.
    act(Object("Post")->GetTransform().GetChild(0)->GetObject());
    EXPECT_EQ(TakeAfterStep(), Lines({"Post in Zone"}));
    EXPECT_EQ(TakeAfterStep(), Lines());
  }
}

TEST_F(ContactTest, ALevelThatIsBuiltOnTheGroundDoesNotMeetIt) {
  Open("Ground: { components: { BoxCollider: { Size: [9, 0, 9] }, Witness: {} } }");
  Step();
  // Finish is made after the ground has been stepped. Zone in the test before was part of the
  // scene and then changed; a trigger that is new and has no body, like the ground, must bring no
  // entry.
  NewObject("Finish")->Add<BoxCollider>()->IsTrigger = true;
  Seconds(0.1);
  EXPECT_EQ(Take(), Lines());
}

TEST_F(ContactTest, ContinuousBodiesBounceInFull) {
  for (const char* wall : {"BoxCollider: {}", "MeshCollider: { Mesh: { shape: Box } }"})
    for (const float speed : {8.f, 20.f, 70.f})
      for (int i = 0; i < 20; ++i) {
        World::Get().Reset();
        // Shifting the wall by 0.037 at a time varies the moment within a step at which the ball
        // hits: at 20 metres a second a step is 0.4 long.
        Open(Join("Wall: { at: [0, 0, ", 2 + i * 0.037f, "], scale: [9, 9, 0.1], components: { ", wall, " } }\n", R"(
Ball:
  components:
    Rigidbody: { UseGravity: false, Detection: Continuous }
    SphereCollider: { Radius: 0.1, Bounciness: 0.8 }
)"));
        const Ref<Rigidbody> ball = Object("Ball")->Find<Rigidbody>();
        ball->SetVelocity({0, 0, speed});
        Seconds(0.5);
        // A bounciness of 0.8 has to return 0.8 of the speed, so 8 becomes -6.4 and 70 becomes
        // -56. Even at 8 the ball covers 4 metres in the half second, enough for the farthest wall
        // at about 2.7.
        EXPECT_NEAR(ball->GetVelocity().z, -0.8 * speed, 0.2) << wall << " " << i;
      }
}

TEST_F(ContactTest, ContinuousBodiesAreStoppedOnlyByWhatTheyHit) {
  Open(R"(
Ghost: { at: [0, 0, 5], layer: 9, components: { BoxCollider: {} } }
Zone: { at: [0, 0, 9], components: { BoxCollider: { IsTrigger: true } } }
First: { at: [0, 0, 0.5], components: { Rigidbody: { UseGravity: false, Detection: Continuous }, SphereCollider: { Radius: 0.1 } } }
Second: { components: { Rigidbody: { UseGravity: false, Detection: Continuous }, SphereCollider: { Radius: 0.1 } } }
)");
  Layers::SetCollide(9, 0, false);
  for (const char* name : {"First", "Second"}) Object(name)->Find<Rigidbody>()->SetVelocity({0, 0, 50});
  for (int i = 0; i < 20; ++i) Step();
  // A step is one metre, so Second sweeps over the place of First, 0.5 ahead, but First moves on
  // just as fast and mustn't hold it up. Ghost's layer doesn't collide and Zone is a trigger, so
  // 20 steps have to make the full 20 metres.
  EXPECT_NEAR(Object("Second")->GetTransform().GetPosition().z, 20, 0.01);
  Layers::Reset();
}

}  // namespace
