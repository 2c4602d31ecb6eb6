/*
 * Runs the bomb's life from its first type to its explosion. Triggers on the road lead to
 * AddPickup, which counts towards the next type, or to Defeat, which ends the game. The enemy base
 * calls ActivatePlayerReachedEnemyBase instead, and a routine then pulls the bomb into place,
 * blows it up, damages the base and wins. _isAlive guards these entrances, so that nothing more
 * happens to a defeated bomb.
 */
#include "Games/VidodivarAve/VidodivarAvePlayer.h"

#include "Engine/Animation/Animator.h"
#include "Engine/Math/Random.h"
#include "Engine/Physics/Collider.h"
#include "Engine/Physics/Rigidbody.h"
#include "Engine/Scene/Time.h"
#include "Games/VidodivarAve/VidodivarAveCameraController.h"
#include "Games/VidodivarAve/VidodivarAveEnemyBase.h"
#include "Games/VidodivarAve/VidodivarAveLevel.h"
#include "Games/VidodivarAve/VidodivarAveLevelRunner.h"
#include "Games/VidodivarAve/VidodivarAveMainController.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/ThisLevel.h"
#include "ZidFramework/Meta/Currency.h"

using namespace engine;

DESCRIBE(VidodivarAveInteractable, FIELDS(_type, _destroyOnInteract, OnInteract), OPERATIONS(Interact))
DESCRIBE(VidodivarAvePlayer::BombTypeData,
         FIELDS(_type, _damage, _model, _vfx, _vfxScale, _shakeStrength, _shakeDuration))
DESCRIBE(VidodivarAvePlayer,
         FIELDS(_rootModel, _animator, _bombTypes, OnPickup, OnEvolution, _pickupsRequiredPerLevel, _scorePerPickup),
         OPERATIONS(AddPickup, Defeat, Detonate))

void VidodivarAveInteractable::Interact() {
  OnInteract.Invoke();
  if (_destroyOnInteract) Destroy(&GetObject());
}

void VidodivarAvePlayer::BombTypeData::ShowModel(bool show) const {
  if (_model) _model->SetActive(show);
}

void VidodivarAvePlayer::OnCreated() {
  Instance = this;
  _runner = Find<VidodivarAveLevelRunner>();
  _animator->CrossFade("PlayerRunning", 0);
  SetBombType(VidodivarAveLevelController::Instance->GetInitialPlayerType(), _currentDamage);
}

void VidodivarAvePlayer::SetBombType(VidodivarAveBombType newBombType, int& damage) {
  if (!_isAlive) return;
  // Checked before anything is touched, since the loop below would otherwise hide the models and
  // show none.
  if (std::ranges::count(_bombTypes, newBombType, &BombTypeData::GetBombType) == 0)
    return LogWarning("The bomb has no type ", newBombType, ", and stays as it is");
  for (const BombTypeData& data : _bombTypes) {
    const bool isCurrent = data.GetBombType() == newBombType;
    data.ShowModel(isCurrent);
    if (isCurrent) _currentBombTypeData = data;
  }
  damage = _currentBombTypeData.GetDamage();
  // Pickups beyond the required number aren't carried over to the new type.
  _pickupCount = 0;
}

void VidodivarAvePlayer::IncreaseBombType(int& damage) {
  // A level is one more than its type's value, so as a value it names the next type: Grenade is 0
  // and its level 1, which is Dynamite. At Futuristic, level 5 of 5, nothing happens and the
  // pickup count isn't reset.
  if (GetCurrentLevel() < GetMaxLevel()) SetBombType(static_cast<VidodivarAveBombType>(GetCurrentLevel()), damage);
}

void VidodivarAvePlayer::OnTriggerEnter(Collider& other) {
  const auto interactable = other.Find<VidodivarAveInteractable>();
  if (!_isAlive || !interactable) return;
  interactable->Interact();
  if (interactable->GetInteractableType() == VidodivarAveInteractableType::Obstacle) {
    Defeat(true);
  } else {
    AddPickup();
  }
}

void VidodivarAvePlayer::AddPickup() {
  if (!_isAlive) return;
  ++_pickupCount;
  if (_scorePerPickup > 0) CurrencyController::Instance->AddCurrency(_scorePerPickup);
  // Raised before the evolution, so on the tenth of ten pickups listeners still see a count of 10
  // here, and 0 at OnEvolution.
  OnPickup.Invoke();
  if (_pickupCount < _pickupsRequiredPerLevel) return;
  IncreaseBombType(_currentDamage);
  OnEvolution.Invoke();
}

void VidodivarAvePlayer::Defeat(bool detonate) {
  // Only the first call gets past this, so the game is lost once at most.
  if (!std::exchange(_isAlive, false)) return;
  StopAllRoutines();  // in the base, it would go off once more
  _runner->Stop();
  if (detonate) Detonate();
  GameplayManager::Instance->GameOver();
}

void VidodivarAvePlayer::Detonate() {
  const BombTypeData& bomb = _currentBombTypeData;
  if (bomb.GetVfx()) {
    const Ref<SceneObject> blast = ThisLevel::Spawn(bomb.GetVfx(), GetTransform().GetPosition() + Vector3::Up,
                                                    Quaternion::Euler(0, Random::Range(0.f, 360.f), 0));
    blast->GetTransform().SetLocalScale(blast->GetTransform().GetLocalScale() * bomb.GetVfxScale());
    Destroy(blast, 3);
  }
  VidodivarAveCameraController::Instance->Shake(bomb.GetShakeStrength(), bomb.GetShakeDuration());
  _rootModel->SetActive(false);
}

void VidodivarAvePlayer::ActivatePlayerReachedEnemyBase(const Ref<VidodivarAveEnemyBase>& enemyBase) {
  if (!_isAlive) return;
  // Entering the trigger again starts the routine afresh instead of running two side by side.
  StopAllRoutines();
  StartRoutine(BlowUpBaseCRT(enemyBase));
}

Routine VidodivarAvePlayer::BlowUpBaseCRT(Ref<VidodivarAveEnemyBase> enemyBase) {
  // Otherwise the runner's physics step would go on moving the body along the road, against the
  // pull.
  _runner->Stop();
  const Ref<Rigidbody> body = _runner->GetRigidbody();
  const Vector3 place = enemyBase->GetPlayerDetonationPoint()->GetPosition();
  for (float t = 0; t < kPullSeconds; t += Time::Step) {
    // The distance allowed in a frame grows with time, from nothing at first to 0.4 metres at t =
    // 0.1 and nearly 1 at the end. While Time::Step is 0, t stands still and the body isn't moved.
    if (Time::Step > 0) body->SetPosition(MoveTowards(body->GetPosition(), place, t * 4));
    co_await NextFrame();
  }
  // Covers whatever distance the pull has left.
  body->SetPosition(place);
  _animator->CrossFade("PlayerShaking", 0.1f);
  co_await Seconds(VidodivarAveMainController::Instance->GetDetonationDelay());

  Detonate();
  enemyBase->Destroy(_currentDamage);
  // The damage is paid out as currency too: a bomb of 10 earns 10, whether or not any part broke.
  CurrencyController::Instance->AddCurrency(_currentDamage);
  co_await Seconds(VidodivarAveMainController::Instance->GetWinDelay());
  GameplayManager::Instance->GameWon();
}
