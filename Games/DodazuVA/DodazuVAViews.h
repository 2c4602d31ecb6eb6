#pragma once

#include "Engine/Interface/Canvas.h"
#include "Engine/Interface/Label.h"
#include "Engine/Interface/Rectangle.h"
#include "Engine/Interface/Widgets.h"
#include "Games/DodazuVA/DodazuVAAgents.h"
#include "ZidFramework/Core/GameplayBehaviours.h"

class SimpleAnimationController;
class VibrationManager;

// An agent's health bar, which follows it over the screen.
class DodazuVAAgentUI : public engine::Component {
 public:
  engine::Ref<DodazuVAAgent> MyAgent;
  engine::Ref<engine::Rectangle> MyRectTransform;
  engine::Ref<engine::Canvas> MyCanvas;
  engine::Ref<engine::Slider> HealthSlider;
  bool AlwaysShow = true;
  float XSecondsToShowAfterChange = 2;

  void OnEnabled() override;
  void OnDisabled() override;
  void OnLateFrame() override;

 private:
  void OnStatValueChanged(DodazuVAStatType type, float oldValue, float newValue);
  engine::Routine HideCRT();
  COMPONENT(DodazuVAAgentUI, engine::Component)
};

// Marks whom its agent aims at.
class DodazuVATargetMarker : public engine::Component {
 public:
  engine::Ref<DodazuVAAgent> MyAgent;
  engine::Ref<engine::SceneObject> MarkerObject;
  engine::Ref<engine::Transform> MarkerTransform;
  engine::Ref<engine::Transform> Target;

  void OnEnabled() override;
  void OnLateFrame() override;

 private:
  void OnTargetChanged(engine::Ref<engine::Transform> target);
  COMPONENT(DodazuVATargetMarker, engine::Component)
};

// Sparks when the agent above it is hurt.
class DodazuVADamageVFX : public engine::Component {
 public:
  engine::Ref<engine::ParticleSystem> PS;
  int EmitCount = 50;
  engine::SceneEvent OnHealthDamaged;
  engine::Ref<DodazuVAAgent> MyAgent;

  void Apply() { PS->Emit(EmitCount); }
  void OnEnabled() override;
  void OnDisabled() override;

 private:
  void OnStatValueChanged(DodazuVAStatType type, float oldValue, float newValue);
  COMPONENT(DodazuVADamageVFX, engine::Component)
};

// Lets an agent's figure act what happens to it.
class DodazuVAAnimationControllerBridge : public engine::Component {
 public:
  engine::Ref<DodazuVAAgent> Agent;
  engine::Ref<SimpleAnimationController> AC;
  engine::Ref<DodazuVAWeapon> Weapon;
  engine::Ref<DodazuVAStats> Stats;
  float IdleStateSpeedThreshold = 0.01f;  // of the animator's speed
  float SpeedFactor = 0.25f;              // from metres per second to that
  float MaxSpeed = 3;
  bool ShouldDisableACGOOnDie = true;  // the figure vanishes instead of falling
  float DebugSpeed = 0;

  void OnEnabled() override;
  void OnDisabled() override;
  void OnLateFrame() override;

 private:
  void OnFire();
  void OnStatValueChanged(DodazuVAStatType type, float oldValue, float newValue);
  void OnGameStop();

  engine::Vector3 _lastPosition;
  COMPONENT(DodazuVAAnimationControllerBridge, engine::Component)
};

// How many enemies are left, and how many the player has shot.
class DodazuVAKillTrackingUI : public engine::Component {
 public:
  engine::Ref<engine::Label> AliveText;
  engine::Ref<engine::Label> KilledText;

  void OnFirstFrame() override;
  COMPONENT(DodazuVAKillTrackingUI, engine::Component)
};

// Stars for the player's share of the kills.
class DodazuVAStarUI : public GameplayBehaviourBase {
 public:
  std::vector<engine::Ref<engine::Image>> StarImageList;
  float PercentageForStar3 = 0.6f;  // 0 to 1
  float PercentageForStar2 = 0.3f;

  int CountStars(int kills, int enemies) const;
  void Setup() override { Show(0); }
  void Stop() override;
  void Unsetup(bool isQuittingGameplay) override {}

 private:
  void Show(int stars);
  COMPONENT(DodazuVAStarUI, GameplayBehaviourBase)
};

// The match's start and every hit can be felt.
class DodazuVAVibrationBridge : public engine::Component {
 public:
  void OnFirstFrame() override;

 private:
  engine::Ref<VibrationManager> _vm;
  COMPONENT(DodazuVAVibrationBridge, engine::Component)
};

// Spins about an axis of its own, by the frame and not by the time.
class RotatingScript : public engine::Component {
 public:
  float xRotation = 0, yRotation = 0, zRotation = 0;  // the axis
  float SpeedRotation = 5;                            // degrees per frame

  void OnFrame() override;
  COMPONENT(RotatingScript, engine::Component)
};

// The place of a button that keeps a dressed character. It saves nothing.
class SaveTemplate : public engine::Component {
 public:
  engine::Ref<engine::SceneObject> saveObject;
  engine::Ref<engine::Label> savePathText;

  void Save() {}
  COMPONENT(SaveTemplate, engine::Component)
};
