#pragma once

#include "Engine/Math/Color.h"
#include "Engine/Math/Geometry.h"
#include "Engine/Math/Matrix.h"
#include "Engine/Rendering/Texture.h"
#include "Engine/Scene/Component.h"
#include "Engine/Scene/Layers.h"

namespace engine {

enum class CameraClear { Sky, Color, Depth, None };  // what is there before the camera draws

// What a camera can see: a box, or one that widens with the distance.
class ViewVolume {
 public:
  explicit ViewVolume(const Matrix4& toClip);
  bool Touches(const Bounds& bounds) const;  // whether any of the box may be in view

 private:
  Vector4 _planes[6];
};

// Sees the scene along its object's forward axis, and draws it on the screen or into a texture. Screen points are in
// pixels from the bottom left, with the distance along the view (metres) as z.
class Camera : public Component {
 public:
  float FieldOfView = 60;  // degrees, from bottom to top
  bool IsOrthographic = false;
  float OrthographicSize = 5;  // half the height of what it sees, where it is orthographic
  float Near = 0.3f;           // metres
  float Far = 1000;
  CameraClear Clear = CameraClear::Sky;
  Color Background{0.19f, 0.3f, 0.47f};
  Rect Viewport{0, 0, 1, 1};  // its part of the screen or texture, 0 to 1
  Ref<RenderTexture> Target;  // none is the screen
  int Order = 0;              // lower ones draw first
  LayerMask Sees = LayerMask::All();
  bool NeedsDepth = false;  // gives image effects the depth of each point as "_CameraDepthTexture"

  // The first that is running and tagged "MainCamera", else the first that draws on the screen. May be none.
  static Ref<Camera> GetMain();
  static const std::vector<Camera*>& GetAll();  // the running ones

  Vector3 WorldToScreen(const Vector3& point) const;
  Vector3 ScreenToWorld(const Vector3& point) const;
  Ray ScreenToRay(const Vector2& point) const;          // from the near plane on
  Vector3 WorldToViewport(const Vector3& point) const;  // the same with 0 to 1 for pixels
  Vector3 ViewportToWorld(const Vector3& point) const;
  Ray ViewportToRay(const Vector2& point) const;

  Rect GetPixelRect() const;
  int GetPixelWidth() const { return static_cast<int>(GetPixelRect().width); }
  int GetPixelHeight() const { return static_cast<int>(GetPixelRect().height); }
  float GetAspect() const;        // width through height
  Matrix4 GetView() const;        // from the world to the camera, which looks along +z
  Matrix4 GetProjection() const;  // from the camera to clip space
  ViewVolume GetViewVolume() const;

  void SetFieldOfView(float degrees) { FieldOfView = degrees; }

  COMPONENT(Camera, Component)

  void OnEnabled() override;
  void OnDisabled() override;
};

}  // namespace engine
