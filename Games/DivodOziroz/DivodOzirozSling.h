#pragma once

#include "Engine/Scene/SceneObject.h"

class DivodOzirozPlayerController;
class DivodOzirozWindController;

// Between a sling's poles: a runner who comes through stays between them until it is launched. It works once.
class DivodOzirozSlingStartTrigger : public engine::Component {
 public:
  engine::Ref<engine::Transform> LeftPoleTransform;
  engine::Ref<engine::Transform> RightPoleTransform;
  float XPosOffset = 0.1f;  // metres that it keeps from each

  engine::Ref<DivodOzirozWindController> WindController;

  void OnFirstFrame() override;
  void OnTriggerEnter(engine::Collider& other) override;

 private:
  bool _triggered = false;
  COMPONENT(DivodOzirozSlingStartTrigger, engine::Component)
};

// Where a sling is at full stretch: it holds the runner against the wind, and then launches it. Without a wind it
// throws it backwards. It works once.
class DivodOzirozSlingStretchTrigger : public engine::Component {
 public:
  float SlingPropelForwardSpeed = 20;  // metres per second of the tail wind, which blows until a trigger stops it
  float SlingPropelUpwardSpeed = 7;    // newton seconds
  float TimeUntilLaunch = 5;           // seconds
  bool BackwardsTrigger = false;       // the camera lets go of a runner that is blown past, outside the sling

  engine::Ref<DivodOzirozWindController> WindController;

  void OnGameOver(int levelIndex);

  void OnCreated() override;
  void OnDestroyed() override;
  void OnTriggerEnter(engine::Collider& other) override;

 private:
  void Fail(DivodOzirozPlayerController& runner);
  engine::Routine LaunchCRT(engine::Ref<DivodOzirozPlayerController> runner);

  bool _waiting = false;
  engine::RoutineHandle _launchCrt;
  COMPONENT(DivodOzirozSlingStretchTrigger, engine::Component)
};
