/*
 * Turns one-word settings of an object into changes to its components, or into a collider that it
 * gains. The same settings are gone through twice: AddShorthandComponents only makes sure that
 * colliders exist, and ApplyShorthands later fills in values and fits the collider it finds. In
 * that second pass the material goes first, wherever it is written, and the rest follow in written
 * order. Where a material, colour or text finds nothing to act on, it fails at its own node.
 */
#include "Engine/Content/Shorthands.h"

#include <algorithm>
#include <optional>

#include "Engine/Content/SceneReader.h"
#include "Engine/Interface/Label.h"
#include "Engine/Particles/ParticleSystem.h"
#include "Engine/Physics/Collider.h"
#include "Engine/Rendering/Renderer.h"

namespace engine {
namespace {

template <class T>
T ReadSetting(const ContentNode& setting, ContentReader& reader) {
  T value;
  Value<T>::Read(value, setting, reader);
  return value;
}

// Does not return an empty reference: Fail throws, so callers use the result without a check.
template <class T>
Ref<T> FindFirstFor(const ContentNode& setting, SceneObject& object) {
  const Ref<T> found = object.FindInChildren<T>(true);
  if (!found)
    setting.Fail("\"" + object.Name + "\" has no " + std::string(T::Describe().name) + " for `" + setting.Key + "`");
  return found;
}

// No material counts as white, so a renderer without one matches a white main colour. Alpha is
// left out of the comparison.
Color GetOpaqueColor(const Ref<Material>& material) {
  return material ? material->GetColor().WithAlpha(1) : Color::White;
}

// Materials are shared with the template, so the object gets its own. Glass stays as clear as it was.
void SetMainColor(const ContentNode& setting, SceneObject& object, const Color& color) {
  // Particles on the object itself come before any renderer, and take the colour with its alpha as
  // given.
  if (const Ref<ParticleSystem> particles = object.Find<ParticleSystem>()) return particles->SetStartColor(color);
  // Taken before the loop, because the loop gives the first renderer a new material and so changes
  // what it would be compared with.
  const Color mainColor = GetOpaqueColor(FindFirstFor<Renderer>(setting, object)->GetSharedMaterial());
  for (const Ref<Renderer>& renderer : object.FindAllInChildren<Renderer>(true)) {
    const Ref<Material> worn = renderer->GetSharedMaterial();
    if (GetOpaqueColor(worn) != mainColor) continue;
    const Ref<Material> own = (worn ? *worn : renderer->GetPlainMaterial()).Copy();
    // An alpha of 1 counts as not given: [1, 0.5, 0, 1] on glass of alpha 0.3 keeps 0.3, while [1,
    // 0.5, 0, 0.5] sets 0.5.
    own->SetColor(color.a < 1 ? color : color.WithAlpha(own->GetColor().a));
    renderer->SetSharedMaterial(own);
  }
}

// Both passes come through here; the second finds the collider that the first added, so there is
// still one.
Ref<Collider> FindOrAddCollider(const ContentNode& setting, SceneObject& object) {
  if (setting.Text == "Box") return object.FindOrAdd<BoxCollider>();
  if (setting.Text == "Sphere") return object.FindOrAdd<SphereCollider>();
  if (setting.Text == "Capsule") return object.FindOrAdd<CapsuleCollider>();
  if (setting.Text == "Mesh") return object.FindOrAdd<MeshCollider>();
  setting.Fail("expected Box, Sphere, Capsule or Mesh");
}

// Of its own mesh; without one, of those below it; without any, a cube of a metre.
Bounds MeasureMeshes(SceneObject& object) {
  if (const Ref<MeshFilter> own = object.Find<MeshFilter>(); own && own->Mesh) return own->Mesh->GetBounds();
  std::optional<Bounds> all;
  // Bounds are wanted in the object's own space, so its place, turn and scale in the world must
  // cancel out: a child at [0, 3, 0] is measured there wherever the object stands.
  const Matrix4 toObject = object.GetTransform().ToWorld().Inverse();
  for (const Ref<MeshFilter>& filter : object.FindAllInChildren<MeshFilter>(true)) {
    if (!filter->Mesh) continue;
    const Bounds bounds = filter->Mesh->GetBounds().Transformed(toObject * filter->GetTransform().ToWorld());
    if (!all) all = bounds;
    all->Encapsulate(bounds);
  }
  return all.value_or(Bounds{{}, Vector3::One / 2});
}

void FitCollider(const ContentNode& setting, SceneObject& object) {
  // Written either way, so `collider` also turns a template's trigger back into a solid one.
  FindOrAddCollider(setting, object)->IsTrigger = setting.Key == "trigger";
  const auto [center, half] = MeasureMeshes(object);
  if (setting.Text == "Box") {
    const Ref<BoxCollider> box = object.Find<BoxCollider>();
    box->Center = center;
    box->Size = half * 2;
  } else if (setting.Text == "Sphere") {
    const Ref<SphereCollider> sphere = object.Find<SphereCollider>();
    sphere->Center = center;
    sphere->Radius = std::max({half.x, half.y, half.z});
  } else if (setting.Text == "Capsule") {
    const Ref<CapsuleCollider> capsule = object.Find<CapsuleCollider>();
    capsule->Center = center;
    // The capsule stands along y: half extents (0.5, 1, 0.3) give a radius of 0.5 and a height of
    // 2.
    capsule->Radius = std::max(half.x, half.z);
    capsule->Height = half.y * 2;
  } else {
    object.Find<MeshCollider>()->OnReset();
  }
}

bool AsksForCollider(const ContentNode& setting) { return setting.Key == "collider" || setting.Key == "trigger"; }

}  // namespace

bool IsShorthand(const ContentNode& setting) {
  return setting.Key == "material" || setting.Key == "color" || setting.Key == "text" || AsksForCollider(setting);
}

void AddShorthandComponents(const ContentNode& setting, SceneObject& object) {
  if (AsksForCollider(setting)) FindOrAddCollider(setting, object);
}

void ApplyShorthands(const ContentNode& settings, SceneObject& object) {
  ContentReader reader;
  // `color` compares and copies the material that is worn, so this one must be on first, even if
  // `color` is written above it.
  if (const ContentNode* material = settings.Find("material"))
    FindFirstFor<Renderer>(*material, object)->SetSharedMaterial(ReadSetting<Ref<Material>>(*material, reader));
  // Other keys are passed over without a fault, since the same map holds settings that are no
  // shorthands.
  for (const ContentNode& setting : settings.Items) {
    if (setting.Key == "color") SetMainColor(setting, object, ReadSetting<Color>(setting, reader));
    if (setting.Key == "text") FindFirstFor<Label>(setting, object)->SetText(ReadSetting<std::string>(setting, reader));
    if (AsksForCollider(setting)) FitCollider(setting, object);
  }
}

}  // namespace engine
