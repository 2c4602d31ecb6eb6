/*
 * Checks the noise on its own, then the components that build or bend meshes: combining, breathing
 * with the noise, denting, and filling a grid with chunks. The component tests open a small scene
 * written in place, find the component in it and then call it or let frames run. Two of them keep
 * the mesh from before, since the component must work on a copy.
 */
#include "Engine/Rendering/Renderer.h"
#include "Tests/Geometry/Meshes.h"
#include "Tests/Play.h"
#include "ZidFramework/Geometry/MeshDeformers.h"
#include "ZidFramework/Geometry/VoxelGrid3D.h"

using engine::Vector3;

class Deformers : public Play {};

TEST(SimplexNoise, IsSmoothSeededAndCentred) {
  // Without a seed the noise equals that of 0x01010101 at each point tried; the one seeded with 1
  // needs to differ just once.
  const Noise noise, same(0x01010101), other(1);
  EXPECT_EQ(noise.Evaluate({}), 0);
  float lowest = 0, highest = 0;
  bool differs = false;
  for (int i = 0; i < 2000; ++i) {
    const Vector3 point(i * 0.37f - 300, i * 0.11f, 50 - i * 0.29f);
    const float value = noise.Evaluate(point);
    EXPECT_EQ(value, same.Evaluate(point));
    EXPECT_NEAR(value, noise.Evaluate(point + Vector3(0.001f, 0, 0)), 0.02f) << i;
    differs |= value != other.Evaluate(point);
    lowest = std::min(lowest, value);
    highest = std::max(highest, value);
  }
  EXPECT_TRUE(differs);
  EXPECT_TRUE(lowest < -0.7f && lowest >= -1.1f) << lowest;
  EXPECT_TRUE(highest > 0.7f && highest <= 1.1f) << highest;
}

TEST_F(Deformers, MergeChildrenIntoOneMesh) {
  Open(R"(
All:
  components: { MeshFilter: {}, MeshCombineController: {} }
  children:
    Left: { at: [-2, 0, 0], components: { MeshFilter: { Mesh: { shape: Box } } } }
    Right: { at: [2, 0, 0], components: { MeshFilter: { Mesh: { shape: Box } } } }
)");
  const auto controller = engine::FindInScenes<MeshCombineController>();
  controller->Combine(false);
  const auto mesh = controller->Find<engine::MeshFilter>()->Mesh;
  EXPECT_TRUE(Near(mesh->GetBounds().Size(), {5, 1, 1}));
  EXPECT_NEAR(VolumeOf(*mesh), 2, 1e-4);
  EXPECT_FALSE(engine::FindObject("All")->GetTransform().FindChild("Left")->IsOnActiveObject());
  EXPECT_TRUE(controller->IsOnActiveObject());

  controller->Find<engine::MeshFilter>()->Mesh = engine::Make<engine::Mesh>();
  controller->Find<engine::MeshFilter>()->Mesh->SetVertices(std::vector<Vector3>(65536));
  controller->Combine(false);
  EXPECT_TRUE(Logged.Has("Cannot combine meshes"));
}

TEST_F(Deformers, BreatheWithTheNoise) {
  Open("Ball: { components: { MeshFilter: { Mesh: { shape: Sphere } }, Mesh3DNoise: { Depth: 1, MeshScale: 2 } } }");
  const auto noise = engine::FindInScenes<Mesh3DNoise>();
  const auto rest = noise->MeshFilter->Mesh;
  Frames(1);
  const std::vector<Vector3> first = noise->Mesh->GetVertices();
  float least = 9, most = 0;
  for (const Vector3& vertex : first) {
    least = std::min(least, vertex.Length());
    most = std::max(most, vertex.Length());
  }
  // Radius 0.5 times MeshScale 2 gives 1, and the noise lifts a vertex by up to Depth more, so
  // lengths run from about 1 to 2. The spread shows that the sphere does not merely grow evenly.
  EXPECT_TRUE(least >= 0.95f && most <= 2.1f && most - least > 0.3f) << least << " to " << most;
  EXPECT_TRUE(Near(rest->GetBounds().Size(), {1, 1, 1}, 0.01f));  // others show it as it was
  Frames(1);
  // The shape follows the place of the object, not the time: standing still keeps it, moving
  // changes it.
  EXPECT_EQ(noise->Mesh->GetVertices(), first);
  noise->Transform->SetPosition({5, 0, 0});
  Frames(1);
  EXPECT_NE(noise->Mesh->GetVertices(), first);
}

