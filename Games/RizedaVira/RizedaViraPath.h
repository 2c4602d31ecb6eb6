#pragma once

#include "Engine/Animation/Animator.h"
#include "Engine/Audio/AudioSource.h"
#include "Engine/Particles/ParticleSystem.h"
#include "Engine/Physics/Rigidbody.h"
#include "Engine/Scene/Routine.h"
#include "Engine/Scene/SceneObject.h"
#include "ZidFramework/Core/PrimaryPointer.h"

class RizedaVira_GameplayController;

// Gathers the sideways drags of play as degrees: 180 for the screen's width, and more on wider screens.
class RizedaVira_SverweInput : public engine::Component {
 public:
  float DeltaX = 0;  // the last frame's turn

  static float GetAspectFactor(float heightOverWidth);
  float GetAccomulatedValue() { return std::exchange(_acValue, 0.f); }  // since it was last taken

  void OnCreated() override;
  void OnFrame() override;

 private:
  RelativeDrag _drag;
  float _percentage = 0;   // the factor for the screen's shape
  float _percentage2 = 0;  // hundredths of its width in a pixel
  float _acValue = 0;
  COMPONENT(RizedaVira_SverweInput, engine::Component)
};

// What lays the path, as it is seen and heard. It turns towards the newest waypoint.
class RizedaVira_ParticleEffect : public engine::Component {
 public:
  engine::Ref<engine::ParticleSystem> WaterEffect;  // aimed at the other one
  engine::Ref<engine::ParticleSystem> RoadCreator;
  engine::Ref<engine::AudioSource> PathMakingSFX;
  engine::Vector3 LastPath;
  float Lerp = 0;  // share of the turn in a frame

  void StartEffects();
  void StopEffects();

  void OnFirstFrame() override { StartEffects(); }
  void OnFrame() override;

 private:
  bool _hasPlaying = false;
  COMPONENT(RizedaVira_ParticleEffect, engine::Component)
};

// The runner: while there is ground below, it makes for the oldest waypoint and looks at the newest.
class RizedaVira_PlayerMovement : public engine::Component {
 public:
  engine::Ref<engine::Transform> PlayerTransform;  // the model
  engine::Ref<engine::Rigidbody> MyRigidbody;
  int PlayerSpeed = 0;  // times the physics step, metres per second: 400 is 8
  engine::Ref<engine::Animator> PlayerAnimator;
  engine::Ref<RizedaVira_GameplayController> GameController;

  void OnFirstFrame() override { _lastGeneratedPath = &GetTransform(); }
  void OnPhysicsStep() override;

 private:
  void MovePlayer();

  engine::Ref<engine::Transform> _lastGeneratedPath;
  COMPONENT(RizedaVira_PlayerMovement, engine::Component)
};

// Keeps three waypoints ahead of the runner, burns the fuel, and takes the floor away when that is gone.
class RizedaVira_GameplayController : public engine::Component {
 public:
  engine::Ref<RizedaVira_PlayerMovement> PlayerScript;
  engine::Ref<RizedaVira_ParticleEffect> RoadEffect;
  engine::Ref<RizedaVira_SverweInput> SverweInput;  // the core's
  engine::Ref<engine::SceneObject> FlorCollider;
  engine::Ref<engine::SceneObject> WaypointTemplate;
  float PointsDistance = 0;                                  // metres
  std::vector<engine::Ref<engine::Transform>> WaypointList;  // oldest first

  engine::Ref<engine::Transform> GeneratePath();

  void OnEnabled() override;

 private:
  void AddWaypoint(const engine::Vector3& position, const engine::Quaternion& rotation);
  engine::Routine PathSpwan();

  engine::Ref<engine::Transform> _lastWaypoint;
  COMPONENT(RizedaVira_GameplayController, engine::Component)
};
