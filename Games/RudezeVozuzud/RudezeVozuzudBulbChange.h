#pragma once

#include "Engine/Rendering/Light.h"
#include "Engine/Rendering/Material.h"
#include "Games/RudezeVozuzud/RudezeVozuzudMissionBase.h"

// Swipes to the right over a surface tagged Player unscrew the dead bulb, a tap brings the one tagged Bulb, and swipes
// to the left screw that in.
class RudezeVozuzudBulbChange : public RudezeVozuzudMissionBase {
 public:
  engine::Ref<engine::Transform> Bulb;  // the dead one, in its socket
  engine::Ref<engine::Transform> EndPositionBulbHolder;
  float RotationMultiplier = 0;      // degrees for each pixel
  float MaxHeightChange = 0;         // metres of thread
  float HeightCHangeMultiplier = 0;  // metres for each pixel
  engine::Ref<engine::Material> LightingGlass;
  engine::Ref<engine::Light> PointLight;

  bool IsBulbPluggedIn() const { return _isBulbPlugedIn; }
  bool IsGoingUp() const { return _isGoingUp; }

  void OnEnabled() override;
  void OnFrame() override;

 private:
  void Swipe(const engine::Vector2& way);
  void Turn(float pixelsUp);
  void TakeOut();
  void BringNewBulb(const engine::Ref<engine::Transform>& bulb);
  void LightUp();

  engine::Vector2 _lastMousePos;
  engine::Ref<engine::Transform> _currentBulb;
  engine::Vector3 _startPosition;
  bool _isBulbPlugedIn = true;
  bool _isGoingUp = false;
  engine::Vector3 _startScrewingPosition;
  engine::Quaternion _startScrewingRotation;
  COMPONENT(RudezeVozuzudBulbChange, RudezeVozuzudMissionBase)
};
