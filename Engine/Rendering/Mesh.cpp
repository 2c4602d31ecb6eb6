#include "Engine/Rendering/Mesh.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <map>
#include <optional>

#include "Engine/Content/ContentNode.h"
#include "Engine/Platform/Log.h"
#include "Engine/Rendering/MeshParts.h"
#include "Engine/Scene/Scene.h"

namespace engine {

DESCRIBE(Mesh)

Mesh::Data& Mesh::Change() {
  if (_data.use_count() > 1) {
    _data = std::make_shared<Data>(*_data);
    _data->buffers = nullptr;
  }
  ++_data->version;
  return *_data;
}

const std::vector<int>& Mesh::GetTriangles(int submesh) const {
  static const std::vector<int> kNone;
  return submesh >= 0 && submesh < GetSubmeshCount() ? _data->triangles[submesh] : kNone;
}

const Bounds& Mesh::GetBounds() const {
  if (!_data->hasBounds) {
    _data->hasBounds = true;
    _data->bounds = {};
    if (!_data->vertices.empty()) {
      Vector3 min = _data->vertices[0], max = min;
      for (const Vector3& vertex : _data->vertices) {
        min = Min(min, vertex);
        max = Max(max, vertex);
      }
      _data->bounds = Bounds::FromMinMax(min, max);
    }
  }
  return _data->bounds;
}

void Mesh::SetVertices(std::vector<Vector3> vertices) {
  if (_data->highestIndex >= static_cast<int>(vertices.size())) {
    Log(LogLevel::Error, Join("Mesh: ", vertices.size(), " vertices are too few for its triangles"), this);
    return;
  }
  Data& data = Change();
  data.vertices = std::move(vertices);
  data.hasBounds = false;
}

void Mesh::SetTriangles(std::vector<int> triangles, int submesh) {
  const auto [lowest, highest] = std::minmax_element(triangles.begin(), triangles.end());
  if (!triangles.empty() && (*lowest < 0 || *highest >= GetVertexCount())) {
    const int wrong = *lowest < 0 ? *lowest : *highest;
    Log(LogLevel::Error, Join("Mesh: a triangle needs vertex ", wrong, " of ", GetVertexCount()), this);
    return;
  }
  if (triangles.size() % 3 != 0 || submesh < 0) {
    Log(LogLevel::Error, Join("Mesh: ", triangles.size(), " indices are no triangles"), this);
    return;
  }
  Data& data = Change();
  if (submesh >= GetSubmeshCount()) data.triangles.resize(submesh + 1);
  data.triangles[submesh] = std::move(triangles);
  data.highestIndex = -1;
  for (const std::vector<int>& indices : data.triangles)
    for (const int index : indices) data.highestIndex = std::max(data.highestIndex, index);
}

void Mesh::SetSubmeshCount(int count) { Change().triangles.resize(std::max(count, 0)); }

void Mesh::Clear() {
  const unsigned version = _data->version;
  std::shared_ptr<MeshBuffers> buffers = _data.use_count() == 1 ? std::move(_data->buffers) : nullptr;
  _data = std::make_shared<Data>();
  _data->version = version + 1;
  _data->buffers = std::move(buffers);
}

void Mesh::RecalculateNormals() {
  Data& data = Change();
  data.normals.assign(data.vertices.size(), Vector3());
  for (const std::vector<int>& triangles : data.triangles) {
    for (std::size_t i = 0; i + 2 < triangles.size(); i += 3) {
      const Vector3& first = data.vertices[triangles[i]];
      const Vector3 normal = Cross(data.vertices[triangles[i + 1]] - first, data.vertices[triangles[i + 2]] - first);
      for (int corner = 0; corner < 3; ++corner)
        data.normals[triangles[i + corner]] += normal;  // large ones count more
    }
  }
  for (Vector3& normal : data.normals) {
    const float length = normal.Length();
    normal = length > 0 ? normal / length : Vector3::Up;  // tiny triangles have normals too
  }
}

void Mesh::RecalculateTangents() {
  Data& data = Change();
  data.tangents.clear();
  if (data.uvs.size() < data.vertices.size() || data.normals.size() < data.vertices.size()) return;
  std::vector<Vector3> right(data.vertices.size()), up(data.vertices.size());
  for (const std::vector<int>& triangles : data.triangles) {
    for (std::size_t i = 0; i + 2 < triangles.size(); i += 3) {
      const int a = triangles[i], b = triangles[i + 1], c = triangles[i + 2];
      const Vector3 ab = data.vertices[b] - data.vertices[a], ac = data.vertices[c] - data.vertices[a];
      const Vector2 uvAb = data.uvs[b] - data.uvs[a], uvAc = data.uvs[c] - data.uvs[a];
      const float area = uvAb.x * uvAc.y - uvAc.x * uvAb.y;
      if (area == 0) continue;
      for (const int corner : {a, b, c}) {
        right[corner] += (ab * uvAc.y - ac * uvAb.y) / area;
        up[corner] += (ac * uvAb.x - ab * uvAc.x) / area;
      }
    }
  }
  data.tangents.resize(data.vertices.size());
  for (std::size_t i = 0; i < data.vertices.size(); ++i) {
    const Vector3& normal = data.normals[i];
    Vector3 tangent = ProjectOnPlane(right[i], normal).Normalized();
    if (tangent == Vector3::Zero) tangent = Cross(normal, std::abs(normal.y) < 0.9f ? Vector3::Up : Vector3::Right);
    data.tangents[i] = Vector4(tangent.Normalized(), Dot(Cross(normal, tangent), up[i]) < 0 ? -1.f : 1.f);
  }
}

Ref<Mesh> Mesh::Copy() const {
  Ref<Mesh> copy = Make<Mesh>();
  copy->Name = Name;
  copy->_data = _data;
  return copy;
}

Ref<Mesh> Mesh::Posed(std::span<const Matrix4> bones) const {
  Ref<Mesh> posed = Copy();
  Data& data = posed->Change();
  for (std::size_t i = 0; i < std::min(data.vertices.size(), data.bindings.size()); ++i) {
    const std::size_t bone = std::exchange(data.bindings[i].Bone, 0);
    if (bone >= bones.size()) continue;
    data.vertices[i] = bones[bone].TransformPoint(data.vertices[i]);
    if (i < data.normals.size()) data.normals[i] = bones[bone].TransformVector(data.normals[i]).Normalized();
  }
  data.bones.clear();
  data.blendShapes.clear();
  data.hasBounds = false;
  return posed;
}

Ref<Mesh> Mesh::Combine(std::span<const Part> parts) {
  Data all;
  std::vector<int>& triangles = all.triangles[0];
  const auto append = [&all](auto& list, const auto& more, const auto& missing) {
    if (more.empty() && list.empty()) return;
    const std::size_t start = all.vertices.size();  // the part's vertices come last, so these are the earlier ones
    list.resize(start, missing);
    list.insert(list.end(), more.begin(), more.end());
  };
  for (const Part& part : parts) {
    if (!part.Mesh) continue;
    const Data& from = *part.Mesh->_data;
    const int start = static_cast<int>(all.vertices.size());
    const Vector3 x(part.Placement.Columns[0]), y(part.Placement.Columns[1]), z(part.Placement.Columns[2]);
    const bool isMirrored = Dot(Cross(x, y), z) < 0;

    std::vector<Vector3> normals = from.normals;
    const Matrix4 turned = part.Placement.Inverse().Transposed();
    for (Vector3& normal : normals) normal = turned.TransformVector(normal).Normalized();
    std::vector<Vector4> tangents = from.tangents;
    for (Vector4& tangent : tangents)
      tangent = Vector4(part.Placement.TransformVector(Vector3(tangent)).Normalized(), tangent.w);
    append(all.normals, normals, Vector3::Up);
    append(all.tangents, tangents, Vector4(1, 0, 0, 1));
    append(all.uvs, from.uvs, Vector2());
    append(all.colors, from.colors, Color::White);
    for (const Vector3& vertex : from.vertices) all.vertices.push_back(part.Placement.TransformPoint(vertex));
    for (const std::vector<int>& indices : from.triangles)
      for (std::size_t i = 0; i + 2 < indices.size(); i += 3)
        for (const int corner : {0, isMirrored ? 2 : 1, isMirrored ? 1 : 2})
          triangles.push_back(start + indices[i + corner]);
  }
  if (!all.normals.empty()) all.normals.resize(all.vertices.size(), Vector3::Up);
  if (!all.tangents.empty()) all.tangents.resize(all.vertices.size(), {1, 0, 0, 1});
  if (!all.uvs.empty()) all.uvs.resize(all.vertices.size());
  if (!all.colors.empty()) all.colors.resize(all.vertices.size(), Color::White);
  all.highestIndex = static_cast<int>(all.vertices.size()) - 1;
  Ref<Mesh> mesh = Make<Mesh>();
  *mesh->_data = std::move(all);
  return mesh;
}

// -------------------------------------------------------------------------------------------------------------- shapes

namespace {

constexpr int kSides = 32;  // of what is round

struct Surface {
  std::vector<Vector3> vertices, normals;
  std::vector<Vector2> uvs;
  std::vector<int> triangles;
  int sides = kSides;

