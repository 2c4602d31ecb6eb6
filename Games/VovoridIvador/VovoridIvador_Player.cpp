/*
 * Flies a character forward through a level by touch until a crash, a shock or a win. Frames turn
 * the pointer's way into _sideMove and a sum in _verticalMove; physics steps pass the speeds on to
 * Movement, while the jet is fired straight from the frame. _isControllable gates the reading of
 * touches and _canMove the flight itself, and each ending goes through Halt, which clears both.
 * The tutorial's flier shares the endings but measures drags of its own while time stands.
 */
#include "Games/VovoridIvador/VovoridIvador_Player.h"

#include "Engine/Animation/Animator.h"
#include "Engine/Animation/TweenTargets.h"
#include "Engine/Particles/ParticleSystem.h"
#include "Engine/Platform/Log.h"
#include "Engine/Scene/Time.h"
#include "Games/VovoridIvador/VovoridIvador_Body.h"
#include "Games/VovoridIvador/VovoridIvador_Core.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/PlayedTime.h"
#include "ZidFramework/Core/PrimaryPointer.h"

using namespace engine;

DESCRIBE(VovoridIvador_Player,
         FIELDS(Movement, Ragdoll, AnimationController, PlayerSpeed, JumpStrength, PlayerSideSpeed,
                PixelsToMoveVertical, CameraHolder, JetpackPush, ElectroSparks, Skelet, SkeletImg, OnJetFired))

const Ref<Rigidbody>& VovoridIvador_Player::GetBody() const { return Movement->MyRigidbody; }

void VovoridIvador_Player::OnFirstFrame() {
  _camera = &VovoridIvador_Core::Instance->Camera->GetTransform();
  _camera->SetRotation(CameraHolder->GetRotation());
  _canMove = true;
  StartRoutine(TakeControlCRT());
}

Routine VovoridIvador_Player::TakeControlCRT() {
  co_await Seconds(0.5f);
  // An ending in the first half second has cleared _canMove, and control must not come back after
  // it.
  _isControllable = _canMove;
}

// -------------------------------------------------------------------------------------------------------------- flying

void VovoridIvador_Player::OnFrame() {
  if (_isControllable && !IsGamePaused()) {
    ReadTouch();
    KeepOffTheFloor();
  }
  _lastPointer = PrimaryPointer::GetPosition();  // always, so that a finger that was down before makes no jump
}

void VovoridIvador_Player::ReadTouch() {
  if (PrimaryPointer::IsPressed()) _lastPointer = PrimaryPointer::GetPosition();
  if (!PrimaryPointer::IsHeld()) {
    _sideMove = _verticalMove = 0;
    _hasJumped = false;
    return;
  }
  const Vector2 way = PrimaryPointer::GetPosition() - _lastPointer;
  _sideMove = way.x * PlayerSideSpeed;
  if (_hasJumped) return;
  // The sum is tested before this frame's way is added, so the jet fires a frame after the limit
  // is reached: with a limit of 50 and 30 pixels a frame it goes 30, 60, and the third such frame
  // fires.
  if (std::abs(_verticalMove) < PixelsToMoveVertical) {
    _verticalMove += way.y;
  } else {
    FireJet();
  }
}

void VovoridIvador_Player::FireJet() {
  _hasJumped = true;
  Movement->Jump(_verticalMove > 0 ? JumpStrength : -JumpStrength);
  ShowJet();
  if (_isFalling) FloatAgain();
}

void VovoridIvador_Player::ShowJet() {
  JetpackPush->Play();
  OnJetFired.Invoke();
}

void VovoridIvador_Player::KeepOffTheFloor() {
  const float height = GetTransform().GetPosition().y, rise = GetBody()->GetVelocity().y;
  // Between 1.1 and 0.1 a sinking flier only changes its pose; below 0.1 it is bounced. The flag
  // keeps PlayFalling from being called again in every frame.
  if (height < 1.1f && rise < 0.01f && !_isFalling) {
    _isFalling = true;
    AnimationController->PlayFalling();
  }
  if (_isFalling && rise > 0.01f) FloatAgain();
  if (height < 0.1f) {
    _isFalling = false;
    Movement->Bounce();
    AnimationController->PlayBounce();
  }
}

