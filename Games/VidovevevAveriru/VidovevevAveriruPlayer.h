#pragma once

#include "Engine/Animation/Animator.h"
#include "Engine/Math/Color.h"
#include "Engine/Scene/Layers.h"
#include "ZidFramework/Components/Ragdoll.h"
#include "ZidFramework/Core/FollowTargetTransformController.h"
#include "ZidFramework/Core/InputManagers.h"

class VidovevevAveriruArmController;

// Walks the bodyguard and the level's celebrity, who stands beside it in the template, not below it.
class VidovevevAveriruPlayerCharacterController : public engine::Component {
 public:
  engine::Ref<engine::Transform> CelebrityTransform;

  void MovePlayer(float angleDelta);  // the bodyguard steps aside; 90 degrees is full speed
  void GameWon(int level);
  void GameLost(int level);

  void OnCreated() override;
  void OnFirstFrame() override;
  void OnFrame() override;

 private:
  float _maxSideSpeed = 0;      // units per second
  float _maxAngleToIgnore = 0;  // degrees; from here on he doesn't step aside
  float _forwardSpeed = 0;      // units per second
  float _maxXPosition = 0;
  engine::Ref<engine::Animator> _bodyguardAnimator;
  std::vector<engine::Ref<engine::SceneObject>> _celebrities;  // inactive, in the order of their types
  engine::Ref<engine::Animator> _celebrityAnimator;
  engine::Ref<GenericRagdoll> _celebrityRagdoll;
  COMPONENT(VidovevevAveriruPlayerCharacterController, engine::Component)
};

// Brings the two into the level, and knows which arm the finger holds.
class VidovevevAveriruPlayerController : public GameplayBehaviourBase {
 public:
  void PickUpArm(const engine::Ref<VidovevevAveriruArmController>& arm, const engine::Vector3& position);
  void MoveArm(const engine::Vector3& position);
  void DropArm();

  void Setup() override;
  void Unsetup(bool isQuittingGameplay) override { _currentArm = nullptr; }
  void Stop() override { DropArm(); }

 private:
  engine::Ref<engine::SceneObject> _playerTemplate;  // the camera follows its first child
  engine::Ref<engine::Transform> _playerSpawnPoint;
  engine::Ref<FollowTargetTransformController> _cameraFollower;
  engine::Ref<VidovevevAveriruArmController> _currentArm;
  bool _justPickedUp = false;
  COMPONENT(VidovevevAveriruPlayerController, GameplayBehaviourBase)
};

// A touch on a fist picks it up, and a drag leads it over the floor.
class VidovevevAveriruInputManager : public engine::Component {
 public:
  void TouchPressed(const engine::Vector3& position);
  void TouchMoved(const engine::Vector3& newPosition);
  void TouchReleased() { _playerController->DropArm(); }

  void OnFirstFrame() override;
  void OnDrawLines() override;

 private:
  engine::Ref<GameplayBehaviourInputManagerDraggable> _inputManagerDraggable;
  engine::Ref<VidovevevAveriruPlayerController> _playerController;
  engine::LayerMask _armLayer;
  engine::LayerMask _floorLayer;
  float _gizmosWidth = 0;
  engine::Color _gizmosColor;
  engine::Vector3 _hitPoint;
  COMPONENT(VidovevevAveriruInputManager, engine::Component)
};
