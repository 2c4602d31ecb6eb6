/*
 * Connects game events to the reporting, consent and promotion code of several publishers.
 * Components typically subscribe to the gameplay manager on their first frame, and their handlers
 * turn what they hear into report strings or calls to another bridge. The Tavu bridge also keeps a
 * session clock across its handlers, so session start, menu entry and pause depend on each other's
 * timestamps. The consent controller stands apart: it loads a scene in the background and holds
 * back its activation.
 */
#include "Publishing/Bridges/OtherPublishers.h"

#include "Engine/Platform/Log.h"
#include "Engine/Platform/StoredSettings.h"
#include "Engine/Scene/Scene.h"
#include "Publishing/Bridges/ZandolAds.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/Levels.h"

using namespace engine;

DESCRIBE(KestraneNeskConsentController, OPERATIONS(OnConsentApplied))
DESCRIBE(KestraneNeskGameEventController, FIELDS(LogProgress))
DESCRIBE(KestraneTavuBridge, OPERATIONS(ClearStored))
DESCRIBE(KestraneZandolCrossPromo, OPERATIONS(OnShowCrossPromoFailure))
DESCRIBE(KestraneZandolGDPR, OPERATIONS(ShowGDPRBanner, ShowGDPRSettings, ResetGDPRConsent))
DESCRIBE(FacebookBridge)
DESCRIBE(GameAnalyticsBridge, FIELDS(IsSelfInitializing, LogPublisherType), OPERATIONS(Init))
DESCRIBE(GenericGameAnalyticsBridge, FIELDS(GameAnalyticsBridge))
DESCRIBE(ZavedozToBrimwellEventTrackingBridge)
DESCRIBE(KestraneFlurryBridge, FIELDS(FLURRY_API_KEY))
DESCRIBE(TenjinBridge, FIELDS(API_KEY))
DESCRIBE(VollmarnBridge)

void KestraneNeskConsentController::OnFirstFrame() {
  // Set before the routine starts, so its wait is already satisfied when it gets there.
  _allowSceneActivation = true;
  StartRoutine(LoadCRT());
}

Routine KestraneNeskConsentController::LoadCRT() {
  const std::shared_ptr<SceneLoad> load = LoadSceneInBackground(1);
  // Loading goes on in the background while this flag decides whether the scene may take over; the
  // wait below releases it.
  load->MayActivate = _allowSceneActivation;
  co_await Until([this] { return _allowSceneActivation; });
  load->MayActivate = true;
}

// ---------------------------------------------------------------------------------------------------------------- Tavu

namespace {

// Session 99 is still reported and session 100 is not, though the counter keeps rising.
constexpr int kLastSession = 99;  // later ones are not told

}  // namespace

void KestraneTavuBridge::OnFirstFrame() {
  GameplayManager& game = *GameplayManager::Instance;
  game.OnGameStart.AddListener({this, &Self::OnGameStart});
  game.OnGameWon.AddListener({this, &Self::OnGameWon});
  game.OnGameOver.AddListener({this, &Self::OnGameOver});
  game.OnSessionStart.AddListener({this, &Self::OnSessionStart});
  game.OnMenuEntered.AddListener({this, &Self::OnMenuEntered});
  // Writes the mark once; ClearStored() deletes it, so the next first frame sets it again.
  if (StoredSettings::GetInt(PPKey_TavuLaunched) == 0) StoredSettings::SetInt(PPKey_TavuLaunched, 1);
}

void KestraneTavuBridge::OnSessionStart() {
  _isInSession = true;
  ++_sessionIndex;
  if (_sessionIndex > kLastSession) return;
  const std::time_t now = std::time(nullptr);
  // The first session has no earlier end to measure from, so it takes the present time and reports
  // 0 minutes.
  if (_sessionIndex == 1) _dateTimeSinceLastSessionEnded = now;
  // Whole minutes between sessions, rounded down: a gap of 150 seconds gives 2.
  const int minutes = static_cast<int>(std::difftime(now, _dateTimeSinceLastSessionEnded) / 60);
  _dateTimeSinceLastSessionStarted = now;
  Report(Join("Session:", _sessionIndex, ":Started ", minutes));
}

void KestraneTavuBridge::OnMenuEntered(bool isSetUp) {
  // Lets the first menu entry after a session set the end time. Later entries are ignored, or they
  // would shorten the reported gap.
  if (!_isInSession) return;
  _isInSession = false;
  _dateTimeSinceLastSessionEnded = std::time(nullptr);
}

void KestraneTavuBridge::OnPause(bool isPaused) {
  // Reports on the way into a pause and ignores the return from it.
  if (!isPaused || _sessionIndex > kLastSession) return;
  // Counted from the session's start and not from the last pause, so pauses at 30 and 80 seconds
  // report 30 and then 80. These figures must not be added up.
  const int seconds = static_cast<int>(std::difftime(std::time(nullptr), _dateTimeSinceLastSessionStarted));
  Report(Join("Session:", _sessionIndex, ":Played ", seconds));
}

