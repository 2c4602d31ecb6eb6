// How content describes a mesh; Docs/Looks.md tells the designer.

#include <algorithm>

#include "Engine/Content/ContentNode.h"
#include "Engine/Platform/Text.h"
#include "Engine/Rendering/MeshShapes.h"
#include "Engine/Scene/Scene.h"

namespace engine {

namespace {

// `value` comes in as the fallback and is overwritten just when the key is there.
template <class T>
T ReadOr(const ContentNode& node, std::string_view key, T value, ContentReader& reader) {
  if (const ContentNode* item = node.Find(key)) Value<T>::Read(value, *item, reader);
  return value;
}

// Three numbers, or one that multiplies the usual ones.
Vector3 ReadSize(const ContentNode& node, std::string_view key, const Vector3& usual, ContentReader& reader) {
  const ContentNode* item = node.Find(key);
  // A lone number keeps the usual proportions: `size: 2` makes a torus (2, 0.4, 2), not a cube's
  // (2, 2, 2).
  return item && item->IsText() ? usual * item->ToFloat() : ReadOr(node, key, usual, reader);
}

// The plane's height of 0 also matters to ReadShape, which tapers nothing without height.
Vector3 GetUsualSize(MeshKind shape) {
  return shape == MeshKind::Plane     ? Vector3(10, 0, 10)
         : shape == MeshKind::Capsule ? Vector3(1, 2, 1)
         : shape == MeshKind::Torus   ? Vector3(1, 0.2f, 1)
                                      : Vector3::One;
}

// Makes a misspelt setting fail instead of being passed over in silence.
void ExpectKeys(const ContentNode& node, const std::vector<std::string_view>& keys) {
  for (const ContentNode& item : node.Items)
    if (std::find(keys.begin(), keys.end(), item.Key) == keys.end())
      item.Fail("no setting `" + item.Key + "` here" + DidYouMean(item.Key, keys));
}

// How a list is meant. A figure's `parts` are smooth, and all of one material. A prop's `shapes` get flat faces from
// `sides`, and those with a colour of their own make a second submesh.
struct MeshStyle {
  bool isFigure;
  // For round entries that give no `sides` of their own.
  int sides;
};

// One placed copy of an entry.
struct MeshPiece {
  // Copies of an entry point to the same surface and differ in their Placement.
  Mesh::Part part;
  // For the vertices whose own mesh names no bone; empty stands for the renderer itself.
  std::string bone;
  Color color;
  // Set whenever `color` is written, even if it is white, so it can't be told from the colour's
  // value.
  bool hasOwnColor = false;
  bool isMirrorImage = false;

