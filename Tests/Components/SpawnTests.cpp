/*
 * Builds scenes from text, runs spawners, growing shapes, timers, tags, key triggers and a score
 * track in them, and compares counts, places and the time scale after a set number of frames or
 * seconds. Spawned objects are counted as children of the spawner or through its instance list,
 * and destroyed ones get a frame to go before their absence is checked. Where a component picks at
 * random, its range is narrowed to one value or the checks are limited to counts and bounds.
 * Components that follow the course of the game are driven through its states and the gameplay
 * manager.
 */
#include "Engine/Platform/Input.h"
#include "Engine/Rendering/Camera.h"
#include "Engine/Rendering/Renderer.h"
#include "Engine/Scene/Time.h"
#include "Tests/Core/Game.h"
#include "ZidFramework/Components/CustomTags.h"
#include "ZidFramework/Components/GenericEvents.h"
#include "ZidFramework/Components/Lifetime.h"
#include "ZidFramework/Components/ManualScoreTrack.h"
#include "ZidFramework/Components/PositionControllers.h"
#include "ZidFramework/Components/RectangleSpreading.h"
#include "ZidFramework/Components/Spawners.h"
#include "ZidFramework/Components/TimeControl.h"
#include "ZidFramework/Core/Pool.h"

using engine::FindObject;
using engine::Ref;
using engine::SceneObject;
using engine::Time;
using engine::Vector3;

namespace {

// Goes when it is told to, by the way its maker gave it.
class SpawnedThing : public engine::Component, public IDespawnable {
 public:
  // Keeps the maker's callback, which ExecuteDespawn then calls with this object, so Setup has to
  // come first. The thing does not destroy itself.
  void Setup(engine::Callback<Ref<SceneObject>> despawnAction) override { _despawn = despawnAction; }
  void ExecuteDespawn() override { _despawn(&GetObject()); }
  COMPONENT(SpawnedThing, engine::Component)