// Level indexes start at 0 and the reports at 1, so index 0 is told as "Level 1"; the win and fail
// reports do the same.
void KestraneTavuBridge::OnGameStart(int levelIndex) { Report(Join("ProgressionStatus.Start Level ", levelIndex + 1)); }
void KestraneTavuBridge::OnGameWon(int levelIndex) {
  Report(Join("ProgressionStatus.Complete Level ", levelIndex + 1));
}
void KestraneTavuBridge::OnGameOver(int levelIndex) { Report(Join("ProgressionStatus.Fail Level ", levelIndex + 1)); }

void KestraneTavuBridge::ClearStored() { StoredSettings::Delete(PPKey_TavuLaunched); }

// -------------------------------------------------------------------------------------------------------------- Zandol

void KestraneZandolCrossPromo::OnFirstFrame() {
  GameplayManager::Instance->OnGameStateChanged.AddListener({this, &Self::OnGameStateChanged});
  // The listener hears later changes only, so the handler is called once by hand for the state the
  // game is already in. The null last state does no harm because the handler does not read it.
  OnGameStateChanged(nullptr, GameLogic::Instance->CurrentState);
}

void KestraneZandolCrossPromo::OnGameStateChanged(Ref<State> lastState, Ref<State> newState) {
  // Menu and game over count as shown; every other state counts as hidden.
  const bool isShown = IsState<GameStateMenu>(newState) || IsState<GameStateGameOver>(newState);
  LogWarning(isShown ? "KES - Show Cross Promo" : "KES - Hide Cross Promo");
}

void KestraneZandolCrossPromo::OnShowCrossPromoFailure() { LogWarning("KES - Show Cross Promo - Failure"); }

void KestraneZandolGDPR::OnFirstFrame() { StartRoutine(ShowBannerCRT()); }

Routine KestraneZandolGDPR::ShowBannerCRT() {
  co_await NextFrame();
  LogWarning("KES - Menu - Showing GDPR Banner");
}

void KestraneZandolGDPR::ResetGDPRConsent() {
  // Stores 0 instead of deleting the keys, so both remain present after a reset.
  StoredSettings::SetInt("Zandol.GDPRConsent.Ads", 0);
  StoredSettings::SetInt("Zandol.GDPRConsent.Analytics", 0);
}

// ----------------------------------------------------------------------------------------------------------- analytics

void FacebookBridge::OnFirstFrame() { Log(LogLevel::Error, "KES_FB not added to debug symbols", &GetObject()); }

void GameAnalyticsBridge::OnFirstFrame() {
  // With the flag off, Init() has to be called from elsewhere; it is also registered as an
  // operation.
  if (IsSelfInitializing) Init();
}

void GameAnalyticsBridge::Init() { Log(LogLevel::Error, "KES_GA not added to debug symbols", &GetObject()); }

void GenericGameAnalyticsBridge::OnFirstFrame() {
  GameplayManager& game = *GameplayManager::Instance;
  game.OnSessionStart.AddListener({this, &Self::OnSessionStart});
  game.OnGameStart.AddListener({this, &Self::OnGameStart});
  game.OnUnsetup.AddListener({this, &Self::OnUnsetup});
}

void GenericGameAnalyticsBridge::OnUnsetup(bool isQuittingGameplay) {
  // A level left by quitting is reported neither as won nor as lost.
  if (isQuittingGameplay) return;
  const int levelIndex = LevelManager::Instance->GetCurrentLevelIndex();
  // The result is read at unsetup, and whatever was not won counts as lost. The level index is
  // passed on from 0, without the 1 that the Tavu reports add.
  if (GameplayManager::Instance->WasGameWon()) {
    GameAnalyticsBridge->ReportProgressionWinLevel(levelIndex);
  } else {
    GameAnalyticsBridge->ReportProgressionLoseLevel(levelIndex);
  }
}

// Listens to both gameplay and reward videos. Both managers are dereferenced here, so they must
// exist before this component's first frame.
void ZavedozToBrimwellEventTrackingBridge::OnFirstFrame() {
  using Bridge = ZavedozToBrimwellEventTrackingBridge;
  GameplayManager& game = *GameplayManager::Instance;
  game.OnSessionStart.AddListener({this, &Bridge::OnSessionStart});
  game.OnGameOver.AddListener({this, &Bridge::OnGameOver});
  game.OnGameStart.AddListener({this, &Bridge::OnGameStart});
  game.OnGameWon.AddListener({this, &Bridge::OnGameWon});
  KestraneZandolAdsManager& ads = *KestraneZandolAdsManager::Instance;
  ads.OnShowingRewardVideo.AddListener({this, &Bridge::OnShowingRewardVideo});
  ads.OnRewardVideoCompletedEvent.AddListener({this, &Bridge::OnRewardVideoCompleted});
}