  // The bone that a vertex follows, given the one it follows in the part's own mesh.
  std::string GetBone(const std::string& own) const {
    const std::string& name = own.empty() ? bone : own;
    // Cuts the four letters of `Left`: `LeftArm` becomes `RightArm`. Other names stay, so a
    // mirrored head goes on following the same bone.
    return isMirrorImage && name.starts_with("Left") ? "Right" + name.substr(4) : name;
  }
};

// Divides by the height, so that must not be 0, and leaves the normals to the caller.
void Taper(Mesh& mesh, float height, const Vector2& top) {
  std::vector<Vector3> vertices = mesh.GetVertices();
  for (Vector3& vertex : vertices) {
    const float share = vertex.y / height + 0.5f;
    vertex = Scale(vertex, {Lerp(1.f, top.x, share), 1, Lerp(1.f, top.y, share)});
  }
  mesh.SetVertices(std::move(vertices));
}

// The entry's own number wins over the list's, and the list's over kSmoothSides. The minimum holds
// for whichever was chosen.
int ReadSmoothSides(const ContentNode& node, const MeshStyle& style, ContentReader& reader) {
  const int sides = ReadOr(node, "sides", style.sides, reader);
  if (sides < 4) node.Fail("what is round has at least 4 `sides`");
  return sides;
}

Ref<Mesh> ReadFacetedShape(const ContentNode& node, MeshKind shape, const Vector3& size, ContentReader& reader) {
  const int sides = ReadOr(node, "sides", 0, reader);
  if (sides < 3 || (shape != MeshKind::Sphere && shape != MeshKind::Cylinder && shape != MeshKind::Cone))
    node.Fail("`sides` are three or more, of a sphere, cylinder or cone");
  return MakeFacetedShape(shape, size, sides, ReadOr(node, "rough", 0.f, reader));
}

Ref<Mesh> ReadShape(const ContentNode& node, const MeshStyle& style, ContentReader& reader) {
  const MeshKind shape = ReadOr(node, "shape", MeshKind::Box, reader);
  const Vector3 size = ReadSize(node, "size", GetUsualSize(shape), reader);
  // On other shapes `round` is accepted but has no effect.
  const float round = shape == MeshKind::Box ? ReadOr(node, "round", 0.f, reader) : 0;
  // In a figure `sides` only sets how fine a smooth shape is, while in a prop it asks for flat
  // faces. It goes before `round`, so a prop's box with `sides` ends in ReadFacetedShape's
  // failure.
  const bool isFaceted = !style.isFigure && node.Find("sides");
  const Ref<Mesh> mesh = isFaceted   ? ReadFacetedShape(node, shape, size, reader)
                         : round > 0 ? MakeRoundedBox(size, round)
                                     : MakeSmoothShape(shape, size, ReadSmoothSides(node, style, reader));
  if (const Vector2 top = ReadOr(node, "top", Vector2::One, reader); top != Vector2::One && size.y > 0) {
    Taper(*mesh, size.y, top);
    // Tapering tilts the sides, so the old normals no longer fit. A rounded box keeps its own,
    // which hold its faces flat and its edges soft.
    if (round <= 0) mesh->RecalculateNormals();
  }
  return mesh;
}

Mesh::Part ReadRod(const ContentNode& node, const MeshStyle& style, ContentReader& reader) {
  const std::vector<float> radii = ReadOr(node, "radius", std::vector<float>(), reader);
  if (radii.empty() || radii.size() > 2) node.Fail("expected one `radius`, or one for each end");
  // Without a `to`, the rod has no length.
  const Vector3 from = ReadOr(node, "from", Vector3(), reader), way = ReadOr(node, "to", from, reader) - from;
  // A single radius is both front and back of the list, so it serves both ends. The rod is made
  // upright, then turned from up to `way` with its origin at `from`: from (0, 1, 0) to (0, 1, 2)
  // it is 2 long and lies along z.
  return {MakeRod(way.Length(), radii.front(), radii.back(), ReadSmoothSides(node, style, reader)),
          Matrix4::Placement(from, Quaternion::FromTo(Vector3::Up, way), Vector3::One)};
}

// The first key found decides: an entry with a `radius` is a rod even if it names a `shape`, and
// one with none of the three is a box. A `mesh` may come back empty, which ReadEntry checks.
Mesh::Part ReadPieceSurface(const ContentNode& node, const MeshStyle& style, ContentReader& reader) {
  if (node.Find("radius")) return ReadRod(node, style, reader);
  if (node.Find("mesh")) return {ReadOr(node, "mesh", Ref<Mesh>(), reader), Matrix4::Identity};
  return {ReadShape(node, style, reader), Matrix4::Identity};
}

// Where an entry stands: once, or in rows, and each of those once or several times about the upright axis.
std::vector<Matrix4> ReadPlaces(const ContentNode& node, ContentReader& reader) {
  const Vector3 at = ReadOr(node, "at", Vector3(), reader), step = ReadOr(node, "step", Vector3(), reader);
  const Quaternion turn = ReadOr(node, "turn", Quaternion::Identity, reader);
  const Vector3 scale = ReadSize(node, "scale", Vector3::One, reader);
  const auto [columns, floors, rows] = ReadOr(node, "repeat", Vector3Int{1, 1, 1}, reader);
  const int spokes = ReadOr(node, "around", 1, reader);
  std::vector<Matrix4> places;
  // A zero in `repeat` or `around` leaves no places, and so an entry without any pieces.
  for (int n = 0; n < columns * floors * rows; ++n) {
    // Subtracting half the span centres the rows on `at`: 4 columns with a step of 0.5 stand at
    // -0.75, -0.25, 0.25 and 0.75.
    const Vector3 cell(n % columns - (columns - 1) / 2.f, n / columns % floors - (floors - 1) / 2.f,
                       n / (columns * floors) - (rows - 1) / 2.f);
    // The rotation is applied after the placement, so a copy circles the mesh's axis and turns
    // with it. With `around: 4` and `at: [1, 0, 0]`, four copies stand 90 degrees apart at
    // distance 1.
    for (int spoke = 0; spoke < spokes; ++spoke)
      places.push_back(Matrix4::Rotation(Quaternion::Euler(0, 360.f * spoke / spokes, 0)) *
                       Matrix4::Placement(at + Scale(cell, step), turn, scale));
  }
  return places;
}

void ReadEntry(const ContentNode& node, const MeshStyle& style, std::vector<MeshPiece>& pieces, ContentReader& reader) {
  if (!node.IsMap()) node.Fail("expected a part like `{ shape: Box, size: [1, 1, 1] }`");
  ExpectKeys(node, {"shape", "size", "sides", "rough",  "round", "top",    "from",     "to",   "radius", "mesh",
                    "at",    "turn", "scale", "repeat", "step",  "around", "mirrored", "bone", "color",  "shade"});
  // Read once, before the places, so that all copies share one surface.
  const Mesh::Part surface = ReadPieceSurface(node, style, reader);
  if (!surface.Mesh) node.Fail("a part is a `shape`, a rod with a `radius`, or a `mesh`");
  const float shade = ReadOr(node, "shade", 1.f, reader);
  MeshPiece piece{surface, ReadOr(node, "bone", std::string(), reader),
                  ReadOr(node, "color", Color::White, reader) * Color(shade, shade, shade),
                  node.Find("color") != nullptr};
  // A figure stays in one submesh whatever its colours; ReadParts keeps those through the
  // vertices' bindings instead.
  piece.part.Submesh = piece.hasOwnColor && !style.isFigure ? 1 : 0;
  const bool isMirrored = ReadOr(node, "mirrored", false, reader);
  for (const Matrix4& place : ReadPlaces(node, reader)) {
    // The surface's own placement comes first, so a rod's `from` and `to` are moved along by the
    // entry's `at`, `turn` and `scale`.
    piece.part.Placement = place * surface.Placement;
    pieces.push_back(piece);
    if (!isMirrored) continue;
    MeshPiece& image = pieces.emplace_back(piece);
    // Mirrors last, and so across the middle of the whole mesh, not of the piece: what stands at x
    // = 0.3 gets its image at -0.3.
    image.part.Placement = Matrix4::Scaling({-1, 1, 1}) * piece.part.Placement;
    image.isMirrorImage = true;
  }
}

std::vector<MeshPiece> ReadPieces(const ContentNode& mesh, ContentReader& reader) {
  const MeshStyle style{mesh.Find("parts") != nullptr, ReadOr(mesh, "sides", kSmoothSides, reader)};
  const std::string_view key = style.isFigure ? "parts" : "shapes";
  // Allows just the key that was chosen, so a mesh with both `parts` and `shapes` fails.
  ExpectKeys(mesh, {key, "sides", "blendShapes"});
  // Find can't come back empty here, as Mesh::Read comes this way only if one of the two keys is
  // there.
  const ContentNode& entries = *mesh.Find(key);
  std::vector<MeshPiece> pieces;
  for (std::size_t i = 0; i < CountItems(entries); ++i) ReadEntry(ItemAt(entries, i), style, pieces, reader);
  return pieces;
}

// The bone's number; its reach grows to hold the vertex.
std::size_t AddToBone(std::vector<MeshBone>& bones, const std::string& name, const Vector3& vertex) {
  auto bone = std::find_if(bones.begin(), bones.end(), [&](const MeshBone& known) { return known.Name == name; });
  // New bones go at the end, so numbers given out earlier stay right.
  if (bone == bones.end()) bone = bones.insert(bone, {name, {vertex, {}}});
  bone->Reach.Encapsulate(vertex);
  return static_cast<std::size_t>(bone - bones.begin());
}

}  // namespace

// Joins the pieces, then walks them again in the same order to give each vertex its bone and
// colour. This relies on Combine keeping every vertex of every part, in order, and starting
// without bindings: the number of bindings so far is then the index of the next vertex.
void Mesh::ReadParts(const ContentNode& node, ContentReader& reader) {
  const std::vector<MeshPiece> pieces = ReadPieces(node, reader);
  std::vector<Part> parts;
  for (const MeshPiece& piece : pieces) parts.push_back(piece.part);
  _data = Combine(parts)->_data;
  Data& data = Change();
  // Fills in white where the parts brought no colours, so that the products below have something
  // to multiply.
  data.colors.resize(data.vertices.size(), Color::White);
  for (const MeshPiece& piece : pieces) {
    const Data& own = *piece.part.Mesh->_data;
    for (std::size_t i = 0; i < own.vertices.size(); ++i) {
      const std::size_t vertex = data.bindings.size();
      VertexBinding binding = i < own.bindings.size() ? own.bindings[i] : VertexBinding();
      // Goes by name, since a bone's number in the part's mesh means nothing in the whole.
      const std::string bone = piece.GetBone(own.bones.empty() ? "" : own.bones[binding.Bone].Name);
      binding.Bone = static_cast<unsigned char>(AddToBone(data.bones, bone, data.vertices[vertex]));
      // Eyes in a nested mesh, for example, keep their white when the entry that uses the mesh has
      // a colour.
      if (!binding.KeepsColor) {
        data.colors[vertex] = data.colors[vertex] * piece.color;
        // Needed only in submesh 0, where the figure's material would tint the vertex; a prop's
        // coloured shapes have submesh 1 to themselves.
        binding.KeepsColor = piece.hasOwnColor && piece.part.Submesh == 0;
      }
      data.bindings.push_back(binding);
    }
  }
  // Bindings hold the number in one byte. A 257th bone would have wrapped round to 0 above, but
  // such a mesh fails here.
  if (data.bones.size() > 256) node.Fail("a mesh follows 256 bones at most");
  // One nameless bone means that all follows the renderer, so the mesh counts as stiff. The
  // bindings stay, because they also hold KeepsColor.
  if (data.bones.size() == 1 && data.bones[0].Name.empty()) data.bones.clear();
}

void Mesh::Read(const ContentNode& node, ContentReader& reader) {
  if (node.Find("parts") || node.Find("shapes")) {
    ReadParts(node, reader);
  } else {
    ReadSurface(node, reader);
  }
  // Comes last, because the offsets are taken from the finished vertices.
  const ContentNode* shapes = node.Find("blendShapes");
  if (!shapes) return;
  for (const ContentNode& item : shapes->Items) {
    Ref<Mesh> full;
    Value<Ref<Mesh>>::Read(full, item, reader);
    // Vertices are paired by index and only their number is compared, so both meshes must list
    // them in the same order.
    if (!full || full->GetVertexCount() != GetVertexCount())
      item.Fail("a blend shape is a mesh with the same vertices elsewhere");
    BlendShape shape{item.Key, full->GetVertices()};
    // Turns places into movements: a vertex at height 1 that the full pose has at 1.5 gets an
    // offset of 0.5.
    for (std::size_t i = 0; i < shape.Offsets.size(); ++i) shape.Offsets[i] -= GetVertices()[i];
    AddBlendShape(std::move(shape));
  }
}

void Mesh::ReadSurface(const ContentNode& node, ContentReader& reader) {
  if (const ContentNode* named = node.Find("shape")) {
    MeshKind shape = MeshKind::Box;
    Value<MeshKind>::Read(shape, *named, reader);
    for (const ContentNode& item : node.Items)
      if (item.Key != "shape" && item.Key != "size" && item.Key != "blendShapes")
        item.Fail("expected `shape` and `size`");
    // Takes over the memory that shapes of one size share; a later Change must part from it before
    // writing.
    _data = Of(shape, ReadSize(node, "size", GetUsualSize(shape), reader))->_data;
    return;
  }
  // Held back until all keys are read, as `triangles` may be listed before `vertices`.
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
  // Content can't list normals here, so they come from the triangles, which must be set by now.
  RecalculateNormals();
}

}  // namespace engine
