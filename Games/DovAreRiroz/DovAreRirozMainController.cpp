/*
 * Steers the character and moves the camera after it. A drag or a held pointer sets the target x;
 * UpdatePlayerRails picks the nearest lane from it, bends that rail and gives the character its
 * height and a target for each hand, while the character moves its own body and arms. Where the
 * lane has no rail the character falls, which disables it, and from then on only the camera
 * follows.
 */
#include "Games/DovAreRiroz/DovAreRirozMainController.h"

#include "Engine/Platform/Screen.h"
#include "ZidFramework/Core/InputManagers.h"
#include "ZidFramework/Core/PrimaryPointer.h"
#include "ZidFramework/Core/ThisLevel.h"

using namespace engine;

DESCRIBE(DovAreRirozMainController, FIELDS(CameraFollowTransform, CameraTransform, LevelController, PlayerTemplate,
                                           DoInterpolate, IntarpolationLookahead, RailSnapDistance, PlayerPositionRange,
                                           _useDragMode, _inputManager, _dragFactor))

void DovAreRirozMainController::OnCreated() {
  // MoveCamera turns the camera during a fall, so Setup needs this to start the next level with
  // the first view.
  _cameraRotationCache = CameraTransform->GetRotation();
  _inputManager->OnDragChangedDeltaFromLastMove.AddListener({this, &Self::OnDrag});
}

void DovAreRirozMainController::Setup() {
  Super::Setup();
  CameraTransform->SetRotation(_cameraRotationCache);
  PlayerInstance = ThisLevel::Spawn(PlayerTemplate);
  MoveCamera();
}

void DovAreRirozMainController::OnDrag(const Vector3& delta) {
  // Drags come as events from the input manager, so whether the game is running has to be checked
  // here.
  if (!_useDragMode || !IsHanging() || !IsUpdatingInGameplay()) return;
  float& x = PlayerInstance->TargetXPosition;
  x = Clamp(x + _dragFactor * delta.x, PlayerPositionRange.x, PlayerPositionRange.y);
  UpdatePlayerRails(x);
}

void DovAreRirozMainController::CustomUpdate() {
  if (!IsHanging()) return;
  float& x = PlayerInstance->TargetXPosition;
  // A pointer at a quarter of the screen's width gives x = -0.25 with the default range. After
  // release the last x stays.
  if (!_useDragMode && PrimaryPointer::IsHeld())
    x = Lerp(PlayerPositionRange.x, PlayerPositionRange.y, PrimaryPointer::GetPosition().x / Screen::Width);
  // Needed without input too: the character slides on, and the rail above it may end.
  UpdatePlayerRails(x);
}

void DovAreRirozMainController::UpdatePlayerRails(float playerXPosition) {
  int lane = 0;
  float railDelta = Infinity;
  for (int i = 0; i < 3; ++i) {
    const float delta = playerXPosition - DovAreRirozLevelController::GetRailXPosition(i);
    // Keeps the sign of the nearest delta, which tells the side: at x = 0.2 the deltas are 0.65,
    // 0.2 and -0.25, so lane 1 wins with 0.2, right of it.
    if (std::abs(delta) >= std::abs(railDelta)) continue;
    lane = i;
    railDelta = delta;
  }

  const float distance = PlayerInstance->GetTransform().GetPosition().z;
  HangFrom(LevelController->GetRail(distance, lane));
  if (!_playerRail) return PlayerInstance->FallDown();

  _playerRail->SetBendPosition(distance);
  const Vector3 hook = _playerRail->GetPosition(distance);
  PlayerInstance->SetYPosition(hook.y);
  // At most one hand reaches out. With a delta of 0.2 and a snap distance of 0.1, the right hand
  // goes for the next lane and the left stays; the bounds keep the index on an existing lane.
  const int left = railDelta < -RailSnapDistance ? std::max(lane - 1, 0) : lane;
  const int right = railDelta > RailSnapDistance ? std::min(lane + 1, 2) : lane;
  PlayerInstance->LeftHandTargetPosition = GetPlayerHandTarget(distance, hook, left, railDelta);
  PlayerInstance->RightHandTargetPosition = GetPlayerHandTarget(distance, hook, right, railDelta);
}

void DovAreRirozMainController::HangFrom(const Ref<DovAreRirozRail>& rail) {
  // The old rail is let go only on a change, or it would lose its bend while in use.
  if (_playerRail && _playerRail != rail) _playerRail->SetBendPosition(std::nullopt);
  _playerRail = rail;
}

Vector3 DovAreRirozMainController::GetPlayerHandTarget(float playerDistance, const Vector3& mainRailHookPosition,
                                                       int targetRailIndex, float railDelta) const {
  const Vector3& hook = mainRailHookPosition;
  const Ref<DovAreRirozRail> rail = LevelController->GetRail(playerDistance, targetRailIndex);
  // Over a gap the hand reaches for the place where the rail would be, at the height of the
  // current one.
  Vector3 target = rail ? rail->GetPosition(playerDistance)
                        : Vector3(DovAreRirozLevelController::GetRailXPosition(targetRailIndex), hook.y, 0);
  target.z = hook.z;
  if (!DoInterpolate) return target;

  // The reach starts at the snap distance, so that is taken off both lengths. With lanes 0.45
  // apart and a delta of 0.2, the share is 0.2 * 0.1 / 0.35, about 0.06 of the way sideways.
  const float span = std::abs(hook.x - target.x) - RailSnapDistance;
  const float share = span == 0 ? 1 : Clamp01(IntarpolationLookahead * (std::abs(railDelta) - RailSnapDistance) / span);
  if (rail) target.y *= share;
  return Lerp(hook, target, share);
}

void DovAreRirozMainController::OnFrame() {
  Super::OnFrame();
  if (!PlayerInstance) return;
  if (!IsHanging()) HangFrom(nullptr);  // a rail that it was knocked off springs back too
  MoveCamera();
}

void DovAreRirozMainController::MoveCamera() {
  const Vector3 hips = PlayerInstance->HipTransform->GetPosition(), middle(0, hips.y, hips.z);
  if (IsHanging()) return CameraFollowTransform->SetPosition(middle);
  const Vector3 follow = CameraFollowTransform->GetPosition();
  // During a fall the camera keeps its height and follows along z alone, looking down after the
  // hips.
  CameraFollowTransform->SetPosition({follow.x, follow.y, hips.z});
  CameraTransform->LookAt(middle);
}
