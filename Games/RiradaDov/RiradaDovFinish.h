#pragma once

#include "Games/RiradaDov/RiradaDovTrack.h"

namespace engine {
class Label;
}  // namespace engine

// Lies across the track's end and celebrates whoever crosses it. The level goes on.
class RiradaDovFinishLineTrigger : public GameplayBehaviourBase {
 public:
  void Setup() override;
  void Unsetup(bool isQuittingGameplay) override { Fit(1, 0); }
  void OnTriggerEnter(engine::Collider& other) override;

 private:
  void Fit(float width, float z);

  std::vector<engine::Ref<engine::Transform>> _particleTransforms;
  COMPONENT(RiradaDovFinishLineTrigger, GameplayBehaviourBase)
};

// A wall with an opening that steps sideways on the beat. Running into the wall, or through the last opening, wins.
class RiradaDovMultiplierDoorController : public RiradaDovGenericObstacle {
 public:
  bool IsLast = false;

  float GetMultiplierAmount() const { return _multiplierAmount; }
  void SetMultiplierAmount(float amount);
  int GetPositionIndex() const { return _positionIndex; }
  void SetPositionIndex(int index);  // turns back at the ends
  bool IsTransparent() const { return _isTransparent; }

  void Reset();
  void ResetColor();
  void SetMaterial(const engine::Ref<engine::Material>& material);
  void PassThroughTheDoor();
  void BeatHappened(int index) override;

  void OnCollisionBegin(const engine::Collision& collision) override;
  void OnTriggerEnter(engine::Collider& other) override;

 private:
  void FitTo(float width);
  void Slide();
  void SetAlpha(float alpha);
  engine::Routine Move(engine::Vector3 position);
  engine::Routine Fade();

  engine::Ref<engine::Rigidbody> _gateRigidbody;
  engine::Ref<engine::Transform> _leftBox, _rightBox;  // each grows inwards from its origin
  std::vector<engine::Ref<engine::MeshRenderer>> _renderers;
  float _fadeDuration = 0;  // seconds
  float _gateWidth = 1;     // metres
  float _sideboxScaleTolerance = 1;
  engine::Ref<engine::Label> _multiplierText;

  float _multiplierAmount = 0;
  int _positionIndex = 0;
  float _lastLevelWidth = 0;
  bool _goingRight = false;
  std::vector<float> _xPositions;
  bool _playerPassed = false;
  bool _isTransparent = false;
  COMPONENT(RiradaDovMultiplierDoorController, RiradaDovGenericObstacle)
};

// On a part of a door that has a body of its own: what touches it touches the door.
class RiradaDovSubGatesBridge : public engine::Component {
 public:
  void OnCreated() override { _parentDoor = FindInParents<RiradaDovMultiplierDoorController>(); }
  void OnCollisionBegin(const engine::Collision& collision) override { _parentDoor->OnCollisionBegin(collision); }
  void OnTriggerEnter(engine::Collider& other) override { _parentDoor->OnTriggerEnter(other); }

 private:
  engine::Ref<RiradaDovMultiplierDoorController> _parentDoor;
  COMPONENT(RiradaDovSubGatesBridge, engine::Component)
};

// The platform of doors: built once, and put behind each level's track.
class RiradaDovMultiplierStage : public GameplayBehaviourBase {
 public:
  void OnCreated() override;
  void Setup() override;
  void Unsetup(bool isQuittingGameplay) override;

 private:
  void PlaceAt(float z) { GetTransform().SetPosition({0, GetTransform().GetPosition().y, z}); }

  engine::Ref<engine::SceneObject> _wallTemplate;
  int _numOfMulWalls = 0;
  float _distanceBetweenWalls = 0;  // metres, like the next two
  float _startingDistance = 0;
  float _wallHeightPosition = 0;
  engine::Ref<engine::Transform> _multiplierPlatform;
  std::vector<engine::Ref<engine::Material>> _gateMaterials;
  float _startingMultiplier = 0;
  float _multiplierIncrement = 0;

  std::vector<engine::Ref<RiradaDovMultiplierDoorController>> _walls;
  COMPONENT(RiradaDovMultiplierStage, GameplayBehaviourBase)
};
