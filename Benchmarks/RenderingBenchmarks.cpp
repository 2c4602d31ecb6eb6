// What cameras see beside the bare test of as many boxes, and a picture of many things beside one of a single mesh with
// the same triangles, in the same run: each line prints how many times as long it takes.

#include <GLES3/gl3.h>
#include <benchmark/benchmark.h>

#include <chrono>
#include <vector>

#include "Engine/Rendering/Camera.h"
#include "Engine/Rendering/Drawing.h"
#include "Engine/Rendering/Picture.h"
#include "Engine/Rendering/Renderer.h"
#include "Engine/Scene/Scene.h"
#include "Engine/Scene/World.h"

namespace {

using namespace engine;

// Times the engine's work on a grid of boxes against a bare counterpart: its visibility update
// against a plain loop of box tests, and its picture of separate objects against one combined
// mesh. PlaceOf gives both sides the same places, so that the ratio compares equal scenes. Begin
// empties the shared World and adds the camera, so it must come before the renderers. Measure then
// times each side, and Report stores the results.
constexpr int kBoxes = 2000;

// Rows of 40, 0.4 apart, with boxes scaled to 0.3. Box 41 is the second in the second row: x is
// 0.4 - 8 = -7.6 and z is 0.4.
Matrix4 PlaceOf(int box) {
  return Matrix4::Placement({0.4f * static_cast<float>(box % 40) - 8, 0, 0.4f * static_cast<float>(box / 40)}, {},
                            Vector3::One * 0.3f);
}

Ref<Camera> Begin() {
  World::Get().Reset();
  NewScene("Boxes");
  const Ref<Camera> camera = NewObject("Camera")->Add<Camera>();
  camera->GetTransform().SetPositionAndRotation({0, 8, -10}, Quaternion::Euler(35, 0, 0));
  return camera;
}
void AddRenderer(const Ref<Mesh>& mesh, const Matrix4& place) {
  const Ref<SceneObject> object = NewObject("Box");
  object->GetTransform().SetPosition(place.GetPosition());
  // One number serves as the scale of all axes, which holds only for places without rotation and
  // with equal scales, such as those of PlaceOf and the identity.
  object->GetTransform().SetLocalScale(Vector3::One * place(0, 0));
  object->Add<MeshFilter>()->Mesh = mesh;
  object->Add<MeshRenderer>();
}
void AddBoxes() {
  const Ref<Mesh> box = Mesh::Box();
  for (int i = 0; i < kBoxes; ++i) AddRenderer(box, PlaceOf(i));
}

// Microseconds of the fastest of several rounds.
template <class Work>
double Measure(int rounds, const Work& work) {
  // More than any real round takes, so the first one replaces it. The minimum leaves out rounds
  // that the machine interrupted.
  double best = 1e30;
  while (rounds-- > 0) {
    const auto start = std::chrono::steady_clock::now();
    work();
    const std::chrono::duration<double, std::micro> spent = std::chrono::steady_clock::now() - start;
    best = std::min(best, spent.count());
  }
  return best;
}
void Report(benchmark::State& state, double own, double bare) {
  state.counters["ratio"] = own / bare;
  state.counters["own_us"] = own;
  state.counters["bare_us"] = bare;
}

void Visibility(benchmark::State& state) {
  const Ref<Camera> camera = Begin();
  AddBoxes();
  std::vector<Matrix4> places;
  // Worked out beforehand, so that the bare loop is timed for its tests and not for placing boxes.
  for (int i = 0; i < kBoxes; ++i) places.push_back(PlaceOf(i));
  const Bounds bounds = Mesh::Box()->GetBounds();
  double own = 0, bare = 0;
  for (auto _ : state) {
    own = Measure(500, [] { UpdateVisibility(); });
    bare = Measure(500, [&] {
      const ViewVolume volume = camera->GetViewVolume();
      int seen = 0;
      for (const Matrix4& place : places) seen += volume.Touches(bounds.Transformed(place));
      // Uses the count, or the compiler could drop the whole loop.
      benchmark::DoNotOptimize(seen);
    });
  }
  Report(state, own, bare);
  World::Get().Reset();
}
BENCHMARK(Visibility)->Iterations(1)->Unit(benchmark::kMillisecond);

void Picture(benchmark::State& state) {
  const auto draw = [] {
    DrawFrame();
    // Waits until the drawing is done; without it the time would cover little more than handing
    // over the commands.
    glFinish();
  };
  double own = 0, bare = 0;
  for (auto _ : state) {
    DrawInWindow(true);
    Begin();
    AddBoxes();
    own = Measure(20, draw);
    // Clears the 2000 separate boxes away, or they would be drawn along with the combined mesh.
    Begin();
    std::vector<Mesh::Part> parts;
    for (int i = 0; i < kBoxes; ++i) parts.push_back({Mesh::Box(), PlaceOf(i)});
    // The parts already carry their places, so the object itself stays at the origin with scale 1.
    AddRenderer(Mesh::Combine(parts), Matrix4::Identity);
    bare = Measure(20, draw);
    DrawInWindow(false);
  }
  Report(state, own, bare);
  World::Get().Reset();
}
BENCHMARK(Picture)->Iterations(1)->Unit(benchmark::kMillisecond);

}  // namespace
