/*
 * Describes the effect bases' fields and operations; their behaviour is in the header.
 */
#include "ZidFramework/Effects/SelfActivatedEffects.h"

using namespace engine;

DESCRIBE(EffectBase, OPERATIONS(Execute))
DESCRIBE(EffectSelfActivatedBase, FIELDS(ActivationTriggerType, ConditionList))
DESCRIBE(EffectConditionEventBase, FIELDS(Event))
