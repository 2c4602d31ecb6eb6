/*
 * Moves a dolphin beside the rider by copying the rider's z in each frame, while x and y stay its
 * own. The rider's jump and pickup events, connected in the controller's Setup, start a leap or a
 * spin. Both end through the one timer in SwimAfter, which leads back to swimming.
 */
#include "Games/ZeveZuv/ZeveZuvDolphin.h"

#include "ZidFramework/Core/ThisLevel.h"

using namespace engine;

DESCRIBE(ZeveZuvDolphin,
         FIELDS(MyTransform, SimpleAnimationController, CurrentState, JumpAnimationSpeed, JumpDuration, SpinDuration,
                JumpDurationBeforeLandingPercentage, LandingTransform, TargetTransform, OnSwimStart, OnJumpStart,
                OnLanding),
         OPERATIONS(Jump, Spin, SetSwimState))

void ZeveZuvDolphin::OnFrame() {
  if (!TargetTransform) return;
  const Vector3 here = MyTransform->GetPosition();
  MyTransform->SetPosition({here.x, here.y, TargetTransform->GetPosition().z});
}

void ZeveZuvDolphin::Jump() {
  if (CurrentState == DolphinStateType::Jump) return;
  CurrentState = DolphinStateType::Jump;
  OnJumpStart.Invoke();
  SimpleAnimationController->ChangeState("Jump");
  // A clip of 1 s played at 1.4 lasts about 0.71 s, and with 0.8 the landing is announced after
  // about 0.57 s. The landing place is read at that moment, not at the leap.
  const float seconds = JumpAnimationSpeed > 0 ? JumpDuration / JumpAnimationSpeed : JumpDuration;
  SwimAfter(seconds);
  ThisLevel::After(JumpDurationBeforeLandingPercentage * seconds,
                   {this, [this] { OnLanding.Invoke(LandingTransform->GetPosition()); }});
}

void ZeveZuvDolphin::Spin() {
  if (CurrentState != DolphinStateType::Swim) return;
  CurrentState = DolphinStateType::Spin;
  SimpleAnimationController->ChangeState("Spin");
  SwimAfter(SpinDuration);
}

void ZeveZuvDolphin::SwimAfter(float seconds) {
  // A leap may break off a spin. Without this, a spin of 1 s broken off at 0.9 s would end the
  // leap 0.1 s after its start.
  _returnToSwimming.Kill();
  _returnToSwimming = ThisLevel::After(seconds, {this, &Self::SetSwimState});
}

void ZeveZuvDolphin::SetSwimState() {
  CurrentState = DolphinStateType::Swim;
  OnSwimStart.Invoke();
}

DESCRIBE(ZeveZuvDolphinController, FIELDS(DolphinTemplate, XOffset))

void ZeveZuvDolphinController::Setup() {
  const Vector3 place = Player->PlayerTransform->GetPosition() + Vector3::Right * XOffset;
  DolphinInstance = ThisLevel::Spawn(DolphinTemplate, place, Quaternion::Identity, &GetTransform());
  DolphinInstanceComponent = DolphinInstance->FindInChildren<ZeveZuvDolphin>();
  // Until this is set, OnFrame leaves the dolphin where it is.
  DolphinInstanceComponent->TargetTransform = Player->PlayerTransform;
  Player->OnJumpStart.AddListener({DolphinInstanceComponent, &ZeveZuvDolphin::Jump});
  Player->OnPickup.AddListener({DolphinInstanceComponent, &ZeveZuvDolphin::Spin});
}
