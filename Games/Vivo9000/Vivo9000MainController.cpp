/*
 * Builds a level and takes it down, and decides within it when enemies appear and when it is won.
 * The level is spawned first, as it holds the fighter's start, and the camera follows once he
 * stands there. Enemies wait on a list; a new highest form spawns those up to its number, and
 * deaths take them off again until the last boss is gone.
 */
#include "Games/Vivo9000/Vivo9000MainController.h"

#include <algorithm>

#include "Games/Vivo9000/Vivo9000CameraAndSound.h"
#include "Games/Vivo9000/Vivo9000Enemies.h"
#include "Games/Vivo9000/Vivo9000Player.h"
#include "ZidFramework/Core/CameraManager.h"
#include "ZidFramework/Core/ThisLevel.h"
#include "ZidFramework/Meta/Currency.h"

using namespace engine;

void Vivo9000PayScore(int score) {
  if (score > 0) CurrencyController::Instance->AddCurrency(score);
}

DESCRIBE(Vivo9000LevelController, FIELDS(_playerStartLocation))

void Vivo9000LevelController::RegisterEnemy(const Ref<Vivo9000Enemy>& enemy) {
  if (std::ranges::find(_enemies, enemy) == _enemies.end()) _enemies.push_back(enemy);
}

void Vivo9000LevelController::OnEnemyDeath(const Ref<Vivo9000Enemy>& enemy) {
  const auto isBoss = [](const Ref<Vivo9000Enemy>& one) {
    return one && one->GetEnemyType() == Vivo9000EnemyType::Boss;
  };
  // The dead boss must be off the list before the others are counted, and bosses still hidden
  // count too. A second report erases nothing and so can't win again.
  if (std::erase(_enemies, enemy) > 0 && isBoss(enemy) && std::ranges::none_of(_enemies, isBoss))
    Vivo9000Player::Instance->Victory();
}

void Vivo9000LevelController::OnPlayerReachedForm(Vivo9000PlayerForm form) {
  if (static_cast<int>(form) <= _highestForm) return;
  _highestForm = static_cast<int>(form);
  // The loop runs over a copy, since listeners called by Spawn may change the list. Adult is 1 and
  // calls up Small (0) and Medium (1); Spawn ignores those already out.
  for (const auto& enemy : std::vector(_enemies))
    if (enemy && enemy->GetLevel() <= _highestForm) enemy->Spawn();
}

Ref<SceneObject> Vivo9000LevelController::ShowEffect(const Ref<SceneObject>& effect, const Transform& at, float seconds,
                                                     const Vector3& offset) const {
  if (!effect) return nullptr;
  const Ref<SceneObject> copy = Copy(effect, at.GetPosition() + offset, at.GetRotation(), GetRoot());
  Destroy(copy, seconds);
  return copy;
}

DESCRIBE(Vivo9000MainController, FIELDS(_playerTemplate, _cameraController, _menuHolder))

void Vivo9000MainController::OnCreated() {
  Instance = this;
  // Starts in the same state as between levels, with the menu shown and the camera at rest.
  Unsetup(false);
}

void Vivo9000MainController::Setup() {
  _menuHolder->SetActive(false);
  const Ref<Transform> parent = &GetTransform();
  _level = ThisLevel::SpawnTemplate<Vivo9000LevelController>(Vector3(), Quaternion::Identity, parent);
  if (!_level) return;
  const Ref<Transform> start = _level->GetPlayerStartLocation();
  _player = ThisLevel::Spawn(_playerTemplate, start->GetPosition(), start->GetRotation(), parent);
  _cameraController->SetFollowTarget(&_player->GetTransform());
  _cameraController->SetEnabled(true);
}

void Vivo9000MainController::Unsetup(bool) {
  _cameraController->ClearFollowTarget();
  _cameraController->SetEnabled(false);
  CameraManager::Instance->CameraTransform->SetPositionAndRotation({0, 2.5f, -10}, Quaternion::Identity);
  _player = nullptr;
  _level = nullptr;
  _menuHolder->SetActive(true);
}