TEST_F(Deformers, KeepTheirDentsUntilReset) {
  Open(R"(
Box:
  at: [10, 0, 0]
  components: { MeshFilter: { Mesh: { shape: Box } }, DeformMeshInsideSphereController: { MeshFilter: . } }
)");
  const auto controller = engine::FindInScenes<DeformMeshInsideSphereController>();
  const auto original = controller->MeshFilter->Mesh;
  // In the box's own space the centre is at (0.5, 0.5, 1). Only the corner at (0.5, 0.5, 0.5) lies
  // within 0.6 of it; the next ones are about 1.1 away, so the bounds stay as they were.
  controller->Deform({10.5f, 0.5f, 1}, 0.6f);
  const auto corners = [&] { return controller->MeshFilter->Mesh->GetBounds().Min().z; };
  EXPECT_EQ(corners(), -0.5f);
  EXPECT_NEAR(controller->MeshFilter->Mesh->GetBounds().Max().z, 0.5f, 1e-5);
  int dented = 0;
  for (const Vector3& vertex : controller->MeshFilter->Mesh->GetVertices())
    dented += Near(vertex, {0.5f, 0.5f, 0.3f}) ? 1 : 0;  // from 0.5 away from the centre to 0.7
  // A box corner is three vertices, one for each face that meets there, and all have to move
  // together or the mesh would split open.
  EXPECT_EQ(dented, 3);
  controller->ResetDeform();
  // The same mesh object is back, not an equal one, so the dent was made in a copy.
  EXPECT_EQ(controller->MeshFilter->Mesh, original);
  controller->Deform({10, 0, 0}, 0.1f);
  EXPECT_EQ(controller->MeshFilter->Mesh->GetVertices(), original->GetVertices());
}

TEST_F(Deformers, VoxelGridsStandOnTheirPlace) {
  Open(R"(
Grid:
  at: [1, 2, 3]
  components: { VoxelGrid3DController: { VoxelTemplate: Chunk } }
Chunk: { components: { VoxelGrid3DChunk: { OnInvisible: [ { target: Grid, call: SetEnabled, with: false } ] } } }
)");
  const auto grid = engine::FindInScenes<VoxelGrid3DController>();
  grid->Setup();
  // The chunks fill 5 by 2 by 5 places, 1 apart, centred on the grid in x and z but standing on it
  // in y: from -2 to 2 around x 1, and 0.5 and 1.5 above y 2. The content bounds reach half a
  // chunk further.
  ASSERT_EQ(grid->ChunkInstanceList.size(), 50u);
  EXPECT_TRUE(Near(grid->ChunkInstanceList[0]->GetTransform().GetPosition(), {-1, 2.5f, 1}));
  EXPECT_TRUE(Near(grid->ChunkInstanceList[49]->GetTransform().GetPosition(), {3, 3.5f, 5}));
  EXPECT_TRUE(Near(grid->GetMinContentBound(), {-1.5f, 2, 0.5f}));
  EXPECT_TRUE(Near(grid->GetMaxContentBound(), {3.5f, 4, 5.5f}));
  grid->ChunkInstanceList[0]->SetVisible(false);
  EXPECT_FALSE(grid->ChunkInstanceList[0]->IsOnActiveObject());
  grid->Unsetup(false);
  Frames(1);
  EXPECT_TRUE(grid->ChunkInstanceList.empty());
  EXPECT_EQ(grid->GetTransform().GetChildCount(), 0);
}
