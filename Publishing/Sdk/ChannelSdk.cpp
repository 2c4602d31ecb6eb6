/*
 * Plays the channel on the spot: a call is logged and, where it has an answer, answered through a
 * handler. This happens inside the call, so the handler must be set beforehand; the rewarded video
 * answers later, from a routine that first waits for its panel. Banner and large native ad stay
 * until hidden, while an interstitial or a video holds the world until it closes. Archives live in
 * memory and last as long as this object.
 */
#include "Publishing/Sdk/ChannelSdk.h"

#include <algorithm>

#include "Engine/Content/Pack.h"
#include "Engine/Platform/Device.h"
#include "Engine/Platform/Log.h"
#include "Engine/Scene/Scene.h"
#include "Engine/Scene/World.h"

using namespace engine;

DESCRIBE(ChannelAnswers,
         FIELDS(LogsIn, HasInterstitial, HasRewardVideo, HasBigNative, RewardCode, AdSeconds, ChannelValue))
DESCRIBE(ChannelSdk)

namespace {

template <class... Parts>
void Note(const Parts&... parts) {
  LogInfo("Channel SDK: ", parts...);
}

}  // namespace

Ref<ChannelSdk> ChannelSdk::FindInstance() {
  const Ref<SceneObject> object = NewObject("ChannelSDK");
  KeepAcrossScenes(object);
  return object->Add<ChannelSdk>();
}

void ChannelSdk::OnCreated() {
  Answers = Make<ChannelAnswers>();  // these hold where the pack's own can't be read
  if (const Ref<ChannelAnswers> own = FindAsset<ChannelAnswers>("ChannelAnswers")) Answers = own;
}

// Leaves IsLoggedIn alone: the handler of a success has to set it, or SDKManager will ask again.
void ChannelSdk::Login() {
  Note("log in");
  (Answers->LogsIn ? OnLoginSuccess : OnLoginFailure)();
}

void ChannelSdk::SwitchAccount() {
  Note("switch the account");
  OnAccountSwitched();
}

void ChannelSdk::Logout() {
  Note("log out");
  OnLoggedOut();
}

void ChannelSdk::Exit() {
  Note("exit");
  QuitProgram();
}

// ----------------------------------------------------------------------------------------------------------------- ads

Ref<SceneObject> ChannelSdk::OpenPanel(std::string_view name) {
  // A pack without the template gives no panel, and the callers go on without one. The copy
  // outlives a scene change, so whoever opened it has to destroy it.
  const Ref<SceneObject> original = FindTemplate(name);
  if (!original) return nullptr;
  const Ref<SceneObject> panel = Copy(original);
  KeepAcrossScenes(panel);
  return panel;
}

void ChannelSdk::ShowSplash() { Note("splash"); }

void ChannelSdk::ShowBanner(const std::string& message) {
  Note("show the banner ", message);
  // A repeated request keeps the panel that stands; if none could be opened, the next request
  // tries again.
  if (!_banner) _banner = OpenPanel("ChannelBanner");
}

void ChannelSdk::HideBanner() {
  Note("hide the banner");
  if (_banner) Destroy(std::exchange(_banner, nullptr));
}

void ChannelSdk::ShowBigNative() {
  Note("show the large native ad");
  if (!_bigNative) _bigNative = OpenPanel("ChannelBigNative");
}

void ChannelSdk::HideBigNative() {
  Note("hide the large native ad");
  if (_bigNative) Destroy(std::exchange(_bigNative, nullptr));
}

void ChannelSdk::ShowInterstitial() {
  Note("interstitial");
  StartRoutine(ShowPanelCRT("ChannelInterstitial"));
}

void ChannelSdk::ShowRewardVideo() {
  Note("rewarded video");
  StartRoutine(ShowVideoCRT());
}

Routine ChannelSdk::ShowVideoCRT() {
  co_await ShowPanelCRT("ChannelVideo");
  Note("rewarded video answers ", Answers->RewardCode);
  OnRewardVideoResult(Answers->RewardCode);
}

// Until its time is over or a tap has deactivated it. The game waits under it.
Routine ChannelSdk::ShowPanelCRT(std::string panelName) {
  const Ref<SceneObject> panel = OpenPanel(panelName);
  // Real time, because the world is held meanwhile: begun at 10 with AdSeconds 2, it ends at 12.
  const double end = Time::Real() + Answers->AdSeconds;
  // Kept from before the wait, so that Hold and Release stay paired even if the panel is gone by
  // then. Without a panel the game runs on, yet the time is still waited out.
  const bool isCovered = !!panel;
  if (isCovered) World::Get().Hold();
  co_await Until([&] { return Time::Real() >= end || (panel && !panel->IsActive()); });
  if (isCovered) World::Get().Release();
  if (panel) Destroy(panel);
}

// --------------------------------------------------------------------------------------------------------- other calls

void ChannelSdk::QueryGameData(const std::string& url) {
  Note("query game data ", url);
  OnResourceResult("");
}

void ChannelSdk::SetGameArchive(const std::string& version, const std::string& archive) {
  Note("store game archive ", version);
  _archives[version] = archive;
  OnGameArchiveResult(archive);
}

void ChannelSdk::GetGameArchive(const std::string& version) {
  Note("fetch game archive ", version);
  // An unknown version answers with an empty text, and gets an empty entry on the way.
  OnGameArchiveResult(_archives[version]);
}

void ChannelSdk::ClearGameArchive(const std::string& version) {
  Note("clear game archive ", version);
  _archives.erase(version);
  OnGameArchiveResult("");
}

void ChannelSdk::SendEvent(const std::string& name) { Note("event ", name); }

void ChannelSdk::SendEvent(const std::string& key, const std::string& value) { Note("event ", key, " = ", value); }

void ChannelSdk::QueryBlockedWords(const std::string& text) {
  Note("blocked words in \"", text, "\"");
  OnBlockedWordsResult(true, false);
}

int ChannelSdk::GetChannelValue() { return Answers->ChannelValue; }

void ChannelSdk::RegisterListener(ClientEvent event, const Ref<ClientEventListener>& listener) {
  _listeners.push_back({event, listener});
}

void ChannelSdk::UnregisterListener(ClientEvent event, const Ref<ClientEventListener>& listener) {
  // Sweeps out listeners that no longer exist along with the one asked for.
  std::erase_if(_listeners, [&](const Listening& known) {
    return !known.listener || (known.event == event && known.listener == listener);
  });
}

void ChannelSdk::Dispatch(ClientEvent event, const std::vector<std::string>& parameters) {
  // Walks a copy, since a handler may register or unregister meanwhile and change the list under
  // the loop. A newcomer hears the next event; one that has left may still hear this one.
  const std::vector<Listening> listeners = _listeners;
  for (const Listening& known : listeners)
    if (known.event == event && known.listener) known.listener->OnClientEventHandler(event, parameters);
}
