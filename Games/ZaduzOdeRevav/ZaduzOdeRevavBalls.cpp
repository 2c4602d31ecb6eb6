/*
 * Lets the player drop a limited number of balls on glass, and ends the game when the last has
 * come to rest with glass left. A press goes through TakeBall, which counts, to the spawning of a
 * ball at the pressed x. The balls handle their own collisions, breaking glass and losing lives,
 * while CustomUpdate watches them once DidFireLastBall is set. Setup must run before play, as it
 * resets the count, that flag and the material.
 */
#include "Games/ZaduzOdeRevav/ZaduzOdeRevavBalls.h"

#include "Engine/Math/Random.h"
#include "Engine/Physics/Collision.h"
#include "Engine/Scene/Time.h"
#include "ZidFramework/Core/CameraManager.h"
#include "ZidFramework/Core/FillOwn.h"
#include "ZidFramework/Core/Finding.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/ThisLevel.h"

using namespace engine;

DESCRIBE(ZaduzOdeRevavBallController,
         FIELDS(MainRigidbody, MainRenderer, UseRandomSphereRotation, UseRandomRotationAngleRange,
                RandomRotationAngleRange, OnCollisionWithAnything, OnCollisionWithGlass, OnCollisionWithNonGlass,
                OnDestroyPosition, InitialLifeCount, LifeCountLossLayerMask, KillLayerMask),
         OPERATIONS(Freeze))
DESCRIBE(ZaduzOdeRevavBallMainController,
         FIELDS(BallTemplate, InputManager, GlassController, BallSpawnReferenceYTransform, BallSpawnXLimitRange,
                UseOverrideMaterial, DefaultBallMaterial, RewardController, InitialBallCount, OnCurrentBallCountChanged,
                OnBallCannotBeCreated, BallStopVelocityThreshold))
DESCRIBE(ZaduzOdeRevavBallMainView,
         FIELDS(Controller, RewardController, Canvas, BallImage, BallCountText, DefaultBallSprite))

// A ball is also still as it is dropped, and at the top of each bounce.
constexpr float kSecondsToBeAtRest = 0.2f;

void ZaduzOdeRevavBallController::OnReset() {
  FillOwn(*this, MainRigidbody);
  FillOwn(*this, MainRenderer);
}

void ZaduzOdeRevavBallController::OnEnabled() {
  CurrentLifeCount = InitialLifeCount;
  // Without this flag the angle range has no effect either.
  if (!UseRandomSphereRotation) return;
  if (!UseRandomRotationAngleRange) return MainRigidbody->SetRotation(Quaternion::LookRotation(Random::InSphere()));
  const float x = Random::Range(-RandomRotationAngleRange.x, RandomRotationAngleRange.x);
  const float y = Random::Range(-RandomRotationAngleRange.y, RandomRotationAngleRange.y);
  MainRigidbody->SetRotation(Quaternion::Euler(x, y, 0));
}

void ZaduzOdeRevavBallController::OnCollisionBegin(const Collision& collision) {
  const Vector3 point = collision.Points[0].Point;
  OnCollisionWithAnything.Invoke(point);
  if (const auto glass = OwnerOf<ZaduzOdeRevavGlassController>(collision)) {
    OnCollisionWithGlass.Invoke(point);
    glass->Fracture(-1);
  } else {
    OnCollisionWithNonGlass.Invoke(point);
  }
  // A ball at zero wears no further, so another contact does not raise OnDestroyPosition again. A
  // ball that starts with InitialLifeCount 0 therefore cannot be worn out at all.
  if (CurrentLifeCount > 0) Wear(collision.Collider->GetObject().Layer);
}

void ZaduzOdeRevavBallController::Wear(int layer) {
  // A layer in both masks costs one life, not all of them. With 3 lives, a loss layer leaves 2 and
  // a kill layer 0.
  if (LifeCountLossLayerMask.Has(layer)) {
    --CurrentLifeCount;
  } else if (KillLayerMask.Has(layer)) {
    CurrentLifeCount = 0;
  }
  if (CurrentLifeCount > 0) return;
  // Sent before Destroy, while the body can still be asked for its position.
  OnDestroyPosition.Invoke(MainRigidbody->GetPosition());
  Destroy(&GetObject());
}

void ZaduzOdeRevavBallController::CustomDestroy(bool isSilentDestroy) { Destroy(&GetObject()); }

void ZaduzOdeRevavBallMainController::OnCreated() {
  InputManager->OnDragPressed.AddListener({this, &Self::OnDragPressed});
}