  // A rectangle seen from its front, as wide and high as the two ways.
  void AddFace(const Vector3& center, const Vector3& right, const Vector3& up) {
    const int first = static_cast<int>(vertices.size());
    for (const Vector2& corner : {Vector2(0, 0), Vector2(0, 1), Vector2(1, 1), Vector2(1, 0)}) {
      vertices.push_back(center + right * (corner.x - 0.5f) + up * (corner.y - 0.5f));
      normals.push_back(Cross(up, right).Normalized());
      uvs.push_back(corner);
    }
    for (const int corner : {0, 1, 2, 0, 2, 3}) triangles.push_back(first + corner);
  }

  // Turns an outline about the upright axis. It runs so that its outside is on its right.
  struct OutlinePoint {
    Vector2 place;  // distance from the axis, height
    Vector2 normal;
  };
  void Turn(const std::vector<OutlinePoint>& outline) {
    const int rings = static_cast<int>(outline.size());
    for (int ring = 0; ring < rings; ++ring) {
      const auto& [place, normal] = outline[ring];
      for (int side = 0; side <= sides; ++side) {
        const float angle = 2 * Pi * static_cast<float>(side) / static_cast<float>(sides);
        const Vector3 out(std::cos(angle), 0, std::sin(angle));
        vertices.push_back(out * place.x + Vector3::Up * place.y);
        normals.push_back(out * normal.x + Vector3::Up * normal.y);
        uvs.push_back({static_cast<float>(side) / static_cast<float>(sides),
                       static_cast<float>(ring) / static_cast<float>(rings - 1)});
      }
    }
    for (int ring = 0; ring + 1 < rings; ++ring) {
      const Vector2 &from = outline[ring].place, &to = outline[ring + 1].place;
      if (from == to) continue;  // an edge between two flat parts
      for (int side = 0; side < sides; ++side) {
        const int low = ring * (sides + 1) + side, high = low + sides + 1;
        if (to.x > 0) triangles.insert(triangles.end(), {low, high, high + 1});
        if (from.x > 0) triangles.insert(triangles.end(), {low, high + 1, low + 1});
      }
    }
  }

