#include "Engine/Navigation/Navigation.h"

#include <recastnavigation/DetourNavMeshQuery.h>
#include <recastnavigation/DetourObstacleAvoidance.h>
#include <recastnavigation/DetourPathCorridor.h>

#include <algorithm>
#include <cmath>

#include "Engine/Navigation/Ground.h"
#include "Engine/Platform/Log.h"
#include "Engine/Scene/Time.h"
#include "Engine/Scene/Transform.h"

namespace engine {

DESCRIBE(Walker, FIELDS(Radius, Height, MaximumSlope, MaximumStep))
DESCRIBE(NavigationData, FIELDS(Source, Walker))
DESCRIBE(NavigationSurface, FIELDS(Walker, Layers, BuildsWhenEnabled), OPERATIONS(Build))
DESCRIBE(NavigationObstacle, FIELDS(Shape, Center, Size, Radius, Height))
DESCRIBE(NavigationAgent,
         FIELDS(Speed, AngularSpeed, Acceleration, StoppingDistance, SlowsDown, Radius, Height, BaseOffset, Avoidance,
                MovesObject, TurnsObject, IsStopped),
         OPERATIONS(SetDestination, ResetPath))

namespace {
constexpr int kLongest = 512;  // polygons on a way
const dtQueryFilter kFilter;

float DistanceInPlane(const Vector3& a, const Vector3& b) { return std::hypot(a.x - b.x, a.z - b.z); }
}  // namespace

int NavigationPath::GetCorners(std::span<Vector3> buffer) const {
  const std::size_t count = std::min(buffer.size(), Corners.size());
  std::copy_n(Corners.begin(), count, buffer.begin());
  return static_cast<int>(count);
}

float NavigationPath::GetLength() const {
  float length = 0;
  for (std::size_t i = 1; i < Corners.size(); ++i) length += Distance(Corners[i - 1], Corners[i]);
  return length;
}

// ---------------------------------------------------------------------------------------------------------- the ground

void Navigation::Add(const Ref<NavigationData>& data) {
  if (!data || !data->Source) {
    LogWarning("navigation data without a source was not added");
    return;
  }
  Ground::Get().SetSource(data, Ground::GetTriangles(*data->Source, LayerMask::All()), data->Walker);
}
void Navigation::RemoveAll() { Ground::Get().Clear(); }

std::optional<Vector3> Navigation::FindNearest(const Vector3& point, float distance) {
  Vector3 nearest;
  if (!Ground::Get().FindPolygon(point, distance, nearest)) return std::nullopt;
  return nearest;
}

bool Navigation::FindPath(const Vector3& from, const Vector3& to, NavigationPath& path) {
  path.Clear();
  Ground& ground = Ground::Get();
  dtNavMeshQuery* query = ground.GetQuery();
  Vector3 start, end;
  constexpr float kReach = 5;  // how far from the ground one may ask
  const dtPolyRef first = ground.FindPolygon(from, kReach, start);
  const dtPolyRef last = ground.FindPolygon(to, kReach, end);
  if (!first || !last) return false;
  dtPolyRef polygons[kLongest];
  int count = 0;
  query->findPath(first, last, &start.x, &end.x, &kFilter, polygons, &count, kLongest);
  if (count == 0) return false;
  path.Status = NavigationPath::State::Complete;
  if (polygons[count - 1] != last) {
    path.Status = NavigationPath::State::Partial;
    const Vector3 goal = end;
    query->closestPointOnPoly(polygons[count - 1], &goal.x, &end.x, nullptr);
  }
  path._polygons.assign(polygons, polygons + count);
  float corners[kLongest * 3];
  int cornerCount = 0;
  query->findStraightPath(&start.x, &end.x, polygons, count, corners, nullptr, nullptr, &cornerCount, kLongest);
  for (int i = 0; i < cornerCount; ++i)
    path.Corners.emplace_back(corners[i * 3], corners[i * 3 + 1], corners[i * 3 + 2]);
  return true;
}

void NavigationSurface::Build() { Ground::Get().SetSource(this, Ground::GetTriangles(GetObject(), Layers), Walker); }
void NavigationSurface::OnEnabled() {
  if (BuildsWhenEnabled) Build();
}
void NavigationSurface::OnDisabled() { Ground::Get().RemoveSource(*this); }

void NavigationObstacle::Cut() {
  const Transform& place = GetTransform();
  _position = place.GetPosition();
  _rotation = place.GetRotation();
  const Vector3 scale = place.GetWorldScale();
  Ground::Hole hole;
  if (Shape == Shapes::Capsule) {
    hole.radius = Radius * std::max(std::abs(scale.x), std::abs(scale.z));
    hole.height = Height * std::abs(scale.y);
    hole.base = place.ToWorldPoint(Center) - Vector3(0, hole.height / 2, 0);
  } else {
    hole.height = Size.y * std::abs(scale.y);
    constexpr float kSides[4][2] = {{-1, -1}, {-1, 1}, {1, 1}, {1, -1}};
    for (int i = 0; i < 4; ++i)
      hole.corners[i] = place.ToWorldPoint(Center + Vector3(kSides[i][0] * Size.x, -Size.y, kSides[i][1] * Size.z) / 2);
  }
  Ground::Get().SetHole(*this, hole);
}
void NavigationObstacle::OnEnabled() { Cut(); }
void NavigationObstacle::OnDisabled() { Ground::Get().RemoveHole(*this); }
void NavigationObstacle::OnLateFrame() {
  // Not for every tremor: new ground takes its time.
  const Transform& place = GetTransform();
  if (Distance(place.GetPosition(), _position) > 0.1f || Angle(place.GetRotation(), _rotation) > 5) Cut();
}

// ------------------------------------------------------------------------------------------------------------ an agent

void NavigationAgent::OnEnabled() {
  _velocity = _desired = {};
  ResetPath();
  Warp(GetTransform().GetPosition() - Vector3(0, BaseOffset, 0));
}
void NavigationAgent::OnDisabled() {
  ResetPath();
  _polygon = 0;
}

bool NavigationAgent::Warp(const Vector3& point) {
  Vector3 nearest;
  const unsigned polygon = Ground::Get().FindPolygon(point, std::max(Height, 1.0f), nearest);
  if (!polygon) return false;
  _polygon = polygon;
  _version = Ground::Get().GetVersion();
  _position = nearest;
  ResetPath();
  if (MovesObject) GetTransform().SetPosition(_position + Vector3(0, BaseOffset, 0));
  return true;
}

bool NavigationAgent::SetDestination(const Vector3& destination) {
  NavigationPath path;
  if (!CalculatePath(destination, path)) return false;
  return SetPath(path);
}
bool NavigationAgent::CalculatePath(const Vector3& destination, NavigationPath& path) const {
  path.Clear();
  return _polygon && Navigation::FindPath(_position, destination, path);
}
bool NavigationAgent::SetPath(const NavigationPath& path) {
  ResetPath();
  if (!_polygon || path._polygons.empty()) return false;
  _corridor = path._polygons;
  _corners.assign(path.Corners.begin() + 1, path.Corners.end());
  _destination = path.Corners.back();
  _status = path.Status;
  return true;
}
void NavigationAgent::ResetPath() {
  _corridor.clear();
  _corners.clear();
  _status = NavigationPath::State::Invalid;
}

float NavigationAgent::GetRemainingDistance() const {
  float distance = 0;
  Vector3 from = _position;
  for (const Vector3& corner : _corners) {
    distance += Distance(from, corner);
    from = corner;
  }
  return distance;
}

void NavigationAgent::Move(const Vector3& way) {
  if (!_polygon || !Ground::Get().GetQuery()) return;
  StepTo(_position + way);
  if (MovesObject) GetTransform().SetPosition(_position + Vector3(0, BaseOffset, 0));
}

// Slides along the ground's edges; the way ahead stays one from where it ends up.
void NavigationAgent::StepTo(const Vector3& point) {
  dtNavMeshQuery* query = Ground::Get().GetQuery();
  dtPolyRef visited[32];
  int count = 0;
  Vector3 end;
  if (dtStatusFailed(
          query->moveAlongSurface(_polygon, &_position.x, &point.x, &kFilter, &end.x, visited, &count, 32)) ||
      count == 0)
    return;
  _polygon = visited[count - 1];
  query->getPolyHeight(_polygon, &end.x, &end.y);
  _position = end;
  if (_corridor.empty()) return;
  _corridor.resize(kLongest);
  const int kept = static_cast<int>(std::find(_corridor.begin(), _corridor.end(), 0u) - _corridor.begin());
  const int length = dtMergeCorridorStartMoved(_corridor.data(), kept, kLongest, visited, count);
  _corridor.resize(static_cast<std::size_t>(length));
  float corners[16 * 3];
  int cornerCount = 0;
  query->findStraightPath(&_position.x, &_destination.x, _corridor.data(), length, corners, nullptr, nullptr,
                          &cornerCount, 16);
  _corners.clear();
  for (int i = 0; i < cornerCount; ++i) {
    const Vector3 corner(corners[i * 3], corners[i * 3 + 1], corners[i * 3 + 2]);
    if (i + 1 == cornerCount || DistanceInPlane(corner, _position) > 0.01f) _corners.push_back(corner);
  }
}

void NavigationAgent::Walk(float seconds) {
  Ground& ground = Ground::Get();
  if (!ground.GetQuery()) {
    _polygon = 0;
    _velocity = _desired = {};
    ResetPath();
    return;
  }
  const Vector3 place = GetTransform().GetPosition() - Vector3(0, BaseOffset, 0);
  if (!_polygon || _version != ground.GetVersion()) {  // the ground came, or changed under its feet
    const bool hadPath = HasPath();
    const Vector3 destination = _destination;
    if (!Warp(_polygon ? _position : place)) {
      _polygon = 0;
      return;
    }
    if (hadPath) SetDestination(destination);
  } else if (MovesObject && DistanceInPlane(place, _position) > 0.001f) {  // somebody else moved the object
    StepTo(place);
  }
  if (seconds <= 0) return;

  _desired = {};
  const float remaining = GetRemainingDistance();
  if (!IsStopped && !_corners.empty() && remaining > std::max(StoppingDistance, 0.01f)) {
    Vector3 direction = _corners.front() - _position;
    direction.y = 0;
    // As fast as it can still come to rest in time.
    const float left = remaining - StoppingDistance;
    const float speed = SlowsDown ? std::min(Speed, std::sqrt(2 * Acceleration * left)) : Speed;
    _desired = direction.Normalized() * std::min(speed, left / seconds);
  }
  _velocity = MoveTowards(_velocity, GiveWay(_desired), Acceleration * seconds);
  if (_desired == Vector3::Zero && !HasPath() && _velocity.Length() < 0.001f) _velocity = {};
  if (_velocity != Vector3::Zero) StepTo(_position + _velocity * seconds);
  if (HasPath() && GetRemainingDistance() <= std::max(StoppingDistance, 0.02f)) {
    ResetPath();
    _velocity = {};
  }
  if (MovesObject) GetTransform().SetPosition(_position + Vector3(0, BaseOffset, 0));
  if (TurnsObject && _velocity.Length() > 0.05f) {
    const Quaternion ahead = Quaternion::LookRotation(_velocity);
    GetTransform().SetRotation(RotateTowards(GetTransform().GetRotation(), ahead, AngularSpeed * seconds));
  }
}

// The velocity nearest to the wish that meets nobody soon.
Vector3 NavigationAgent::GiveWay(const Vector3& wish) const {
  if (Avoidance == Avoidances::None || wish == Vector3::Zero) return wish;
  constexpr std::size_t kSeen = 16;  // the nearest ones
  static dtObstacleAvoidanceQuery& query = []() -> dtObstacleAvoidanceQuery& {
    auto* made = new dtObstacleAvoidanceQuery;
    made->init(kSeen, 1);
    return *made;
  }();
  static std::vector<std::pair<float, const NavigationAgent*>> near;
  near.clear();
  for (Component* component : Describe().instances) {
    const NavigationAgent* other = static_cast<NavigationAgent*>(component);
    if (!other || other == this || !other->_polygon) continue;
    const Vector3 way = other->_position - _position;
    const float reach = Radius + other->Radius + Speed * 1.5f;
    if (std::abs(way.y) <= Height && way.SquaredLength() <= reach * reach)
      near.emplace_back(way.SquaredLength(), other);
  }
  if (near.empty()) return wish;
  if (near.size() > kSeen) {
    std::nth_element(near.begin(), near.begin() + kSeen, near.end(),
                     [](const auto& a, const auto& b) { return a.first < b.first; });
    near.resize(kSeen);
  }
  query.reset();
  for (const auto& [distance, other] : near)
    query.addCircle(&other->_position.x, other->Radius, &other->_velocity.x, &other->_desired.x);
  const unsigned char depth = static_cast<unsigned char>(Avoidance);
  const dtObstacleAvoidanceParams params{0.5f, 2, 0.75f, 0.75f, 2.5f, 1.5f, 33, 7, 2, depth};
  Vector3 chosen;
  query.sampleVelocityAdaptive(&_position.x, Radius, Speed, &_velocity.x, &wish.x, &chosen.x, &params);
  return chosen;
}

void Navigation::Walk(float seconds) {
  const std::vector<Component*>& agents = NavigationAgent::Describe().instances;
  for (std::size_t i = 0; i < agents.size(); ++i)
    if (agents[i] && agents[i]->IsRunning()) static_cast<NavigationAgent*>(agents[i])->Walk(seconds);
}

}  // namespace engine
