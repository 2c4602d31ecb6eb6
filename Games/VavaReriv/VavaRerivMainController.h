#pragma once

#include "Engine/Math/Vector.h"
#include "ZidFramework/Core/GameplayBehaviours.h"

class FollowTargetTransformController;
class GameplayBehaviourInputManagerJoystick;
class VavaRerivPlayerBuildLadderController;
class VavaRerivPlayerController;

// Runners gather loose humans into a trail, pile five of them into a ladder, and race up the floors of a tower. Who
// runs into another's trail is out, and the first at the goal on the top floor wins.
class VavaRerivMainController : public GameplayBehaviourBaseUpdateable {
 public:
  engine::Ref<engine::SceneObject> PlayerTemplate;
  engine::Ref<FollowTargetTransformController> FollowTargetController;
  engine::Ref<GameplayBehaviourInputManagerJoystick> Joystick;
  engine::Ref<engine::Transform> CameraTransform;  // in the rig; it draws back as a ladder grows
  float CameraZOffsetPerStack = -1.5f;             // metres for each human in the ladder, and for one more
  float CameraYOffsetPerStack = 0.5f;
  float CameraZLerpFactor = 5;  // share of the way per second; 1 during a climb
  float CameraYLerpFactor = 5;

  float CameraZTransformTarget = 0;
  float CameraYTransformTarget = 0;
  engine::Ref<VavaRerivPlayerController> PlayerInstance;

  void Setup() override;
  void Unsetup(bool isQuittingGameplay) override;
  void CustomUpdate() override;

  void OnJoystickDeltaChanged(engine::Vector2 delta);
  void OnJoystickReleased();
  // For designers who steer by drags.
  void OnDragChangedDeltaFromLastMove(const engine::Vector3& delta);  // pixels
  void OnDraggedSideways(float way);                                  // widths of the screen
  void OnLadderStackItemCountChanged(int count);
  void OnStartClimbingLadder() { ReturnCamera(1); }
  void OnLadderBuildFinished() { ReturnCamera(5); }

  void OnCreated() override;

 private:
  bool IsSteerable() const;
  void ReturnCamera(float zLerpFactor);

  bool _isJoystickPushed = false;
  float _initialCameraZPos = 0;
  float _initialCameraYPos = 0;
  engine::Ref<VavaRerivPlayerBuildLadderController> _buildLadderController;
  COMPONENT(VavaRerivMainController, GameplayBehaviourBaseUpdateable)
};
