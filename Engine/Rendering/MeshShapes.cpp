/*
 * Builds the vertex, normal, uv and triangle lists of the basic shapes and hands them to a Mesh. A
 * smooth round shape starts as an outline of distances and heights, written out or made by AddArc,
 * which Turn sweeps about the upright axis and Stretch then fits to the size. Boxes, planes and
 * quads come straight from AddFace. Faceted shapes and rounded boxes fill lists of their own,
 * since they need other rules for which corners share a vertex. Mesh::Of sits on top and lets
 * meshes of equal kind and size share one set of data.
 */
#include "Engine/Rendering/MeshShapes.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <map>

#include "Engine/Scene/Scene.h"

namespace engine {

namespace {

struct Surface {
  std::vector<Vector3> vertices, normals;
  std::vector<Vector2> uvs;
  std::vector<int> triangles;
  int sides = kSmoothSides;

  // A rectangle seen from its front, as wide and high as the two ways.
  void AddFace(const Vector3& center, const Vector3& right, const Vector3& up) {
    // The normal is up x right, and the corners run in the order that gives the triangles the same
    // front. Negating one of the two ways turns the whole face over, which the box relies on.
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
      // One column more than there are sides: the last lies on the first but has u = 1, so the
      // texture closes without running backwards over the last side. The outline needs two points
      // or more, as v divides by rings - 1.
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
        // Each side is two triangles, one with its edge on the upper ring and one with its edge on
        // the lower. Where a ring lies on the axis its edge has no length, so that triangle is
        // left out. This needs x to be exactly 0 there.
        if (to.x > 0) triangles.insert(triangles.end(), {low, high, high + 1});
        if (from.x > 0) triangles.insert(triangles.end(), {low, high + 1, low + 1});
      }
    }
  }

  void Stretch(const Vector3& factor) {
    for (Vector3& vertex : vertices) vertex = Scale(vertex, factor);
    // Normals scale by the inverse of the factor; multiplying that by all three factors gives
    // these products, so nothing is divided even if a factor is 0. With (2, 1, 1) across is (1, 2,
    // 2), and a normal of (0.71, 0.71, 0) becomes (0.45, 0.89, 0), leaning away from the longer
    // axis.
    const Vector3 across(factor.y * factor.z, factor.x * factor.z, factor.x * factor.y);
    for (Vector3& normal : normals) normal = Scale(normal, across).Normalized();
  }
};

// Part of a circle, from one angle to the other, counter-clockwise. It meets the axes exactly, so that ends fit.
void AddArc(std::vector<Surface::OutlinePoint>& outline, const Vector2& center, float radius, float from, float to,
            int steps) {
  // Gives steps + 1 points, both ends included. Steps must be 1 or more, so callers that pass
  // sides / 4 need at least four sides.
  for (int i = 0; i <= steps; ++i) {
    const float angle = from + (to - from) * static_cast<float>(i) / static_cast<float>(steps);
    Vector2 normal(std::cos(angle), std::sin(angle));
    // The cosine of Pi / 2 as a float is about -4e-8, not 0. Turn tests for the axis and for equal
    // places exactly, so such remains have to go.
    if (std::abs(normal.x) < 1e-6f) normal.x = 0;
    if (std::abs(normal.y) < 1e-6f) normal.y = 0;
    outline.push_back({center + normal * radius, normal});
  }
}

