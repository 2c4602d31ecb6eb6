/*
 * Turns the pieces landing behind the finish line into coins and then ends the level as won. A
 * collision leads to Land, which lights the plates up to the farthest one reached and puts its
 * number into a pot. OnFrame pays that pot out bit by bit until no farther landing has come for
 * the waiting time. From the first landing on it also turns the camera towards its final rotation.
 */
#include "Games/DoduridEdu/DoduridEduScoreBoardController.h"

#include "Engine/Physics/Collision.h"
#include "Engine/Rendering/Renderer.h"
#include "Engine/Scene/Time.h"
#include "Games/DoduridEdu/DoduridEduPlayerController.h"
#include "ZidFramework/Core/CameraManager.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Meta/Currency.h"
#include "ZidFramework/Meta/PitchedAudio.h"
#include "ZidFramework/Play/TextGrid.h"

using namespace engine;

DESCRIBE(DoduridEduScoreBoardController,
         FIELDS(_labels, _waitTimeSinceLastCollision, _cameraMoveSpeed, _finalCameraRotation, _audioPlay))

void DoduridEduScoreBoardController::Setup() {
  _waitTimeRemaining = -1;
  _activeIndex = -1;
  _coinsRemainingToAdd = 0;
  for (int i = 0; i < std::ssize(_labels); ++i) LightPlate(i, false);
}

void DoduridEduScoreBoardController::LightPlate(int index, bool isLit) {
  Label& label = *_labels[index];
  label.Color = isLit ? Color::White : Color::Gray;
  // The shared material itself is changed, so plates that use the same one light up together.
  Material& plate = *label.GetTransform().GetChild(0)->Find<Renderer>()->GetSharedMaterial();
  plate.SetColor("_EmissionColor", plate.GetColor() * (isLit ? 1 : 0.1f));
}

void DoduridEduScoreBoardController::OnCollisionBegin(const Collision& collision) {
  if (collision.Body) Land(collision.Body->GetPosition().z);
}

void DoduridEduScoreBoardController::Land(float z) {
  if (!std::exchange(_didFirstFall, true)) _waitTimeRemaining = _waitTimeSinceLastCollision;
  const int count = std::ssize(_labels);
  // A landing 7.2 metres on gives 3.6, rounded to index 4, the fifth plate. Landings beyond the
  // board count for the last plate.
  const int index = std::min(RoundToInt((z - GetTransform().GetPosition().z) * 0.5f), count - 1);
  if (index <= _activeIndex) return;
  // Plates passed over light up too, but only the number of the one reached is added.
  _waitTimeRemaining = _waitTimeSinceLastCollision;
  while (_activeIndex < index) LightPlate(++_activeIndex, true);
  if (_audioPlay) {
    _audioPlay->PlayPercentage = (index + 1.f) / count;
    _audioPlay->Play();
  }
  const std::optional<int> coins = ParseInt(_labels[index]->Text);
  if (!coins) LogWarning("The score board's plate ", index + 1, " shows no whole number");
  _coinsRemainingToAdd += coins.value_or(0);
}

void DoduridEduScoreBoardController::OnFrame() {
  if (GameplayManager::Instance->IsInGameplay()) CountCoins();
  if (!_didFirstFall) return;
  Transform& camera = CameraManager::Instance->GetTransform();
  camera.SetRotation(
      RotateTowards(camera.GetRotation(), Quaternion::Euler(_finalCameraRotation), _cameraMoveSpeed * Time::Step));
}

void DoduridEduScoreBoardController::CountCoins() {
  if (_waitTimeRemaining < 0) {
    const auto player = FindInScenes<DoduridEduPlayerController>();
    if (!player || !player->HasFinished()) return;
    _waitTimeRemaining = _waitTimeSinceLastCollision;  // all pieces may miss the board
  }
  _waitTimeRemaining -= Time::Step;
  const bool isOver = _waitTimeRemaining <= 0;
  // A pot of 300 pays 6 in a frame of 0.02 seconds. A pot of 20 rounds to 0, so the rest comes in
  // one sum when the wait is over.
  const int coins =
      isOver ? _coinsRemainingToAdd : std::min(_coinsRemainingToAdd, RoundToInt(Time::Step * _coinsRemainingToAdd));
  _coinsRemainingToAdd -= coins;
  if (coins != 0) CurrencyController::Instance->AddCurrency(coins);
  if (isOver) GameplayManager::Instance->GameWon();
}
