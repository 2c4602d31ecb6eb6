/*
 * Keeps the list of running cameras, converts points between world, viewport and screen, and
 * decides which renderers are in view. The conversions build on each other: screen points become
 * viewport points through the pixel rectangle, and viewport points become world points through the
 * camera's place, rotation and lens. UpdateVisibility makes a ViewVolume of each running camera's
 * matrices, tests all renderers against these, and tells only those whose state changed.
 */
#include "Engine/Rendering/Camera.h"

#include <algorithm>
#include <cmath>

#include "Engine/Platform/Screen.h"
#include "Engine/Rendering/Drawing.h"
#include "Engine/Rendering/Renderer.h"
#include "Engine/Scene/Transform.h"

namespace engine {

DESCRIBE(Camera,
         FIELDS(FieldOfView, IsOrthographic, OrthographicSize, Near, Far, Clear, Background, Viewport, Target, Order,
                Sees, NeedsDepth),
         OPERATIONS(SetFieldOfView))

namespace {
// In the order in which they were enabled, which GetMain follows. The pointers own nothing; a
// camera takes itself out in OnDisabled.
std::vector<Camera*> cameras;
}  // namespace

const std::vector<Camera*>& Camera::GetAll() { return cameras; }
void Camera::OnEnabled() { cameras.push_back(this); }
void Camera::OnDisabled() { std::erase(cameras, this); }

// The tag wins even where that camera draws into a texture.
Ref<Camera> Camera::GetMain() {
  for (Camera* camera : cameras)
    if (camera->GetObject().Tag == "MainCamera") return camera;
  for (Camera* camera : cameras)
    if (!camera->Target) return camera;
  return nullptr;
}

// ----------------------------------------------------------------------------------------------------- points and rays

Rect Camera::GetPixelRect() const {
  const float width = static_cast<float>(Target ? Target->GetWidth() : Screen::Width);
  const float height = static_cast<float>(Target ? Target->GetHeight() : Screen::Height);
  return {Viewport.x * width, Viewport.y * height, Viewport.width * width, Viewport.height * height};
}
float Camera::GetAspect() const {
  const Rect pixels = GetPixelRect();
  // An empty rectangle counts as square, which avoids a division by zero.
  return pixels.height > 0 ? pixels.width / pixels.height : 1;
}
// Undoes the camera's own placing in reverse: first the position is taken away, then the rotation.
// The object's scale plays no part.
Matrix4 Camera::GetView() const {
  const Transform& transform = GetTransform();
  return Matrix4::Rotation(transform.GetRotation().Inverse()) * Matrix4::Translation(-transform.GetPosition());
}
Matrix4 Camera::GetProjection() const {
  if (!IsOrthographic) return Matrix4::Perspective(FieldOfView, GetAspect(), Near, Far);
  const float width = OrthographicSize * GetAspect();
  return Matrix4::Orthographic(-width, width, -OrthographicSize, OrthographicSize, Near, Far);
}
ViewVolume Camera::GetViewVolume() const { return ViewVolume(GetProjection() * GetView()); }

// Here height is half of what is seen at the point's distance. With a field of view of 90 degrees
// and a point 10 metres ahead it is 10, so a point 5 metres above the axis gets y = 0.5 + 5 / 20 =
// 0.75. Behind a perspective camera z is negative and x and y come out mirrored, so callers must
// look at z first.
Vector3 Camera::WorldToViewport(const Vector3& point) const {
  const Transform& transform = GetTransform();
  const Vector3 seen = transform.GetRotation().Inverse() * (point - transform.GetPosition());
  const float height = IsOrthographic ? OrthographicSize : std::tan(FieldOfView * Radians / 2) * seen.z;
  if (height == 0) return {0.5f, 0.5f, seen.z};  // beside the eye there is no place on the screen
  return {0.5f + seen.x / (2 * height * GetAspect()), 0.5f + seen.y / (2 * height), seen.z};
}
// The reverse of WorldToViewport, with z as the distance along the view: 0.75 at 10 metres in that
// example gives (2 * 0.75 - 1) * 10 = 5 metres up again.
Vector3 Camera::ViewportToWorld(const Vector3& point) const {
  const Transform& transform = GetTransform();
  const float height = IsOrthographic ? OrthographicSize : std::tan(FieldOfView * Radians / 2) * point.z;
  const Vector3 seen{(2 * point.x - 1) * height * GetAspect(), (2 * point.y - 1) * height, point.z};
  return transform.GetPosition() + transform.GetRotation() * seen;
}
Ray Camera::ViewportToRay(const Vector2& point) const {
  const Vector3 start = ViewportToWorld(Vector3(point, Near));
  // Rays of a perspective camera spread from the eye; those of an orthographic one all run forward
  // and differ only in their start.
  const Vector3 way = IsOrthographic ? GetTransform().GetForward() : start - GetTransform().GetPosition();
  // A near plane that touches the eye leaves no way to read the direction from.
  return {start, (way == Vector3::Zero ? ViewportToWorld(Vector3(point, 1)) - start : way).Normalized()};
}

Vector3 Camera::WorldToScreen(const Vector3& point) const {
  const Rect pixels = GetPixelRect();
  const Vector3 seen = WorldToViewport(point);
  return {pixels.x + seen.x * pixels.width, pixels.y + seen.y * pixels.height, seen.z};
}
// Divides by the pixel rectangle, so the camera's part of the screen must not be empty.
Vector3 Camera::ScreenToWorld(const Vector3& point) const {
  const Rect pixels = GetPixelRect();
  return ViewportToWorld({(point.x - pixels.x) / pixels.width, (point.y - pixels.y) / pixels.height, point.z});
}
Ray Camera::ScreenToRay(const Vector2& point) const {
  const Rect pixels = GetPixelRect();
  return ViewportToRay({(point.x - pixels.x) / pixels.width, (point.y - pixels.y) / pixels.height});
}

// ---------------------------------------------------------------------------------------------------------- visibility

ViewVolume::ViewVolume(const Matrix4& toClip) {
  // Transposed, so that Columns holds the rows of the matrix. A point is inside along an axis
  // where -w <= x <= w in clip space, which makes two planes: last row plus axis row, and last row
  // minus it. Both are positive inside. They aren't normalized, as Touches only asks for the sign.
  const Matrix4 rows = toClip.Transposed();
  for (int axis = 0; axis < 3; ++axis) {
    _planes[2 * axis] = rows.Columns[3] + rows.Columns[axis];
    _planes[2 * axis + 1] = rows.Columns[3] - rows.Columns[axis];
  }
}

bool ViewVolume::Touches(const Bounds& bounds) const {
  const Vector3 &center = bounds.Center, &extents = bounds.Extents;
  for (const Vector4& plane : _planes) {
    // How far the box reaches from its center towards the inside of the plane. For the plane x >=
    // 0, a box at x = -3 with extent 2 gives -3 + 2 = -1 and is wholly outside; with extent 4 it
    // gives 1 and passes. A box beyond a corner may pass all six planes without being seen, which
    // costs drawing but loses nothing.
    const float furthest =
        std::abs(plane.x) * extents.x + std::abs(plane.y) * extents.y + std::abs(plane.z) * extents.z;
    if (Dot(Vector3(plane), center) + plane.w + furthest < 0) return false;
  }
  return true;
}

// Works in two passes: the first only compares and collects, the second tells.
void UpdateVisibility() {
  struct View {
    ViewVolume volume;
    LayerMask sees;
  };
  // Kept from frame to frame, for their memory.
  static std::vector<View> views;
  static std::vector<Ref<Renderer>> changed;
  views.clear();
  for (const Camera* camera : cameras) views.push_back({camera->GetViewVolume(), camera->Sees});
  for (Renderer* renderer : Renderer::GetAll()) {
    const int layer = renderer->GetObject().Layer;
    const bool isVisible = std::any_of(views.begin(), views.end(), [&](const View& view) {
      return view.sees.Has(layer) && renderer->Touches(view.volume);
    });
    if (isVisible != renderer->_isVisible) changed.push_back(renderer);
  }
  // Told afterwards: whoever hears of it may create and destroy renderers.
  for (std::size_t i = 0; i < changed.size(); ++i)
    if (changed[i] && changed[i]->IsRunning()) changed[i]->SetVisible(!changed[i]->_isVisible);
  // Lets go of the references but keeps the memory.
  changed.clear();
}

}  // namespace engine
