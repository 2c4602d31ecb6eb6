/*
 * Checks effects that act on whole objects: exploding them, throwing pieces about, placing copies,
 * switching things on and off, and hanging them on the ground below. Each scene test calls an
 * effect directly, by an event or on enabling, and then looks at parents, positions, velocities or
 * lifetimes. Physics results need a few frames before they can be read. The blink set at the end
 * is a plain value and is tested without a scene.
 */
#include "Engine/Math/Random.h"
#include "Engine/Particles/ParticleSystem.h"
#include "Engine/Physics/Collider.h"
#include "Engine/Rendering/Material.h"
#include "Tests/Effects/Diary.h"
#include "ZidFramework/Effects/ObjectEffects.h"

namespace {

using engine::FindObject;
using engine::Rigidbody;
using engine::Vector3;

struct ObjectEffects : EffectPlay {};

TEST_F(ObjectEffects, ThingsExplodeAndGo) {
  OpenWithDiary(R"(
Bomb:
  components:
    ExplodeEffect: { _objects: [Lid, Pin, none], _delayBeforeDestroy: 1, OnBeforeExplode: { target: Diary, call: Write, with: bang } }
  children:
    Lid: { at: [0, 50, 0], children: { Pin: { at: [1, 0, 0], active: false } } }
)");
  Get<ExplodeEffect>("Bomb").Execute();
  EXPECT_EQ(Take(), "bang");
  // Pin began inactive, which FindObject would pass over, so finding it shows that the explosion
  // woke it.
  const auto lid = FindObject("Lid"), pin = FindObject("Pin");
  // Pin was a child of Lid; it is set free to fly by itself, and keeps its place in the world at 0
  // + 1, 50 + 0.
  EXPECT_FALSE(pin->GetTransform().GetParent());
  EXPECT_EQ(pin->GetTransform().GetPosition(), Vector3(1, 50, 0));
  Frames(2);
  // Neither piece had a body in the scene, so the effect must have added one. The margin leaves
  // room for two frames of gravity.
  EXPECT_NEAR(lid->Find<Rigidbody>()->GetVelocity().Length(), 20, 1);  // 1 kg
  EXPECT_GT(pin->Find<Rigidbody>()->GetAngularVelocity().Length(), 1);
  Seconds(1.1);
  // Both handles turn empty once the delay of 1 second is over; the bomb itself is not on the list
  // and stays.
  EXPECT_FALSE(lid);
  EXPECT_FALSE(pin);
  EXPECT_TRUE(FindObject("Bomb"));
}

TEST_F(ObjectEffects, PiecesFlyAwayFromTheHit) {
  // Without explosion force a piece gets 250 away from the wall and 100 upwards. In the first case
  // the right one has 250 + 5 sideways and 3 forward, while the upper one loses its 250 because
  // the vertical part is set to zero. In the second that part is kept: 250 + 100 = 350. In the
  // last, 10 has faded to 9 at a distance of 1.
  const struct {
    const char* fields;
    Vector3 right, up;  // velocities of the piece on the right and of the one above
  } cases[] = {
      {"_useExplosionForce: false, _forceForward: 3, _randomForceHorizontal: [5, 5], _randomHorizontalSign: false",
       {255, 100, 3},
       {5, 100, 3}},
      {"_useExplosionForce: false, _setForceYToZero: false, _randomForceHorizontal: [0, 0]",
       {250, 100, 0},
       {0, 350, 0}},
      {"_forceAmount: 10, _forceUpwardsModifier: 0", {9, 0, 0}, {0, 9, 0}},
  };
  for (const auto& test : cases) {
    SCOPED_TRACE(test.fields);
    engine::World::Get().Reset();
    // The pieces have no gravity, so their speed after two frames is still that of the hit.
    OpenWithDiary(std::string("Wall:\n  components:\n    BoxCollider: {}\n    ExplosionForceEffect: { "
                              "ComponentsToRemove: [Wall:BoxCollider], _changeLayerIndex: 5, ") +
                  test.fields + R"( }
  children:
    Right: { at: [1, 0, 0], components: { Rigidbody: { UseGravity: false } } }
    Up: { at: [0, 1, 0], components: { Rigidbody: { UseGravity: false } } }
)");
    auto& wall = Get<ExplosionForceEffect>("Wall");
    wall.CacheAllRigidbodiesInChildren();
    // Two, since the wall has no body of its own.
    EXPECT_EQ(wall.BodySceneObjects.size(), 2u);
    wall.Hit();
    Frames(2);
    EXPECT_LT(Distance(Get<Rigidbody>("Right").GetVelocity(), test.right), 0.01f);
    EXPECT_LT(Distance(Get<Rigidbody>("Up").GetVelocity(), test.up), 0.01f);
    EXPECT_EQ(FindObject("Up")->Layer, 5);
    EXPECT_FALSE(wall.Find<engine::Collider>());
  }
}

TEST_F(ObjectEffects, CopiesUseEveryPlaceBeforeAnyTwice) {
  OpenWithDiary(R"(
Trees:
  components: { InstantiateAtRandomPositionsEffect: { _count: 5, _transformList: [A, B, C], _templateList: [Diary, Tree] } }
Nothing: { components: { InstantiateAtRandomPositionsEffect: { _count: 5, _transformList: [A] } } }
Tree: {}
A: { at: [1, 0, 0] }
B: { at: [2, 0, 0] }
C: { at: [3, 0, 0] }
)");
  // Places but no templates: this must simply do nothing.
  Get<InstantiateAtRandomPositionsEffect>("Nothing").Execute();
  Get<InstantiateAtRandomPositionsEffect>("Trees").Execute();
  ASSERT_EQ(At("Trees").GetChildCount(), 5);
  int uses[4] = {};
  // The places lie at x = 1, 2 and 3, so x serves as the index, and entry 0 stays unused.
  for (int i = 0; i < 5; ++i) ++uses[static_cast<int>(At("Trees").GetChild(i)->GetPosition().x)];
  // Five copies on three places give 2, 2 and 1: a place comes again only after the others have
  // had their turn.
  EXPECT_EQ(std::max({uses[1], uses[2], uses[3]}), 2);
  EXPECT_EQ(std::min({uses[1], uses[2], uses[3]}), 1);
  // Templates take turns as well, so the first two copies come from different ones.
  EXPECT_NE(At("Trees").GetChild(0)->GetObject().Name, At("Trees").GetChild(1)->GetObject().Name);
}

TEST_F(ObjectEffects, EventsReachBothFormsOfAnOperation) {
  OpenWithDiary(R"(
Switch:
  components:
    SceneObjectActivateEffect: { SceneObjectList: [Lamp, none, Fan] }
    BehaviourEnableEffect: { BehaviourList: [Lamp:Light] }
    SetLightShadowsMode: { Light: Lamp }
    SetParticleSystemStartColorEffect: { Color: red }
    InstantiateTrigger: { Template: Fan }
  children:
    Smoke: { components: { ParticleSystem: {} } }
Lamp: { components: { Light: {} } }
Fan: { active: false }
Far: { at: [0, 0, 9], turn: [0, 90, 0] }
Calls:
  components:
    Button:
      OnClick:
        - { target: Switch, call: SceneObjectActivateEffect.SetActive, with: true }
        - { target: Switch, call: BehaviourEnableEffect.SetEnabled, with: false }
        - { target: Switch, call: Apply, with: 0 }
        - { target: Switch, call: SetColor }
        - { target: Switch, call: Execute, with: Far }
)");
  // Kept from the list, because FindObject does not find the fan while it is inactive.
  const auto fan = Get<SceneObjectActivateEffect>("Switch").SceneObjectList[2];
  // Each object flips its own state, so the lamp goes off as the fan comes on, and the empty entry
  // between them is skipped.
  Get<SceneObjectActivateEffect>("Switch").ToggleActive();
  EXPECT_FALSE(FindObject("Lamp"));
  EXPECT_TRUE(fan->IsActive());
  Get<SceneObjectActivateEffect>("Switch").ToggleActive();
  EXPECT_FALSE(fan->IsActive());
  // One click makes all five calls. Where a component is named before the dot, the call goes to
  // that one.
  engine::FindObject("Calls")->SendMessage("Click");
  EXPECT_TRUE(fan->IsActive());
  const engine::Light& lamp = Get<engine::Light>("Lamp");
  EXPECT_FALSE(lamp.IsEnabled());
  // The effect switches the behaviours on its list, not itself, though SetEnabled could mean
  // either.
  EXPECT_TRUE(Get<BehaviourEnableEffect>("Switch").IsEnabled());
  EXPECT_EQ(lamp.Shadows, engine::ShadowMode::None);
  // Called without a colour, SetColor uses its own red, and it reaches the particle system of a
  // child.
  EXPECT_EQ(Get<engine::ParticleSystem>("Smoke").StartColor.Color, engine::Color::Red);
  int fans = 0;
  for (const auto& root : engine::GetActiveScene()->GetRoots())
    if (root->Name == "Fan") fans += 1 + 10 * (root->GetTransform().GetPosition().z > 8);
  // The original counts 1 and the copy at Far, with z = 9, counts 1 + 10, so 12 means exactly one
  // of each.
  EXPECT_EQ(fans, 12);
}

TEST_F(ObjectEffects, ThingsHangOnTheGroundBelowThem) {
  OpenWithDiary(R"(
Ship: { at: [0, -5, 0], components: { BoxCollider: {} } }
Crate: { components: { CastAndParentEffect: { CastOnEnable: true } } }
Bird: { at: [3, 0, 0], components: { CastAndParentEffect: { CastOnEnable: true } } }
High: { at: [0, 9, 0], components: { CastAndParentEffect: {} } }
)");
  Get<CastAndParentEffect>("High").Cast();
  EXPECT_EQ(At("Crate").GetParent(), &At("Ship"));
  // Taking a parent leaves the place in the world as it was, although the ship lies 5 lower.
  EXPECT_EQ(At("Crate").GetPosition(), Vector3());
  // The bird is 3 to the side, with no ship below it. High is above the ship, but at a distance of
  // 14 the cast does not reach it.
  EXPECT_FALSE(At("Bird").GetParent());
  EXPECT_FALSE(At("High").GetParent());
}

TEST(ExtraBlinkSets, ColourTheirMaterial) {
  ExtraBlinkSet set;
  // Must do nothing rather than fail.
  set.Apply(1);  // without a material
  set.Material = engine::Make<engine::Material>();
  set.Gradient.ColorKeys = {{engine::Color::Black, 0}, {engine::Color::Red, 1}};
  set.Apply(0.5f);
  // Half way from black to red.
  EXPECT_FLOAT_EQ(set.Material->GetColor().r, 0.5f);
}

}  // namespace
