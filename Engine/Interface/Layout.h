#pragma once

#include "Engine/Interface/Label.h"
#include "Engine/Scene/Component.h"

namespace engine {

// Places the active children with rectangles side by side, whenever they, their sizes or its own size change.
class Layout : public Component {
 public:
  Vector4 Padding;                                   // left, bottom, right, top
  TextAlignment Alignment = TextAlignment::TopLeft;  // of the whole within the rectangle
  bool FitsContent = false;  // the rectangle takes the size that the children need, along the layout's direction

  void Arrange();  // at once; otherwise it happens before the picture is drawn

  COMPONENT(Layout, Component)

 protected:
  void OnEnabled() override { Arrange(); }
  void OnLateFrame() override { Arrange(); }
  virtual void Place() {}
};

class HorizontalLayout : public Layout {
 public:
  float Spacing = 0;
  bool Expands = false;  // the children share the whole width and take the whole height
  COMPONENT(HorizontalLayout, Layout)

 protected:
  void Place() override;
};

class VerticalLayout : public Layout {
 public:
  float Spacing = 0;
  bool Expands = false;  // the children share the whole height and take the whole width
  COMPONENT(VerticalLayout, Layout)

 protected:
  void Place() override;
};

class GridLayout : public Layout {
 public:
  Vector2 CellSize{100, 100};
  Vector2 Spacing;
  int Columns = 0;  // 0: as many as fit
  COMPONENT(GridLayout, Layout)

 protected:
  void Place() override;
};

}  // namespace engine
