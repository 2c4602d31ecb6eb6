/*
 * Passes the games' calls on to ChannelSdk and adds a few rules: an ad is shown if the answers say
 * there is one, a login is skipped once logged in, and rewarded videos are counted in the stored
 * settings. Answers don't return this way, but go to the handlers on ChannelSdk. It also stands
 * among the SDK's listeners from its first frame until it is destroyed.
 */
#include "Publishing/Sdk/SDKManager.h"

#include "Engine/Platform/Device.h"
#include "Engine/Platform/Input.h"
#include "Engine/Platform/Log.h"
#include "Engine/Platform/StoredSettings.h"
#include "Engine/Scene/Scene.h"

using namespace engine;

DESCRIBE(SDKManager)

namespace {

const Singleton<ChannelSdk>& Sdk = ChannelSdk::Instance;

}  // namespace

Ref<SDKManager> SDKManager::FindInstance() {
  const Ref<SceneObject> object = NewObject("SDKManager");
  KeepAcrossScenes(object);
  const Ref<SDKManager> made = object->Add<SDKManager>();
  Sdk.Get();
  return made;
}

void SDKManager::OnFirstFrame() { Sdk->RegisterListener(ClientEvent::ReturnGame, this); }

void SDKManager::OnDestroyed() {
  // GetStored, so that an SDK that has already gone is not made anew just to sign off.
  if (const Ref<ChannelSdk> sdk = Sdk.GetStored()) sdk->UnregisterListener(ClientEvent::ReturnGame, this);
}

void SDKManager::OnFrame() {
  if (!Device::IsAndroid()) return;
  if (Input::IsKeyPressed(KeyCode::Escape)) Exit();
  if (Input::IsKeyPressed(KeyCode::Home)) Exit();
}

void SDKManager::Login() {
  if (Sdk->IsLoggedIn) {
    // No handler is called here, so whoever waits for an answer has to look at IsLoggedIn first.
    LogInfo("玩家已经登录");
    return;
  }
  Sdk->Login();
}

void SDKManager::switchAccount() { Sdk->SwitchAccount(); }
void SDKManager::Logout() { Sdk->Logout(); }
void SDKManager::Exit() { Sdk->Exit(); }
void SDKManager::ShowSplash() { Sdk->ShowSplash(); }

void SDKManager::ShowBanner(const std::string& msg) { Sdk->ShowBanner(msg); }
void SDKManager::HidenBanner() { Sdk->HideBanner(); }

bool SDKManager::IsInterFlag() { return Sdk->Answers->HasInterstitial; }

void SDKManager::ShowInters() {
  if (IsInterFlag()) Sdk->ShowInterstitial();
}

bool SDKManager::IsVideoFlag() { return Sdk->Answers->HasRewardVideo; }

void SDKManager::ShowReward() {
  // Without a video nothing is counted or answered, and the handler stays set.
  if (!IsVideoFlag()) return;
  Sdk->Dispatch(ClientEvent::ReturnGame, {});
  Sdk->ShowRewardVideo();
  // Counts the video as it is asked for, whether or not it is watched to its end.
  RecordShowRewardCount();
}

void SDKManager::RecordShowRewardCount() {
  StoredSettings::SetInt(RewardCountKey, StoredSettings::Sum(StoredSettings::GetInt(RewardCountKey), 1));
}

void SDKManager::ShowBigNative() {
  // Hiding has no such check, so an ad opened earlier can go even if the flag has changed.
  if (Sdk->Answers->HasBigNative) Sdk->ShowBigNative();
}

void SDKManager::HideBigNative() { Sdk->HideBigNative(); }

void SDKManager::QueryGameDate(const std::string& url) { Sdk->QueryGameData(url); }

void SDKManager::setGameArchive(const std::string& GameArchiveVersion, const std::string& gameArchive) {
  Sdk->SetGameArchive(GameArchiveVersion, gameArchive);
}
void SDKManager::getGameArchive(const std::string& GameArchiveVersion) { Sdk->GetGameArchive(GameArchiveVersion); }
void SDKManager::ClearGameArchive(const std::string& GameArchiveVersion) { Sdk->ClearGameArchive(GameArchiveVersion); }

void SDKManager::UmCustomEvent(const std::string& Event) { Sdk->SendEvent(Event); }
void SDKManager::UmCustomEvents(const std::string& key, const std::string& value) { Sdk->SendEvent(key, value); }

void SDKManager::getBlockedWords(const std::string& str) { Sdk->QueryBlockedWords(str.empty() ? "default" : str); }

int SDKManager::requestChannelValue() { return Sdk->GetChannelValue(); }
