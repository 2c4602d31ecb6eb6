/*
 * Plays a chain of bonus platforms on which a tornado throws the runner on to the next one. The
 * throw sets the runner to Paused, lets the camera follow its height and adds a platform with a
 * faster tornado at the end of the chain. The landing trigger sets it running again and may raise
 * the currency multiplier, and the winning trigger ends the level. A platform must have registered
 * itself as the last one before the first throw, or there is nowhere to add another.
 */
#include "Games/DivodOziroz/DivodOzirozBonus.h"

#include "Engine/Animation/Animator.h"
#include "Engine/Physics/Collider.h"
#include "Engine/Physics/Physics.h"
#include "Engine/Platform/Log.h"
#include "Games/DivodOziroz/DivodOzirozMainController.h"
#include "Games/DivodOziroz/DivodOzirozPlayerController.h"
#include "Games/DivodOziroz/DivodOzirozScore.h"
#include "Games/DivodOziroz/DivodOzirozWind.h"
#include "ZidFramework/Components/AnimatorComponents.h"
#include "ZidFramework/Core/FollowTargetTransformController.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/Utilities.h"

using namespace engine;

DESCRIBE(DivodOzirozMinigame, FIELDS(SpawnNextPositionholder, Tornado))
DESCRIBE(DivodOzirozMinigameController, FIELDS(MinigameTemplate, LastTornadoSpeed, SpeedAdd),
         OPERATIONS(SpawnNextTornado, CleanPlatforms))
DESCRIBE(DivodOzirozTornadoJump,
         FIELDS(Tornado, JumpStrenght, ForwardStrenght, MinimumForceToTriggerAnimation, JumpStrenghtModifier))
DESCRIBE(DivodOzirozLandignAfterTornado)
DESCRIBE(DivodOzirozGameWon)

namespace {

// Height is followed only during a throw; on the ground the camera keeps to z.
void SetCameraFollowsHeight(bool follows) {
  using enum FollowTargetTransformController::FollowType;
  DivodOzirozMainController::Instance->FollowTargetController->FollowMode = follows ? YZ : Z;
}

}  // namespace

// Copies do this too, though SpawnNextTornado has named them by then.
void DivodOzirozMinigame::OnFirstFrame() { DivodOzirozMinigameController::Instance->LastMinigame = this; }

void DivodOzirozMinigameController::SpawnNextTornado() {
  if (!LastMinigame) return LogWarning("The level has no platform that another could follow");
  // The new platform goes where the last one marks its end, under the same parent, so the chain
  // grows from copy to copy.
  _platforms.push_back(Copy(MinigameTemplate, LastMinigame->SpawnNextPositionholder->GetPosition(),
                            Quaternion::Identity, LastMinigame->GetTransform().GetParent()));
  LastMinigame = _platforms.back()->FindInChildren<DivodOzirozMinigame>();
  // Raised before it is handed on, so the first copy is already faster: from 4 with 0.5 added, the
  // tornadoes get 4.5, then 5.
  LastTornadoSpeed += SpeedAdd;
  LastMinigame->Tornado->MovingSpeed = LastTornadoSpeed;
}

// Removes the copies only; the level's own platform is not in the list.
void DivodOzirozMinigameController::CleanPlatforms() { ListUtilityZid::DestroyObjects(_platforms); }

void DivodOzirozTornadoJump::OnTriggerEnter(Collider& other) {
  using enum DivodOzirozPlayerController::StateType;
  const auto runner = DivodOzirozPlayerController::OfTagged(other);
  // The tornado may sweep over it again as it rises, or when the level has ended.
  if (!runner || runner->CurrentState == Paused || runner->CurrentState == Finished) return;
  // Set first, as this state is what makes further sweeps of the tornado count for nothing.
  runner->CurrentState = Paused;
  const float distance = Distance(Tornado->GetPosition(), other.GetTransform().GetPosition());
  // The curve turns the distance from the tornado into a share of the strength: 0.5 of 20 throws
  // the runner up at 10. A weak throw leaves the animation as it is.
  const float lift = JumpStrenghtModifier.Evaluate(distance) * JumpStrenght;
  if (lift > MinimumForceToTriggerAnimation) runner->AnimationController->Animator->SetInt("Fall", 1);
  // Replaces the old velocity, sideways part included, so the flight goes straight ahead.
  runner->MainRigidbody->SetVelocity({0, lift, ForwardStrenght});
  SetCameraFollowsHeight(true);
  DivodOzirozMinigameController::Instance->SpawnNextTornado();
}

void DivodOzirozLandignAfterTornado::OnTriggerEnter(Collider& other) {
  const auto runner = DivodOzirozPlayerController::OfTagged(other);
  if (!runner) return;
  if (const Hit hit = Physics::Raycast({runner->GetTransform().GetPosition(), Vector3::Down}, 5)) {
    const std::string& name = hit.Collider->GetObject().Name;
    LogInfo(name);
    // The name of the floor piece is its rank, and the multiplier is one more: "1" gives 2 and "3"
    // gives 4. Any other name leaves the multiplier alone.
    if (name == "1" || name == "2" || name == "3")
      DivodOzirozCurrencyController::Instance->SetMultiplier(name[0] - '0' + 1);
  }
  // Switches off this trigger's own collider, so each landing place counts once.
  Find<BoxCollider>()->SetEnabled(false);
  runner->CurrentState = DivodOzirozPlayerController::StateType::Running;
  runner->AnimationController->Animator->SetInt("Fall", 0);
  SetCameraFollowsHeight(false);
}

void DivodOzirozGameWon::OnTriggerEnter(Collider& other) {
  const auto runner = DivodOzirozPlayerController::OfTagged(other);
  if (!runner || !runner->MainRigidbody) return;
  GameplayManager::Instance->GameWon();
  // Finished also keeps a tornado from throwing the runner after the win.
  runner->CurrentState = DivodOzirozPlayerController::StateType::Finished;
  runner->AnimationController->Victory();
  runner->MainRigidbody->SetVelocity({});
}
