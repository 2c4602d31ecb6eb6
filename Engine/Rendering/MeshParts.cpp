/*
 * Turns a content list of shapes into one coloured mesh with at most two submeshes. ReadMeshParts
 * takes the entries in order: the settings are read into a ShapePart, MakePartMesh builds one mesh
 * from them, and a MeshJoiner adds that mesh once for each place in the entry's rows and spokes.
 * The joiner numbers vertices across all it was given and hands its lists over at the end, so the
 * target mesh stays as it was until the last entry is read. Shapes get their full size when they
 * are made, so the placements used here only turn and move them.
 */
#include "Engine/Rendering/MeshParts.h"

#include <algorithm>
#include <cmath>

#include "Engine/Content/ContentNode.h"
#include "Engine/Math/Quaternion.h"
#include "Engine/Scene/Scene.h"

namespace engine {

// Copies just the vertices that the submesh uses, each once per call: `moved` maps an old index to
// the new one and holds -1 until the vertex is copied. Two calls share no vertices, so parts that
// touch keep their own normals and colours.
void MeshJoiner::Add(const Mesh& mesh, int submesh, const Matrix4& placement, const Color& color, int toSubmesh) {
  if (toSubmesh >= std::ssize(_triangles)) _triangles.resize(toSubmesh + 1);
  // Normals need the inverse transpose, as under an uneven scale the plain matrix would tilt them
  // off their surface.
  const Matrix4 turned = placement.Inverse().Transposed();
  std::vector<int> moved(mesh.GetVertices().size(), -1);
  for (const int index : mesh.GetTriangles(submesh)) {
    if (moved[index] < 0) {
      moved[index] = static_cast<int>(_vertices.size());
      _vertices.push_back(placement.TransformPoint(mesh.GetVertices()[index]));
      _normals.push_back(mesh.GetNormals().empty() ? Vector3::Up
                                                   : turned.TransformVector(mesh.GetNormals()[index]).Normalized());
      _uvs.push_back(mesh.GetUvs().empty() ? Vector2() : mesh.GetUvs()[index]);
      _colors.push_back(mesh.GetColors().empty() ? color : mesh.GetColors()[index] * color);
    }
    _triangles[toSubmesh].push_back(moved[index]);
  }
}

// Moves the lists out, so it belongs after the last Add. Vertices go in first because SetTriangles
// needs them there.
void MeshJoiner::MoveInto(Mesh& mesh) {
  mesh.Clear();
  mesh.SetVertices(std::move(_vertices));
  mesh.SetNormals(std::move(_normals));
  mesh.SetUvs(std::move(_uvs));
  mesh.SetColors(std::move(_colors));
  for (int i = 0; i < std::ssize(_triangles); ++i) mesh.SetTriangles(std::move(_triangles[i]), i);
}

namespace {

struct ShapePart {
  MeshKind shape = MeshKind::Box;
  Vector3 size = Vector3::One;
  Vector3 at;
  Quaternion turn = Quaternion::Identity;
  Color color = Color::White;
  float shade = 1;
  int sides = 0;
  float rough = 0;
  Vector2 top = Vector2::One;
  float round = 0;
  Vector3Int repeat{1, 1, 1};
  Vector3 step;
  int around = 1;
};

ShapePart ReadShapePart(const ContentNode& node, ContentReader& reader) {
  if (!node.IsMap()) node.Fail("expected a part like `{ shape: Box, size: [1, 1, 1] }`");
  ShapePart part;
  for (const ContentNode& item : node.Items) {
    // Tells whether the key fitted, so that the chain below stops at the first match and an
    // unknown key ends in Fail.
    const auto take = [&]<class T>(std::string_view key, T& value) {
      if (item.Key == key) Value<T>::Read(value, item, reader);
      return item.Key == key;
    };
    if (item.Key == "size" && item.IsText()) {
      part.size = Vector3::One * item.ToFloat();
    } else if (!(take("shape", part.shape) || take("size", part.size) || take("at", part.at) ||
                 take("turn", part.turn) || take("color", part.color) || take("shade", part.shade) ||
                 take("sides", part.sides) || take("rough", part.rough) || take("top", part.top) ||
                 take("round", part.round) || take("repeat", part.repeat) || take("step", part.step) ||
                 take("around", part.around))) {
      item.Fail("no setting `" + item.Key + "` of a mesh's part");
    }
  }
  // Checked after the loop, since `sides` may be listed before `shape`. Zero, the default, asks
  // for a smooth shape.
  const bool canHaveSides =
      part.shape == MeshKind::Sphere || part.shape == MeshKind::Cylinder || part.shape == MeshKind::Cone;
  if (part.sides != 0 && (part.sides < 3 || !canHaveSides))
    node.Fail("`sides` are three or more, of a sphere, cylinder or cone");
  return part;
}

// A shape with flat faces, in a cube of size 1: the corners of its triangles.
std::vector<Vector3> MakeFacets(MeshKind shape, int sides) {
  std::vector<Vector2> outline{{0, -0.5f}};  // distance from the axis, height
  if (shape == MeshKind::Sphere) {
    // Half as many bands as sides keeps the facets roughly square: 7 sides give 4 bands, with 3
    // rings between the poles.
    const int rings = std::max(2, (sides + 1) / 2);
    for (int ring = 1; ring < rings; ++ring)
      outline.push_back(Vector2(std::sin(Pi * ring / rings), -std::cos(Pi * ring / rings)) / 2);
  } else {
    outline.push_back({0.5f, -0.5f});
    if (shape == MeshKind::Cylinder) outline.push_back({0.5f, 0.5f});
  }
  outline.push_back({0, 0.5f});

  const auto corner = [&](std::size_t ring, int side) {
    // The wrap gives the last side exactly the first corner's numbers, so the seam closes.
    const float angle = 2 * Pi * (side % sides) / sides;
    return Vector3(std::cos(angle) * outline[ring].x, outline[ring].y, std::sin(angle) * outline[ring].x);
  };
  std::vector<Vector3> corners;
  for (std::size_t low = 0, high = 1; high < outline.size(); ++low, ++high)
    for (int side = 0; side < sides; ++side) {
      // Next to the axis one of a side's two triangles would have no area and is left out. A
      // cylinder of 7 sides has 1 + 2 + 1 for each side, 28 in all.
      if (outline[high].x > 0)
        corners.insert(corners.end(), {corner(low, side), corner(high, side), corner(high, side + 1)});
      if (outline[low].x > 0)
        corners.insert(corners.end(), {corner(low, side), corner(high, side + 1), corner(low, side + 1)});
    }
  return corners;
}

Ref<Mesh> MakeFacetedShape(const ShapePart& part) {
  std::vector<Vector3> corners = MakeFacets(part.shape, part.sides);
  std::vector<int> triangles;
  for (Vector3& corner : corners) {
    // By its place alone, so that faces which meet there stay together.
    const float chance = Dot(corner, {127.1f, 311.7f, 74.7f}) + part.size.x * 17;
    corner =
        Scale(corner, part.size) + Vector3(std::sin(chance), std::sin(chance * 2), std::sin(chance * 3)) * part.rough;
    // Triangles share no vertices here, which is why RecalculateNormals in MakePartMesh gives flat
    // faces.
    triangles.push_back(static_cast<int>(triangles.size()));
  }
  const Ref<Mesh> mesh = Make<Mesh>();
  mesh->SetVertices(std::move(corners));
  mesh->SetTriangles(std::move(triangles));
  return mesh;
}

// Each face is drawn in from its edges; the slants between the faces take their normals, and so look round.
Ref<Mesh> MakeRoundedBox(const Vector3& size, float round) {
  std::vector<Vector3> vertices, normals;
  for (int corner = 0; corner < 8; ++corner) {
    const Vector3 way(corner & 1 ? 1.f : -1.f, corner & 2 ? 1.f : -1.f, corner & 4 ? 1.f : -1.f);
    for (int axis = 0; axis < 3; ++axis) {
      Vector3 normal;
      normal[axis] = way[axis];
      // Vertex 3 * corner + axis belongs to the face across that axis. With size 1 and round 0.1,
      // corner 7 has (0.5, 0.4, 0.4) for x: at full reach along its normal, drawn in along the
      // other two.
      vertices.push_back(Scale(way, size / 2 - Vector3::One * round) + normal * round);
      normals.push_back(normal);
    }
  }
  std::vector<int> triangles;
  const auto addTriangle = [&](int a, int b, int c) {
    // The box is convex about the origin, so a triangle faces out if its normal points the same
    // way as its first vertex. Callers may list corners in either direction.
    const bool facesOut = Dot(Cross(vertices[b] - vertices[a], vertices[c] - vertices[a]), vertices[a]) > 0;
    triangles.insert(triangles.end(), {a, facesOut ? b : c, facesOut ? c : b});
  };
  const auto addQuad = [&](int a, int b, int c, int d) {
    addTriangle(a, b, c);
    addTriangle(a, c, d);
  };
  for (int corner = 0; corner < 8; ++corner) {
    addTriangle(3 * corner, 3 * corner + 1, 3 * corner + 2);
    for (int axis = 0; axis < 3; ++axis) {
      const int u = (axis + 1) % 3, v = (axis + 2) % 3;
      const auto at = [&](int further, int face) { return 3 * (corner | further) + face; };
      // Meets each edge once, from the end whose bit for this axis is 0. For corner 0 and axis 0
      // the strip is 1, 2, 5, 4, between the faces of y and z.
      if (!(corner & 1 << axis)) addQuad(at(0, u), at(0, v), at(1 << axis, v), at(1 << axis, u));
      if (!(corner & (1 << u | 1 << v)))
        addQuad(at(0, axis), at(1 << u, axis), at(1 << u | 1 << v, axis), at(1 << v, axis));
    }
  }
  const Ref<Mesh> mesh = Make<Mesh>();
  mesh->SetVertices(std::move(vertices));
  mesh->SetTriangles(std::move(triangles));
  mesh->SetNormals(std::move(normals));
  return mesh;
}

Ref<Mesh> MakePartMesh(const ShapePart& part) {
  const bool isRounded = part.shape == MeshKind::Box && part.round > 0;
  const Ref<Mesh> mesh = isRounded        ? MakeRoundedBox(part.size, part.round)
                         : part.sides > 0 ? MakeFacetedShape(part)
                                          : Mesh::Of(part.shape, part.size);
  const bool isTapered = part.top != Vector2::One && part.size.y > 0;
  if (isTapered) {
    std::vector<Vector3> vertices = mesh->GetVertices();
    for (Vector3& vertex : vertices) {
      // 0 at the bottom and 1 at the top. With `top: [0, 1]`, a vertex at half height keeps half
      // its x and all of its z.
      const float height = vertex.y / part.size.y + 0.5f;
      vertex = Scale(vertex, {Lerp(1.f, part.top.x, height), 1, Lerp(1.f, part.top.y, height)});
    }
    mesh->SetVertices(std::move(vertices));
  }
  // A rounded box keeps the normals it was made with even when tapered: its slants share vertices
  // with the faces, and averaging would bend the shading of the flat sides.
  if (!isRounded && (isTapered || part.sides > 0)) mesh->RecalculateNormals();
  return mesh;
}

}  // namespace

void ReadMeshParts(Mesh& mesh, const ContentNode& parts, ContentReader& reader) {
  MeshJoiner joiner;
  for (std::size_t i = 0; i < CountItems(parts); ++i) {
    const ContentNode& node = ItemAt(parts, i);
    const ShapePart part = ReadShapePart(node, reader);
    const Ref<Mesh> shape = MakePartMesh(part);
    const Color color = part.color * Color(part.shade, part.shade, part.shade);
    const auto [columns, floors, rows] = part.repeat;
    for (int n = 0; n < columns * floors * rows; ++n) {
      // Counts x fastest, then y, then z, centred on zero. For `repeat: [3, 2, 1]`, n = 4 is
      // column 1 on floor 1, so the cell is (0, 0.5, 0).
      const Vector3 cell(n % columns - (columns - 1) / 2.f, n / columns % floors - (floors - 1) / 2.f,
                         n / (columns * floors) - (rows - 1) / 2.f);
      const Matrix4 placement = Matrix4::Placement(part.at + Scale(cell, part.step), part.turn, Vector3::One);
      for (int spoke = 0; spoke < part.around; ++spoke)
        joiner.Add(*shape, 0, Matrix4::Rotation(Quaternion::Euler(0, 360.f * spoke / part.around, 0)) * placement,
                   color, node.Find("color") ? 1 : 0);
    }
  }
  joiner.MoveInto(mesh);
}

}  // namespace engine
