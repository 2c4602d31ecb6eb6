#pragma once

#include "Engine/Scene/Component.h"

// Stores the purse's balance whenever it is enabled, so that a later screen can tell what was earned since.
class RecordGoldCount : public engine::Component {
 public:
  static constexpr const char* Key = "DizoriRuz";

  void OnEnabled() override;
  COMPONENT(RecordGoldCount, engine::Component)
};
