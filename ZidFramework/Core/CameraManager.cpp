/*
 * Turns places on the screen into places in the world through the main camera, and uses that to
 * pan the camera and to keep an object under an interface element. A separate part eases the field
 * of view with speed. Most conversions send a ray through a pixel and meet it with a plane. The
 * others reach the camera through the manager's shared Instance, so its references must be filled
 * before they are used.
 */
#include "ZidFramework/Core/CameraManager.h"

#include "Engine/Platform/Input.h"
#include "Engine/Platform/Screen.h"
#include "Engine/Rendering/Camera.h"
#include "Engine/Scene/Time.h"
#include "ZidFramework/Core/Utilities.h"

using namespace engine;

DESCRIBE(CameraManager, FIELDS(Camera, CameraTransform), OPERATIONS(Setup))

Ref<CameraManager> CameraManager::FindInstance() {
  Ref<CameraManager> found = FindInScenes<CameraManager>();
  // Filled before it is handed out, so a caller needn't wait for the manager's own start. Setting
  // up twice does no harm, as only empty references are filled.
  if (found) found->Setup();
  return found;
}

void CameraManager::Setup() {
  if (!Camera) Camera = Camera::GetMain();
  if (!CameraTransform && Camera) CameraTransform = &Camera->GetTransform();
}

Vector3 CameraManager::ScreenToWorldPosition(const Vector3& pos) const { return Camera->ScreenToWorld(pos); }

Vector2 CameraManager::GetHorizontalScreenBorders() const {
  // The orthographic size is half the view's height: 5 on a screen of 1920 by 1080 gives about
  // 8.89 to each side.
  const float half = Camera->OrthographicSize * Screen::Width / Screen::Height;
  return {-half, half};
}

Vector2 CameraManager::GetVerticalScreenBorders() const {
  return {-Camera->OrthographicSize, Camera->OrthographicSize};
}

Vector3 CameraManager::GetZ0WorldPosition(const Vector3& screenPosition) const {
  return MeetAxisPlane(Camera->ScreenToRay(Vector2(screenPosition)), 2);
}

Vector3 CameraManager::GetCurrentMousePositionZ0() const {
  return GetZ0WorldPosition(Vector3(Input::GetMousePosition()));
}

DESCRIBE(CameraDragPanController, FIELDS(_cameraTransform, _dragFactor, _panMode, _cameraLimitsMin, _cameraLimitsMax))

void CameraDragPanController::Drag(const Vector3& lastPos, const Vector3& currentPos) {
  // The axis at right angles to the dragged plane: 2 is z, 1 is y, 0 is x.
  const int axis = _panMode == PanModeType::XY ? 2 : _panMode == PanModeType::XZ ? 1 : 0;
  const auto onPlane = [&](const Vector3& position) {
    return MeetAxisPlane(CameraManager::Instance->Camera->ScreenToRay(Vector2(position)), axis);
  };
  // Last minus current, as the camera must go against the finger: dragging from x = 1 to x = 3
  // moves it by -2. Both rays are taken before the camera moves, or they would not compare.
  const Vector3 way = (onPlane(lastPos) - onPlane(currentPos)) * _dragFactor;
  _cameraTransform->SetPosition(Clamp(_cameraTransform->GetPosition() + way, _cameraLimitsMin, _cameraLimitsMax));
}

DESCRIBE(FovSpeedEntityMono)

DESCRIBE(CameraFovBySpeed, FIELDS(FovCamera, DefaultFov, MaxFov, TargetFov, FovLerpSpeed, StartFovSpeed, MaxFovSpeed,
                                  FovSpeedEntity, CanUpdate))

void CameraFovBySpeed::OnEnabled() {
  if (!FovCamera) FovCamera = CameraManager::Instance->Camera;
  // Read only on enabling; limits that the entity changes later count from the next time.
  StartFovSpeed = FovSpeedEntity->GetFovMinSpeed();
  MaxFovSpeed = FovSpeedEntity->GetFovMaxSpeed();
  TargetFov = DefaultFov;
}

void CameraFovBySpeed::Setup() {
  CanUpdate = true;
  ResetFov();
}

void CameraFovBySpeed::Unsetup(bool isQuittingGameplay) {
  CanUpdate = false;
  ResetFov();
}

// Sets the view at once, without easing.
void CameraFovBySpeed::ResetFov() { FovCamera->FieldOfView = TargetFov = DefaultFov; }

void CameraFovBySpeed::OnPhysicsStep() {
  if (!CanUpdate) return;
  const float speed = FovSpeedEntity->GetFovCurrentSpeed();
  // With speeds from 1 to 10 and views from 60 to 75 degrees, a speed of 5.5 is halfway and gives
  // 67.5.
  TargetFov =
      speed <= StartFovSpeed ? DefaultFov : Lerp(DefaultFov, MaxFov, InverseLerp(StartFovSpeed, MaxFovSpeed, speed));
  // Goes a share of the remaining way: a step of 0.02 s at 5 per second covers a tenth, so 60
  // moves to 61.5 on its way to 75.
  FovCamera->FieldOfView = Lerp(FovCamera->FieldOfView, TargetFov, Time::Step * FovLerpSpeed);
}

DESCRIBE(ScreenPointToWorldPlanePositionController, FIELDS(RootTransform, TargetTransform, SourceRectTransform))

void ScreenPointToWorldPlanePositionController::OnFrame() {
  if (!RootTransform || !SourceRectTransform) return;
  const CameraManager& manager = *CameraManager::Instance;
  const Ray ray = manager.Camera->ScreenToRay(Vector2(SourceRectTransform->GetPosition()));
  // Lies level however far the camera tilts, which keeps the plane upright. Which way it points
  // doesn't matter, since its sign cancels out in the division below.
  const Vector3 normal = Cross(Vector3::Up, manager.CameraTransform->GetRight());
  // Zero when the ray runs along the plane. The distance is then 0, which puts the target at the
  // ray's origin instead of dividing by zero.
  const float approach = Dot(ray.Direction, normal);
  // A plane behind the camera is met behind it.
  const float distance = approach == 0 ? 0 : Dot(RootTransform->GetPosition() - ray.Origin, normal) / approach;
  TargetTransform->SetPosition(ray.At(distance));
}

DESCRIBE(CameraRigCustomFollowController)
