/*
 * Turns the game's events into score and vibration. Both components subscribe on their first
 * frame, so the managers they listen to must exist by then. The score follows the count of glasses
 * during play and gets its bonus at the win.
 */
#include "Games/VovedOzad/VovedOzadBridges.h"

#include "Games/VovedOzad/VovedOzadGlasses.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/Score.h"
#include "ZidFramework/Meta/Vibration.h"

using namespace engine;

DESCRIBE(ScoreBridgeVovedOzad,
         FIELDS(ScreenCenterPositionReferenceTransform, ScoreForParBall, ScoreReductionPerBallBeyondParBall))
DESCRIBE(VovedOzadVibrationBridge, FIELDS(VibrateOnBallCollideGlass, VibrateOnBallFired, VibrateOnGameWon))

void ScoreBridgeVovedOzad::OnFirstFrame() {
  VovedOzadGlassManager::Instance->OnGlassCountInsideChanged.AddListener({this, &Self::OnGlassCountInsideChanged});
  GameplayManager::Instance->OnGameWon.AddListener({this, &Self::OnGameWon});
}

void ScoreBridgeVovedOzad::OnGlassCountInsideChanged(int deltaCount) {
  ScoreManager::Instance->AddToCurrentScore(deltaCount, Vector2(ScreenCenterPositionReferenceTransform->GetPosition()));
}

void ScoreBridgeVovedOzad::OnGameWon(int levelIndex) {
  const auto* level = LevelManager::Instance->GetLevelData<LevelDataSerializable_VovedOzad>();
  if (!level) return;
  // Using fewer balls than ideal earns nothing more. With the defaults, 5 balls where 3 are ideal
  // cost 2 times 5 and leave 10 of 20; from 4 extra balls on the bonus is 0.
  const int extra = std::max(VovedOzadCannonManager::Instance->UsedBallCountThisLevel - level->IdealBallCount, 0);
  ScoreManager& score = *ScoreManager::Instance;
  score.SetCurrentScore(score.CurrentScore + std::max(ScoreForParBall - extra * ScoreReductionPerBallBeyondParBall, 0));
  score.SetDisplayScore(score.CurrentScore);
}

void VovedOzadVibrationBridge::OnFirstFrame() {
  // The inner lambda takes any arguments, so it fits events with different signatures. It copies
  // kind, since it outlives this call.
  const auto vibrate = [](HapticKind kind) { return [kind](auto&&...) { VibrationManager::Instance->Vibrate(kind); }; };
  VovedOzadCannonManager& cannon = *VovedOzadCannonManager::Instance;
  // The switches are read once, here; changing one later has no effect.
  if (VibrateOnBallFired) cannon.OnCurrentBallChanged.AddListener({this, vibrate(HapticKind::Medium)});
  if (VibrateOnGameWon) GameplayManager::Instance->OnGameWon.AddListener({this, vibrate(HapticKind::Success)});
  if (VibrateOnBallCollideGlass) cannon.OnBallCollidedFirstGlassEvent.AddListener({this, vibrate(HapticKind::Light)});
}
