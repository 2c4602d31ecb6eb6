#pragma once

#include "Games/DavezedovUzude/DavezedovUzudeUnit.h"
#include "Publishing/Channel/AdPlacements.h"
#include "Publishing/Channel/RewardedFlows.h"

// Where idle units wait until the crowd comes by.
class DavezedovUzudePickUpPoint : public engine::Component {
 public:
  engine::Ref<DavezedovUzudeUnit> UnitTemplate;
  engine::Vector2 SpawnDistMinMax;  // metres, in x and in z
  int NrOfSpawns = 0;

  void OnFirstFrame() override;
  void OnTriggerEnter(engine::Collider& other) override;
  void OnDrawLines() override;

 private:
  std::vector<engine::Ref<DavezedovUzudeUnit>> _units;
  COMPONENT(DavezedovUzudePickUpPoint, engine::Component)
};

// Turns a part about y. What is tagged Obstacle kills.
class DavezedovUzudeObstacle : public engine::Component {
 public:
  float RotationSpeed = 0;  // degrees per second
  engine::Ref<engine::Transform> Obstacle;

  void OnFrame() override;
  COMPONENT(DavezedovUzudeObstacle, engine::Component)
};

// Its children are the slots of its pieces, which are tagged Wall.
class DavezedovUzudeWall : public engine::Component {
 public:
  engine::Ref<engine::SceneObject> Template;

  void PopulateTemplates();
  COMPONENT(DavezedovUzudeWall, engine::Component)
};

// One in each level: it sets the sky, and holds the pieces of broken units.
class DavezedovUzudeLvlData : public engine::Component {
 public:
  engine::Ref<engine::Material> Skybox;

  void OnFirstFrame() override;
  COMPONENT(DavezedovUzudeLvlData, engine::Component)
};

// The channel's usual ads: for the scene, and for the start, play and end screens.
class DavezEdovUzudeAdsManager : public TulvoAdsManagerBase {
  COMPONENT(DavezEdovUzudeAdsManager, TulvoAdsManagerBase)
};
class DavezEdovUzudeMenuAds : public GameMenuShowAdsBase {
  COMPONENT(DavezEdovUzudeMenuAds, GameMenuShowAdsBase)
};
class DavezEdovUzudePlayAds : public GamePlayShowAdsBase {
  COMPONENT(DavezEdovUzudePlayAds, GamePlayShowAdsBase)
};
class DavezEdovUzudeOverAds : public GameOverShowAds {
  COMPONENT(DavezEdovUzudeOverAds, GameOverShowAds)
};
