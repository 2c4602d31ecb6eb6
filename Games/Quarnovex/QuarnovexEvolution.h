#pragma once

#include <string>
#include <vector>

#include "Engine/Scene/SceneObject.h"
#include "Engine/Scene/Singleton.h"
#include "ZidFramework/Core/SafeEvent.h"
#include "ZidFramework/Core/SceneEvents.h"

struct QuarnovexEvolutionData {
  std::string EvolutionStageTitle;
  int EvolutionPickupCountToEvolve = 0;  // points that lead on to the next stage; the last one holds no more than this
  RECORD(QuarnovexEvolutionData)
};

// The stages that a runner can pass through, from the first to the last. One stands in the scene.
class QuarnovexLevelData : public engine::Component {
 public:
  std::vector<QuarnovexEvolutionData> EvolutionDataList;
  COMPONENT(QuarnovexLevelData, engine::Component)
};

// Evolves its runner with the points that pickups and gates give, and devolves it with those they take. What a full
// stage has too much counts for the next one; what is missing is taken from the stage below.
class QuarnovexPlayerEvolutionController : public engine::Component {
 public:
  inline static engine::Singleton<QuarnovexPlayerEvolutionController> instance;  // that of the one runner there is

  engine::SceneEvent OnEvolve;
  engine::SceneEvent OnDevolve;
  engine::SceneEvent OnFullyDevolved;  // points were missing at the first stage
  engine::SceneEvent OnPositiveOffset;
  engine::SceneEvent OnNegativeOffset;
  SceneEventString OnOffsetApplied;                   // "+3", "-2"
  SafeEvent<int, int> OnEvolutionPickupCountChanged;  // the stage's points, and how many fill it
  SafeEvent<int> OnEvolutionStageIndexChanged;
  SafeEvent<> OnSetup;

  void Setup();
  bool ChangeEvolutionStep(int offset);  // whether the stage changed
  void ChangeEvolutionStepForEvent(int offset) { ChangeEvolutionStep(offset); }

  const QuarnovexEvolutionData& GetCurrentEvolutionData() const { return GetStage(_currentEvolutionStageIndex); }
  int GetCurrentEvolutionStageIndex() const { return _currentEvolutionStageIndex; }
  bool DidSetup() const { return _didSetup; }

  void OnCreated() override;

 private:
  const QuarnovexEvolutionData& GetStage(int index) const;
  void Evolve(int offset);
  void Devolve(int offset);

  engine::Ref<QuarnovexLevelData> _levelData;
  int _currentEvolutionPickupCount = 0;
  int _currentEvolutionStageIndex = 0;
  bool _didSetup = false;
  COMPONENT(QuarnovexPlayerEvolutionController, engine::Component)
};

// Gives its points to the first runner that touches it, once.
class QuarnovexEvolutionPickupController : public engine::Component {
 public:
  engine::SceneEvent OnTrigger;

  void OnTriggerEnter(engine::Collider& other) override;

 private:
  int _evolutionStepOffset = 0;
  bool _destroySelfOnPlayerTriggerEnter = false;
  bool _alwaysTrigger = false;  // off: OnTrigger only tells of a new stage
  bool _didTrigger = false;
  COMPONENT(QuarnovexEvolutionPickupController, engine::Component)
};
