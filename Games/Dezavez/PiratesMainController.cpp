/*
 * Directs the battle: it spawns the enemy ship, flies the camera to the first minigame and enters
 * it on arrival. When the minigame completes, it is left, the camera flies to the intro point and
 * the win is reported. _currentMinigame is set from arrival until leaving, so LeaveMinigame does
 * nothing outside that time.
 */
#include "Games/Dezavez/PiratesMainController.h"

#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/ThisLevel.h"

using namespace engine;

Sequence PiratesFlight(const Ref<Transform>& camera, const Transform& point, float seconds) {
  // The point's pose is read once, here; if the point moves later, the flight still ends at the
  // old place.
  return NewSequence()
      .Append(MoveTo(camera, point.GetPosition(), seconds))
      .Join(RotateTo(camera, point.GetRotation(), seconds));
}

DESCRIBE(PiratesMainController, FIELDS(MainCamera, TransitionDuration, IntroCameraPoint, Minigames, PlayerShipInstance))

void PiratesMainController::Setup() {
  Super::Setup();
  ThisLevel::RestoreCamera();
  _enemyShipInstance = ThisLevel::SpawnTemplate<PiratesEnemyShip>();
  if (Minigames.empty()) return LogError("The battle has no Minigames");
  // Without an enemy ship no minigame starts, because the duel uses the ship as soon as it is
  // entered.
  if (_enemyShipInstance) GoToMinigame(Minigames[0]);
}

void PiratesMainController::Unsetup(bool isQuittingGameplay) {
  Super::Unsetup(isQuittingGameplay);
  LeaveMinigame();
}

void PiratesMainController::GoToMinigame(const Ref<PiratesMinigameControllerBase>& minigame) {
  LeaveMinigame();
  minigame->Prepare();
  FlyCameraTo(*minigame->CameraPoint, {this, [this, minigame] { EnterMinigame(minigame); }});
}

void PiratesMainController::EnterMinigame(const Ref<PiratesMinigameControllerBase>& minigame) {
  minigame->Enter();
  _currentMinigame = minigame;
  minigame->OnComplete.AddListener({this, &Self::MinigameCompleteListener});
}

void PiratesMainController::LeaveMinigame() {
  if (!_currentMinigame) return;
  // Removed before Exit, so that a completion raised while leaving can't start this again.
  _currentMinigame->OnComplete.RemoveListener({this, &Self::MinigameCompleteListener});
  _currentMinigame->Exit();
  _currentMinigame = nullptr;
}

void PiratesMainController::MinigameCompleteListener() {
  LeaveMinigame();
  FlyCameraTo(*IntroCameraPoint, [] { GameplayManager::Instance->GameWon(); });
}

void PiratesMainController::FlyCameraTo(const Transform& point, Callback<> onArrival) {
  ThisLevel::Own(
      PiratesFlight(&MainCamera->GetTransform(), point, TransitionDuration).OnComplete(std::move(onArrival)));
}

DESCRIBE(PiratesMinigameControllerBase, FIELDS(CameraPoint))
