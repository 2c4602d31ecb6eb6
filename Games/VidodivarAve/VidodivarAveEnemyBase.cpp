/*
 * Lets the base react to the bomb. When the player's collider enters the trigger, the base hands
 * itself over to the player and sets its enemies running. Some time later the player calls Destroy
 * with its damage, which goes on to each part, enemies among them.
 */
#include "Games/VidodivarAve/VidodivarAveEnemyBase.h"

#include "Engine/Animation/Animator.h"
#include "Engine/Physics/Collider.h"
#include "Engine/Physics/Rigidbody.h"
#include "Engine/Platform/Log.h"
#include "Engine/Rendering/Renderer.h"
#include "Games/VidodivarAve/VidodivarAveMainController.h"
#include "Games/VidodivarAve/VidodivarAvePlayer.h"
#include "ZidFramework/Core/OverTime.h"
#include "ZidFramework/Core/Utilities.h"
#include "ZidFramework/Play/Breaking.h"

using namespace engine;

DESCRIBE(VidodivarAveDestroyableObject,
         FIELDS(_mainRenderer, _rotationImpulse, _forceAmount, _duration, _objects, _health), OPERATIONS(ApplyDamage))
DESCRIBE(VidodivarAveEnemy, FIELDS(_animator, _escapePoints), OPERATIONS(Flee))
DESCRIBE(VidodivarAveEnemyBase, FIELDS(_playerDetonationPoint, _destroyableObjects))

void VidodivarAveDestroyableObject::ApplyDamage(float damage) {
  // Damage doesn't add up between calls: with a health of 10, a blow of 9 changes nothing however
  // often it comes, and one of 10 breaks the part.
  if (damage < static_cast<float>(_health)) return;
  if (_mainRenderer) _mainRenderer->SetEnabled(false);
  Scatter(_objects, _forceAmount, _rotationImpulse, _duration);
}

void VidodivarAveEnemy::OnCreated() { _animator->CrossFade("EnemyIdling", 0); }

void VidodivarAveEnemy::Flee() {
  if (_escapePoints.empty()) return LogWarning(GetObject().Name, " has no escape point");
  _startPosition = GetTransform().GetPosition();
  StartRoutine(FleeCRT(ListUtilityZid::GetAtRandomIndex(_escapePoints)->GetPosition()));
}

Routine VidodivarAveEnemy::FleeCRT(Vector3 escape) {
  _animator->CrossFade("EnemyRunning", 0.02f);
  // As long as the player takes to be pulled into place and then wait: with a delay of 1 the run
  // lasts 1.25 seconds, and so ends about when the bomb goes off.
  const float seconds = VidodivarAveMainController::Instance->GetDetonationDelay() + VidodivarAvePlayer::kPullSeconds;
  co_await OverTime(seconds, [&](float t) {
    GetTransform().SetPosition(Lerp(_startPosition, escape, t));
    GetTransform().LookAt(escape);
  });
  _animator->CrossFade("EnemyIdling", 0.2f);
}

void VidodivarAveEnemyBase::OnTriggerEnter(Collider& other) {
  const auto player = other.Find<VidodivarAvePlayer>();
  if (!player) return;
  player->ActivatePlayerReachedEnemyBase(this);
  for (const auto& part : _destroyableObjects)
    if (const auto enemy = Cast<VidodivarAveEnemy>(part)) enemy->Flee();
}

void VidodivarAveEnemyBase::Destroy(int damage) {
  for (const auto& part : _destroyableObjects)
    if (part) part->ApplyDamage(static_cast<float>(damage));
}
