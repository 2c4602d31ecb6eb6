/*
 * Builds meshes from shapes, vertex lists, scene text and OBJ files, then judges them by measures
 * that don't depend on how the triangles are laid out: bounds, signed volume and the side their
 * normals face. Volume is measured from two different points where a surface must be closed, since
 * a hole makes the two results differ. Scenes are opened from text through the fixture, which also
 * counts the errors that refused input logs.
 */
#include <filesystem>
#include <fstream>

#include "Engine/Content/Pack.h"
#include "Engine/Rendering/Mesh.h"
#include "Engine/Rendering/Renderer.h"
#include "Engine/Rendering/Slicing.h"
#include "Engine/Scene/Scene.h"
#include "Tests/Play.h"

using namespace engine;

namespace {

// Of a closed surface whose fronts are outside; with holes or wrong fronts it depends on where the mesh is.
float VolumeOf(const Mesh& mesh, const Vector3& from = {}) {
  // Each triangle spans a tetrahedron with the point `from`, counted positive if its front looks
  // away from that point and negative if it looks towards it, so the space outside the surface
  // cancels out.
  float volume = 0;
  for (int submesh = 0; submesh < mesh.GetSubmeshCount(); ++submesh) {
    const std::vector<int>& triangles = mesh.GetTriangles(submesh);
    for (std::size_t i = 0; i < triangles.size(); i += 3) {
      const auto corner = [&](std::size_t j) { return mesh.GetVertices()[triangles[i + j]] - from; };
      volume += Dot(corner(0), Cross(corner(1), corner(2))) / 6;
    }
  }
  return volume;
}

// That normals point to the front, as far as a round surface allows.
bool HasNormalsInFront(const Mesh& mesh) {
  const std::vector<int>& triangles = mesh.GetTriangles();
  for (std::size_t i = 0; i < triangles.size(); i += 3) {
    const auto corner = [&](std::size_t j) { return mesh.GetVertices()[triangles[i + j]]; };
    const Vector3 front = Cross(corner(1) - corner(0), corner(2) - corner(0));
    // A dot product of 0.5 allows 60 degrees between a corner's normal and the triangle's front.
    // Slivers with hardly any area are passed over, as their front has no reliable direction.
    for (int j = 0; j < 3; ++j)
      if (Dot(front.Normalized(), mesh.GetNormals()[triangles[i + j]]) < 0.5f && front.Length() > 1e-6f) return false;
  }
  return true;
}

}  // namespace

class Meshes : public Play {};

TEST_F(Meshes, ShapesAreClosedAndAsLargeAsAsked) {
  // The capsule is a cylinder of height 2 (1.5708) and a ball of radius 0.5 (0.5236), together
  // 2.0944. The torus has an outer radius of 1 and a tube 0.5 thick, so its ring radius is 0.75
  // and its tube radius 0.25: 2 * pi² * 0.75 * 0.0625 = 0.92528.
  const struct {
    Ref<Mesh> mesh;
    Vector3 size;
    float volume;  // 0 for flat ones
  } kCases[] = {
      {Mesh::Box({1, 2, 3}), {1, 2, 3}, 6},         {Mesh::Sphere(1), {2, 2, 2}, 4.18879f},
      {Mesh::Capsule(0.5f, 3), {1, 3, 1}, 2.0944f}, {Mesh::Cylinder(1, 2), {2, 2, 2}, 6.28319f},
      {Mesh::Cone(1, 3), {2, 3, 2}, 3.14159f},      {Mesh::Torus(1, 0.5f), {2, 0.5f, 2}, 0.92528f},
      {Mesh::Plane({4, 2}), {4, 0, 2}, 0},          {Mesh::Quad({4, 2}), {4, 2, 0}, 0},
  };
  for (const auto& [mesh, size, volume] : kCases) {
    SCOPED_TRACE(mesh->Name);
    EXPECT_LT(Distance(mesh->GetBounds().Size(), size), 0.001f);
    EXPECT_LT(mesh->GetBounds().Center.Length(), 0.001f);
    EXPECT_TRUE(HasNormalsInFront(*mesh));
    if (volume == 0) continue;
    EXPECT_NEAR(VolumeOf(*mesh), volume, volume * 0.04f);  // round things have corners
    EXPECT_NEAR(VolumeOf(*mesh, {5, 6, 7}), VolumeOf(*mesh), volume * 0.001f);
  }
}

