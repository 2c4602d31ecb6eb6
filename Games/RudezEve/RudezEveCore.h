#pragma once

#include <vector>

#include "Engine/Scene/SceneObject.h"
#include "ZidFramework/Core/GameplayBehaviours.h"
#include "ZidFramework/Core/Singleton.h"

namespace RudezEve {

// A model walks a catwalk and stops for poses, out of which its limbs are pulled. The player drags them back before a
// countdown ends, and gains the more followers the nearer they come; no level can be lost.
class RudezEveCore : public GameplayBehaviourBase {
 public:
  inline static Singleton<RudezEveCore> Instance;

  engine::Ref<engine::SceneObject> LvlTemplate;    // the level that stands
  engine::Ref<engine::Transform> CameraTransform;  // what the model takes along
  engine::Ref<engine::Transform> Camera;           // what is put back after a level

  void Setup() override;
  void Unsetup(bool isQuittingGameplay) override { Cleanup(); }
  void Cleanup();
  COMPONENT(RudezEveCore, GameplayBehaviourBase)
};

struct PoseData {
  int PoseNr = 1;      // from 1: its picture, and the animator's "Pose"
  float PoseTime = 0;  // seconds
  // By BodyPartIK, where the part is pulled to, as seen from the rig; zero leaves it alone.
  std::vector<engine::Vector3> PoseOffsetPerBodyPart;
  RECORD(PoseData)
};

// The poses of a level.
class RudezEveLvlData : public engine::Component {
 public:
  float TimeBetweenPoses = 0;    // seconds of walking
  int MaxNumberOfFollowers = 0;  // for a perfect run
  std::vector<PoseData> LvlPoses;
  COMPONENT(RudezEveLvlData, engine::Component)
};

}  // namespace RudezEve
