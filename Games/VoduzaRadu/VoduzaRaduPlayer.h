#pragma once

#include "Games/VoduzaRadu/VoduzaRaduPlatforms.h"
#include "ZidFramework/Core/GameplayBehaviours.h"

// The ball. Its body stands in the middle of the platform that caught it last, and turns; what is seen hangs on it, a
// radius away. The body is not kinematic, and has no gravity until it falls.
class VoduzaRaduBallMovementController : public engine::Component {
 public:
  // The catch. A pointZ of infinity is neither a perfect nor a miss.
  void SetMovementParameters(const VoduzaRaduAbstractPlatform& platform, engine::Ref<engine::Transform> rotationCenter,
                             bool isLeftPoint, float pointZ);
  void Drop();
  void Stop();
  void Continue(engine::Ref<engine::Transform> center);

  const engine::Ref<engine::Transform>& GetCenter() const { return _center; }
  float GetDirection() const { return _direction; }

  void OnCreated() override { _rigidbody = Find<engine::Rigidbody>(); }
  void OnPhysicsStep() override;

 private:
  engine::Routine LerpSpeed();

  engine::Ref<engine::Transform> _playerInstanceTransform;  // what is seen
  float _dropForce = 0;                                     // newton seconds at one turn a second
  float _speedLerpLength = 0;                               // seconds from one platform's speed to the next one's

  engine::Ref<engine::Rigidbody> _rigidbody;
  engine::Ref<engine::Transform> _center;
  float _startingAngularSpeed = 0;  // these three: degrees per second
  float _goalAngularSpeed = 0;
  float _actualAngularSpeed = 0;
  engine::RoutineHandle _c;
  float _direction = 1;
  bool _isMoving = true;
  bool _isPlayerPlatform = false;
  COMPONENT(VoduzaRaduBallMovementController, engine::Component)
};

// Lets the finger move the platform on its object, and gives it the ball. It is set up after the game manager.
class VoduzaRaduPlayerPlatform : public GameplayBehaviourBase {
 public:
  void SetTubeOffset(engine::Vector3 screenSpacePosition);  // pixels since the last move
  void KillPlayer(bool isCollided);

  void OnCreated() override;
  void OnFirstFrame() override;
  void OnPhysicsStep() override;
  void Setup() override;
  void Unsetup(bool isQuittingGameplay) override {}

 private:
  engine::Ref<engine::SceneObject> _playerTemplate;
  float _maxZ = 0;             // metres to either side
  float _dragSpeedFactor = 0;  // metres a pixel

  engine::Ref<engine::Rigidbody> _rigidbody;
  engine::Ref<VoduzaRaduPlatform> _playerPlatform;
  engine::Ref<VoduzaRaduBallMovementController> _spawnedPlayer;
  float _currentZ = 0;
  COMPONENT(VoduzaRaduPlayerPlatform, GameplayBehaviourBase)
};
