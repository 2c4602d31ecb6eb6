#pragma once

#include <vector>

#include "Games/DizoriRuz/DizoriRuzCharacter.h"
#include "Games/DizoriRuz/DizoriRuzHazards.h"
#include "ZidFramework/Core/FollowTargetTransformController.h"
#include "ZidFramework/Core/InputManagers.h"
#include "ZidFramework/Geometry/StraightRunnerLevel.h"

// Makes the pair of a level, moves its two against each other, and decides how the level ends.
class DizoriRuzCharacterMainController : public GameplayBehaviourBaseUpdateable {
 public:
  struct TemplateData {
    engine::Ref<engine::SceneObject> PlayerTemplate;
    engine::Ref<engine::SceneObject> CloneTemplate;
    std::vector<int> LevelIndicesList;  // the places in the level list, from 0, that use this pair
    RECORD(TemplateData)
  };

  SafeEvent<float> OnProgressChanged;  // 0 to 1

  void Move(float x);  // in widths of the screen

  void Setup() override;
  void Stop() override;
  void CustomUpdate() override;

 private:
  const TemplateData* FindTemplates() const;
  engine::Ref<DizoriRuzCharacterController> Spawn(const engine::Ref<engine::SceneObject>& original, float side);
  engine::Routine ReadLevelCRT();
  void OnDie();

  engine::Ref<GenericStraightRunnerLevelController> _straightRunnerLevelController;
  engine::Ref<FollowTargetTransformController> _cameraController;
  engine::Ref<engine::Transform> _playerRootTransform;  // above both characters
  std::vector<TemplateData> _templateDataList;
  engine::Ref<engine::Transform> _playerSpawnTransform;  // the clone begins across the middle from it
  bool _disableObstaclesOnGameStop = true;

  engine::Ref<DizoriRuzCharacterController> _playerController;
  engine::Ref<DizoriRuzCharacterController> _cloneController;
  float _finalPositionZ = 0;  // 0 until the finish line is known
  std::vector<engine::Ref<DizoriRuzMovingObstacleController>> _obstacleList;
  bool _didMovePlayers = false;
  COMPONENT(DizoriRuzCharacterMainController, GameplayBehaviourBaseUpdateable)
};

// A runner in which one drag steers two: the player, and a clone that mirrors it across the middle of the track. Both
// must get past the hazards to the finish line, for the level is lost when either dies.
class DizoriRuzMainController : public GameplayBehaviourBase {
 public:
  void Setup() override;
  void Stop() override;
  void Unsetup(bool isQuittingGameplay) override { Stop(); }

  void OnCreated() override;
  void OnFocus(bool hasFocus) override;

 private:
  engine::Routine AllowMovingCRT();
  void OnDragDelta(const engine::Vector3& delta);

  engine::Ref<GameplayBehaviourInputManagerDraggable> _inputController;
  engine::Ref<DizoriRuzCharacterMainController> _characterMainController;
  bool _canMove = false;
  COMPONENT(DizoriRuzMainController, GameplayBehaviourBase)
};
