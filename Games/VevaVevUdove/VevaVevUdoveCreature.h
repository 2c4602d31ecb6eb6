#pragma once

#include "Engine/Rendering/Material.h"
#include "ZidFramework/Core/Singleton.h"
#include "ZidFramework/Play/Creature.h"

class VevaVevUdove_BugController;
class VevaVevUdove_CityFight;

// A spider walks ahead, steered by dragging: it eats the bugs that are no stronger than itself, evolves, and must keep
// away from the others. At the city all it has eaten becomes a swarm, which has to outnumber the defenders.
class VevaVevUdove_Core : public CreatureCore {
 public:
  inline static Singleton<VevaVevUdove_Core> Instance;
  COMPONENT(VevaVevUdove_Core, CreatureCore)
};

class VevaVevUdove_MovementControll : public CreatureMovement {
  COMPONENT(VevaVevUdove_MovementControll, CreatureMovement)
};

class VevaVevUdove_SetMouth : public CreatureMouth {
  COMPONENT(VevaVevUdove_SetMouth, CreatureMouth)
};

// Also brings forth the swarm.
class VevaVevUdove_AnimationController : public CreatureAnimation {
 public:
  void Spawning(bool yes) { Trigger("Spawning"); }
  COMPONENT(VevaVevUdove_AnimationController, CreatureAnimation)
};

// Does nothing; levels may carry it.
class VevaVevUdove_PlayerSoundController : public engine::Component {
  COMPONENT(VevaVevUdove_PlayerSoundController, engine::Component)
};

// The creature's steering, with a camera that follows sideways at once and otherwise softly.
class VevaVevUdove_Player : public CreaturePlayer {
 public:
  bool CanCameraFollow = false;

 protected:
  CreatureCore& GetCore() const override { return *VevaVevUdove_Core::Instance; }
  void MoveCamera(engine::Transform& camera, const engine::Vector3& goal) override;
  COMPONENT(VevaVevUdove_Player, CreaturePlayer)
};

// One count decides which bugs the creature can eat, its form, and the size of its swarm.
class VevaVevUdove_PlayerGrow : public CreatureGrowth {
 public:
  static constexpr int kLastForm = 3;

  int AmountOfBugsEaten = 0;
  engine::Ref<engine::Transform> CameraRotator;
  engine::Ref<engine::Label> FightText, SwarmNrText;  // at the city
  engine::Ref<engine::Label> MaxText;                 // takes the bar's place in the last form
  Forms EvolutionsObjMonster;
  engine::Ref<engine::ParticleSystem> SlimeVFX;  // at the city
  engine::Ref<engine::ParticleSystem> Add1vfx;   // for each spider of the swarm
  engine::Ref<VevaVevUdove_AnimationController> MyAnimator;
  engine::Ref<VevaVevUdove_Player> PlayerCtrl;
  std::vector<engine::Ref<engine::Material>> SpiderMaterials;  // by form; they glow at an evolution

  engine::Routine Evolve(int amount);
  engine::Routine EatBug(engine::Ref<engine::Transform> bug);
  void Die() { Burst(0); }
  void DeEvolve();

  void OnFirstFrame() override { CheckPhases(kLastForm + 1); }
  void OnDisabled() override;
  void OnTriggerEnter(engine::Collider& other) override;

 private:
  void Meet(VevaVevUdove_BugController& bug);
  void BeCaughtBy(VevaVevUdove_BugController& bug);
  void Reach(VevaVevUdove_CityFight& city);
  void Halt();
  engine::Routine GlowCRT(int form, float from, float to);
  void SetGlow(int form, float brightness);

  bool _isEvolving = false;
  COMPONENT(VevaVevUdove_PlayerGrow, CreatureGrowth)
};
