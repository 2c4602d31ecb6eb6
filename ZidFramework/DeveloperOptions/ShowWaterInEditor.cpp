#include "Engine/Scene/Component.h"

using namespace engine;

// A mark for an authoring editor. Here water is always seen.
class ShowWaterInEditor : public Component {
  COMPONENT(ShowWaterInEditor, Component)
};

DESCRIBE(ShowWaterInEditor)
