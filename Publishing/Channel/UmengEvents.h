#pragma once

#include <map>
#include <string>
#include <vector>

#include "Engine/Scene/SceneObject.h"

// What the channel's analytics hear of won levels and of rewarded videos. Levels are numbered from 1.
class TulvoSDKUmengEventBase : public engine::Component {
 public:
  int showRewardAdsCount = 0;  // videos since the last event about them, when last read
  int currentLevel = 0;        // the level's number, when a win was last told

  virtual void StartGameEvent(const std::string& field);
  // Tells of the videos as long as fewer than the number were shown since it last did.
  virtual void ShowRewardCountEvent(int number, const std::string& field);
  // Sends the name that stands beside the level's number, in every place that has it.
  virtual void GameWonEvent(const std::vector<int>& eventList, const std::vector<std::string>& fieldList);
  virtual void GameWonEvent(const std::map<int, std::string>& eventDic);
  COMPONENT(TulvoSDKUmengEventBase, engine::Component)
};

class RiradaDovUmengManager : public TulvoSDKUmengEventBase {
 public:
  inline static engine::Ref<RiradaDovUmengManager> instance;
  std::vector<int> riradaDovWonEvent;          // level numbers,
  std::vector<std::string> riradaDovWonField;  // and the event of each

  using TulvoSDKUmengEventBase::GameWonEvent;
  // Always with its own lists.
  void GameWonEvent(const std::vector<int>& eventList, const std::vector<std::string>& fieldList) override;
  void OnCreated() override;
  COMPONENT(RiradaDovUmengManager, TulvoSDKUmengEventBase)
};

// The age tip that shows at the start, and never again once it was put away.
class AgeTipShow : public engine::Component {
 public:
  bool showTip = true;

  void OnEnabled() override;
  void OnDisabled() override;
  COMPONENT(AgeTipShow, engine::Component)
};

// The same for 3 seconds, also while the game is paused.
class AgeTipsManager : public engine::Component {
 public:
  bool canShow = true;

  void OnEnabled() override;
  void OnDisabled() override;

 private:
  engine::Routine HideCRT();
  COMPONENT(AgeTipsManager, engine::Component)
};
