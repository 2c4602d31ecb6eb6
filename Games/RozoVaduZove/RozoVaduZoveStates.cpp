/*
 * Runs the game as states: waiting for a press, following slopes and jumps, diving, and the
 * ending. DoUpdate returns the state itself to stay or another one to move on, while Entered and
 * Exited switch poses, particles and displays. The states share the player, camera and course
 * through the main controller. The start state spawns the player that the others use without a
 * check, so it has to come first.
 */
#include "Games/RozoVaduZove/RozoVaduZoveStates.h"

#include "Engine/Platform/Screen.h"
#include "Engine/Rendering/Environment.h"
#include "Engine/Scene/Time.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/PrimaryPointer.h"
#include "ZidFramework/Core/ThisLevel.h"
#include "ZidFramework/Core/Utilities.h"

using namespace engine;

namespace {
using RollerPose = RozoVaduZovePlayerViewController::AnimationState;
}

DESCRIBE(RozoVaduZoveViewedStateBase, FIELDS(NextState, CameraEulerAngles, CameraPositionOffset, CameraDistance))

void RozoVaduZoveViewedStateBase::AimCamera(float headingShare) const {
  const Quaternion rotation =
      Slerp(Quaternion::Euler(CameraEulerAngles), GetPlayer()->GetTransform().GetRotation(), headingShare);
  // At 0 the configured angles are passed as they are, since a trip through a quaternion can
  // return different angles for the same rotation.
  _mainController->CameraController->Aim(headingShare == 0 ? CameraEulerAngles : rotation.GetEuler(),
                                         CameraPositionOffset, CameraDistance);
}

// ----------------------------------------------------------------------------------------------------------- the start

DESCRIBE(RozoVaduZoveStateStart, FIELDS(StartPlayerSpeed, CameraMovementDirectionAdjustFactor))

void RozoVaduZoveStateStart::Entered() {
  RozoVaduZoveMainController& game = *_mainController;
  // The player must exist before the camera can follow it, and AimCamera reads its rotation. Snap
  // comes once target and aim are set.
  game.PlayerInstance =
      ThisLevel::Spawn(game.PlayerTemplate, game.PlayerSpawnPoint->GetPosition(), Quaternion::Identity);
  game.CameraController->Target = &GetPlayer()->GetTransform();
  AimCamera(CameraMovementDirectionAdjustFactor);
  game.CameraController->Snap();
}

Ref<RozoVaduZoveStateBase> RozoVaduZoveStateStart::DoUpdate() {
  if (PrimaryPointer::IsPressed()) return NextState;
  return this;
}

void RozoVaduZoveStateStart::Exited() {
  const auto& player = GetPlayer();
  // The state can be left when there is no player, and then there is nothing to launch.
  if (!player) return;
  player->ViewController->Animator->SetTrigger("Start");
  player->SetRamp(_mainController->LevelController->GetCurrentRamp());
  // Must follow SetRamp, which puts the distance back to 0.
  player->SetDistanceAlongRamp(_mainController->LevelController->InitialPlayerOffset);
  player->Speed = StartPlayerSpeed;
}

// ---------------------------------------------------------------------------------------------------- along the course

DESCRIBE(RozoVaduZoveFollowLevelStateBase, FIELDS(EndState, CameraMovementDirectionAdjustFactor))
DESCRIBE(RozoVaduZoveStateRolling, FIELDS(FlyParticles))
DESCRIBE(RozoVaduZoveStateJump, FIELDS(FlyParticles))

Ref<RozoVaduZoveStateBase> RozoVaduZoveFollowLevelStateBase::DoUpdate() {
  RozoVaduZovePlayerControllerRoll& player = *GetPlayer();
  RozoVaduZoveLevelController& course = *_mainController->LevelController;
  if (player.GetDistanceAlongRamp() >= course.GetCurrentRamp()->GetTotalLength()) {
    // NextPath goes first, so that GetCurrentRamp then gives the path that follows.
    if (course.NextPath()) {
      player.SetRamp(course.GetCurrentRamp());
      return NextState;
    }
    // Without a path the player is no longer carried, but its Speed keeps the last value.
    player.SetRamp(nullptr);
    player.SetEnabled(false);
    return EndState;
  }
  AimCamera(CameraMovementDirectionAdjustFactor);
  // A touch at a quarter of the screen's width gives -0.5. When nothing is held the last target
  // stays, and the player goes on towards it.
  if (PrimaryPointer::IsHeld())
    player.SetTargetXPosition(Lerp(-1.0f, 1.0f, PrimaryPointer::GetPosition().x / Screen::Width));
  return this;
}

void RozoVaduZoveStateRolling::Entered() {
  AimCamera(0);
  FlyParticles->Play();
  SetPose(RollerPose::Rolling);
  GetPlayer()->ViewController->SetIsRotating(true);
}

void RozoVaduZoveStateRolling::Exited() {
  if (GetPlayer()) GetPlayer()->ViewController->SetIsRotating(false);
  FlyParticles->Stop();
}

void RozoVaduZoveStateJump::Entered() {
  Super::Entered();
  FlyParticles->Play();
  SetPose(RollerPose::InAir);
}

