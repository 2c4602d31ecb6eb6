/*
 * Cuts meshes in two along a plane and closes both halves with a flat face. The free Slice works
 * on one mesh: it sorts triangles by side, splits those that cross and passes each split's edge to
 * CutFace, which fills the outline once all triangles are done. Sliceable::Slice applies it to the
 * enabled mesh renderers below an object, with the plane brought into each mesh's space. Only if
 * both sides got something does it build two new objects and switch the old one's renderers and
 * colliders off.
 */
#include "Engine/Rendering/Slicing.h"

#include <algorithm>
#include <array>

#include "Engine/Physics/Collider.h"
#include "Engine/Physics/Rigidbody.h"
#include "Engine/Rendering/Renderer.h"
#include "Engine/Scene/Scene.h"

namespace engine {

DESCRIBE(Sliceable, FIELDS(CutMaterial))

namespace {

struct Corner {
  Vector3 place, normal;
  Vector2 uv;
  Color color;
};
// The mix of two unit normals is shorter than 1, hence the normalizing.
Corner Between(const Corner& a, const Corner& b, float factor) {
  return {Lerp(a.place, b.place, factor), Lerp(a.normal, b.normal, factor).Normalized(), Lerp(a.uv, b.uv, factor),
          Lerp(a.color, b.color, factor)};
}

// Each triangle gets three vertices of its own, so an index is simply the count of vertices so
// far. Submeshes keep the source's numbers, even when empty, so that its materials still fit; one
// more at the end takes the cut face.
struct Piece {
  std::vector<Vector3> vertices, normals;
  std::vector<Vector2> uvs;
  std::vector<Color> colors;
  std::vector<std::vector<int>> submeshes;

  void Add(int submesh, const Corner& a, const Corner& b, const Corner& c) {
    for (const Corner* corner : {&a, &b, &c}) {
      submeshes[submesh].push_back(static_cast<int>(vertices.size()));
      vertices.push_back(corner->place);
      normals.push_back(corner->normal);
      uvs.push_back(corner->uv);
      colors.push_back(corner->color);
    }
  }
  // Moves the lists out, so a piece can be finished only once. Colours are left out if the source
  // had none, since its corners then carry a mere white.
  Ref<Mesh> Finish(const Mesh& from) {
    Ref<Mesh> mesh = Make<Mesh>();
    mesh->Name = from.Name;
    mesh->SetVertices(std::move(vertices));
    for (std::size_t i = 0; i < submeshes.size(); ++i) mesh->SetTriangles(std::move(submeshes[i]), static_cast<int>(i));
    mesh->SetNormals(std::move(normals));
    mesh->SetUvs(std::move(uvs));
    if (!from.GetColors().empty()) mesh->SetColors(std::move(colors));
    return mesh;
  }
};

// The outline of a cut, within the plane. It is filled in level strips, which takes outlines of any shape, with holes
// and in several parts: in each strip what lies between the first and second line is inside, and so on.
class CutFace {
 public:
  explicit CutFace(const Plane& plane) : _plane(plane) {
    // Any direction that isn't along the normal will do. For a level cut, with normal (0, 1, 0),
    // Up would give a zero cross product, so Right is taken.
    _right = Cross(std::abs(plane.Normal.y) < 0.9f ? Vector3::Up : Vector3::Right, plane.Normal).Normalized();
    _up = Cross(plane.Normal, _right);
  }
  void AddLine(const Vector3& from, const Vector3& to) {
    const Vector2 a(Dot(from, _right), Dot(from, _up)), b(Dot(to, _right), Dot(to, _up));
    // Level lines are dropped: they span no strip, and their height would be a division by zero in
    // Fill. The ends of their neighbours still supply that level.
    if (a.y != b.y) _lines.push_back(a.y < b.y ? std::array{a, b} : std::array{b, a});
  }
  void Fill(Piece& negative, Piece& positive) {
    std::vector<float> levels;
    for (const auto& line : _lines) levels.insert(levels.end(), {line[0].y, line[1].y});
    std::sort(levels.begin(), levels.end());
    // Between two neighbouring levels no line starts or ends, so each line either crosses the
    // whole strip or stays out of it.
    levels.erase(std::unique(levels.begin(), levels.end()), levels.end());
    std::vector<std::array<float, 2>> across;  // where lines cross the strip's lower and upper edge
    for (std::size_t i = 1; i < levels.size(); ++i) {
      const float low = levels[i - 1], high = levels[i];
      across.clear();
      for (const auto& [from, to] : _lines) {
        if (from.y > low || to.y < high) continue;
        const auto at = [&](float y) { return Lerp(from.x, to.x, (y - from.y) / (to.y - from.y)); };
        across.push_back({at(low), at(high)});
      }
      // Sorting by the sum orders lines by their middle, which also tells apart two that meet at
      // one edge of the strip.
      std::sort(across.begin(), across.end(), [](const auto& a, const auto& b) { return a[0] + a[1] < b[0] + b[1]; });
      // Taken in pairs: with an outline at 0 and 4 and a hole from 1 to 3, the strip is filled
      // from 0 to 1 and from 3 to 4. A last line without a partner is ignored.
      for (std::size_t j = 1; j < across.size(); j += 2) {
        const auto &left = across[j - 1], &right = across[j];
        const Vector2 corners[] = {{left[0], low}, {left[1], high}, {right[1], high}, {right[0], low}};
        // Where both lines meet at an edge the strip is a triangle, and the half without width is
        // left out.
        if (left[1] != right[1]) AddBoth(negative, positive, corners[0], corners[1], corners[2]);
        if (left[0] != right[0]) AddBoth(negative, positive, corners[0], corners[2], corners[3]);
      }
    }
  }

