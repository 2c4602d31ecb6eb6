#pragma once

#include "Games/VevoRoz/BodyRunner.h"

// Takes off whatever sticks to the player with the tag "Enemy". The blob itself is hurt by the tag "Obstacle".
class VevoRoz_Obstacle : public engine::Component {
 protected:
  void OnTriggerEnter(engine::Collider& other) override;
  COMPONENT(VevoRoz_Obstacle, engine::Component)
};

class VevoRoz_ObstaclePatrolMove : public BodyRunnerPatrol {
  COMPONENT(VevoRoz_ObstaclePatrolMove, BodyRunnerPatrol)
};

// A blob oozes through glass unharmed.
class VevoRoz_Wall : public BodyRunnerWall {
 protected:
  void OnTriggerEnter(engine::Collider& other) override;
  COMPONENT(VevoRoz_Wall, BodyRunnerWall)
};
