/*
 * Builds a level's track, ends the level, and pulses some interface elements. Setup takes the
 * celebrity from the player, who must be spawned by then, and turns the parsed level into
 * obstacles and floor. The finish line and the obstacles report through Instance; a report during
 * gameplay pans the camera and goes on to GameplayManager. Unsetup turns the camera back to its
 * pitch for play.
 */
#include "Games/VidovevevAveriru/VidovevevAveriruGameManager.h"

#include "Engine/Math/Random.h"
#include "Games/VidovevevAveriru/VidovevevAveriruPlayer.h"
#include "ZidFramework/Core/CameraManager.h"
#include "ZidFramework/Core/Finding.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/ThisLevel.h"
#include "ZidFramework/Play/Motions.h"

using namespace engine;

DESCRIBE(VidovevevAveriruGameManager, FIELDS(_trackWidth, _startAndEndCameraXRotation, _cameraPanTime),
         OPERATIONS(GameWon, GameOver))

void VidovevevAveriruGameManager::OnCreated() { BecomeInstance(Instance, this); }

void VidovevevAveriruGameManager::Setup() {
  const auto& level = ThisLevel::GetData<VidovevevAveriruLevelDataSerializable>();
  // Comes before the obstacles are spawned, because a fan copies this reference in its OnCreated.
  CelebrityTransform = FindInScenes<VidovevevAveriruPlayerCharacterController>()->CelebrityTransform;
  if (!level.EnvironmentSO) return LogError("Level ", ThisLevel::GetIndex() + 1, " has no environment");
  PlaceObstacles(level);
  LayFloor(level);
}

void VidovevevAveriruGameManager::Unsetup(bool) {
  CameraManager::Instance->CameraTransform->SetEuler({_startAndEndCameraXRotation.x, 0, 0});
}

float VidovevevAveriruGameManager::DrawSideways(VidovevevAveriruLevelDataSerializable::ObstacleType type) const {
  using enum VidovevevAveriruLevelDataSerializable::ObstacleType;
  // With a _trackWidth of 6, OBSTACLE and PUSHABLE land anywhere from -3 to 3, the enemies at -3
  // or 3, and the groups at 0.
  const float edge = _trackWidth / 2;
  if (type == OBSTACLE || type == PUSHABLE) return Random::Range(-edge, edge);
  return type == LEFT_ENEMY ? -edge : type == RIGHT_ENEMY ? edge : 0;
}

void VidovevevAveriruGameManager::PlaceObstacles(const VidovevevAveriruLevelDataSerializable& level) const {
  for (const auto& [z, type] : level.TrackObstacles) {
    const Vector3 place{DrawSideways(type), 0, z};
    if (const Ref<SceneObject> obstacle = level.EnvironmentSO->GetRandomObstacle(type))
      ThisLevel::Spawn(obstacle, place, Quaternion::Identity);
  }
}

void VidovevevAveriruGameManager::LayFloor(const VidovevevAveriruLevelDataSerializable& level) const {
  const auto lay = [](const Ref<SceneObject>& chunk, float z) {
    if (chunk) ThisLevel::Spawn(chunk, Vector3(0, 0, z), chunk->GetTransform().GetRotation());
  };
  const float length = level.EnvironmentSO->LevelChunkLength;
  if (length <= 0) LogError("The environment's LevelChunkLength must be above 0");
  // A TrackLength of 40 with chunks of 10 gives 4: chunks at -10, 0, 10, 20 and 30, then the
  // finish line at 40. A length of 0 is never divided by; one chunk and the finish line are still
  // laid.
  const int count = length > 0 ? static_cast<int>(level.TrackLength / length) : 0;
  for (int i = -1; i < count; ++i) lay(level.EnvironmentSO->GetRandomChunk(), length * static_cast<float>(i));
  lay(level.EnvironmentSO->FinishLineChunk, level.TrackLength);
}

void VidovevevAveriruGameManager::GameWon() {
  if (!GameplayManager::Instance->IsInGameplay()) return;
  PanCamera();
  GameplayManager::Instance->GameWon();
}

void VidovevevAveriruGameManager::GameOver() {
  // Several fans may arrive, or one after the win; outside gameplay their reports change nothing.
  if (!GameplayManager::Instance->IsInGameplay()) return;
  PanCamera();
  GameplayManager::Instance->GameOver();
}

void VidovevevAveriruGameManager::PanCamera() {
  ThisLevel::Run(this, Glide(_cameraPanTime, [pitch = _startAndEndCameraXRotation](float t) {
                   CameraManager::Instance->CameraTransform->SetLocalEuler({Lerp(pitch.x, pitch.y, t), 0, 0});
                 }));
}

DESCRIBE(VidovevevAveriruFinishLineTrigger)

void VidovevevAveriruFinishLineTrigger::OnTriggerEnter(Collider& other) {
  if (other.GetObject().Tag == "Player") VidovevevAveriruGameManager::Instance->GameWon();
}

DESCRIBE(VidovevevAveriruEyesCanvasAnimator, FIELDS(_pulseFrequency, _minMaxSize, _transforms))

void VidovevevAveriruEyesCanvasAnimator::OnLateFrame() {
  // The cosine makes this start at the smallest size, peak half a turn later and come back
  // smoothly. Sizes 1 and 1.2 give 1.1 at a quarter turn.
  const float size = Lerp(_minMaxSize.x, _minMaxSize.y, (1 - std::cos(_t)) / 2);
  for (const Ref<Transform>& element : _transforms) element->SetLocalScale(Vector3::One * size);
  // Wrapping after a full turn shows no jump and keeps _t small enough to stay precise.
  _t = Repeat(_t + Time::Step * _pulseFrequency, 360 * Radians);
}

DESCRIBE(VidoVevevAveriruAdsManager)
