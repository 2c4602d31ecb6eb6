#pragma once

#include <vector>

#include "Engine/Interface/Label.h"
#include "Engine/Physics/Physics.h"
#include "Engine/Scene/SceneEvent.h"

class LimberPlayerController;
class PlayAudioEffect;
class PlayAudioPitched;

// A bar that waits high up, and comes down when it is the next thing ahead of the stack.
class LimberObstacle : public engine::Component {
 public:
  engine::SceneEvent OnPopUp;

  void Setup(float markHeight) { _targetHeight = markHeight; }
  float GetTargetHeight() const { return _targetHeight; }
  void PopUp();  // once

  void OnCreated() override;

 private:
  engine::Ref<engine::Transform> _markAnchor;  // the bar
  float _heightOffset = 10;                    // where it waits
  float _targetHeight = 0;
  bool _hasDropped = false;
  COMPONENT(LimberObstacle, engine::Component)
};

// A ball that a stack which is leaning forward knocks up and ahead. Any other touch sends it off to the side.
class LimberLevelBallController : public engine::Component {
 public:
  void Drop(float dropSpeed) { _rigidbody->SetVelocity(engine::Vector3::Down * dropSpeed); }
  void Score();  // one point, if the stack launched it

  void OnCreated() override;
  void OnCollisionBegin(const engine::Collision& collision) override;

 private:
  engine::Ref<engine::Rigidbody> _rigidbody;
  float _launchSpeed = 10;                          // metres per second
  std::vector<int> _possiblePoints{100, 150, 200};  // it shows one of them
  engine::Ref<engine::Label> _pointsText;
  engine::Ref<PlayAudioEffect> _audioOnHit;

  int _points = 0;
  bool _wasHit = false;
  engine::Ref<LimberPlayerController> _player;
  COMPONENT(LimberLevelBallController, engine::Component)
};

// Lets its ball fall so that it meets the top of the stack.
class LimberLevelBallElement : public engine::Component {
 public:
  void Activate(float timeToPosition, float targetHeight);  // once

 private:
  engine::Routine DropAfter(float waitTime);

  engine::Ref<LimberLevelBallController> _levelBall;
  float _dropSpeed = 10;  // metres per second
  bool _isActivated = false;
  COMPONENT(LimberLevelBallElement, engine::Component)
};

// A trigger in which launched balls score.
class LimberBallTrigger : public engine::Component {
 public:
  void OnTriggerEnter(engine::Collider& other) override;
  COMPONENT(LimberBallTrigger, engine::Component)
};

// A point, for the stack or a ball.
class LimberCoin : public engine::Component {
 public:
  void OnTriggerEnter(engine::Collider& other) override;

 private:
  engine::Ref<PlayAudioPitched> _audioEffect;
  bool _isTaken = false;
  COMPONENT(LimberCoin, engine::Component)
};

// A ball that falls at the goal, and multiplies the score if the stack is under it.
class LimberMinigamePickup : public engine::Component {
 public:
  std::vector<int> PossibleMultipliers{2, 3};
  engine::Ref<engine::Label> PointsGainedText;
  float DropSpeed = 5;                           // metres per second
  engine::Ref<engine::Transform> BallTransform;  // what spins
  float RotationSpeed = 180;                     // degrees per second

  bool IsPickedUp() const { return _isPickedUp; }

  void OnCreated() override;
  void OnFrame() override;
  void OnCollisionBegin(const engine::Collision& collision) override;

 private:
  float _launchSpeed = 10;  // it flies off at half of this

  int _selectedMultiplier = 1;
  engine::Vector3 _rotationAxis;
  bool _isPickedUp = false;
  COMPONENT(LimberMinigamePickup, engine::Component)
};
