#pragma once

#include "ZidFramework/Play/BodyRunner.h"

// Shaves limbs off. The blob itself is hurt by the tag "Obstacle".
class VevoRoz_Obstacle : public BodyRunnerObstacle {
  COMPONENT(VevoRoz_Obstacle, BodyRunnerObstacle)
};

class VevoRoz_ObstaclePatrolMove : public BodyRunnerPatrol {
  COMPONENT(VevoRoz_ObstaclePatrolMove, BodyRunnerPatrol)
};

// A blob oozes through glass unharmed.
class VevoRoz_Wall : public BodyRunnerWall {
 public:
  void OnTriggerEnter(engine::Collider& other) override;
  COMPONENT(VevoRoz_Wall, BodyRunnerWall)
};
