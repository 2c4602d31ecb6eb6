#pragma once

#include <vector>

#include "Engine/Scene/SceneObject.h"

class RuvarEvuvaEntityController;

// Columns of cubes across the track; it stands at the first. It takes as many cubes as it is high where a rider hits
// it, and stops one who has no more than that.
class RuvarEvuvaObstacleWall : public engine::Component {
 public:
  engine::Ref<engine::Transform> MyTransform;
  float WallCubeSize = 1;
  engine::Ref<engine::SceneObject> WallCubeTemplate;
  float DefaultXPosition = -4.5f;                                 // of the first column, when the wall is centred
  std::vector<int> HeightList{4, 4, 3, 2, 1, 1, 2, 3, 4, 4};      // in cubes, from the left; 0 is a gap
  std::vector<engine::Ref<engine::Transform>> StairInstanceList;  // its cubes
  float XPositionOfMinimumWallHeight = 0;                         // when it is centred
  float XPositionOffset = 0;                                      // of its middle

  float GetXPositionOfMinimumWallHeight() const { return XPositionOfMinimumWallHeight + XPositionOffset; }
  int GetHeightAt(float x) const;  // between two columns, the higher one

  void Generate();
  void Clear();
  void RenameByHeightList();

  void OnEnabled() override;
  void OnCollisionBegin(const engine::Collision& collision) override;

 private:
  std::vector<engine::Ref<RuvarEvuvaEntityController>> _entities;  // each is judged once
  COMPONENT(RuvarEvuvaObstacleWall, engine::Component)
};

// A trigger in which columns melt, cube by cube.
class RuvarEvuvaMeltingArea : public engine::Component {
 public:
  float TimePerCube = 0.5f;  // seconds

  void OnTriggerEnter(engine::Collider& other) override;
  void OnTriggerStay(engine::Collider& other) override;
  void OnTriggerExit(engine::Collider& other) override;

 private:
  struct Visit {
    engine::Ref<RuvarEvuvaEntityController> Rider;
    float Seconds = 0;
  };
  std::vector<Visit>::iterator FindVisit(const engine::Collider& collider);

  std::vector<Visit> _entitySet;
  COMPONENT(RuvarEvuvaMeltingArea, engine::Component)
};