void VovoridIvador_Player::FloatAgain() {
  _isFalling = false;
  AnimationController->PlayFloatNormal();
}

void VovoridIvador_Player::OnPhysicsStep() {
  if (!_canMove) return;
  Movement->MoveForward(PlayerSpeed);
  Movement->MoveOnSides(_sideMove);
}

void VovoridIvador_Player::OnLateFrame() {
  if (!_camera) return;
  const Vector3 own = _camera->GetPosition(), holder = CameraHolder->GetPosition();
  // During the flight only z follows the holder. With the camera at (0, 3, 10) and the holder at
  // (1, 2, 12) it goes to (0, 3, 12); once VictoryCRT has set _isFinished, to (0, 2, 12).
  _camera->SetPosition({own.x, _isFinished ? holder.y : own.y, holder.z});
}

// ------------------------------------------------------------------------------------------------------------- the end

void VovoridIvador_Player::OnCollisionBegin(const Collision& collision) {
  const std::string& tag = collision.Collider->GetObject().Tag;
  if (tag == "Obstacle") DieBy(*collision.Collider);
  if (tag == "Enemy") Shock();
}

void VovoridIvador_Player::OnTriggerEnter(Collider& other) {
  const std::string& tag = other.GetObject().Tag;
  if (tag == "Obstacle") DieBy(other);
  // A flier that has met its end can't win any more, and as Halt clears _canMove, a second finish
  // trigger starts no second VictoryCRT.
  if (tag != "Finish" || !_canMove) return;
  if (const Ref<Animator> door = other.Find<Animator>()) door->SetTrigger("DorOpen");
  // The victory lowers the body to y 0, where KeepOffTheFloor would bounce it up again if it still
  // ran.
  Halt();
  StartRoutine(VictoryCRT());
}

void VovoridIvador_Player::DieBy(Collider& obstacle) {
  if (!GetBody()) return;
  GetBody()->SetVelocity({});
  AnimationController->PlayFloatFail();
  Movement->SetEnabled(false);
  Halt();
  GameplayManager::Instance->GameOver();

  // Index 14 of "Obstacle_Type_1" is '1'. With a character other than 0, 1 or 2 the level is still
  // lost, but the flier is neither dropped nor drawn.
  const char kind = CharacterAt(obstacle.GetObject().Name, 14);
  if (kind == '0') Ragdoll->Die();
  if (kind == '1' || kind == '2') DrawTo(obstacle, kind == '1');
}

void VovoridIvador_Player::DrawTo(Collider& obstacle, bool goesDown) {
  const auto trap = OwnerOf<VovoridIvador_Obstacles>(obstacle);
  if (!trap || !trap->Target) return LogWarning("The obstacle ", obstacle.GetObject().Name, " has no target");
  const Vector3 target = trap->Target->GetPosition();
  _deathTween.Kill();
  if (goesDown) {
    const auto sink = [this, target] { MoveTo(GetBody(), target + Vector3::Down * 4, 0.6f).Ease(Ease::Linear); };
    _deathTween = MoveTo(GetBody(), target, 0.6f).Ease(Ease::InSine).OnComplete({this, sink});
  } else {
    _deathTween = MoveTo(Ref<Transform>(&GetTransform()), target, 1).Ease(Ease::InSine);
    RotateTo(Movement->RotateBody, Vector3(0, 90, 0), 0.4f);
  }
}

void VovoridIvador_Player::Shock() {
  _deathTween.Kill();
  Halt();  // the ragdoll takes the body away
  Ragdoll->Die();
  ElectroSparks->Play();
  StartRoutine(FlashCRT());
}

Routine VovoridIvador_Player::FlashCRT() {
  const Ref<SceneObject> light = VovoridIvador_Core::Instance->Light;
  Skelet->SetActive(false);
  // The count has to stay even: SkeletImg is only flipped and not set afterwards, so 30 flips
  // leave it as it was. Skelet and the light are switched on outright. The flash lasts about 30
  // times 0.03, or 0.9 seconds.
  for (int i = 0; i < 30; ++i) {
    co_await Seconds(0.03f);
    light->SetActive(!light->IsActiveSelf());
    SkeletImg->SetActive(!SkeletImg->IsActiveSelf());
  }
  Skelet->SetActive(true);
  light->SetActive(true);
}

