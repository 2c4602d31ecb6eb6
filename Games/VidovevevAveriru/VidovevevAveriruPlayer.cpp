/*
 * Walks the bodyguard and the celebrity down the track, and turns touches into moves of an arm.
 * The input manager casts rays from the finger, at the arms on a press and at the floor on a drag,
 * and passes what they hit to the player controller. That one holds the current arm from PickUpArm
 * until DropArm, leads it with MoveArm and lets it spring back at the end. The character
 * controller picks the celebrity when created, so that the game manager can find it during its
 * Setup.
 */
#include "Games/VidovevevAveriru/VidovevevAveriruPlayer.h"

#include "Engine/Physics/Physics.h"
#include "Engine/Rendering/Camera.h"
#include "Engine/Rendering/Lines.h"
#include "Engine/Scene/Time.h"
#include "Games/VidovevevAveriru/VidovevevAveriruArms.h"
#include "Games/VidovevevAveriru/VidovevevAveriruLevel.h"
#include "ZidFramework/Core/CameraManager.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/ThisLevel.h"

using namespace engine;

namespace {

Hit FindUnder(const Vector3& pixel, LayerMask layers) {
  // Only the pixel's x and y matter. Objects on other layers neither count nor block the ray.
  return Physics::Raycast(CameraManager::Instance->Camera->ScreenToRay(Vector2(pixel)), Infinity, layers);
}

}  // namespace

DESCRIBE(VidovevevAveriruPlayerCharacterController,
         FIELDS(_maxSideSpeed, _maxAngleToIgnore, _forwardSpeed, _maxXPosition, _bodyguardAnimator, _celebrities))

void VidovevevAveriruPlayerCharacterController::OnCreated() {
  const auto type = ThisLevel::GetData<VidovevevAveriruLevelDataSerializable>().Celebrity;
  // The type is an index into _celebrities. Past the end, the celebrity's references stay empty,
  // which is why the methods below test them.
  if (static_cast<std::size_t>(type) >= _celebrities.size()) return LogError("There is no celebrity ", type);
  SceneObject& celebrity = *_celebrities[static_cast<std::size_t>(type)];
  celebrity.SetActive(true);
  CelebrityTransform = &celebrity.GetTransform();
  _celebrityAnimator = celebrity.Find<Animator>();
  _celebrityRagdoll = celebrity.Find<GenericRagdoll>();
}

void VidovevevAveriruPlayerCharacterController::OnFirstFrame() {
  ThisLevel::Listen(GameplayManager::Instance->OnGameWon, {this, &Self::GameWon});
  ThisLevel::Listen(GameplayManager::Instance->OnGameOver, {this, &Self::GameLost});
}

void VidovevevAveriruPlayerCharacterController::OnFrame() {
  if (!GameplayManager::Instance->IsInGameplay()) return;
  const Vector3 step = Vector3::Forward * (_forwardSpeed * Time::Step);
  GetTransform().Translate(step);
  // The celebrity is no child of the bodyguard, so it needs the same step to keep pace. Side steps
  // in MovePlayer don't move it.
  if (CelebrityTransform) CelebrityTransform->Translate(step);
}

void VidovevevAveriruPlayerCharacterController::MovePlayer(float angleDelta) {
  if (std::abs(angleDelta) >= _maxAngleToIgnore) return;
  Vector3 place = GetTransform().GetPosition();
  // At 45 degrees, a _maxSideSpeed of 4 and a step of 0.02 seconds, x grows by 0.5 * 4 * 0.02 =
  // 0.04. The inner clamp matters only if _maxAngleToIgnore is above 90; the outer one keeps him
  // within _maxXPosition of the middle.
  place.x =
      Clamp(place.x + Clamp(angleDelta / 90, -1.f, 1.f) * _maxSideSpeed * Time::Step, -_maxXPosition, _maxXPosition);
  GetTransform().SetPosition(place);
}

void VidovevevAveriruPlayerCharacterController::GameWon(int) {
  _bodyguardAnimator->SetTrigger("Win");
  if (_celebrityAnimator) _celebrityAnimator->SetTrigger("Win");
}

void VidovevevAveriruPlayerCharacterController::GameLost(int) {
  _bodyguardAnimator->SetTrigger("Lose");
  if (_celebrityRagdoll) _celebrityRagdoll->Die();
}

DESCRIBE(VidovevevAveriruPlayerController, FIELDS(_playerTemplate, _playerSpawnPoint, _cameraFollower))

void VidovevevAveriruPlayerController::Setup() {
  // Has to run before the game manager's Setup, which searches the scenes for the character
  // controller spawned here.
  const Ref<SceneObject> group = ThisLevel::Spawn(_playerTemplate, _playerSpawnPoint->GetPosition(),
                                                  _playerTemplate->GetTransform().GetRotation());
  // Reordering the template's children changes what the camera follows.
  ThisLevel::Follow(_cameraFollower, group->GetTransform().GetChild(0));
}

void VidovevevAveriruPlayerController::PickUpArm(const Ref<VidovevevAveriruArmController>& arm, const Vector3&) {
  _justPickedUp = true;
  // May be none, if the collider hit has no arm controller; moving and dropping then do nothing.
  _currentArm = arm;
  if (arm) arm->OnPickedUp.Invoke();
}

void VidovevevAveriruPlayerController::MoveArm(const Vector3& position) {
  // The first move after a pick-up is passed on as not the player's own drag, the later ones as
  // his own.
  if (_currentArm) _currentArm->DragArm(position, _justPickedUp);
  _justPickedUp = false;
}

void VidovevevAveriruPlayerController::DropArm() {
  // The arm is let go before it bounces, so a release that follows Stop finds none and doesn't
  // start a second bounce.
  if (const auto arm = std::exchange(_currentArm, nullptr)) arm->BounceToIdle();
}

DESCRIBE(VidovevevAveriruInputManager,
         FIELDS(_inputManagerDraggable, _playerController, _armLayer, _floorLayer, _gizmosWidth, _gizmosColor))

void VidovevevAveriruInputManager::OnFirstFrame() {
  _inputManagerDraggable->OnDragPressed.AddListener({this, &Self::TouchPressed});
  _inputManagerDraggable->OnDragChangedNewPosition.AddListener({this, &Self::TouchMoved});
  _inputManagerDraggable->OnDragOver.AddListener({this, &Self::TouchReleased});
}

void VidovevevAveriruInputManager::TouchPressed(const Vector3& position) {
  // A press that misses the arms picks up nothing, and the drag after it moves nothing.
  if (const Hit hit = FindUnder(position, _armLayer))
    _playerController->PickUpArm(hit.Collider->Find<VidovevevAveriruArmController>(), hit.Point);
}

void VidovevevAveriruInputManager::TouchMoved(const Vector3& newPosition) {
  const Hit hit = FindUnder(newPosition, _floorLayer);
  // Where the finger leaves the floor, the arm gets no new target and is still held.
  if (!hit) return;
  _playerController->MoveArm(hit.Point);
  _hitPoint = hit.Point;
}

void VidovevevAveriruInputManager::OnDrawLines() {
  Lines::Color = _gizmosColor;
  // Marks the last floor point that a drag reached, as a help when setting up the layers.
  Lines::Sphere(_hitPoint, _gizmosWidth);
}
