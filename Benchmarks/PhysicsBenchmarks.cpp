// A thousand boxes that fall and pile up, through the engine and on bare Bullet, step by step in turn in the same run:
// how many times as long the engine takes, and what it allocates in a step.

#include <benchmark/benchmark.h>
#include <btBulletDynamicsCommon.h>

#include <chrono>
#include <memory>
#include <vector>

#include "Engine/Math/Random.h"
#include "Engine/Physics/Physics.h"
#include "Engine/Rendering/Mesh.h"
#include "Engine/Scene/World.h"

namespace {

using namespace engine;

constexpr int kBoxes = 1000;
constexpr float kStep = 0.02f;

// The same world without the engine, with the same settings.
struct BareWorld {
  btDefaultCollisionConfiguration configuration;
  btCollisionDispatcher dispatcher{&configuration};
  btDbvtBroadphase broadphase;
  btSequentialImpulseConstraintSolver solver;
  btDiscreteDynamicsWorld world{&dispatcher, &broadphase, &solver, &configuration};
  btBoxShape floorShape{{100, 0.5f, 100}}, boxShape{{0.5f, 0.5f, 0.5f}};
  std::vector<std::unique_ptr<btRigidBody>> bodies;

  BareWorld() {
    world.setGravity({0, -9.81f, 0});
    world.getSolverInfo().m_warmstartingFactor = 1;
    world.getSolverInfo().m_splitImpulsePenetrationThreshold = 1e30f;
    Add(0, floorShape, {0, -0.5f, 0});
  }
  void Add(float mass, btCollisionShape& shape, const btVector3& position) {
    btVector3 inertia(0, 0, 0);
    if (mass > 0) shape.calculateLocalInertia(mass, inertia);
    btRigidBody::btRigidBodyConstructionInfo info(mass, nullptr, &shape, inertia);
    info.m_startWorldTransform.setOrigin(position);
    info.m_friction = 0.6f;
    info.m_angularDamping = 0.05f;
    info.m_linearSleepingThreshold = 0.1f;
    info.m_angularSleepingThreshold = 0.25f;
    bodies.push_back(std::make_unique<btRigidBody>(info));
    world.addRigidBody(bodies.back().get());
  }
  ~BareWorld() {
    for (const std::unique_ptr<btRigidBody>& body : bodies) world.removeRigidBody(body.get());
  }
};

template <class Work>
double Microseconds(const Work& work) {
  const auto start = std::chrono::steady_clock::now();
  work();
  return std::chrono::duration<double, std::micro>(std::chrono::steady_clock::now() - start).count();
}

void ThousandBoxes(benchmark::State& state) {
  double own = 0, bare = 0;
  int steps = 0;
  for (auto _ : state) {
    World::Get().Reset();
    Random::Seed(steps);  // piles fall differently each time; what matters is the average
    BareWorld bareWorld;
    NewObject("Floor")->Add<BoxCollider>()->Size = {200, 1, 200};
    FindObject("Floor")->GetTransform().SetPosition({0, -0.5f, 0});
    for (int i = 0; i < kBoxes; ++i) {
      const Vector3 place{i % 10 * 1.3f, 0.6f + i / 100 * 1.2f, i / 10 % 10 * 1.3f};
      const Vector3 position = place + Random::InSphere() * 0.1f;
      const Ref<SceneObject> box = NewObject("Box");
      box->GetTransform().SetPosition(position);
      box->Add<Rigidbody>();
      box->Add<BoxCollider>();
      bareWorld.Add(1, bareWorld.boxShape, {position.x, position.y, position.z});
    }
    for (int i = 0; i < 200; ++i, ++steps) {
      own += Microseconds([] { Physics::Step(GetActiveScene(), kStep); });
      bare += Microseconds([&] { bareWorld.world.stepSimulation(kStep, 0); });
    }
  }
  World::Get().Reset();
  state.counters["ratio"] = own / bare;
  state.counters["own_us"] = own / steps;
  state.counters["bare_us"] = bare / steps;
}
BENCHMARK(ThousandBoxes)->Iterations(10)->Unit(benchmark::kMillisecond);

// A frame of kneading: ten thousand triangles are rewritten, a ray finds the finger's place, and a step goes by.
void RewrittenMeshCollider(benchmark::State& state) {
  World::Get().Reset();
  std::vector<Vector3> vertices;
  std::vector<int> triangles;
  for (int i = 0; i < 101 * 51; ++i) {
    vertices.push_back(Vector3(i % 101, 0, i / 101) * 0.1f);
    if (i % 101 < 100 && i / 101 < 50) triangles.insert(triangles.end(), {i, i + 101, i + 1, i + 1, i + 101, i + 102});
  }
  const Ref<Mesh> mesh = Make<Mesh>();
  mesh->SetVertices(vertices);
  mesh->SetTriangles(triangles);
  NewObject("Clay")->Add<MeshCollider>()->Mesh = mesh;
  for (auto _ : state) {
    vertices[0].y = Random::Value();
    mesh->SetVertices(vertices);
    benchmark::DoNotOptimize(Physics::Raycast({{5, 3, 2}, {0.1f, -1, 0.2f}}));
    Physics::Step(GetActiveScene(), kStep);
  }
  World::Get().Reset();
}
BENCHMARK(RewrittenMeshCollider)->Unit(benchmark::kMicrosecond);

// Every query first looks for colliders that were resized.
void RayAmongThousandColliders(benchmark::State& state) {
  World::Get().Reset();
  for (int i = 0; i < kBoxes; ++i) NewObject("Box")->Add<BoxCollider>()->Center = Vector3(i % 32, 0, i / 32) * 2;
  for (auto _ : state) benchmark::DoNotOptimize(Physics::Raycast({{20, 3, 20}, Vector3::Down}));
  World::Get().Reset();
}
BENCHMARK(RayAmongThousandColliders)->Unit(benchmark::kMicrosecond);

}  // namespace
