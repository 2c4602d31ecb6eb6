#pragma once

#include <vector>

#include "Engine/Math/Vector.h"
#include "Engine/Scene/SceneObject.h"

// Says where the first, the second and every further thing goes.
class PositionController : public engine::Component {
 public:
  virtual engine::Vector3 GetPositionForIndex(int index) = 0;  // in the world
  COMPONENT(PositionController, engine::Component)
};

// Anywhere in a sphere.
class SpherePositionController : public PositionController {
 public:
  engine::Vector3 GetPositionForIndex(int index) override;

 private:
  engine::Ref<engine::Transform> _transform;
  float _radius = 0;
  COMPONENT(SpherePositionController, PositionController)
};

// The first in the middle, the next on rings around it that hold more and more: a crowd.
class CirclePositionController : public PositionController {
 public:
  engine::Vector3 GetPositionForIndex(int index) override;

  void OnDrawLines() override;

 private:
  engine::Ref<engine::Transform> _transform;  // the middle
  int _countPerRadius = 6;                    // on the first ring, and more by so many on each further one
  engine::Vector3 _axis1{1, 0, 0};
  engine::Vector3 _axis2{0, 1, 0};
  engine::Vector3 _randomOffsetAxis{0, 0, 1};
  engine::Vector2 _randomOffsetAxisRange{-0.5f, 0.5f};
  float _radiusIncrease = 0.2f;     // from ring to ring
  float _radiusIncrease2 = 0.125f;  // likewise along the second axis, where the rings are ellipses
  bool _useRadius2 = false;
  bool _addTransformPosition = true;  // off: about the origin
  bool _canDrawGizmos = false;
  int _debugCount = 0;  // so many are drawn
  engine::Vector3 _gizmoBoxSize{0.1f, 0.5f, 0.1f};
  COMPONENT(CirclePositionController, PositionController)
};

// Shows designers points by chance in a capsule.
class CapsulePositionController : public engine::Component {
 public:
  engine::Vector3 Sample();  // about the origin
  void DebugCacheSamples();

  void OnReset() override;
  void OnDrawLines() override;

 private:
  engine::Ref<engine::Transform> _transform;
  float _radius = 0.5f;
  float _height = 1;  // without the round ends
  engine::Vector3 _axis1{1, 0, 0};
  engine::Vector3 _axis2{0, 1, 0};
  engine::Vector3 _heightAxis{0, 0, 1};
  bool _debugDrawCapsule = true;
  int _debugSampleCount = 100;
  std::vector<engine::Vector3> _debugSampleList;
  float _debugRadius = 0.01f;
  COMPONENT(CapsulePositionController, engine::Component)
};
