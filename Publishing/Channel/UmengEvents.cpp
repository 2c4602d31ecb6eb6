/*
 * Sends analytics events through SDKManager, and keeps two age tips from showing twice. A win
 * compares the level's number with lists or a map of events; the count of videos comes from the
 * stored settings, where SDKManager::ShowReward raises it. The tips keep their flag in the
 * component, and drop it when they are disabled.
 */
#include "Publishing/Channel/UmengEvents.h"

#include <algorithm>

#include "Engine/Platform/StoredSettings.h"
#include "Publishing/Sdk/SDKManager.h"
#include "ZidFramework/Core/Levels.h"

using namespace engine;

DESCRIBE(TulvoSDKUmengEventBase, FIELDS(showRewardAdsCount, currentLevel))
DESCRIBE(RiradaDovUmengManager, FIELDS(riradaDovWonEvent, riradaDovWonField))
DESCRIBE(AgeTipShow, FIELDS(showTip))
DESCRIBE(AgeTipsManager, FIELDS(canShow))

void TulvoSDKUmengEventBase::StartGameEvent(const std::string& field) { SDKManager::Instance->UmCustomEvent(field); }

void TulvoSDKUmengEventBase::ShowRewardCountEvent(int number, const std::string& field) {
  if (!StoredSettings::Has(SDKManager::RewardCountKey)) return;
  showRewardAdsCount = StoredSettings::GetInt(SDKManager::RewardCountKey);
  // With number 3, a stored 2 sends the event and sets the count back to 0; a stored 3 sends
  // nothing and stays.
  if (showRewardAdsCount >= number) return;
  SDKManager::Instance->UmCustomEvent(field);
  StoredSettings::SetInt(SDKManager::RewardCountKey, 0);
}

void TulvoSDKUmengEventBase::GameWonEvent(const std::vector<int>& eventList,
                                          const std::vector<std::string>& fieldList) {
  currentLevel = LevelManager::Instance->GetCurrentLevelIndex() + 1;
  // The shorter list sets the end, so an entry without a partner is passed over; a level listed
  // twice sends two events.
  for (std::size_t i = 0; i < std::min(eventList.size(), fieldList.size()); ++i)
    if (eventList[i] == currentLevel) SDKManager::Instance->UmCustomEvent(fieldList[i]);
}

void TulvoSDKUmengEventBase::GameWonEvent(const std::map<int, std::string>& eventDic) {
  currentLevel = LevelManager::Instance->GetCurrentLevelIndex() + 1;
  const auto found = eventDic.find(currentLevel);
  if (found != eventDic.end()) SDKManager::Instance->UmCustomEvent(found->second);
}

void RiradaDovUmengManager::OnCreated() {
  if (!instance) instance = this;
}

void RiradaDovUmengManager::GameWonEvent(const std::vector<int>&, const std::vector<std::string>&) {
  Super::GameWonEvent(riradaDovWonEvent, riradaDovWonField);
}

void AgeTipShow::OnEnabled() { GetObject().SetActive(showTip); }

void AgeTipShow::OnDisabled() { showTip = false; }

void AgeTipsManager::OnEnabled() {
  GetObject().SetActive(canShow);
  if (canShow) StartRoutine(HideCRT());
}

Routine AgeTipsManager::HideCRT() {
  co_await RealSeconds(3);
  // Deactivating the object also disables this component, and so clears the flag for the next
  // time.
  GetObject().SetActive(false);
}

void AgeTipsManager::OnDisabled() { canShow = false; }
