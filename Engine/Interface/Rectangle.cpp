/*
 * Reads anchors and margins from content, works out how large a rectangle is and where its pivot
 * goes, and keeps both in step with its transform. Places are derived from the top down: the
 * parent's rectangle yields the anchored part, pivot and position pick a point from there, and
 * that point becomes the transform's local position. Moves made on the transform itself are first
 * taken over by Follow, so the setters call it before they compare or write a field. What a change
 * means for the rectangles below is then passed down through ArrangeChildren.
 */
#include "Engine/Interface/Rectangle.h"

#include "Engine/Content/ContentNode.h"
#include "Engine/Interface/Canvas.h"
#include "Engine/Interface/Graphic.h"
#include "Engine/Rendering/Camera.h"
#include "Engine/Scene/Transform.h"

namespace engine {

namespace {

struct NamedAnchors {
  std::string_view name;
  Anchors anchors;
};
constexpr NamedAnchors kAnchors[] = {
    {"Center", {{0.5f, 0.5f}, {0.5f, 0.5f}}},
    {"Top", {{0.5f, 1}, {0.5f, 1}}},
    {"Bottom", {{0.5f, 0}, {0.5f, 0}}},
    {"Left", {{0, 0.5f}, {0, 0.5f}}},
    {"Right", {{1, 0.5f}, {1, 0.5f}}},
    {"TopLeft", {{0, 1}, {0, 1}}},
    {"TopRight", {{1, 1}, {1, 1}}},
    {"BottomLeft", {{0, 0}, {0, 0}}},
    {"BottomRight", {{1, 0}, {1, 0}}},
    {"Stretch", {{0, 0}, {1, 1}}},
    {"StretchTop", {{0, 1}, {1, 1}}},
    {"StretchBottom", {{0, 0}, {1, 0}}},
    {"StretchMiddle", {{0, 0.5f}, {1, 0.5f}}},
    {"StretchLeft", {{0, 0}, {0, 1}}},
    {"StretchRight", {{1, 0}, {1, 1}}},
    {"StretchCenter", {{0.5f, 0}, {0.5f, 1}}},
};

}  // namespace

template <>
void PlainValue<Anchors>::Read(Anchors& value, const ContentNode& node, ContentReader& reader) {
  if (node.IsList()) {
    Vector4 sides;
    Value<Vector4>::Read(sides, node, reader);
    value = {{sides.x, sides.y}, {sides.z, sides.w}};
    return;
  }
  // Gathered only for the suggestion in the failure message; a match returns before it is used.
  std::vector<std::string_view> names;
  for (const auto& [name, anchors] : kAnchors) {
    if (node.Text == name) {
      value = anchors;
      return;
    }
    names.push_back(name);
  }
  node.Fail("no anchor \"" + node.Text + "\"" + DidYouMean(node.Text, names));
}

template <>
void PlainValue<Margins>::Read(Margins& value, const ContentNode& node, ContentReader& reader) {
  if (node.IsText()) {
    const float all = node.ToFloat();
    value = {all, all, all, all};
  } else if (node.Items.size() == 2) {
    // [10, 4] leaves 10 at the left and right and 4 at the bottom and top.
    const float sides = node.Items[0].ToFloat(), ends = node.Items[1].ToFloat();
    value = {sides, ends, sides, ends};
  } else {
    Vector4 each;
    Value<Vector4>::Read(each, node, reader);
    value = {each.x, each.y, each.z, each.w};
  }
}

DESCRIBE(Rectangle, FIELD_AS(_anchor, "Anchor"), FIELD_AS(_pivot, "Pivot"), FIELD_AS(_position, "Position"),
         FIELD_AS(_size, "Size"), FIELD_AS(_margins, "Margins"), FIELD_AS(_placed, ""),
         (Operations{{MakeOperation<Self, &Self::SetPosition>("Position", &Self::SetPosition),
                      MakeOperation<Self, &Self::SetSize>("Size", &Self::SetSize)}}),
         OPERATIONS(SetPosition, SetSize, SetWidth, SetHeight, SetPivot))

// Objects without a rectangle in between are looked through.
const Rectangle* Rectangle::FindParent() const {
  for (Transform* above = GetTransform().GetParent().Get(); above; above = above->GetParent().Get())
    if (const Rectangle* rectangle = above->GetObject().Find<Rectangle>().Get()) return rectangle;
  return nullptr;
}

// A parent of 800 by 600 with its pivot in the centre spans (-400, -300) to (400, 300), so
// TopRight without margins gives the point (400, 300) with no size. Where the anchor does not
// stretch, margins make the size negative, and GetSize adds that in.
Rect Rectangle::FindHold() const {
  const Rectangle* parent = FindParent();
  if (!parent) return {};
  const Rect area = parent->GetRect();
  const Vector2 min = area.Min() + Scale(area.Size(), _anchor.Min) + Vector2(_margins.Left, _margins.Bottom);
  const Vector2 max = area.Min() + Scale(area.Size(), _anchor.Max) - Vector2(_margins.Right, _margins.Top);
  return {min.x, min.y, max.x - min.x, max.y - min.y};
}

// The middle of the anchor stands in for an unset pivot: (0, 1) for TopLeft, (0.5, 0.5) for
// Stretch.
Vector2 Rectangle::GetPivot() const { return _pivot.x == kUnset ? (_anchor.Min + _anchor.Max) / 2 : _pivot; }

bool Rectangle::HasOwnWidth() const { return _size.x != kUnset || _anchor.Min.x != _anchor.Max.x; }

// Each axis is settled on its own. _size counts on top of the hold: -40 in a stretched hold of 800
// gives 760. Without it a stretched axis is the hold alone, and any other takes the graphic's
// natural size or 100. The hold is not looked up when nothing stretches and no margins are set, as
// it would add nothing.
Vector2 Rectangle::GetSize() const {
  const bool isStretched[] = {_anchor.Min.x != _anchor.Max.x, _anchor.Min.y != _anchor.Max.y};
  Vector2 size = isStretched[0] || isStretched[1] || _margins != Margins() ? FindHold().Size() : Vector2();
  const Graphic* shown = nullptr;
  for (int axis = 0; axis < 2; ++axis) {
    if (_size[axis] != kUnset) {
      size[axis] += _size[axis];
    } else if (!isStretched[axis]) {
      if (!shown) shown = Find<Graphic>().Get();
      size[axis] += shown ? shown->GetNaturalSize()[axis] : 100;
    }
  }
  return size;
}

// The pivot is the origin of this space: 96 by 96 with pivot (1, 1) reaches from (-96, -96) to (0,
// 0). The position plays no part.
Rect Rectangle::GetRect() const {
  const Vector2 size = GetSize();
  const Vector2 corner = -Scale(size, GetPivot());
  return {corner.x, corner.y, size.x, size.y};
}

// Whoever changed last is right: a transform that was moved takes its rectangle along, also to another parent. Only
// what begins its life here goes to where the fields say, unless it was put somewhere on the way.
void Rectangle::Follow() const {
  // Const getters must take over a moved transform too, hence the cast.
  Rectangle& self = const_cast<Rectangle&>(*this);
  const Transform& transform = GetTransform();
  const Transform* parent = transform.GetParent().Get();
  const Vector2 now(transform.GetLocalPosition());
  if (_isPlaced && parent == _parent) {
    // _placed is the last place known here, so a difference is a move from outside: from 380 to
    // 390 the position grows by 10.
    if (now == _placed) return;
    self._position += now - _placed;
    self._placed = now;
    return;
  }
  self._parent = parent;
  if (_isPlaced || now != _placed) {
    const Rect hold = FindHold();
    // Place solved for the position, so the transform stays where it is: at (300, 250), with the
    // hold's point at (400, 300), the position becomes (-100, -50).
    self._position = now - (hold.Min() + Scale(hold.Size(), GetPivot()));
    self._placed = now;
  } else {
    self.Place();
  }
  self._isPlaced = true;
  self.ArrangeChildren();
}

// From the hold's point (400, 300), position (-20, -20) leads to (380, 280). Keeping that in
// _placed stops the next Follow from taking it for a move from outside. A move not yet followed
// would be overwritten here, so Follow comes first.
void Rectangle::Place() {
  const Rect hold = FindHold();
  _placed = hold.Min() + Scale(hold.Size(), GetPivot()) + _position;
  GetTransform().SetLocalPosition(Vector3(_placed, GetTransform().GetLocalPosition().z));
}

void Rectangle::ArrangeChildren() {
  for (Transform* child : GetTransform().GetChildren()) Arrange(*child);
}
void Rectangle::Arrange(Transform& child) {
  Rectangle* rectangle = child.GetObject().Find<Rectangle>().Get();
  if (!rectangle) {
    for (Transform* below : child.GetChildren()) Arrange(*below);
  } else if (rectangle->_isPlaced) {
    rectangle->Follow();
    rectangle->Place();
    // Only a stretched rectangle changes its size with its parent; below any other, the children
    // simply ride along with the transform.
    if (rectangle->_anchor.Min != rectangle->_anchor.Max) rectangle->ArrangeChildren();
  } else {
    // The first Follow also arranges the children, so nothing more is needed.
    rectangle->Follow();
  }
}

void Rectangle::SetAnchor(const Anchors& anchor) {
  Follow();
  if (anchor == _anchor) return;
  _anchor = anchor;
  Place();
  ArrangeChildren();
}
void Rectangle::FillAnchor(const Anchors& anchor) {
  Follow();
  if (anchor == _anchor && _size == Vector2::Zero && _position == Vector2::Zero) return;
  _anchor = anchor;
  _size = _position = {};
  Place();
  ArrangeChildren();
}
void Rectangle::SetPivot(const Vector2& pivot) {
  Follow();
  if (pivot == _pivot) return;
  _pivot = pivot;
  Place();
  ArrangeChildren();
}

Vector2 Rectangle::GetPosition() const {
  Follow();
  return _position;
}
void Rectangle::SetPosition(const Vector2& position) {
  Follow();
  if (position == _position) return;
  _position = position;
  // Size and pivot are unchanged and the children move with the transform, so they need no
  // arranging.
  Place();
}

void Rectangle::SetSize(const Vector2& size) { Resize(size.x, size.y); }
void Rectangle::SetWidth(float width) { Resize(width, {}); }
void Rectangle::SetHeight(float height) { Resize({}, height); }
// The hold is taken off because GetSize adds it again: a width of 700 in a stretched hold of 800
// is stored as -100. An axis without a value stays as it was, even unset. The pivot's place does
// not depend on the size, so Place is not called.
void Rectangle::Resize(std::optional<float> width, std::optional<float> height) {
  Follow();
  const Vector2 before = GetSize();
  const Vector2 hold = FindHold().Size();
  if (width) _size.x = *width - hold.x;
  if (height) _size.y = *height - hold.y;
  if (GetSize() != before) ArrangeChildren();
}

std::array<Vector3, 4> Rectangle::GetCorners() const {
  Follow();
  const Rect rect = GetRect();
  const Vector2 min = rect.Min(), max = rect.Max();
  const Matrix4& toWorld = GetTransform().ToWorld();
  return {toWorld.TransformPoint({min.x, min.y, 0}), toWorld.TransformPoint({min.x, max.y, 0}),
          toWorld.TransformPoint({max.x, max.y, 0}), toWorld.TransformPoint({max.x, min.y, 0})};
}

Ref<Canvas> Rectangle::GetCanvas() const {
  // The walk starts at the object itself and runs up to the root, each canvas found replacing the
  // one before.
  Canvas* outermost = nullptr;
  for (const Transform* at = &GetTransform(); at; at = at->GetParent().Get())
    if (Canvas* canvas = at->GetObject().Find<Canvas>().Get()) outermost = canvas;
  return outermost;
}

std::optional<Vector2> Rectangle::ToLocalPoint(const Vector2& screenPoint) const {
  Follow();
  const Transform& transform = GetTransform();
  const Ref<Canvas> canvas = GetCanvas();
  const Ref<Camera> camera = canvas ? canvas->GetCamera() : Camera::GetMain();
  // World units are pixels here, so the screen point serves as a world point at the transform's
  // depth, without a camera.
  if (canvas && canvas->Mode == CanvasMode::Overlay)
    return Vector2(transform.ToLocalPoint({screenPoint.x, screenPoint.y, transform.GetPosition().z}));
  if (!camera) return std::nullopt;
  const Ray ray = camera->ScreenToRay(screenPoint);
  // Otherwise the point is where the ray through the pixel meets the plane the rectangle lies in.
  const std::optional<float> distance = Plane(transform.GetForward(), transform.GetPosition()).Raycast(ray);
  if (!distance) return std::nullopt;
  return Vector2(transform.ToLocalPoint(ray.At(*distance)));
}

bool Rectangle::Contains(const Vector2& screenPoint) const {
  const std::optional<Vector2> local = ToLocalPoint(screenPoint);
  return local && GetRect().Contains(*local);
}

}  // namespace engine