TEST_F(Meshes, AreRebuiltWhilePlaying) {
  const Ref<Mesh> mesh = Make<Mesh>();
  // The fourth vertex belongs to no triangle but still counts for the bounds, hence the 9 below.
  mesh->SetVertices({{0, 0, 0}, {0, 0, 1}, {1, 0, 0}, {9, 0, 0}});
  mesh->SetTriangles({0, 1, 2});
  mesh->SetUvs({{0, 0}, {0, 1}, {1, 0}, {0, 0}});
  mesh->RecalculateNormals();
  mesh->RecalculateTangents();
  EXPECT_EQ(mesh->GetNormals()[0], Vector3::Up);
  // The texture's u grows along x, which is the tangent. Up crossed with x gives -z, while v grows
  // along +z, so the sign in w has to be -1.
  EXPECT_EQ(mesh->GetTangents()[0], Vector4(1, 0, 0, -1));
  EXPECT_EQ(mesh->GetBounds().Max().x, 9);

  // Both calls must be refused and leave the mesh as it was: two vertices are too few for the
  // triangle that uses index 2, and index 7 is beyond the four vertices there are.
  mesh->SetVertices({{0, 0, 0}, {0, 0, 1}});
  mesh->SetTriangles({0, 1, 7});
  EXPECT_EQ(Logged.Count(LogLevel::Error), 2);
  EXPECT_EQ(mesh->GetVertexCount(), 4);
  EXPECT_EQ(mesh->GetTriangles(), (std::vector{0, 1, 2}));

  // With the old triangles gone, the same two vertices are accepted, and the error count stays at
  // 2.
  mesh->Clear();
  mesh->SetVertices({{0, 0, 0}, {0, 0, 1}});
  EXPECT_EQ(mesh->GetBounds().Max(), Vector3(0, 0, 1));
  EXPECT_EQ(Logged.Count(LogLevel::Error), 2);
}

TEST_F(Meshes, CombineWithFrontsOutsideEvenWhenMirrored) {
  const Mesh::Part parts[] = {{Mesh::Box(), Matrix4::Translation({3, 0, 0})},
                              {Mesh::Box(), Matrix4::Scaling({-2, 1, 1})}};
  const Ref<Mesh> both = Mesh::Combine(parts);
  EXPECT_EQ(both->GetSubmeshCount(), 1);
  // A negative scale turns triangles inside out. Unless Combine turns them back, the mirrored box
  // counts as -2 and the sum is -1 instead of 1 + 2.
  EXPECT_NEAR(VolumeOf(*both), 3, 0.001f);
  EXPECT_TRUE(HasNormalsInFront(*both));
  EXPECT_EQ(both->GetBounds().Size(), Vector3(4.5f, 1, 1));
}

TEST_F(Meshes, PropsAndFiguresTakeTheSameEntries) {
  for (const std::string key : {"shapes", "parts"}) {
    SCOPED_TRACE(key);
    Open(key + ": { components: { MeshFilter: { Mesh: { " + key + R"(: [
      { shape: Box, at: [2, 0, 0], repeat: [1, 1, 3], step: [0, 0, 2], mirrored: true },
      { shape: Box, top: [0, 1], color: red } ] } } } })");
    const Mesh& mesh = *FindObject(key)->Find<MeshFilter>()->Mesh;
    // The first entry gives three boxes along z at x = 2 and three mirrored ones at x = -2, which
    // reach from -2.5 to 2.5. With the second entry's top narrowed to an edge, its volume is half
    // a box: 6 + 0.5 = 6.5.
    EXPECT_EQ(mesh.GetBounds().Size(), Vector3(5, 1, 5));
    EXPECT_EQ(mesh.GetSubmeshCount(), key == "shapes" ? 2 : 1);
    const Mesh::Part whole[] = {{mesh.Copy(), Matrix4::Identity}};
    EXPECT_NEAR(VolumeOf(*Mesh::Combine(whole)), 6.5f, 0.001f);
  }
}

TEST_F(Meshes, AreCutIntoClosedPieces) {
  const struct {
    Ref<Mesh> mesh;
    Plane plane;
    float share;  // of the positive piece
  } kCases[] = {
      {Mesh::Box(), Plane(Vector3::Up, {0, 0.25f, 0}), 0.25f},
      {Mesh::Box(), Plane(Vector3(1, 1, 1).Normalized(), {}), 0.5f},
      {Mesh::Sphere(), Plane(Vector3::Right, {}), 0.5f},
      {Mesh::Torus(1, 0.5f), Plane(Vector3::Up, {}), 0.5f},       // a ring's face, with a hole
      {Mesh::Torus(1, 0.5f), Plane(Vector3::Forward, {}), 0.5f},  // two faces
  };
  for (const auto& [mesh, plane, share] : kCases) {
    SCOPED_TRACE(mesh->Name);
    const auto [negative, positive] = Slice(*mesh, plane);
    // Stops here if a piece is null, since both are dereferenced below.
    ASSERT_TRUE(negative && positive);
    const float whole = VolumeOf(*mesh);
    EXPECT_NEAR(VolumeOf(*positive), whole * share, whole * 0.001f);
    EXPECT_NEAR(VolumeOf(*negative), whole * (1 - share), whole * 0.001f);
    // From another point the volume stays the same only if the cut has been covered, including the
    // torus's ring-shaped face and its two separate ones.
    EXPECT_NEAR(VolumeOf(*positive, {5, 6, 7}), whole * share, whole * 0.002f);
    EXPECT_NEAR(VolumeOf(*negative, {5, 6, 7}), whole * (1 - share), whole * 0.002f);
  }
  // The box ends at y = 0.5, so a plane at y = 2 leaves nothing on its positive side and that
  // piece is null.
  EXPECT_FALSE(Slice(*Mesh::Box(), Plane(Vector3::Up, {0, 2, 0})).Positive);
}

