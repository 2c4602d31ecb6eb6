#pragma once

#include "ZidFramework/Play/BodyRunner.h"

// Tells the ball whom it has lost.
class RiruDuzuRozu_Obstacle : public BodyRunnerObstacle {
 protected:
  void KnockOff(engine::SceneObject& body) override;
  COMPONENT(RiruDuzuRozu_Obstacle, BodyRunnerObstacle)
};

class RiruDuzuRozu_ObstaclePatrolMove : public BodyRunnerPatrol {
  COMPONENT(RiruDuzuRozu_ObstaclePatrolMove, BodyRunnerPatrol)
};

// Shatters, and costs one stickman.
class RiruDuzuRozu_Wall : public BodyRunnerWall {
 public:
  void OnTriggerEnter(engine::Collider& other) override;

 private:
  void Shatter(const engine::Vector3& from);
  COMPONENT(RiruDuzuRozu_Wall, BodyRunnerWall)
};

// Lets only those move who are near the ball: a trigger tagged "Respawn" goes ahead of it and shows the body, one
// tagged "Death" follows it and clears away who was missed.
class RiruDuzuRozu_Activator : public engine::Component {
 public:
  engine::Ref<engine::SceneObject> Body;

  void OnTriggerEnter(engine::Collider& other) override;
  COMPONENT(RiruDuzuRozu_Activator, engine::Component)
};
