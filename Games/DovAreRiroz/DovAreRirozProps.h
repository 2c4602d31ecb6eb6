/*
 * Gives the props of a rail level their reactions to the character, and adds two visual effects.
 * The obstacle, ground and bonus components work from collision and trigger callbacks. The
 * rotation component keeps its direction, progress and curve in public fields: its two start calls
 * differ only in the direction they hand to Begin, its two set calls only in the value they hand
 * to StopAt. The blinker paints materials that it merely refers to, so it has to put their colour
 * back when it goes.
 */
#pragma once

#include "Engine/Math/Curve.h"
#include "Engine/Physics/Collision.h"
#include "Engine/Physics/Physics.h"
#include "Engine/Rendering/Renderer.h"

namespace engine {
class Label;
}  // namespace engine

// Knocks the character off its rail.
class DovAreRirozObstacleCollider : public engine::Component {
 public:
  void OnCollisionBegin(const engine::Collision& collision) override;
  COMPONENT(DovAreRirozObstacleCollider, engine::Component)
};

// The ground: who lands here first has lost.
class DovAreRirozOnCollisionGameOver : public engine::Component {
 public:
  void OnTriggerEnter(engine::Collider& other) override;
  // Solid contacts take the same path as trigger entries, so the ground works with either kind of
  // collider. The collision's Collider is dereferenced unchecked and must be set.
  void OnCollisionBegin(const engine::Collision& collision) override { OnTriggerEnter(*collision.Collider); }
  COMPONENT(DovAreRirozOnCollisionGameOver, engine::Component)
};

// Who lands here first has won, whatever multiplier it shows.
class DovAreRirozBonusPlatform : public engine::Component {
 public:
  void Initialize(float amount, const engine::Ref<engine::Material>& material);
  void OnTriggerEnter(engine::Collider& other) override;

 private:
  float _multiplierAmount = 0;
  engine::Ref<engine::Label> _text;
  engine::Ref<engine::MeshRenderer> _renderer;
  COMPONENT(DovAreRirozBonusPlatform, engine::Component)
};

// Lays square bonus platforms in a row.
class DovAreRirozBonusPlatformParent : public engine::Component {
 public:
  void GeneratePlatforms(float totalLength);

 private:
  engine::Ref<engine::SceneObject> _platformTemplate;
  float _platformLength = 0;  // metres
  float _multiplierIncrement = 0;
  float _startingMultiplier = 0;
  std::vector<engine::Ref<engine::Material>> _platformMaterials;
  COMPONENT(DovAreRirozBonusPlatformParent, engine::Component)
};

// Swings several transforms together from one pose to another.
class DovAreRirozMultiTransformRotationSync : public engine::Component {
 public:
  struct Data {
    engine::Ref<engine::Transform> Transform;
    engine::Vector3 StartRotation, EndRotation;  // local, in degrees
    // The angles are blended axis by axis, not along the shortest turn: from 350 to 10 degrees the
    // halfway pose is 180. Write the end as 370 to swing through 0 instead.
    void Rotate(float t) const { Transform->SetLocalEuler(engine::Lerp(StartRotation, EndRotation, t)); }
    RECORD(Data)
  };

  std::vector<Data> RotationDataList;
  bool IsRotating = false;
  bool IsRotatingForward = true;
  float RotationTime = 0.25f;  // seconds
  engine::Curve RotationCurve = engine::Curve::EaseInOut();
  float CurrentRotationTime = 0;

  void StartRotation() { Begin(true); }
  void StartRotationInReverse() { Begin(false); }
  // Clears the flag alone: the transforms keep the pose they have reached, and CurrentRotationTime
  // and the direction keep their values.
  void StopRotation() { IsRotating = false; }
  void SetToStart() { StopAt(0); }
  void SetToEnd() { StopAt(1); }
  void UpdateData(float t);

  void OnLateFrame() override;

 private:
  void Begin(bool isForward);
  void StopAt(float t);
  COMPONENT(DovAreRirozMultiTransformRotationSync, engine::Component)
};

// Makes the character blink while it is heading into an obstacle.
class DovAreRirozPlayerObstacleView : public engine::Component {
 public:
  void OnFirstFrame() override;
  void OnFrame() override;
  // The materials can outlive this component, so without this a blink cut short could leave its
  // colour on them.
  void OnDestroyed() override { Paint(_emissiveStartColor); }

 private:
  bool IsObstacleAhead() const;
  void Paint(const engine::Color& color);

  engine::Ref<engine::Transform> _playerTransform;
  std::string _tag = "Obstacle";
  std::vector<engine::Ref<engine::Material>> _playerMaterialList;
  engine::Color _emissiveStartColor{1, 0.92f, 0.016f, 1};
  engine::Color _emissiveEndColor{1, 0.92f, 0.016f, 1};
  float _blinkPeriod = 0.15f;  // radians per second
  std::string _shaderColorParamName = "_EmissionColor";

  std::vector<engine::Ref<engine::Transform>> _obstacleTransformList;  // by z
  bool _isBlinking = false;
  float _blinkAccumulatedTime = 0;
  COMPONENT(DovAreRirozPlayerObstacleView, engine::Component)
};
