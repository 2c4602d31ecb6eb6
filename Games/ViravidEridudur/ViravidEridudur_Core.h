#pragma once

#include "Engine/Rendering/Camera.h"
#include "ZidFramework/Core/GameplayBehaviours.h"
#include "ZidFramework/Core/Singleton.h"

// A shopper pushes a cart down an aisle, and the player drags its hands, feet and body to grab what stands on the
// shelves. Touching an obstacle loses the level; the finish wins it.
class ViravidEridudur_Core : public GameplayBehaviourBase {
 public:
  inline static Singleton<ViravidEridudur_Core> Instance;

  engine::Ref<engine::Camera> Camera;
  engine::Ref<engine::Transform> Player;  // not read

  void Setup() override;
  void Unsetup(bool isQuittingGameplay) override {}
  COMPONENT(ViravidEridudur_Core, GameplayBehaviourBase)
};
