/*
 * Gives scenes components that mark where the SDKs of publishers and analytics services would hear
 * of consent, sessions, levels and rewarded videos. Many of the calls that would carry data out
 * have empty bodies, so the flow ends in them, while the consent flag and the session fields are
 * real state. GenericGameAnalyticsBridge links two of the types: it passes session and level
 * starts on to the GameAnalyticsBridge it refers to, whose virtual methods a derived class can
 * override. The cross promotion and the GDPR component are reached through a static Instance.
 */
#pragma once

#include <ctime>
#include <string>

#include "Engine/Scene/SceneObject.h"
#include "ZidFramework/Core/Singleton.h"

class State;
// Declared without its enumerators, which ZandolAds.h defines. A scoped enum is an int underneath
// unless told otherwise, so it can be passed by value below without that include; giving it
// another underlying type there means repeating the type here.
enum class VideoIntentType;

// What stands between the game and the SDKs of other publishers and of analytics services. None of them is part of this
// build: what remains is what works without them.

// The start scene of Nesk's builds: opens the gameplay scene once the player's consent is applied.
class KestraneNeskConsentController : public engine::Component {
 public:
  // Sets the flag and returns; the call itself opens no scene.
  void OnConsentApplied() { _allowSceneActivation = true; }

  void OnFirstFrame() override;

 private:
  engine::Routine LoadCRT();
  // Starts false, so the gameplay scene stays closed until consent is reported.
  bool _allowSceneActivation = false;
  COMPONENT(KestraneNeskConsentController, engine::Component)
};

class KestraneNeskGameEventController : public engine::Component {
 public:
  bool LogProgress = true;
  COMPONENT(KestraneNeskGameEventController, engine::Component)
};

// Follows the sessions that the player plays, and the levels in them.
class KestraneTavuBridge : public engine::Component {
 public:
  static constexpr const char* PPKey_TavuLaunched = "TavuLaunched";

  void ClearStored();
  void EditorDebugWarning(const std::string& text) {}
  int GetSessionIndex() const { return _sessionIndex; }
  bool IsInSession() const { return _isInSession; }

  void OnFirstFrame() override;
  void OnPause(bool isPaused) override;

 private:
  void OnGameStart(int levelIndex);
  void OnGameWon(int levelIndex);
  void OnGameOver(int levelIndex);
  void OnSessionStart();
  void OnMenuEntered(bool isSetUp);
  // The caller still builds the text, which is dropped here.
  void Report(const std::string& event) {}  // Tavu's SDK would take it

  bool _isInSession = false;
  int _sessionIndex = 0;
  // Both times start at 0, which is 1970 on POSIX systems and not a special "unset" value, so a
  // difference taken from an unassigned one is decades long.
  std::time_t _dateTimeSinceLastSessionEnded = 0;
  std::time_t _dateTimeSinceLastSessionStarted = 0;
  COMPONENT(KestraneTavuBridge, engine::Component)
};

// Zandol's other games, offered in the menu and after a loss.
class KestraneZandolCrossPromo : public engine::Component {
 public:
  // Being inline, this static may be defined in the header and still be one object for the whole
  // program, however many files include it.
  inline static Singleton<KestraneZandolCrossPromo> Instance;
  void OnShowCrossPromoFailure();

  void OnFirstFrame() override;

 private:
  void OnGameStateChanged(engine::Ref<State> lastState, engine::Ref<State> newState);
  COMPONENT(KestraneZandolCrossPromo, engine::Component)
};

class KestraneZandolGDPR : public engine::Component {
 public:
  inline static Singleton<KestraneZandolGDPR> Instance;

  void ShowGDPRBanner() {}
  void ShowGDPRSettings() {}
  void ResetGDPRConsent();

  void OnFirstFrame() override;

 private:
  engine::Routine ShowBannerCRT();
  COMPONENT(KestraneZandolGDPR, engine::Component)
};

class FacebookBridge : public engine::Component {
 public:
  void OnInitComplete() {}
  void OnHideScene(bool isGameShown) {}

  void OnFirstFrame() override;
  COMPONENT(FacebookBridge, engine::Component)
};

enum class LogEventsPublisherType { Zandol, Vantrel, Kestrane, Orbisk };

class GameAnalyticsBridge : public engine::Component {
 public:
  bool IsSelfInitializing = false;
  // Without a choice in the scene this is Zandol, which is also the enumerator with value 0.
  LogEventsPublisherType LogPublisherType = LogEventsPublisherType::Zandol;

  void Init();
  // These four do nothing in the base class. They are virtual so that a caller holding a reference
  // to the base reaches the overrides of a derived bridge.
  virtual void ReportProgressionStart() {}
  virtual void ReportProgressionStartLevel(int level) {}
  virtual void ReportProgressionWinLevel(int level) {}
  virtual void ReportProgressionLoseLevel(int level) {}

  void OnFirstFrame() override;
  COMPONENT(GameAnalyticsBridge, engine::Component)
};

// Tells a GameAnalyticsBridge how the levels go.
class GenericGameAnalyticsBridge : public engine::Component {
 public:
  // The leading :: is needed because the member has the name of its own type. Inside this class
  // the plain name means the member, as in the handlers below.
  engine::Ref<::GameAnalyticsBridge> GameAnalyticsBridge;

  void OnFirstFrame() override;

 private:
  // The reference must be set before a session or a level starts, because both handlers follow it
  // without a check.
  void OnSessionStart() { GameAnalyticsBridge->ReportProgressionStart(); }
  void OnGameStart(int levelIndex) { GameAnalyticsBridge->ReportProgressionStartLevel(levelIndex); }
  void OnUnsetup(bool isQuittingGameplay);
  COMPONENT(GenericGameAnalyticsBridge, engine::Component)
};

// Has a handler for each step of a level and of a rewarded video, but the bodies are empty, so
// whatever reaches them ends here.
class ZavedozToBrimwellEventTrackingBridge : public engine::Component {
 public:
  void OnFirstFrame() override;

 private:
  void OnSessionStart() {}
  void OnGameOver(int levelIndex) {}
  void OnGameStart(int levelIndex) {}
  void OnGameWon(int levelIndex) {}
  void OnShowingRewardVideo(VideoIntentType intent) {}
  void OnRewardVideoCompleted(bool isWatchedUntilEnd, VideoIntentType intent) {}
  COMPONENT(ZavedozToBrimwellEventTrackingBridge, engine::Component)
};

class KestraneFlurryBridge : public engine::Component {
 public:
  std::string FLURRY_API_KEY;
  COMPONENT(KestraneFlurryBridge, engine::Component)
};

class TenjinBridge : public engine::Component {
 public:
  std::string API_KEY;
  COMPONENT(TenjinBridge, engine::Component)
};

class VollmarnBridge : public engine::Component {
  COMPONENT(VollmarnBridge, engine::Component)
};
