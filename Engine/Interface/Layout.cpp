/*
 * Lays out children in two steps. Arrange gathers the active ones with rectangles and has Place
 * give each a size and a spot, counted from the top left corner with y at or below 0. It then
 * moves them all as one block to suit the alignment, and only there are rectangles and transforms
 * written.
 */
#include "Engine/Interface/Layout.h"

#include <algorithm>

#include "Engine/Scene/Transform.h"

namespace engine {

DESCRIBE(Layout, FIELDS(Padding, Alignment, FitsContent), OPERATIONS(Arrange))
DESCRIBE(LineLayout, FIELDS(Spacing, Expands))
DESCRIBE(HorizontalLayout)
DESCRIBE(VerticalLayout)
DESCRIBE(GridLayout, FIELDS(CellSize, Spacing, Columns))

void Layout::Arrange() {
  const Ref<Rectangle> own = Find<Rectangle>();
  if (!own) return;
  static std::vector<Child> children;
  children.clear();
  for (const Transform* child : GetTransform().GetChildren())
    if (child->GetObject().IsActiveSelf())
      if (const Ref<Rectangle> rectangle = child->GetObject().Find<Rectangle>()) children.push_back({rectangle, {}});
  if (children.empty()) return;

  const Vector2 padding(Padding.Left + Padding.Right, Padding.Bottom + Padding.Top);
  // The space comes from the size before FitsContent changes it, so a grid counts its columns by
  // the present width.
  Place(children, own->GetSize() - padding);
  Vector2 needed;
  // A place's y is its lower edge, so its negative is the depth: y -100 needs a height of 100.
  for (const Child& child : children) needed = Max(needed, {child.place.x + child.place.width, -child.place.y});
  if (FitsContent) own->SetSize(needed + padding);

  const Rect rect = own->GetRect();
  const Vector2 room = rect.Size() - padding - needed;
  // The alignments count in reading order, three to a row: Right is 5, so column 2 and row 1.
  const int column = static_cast<int>(Alignment) % 3, row = static_cast<int>(Alignment) / 3;
  const Vector2 topLeft(rect.x + Padding.Left + room.x * static_cast<float>(column) / 2,
                        rect.y + rect.height - Padding.Top - room.y * static_cast<float>(row) / 2);
  for (const Child& child : children) {
    if (child.rectangle->GetSize() != child.place.Size()) child.rectangle->SetSize(child.place.Size());
    // A position is that of the pivot, not of a corner.
    const Vector2 at = topLeft + child.place.Min() + Scale(child.place.Size(), child.rectangle->GetPivot());
    Transform& transform = child.rectangle->GetTransform();
    transform.SetLocalPosition(Vector3(at, transform.GetLocalPosition().z));
  }
}

void LineLayout::PlaceAlong(int axis, std::vector<Child>& children, const Vector2& space) const {
  const int across = 1 - axis;
  const float count = static_cast<float>(children.size());
  Vector2 largest;
  for (Child& child : children) {
    Vector2 size = child.rectangle->GetSize();
    if (Expands) {
      // Three children in 320 with a spacing of 10 get (320 - 20) / 3 = 100 each.
      size[axis] = (space[axis] - Spacing * (count - 1)) / count;
      size[across] = space[across];
    }
    child.place = {0, 0, size.x, size.y};
    largest = Max(largest, size);
  }
  const int side = axis == 0 ? static_cast<int>(Alignment) / 3 : static_cast<int>(Alignment) % 3;
  float reach = 0;
  for (Child& child : children) {
    Vector2 at;
    at[axis] = reach;
    at[across] = (largest[across] - child.place.Size()[across]) * static_cast<float>(side) / 2;
    reach += child.place.Size()[axis] + Spacing;
    child.place.x = at.x;
    child.place.y = -at.y - child.place.height;
  }
}

void GridLayout::Place(std::vector<Child>& children, const Vector2& space) const {
  // One spacing is added because the last cell has none after it: 320 wide, cells of 100 and a
  // spacing of 10 give 330 / 110 = 3.
  const int fitting = static_cast<int>((space.x + Spacing.x + 0.01f) / std::max(CellSize.x + Spacing.x, 1.0f));
  const int columns = Columns > 0 ? Columns : std::max(fitting, 1);
  for (int i = 0; i < static_cast<int>(children.size()); ++i) {
    const Vector2 cell(static_cast<float>(i % columns), static_cast<float>(i / columns));
    const Vector2 at = Scale(cell, CellSize + Spacing);
    children[static_cast<std::size_t>(i)].place = {at.x, -at.y - CellSize.y, CellSize.x, CellSize.y};
  }
}

}  // namespace engine
