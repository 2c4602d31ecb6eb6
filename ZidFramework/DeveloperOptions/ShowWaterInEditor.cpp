#include "Engine/Scene/Component.h"

// A mark for an authoring editor. Here water is always seen.
class ShowWaterInEditor : public engine::Component {
  COMPONENT(ShowWaterInEditor, engine::Component)
};

DESCRIBE(ShowWaterInEditor)
