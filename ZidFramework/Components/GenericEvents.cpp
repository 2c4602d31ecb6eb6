/*
 * Checks the keyboard each frame for a key combination and raises a scene event when it is
 * complete.
 */
#include "ZidFramework/Components/GenericEvents.h"

#include <algorithm>

using namespace engine;

DESCRIBE(GenericEventController, FIELDS(StringEvent), OPERATIONS(Invoke))
DESCRIBE(GenericEventInvoker, FIELDS(ID), OPERATIONS(Invoke))

DESCRIBE(KeyboardSceneEventTrigger, FIELDS(_keyCodePressed, _keyCodeDownList, OnTriggered))

void KeyboardSceneEventTrigger::OnFrame() {
  // An empty list passes all_of, so the pressed key alone is then enough.
  if (Input::IsKeyPressed(_keyCodePressed) &&
      std::all_of(_keyCodeDownList.begin(), _keyCodeDownList.end(), &Input::IsKeyHeld))
    OnTriggered.Invoke();
}
