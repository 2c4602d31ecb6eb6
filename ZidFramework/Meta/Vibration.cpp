/*
 * Plays haptics for game events, for named entries and for direct requests. All of them go through
 * VibrationManager, which starts nothing while the player's switch is off. VibrationEmitController
 * stands in front of it for named and direct requests and can hold them to a minimum interval
 * shared by all callers; the bridge's game events skip that limit.
 */
#include "ZidFramework/Meta/Vibration.h"

#include "Engine/Interface/Widgets.h"
#include "Engine/Scene/Time.h"
#include "ZidFramework/Components/ComponentHelpers.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/Lists.h"
#include "ZidFramework/Core/Progress.h"

using namespace engine;

DESCRIBE(VibrationManager, FIELDS(EditorLogVibrationsWhileEnabled, EditorLogVibrationsWhileDisabled),
         OPERATIONS(Vibrate, VibrateWarning, StopVibrateContinous, SetCanUseVibration))

void VibrationManager::Vibrate(HapticKind kind) {
  if (CanUseVibration) Haptics::Play(kind);
}

void VibrationManager::VibrateAdvancedHapticPattern(const std::string& iosJson,
                                                    const std::vector<long long>& androidPattern,
                                                    const std::vector<int>& androidAmplitudes, bool fallbackOldiOS) {
  if (CanUseVibration) Haptics::PlayPattern(androidPattern, androidAmplitudes);
}

void VibrationManager::VibrateContinuous(float intensity, float sharpness, float duration, bool fallbackOldiOS) {
  if (!CanUseVibration) return;
  _isVibratingContinuously = true;
  Haptics::PlayContinuous(intensity, sharpness, duration);
}

void VibrationManager::StopVibrateContinous() {
  // Stops only what VibrateContinuous began, and clears the mark at once, so a second call does
  // nothing and short haptics are not cut off by a stray stop.
  if (CanUseVibration && std::exchange(_isVibratingContinuously, false)) Haptics::Stop();
}

DESCRIBE(VibrationBridge, FIELDS(VibrateOnLifeLost, LifeLostHapticType, VibrateOnGameOver, GameOverHapticType,
                                 VibrateOnGameWon, GameWonHapticType))

void VibrationBridge::OnFirstFrame() {
  _manager = VibrationManager::Instance;
  GameplayManager& game = *GameplayManager::Instance;
  // The switches are read only here, so changing them later has no effect. A scene may have no
  // LivesController, and then lives are simply not followed.
  if (VibrateOnLifeLost && LivesController::Instance)
    LivesController::Instance->OnLifeLost.AddListener({this, &Self::OnLifeLost});
  if (VibrateOnGameOver) game.OnGameOver.AddListener({this, &Self::OnGameOver});
  if (VibrateOnGameWon) game.OnGameWon.AddListener({this, &Self::OnGameWon});
}

void VibrationBridge::OnLifeLost(int lives) {
  // Losing the last life plays nothing here, which leaves the moment to the game-over haptic.
  if (lives > 0) _manager->Vibrate(LifeLostHapticType);
}

// ------------------------------------------------------------------------------------------------------------- by name

DESCRIBE(VibrationEmitController,
         FIELDS(UseGlobalTimeLimitBetweenVibrations, GlobalTimeLimitBetweenVibrations, VibrationDataList))

bool VibrationEmitController::CanVibrate() {
  VibrationEmitController& self = *Instance;
  if (!self.UseGlobalTimeLimitBetweenVibrations) return true;
  // With a limit of 0.1 and the last one at 5.00, a request at 5.05 is refused and one at 5.20
  // passes.
  if (self._lastVibrationTime > Time::Now - self.GlobalTimeLimitBetweenVibrations) return false;
  // A yes starts the next interval, so ask just once for each vibration; asking again would get a
  // no.
  self._lastVibrationTime = Time::Now;
  return true;
}

void VibrationEmitController::Vibrate(const std::string& id) {
  if (!CanVibrate()) return;
  if (const VibrationData* data = FindByID(Instance->VibrationDataList, id))
    VibrationManager::Instance->Vibrate(data->HapticType);
}

void VibrationEmitController::Vibrate(HapticKind kind) {
  if (CanVibrate()) VibrationManager::Instance->Vibrate(kind);
}

DESCRIBE(VibrationData, FIELDS(ID, HapticType))

DESCRIBE(VibrationEmitInvoker, FIELDS(ID, UseID, HapticType), OVERLOADS(Vibrate, const std::string&),
         OVERLOAD(Vibrate, HapticKind))

void VibrationEmitInvoker::Vibrate() {
  if (UseID) {
    Vibrate(ID);
  } else {
    Vibrate(HapticType);
  }
}

DESCRIBE(VibrationToggle, FIELDS(Toggle))

void VibrationToggle::OnReset() { FillOwn(*this, Toggle); }

void VibrationToggle::OnFirstFrame() {
  VibrationManager& manager = *VibrationManager::Instance;
  // Set before listening, so that showing the stored choice is not taken for a change by the
  // player.
  Toggle->SetValue(manager.CanUseVibration);
  Toggle->OnValueChanged.AddListener({&manager, &VibrationManager::SetCanUseVibration});
}
