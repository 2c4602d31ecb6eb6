/*
 * Starts a level by raising the finish line and spawning the runner, then passes drags and
 * releases on to that runner during gameplay. The camera's height is eased here, apart from the
 * follow controller that is given the runner as its target.
 */
#include "Games/VuvaVadored/VuvaVadoredMainController.h"

#include "Engine/Scene/Time.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/ThisLevel.h"

using namespace engine;

DESCRIBE(VuvaVadoredMainController,
         FIELDS(PlayerTemplate, StartTransform, FollowController, InputManager, LevelController))

void VuvaVadoredMainController::OnCreated() {
  InputManager->OnDragReleased.AddListener({this, &Self::OnDragReleased});
  InputManager->OnDragChangedDeltaFromLastMove.AddListener({this, &Self::OnDragChangedDelta});
}

void VuvaVadoredMainController::Setup() {
  // Needs the course to be built already, since the last entry of InstanceList gives the height.
  RaiseFinishLine();
  PlayerInstance = ThisLevel::Spawn<VuvaVadoredPlayerController>(PlayerTemplate, StartTransform->GetPosition(),
                                                                 Quaternion::Identity);
  ThisLevel::Follow(FollowController, PlayerInstance->MyTransform);
  PlayerInstance->Setup();
}

void VuvaVadoredMainController::RaiseFinishLine() {
  const auto& pieces = LevelController->InstanceList;
  const Ref<VuvaVadoredLevelElement> last = pieces.empty() ? nullptr : pieces.back()->Find<VuvaVadoredLevelElement>();
  if (!last)
    return LogError("Level ", ThisLevel::GetIndex() + 1, " ends with no piece that says how high the finish is");
  const Vector3 place = LevelController->FinishLineTransform->GetPosition();
  LevelController->FinishLineTransform->SetPosition({place.x, last->EndYPosition, place.z});
}

void VuvaVadoredMainController::OnDragChangedDelta(const Vector3& delta) {
  // The listeners exist from creation on but PlayerInstance only from Setup on, so the game's
  // state is asked first.
  if (GameplayManager::Instance->IsInGameplay()) PlayerInstance->ChangePoleAngle(delta);
}

void VuvaVadoredMainController::OnDragReleased() {
  if (GameplayManager::Instance->IsInGameplay()) PlayerInstance->Release();
}

// ---------------------------------------------------------------------------------------------------------- the camera

DESCRIBE(VuvaVadoredCameraController, FIELDS(MainController, CameraYTransform, YThreshold, YLerpSpeed))

void VuvaVadoredCameraController::Setup() {
  Super::Setup();
  // Read once, which is why the runner must have been spawned by then.
  _playerTransform = MainController->PlayerInstance->MyTransform;
}

void VuvaVadoredCameraController::CustomUpdate() {
  // Below the threshold the camera rests. With a runner at 3, the camera at 0 and a step of 0.02
  // s, the share is 0.02 * 5 = 0.1 and the camera rises by 0.3.
  if (std::abs(_playerTransform->GetPosition().y - CameraYTransform->GetLocalPosition().y) >= YThreshold)
    Approach(Time::Step * YLerpSpeed);
}

void VuvaVadoredCameraController::Stop() {
  Super::Stop();
  // A share of 1 closes at once the gap that the threshold had left open. There is no runner to go
  // to if Setup has not run.
  if (_playerTransform) Approach(1);
}

void VuvaVadoredCameraController::Unsetup(bool isQuittingGameplay) {
  Super::Unsetup(isQuittingGameplay);
  CameraYTransform->SetLocalPosition({});
}

void VuvaVadoredCameraController::Approach(float share) {
  const Vector3 place = CameraYTransform->GetLocalPosition();
  CameraYTransform->SetLocalPosition({place.x, Lerp(place.y, _playerTransform->GetPosition().y, share), place.z});
}
