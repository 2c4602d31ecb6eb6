#include "Games/DezarAred3E/DezarAred3EStep.h"

#include "Engine/Interface/Canvas.h"

DESCRIBE(DezarAred3EStep, OPERATIONS(Next))
