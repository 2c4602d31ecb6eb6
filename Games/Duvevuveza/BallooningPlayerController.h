/*
 * Declares a balloon that turns the ammunition it sucks in into shots, the obstacles along its
 * course, and the component that shows its face. The player controller owns the state, the bullet
 * count and the size, and its setters for state, count and face raise events so that others
 * needn't poll. Flags on an obstacle decide whether it can be swallowed and whether touching it
 * loses the game. Bullets act on obstacles through their rigidbodies and, in a blast, through the
 * deadly flag.
 */
#pragma once

#include "Engine/Math/Curve.h"
#include "Engine/Physics/Rigidbody.h"
#include "Engine/Scene/Layers.h"
#include "ZidFramework/Components/ContactRelays.h"
#include "ZidFramework/Core/SafeEvent.h"
#include "ZidFramework/Core/SceneEvents.h"

// Still neither sucks in nor fires, but it doesn't stop the flight; IsMoving does that.
enum class InflatingStateType { Inflating, Deflating, Still };
// Kept apart from the inflating state because the two can differ: a balloon that deflates without
// ammunition has the Still face.
enum class FaceStateType { Inflating, Deflating, Still };

// A piece of the course.
class BallooningObstacle : public engine::Component {
 public:
  // May be left empty; bullets then don't push the obstacle, though a blast still makes it
  // harmless.
  engine::Ref<engine::Rigidbody> Rigidbody;
  bool IsBullet = false;  // to be sucked in
  bool IsDeadly = true;
  COMPONENT(BallooningObstacle, engine::Component)
};

// A shot. It pushes what it hits; or everything around that, which is harmless from then on.
class BallooningBullet : public engine::Component {
 public:
  engine::Ref<engine::Rigidbody> Rigidbody;
  engine::Vector3 InitialVelocity{0, 0, 50};  // metres per second
  // Off, only the obstacle that was hit is pushed. On, every obstacle found within SphereRadius is
  // made harmless, and those with a rigidbody are pushed and spun.
  bool UseSphereOverlap = false;
  float SphereRadius = 3;  // metres
  engine::LayerMask SphereLayerMask = engine::LayerMask::All();
  float ForceOnCollision = 500;
  float ForceUp = 100;
  float RandomForceSideways = 250;  // to the left or to the right
  engine::ForceMode ForceModeOnCollision = engine::ForceMode::Impulse;
  // Lower and upper bound of the random factor for the torque in a blast.
  engine::Vector2 HitRigidbodyRotationForceRange{50, 100};
  bool UseOnCollisionDestroy = true;
  SceneEventVector3 OnBeforeDespawn;

  // Has to be called after spawning, since nothing else in this class gives the bullet its
  // velocity.
  void Setup() { Rigidbody->SetVelocity(InitialVelocity); }

  void OnCollisionBegin(const engine::Collision& collision) override;
  void OnDrawLines() override;

 private:
  engine::Vector3 GetPushAt(const engine::Vector3& point) const;
  void Blast(const engine::Vector3& center) const;

  bool _isSpent = false;
  COMPONENT(BallooningBullet, engine::Component)
};

// The balloon: it drifts ahead, grows with what it sucks in, and shrinks as it fires that.
class BallooningPlayerController : public engine::Component, public ICollisionDispatchReceiver {
 public:
  engine::Ref<engine::Rigidbody> Rigidbody;
  // Its local scale is overwritten with the size, equally on all axes, so a scale set in the scene
  // is lost.
  engine::Ref<engine::Transform> ScaleTransform;

  float MovementSpeedForward = 1;  // metres per second
  bool IsMoving = false;
  // Along the world's z axis. A moving balloon at or beyond it wins, so it must be set before
  // IsMoving is turned on.
  float FinishLineZPosition = 0;
  // Grows only while the balloon moves, so the wobble halts together with the flight.
  float MovementTimeAccumulated = 0;
  engine::Curve MovementXCurve = engine::Curve::EaseInOut();  // the wobble, around the world's axis
  engine::Curve MovementYCurve = engine::Curve::EaseInOut();
  float MovementXAmplitude = 0.3f;  // metres
  float MovementXTimePeriod = 2;    // seconds
  float MovementYAmplitude = 0.5f;
  float MovementYTimePeriod = 0.5f;

