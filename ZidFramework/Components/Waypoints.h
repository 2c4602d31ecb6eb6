#pragma once

#include <string_view>
#include <vector>

#include "Engine/Math/Vector.h"
#include "Engine/Scene/SceneObject.h"

// A stop on a route. Its name says where in the route's list the next one stands: "Stop (1)" comes before the second
// entry, the last one leads back to the first. Its children mark the points that can be gone to.
class WaypointPositionController : public engine::Component {
 public:
  int WaypointIndex = 0;
  std::vector<engine::Vector3> Waypoints;  // in the world

  // All digits of the name in a row, as one number; -1 where there is none.
  static int GetIndexFromSceneObjectName(std::string_view name);

  void OnFirstFrame() override;
  void OnDrawLines() override;
  COMPONENT(WaypointPositionController, engine::Component)
};

// Gathers the stops below it.
class WaypointController : public engine::Component {
 public:
  std::vector<engine::Ref<WaypointPositionController>> WaypointList;

  void GetWaypoints();

  void OnFirstFrame() override { GetWaypoints(); }
  COMPONENT(WaypointController, engine::Component)
};

// Knows where to go next, and after that whenever it touches a trigger tagged "Waypoint".
class WaypointUserController : public engine::Component {
 public:
  const engine::Vector3& GetNextWaypointCordinate() const;  // the first point of the next stop
  const engine::Vector3& GetNextNearesWaypointCordinate() const;
  void GetNextWaypoint();  // goes on to the one after it

  void OnTriggerEnter(engine::Collider& other) override;

 private:
  const std::vector<engine::Vector3>& GetNextPoints() const;  // throws where the next stop has none

  std::vector<engine::Ref<WaypointPositionController>> _waypointList;  // the route
  engine::Ref<WaypointPositionController> _lastWaypoint;
  engine::Ref<WaypointPositionController> _nextWaypoint;
  COMPONENT(WaypointUserController, engine::Component)
};
