#pragma once

#include "Engine/Math/Curve.h"
#include "Engine/Physics/Rigidbody.h"
#include "Engine/Rendering/Renderer.h"

// A piece of the course. The player controls it while it is the nearest one below the egg.
class RirIrovControllableObject : public engine::Component {
 public:
  engine::Ref<engine::Transform> YReferenceTransform;  // where the piece counts as being
  std::vector<engine::Ref<engine::Renderer>> RendererList;
  engine::Ref<engine::Material> ActiveMaterial;
  engine::Ref<engine::Material> InactiveMaterial;

  virtual void SetControlActive(bool value);
  virtual void UpdateByInput(const engine::Vector3& screenSpaceDelta) {}  // in screen widths, upwards too
  virtual void ReleaseInput() {}
  void OnReset() override;
  COMPONENT(RirIrovControllableObject, engine::Component)
};

// One that drags turn sideways and tip, within limits.
class RirIrovTrack : public RirIrovControllableObject {
 public:
  float RotationSpeedScale = 1;  // degrees for each screen width
  engine::Ref<engine::Rigidbody> Rigidbody;
  bool UseLeftRight = true;
  engine::Vector2 LeftRightLocalLimit{-30, 30};  // both limits: degrees around how it stands at first
  bool UseUpDown = true;
  engine::Vector2 UpDownLocalLimit{-15, 45};
  float LerpFactor = 10;  // share of the way per second, while the finger moves; 0 or less snaps
  bool UseCurve = false;  // the whole drag picks a place between the limits, on both axes
  float ScreenWidthPercentageToFullCurve = 0.25f;  // from the middle to a limit
  engine::Curve LerpCurve = engine::Curve::EaseInOut();

  void UpdateByInput(const engine::Vector3& screenSpaceDelta) override;
  void OnEnabled() override;
  void OnPhysicsStep() override;

 private:
  engine::Quaternion _newRotation;
  bool _hasNewRotation = false;
  std::optional<engine::Vector3> _originalRotation;  // degrees, when it was first enabled
  engine::Vector2 _turn;                             // from there: degrees sideways, and down
  engine::Vector2 _totalDelta;                       // -1 to 1
  COMPONENT(RirIrovTrack, RirIrovControllableObject)
};
