#pragma once

#include "Engine/Animation/AnimationClip.h"
#include "Engine/Scene/Component.h"

class PropertyRemoverFromAnimationClip : public engine::Component {
 public:
  engine::Ref<engine::AnimationClip> AnimationToEdit;
  bool RemovePosition = false;
  bool RemoveRotation = false;
  bool RemoveScale = false;

  void RemoveProperties();  // from the loaded clip; its file stays as it is
  COMPONENT(PropertyRemoverFromAnimationClip, engine::Component)
};
