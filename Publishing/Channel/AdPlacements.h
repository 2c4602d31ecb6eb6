#pragma once

#include "Engine/Scene/SceneObject.h"

// Put on a game's screens, these ask for the ads that belong to the screen when it opens, and for the banner when it
// closes. Games derive their own.

class GameMenuShowAdsBase : public engine::Component {
 public:
  void OnFirstFrame() override;  // the menu's large native ad comes once only
  void OnDisabled() override;

 private:
  engine::Routine ShowAdCRT();
  COMPONENT(GameMenuShowAdsBase, engine::Component)
};

class GameOverShowAdsBase : public engine::Component {
 public:
  void OnEnabled() override;
  void OnDisabled() override;
  COMPONENT(GameOverShowAdsBase, engine::Component)
};

class GameWonShowAdsBase : public engine::Component {
 public:
  void OnEnabled() override;
  void OnDisabled() override;
  COMPONENT(GameWonShowAdsBase, engine::Component)
};

// The banner again every 8 real seconds.
class GamePlayShowAdsBase : public engine::Component {
 public:
  float showBannerTimes = 0;  // seconds since the last one

  void OnEnabled() override;
  void OnDisabled() override;

 private:
  engine::Routine RefreshBannerCRT();
  COMPONENT(GamePlayShowAdsBase, engine::Component)
};

// End screens whose next button appears after 2 seconds.
class GameOverShowAds : public GameOverShowAdsBase {
 public:
  engine::Ref<engine::SceneObject> nextBtn;

  void OnEnabled() override;
  COMPONENT(GameOverShowAds, GameOverShowAdsBase)
};
class GameWonShowAds : public GameWonShowAdsBase {
 public:
  engine::Ref<engine::SceneObject> nextBtn;

  void OnEnabled() override;
  COMPONENT(GameWonShowAds, GameWonShowAdsBase)
};
class ZivaduRuridoOverAds : public GameOverShowAdsBase {
 public:
  engine::Ref<engine::SceneObject> nextBtn;

  void OnEnabled() override;
  COMPONENT(ZivaduRuridoOverAds, GameOverShowAdsBase)
};

class GameMenuShowAds : public GameMenuShowAdsBase {
  COMPONENT(GameMenuShowAds, GameMenuShowAdsBase)
};
class MenuShowAds : public GameMenuShowAdsBase {
  COMPONENT(MenuShowAds, GameMenuShowAdsBase)
};
class ZivaduRuridoMenuAds : public GameMenuShowAdsBase {
  COMPONENT(ZivaduRuridoMenuAds, GameMenuShowAdsBase)
};
class OverShowAds : public GameOverShowAdsBase {
  COMPONENT(OverShowAds, GameOverShowAdsBase)
};
class GamePlayShowAds : public GamePlayShowAdsBase {
  COMPONENT(GamePlayShowAds, GamePlayShowAdsBase)
};
class PlayShowAds : public GamePlayShowAdsBase {
  COMPONENT(PlayShowAds, GamePlayShowAdsBase)
};
class ZivaduRuridoPlayAds : public GamePlayShowAdsBase {
  COMPONENT(ZivaduRuridoPlayAds, GamePlayShowAdsBase)
};

// The large native ad a second after each opening.
class MenuShow : public engine::Component {
 public:
  void OnEnabled() override;
  void OnDisabled() override;

 private:
  engine::Routine ShowAdCRT();
  COMPONENT(MenuShow, engine::Component)
};

// Banner and interstitial, 2 real seconds after the start.
class ShowAds : public engine::Component {
 public:
  void OnFirstFrame() override;

 private:
  engine::Routine ShowAdsCRT();
  COMPONENT(ShowAds, engine::Component)
};

class StartShowBanner : public engine::Component {
 public:
  void OnEnabled() override;
  COMPONENT(StartShowBanner, engine::Component)
};
