#pragma once

#include "Engine/Scene/Component.h"

// The way into the game: asks the channel for a login, and opens the gameplay scene once there is one. Stands in the
// start scene, and stays to hear of later logins.
class FirstIn : public engine::Component {
 public:
  void OnCreated() override;
  void OnFirstFrame() override;
  COMPONENT(FirstIn, engine::Component)
};
