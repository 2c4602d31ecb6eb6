#pragma once

#include "Engine/Physics/Physics.h"
#include "Games/RuzirOvadavi/RuzirOvadaviDummy.h"

// Something that a tap sets off, once.
class RuzirOvadaviTrap : public engine::Component {
 public:
  engine::Vector2 DelayRange;  // real seconds between the tap and the effect

  bool CanBeTriggered = true;
  engine::SceneEvent OnSprung;  // when the effect begins

  engine::Ref<engine::Transform> GetIndicatorTransform() {
    return _indicatorTransform ? _indicatorTransform : engine::Ref(&GetTransform());
  }
  void Trigger();

 protected:
  using Colliders = std::vector<engine::Ref<engine::Collider>>;

  virtual void TriggerInternal() = 0;
  static std::vector<engine::Ref<RuzirOvadaviDummyController>> FindLiving(const Colliders& colliders);  // each once
  static void Burn(const Colliders& colliders);

 private:
  engine::Routine TriggerLater();
  void Spring();

  engine::Ref<engine::Transform> _indicatorTransform;
  COMPONENT(RuzirOvadaviTrap, engine::Component)
};

// Blows the dummies near it to pieces.
class RuzirOvadaviBomb : public RuzirOvadaviTrap {
 public:
  float Range = 0;
  engine::Ref<engine::SceneObject> ExplodeVfx;  // optional
  engine::SceneEvent OnExplode;

  void OnDrawLines() override;

 private:
  void TriggerInternal() override;
  COMPONENT(RuzirOvadaviBomb, RuzirOvadaviTrap)
};

// Shocks those who stand on it.
class RuzirOvadaviElectricFloor : public RuzirOvadaviTrap {
 public:
  engine::Ref<engine::NavigationObstacle> ActivateObstacle;
  engine::Vector3 Size;
  engine::LayerMask FallCastMask;
  engine::Ref<engine::ParticleSystem> ElectricEffect;

  void OnDrawLines() override;

 private:
  void TriggerInternal() override;
  engine::Routine Deactivate();
  COMPONENT(RuzirOvadaviElectricFloor, RuzirOvadaviTrap)
};

// Burns those who are in its trigger at that moment.
class RuzirOvadaviFlamethrowerTrap : public RuzirOvadaviTrap {
 public:
  float StayActiveFor = 2;  // seconds
  engine::Ref<engine::NavigationObstacle> ActivateObstacle;
  engine::Ref<engine::ParticleSystem> Effect;

  void OnTriggerEnter(engine::Collider& other) override;
  void OnTriggerExit(engine::Collider& other) override { std::erase(_inside, engine::Ref(&other)); }

 private:
  void TriggerInternal() override;
  engine::Routine DelayedTurnOff();

  Colliders _inside;
  bool _isTriggered = false;
  COMPONENT(RuzirOvadaviFlamethrowerTrap, RuzirOvadaviTrap)
};

// Planks that give way under the dummies, and leave a hole.
class RuzirOvadaviHoleBase : public RuzirOvadaviTrap {
 public:
  float PlankForce = 5;
  float PlankAngularForce = 30;
  std::vector<engine::Ref<engine::Rigidbody>> PlankObjects;
  engine::Ref<engine::NavigationObstacle> ActivateObstacle;
  engine::LayerMask FallCastMask;

 private:
  void TriggerInternal() override;
  virtual Colliders FindAbove() const = 0;
  COMPONENT(RuzirOvadaviHoleBase, RuzirOvadaviTrap)
};

// A square one.
class RuzirOvadaviHole : public RuzirOvadaviHoleBase {
 public:
  engine::Vector3 CastSize;

  void OnDrawLines() override;

 private:
  Colliders FindAbove() const override;
  COMPONENT(RuzirOvadaviHole, RuzirOvadaviHoleBase)
};

// A round one.
class RuzirOvadaviHoleRound : public RuzirOvadaviHoleBase {
 public:
  float Radius = 0;

  void OnDrawLines() override;

 private:
  Colliders FindAbove() const override;
  COMPONENT(RuzirOvadaviHoleRound, RuzirOvadaviHoleBase)
};

// Harmless and deadly by turns. A deadly shot uses it up; after a harmless one it can be tried again.
class RuzirOvadaviLaser : public RuzirOvadaviTrap {
 public:
  float SwitchTime = 1;  // seconds
  float OnTime = 0.5f;
  engine::Ref<engine::SceneObject> Inactive;  // the harmless beam
  engine::Ref<engine::SceneObject> Active;
  engine::Ref<engine::Renderer> RendererLeft;  // their second material shows the phase
  engine::Ref<engine::Renderer> RendererRight;
  engine::Ref<engine::Material> ActiveMaterial;
  engine::Ref<engine::Material> PassiveMaterial;
  engine::Ref<engine::ParticleSystem> SmokeSystem;

  void SwapDangerState();
  void Deactivate();
  void Break();

  void OnCreated() override;
  void OnFrame() override;
  void OnTriggerEnter(engine::Collider& other) override;
  void OnTriggerExit(engine::Collider& other) override { std::erase(_inside, engine::Ref(&other)); }

 private:
  void TriggerInternal() override;
  void ShowBeam(bool isOn);

  Colliders _inside;
  bool _isActive = false;
  bool _isInDangerState = false;
  float _switchCountdown = 0;
  float _activeCountdown = 0;
  COMPONENT(RuzirOvadaviLaser, RuzirOvadaviTrap)
};

// Swings once, sweeps dummies away, and flies off its arm.
class RuzirOvadaviWreakingBall : public RuzirOvadaviTrap {
 public:
  engine::Ref<engine::Transform> RotateTransform;  // the arm
  engine::Ref<engine::Transform> BallTransform;
  float BallCastRadius = 0;
  engine::Vector3 EndRotationEuler;
  float SwingSpeed = 60;  // degrees per second
  engine::LayerMask DummyMask;
  float ImpactForce = 40;     // away from the ball
  float DirectionForce = 25;  // along its way

  void SwingOut();

  void OnFrame() override;

 private:
  void TriggerInternal() override { _isSwinging = true; }
  void Sweep(const engine::Vector3& from, const engine::Vector3& way);

  bool _isSwinging = false;
  engine::Vector3 _lastVelocity;
  COMPONENT(RuzirOvadaviWreakingBall, RuzirOvadaviTrap)
};
