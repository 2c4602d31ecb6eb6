/*
 * Digs holes under a held pointer, fills them with water and lets them swallow enemies. The input
 * component finds the tiles around the one that was hit and passes them to the manager, which
 * picks a hole and calls Place on it. Place swaps the tile for the hole, starts the water and arms
 * the triggers. An enemy that enters a trigger is destroyed, and its hole returns to the manager's
 * free list.
 */
#include "Games/Zizuz/MoatsHoles.h"

#include <numbers>

#include "Games/Zizuz/MoatsGameManager.h"
#include "ZidFramework/Core/CameraManager.h"
#include "ZidFramework/Core/OverTime.h"
#include "ZidFramework/Core/PrimaryPointer.h"
#include "ZidFramework/Play/Motions.h"

using namespace engine;

DESCRIBE(MoatsHoleIndicator,
         FIELDS(OnPlaced, _triggers, _waterTransform, _goalWaterHeight, _waterRiseTimer, _sinOscilationMax,
                _sinOscilationTime, _sinFrequency, _sinDampExp, _digParticleSystem),
         OPERATIONS(ShutOff, Clear))
DESCRIBE(MoatsEnemyDestructionTrigger, FIELDS(OnSwallowed))
DESCRIBE(MoatsInputManager, FIELDS(_blockLayer, _raycastDelay, _raycastRadius))

void MoatsHoleIndicator::SetTile(const Ref<SceneObject>& tile) {
  // The old tile is shown before the new one is hidden, so setting the same tile again leaves it
  // hidden.
  if (_tile) _tile->SetActive(true);
  _tile = tile;
  if (_tile) _tile->SetActive(false);
}

void MoatsHoleIndicator::Initialize(float dimension) {
  GetTransform().SetLocalScale(GetTransform().GetLocalScale() * dimension);
}

void MoatsHoleIndicator::Place(const Ref<SceneObject>& tile) {
  GetTransform().SetPosition(tile->GetTransform().GetPosition());
  SetTile(tile);
  // A hole that is moved may still be filling, and two routines would both write the water's
  // scale.
  StopRoutine(_waterCoroutine);
  _waterCoroutine = StartRoutine(LerpWater());
  ChangeTriggerState(true);
  _digParticleSystem->Play();
  OnPlaced.Invoke();
}

void MoatsHoleIndicator::ShutOff() {
  ChangeTriggerState(false);
  StopRoutine(_waterCoroutine);
  // Flattens the water along z; fillTo restores the stored depth at the next Place.
  _waterTransform->SetLocalScale({_waterStartLocalScale.x, _waterStartLocalScale.y, 0});
}

void MoatsHoleIndicator::Clear() {
  SetTile(nullptr);
  ShutOff();
}

void MoatsHoleIndicator::ChangeTriggerState(bool isEnabled) {
  for (const Ref<Collider>& trigger : _triggers) trigger->SetEnabled(isEnabled);
}

float MoatsHoleIndicator::CalculateDampedOscilation(float x, float dampExp, float frequency) {
  // Shifting the exponent by a quarter turn makes the damping factor 1 where the sine first
  // reaches 1. With a dampExp of -0.1 the next crest, a full turn later, is down to about 0.53.
  return std::exp(dampExp * (frequency * x - std::numbers::pi_v<float> / 2)) * std::sin(frequency * x);
}

Routine MoatsHoleIndicator::LerpWater() {
  const auto fillTo = [this](float height) {
    _waterTransform->SetLocalScale({_waterStartLocalScale.x, height, _waterStartLocalScale.z});
  };
  co_await Glide(_waterRiseTimer, [&](float t) { fillTo(t * _goalWaterHeight); });
  // The sine starts at 0, so the wobble begins at the goal height itself.
  co_await OverTime(_sinOscilationTime, [&](float t) {
    fillTo(_goalWaterHeight +
           _sinOscilationMax * CalculateDampedOscilation(t * _sinOscilationTime, _sinDampExp, _sinFrequency));
  });
}

void MoatsEnemyDestructionTrigger::OnTriggerEnter(Collider& other) {
  if (other.GetObject().Tag != "Enemy") return;
  Destroy(&other.GetObject());
  // BuryTile only moves the hole between the manager's lists; Clear shows the tile again and
  // disarms the triggers.
  MoatsGameManager::Instance->BuryTile(_parentIndicator);
  _parentIndicator->Clear();
  OnSwallowed.Invoke();
}

void MoatsInputManager::OnFrame() {
  constexpr float kReach = 1000;  // metres
  if (!PrimaryPointer::IsHeld() || _raycastCoroutine) return;
  if (const Hit hit = Physics::Raycast(PrimaryPointer::GetRay(CameraManager::Instance->Camera), kReach, _blockLayer))
    for (const Ref<Collider>& tile :
         Physics::OverlapSphere(hit.Collider->GetTransform().GetPosition(), _raycastRadius, _blockLayer))
      MoatsGameManager::Instance->DigTile(&tile->GetObject());
  // The wait starts even when the ray hit nothing. With a delay of 0 there is no wait, and a held
  // pointer digs every frame.
  if (_raycastDelay > 0) _raycastCoroutine = StartRoutine(RaycastCoroutine());
}

Routine MoatsInputManager::RaycastCoroutine() { co_await Seconds(_raycastDelay); }
