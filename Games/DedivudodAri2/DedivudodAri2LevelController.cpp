/*
 * Describes the curve road's level types to the engine, with ParsePregenerator as an operation.
 */
#include "Games/DedivudodAri2/DedivudodAri2LevelController.h"

using namespace engine;

DESCRIBE(LevelDataSerializable_DedivudodAri2)
DESCRIBE(LevelDataSO_DedivudodAri2, FIELDS(LevelDataSerializable), OPERATIONS(ParsePregenerator))
DESCRIBE(DedivudodAri2LevelController)
