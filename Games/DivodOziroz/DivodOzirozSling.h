#pragma once

#include "Engine/Scene/SceneObject.h"

namespace engine {
class LineRenderer;
}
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

// A sling's rubber band. It stands between the poles, and goes round the back of a runner who is blown into it.
class DivodOzirozSlingBand : public engine::Component {
 public:
  engine::Ref<engine::LineRenderer> Line;    // in this object's space: its first and last points are the poles' tips
  engine::Vector3 Grip{0.45f, 1.1f, -0.4f};  // metres from the runner's feet to where it lies on the right

  void OnLateFrame() override;
  COMPONENT(DivodOzirozSlingBand, engine::Component)
};
