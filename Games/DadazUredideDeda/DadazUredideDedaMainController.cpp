/*
 * Runs the race and its camera. The level is built either for the menu or in Setup, whichever
 * comes first, and Setup then puts one racer on each spawn point. Each update turns the joystick
 * into the player's direction by way of the camera's axes, while his fat sets the camera's zoom.
 * The first arrival ends the game: the winner is put on the goal, the camera goes to him, and the
 * game is won or lost depending on whether an AI controller steers him.
 */
#include "Games/DadazUredideDeda/DadazUredideDedaMainController.h"

#include "Engine/Scene/Time.h"
#include "Games/DadazUredideDeda/DadazUredideDedaAiController.h"
#include "ZidFramework/Core/Flat.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/ThisLevel.h"

using namespace engine;

DESCRIBE(DadazUredideDedaCameraController,
         FIELDS(CameraFollowRoot, CameraZoomTransform, CameraZoomMin, CameraZoomMax, ZoomSpeed, Target,
                MaxYRotationSpeed, RotationSpeedByAngleOffset),
         OPERATIONS(Snap))
DESCRIBE(DadazUredideDedaMainController,
         FIELDS(InflationVariationCount, Joystick, CameraController, PlayerTemplate, AiTemplates))

namespace {
Vector3 GetHeading(const Transform& transform) { return Flat(transform.GetForward()); }
}  // namespace

void DadazUredideDedaCameraController::Setup() {
  Super::Setup();
  // Both are cleared, or the camera would glide in from the zoom of the last race.
  ZoomFactor = _currentZoom = 0;
  ThisLevel::Restore(CameraFollowRoot);
  ThisLevel::Restore(CameraZoomTransform);
}

void DadazUredideDedaCameraController::CustomUpdate() {
  if (Target) {
    const float angle = Angle(GetHeading(*CameraFollowRoot), GetHeading(*Target));
    // The curve is read at the angle's share of half a turn, so 90 degrees reads it at 0.5. With a
    // share of 1, a speed of 360 and a step of 0.02 seconds, the camera turns by 7.2 degrees at
    // most.
    Follow(MaxYRotationSpeed * RotationSpeedByAngleOffset.Evaluate(angle / 180) * Time::Step);
  }
  _currentZoom = MoveTowards(_currentZoom, ZoomFactor, ZoomSpeed * Time::Step);
  // Unclamped, so fat above 1 takes the camera beyond CameraZoomMax: from 10 to 20, a zoom of 1.5
  // gives 25.
  CameraZoomTransform->SetLocalPosition(LerpUnclamped(CameraZoomMin, CameraZoomMax, _currentZoom));
}

void DadazUredideDedaCameraController::Follow(float mostDegrees) {
  if (!Target) return;
  // Only the turn is limited; the position follows at once. Snap passes 180, the widest angle
  // between two headings, and so turns fully in one call.
  const Quaternion from = Quaternion::LookRotation(GetHeading(*CameraFollowRoot));
  const Quaternion to = Quaternion::LookRotation(GetHeading(*Target));
  CameraFollowRoot->SetPositionAndRotation(Target->GetPosition(), RotateTowards(from, to, mostDegrees));
}

void DadazUredideDedaMainController::OnCreated() {
  Instance = this;
  GameplayManager::Instance->OnMenuEntered.AddListener({this, &Self::OnMenuEntered});
}

void DadazUredideDedaMainController::OnMenuEntered(bool isSetUpInMenu) {
  if (isSetUpInMenu) BuildLevel();
}

void DadazUredideDedaMainController::BuildLevel() {
  if (_levelInstance) return;  // it stands behind the menu already
  *DadazUredideDedaCharacterViewController::InflationEffectIndex =
      ThisLevel::GetIndex() % std::max(InflationVariationCount, 1);
  _isGameOver = false;
  _levelInstance = ThisLevel::SpawnTemplate<DadazUredideDedaLevel>(Ref<Transform>(&GetTransform()));
  if (_levelInstance) _levelInstance->OnGameOver.AddListener({this, &Self::OnArrival});
}

void DadazUredideDedaMainController::Setup() {
  Super::Setup();
  BuildLevel();
  // Without a level the loop ends before its first racer.
  for (int team = 0; _levelInstance && team < std::ssize(_levelInstance->PlayerSpawnPoints); ++team) SpawnRacer(team);
}

void DadazUredideDedaMainController::Unsetup(bool isQuittingGameplay) {
  Super::Unsetup(isQuittingGameplay);
  // BuildLevel returns early while this is set, so it has to be dropped before the next race.
  _levelInstance = nullptr;
}

void DadazUredideDedaMainController::RespawnAfter(int team, float time) {
  // A negative team counts as the player's.
  ThisLevel::After(time, {this, [this, team] { SpawnRacer(std::max(team, 0)); }});
}

void DadazUredideDedaMainController::SpawnRacer(int team) {
  // Team 0 has its own template, so three AiTemplates serve teams 1 to 3, and team 3 takes the one
  // at index 2.
  if (team > std::ssize(AiTemplates)) return LogError("There is no racer template for team ", team);
  const Ref<DadazUredideDedaCharacterController> racer =
      Copy(team == 0 ? PlayerTemplate : AiTemplates[team - 1], _levelInstance->PlayerSpawnPoints[team]->GetPosition(),
           Quaternion::Identity, &_levelInstance->GetTransform());
  racer->Team = team;
  if (team > 0) {
    racer->Find<DadazUredideDedaAiController>()->CurrentLevel = _levelInstance;
    return;
  }
  // A respawned player is a new copy, so the reference, the zoom listener and the camera's target
  // are all set again here.
  _playerInstance = racer;
  racer->OnFatAmountChange.AddListener({this, [this](float fat) { CameraController->ZoomFactor = fat; }});
  CameraController->Target = &racer->GetTransform();
}

void DadazUredideDedaMainController::CustomUpdate() {
  if (_isGameOver || !_playerInstance) return;
  const Vector2 stick = Joystick->DeltaOffset;
  // The stick's x is mirrored: (0.5, 1) becomes (-0.5, 0, 1) before the camera's rotation is
  // applied.
  _playerInstance->SetTargetDirection(CameraController->CameraFollowRoot->GetRotation() *
                                      Vector3(-stick.x, 0, stick.y));
}

void DadazUredideDedaMainController::OnArrival(DadazUredideDedaCharacterController& racer) {
  if (GameplayManager::Instance->IsGameStateFinished()) return;
  if (_playerInstance) {
    // Stops CustomUpdate from writing the stick's direction over the zero set below.
    _isGameOver = true;
    _playerInstance->SetTargetDirection({});
  }
  const Transform& goal = _levelInstance->Goal->GetTransform();
  racer.GetTransform().SetPosition(
      goal.GetPosition());  // first: from an outer bridge the camera wouldn't see him there
  CameraController->Target = &racer.GetTransform();
  // Comes before he is turned round, so the camera takes the heading he arrived with.
  CameraController->Snap();
  racer.ViewController->Win();
  racer.GetTransform().SetRotation(goal.GetRotation() * Quaternion::Euler(0, 180, 0));

  const Ref<DadazUredideDedaAiController> rival = racer.Find<DadazUredideDedaAiController>();
  if (!rival) return GameplayManager::Instance->GameWon();
  rival->SetEnabled(false);  // or he would dance back to the end of his bridge
  // Cleared after the rival is switched off, since his last direction would otherwise stay set.
  racer.SetTargetDirection({});
  GameplayManager::Instance->GameOver();
}
