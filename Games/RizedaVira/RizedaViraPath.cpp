/*
 * Lays a path of waypoints ahead of the runner, bends it by the finger's drag and burns fuel over
 * time. The input sums the drag until GeneratePath takes it, turns the last waypoint and adds
 * another beyond it. The runner heads for the front of WaypointList, and on arrival removes that
 * waypoint and asks for a new one. PathSpwan runs beside this on its own clock and drops the floor
 * once the tank stays empty. OnEnabled has to lay the first waypoints before the runner moves,
 * since he reads the front of the list unchecked.
 */
#include "Games/RizedaVira/RizedaViraPath.h"

#include "Engine/Platform/Screen.h"
#include "Engine/Scene/Time.h"
#include "Games/RizedaVira/RizedaViraCore.h"
#include "ZidFramework/Core/GameplayManager.h"

using namespace engine;

// ------------------------------------------------------------------------------------------------------------ steering

DESCRIBE(RizedaVira_SverweInput, FIELDS(DeltaX))

float RizedaVira_SverweInput::GetAspectFactor(float heightOverWidth) {
  // The limits run from high to low and the first one reached decides: 1920 by 1080 is about 1.78
  // and gets 1.26.
  for (const auto& [least, factor] : {std::pair{2.3f, 1.f}, {1.7f, 1.26f}, {1.5f, 1.35f}, {1.3f, 1.43f}})
    if (heightOverWidth >= least) return factor;
  return 0;
}

void RizedaVira_SverweInput::OnCreated() {
  const auto width = static_cast<float>(Screen::Width), height = static_cast<float>(Screen::Height);
  _percentage = GetAspectFactor(height / width);
  // This turns pixels into percent of the screen's width: on 1080 pixels, a drag of 108 is 10
  // percent.
  _percentage2 = 100 / width;
  for (const float number : {_percentage, _percentage2, height / width, height, width}) LogInfo(number);
}

void RizedaVira_SverweInput::OnFrame() {
  const float pixels = _drag.TakePixels().x;
  // A drag over 10 percent of the width with a factor of 1.26 adds 1.26 * 10 * 1.8, or 22.68
  // degrees.
  DeltaX = GameplayManager::Instance->IsInGameplay() ? _percentage * pixels * _percentage2 * 1.8f : 0;
  // Frames come more often than path pieces, so the turns are summed until the next piece.
  _acValue += DeltaX;
}

// ------------------------------------------------------------------------------------------------------------ the path

DESCRIBE(RizedaVira_GameplayController,
         FIELDS(PlayerScript, RoadEffect, SverweInput, FlorCollider, WaypointTemplate, PointsDistance, WaypointList))

void RizedaVira_GameplayController::OnEnabled() {
  GetTransform().TranslateLocal({0, 0, -2});
  SverweInput = RizedaVira_Core::Instance->SverweInput;
  SverweInput->GetAccomulatedValue();  // what the last level left over bends nothing
  // GeneratePath continues from _lastWaypoint, so one must exist first. The two calls below bring
  // the list to three.
  AddWaypoint(PlayerScript->GetTransform().GetPosition() + GetTransform().GetForward() * 4, Quaternion::Identity);
  StartRoutine(PathSpwan());
  GeneratePath();
  GeneratePath();
}

void RizedaVira_GameplayController::AddWaypoint(const Vector3& position, const Quaternion& rotation) {
  _lastWaypoint = &Copy(WaypointTemplate, position, rotation, &GetTransform())->GetTransform();
  WaypointList.push_back(_lastWaypoint);
}

Ref<Transform> RizedaVira_GameplayController::GeneratePath() {
  // The new waypoint inherits this rotation, so turns add up along the path: 10 degrees and then 5
  // give a heading of 15.
  _lastWaypoint->RotateWorld(Vector3::Up, SverweInput->GetAccomulatedValue());
  AddWaypoint(_lastWaypoint->GetPosition() + _lastWaypoint->GetForward() * PointsDistance,
              _lastWaypoint->GetRotation());
  RoadEffect->LastPath = _lastWaypoint->GetPosition();
  return _lastWaypoint;
}

