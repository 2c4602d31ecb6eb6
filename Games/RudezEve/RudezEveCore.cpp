/*
 * Sets a level up by restoring the camera and spawning the level's template, keeps that for
 * Cleanup to destroy, and describes the data of poses and levels.
 */
#include "Games/RudezEve/RudezEveCore.h"

#include "ZidFramework/Core/ThisLevel.h"

using namespace engine;

namespace RudezEve {

void RudezEveCore::Setup() {
  ThisLevel::Restore(Camera);
  LvlTemplate = ThisLevel::SpawnTemplate(&GetTransform());
}

void RudezEveCore::Cleanup() {
  // There may be none yet.
  if (LvlTemplate) Destroy(LvlTemplate);
}

}  // namespace RudezEve

DESCRIBE(RudezEve::RudezEveCore, FIELDS(CameraTransform, Camera), OPERATIONS(Cleanup))
DESCRIBE(RudezEve::PoseData, FIELDS(PoseNr, PoseTime, PoseOffsetPerBodyPart))
DESCRIBE(RudezEve::RudezEveLvlData, FIELDS(TimeBetweenPoses, MaxNumberOfFollowers, LvlPoses))
