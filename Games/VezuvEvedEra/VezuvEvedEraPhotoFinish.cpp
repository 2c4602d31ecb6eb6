// What the runner does past the finish line.

#include "Engine/Animation/TweenTargets.h"
#include "Engine/Math/Random.h"
#include "Games/VezuvEvedEra/VezuvEvedEraFigure.h"
#include "Games/VezuvEvedEra/VezuvEvedEraPlayerController.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/OverTime.h"
#include "ZidFramework/Core/ThisLevel.h"
#include "ZidFramework/Core/Utilities.h"

using namespace engine;

// The print starts black and low; TakePhoto later raises it to y -0.04 and lightens it to white.
void VezuvEvedEraPlayerController::PreparePhoto() {
  _photoCamera = _camera->Find<Camera>();
  PhotoMaterial->SetColor(Color::Black);
  PhotoTrans->SetLocalPosition({-0.1f, -1.4f, 0.7f});
}

Routine VezuvEvedEraPlayerController::PhotoshotPrep() {
  MainCanvas->SetEnabled(false);
  _lastVelocity = MyRigidbody->GetVelocity();
  MyRigidbody->Drag = 0.2f;
  // CanMove is already off, so no force drives the runner. Rewriting the finishing velocity
  // carries it on for two seconds, after which drag slows it.
  co_await OverTime(2, [this](float) { MyRigidbody->SetVelocity(_lastVelocity); });
  co_await Seconds(1);

  AnimationController->ChangePose(0);
  ThisLevel::Own(MoveTo(_camera, CameraPhotoshotMount->GetPosition(), 1));
  ThisLevel::Own(RotateTo(_camera, CameraPhotoshotMount->GetRotation(), 1));
  // Outlasts the one-second camera moves, so that they have ended before CircleCamera starts to
  // write the same pose.
  co_await Seconds(1.1f);

  _isPhotoshotON = true;
  _photoshopEmulatorCRT = StartRoutine(PhotoshotSim());
  PhotoshotCanvas->SetEnabled(true);
}

// Never ends by itself; CircleCamera stops it at the tap.
Routine VezuvEvedEraPlayerController::PhotoshotSim() {
  for (;;) {
    const float speed = VectorUtilityZid::Random(RotationSpeedMinMax);
    // Stored the other way round, so that the camera turns back each time.
    _rotation = TweenValue(
        this, [this] { return CameraRotationSpeed; }, [this](float value) { CameraRotationSpeed = -value; }, speed,
        Random::Range(0.5f, 3.f));
    const float distance = VectorUtilityZid::Random(DistanceMinMax);
    _distance = TweenValue(this, &Self::CameraDistance, distance, Random::Range(0.5f, 3.f));
    // The tweens above take at most 3 seconds and this pause at least 3, so one pair is done
    // before the next begins.
    co_await Seconds(Random::Range(3.f, 5.f));
    // The upper bound is exclusive: 5 poses give 0 to 3. The max keeps the range valid for 0 or 1
    // poses, which give pose 0.
    AnimationController->ChangePose(Random::Range(0, std::max(AnimationController->NumOfPoses - 1, 1)));
  }
}

// The mount turns and the distance is set before the camera copies the pose, or it would trail by
// a frame. After the tap this is no longer called, so the camera holds still for the photo.
void VezuvEvedEraPlayerController::CircleCamera() {
  CameraRotationMount->RotateWorld(Vector3::Up, CameraRotationSpeed * Time::Step);
  CameraPhotoshotMount->SetLocalPosition(Vector3::Forward * CameraDistance);
  _camera->SetPositionAndRotation(CameraPhotoshotMount->GetPosition(), CameraPhotoshotMount->GetRotation());
  if (!PrimaryPointer::IsPressed()) return;
  _isPhotoshotON = false;
  StopRoutine(_photoshopEmulatorCRT);
  StartRoutine(TakePhoto());
  PhotoshotCanvas->SetEnabled(false);
}

Routine VezuvEvedEraPlayerController::TakePhoto() {
  // Both tweens may still be running and would write the same fields as the two started below.
  _rotation.Kill();
  _distance.Kill();
  TweenValue(this, &Self::CameraRotationSpeed, 0, 1);
  TweenValue(this, &Self::CameraDistance, (DistanceMinMax.x + DistanceMinMax.y) / 2, 1);
  _photoCamera->FieldOfView = 50;
  // Until the end of this frame the camera draws into the photo's texture; right after that it
  // goes back to the screen.
  _photoCamera->Target = PhotoSprite;
  BlitzEffect->Color = Color::White;  // already now: in this frame no camera draws the screen
  co_await EndOfFrame();

  _photoCamera->Target = nullptr;
  _photoCamera->FieldOfView = 60;
  FadeTo(Ref<Graphic>(BlitzEffect), 0, 0.1f);
  co_await Seconds(0.5f);

  PhotoTrans->GetObject().SetActive(true);
  MoveLocalTo(PhotoTrans, Vector3(0, -0.04f, 0.7f), 1);
  RotateLocalTo(PhotoTrans, Vector3(6.7f, 7.3f, -3), 1);
  co_await Seconds(1.5f);

  ThisLevel::Own(ColorTo(PhotoMaterial, Color::White, 1));
  // One second for the print to lighten and two to look at it. The win thus comes about five
  // seconds after the tap.
  co_await Seconds(3);
  GameplayManager::Instance->GameWon();
}
