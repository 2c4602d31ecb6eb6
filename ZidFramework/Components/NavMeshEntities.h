#pragma once

#include <vector>

#include "Engine/Navigation/Navigation.h"
#include "ZidFramework/Core/GameplayBehaviours.h"
#include "ZidFramework/Core/SceneEvents.h"

namespace engine {
class LineRenderer;
class Rigidbody;
}  // namespace engine

// A character that walks to where it is sent and then turns as it is asked to.
class NavMeshEntityController : public engine::Component {
 public:
  engine::SceneEvent OnStartNavigation;
  engine::SceneEvent OnStartNavigationFailed;  // there is no way; it stays where it is
  engine::SceneEvent OnReachDestinationPosition;
  engine::SceneEvent OnReachDestinationRotation;
  engine::SceneEvent OnStop;  // also when a new request ends what it was doing

  void SetDestination(const engine::Ref<engine::Transform>& target);  // as that stands
  void SetDestination(const engine::Vector3& pos);                    // to face along the world's forward axis there
  void SetDestination(const engine::Vector3& targetPosition, const engine::Quaternion& targetRotation);
  void SetupOnce();
  void Stop();
  const std::vector<engine::Vector3>& GetPath() const { return _path.Corners; }  // as last planned
  void RotateToTarget();                                                         // one physics step further

  void OnPhysicsStep() override;

 private:
  void Arrive();
  void GiveUp();

  engine::Ref<engine::Rigidbody> _myRigidbody;
  engine::Ref<engine::NavigationAgent> _myNavMeshAgent;
  engine::Ref<engine::Transform> _myTransform;
  bool _useManualStop = true;            // off: it arrives when its agent says so
  float _manualMoveStopDistance = 0.5f;  // units of way left when it arrives
  bool _zeroVectorToTargetY = true;      // height doesn't count for who is there already
  float _rotationLerpSpeed = 5;          // share of the turn per second; 0 turns at once
  float _rotationMinAngleToSet = 1;      // degrees; the rest is done at once
  bool _canUpdate = false;
  bool _didSetup = false;
  engine::Vector3 _targetPosition;
  engine::Quaternion _targetRotation;
  engine::NavigationPath _path;
  bool _lastIsDone = true;  // it isn't on its way
  COMPONENT(NavMeshEntityController, engine::Component)
};

// Draws the way of each walk that begins.
class NavMeshEntityPathDrawer : public engine::Component {
 public:
  void OnFirstFrame() override;

 private:
  void DrawPath();

  engine::Ref<NavMeshEntityController> _navMeshEntityController;
  engine::Ref<engine::LineRenderer> _lineRenderer;
  COMPONENT(NavMeshEntityPathDrawer, engine::Component)
};

// Tells animations how fast an agent walks.
class NavMeshAgentVelocityView : public engine::Component {
 public:
  SceneEventVector3 OnVelocityChanged;
  SceneEventFloat OnVelocityMagnitudeChanged;

  void OnFirstFrame() override;
  void OnFrame() override;

 private:
  engine::Ref<engine::NavigationAgent> _navMeshAgent;
  engine::Vector3 _lastVelocity;
  COMPONENT(NavMeshAgentVelocityView, engine::Component)
};

// Holds the ground that was prepared for a level.
class NavMeshDataModel : public engine::Component {
 public:
  engine::Ref<engine::NavigationData> NavMeshData;
  COMPONENT(NavMeshDataModel, engine::Component)
};

// Lays a level's ground out when play begins, and clears all ground away afterwards.
class NavMeshSurfaceGameplayBehaviour : public GameplayBehaviourBase {
 public:
  bool GetNavMeshDataFromCurrentLevelData = false;  // that of the level's template; off: the scene's
  bool ClearNavMeshOnStop = false;                  // already when the level was won or lost

  void ClearNavMeshData() { engine::Navigation::RemoveAll(); }

  void Setup() override;
  void Stop() override;
  void Unsetup(bool isQuittingGameplay) override { ClearNavMeshData(); }
  COMPONENT(NavMeshSurfaceGameplayBehaviour, GameplayBehaviourBase)
};