Routine VovoridIvador_Player::VictoryCRT() {
  _isFinished = true;
  MoveLocalTo(CameraHolder, Axis::Z, -4, 4);
  MoveLocalTo(CameraHolder, Axis::Y, 0.5f, 4);
  MoveTo(GetBody(), Axis::Y, 0, 2.5f).Ease(Ease::InSine);
  MoveTo(GetBody(), Axis::X, 0, 2);
  co_await Seconds(2);
  RotateTo(Movement->RotateBody, Vector3(0, 180, 0), 1);
  GameplayManager::Instance->GameWon();
  AnimationController->PlayVictory();
  if (GetBody()) GetBody()->UseGravity = true;
}

// -------------------------------------------------------------------------------------------------------- the tutorial

DESCRIBE(VovoridIvador_Player1, FIELDS(Tut1, Tut2))

void VovoridIvador_Player1::OnPhysicsStep() {
  // During a hint _sideMove holds a sum of pixels and not a speed, so it isn't passed on to
  // MoveOnSides.
  if (_canMove) Movement->MoveForward(PlayerSpeed);
}

void VovoridIvador_Player1::OnTriggerEnter(Collider& other) {
  Super::OnTriggerEnter(other);
  if (other.GetObject().Tag == "Wall") _tutorialRoutine = StartRoutine(HintCRT(Tut1, "Tut"));
  if (other.GetObject().Tag == "Item") _tutorialRoutine = StartRoutine(HintCRT(Tut2, "Tut2"));
}

Routine VovoridIvador_Player1::HintCRT(Ref<Animator> hint, const char* trigger) {
  _isTimeHeld = true;
  Time::Scale = 0;
  co_await SecondsOfPlay(0.2f);
  _isControllable = false;
  _isTutorialMode = true;
  _sideMove = _verticalMove = 0;
  hint->SetTrigger(trigger);
}

void VovoridIvador_Player1::OnFrame() {
  if (_isTimeHeld) Time::Scale = 0;  // the end of a pause sets it going
  // Has to come before Super::OnFrame, which stores the pointer in _lastPointer: the other way
  // round, each drag would measure zero.
  if (_isTutorialMode && !IsGamePaused()) ReadTutorialTouch();
  Super::OnFrame();
}

void VovoridIvador_Player1::ReadTutorialTouch() {
  if (PrimaryPointer::IsHeld() && !PrimaryPointer::IsPressed()) {
    const Vector2 way = PrimaryPointer::GetPosition() - _lastPointer;
    _sideMove += way.x;
    _verticalMove += way.y;
  }
  if (!PrimaryPointer::IsReleased()) return;
  JudgeDrag();
  // Each drag is judged by itself: two of 150 pixels don't add up to pass the limit of 200.
  _sideMove = _verticalMove = 0;
}

void VovoridIvador_Player1::JudgeDrag() {
  constexpr float kLeastPixels = 200;
  if (!_hasSecondStepBegun) {
    LogInfo(_sideMove);
    if (_sideMove <= kLeastPixels) return;
    PassHint(*Tut1, "Tut");
    MoveTo(GetBody(), Axis::X, 1.5f, 0.7f);
  } else if (_verticalMove > kLeastPixels) {
    PassHint(*Tut2, "Tut2");
    // Control comes back only here; after the first step touches do nothing until the next hint.
    _isControllable = true;
    MoveTo(GetBody(), Axis::Y, 2.5f, 0.7f);
    ShowJet();
  }
}

void VovoridIvador_Player1::PassHint(Animator& hint, const char* trigger) {
  StopRoutine(_tutorialRoutine);
  Time::Scale = 1;
  // If _isTimeHeld stayed set, OnFrame would stop time again in the next frame.
  _isTimeHeld = _isTutorialMode = false;
  _hasSecondStepBegun = true;
  hint.SetTrigger(trigger);
}
