/*
 * Compares the speed and spin of bodies with thresholds and raises events, either at a collision
 * or when the result changes between physics steps. Sleep trackers add themselves to one shared
 * manager, which checks them all in each step and reports when the group as a whole comes to rest
 * or stirs. A separate relay passes contacts on to code, filtered by layer if wanted.
 */
#include "ZidFramework/Components/BodyTrackers.h"

#include <algorithm>

#include "Engine/Physics/Collision.h"
#include "ZidFramework/Components/ComponentHelpers.h"
#include "ZidFramework/Core/Utilities.h"

using namespace engine;

// Compares squares to spare the root: at a threshold of 0.1, the squared length must exceed 0.01.
// A speed equal to the threshold is not faster.
static bool IsFaster(const Vector3& velocity, float threshold) {
  return velocity.SquaredLength() > threshold * threshold;
}

DESCRIBE(RigidbodyCollisionTracker,
         FIELDS(MyRigidbody, VelocityThreshold, AngularVelocityThreshold, OnCollisionAboveThreshold))

void RigidbodyCollisionTracker::OnReset() { FillOwn(*this, MyRigidbody); }
void RigidbodyCollisionTracker::OnCollisionBegin(const Collision& collision) {
  if (IsFaster(MyRigidbody->GetVelocity(), VelocityThreshold) ||
      IsFaster(MyRigidbody->GetAngularVelocity(), AngularVelocityThreshold))
    OnCollisionAboveThreshold.Invoke();
}

DESCRIBE(RigidbodyVelocityTracker,
         FIELDS(MyRigidbody, VelocityThreshold, IsLower, OnHigherVelocityAchieved, OnLowerVelocityAchieved))

void RigidbodyVelocityTracker::OnReset() { FillOwn(*this, MyRigidbody); }
void RigidbodyVelocityTracker::OnPhysicsStep() {
  const bool isLower = MyRigidbody->GetVelocity().Length() < VelocityThreshold;
  // Stores the new state and compares it with the old one, so an event comes only at a crossing.
  // As IsLower starts true, a body at rest raises nothing at first.
  if (isLower == std::exchange(IsLower, isLower)) return;
  (isLower ? OnLowerVelocityAchieved : OnHigherVelocityAchieved).Invoke();
}

DESCRIBE(RigidbodySleepTracker, FIELDS(RB))

void RigidbodySleepTracker::OnReset() { FillOwn(*this, RB); }
// Tracking lasts from creation to destruction, so a disabled tracker still counts.
void RigidbodySleepTracker::OnCreated() { RigidbodySleepTrackerManager::Instance->AddTracker(*this); }
void RigidbodySleepTracker::OnDestroyed() {
  if (_isQuitting) return;
  if (const auto manager = RigidbodySleepTrackerManager::Instance.GetStored()) manager->RemoveTracker(*this);
}

DESCRIBE(RigidbodySleepTrackerManager, FIELDS(VelocityThreshold, AngularVelocityThreshold))

void RigidbodySleepTrackerManager::AddTracker(RigidbodySleepTracker& tracker) {
  TrackerList.push_back(&tracker);
  CheckSleep();
}
void RigidbodySleepTrackerManager::RemoveTracker(RigidbodySleepTracker& tracker) {
  std::erase(TrackerList, &tracker);
  CheckSleep();
}
bool RigidbodySleepTrackerManager::IsMoving(const RigidbodySleepTracker& tracker) const {
  // A tracker without a body counts as resting and does not hold up the others.
  return tracker.RB && (IsFaster(tracker.RB->GetVelocity(), VelocityThreshold) ||
                        IsFaster(tracker.RB->GetAngularVelocity(), AngularVelocityThreshold));
}
void RigidbodySleepTrackerManager::CheckSleep() {
  if (_isQuitting) return;
  // An empty list counts as all asleep.
  const bool allSleep =
      std::none_of(TrackerList.begin(), TrackerList.end(), [this](const auto& tracker) { return IsMoving(*tracker); });
  // AllSleep is updated before the event, so listeners already read the new value.
  if (allSleep != std::exchange(AllSleep, allSleep)) OnAllSleepChanged.Invoke(allSleep);
}

DESCRIBE(RigidbodyCollisionTriggerController, FIELDS(UseLayerMask, Mask))

bool RigidbodyCollisionTriggerController::Accepts(const Collider& other) const {
  return !UseLayerMask || PhysicsUtilityZid::IsInLayerMask(other.GetObject(), Mask);
}
void RigidbodyCollisionTriggerController::OnCollisionBegin(const Collision& collision) {
  if (Accepts(*collision.Collider)) OnCollisionEnterEvent.Invoke(collision);
}
void RigidbodyCollisionTriggerController::OnTriggerEnter(Collider& other) {
  if (Accepts(other)) OnTriggerEnterEvent.Invoke(other);
}
