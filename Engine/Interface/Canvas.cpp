/*
 * Places and sizes a canvas so that its layout fills the screen or a camera's view. Fit acts on
 * the outermost canvas of a tree only, and derives a scale, then a size in canvas lengths, then a
 * position and rotation. A canvas in the world merely gets a rectangle if it has none and
 * otherwise stays where it is.
 */
#include "Engine/Interface/Canvas.h"

#include "Engine/Interface/Rectangle.h"
#include "Engine/Platform/Screen.h"
#include "Engine/Rendering/Camera.h"
#include "Engine/Scene/Transform.h"

namespace engine {

DESCRIBE(Canvas, FIELDS(Mode, Camera, PlaneDistance, ReferenceSize, SortingOrder))
DESCRIBE(CanvasGroup, FIELDS(Alpha, Interactable, BlocksPointer, IgnoresParents), OPERATIONS(SetAlpha))
DESCRIBE(PointerInput)

bool Canvas::IsOutermost() const {
  const Ref<Transform> parent = GetTransform().GetParent();
  // The search begins at the parent, so the canvas doesn't find itself.
  return !parent || !parent->GetObject().FindInParents<Canvas>();
}

Ref<Camera> Canvas::GetCamera() const {
  // An overlay has no camera even if the field is set.
  if (Mode == CanvasMode::Overlay) return nullptr;
  return Camera ? Camera : engine::Camera::GetMain();
}

float Canvas::GetScale() const { return GetTransform().GetWorldScale().x; }
Vector2 Canvas::GetSize() const {
  const Ref<Rectangle> area = Find<Rectangle>();
  return area ? area->GetSize() : ReferenceSize;
}

void Canvas::Fit() {
  if (!IsOutermost()) return;
  Ref<Rectangle> area = Find<Rectangle>();
  // In a template, one that says where it lies may come to lie on another canvas.
  if (area && GetObject().IsTemplate()) return;
  if (!area) {
    area = GetObject().Add<Rectangle>();
    if (Mode == CanvasMode::World) area->SetSize(ReferenceSize);
  }
  if (Mode == CanvasMode::World) return;

  const Ref<engine::Camera> camera = GetCamera();
  if (Mode == CanvasMode::Camera && !camera) return;
  Vector2 screen(static_cast<float>(Screen::Width), static_cast<float>(Screen::Height));
  if (camera) screen = camera->GetPixelRect().Size();
  float scale = 1;
  // The smaller ratio wins, so the whole layout fits: 1080 x 2400 pixels over 720 x 1280 gives
  // min(1.5, 1.875) = 1.5, and the size becomes 720 x 1600.
  if (ReferenceSize.x > 0 && ReferenceSize.y > 0)
    scale = std::min(screen.x / ReferenceSize.x, screen.y / ReferenceSize.y);
  if (scale <= 0) return;  // a window that is closing
  const Vector2 size = screen / scale;

  Vector3 middle(screen / 2);
  Quaternion rotation;
  if (camera) {
    const Transform& eye = camera->GetTransform();
    middle = eye.GetPosition() + eye.GetForward() * PlaneDistance;
    rotation = eye.GetRotation();
    const float height = camera->IsOrthographic ? camera->OrthographicSize * 2
                                                : 2 * PlaneDistance * std::tan(camera->FieldOfView / 2 * Radians);
    // From pixels to metres: an orthographic size of 5 shows 10 metres, so on 2000 pixels a scale
    // of 1.5 becomes 0.0075.
    scale *= height / screen.y;
  }
  Transform& transform = GetTransform();
  transform.SetPositionAndRotation(middle, rotation);
  const Ref<Transform> parent = transform.GetParent();
  const Vector3 around = parent ? parent->GetWorldScale() : Vector3::One;
  // Divided by the parent's scale, so that the scale in the world comes out as computed.
  transform.SetLocalScale({scale / around.x, scale / around.y, scale / around.z});
  area->SetAnchor({});
  area->SetPivot({0.5f, 0.5f});
  area->SetSize(size);
}

}  // namespace engine
