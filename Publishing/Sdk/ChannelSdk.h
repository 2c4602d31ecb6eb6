#pragma once

#include <map>
#include <string>
#include <vector>

#include "Engine/Content/Asset.h"
#include "Engine/Scene/Callback.h"
#include "Engine/Scene/Singleton.h"

// What the channel tells its listeners besides the answers to calls.
enum class ClientEvent { ReturnGame };  // the player comes back to the game

class ClientEventListener {
 public:
  virtual void OnClientEventHandler(ClientEvent event, const std::vector<std::string>& parameters) = 0;

 protected:
  ~ClientEventListener() = default;
};

// How the channel answers on a machine that has none. A pack may bring its own as "ChannelAnswers"; tests write to it.
class ChannelAnswers : public engine::DataAsset {
 public:
  bool LogsIn = true;
  bool HasInterstitial = true;
  bool HasRewardVideo = true;
  bool HasBigNative = true;
  std::string RewardCode = "1";  // "1": watched to the end and rewarded
  float AdSeconds = 2;           // real seconds until an interstitial or a video closes by itself
  int ChannelValue = 0;
  ASSET(ChannelAnswers, engine::DataAsset)
};

// The channel publisher's SDK, as far as a game needs it where the real one is missing: it logs in, shows a plain panel
// in place of an ad (the pack's template "ChannelBanner", "ChannelBigNative", "ChannelInterstitial" or "ChannelVideo"),
// answers, and writes every call to the log.
//
// Each kind of answer has one handler; whoever set it last hears it. Games call through SDKManager and only set
// handlers here.
class ChannelSdk : public engine::Component {
 public:
  inline static engine::Singleton<ChannelSdk> Instance;  // made on first use, and kept across scenes
  static engine::Ref<ChannelSdk> FindInstance();

  engine::Callback<> OnLoginSuccess;
  engine::Callback<> OnLoginFailure;
  engine::Callback<> OnInitSuccess;
  engine::Callback<> OnInitFailure;
  engine::Callback<> OnAccountSwitched;
  engine::Callback<> OnLoggedOut;
  engine::Callback<const std::string&> OnRewardVideoResult;
  engine::Callback<const std::string&> OnResourceResult;
  engine::Callback<const std::string&> OnGameArchiveResult;
  engine::Callback<bool, bool> OnBlockedWordsResult;  // the question was answered; the text holds blocked words

  bool IsLoggedIn = false;  // set by who handles the login
  engine::Ref<ChannelAnswers> Answers;

  void Login();
  void SwitchAccount();
  void Logout();
  void Exit();

  void ShowSplash();
  void ShowBanner(const std::string& message);
  void HideBanner();
  void ShowInterstitial();
  void ShowRewardVideo();
  void ShowBigNative();
  void HideBigNative();

  void QueryGameData(const std::string& url);
  void SetGameArchive(const std::string& version, const std::string& archive);
  void GetGameArchive(const std::string& version);
  void ClearGameArchive(const std::string& version);
  void SendEvent(const std::string& name);
  void SendEvent(const std::string& key, const std::string& value);
  void QueryBlockedWords(const std::string& text);
  int GetChannelValue();

  void RegisterListener(ClientEvent event, const engine::Ref<ClientEventListener>& listener);
  void UnregisterListener(ClientEvent event, const engine::Ref<ClientEventListener>& listener);
  void Dispatch(ClientEvent event, const std::vector<std::string>& parameters);

  COMPONENT(ChannelSdk, engine::Component)

  void OnCreated() override;

 private:
  struct Listening {
    ClientEvent event;
    engine::Ref<ClientEventListener> listener;
  };
  engine::Ref<engine::SceneObject> OpenPanel(std::string_view name);
  engine::Routine ShowPanelCRT(std::string name);
  engine::Routine ShowVideoCRT();

  std::vector<Listening> _listeners;
  engine::Ref<engine::SceneObject> _banner;
  engine::Ref<engine::SceneObject> _bigNative;
  std::map<std::string, std::string> _archives;  // by version
};
