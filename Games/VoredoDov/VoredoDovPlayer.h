#pragma once

#include "Games/VoredoDov/VoredoDovForms.h"
#include "Games/VoredoDov/VoredoDovLevel.h"

class FollowTargetTransformController;
class GameplayBehaviourInputManagerDraggable;

namespace VoredoDov {

// The player's root. It holds all forms, of which one is active, and keeps the point that the camera follows.
class VoredoDovPlayerController : public engine::Component {
 public:
  void Initialize(const engine::Ref<FollowTargetTransformController>& cameraFollow,
                  const std::vector<VoredoDovTransformationType>& possibleTransformations, float levelWidth);
  void Transform(const engine::Vector3& positionToSet);  // into another form, if the level allows one
  void SetSteeringFactor(float factor);
  void ResetSteeringFactor();
  void StopPlayer();

  const engine::Ref<VoredoDovPlayerForm>& GetCurrentForm() const { return _currentForm; }

  void OnLateFrame() override;

 private:
  engine::Ref<VoredoDovPlayerForm> DrawOtherForm() const;
  engine::Routine SwitchCameraCRT();

  std::vector<engine::Ref<VoredoDovPlayerForm>> _possibleForms;  // in the order of the transformation types
  float _waitTimeBeforeCameraSwitch = 0;                         // seconds until the camera follows a new form
  engine::Ref<engine::Transform> _playerFollower;                // stays on the track's middle

  engine::Ref<VoredoDovPlayerForm> _currentForm;
  engine::Ref<engine::Transform> _transformToFollow;
  std::vector<VoredoDovTransformationType> _possibleTransformations;
  float _levelWidth = 0;  // metres
  COMPONENT(VoredoDovPlayerController, engine::Component)
};

// Makes the player for each level, steers it by drags and halts it when the level ends.
class VoredoDovPlayerManager : public GameplayBehaviourBase {
 public:
  void Setup() override;
  void Unsetup(bool isQuittingGameplay) override { _canUpdateInput = false; }

  void OnDragChanged(const engine::Vector3& delta);  // pixels since the last move
  void OnDragReleased();

  void OnFirstFrame() override;

 private:
  void OnLevelEnded(int levelIndex);
  engine::Routine OpenInputCRT();

  engine::Ref<engine::Transform> _playerSpawnPoint;
  engine::Ref<engine::SceneObject> _playerTemplate;
  engine::Ref<FollowTargetTransformController> _cameraFollow;
  engine::Ref<GameplayBehaviourInputManagerDraggable> _inputManager;

  engine::Ref<VoredoDovPlayerController> _spawnedPlayer;
  bool _canUpdateInput = false;
  COMPONENT(VoredoDovPlayerManager, GameplayBehaviourBase)
};

}  // namespace VoredoDov