  void Stretch(const Vector3& factor) {
    for (Vector3& vertex : vertices) vertex = Scale(vertex, factor);
    const Vector3 across(factor.y * factor.z, factor.x * factor.z, factor.x * factor.y);
    for (Vector3& normal : normals) normal = Scale(normal, across).Normalized();
  }
};

// Part of a circle, from one angle to the other, counter-clockwise. It meets the axes exactly, so that ends fit.
void AddArc(std::vector<Surface::OutlinePoint>& outline, const Vector2& center, float radius, float from, float to,
            int steps) {
  for (int i = 0; i <= steps; ++i) {
    const float angle = from + (to - from) * static_cast<float>(i) / static_cast<float>(steps);
    Vector2 normal(std::cos(angle), std::sin(angle));
    if (std::abs(normal.x) < 1e-6f) normal.x = 0;
    if (std::abs(normal.y) < 1e-6f) normal.y = 0;
    outline.push_back({center + normal * radius, normal});
  }
}

Surface MakeShape(MeshKind shape, const Vector3& size, int sides = kSides) {
  Surface surface;
  surface.sides = sides;
  std::vector<Surface::OutlinePoint> outline;
  switch (shape) {
    case MeshKind::Box:
      for (const float side : {-1.f, 1.f}) {
        const Vector3 half = size * (0.5f * side);
        surface.AddFace({half.x, 0, 0}, {0, 0, size.z * side}, {0, size.y, 0});
        surface.AddFace({0, half.y, 0}, {size.x, 0, 0}, {0, 0, size.z * side});
        surface.AddFace({0, 0, half.z}, {-size.x * side, 0, 0}, {0, size.y, 0});
      }
      break;
    case MeshKind::Plane:
      surface.AddFace({}, {size.x, 0, 0}, {0, 0, size.z});
      break;
    case MeshKind::Quad:
      surface.AddFace({}, {size.x, 0, 0}, {0, size.y, 0});
      break;
    case MeshKind::Sphere:
      AddArc(outline, {}, 0.5f, -Pi / 2, Pi / 2, sides / 2);
      surface.Turn(outline);
      surface.Stretch(size);
      break;
    case MeshKind::Cylinder:
    case MeshKind::Cone: {
      const float top = shape == MeshKind::Cone ? 0 : 0.5f;
      const Vector2 slope = Vector2(1, 0.5f - top).Normalized();
      outline = {{{0, -0.5f}, {0, -1}}, {{0.5f, -0.5f}, {0, -1}}, {{0.5f, -0.5f}, slope}, {{top, 0.5f}, slope}};
      if (top > 0) outline.insert(outline.end(), {{{top, 0.5f}, {0, 1}}, {{0, 0.5f}, {0, 1}}});
      surface.Turn(outline);
      surface.Stretch(size);
      break;
    }
    case MeshKind::Capsule: {
      const float radius = size.x / 2, middle = std::max(size.y / 2 - radius, 0.f);
      AddArc(outline, {0, -middle}, radius, -Pi / 2, 0, sides / 4);
      AddArc(outline, {0, middle}, radius, 0, Pi / 2, sides / 4);
      surface.Turn(outline);
      surface.Stretch({1, 1, size.x > 0 ? size.z / size.x : 1});
      break;
    }
    case MeshKind::Torus:
      AddArc(outline, {size.x / 2 - size.y / 2, 0}, size.y / 2, -Pi, Pi, sides / 2);
      surface.Turn(outline);
      surface.Stretch({1, 1, size.x > 0 ? size.z / size.x : 1});
      break;
  }
  return surface;
}

// Two balls and the skin between them: the first at the origin, the second above it.
Surface MakeRod(float length, float firstRadius, float secondRadius, int sides) {
  Surface surface;
  surface.sides = sides;
  const float slope = length > 0 ? std::asin(Clamp((firstRadius - secondRadius) / length, -1.f, 1.f)) : 0;
  std::vector<Surface::OutlinePoint> outline;
  AddArc(outline, {}, firstRadius, -Pi / 2, slope, sides / 4);
  AddArc(outline, {0, length}, secondRadius, slope, Pi / 2, sides / 4);
  surface.Turn(outline);
  return surface;
}

Ref<Mesh> ToMesh(Surface surface) {
  Ref<Mesh> mesh = Make<Mesh>();
  mesh->SetVertices(std::move(surface.vertices));
  mesh->SetTriangles(std::move(surface.triangles));
  mesh->SetNormals(std::move(surface.normals));
  mesh->SetUvs(std::move(surface.uvs));
  return mesh;
}

}  // namespace

Ref<Mesh> Mesh::Of(MeshKind shape, const Vector3& size) {
  // Weak, so that a shape's memory goes with its last mesh.
  static std::map<std::array<float, 4>, std::weak_ptr<Data>> made;
  std::weak_ptr<Data>& known = made[{static_cast<float>(shape), size.x, size.y, size.z}];
  Ref<Mesh> mesh = Make<Mesh>();
  mesh->Name = ToText(shape);
  if (std::shared_ptr<Data> data = known.lock()) {
    mesh->_data = std::move(data);
    return mesh;
  }
  known = mesh->_data = ToMesh(MakeShape(shape, size))->_data;
  return mesh;
}

// ------------------------------------------------------------------------------------------------------------- content

namespace {

template <class T>
T ReadOr(const ContentNode& node, std::string_view key, T value, ContentReader& reader) {
  if (const ContentNode* item = node.Find(key)) Value<T>::Read(value, *item, reader);
  return value;
}

// Three numbers, or one that multiplies the usual ones.
Vector3 ReadSize(const ContentNode& node, std::string_view key, const Vector3& usual, ContentReader& reader) {
  const ContentNode* item = node.Find(key);
  return item && item->IsText() ? usual * item->ToFloat() : ReadOr(node, key, usual, reader);
}

Vector3 GetUsualSize(MeshKind shape) {
  return shape == MeshKind::Plane     ? Vector3(10, 0, 10)
         : shape == MeshKind::Capsule ? Vector3(1, 2, 1)
         : shape == MeshKind::Torus   ? Vector3(1, 0.2f, 1)
                                      : Vector3::One;
}

void ExpectKeys(const ContentNode& node, const std::vector<std::string_view>& keys) {
  for (const ContentNode& item : node.Items)
    if (std::find(keys.begin(), keys.end(), item.Key) == keys.end())
      item.Fail("no setting `" + item.Key + "` here" + DidYouMean(item.Key, keys));
}

// One entry of a mesh's `parts`.
struct MeshPiece {
  Mesh::Part part;
  std::string bone;
  std::optional<Color> color;
  float shade = 1;
  bool isMirrorImage = false;

