/*
 * Flattens a canvas's tree of objects into a list of graphics to draw, and picks and sorts the
 * canvases that a camera shows. The walk goes parent first, and the list it appends to is in
 * drawing order. A Surroundings travels down by value, so what an object changes reaches its own
 * graphics and its descendants, but not its siblings. At each object the components that alter the
 * surroundings are read before the graphics are recorded, whatever order they stand in.
 */
#include "Engine/Interface/CanvasWalk.h"

#include <algorithm>

#include "Engine/Interface/Rectangle.h"
#include "Engine/Interface/Widgets.h"
#include "Engine/Rendering/Camera.h"
#include "Engine/Scene/Transform.h"

namespace engine {
namespace {

// What the objects above say about those below.
struct Surroundings {
  Color tint = Color::White;
  std::optional<Matrix4> squeeze;  // of pressed widgets, in the world
  std::optional<Rect> clip;
  bool takesPointer = true;
};

// Rectangles that don't meet give a size of zero, not a negative one: 0 to 10 against 20 to 30
// starts at 20 with width max(10 - 20, 0) = 0.
Rect CutOut(const Rect& a, const std::optional<Rect>& b) {
  if (!b) return a;
  const Vector2 min = Max(a.Min(), b->Min()), max = Min(a.Max(), b->Max());
  return {min.x, min.y, std::max(max.x - min.x, 0.0f), std::max(max.y - min.y, 0.0f)};
}

class CanvasWalk {
 public:
  CanvasWalk(const Canvas& canvas, std::vector<SeenGraphic>& seen) : _camera(canvas.GetCamera().Get()), _seen(seen) {}

  void Visit(const SceneObject& object, Surroundings around) {
    if (!object.IsActiveSelf()) return;
    for (Component* component : object.GetComponents()) {
      const Type& type = component->GetType();
      if (!component->IsEnabled()) {
        // A canvas that is switched off hides its whole branch, not just itself.
        if (type.Is(Canvas::Describe())) return;
        if (type.Is(PointerInput::Describe())) around.takesPointer = false;
      } else if (type.Is(CanvasGroup::Describe())) {
        const CanvasGroup& group = static_cast<CanvasGroup&>(*component);
        if (group.IgnoresParents) {
          // Only the opacity and the pointer start afresh; the colour, the squeeze and the clip
          // from above still hold.
          around.tint.a = 1;
          around.takesPointer = true;
        }
        around.tint.a *= Clamp01(group.Alpha);
        around.takesPointer &= group.BlocksPointer;
      } else if (type.Is(Widget::Describe())) {
        Squeeze(static_cast<Widget&>(*component), around);
      }
    }
    for (Component* component : object.GetComponents())
      if (component->IsEnabled() && component->GetType().Is(Graphic::Describe())) {
        Graphic& graphic = static_cast<Graphic&>(*component);
        const Matrix4& toWorld = object.GetTransform().ToWorld();
        // The squeeze stands on the left because it works in the world, after the object's own
        // placement. The clip is still the one from above: a scroll view cuts its children, not
        // its own graphics.
        _seen.push_back({&graphic, around.tint, around.squeeze ? *around.squeeze * toWorld : toWorld, around.clip,
                         around.takesPointer && graphic.TakesPointer});
      }
    if (const ScrollView* window = object.Find<ScrollView>().Get(); window && window->IsEnabled())
      around.clip = CutOut(FindPixels(*window), around.clip);
    for (const Transform* child : object.GetTransform().GetChildren()) Visit(child->GetObject(), around);
  }

 private:
  static void Squeeze(Widget& widget, Surroundings& around) {
    around.tint = around.tint * widget.GetTint();
    const float scale = widget.GetDrawnScale();
    if (scale == 1) return;
    const Rectangle* rectangle = widget.Find<Rectangle>().Get();
    if (!rectangle) return;
    const Vector3 middle = widget.GetTransform().ToWorldPoint(Vector3(rectangle->GetRect().Center()));
    // Scales around the middle, which must stay where it is: at scale 0.9 a middle at 100 goes to
    // 90, and the shift of 100 * 0.1 brings it back to 100.
    const Matrix4 squeeze = Matrix4::Placement(middle * (1 - scale), Quaternion::Identity, Vector3::One * scale);
    // The inner squeeze is applied first, since its middle was measured in a world that isn't
    // squeezed yet.
    around.squeeze = around.squeeze ? *around.squeeze * squeeze : squeeze;
  }

  Rect FindPixels(const Component& window) const {
    const Rectangle* rectangle = window.Find<Rectangle>().Get();
    if (!rectangle) return {};
    // Starts inside out, so that the first corner sets both ends. A turned window gets the upright
    // box around it.
    Vector2 min(Infinity, Infinity), max(-Infinity, -Infinity);
    for (const Vector3& corner : rectangle->GetCorners()) {
      const Vector2 at(_camera ? _camera->WorldToScreen(corner) : corner);
      min = Min(min, at);
      max = Max(max, at);
    }
    return {min.x, min.y, max.x - min.x, max.y - min.y};
  }

  const Camera* _camera;
  std::vector<SeenGraphic>& _seen;
};

}  // namespace

void FindSeenGraphics(const Canvas& canvas, std::vector<SeenGraphic>& seen) {
  CanvasWalk(canvas, seen).Visit(canvas.GetObject(), {});
}

void FindCanvases(const Camera* camera, std::vector<Canvas*>& canvases) {
  canvases.clear();
  for (Component* component : Canvas::Describe().instances) {
    if (!component || !component->IsRunning()) continue;
    Canvas& canvas = static_cast<Canvas&>(*component);
    // Without a camera only overlay canvases pass, with one only the others.
    if (!canvas.IsOutermost() || !camera != (canvas.Mode == CanvasMode::Overlay)) continue;
    if (camera && canvas.Mode == CanvasMode::Camera && canvas.GetCamera() != camera) continue;
    if (camera && canvas.Mode == CanvasMode::World && !camera->Sees.Has(canvas.GetObject().Layer)) continue;
    canvases.push_back(&canvas);
  }
  // Depth is measured along the view direction, not as a distance. Without a camera all are equal.
  const auto depthOf = [&](const Canvas* canvas) {
    return camera ? Dot(canvas->GetTransform().GetPosition() - camera->GetTransform().GetPosition(),
                        camera->GetTransform().GetForward())
                  : 0;
  };
  std::sort(canvases.begin(), canvases.end(), [&](const Canvas* a, const Canvas* b) {
    if (a->SortingOrder != b->SortingOrder) return a->SortingOrder < b->SortingOrder;
    const float first = depthOf(a), second = depthOf(b);
    // Farther canvases come first. The number settles ties, as std::sort doesn't keep the order of
    // equals.
    return first != second ? first > second : a->GetNumber() < b->GetNumber();
  });
}

}  // namespace engine
