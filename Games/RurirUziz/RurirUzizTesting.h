#pragma once

#include "Engine/Particles/ParticleSystem.h"
#include "Engine/Physics/Physics.h"
#include "Engine/Rendering/Material.h"
#include "Engine/Rendering/SpriteRenderer.h"
#include "Games/RurirUziz/RurirUzizGameManager.h"
#include "Games/RurirUziz/RurirUzizStage.h"
#include "ZidFramework/Core/InputManagers.h"

// Turns a product's chance of success into an endurance, which the player wears down.
class RurirUzizAbstractTestingTool : public engine::Component {
 public:
  virtual float GetCurrentEndurance() const { return _currentEndurance; }
  virtual void SetCurrentEndurance(float value);
  virtual void InitializeProduct(const RurirUzizProductSO& product,
                                 const engine::Ref<engine::SceneObject>& spawnedProduct);
  virtual void FinalizeTesting() = 0;
  virtual void CalculateEndurance(float grade);
  void OnEnabled() override { _isProductTested = false; }
  void OnDisabled() override;

 protected:
  float _maxProductEndurance = 6;
  float _minProductEndurance = 1;
  engine::SceneEvent _onUsed;  // at each blow or wipe
  engine::Ref<engine::SceneObject> _spawnedProduct;
  float _currentEndurance = 0;
  bool _isProductTested = false;
  COMPONENT(RurirUzizAbstractTestingTool, engine::Component)
};

// Puts the product on the table, with the tool that suits it.
class RurirUzizTestingPhaseController : public engine::Component {
 public:
  void StartTestingPhase();
  void EndTestingPhase();
  void ClearTable();

 private:
  engine::Routine DisableCRT();

  std::vector<engine::Ref<engine::SceneObject>> _testingObjects;  // by the product's type
  engine::Ref<engine::Transform> _productSpawnPoint;
  engine::Ref<RurirUzizCameraController> _cameraController;
  float _disableTimer = 0.5f;  // seconds
  engine::SceneEvent _onTestBegun;
  engine::Ref<engine::SceneObject> _spawnedObject;
  COMPONENT(RurirUzizTestingPhaseController, engine::Component)
};

// A broken product: each child is a piece with a body.
class RurirUzizProductFracturer : public engine::Component {
 public:
  void Explode();
  void OnFirstFrame() override;

 private:
  float _explosionForce = 2;
  std::vector<engine::Ref<engine::Rigidbody>> _productFractures;
  COMPONENT(RurirUzizProductFracturer, engine::Component)
};

// Strikes at each tap. Better products take more blows, and a sure one never breaks.
class RurirUzizHammerController : public RurirUzizAbstractTestingTool {
 public:
  void InitializeProduct(const RurirUzizProductSO& product,
                         const engine::Ref<engine::SceneObject>& spawnedProduct) override;
  void FinalizeTesting() override;
  void OnEnabled() override;
  void OnDisabled() override;
  void OnFrame() override;

 private:
  engine::Routine SwingCRT();
  void SetSwing(float share);

  float _idleHammerAngle = -50;  // degrees of pitch
  float _smashingCameraAngle = 0;
  float _hammerTransitionTimer = 0.25f;  // seconds, down and up
  bool _isHammerTransitioning = false;
  engine::Ref<engine::SceneObject> _fracturedTemplate;
  engine::Ref<engine::SceneObject> _spawnedFractured;
  engine::Ref<RurirUzizProductFracturer> _fracturer;
  COMPONENT(RurirUzizHammerController, RurirUzizAbstractTestingTool)
};

// Wipes whenever the finger comes back to the middle. Better products need fewer wipes.
class RurirUzizCleaningController : public RurirUzizAbstractTestingTool {
 public:
  void SetCurrentEndurance(float value) override;
  void InitializeProduct(const RurirUzizProductSO& product,
                         const engine::Ref<engine::SceneObject>& spawnedProduct) override;
  void FinalizeTesting() override;
  void OnEnabled() override;
  void OnFirstFrame() override;

 private:
  void OnDragged(engine::Vector3 position);

  engine::Ref<engine::SpriteRenderer> _dirtSprite;
  engine::Ref<engine::Transform> _handle;
  float _angleRange = 40;  // degrees to either side
  engine::Ref<GameplayBehaviourInputManagerDraggable> _dragManager;
  float _centerRange = 0.25f;  // share of that which is the middle
  bool _isInCenterRange = true;
  float _cleaningSpeed = 0;  // opacity that a wipe takes
  COMPONENT(RurirUzizCleaningController, RurirUzizAbstractTestingTool)
};

// Sprays while the finger is down. Its endurances are the seconds until a product catches fire.
class RurirUzizFlameThrowerController : public RurirUzizAbstractTestingTool {
 public:
  void TurnOn(engine::Vector3 pos);
  void TurnOff();
  void MoveFlamethrower(engine::Vector3 pos);
  void InitializeProduct(const RurirUzizProductSO& product,
                         const engine::Ref<engine::SceneObject>& spawnedProduct) override;
  void FinalizeTesting() override {}
  void OnCreated() override;
  void OnEnabled() override;
  void OnDisabled() override;

 private:
  engine::Ref<engine::ParticleSystem> _flameParticles;
  engine::Ref<GameplayBehaviourInputManagerDraggable> _dragManager;
  engine::Ref<engine::Material> _burntMaterial;
  float _lowestChanceForInflammableProducts = 0.7f;  // those below can burn black
  float _productBurnTimer = 3;                       // seconds after the flame has left
  engine::Vector2 _xRange{-0.5f, 0.5f};              // metres, at the screen's edges
  engine::Ref<engine::Transform> _segmentDetector;   // a trigger with the tag Enemy
  bool _isFlameOn = false;
  engine::Vector3 _beginningPos;
  engine::Vector3 _detectorScale;
  COMPONENT(RurirUzizFlameThrowerController, RurirUzizAbstractTestingTool)
};

// A part of a product that catches fire by itself.
class RurirUzizFlammableProductSegment : public engine::Component {
 public:
  SceneEventBool BurningChanged;
  float BurnTimer = 0;  // seconds
  float TimeUntilBurned = 0;

  bool IsBurning() const { return _isBurning; }
  void SetBurning(bool isBurning);
  engine::Routine CountdownToStartFlame();
  engine::Routine CountdownToStopFlame();
  void OnTriggerEnter(engine::Collider& other) override;
  void OnTriggerExit(engine::Collider& other) override;

 private:
  engine::Ref<engine::ParticleSystem> _flame;
  bool _isBurning = false;
  engine::RoutineHandle _countdown;
  COMPONENT(RurirUzizFlammableProductSegment, engine::Component)
};

// Turns a poor product black once all its segments burn together.
class RurirUzizFlammableProductManager : public engine::Component {
 public:
  void Initialize(bool isFlammable, const engine::Ref<engine::Material>& burntMaterial, float burnTimer,
                  float timeUntilBurned);
  void SegmentBurningStateChanged(bool isBurning);

 private:
  bool _isFlammable = false;
  engine::Ref<engine::Material> _burnedMaterial;
  int _numberOfSegments = 0;
  int _numberOfCurrentlyBurning = 0;
  COMPONENT(RurirUzizFlammableProductManager, engine::Component)
};
