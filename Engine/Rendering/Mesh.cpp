/*
 * Holds a mesh's vertices, triangles and what is derived from them in a block that copies share
 * until one of them changes. Methods that edit an existing block get it from Change, which splits
 * it off and raises its version. Indices are checked against the vertex count on both sides, so
 * vertices have to be set before the triangles that use them. Tangents are built from normals and
 * uvs, so normals come first.
 */
#include "Engine/Rendering/Mesh.h"

#include <algorithm>
#include <cmath>

#include "Engine/Platform/Log.h"
#include "Engine/Scene/Scene.h"

namespace engine {

DESCRIBE(Mesh)

Mesh::Data& Mesh::Change() {
  // Others still hold this block, so the change goes to a copy of it. The buffers stay with the
  // old block, whose content they belong to.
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
  // Worked out when first asked for and kept in the shared block, so copies profit too. An empty
  // mesh gets an empty box.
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
  // With a highest index of 3, at least 4 vertices are needed. A refused call leaves the mesh as
  // it was; Clear first to start smaller.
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
  // Counted anew over all submeshes, since the replaced list may have held the highest one.
  data.highestIndex = -1;
  for (const std::vector<int>& indices : data.triangles)
    for (const int index : indices) data.highestIndex = std::max(data.highestIndex, index);
}

void Mesh::Clear() {
  // The version goes on rising instead of starting over, so the emptied mesh doesn't pass for an
  // earlier state. The buffers move along only if no copy shares the old block.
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
      // Left unnormalized: its length is twice the triangle's area, which is the weight in the
      // sum. Legs of 2 and 2 at a right angle give 4, legs of 1 and 1 give 1.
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
      // Solves for the directions in which u and v grow. With ab = (2, 0, 0) for a uv step of (1,
      // 0) and ac = (0, 2, 0) for (0, 1), the area is 1, right (2, 0, 0) and up (0, 2, 0). A zero
      // area has no solution and would divide by zero.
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
    // No usable uvs at this vertex, so any direction across the normal will do. Up fails for a
    // normal that is nearly vertical, as their cross product vanishes.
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
  // The copy still shares its block with this mesh, so Change splits it and the original keeps its
  // pose.
  Data& data = posed->Change();
  for (std::size_t i = 0; i < std::min(data.vertices.size(), data.bindings.size()); ++i) {
    const std::size_t bone = std::exchange(data.bindings[i].Bone, 0);
    // A vertex whose bone has no matrix stays where it is.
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
  const auto append = [&all](auto& list, const auto& more, const auto& missing) {
    if (more.empty() && list.empty()) return;
    const std::size_t start = all.vertices.size();  // the part's vertices come last, so these are the earlier ones
    // Fills in for earlier parts that lacked this list. If 4 vertices came without colours and 3
    // follow with them, the list gets 4 white ones first. Parts at the end that lack it are filled
    // up after the loop.
    list.resize(start, missing);
    list.insert(list.end(), more.begin(), more.end());
  };
  for (const Part& part : parts) {
    if (!part.Mesh) continue;
    const Data& from = *part.Mesh->_data;
    const int start = static_cast<int>(all.vertices.size());
    const Vector3 x(part.Placement.Columns[0]), y(part.Placement.Columns[1]), z(part.Placement.Columns[2]);
    // A scale of (-1, 1, 1) gives -1 here. Mirroring turns triangles inside out, so their last two
    // corners are swapped below.
    const bool isMirrored = Dot(Cross(x, y), z) < 0;

    std::vector<Vector3> normals = from.normals;
    // The inverse transpose keeps normals at right angles to the surface under uneven scale;
    // tangents lie in the surface and follow the placement itself.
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
    if (part.Submesh >= std::ssize(all.triangles)) all.triangles.resize(part.Submesh + 1);
    std::vector<int>& triangles = all.triangles[part.Submesh];
    for (const std::vector<int>& indices : from.triangles)
      for (std::size_t i = 0; i + 2 < indices.size(); i += 3)
        for (const int corner : {0, isMirrored ? 2 : 1, isMirrored ? 1 : 2})
          triangles.push_back(start + indices[i + corner]);
  }
  if (!all.normals.empty()) all.normals.resize(all.vertices.size(), Vector3::Up);
  if (!all.tangents.empty()) all.tangents.resize(all.vertices.size(), {1, 0, 0, 1});
  if (!all.uvs.empty()) all.uvs.resize(all.vertices.size());
  if (!all.colors.empty()) all.colors.resize(all.vertices.size(), Color::White);
  // An upper bound that saves a search through the indices, and -1 without vertices.
  all.highestIndex = static_cast<int>(all.vertices.size()) - 1;
  Ref<Mesh> mesh = Make<Mesh>();
  *mesh->_data = std::move(all);
  return mesh;
}

}  // namespace engine
