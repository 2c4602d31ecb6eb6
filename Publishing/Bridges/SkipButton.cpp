/*
 * Runs the skip button from its countdown to the reward. Setup has to come first, as it connects
 * the click, the game's state changes and the video results. OnGameSetupBeforeCarving then starts
 * ShowCRT, which ends in Show and the endless ShakeCRT, and Hide stops both. A click marks the
 * next video as NoRings in the ads manager; the result returns through that manager's event, and a
 * video watched to its end stores the time that AreObstaclesDisabledByLastWatch measures from.
 */
#include "Publishing/Bridges/SkipButton.h"

#include "Engine/Interface/Canvas.h"
#include "Engine/Interface/Widgets.h"
#include "Engine/Platform/Log.h"
#include "Engine/Platform/StoredSettings.h"
#include "Engine/Scene/Time.h"
#include "Publishing/Bridges/ZandolAds.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/Levels.h"

using namespace engine;

DESCRIBE(GameplayRVPlacementManager,
         FIELDS(SkipButton, TimeBeforeShowingSkip, ButtonTransform, SkipCanvas, WaitTimeBeforeShake, ShakeTime,
                ShakeCurve, ShakeAngleRotation, OverrideShowButtonEventIfNoVideo, UseSkipPeriod, SkipPeriod),
         OPERATIONS(Setup, OnGameSetupBeforeCarving, Show, TestShake, Hide, ResetTimeLastWatched))

namespace {

constexpr char kTimeForm[] = "%Y_%m_%d_%H_%M_%S";

// The form gives 19 characters for a four-digit year, well within the buffer. strftime returns the
// length without the terminator, which is what the string needs.
std::string WriteTime(std::time_t time) {
  std::tm local{};
  localtime_r(&time, &local);
  char text[32];
  return std::string(text, std::strftime(text, sizeof text, kTimeForm, &local));
}

std::time_t ReadTime(const std::string& text) {
  std::tm local{};
  const char* end = strptime(text.c_str(), kTimeForm, &local);
  // strptime gives null on a mismatch, or else the first character it didn't use. Text left over
  // after a full time is refused too, and both cases count as time 0.
  if (!end || *end) {
    LogError("No time: \"", text, "\"");
    return 0;
  }
  // Lets mktime work out whether summer time applied on that date. With the 0 left by the
  // initialiser it would assume winter time and give summer times an hour off.
  local.tm_isdst = -1;
  return std::mktime(&local);
}

}  // namespace

void GameplayRVPlacementManager::Setup() {
  // Without a skip period the stored time has no use, since AreObstaclesDisabledByLastWatch is
  // then false whatever it holds.
  if (UseSkipPeriod) {
    LastWatchedDateTimeString = StoredSettings::GetText(PPKey_LastWatchedSkipTime, WriteTime(0));
    LastWatchDateTime = ReadTime(LastWatchedDateTimeString);
  }
  const SceneEvent::Listener click(this, &GameplayRVPlacementManager::OnSkipButtonClicked);
  // Taking the listener off first keeps a repeated Setup from handling one click twice.
  SkipButton->OnClick.RemoveListener(click);
  SkipButton->OnClick.AddListener(click);
  GameplayManager::Instance->OnGameStateChanged.AddListener({this, &GameplayRVPlacementManager::OnGameStateChanged});
  KestraneZandolAdsManager::Instance->OnRewardVideoCompletedEvent.AddListener(
      {this, &GameplayRVPlacementManager::OnRewardVideoCompleted});
  Hide();
}

void GameplayRVPlacementManager::OnGameSetupBeforeCarving() {
  if (!TutorialManager::Instance || !TutorialManager::Instance->IsPlayingTutorial) StartRoutine(ShowCRT());
}

Routine GameplayRVPlacementManager::ShowCRT() {
  co_await Seconds(TimeBeforeShowingSkip);
  // With the override on, the button appears straight after the wait. Otherwise availability is
  // asked again each frame until there is a video.
  while (!OverrideShowButtonEventIfNoVideo && !KestraneZandolAdsManager::Instance->IsRewardVideoAvailable())
    co_await NextFrame();
  Show();
}

void GameplayRVPlacementManager::Show() {
  SkipCanvas->SetEnabled(true);
  TestShake();
}

void GameplayRVPlacementManager::TestShake() { StartRoutine(ShakeCRT()); }

Routine GameplayRVPlacementManager::ShakeCRT() {
  while (true) {
    co_await Seconds(WaitTimeBeforeShake);
    for (float time = 0; time < ShakeTime; time += Time::Step) {
      // The curve is read from 0 to just under 1. With ShakeTime 2, ShakeAngleRotation 30 and a
      // curve value of 0.5 halfway, the button stands at 15 degrees after 1 second.
      ButtonTransform->SetLocalEuler({0, 0, ShakeAngleRotation * ShakeCurve.Evaluate(time / ShakeTime)});
      co_await NextFrame();
    }
    ButtonTransform->SetLocalRotation(Quaternion::Identity);
  }
}

void GameplayRVPlacementManager::Hide() {
  // Routines are stopped by name, so these strings must follow if the methods are renamed.
  // Stopping ShowCRT as well keeps a pending countdown from bringing the button back.
  StopRoutines("ShowCRT");
  StopRoutines("ShakeCRT");
  SkipCanvas->SetEnabled(false);
  // The wobble may have been cut off in mid-swing, which would leave the button tilted at its next
  // showing.
  ButtonTransform->SetLocalRotation(Quaternion::Identity);
}

bool GameplayRVPlacementManager::AreObstaclesDisabledByLastWatch() const {
  // The limit itself still counts: with SkipPeriod 300, a video watched 300 seconds ago applies
  // and one 301 seconds ago doesn't. A time of 0 lies so far back that a normal period has long
  // run out.
  return UseSkipPeriod && std::difftime(std::time(nullptr), LastWatchDateTime) <= SkipPeriod;
}

void GameplayRVPlacementManager::ResetTimeLastWatched() {
  LastWatchDateTime = 0;
  LastWatchedDateTimeString = WriteTime(0);
  StoredSettings::Delete(PPKey_LastWatchedSkipTime);
}

void GameplayRVPlacementManager::OnSkipButtonClicked() {
  LogError("Skip Button Clicked - Showing Reward Video");
  // Set before the request, because the ads manager sends this value along with the result.
  KestraneZandolAdsManager::Instance->NextVideoIntentType = VideoIntentType::NoRings;
  KestraneZandolAdsManager::Instance->ShowRewardVideo();
}

void GameplayRVPlacementManager::OnRewardVideoCompleted(bool isWatchedUntilEnd, VideoIntentType intent) {
  // The event is shared with the videos offered after a loss, which the ads manager handles
  // itself.
  if (intent != VideoIntentType::NoRings) return;
  LogError("Kes - skip button - video watched until end = ", isWatchedUntilEnd);
  if (!isWatchedUntilEnd) return;
  LastWatchDateTime = std::time(nullptr);
  LastWatchedDateTimeString = WriteTime(LastWatchDateTime);
  StoredSettings::SetText(PPKey_LastWatchedSkipTime, LastWatchedDateTimeString);
  Hide();
}

void GameplayRVPlacementManager::OnGameStateChanged(Ref<State> lastState, Ref<State> newState) {
  // Covers a level that ends during the countdown as well as one that ends with the button
  // showing.
  if (!IsState<GameStateGameplay>(newState)) Hide();
}
