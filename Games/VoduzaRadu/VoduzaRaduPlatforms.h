#pragma once

#include "Engine/Interface/Label.h"
#include "Engine/Physics/Rigidbody.h"
#include "Engine/Rendering/Renderer.h"
#include "Engine/Rendering/SpriteRenderer.h"
#include "Engine/Rendering/Texture.h"
#include "Engine/Scene/Routine.h"
#include "Engine/Scene/SceneObject.h"

class VoduzaRaduAbstractPlatform;
class VoduzaRaduBallMovementController;

// A trigger at which a platform takes the ball, or at which the ball has overshot it.
class VoduzaRaduPlatformKeypoint : public engine::Component {
 public:
  engine::Ref<VoduzaRaduAbstractPlatform> ParentPlatform;

  void OnTriggerEnter(engine::Collider& other) override;

 private:
  bool _isDropPoint = false;
  COMPONENT(VoduzaRaduPlatformKeypoint, engine::Component)
};

// Whatever catches the ball and swings it round.
class VoduzaRaduAbstractPlatform : public engine::Component {
 public:
  using Keypoints = std::vector<engine::Ref<VoduzaRaduPlatformKeypoint>>;

  bool IsPlayerPlatform = false;
  float PlayerSpeedOnPlatform = 0;  // degrees per second
  float Radius = 0;

  float GetQuarterTurnTime() const;           // for ever where the ball stands still
  virtual void PlayerLeft(float timeToWait);  // after so many seconds it catches again
  virtual void Initialize(float speed) = 0;   // metres per second
  virtual void PlayerEnteredKeypoint(VoduzaRaduPlatformKeypoint& keypoint, VoduzaRaduBallMovementController& player,
                                     bool ignoreZ) = 0;
  void ChangeTriggerState(bool isOn);
  void ChangeDropPointState(bool isOn);
  bool CanPlayerDropFromKeypoint(const VoduzaRaduPlatformKeypoint& point) const;

  void OnCreated() override { _rigidbody = Find<engine::Rigidbody>(); }
  void OnFirstFrame() override;

 protected:
  std::size_t IndexOf(const VoduzaRaduPlatformKeypoint& keypoint) const;
  engine::Vector3 GetKeypointPosition(std::size_t index) const;

  Keypoints _keypoints;
  Keypoints _dropPoints;
  engine::Ref<engine::SceneObject> _collider;  // its solid part, there while it catches

  engine::Ref<engine::Rigidbody> _rigidbody;
  engine::Ref<VoduzaRaduPlatformKeypoint> _playerEntryKeypoint;

 private:
  engine::Routine WaitPlayerToLeave(float seconds);

  engine::RoutineHandle _c;
  COMPONENT(VoduzaRaduAbstractPlatform, engine::Component)
};

// A half tube. Its first keypoint is the mouth towards -z, its second the one towards +z.
class VoduzaRaduPlatform : public VoduzaRaduAbstractPlatform {
 public:
  bool IsLast = false;

  void SendPlayer(VoduzaRaduBallMovementController& player);
  void SetMaterialAndArrow(const engine::Ref<engine::Material>& material,
                           const engine::Ref<engine::Sprite>& arrowSprite);
  void ChangeY(float height, float timeToChange);
  void Rest();  // as before a level: on the ground, and waiting for nothing

  void OnFirstFrame() override;
  void PlayerLeft(float timeToWait) override;
  void Initialize(float speed) override;
  void PlayerEnteredKeypoint(VoduzaRaduPlatformKeypoint& keypoint, VoduzaRaduBallMovementController& player,
                             bool ignoreZ) override;

 private:
  engine::Routine TweenY(float height, float timeToChange);
  engine::Routine WaitForDropPoints();

  engine::Ref<engine::MeshRenderer> _renderer;
  engine::Ref<engine::SpriteRenderer> _arrowRenderer;
  COMPONENT(VoduzaRaduPlatform, VoduzaRaduAbstractPlatform)
};

// The reward for a streak: two bends with a straight pipe of coins between them, in which the ball stands while the
// pipe rushes past. Its keypoints are the entry, the stop and the restart.
class VoduzaRaduFeverPlatform : public VoduzaRaduAbstractPlatform {
 public:
  void InitializeFeverLevel(float speed, float width);
  void SetCounterText(int amount) { _counterText->SetNumber(amount); }
  void TurnOffColliders();
  void MoveIn(float amount, float time) { StartRoutine(TweenMoveIn(amount, time)); }

  void Initialize(float speed) override;  // its velocity along z
  void PlayerEnteredKeypoint(VoduzaRaduPlatformKeypoint& keypoint, VoduzaRaduBallMovementController& player,
                             bool ignoreZ) override;
  void OnTriggerEnter(engine::Collider& other) override;

 private:
  void LayCoins(float length);
  engine::Routine TweenMoveIn(float amount, float time);

  std::vector<engine::Ref<engine::Transform>> _halfTubes;         // the bends: entry, exit
  std::vector<engine::Ref<engine::Transform>> _halfTubePointers;  // where they go, below the pipe
  engine::Ref<engine::Transform> _pipeTransform;                  // stretched along z
  engine::Ref<engine::Label> _counterText;                        // the perfects that are still missing
  engine::Ref<engine::SceneObject> _coinTemplate;
  engine::Ref<engine::Transform> _coinSpawnPoint;
  float _distanceBetweenCoins = 0;  // metres
  COMPONENT(VoduzaRaduFeverPlatform, VoduzaRaduAbstractPlatform)
};

// Bursts the ball that hits it.
class VoduzaRaduObstacle : public engine::Component {
 public:
  void OnCollisionBegin(const engine::Collision& collision) override;
  COMPONENT(VoduzaRaduObstacle, engine::Component)
};

// A coin.
class VoduzaRaduCurrencyController : public engine::Component {
 public:
  void OnTriggerEnter(engine::Collider& other) override;
  COMPONENT(VoduzaRaduCurrencyController, engine::Component)
};
