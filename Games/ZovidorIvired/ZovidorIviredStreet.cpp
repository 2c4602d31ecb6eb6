/*
 * Moves the people who flee from the monster and breaks the buildings in its way. StartPanic sets
 * a stickman running and starts Steering, which wakes at random intervals and picks a heading
 * through TurnTo; a tween carries _rotation there, and the physics step runs the body along it.
 * Building damage enters through Smash, which leads from the touched collider to DestroyBuilding.
 * Both classes use ZovidorIvired_Core::Instance, so it must exist before they act.
 */
#include "Games/ZovidorIvired/ZovidorIviredStreet.h"

#include "Engine/Math/Random.h"
#include "Engine/Platform/Log.h"
#include "Games/ZovidorIvired/ZovidorIviredMonster.h"
#include "ZidFramework/Play/Breaking.h"
#include "ZidFramework/Play/Turning.h"

using namespace engine;

DESCRIBE(ZovidorIvired_Stickman, FIELDS(StickmanAnimator, Speed, MinMaxSides, LayerMask),
         OPERATIONS(StartPanic, TweenNull))

void ZovidorIvired_Stickman::OnFirstFrame() { StartPanic(ZovidorIvired_Core::Instance->Player); }

void ZovidorIvired_Stickman::StartPanic(const Ref<Transform>& target) {
  SetRunning(true);
  // A repeated panic only sets it running again and changes the target; two Steering loops would
  // fight over _rotation.
  if (!std::exchange(_isSteering, true)) StartRoutine(Steering());
  _target = target;
}

void ZovidorIvired_Stickman::SetRunning(bool isRunning) {
  _isRunnin = isRunning;
  StickmanAnimator->SetInt("State", isRunning ? 1 : 2);
}

void ZovidorIvired_Stickman::OnPhysicsStep() {
  if (!_isRunnin) return;
  Transform& own = GetTransform();
  // Walls are looked for only between turns, so a ray that sweeps round during a tween can't stop
  // the run.
  if (!_tween) {
    const Hit hit = Physics::Raycast({own.GetPosition(), own.GetForward()}, 1.5f, LayerMask);
    if (hit && hit.Collider->GetObject().Tag == "Wall") SetRunning(false);
  }
  Turning::RunAlong(own, _rotation, Speed);
  if (!_runninBack) KeepToStreet();
}

void ZovidorIvired_Stickman::KeepToStreet() {
  const float x = GetTransform().GetPosition().x;
  if (x >= MinMaxSides.x && x <= MinMaxSides.y) return;
  _rotation = static_cast<float>(x < MinMaxSides.x ? Random::Range(5, 30) : Random::Range(-29, -4));
  Turning::SetYaw(GetTransform(), _rotation);
}

Routine ZovidorIvired_Stickman::Steering() {
  for (;;) {
    co_await Seconds(Random::Range(1.f, 3.f));
    const float lead = _target ? _target->GetPosition().z - GetTransform().GetPosition().z : 0;
    if (lead > 1 && !_runninBack) {
      TurnTo(_rotation + 180);
      _runninBack = true;
    } else if (lead > 7) {
      break;
    } else {
      TurnTo(Clamp(Random::Range(_rotation - 45, _rotation + 45), -45.f, 45.f));
    }
  }
  SetRunning(false);
  co_await Seconds(2);
  Destroy(&GetObject());
}

// The turn takes 0.4 seconds and Steering waits at least 1, so TweenNull has normally cleared
// _tween before the next turn.
void ZovidorIvired_Stickman::TurnTo(float heading) {
  _tween = TweenValue(this, &Self::_rotation, heading, 0.4f).OnComplete({this, &Self::TweenNull});
}

DESCRIBE(ZovidorIvired_Building, FIELDS(Building, BuildingFractured, DestroyVFX, Parts), OPERATIONS(DestroyBuilding))

void ZovidorIvired_Building::DestroyBuilding(const Vector3& where) {
  ShowPieces(Building, BuildingFractured);
  DestroyVFX->Play();
  ZovidorIvired_Core::Instance->CameraShake(Parts.size() > 40 ? 0.75f : 0.4f, 0.1f);
  for (const Ref<Rigidbody>& part : Parts)
    if (part) part->AddExplosionForce(300, where, 15, 0, ForceMode::Force);
}

void ZovidorIvired_Building::Smash(Collider& wall, const Vector3& where) {
  if (const auto building = wall.Find<ZovidorIvired_Building>())
    building->DestroyBuilding(where);
  else
    LogError("The wall ", wall.GetObject().Name, " is no building");
  // Done even when no building was found, so the collider is out of the way after one hit.
  wall.SetEnabled(false);
}
