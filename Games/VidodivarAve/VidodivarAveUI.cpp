/*
 * Shows and hides the interface of a level and feeds the evolution meter. Setup listens to the
 * bomb's pickup and evolution events, and both lead to UpdateEvolutionMeter, which reads the
 * bomb's state afresh. Stop hides just the meter, while Unsetup hides the whole interface.
 */
#include "Games/VidodivarAve/VidodivarAveUI.h"

#include "Games/VidodivarAve/VidodivarAvePlayer.h"
#include "ZidFramework/Core/ThisLevel.h"
#include "ZidFramework/Meta/Currency.h"

using namespace engine;

DESCRIBE(VidodivarAveUIEvolutionMeter)
DESCRIBE(VidodivarAveUIController,
         FIELDS(_rootCanvas, _evolutionMeter, _currencyVisualController, _tutorial, _tutorialMaxLevel,
                _tutorialDuration),
         OPERATIONS(UpdateEvolutionMeter))

void VidodivarAveUIController::OnCreated() {
  Instance = this;
  Unsetup(false);
}

void VidodivarAveUIController::Setup() {
  _evolutionMeter->GetObject().SetActive(true);
  ShowInterface(true);
  // The setting counts levels from 1 and the hint gets one less, so 1 becomes 0.
  ThisLevel::ShowHint(_tutorial, FloorToInt(_tutorialMaxLevel - 1), _tutorialDuration);
  // The bomb must have been spawned by now, as its Instance is used unchecked.
  VidodivarAvePlayer& bomb = *VidodivarAvePlayer::Instance;
  ThisLevel::Listen(bomb.OnPickup, {this, &Self::UpdateEvolutionMeter});
  ThisLevel::Listen(bomb.OnEvolution, {this, &Self::UpdateEvolutionMeter});
  UpdateEvolutionMeter();
  _evolutionMeter->Refresh(true);  // last, so that nothing of the level before drains away
}

void VidodivarAveUIController::UpdateEvolutionMeter() {
  // With ten pickups required the meter's maximum is 9: the ninth fills it, and the tenth brings
  // the count back to 0 by evolving.
  const VidodivarAvePlayer& bomb = *VidodivarAvePlayer::Instance;
  // Full one pickup early: the last one empties it.
  _evolutionMeter->SetValue(static_cast<float>(bomb.GetCurrentPickups()),
                            static_cast<float>(bomb.GetMaxEvolution() - 1), bomb.GetCurrentLevel(), bomb.GetMaxLevel(),
                            false);
}

void VidodivarAveUIController::Stop() { _evolutionMeter->GetObject().SetActive(false); }

void VidodivarAveUIController::Unsetup(bool isQuittingGameplay) {
  ShowInterface(false);
  if (_tutorial) _tutorial->SetActive(false);
}

void VidodivarAveUIController::ShowInterface(bool show) {
  _rootCanvas->GetObject().SetActive(show);
  _currencyVisualController->RootRectTransform->GetObject().SetActive(show);
}
