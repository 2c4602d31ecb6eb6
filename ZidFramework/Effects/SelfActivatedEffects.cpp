#include "ZidFramework/Effects/SelfActivatedEffects.h"

DESCRIBE(EffectBase, OPERATIONS(Execute))
DESCRIBE(EffectSelfActivatedBase, FIELDS(ActivationTriggerType, ConditionList))
DESCRIBE(EffectConditionEventBase, FIELDS(Event))
