#pragma once

#include <vector>

#include "Engine/Scene/SceneObject.h"
#include "Games/VidodivarAve/VidodivarAveBombType.h"
#include "ZidFramework/Core/SafeEvent.h"
#include "ZidFramework/Core/Singleton.h"

class VidodivarAveLevelRunner;

// Lies across the road where a segment begins, and tells when a runner comes by.
class VidodivarAveLevelSegmentTrigger : public engine::Component {
 public:
  SafeEvent<engine::Ref<VidodivarAveLevelRunner>> OnTriggerEnterCallback;

  void OnTriggerEnter(engine::Collider& other) override;
  COMPONENT(VidodivarAveLevelSegmentTrigger, engine::Component)
};

// A straight piece of the road.
class VidodivarAveLevelSegment : public engine::Component {
 public:
  const engine::Ref<engine::Transform>& GetOriginPoint() const { return _originPoint; }
  const engine::Ref<engine::Transform>& GetEndPoint() const { return _endPoint; }
  bool IsEndSegment() const { return _isEndSegment; }

  void EnableTurnTrigger();
  void SetAsEndSegment() { _isEndSegment = true; }
  void SetTurnTriggerAngle(float angle);
  void SetPositionUsingOriginPoint(const engine::Vector3& newPosition);
  void SetRotationUsingOriginPoint(const engine::Quaternion& newRotation) { GetTransform().SetRotation(newRotation); }

 private:
  void TurnRunner(engine::Ref<VidodivarAveLevelRunner> runner);

  engine::Ref<VidodivarAveLevelSegmentTrigger> _turnTrigger;
  engine::Ref<engine::Transform> _originPoint;  // looks along the segment
  engine::Ref<engine::Transform> _endPoint;     // likewise
  bool _isEndSegment = false;
  COMPONENT(VidodivarAveLevelSegment, engine::Component)
};

// The root of a level: a road of segments, the first of which has its origin point right here.
class VidodivarAveLevelController : public engine::Component {
 public:
  using Segment = engine::Ref<VidodivarAveLevelSegment>;
  inline static Singleton<VidodivarAveLevelController> Instance;

  VidodivarAveBombType GetInitialPlayerType() const { return _initialPlayerType; }
  const std::vector<Segment>& GetSegments() const { return _segments; }
  // None where the road is too short.
  Segment GetStartSegment() const { return GetSegment(0); }
  Segment GetNextAfterStartSegment() const { return GetSegment(1); }
  Segment GetEndSegment() const { return GetSegment(_segments.size() - 1); }
  engine::Vector3 GetPlayerStartPosition() const;
  engine::Quaternion GetPlayerStartRotation() const;

  void FinalizeLevel();

  // For authoring.
  void ClearLevel();
  void SnapSegments();

  void OnCreated() override;

 private:
  Segment GetSegment(std::size_t index) const { return index < _segments.size() ? _segments[index] : nullptr; }

  std::vector<Segment> _segments;  // in the order of the way
  VidodivarAveBombType _initialPlayerType = VidodivarAveBombType::Grenade;
  float _zFightSolver = 0.001f;  // metres that every second segment is lowered, so that corners don't flicker
  COMPONENT(VidodivarAveLevelController, engine::Component)
};
