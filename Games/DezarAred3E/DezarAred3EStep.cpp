/*
 * Describes the craft game's common step to the engine, with Next as an operation.
 */
#include "Games/DezarAred3E/DezarAred3EStep.h"

#include "Engine/Interface/Canvas.h"

using namespace engine;

DESCRIBE(DezarAred3EStep, OPERATIONS(Next))
