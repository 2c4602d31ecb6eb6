#pragma once

#include <string>
#include <vector>

#include "Engine/Animation/Animator.h"
#include "Engine/Interface/Widgets.h"
#include "Engine/Navigation/Navigation.h"
#include "Engine/Rendering/Material.h"
#include "Engine/Rendering/Renderer.h"
#include "ZidFramework/Core/GameplayBehaviours.h"
#include "ZidFramework/Core/SafeEvent.h"

// The health of a unit or a castle. It lives on at 0, and dies below that.
class VazarovedUdavuvHealthEntity : public engine::Component {
 public:
  static constexpr int kPlayerFaction = 0, kEnemyFaction = 1;

  SafeEvent<> OnDie;
  SafeEvent<> OnUpdate;
  int MaxHealth = 5;
  int Faction = kPlayerFaction;
  engine::Ref<engine::Renderer> MainRenderer;  // of what is large: it is reached at these bounds
  int CurrentHealth = 0;

  engine::Vector3 GetPosition() const { return GetTransform().GetPosition(); }
  float GetDistance(const engine::Vector3& position) const;
  void TakeDamage(int damage);

  void OnCreated() override { CurrentHealth = MaxHealth; }
  COMPONENT(VazarovedUdavuvHealthEntity, engine::Component)
};

// Shows a health as a bar.
class VazarovedUdavuvHealthDisplay : public engine::Component {
 public:
  engine::Ref<engine::Slider> DisplaySlider;
  engine::Ref<VazarovedUdavuvHealthEntity> TargetEntity;

  void OnFirstFrame() override;

 private:
  void Refresh();
  COMPONENT(VazarovedUdavuvHealthDisplay, engine::Component)
};

// Animates and tints a character.
class VazarovedUdavuvCharacterView : public engine::Component {
 public:
  std::string ColorParameter = "_Color";
  engine::Ref<engine::Material> BaseMaterial;
  engine::Ref<engine::Animator> Animator;
  std::vector<engine::Ref<engine::Renderer>> Renderers;
  engine::Ref<engine::SceneObject> HitEffect;  // may be none

  void SetSpeed(float speed) { Animator->SetFloat("Speed", speed); }
  void TriggerAttack(const engine::Vector3& targetPosition);
  void TriggerFlying() { Animator->SetTrigger("Launched"); }
  void SetAgentMode() { Animator->SetTrigger("IsInAgentMode"); }
  void Die();
  float GetHealthColor() const { return _healthColor; }
  void SetHealthColor(float share);  // 1 is its own colour, 0 white

  void OnFirstFrame() override;

 private:
  engine::Ref<engine::Material> _materialInstance;
  engine::Color _baseColor;
  float _healthColor = 1;
  COMPONENT(VazarovedUdavuvCharacterView, engine::Component)
};

// The body of a fighter, beside its health.
class VazarovedUdavuvUnitType : public engine::Component {
 public:
  float Radius = 1.2f;  // metres that it keeps free
  float Range = 1.3f;   // metres that it strikes
  engine::Ref<VazarovedUdavuvCharacterView> MyView;
  int AttackDamage = 0;
  float AttackCooldown = 2;  // seconds

  void AttackAtTarget(VazarovedUdavuvHealthEntity& target);
  COMPONENT(VazarovedUdavuvUnitType, engine::Component)
};

// Walks a unit to the nearest of the other side, and lets it strike until that is dead.
class VazarovedUdavuvActor : public engine::Component {
 public:
  enum class State { MovingToTarget, LookingForTarget, AttackingTarget };

  engine::Ref<engine::NavigationAgent> Agent;
  engine::Ref<VazarovedUdavuvUnitType> Type;
  State CurrentState = State::LookingForTarget;
  engine::Ref<VazarovedUdavuvHealthEntity> Target;
  engine::Ref<VazarovedUdavuvHealthEntity> Health;

  void SetFaction(int faction) { Health->Faction = faction; }
  bool CanAttack() const { return _attackCooldown <= 0; }

  void OnFirstFrame() override;
  void OnFrame() override;

 private:
  void LookForTarget();
  void MoveToTarget();
  void AttackTarget();
  void Die();

  float _attackCooldown = 0;
  float _speed = 0;
  COMPONENT(VazarovedUdavuvActor, engine::Component)
};

// A marker on the field that changes what a character who lands on it becomes.
class VazarovedUdavuvSpawnModifier : public engine::Component {
 public:
  int Multiplier = 2;
  engine::Ref<VazarovedUdavuvUnitType> TypeOverride;  // may be none
  engine::SceneEvent OnUsed;

  int Modify(engine::Ref<VazarovedUdavuvUnitType>& type, int& count);  // uses it up
  COMPONENT(VazarovedUdavuvSpawnModifier, engine::Component)
};

// Makes the fighters of both sides, and counts the player's.
class VazarovedUdavuvActorController : public GameplayBehaviourBase {
 public:
  SafeEvent<> OnActorDie;  // not for the copies that a modifier makes
  engine::Ref<VazarovedUdavuvUnitType> DefaultCharacterType;
  engine::Ref<VazarovedUdavuvActor> ActorTemplate;

  void SpawnActorAt(const engine::Transform& place, int faction);
  engine::Ref<VazarovedUdavuvActor> SpawnActorFromTypeInstance(const engine::Ref<VazarovedUdavuvUnitType>& unit,
                                                               int faction);
  int GetPlayerCount() const;

  void Setup() override {}
  void Unsetup(bool isQuittingGameplay) override { _actorControllers.clear(); }

 private:
  std::vector<engine::Ref<VazarovedUdavuvActor>> _actorControllers;
  COMPONENT(VazarovedUdavuvActorController, GameplayBehaviourBase)
};
