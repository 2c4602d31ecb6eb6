#pragma once

#include <vector>

#include "Engine/Math/Curve.h"
#include "Engine/Physics/Rigidbody.h"
#include "ZidFramework/Components/Health.h"

// Glides and turns a kinematic body from pose to pose, for as long as it is enabled.
class DizoriRuzMovingObstacleController : public engine::Component {
 public:
  enum class RepeatType { Loop, PingPong };
  struct MoveData {
    float MoveDuration = 0;                    // seconds to get there
    engine::Ref<engine::Transform> Transform;  // the pose; not below the body
    float WaitDuration = 0;                    // seconds there
    bool IsRepaired = false;                   // its duration was reported
    RECORD(MoveData)
  };

  void OnReset() override;
  void OnEnabled() override { StartRoutine(MoveCRT()); }
  void OnDisabled() override { StopRoutines("MoveCRT"); }

 private:
  engine::Routine MoveCRT();
  engine::Routine VisitCRT(int index);

  engine::Ref<engine::Rigidbody> _rigidbody;
  float _defaultMoveDuration = 0.5f;  // seconds, in place of one that isn't above 0
  engine::Curve _moveCurve = engine::Curve::EaseInOut();
  RepeatType _repeatType = RepeatType::Loop;
  std::vector<MoveData> _moveDataList;
  COMPONENT(DizoriRuzMovingObstacleController, engine::Component)
};

// On a character: loses "Health", and then none for a while where it has an "Invulnerability".
class DizoriRuzDamageableEntityController : public MonsterArenaDamageableEntityController {
  COMPONENT(DizoriRuzDamageableEntityController, MonsterArenaDamageableEntityController)
};

// On a hazard: hurts whatever touches it.
class DizoriRuzTriggerEnterDamageController : public MonsterArenaTriggerEnterDamageController {
  COMPONENT(DizoriRuzTriggerEnterDamageController, MonsterArenaTriggerEnterDamageController)
};
