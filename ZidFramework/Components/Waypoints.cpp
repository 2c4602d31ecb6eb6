/*
 * Leads something along a closed route of waypoints. Each waypoint reads from its object's name
 * the number that leads to its follower, and gathers its children's positions as points to go to.
 * The user looks that number up in its route list whenever it is told to go on or touches a tagged
 * trigger, and offers the first or the nearest point of the stop ahead.
 */
#include "ZidFramework/Components/Waypoints.h"

#include <charconv>
#include <stdexcept>

#include "Engine/Physics/Collider.h"
#include "Engine/Platform/Log.h"
#include "Engine/Rendering/Lines.h"

using namespace engine;

DESCRIBE(WaypointPositionController, FIELDS(WaypointIndex, Waypoints))

int WaypointPositionController::GetIndexFromSceneObjectName(std::string_view name) {
  std::string digits(name);
  std::erase_if(digits, [](char letter) { return letter < '0' || letter > '9'; });
  int index = -1;
  // Digits from different places run together: "Stop 2 (1)" gives 21. With no digits, or a number
  // too large for an int, the index stays -1.
  std::from_chars(digits.data(), digits.data() + digits.size(), index);
  return index;
}

void WaypointPositionController::OnFirstFrame() {
  const std::string& name = GetObject().Name;
  if (const int index = GetIndexFromSceneObjectName(name); index >= 0) {
    WaypointIndex = index;
  } else {
    const std::string text =
        Format("Waypoint object {0} name must contain number! Example: \"{1} (1)\", \"{2}1\", \"name_{3}\", \"1{4}\". ",
               {name, name, name, "1", name});
    Log(LogLevel::Error, text, this);
  }
  // Positions are read once, so children that move later don't move the points. They are added
  // after whatever the list already holds.
  for (const Transform* child : GetTransform().GetChildren()) Waypoints.push_back(child->GetPosition());
}

void WaypointPositionController::OnDrawLines() {
  Lines::Color = WaypointIndex == 2 ? Color::Yellow : WaypointIndex == 1 ? Color::Red : Color::Green;
  Lines::Sphere(GetTransform().GetPosition(), 1);
  const Ref<Transform> parent = GetTransform().GetParent();
  if (!parent) return;
  Lines::Color = Color::Green;
  // The line follows the order of the siblings, not WaypointIndex. The last of three wraps round:
  // (2 + 1) % 3 = 0.
  const int next = (GetTransform().GetSiblingIndex() + 1) % parent->GetChildCount();
  Lines::Line(GetTransform().GetPosition(), parent->GetChild(next)->GetPosition());
}

DESCRIBE(WaypointController, FIELDS(WaypointList), OPERATIONS(GetWaypoints))

void WaypointController::GetWaypoints() { WaypointList = FindAllInChildren<WaypointPositionController>(); }

DESCRIBE(WaypointUserController, FIELDS(_waypointList, _lastWaypoint, _nextWaypoint), OPERATIONS(GetNextWaypoint))

const std::vector<Vector3>& WaypointUserController::GetNextPoints() const {
  if (!_nextWaypoint->Waypoints.empty()) return _nextWaypoint->Waypoints;
  throw std::runtime_error(Join("the waypoint \"", _nextWaypoint->GetLabel(), "\" has no points"));
}

const Vector3& WaypointUserController::GetNextWaypointCordinate() const { return GetNextPoints().front(); }

const Vector3& WaypointUserController::GetNextNearesWaypointCordinate() const {
  const std::vector<Vector3>& points = GetNextPoints();
  const Vector3 position = GetTransform().GetPosition();
  // Squared lengths sort like the lengths themselves and save the root. Of equally near points the
  // earlier one stays.
  const auto distance = [&](const Vector3& point) { return (point - position).SquaredLength(); };
  const Vector3* nearest = &points.front();
  for (const Vector3& point : points)
    if (distance(point) < distance(*nearest)) nearest = &point;
  return *nearest;
}

void WaypointUserController::GetNextWaypoint() {
  if (_waypointList.empty()) return Log(LogLevel::Error, "The route has no waypoints", this);
  _lastWaypoint = _nextWaypoint;
  // Read from the stop being left, so _nextWaypoint must be set before the first call. In a route
  // of three, an index of 1 leads to the second entry and 3 back to the first; a negative one
  // turns huge here and also ends at the first.
  const std::size_t next = _nextWaypoint->WaypointIndex;
  _nextWaypoint = _waypointList[next < _waypointList.size() ? next : 0];
}

void WaypointUserController::OnTriggerEnter(Collider& other) {
  if (other.GetObject().Tag == "Waypoint") GetNextWaypoint();
}
