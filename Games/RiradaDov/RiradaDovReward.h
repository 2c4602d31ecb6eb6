#pragma once

#include "Engine/Scene/SceneObject.h"

namespace engine {
class Label;
}  // namespace engine
class State;

// Notes the balance when it is enabled.
class GamePlayManagerCN : public engine::Component {
 public:
  void OnEnabled() override;
  COMPONENT(GamePlayManagerCN, engine::Component)
};

// On the win screen: asks for its ads, reports the win, and holds the next button back for 3 seconds.
class WonShow : public engine::Component {
 public:
  engine::Ref<engine::SceneObject> nextBtn;

  void OnEnabled() override;

 private:
  engine::Routine ShowNextCRT();
  COMPONENT(WonShow, engine::Component)
};

// Swings over a scale that pays the level's coins twice, four or eight times; a video doubles that. What the level has
// earned counts from a RecordGoldCount, which the scene must enable as each level starts.
class NeedleRotate : public engine::Component {
 public:
  engine::Ref<engine::Transform> pointA;  // it turns about this one's place and forward axis
  engine::Ref<engine::Label> rewardText;
  int speed = 40;                // degrees per second
  engine::Ref<State> GameState;  // entered once it has paid

  void GetReward() { Pay(ShowGetGold()); }
  void GetRewardFromAds();
  int ShowGetGold() const;
  void ShowText();
  int GetRotateAxis();  // how often it has reached an edge, this step included

  void OnEnabled() override;
  void OnPhysicsStep() override;

 private:
  void Pay(int amount);
  void OnVideoWatched();

  int number = 0;
  int addAmount = 0;
  COMPONENT(NeedleRotate, engine::Component)
};
