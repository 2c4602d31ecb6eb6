#pragma once

#include <string>
#include <vector>

#include "Engine/Math/Curve.h"
#include "Engine/Math/Vector.h"
#include "ZidFramework/Core/GameplayBehaviours.h"
#include "ZidFramework/Core/Singleton.h"

// Slows the game down and lets it go again, along a curve over real time.
class TimeSlowGameplayController : public GameplayBehaviourBase {
 public:
  struct SlowdownData {
    std::string ID;
    engine::Curve LerpCurve = engine::Curve::Constant(1);
    float Duration = 1;  // seconds of real time
    bool ResetOnEnd = false;
    engine::Vector2 TimeScaleRange{0.1f, 1};  // the time scale where the curve is 0, and where it is 1
    RECORD(SlowdownData)
  };

  inline static Singleton<TimeSlowGameplayController> Instance;

  engine::Curve TimeCurve = engine::Curve::Constant(1);  // these three are for a slowdown without a name
  engine::Vector2 TimeCurveRange{0.1f, 1};
  float RealtimeSlowdownDuration = 1;
  bool CanRestartSlowdown = true;  // off: a running one is not replaced
  std::vector<SlowdownData> SlowdownDataList;

  void StartSlowdown();
  void StartSlowdown(const std::string& id);
  void StartSlowdown(const SlowdownData& data);
  void StartSlowdown(const engine::Curve& curve, float duration, bool resetOnEnd, float lowValue, float highValue);
  void StopSlowdown();  // full speed at once

  void Setup() override {}
  void Stop() override { StopSlowdown(); }
  void Unsetup(bool isQuittingGameplay) override { StopSlowdown(); }

 private:
  engine::Routine SlowdownCRT(engine::Curve curve, float duration, bool resetOnEnd, float lowValue, float highValue);

  engine::RoutineHandle _slowdownCRT;
  COMPONENT(TimeSlowGameplayController, GameplayBehaviourBase)
};

class LimitTargetFramerate : public engine::Component {
 public:
  bool ApplyOnEnable = true;
  bool SetTargetFramerate = true;
  int TargetFrameRate = 60;
  bool SetVSync = true;
  int VSyncValue = 0;  // display refreshes for each frame; 0 doesn't wait for the display

  void Apply();

  void OnEnabled() override;
  COMPONENT(LimitTargetFramerate, engine::Component)
};

class SetTargetFrameRate : public engine::Component {
 public:
  int TargetFrameRate = 60;

  void OnCreated() override;
  COMPONENT(SetTargetFrameRate, engine::Component)
};
