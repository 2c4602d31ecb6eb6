/*
 * Finds ways over the walkable ground and moves agents along them, with Ground holding the Detour
 * mesh and its query. Surfaces, prepared data and obstacles only hand themselves to Ground. An
 * agent keeps a point on the ground, the polygon under it, a corridor of polygons to its goal and
 * the corners ahead. Once a frame Navigation::Walk lets the ground follow its obstacles, has each
 * agent catch up through IsOnGround, gathers the crowd and then moves the agents. Polygon numbers
 * count only for the ground version they were taken from, so IsOnGround must come before any use
 * of them.
 */
#include "Engine/Navigation/Navigation.h"

#include <recastnavigation/DetourNavMeshQuery.h>
#include <recastnavigation/DetourObstacleAvoidance.h>
#include <recastnavigation/DetourPathCorridor.h>

#include <algorithm>
#include <cmath>

#include "Engine/Navigation/Crowd.h"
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
// It bounds the corners too. When the polygons don't fit, the list ends short of the goal's
// polygon and the way counts as Partial.
constexpr int kLongest = 512;       // polygons on a way
constexpr float kForesight = 1.5f;  // seconds that an agent looks ahead for others
// Detour's defaults: a polygon with at least one flag set may be walked on, and all areas cost the
// same.
const dtQueryFilter kFilter;

float DistanceInPlane(const Vector3& a, const Vector3& b) { return Vector2(a.x - b.x, a.z - b.z).Length(); }
}  // namespace

// Five corners and room for three give the first three, and 3 is returned.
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
  // The data has no layer mask of its own, unlike a NavigationSurface, so all layers count.
  Ground::Get().SetSource(data, Ground::GetTriangles(*data->Source, LayerMask::All()), data->Walker);
}
void Navigation::RemoveAll() { Ground::Get().Clear(); }

std::optional<Vector3> Navigation::FindNearest(const Vector3& point, float distance) {
  Vector3 nearest;
  if (!Ground::Get().FindPolygon(point, distance, nearest)) return std::nullopt;
  return nearest;
}

