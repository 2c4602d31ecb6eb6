/*
 * Lines both sides of an area and its far end with randomly placed pieces. When created, it bakes
 * whole strips of them into single meshes, with the materials' colours moved into the vertices so
 * that one material serves a strip. The sides reuse a few strip meshes in turn, and the end gets
 * one of its own. The random numbers depend on the seed and the strip's variant.
 */
#include "Engine/Rendering/Scenery.h"

#include <algorithm>
#include <cmath>
#include <optional>
#include <random>
#include <utility>

#include "Engine/Rendering/Renderer.h"
#include "Engine/Scene/Scene.h"

namespace engine {

DESCRIBE(SceneryRow, FIELDS(Pieces, Colors, Spacing, Distance, Height, Size, IsOrderly))
DESCRIBE(Scenery, FIELDS(Width, Ahead, Behind, Seed, Rows, Material))

namespace {

constexpr float kStripLength = 48;  // metres
constexpr int kStripVariants = 3;
constexpr float kSidesOverhang = 96;  // metres beyond the far end, to fill the corners

// A renderer's mesh with its materials' colours in its vertices. The first gives way to the main colour, if there is
// one.
Ref<Mesh> PaintVertices(const MeshRenderer& renderer, std::optional<Color> mainColor) {
  const Ref<Mesh> mesh = renderer.GetMesh()->Copy();
  std::vector<Color> own = mesh->GetColors();
  own.resize(mesh->GetVertexCount(), Color::White);
  std::vector<Color> painted = own;
  for (int submesh = 0; submesh < mesh->GetSubmeshCount(); ++submesh) {
    const Ref<Material> material = renderer.GetSharedMaterial(submesh);
    const Color color = std::exchange(mainColor, std::nullopt).value_or(material ? material->GetColor() : Color::White);
    // Multiplying from the untouched copy keeps a vertex that several triangles share from being
    // tinted more than once.
    for (const int vertex : mesh->GetTriangles(submesh)) painted[vertex] = own[vertex] * color;
  }
  mesh->SetColors(std::move(painted));
  return mesh;
}

// The piece's first renderer that has a mesh uses up the main colour; one without a mesh leaves it
// for the next.
void JoinPiece(std::vector<Mesh::Part>& parts, const SceneObject& piece, const Matrix4& placement,
               std::optional<Color> mainColor) {
  for (const Ref<MeshRenderer>& renderer : piece.FindAllInChildren<MeshRenderer>(true))
    if (renderer->GetMesh())
      parts.push_back({PaintVertices(*renderer, std::exchange(mainColor, std::nullopt)),
                       placement * renderer->GetTransform().ToWorld()});
}

}  // namespace

void Scenery::OnCreated() {
  Ref<Mesh> strips[kStripVariants];
  for (int i = 0; i < kStripVariants; ++i) strips[i] = MakeStrip(kStripLength, i);
  int laid = 0;
  // Strips are placed by their middles: with Behind at 10 the first is at 24 - 10 = 14 and reaches
  // from -10 to 38.
  for (float z = kStripLength / 2 - Behind; z < Ahead + kSidesOverhang; z += kStripLength, ++laid) {
    LayStrip(strips[laid % kStripVariants], {Width / 2, 0, z}, 90);
    LayStrip(strips[(laid + 1) % kStripVariants], {-Width / 2, 0, z}, -90);
  }
  LayStrip(MakeStrip(Width, kStripVariants), {0, 0, Ahead}, 0);
}

// Its edge runs along x, and the rows stand behind that.
Ref<Mesh> Scenery::MakeStrip(float length, int variant) const {
  // Each seed has four numbers, three for the side variants and one for the end, so neighbouring
  // seeds share none.
  std::mt19937 dice(static_cast<unsigned>(Seed * (kStripVariants + 1) + variant));
  const auto between = [&](const Vector2& range) { return Lerp(range.x, range.y, dice() % 1024 / 1023.f); };
  std::vector<Mesh::Part> parts;
  for (const SceneryRow& row : Rows) {
    // Rounded, then spread evenly: 48 m at a spacing of 5 gives 10 places of 4.8 m. A row without
    // pieces gets none, which also keeps the remainder below from dividing by zero.
    const int count = row.Pieces.empty() || row.Spacing <= 0 ? 0 : static_cast<int>(std::round(length / row.Spacing));
    for (int i = 0; i < count; ++i) {
      const float along = (i + (row.IsOrderly ? 0.5f : between({0, 1}))) / count - 0.5f;
      const Vector3 place{along * length, between(row.Height), between(row.Distance)};
      const Quaternion turn = Quaternion::Euler(0, row.IsOrderly ? 0 : between({0, 360}), 0);
      const Matrix4 placement = Matrix4::Placement(place, turn, Vector3::One * between(row.Size));
      std::optional<Color> color;
      if (!row.Colors.empty()) color = row.Colors[dice() % row.Colors.size()];
      // An empty entry leaves a gap.
      if (const Ref<SceneObject>& piece = row.Pieces[dice() % row.Pieces.size()])
        JoinPiece(parts, *piece, placement, color);
    }
  }
  return Mesh::Combine(parts);
}

void Scenery::LayStrip(const Ref<Mesh>& strip, const Vector3& place, float heading) {
  const Ref<SceneObject> object = NewObject("Strip", &GetTransform());
  object->Layer = GetObject().Layer;
  object->GetTransform().SetLocalPosition(place);
  object->GetTransform().SetLocalEuler({0, heading, 0});
  object->Add<MeshFilter>()->Mesh = strip;
  object->Add<MeshRenderer>()->SetSharedMaterial(Material);
}

}  // namespace engine
