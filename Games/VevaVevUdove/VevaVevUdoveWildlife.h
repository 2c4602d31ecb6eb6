#pragma once

// What lives and stands along the creature's way.

#include "Engine/Animation/Animator.h"
#include "Engine/Animation/Tween.h"
#include "Engine/Interface/Canvas.h"
#include "Engine/Interface/Label.h"
#include "Engine/Particles/ParticleSystem.h"
#include "Engine/Platform/Text.h"
#include "Engine/Scene/SceneEvent.h"

// A bug that roams about its place: food for a creature that is strong enough, the end of any other.
class VevaVevUdove_BugController : public engine::Component {
 public:
  engine::Ref<engine::SceneObject> Splatter;  // left where it was eaten
  engine::Ref<engine::Animator> BugAnimator;  // "Speed", "State" (1 runs, 0 eats), "Attack"
  float AnimationSpeed = 0;
  float Speed = 0;                // metres per second
  int BugHP = 0;                  // the count that it takes to eat it
  int BugHPgain = 0;              // what it adds to that
  engine::Vector2 RoamingBounds;  // metres to each side, along x and z
  bool CanEat = false;            // it swallows a weaker creature, which otherwise bursts
  engine::Ref<engine::ParticleSystem> BloodVFX;
  engine::Ref<engine::Transform> MouthPos;

  // Levels may set these; nothing reads them.
  engine::Ref<engine::SceneObject> Bug;
  engine::Vector2 MinMaxAngle, MinMaxSteringTime;
  float SteeringRandomBias = 0;
  engine::LayerMask LayerMask;

  void StartPanic();
  void BugKill();
  void Eat(const engine::Ref<engine::Transform>& target) { StartRoutine(Eating(target)); }
  void TweenNull() { _tween = {}; }
  engine::Routine Steering();
  engine::Routine Eating(engine::Ref<engine::Transform> target);

  void OnFirstFrame() override;
  void OnPhysicsStep() override;

 private:
  engine::Vector3 HeadForNewPoint();

  bool _isRunnin = false;
  bool _isSteering = false;
  float _rotation = 0;
  engine::Vector3 _home;
  engine::RoutineHandle _steringCRT;
  engine::Tween _tween;
  COMPONENT(VevaVevUdove_BugController, engine::Component)
};

// A trigger that tells designers' events of the creature.
class VevaVevUdove_BugSensor : public engine::Component {
 public:
  engine::SceneEvent OnPlayerEnterSensor;

  void OnTriggerEnter(engine::Collider& other) override;
  COMPONENT(VevaVevUdove_BugSensor, engine::Component)
};

// Snaps when an event tells it to, and is hurt or dies. One that has outlived a fight never dies.
class VevaVevUdove_EnemyPlant : public engine::Component {
 public:
  engine::Ref<engine::Canvas> BarCanvas;
  engine::Ref<engine::Label> HpText;
  int HPAmount = 0;
  engine::Ref<engine::Animator> PlantAnime;  // "Attack", "Damage", "Dead"
  engine::Ref<engine::ParticleSystem> PlantDed;

  void GetFight(int HP);  // what the fight leaves it
  engine::Routine Attack();

  void OnFirstFrame() override;

 private:
  void ShowHP(int hp) { HpText->Text = engine::Join(hp, " HP"); }

  bool _live = false;
  int _newHP = 0;
  COMPONENT(VevaVevUdove_EnemyPlant, engine::Component)
};

// Something in the way, of a shape, turn and height by chance, that an event knocks away.
class VevaVevUdove_Obstacle : public engine::Component {
 public:
  std::vector<engine::Ref<engine::SceneObject>> Obstacles;  // one of them is seen
  engine::Vector2 MinMaxSize;                               // added to the scale of its height
  engine::Ref<engine::ParticleSystem> DestroyVFX;

  void KillObstacle();

  void OnFirstFrame() override;
  COMPONENT(VevaVevUdove_Obstacle, engine::Component)
};
