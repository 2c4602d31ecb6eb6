#pragma once

#include "ZidFramework/Core/GameplayBehaviours.h"
#include "ZidFramework/Core/PrimaryPointer.h"

class DoduridEduPlayerController;
class FollowTargetTransformController;

// A sausage runs upright along lanes, grows by the slices it gathers and sways as it is dragged past grills, blades and
// puddles. At the finish its slices fly onto a board, which pays more the farther they get.
class DoduridEduMainController : public GameplayBehaviourBaseUpdateable {
 public:
  void Setup() override;
  void Stop() override;
  void CustomUpdate() override;
  void OnFrame() override;

 private:
  void ZoomOut();

  engine::Ref<DoduridEduPlayerController> _playerTemplate;
  engine::Ref<FollowTargetTransformController> _followController;
  engine::Ref<engine::Transform> _finishLineTransform;  // the level builder, set up before this, places it
  float _cameraZoomSpeed = 1;                           // metres per second
  engine::Vector3 _cameraScaleAddPerSegment;            // times their number: the camera's least local offset

  engine::Ref<DoduridEduPlayerController> _playerInstance;
  bool _isGameOver = false;
  RelativeDrag _drag;
  COMPONENT(DoduridEduMainController, GameplayBehaviourBaseUpdateable)
};
