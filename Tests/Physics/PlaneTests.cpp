/*
 * Checks 2D bodies and colliders: moving and turning, resting in a hollow shape, and which contact
 * and trigger calls are made. FlatWitness turns calls into text in one list shared by all
 * witnesses, which the fixture clears before each test. TakeAfterStep runs one step and empties
 * the list, so consecutive calls compare only what was new in each. Bodies hold two coordinates
 * and an angle in degrees, and the transform must keep its own z throughout.
 */
#include <algorithm>

#include "Engine/Physics2D/Collider2D.h"
#include "Engine/Scene/Time.h"
#include "Tests/Play.h"

using namespace engine;

namespace {

class FlatWitness : public Component {
 public:
  static inline std::vector<std::string> Lines;
  int Stays = 0;
  Vector2 Normal;
  // Names the witness's object first and then the object that holds the other collider, which may
  // be a child of the body that was met.
  void Write(const char* what, const Collider2D& other) {
    Lines.push_back(Join(GetObject().Name, what, other.GetObject().Name));
  }
  void OnCollisionBegin2D(const Collision2D& collision) override {
    Write(" hits ", *collision.Collider);
    for (const ContactPoint2D& point : collision.Points) Normal = point.Normal;
  }
  void OnCollisionStay2D(const Collision2D&) override { ++Stays; }
  void OnCollisionEnd2D(const Collision2D& collision) override { Write(" leaves ", *collision.Collider); }
  void OnTriggerEnter2D(Collider2D& other) override { Write(" in ", other); }
  void OnTriggerExit2D(Collider2D& other) override { Write(" out ", other); }
  COMPONENT(FlatWitness, Component)
};
DESCRIBE(FlatWitness)

struct PlaneTest : Play {
  using Lines = std::vector<std::string>;
  PlaneTest() { FlatWitness::Lines.clear(); }
  void Step() { Frames(1, Time::PhysicsStep); }
  Lines TakeAfterStep() {
    // The list is emptied for the next call and sorted, since the order in which two witnesses are
    // told doesn't matter here. Stays are only counted and never show up in it.
    Step();
    Lines lines = std::exchange(FlatWitness::Lines, {});
    std::sort(lines.begin(), lines.end());
    return lines;
  }
  Ref<Rigidbody2D> Body(const char* name) { return FindObject(name)->Find<Rigidbody2D>(); }
};

TEST_F(PlaneTest, ThreeWaysToMoveABody) {
  // As in 3D, only the move request on a kinematic body waits for the step, and only the
  // transform's own change shows in the transform at once.
  const struct {
    bool isKinematic;
    int way;
    bool bodyAtOnce, transformAtOnce;
  } kCases[] = {{false, 0, true, true}, {true, 0, true, true},   {false, 1, true, false},
                {true, 1, true, false}, {false, 2, true, false}, {true, 2, false, false}};
  for (const auto& row : kCases) {
    SCOPED_TRACE(Join(row.isKinematic, " ", row.way));
    World::Get().Reset();
    Open("Ball: { at: [0, 0, 7], components: { Rigidbody2D: { GravityScale: 0 }, CircleCollider2D: {} } }");
    Body("Ball")->IsKinematic = row.isKinematic;
    Step();
    Transform& transform = FindObject("Ball")->GetTransform();
    if (row.way == 0) transform.SetPositionAndRotation({3, 4, 7}, Quaternion::Euler(0, 0, 50));
    if (row.way == 1) Body("Ball")->SetPosition({3, 4}), Body("Ball")->SetRotation(50);
    if (row.way == 2) Body("Ball")->MovePosition({3, 4}), Body("Ball")->MoveRotation(50);
    EXPECT_EQ(IsNear(Body("Ball")->GetPosition(), {3, 4}), row.bodyAtOnce);
    EXPECT_EQ(IsNear(transform.GetPosition(), {3, 4, 7}), row.transformAtOnce);
    // Three steps, so that a request carried out twice or a leftover speed would show as drift.
    for (int i = 0; i < 3; ++i) {
      Step();
      EXPECT_TRUE(IsNear(Body("Ball")->GetPosition(), {3, 4}));
      EXPECT_NEAR(Body("Ball")->GetRotation(), 50, 0.01);
      EXPECT_TRUE(IsNear(transform.GetPosition(), {3, 4, 7}));
      EXPECT_NEAR(transform.GetEuler().z, 50, 0.01);
    }
  }
}

TEST_F(PlaneTest, TurnsOnBeyondAFullTurn) {
  Open("Wheel: { components: { Rigidbody2D: { IsKinematic: true } } }");
  for (int i = 0; i < 200; ++i) {
    Body("Wheel")->MoveRotation(Body("Wheel")->GetRotation() + 3);
    Step();
  }
  // The body counts on past a full turn, 200 * 3 = 600, while the transform's angle wraps to 600 -
  // 360 = 240.
  EXPECT_NEAR(Body("Wheel")->GetRotation(), 600, 0.1);
  EXPECT_NEAR(FindObject("Wheel")->GetTransform().GetEuler().z, 240, 0.1);
}

TEST_F(PlaneTest, FallsIntoABowlAndHearsOfIt) {
  Open(R"(
Bowl:
  at: [0, -3, 0]
  components:
    PolygonCollider2D: { Path: [[-3, -1], [3, -1], [3, 2], [2, 2], [2, 0], [-2, 0], [-2, 2], [-3, 2]] }
    FlatWitness: {}
Ball: { at: [0.5, 0, 0], components: { Rigidbody2D: { Mass: 3 }, FlatWitness: {} }, children: { Skin: { components: { CircleCollider2D: {} } } } }
Box: { at: [-1, 2, 0], turn: [0, 0, 30], components: { Rigidbody2D: {}, BoxCollider2D: {} } }
)");
  Seconds(4);
  // The bowl's inner floor is at y = -3, so a ball of radius 0.5 rests at -2.5, as does the box
  // once it lies flat. Were the hollow filled in, they would lie at the rim, two units higher.
  EXPECT_NEAR(FindObject("Ball")->GetTransform().GetPosition().y, -2.5, 0.05);
  EXPECT_NEAR(FindObject("Box")->GetTransform().GetPosition().y, -2.5, 0.05);
  const Lines& lines = FlatWitness::Lines;
  // The ball's collider sits on its child Skin. The witness beside the body still hears of it,
  // while the bowl is told the collider's own object; both must hear equally often.
  EXPECT_EQ(std::count(lines.begin(), lines.end(), "Ball hits Bowl"),
            std::count(lines.begin(), lines.end(), "Bowl hits Skin"));
  EXPECT_GE(std::count(lines.begin(), lines.end(), "Ball hits Bowl"), 1);
  EXPECT_GT(FindObject("Ball")->Find<FlatWitness>()->Stays, 60);

  // With another path, two points of which are almost one, there is nothing left to lie on.
  const Ref<PolygonCollider2D> bowl = FindObject("Bowl")->Find<PolygonCollider2D>();
  EXPECT_EQ(bowl->Path.size(), 8u);
  // Writing the field is enough to replace the shape, and the resting ball has to start falling
  // again.
  bowl->Path = {{8, 0}, {9, 0}, {9, 0.001f}, {9, 1}};
  Seconds(1);
  EXPECT_LT(FindObject("Ball")->GetTransform().GetPosition().y, -5);
}

TEST_F(PlaneTest, TriggersMeetWhateverMoves) {
  // One side must have a body or have been moved: two bare colliders that overlap from the start
  // report nothing. Cases that move begin at x = 5, out of reach.
  const struct {
    const char* body;
    bool isMoved, meets;
  } kCases[] = {{", Rigidbody2D: { GravityScale: 0 }", false, true},
                {", Rigidbody2D: { IsKinematic: true }", true, true},
                {"", true, true},
                {"", false, false}};
  for (const auto& [body, isMoved, meets] : kCases) {
    SCOPED_TRACE(Join(body, isMoved));
    World::Get().Reset();
    Open(Join("Zone: { components: { BoxCollider2D: { IsTrigger: true }, FlatWitness: {} } }\n", "Ball: { at: [",
              isMoved ? 5 : 0, ", 0, 0], components: { CircleCollider2D: {}, FlatWitness: {}", body, " } }"));
    if (isMoved) {
      EXPECT_EQ(TakeAfterStep(), Lines());
      // The zone reaches 0.5 and the ball's radius is 0.5, so at 0.8 they overlap by 0.2.
      FindObject("Ball")->GetTransform().SetPosition({0.8f, 0, 0});
    }
    EXPECT_EQ(TakeAfterStep(), meets ? Lines({"Ball in Zone", "Zone in Ball"}) : Lines());
    EXPECT_EQ(TakeAfterStep(), Lines());
    const Ref<Collider2D> zone = FindObject("Zone")->Find<Collider2D>();
    // Switching the zone off reports no exit, yet switching it on again counts as a new entry.
    zone->SetEnabled(false);
    EXPECT_EQ(TakeAfterStep(), Lines());
    zone->SetEnabled(true);
    EXPECT_EQ(TakeAfterStep(), meets ? Lines({"Ball in Zone", "Zone in Ball"}) : Lines());
    FindObject("Ball")->GetTransform().SetPosition({0, 9, 0});
    EXPECT_EQ(TakeAfterStep(), meets ? Lines({"Ball out Zone", "Zone out Ball"}) : Lines());
  }
}

}  // namespace
