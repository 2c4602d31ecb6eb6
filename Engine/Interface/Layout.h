#pragma once

#include "Engine/Interface/Label.h"
#include "Engine/Interface/Rectangle.h"

namespace engine {

// Places the active children that have rectangles side by side, before each picture.
class Layout : public Component {
 public:
  Margins Padding;
  TextAlignment Alignment = TextAlignment::TopLeft;  // of all of them together, within the rectangle
  bool FitsContent = false;                          // the rectangle becomes as large as the children need

  void Arrange();  // at once

  COMPONENT(Layout, Component)

  void OnEnabled() override { Arrange(); }
  void OnLateFrame() override { Arrange(); }

 protected:
  struct Child {
    Ref<Rectangle> rectangle;
    Rect place;  // from the top left corner of the first one, downwards below 0
  };
  // Says where the children go; the space is what the padding leaves.
  virtual void Place(std::vector<Child>& children, const Vector2& space) const = 0;
};

// A row, or a column.
class LineLayout : public Layout {
 public:
  float Spacing = 0;
  bool Expands = false;  // the children share all the room there is

  COMPONENT(LineLayout, Layout)

 protected:
  void PlaceAlong(int axis, std::vector<Child>& children, const Vector2& space) const;
};

class HorizontalLayout : public LineLayout {
  COMPONENT(HorizontalLayout, LineLayout)

 protected:
  void Place(std::vector<Child>& children, const Vector2& space) const override { PlaceAlong(0, children, space); }
};

class VerticalLayout : public LineLayout {
  COMPONENT(VerticalLayout, LineLayout)

 protected:
  void Place(std::vector<Child>& children, const Vector2& space) const override { PlaceAlong(1, children, space); }
};

class GridLayout : public Layout {
 public:
  Vector2 CellSize{100, 100};
  Vector2 Spacing;
  int Columns = 0;  // 0: as many as fit

  COMPONENT(GridLayout, Layout)

 protected:
  void Place(std::vector<Child>& children, const Vector2& space) const override;
};

}  // namespace engine
