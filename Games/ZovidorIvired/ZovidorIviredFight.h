#pragma once

// The fight at the end of the street. A side dies below zero hit points, not at zero.

#include "Games/ZovidorIvired/ZovidorIviredMonster.h"

// One side's health bar, whose red part trails the green one.
class ZovidorIviredFighter : public engine::Component {
 public:
  engine::Ref<engine::SceneObject> FightHealthBar;
  engine::Ref<engine::Label> HPtext;
  engine::Ref<engine::Image> HealthBarGreen, HealthBarRed;

  engine::Routine HPBarCRT(float percent);  // 0 to 1

 protected:
  virtual int GetShownHP(float percent) const = 0;
  void ShowBar(float fullHP);
  bool Survives(float hp);  // and then the bar shows it

  bool _isDead = false;

 private:
  float _percent = 0;  // of the bar, for each hit point
  COMPONENT(ZovidorIviredFighter, engine::Component)
};

class ZovidorIvired_Boss;

// The monster's side: disabled until the boss is met, then each tap is a slap.
class ZovidorIvired_MonsterFight : public ZovidorIviredFighter {
 public:
  float PlayerDmg = 0;  // of a slap, for each ten hit points that the monster brings
  int MaxHitPerSecond = 0;
  engine::Ref<ZovidorIvired_Player> Player;
  engine::Ref<ZovidorIvired_MonsterGrowth> Growth;
  engine::Ref<ZovidorIvired_AnimationController> AC;
  engine::Ref<ZovidorIvired_Boss> Boss;
  engine::Ref<engine::SceneObject> RunnHpText;
  std::vector<engine::Ref<engine::AudioSource>> SlapSFX;
  engine::Ref<engine::AudioSource> MonsterGrowthSFX, MonsterLafSFX;

  float GetPlayerHP() const { return _playerHP; }
  void SetPlayerHP(float value) { _playerHP = value; }
  bool GetDmg(float dmg);  // true if it died
  engine::Routine Battle();
  engine::Routine EndGame();

  void OnFirstFrame() override;
  void OnFrame() override;

 protected:
  int GetShownHP(float percent) const override;

 private:
  float _playerHP = 0;
  bool _canAttack = false;
  COMPONENT(ZovidorIvired_MonsterFight, ZovidorIviredFighter)
};

// Waits in its trigger, and hits back at random times. Its parent turns to the monster.
class ZovidorIvired_Boss : public ZovidorIviredFighter {
 public:
  float BossHP = 0;
  float BossDmg = 0;
  engine::Vector2 BossAttackTimeSpan;  // seconds between its blows
  engine::Ref<engine::Animator> BossAnime;

  void GetInFight();
  bool GetDmg(float amount);  // true if it died
  engine::Routine FightStarter();
  engine::Routine GameEnd();

  void OnFirstFrame() override;
  void OnTriggerEnter(engine::Collider& other) override;

 protected:
  int GetShownHP(float percent) const override { return static_cast<int>(BossHP); }

 private:
  engine::Ref<ZovidorIvired_MonsterFight> _player;
  bool _isFight = false;
  COMPONENT(ZovidorIvired_Boss, ZovidorIviredFighter)
};
