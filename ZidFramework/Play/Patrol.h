#pragma once

#include <vector>

#include "Engine/Scene/Scene.h"
#include "ZidFramework/Core/SafeEvent.h"
#include "ZidFramework/Core/SceneEvents.h"

// Somebody with a route, who may stand at each of its points and turn the way that it faces. How he walks from one to
// the next, and what takes him off the route, is the game's.
class PatrolBase : public engine::Component {
 public:
  engine::Ref<engine::Transform> RootTransform;
  SceneEventFloat OnMove;  // with the speed in this step; 0 on arrival
  SafeEvent<bool> OnIsWatingInPatrol;

  int GetPatrollingDataCount() const { return static_cast<int>(_route.size()); }

  void OnDestroyed() override;

 protected:
  struct Waypoint {
    engine::Ref<engine::Transform> Place;
    float WaitBefore = 0;  // seconds, spent at the point before
  };

  // Of a game's own records, each with a Transform.
  template <class Record>
  static std::vector<Waypoint> ToRoute(const std::vector<Record>& records, float Record::*waitBefore) {
    std::vector<Waypoint> route;
    for (const Record& record : records) route.push_back({record.Transform, record.*waitBefore});
    return route;
  }
  static void DrawRoute(const std::vector<Waypoint>& route, bool isLoop);

  void BeginRoute(std::vector<Waypoint> route);  // towards its nearest point at once; on an empty one he stays put
  void HeadForNearestPoint();
  void HeadForNextPoint(bool isLoop);  // else there and back
  void PrepareTurn();                  // on arrival, before the next point is chosen
  void Stand();                        // for a step

  const engine::Transform& GetGoal() const { return *_route[_goalIndex].Place; }
  bool IsGoalLast() const { return _goalIndex == GetPatrollingDataCount() - 1; }
  bool IsStanding() const { return _stood < _route[_goalIndex].WaitBefore; }

  bool _isPatrollingForward = true;

 private:
  float _defaultWaitTime = 1;                // seconds, of the point that an empty route gets
  float _rotationTimeDuringWaitTime = 0.5f;  // seconds

  std::vector<Waypoint> _route;
  int _goalIndex = 0;
  float _stood = 0;  // seconds
  engine::Quaternion _turnStart, _turnEnd;
  engine::Ref<engine::Transform> _temporaryPoint;
  COMPONENT(PatrolBase, engine::Component)
};
