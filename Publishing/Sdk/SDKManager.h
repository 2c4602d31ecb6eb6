#pragma once

#include <string>
#include <vector>

#include "Publishing/Sdk/ChannelSdk.h"

// The one door through which games reach the channel publisher's SDK. It shows ads only when the SDK has one, and
// counts the rewarded videos. Who wants an answer sets its handler on ChannelSdk right before calling; for the videos,
// ChannelAds::WatchVideo does both.
class SDKManager : public engine::Component, public ClientEventListener {
 public:
  inline static engine::Singleton<SDKManager> Instance;  // made on first use, and kept across scenes
  static engine::Ref<SDKManager> FindInstance();
  static constexpr const char* RewardCountKey = "TulvoSDKRewardAdsShowCount";  // rewarded videos since the last reset

  void Login();
  void switchAccount();
  void Logout();
  void Exit();
  void ShowSplash();

  void ShowBanner(const std::string& msg);  // the games pass "0"
  void HidenBanner();
  bool IsInterFlag();
  void ShowInters();
  bool IsVideoFlag();
  void ShowReward();
  void RecordShowRewardCount();
  void ShowBigNative();
  void HideBigNative();

  void QueryGameDate(const std::string& url);
  void setGameArchive(const std::string& GameArchiveVersion, const std::string& gameArchive);
  void getGameArchive(const std::string& GameArchiveVersion);
  void ClearGameArchive(const std::string& GameArchiveVersion);
  void UmCustomEvent(const std::string& Event);
  void UmCustomEvents(const std::string& key, const std::string& value);
  void getBlockedWords(const std::string& str);
  int requestChannelValue();

  void OnClientEventHandler(ClientEvent event, const std::vector<std::string>& parameters) override {}

  COMPONENT(SDKManager, engine::Component)

  void OnFirstFrame() override;
  void OnFrame() override;
  void OnDestroyed() override;
};
