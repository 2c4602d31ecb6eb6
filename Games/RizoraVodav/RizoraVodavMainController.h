#pragma once

#include <string>
#include <vector>

#include "Engine/Math/Curve.h"
#include "Engine/Math/Vector.h"
#include "ZidFramework/Core/GameplayBehaviours.h"
#include "ZidFramework/Core/Singleton.h"

namespace engine {
class Camera;
}
class FollowTargetTransformController;
class PlayAudioPitched;
class RizoraVodavPlayerController;

// A boxer runs down a straight track and punches what stands in the way with arms that stretch. What he hits pays coins
// that fly to the counter; what he runs into ends the level.
class RizoraVodavMainController : public GameplayBehaviourBaseUpdateable {
 public:
  inline static Singleton<RizoraVodavMainController> Instance;

  engine::Ref<RizoraVodavPlayerController> PlayerTemplate;
  engine::Ref<engine::Transform> PlayerSpawnPointTransform;
  engine::Ref<FollowTargetTransformController> FollowTargetController;  // what it moves carries the CameraManager
  engine::Ref<engine::Transform> FinishLineTransform;
  engine::Ref<engine::Transform> TargetRectTransform;  // the counter on the screen
  float CoinFlyTime = 0;                               // seconds
  engine::Curve CoinFlyCurve;                          // share of the way over share of the time
  float CoinFlyDistanceFromCamera = 10;                // metres, on arrival
  engine::Ref<engine::Transform> CoinTemplate;
  engine::Ref<PlayAudioPitched> CoinAudio;

  engine::Ref<RizoraVodavPlayerController> PlayerInstance;

  void SpawnCoin(const engine::Vector3& position);

  void OnCreated() override;
  void Setup() override;
  void Pause() override;
  void Resume() override;
  void Stop() override;
  void Unsetup(bool isQuittingGameplay) override;
  void CustomUpdate() override;
  void OnQuitting() override { CollectAll(); }

 private:
  struct CoinData {
    engine::Ref<engine::Transform> T;
    engine::Vector3 StartPosition;
    double StartFlyTime = 0;
  };

  void Collect(const CoinData& coin);
  void CollectAll();

  std::vector<CoinData> _coins;  // in flight
  engine::Ref<engine::Camera> _camera;
  COMPONENT(RizoraVodavMainController, GameplayBehaviourBaseUpdateable)
};

// Builds the track from its lane text, and puts the finish line behind it. It stands before the main controller.
class RizoraVodavLevelController : public GameplayBehaviourBase {
 public:
  struct LevelElement {
    std::string ID;  // of those that share one, a cell draws any
    engine::Ref<engine::SceneObject> Template;
    RECORD(LevelElement)
  };

  engine::Ref<engine::Transform> FinishLineTransform;
  engine::Ref<engine::Transform> LevelRootTransform;    // above all that is built
  engine::Ref<engine::SceneObject> SideObjectTemplate;  // may be none
  float SideObjectSpacing = 8;                          // metres along z
  float SideX = 4;                                      // they stand this far left and right
  std::vector<LevelElement> LevelPieceList;
  float QuantSize = 4;  // metres of a cell along z
  float LaneSize = 1;   // along x
  float FinishLineUnitOffsetAfterLastContent = 20;

  std::vector<engine::Ref<engine::SceneObject>> InstanceList;

  void Setup() override;
  void Unsetup(bool isQuittingGameplay) override;

 private:
  engine::Ref<engine::SceneObject> DrawTemplate(const std::string& id) const;
  void Place(const engine::Ref<engine::SceneObject>& original, float x, float z);
  void PlaceSideObjects(float length);
  COMPONENT(RizoraVodavLevelController, GameplayBehaviourBase)
};
