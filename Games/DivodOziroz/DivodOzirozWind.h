#pragma once

#include <vector>

#include "Engine/Scene/SceneObject.h"
#include "ZidFramework/Core/SafeEvent.h"

namespace engine {
class Mesh;
class MeshFilter;
}  // namespace engine
class DivodOzirozPlayerController;

// Spins and roams from side to side, ahead of the runner until it has come to the place where it was put.
class DivodOzirozTornado : public engine::Component {
 public:
  float RotationSpeed = 0;           // degrees per second
  float MovingSpeed = 0;             // metres per second
  engine::Vector2 MoveBounds;        // of x
  float MaxDistanceFromPlayer = 80;  // metres

  engine::Vector3 InitialPos;

  void OnFirstFrame() override;
  void OnFrame() override;

 private:
  bool _isRightDirection = false;

  engine::Ref<class DivodOzirozWindController> _windController;
  COMPONENT(DivodOzirozTornado, engine::Component)
};

// What the tornado throws: it tumbles down the track, a metre each frame.
class DivodOzirozFlyingObject : public engine::Component {
 public:
  std::vector<engine::Ref<engine::Mesh>> MeshList;  // one is drawn
  engine::Ref<engine::MeshFilter> MeshFilter;
  SafeEvent<engine::Ref<engine::SceneObject>> OnObjectOutOfView;
  SafeEvent<> OnCollision;

  void OnFirstFrame() override;
  void OnFrame() override;
  void OnTriggerEnter(engine::Collider& other) override;
  COMPONENT(DivodOzirozFlyingObject, engine::Component)
};

// The scene's one wind, which rises and falls, and has the tornado throw things while it blows.
class DivodOzirozWindController : public engine::Component {
 public:
  float MaxForceIntensity = 4;      // metres per second; each wind brings its own
  float WindForceRampDuration = 1;  // seconds from nothing to that
  engine::Ref<engine::SceneObject> FlyingObjectTemplate;
  std::vector<int> FlyingObjectXPosIndexList;  // lanes of a metre, in turn: 0 lies at x = -4.5
  float ObjectSpawnHeight = 3.5f;              // metres
  float ObjectSpawnDistanceFromPlayer = 80;    // nothing reads it
  float TimeUntilNextFlyingSpawn = 1;          // seconds

  engine::Ref<DivodOzirozPlayerController> Player;
  engine::Ref<DivodOzirozTornado> ChaseTornado;  // the newest
  bool WindBlowing = false;
  float ForceIntensity = 0;
  engine::Vector3 WindDirection;
  std::vector<engine::Ref<engine::SceneObject>> FlyingObjects;

  void StartWind(const engine::Vector3& windForce, bool flyingObjects, bool ramp);
  void StopWind(bool ramp);
  void SetWindForce(bool ramp, float finalValue);
  void ResetWind();  // at once; its direction stays
  void StartFlyingObjects();
  void DestroyFlyingObject(engine::Ref<engine::SceneObject> flyingObject);

 private:
  engine::Routine RampIntensityCRT();
  engine::Routine SummonFlyingObjectsCRT();
  void Throw(float x);
  void TurnLeaves();

  engine::RoutineHandle _rampIntensityCrt;
  engine::RoutineHandle _summonFlyingObjectsCrt;
  COMPONENT(DivodOzirozWindController, engine::Component)
};

// A wind begins when the runner comes by, unless one is blowing.
class DivodOzirozWindStartTrigger : public engine::Component {
 public:
  engine::Vector3 WindForce;  // metres per second
  bool FlyingObjects = false;
  std::vector<int> FlyingObjectXPosIndexList;

  engine::Ref<DivodOzirozWindController> WindController;

  void OnFirstFrame() override;
  void OnTriggerEnter(engine::Collider& other) override;
  COMPONENT(DivodOzirozWindStartTrigger, engine::Component)
};

// The wind ends when the runner comes by.
class DivodOzirozWindStopTrigger : public engine::Component {
 public:
  engine::Ref<DivodOzirozWindController> WindController;

  void OnFirstFrame() override;
  void OnTriggerEnter(engine::Collider& other) override;
  COMPONENT(DivodOzirozWindStopTrigger, engine::Component)
};
