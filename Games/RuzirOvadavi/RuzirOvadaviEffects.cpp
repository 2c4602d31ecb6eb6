/*
 * Small effects for levels: slow motion, a spawn for each ragdoll that enters, and markers that
 * face the camera. Each works alone from its own trigger or frame; slow motion reaches furthest,
 * as it sets the time scale for the whole game.
 */
#include "Games/RuzirOvadavi/RuzirOvadaviEffects.h"

#include "Engine/Rendering/Camera.h"
#include "Engine/Scene/Time.h"
#include "ZidFramework/Core/Finding.h"
#include "ZidFramework/Core/Flat.h"
#include "ZidFramework/Core/GameStates.h"
#include "ZidFramework/Core/PlayedTime.h"
#include "ZidFramework/Core/ThisLevel.h"

using namespace engine;

DESCRIBE(RuzirOvadaviSlowdownEffect, FIELDS(Duration, ScaleCurve), OPERATIONS(Trigger))

void RuzirOvadaviSlowdownEffect::Trigger() {
  // Without a parent it survives when the trap or body that held it is destroyed; the level owns
  // it instead.
  GetTransform().SetParent(nullptr);
  ThisLevel::Own(&GetObject());
  _elapsed = 0;
}

void RuzirOvadaviSlowdownEffect::OnFrame() {
  if (!_elapsed || IsGamePaused()) return;
  *_elapsed += GetPlayedStep();
  const bool isOver = *_elapsed >= Duration;
  // A Duration of zero is over on the first frame, so the division is never reached.
  Time::Scale = isOver ? 1 : ScaleCurve.Evaluate(*_elapsed / Duration);
  if (isOver) Destroy(Ref<Component>(this));
}

DESCRIBE(RuzirOvadaviEffectOnColliderEnter, FIELDS(ToSpawn))

void RuzirOvadaviEffectOnColliderEnter::OnTriggerEnter(Collider& other) {
  const Ref<GenericRagdoll> ragdoll = OwnerOf<GenericRagdoll>(other);
  if (!ragdoll || std::ranges::count(_enteredSet, ragdoll) > 0) return;
  // A ragdoll has many colliders; the first to enter counts for all, and coming back spawns
  // nothing.
  _enteredSet.push_back(ragdoll);
  if (ToSpawn) ThisLevel::Spawn(ToSpawn, other.GetTransform().GetPosition(), Quaternion::Identity);
}

DESCRIBE(RuzirOvadaviIndicatorArrow, FIELDS(Period, Offset, AnimatedTransform))

void RuzirOvadaviIndicatorArrow::OnEnabled() { _startTime = Time::Now; }

void RuzirOvadaviIndicatorArrow::OnFrame() {
  // Subtracted as doubles, so the bobbing stays smooth late in a long session. With a period of 2,
  // the arrow is at its top after half a second.
  const float turns = Period > 0 ? static_cast<float>(Time::Now - _startTime) / Period : 0;
  AnimatedTransform->SetLocalPosition(_basePosition + Vector3::Up * (Offset * std::sin(turns * 360 * Radians)));
  const Vector3 way = Camera::GetMain()->GetTransform().GetPosition() - GetTransform().GetPosition();
  // Flattened, so the arrow turns but stays upright.
  GetTransform().SetRotation(Quaternion::LookRotation(Flat(way)));
}

DESCRIBE(RuzirOvadaviBillboard)

void RuzirOvadaviBillboard::OnFrame() { GetTransform().LookAt(Camera::GetMain()->GetTransform().GetPosition()); }

DESCRIBE(RuzirOvadaviTriggerEnterDamageController)
DESCRIBE(RuzirOvadaviDamageableEntityController)