 private:
  // The same triangle goes to both pieces with opposite winding and normals, so that each face
  // looks out of its own piece. Points on the plane have Dot(Normal, point) = -Distance, hence the
  // last term of the point. The uv is the place within the plane, in the mesh's units.
  void AddBoth(Piece& negative, Piece& positive, const Vector2& a, const Vector2& b, const Vector2& c) const {
    const auto corner = [&](const Vector2& place, float side) {
      const Vector3 point = _right * place.x + _up * place.y - _plane.Normal * _plane.Distance;
      return Corner{point, _plane.Normal * side, place, Color::White};
    };
    const int last = static_cast<int>(negative.submeshes.size()) - 1;
    negative.Add(last, corner(a, 1), corner(c, 1), corner(b, 1));
    positive.Add(last, corner(a, -1), corner(b, -1), corner(c, -1));
  }

  Plane _plane;
  Vector3 _right, _up;
  std::vector<std::array<Vector2, 2>> _lines;  // the lower end first
};

}  // namespace

MeshPieces Slice(const Mesh& mesh, const Plane& plane) {
  std::vector<float> sides;
  bool isBelow = false, isAbove = false;
  for (const Vector3& vertex : mesh.GetVertices()) {
    sides.push_back(plane.DistanceTo(vertex));
    (sides.back() < 0 ? isBelow : isAbove) = true;
  }
  // Both pieces stay empty when nothing is split. A vertex exactly on the plane counts as above,
  // so a mesh that only touches it from above is not cut.
  if (!isBelow || !isAbove || plane.Normal == Vector3::Zero) return {};

  const auto cornerOf = [&mesh](int index) {
    const std::size_t i = static_cast<std::size_t>(index);
    return Corner{mesh.GetVertices()[i], i < mesh.GetNormals().size() ? mesh.GetNormals()[i] : Vector3::Up,
                  i < mesh.GetUvs().size() ? mesh.GetUvs()[i] : Vector2(),
                  i < mesh.GetColors().size() ? mesh.GetColors()[i] : Color::White};
  };
  Piece negative, positive;
  negative.submeshes.resize(static_cast<std::size_t>(mesh.GetSubmeshCount()) + 1);
  // Both need the extra submesh at the same index, since AddBoth takes it from the negative piece
  // for the two of them.
  positive.submeshes = negative.submeshes;
  CutFace cut(plane);
  for (int submesh = 0; submesh < mesh.GetSubmeshCount(); ++submesh) {
    const std::vector<int>& triangles = mesh.GetTriangles(submesh);
    for (std::size_t i = 0; i + 2 < triangles.size(); i += 3) {
      int indices[] = {triangles[i], triangles[i + 1], triangles[i + 2]};
      const auto isUp = [&](int index) { return sides[static_cast<std::size_t>(index)] >= 0; };
      // Turned so that the first corner is alone on its side.
      while (isUp(indices[1]) != isUp(indices[2])) std::rotate(indices, indices + 1, indices + 3);
      const Corner alone = cornerOf(indices[0]), second = cornerOf(indices[1]), third = cornerOf(indices[2]);
      Piece& own = isUp(indices[0]) ? positive : negative;
      if (isUp(indices[0]) == isUp(indices[1])) {
        own.Add(submesh, alone, second, third);
        continue;
      }
      // Always from above to below, so that neighbours find the very same point.
      const auto crossing = [&](int index, const Corner& other) {
        const float from = sides[static_cast<std::size_t>(indices[0])], to = sides[static_cast<std::size_t>(index)];
        // The factor is the share of the way down: from 3 above to 1 below it is 3 / 4. It can't
        // divide by zero, as one end is at least 0 and the other less. Fill compares heights
        // exactly, so even a rounding difference between neighbours would open the outline.
        return from >= 0 ? Between(alone, other, from / (from - to)) : Between(other, alone, to / (to - from));
      };
      const Corner first = crossing(indices[1], second), last = crossing(indices[2], third);
      Piece& others = isUp(indices[0]) ? negative : positive;
      // The lone corner keeps one triangle and the four-sided rest becomes two, in the winding of
      // the original.
      own.Add(submesh, alone, first, last);
      others.Add(submesh, first, second, third);
      others.Add(submesh, first, third, last);
      cut.AddLine(first.place, last.place);
    }
  }
  cut.Fill(negative, positive);
  return {negative.Finish(mesh), positive.Finish(mesh)};
}

// ------------------------------------------------------------------------------------------------------------- objects

void Sliceable::Slice(const Plane& plane, const OnDone& onDone) {
  struct Part {
    MeshRenderer* renderer;
    Ref<Mesh> meshes[2];
  };
  // This first pass only collects. The scene is left as it is until both sides are known to have
  // something.
  std::vector<Part> parts;
  bool has[2] = {};
  for (const Ref<MeshRenderer>& renderer : FindAllInChildren<MeshRenderer>()) {
    const Ref<Mesh> mesh = renderer->GetMesh();
    if (!mesh || !renderer->IsEnabled()) continue;
    // The plane as the mesh sees it.
    const Matrix4& toWorld = renderer->GetTransform().ToWorld();
    Plane own;
    // Putting a world place M * p + t into the plane's equation gives the transposed M times the
    // normal, and the plane's distance at t. Dividing both by the length makes it a unit plane
    // again: at scale 2 around the origin, a cut at x = 3 lies at 1.5 in the mesh.
    own.Normal = toWorld.Transposed().TransformVector(plane.Normal);
    const float length = own.Normal.Length();
    if (length == 0) continue;
    own.Normal /= length;
    own.Distance = plane.DistanceTo(toWorld.GetPosition()) / length;
    const MeshPieces pieces = engine::Slice(*mesh, own);
    Part part{renderer.Get(), {pieces.Negative, pieces.Positive}};
    // One that lies on one side goes there whole.
    if (!pieces.Negative) part.meshes[own.DistanceTo(mesh->GetBounds().Center) >= 0] = mesh;
    for (int side = 0; side < 2; ++side) has[side] |= static_cast<bool>(part.meshes[side]);
    parts.push_back(std::move(part));
  }

  SliceResult result;
  result.IsSliced = has[0] && has[1];
  for (int side = 0; result.IsSliced && side < 2; ++side) {
    // The pieces become siblings of this object, not children, or the switching off at the end
    // would catch them too.
    const Ref<SceneObject> piece = NewObject(GetObject().Name, GetTransform().GetParent());
    piece->Layer = GetObject().Layer;
    Transform& place = piece->GetTransform();
    place.SetLocalPosition(GetTransform().GetLocalPosition());
    place.SetLocalRotation(GetTransform().GetLocalRotation());
    place.SetLocalScale(GetTransform().GetLocalScale());
    // Kinematic, so physics doesn't move a piece until other code turns this off.
    piece->Add<Rigidbody>()->IsKinematic = true;
    for (const Part& part : parts) {
      if (!part.meshes[side]) continue;
      const Ref<SceneObject> object = NewObject(part.renderer->GetObject().Name, Ref<Transform>(&place));
      object->Layer = part.renderer->GetObject().Layer;
      const Matrix4 within = place.ToLocal() * part.renderer->GetTransform().ToWorld();
      object->GetTransform().SetLocalPosition(within.GetPosition());
      object->GetTransform().SetRotation(part.renderer->GetTransform().GetRotation());
      const Vector3 &scale = part.renderer->GetTransform().GetWorldScale(), &outer = place.GetWorldScale();
      // World scale divided by the new parent's: 6 under a parent of 2 gives 3.
      object->GetTransform().SetLocalScale({scale.x / outer.x, scale.y / outer.y, scale.z / outer.z});
      object->Add<MeshFilter>()->Mesh = part.meshes[side];
      const Ref<MeshRenderer> renderer = object->Add<MeshRenderer>();
      renderer->Materials = part.renderer->Materials;
      const int cutSlot = part.meshes[side]->GetSubmeshCount() - 1;
      // A cut mesh has its face in the last submesh, so one that had two submeshes takes the
      // material in slot 2. A mesh that went over whole has no such face and keeps its materials.
      if (CutMaterial && part.meshes[side] != part.renderer->GetMesh())
        renderer->SetSharedMaterial(CutMaterial, cutSlot);
      const Ref<MeshCollider> collider = object->Add<MeshCollider>();
      collider->Mesh = part.meshes[side];
      collider->Convex = true;
    }
    (side == 0 ? result.Negative : result.Positive) = piece;
  }
  if (result.IsSliced) {
    for (const Ref<Renderer>& renderer : FindAllInChildren<Renderer>()) renderer->SetEnabled(false);
    for (const Ref<Collider>& collider : FindAllInChildren<Collider>()) collider->SetEnabled(false);
  }
  // Both are told even if nothing was cut; IsSliced is then false and no pieces are set.
  OnSliceFinished(result);
  onDone(result);
}

}  // namespace engine
