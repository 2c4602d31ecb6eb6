#pragma once

#include "Engine/Platform/Input.h"
#include "Engine/Scene/Component.h"

// Holds the keys with which a test bench may drive a part of the game; who reads them decides what they do. Each part
// derives its own.
class TestBridgeBase : public engine::Component {
 public:
  bool UseComboKeyForActivation = true;
  engine::KeyCode ComboKeyForActivation = engine::KeyCode::LeftShift;

  bool IsComboKeyValid() const { return !UseComboKeyForActivation || engine::Input::IsKeyHeld(ComboKeyForActivation); }
  COMPONENT(TestBridgeBase, engine::Component)
};
