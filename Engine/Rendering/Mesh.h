#pragma once

#include <memory>
#include <span>
#include <string>
#include <vector>

#include "Engine/Content/Asset.h"
#include "Engine/Math/Color.h"
#include "Engine/Math/Geometry.h"
#include "Engine/Math/Matrix.h"

namespace engine {

struct MeshBuffers;  // a mesh's copy on the graphics card

enum class MeshKind { Box, Sphere, Capsule, Cylinder, Cone, Plane, Quad, Torus };

// A pose that a skinned mesh can be drawn towards: how far each vertex moves at weight 100.
struct BlendShape {
  std::string Name;
  std::vector<Vector3> Offsets;
};

// What some vertices of a skinned mesh follow. Their places count from it.
struct MeshBone {
  std::string Name;  // of an object below the renderer; none is the renderer's own
  Bounds Reach;      // of its vertices
};
struct VertexBinding {
  unsigned char Bone = 0;
  bool KeepsColor = false;  // whatever the material's: eyes stay white in a red figure
};

// A surface of triangles. In content an .obj file, or a shape:
//
//   Mesh: { shape: Box, size: [2, 1, 1] }    # Box, Sphere, Capsule, Cylinder, Cone, Plane, Quad or Torus
//   Mesh: { vertices: [[0, 0, 0], [0, 1, 0], [1, 0, 0]], triangles: [0, 1, 2] }
//   Mesh: { shapes: [{ shape: Sphere, at: [0, 0.2, 0] }, ...] }    # or a figure's `parts`: see Docs/Looks.md
//
// A triangle's front is where (second - first) x (third - first) points. Lists of normals and the like may be empty;
// else they hold one entry for each vertex. Meshes that were copied from each other share their memory until one is
// changed.
class Mesh final : public Asset {
 public:
  const std::vector<Vector3>& GetVertices() const { return _data->vertices; }
  const std::vector<int>& GetTriangles(int submesh = 0) const;  // three vertices for each; none past the last submesh
  const std::vector<Vector3>& GetNormals() const { return _data->normals; }
  const std::vector<Vector4>& GetTangents() const { return _data->tangents; }  // w is 1 or -1, the bitangent's side
  const std::vector<Vector2>& GetUvs() const { return _data->uvs; }
  const std::vector<Color>& GetColors() const { return _data->colors; }
  const std::vector<BlendShape>& GetBlendShapes() const { return _data->blendShapes; }
  const std::vector<MeshBone>& GetBones() const { return _data->bones; }  // none in a mesh that is stiff
  int GetVertexCount() const { return static_cast<int>(_data->vertices.size()); }
  int GetSubmeshCount() const { return static_cast<int>(_data->triangles.size()); }  // each has a material of its own
  const Bounds& GetBounds() const;                                                   // always those of the vertices now

  // Vertices come before the triangles that use them: a list that would leave a triangle without its vertex is refused
  // with a line in the log. To refill a mesh with less, clear it first.
  void SetVertices(std::vector<Vector3> vertices);
  void SetTriangles(std::vector<int> triangles, int submesh = 0);
  void SetNormals(std::vector<Vector3> normals) { Change().normals = std::move(normals); }
  void SetUvs(std::vector<Vector2> uvs) { Change().uvs = std::move(uvs); }
  void SetColors(std::vector<Color> colors) { Change().colors = std::move(colors); }
  void AddBlendShape(BlendShape shape) { Change().blendShapes.push_back(std::move(shape)); }
  void Clear();

  void RecalculateNormals();   // smooth where triangles share a vertex
  void RecalculateTangents();  // from normals and texture coordinates

  Ref<Mesh> Copy() const;
  Ref<Mesh> Posed(std::span<const Matrix4> bones) const;  // a stiff copy, with each of its bones placed so
  unsigned GetVersion() const { return _data->version; }  // another one after every change

  struct Part {
    Ref<engine::Mesh> Mesh;
    Matrix4 Placement;
    int Submesh = 0;  // of the whole, which takes all of this part's
  };
  static Ref<Mesh> Combine(std::span<const Part> parts);

  // Shapes about their middle, as large as the size along each axis. Cylinders, cones and capsules stand upright; a
  // plane lies and faces up, a quad stands and faces back, towards a camera that looks forward; a torus lies, as thick
  // as it is high. Those of the same size share their memory.
  static Ref<Mesh> Of(MeshKind shape, const Vector3& size);
  static Ref<Mesh> Box(const Vector3& size = Vector3::One) { return Of(MeshKind::Box, size); }
  static Ref<Mesh> Sphere(float radius = 0.5f) { return Of(MeshKind::Sphere, Vector3::One * (2 * radius)); }
  static Ref<Mesh> Capsule(float radius = 0.5f, float height = 2) {  // with both ends
    return Of(MeshKind::Capsule, {2 * radius, height, 2 * radius});
  }
  static Ref<Mesh> Cylinder(float radius = 0.5f, float height = 1) {
    return Of(MeshKind::Cylinder, {2 * radius, height, 2 * radius});
  }
  static Ref<Mesh> Cone(float radius = 0.5f, float height = 1) {
    return Of(MeshKind::Cone, {2 * radius, height, 2 * radius});
  }
  static Ref<Mesh> Plane(const Vector2& size = {10, 10}) { return Of(MeshKind::Plane, {size.x, 0, size.y}); }
  static Ref<Mesh> Quad(const Vector2& size = Vector2::One) { return Of(MeshKind::Quad, {size.x, size.y, 0}); }
  static Ref<Mesh> Torus(float radius = 0.5f, float thickness = 0.2f) {  // the radius reaches to the outer edge
    return Of(MeshKind::Torus, {2 * radius, thickness, 2 * radius});
  }

  void Read(const ContentNode& node, ContentReader& reader) override;
  ASSET(Mesh, Asset)

 private:
  friend class Graphics;
  struct Data {
    std::vector<Vector3> vertices, normals;
    std::vector<Vector4> tangents;
    std::vector<Vector2> uvs;
    std::vector<Color> colors;
    std::vector<std::vector<int>> triangles{1};
    std::vector<BlendShape> blendShapes;
    std::vector<MeshBone> bones;
    std::vector<VertexBinding> bindings;
    int highestIndex = -1;
    mutable Bounds bounds;
    mutable bool hasBounds = false;
    unsigned version = 0;
    std::shared_ptr<MeshBuffers> buffers;
  };
  Data& Change();
  void ReadSurface(const ContentNode& node, ContentReader& reader);
  void ReadParts(const ContentNode& node, ContentReader& reader);

  std::shared_ptr<Data> _data = std::make_shared<Data>();
};

}  // namespace engine
