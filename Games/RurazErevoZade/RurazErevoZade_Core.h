#pragma once

#include "Engine/Interface/Label.h"
#include "Engine/Rendering/Camera.h"
#include "Games/RurazErevoZade/RurazErevoZade_Dummy.h"
#include "Games/RurazErevoZade/RurazErevoZade_Traps.h"
#include "ZidFramework/Core/GameplayBehaviours.h"
#include "ZidFramework/Core/Singleton.h"

// On a level's root: its traps, and how many dummies they must get.
class RurazErevoZade_LvlData : public engine::Component {
 public:
  int DummiesRespawnNumber = 1;
  std::vector<engine::Ref<RurazErevoZade_TrapAbstract>> TrapList;  // in the order of the street

  void OnCreated() override;
  COMPONENT(RurazErevoZade_LvlData, engine::Component)
};

// Crash-test dummies stroll down a street, one after the other, and the player taps traps to wreck them. The level is
// won when enough are wrecked, and lost when one reaches the finish.
class RurazErevoZade_Core : public GameplayBehaviourBase {
 public:
  inline static Singleton<RurazErevoZade_Core> Instance;

  engine::Ref<engine::Camera> Camera;
  engine::Ref<RurazErevoZade_Dummy> PlayerTemplate;  // of every dummy but a level's first
  engine::Ref<engine::Label> DummyNr;
  engine::Ref<engine::SceneObject> Light;  // flickers at an electrocution
  int BarellExplosionForce = 0;

  engine::Ref<RurazErevoZade_Dummy> Player;  // the one that walks, or died last
  int RespawnNum = 0;                        // still to wreck
  engine::Vector3 DeathSpot;

  void LoseDummy();

  void Setup() override;
  void Unsetup(bool isQuittingGameplay) override;
  void OnFrame() override;

 private:
  engine::Routine StartLvl();
  engine::Routine SpawnNewGuy();
  void ShowCount();
  void HighlightNextTrap();
  bool IsPast(const RurazErevoZade_TrapAbstract& trap) const;
  void TrackTraps();
  void Tap(engine::Collider& collider);

  std::vector<engine::Ref<RurazErevoZade_TrapAbstract>> _trapList;
  std::size_t _trapNr = 0;                              // the next one ahead of the dummy
  engine::Ref<RurazErevoZade_TrapAbstract> _armedTrap;  // was tapped last, and counts until the dummy is past it
  bool _isIngame = false;
  COMPONENT(RurazErevoZade_Core, GameplayBehaviourBase)
};
