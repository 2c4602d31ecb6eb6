/*
 * Describes two components that pass events on, and tests a text against a list for one of them.
 */
#include "ZidFramework/Core/SceneEvents.h"

#include <algorithm>

using namespace engine;

DESCRIBE(SceneEventBoolEffect, FIELDS(OnTrue, OnFalse), OPERATIONS(Trigger))

DESCRIBE(SceneEventStringConditionEffect, FIELDS(AcceptableStringList, BypassEvent), OPERATIONS(Trigger))

void SceneEventStringConditionEffect::Trigger(const std::string& id) {
  // The match is exact, and an empty list lets nothing pass.
  if (std::find(AcceptableStringList.begin(), AcceptableStringList.end(), id) != AcceptableStringList.end())
    BypassEvent.Invoke();
}
