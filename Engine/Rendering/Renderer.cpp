/*
 * Keeps the list of enabled renderers and works out what each gives to a picture: its materials,
 * its mesh or triangles, and the bounds that decide whether a view touches it. Mesh renderers take
 * their mesh from the MeshFilter beside them. Skinned ones bend theirs by blend shapes and supply
 * a matrix for each bone, while sprites and masks append triangles to a shared list. What is
 * costly to find, such as bones and bent meshes, is kept inside const getters and renewed when its
 * source changes.
 */
#include "Engine/Rendering/Renderer.h"

#include <algorithm>
#include <optional>

#include "Engine/Platform/Log.h"
#include "Engine/Rendering/Camera.h"
#include "Engine/Rendering/LineRenderer.h"
#include "Engine/Rendering/SpriteRenderer.h"
#include "Engine/Scene/Descendants.h"
#include "Engine/Scene/Scene.h"
#include "Engine/Scene/World.h"

namespace engine {

DESCRIBE(Renderer, FIELDS(Materials, SortingOrder, CastsShadows, ReceivesShadows))
DESCRIBE(MeshFilter, FIELDS(Mesh))
DESCRIBE(MeshRenderer)
DESCRIBE(SkinnedMeshRenderer, FIELDS(Mesh, BlendShapeWeights))
DESCRIBE(SpriteRenderer, FIELDS(Sprite, Color, FlipX, FlipY, Size, Masks), OPERATIONS(SetSprite, SetColor))
DESCRIBE(SpriteMask, FIELDS(Sprite, AlphaCutoff, HasCustomRange, FrontOrder, BackOrder))

namespace {
std::vector<Renderer*> renderers;
}  // namespace

const std::vector<Renderer*>& Renderer::GetAll() { return renderers; }

void Renderer::OnEnabled() {
  // The renderer remembers its index, so that leaving the list needs no search.
  _slot = static_cast<int>(renderers.size());
  renderers.push_back(this);
}
void Renderer::OnDisabled() {
  if (_slot < 0) return;
  // The last renderer takes the free slot: when slot 1 of 5 leaves, the one at 4 moves to 1. The
  // list's order therefore changes. If this is the last one itself, it only writes its own slot
  // again, which is why -1 is set afterwards. That -1 also makes a second call do nothing.
  renderers.back()->_slot = _slot;
  renderers[static_cast<std::size_t>(_slot)] = renderers.back();
  renderers.pop_back();
  _slot = -1;
  SetVisible(false);
}

// Every component of the object hears of it; only types that listen are called.
void Renderer::SetVisible(bool isVisible) {
  if (isVisible == _isVisible) return;
  // Set before the calls, so that a listener which asks for the same state again ends at the check
  // above.
  _isVisible = isVisible;
  const std::vector<Component*>& components = GetObject().GetComponents();
  // Counts by index and asks for the size each time, because a listener may add components and an
  // iterator would not survive that.
  for (std::size_t i = 0; i < components.size(); ++i) {
    Component& component = *components[i];
    if (!(component.GetType().hooks & kVisibilityHook)) continue;
    World::Guard(component, [&] {
      if (isVisible) {
        component.OnVisible();
      } else {
        component.OnInvisible();
      }
    });
  }
}

bool Renderer::Touches(const ViewVolume& view) const { return view.Touches(GetBounds()); }

const Material& Renderer::GetPlainMaterial() const {
  static const Ref<Material>& plain = *new Ref<Material>(Make<Material>());
  return *plain;
}

void DrawnTriangles::AddQuad(const DrawnVertex (&corners)[4]) {
  // The indices count from what is already in the list, so many quads can share one. The corners
  // must go round the edge, as the two triangles share the line from the first to the third.
  const unsigned first = static_cast<unsigned>(vertices.size());
  vertices.insert(vertices.end(), corners, corners + 4);
  indices.insert(indices.end(), {first, first + 1, first + 2, first, first + 2, first + 3});
}

Ref<Material> Renderer::GetSharedMaterial(int slot) const {
  return slot >= 0 && slot < static_cast<int>(Materials.size()) ? Materials[static_cast<std::size_t>(slot)] : nullptr;
}
void Renderer::SetSharedMaterial(const Ref<Material>& material, int slot) {
  if (slot < 0) return;
  // Slots skipped on the way are left empty.
  if (slot >= static_cast<int>(Materials.size())) Materials.resize(static_cast<std::size_t>(slot) + 1);
  Materials[static_cast<std::size_t>(slot)] = material;
}

Ref<Material> Renderer::GetMaterial(int slot) {
  // Slot 0 can be asked for even if no material was set; other slots must exist.
  if (slot == 0 && Materials.empty()) Materials.emplace_back();
  if (slot < 0 || slot >= static_cast<int>(Materials.size())) return nullptr;
  const std::size_t index = static_cast<std::size_t>(slot);
  _ownMaterials.resize(std::max(_ownMaterials.size(), Materials.size()));
  Ref<Material>& material = Materials[index];
  // The first request copies the shared material and puts the copy in its slot, so changing it
  // leaves other renderers alone. Later requests return the same copy. If somebody sets another
  // material in the slot, the two lists differ and that one is copied in turn.
  if (!material || material != _ownMaterials[index]) {
    material = material ? material->Copy() : Make<Material>();
    _ownMaterials[index] = material;
  }
  return material;
}
const std::vector<Ref<Material>>& Renderer::GetMaterials() {
  // Gives every slot its own material. An empty list stays empty, as no slot is asked for.
  for (int slot = 0; slot < static_cast<int>(Materials.size()); ++slot) GetMaterial(slot);
  return Materials;
}

// -------------------------------------------------------------------------------------------------------------- meshes

Ref<Mesh> MeshFilter::GetOwnMesh() {
  // Works as GetMaterial does: the copy is made once, and again after Mesh has been set to
  // something else.
  if (!_ownMesh || Mesh != _ownMesh) {
    _ownMesh = Mesh ? Mesh->Copy() : Make<engine::Mesh>();
    Mesh = _ownMesh;
  }
  return _ownMesh;
}

Ref<Mesh> MeshRenderer::GetMesh() const {
  // Once found, the filter is remembered; until then each call looks again.
  if (!_filter) _filter = Find<MeshFilter>();
  return _filter ? _filter->Mesh : nullptr;
}
Bounds MeshRenderer::GetBounds() const {
  const Ref<Mesh> mesh = GetMesh();
  return (mesh ? mesh->GetBounds() : Bounds()).Transformed(GetTransform().ToWorld());
}

const Mesh* MeshRenderer::GetDrawnMesh() const { return GetMesh().Get(); }

float SkinnedMeshRenderer::GetBlendShapeWeight(int index) const {
  return index >= 0 && index < static_cast<int>(BlendShapeWeights.size()) ? BlendShapeWeights[std::size_t(index)] : 0;
}
void SkinnedMeshRenderer::SetBlendShapeWeight(int index, float weight) {
  if (index < 0) return;
  // Weights between the old end and the new index become 0, which is also what is read beyond the
  // end.
  if (index >= static_cast<int>(BlendShapeWeights.size()))
    BlendShapeWeights.resize(static_cast<std::size_t>(index) + 1);
  BlendShapeWeights[static_cast<std::size_t>(index)] = weight;
}

void SkinnedMeshRenderer::OnEnabled() {
  Super::OnEnabled();
  GetBones();  // before anybody takes them elsewhere
}

const std::vector<Ref<Transform>>& SkinnedMeshRenderer::GetBones() const {
  // The bones are looked up by name only when the mesh or its number of bones has changed. Until
  // then, moving or renaming the objects makes no difference.
  if (_boundMesh == Mesh && _bones.size() == (Mesh ? Mesh->GetBones().size() : 0)) return _bones;
  _boundMesh = Mesh;
  _bones.clear();
  _span = 0;
  if (!Mesh) return _bones;
  Transform& root = GetTransform();
  for (const MeshBone& bone : Mesh->GetBones()) {
    // A bone without a name is the object itself. One that isn't found keeps an empty place, so
    // that the numbers still match the mesh's bones.
    _bones.push_back(bone.Name.empty() ? Ref<Transform>(&root) : FindDescendant(root, bone.Name));
    if (!_bones.back()) {
      Log(LogLevel::Error, Join("\"", GetObject().Name, "\" has no bone \"", bone.Name, "\" for its mesh"), this);
      continue;
    }
    // Adds up the links from the bone to the root, the furthest it can get however the joints
    // turn. Links of 0.5 and 0.4 with a reach of 0.1 + 0.2 give 1.2.
    float way = bone.Reach.Center.Length() + bone.Reach.Extents.Length();
    for (Ref<Transform> link = _bones.back(); link.Get() != &root; link = link->GetParent())
      way += link->GetLocalPosition().Length();
    // Two bones may stretch in opposite directions from the root, so what they reach can be twice
    // that apart. Touches uses this.
    _span = std::max(_span, 2 * way);
  }
  return _bones;
}

void SkinnedMeshRenderer::AddBones(std::vector<Matrix4>& to) const {
  for (const Ref<Transform>& bone : GetBones())
    to.push_back(bone ? bone->ToWorld() : GetTransform().ToWorld() * Matrix4::Scaling({}));
}

Ref<Mesh> SkinnedMeshRenderer::Bake() const {
  if (!Mesh) return nullptr;
  std::vector<Matrix4> bones;
  AddBones(bones);
  // Without bones only the blend shapes matter. Bend gives a new mesh even if every weight is 0,
  // so the caller doesn't get the shared one.
  if (bones.empty()) return Bend();
  const Matrix4 toLocal = GetTransform().ToLocal();
  // AddBones gives world matrices; the baked mesh is meant to lie in this object's own space.
  for (Matrix4& bone : bones) bone = toLocal * bone;
  return GetDrawnMesh()->Posed(bones);
}

Ref<Mesh> SkinnedMeshRenderer::Bend() const {
  Ref<engine::Mesh> baked = Mesh->Copy();
  std::vector<Vector3> vertices = Mesh->GetVertices();
  const std::vector<BlendShape>& shapes = Mesh->GetBlendShapes();
  for (std::size_t shape = 0; shape < std::min(shapes.size(), BlendShapeWeights.size()); ++shape) {
    const std::vector<Vector3>& offsets = shapes[shape].Offsets;
    // Weights are percentages: an offset of 0.2 at weight 50 moves the vertex by 0.1, and several
    // shapes add up. Shapes without a weight, and vertices without an offset, stay as they are.
    for (std::size_t i = 0; i < std::min(vertices.size(), offsets.size()); ++i)
      vertices[i] += offsets[i] * (BlendShapeWeights[shape] / 100);
  }
  baked->SetVertices(std::move(vertices));
  baked->RecalculateNormals();
  return baked;
}

const Mesh* SkinnedMeshRenderer::GetDrawnMesh() const {
  const bool isBent = std::any_of(BlendShapeWeights.begin(), BlendShapeWeights.end(), [](float w) { return w != 0; });
  // With no weight in use the mesh itself is drawn and nothing is copied.
  if (!Mesh || !isBent) return Mesh.Get();
  // The version catches changes made within the same mesh, which its address alone wouldn't show.
  if (_bakedMesh != Mesh.Get() || _bakedVersion != Mesh->GetVersion() || _bakedWeights != BlendShapeWeights) {
    _baked = Bend();
    _bakedMesh = Mesh.Get();
    _bakedVersion = Mesh->GetVersion();
    _bakedWeights = BlendShapeWeights;
  }
  return _baked.Get();
}

// As if every blend shape pulled as far as it can, so that nothing needs to be computed for it.
Vector3 SkinnedMeshRenderer::GetBlendShapeReach() const {
  // Needs a mesh; GetBounds checks for it first. Offsets (0.1, 0, 0) and (-0.3, 0.2, 0) reach
  // (0.3, 0.2, 0) at most, and at weight 50 (0.15, 0.1, 0). Negative weights count by their size,
  // since the reach goes both ways.
  Vector3 reach;
  const std::vector<BlendShape>& shapes = Mesh->GetBlendShapes();
  for (std::size_t shape = 0; shape < std::min(shapes.size(), BlendShapeWeights.size()); ++shape) {
    if (BlendShapeWeights[shape] == 0) continue;
    Vector3 furthest;
    for (const Vector3& offset : shapes[shape].Offsets) furthest = Max(furthest, Max(offset, -offset));
    reach += furthest * std::abs(BlendShapeWeights[shape] / 100);
  }
  return reach;
}

Bounds SkinnedMeshRenderer::GetBounds() const {
  if (!Mesh) return Bounds().Transformed(GetTransform().ToWorld());
  const Vector3 bent = GetBlendShapeReach();
  // The reach is added before the transform, so that it turns and scales with the bone.
  const auto place = [&](const Bounds& own, const Transform& where) {
    return Bounds{own.Center, own.Extents + bent}.Transformed(where.ToWorld());
  };
  const std::vector<Ref<Transform>>& bones = GetBones();
  std::optional<Bounds> all;
  for (std::size_t i = 0; i < bones.size(); ++i) {
    if (!bones[i]) continue;
    const Bounds part = place(Mesh->GetBones()[i].Reach, *bones[i]);
    if (all) {
      all->Encapsulate(part);
    } else {
      all = part;
    }
  }
  // If no bone was found, the whole mesh is placed by the object.
  return all ? *all : place(Mesh->GetBounds(), GetTransform());
}

// The first bone settles it for all but those at the view's edge, so the others' places needn't be worked out.
bool SkinnedMeshRenderer::Touches(const ViewVolume& view) const {
  const std::vector<Ref<Transform>>& bones = GetBones();
  if (bones.empty() || !bones[0]) return Super::Touches(view);
  const Vector3 middle = bones[0]->ToWorldPoint(Mesh->GetBones()[0].Reach.Center);
  // A point inside the view is proof enough, and costs one transform.
  if (view.Touches({middle, {}})) return true;
  // A box around the first bone, wide enough for all the others; if even that misses, nothing can
  // be seen. The length of the scale is more than its largest part, 1.73 for a scale of 1, so the
  // box errs on the large side. Only when it touches are the exact bounds worked out.
  return view.Touches({middle, Vector3::One * (_span * bones[0]->GetWorldScale().Length())}) && Super::Touches(view);
}

// ------------------------------------------------------------------------------------------------------------- sprites

Bounds SpriteRenderer::GetBounds() const {
  Bounds bounds = Sprite ? Sprite->GetBounds() : Bounds();
  const Vector2 size = Sprite ? Sprite->GetSize() : Vector2();
  // Size counts only if both of its parts are above 0; otherwise the sprite keeps its own. The
  // sprite's size is tested too, as it is divided by.
  if (Size.x > 0 && Size.y > 0 && size.x > 0 && size.y > 0) {
    const Vector3 factor(Size.x / size.x, Size.y / size.y, 1);
    bounds = {Scale(bounds.Center, factor), Scale(bounds.Extents, factor)};
  }
  // Mirroring happens about the pivot, so a middle beside it changes sides while the extents stay.
  if (FlipX) bounds.Center.x = -bounds.Center.x;
  if (FlipY) bounds.Center.y = -bounds.Center.y;
  return bounds.Transformed(GetTransform().ToWorld());
}
const Material& SpriteRenderer::GetPlainMaterial() const {
  static const Ref<Material>& plain = *new Ref<Material>(Make<Material>(Shader::Find("Sprite")));
  return *plain;
}

namespace {

void AddSprite(const Sprite& sprite, const Matrix4& placement, const Color& color, DrawnTriangles& to) {
  const unsigned first = static_cast<unsigned>(to.vertices.size());
  const Rect uvs = sprite.GetUvRect();
  const Vector2 size = sprite.GetSize();
  for (const Vector2& vertex : sprite.GetVertices()) {
    // Vertices are measured from the pivot, so dividing by the size and adding the pivot gives 0
    // to 1 across the sprite. At width 2 and pivot 0.5, x = -1 becomes 0 and x = 1 becomes 1. That
    // is then fitted into the sprite's part of the texture.
    const Vector2 uv(uvs.x + (vertex.x / size.x + sprite.Pivot.x) * uvs.width,
                     uvs.y + (vertex.y / size.y + sprite.Pivot.y) * uvs.height);
    to.vertices.push_back({placement.TransformPoint(Vector3(vertex)), {}, uv, Pixel(color)});
  }
  for (const unsigned short index : sprite.GetTriangles()) to.indices.push_back(first + index);
}

// In nine parts: the corners keep their size, the edges stretch one way, the middle both.
void AddStretched(const Sprite& sprite, const Vector2& size, const Matrix4& placement, const Color& color,
                  DrawnTriangles& to) {
  // From pixels to units: x is the left border, y the bottom, z the right and w the top.
  const Vector4 border = sprite.Border / sprite.PixelsPerUnit;
  const Rect uvs = sprite.GetUvRect();
  const Vector2 own = sprite.GetSize(), low = -Scale(size, sprite.Pivot);
  const float xs[] = {low.x, low.x + border.x, low.x + size.x - border.z, low.x + size.x};
  const float ys[] = {low.y, low.y + border.y, low.y + size.y - border.w, low.y + size.y};
  // Divided by the sprite's own size, not the stretched one, so the corners show the same pixels
  // at any size. Borders of 0.5 on a sprite 2 wide, drawn 6 wide about its middle, give xs of -3,
  // -2.5, 2.5, 3 and us of 0, 0.25, 0.75, 1.
  const float us[] = {0, border.x / own.x, 1 - border.z / own.x, 1};
  const float vs[] = {0, border.y / own.y, 1 - border.w / own.y, 1};
  const auto corner = [&](int x, int y) {
    return DrawnVertex{placement.TransformPoint({xs[x], ys[y], 0}),
                       {},
                       {uvs.x + us[x] * uvs.width, uvs.y + vs[y] * uvs.height},
                       Pixel(color)};
  };
  for (int y = 0; y < 3; ++y)
    for (int x = 0; x < 3; ++x) to.AddQuad({corner(x, y), corner(x, y + 1), corner(x + 1, y + 1), corner(x + 1, y)});
}

}  // namespace

void SpriteRenderer::AddTriangles(const Camera& camera, DrawnTriangles& to) const {
  if (!Sprite) return;
  // The mirroring is applied first, in the sprite's own space, so it turns about the pivot and not
  // about the world's axes.
  const Matrix4 placement = GetTransform().ToWorld() * Matrix4::Scaling({FlipX ? -1.f : 1.f, FlipY ? -1.f : 1.f, 1});
  if (Size.x > 0 && Size.y > 0) {
    AddStretched(*Sprite, Size, placement, Color, to);
  } else {
    AddSprite(*Sprite, placement, Color, to);
  }
}
void SpriteMask::AddTriangles(const Camera& camera, DrawnTriangles& to) const {
  if (Sprite) AddSprite(*Sprite, GetTransform().ToWorld(), Color::White, to);
}
const Texture* SpriteRenderer::GetDrawnTexture() const { return Sprite ? Sprite->Texture.Get() : nullptr; }
const Texture* SpriteMask::GetDrawnTexture() const { return Sprite ? Sprite->Texture.Get() : nullptr; }

Bounds SpriteMask::GetBounds() const {
  return (Sprite ? Sprite->GetBounds() : Bounds()).Transformed(GetTransform().ToWorld());
}

}  // namespace engine
