/*
 * Turns the running renderers into one camera's picture. Those in view become sorted items,
 * neighbouring items that draw alike become batches, and the batches are issued in two passes with
 * the sky between them. Collecting has to come first, since the shadows need the receivers it
 * finds, and the item list mustn't change afterwards because batches point into it. Meshes keep
 * their own buffers and get an instance each; triangles made anew share one buffer and the
 * identity instance at index 0.
 */
#include "Engine/Rendering/ScenePicture.h"

#include <algorithm>
#include <cmath>
#include <optional>

#include "Engine/Rendering/Environment.h"
#include "Engine/Rendering/Light.h"
#include "Engine/Scene/Time.h"
#include "Engine/Scene/Transform.h"

namespace engine {
namespace {

// Light adds up in squared colours.
Vector4 Squared(const Color& color, float intensity) {
  // Only the colour is squared, not the intensity: 0.5 at intensity 2 gives 0.25 * 2 = 0.5.
  return {color.r * color.r * intensity, color.g * color.g * intensity, color.b * color.b * intensity, 0};
}

const Material& GetSkyMaterial() {
  // Allocated once and never deleted, so its destructor doesn't run at exit.
  static const Ref<Material>& own = *new Ref<Material>(Make<Material>(Shader::Find("Sky")));
  const Ref<Material>& sky = Environment::Current().Sky;
  return sky ? *sky : *own;
}

// Triangles made anew share one white instance, so the material's colour has to go into their
// vertices. Those before the given start belong to masks or other renderers and must stay as they
// are.
void Tint(DrawnTriangles& triangles, std::size_t from, const Color& color) {
  if (color == Color::White) return;
  for (std::size_t i = from; i < triangles.vertices.size(); ++i) {
    Pixel& pixel = triangles.vertices[i].color;
    pixel = Pixel(Color(pixel) * color);
  }
}

// Which masks count for a sprite.
std::pair<MaskInteraction, int> GetMasking(const Renderer& renderer) {
  // Compares the exact type, so a class derived from SpriteRenderer would count as unmasked here.
  if (&renderer.GetType() != &SpriteRenderer::Describe()) return {MaskInteraction::None, 0};
  const SpriteRenderer& sprite = static_cast<const SpriteRenderer&>(renderer);
  // Without masks the order is given as 0, so that unmasked sprites of different sorting orders
  // compare equal and can still share a batch.
  return {sprite.Masks, sprite.Masks == MaskInteraction::None ? 0 : sprite.SortingOrder};
}

}  // namespace

void ScenePicture::Draw(const Camera& camera, GLuint frame) {
  Collect(camera);
  SetLights(camera);
  Arrange(camera);
  // Set only after SetLights, because drawing the shadows may leave another target and viewport
  // behind.
  glBindFramebuffer(GL_FRAMEBUFFER, frame);
  glViewport(0, 0, camera.GetPixelWidth(), camera.GetPixelHeight());
  _shadows.Bind();
  if (!_made) _made = std::make_unique<MeshBuffers>();
  // All masks and batches index into this one buffer, so it is filled once before anything is
  // issued. Without indices the old contents can stay, as every range into it is then empty.
  if (!_triangles.indices.empty()) _made->Fill(_triangles.vertices, _triangles.indices, GL_STREAM_DRAW);
  Graphics::SetFrame(_frame);
  Graphics::SetInstances(_instances);
  Graphics::SetBones(_bones);
  Issue(false);
  if (camera.Clear == CameraClear::Sky) {
    DrawSky(camera);
    // DrawSky puts its own frame values and single instance in place; the see-through batches need
    // those of the scene again.
    Graphics::SetFrame(_frame);
    Graphics::SetInstances(_instances);
  }
  Issue(true);
}

// --------------------------------------------------------------------------------------------------------------- items

bool ScenePicture::Item::DrawsLike(const Item& other) const {
  // Whatever Issue sets once for a whole batch has to be equal here, including the mirroring and
  // whether shadows are received.
  return look == other.look && texture == other.texture && buffers == other.buffers && submesh == other.submesh &&
         isMirrored == other.isMirrored && renderer->ReceivesShadows == other.renderer->ReceivesShadows;
}

// Solid things by what they have in common, see-through ones from the far end to the near one.
bool ScenePicture::IsDrawnBefore(const Item& a, const Item& b) {
  if (a.IsSeeThrough() != b.IsSeeThrough()) return b.IsSeeThrough();
  if (a.IsSeeThrough()) {
    // The sorting order outranks queue and distance: order 0 at 5 m is drawn before order 1 at 50
    // m. Solid things don't look at it.
    if (a.renderer->SortingOrder != b.renderer->SortingOrder)
      return a.renderer->SortingOrder < b.renderer->SortingOrder;
    if (a.queue != b.queue) return a.queue < b.queue;
    if (a.distance != b.distance) return a.distance > b.distance;
  } else if (a.queue != b.queue) {
    return a.queue < b.queue;
  }
  // From here on the keys are mostly those of DrawsLike, which brings items that can share a batch
  // next to each other. Items without buffers or texture come before those that have them.
  if (a.look != b.look) return a.look < b.look;
  if (a.buffers != b.buffers) return a.buffers && b.buffers ? a.buffers->arrays < b.buffers->arrays : !a.buffers;
  if (a.texture != b.texture) return a.texture && b.texture ? a.texture->Number < b.texture->Number : !a.texture;
  if (a.submesh != b.submesh) return a.submesh < b.submesh;
  if (a.isMirrored != b.isMirrored) return a.isMirrored < b.isMirrored;
  // Settles ties, since std::sort keeps no order among equals and see-through things could
  // otherwise change places between frames.
  return a.renderer->GetNumber() < b.renderer->GetNumber();
}

void ScenePicture::Collect(const Camera& camera) {
  _items.clear();
  _spriteMasks.clear();
  _receivers.clear();
  const ViewVolume view = camera.GetViewVolume();
  const Vector3& eye = camera.GetTransform().GetPosition();
  const Vector3 forward = camera.GetTransform().GetForward();
  for (const Renderer* renderer : Renderer::GetAll()) {
    if (!camera.Sees.Has(renderer->GetObject().Layer)) continue;
    const Bounds bounds = renderer->GetBounds();
    if (!view.Touches(bounds)) continue;
    const Mesh* mesh = renderer->GetDrawnMesh();
    // A mask yields no item. It is never drawn as such, only turned into stencil triangles by
    // Arrange and FillMask.
    if (!mesh && &renderer->GetType() == &SpriteMask::Describe()) {
      _spriteMasks.push_back(static_cast<const SpriteMask*>(renderer));
      continue;
    }
    Item item{renderer, nullptr, renderer->GetDrawnTexture(), nullptr, 0, 0, 0, 0, false};
    // Depth along the view direction, not the straight distance: a centre 3 to the side and 4
    // ahead counts as 4, not 5.
    item.distance = Dot(bounds.Center - eye, forward);
    int parts = 1;
    if (mesh) {
      if (mesh->GetVertexCount() == 0) continue;
      const Vector3& scale = renderer->GetTransform().GetWorldScale();
      // An odd number of negative axes turns the triangles' winding round: (-1, 1, 1) is mirrored,
      // while (-1, -1, 1) is just a half turn.
      item.isMirrored = scale.x * scale.y * scale.z < 0;
      item.buffers = &Graphics::GetBuffers(*mesh);
      parts = mesh->GetSubmeshCount();
    }
    for (; item.submesh < parts; ++item.submesh) {
      // The last material serves the submeshes that have none of their own.
      const int slot = std::min(item.submesh, static_cast<int>(renderer->Materials.size()) - 1);
      const Ref<Material> material = renderer->GetSharedMaterial(slot);
      // Items hold bare pointers, so renderers and materials have to stay alive until the picture
      // is drawn.
      item.material = material ? material.Get() : &renderer->GetPlainMaterial();
      item.look = Graphics::GetLook(*item.material);
      item.queue = item.material->GetRenderQueue();
      _items.push_back(item);
    }
    if (renderer->ReceivesShadows && !item.IsSeeThrough()) _receivers.push_back(bounds);
  }
  std::sort(_items.begin(), _items.end(), &IsDrawnBefore);
}

// -------------------------------------------------------------------------------------------------------------- lights

void ScenePicture::SetLights(const Camera& camera) {
  const EnvironmentSettings& environment = Environment::Current();
  const Transform& transform = camera.GetTransform();
  _features = 0;
  _frame = {};
  _frame.toClip = camera.GetProjection() * camera.GetView();
  // Seen without perspective, every point is looked at in the same direction.
  const float eyeSetBack = camera.IsOrthographic ? 10000 : 0;
  // An orthographic camera's eye is moved 10000 units back, where the lines to all points are
  // nearly parallel. The w carries the time.
  _frame.eye = Vector4(transform.GetPosition() - transform.GetForward() * eyeSetBack, static_cast<float>(Time::Now));

  Color sky = environment.AmbientSky, equator = environment.AmbientEquator, ground = environment.AmbientGround;
  if (environment.Ambient == AmbientMode::Flat) equator = ground = sky;
  if (environment.Ambient == AmbientMode::Sky) {
    static const Property kTop("_ColorTop"), kMiddle("_ColorMiddle"), kBottom("_ColorBottom");
    const Material& material = GetSkyMaterial();
    sky = material.GetColor(kTop);
    equator = material.GetColor(kMiddle);
    ground = material.GetColor(kBottom);
  }
  _frame.sky = Squared(sky, 1);
  _frame.equator = Squared(equator, 1);
  _frame.ground = Squared(ground, 1);

  if (environment.HasFog) {
    _features |= kFog;
    _frame.fogColor = Vector4(environment.FogColor);
    _frame.fogColor.w = eyeSetBack;  // the fog begins at the camera all the same
    _frame.fog = {static_cast<float>(environment.FogMode), environment.FogDensity, environment.FogStart,
                  environment.FogEnd};
  }

  // The strongest directional light is the sun. A scene without any light has the engine's own.
  const Light* sun = nullptr;
  // Of equally strong lights the first stays the sun, as only a greater intensity replaces it.
  for (const Light* light : Light::GetAll())
    if (light->Kind == LightKind::Directional && (!sun || light->Intensity > sun->Intensity)) sun = light;
  // True only without lights of any kind. With just a point light there is no sun, and its colour
  // stays as the reset above left it.
  const bool hasOwnSun = Light::GetAll().empty();
  const Vector3 toSun = sun ? -sun->GetTransform().GetForward() : Vector3(-0.35f, 0.8f, -0.5f).Normalized();
  _frame.toSun = Vector4(toSun);
  _frame.shadows.x = 0.85f;
  if (sun) _frame.sunColor = Squared(sun->Color, sun->Intensity);
  if (hasOwnSun) _frame.sunColor = Squared({1, 0.97f, 0.92f}, 0.8f);
  const ShadowMode shadows = sun ? sun->Shadows : hasOwnSun ? ShadowMode::Soft : ShadowMode::None;
  // The flags are set only if the shadows were really drawn. Soft ones carry both flags, since
  // they come on top of the plain ones.
  if (shadows != ShadowMode::None && _shadows.Draw(camera, _receivers, toSun, _frame))
    _features |= shadows == ShadowMode::Soft ? kShadows | kSoftShadows : unsigned{kShadows};

  // Of the others, those that matter most where the camera is.
  const Light* others[4] = {};
  // A directional light of intensity 1 weighs 1000. Another of intensity 2 and range 10, seen from
  // 4 units away, weighs 2 * 10 / (1 + 4) = 4; the added 1 avoids a division by zero.
  const auto weigh = [&](const Light& light) {
    if (light.Kind == LightKind::Directional) return light.Intensity * 1000;
    return light.Intensity * light.Range / (1 + Distance(light.GetTransform().GetPosition(), transform.GetPosition()));
  };
  for (const Light* light : Light::GetAll()) {
    if (light == sun) continue;
    // Keeps the places sorted by falling weight. A stronger light takes the place, and the one it
    // pushes out is carried on to the next: with 5 and 3 in place, a 4 takes the second and the 3
    // moves to the third. What is left after the fourth is dropped.
    for (const Light*& place : others)
      if (light && (!place || weigh(*light) > weigh(*place))) std::swap(light, place);
  }
  for (int i = 0; i < 4; ++i) {
    _frame.lightPlaces[i].w = 1;
    const Light* light = others[i];
    if (!light) continue;
    _features |= kLights;
    const Vector3 forward = light->GetTransform().GetForward();
    const bool isFar = light->Kind == LightKind::Directional;
    // A directional light becomes a very distant point light. At 1e5 units with a range of 1e9,
    // the distance uses up just a ten-thousandth of the range.
    _frame.lightPlaces[i] = isFar ? Vector4(transform.GetPosition() - forward * 1e5f, 1e9f)
                                  : Vector4(light->GetTransform().GetPosition(), light->Range);
    _frame.lightColors[i] = Squared(light->Color, isFar ? light->Intensity : light->Intensity * 2);
    // The w is the cosine of half the cone: 60 degrees gives cos 30 = 0.866. Other kinds get -2,
    // which is below any cosine.
    _frame.lightAims[i] =
        Vector4(forward, light->Kind == LightKind::Spot ? std::cos(light->SpotAngle * Radians / 2) : -2);
  }
}

// ------------------------------------------------------------------------------------------------------------- batches

void ScenePicture::Arrange(const Camera& camera) {
  _instances.clear();
  _bones.clear();
  _batches.clear();
  _masks.clear();
  _triangles.vertices.clear();
  _triangles.indices.clear();
  _instances.emplace_back(Matrix4::Identity, Color::White);  // of all that is made anew
  for (const SpriteMask* mask : _spriteMasks) {
    const int start = static_cast<int>(_triangles.indices.size());
    mask->AddTriangles(camera, _triangles);
    _masks.push_back({mask, start, static_cast<int>(_triangles.indices.size()) - start});
  }
  const Item* previous = nullptr;
  for (const Item& item : _items) {
    // Only the direct predecessor is asked, so joining items never changes the sorted order.
    const bool goesOn = previous && item.DrawsLike(*previous);
    if (item.buffers) {
      const auto& [firstIndex, indexCount] = item.buffers->submeshes[static_cast<std::size_t>(item.submesh)];
      // The instance is added after this, so the list's size is its index: three like items right
      // after the identity give first instance 1 and count 3.
      if (!goesOn) _batches.push_back({&item, firstIndex, indexCount, static_cast<int>(_instances.size()), 0});
      _instances.emplace_back(*item.renderer, item.material->GetColor(), _bones);
      ++_batches.back().instanceCount;
    } else {
      const int start = static_cast<int>(_triangles.indices.size());
      const std::size_t firstVertex = _triangles.vertices.size();
      item.renderer->AddTriangles(camera, _triangles);
      Tint(_triangles, firstVertex, item.material->GetColor());
      // DrawsLike knows nothing of masks, but the stencil is set once per batch, so a change of
      // masking has to begin a new one.
      if (!goesOn || GetMasking(*item.renderer) != GetMasking(*previous->renderer))
        _batches.push_back({&item, start, 0, 0, 1});
      // Joined items lie one after another in the buffer, so the count reaches from the batch's
      // start to the present end: 6 after one quad, 12 after a second.
      _batches.back().indexCount = static_cast<int>(_triangles.indices.size()) - _batches.back().firstIndex;
    }
    previous = &item;
  }
}

void ScenePicture::Issue(bool isSeeThrough) {
  std::optional<int> maskOrder;
  for (const Batch& batch : _batches) {
    const Item& item = *batch.item;
    if (item.IsSeeThrough() != isSeeThrough) continue;
    const auto [masks, order] = GetMasking(*item.renderer);
    if (masks == MaskInteraction::None) {
      glDisable(GL_STENCIL_TEST);
    } else {
      // The stencil is filled again only when the order changes, and for the first masked batch of
      // each pass. This must come before the state below and before Graphics::Use, as FillMask
      // sets its own.
      if (maskOrder != order) FillMask(order);
      maskOrder = order;
      glEnable(GL_STENCIL_TEST);
      glStencilFunc(masks == MaskInteraction::VisibleInside ? GL_EQUAL : GL_NOTEQUAL, 1, 0xff);
      // Drawing leaves the marks untouched, so the next batch of the same order can use them.
      glStencilOp(GL_KEEP, GL_KEEP, GL_KEEP);
    }
    const unsigned shadows = item.renderer->ReceivesShadows ? 0 : kShadows | kSoftShadows;
    Graphics::Use(*item.material, _features & ~shadows, item.texture, item.isMirrored);
    Graphics::Draw(item.buffers ? *item.buffers : *_made, batch.firstIndex, batch.indexCount, batch.firstInstance,
                   batch.instanceCount);
  }
  // Otherwise the sky, drawn between the passes, would be cut by the last mask.
  glDisable(GL_STENCIL_TEST);
}

// Marks where the masks are that count for sprites of this sorting order.
void ScenePicture::FillMask(int order) {
  static const Ref<Material>& material = *new Ref<Material>(Make<Material>(Shader::Find("Hidden/Mask")));
  glClear(GL_STENCIL_BUFFER_BIT);
  glEnable(GL_STENCIL_TEST);
  glStencilFunc(GL_ALWAYS, 1, 0xff);
  // Marks with 1 where a mask's fragment passes; overlapping masks therefore add up to their
  // union.
  glStencilOp(GL_KEEP, GL_KEEP, GL_REPLACE);
  glColorMask(GL_FALSE, GL_FALSE, GL_FALSE, GL_FALSE);
  for (const Mask& mask : _masks) {
    // The back order is excluded and the front one included: a range from 0 to 5 covers the orders
    // 1 to 5.
    if (mask.mask->HasCustomRange && (order <= mask.mask->BackOrder || order > mask.mask->FrontOrder)) continue;
    material->SetFloat("_Cutoff", mask.mask->AlphaCutoff);
    Graphics::Use(*material, 0, mask.mask->GetDrawnTexture());
    Graphics::Draw(*_made, mask.firstIndex, mask.indexCount, 0, 1);
  }
  glColorMask(GL_TRUE, GL_TRUE, GL_TRUE, GL_TRUE);
}

// A wall behind everything, painted by the direction in which it is seen.
void ScenePicture::DrawSky(const Camera& camera) {
  const Transform& transform = camera.GetTransform();
  const float fieldOfView = camera.IsOrthographic ? 60 : camera.FieldOfView;  // else it would be of one colour
  FrameValues frame = _frame;
  frame.toClip = Matrix4::Perspective(fieldOfView, camera.GetAspect(), 0.1f, 10) * camera.GetView();
  // Undoes the set-back of an orthographic eye, as directions are taken from the camera itself
  // here; the time in w is kept.
  frame.eye = Vector4(transform.GetPosition(), _frame.eye.w);
  Graphics::SetFrame(frame);
  const Material& material = GetSkyMaterial();
  // The wall stands 1 unit ahead, where the view is this high: about 1.155 at 60 degrees.
  const float height = 2 * std::tan(fieldOfView * Radians / 2);
  const Instance wall(Matrix4::Placement(transform.GetPosition() + transform.GetForward(), transform.GetRotation(),
                                         {height * camera.GetAspect(), height, 1}),
                      material.GetColor());
  Graphics::SetInstances({&wall, 1});
  Graphics::Use(material, 0, nullptr);
  // Puts the wall at the greatest depth whatever its real distance, so that solid things already
  // drawn hide it. The full range has to come back afterwards.
  glDepthRangef(1, 1);
  Graphics::Draw(Graphics::GetBuffers(Graphics::GetSquare()), 0, 6, 0, 1);
  glDepthRangef(0, 1);
}

}  // namespace engine