TEST_F(Meshes, ObjectsAreCutInTwo) {
  Open(R"(
Log:
  at: [0, 1, 0]
  turn: [0, 90, 0]
  components: { Sliceable: {}, MeshFilter: { Mesh: { shape: Box, size: [4, 1, 1] } }, MeshRenderer: {},
      BoxCollider: {} }
  children:
    Branch: { at: [1.5, 1, 0], components: { MeshFilter: { Mesh: { shape: Box } }, MeshRenderer: {} } }
)");
  const Ref<Sliceable> log = FindInScenes<Sliceable>();
  SliceResult result;
  // The log reaches from z = -2 to 2, so this plane misses it. The callback has to run before
  // Slice returns, because the result is read right after.
  log->Slice(Plane(Vector3::Forward, {0, 0, 5}), [&](const SliceResult& r) { result = r; });
  EXPECT_FALSE(result.IsSliced);
  // The log lies along the world's z, its end with the branch behind.
  log->Slice(Plane(Vector3::Forward, {0, 0, -0.5f}), [&](const SliceResult& r) { result = r; });
  ASSERT_TRUE(result.IsSliced);
  const auto boundsOf = [](const Ref<SceneObject>& piece) {
    // Starts from a real renderer's bounds, as empty ones at the origin would pull the origin in.
    Bounds bounds = piece->FindInChildren<MeshRenderer>()->GetBounds();
    for (const Ref<MeshRenderer>& renderer : piece->FindAllInChildren<MeshRenderer>())
      bounds.Encapsulate(renderer->GetBounds());
    return bounds;
  };
  // Cut at z = -0.5, the log leaves 2.5 metres in front and 1.5 behind. The branch lies wholly
  // behind and goes along uncut, which makes that piece 2 high.
  EXPECT_LT(Distance(boundsOf(result.Positive).Size(), {1, 1, 2.5f}), 0.001f);
  EXPECT_LT(Distance(boundsOf(result.Negative).Size(), {1, 2, 1.5f}), 0.001f);
  EXPECT_FALSE(log->Find<MeshRenderer>()->IsEnabled());
}

TEST_F(Meshes, AreReadFromFiles) {
  const std::string folder = testing::TempDir() + "MeshPack";
  std::filesystem::create_directories(folder);
  std::ofstream(folder + "/Pack.yaml") << "title: Meshes\n";
  // Counter-clockwise as seen from the front, in a right-handed world.
  std::ofstream(folder + "/Leaf.obj") << "v 0 0 0\nv -1 0 0\nv -1 0 1\nv 0 0 1\nvt 0 0\nvt 1 0\nvt 1 1\n"
                                         "usemtl a\nf 3/3 2/2 1/1\nusemtl b\nf -1 -2 1\n";
  std::ofstream(folder + "/Broken.obj") << "v 0 0 0\nf 1 2 3\n";
  Pack::Get().Open(folder);
  const Ref<Mesh> leaf = FindAsset<Mesh>("Leaf");
  ASSERT_TRUE(leaf);
  EXPECT_EQ(leaf->GetSubmeshCount(), 2);
  // The file's x of -1 arrives as 1, because x is negated on the way into the engine's left-handed
  // world. In the second face, -1 and -2 count back from the last vertex listed, so they mean the
  // fourth and third.
  EXPECT_EQ(leaf->GetBounds().Max(), Vector3(1, 0, 1));
  EXPECT_EQ(std::abs(leaf->GetNormals()[0].y), 1);
  // The broken file does no harm until it is asked for; then the error must name the file and the
  // line of the face.
  try {
    FindAsset<Mesh>("Broken");
    ADD_FAILURE();
  } catch (const ContentError& error) {
    EXPECT_NE(std::string(error.what()).find("Broken.obj:2: expected a corner that was listed before"),
              std::string::npos);
  }
  Pack::Get().Close();
}
