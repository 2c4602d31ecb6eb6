#pragma once

// What shows the wind.

#include "ZidFramework/Core/GameplayBehaviours.h"
#include "ZidFramework/Core/Singleton.h"

namespace engine {
class ParticleForceField;
class ParticleSystem;
}  // namespace engine
class DivodOzirozWindController;

// Leaves around the runner: some always fall, and more come from where the wind does.
class DivodOzirozLeafParticleController : public GameplayBehaviourBase {
 public:
  inline static Singleton<DivodOzirozLeafParticleController> Instance;

  engine::Ref<DivodOzirozWindController> WindController;
  engine::Ref<engine::Transform> TransformToFollow;
  float StrenghtModifier = 0;  // metres per second squared with which a wind pushes them
  engine::Ref<engine::ParticleSystem> ParticleTop, ParticleLeft, ParticleRight, ParticleFront, ParticleBack;
  engine::Ref<engine::ParticleForceField> ForceField;

  void StartEffect();
  void StopEffect();
  void ResetDirection();

  void Setup() override { StartEffect(); }
  void Unsetup(bool isQuittingGameplay) override { StopEffect(); }
  void OnFrame() override;
  COMPONENT(DivodOzirozLeafParticleController, GameplayBehaviourBase)
};

// Spins about its forward axis, as fast as the wind blows.
class DivodOzirozHatPropeller : public engine::Component {
 public:
  float RotAngleStep = 1;  // degrees a frame, for each metre per second

  void OnFirstFrame() override;
  void OnFrame() override;

 private:
  engine::Ref<DivodOzirozWindController> _windController;
  COMPONENT(DivodOzirozHatPropeller, engine::Component)
};

// Turns its sails about their forward axis, whatever the wind.
class DivodOzirozWindmill : public engine::Component {
 public:
  engine::Ref<engine::SceneObject> WindTurbine;
  bool Clockwise = false;
  float RotAngleStep = 1;  // degrees a frame

  void OnFrame() override;
  COMPONENT(DivodOzirozWindmill, engine::Component)
};
