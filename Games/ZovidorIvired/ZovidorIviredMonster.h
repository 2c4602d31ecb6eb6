#pragma once

#include "Engine/Audio/AudioSource.h"
#include "ZidFramework/Core/Singleton.h"
#include "ZidFramework/Play/Creature.h"

// A monster walks down a street, steered by dragging: it grows with each stickman it swallows, and shrinks with each
// building and shell that it meets. At the end it fights a boss by tapping, as strong as it has eaten.
class ZovidorIvired_Core : public CreatureCore {
 public:
  inline static Singleton<ZovidorIvired_Core> Instance;
  engine::SceneEvent OnFight;  // from here on one taps

  void CameraShake(float duration, float magnitude);  // seconds, metres; it replaces the one that runs

 private:
  engine::Routine CameraShakeCRT(float duration, float magnitude);

  engine::RoutineHandle _cameraShakeCRT;
  COMPONENT(ZovidorIvired_Core, CreatureCore)
};

class ZovidorIvired_MovementControll : public CreatureMovement {
  COMPONENT(ZovidorIvired_MovementControll, CreatureMovement)
};

class ZovidorIvired_SetMouthOnEnable : public CreatureMouth {
  COMPONENT(ZovidorIvired_SetMouthOnEnable, CreatureMouth)
};

class ZovidorIvired_AnimationController : public CreatureAnimation {
  COMPONENT(ZovidorIvired_AnimationController, CreatureAnimation)
};

// The monster's steering, with a camera that keeps its distance exactly.
class ZovidorIvired_Player : public CreaturePlayer {
 protected:
  CreatureCore& GetCore() const override { return *ZovidorIvired_Core::Instance; }
  void MoveCamera(engine::Transform& camera, const engine::Vector3& goal) override { camera.SetPosition(goal); }
  COMPONENT(ZovidorIvired_Player, CreaturePlayer)
};

enum class MonsterSelect { Monster1, Monster2, Monster3, Monster4 };

// One count, up with each bite and down with each hit, gives the monster its size and its form.
class ZovidorIvired_MonsterGrowth : public CreatureGrowth {
 public:
  static constexpr int kLastForm = 2;
  static constexpr int kTank = 0, kStickman = 1;  // in EatVFX too

  MonsterSelect MonsterToPlay = MonsterSelect::Monster1;
  engine::Ref<engine::AudioSource> Evolution, Eat, ExplosionSFX;
  std::vector<engine::Ref<engine::AudioClip>> EatClips;  // the first four are heard
  int AmountOfHumnasEaten = 0;
  int BaseHP = 0;                     // in the fight, before the count is added
  engine::Ref<engine::Label> HpText;  // takes the bar's place in the last form
  Forms EvolutionsObjMonster1, EvolutionsObjMonster2, EvolutionsObjMonster3, EvolutionsObjMonster4;
  engine::Ref<ZovidorIvired_AnimationController> MyAnimator;
  engine::Ref<ZovidorIvired_Player> PlayerCtrl;

  void GetBigger(int enemyNr);
  void GetSmaller();
  void Evolve();
  void DeEvolve();
  engine::Routine EatStickman(engine::Ref<engine::Transform> stickman);

  void OnFirstFrame() override;
  void OnTriggerEnter(engine::Collider& other) override;

 private:
  Forms GetForms() const;
  void AddToCount(int amount);
  void StepForm(int step);

  float _startCamDist = 0;
  COMPONENT(ZovidorIvired_MonsterGrowth, CreatureGrowth)
};

// A trigger that travels with the monster without growing with it, and meets stickmen.
class ZovidorIviredReach : public engine::Component {
 public:
  engine::Ref<engine::Transform> Player;

  void OnFirstFrame() override { GetTransform().SetParent(Player->GetParent()); }
  void OnFrame() override { GetTransform().SetPosition(Player->GetPosition()); }
  void OnTriggerEnter(engine::Collider& other) override;

 protected:
  virtual void Meet(engine::Collider& stickman) = 0;
  COMPONENT(ZovidorIviredReach, engine::Component)
};

// Swallows them.
class ZovidorIvired_Eater : public ZovidorIviredReach {
 public:
  engine::Ref<ZovidorIvired_MonsterGrowth> Growth;

 protected:
  void Meet(engine::Collider& stickman) override;
  COMPONENT(ZovidorIvired_Eater, ZovidorIviredReach)
};

// Sets them running again.
class ZovidorIvired_PanicStarter : public ZovidorIviredReach {
 protected:
  void Meet(engine::Collider& stickman) override;
  COMPONENT(ZovidorIvired_PanicStarter, ZovidorIviredReach)
};