  float InitialSize = 1;
  // Smallest and greatest target size. InitialSize isn't held to them, but the first size change
  // is.
  engine::Vector2 SizeLimits{0.25f, 5};
  float InflateAmount = 0.5f;  // for each piece
  float InflateTime = 0.25f;   // seconds
  float DeflateAmount = -0.5f;
  float DeflateTime = 0.15f;
  float TargetSize = 1;
  engine::Curve SizeChangeCurve = engine::Curve::EaseInOut();

  float ForwardBoxOverlapSize = 2;  // metres that it sucks further than its size
  engine::LayerMask SuckLayerMask = engine::LayerMask::All();
  // Collisions with other layers are ignored, whatever the obstacle's own flag says.
  engine::LayerMask DangerMask = engine::LayerMask::All();

  engine::Ref<BallooningBullet> BulletTemplate;
  engine::Ref<engine::Transform> BulletSpawnTransform;
  float FiringDelayTime = 1;  // seconds between shots
  // Counts only while deflating with ammunition, and keeps what was left over from the last shot.
  float CurrentFiringTime = 0;
  InflatingStateType InitialInflatingState = InflatingStateType::Deflating;
  float DelayFromLastBulletToStill = 0.2f;  // seconds

  SafeEvent<int> OnBulletCountChanged;
  SafeEvent<InflatingStateType> OnStateChanged;
  SafeEvent<FaceStateType> OnFaceStateChanged;
  SceneEventVector3 OnBulletFired;
  SceneEventVector3 OnBulletPickup;
  SceneEventVector3 OnBulletFiredMouthLocation;  // never raised

  float GetCurrentSize() const { return _currentSize; }
  void SetCurrentSize(float size);
  int GetCurrentBulletCount() const { return _currentBulletCount; }
  // The count is stored before the event goes out, so a listener that asks the getter sees the new
  // value. The event is raised even if the count stays the same.
  void SetCurrentBulletCount(int count) { OnBulletCountChanged.Invoke(_currentBulletCount = count); }
  InflatingStateType GetCurrentInflatingState() const { return _currentInflatingState; }
  FaceStateType GetCurrentFaceState() const { return _currentFaceState; }
  void SetCurrentFaceState(FaceStateType state) { OnFaceStateChanged.Invoke(_currentFaceState = state); }

  void SetInflatingState(InflatingStateType state);
  void StartSizeChange(float delta, float deltaTime);
  void UpdateFiring();
  void Fire();
  void Stop();
  void ProcessCollision(const engine::Collision& collision) override;

  void OnCreated() override;
  void OnPhysicsStep() override;
  void OnDrawLines() override;

 private:
  void Fly();
  void SuckIn();
  // Half sizes of a box centred on the body, which is why OnDrawLines doubles them. At size 1 with
  // an overlap of 2 it reaches 1 m to each side and 3 m along z, behind as well as ahead.
  engine::Vector3 GetIntakeExtents() const {
    return {_currentSize, _currentSize, _currentSize + ForwardBoxOverlapSize};
  }
  engine::Routine StillFaceCRT();

  float _currentSize = 1;
  int _currentBulletCount = 0;
  InflatingStateType _currentInflatingState = InflatingStateType::Deflating;
  FaceStateType _currentFaceState = FaceStateType::Still;
  // The glide that is under way; StartSizeChange stops it first, so that two never write the size
  // at once.
  engine::RoutineHandle _sizeChange;
  engine::RoutineHandle _stillFace;
  COMPONENT(BallooningPlayerController, engine::Component)
};

// Shows the face that belongs to what the balloon does.
class BallooningPlayerFaceController : public engine::Component {
 public:
  struct FaceData {
    engine::Ref<engine::SceneObject> FaceRoot;

    void SetActive(bool value) const { FaceRoot->SetActive(value); }
    RECORD(FaceData)
  };

  FaceData DefaultFace;
  FaceData InflatingFace;
  FaceData DeflatingFace;
  engine::Ref<BallooningPlayerController> PlayerController;

  void OnFirstFrame() override;

 private:
  void Show(FaceStateType state);
  COMPONENT(BallooningPlayerFaceController, engine::Component)
};
