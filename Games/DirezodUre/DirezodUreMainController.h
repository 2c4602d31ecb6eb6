#pragma once

#include <vector>

#include "Games/DirezodUre/DirezodUreRunner.h"
#include "ZidFramework/Core/FollowTargetTransformController.h"
#include "ZidFramework/Core/InputManagers.h"

// A race against rivals over platforms that tilt under whoever runs on them. The player drags sideways to stay on,
// loses time with each fall, and wins at the finish line.
class DirezodUreMainController : public GameplayBehaviourBase {
 public:
  engine::Ref<engine::SceneObject> PlayerTemplate;
  engine::Ref<FollowTargetTransformController> FollowTargetController;
  engine::Ref<GenericStraightRunnerLevelController> LevelController;  // set up before this one
  engine::Ref<GameplayBehaviourInputManagerDraggable> InputController;
  engine::Ref<engine::Transform> StartTransform;
  bool UseTotalDeltaInput = true;  // it steers by how far the finger is from where it came down; off: by how it moves

  engine::Ref<DirezodUrePlayerController> PlayerInstance;

  void Setup() override;
  void Stop() override;
  void Unsetup(bool isQuittingGameplay) override {}
  void OnCreated() override;

 private:
  void OnDrag(const engine::Vector3& delta);
  COMPONENT(DirezodUreMainController, GameplayBehaviourBase)
};

// Puts the rivals on their marks.
class DirezodUreEnemyMainController : public GameplayBehaviourBase {
 public:
  engine::Ref<engine::SceneObject> EnemyTemplate;
  engine::Ref<GenericStraightRunnerLevelController> LevelController;  // set up before this one
  int EnemyCount = 2;
  std::vector<engine::Ref<engine::Transform>> EnemySpawnTransforms;  // one for each

  std::vector<engine::Ref<DirezodUrePlayerController>> EnemyInstanceList;

  void Setup() override;
  void Stop() override;
  void Unsetup(bool isQuittingGameplay) override { EnemyInstanceList.clear(); }
  COMPONENT(DirezodUreEnemyMainController, GameplayBehaviourBase)
};

// Gives the rivals colours and all runners hats, by chance; no two alike as long as the lists last. It is set up after
// the two that make the runners.
class DirezodUreVisualController : public GameplayBehaviourBase {
 public:
  engine::Ref<DirezodUreMainController> MainController;
  engine::Ref<DirezodUreEnemyMainController> EnemyController;
  bool RandomizeMaterials = true;
  std::vector<engine::Ref<engine::Material>> MaterialList;
  bool UseHeadgear = true;
  bool UseHumanoidMaterialOnHeadgear = true;                // hats are of their wearers' material
  bool UsePlayerMaterialOnHeadgear = true;                  // the player's too
  engine::Ref<engine::SceneObject> PlayerSpecificHeadgear;  // none: one of the list
  std::vector<engine::Ref<engine::SceneObject>> HeadgearTemplateList;

  void SetHatMaterial(const engine::Ref<engine::Material>& targetMaterial,
                      const engine::Ref<engine::SceneObject>& hatObject);

  void Setup() override;
  void Unsetup(bool isQuittingGameplay) override {}

 private:
  void PutOn(const engine::Ref<engine::SceneObject>& headgear, const DirezodUrePlayerController& runner,
             bool isOfBodyMaterial);
  COMPONENT(DirezodUreVisualController, GameplayBehaviourBase)
};

// Swings the camera round when the race is over.
class DirezodUreCameraController : public GameplayBehaviourBase {
 public:
  engine::Ref<engine::Transform> CameraMainTransform;
  engine::Vector3 StopRotation{0, -180, 0};  // degrees, from how it is
  float StopRotationTime = 0.5f;             // seconds
  engine::Curve StopRotationCurve = engine::Curve::EaseInOut();

  void Setup() override {}
  void Stop() override { StartRoutine(RotationCRT()); }
  void Unsetup(bool isQuittingGameplay) override;
  void OnEnabled() override { _initialRotation = CameraMainTransform->GetLocalRotation(); }

 private:
  engine::Routine RotationCRT();

  engine::Quaternion _initialRotation;
  COMPONENT(DirezodUreCameraController, GameplayBehaviourBase)
};