// Works in two passes: first which polygons lead to the goal, then the straight line pulled
// through them, which gives the corners.
bool Navigation::FindPath(const Vector3& from, const Vector3& to, NavigationPath& path) {
  path.Clear();
  Ground& ground = Ground::Get();
  dtNavMeshQuery* query = ground.GetQuery();
  Vector3 start, end;
  constexpr float kReach = 5;  // how far from the ground one may ask
  const dtPolyRef first = ground.FindPolygon(from, kReach, start);
  const dtPolyRef last = ground.FindPolygon(to, kReach, end);
  // A polygon of 0 means no ground within reach. The query isn't touched before both are known.
  if (!first || !last) return false;
  dtPolyRef polygons[kLongest];
  int count = 0;
  query->findPath(first, last, &start.x, &end.x, &kFilter, polygons, &count, kLongest);
  if (count == 0) return false;
  path.Status = NavigationPath::State::Complete;
  // Detour then gives the way to the polygon nearest to the goal. The end moves to the closest
  // point on it, and the goal is copied first because the result overwrites the end.
  if (polygons[count - 1] != last) {
    path.Status = NavigationPath::State::Partial;
    const Vector3 goal = end;
    query->closestPointOnPoly(polygons[count - 1], &goal.x, &end.x, nullptr);
  }
  // Kept beside the corners because an agent that takes this path needs the polygons as its
  // corridor.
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

// Changes of place or fields are picked up later, by FollowObstacles at the start of
// Navigation::Walk.
void NavigationObstacle::OnEnabled() { Ground::Get().AddObstacle(*this); }
void NavigationObstacle::OnDisabled() { Ground::Get().RemoveObstacle(*this); }

// ------------------------------------------------------------------------------------------------------------ an agent

void NavigationAgent::OnEnabled() {
  _velocity = _desired = {};
  ResetPath();
  // From the object down to the ground: at height 1.5 with an offset of 1 it stands at 0.5.
  // PlaceObject does the reverse. The ground itself is looked for at the first IsOnGround, as the
  // polygon is still 0.
  _position = GetTransform().GetPosition() - Vector3(0, BaseOffset, 0);
}
void NavigationAgent::OnDisabled() {
  ResetPath();
  _polygon = 0;
}

// Whatever an agent does begins here: it catches up with what happened to the ground and to its object.
bool NavigationAgent::IsOnGround() {
  if (!IsRunning()) return false;
  Ground& ground = Ground::Get();
  const bool hasGround = ground.GetQuery();
  const Vector3 place = GetTransform().GetPosition() - Vector3(0, BaseOffset, 0);
  // With another version the old polygon number may mean nothing, so the agent has to find its
  // footing anew.
  if (!hasGround || !_polygon || _version != ground.GetVersion()) {
    // An agent that moves its object starts from where the object is. One that only plans keeps
    // its own place, unless it had no ground yet.
    if (MovesObject || !_polygon) _position = place;
    if (StandNear(_position)) {
      FindWayAgain();
    } else {
      _polygon = 0;
      _velocity = _desired = {};
      ResetPath();
    }
  } else if (const float way = DistanceInPlane(place, _position); MovesObject && way > 0.001f) {
    // A shove of 0.4 slides along the ground and stops at its edges; a jump of 3 takes the nearest
    // ground at the new place, if there is some.
    constexpr float kLongestShove = 1;  // further than that, it was put somewhere else: walls between don't count
    if (way > kLongestShove && StandNear(place)) {
      FindWayAgain();
    } else {
      StepTo(place);
    }
  }
  return _polygon != 0;
}

bool NavigationAgent::StandNear(const Vector3& point) {
  // The point may be _position itself, which this call writes to, so it must not be read
  // afterwards.
  const unsigned polygon = Ground::Get().FindPolygon(point, std::max(Height, 1.0f), _position);
  if (!polygon) return false;
  _polygon = polygon;
  _version = Ground::Get().GetVersion();
  PlaceObject();
  return true;
}

// SetDestination asks IsOnGround again. That ends there, because StandNear has already set
// polygon, version and the object's place. If no way is found, the old corridor has to go, as its
// polygons belong to the former ground.
void NavigationAgent::FindWayAgain() {
  if (HasPath() && !SetDestination(_destination)) ResetPath();
}

void NavigationAgent::PlaceObject() const {
  if (MovesObject) GetTransform().SetPosition(_position + Vector3(0, BaseOffset, 0));
}

bool NavigationAgent::Warp(const Vector3& point) {
  if (!StandNear(point)) return false;
  // Without a polygon, an agent that isn't running has to look for ground again once it runs.
  if (!IsRunning()) _polygon = 0;
  ResetPath();
  return true;
}

bool NavigationAgent::SetDestination(const Vector3& destination) {
  NavigationPath path;
  if (!CalculatePath(destination, path)) return false;
  return SetPath(path);
}
bool NavigationAgent::CalculatePath(const Vector3& destination, NavigationPath& path) {
  // IsOnGround comes first, since it may still change the position from which the way starts.
  path.Clear();
  return IsOnGround() && Navigation::FindPath(_position, destination, path);
}
bool NavigationAgent::SetPath(const NavigationPath& path) {
  // Done before IsOnGround, so that no time goes into finding the old way again. A refused path
  // therefore leaves the agent without one.
  ResetPath();
  if (!IsOnGround() || path._polygons.empty()) return false;
  _corridor = path._polygons;
  // The first corner is the start of the way, and only those ahead are kept.
  _corners.assign(path.Corners.begin() + 1, path.Corners.end());
  // On a Partial way this is where it ends, not the goal that was asked for; a later search heads
  // there too.
  _destination = path.Corners.back();
  return true;
}
// Velocity and destination stay: an agent that loses its way brakes in Walk instead of stopping
// dead.
void NavigationAgent::ResetPath() {
  _corridor.clear();
  _corners.clear();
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
  if (!IsOnGround()) return;
  StepTo(_position + way);
  // StepTo moves only the agent's own point. Left behind, the object would look shoved to the next
  // IsOnGround and pull the agent back.
  PlaceObject();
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
  // moveAlongSurface doesn't settle the height, so it is read from the polygon where the step
  // ended.
  query->getPolyHeight(_polygon, &end.x, &end.y);
  _position = end;
  if (_corridor.empty()) return;
  const int kept = static_cast<int>(_corridor.size());
  // The merge writes in place and needs room for all visited polygons. From A B C, a step from A
  // to B leaves B C; a step aside from A to D gives D A B C.
  _corridor.resize(_corridor.size() + count);
  const int length = dtMergeCorridorStartMoved(_corridor.data(), kept, kept + count, visited, count);
  _corridor.resize(static_cast<std::size_t>(length));
  float corners[16 * 3];
  int cornerCount = 0;
  query->findStraightPath(&_position.x, &_destination.x, _corridor.data(), length, corners, nullptr, nullptr,
                          &cornerCount, 16);
  _corners.clear();
  for (int i = 0; i < cornerCount; ++i) {
    const Vector3 corner(corners[i * 3], corners[i * 3 + 1], corners[i * 3 + 2]);
    // Corners it already stands on give no direction and drop out. The goal stays however near it
    // is.
    if (i + 1 == cornerCount || DistanceInPlane(corner, _position) > 0.01f) _corners.push_back(corner);
  }
}

void NavigationAgent::Walk(float seconds, Neighbours neighbours, bool looksAround) {
  _desired = GetWish(seconds);
  // Between its turns an agent adds its last dodge to the new wish, so it still follows its way
  // while it gives way.
  if (neighbours.empty() || _desired == Vector3::Zero) {
    _dodge = {};
  } else if (looksAround) {
    _dodge = GiveWay(_desired, neighbours) - _desired;
  }
  _velocity = MoveTowards(_velocity, ClampLength(_desired + _dodge, Speed), Acceleration * seconds);
  if (_desired == Vector3::Zero && !HasPath() && _velocity.Length() < 0.001f) _velocity = {};
  constexpr float kPushRate = 20;  // overlaps a second; never more than its own half of one
  // At 0.02 seconds this is 0.4 of the overlap, and from 0.025 on it is half. The other one moves
  // the other half, so the two don't jump past each other.
  const Vector3 step = _velocity * seconds + GetOverlap(neighbours) * std::min(kPushRate * seconds, 0.5f);
  if (step != Vector3::Zero) StepTo(_position + step);
  if (HasPath() && GetRemainingDistance() <= std::max(StoppingDistance, 0.02f)) {
    ResetPath();
    _velocity = {};
  }
  PlaceObject();
  if (TurnsObject && _velocity.Length() > 0.05f) {
    const Quaternion ahead = Quaternion::LookRotation(_velocity);
    GetTransform().SetRotation(RotateTowards(GetTransform().GetRotation(), ahead, AngularSpeed * seconds));
  }
}

// Towards the next corner, as fast as it can still come to rest in time.
Vector3 NavigationAgent::GetWish(float seconds) const {
  const float remaining = GetRemainingDistance();
  // Beyond this line there is a corner to head for, and the distance left is above 0.
  if (IsStopped || remaining <= std::max(StoppingDistance, 0.01f)) return {};
  Vector3 direction = _corners.front() - _position;
  direction.y = 0;
  const float left = remaining - StoppingDistance;
  // The speed from which Acceleration just brakes in the distance left: at 8, a quarter of a unit
  // allows 2. The second limit keeps one step from passing the goal.
  const float speed = SlowsDown ? std::min(Speed, std::sqrt(2 * Acceleration * left)) : Speed;
  return direction.Normalized() * std::min(speed, left / seconds);
}

// The velocity nearest to the wish that meets nobody soon.
Vector3 NavigationAgent::GiveWay(const Vector3& wish, Neighbours neighbours) const {
  static dtObstacleAvoidanceQuery& query = []() -> dtObstacleAvoidanceQuery& {
    auto* made = new dtObstacleAvoidanceQuery;
    made->init(Crowd::kSeen, 1);
    return *made;
  }();
  // All agents share this query, so the circles of the one before must go first.
  query.reset();
  for (const NavigationAgent* other : neighbours)
    query.addCircle(&other->_position.x, other->Radius, &other->_velocity.x, &other->_desired.x);
  // The level's number is how often the search refines its choice: 3 for High.
  const unsigned char depth = static_cast<unsigned char>(Avoidance);
  const dtObstacleAvoidanceParams params{0.5f, 2, 0.75f, 0.75f, 2.5f, kForesight, 33, 7, 2, depth};
  Vector3 chosen;
  query.sampleVelocityAdaptive(&_position.x, Radius, Speed, &_velocity.x, &wish.x, &chosen.x, &params);
  return chosen;
}

// The way out of those it stands in.
Vector3 NavigationAgent::GetOverlap(Neighbours neighbours) const {
  Vector3 overlap;
  for (const NavigationAgent* other : neighbours) {
    Vector3 away = _position - other->_position;
    away.y = 0;
    const float distance = away.Length();
    const float depth = Radius + other->Radius - distance;
    if (depth < 0.01f) continue;
    if (distance < 0.001f) {
      // Each pair on one spot parts in a direction of its own, the same however much was made before them.
      const long long apart = static_cast<long long>(GetNumber()) - static_cast<long long>(other->GetNumber());
      // Both of a pair turn by the same angle but start from opposite directions. Numbers 7 and 9
      // both turn by 275 degrees, and 7 goes backwards along it while 9 goes forwards.
      away = Quaternion::Euler(0, 137.5f * (std::abs(apart) % 144), 0) * Vector3(0, 0, apart > 0 ? 1 : -1);
    }
    overlap += away.Normalized() * depth;
  }
  return ClampLength(overlap, 2 * Radius);
}

void Navigation::Walk(float seconds) {
  // Must precede IsOnGround, through which agents notice that the ground has changed.
  Ground::Get().FollowObstacles();
  static std::vector<NavigationAgent*> agents;
  static Crowd crowd;
  agents.clear();
  for (Component* component : NavigationAgent::Describe().instances)
    if (auto* agent = static_cast<NavigationAgent*>(component); agent && agent->IsOnGround()) agents.push_back(agent);
  // Agents have caught up with their objects even when no time passes.
  if (seconds <= 0) return;
  crowd.Gather(agents);
  constexpr std::size_t kTurns = 4;  // giving way is most of what a crowd costs, so they take turns from frame to frame
  // In frame 8 the first and fifth agents look around, in frame 9 the fourth and eighth.
  std::size_t turn = Time::Frame;
  for (NavigationAgent* agent : agents) {
    NavigationAgent::Neighbours neighbours;
    // At a speed of 3.5 it looks 5.25 units far. With None it gets no neighbours, so it neither
    // dodges nor is pushed, though others still see it.
    if (agent->Avoidance != NavigationAgent::Avoidances::None)
      neighbours = crowd.FindNearest(*agent, agent->Speed * kForesight);
    agent->Walk(seconds, neighbours, turn++ % kTurns == 0);
  }
}

}  // namespace engine