  // The bone that a vertex follows, given the one it follows in the part's own mesh.
  std::string GetBone(const std::string& own) const {
    const std::string& name = own.empty() ? bone : own;
    return isMirrorImage && name.starts_with("Left") ? "Right" + name.substr(4) : name;
  }
};

Mesh::Part ReadPieceSurface(const ContentNode& node, int sides, ContentReader& reader) {
  if (node.Find("shape")) {
    const MeshKind shape = ReadOr(node, "shape", MeshKind::Box, reader);
    return {ToMesh(MakeShape(shape, ReadSize(node, "size", GetUsualSize(shape), reader), sides)), Matrix4::Identity};
  }
  if (node.Find("radius")) {
    const std::vector<float> radii = ReadOr(node, "radius", std::vector<float>(), reader);
    if (radii.empty() || radii.size() > 2) node.Fail("expected one `radius`, or one for each end");
    const Vector3 from = ReadOr(node, "from", Vector3(), reader), way = ReadOr(node, "to", from, reader) - from;
    return {ToMesh(MakeRod(way.Length(), radii.front(), radii.back(), sides)),
            Matrix4::Placement(from, Quaternion::FromTo(Vector3::Up, way), Vector3::One)};
  }
  const Ref<Mesh> mesh = ReadOr(node, "mesh", Ref<Mesh>(), reader);
  if (!mesh) node.Fail("a part is a `shape`, a rod with a `radius`, or a `mesh`");
  return {mesh, Matrix4::Identity};
}

std::vector<MeshPiece> ReadPieces(const ContentNode& mesh, ContentReader& reader) {
  ExpectKeys(mesh, {"parts", "sides", "blendShapes"});
  if (!mesh.Find("parts")->IsList()) mesh.Fail("expected a list of `parts`");
  std::vector<MeshPiece> pieces;
  for (const ContentNode& node : mesh.Find("parts")->Items) {
    ExpectKeys(node, {"shape", "size", "from", "to", "radius", "mesh", "sides", "at", "turn", "scale", "bone", "color",
                      "shade", "mirrored"});
    const int sides = ReadOr(node, "sides", ReadOr(mesh, "sides", kSides, reader), reader);
    if (sides < 4) node.Fail("what is round has at least 4 `sides`");
    MeshPiece piece;
    piece.part = ReadPieceSurface(node, sides, reader);
    piece.part.Placement = Matrix4::Placement(ReadOr(node, "at", Vector3(), reader),
                                              Quaternion::Euler(ReadOr(node, "turn", Vector3(), reader)),
                                              ReadSize(node, "scale", Vector3::One, reader)) *
                           piece.part.Placement;
    piece.bone = ReadOr(node, "bone", std::string(), reader);
    piece.shade = ReadOr(node, "shade", 1.f, reader);
    if (node.Find("color")) piece.color = ReadOr(node, "color", Color::White, reader);
    pieces.push_back(piece);
    if (!ReadOr(node, "mirrored", false, reader)) continue;
    piece.part.Placement = Matrix4::Scaling({-1, 1, 1}) * piece.part.Placement;
    piece.isMirrorImage = true;
    pieces.push_back(piece);
  }
  return pieces;
}

// The bone's number; its reach grows to hold the vertex.
std::size_t AddToBone(std::vector<MeshBone>& bones, const std::string& name, const Vector3& vertex) {
  auto bone = std::find_if(bones.begin(), bones.end(), [&](const MeshBone& known) { return known.Name == name; });
  if (bone == bones.end()) bone = bones.insert(bone, {name, {vertex, {}}});
  bone->Reach.Encapsulate(vertex);
  return static_cast<std::size_t>(bone - bones.begin());
}

}  // namespace

void Mesh::ReadParts(const ContentNode& node, ContentReader& reader) {
  const std::vector<MeshPiece> pieces = ReadPieces(node, reader);
  std::vector<Part> parts;
  for (const MeshPiece& piece : pieces) parts.push_back(piece.part);
  _data = Combine(parts)->_data;
  Data& data = Change();
  data.colors.resize(data.vertices.size(), Color::White);
  for (const MeshPiece& piece : pieces) {
    const Data& own = *piece.part.Mesh->_data;
    for (std::size_t i = 0; i < own.vertices.size(); ++i) {
      const std::size_t vertex = data.bindings.size();
      VertexBinding binding = i < own.bindings.size() ? own.bindings[i] : VertexBinding();
      const std::string bone = piece.GetBone(own.bones.empty() ? "" : own.bones[binding.Bone].Name);
      binding.Bone = static_cast<unsigned char>(AddToBone(data.bones, bone, data.vertices[vertex]));
      if (!binding.KeepsColor) {
        const Color shade(piece.shade, piece.shade, piece.shade);
        data.colors[vertex] = data.colors[vertex] * piece.color.value_or(shade);
        binding.KeepsColor = piece.color.has_value();
      }
      data.bindings.push_back(binding);
    }
  }
  if (data.bones.size() > 256) node.Fail("a mesh follows 256 bones at most");
  if (data.bones.size() == 1 && data.bones[0].Name.empty()) data.bones.clear();
}

void Mesh::Read(const ContentNode& node, ContentReader& reader) {
  node.Find("parts") ? ReadParts(node, reader) : ReadSurface(node, reader);
  const ContentNode* shapes = node.Find("blendShapes");
  if (!shapes) return;
  for (const ContentNode& item : shapes->Items) {
    Ref<Mesh> full;
    Value<Ref<Mesh>>::Read(full, item, reader);
    if (!full || full->GetVertexCount() != GetVertexCount())
      item.Fail("a blend shape is a mesh with the same vertices elsewhere");
    BlendShape shape{item.Key, full->GetVertices()};
    for (std::size_t i = 0; i < shape.Offsets.size(); ++i) shape.Offsets[i] -= GetVertices()[i];
    AddBlendShape(std::move(shape));
  }
}

void Mesh::ReadSurface(const ContentNode& node, ContentReader& reader) {
  if (const ContentNode* shapes = node.Find("shapes")) return ReadMeshParts(*this, *shapes, reader);
  if (const ContentNode* named = node.Find("shape")) {
    MeshKind shape = MeshKind::Box;
    Value<MeshKind>::Read(shape, *named, reader);
    for (const ContentNode& item : node.Items)
      if (item.Key != "shape" && item.Key != "size" && item.Key != "blendShapes")
        item.Fail("expected `shape` and `size`");
    _data = Of(shape, ReadSize(node, "size", GetUsualSize(shape), reader))->_data;
    return;
  }
  std::vector<int> triangles;
  for (const ContentNode& item : node.Items) {
    if (item.Key == "vertices") {
      Value<std::vector<Vector3>>::Read(Change().vertices, item, reader);
    } else if (item.Key == "triangles") {
      Value<std::vector<int>>::Read(triangles, item, reader);
    } else if (item.Key == "uvs") {
      Value<std::vector<Vector2>>::Read(Change().uvs, item, reader);
    } else if (item.Key == "colors") {
      Value<std::vector<Color>>::Read(Change().colors, item, reader);
    } else if (item.Key != "blendShapes") {
      item.Fail("expected `shape`, or `vertices`, `triangles`, `uvs` and `colors`");
    }
  }
  for (const int index : triangles)
    if (index < 0 || index >= GetVertexCount())
      node.Fail(Join("a triangle needs vertex ", index, ", which isn't there"));
  if (triangles.size() % 3 != 0) node.Fail("triangles are lists of three vertices each");
  SetTriangles(std::move(triangles));
  RecalculateNormals();
}

}  // namespace engine
