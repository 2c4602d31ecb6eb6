#include "ZidFramework/Core/SceneEvents.h"

#include <algorithm>

DESCRIBE(SceneEventBoolEffect, FIELDS(OnTrue, OnFalse), OPERATIONS(Trigger))

void SceneEventStringConditionEffect::Trigger(const std::string& id) {
  if (std::find(AcceptableStringList.begin(), AcceptableStringList.end(), id) != AcceptableStringList.end())
    BypassEvent.Invoke();
}

DESCRIBE(SceneEventStringConditionEffect, FIELDS(AcceptableStringList, BypassEvent), OPERATIONS(Trigger))
