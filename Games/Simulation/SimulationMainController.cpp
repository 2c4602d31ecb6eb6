/*
 * Spawns a level from its template, starts that level's dialogue on the first frame, and passes
 * the game's win and loss on to the level's own scene events. The level finds its sequencer when
 * it is created, and the first frame relies on that. The camera glides from one pose to another
 * over time, with each glide run under the one handle the camera holds.
 */
#include "Games/Simulation/SimulationMainController.h"

#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/ThisLevel.h"
#include "ZidFramework/Play/Motions.h"

using namespace engine;

DESCRIBE(SimulationLevelController, FIELDS(_executeOnStart, _onLevelSuccess, _onLevelFail))

void SimulationLevelController::OnCreated() {
  Instance = this;
  _sequencer = Find<GoToSequenceStepIDEffect>();
  GameplayManager::Instance->OnGameWon.AddListener({this, [this](int) { _onLevelSuccess.Invoke(); }});
  GameplayManager::Instance->OnGameOver.AddListener({this, [this](int) { _onLevelFail.Invoke(); }});
}

void SimulationLevelController::OnFirstFrame() {
  if (!_executeOnStart) return;
  if (!_sequencer) return LogError(GetObject().Name, " has no GoToSequenceStepIDEffect to start its dialogue");
  _sequencer->Execute();
}

DESCRIBE(SimulationMainController)

void SimulationMainController::Setup() {
  _currentLevel = ThisLevel::SpawnTemplate<SimulationLevelController>(Vector3(), Quaternion::Identity);
  if (_currentLevel) _currentLevel->GetObject().Name = Join("Level ", ThisLevel::GetIndex() + 1);
}

DESCRIBE(SimulationCamera, FIELDS(_defaultCurve), OPERATIONS(Initialize))

void SimulationCamera::Transition(const Vector3& targetPosition, const Quaternion& targetRotation, float duration,
                                  const std::optional<Curve>& curve) {
  Transition(GetTransform().GetPosition(), GetTransform().GetRotation(), targetPosition, targetRotation, duration,
             curve);
}

void SimulationCamera::Transition(Vector3 initialPosition, Quaternion initialRotation, Vector3 targetPosition,
                                  Quaternion targetRotation, float duration, const std::optional<Curve>& curve) {
  // The poses and the curve are captured by value, because the glide goes on after this call has
  // returned and its arguments are gone.
  ThisLevel::Rerun(_glide, this, Glide(duration, [=, this, easing = curve.value_or(_defaultCurve)](float t) {
                     // At the end the share is exactly 1 whatever the curve gives, or a curve
                     // ending at 0.98 would leave the camera 2% short.
                     const float share = t < 1 ? easing.Evaluate(t) : 1;
                     GetTransform().SetPositionAndRotation(Lerp(initialPosition, targetPosition, share),
                                                           Slerp(initialRotation, targetRotation, share));
                   }));
}