Routine RizedaVira_GameplayController::PathSpwan() {
  const auto hasFuel = [] { return RizedaVira_Core::Instance->GetPlayerFuel() >= 1; };
  for (;;) {
    // With 10 units and a usage of 4, the tank goes to 6, 2 and -2, so it lasts three rounds or
    // 0.45 s.
    while (hasFuel()) {
      co_await Seconds(0.15f);
      RizedaVira_Core::Instance->UsePlayerFuel();
    }
    RoadEffect->StopEffects();
    // A can taken during this half second still saves the run, provided it lifts the fuel to at
    // least 1.
    co_await Seconds(0.5f);
    if (!hasFuel()) break;
    RoadEffect->StartEffects();  // he got a can at the last moment
  }
  // Without the floor the runner drops, and the wait leaves time to see it before the game is
  // over.
  FlorCollider->SetActive(false);
  co_await Seconds(3);
  GameplayManager::Instance->GameOver();
}

DESCRIBE(RizedaVira_ParticleEffect, FIELDS(WaterEffect, RoadCreator, PathMakingSFX, LastPath, Lerp),
         OPERATIONS(StopEffects))

void RizedaVira_ParticleEffect::OnFrame() {
  if (!_hasPlaying) return;
  Transform& own = GetTransform();
  const Quaternion turned = Slerp(own.GetRotation(), Quaternion::LookRotation(LastPath - own.GetPosition()), Lerp);
  own.SetRotation(turned);
  // Only the heading is kept, so a target higher or lower than the effect does not tilt it.
  own.SetEuler({0, own.GetEuler().y, 0});
  WaterEffect->GetTransform().LookAt(RoadCreator->GetTransform().GetPosition());
}

void RizedaVira_ParticleEffect::StartEffects() {
  WaterEffect->Play();
  RoadCreator->Play();
  PathMakingSFX->Play();
  _hasPlaying = true;
}

void RizedaVira_ParticleEffect::StopEffects() {
  WaterEffect->Stop();
  RoadCreator->Stop();
  PathMakingSFX->Stop();
  _hasPlaying = false;
}

// ---------------------------------------------------------------------------------------------------------- the runner

DESCRIBE(RizedaVira_PlayerMovement, FIELDS(PlayerTransform, MyRigidbody, PlayerSpeed, PlayerAnimator, GameController))

void RizedaVira_PlayerMovement::OnPhysicsStep() {
  const Hit below = Physics::Raycast({GetTransform().GetPosition(), -GetTransform().GetUp()}, 5);
  if (!below) return PlayerAnimator->SetTrigger("Falling");
  // Over something not tagged Ground he is neither steered nor set falling, and keeps his
  // velocity.
  if (below.Collider->GetObject().Tag == "Ground") MovePlayer();
}

void RizedaVira_PlayerMovement::MovePlayer() {
  // He looks towards the newest waypoint but runs to the nearest, which smooths his turns.
  const Vector3 look = _lastGeneratedPath->GetPosition() - PlayerTransform->GetPosition();
  PlayerTransform->SetRotation(Slerp(PlayerTransform->GetRotation(), Quaternion::LookRotation(look), 0.3f));

  std::vector<Ref<Transform>>& waypoints = GameController->WaypointList;
  const Vector3 place = GetTransform().GetPosition();
  // One waypoint goes and one comes, so the list keeps its length and front() below stays valid.
  // It must hold more than one here, because GeneratePath builds on the last, which must not be
  // the one just destroyed.
  if (Distance(place, waypoints.front()->GetPosition()) < 2) {
    Destroy(&waypoints.front()->GetObject());
    waypoints.erase(waypoints.begin());
    _lastGeneratedPath = GameController->GeneratePath();
  }
  const Vector3 way = (waypoints.front()->GetPosition() - place).Normalized();
  // A PlayerSpeed of 500 at a step of 0.02 aims for 10 units per second. From rest on a straight
  // line, the blend reaches 3, 5.1 and then 6.57.
  MyRigidbody->SetVelocity(
      Lerp(MyRigidbody->GetVelocity(), way * (static_cast<float>(PlayerSpeed) * Time::Step), 0.3f));
}
