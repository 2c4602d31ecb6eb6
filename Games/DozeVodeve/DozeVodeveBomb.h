#pragma once

#include "Engine/Scene/Layers.h"
#include "Engine/Scene/SceneObject.h"
#include "ZidFramework/Meta/AudioManager.h"

class DozeVodeveAbstractHordeLeader;

// An arc from one point to another: straight and even over the ground, and a parabola in height.
class DozeVodeveQuadraticPositionInterpolator {
 public:
  // The peak's height above the lower end. The width makes no difference to the points.
  DozeVodeveQuadraticPositionInterpolator(float height, float width)
      : _height(height), _width(width > 0 ? -1 / width : -1) {}

  float CalculateXForY(float y) const;
  void InitializeInterpolation(const engine::Vector3& start, const engine::Vector3& end);
  engine::Vector3 Interpolate(float t) const;  // 0 to 1

 private:
  float _height;
  float _width;
  float _beginningX = 0;
  float _endingX = 0;
  float _differenceFromSmaller = 0;  // the lower end's height
  engine::Vector3 _beginningPos;
  engine::Vector3 _endingPos;
};

// Lies about until a horde comes by, hovers over that, and is thrown at the next one. It kills friend and foe.
class DozeVodeveBombController : public engine::Component {
 public:
  void Pickup(const engine::Ref<DozeVodeveAbstractHordeLeader>& leader);
  void Throw(const engine::Vector3& pos);
  void Explode();

  void OnLateFrame() override;

 private:
  engine::Routine TravelCRT(engine::Vector3 target, bool explodes);

  float _travelDuration = 0.5f;  // seconds of a hop or a throw
  float _explosionRadius = 2;    // metres
  engine::LayerMask _stickmanLayer;
  float _lerpSpeed = 5;          // share of the way per second, while it hovers
  engine::Vector3 _deltaOffset;  // from the middle of the horde
  float _arcWidth = 1;
  float _arcHeight = 3;
  AudioSFXData _pickupSound;
  AudioSFXData _explosionSound;

  engine::Ref<DozeVodeveAbstractHordeLeader> _currentLeader;
  engine::RoutineHandle _routine;
  bool _isTravelling = false;
  COMPONENT(DozeVodeveBombController, engine::Component)
};