 private:
  engine::Callback<Ref<SceneObject>> _despawn;
};
DESCRIBE(SpawnedThing)

struct SpawnTest : Game {
  template <class T>
  T& The() {
    return *engine::FindInScenes<T>();
  }
  int CountBelow(const char* name) { return FindObject(name)->GetTransform().GetChildCount(); }
};
void ExpectNear(const Vector3& a, const Vector3& b, float tolerance = 1e-3f) {
  EXPECT_LT(engine::Distance(a, b), tolerance)
      << a.x << ' ' << a.y << ' ' << a.z << " is not " << b.x << ' ' << b.y << ' ' << b.z;
}

TEST_F(SpawnTest, PlacesOnRingsAndInSpheres) {
  Open(R"(
Rings: { at: [1, 0, 0], components: { CirclePositionController: { _transform: ., _randomOffsetAxisRange: [0, 0] } } }
Ball: { at: [5, 5, 5], components: { SpherePositionController: { _transform: ., _radius: 2 } } }
Pill: { components: { CapsulePositionController: {} } }
Crowd: { components: { PositionSpawnController: { _transform: Crowd, _template: Ball, _positionController: Rings, _spawnCount: 4 } } }
)");
  // Index 0 is the centre, then ring n holds 6 * n places at radius 0.2 * n. Ring 2 begins at
  // index 7 with steps of 30 degrees, so index 10 is at 90 degrees; ring 3 begins at 1 + 6 + 12 =
  // 19. The random offset is set to nothing to make the places exact.
  PositionController& rings = *FindObject("Rings")->Find<PositionController>();
  const std::pair<int, Vector3> kPlaces[] = {{0, {}},           {1, {0.2f, 0, 0}},  {4, {-0.2f, 0, 0}},
                                             {7, {0.4f, 0, 0}}, {10, {0, 0.4f, 0}}, {19, {0.6f, 0, 0}}};
  for (const auto& [index, place] : kPlaces) ExpectNear(rings.GetPositionForIndex(index), Vector3(1, 0, 0) + place);
  PositionController& ball = *FindObject("Ball")->Find<PositionController>();
  for (int i = 0; i < 50; ++i) {
    EXPECT_LE(engine::Distance(ball.GetPositionForIndex(i), {5, 5, 5}), 2);
    const Vector3 point = The<CapsulePositionController>().Sample();
    // The capsule lies along z. Clamping z to half a unit each way gives the nearest point of its
    // middle line, and no sample may be further from that than the radius of 0.5.
    const Vector3 spine(0, 0, engine::Clamp(point.z, -0.5f, 0.5f));
    EXPECT_LE(engine::Distance(point, spine), 0.5001f);
  }
  EXPECT_EQ(CountBelow("Crowd"), 4);
  The<PositionSpawnController>().Despawn();
  Frames(1);
  EXPECT_EQ(CountBelow("Crowd"), 0);
}

TEST_F(SpawnTest, OneAfterTheOtherWhileTheLevelIsPlayed) {
  OpenGame("GameplayBehaviourList: Nest", "", R"(
Nest: { at: [0, 4, 0], components: { SpawnerGameplayBehaviour: { UseTemplateList: true, UseRandomTemplateListSampling: false, TemplateList: [A, B, C], SpawnTransform: Nest, SpawnTransformParent: Nest, SpawnPeriod: [1, 1], AutoClean: true, AutoCleanEach: 3 } } }
A: { components: { SpawnedThing: {} } }
B: { components: { SpawnedThing: {} } }
C: { components: { SpawnedThing: {} } }
)");
  EXPECT_EQ(CountBelow("Nest"), 0);
  GameLogic::Instance->ChangeState<GameStateSetup>();
  auto& nest = The<SpawnerGameplayBehaviour>();
  EXPECT_EQ(nest.InstanceList.size(), 1u);  // the first one at once
  // With a period of exactly 1 second, the spawns at 0, 1 and 2 make three by now. The next is
  // half a second away, which keeps the count clear of the edge.
  Seconds(2.5);
  std::string names;
  for (const Ref<SceneObject>& instance : nest.InstanceList) names += instance->Name;
  std::sort(names.begin(), names.end());
  EXPECT_EQ(names, "ABC");
  EXPECT_EQ(nest.InstanceList[0]->GetTransform().GetPosition(), Vector3(0, 4, 0));
  nest.InstanceList[0]->Find<IDespawnable>()->ExecuteDespawn();
  // Despawning through the callback takes the thing off the list at once, with no frame in
  // between.
  EXPECT_EQ(nest.InstanceList.size(), 2u);
  engine::Destroy(nest.InstanceList[0]);
  Seconds(3);
  EXPECT_EQ(nest.InstanceList.size(), 4u);  // the destroyed one is forgotten
  GameplayManager::Instance->GameOver();
  Seconds(2);
  EXPECT_EQ(CountBelow("Nest"), 4);
  GameplayManager::Instance->Unsetup(false);
  Frames(1);
  EXPECT_EQ(CountBelow("Nest"), 0);
}

TEST_F(SpawnTest, RingsHoldAtLeastOne) {
  Open(
      "Rings: { components: { CirclePositionController: { _transform: ., _countPerRadius: 0, _randomOffsetAxisRange: "
      "[0, 0] } } }");
  // A count of 0 is taken as 1, so ring n holds n places: index 1 is alone on the first ring,
  // while 2 and 3 share the second, half a turn apart. Both calls together log one line.
  ExpectNear(The<CirclePositionController>().GetPositionForIndex(1), {0.2f, 0, 0});
  ExpectNear(The<CirclePositionController>().GetPositionForIndex(3), {-0.4f, 0, 0});
  EXPECT_EQ(Logged.Lines.size(), 1u);
}

TEST_F(SpawnTest, AStreamLeavesOutWhatItCannotSpawn) {
  Open(R"(
Stream: { components: { PositionBasedSpawnerBehaviour: { AxisOffsetRange: [1, 1], TemplateList: [Cloud], TargetTransform: Cloud } } }
Cloud: {}
)");
  auto& stream = The<PositionBasedSpawnerBehaviour>();
  // Without an axis the stream has no direction to advance in, so it logs one line and spawns
  // nothing.
  stream.TargetPositionAxisMultiplier = {};
  stream.Setup();
  Frames(3);
  EXPECT_EQ(CountBelow("Stream"), 0);
  EXPECT_EQ(Logged.Lines.size(), 1u);

  stream.TargetPositionAxisMultiplier = {0, 0, 1};
  // Null now stands beside Cloud as a choice. About half of the 50 steps pick it and leave a gap,
  // hence 25 with a wide margin, and all the gaps together log just one more line.
  stream.TemplateList.push_back(nullptr);
  stream.Setup();
  Frames(3);
  EXPECT_EQ(stream.LastAxisPosition, 50);
  EXPECT_NEAR(CountBelow("Stream"), 25, 15);
  EXPECT_EQ(Logged.Lines.size(), 2u);
}

TEST_F(SpawnTest, AStreamStandsOnceAfterAResetFromTheWinScreen) {
  OpenGame("GameplayBehaviourList: [Stream]", "", R"(
Stream: { components: { PositionBasedSpawnerBehaviour: { AxisOffsetRange: [1, 1], TemplateList: [Cloud] } } }
Cloud: {}
)");
  GameplayManager::Instance->GoToSetup();
  GameplayManager::Instance->GameWon();
  LevelManager::Instance->ResetCurrentLevelIndexTo0();
  Frames(2);
  // Steps of 1 over a length of 50 give 50 clouds; an earlier stream left beside the new one would
  // make it 100.
  EXPECT_EQ(CountBelow("Stream"), 50);
}

TEST_F(SpawnTest, AStreamAheadOfItsTarget) {
  Open(R"(
Stream: { components: { PositionBasedSpawnerBehaviour: { AxisOffsetRange: [0, 0], TemplateList: [Cloud], TargetTransform: Kite, ScaleRangeMin: [2, 2, 2], ScaleRangeMax: [3, 2, 2] } } }
Halting: { components: { PositionBasedSpawnerBehaviour: { TargetPositionAxisMultiplier: [0, 0, 0.5], TemplateList: [Cloud] } } }
Kite: {}
Cloud: {}
)");
  auto& stream = *FindObject("Stream")->Find<PositionBasedSpawnerBehaviour>();
  stream.Setup();
  EXPECT_EQ(stream.InstanceList.size(), 50u);
  // The step range of 0 to 0 has been replaced by 1 to 1, as steps of nothing would never get to
  // the end.
  EXPECT_EQ(stream.AxisOffsetRange, engine::Vector2(1, 1));
  for (const Ref<SceneObject>& cloud : stream.InstanceList) {
    const Vector3 place = cloud->GetTransform().GetPosition() - stream.Offset;
    EXPECT_LE(std::abs(place.x), 15);
    EXPECT_LE(std::abs(place.y), 5);
    EXPECT_EQ(cloud->GetTransform().GetLocalScale().y, 2);
  }
  FindObject("Kite")->GetTransform().SetPosition({5, 5, 10});
  Frames(2);
  // Kite moved 10 along z, and steps of 1 add 10 clouds to the 50. Its 5 along x and y add none.
  EXPECT_EQ(stream.InstanceList.size(), 60u);
  stream.Unsetup(false);
  Frames(1);
  EXPECT_EQ(CountBelow("Stream"), 0);
  FindObject("Halting")->Find<PositionBasedSpawnerBehaviour>()->Setup();  // it can't reach its length, and comes back
}

TEST_F(SpawnTest, FreeGroundJustOutOfSight) {
  Open(R"(
Eye: { at: [0, 10, 0], turn: [90, 0, 0], components: { Camera: {}, SpawnOutOfScreenController: {} } }
Ground: { components: { BoxCollider: { Center: [0, -0.5, 0], Size: [50, 1, 50] } } }
)");
  auto& finder = The<SpawnOutOfScreenController>();
  std::vector<Vector3> found;
  finder.OnSpawnPositionReady.AddListener([&](Vector3 place) { found.push_back(place); });
  finder.StartSpawning();
  Seconds(5.2);
  // A place is ready about every half second, so 5.2 seconds give 10 with a little to spare.
  EXPECT_EQ(found.size(), 10u);
  for (const Vector3& place : found) {
    EXPECT_NEAR(place.y, 0.5f, 1e-3f);
    // The height is taken off first, since the place floats 0.5 above the ground and sight is
    // judged at ground level. The viewport shows 0 to 1, so at most 0.65 from its middle means no
    // more than 0.15 beyond an edge.
    const Vector3 seen = finder.Camera->WorldToViewport({place.x, 0, place.z});
    EXPECT_TRUE(seen.x < 0 || seen.x > 1 || seen.y < 0 || seen.y > 1) << seen.x << ' ' << seen.y;
    EXPECT_LT(std::max(std::abs(seen.x - 0.5f), std::abs(seen.y - 0.5f)), 0.65f);
  }
  engine::Destroy(FindObject("Ground"));
  Seconds(2);
  EXPECT_EQ(found.size(), 10u);
}

TEST_F(SpawnTest, EachStartSearchesByItselfAndOneStopEndsAll) {
  Open(R"(
Eye: { at: [0, 10, 0], turn: [90, 0, 0], components: { Camera: {}, SpawnOutOfScreenController: {} } }
Ground: { components: { BoxCollider: { Center: [0, -0.5, 0], Size: [50, 1, 50] } } }
)");
  auto& finder = The<SpawnOutOfScreenController>();
  int found = 0;
  finder.OnSpawnPositionReady.AddListener([&](Vector3) { ++found; });
  finder.StartSpawning();
  Seconds(0.2);
  finder.StartSpawning();
  Seconds(0.6);
  // The searches started at 0 and 0.2 report at about 0.5 and 0.7, so 0.8 seconds in there are
  // two.
  EXPECT_EQ(found, 2);
  finder.StopSpawning();
  Seconds(2);
  EXPECT_EQ(found, 2);
}

TEST_F(SpawnTest, SomeOfSeveral) {
  Open(R"(
One: { components: { EnableRandomObject: { ExecuteOnEnable: true, SceneObjectList: [A, B, C] } } }
Two: { components: { EnableRandomObjectCount: { CountToEnable: [2, 2], ObjectList: [D, E, F, G, H] } } }
All: { children: { A: {}, B: {}, C: {} } }
Rest: { children: { D: {}, E: {}, F: {}, G: {}, H: {} } }
Maker: { at: [1, 0, 0], turn: [0, 90, 0], components: { SpawnObjectBehaviour: { RootTransform: Maker, PositionOffset: [0, 0, 2] } } }
)");
  const auto countActive = [&](const char* name) {
    int count = 0;
    for (const engine::Transform* child : FindObject(name)->GetTransform().GetChildren())
      count += child->GetObject().IsActive();
    return count;
  };
  EXPECT_EQ(countActive("All"), 1);
  EXPECT_TRUE(The<EnableRandomObject>().EnabledObject->IsActive());
  EXPECT_EQ(countActive("Rest"), 2);
  auto& maker = The<SpawnObjectBehaviour>();
  maker.Execute();
  EXPECT_TRUE(Logged.Has("Template to instantiate is null"));
  maker.TemplateToInstantiate = FindObject("One");
  maker.Execute();
  // Maker's own z points along world x after its turn of 90 degrees, so the offset of 2 leads from
  // 1 to 3. As child 0, the copy also shows that the failed attempt left nothing before it.
  ExpectNear(FindObject("Maker")->GetTransform().GetChild(0)->GetPosition(), {3, 0, 0});
}

// --------------------------------------------------------------------------------------------------------------- dough

TEST_F(SpawnTest, ARectangleGrowsToItsLimits) {
  Open(R"(
Dough: { at: [0, 1, 0], components: { RectangleSpreadingController: { CenterTransformToScalePosition: Top, SideRootScaleYTransform: Side, TopChunkList: [Edge] } } }
Top: {}
Side: {}
Edge: { at: [0, 3, 0], components: { RectangleSpreadingTopChunk: { MainTransform: Edge, OuterTransform: Outer, CenterTransform: Center, InnerTransform: Inner, CornerTransform: Corner } } }
Outer: {}
Center: {}
Inner: {}
Corner: {}
)");
  auto& dough = The<RectangleSpreadingController>();
  int full = 0;
  dough.OnLimitsReached.AddListener([&] { ++full; });
  // The point at x 3 is beyond the limit, and the corner ends up at 2. Top takes the dough's
  // height of 1, while Edge keeps its own 3. Side shrinks as Top grows.
  dough.UpdateSpreading({3, 0, 0});
  const auto at = [](const char* name) -> engine::Transform& { return FindObject(name)->GetTransform(); };
  ExpectNear(at("Top").GetPosition(), {1, 1, 0});
  ExpectNear(at("Top").GetLocalScale(), {2, 1, 1});
  ExpectNear(at("Side").GetLocalScale(), {1, 0.875f, 1});
  ExpectNear(at("Edge").GetPosition(), {1.5f, 3, 0});
  ExpectNear(at("Corner").GetPosition(), {2, 0, 0.5f});
  EXPECT_NEAR(at("Inner").GetLocalScale().z, 0.4f, 1e-5f);
  Frames(1);
  // The y of a direction drives z, and its length does not count: 60 with a step of 1 takes the
  // top from 0.5 to 1.5.
  dough.UpdateSpreadingDirection({0, 60, 0}, 1);
  ExpectNear(dough.MaxReachedSizeRightTop, {2, 0, 1.5f});
  ExpectNear(dough.MinReachedSizeLeftBottom, {-0.5f, 0, -0.5f});
  EXPECT_EQ(full, 0);
  dough.UpdateSpreading({9, 0, 9});
  dough.UpdateSpreading({-9, 0, -9});
  EXPECT_EQ(full, 1);
  EXPECT_FLOAT_EQ(at("Side").GetLocalScale().y, 0.001f);
}

TEST_F(SpawnTest, ARectangleMayBeginAnywhere) {
  Open(R"(
Dough:
  at: [5, 0, 5]
  components: { RectangleSpreadingController: { CenterTransformToScalePosition: Top, SideRootScaleYTransform: Top, MinReachedSizeLeftBottom: [4, 0, 4], MaxReachedSizeRightTop: [6, 0, 6] } }
Top: {}
)");
  // The reached corners are given beforehand, 4 to 6 around a dough at 5, so growth has to be
  // measured from there and not from the origin.
  The<RectangleSpreadingController>().UpdateSpreading({6, 0, 5});
  ExpectNear(FindObject("Top")->GetTransform().GetPosition(), {5.25f, 0, 5});
}

TEST_F(SpawnTest, ASlabIsBrushedToItsLimits) {
  Open("Dough: { components: { MeshFilter: {}, RectangleSpreadingMeshController: {} } }");
  auto& dough = The<RectangleSpreadingMeshController>();
  int full = 0;
  dough.OnAllVerticesMovedToLimit.AddListener([&] { ++full; });
  dough.GenerateMesh({}, {1, 0, 1}, 1);
  // This reference serves through all later brushing because the mesh is changed in place. It is
  // not used after ClearMesh.
  const engine::Mesh& mesh = *dough.MyMesh;
  EXPECT_EQ(dough.MyMeshFilter->Mesh, &mesh);
  EXPECT_EQ(mesh.GetVertexCount(), 25);
  EXPECT_EQ(mesh.GetTriangles().size(), 36u);
  EXPECT_EQ(mesh.GetBounds().Size(), Vector3(2, 0.1f, 2));
  // Every side faces outwards.
  const auto& triangles = mesh.GetTriangles();
  for (std::size_t i = 0; i < triangles.size(); i += 3) {
    const Vector3& a = mesh.GetVertices()[triangles[i]];
    const Vector3& b = mesh.GetVertices()[triangles[i + 1]];
    const Vector3& c = mesh.GetVertices()[triangles[i + 2]];
    // The slab is centred on the origin, so the sum of a triangle's corners points outwards, and
    // the normal has to agree with it.
    EXPECT_GT(engine::Dot(engine::Cross(b - a, c - a), a + b + c), 0);
  }
  const unsigned version = mesh.GetVersion();
  dough.UpdateMeshWithDefaultParameters({9, 0, 9});
  EXPECT_EQ(mesh.GetVersion(), version);
  dough.UpdateMeshWithDefaultParameters({1.5f, 0, 1});  // half its radius from one corner
  // The corner moves 0.1 along the diagonal, which is 0.1 / 1.414 = 0.071 along x. The far side
  // stays at -1.
  EXPECT_NEAR(mesh.GetBounds().Max().x, 1 + 0.1f / std::sqrt(2.f), 1e-4f);
  EXPECT_EQ(mesh.GetBounds().Min().x, -1);
  using enum RectangleSpreadingMeshController::JoystickType;
  for (const auto type :
       {ClosestVertexByAngle, ClosestVertexByAngle_ClosestNeighbourByDistance, ClosestVertexByDistanceWithinAngle}) {
    dough.CurrentJoystickType = type;
    const unsigned before = mesh.GetVersion();
    dough.UpdateMeshWithDefaultParameters({-3, 0, -3}, {0, 0, 0});
    EXPECT_GT(mesh.GetVersion(), before) << engine::ToText(type);
  }
  // A radius of 9 covers the whole slab, so repeated brushing drives it to its limits, and the
  // brushes after that must not report it again.
  for (int i = 0; i < 20; ++i) dough.UpdateMesh({}, 9, 1, engine::Curve::Constant(1));
  EXPECT_EQ(full, 1);
  EXPECT_EQ(mesh.GetBounds().Size(), Vector3(4, 0.1f, 4));
  dough.ClearMesh();
  EXPECT_FALSE(dough.MyMeshFilter->Mesh && dough.MyMesh);
}

// ---------------------------------------------------------------------------------------------------------- time, tags

TEST_F(SpawnTest, LifetimesInGameAndRealTime) {
  Open(R"(
Scaled: { components: { DestroyTimed: {} } }
Real: { components: { DestroyTimed: { UseUnscaledTime: true } } }
Always: { components: { DestroyTimedUnscaled: {} } }
Spark: { components: { DespawnTimed: {} } }
)");
  Ref<engine::Transform> spark = Pool::Instance->Spawn(&FindObject("Spark")->GetTransform());
  Frames(30);
  Pool::Instance->Despawn(spark);
  spark = Pool::Instance->Spawn(&FindObject("Spark")->GetTransform());
  // That makes 30 + 45 = 75 frames since the first spawn but only 45 in this life; 20 more make
  // 65, enough to end it.
  Frames(45);  // the time of its first life is over by now
  EXPECT_TRUE(spark->GetObject().IsActive());
  Frames(20);
  EXPECT_FALSE(spark->GetObject().IsActive());
  EXPECT_FALSE(FindObject("Scaled"));

  engine::World::Get().Reset();
  Open(R"(
Scaled: { components: { DestroyTimed: {} } }
Real: { components: { DestroyTimed: { UseUnscaledTime: true } } }
Always: { components: { DestroyTimedUnscaled: {} } }
)");
  Time::Scale = 0;
  Seconds(1.1);
  EXPECT_TRUE(FindObject("Scaled"));
  EXPECT_FALSE(FindObject("Real"));
  EXPECT_FALSE(FindObject("Always"));
}

TEST_F(SpawnTest, TimeSlowsDownAndGoesOn) {
  Open(R"(
Slow: { components: { TimeSlowGameplayController: { CanRestartSlowdown: false, SlowdownDataList: [ { ID: Rise, LerpCurve: [[0, 0], [1, 1]], Duration: 2 }, { ID: Stop, LerpCurve: [[0, 0]], TimeScaleRange: [0, 1], ResetOnEnd: true } ] } } }
Frames: { components: { LimitTargetFramerate: { TargetFrameRate: 30 } } }
)");
  EXPECT_EQ(Time::TargetFrameRate, 30);
  EXPECT_EQ(Time::VerticalSync, 0);
  auto& slow = The<TimeSlowGameplayController>();
  slow.StartSlowdown("Rise");
  // The curve rises from 0 to 1 in 2 seconds between scales 0.1 and 1, so halfway gives 0.1 + 0.5
  // * 0.9 = 0.55. Progress is counted in real time, or the slowdown would delay its own end.
  EXPECT_FLOAT_EQ(Time::Scale, 0.1f);
  Seconds(1);
  EXPECT_NEAR(Time::Scale, 0.55f, 0.02f);
  slow.StartSlowdown("Stop");  // refused
  Seconds(1.1);
  EXPECT_EQ(Time::Scale, 1);
  slow.StartSlowdown("Stop");
  Seconds(0.9);
  // This curve stays at 0 to its end, so it is ResetOnEnd that brings the scale back to 1.
  EXPECT_EQ(Time::Scale, 0);
  Seconds(0.2);
  EXPECT_EQ(Time::Scale, 1);
  slow.StartSlowdown("Stop");
  slow.Stop();
  Seconds(0.1);
  EXPECT_EQ(Time::Scale, 1);
}

TEST_F(SpawnTest, APauseHoldsWhileTimeIsSlow) {
  OpenGame("GameplayBehaviourList: [ Slow ]", "", "Slow: { components: { TimeSlowGameplayController: {} } }");
  GameplayManager::Instance->GoToSetup();
  auto& slow = The<TimeSlowGameplayController>();
  const engine::Curve rising({{0, 0}, {1, 1}});
  slow.StartSlowdown(rising, 1, true, 0, 1);
  Seconds(0.5);
  GameLogic::Instance->ChangeState<GameStatePaused>();
  Seconds(2);
  // The pause wins over the slowdown, which does not move on meanwhile: 0.5 seconds before and
  // 0.25 after make 0.75.
  EXPECT_EQ(Time::Scale, 0);
  GameLogic::Instance->ChangeState<GameStateGameplay>();
  Seconds(0.25);
  EXPECT_NEAR(Time::Scale, 0.75f, 0.05f);
  GameLogic::Instance->ChangeState<GameStatePaused>();
  // Outside a pause, ending a slowdown sets the scale back to 1; here it has to leave time
  // standing.
  slow.StopSlowdown();
  EXPECT_EQ(Time::Scale, 0);
}

TEST_F(SpawnTest, TagsShowWhatBelongsToThem) {
  OpenGame("GameplayBehaviourList: Tags", "", R"(
Tags: { components: { CustomTagObjectActiveController: { _tagObjectDataList: [ { TagsRequiredList: [Rain, Snow], ObjectList: [Umbrella] }, { ObjectList: [Nothing] } ] } } }
Umbrella: {}
Nothing: {}
Sky: { components: { CustomTagSource: { _customTag: Snow } } }
)");
  // Only Snow has a source in this scene, so one of the listed tags is enough. An entry that lists
  // none keeps its objects hidden.
  EXPECT_TRUE(FindObject("Umbrella"));
  EXPECT_FALSE(FindObject("Nothing"));
  engine::Destroy(FindObject("Sky"));
  Frames(1);
  GameplayManager::Instance->Unsetup(false);
  Frames(2);
  EXPECT_FALSE(FindObject("Umbrella"));
}

TEST_F(SpawnTest, EventsByNameAndByKey) {
  Open(R"(
Events: { components: { GenericEventController: {} } }
Keys: { components: { GenericEventInvoker: { ID: Open }, KeyboardSceneEventTrigger: { _keyCodeDownList: [LeftShift], OnTriggered: { target: Keys, call: Invoke } } } }
)");
  std::string heard;
  GenericEventController::Instance->StringEvent.AddListener([&](std::string id) { heard += id; });
  // Leaves the key down, so that LeftShift is still held when Space follows. Space is released by
  // hand before that, to go down anew. The text is not emptied between calls, so a single "Open"
  // at the end means exactly one event.
  const auto press = [&](engine::KeyCode key) {
    engine::Input::KeyDown(key);
    Frames(2);
    return heard;
  };
  EXPECT_EQ(press(engine::KeyCode::Space), "");
  engine::Input::KeyUp(engine::KeyCode::Space);
  Frames(1);
  EXPECT_EQ(press(engine::KeyCode::LeftShift), "");
  EXPECT_EQ(press(engine::KeyCode::Space), "Open");
}

TEST_F(SpawnTest, ATrackOfScores) {
  Open(R"(
Track: { components: { ManualScoreTrackController: { TrackChunkTransformList: [A, B, C] } } }
A: { components: { ManualScoreTrackChunk: { StartTransform: A, Value: 1, Size: 5 } } }
B: { scale: [1, 1, 5], components: { ManualScoreTrackChunk: { StartTransform: B, Value: 2 } } }
C: { components: { ManualScoreTrackChunk: { StartTransform: C, Value: 3, Size: 10 } } }
)");
  const auto& track = The<ManualScoreTrackController>();
  // The chunks lie end to end: A from 0 to 5, B to 10, going by its z scale as it names no Size,
  // and C to 20. A border belongs to the chunk before it, places before the start count as A, and
  // past the end the score is -1.
  for (const auto& [z, score] : {std::pair(-3.f, 1.f), {4.f, 1.f}, {5.f, 1.f}, {7.f, 2.f}, {20.f, 3.f}, {21.f, -1.f}})
    EXPECT_EQ(track.GetScoreForPosition({0, 0, z}), score) << z;
  EXPECT_FLOAT_EQ(ManualScoreTrackController::DistanceOfPointToLine({3, 4, 0}, {0, 0, 0}, {9, 0, 0}), 4);
  EXPECT_FLOAT_EQ(ManualScoreTrackController::DistanceOfPointToLineStart({3, 4, 0}, {0, 0, 0}, {9, 0, 0}), 3);
}

}  // namespace
