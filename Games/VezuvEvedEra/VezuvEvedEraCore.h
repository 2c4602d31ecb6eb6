#pragma once

#include "ZidFramework/Core/GameplayBehaviours.h"
#include "ZidFramework/Core/Singleton.h"

class VezuvEvedEraPlayerController;

// A bather runs along the beach and must not burn: water cools, sunscreen shields, oil gets it down slides and sandals
// over hot sand. Past the finish it poses, and a tap takes its photo.
class VezuvEvedEraCore : public GameplayBehaviourBase {
 public:
  inline static Singleton<VezuvEvedEraCore> Instance;

  engine::Ref<engine::Transform> Camera;

  engine::Ref<engine::SceneObject> LvlTemplate;  // the level in play, with its runner

  void Setup() override;
  void Unsetup(bool isQuittingGameplay) override { Cleanup(); }
  void Cleanup();
  COMPONENT(VezuvEvedEraCore, GameplayBehaviourBase)
};

// On a level's root; nothing reads it.
class VezuvEvedEraLvlData : public engine::Component {
 public:
  engine::Ref<VezuvEvedEraPlayerController> Player;
  COMPONENT(VezuvEvedEraLvlData, engine::Component)
};
