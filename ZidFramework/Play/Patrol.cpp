/*
 * Keeps a route, the goal on it and the time stood, for a derived class that does the walking.
 * BeginRoute has to come first, since the goal functions index the route unchecked. On arrival
 * PrepareTurn reads the rotation of the point reached, which HeadForNextPoint then replaces as
 * goal; Stand follows for as long as IsStanding holds.
 */
#include "ZidFramework/Play/Patrol.h"

#include "Engine/Platform/Log.h"
#include "Engine/Rendering/Lines.h"
#include "Engine/Scene/Time.h"

using namespace engine;

DESCRIBE(PatrolBase, FIELDS(RootTransform, OnMove, _defaultWaitTime, _rotationTimeDuringWaitTime))

void PatrolBase::BeginRoute(std::vector<Waypoint> route) {
  _route = std::move(route);
  if (std::erase_if(_route, [](const Waypoint& point) { return !point.Place; }) > 0)
    LogError("The route of ", GetObject().Name, " has a point without a place");
  if (_route.empty()) {
    if (!_temporaryPoint) _temporaryPoint = &NewObject("Temp Patrolling Point for enemy")->GetTransform();
    _temporaryPoint->SetPositionAndRotation(RootTransform->GetPosition(), RootTransform->GetRotation());
    _route.push_back({_temporaryPoint, _defaultWaitTime});
    Log(LogLevel::Error, "Empty patrolling list on enemy - creating temp patrolling point", this);
  }
  HeadForNearestPoint();
  // Counts the wait as already over, so he sets off without standing first.
  _stood = _route[_goalIndex].WaitBefore;
  PrepareTurn();
}

void PatrolBase::OnDestroyed() {
  if (_temporaryPoint) Destroy(&_temporaryPoint->GetObject());
}

void PatrolBase::HeadForNearestPoint() {
  const auto nearest = std::ranges::min_element(_route, {}, [this](const Waypoint& point) {
    return (point.Place->GetPosition() - RootTransform->GetPosition()).SquaredLength();
  });
  _goalIndex = static_cast<int>(nearest - _route.begin());
}

void PatrolBase::HeadForNextPoint(bool isLoop) {
  const int count = GetPatrollingDataCount();
  if (isLoop || count == 1) {
    // A single point also goes this way, as stepping there and back would leave the route: (0 + 1)
    // % 1 stays 0.
    _goalIndex = (_goalIndex + 1) % count;
  } else {
    // The direction changes only at the ends: three points give 0, 1, 2, 1, 0.
    if (_goalIndex == 0 || IsGoalLast()) _isPatrollingForward = _goalIndex == 0;
    _goalIndex += _isPatrollingForward ? 1 : -1;
  }
  _stood = 0;
  // The wait belongs to the new goal, so this must follow the change of index.
  if (IsStanding()) OnIsWatingInPatrol.Invoke(true);
}

void PatrolBase::PrepareTurn() {
  _turnStart = RootTransform->GetRotation();
  _turnEnd = GetGoal().GetRotation();
}

void PatrolBase::Stand() {
  // This also keeps a turning time of 0 from dividing.
  if (_stood < _rotationTimeDuringWaitTime)
    RootTransform->SetRotation(Slerp(_turnStart, _turnEnd, _stood / _rotationTimeDuringWaitTime));
  _stood += Time::Step;
  if (!IsStanding()) OnIsWatingInPatrol.Invoke(false);
  if (_stood >= _rotationTimeDuringWaitTime) RootTransform->SetRotation(_turnEnd);
}

void PatrolBase::DrawRoute(const std::vector<Waypoint>& route, bool isLoop) {
  // Three points give two lines, or three in a loop, where the remainder leads back to the first.
  for (std::size_t i = 0; i + !isLoop < route.size(); ++i) {
    const Ref<Transform> from = route[i].Place, to = route[(i + 1) % route.size()].Place;
    if (from && to) Lines::Line(from->GetPosition(), to->GetPosition());
  }
}
