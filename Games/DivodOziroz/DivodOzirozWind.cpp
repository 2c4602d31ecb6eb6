/*
 * Runs the wind of a runner level and the objects that fly in it. Triggers on the track start and
 * stop the one controller, which ramps ForceIntensity in one routine and throws objects in
 * another. The tornado registers itself with that controller, and each throw waits until it sweeps
 * past the wanted lane. A thrown object reports back through events: behind the camera it is
 * destroyed, which frees the next throw, and on hitting the player it resets the wind before the
 * game ends.
 */
#include "Games/DivodOziroz/DivodOzirozWind.h"

#include "Engine/Math/Random.h"
#include "Engine/Physics/Collider.h"
#include "Engine/Rendering/Camera.h"
#include "Engine/Rendering/Mesh.h"
#include "Engine/Rendering/Renderer.h"
#include "Engine/Scene/Time.h"
#include "Games/DivodOziroz/DivodOzirozMainController.h"
#include "Games/DivodOziroz/DivodOzirozPlayerController.h"
#include "Games/DivodOziroz/DivodOzirozScenery.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/ThisLevel.h"
#include "ZidFramework/Core/Utilities.h"

using namespace engine;

DESCRIBE(DivodOzirozTornado, FIELDS(RotationSpeed, MovingSpeed, MoveBounds, _isRightDirection, MaxDistanceFromPlayer))
DESCRIBE(DivodOzirozFlyingObject, FIELDS(MeshList, MeshFilter))
DESCRIBE(DivodOzirozWindController,
         FIELDS(MaxForceIntensity, WindForceRampDuration, FlyingObjectTemplate, FlyingObjectXPosIndexList,
                ObjectSpawnHeight, ObjectSpawnDistanceFromPlayer, TimeUntilNextFlyingSpawn),
         OPERATIONS(StopWind, ResetWind, StartFlyingObjects))
DESCRIBE(DivodOzirozWindStartTrigger, FIELDS(WindForce, FlyingObjects, FlyingObjectXPosIndexList))
DESCRIBE(DivodOzirozWindStopTrigger)

void DivodOzirozTornado::OnFirstFrame() {
  _windController = DivodOzirozMainController::Instance->WindController;
  _windController->ChaseTornado = this;
  InitialPos = GetTransform().GetPosition();
}

void DivodOzirozTornado::OnFrame() {
  Vector3 place = GetTransform().GetPosition();
  place.x += (_isRightDirection ? MovingSpeed : -MovingSpeed) * Time::Step;
  // Only the bound ahead is tested, so a tornado that overshoots turns once and is not turned back
  // while still outside.
  if (_isRightDirection ? place.x >= MoveBounds.y : place.x <= MoveBounds.x) _isRightDirection = !_isRightDirection;
  // Put at z = 200 with a distance of 80, it stands at 130 while the runner is at 50, and stays at
  // 200 once the runner has passed 120.
  if (const auto& runner = _windController->Player; runner && runner->MainRigidbody)
    place.z = std::min(InitialPos.z, runner->MainRigidbody->GetPosition().z + MaxDistanceFromPlayer);
  GetTransform().SetPosition(place);
  GetTransform().RotateWorld(Vector3::Up, RotationSpeed * Time::Step);
}

void DivodOzirozFlyingObject::OnFirstFrame() {
  GetTransform().SetRotation(Random::Rotation());
  if (!MeshList.empty()) MeshFilter->Mesh = ListUtilityZid::GetAtRandomIndex(MeshList);
}

void DivodOzirozFlyingObject::OnFrame() {
  if (Time::Step == 0) return;  // it counts frames, and those go on in a pause
  GetTransform().RotateWorld(Vector3::Right, -1);
  GetTransform().Translate({0, 0, -1});
  if (GetTransform().GetPosition().z < Camera::GetMain()->GetTransform().GetPosition().z)
    OnObjectOutOfView.Invoke(&GetObject());
}

void DivodOzirozFlyingObject::OnTriggerEnter(Collider& other) {
  if (other.GetObject().Tag != "Player") return;
  OnCollision.Invoke();
  GameplayManager::Instance->GameOver();
}

void DivodOzirozWindController::StartWind(const Vector3& windForce, bool flyingObjects, bool ramp) {
  WindBlowing = true;
  WindDirection = windForce.Normalized();
  // A force of (3, 0, 4) gives the direction (0.6, 0, 0.8) and a maximum of 5. This and
  // WindBlowing must be set before SetWindForce, since the ramp reads both.
  MaxForceIntensity = windForce.Length();
  SetWindForce(ramp, MaxForceIntensity);
  if (flyingObjects) StartFlyingObjects();
  TurnLeaves();
}