Ref<RozoVaduZoveStateBase> RozoVaduZoveStateJump::DoUpdate() {
  // The player is turned along the path's tangent, so a forward that points down means the arc is
  // past its top.
  if (GetPlayer()->GetTransform().GetForward().y < 0) SetPose(RollerPose::Falling);
  return Super::DoUpdate();
}

// --------------------------------------------------------------------------------------------------------- under water

DESCRIBE(RozoVaduZoveStateDive,
         FIELDS(DepthDisplayCanvas, DepthDisplayText, DepthDisplaySuffix, SpeedScale, DepthScale, FinalDepthBySpeed,
                DivingTime, DepthByTimeCurve, FogStartDistanceRange, FogEndDistanceRange, DiveAudioEffect, Environment,
                FogColorGradient, CameraBubbleParticles))
DESCRIBE(RozoVaduZoveStateEnd, FIELDS(DepthDisplayCanvas, RotationDuration))

void RozoVaduZoveStateDive::Entered() {
  RozoVaduZovePlayerControllerRoll& player = *GetPlayer();
  DiveAudioEffect->Play();
  AimCamera(0);
  player.SetTargetXPosition(0);
  SetPose(RollerPose::Diving);
  // Goes before ColorWater, which writes its own fog colour into the current environment.
  Environment.Apply();
  Camera::GetMain()->Clear = CameraClear::Color;
  ColorWater(0);
  CameraBubbleParticles->Play();
  DepthDisplayCanvas->SetEnabled(true);
  // Off the path, the controller no longer sets height and z, which leaves them to DoUpdate. It
  // can still steer x towards the middle of its range, set as the target above.
  player.SetRamp(nullptr);
  _enterPoint = player.GetTransform().GetPosition();
  _divingDirection = player.GetTransform().GetForward();
  // This also keeps DoUpdate from dividing by a value near 0.
  if (_divingDirection.y > -0.01f) _divingDirection = Vector3::Down;  // or it would never get any deeper
  // At a SpeedScale of 400, a speed of 200 reads the curve at 0.5; if that gives 0.5, a DepthScale
  // of 500 makes the final depth 250.
  _finalDepth = DepthScale * FinalDepthBySpeed.Evaluate(SpeedScale > 0 ? player.Speed / SpeedScale : 1);
  _startTime = Time::Now;
}

Ref<RozoVaduZoveStateBase> RozoVaduZoveStateDive::DoUpdate() {
  const float elapsed = static_cast<float>(Time::Now - _startTime);
  // Leaving here also keeps a DivingTime of 0 from reaching the division below.
  if (elapsed >= DivingTime) return NextState;
  const float depth = _finalDepth * DepthByTimeCurve.Evaluate(elapsed / DivingTime);
  _mainController->Score = depth;
  // The label shows whole metres, cut off rather than rounded; the score keeps the fraction.
  DepthDisplayText->Text = Join(static_cast<int>(depth), " ", DepthDisplaySuffix);

  Rigidbody& body = *GetPlayer()->Rigidbody;
  // Stretches the direction until its vertical part equals the depth: if it falls by 0.5 per
  // metre, a depth of 100 takes 200 metres along it.
  const Vector3 point = _enterPoint + _divingDirection * std::abs(depth / _divingDirection.y);
  // Only height and z come from the dive; x is taken from the body, so sideways steering is not
  // undone.
  body.MovePosition({body.GetNextPosition().x, point.y, point.z});

  // At a depth of 250 out of 500 the share is 0.5, and the default ranges give fog from 75 to 200.
  const float share = InverseLerp(0.0f, DepthScale, depth);
  // Before a double colon only types and namespaces are looked up, so this is the engine's
  // Environment and not the member of that name.
  Environment::Current().FogStart = VectorUtilityZid::Lerp(FogStartDistanceRange, share);
  Environment::Current().FogEnd = VectorUtilityZid::Lerp(FogEndDistanceRange, share);
  ColorWater(share);
  return this;
}

void RozoVaduZoveStateDive::ColorWater(float depthShare) const {
  // Background and fog get the same colour, so that distant things fade into the background
  // without an edge.
  Camera::GetMain()->Background = Environment::Current().FogColor = FogColorGradient.Evaluate(depthShare);
}

void RozoVaduZoveStateDive::Exited() {
  CameraBubbleParticles->Stop();
  DepthDisplayCanvas->SetEnabled(false);
}

void RozoVaduZoveStateEnd::Entered() {
  DepthDisplayCanvas->SetEnabled(true);
  SetPose(RollerPose::Celebrating);
  Transform& player = GetPlayer()->GetTransform();
  // Points from the player to the camera, so the turn ends with the player facing the viewer. The
  // win is reported only when the turn completes.
  const Vector3 way = Camera::GetMain()->GetTransform().GetPosition() - player.GetPosition();
  ThisLevel::Own(RotateTo(&player, Quaternion::LookRotation(way), RotationDuration))
      .OnComplete({this, [] { GameplayManager::Instance->GameWon(); }});
}
