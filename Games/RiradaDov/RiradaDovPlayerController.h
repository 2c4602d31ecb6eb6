#pragma once

#include "Engine/Physics/Physics.h"
#include "ZidFramework/Core/GameplayBehaviours.h"

class FollowTargetTransformController;
class GameplayBehaviourInputManagerDraggable;

// Runs the character down the track, together with the zones in which cubes hear the beat and show their kind.
class RiradaDovPlayerController : public GameplayBehaviourBaseUpdateable {
 public:
  void ChangePlayerVelocity(const engine::Vector3& screenSpacePosition);  // how far the finger moved, in pixels
  float CalcualateRotation() const;                                       // this frame's heading, in degrees
  void Die();

  void OnFirstFrame() override;
  void Setup() override;
  void CustomUpdate() override;

 private:
  engine::Ref<engine::Rigidbody> SpawnAtStart(const engine::Ref<engine::SceneObject>& original);

  engine::Ref<engine::SceneObject> _playerTemplate;
  std::vector<engine::Ref<engine::SceneObject>> _triggerTemplates;  // the zones, tagged Waypoint or Formation
  engine::Vector3 _startingPosition;
  engine::Ref<GameplayBehaviourInputManagerDraggable> _dragManager;
  engine::Ref<FollowTargetTransformController> _cameraFollow;
  float _forwardSpeed = 0;         // metres per second
  float _sideSpeedFactor = 0;      // metres for a screen's width
  float _rotationSlowDown = 1;     // divides the heading each frame
  float _xChangeTolerance = 0;     // metres sideways that leave the heading as it is
  float _rotationLimit = 0;        // degrees
  float _rotationDeltaFactor = 0;  // degrees for a metre sideways

  float _currentX = 0;
  engine::Vector2 _xMovementRange;
  engine::Ref<engine::Rigidbody> _playerRigidbody;
  std::vector<engine::Ref<engine::Rigidbody>> _triggerRigidbodies;
  COMPONENT(RiradaDovPlayerController, GameplayBehaviourBaseUpdateable)
};