Surface MakeSurface(MeshKind shape, const Vector3& size, int sides) {
  Surface surface;
  surface.sides = sides;
  std::vector<Surface::OutlinePoint> outline;
  switch (shape) {
    case MeshKind::Box:
      for (const float side : {-1.f, 1.f}) {
        // The sign goes into the place and into one way of each face, so that all six fronts look
        // outwards.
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
      // A cone's side drops 1 while it widens by 0.5, so its normal is (1, 0.5), about (0.89,
      // 0.45) at length 1. For a cylinder it is (1, 0).
      const Vector2 slope = Vector2(1, 0.5f - top).Normalized();
      // The rim is listed twice, with the cap's normal and with the side's, which keeps the edge
      // sharp. Turn makes no triangles between the two equal places.
      outline = {{{0, -0.5f}, {0, -1}}, {{0.5f, -0.5f}, {0, -1}}, {{0.5f, -0.5f}, slope}, {{top, 0.5f}, slope}};
      if (top > 0) outline.insert(outline.end(), {{{top, 0.5f}, {0, 1}}, {{0, 0.5f}, {0, 1}}});
      surface.Turn(outline);
      surface.Stretch(size);
      break;
    }
    case MeshKind::Capsule: {
      // Size (1, 2, 1) gives a radius of 0.5 and ball centres at -0.5 and 0.5. If the height is
      // less than the width, middle stays 0 and the shape is a ball as high as it is wide.
      const float radius = size.x / 2, middle = std::max(size.y / 2 - radius, 0.f);
      AddArc(outline, {0, -middle}, radius, -Pi / 2, 0, sides / 4);
      AddArc(outline, {0, middle}, radius, 0, Pi / 2, sides / 4);
      surface.Turn(outline);
      surface.Stretch({1, 1, size.x > 0 ? size.z / size.x : 1});
      break;
    }
    case MeshKind::Torus:
      // The circle's far edge is at size.x / 2 and its diameter is size.y: for 1 and 0.25 the
      // centre is at 0.375 and the tube spans 0.25 to 0.5. The first and last points coincide and
      // close the tube.
      AddArc(outline, {size.x / 2 - size.y / 2, 0}, size.y / 2, -Pi, Pi, sides / 2);
      surface.Turn(outline);
      surface.Stretch({1, 1, size.x > 0 ? size.z / size.x : 1});
      break;
  }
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

// A shape with flat faces, in a cube of size 1: the corners of its triangles.
std::vector<Vector3> MakeFacets(MeshKind shape, int sides) {
  std::vector<Vector2> outline{{0, -0.5f}};  // distance from the axis, height
  if (shape == MeshKind::Sphere) {
    // Eight sides give 4, so three rings between the poles, at 45, 90 and 135 degrees. The least
    // is 2, one ring at the equator.
    const int rings = std::max(2, (sides + 1) / 2);
    for (int ring = 1; ring < rings; ++ring)
      outline.push_back(Vector2(std::sin(Pi * ring / rings), -std::cos(Pi * ring / rings)) / 2);
  } else {
    outline.push_back({0.5f, -0.5f});
    if (shape == MeshKind::Cylinder) outline.push_back({0.5f, 0.5f});
  }
  outline.push_back({0, 0.5f});

  const auto corner = [&](std::size_t ring, int side) {
    // The side after the last is the first again, with exactly the same floats. MakeFacetedShape
    // moves corners by their place, so a tiny difference here could open the seam.
    const float angle = 2 * Pi * (side % sides) / sides;
    return Vector3(std::cos(angle) * outline[ring].x, outline[ring].y, std::sin(angle) * outline[ring].x);
  };
  std::vector<Vector3> corners;
  for (std::size_t low = 0, high = 1; high < outline.size(); ++low, ++high)
    for (int side = 0; side < sides; ++side) {
      if (outline[high].x > 0)
        corners.insert(corners.end(), {corner(low, side), corner(high, side), corner(high, side + 1)});
      if (outline[low].x > 0)
        corners.insert(corners.end(), {corner(low, side), corner(high, side + 1), corner(low, side + 1)});
    }
  return corners;
}

}  // namespace

Ref<Mesh> MakeSmoothShape(MeshKind shape, const Vector3& size, int sides) {
  return ToMesh(MakeSurface(shape, size, sides));
}

