#pragma once

#include "Engine/Scene/SceneEvent.h"
#include "Engine/Scene/SceneObject.h"
#include "ZidFramework/Core/Singleton.h"

namespace engine {
class Rigidbody;
}
class VidodivarAveLevelSegment;

// Takes its body along the road. One tracker runs along the middle; below it hangs another, which is steered sideways
// and which the body follows.
class VidodivarAveLevelRunner : public engine::Component {
 public:
  inline static Singleton<VidodivarAveLevelRunner> Instance;

  engine::SceneEvent OnResumed;
  engine::SceneEvent OnStopped;
  engine::SceneEvent OnMiddleSegmentChanged;
  engine::SceneEvent OnEndSegmentReached;

  const engine::Ref<engine::Rigidbody>& GetRigidbody() const { return _rigidbody; }
  const engine::Ref<engine::Transform>& GetPathTracker() const { return _zTracker; }
  const engine::Ref<engine::Transform>& GetPathTrackerX() const { return _xTracker; }

  void Turn(const engine::Ref<VidodivarAveLevelSegment>& segment);
  void Swerve(float xDelta);  // in widths of the screen
  void Stop();
  void Resume();

  void OnCreated() override;
  void OnPhysicsStep() override;
  void OnDestroyed() override;

 private:
  void CreateTrackers();

  float _zSpeed = 6;         // metres per second
  float _xSpeed = 2;         // metres for a drag across the screen
  float _xMaxOffset = 1.5f;  // metres from the road's middle
  bool _isStopped = true;

  engine::Ref<engine::Rigidbody> _rigidbody;
  engine::Ref<engine::Transform> _zTracker;
  engine::Ref<engine::Transform> _xTracker;
  engine::Ref<VidodivarAveLevelSegment> _currentSegment;
  COMPONENT(VidodivarAveLevelRunner, engine::Component)
};

// Marks a runner's sideways tracker, for the triggers at the road's corners.
class VidodivarAveLevelTrackerX : public engine::Component {
 public:
  const engine::Ref<VidodivarAveLevelRunner>& GetRunner() const { return _runner; }
  void SetRunner(const engine::Ref<VidodivarAveLevelRunner>& runner) { _runner = runner; }
  void Initialize(const engine::Ref<VidodivarAveLevelRunner>& runner) { SetRunner(runner); }

 private:
  engine::Ref<VidodivarAveLevelRunner> _runner;
  COMPONENT(VidodivarAveLevelTrackerX, engine::Component)
};
