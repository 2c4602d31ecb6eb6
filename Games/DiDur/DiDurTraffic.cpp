/*
 * Smooths a row of waypoints into lane points, and drives cars along a list of points. A lane
 * works its points out once, when it is created. A car owns a copy of its path, handed to
 * FollowLane, so later changes to the source don't reach it. OnFrame then moves it from point to
 * point, and the end of the path raises OnStopped before the car is destroyed or switched off.
 */
#include "Games/DiDur/DiDurTraffic.h"

#include "Engine/Rendering/Lines.h"
#include "Engine/Scene/Time.h"
#include "ZidFramework/Geometry/CurveUtilityZid.h"

using namespace engine;

DESCRIBE(DiDurLane, FIELDS(_waypoints))

std::vector<Vector3> DiDurLane::GetWaypointPositions() const {
  // Empty references are skipped, so the result can be shorter than _waypoints; OnCreated
  // therefore counts the positions and not the references.
  std::vector<Vector3> positions;
  for (const Ref<Transform>& waypoint : _waypoints)
    if (waypoint) positions.push_back(waypoint->GetPosition());
  return positions;
}

void DiDurLane::OnCreated() {
  TruePoints = GetWaypointPositions();
  const int count = static_cast<int>(TruePoints.size());
  if (count < 2) return LogError("The lane ", GetObject().Name, " needs two waypoints");
  Points = CurveUtilityZid::BezierCubicPrecalculatePositions(_forwards, TruePoints, 2 * count, 3);
}

void DiDurLane::OnDrawLines() {
  Lines::Color = Color::Blue;
  // Until the curve exists the waypoints are read live, so the drawn line follows them as they are
  // moved.
  const std::vector<Vector3> points = Points.empty() ? GetWaypointPositions() : Points;
  for (std::size_t i = 0; i < points.size(); ++i) {
    Lines::Sphere(points[i], 1);
    if (i > 0) Lines::Line(points[i - 1], points[i]);
  }
}

DESCRIBE(DiDurRandomCar,
         FIELDS(SpeedInKmph, Speed, AngularSpeed, Cars, SpeedRangeKmph, SpeedRange, Driver, _centerTransform))

void DiDurRandomCar::OnCreated() {
  // One share serves both ranges, so a car that shows a high speed also drives fast: a share of
  // 0.5 in 40 to 80 and 10 to 20 gives 60 and 15.
  const float share = Random::Value();
  SpeedInKmph = static_cast<float>(RoundToInt(Lerp(SpeedRangeKmph.x, SpeedRangeKmph.y, share)));
  Speed = static_cast<float>(RoundToInt(Lerp(SpeedRange.x, SpeedRange.y, share)));
  if (Cars.empty()) return LogError("The car ", GetObject().Name, " has no model");
  _pickedCarIndex = Random::Range(0, static_cast<int>(Cars.size()));
  for (int i = 0; i < std::ssize(Cars); ++i) Cars[i].CarObject->SetActive(i == _pickedCarIndex);
}

Ref<Transform> DiDurRandomCar::GetPersonPositioner() {
  return Cars.empty() ? Ref<Transform>(&GetTransform()) : Cars[_pickedCarIndex].DriverAnchor;
}

void DiDurRandomCar::FollowLane(std::vector<Vector3> pointPath, bool destroyAtEnd) {
  _destroyAtEnd = destroyAtEnd;
  _lane = std::move(pointPath);
  // The car starts on point 0, so point 1 is its first target. With fewer than two points the
  // index is already past the end, and OnFrame neither moves the car nor raises OnStopped.
  _waypointIndex = 1;
  if (_lane.size() > 1) GetTransform().SetPositionAndRotation(_lane[0], Quaternion::LookRotation(_lane[1] - _lane[0]));
}

void DiDurRandomCar::OnFrame() {
  if (_waypointIndex >= std::ssize(_lane)) return;
  Transform& car = GetTransform();
  const Vector3 target = _lane[_waypointIndex];
  car.SetPosition(MoveTowards(GetPosition(), target, Speed * Time::Step));
  const Vector3 way = target - GetPosition();
  // On the target itself there is no direction left to look in.
  if (way.SquaredLength() > 0)
    car.SetRotation(RotateTowards(car.GetRotation(), Quaternion::LookRotation(way), AngularSpeed * Time::Step));
  // The index steps on only within half a metre of the target. With three points it goes from 2 to
  // 3 at the last one, which ends the drive, and the check at the top then keeps OnStopped from
  // being raised again.
  if (way.Length() >= 0.5f || ++_waypointIndex < std::ssize(_lane)) return;
  OnStopped.Invoke();
  if (_destroyAtEnd) {
    Destroy(&GetObject());
  } else {
    SetEnabled(false);
  }
}

DESCRIBE(DiDurRandomDriver, FIELDS(Icon, AgeRange, DriverTemplate))
DESCRIBE(DiDurRandomCar::RandomCar, FIELDS(CarObject, DriverAnchor))
