/*
 * Draws the scene's depth as the sun sees it into one texture with two halves, a near part and a
 * far one, and tells shaders how to look a place up in it. Draw sets up the light's space and the
 * GL state, then runs DrawPart for each half. DrawPart fits a square around what the camera sees
 * of the receivers, gathers the renderers that can shade it and draws them by mesh. The matrices
 * and texel sizes it leaves in the frame values are what Sunlight in the fragment stage reads.
 * Bind comes after Draw, before the scene is drawn.
 */
#include "Engine/Rendering/Shadows.h"

#include <algorithm>
#include <cmath>
#include <optional>

#include "Engine/Platform/Text.h"
#include "Engine/Rendering/Shaders.h"
#include "Engine/Scene/Transform.h"

namespace engine {
namespace {

constexpr int kSize = 1536;                 // pixels of each part, both ways
constexpr float kReaches[] = {15, 60};      // metres from the camera that the parts go to
constexpr float kReachOfFlatCameras = 500;  // those without perspective may stand far off

// Empty stands for no box yet. Starting from a default box instead would pull the origin into the
// result.
std::optional<Bounds> Unite(std::optional<Bounds> all, const Bounds& more) {
  if (!all) return more;
  all->Encapsulate(more);
  return all;
}

}  // namespace

void Shadows::MakeReady() {
  if (_frame) return;
  glGenTextures(1, &_map);
  glActiveTexture(GL_TEXTURE0);
  glBindTexture(GL_TEXTURE_2D, _map);
  glTexStorage2D(GL_TEXTURE_2D, 1, GL_DEPTH_COMPONENT24, 2 * kSize, kSize);
  // sampler2DShadow needs the comparison switched on. With linear filtering, one read then blends
  // the results of neighbouring texels, which softens the edge.
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_COMPARE_MODE, GL_COMPARE_REF_TO_TEXTURE);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_COMPARE_FUNC, GL_LEQUAL);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
  glGenFramebuffers(1, &_frame);
  glBindFramebuffer(GL_FRAMEBUFFER, _frame);
  glFramebufferTexture2D(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_TEXTURE_2D, _map, 0);
  const GLenum none = GL_NONE;
  glDrawBuffers(1, &none);
  _program = Graphics::Link("Shadows", Join("#version 300 es\n", kVertexStage), "#version 300 es\nvoid main() {}\n");
}

void Shadows::Bind() const {
  glActiveTexture(GL_TEXTURE0);
  glBindTexture(GL_TEXTURE_2D, _map);
}

bool Shadows::Draw(const Camera& camera, std::span<const Bounds> receivers, const Vector3& toSun, FrameValues& frame) {
  // With the sun almost overhead, Up would run along the light and leave the rotation around it
  // undefined.
  const Vector3 up = std::abs(toSun.y) > 0.99f ? Vector3::Forward : Vector3::Up;
  _toLight = Matrix4::Rotation(Quaternion::LookRotation(-toSun, up).Inverse());
  MakeReady();
  glBindFramebuffer(GL_FRAMEBUFFER, _frame);
  glDisable(GL_SCISSOR_TEST);
  glDisable(GL_STENCIL_TEST);
  glDisable(GL_CULL_FACE);
  glEnable(GL_DEPTH_TEST);
  glDepthFunc(GL_LEQUAL);
  // glClear obeys the depth mask and the scissor, so both are set before it. It ignores the
  // viewport, so this one call empties both halves.
  glDepthMask(GL_TRUE);
  glClear(GL_DEPTH_BUFFER_BIT);
  glUseProgram(_program);
  glEnable(GL_POLYGON_OFFSET_FILL);
  glPolygonOffset(1.5f, 2);
  // Two calls in full, not joined by ||, which would skip the far part once the near one has drawn
  // and leave toShadow[1] unset.
  const bool isNearUsed = DrawPart(camera, receivers, 0, frame), isFarUsed = DrawPart(camera, receivers, 1, frame);
  glDisable(GL_POLYGON_OFFSET_FILL);
  return isNearUsed || isFarUsed;
}

