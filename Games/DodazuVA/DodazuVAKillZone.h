#pragma once

#include "Engine/Interface/Canvas.h"
#include "Engine/Interface/Rectangle.h"
#include "Engine/Math/Curve.h"
#include "Games/DodazuVA/DodazuVAStats.h"
#include "ZidFramework/Core/GameplayBehaviours.h"
#include "ZidFramework/Core/Singleton.h"

class DodazuVAAgent;

// The safe circle, which shrinks in steps. All outside it is the kill zone.
class DodazuVAKillZoneManager : public GameplayBehaviourBaseUpdateable, public IDamageSource {
 public:
  struct KillZoneShrinkPeriod {
    float PeriodBefore = 5;         // seconds since the last step, the warning included
    float ShrinkDuration = 2;       // seconds
    float NewEndSizeFactor = 0.8f;  // of EndSize
    RECORD(KillZoneShrinkPeriod)
  };
  inline static Singleton<DodazuVAKillZoneManager> Instance;

  engine::Ref<engine::Transform> XYScaleTransform;  // in the centre; its scale in x and z is the radius
  engine::Ref<engine::Transform> SafeTransform;     // where enemies flee to
  float StartSize = 100;                            // metres
  float EndSize = 10;
  engine::Curve SizeCurve;                   // of each step, 0 to 1
  float GameplayTimeBeforeShrinking = 2;     // seconds
  float SecondsBeforeShrinkPeriodStart = 3;  // of warning
  std::vector<KillZoneShrinkPeriod> ShrinkPeriodList;
  SafeEvent<> OnBeforeShrinkPeriodStart;

  bool IsInKillZone(const engine::Vector3& position, float radius) const;  // with any part of that disc

  void Setup() override;
  void Stop() override;
  void Unsetup(bool isQuittingGameplay) override;
  void CustomUpdate() override {}

 private:
  engine::Routine ShrinkCRT();
  void SetRadius(float radius);

  engine::RoutineHandle _shrinking;
  COMPONENT(DodazuVAKillZoneManager, GameplayBehaviourBaseUpdateable)
};

// Hurts its agent while that is in the kill zone.
class DodazuVAKillZoneTracker : public engine::Component {
 public:
  engine::Ref<DodazuVAAgent> MyAgent;
  float MyRadius = 0.5f;                     // metres
  float TimeBetweenEnterAndDamaging = 0.5f;  // seconds
  float TimeBetweenDamaging = 1;
  float Damage = -1;  // added to health

  bool CanUpdate = false;
  bool IsInKillZone = false;

  void Setup() { CanUpdate = true; }
  void Stop();
  void OnFrame() override;

 private:
  engine::Routine DamageCRT();

  engine::RoutineHandle _damaging;
  COMPONENT(DodazuVAKillZoneTracker, engine::Component)
};

// Counts down to the next step.
class DodazuVAKillZoneUI : public engine::Component {
 public:
  int CountdownNumberCount = 3;
  engine::Ref<engine::Rectangle> FloatingTextRoot;
  engine::Ref<engine::SceneObject> FloatingTextTemplate;
  engine::Ref<engine::Canvas> ZoneCountdownCanvas;

  void OnEnabled() override;

 private:
  void StartCountdown();
  void EndCountdown();
  engine::Routine CountdownCRT();

  bool _isListening = false;
  COMPONENT(DodazuVAKillZoneUI, engine::Component)
};