void DivodOzirozWindController::StopWind(bool ramp) {
  // Cleared before the ramp starts, as this is what makes it fall. MaxForceIntensity is kept, for
  // the fall takes its rate from it.
  WindBlowing = false;
  SetWindForce(ramp, 0);
  StopRoutine(_summonFlyingObjectsCrt);
  WindDirection = {};
  TurnLeaves();
}

void DivodOzirozWindController::TurnLeaves() {
  if (DivodOzirozLeafParticleController::Instance) DivodOzirozLeafParticleController::Instance->ResetDirection();
}

void DivodOzirozWindController::SetWindForce(bool ramp, float finalValue) {
  // An earlier ramp would pull against the new one. finalValue counts only for a jump, and a
  // duration of 0 has to jump because the ramp divides by it.
  StopRoutine(_rampIntensityCrt);
  if (ramp && WindForceRampDuration > 0) {
    _rampIntensityCrt = StartRoutine(RampIntensityCRT());
  } else {
    ForceIntensity = finalValue;
  }
}

Routine DivodOzirozWindController::RampIntensityCRT() {
  const float goal = WindBlowing ? MaxForceIntensity : 0;
  // With a maximum of 4 and a duration of 2 the force changes by 2 per second, so a fade that
  // begins at 1 lasts half a second.
  const float rate = (WindBlowing ? MaxForceIntensity : -MaxForceIntensity) / WindForceRampDuration;
  do {
    // The clamp lands exactly on the goal, so the loop can test for equality. It also cuts a
    // fading stronger wind down at once to a weaker new maximum.
    ForceIntensity = Clamp(ForceIntensity + rate * Time::Step, 0, MaxForceIntensity);
    co_await NextFrame();
  } while (ForceIntensity != goal);
}

void DivodOzirozWindController::ResetWind() {
  StopAllRoutines();
  ForceIntensity = 0;
  WindBlowing = false;
}

void DivodOzirozWindController::StartFlyingObjects() {
  StopRoutine(_summonFlyingObjectsCrt);
  _summonFlyingObjectsCrt = StartRoutine(SummonFlyingObjectsCRT());
}

Routine DivodOzirozWindController::SummonFlyingObjectsCRT() {
  for (std::size_t turn = 0;; ++turn) {
    co_await Seconds(TimeUntilNextFlyingSpawn);
    co_await Until([this] { return FlyingObjects.empty(); });
    // The list is read after the waits, as it may have been replaced meanwhile. An empty one is
    // looked at again after the next delay.
    if (turn >= FlyingObjectXPosIndexList.size()) turn = 0;
    if (FlyingObjectXPosIndexList.empty()) continue;
    const float x = static_cast<float>(FlyingObjectXPosIndexList[turn]) - 4.5f;
    // Lane 3 lies at x = -1.5, so the throw goes while the tornado is between -2 and -1.
    // MoveBounds must bring it that near to each listed lane, or the routine stays here.
    co_await Until([&] { return ChaseTornado && std::abs(ChaseTornado->GetTransform().GetPosition().x - x) <= 0.5f; });
    Throw(x);
  }
}

void DivodOzirozWindController::Throw(float x) {
  const Vector3 place{x, ObjectSpawnHeight, ChaseTornado->GetTransform().GetPosition().z};
  const auto thing = ThisLevel::Spawn<DivodOzirozFlyingObject>(FlyingObjectTemplate, place, Quaternion::Identity);
  FlyingObjects.push_back(&thing->GetObject());
  thing->OnObjectOutOfView.AddListener({this, &Self::DestroyFlyingObject});
  thing->OnCollision.AddListener({this, &Self::ResetWind});
  thing->OnCollision.AddListener({Player, &DivodOzirozPlayerController::OnFlyingObjectCollision});
}

void DivodOzirozWindController::DestroyFlyingObject(Ref<SceneObject> flyingObject) {
  std::erase(FlyingObjects, flyingObject);
  Destroy(flyingObject);
}

void DivodOzirozWindStartTrigger::OnFirstFrame() {
  WindController = DivodOzirozMainController::Instance->WindController;
}

void DivodOzirozWindStartTrigger::OnTriggerEnter(Collider& other) {
  if (!other.Find<DivodOzirozPlayerController>() || WindController->WindBlowing) return;
  // The lanes go in before StartWind, whose routine reads them.
  if (FlyingObjects) WindController->FlyingObjectXPosIndexList = FlyingObjectXPosIndexList;
  WindController->StartWind(WindForce, FlyingObjects, true);
}

void DivodOzirozWindStopTrigger::OnFirstFrame() {
  WindController = DivodOzirozMainController::Instance->WindController;
}

void DivodOzirozWindStopTrigger::OnTriggerEnter(Collider& other) {
  if (other.Find<DivodOzirozPlayerController>() && WindController->WindBlowing) WindController->StopWind(true);
}
