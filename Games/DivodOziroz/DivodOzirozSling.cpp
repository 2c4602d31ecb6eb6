/*
 * Takes the runner through a sling by changing its state and the wind. The start trigger sets it
 * to InSlingshot with narrower limits, the stretch trigger stops its pace and waits, and then
 * LaunchCRT sets it running again with a new wind behind it. A runner that arrives without wind
 * takes the same path with reversed values. The band only watches the state and the place, and
 * draws itself accordingly.
 */
#include "Games/DivodOziroz/DivodOzirozSling.h"

#include "Engine/Physics/Collider.h"
#include "Engine/Rendering/LineRenderer.h"
#include "Games/DivodOziroz/DivodOzirozMainController.h"
#include "Games/DivodOziroz/DivodOzirozPlayerController.h"
#include "Games/DivodOziroz/DivodOzirozWind.h"
#include "ZidFramework/Core/FollowTargetTransformController.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/ThisLevel.h"

using namespace engine;
using RunnerState = DivodOzirozPlayerController::StateType;

DESCRIBE(DivodOzirozSlingStartTrigger, FIELDS(LeftPoleTransform, RightPoleTransform, XPosOffset))
DESCRIBE(DivodOzirozSlingStretchTrigger,
         FIELDS(SlingPropelForwardSpeed, SlingPropelUpwardSpeed, TimeUntilLaunch, BackwardsTrigger))
DESCRIBE(DivodOzirozSlingBand, FIELDS(Line, Grip))

namespace {

// A runner that is blown back to a camera that stands still is lost.
void StopCamera() { DivodOzirozMainController::Instance->FollowTargetController->SetTarget(nullptr); }

}  // namespace

void DivodOzirozSlingStartTrigger::OnFirstFrame() {
  WindController = DivodOzirozMainController::Instance->WindController;
}

void DivodOzirozSlingStartTrigger::OnTriggerEnter(Collider& other) {
  const auto runner = other.Find<DivodOzirozPlayerController>();
  if (!runner || _triggered || runner->CurrentState != RunnerState::Running) return;
  // Poles at -2 and 2 with an offset of 0.1 give -1.9 to 1.9. MoveToTarget keeps to these as long
  // as the state set below lasts.
  runner->SlingLimitX = {LeftPoleTransform->GetPosition().x + XPosOffset,
                         RightPoleTransform->GetPosition().x - XPosOffset};
  runner->CurrentState = RunnerState::InSlingshot;
  _triggered = true;
}

void DivodOzirozSlingStretchTrigger::OnCreated() {
  WindController = DivodOzirozMainController::Instance->WindController;
  GameplayManager::Instance->OnGameOver.AddListener({this, &Self::OnGameOver});
}

void DivodOzirozSlingStretchTrigger::OnDestroyed() {
  // The manager may be gone before this trigger is. If it is not, it must not keep a listener to a
  // destroyed object.
  if (const auto manager = GameplayManager::Instance.GetStored())
    manager->OnGameOver.RemoveListener({this, &Self::OnGameOver});
}

void DivodOzirozSlingStretchTrigger::OnGameOver(int levelIndex) {
  WindController->ResetWind();
  // Otherwise a launch that is still waiting could start the wind again after the loss.
  StopRoutine(_launchCrt);
}

void DivodOzirozSlingStretchTrigger::OnTriggerEnter(Collider& other) {
  const auto runner = other.Find<DivodOzirozPlayerController>();
  if (!runner) return;
  const bool isInSling = runner->CurrentState == RunnerState::InSlingshot;
  if (BackwardsTrigger && WindController->WindBlowing && !isInSling) StopCamera();
  // The flag is touched only by a runner in the sling, so one that passes by outside does not use
  // it up.
  if (!isInSling || std::exchange(_waiting, true)) return;
  runner->CurrentForwardSpeed = 0;
  // Before the routine starts, because it reads the values that Fail changes.
  if (!WindController->WindBlowing) Fail(*runner);
  _launchCrt = ThisLevel::Run(this, LaunchCRT(runner));
}

void DivodOzirozSlingStretchTrigger::Fail(DivodOzirozPlayerController& runner) {
  SlingPropelUpwardSpeed = 0;
  TimeUntilLaunch = 0;
  // 20 becomes -20, a wind towards the camera. With no pace of its own and no wait, the runner is
  // blown back until HasFallen finds it too near.
  SlingPropelForwardSpeed = -SlingPropelForwardSpeed;
  runner.InitialForwardSpeed = 0;
  StopCamera();
}

Routine DivodOzirozSlingStretchTrigger::LaunchCRT(Ref<DivodOzirozPlayerController> runner) {
  co_await Seconds(TimeUntilLaunch);
  // During the wait it may have been knocked down, and then there is no body left to launch.
  if (GameplayManager::Instance->IsGameLost() || !runner->MainRigidbody) co_return;
  WindController->StopWind(false);
  runner->CurrentState = RunnerState::Running;
  runner->CurrentForwardSpeed = runner->InitialForwardSpeed;
  WindController->StartWind({0, 0, SlingPropelForwardSpeed}, false, false);
  // Run keeps the vertical speed, so this push lasts: 7 newton seconds give a body of 1 kilogram 7
  // metres per second.
  runner->MainRigidbody->AddForce(Vector3::Up * SlingPropelUpwardSpeed, ForceMode::Impulse);
}

void DivodOzirozSlingBand::OnLateFrame() {
  constexpr float kReach = 6;  // metres: a runner further back is in another sling
  const auto& runner = DivodOzirozMainController::Instance->PlayerInstance;
  if (!runner || Line->GetPoints().empty()) return;
  const Vector3 left = Line->GetPoints().front(), right = Line->GetPoints().back();
  // The right end of the part behind the back. The left end lies twice Grip.x further left: for a
  // runner at x 1 they are at 1.45 and 0.55.
  const Vector3 back = GetTransform().ToLocalPoint(runner->GetTransform().GetPosition()) + Grip;
  const bool isDrawn = runner->CurrentState == RunnerState::InSlingshot && back.z < 0 && back.z > -kReach;
  if (isDrawn) {
    Line->SetPoints({left, back + Vector3::Left * (2 * Grip.x), back, right});
  } else if (Line->GetPointCount() > 2) {
    Line->SetPoints({left, right});
  }
}
