/*
 * Moves the runner by setting its whole velocity in each physics step while it runs or is in a
 * sling. The drag methods only store a target, a direction and whether the finger is down; Run
 * turns these into sideways speed, adds the forward pace and the wind, and keeps the vertical
 * speed that gravity and impulses have made. Slings change the state, the limits and the pace from
 * outside. Die sets the state to Finished, after which Run no longer overwrites the velocity.
 */
#include "Games/DivodOziroz/DivodOzirozPlayerController.h"

#include "Engine/Rendering/Camera.h"
#include "Engine/Scene/Time.h"
#include "Games/DivodOziroz/DivodOzirozWind.h"
#include "ZidFramework/Components/AnimatorComponents.h"
#include "ZidFramework/Components/Ragdoll.h"
#include "ZidFramework/Core/Finding.h"
#include "ZidFramework/Core/GameplayManager.h"

using namespace engine;

DESCRIBE(DivodOzirozPlayerController,
         FIELDS(MainRigidbody, GenericRagdoll, AnimationController, InitialFollowTransform, LimitX, SlingLimitX,
                XDeltaPositionFactor, HorizontalSpeed, HorizontalSpeedInSlingshot, WindHorizontalSpeed,
                InitialForwardSpeed, CurrentForwardSpeed, Gravity, AnimationSpeedFactor, MinAnimationSpeedFactor,
                MaxAnimationSpeedFactor, PlayerPosOffScreenOffset),
         FIELDS(RootTransform, HumanoidTransform, PostFinishLineFollowTransform, FloorTransformBehind, MaxForwardSpeed,
                IsSpeedGainPercentage, SpeedGainPerStackItem),
         OPERATIONS(Die))

Ref<DivodOzirozPlayerController> DivodOzirozPlayerController::OfTagged(const Collider& collider) {
  return collider.GetObject().Tag == "Player" ? OwnerOf<DivodOzirozPlayerController>(collider) : nullptr;
}

void DivodOzirozPlayerController::Setup(float endPosition) {
  StartZPosition = MainRigidbody->GetPosition().z;
  EndZPosition = endPosition;
}

void DivodOzirozPlayerController::OnFirstFrame() {
  AnimationController->Move();
  _cameraTransform = &Camera::GetMain()->GetTransform();
}

void DivodOzirozPlayerController::MoveToTarget(float xPos, bool isTouch) {
  const float target = Lerp(LimitX.x, LimitX.y, xPos);
  // Summed up before CurrentX changes, so that a slow drag counts too: three moves of 0.004 metres
  // make 0.012, which passes the threshold and sets the direction anew.
  _targetXDelta += CurrentX - target;
  CurrentX = CurrentState == StateType::InSlingshot ? Clamp(target, SlingLimitX.x, SlingLimitX.y) : target;
  if (isTouch && std::abs(_targetXDelta) >= 0.01f && MainRigidbody) {
    _targetXDelta = 0;
    if (const float way = CurrentX - MainRigidbody->GetPosition().x; std::abs(way) > 0.00001f) XMoveDir = Sign(way);
  }
  _isTouchHeld = isTouch;
}

void DivodOzirozPlayerController::MoveDeltaXLocal(float delta, bool isTouch) {
  CurrentX = Clamp(CurrentX + XDeltaPositionFactor * delta, LimitX.x, LimitX.y);
  _isTouchHeld = isTouch;
}

void DivodOzirozPlayerController::OnPhysicsStep() {
  if (!MainRigidbody) return;
  // Once the game is lost this is skipped, or a runner lying out of bounds would end it again in
  // each step.
  if (!GameplayManager::Instance->IsGameLost() && HasFallen()) {
    Die(true);
    GameplayManager::Instance->GameOver();
  }
  MainRigidbody->AddForce(Vector3::Down * Gravity, ForceMode::Acceleration);
  if (CurrentState == StateType::Running || CurrentState == StateType::InSlingshot) Run();
}

bool DivodOzirozPlayerController::HasFallen() const {
  const Vector3 place = MainRigidbody->GetPosition();
  // With limits of -5 and 5 it is lost beyond -6 and 6. With an offset of 10, a camera at z 0
  // loses a runner at z 9, since 0 is more than -1.
  return place.x < LimitX.x - 1 || place.x > LimitX.y + 1 || place.y < -0.5f ||
         _cameraTransform->GetPosition().z > place.z - PlayerPosOffScreenOffset;
}

void DivodOzirozPlayerController::Run() {
  const float x = MainRigidbody->GetPosition().x;
  const Vector3 velocity = MainRigidbody->GetVelocity();
  const bool isInSling = CurrentState == StateType::InSlingshot;
  // Without a finger, or outside the track, the target is where it already is, so it does not
  // steer.
  if (!_isTouchHeld || x < LimitX.x || x > LimitX.y) CurrentX = x;
  Animate(velocity.z);

  // A target on the other side of XMoveDir has been overshot. It counts as reached, or the runner
  // would tremble around it.
  const float way = Sign(CurrentX - x) == XMoveDir ? CurrentX - x : 0;
  const float top = isInSling ? HorizontalSpeedInSlingshot : HorizontalSpeed;
  // The speed that gets there in one step, up to the top speed: 0.1 metres in 0.02 seconds is 5,
  // while 1 metre would be 50 and is cut to 10.
  float sideways = Clamp(way / Time::PhysicsStep, -top, top);
  float forward = CurrentForwardSpeed;

  const Vector3 wind = WindController->WindDirection * std::max(WindController->ForceIntensity, 0.f);
  if (wind.x != 0) {
    sideways = SteerInSideWind(std::abs(sideways), way, wind.x);
    Animate(std::abs(velocity.x));
  } else if (isInSling && forward == 0) {
    // Cancels the wind that is added below, so z stays at 0 until the launch.
    forward = -wind.z;  // the stretched sling holds it
  }
  MainRigidbody->SetVelocity(Vector3(sideways, velocity.y, forward) + wind);
}

// The stronger the wind has become, the more sluggish. Steering into it cancels it.
float DivodOzirozPlayerController::SteerInSideWind(float speed, float way, float wind) const {
  // 1 without force, 0 at full force. MaxForceIntensity must not be 0.
  const float calm = 1 - WindController->ForceIntensity / WindController->MaxForceIntensity;
  const float top = Lerp(WindHorizontalSpeed, speed, calm);
  // At full force, with a top of 4 and the finger 5 metres away on a track of 10, this is 2.
  // Against a wind of -3 it becomes 5, and Run's adding the wind leaves 2.
  float inStorm = way == 0 ? 0 : top * way / (LimitX.y - LimitX.x);
  if (inStorm != 0 && Sign(inStorm) != Sign(wind)) inStorm -= wind;
  return Sign(inStorm) * Lerp(std::abs(inStorm), std::abs(top), calm);
}

void DivodOzirozPlayerController::Animate(float speed) {
  AnimationController->SetSpeed(
      std::min(std::max(MinAnimationSpeedFactor, speed * AnimationSpeedFactor), MaxAnimationSpeedFactor));
}

void DivodOzirozPlayerController::Die(bool useRagdoll) {
  CurrentState = StateType::Finished;
  // The vertical speed stays, so a runner in the air goes on falling.
  if (MainRigidbody) MainRigidbody->SetVelocity({0, MainRigidbody->GetVelocity().y, 0});
  CurrentForwardSpeed = 0;
  if (useRagdoll) GenericRagdoll->Die();
}
