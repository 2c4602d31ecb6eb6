#pragma once

#include <functional>
#include <string>
#include <vector>

#include "Engine/Animation/Animator.h"
#include "Engine/Math/Curve.h"
#include "Engine/Rendering/Material.h"

class DoduridEduPlayerController;

// Lays segments out between two caps along a bent line, and lets the bend spring back.
class DoduridEduSausageBendController : public engine::Component {
 public:
  float HeightGainPerPart = 0;  // metres from piece to piece

  float GetBend() const { return _bend; }  // about -1 to 1
  void SetBend(float value);
  int GetSegmentCount() const { return static_cast<int>(_parts.size()); }
  const engine::Ref<engine::Transform>& GetBase() const { return _startCap; }
  const engine::Ref<engine::Transform>& GetTop() const { return _endCap; }

  void AddSegment(const engine::Ref<engine::Transform>& segment);
  engine::Ref<engine::Transform> PopSegmentAt(int index);
  int GetClosestSegmentIndex(float height) const;                                  // -1 without any
  void ApplyMaterialToAllSegments(const engine::Ref<engine::Material>& material);  // and to the caps
  void ForeachSegment(const std::function<void(const engine::Ref<engine::Transform>&)>& action) const;
  void UpdateBend();
  void SamplePoint(int sampleIndex, engine::Vector3& anchor, engine::Vector3& direction) const;  // one piece further

  void OnFrame() override;

 private:
  engine::Vector3 GetDirection(float steps) const;
  void SpringBack();
  void LayOut();

  std::vector<engine::Ref<engine::Transform>> _parts;  // from the bottom
  engine::Ref<engine::Transform> _startCap;
  engine::Ref<engine::Transform> _endCap;
  float _startHeight = 0;
  engine::Vector3 _rotationAxis;  // Euler angles for one degree
  engine::Vector2 _bendRange;     // degrees a segment, at the bends -1 and 1
  bool _doClampBend = true;
  float _maxTotalBendAngle = 90;
  int _partCountInfluencingAngle = 4;  // above them it is straight
  float _elasticK = 0;
  float _drag = 0;          // below 0 it damps
  float _falloffDelay = 0;  // seconds that the spring waits for each unit by which it is bent

  float _bend = 0;
  float _velocity = 0;
  float _bendTimout = 0;
  float _angleOffsetPerSegment = 0;
  std::vector<float> _segmentHeights;  // as last laid out
  COMPONENT(DoduridEduSausageBendController, engine::Component)
};

// Lets a sausage jiggle, lean into a sprint and stretch for a jump. It sets the bend in each frame until it is stopped.
class DoduridEduSausageAnimator : public engine::Component {
 public:
  void Jump();
  void Sprint(bool doSprint);
  void Stop();  // it can still jump

  void OnCreated() override;
  void OnFrame() override;

 private:
  bool IsJumping() const { return _jumpTimeRemaining > 0; }
  void Run();
  void Stretch();
  void SetLegs(float value);

  engine::Ref<engine::Animator> _characterLegsAnimator;
  std::string _animatorParameterName;
  engine::Vector2 _animatorParameterRange;  // running, sprinting
  float _sprintSpeed = 0;                   // metres per second
  float _sprintTime = 0;                    // seconds to reach it
  float _jiggleFrequencyBase = 2;           // per second
  float _jiggleFrequencyBounce = 3;         // when a sprint begins or ends
  float _jiggleFrequencyReturnSpeed = 1;
  float _jiggleAmplitudeBase = 0.1f;  // of the bend
  float _jiggleAmplitudeBounce = 0.2f;
  float _jiggleAmplitudeReturnSpeed = 0.1f;
  float _jumpDistance = 0;  // from piece to piece, where the curve is 1
  float _jumpTime = 0;      // seconds
  engine::Curve _jumpCurve;
  engine::Ref<DoduridEduSausageBendController> _bendController;
  engine::Ref<DoduridEduPlayerController> _playerController;

  float _initialDistanceBetweenSegments = 0;
  float _initialSpeed = 0;
  float _jumpTimeRemaining = 0;
  float _sprintFactorTarget = 0;
  float _sprintFactor = 0;
  float _bendFactor = 0;
  float _jiggleAmplitude = 0;
  float _jiggleFrequency = 0;
  bool _isStopped = false;
  COMPONENT(DoduridEduSausageAnimator, engine::Component)
};

// A piece that returns to its normal size after it was given another.
class DoduridEduStackElementController : public engine::Component {
 public:
  engine::Vector3 GetScale() const { return GetTransform().GetLocalScale(); }
  void SetScale(const engine::Vector3& value);
  bool GetFlips() const { return _flips; }
  void SetFlips(bool value) { _flips = value; }

  void OnCreated() override { _lastScale = GetScale(); }
  void OnFrame() override;

 private:
  engine::Curve _returnCurve;
  float _returnTime = 0;  // seconds
  float _rotationSpeed = 0;
  bool _flips = false;

  double _modifyTime = -200;  // long ago
  engine::Vector3 _lastScale;
  COMPONENT(DoduridEduStackElementController, engine::Component)
};