Ref<Mesh> MakeRod(float length, float firstRadius, float secondRadius, int sides) {
  Surface surface;
  surface.sides = sides;
  // The angle at which one straight line touches both circles. Length 1 with radii 0.75 and 0.25
  // gives asin(0.5), 30 degrees: the first arc runs from -90 to 30, the second from 30 to 90, and
  // Turn joins them smoothly. The clamp covers a ball that lies within the other, where asin would
  // have no answer.
  const float slope = length > 0 ? std::asin(Clamp((firstRadius - secondRadius) / length, -1.f, 1.f)) : 0;
  std::vector<Surface::OutlinePoint> outline;
  AddArc(outline, {}, firstRadius, -Pi / 2, slope, sides / 4);
  AddArc(outline, {0, length}, secondRadius, slope, Pi / 2, sides / 4);
  surface.Turn(outline);
  return ToMesh(std::move(surface));
}

Ref<Mesh> MakeFacetedShape(MeshKind shape, const Vector3& size, int sides, float rough) {
  std::vector<Vector3> corners = MakeFacets(shape, sides);
  std::vector<int> triangles;
  for (Vector3& corner : corners) {
    // By its place alone, so that faces which meet there stay together.
    const float chance = Dot(corner, {127.1f, 311.7f, 74.7f}) + size.x * 17;
    corner = Scale(corner, size) + Vector3(std::sin(chance), std::sin(chance * 2), std::sin(chance * 3)) * rough;
    // No two triangles share an index, so each vertex belongs to one face alone and can take its
    // normal.
    triangles.push_back(static_cast<int>(triangles.size()));
  }
  const Ref<Mesh> mesh = Make<Mesh>();
  mesh->SetVertices(std::move(corners));
  mesh->SetTriangles(std::move(triangles));
  mesh->RecalculateNormals();
  return mesh;
}

// Each face is drawn in from its edges; the slants between the faces take their normals, and so look round.
Ref<Mesh> MakeRoundedBox(const Vector3& size, float round) {
  std::vector<Vector3> vertices, normals;
  // Each corner becomes three vertices, one for each face that meets there; vertex 3 * corner +
  // axis lies on the face across that axis. With size 2 and round 0.25, corner 7 gives (1, 0.75,
  // 0.75) for axis 0. Round should be at most half the shortest side, or the drawn-in corners pass
  // each other.
  for (int corner = 0; corner < 8; ++corner) {
    const Vector3 way(corner & 1 ? 1.f : -1.f, corner & 2 ? 1.f : -1.f, corner & 4 ? 1.f : -1.f);
    for (int axis = 0; axis < 3; ++axis) {
      Vector3 normal;
      normal[axis] = way[axis];
      vertices.push_back(Scale(way, size / 2 - Vector3::One * round) + normal * round);
      normals.push_back(normal);
    }
  }
  std::vector<int> triangles;
  const auto addTriangle = [&](int a, int b, int c) {
    // The shape bulges outwards around the origin, so a triangle faces out when its normal points
    // the same way as its first corner. Callers may then list corners in either direction.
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
      // Only the corner at the low end of an edge builds its slant, so each of the 12 is made
      // once.
      if (!(corner & 1 << axis)) addQuad(at(0, u), at(0, v), at(1 << axis, v), at(1 << axis, u));
      // Likewise, only the corner that is low in both u and v builds the flat face.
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

Ref<Mesh> Mesh::Of(MeshKind shape, const Vector3& size) {
  // Weak, so that a shape's memory goes with its last mesh.
  static std::map<std::array<float, 4>, std::weak_ptr<Data>> made;
  // The entry stays in the map after its data is gone; lock then gives nothing and the shape is
  // built again.
  std::weak_ptr<Data>& known = made[{static_cast<float>(shape), size.x, size.y, size.z}];
  Ref<Mesh> mesh = Make<Mesh>();
  mesh->Name = ToText(shape);
  if (std::shared_ptr<Data> data = known.lock()) {
    mesh->_data = std::move(data);
    return mesh;
  }
  // The mesh has to own the data too: the shape made here is a temporary, and with only the weak
  // pointer left the data would die with it.
  known = mesh->_data = MakeSmoothShape(shape, size, kSmoothSides)->_data;
  return mesh;
}

}  // namespace engine
