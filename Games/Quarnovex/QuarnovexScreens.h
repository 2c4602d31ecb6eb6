#pragma once

#include <optional>

#include "Engine/Scene/SceneObject.h"

namespace engine {
class Button;
class RichLabel;
}  // namespace engine
class State;

// Takes the game into its first state and opens what belongs to the level's number: one of two panels that offer a
// reward for a video, or the guide.
class GameStart : public engine::Component {
 public:
  engine::Ref<State> gameState;
  engine::Ref<engine::RichLabel> levelText;  // holds the level's number
  engine::Ref<engine::SceneObject> getFrog;
  engine::Ref<engine::SceneObject> getApe;
  engine::Ref<engine::SceneObject> guideCanvas;

  void ShowAds();
  void ShowAds(int number);  // for the level that comes so many after this one, with an interstitial
  void HideAds();            // unless the next level opens a panel

  void OnFirstFrame() override;

 private:
  engine::Routine StartCRT();
  engine::Routine ShowAdsCRT();
  std::optional<int> ReadLevelNumber() const;
  void OpenPanel(int levelNumber);
  COMPONENT(GameStart, engine::Component)
};

// Keeps a screen's next button from being pressed right away.
class BtnManager : public engine::Component {
 public:
  engine::Ref<engine::Button> nextBtn;

  void OnEnabled() override;

 private:
  engine::Routine WaitCRT();
  COMPONENT(BtnManager, engine::Component)
};

// Shows a screen's button only after a while.
class WaitShowBtn : public engine::Component {
 public:
  engine::Ref<engine::SceneObject> btn02;

  void OnEnabled() override;

 private:
  engine::Routine WaitCRT();
  COMPONENT(WaitShowBtn, engine::Component)
};

class StartAds : public engine::Component {
  COMPONENT(StartAds, engine::Component)
};

// The offers to begin a level further evolved, for a rewarded video. Buttons call it.
class UpdateModel : public engine::Component {
 public:
  inline static engine::Ref<UpdateModel> instance;

  engine::Ref<engine::SceneObject> frogModel;  // previews
  engine::Ref<engine::SceneObject> apeModel;
  engine::Ref<engine::SceneObject> getFrog;  // panels
  engine::Ref<engine::SceneObject> getApe;

  void GetFrogModel();  // 10 points
  void GetApeModel();   // 20 points
  void HideAllUi();
  void ShowInter();

  void OnCreated() override;

 private:
  void Reward(int boosts, engine::SceneObject& preview, engine::SceneObject& panel);  // of 10 points each
  COMPONENT(UpdateModel, engine::Component)
};

// Puts the progress canvas away when it is switched on itself.
class HideSlider : public engine::Component {
 public:
  void OnEnabled() override;
  COMPONENT(HideSlider, engine::Component)
};
