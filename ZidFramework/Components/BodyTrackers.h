#pragma once

#include <vector>

#include "Engine/Scene/Layers.h"
#include "Engine/Scene/SceneEvent.h"
#include "Engine/Scene/SceneObject.h"
#include "ZidFramework/Core/SafeEvent.h"
#include "ZidFramework/Core/Singleton.h"

namespace engine {
class Rigidbody;
}

// Watch how fast bodies are. Speeds are in units per second, spins in radians per second.

// Tells of hits at speed.
class RigidbodyCollisionTracker : public engine::Component {
 public:
  engine::Ref<engine::Rigidbody> MyRigidbody;
  float VelocityThreshold = 0.1f;
  float AngularVelocityThreshold = 0.1f;
  engine::SceneEvent OnCollisionAboveThreshold;

  void OnReset() override;
  void OnCollisionBegin(const engine::Collision& collision) override;
  COMPONENT(RigidbodyCollisionTracker, engine::Component)
};

// Tells when a body becomes faster or slower than a threshold.
class RigidbodyVelocityTracker : public engine::Component {
 public:
  engine::Ref<engine::Rigidbody> MyRigidbody;
  float VelocityThreshold = 0.1f;
  bool IsLower = true;
  engine::SceneEvent OnHigherVelocityAchieved;
  engine::SceneEvent OnLowerVelocityAchieved;

  void OnReset() override;
  void OnPhysicsStep() override;
  COMPONENT(RigidbodyVelocityTracker, engine::Component)
};

// A body whose rest the manager waits for.
class RigidbodySleepTracker : public engine::Component {
 public:
  engine::Ref<engine::Rigidbody> RB;

  void OnReset() override;
  void OnCreated() override;
  void OnQuitting() override { _isQuitting = true; }
  void OnDestroyed() override;

 private:
  bool _isQuitting = false;
  COMPONENT(RigidbodySleepTracker, engine::Component)
};

// Tells when all tracked bodies have come to rest, and when one no longer does.
class RigidbodySleepTrackerManager : public engine::Component {
 public:
  inline static Singleton<RigidbodySleepTrackerManager> Instance;

  float VelocityThreshold = 0.1f;  // what is no faster rests
  float AngularVelocityThreshold = 0.1f;
  SafeEvent<bool> OnAllSleepChanged;
  bool AllSleep = true;
  std::vector<engine::Ref<RigidbodySleepTracker>> TrackerList;

  void AddTracker(RigidbodySleepTracker& tracker);
  void RemoveTracker(RigidbodySleepTracker& tracker);
  void CheckSleep();

  void OnPhysicsStep() override { CheckSleep(); }
  void OnQuitting() override { _isQuitting = true; }

 private:
  bool IsMoving(const RigidbodySleepTracker& tracker) const;

  bool _isQuitting = false;
  COMPONENT(RigidbodySleepTrackerManager, engine::Component)
};

// Tells code of a body's contacts.
class RigidbodyCollisionTriggerController : public engine::Component {
 public:
  SafeEvent<const engine::Collision&> OnCollisionEnterEvent;
  SafeEvent<engine::Collider&> OnTriggerEnterEvent;
  bool UseLayerMask = false;  // only with what is on the layers of the mask
  engine::LayerMask Mask = engine::LayerMask::All();

  void OnCollisionBegin(const engine::Collision& collision) override;
  void OnTriggerEnter(engine::Collider& other) override;

 private:
  bool Accepts(const engine::Collider& other) const;
  COMPONENT(RigidbodyCollisionTriggerController, engine::Component)
};
