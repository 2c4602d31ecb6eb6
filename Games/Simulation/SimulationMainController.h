#pragma once

#include <optional>

#include "Engine/Math/Curve.h"
#include "ZidFramework/Core/GameplayBehaviours.h"
#include "ZidFramework/Effects/SequenceSteps.h"

// The root of a story: starts its dialogue, and tells it how the level ended.
class SimulationLevelController : public engine::Component {
 public:
  inline static Singleton<SimulationLevelController> Instance;

  const engine::Ref<GoToSequenceStepIDEffect>& GetSequencer() const { return _sequencer; }

  void OnCreated() override;
  void OnFirstFrame() override;

 private:
  bool _executeOnStart = true;
  engine::SceneEvent _onLevelSuccess;
  engine::SceneEvent _onLevelFail;
  engine::Ref<GoToSequenceStepIDEffect> _sequencer;
  COMPONENT(SimulationLevelController, engine::Component)
};

// Each level is a short scene in which people talk, and the camera goes from shot to shot. The player picks the
// answers, which lead it to a good end or a bad one.
class SimulationMainController : public GameplayBehaviourBase {
 public:
  const engine::Ref<SimulationLevelController>& GetCurrentLevel() const { return _currentLevel; }

  void Setup() override;
  void Unsetup(bool isQuittingGameplay) override { _currentLevel = nullptr; }

 private:
  engine::Ref<SimulationLevelController> _currentLevel;
  COMPONENT(SimulationMainController, GameplayBehaviourBase)
};

// Glides from one shot to another.
class SimulationCamera : public GameplayBehaviourBase {
 public:
  inline static Singleton<SimulationCamera> Instance;

  void Initialize() { Instance = this; }
  void Transition(const engine::Vector3& targetPosition, const engine::Quaternion& targetRotation, float duration,
                  const std::optional<engine::Curve>& curve = {});
  void Transition(engine::Vector3 initialPosition, engine::Quaternion initialRotation, engine::Vector3 targetPosition,
                  engine::Quaternion targetRotation, float duration, const std::optional<engine::Curve>& curve = {});

  void Setup() override { Initialize(); }
  void Unsetup(bool isQuittingGameplay) override { Initialize(); }
  void OnCreated() override { Initialize(); }

 private:
  engine::Curve _defaultCurve = engine::Curve::EaseInOut();
  engine::RoutineHandle _glide;
  COMPONENT(SimulationCamera, GameplayBehaviourBase)
};
