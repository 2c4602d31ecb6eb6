#include "ZidFramework/Core/CameraManager.h"

#include "Engine/Platform/Input.h"
#include "Engine/Platform/Screen.h"
#include "Engine/Rendering/Camera.h"
#include "Engine/Scene/Time.h"
#include "ZidFramework/Core/Utilities.h"

engine::Ref<CameraManager> CameraManager::FindInstance() {
  engine::Ref<CameraManager> found = engine::FindInScenes<CameraManager>();
  if (found) found->Setup();
  return found;
}

void CameraManager::Setup() {
  if (!Camera) Camera = engine::Camera::GetMain();
  if (!CameraTransform && Camera) CameraTransform = &Camera->GetTransform();
}

engine::Vector3 CameraManager::ScreenToWorldPosition(const engine::Vector3& pos) const {
  return Camera->ScreenToWorld(pos);
}

engine::Vector2 CameraManager::GetHorizontalScreenBorders() const {
  const float half = Camera->OrthographicSize * engine::Screen::Width / engine::Screen::Height;
  return {-half, half};
}

engine::Vector2 CameraManager::GetVerticalScreenBorders() const {
  return {-Camera->OrthographicSize, Camera->OrthographicSize};
}

engine::Vector3 CameraManager::GetZ0WorldPosition(const engine::Vector3& screenPosition) const {
  return MeetAxisPlane(Camera->ScreenToRay(engine::Vector2(screenPosition)), 2);
}

engine::Vector3 CameraManager::GetCurrentMousePositionZ0() const {
  return GetZ0WorldPosition(engine::Vector3(engine::Input::GetMousePosition()));
}

DESCRIBE(CameraManager, FIELDS(Camera, CameraTransform), OPERATIONS(Setup))

void CameraDragPanController::Drag(const engine::Vector3& lastPos, const engine::Vector3& currentPos) {
  const int axis = _panMode == PanModeType::XY ? 2 : _panMode == PanModeType::XZ ? 1 : 0;
  const auto onPlane = [&](const engine::Vector3& position) {
    return MeetAxisPlane(CameraManager::Instance->Camera->ScreenToRay(engine::Vector2(position)), axis);
  };
  const engine::Vector3 way = (onPlane(lastPos) - onPlane(currentPos)) * _dragFactor;
  _cameraTransform->SetPosition(
      engine::Clamp(_cameraTransform->GetPosition() + way, _cameraLimitsMin, _cameraLimitsMax));
}

DESCRIBE(CameraDragPanController, FIELDS(_cameraTransform, _dragFactor, _panMode, _cameraLimitsMin, _cameraLimitsMax))
DESCRIBE(FovSpeedEntityMono)

void CameraFovBySpeed::OnEnabled() {
  if (!FovCamera) FovCamera = CameraManager::Instance->Camera;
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

void CameraFovBySpeed::ResetFov() { FovCamera->FieldOfView = TargetFov = DefaultFov; }

void CameraFovBySpeed::OnPhysicsStep() {
  if (!CanUpdate) return;
  const float speed = FovSpeedEntity->GetFovCurrentSpeed();
  TargetFov = speed <= StartFovSpeed
                  ? DefaultFov
                  : engine::Lerp(DefaultFov, MaxFov, engine::InverseLerp(StartFovSpeed, MaxFovSpeed, speed));
  FovCamera->FieldOfView = engine::Lerp(FovCamera->FieldOfView, TargetFov, engine::Time::Step * FovLerpSpeed);
}

DESCRIBE(CameraFovBySpeed, FIELDS(FovCamera, DefaultFov, MaxFov, TargetFov, FovLerpSpeed, StartFovSpeed, MaxFovSpeed,
                                  FovSpeedEntity, CanUpdate))

void ScreenPointToWorldPlanePositionController::OnFrame() {
  if (!RootTransform || !SourceRectTransform) return;
  const CameraManager& manager = *CameraManager::Instance;
  const engine::Ray ray = manager.Camera->ScreenToRay(engine::Vector2(SourceRectTransform->GetPosition()));
  const engine::Vector3 normal = engine::Cross(engine::Vector3::Up, manager.CameraTransform->GetRight());
  const float approach = engine::Dot(ray.Direction, normal);
  // A plane behind the camera is met behind it.
  const float distance = approach == 0 ? 0 : engine::Dot(RootTransform->GetPosition() - ray.Origin, normal) / approach;
  TargetTransform->SetPosition(ray.At(distance));
}

DESCRIBE(ScreenPointToWorldPlanePositionController, FIELDS(RootTransform, TargetTransform, SourceRectTransform))
DESCRIBE(CameraRigCustomFollowController)
