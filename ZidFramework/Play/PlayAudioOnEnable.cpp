#include "ZidFramework/Meta/AudioComponents.h"

using namespace engine;

// The sound of something that appears: it is heard each time its object is switched on, and outlasts that.
class PlayAudioOnEnable : public PlayAudioEffect {
 public:
  void OnEnabled() override { Play(); }
  COMPONENT(PlayAudioOnEnable, PlayAudioEffect)
};

DESCRIBE(PlayAudioOnEnable)
