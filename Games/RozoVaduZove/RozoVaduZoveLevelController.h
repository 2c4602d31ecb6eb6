#pragma once

#include "Games/RozoVaduZove/RozoVaduZoveElements.h"
#include "Games/RozoVaduZove/RozoVaduZovePaths.h"
#include "ZidFramework/Core/GameplayBehaviours.h"

// Builds the course: slopes, a jump after each, the pool where the last one ends, and a land below.
class RozoVaduZoveLevelController : public GameplayBehaviourBase {
 public:
  struct LevelElementTemplateMapping {
    RozoVaduZoveLevelElementType Type = RozoVaduZoveLevelElementType::Coins;
    engine::Ref<RozoVaduZoveLevelElementBase> Template;
    RECORD(LevelElementTemplateMapping)
  };

  std::vector<LevelElementTemplateMapping> TemplateMappings;
  engine::Ref<RozoVaduZoveRampGenerator> RampTemplate;
  engine::Ref<RozoVaduZoveJumpCurve> JumpTemplate;
  engine::Ref<engine::SceneObject> EndObject;
  engine::Ref<engine::Transform> PlayerSpawnPoint;
  engine::Ref<RozoVaduZoveEnvironmentFiller> EnvironmentFiller;
  float InitialPlayerOffset = 5;          // metres down the first slope
  float RampHeightOffset = 20;            // metres from the ground to the lowest point of a slope
  float PathWidth = 15;                   // metres
  float GravitationalAcceleration = -10;  // of jumps
  float PlayerMaxSpeed = 10;              // metres per second that jumps are shaped for
  std::vector<engine::Ref<RozoVaduZoveEnvironment>> Environments;  // each level draws one

  const engine::Ref<RozoVaduZoveLevelPathBase>& GetCurrentRamp() const { return _currentRamp; }
  bool NextPath();  // false on the last one
  // From the last path to that slope; without one, to the ground.
  engine::Ref<RozoVaduZoveJumpCurve> GenerateAirCurve(const RozoVaduZoveLevelPathBase::Elements& elements,
                                                      const engine::Ref<RozoVaduZoveRampGenerator>& nextRamp);

  void OnCreated() override;
  void Setup() override;
  void Unsetup(bool isQuittingGameplay) override;

 private:
  float BuildSlopes(
      const std::vector<LevelDataSerializable_RozoVaduZove::SlopeDefinition>& slopes);  // gives their lowest height
  void BuildLand(float length);

  engine::Ref<RozoVaduZoveLevelPathBase> _currentRamp;
  RozoVaduZoveLevelPathBase::TemplateMap _templateMapping;
  std::vector<engine::Ref<RozoVaduZoveLevelPathBase>> _levelPaths;  // in running order
  COMPONENT(RozoVaduZoveLevelController, GameplayBehaviourBase)
};
