#pragma once

#include "Engine/Math/Curve.h"
#include "Engine/Rendering/Texture.h"
#include "Engine/Scene/Scene.h"
#include "ZidFramework/Core/SafeEvent.h"

// The thing that is turned, like a trackball. Once its second child looks at the camera, it settles by itself.
class VignettesItem : public engine::Component {
 public:
  float AngularVelScaleFactor = 2;
  float RotateSpeedFactor = 5;        // share of the way per second
  float Damping = 0.9f;               // not read
  float MaxTargetDirAngleOffset = 5;  // degrees from the solution at which it takes over
  engine::Ref<engine::Sprite> Icon;   // not read
  engine::Quaternion TargetMatchRotation;
  bool TargetOrientationMatched = false;
  float MaxColdAngle = 180;        // degrees from the solution when it began
  float GradientLerpFactor = 0;    // 1 that far away, 0 at the solution
  SafeEvent<> OnTargetRotMatched;  // in each frame after it has settled

  float GetAngleToSolution() const;
  void OnDragPressed(const engine::Vector3& mousePos);
  void OnDragChanged(const engine::Vector3& deltaMove);  // 100 is most of the screen's width

  void OnFirstFrame() override;
  void OnFrame() override;

 private:
  engine::Vector3 GetSolutionSide() const { return GetTransform().GetChild(1)->GetForward(); }
  bool EaseTo(const engine::Quaternion& goal);  // whether it is there
  void UpdateWarmth();

  engine::Curve _lerpCurve = engine::Curve::EaseInOut();
  engine::Quaternion _targetMoveRotation;
  engine::Vector3 _anchorPos;  // from its middle to where the finger came down
  COMPONENT(VignettesItem, engine::Component)
};
