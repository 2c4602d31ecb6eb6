#pragma once

#include "Engine/Interface/Graphic.h"
#include "Engine/Physics/Rigidbody.h"
#include "Engine/Rendering/LineRenderer.h"
#include "Engine/Scene/SceneEvent.h"
#include "ZidFramework/Core/SafeEvent.h"

// A die that tells, once it lies still, what it brings.
class ZoraVidUviDice : public engine::Component {
 public:
  struct Result {
    int SpawnCount = 1;
    int SpawnPower = 1;
  };

  SafeEvent<Result> OnResult;
  engine::SceneEvent OnResultEvent;  // just before it is read
  bool DidInvokeResults = false;
  engine::Ref<engine::Rigidbody> Rigidbody;
  int Team = 0;  // 0 is the player's, 1 the enemy's

  int GetResult();  // the faces across x show 3, across y 2, across z 1

  void OnFrame() override;
  COMPONENT(ZoraVidUviDice, engine::Component)
};

// A pad that changes the result of the first die to rest in its trigger.
class ZoraVidUviDiceModifier : public engine::Component {
 public:
  engine::SceneEvent OnUsed;

  virtual ZoraVidUviDice::Result Modify(ZoraVidUviDice::Result res) = 0;

 protected:
  void UseUp();
  COMPONENT(ZoraVidUviDiceModifier, engine::Component)
};

// Brings several times as many.
class ZoraVidUviMultiplyResultModifier : public ZoraVidUviDiceModifier {
 public:
  int Multiplier = 2;

  ZoraVidUviDice::Result Modify(ZoraVidUviDice::Result res) override;
  COMPONENT(ZoraVidUviMultiplyResultModifier, ZoraVidUviDiceModifier)
};

// Brings one strong puller, whatever the die shows.
class ZoraVidUviSpawnGiantModifier : public ZoraVidUviDiceModifier {
 public:
  int PowerLevel = 6;

  ZoraVidUviDice::Result Modify(ZoraVidUviDice::Result res) override;
  COMPONENT(ZoraVidUviSpawnGiantModifier, ZoraVidUviDiceModifier)
};

// Lobs one die after the other, and shows where it will come down.
class ZoraVidUviDiceCannon : public engine::Component {
 public:
  SafeEvent<engine::Ref<ZoraVidUviDice>> OnDiceFired;
  float Cooldown = 0;  // seconds
  float RangeMin = 0;  // metres
  float RangeMax = 0;
  float TargetHeight = 0;     // in the world, where the arc ends
  float ProjectileSpeed = 0;  // metres per second
  engine::Ref<ZoraVidUviDice> DiceTemplate;
  engine::Ref<engine::Transform> AimHorizontalTransform;
  engine::Ref<engine::Transform> AimVerticalTransform;
  float AimRangeDeadzone = 0.1f;  // an aim of this length still gives RangeMin
  int AimRenderPointCount = 25;
  engine::Ref<engine::LineRenderer> AimRenderer;
  engine::Ref<engine::Transform> AimPointRenderer;
  engine::Ref<engine::Image> CooldownFill;
  float CooldownRemaining = 0;
  engine::SceneEvent OnShot;

  void Initialize();
  void Cleanup();
  void PrepareDice();
  void RefreshCooldownDisplay();
  void UpdateAim(engine::Vector2 aim);  // y is ahead, x to the left
  void UpdateLineRenderer();
  void HideAim() { ShowAim(false); }
  void Release();
  float GetVerticalAimAngleFromRange(float range) const;  // degrees, the flatter of the two
  engine::Vector3 SampleParabola(float normalizedT, float targetRange) const;

  void OnFrame() override;
  void OnDrawLines() override;

 private:
  void ShowAim(bool isShown);
  std::vector<engine::Vector3> GetArc(float range, int count) const;

  float _targetRange = 0;
  engine::Ref<ZoraVidUviDice> _diceInstance;
  COMPONENT(ZoraVidUviDiceCannon, engine::Component)
};