bool Shadows::DrawPart(const Camera& camera, std::span<const Bounds> receivers, int part, FrameValues& frame) {
  // Set before the early returns: all places land on (2, 2, 2), outside 0 to 1, so Sunlight turns
  // from an unused near part to the far one and takes an unused far part as lit.
  frame.toShadow[part] = Matrix4::Translation(Vector3::One * 2) * Matrix4::Scaling({});  // everything lies outside
  // Both what the camera sees and what there is to see are boxes along the light; the map covers what they share.
  const float reach = std::min(camera.Far, camera.IsOrthographic ? kReachOfFlatCameras : kReaches[part]);
  std::optional<Bounds> view, seen;
  for (const float distance : {camera.Near, reach})
    for (const Vector2& corner : {Vector2(0, 0), Vector2(0, 1), Vector2(1, 0), Vector2(1, 1)})
      view = Unite(view, {_toLight.TransformPoint(camera.ViewportToWorld(Vector3(corner, distance))), {}});
  for (const Bounds& receiver : receivers) {
    const Bounds bounds = receiver.Transformed(_toLight);
    if (bounds.Intersects(*view)) seen = Unite(seen, bounds);
  }
  if (!seen) return false;
  const Vector3 min = Max(seen->Min(), view->Min()), max = Min(seen->Max(), view->Max());
  // In steps, so that shadows don't crawl while the camera moves.
  const float size = std::exp2(std::ceil(std::log2(std::max({max.x - min.x, max.y - min.y, 0.5f})) * 4) / 4) * 1.05f;
  const float texel = size / kSize;
  const float x = std::floor((min.x + max.x) / 2 / texel) * texel, y = std::floor((min.y + max.y) / 2 / texel) * texel;

  _casters.clear();
  float nearest = min.z;
  for (const Renderer* renderer : Renderer::GetAll()) {
    if (!renderer->CastsShadows || !camera.Sees.Has(renderer->GetObject().Layer)) continue;
    const Bounds bounds = renderer->GetBounds().Transformed(_toLight);
    // Only casters that begin beyond the farthest receiver are dropped for their depth. One nearer
    // to the sun still counts, and moves the near plane out to itself.
    if (std::abs(bounds.Center.x - x) > size / 2 + bounds.Extents.x ||
        std::abs(bounds.Center.y - y) > size / 2 + bounds.Extents.y || bounds.Min().z > max.z)
      continue;
    const Mesh* mesh = renderer->GetDrawnMesh();
    const Ref<Material> material = renderer->GetSharedMaterial();
    if (!mesh || mesh->GetVertexCount() == 0 || (material && material->GetRenderQueue() > 2500)) continue;
    nearest = std::min(nearest, bounds.Min().z);
    _casters.push_back({&Graphics::GetBuffers(*mesh), renderer});
  }
  if (_casters.empty()) return false;
  std::sort(_casters.begin(), _casters.end(), [](const Caster& a, const Caster& b) { return a.buffers < b.buffers; });
  _instances.clear();
  _bones.clear();
  // Filled after the sort and in the same order, so that a caster's index is also its instance's
  // index in the calls below.
  for (const Caster& caster : _casters) _instances.emplace_back(*caster.renderer, Color::White, _bones);

  const Matrix4 toClip =
      Matrix4::Orthographic(x - size / 2, x + size / 2, y - size / 2, y + size / 2, nearest - 0.1f, max.z + 0.1f) *
      _toLight;
  FrameValues own{};
  own.toClip = toClip;
  Graphics::SetFrame(own);
  Graphics::SetInstances(_instances);
  Graphics::SetBones(_bones);
  glViewport(part * kSize, 0, kSize, kSize);
  for (std::size_t first = 0, last; first < _casters.size(); first = last) {
    for (last = first + 1; last < _casters.size() && _casters[last].buffers == _casters[first].buffers;) ++last;
    const MeshBuffers& buffers = *_casters[first].buffers;
    // Depth needs no materials, so all submeshes go in one call, from index 0 to the end of the
    // last one.
    const auto& [start, count] = buffers.submeshes.back();
    Graphics::Draw(buffers, 0, start + count, static_cast<int>(first), static_cast<int>(last - first));
  }
  // From clip space's -1 to 1 into the texture's 0 to 1. The halving of x for the two parts is
  // left to Sunlight.
  frame.toShadow[part] = Matrix4::Translation(Vector3::One * 0.5f) * Matrix4::Scaling(Vector3::One * 0.5f) * toClip;
  (part == 0 ? frame.shadows.y : frame.shadows.z) = texel;
  return true;
}

}  // namespace engine
