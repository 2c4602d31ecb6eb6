#pragma once

#include <string>

#include "Engine/Rendering/Material.h"
#include "Games/ZivivevIdad/ZivivevIdadPlayerController.h"
#include "ZidFramework/Components/ShapeRecognition.h"
#include "ZidFramework/Core/FollowTargetTransformController.h"

// A monster runs by itself at groups of armed enemies, each marked with a shape. The player draws those shapes in time,
// so that it slashes them instead of being shot.
class ZivivevIdadMainController : public GameplayBehaviourBaseUpdateable {
 public:
  engine::Ref<ShapeRecognizeInputController> InputController;  // driven from here: its SelfUpdate stays off
  engine::Ref<ShapeRecognizeTextureController> TextureController;
  engine::Ref<engine::SceneObject> PlayerTemplate;
  engine::Ref<engine::Transform> PlayerSpawnTransform;
  engine::Ref<FollowTargetTransformController> FollowController;
  engine::Ref<GenericStraightRunnerLevelController> LevelController;  // before this in the behaviour list
  bool IsWaitingForUp = false;                                        // a level's first touch draws nothing
  engine::Ref<ZivivevIdadPlayerController> PlayerInstance;
  engine::Ref<engine::Material> StrokeMaterial;
  engine::Color StrokeDefaultColor{0.5f, 0.5f, 0.5f, 1};
  engine::Color StrokeGoodColor{0, 1, 0, 1};
  engine::Color StrokeBadColor{1, 0, 0, 1};
  float StrokeCleanupDelay = 0.25f;  // seconds that a compared stroke stays
  bool IsStrokeCleanupDelayRealtime = true;
  engine::SceneEvent OnSetup;
  engine::SceneEvent OnStop;
  engine::SceneEvent OnUnsetup;

  void Setup() override;
  void Pause() override;
  void Stop() override;
  void Unsetup(bool isQuittingGameplay) override;
  void CustomUpdate() override;

  void OnDetectShape(const std::string& shapeID);
  void OnFailedToDetectShape() { OnDetectShape(""); }
  void OnCheckedStrokeOnLevel(bool didSolve);
  void ResetStrokeMaterialColor();

  void OnCreated() override;
  void OnDestroyed() override { ResetStrokeMaterialColor(); }

 private:
  engine::Routine StrokeCRT();
  void DropStroke();
  COMPONENT(ZivivevIdadMainController, GameplayBehaviourBaseUpdateable)
};
