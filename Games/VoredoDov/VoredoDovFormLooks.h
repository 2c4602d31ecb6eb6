#pragma once

// How the forms' models move and come in. Designers bind these to the forms' events.

#include <vector>

#include "Engine/Rendering/Material.h"
#include "Engine/Scene/Scene.h"

namespace VoredoDov {

// Turns a model towards where it is steered.
class VoredoDovDefaultFormRotator : public engine::Component {
 public:
  void ChangeRotationOnVelocity(const engine::Vector3& velocity);

  void OnLateFrame() override;

 private:
  float _maxRotation = 0;            // degrees
  float _velocityToAngleFactor = 0;  // degrees for a sideways metre per second
  float _rotationLerpSpeed = 0;      // share of the way per second

  float _goalRotation = 0;
  COMPONENT(VoredoDovDefaultFormRotator, engine::Component)
};

// The same for a car, whose wheels turn by an angle of their own.
class VoredoDovCarRotator : public engine::Component {
 public:
  void ChangeRotationOnVelocity(const engine::Vector3& velocity);

  void OnLateFrame() override;

 private:
  std::vector<engine::Ref<engine::Transform>> _carWheels;
  float _maxCarRotation = 0;  // degrees
  float _maxCarWheelRotation = 0;
  float _carVelocityToAngleFactor = 0;  // degrees for a sideways metre per second
  float _wheelVelocityToAngleFactor = 0;
  float _rotationLerpSpeed = 0;  // share of the way per second

  float _goalCarRotation = 0;
  float _goalWheelRotation = 0;
  COMPONENT(VoredoDovCarRotator, engine::Component)
};

// Steering spins it up, and it runs down by itself.
class VoredoDovOfficeChairRotator : public engine::Component {
 public:
  void ChangeRotationSpeed(const engine::Vector3& velocity);

  void OnLateFrame() override;

 private:
  float _speedToRotationFactor = 0;  // spin gained in each call, for a sideways metre per second
  float _maxRotationSpeed = 0;       // degrees per second
  float _speedFadeFactor = 0;        // share of the spin that is kept each frame

  float _currentRotationSpeed = 0;
  COMPONENT(VoredoDovOfficeChairRotator, engine::Component)
};

// Spins for ever.
class VoredoDovCubeRotator : public engine::Component {
 public:
  void OnLateFrame() override;

 private:
  engine::Vector3 _angleRotationSpeed;  // degrees per second
  COMPONENT(VoredoDovCubeRotator, engine::Component)
};

// Takes "_LerpFactor" of shared materials from 0 to 1.
class VoredoDovMaterialLerpController : public engine::Component {
 public:
  void OnTransformLerp();

 private:
  std::vector<engine::Ref<engine::Material>> _materialsToLerp;
  float _lerpDuration = 0;  // seconds
  COMPONENT(VoredoDovMaterialLerpController, engine::Component)
};

}  // namespace VoredoDov
