#pragma once

#include "Games/ZizivozoVid/ZizivozoVidBat.h"
#include "Games/ZizivozoVid/ZizivozoVidEntities.h"
#include "ZidFramework/Core/FollowTargetTransformController.h"
#include "ZidFramework/Core/InputManagers.h"

// Runs straight to the goal by itself; the finger only swings its bat.
class ZizivozoVidPlayerController : public engine::Component {
 public:
  SceneEventBool OnBlockadeEnterRange;  // true: its lever is on the left
  engine::SceneEvent OnBlockadeExitRange;
  engine::SceneEvent OnStop;  // when it has lost, and in each frame at the goal

  const engine::Ref<engine::Transform>& GetMyTransform() const { return _transform; }
  const engine::Ref<ZizivozoVidMovingEntityController>& GetMovingEntity() const { return _movingEntity; }
  const engine::Ref<ZizivozoVidHealthEntityController>& GetHealthEntityController() const {
    return _healthEntityController;
  }
  engine::Vector3 GetPosition() const { return _transform->GetPosition(); }

  void Setup(float goalZ);
  void RotateBat(const engine::Vector3& delta) { _batController->Rotate(delta); }  // in heights of the screen
  void GameOver();
  void NotifyBlockadeEnterRange(bool isLeft) { OnBlockadeEnterRange.Invoke(isLeft); }
  void NotifyBlockadeExitRange() { OnBlockadeExitRange.Invoke(); }

  void OnReset() override;
  void OnFrame() override;

 private:
  engine::Ref<engine::Transform> _transform;
  engine::Ref<ZizivozoVidBatController> _batController;
  engine::Ref<ZizivozoVidMovingEntityController> _movingEntity;
  engine::Ref<ZizivozoVidHealthEntityController> _healthEntityController;
  float _goalZ = engine::Infinity;
  COMPONENT(ZizivozoVidPlayerController, engine::Component)
};

// A runner who can't turn aside, but swings a bat wherever the finger drags it. It beats off those who give chase, is
// shaken free from those who grab it, and hits the levers that open the blockades on the way to the goal.
class ZizivozoVidMainController : public GameplayBehaviourBase {
 public:
  const engine::Ref<ZizivozoVidPlayerController>& GetPlayerInstance() const { return _playerInstance; }
  void OnDragDelta(const engine::Vector3& delta);  // pixels

  void Setup() override;  // the goal is where the first child of the level's template stands
  void Unsetup(bool isQuittingGameplay) override {}
  void OnCreated() override;

 private:
  engine::Ref<engine::SceneObject> _playerTemplate;
  engine::Ref<FollowTargetTransformController> _followController;
  engine::Ref<GameplayBehaviourInputManagerDraggable> _inputController;
  engine::Ref<engine::Transform> _finishLineTransform;

  engine::Ref<engine::SceneObject> _levelInstance;
  engine::Ref<ZizivozoVidPlayerController> _playerInstance;
  COMPONENT(ZizivozoVidMainController, GameplayBehaviourBase)
};

// A piece of a level that acts, step by step, by where the player is.
class ZizivozoVidPlayerWatcher : public engine::Component {
 public:
  void OnPhysicsStep() override;

 protected:
  virtual void Step(const engine::Vector3& player) = 0;

  engine::Ref<ZizivozoVidPlayerController> _player;
  COMPONENT(ZizivozoVidPlayerWatcher, engine::Component)
};
