/*
 * Checks that the pool hands out copies of a template, takes them back and uses them again.
 * PooledThing writes its object's name with + for spawned, - for despawned and ~ for silently
 * despawned, so the text shows which objects were told, children included. The order in which
 * copies come back and the number of children under the pool tell whether a copy was reused or
 * newly made.
 */
#include "Engine/Physics/Collider.h"
#include "Tests/Core/Game.h"
#include "ZidFramework/Core/Pool.h"

using engine::Ref;
using engine::Transform;

namespace {

class PooledThing : public engine::Component, public IDespawnable {
 public:
  inline static std::string Heard;
  void OnSpawned() { Heard += GetObject().Name + "+ "; }
  void OnDespawned() { Heard += GetObject().Name + "- "; }
  void OnDespawnedSilent() { Heard += GetObject().Name + "~ "; }
  void Setup(engine::Callback<Ref<engine::SceneObject>>) override {}
  void ExecuteDespawn() override { Pool::Instance->Despawn(&GetTransform()); }
  COMPONENT(PooledThing, engine::Component)
};
DESCRIBE(PooledThing, OPERATIONS(OnSpawned, OnDespawned, OnDespawnedSilent))

struct PoolTest : Game {
  std::string Take() { return std::exchange(PooledThing::Heard, ""); }
};

TEST_F(PoolTest, CopiesAreUsedAgainTheOldestFirst) {
  OpenGame("", "",
           "Coin: { components: { PooledThing: {}, OnUnsetupDespawnToPool: {} }, children: { Shine: { components: { "
           "PooledThing: {} } } } }\nHome: {}");
  const Ref<Transform> original = &engine::FindObject("Coin")->GetTransform();
  const Ref<Transform> home = &engine::FindObject("Home")->GetTransform();
  Pool& pool = *Pool::Instance;
  Take();
  const Ref<Transform> first = pool.Spawn(original);
  const Ref<Transform> second = pool.Spawn(original, {1, 2, 3}, engine::Quaternion::Identity, home);
  EXPECT_EQ(Take(), "Coin+ Shine+ Coin+ Shine+ ");
  EXPECT_NE(first, second);
  EXPECT_EQ(first->GetParent(), pool.GetMyTransform());
  EXPECT_EQ(second->GetParent(), home);
  EXPECT_EQ(second->GetPosition(), engine::Vector3(1, 2, 3));
  // The two flags turn off the normal notice and the move back under the pool, so ~ is heard and
  // the copy stays under Home.
  pool.Despawn(second, false, false);
  EXPECT_EQ(Take(), "Coin~ Shine~ ");
  EXPECT_EQ(second->GetParent(), home);
  pool.Despawn(first);
  // If the second call queued the copy again, it would be handed out twice and the third Spawn
  // below would return first once more.
  pool.Despawn(first);  // once is enough
  EXPECT_FALSE(first->GetObject().IsActive());
  // second was given back before first, so it comes out first.
  EXPECT_EQ(pool.Spawn(original), second);
  EXPECT_EQ(pool.Spawn(original), first);
  EXPECT_NE(pool.Spawn(original), first);

  // A spare one that somebody destroyed is passed over.
  pool.Despawn(first);
  pool.Despawn(second);
  // first now heads the queue but is gone. Spawn has to log it and go on to second instead of
  // returning an empty reference.
  engine::Destroy(Ref<engine::SceneObject>(&first->GetObject()));
  Frames(1);
  EXPECT_EQ(pool.Spawn(original), second);
  EXPECT_TRUE(Logged.Has("Error: Null instance dequeued for template Coin"));

  Take();
  GameplayManager::Instance->GoToMenu();
  EXPECT_FALSE(second->GetObject().IsActive());
}

TEST_F(PoolTest, PreparedAheadAndPlainCopies) {
  Open("Coin: { active: false, components: { PooledThing: {} } }");
  const Ref<Transform> original = &engine::GetActiveScene()->GetRoots()[0]->GetTransform();
  Pool& pool = *Pool::Instance;
  // Two spares are made ahead. The Spawn after it takes one of them, so the number of children
  // stays at 2.
  pool.SpawnToDespawned(original, 2);
  EXPECT_EQ(pool.GetTransform().GetChildCount(), 2);
  pool.Spawn(original);
  EXPECT_EQ(pool.GetTransform().GetChildCount(), 2);
  // The template began inactive and is active after its first use.
  EXPECT_TRUE(original->GetObject().IsActive());
  // The last argument asks for an inactive copy; the template itself must stay active.
  const Ref<engine::SceneObject> plain = pool.SpawnUnpooled(original, {0, 1, 0}, nullptr, false);
  EXPECT_FALSE(plain->IsActive());
  EXPECT_TRUE(original->GetObject().IsActive());
  const Ref<Transform> spawned = pool.Spawn(original);
  pool.DestroyInstance(spawned);
  Frames(1);
  EXPECT_FALSE(spawned);
  Take();
}

}  // namespace