void ZaduzOdeRevavBallMainController::Setup() {
  Super::Setup();
  ThisLevel::Restore(this, &Self::InitialBallCount);
  const int ofLevel = ThisLevel::GetData<LevelDataSerializable_ZaduzOdeRevav>().InitialBallCount;
  // A level with 0 or less keeps the count set on the component.
  if (ofLevel > 0) InitialBallCount = ofLevel;
  SetCurrentBallCount(InitialBallCount);
  DidFireLastBall = false;
  const PostGameplayReward* reward = RewardController->GetLastWonReward();
  OverrideMaterial = reward ? reward->Material : DefaultBallMaterial;
}

void ZaduzOdeRevavBallMainController::Unsetup(bool isQuittingGameplay) {
  Super::Unsetup(isQuittingGameplay);
  BallInstanceList.clear();
}

void ZaduzOdeRevavBallMainController::SetCurrentBallCount(int value) {
  _currentBallCount = std::max(value, 0);
  OnCurrentBallCountChanged.Invoke(_currentBallCount);
}

bool ZaduzOdeRevavBallMainController::TakeBall() {
  // Zero or less means unlimited balls: nothing is counted and DidFireLastBall stays false, so
  // CustomUpdate does not end the game. With 2, the first ball leaves 1, the second leaves 0 and
  // sets the flag, and a third is refused.
  if (InitialBallCount <= 0) return true;
  if (_currentBallCount < 1) return false;
  SetCurrentBallCount(_currentBallCount - 1);
  DidFireLastBall = _currentBallCount == 0;
  return true;
}

void ZaduzOdeRevavBallMainController::OnDragPressed(Vector3 screenPosition) {
  if (!TakeBall()) return OnBallCannotBeCreated.Invoke();
  const float x = CameraManager::Instance->GetZ0WorldPosition(screenPosition).x;
  // With limits of -2 and 2, a press at 3.1 drops the ball at 2.
  const Vector3 place(Clamp(x, BallSpawnXLimitRange.x, BallSpawnXLimitRange.y),
                      BallSpawnReferenceYTransform->GetPosition().y, 0);
  const auto ball = ThisLevel::Spawn<ZaduzOdeRevavBallController>(BallTemplate, place, Quaternion::Identity,
                                                                  Ref<Transform>(&GetTransform()));
  if (UseOverrideMaterial && OverrideMaterial) ball->MainRenderer->SetSharedMaterial(OverrideMaterial);
  BallInstanceList.push_back(ball);
  _restTime = 0;
}

bool ZaduzOdeRevavBallMainController::IsAnyBallMoving() const {
  return std::ranges::any_of(BallInstanceList, [this](const auto& ball) {
    // Both sides are squared, which spares a root: a threshold of 0.1 is compared as 0.01. The
    // balls are used without a null check, so destroyed ones must have been removed first, as
    // CustomUpdate does.
    return ball->MainRigidbody->GetVelocity().SquaredLength() > BallStopVelocityThreshold * BallStopVelocityThreshold;
  });
}

void ZaduzOdeRevavBallMainController::CustomUpdate() {
  if (!DidFireLastBall) return;
  std::erase_if(BallInstanceList, [](const auto& ball) { return !ball; });
  // One moving ball sets the time back to 0, so the balls have to be still together for the whole
  // span.
  _restTime = IsAnyBallMoving() ? 0 : _restTime + Time::Step;
  // With no ball left there is nothing to wait for.
  if (!BallInstanceList.empty() && _restTime < kSecondsToBeAtRest) return;
  // With no glass left, the last ball has not lost the game.
  if (GlassController->GlassInstancesList.empty()) return;
  for (const auto& ball : BallInstanceList) ball->Freeze();
  GameplayManager::Instance->GameOver();
}

void ZaduzOdeRevavBallMainView::OnCreated() {
  Controller->OnCurrentBallCountChanged.AddListener({this, &Self::OnCurrentBallCountChanged});
}

void ZaduzOdeRevavBallMainView::Setup() {
  // With unlimited balls there is no number to show, and the canvas is not enabled. The
  // controller's Setup can replace this count with the level's, so it has to run first.
  if (Controller->InitialBallCount <= 0) return;
  const PostGameplayReward* reward = RewardController->GetLastWonReward();
  BallImage->Sprite = reward ? reward->RewardSprite : DefaultBallSprite;
  OnCurrentBallCountChanged(Controller->InitialBallCount);
  Canvas->SetEnabled(true);
}
