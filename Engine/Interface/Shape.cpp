/*
 * Collects the triangles of a graphic and divides their indices into parts by texture. Use opens a
 * part, and what is added next belongs to it until Close records the index count, in the next Use
 * or in a last call once everything is added. Cut rewrites indices and may change their number, so
 * it belongs before the Close that ends their part.
 */
#include "Engine/Interface/Shape.h"

namespace engine {

void Shape::Clear() {
  vertices.clear();
  indices.clear();
  parts.clear();
}

void Shape::Close() {
  if (!parts.empty()) parts.back().end = static_cast<int>(indices.size());
}

void Shape::Use(const Texture* texture, bool isSilhouette) {
  Close();
  // The open part goes on; the next Close moves its end further.
  if (!parts.empty() && parts.back().texture == texture && parts.back().isSilhouette == isSilhouette) return;
  parts.push_back({texture, isSilhouette, static_cast<int>(indices.size())});
}

void Shape::AddTriangle(int a, int b, int c) {
  for (const int index : {a, b, c}) indices.push_back(static_cast<unsigned short>(index));
}

void Shape::AddRectangle(const Rect& place, const Rect& uv, const Color& color) {
  const Vector2 min = place.Min(), max = place.Max(), uvMin = uv.Min(), uvMax = uv.Max();
  const int first = Add({min.x, min.y, 0}, uvMin, color);
  Add({min.x, max.y, 0}, {uvMin.x, uvMax.y}, color);
  Add({max.x, max.y, 0}, uvMax, color);
  Add({max.x, min.y, 0}, {uvMax.x, uvMin.y}, color);
  AddTriangle(first, first + 1, first + 2);
  AddTriangle(first, first + 2, first + 3);
}

// A corner behind the line is replaced by the two places where the line meets its sides.
void Shape::Cut(std::size_t firstIndex, const Vector2& point, const Vector2& normal) {
  static std::vector<unsigned short> uncut;
  uncut.assign(indices.begin() + static_cast<std::ptrdiff_t>(firstIndex), indices.end());
  indices.resize(firstIndex);
  const auto depthOf = [&](int index) { return Dot(Vector2(vertices[index].position) - point, normal); };
  for (std::size_t i = 0; i + 2 < uncut.size(); i += 3) {
    // One line through a triangle leaves four corners at most.
    int corners[4];
    int count = 0;
    for (int side = 0; side < 3; ++side) {
      const int from = uncut[i + side], to = uncut[i + (side + 1) % 3];
      const float a = depthOf(from), b = depthOf(to);
      if (a >= 0) corners[count++] = from;
      if ((a >= 0) == (b >= 0)) continue;
      // The ends lie on different sides, so a - b is not zero: depths 3 and -1 give 0.75.
      const float t = a / (a - b);
      const ColoredVertex &one = vertices[from], &other = vertices[to];
      // Built before push_back, which may move the vertices that one and other refer to.
      const ColoredVertex between{LerpUnclamped(one.position, other.position, t), LerpUnclamped(one.uv, other.uv, t),
                                  LerpUnclamped(one.color, other.color, t)};
      vertices.push_back(between);
      corners[count++] = static_cast<int>(vertices.size()) - 1;
    }
    // A fan from the first corner: none left adds nothing, three give one triangle, four give two.
    for (int third = 2; third < count; ++third) AddTriangle(corners[0], corners[third - 1], corners[third]);
  }
}

}  // namespace engine
