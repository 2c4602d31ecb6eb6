#pragma once

// What the games of a creature that walks ahead, eats and evolves have in common.

#include <vector>

#include "Engine/Animation/Animator.h"
#include "Engine/Interface/Graphic.h"
#include "Engine/Interface/Label.h"
#include "Engine/Particles/ParticleSystem.h"
#include "Engine/Physics/Rigidbody.h"
#include "Engine/Scene/Scene.h"
#include "ZidFramework/Core/GameplayBehaviours.h"
#include "ZidFramework/Core/PrimaryPointer.h"

// Copies the level's template below itself, and puts the camera back when the level ends.
class CreatureCore : public GameplayBehaviourBase {
 public:
  engine::Ref<engine::Camera> Camera;
  engine::Ref<engine::Transform> Player;  // the creature names itself in its first frame

  void Setup() override;
  void Unsetup(bool isQuittingGameplay) override {}
  COMPONENT(CreatureCore, GameplayBehaviourBase)
};

// Walks a body along a heading, within the sides of the way.
class CreatureMovement : public engine::Component {
 public:
  engine::Ref<engine::Rigidbody> MyRigidbody;
  engine::Vector2 MinMaxRotation;  // degrees
  engine::Vector2 MinMaxPos;       // world x

  void MoveForward(float speed);   // times the physics step, in metres per second
  void MoveOnSides(float amount);  // degrees

 private:
  float _rotation = 0;
  COMPONENT(CreatureMovement, engine::Component)
};

// The forms of a creature, the bar that leads to the next one, and its mouth.
class CreatureGrowth : public engine::Component {
 public:
  using Forms = std::vector<engine::Ref<engine::SceneObject>>;

  engine::Ref<engine::Transform> MouthPos;  // of the form that is seen
  float GrowthFactor = 0;                   // scale for each one eaten
  engine::Ref<engine::Transform> CameraHolder;
  engine::Ref<engine::Label> Lvl1Text, Lvl2Text;  // the numbers of this form and the next
  engine::Ref<engine::Image> LvlingSlider;        // its parent is the bar's panel
  int EvolutionNr = 0;                            // the form
  std::vector<int> EvolutionPhase;                // the count that leads out of each form
  engine::Ref<engine::ParticleSystem> EvolutionVFX, DeEvolutionVFX;
  std::vector<engine::Ref<engine::ParticleSystem>> EatVFX;

 protected:
  void CheckPhases(int formCount);
  int GetPhase(int form) const;  // 0 before the first form; out of reach where none is given
  void FillBar(int count);
  void ShowBar(bool isShown, engine::Label& instead);
  void SwitchForm(const Forms& forms, int from, int to);
  engine::Ref<engine::ParticleSystem> GetEatEffect(int index) const;
  engine::Routine SwallowCRT(engine::Ref<engine::Transform> prey);
  void Burst(int effectIndex);  // and the level is lost
  COMPONENT(CreatureGrowth, engine::Component)
};

// Marks the mouth of a form.
class CreatureMouth : public engine::Component {
 public:
  void OnEnabled() override;
  COMPONENT(CreatureMouth, engine::Component)
};

// Speaks to the animator of the creature's present form.
class CreatureAnimation : public engine::Component {
 public:
  std::vector<engine::Ref<engine::Animator>> MyAnimator;  // by form
  engine::Ref<CreatureGrowth> Player;

  void SetWalk(bool isWalking);
  void SetDead() { Trigger("Dead"); }
  void Attack() { Trigger("Attack"); }
  void GetHit() { Trigger("Hit"); }
  void Eat();
  void SetAnimators(const CreatureGrowth::Forms& monsters);

  void OnPhysicsStep() override;

 protected:
  void Trigger(engine::AnimatorId name);

 private:
  engine::Ref<engine::Animator> GetAnimator() const;

  float _weight = 0;  // of the eat layer: seconds left, or -1
  COMPONENT(CreatureAnimation, engine::Component)
};

// Turns the creature by dragging, and knows where its camera belongs.
class CreaturePlayer : public engine::Component {
 public:
  engine::Ref<CreatureAnimation> AnimationController;
  engine::Ref<CreatureMovement> Movement;
  float PlayerSpeed = 0;      // 50 is a metre per second
  float PlayerSideSpeed = 0;  // degrees per pixel, in each physics step
  engine::Ref<engine::Transform> CameraHolder, CameraHolderFight;

  void SetCameraDistance(const engine::Vector3& distance);  // only z counts; negative is behind

  void OnFirstFrame() override;
  void OnFrame() override;
  void OnPhysicsStep() override;

 protected:
  virtual CreatureCore& GetCore() const = 0;
  virtual void MoveCamera(engine::Transform& camera, const engine::Vector3& goal) = 0;

 private:
  engine::Routine TurnControlsOn();

  bool _isControlable = false;
  float _sideMove = 0;
  RelativeDrag _drag;
  engine::Ref<engine::Transform> _camera;
  engine::Vector3 _cameraDistance;
  engine::Vector3 _startCameraDistance;  // of length 1
  COMPONENT(CreaturePlayer, engine::Component)
};
