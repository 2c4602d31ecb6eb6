#pragma once

#include "Engine/Interface/Canvas.h"
#include "Engine/Interface/Label.h"
#include "Engine/Physics/Physics.h"
#include "Engine/Rendering/Camera.h"
#include "Engine/Rendering/Renderer.h"
#include "ZidFramework/Core/GameplayBehaviours.h"
#include "ZidFramework/Core/Levels.h"

struct LevelDataSerializable_ZazizEveva : LevelDataBaseSerializable {
  engine::Ref<engine::SceneObject> LevelTemplate;
  int GlassNumber = 0;  // panes to shatter
  int BallsNumber = 0;
  float LevelSpeed = 0;  // metres per second
  RECORD(LevelDataSerializable_ZazizEveva, LevelDataBaseSerializable)
};

class LevelDataSO_ZazizEveva : public LevelDataBaseSO {
 public:
  LevelDataSerializable_ZazizEveva LevelDataSerializable;

  LevelDataBaseSerializable* GetSerializableLevelData() override { return &LevelDataSerializable; }
  ASSET(LevelDataSO_ZazizEveva, LevelDataBaseSO)
};

// A platform rides along a rail, and the player aims its cannon at the panes of glass ahead. All must be shattered
// before it gets there, with the few balls that it has and those that it finds.
class ZazizEvevaCore : public GameplayBehaviourBase {
 public:
  inline static Singleton<ZazizEvevaCore> Instance;
  int GlassLeft = 0;
  int BallsNumber = 0;
  engine::Ref<engine::SceneObject> CurrentLevel;
  float CustomGravityModifier = 0;  // negative pulls down; -50 is about a metre per second squared

  static bool IsBall(const engine::Collider& collider) { return collider.GetObject().Tag == "Player"; }
  static bool IsPlatform(const engine::Collider& collider) { return collider.GetObject().Tag == "GameController"; }

  void Setup() override;
  void Stop() override;
  void Unsetup(bool isQuittingGameplay) override {}
  COMPONENT(ZazizEvevaCore, GameplayBehaviourBase)
};

// Takes the platform forward, and back to the origin when the level ends.
class ZazizEvevaPlatformMovement : public GameplayBehaviourBaseUpdateable {
 public:
  void Setup() override;
  void Stop() override;
  void Unsetup(bool isQuittingGameplay) override { Stop(); }
  void CustomUpdate() override;

 private:
  float _speed = 0;
  COMPONENT(ZazizEvevaPlatformMovement, GameplayBehaviourBaseUpdateable)
};

// Catches the balls below the level, and loses it with the last one.
class ZazizEvevaBallDestroyer : public engine::Component {
 public:
  engine::Ref<engine::Transform> BallPool;
  engine::Ref<engine::Transform> FlyZone;

  void OnTriggerEnter(engine::Collider& other) override;
  COMPONENT(ZazizEvevaBallDestroyer, engine::Component)
};

// Shows how many balls are left.
class ZazizEvevaCustomUIController : public GameplayBehaviourBase {
 public:
  inline static Singleton<ZazizEvevaCustomUIController> Instance;
  engine::Ref<engine::Canvas> ThisCanvas;
  engine::Ref<engine::Label> BallsNumberText;

  void UpdateBallsNumber() { BallsNumberText->SetNumber(ZazizEvevaCore::Instance->BallsNumber); }

  void Setup() override;
  void Stop() override { ThisCanvas->SetEnabled(false); }
  void Unsetup(bool isQuittingGameplay) override { Stop(); }
  COMPONENT(ZazizEvevaCustomUIController, GameplayBehaviourBase)
};

// Pulls a ball or a bridge down by the game's own gravity.
class ZazizEvevaCustomGravity : public engine::Component {
 public:
  float GravityBoost = 1;

  void OnCreated() override { _rigidBody = Find<engine::Rigidbody>(); }
  void OnFrame() override;

 private:
  engine::Ref<engine::Rigidbody> _rigidBody;
  COMPONENT(ZazizEvevaCustomGravity, engine::Component)
};

// The cannon: a drag swings it, letting go fires.
class ZazizEvevaFiringController : public GameplayBehaviourBaseUpdateable {
 public:
  inline static Singleton<ZazizEvevaFiringController> Instance;
  engine::Ref<engine::SceneObject> BulletBallTemplate;
  engine::Ref<engine::Rigidbody> BulletBallRB;    // the loaded ball; in the scene, one that marks its place
  engine::Ref<engine::Transform> SourceOfEnergy;  // balls are shot towards it
  engine::Ref<engine::Transform> AimingPlatform;
  engine::Ref<engine::Transform> FlyZoneTransform;
  engine::Ref<engine::Transform> BallPoolTransform;
  engine::Ref<engine::Camera> MainCamera;
  engine::Ref<engine::Renderer> FiringDirectionPointer;
  float FiringStrength = 0;           // newton seconds for each metre to the source of energy
  float PercentageOfAimingSpeed = 0;  // degrees for a drag across the screen

  void PickBallFromPool();  // a new one if the pool is empty
  void StartAiming();
  void Shoot();

  void Setup() override;
  void Pause() override;
  void Stop() override;
  void Unsetup(bool isQuittingGameplay) override { Stop(); }
  void CustomUpdate() override;
  void OnCreated() override;

 private:
  engine::Routine EnableShooting();
  engine::Routine Reload();
  void Aim();
  void StopAiming();

  bool _aiming = false;
  bool _reloading = false;
  bool _canStart = false;
  engine::Vector3 _startBaseAngle;
  engine::Vector3 _startBallPosition;
  engine::Vector3 _startAimPosition;  // the cannon's angles, and the pointer, as the press began
  engine::Vector2 _offsetCenter;
  COMPONENT(ZazizEvevaFiringController, GameplayBehaviourBaseUpdateable)
};
