#pragma once

#include <memory>

#include "Engine/Math/Vector.h"
#include "Engine/Scene/Component.h"

namespace engine {

class Camera;
struct CanvasPicture;

enum class CanvasMode {
  Overlay,  // over the finished picture
  Camera,   // before a camera, filling its view
  World,    // a thing in the world, placed by its transform; a canvas length is a metre times its scale
};

// What interface objects are drawn on: whatever lies below it, in the order of the tree, later ones over earlier ones.
// Disabled, it is neither seen nor touched, but all on it lives on. A canvas below another only has such a switch.
class Canvas : public Component {
 public:
  CanvasMode Mode = CanvasMode::Overlay;
  Ref<engine::Camera> Camera;  // that it stands before, or that touches reach it through; none: the main one
  float PlaneDistance = 10;    // metres before the camera
  // The screen that the layout was made for. It is enlarged until it just fits; what a screen has beyond that is room
  // that anchors use. [0, 0] counts in pixels.
  Vector2 ReferenceSize{720, 1280};
  int SortingOrder = 0;  // higher ones lie over lower ones

  float GetScale() const;   // pixels, or metres in the world, to one of its lengths
  Vector2 GetSize() const;  // in its own lengths

  void Fit();  // to the screen or the camera as they are now; happens by itself in each frame
  bool IsOutermost() const;
  Ref<engine::Camera> GetCamera() const;  // none for one that lies over everything

  COMPONENT(Canvas, Component)

  void OnCreated() override { Fit(); }
  void OnReset() override { Fit(); }

  Canvas();
  ~Canvas() override;
  CanvasPicture& GetPicture();  // for who draws it

 private:
  std::unique_ptr<CanvasPicture> _picture;
};

// Acts on everything below it, and on itself.
class CanvasGroup : public Component {
 public:
  float Alpha = 1;              // multiplies the opacity
  bool Interactable = true;     // off: buttons and the like can't be used
  bool BlocksPointer = true;    // off: touches pass through
  bool IgnoresParents = false;  // groups further up don't count

  void SetAlpha(float alpha) { Alpha = alpha; }

  COMPONENT(CanvasGroup, Component)
};

// Beside a canvas: disabled, it makes the whole canvas ignore touches. A canvas without one takes them.
class PointerInput : public Component {
  COMPONENT(PointerInput, Component)
};

}  // namespace engine
