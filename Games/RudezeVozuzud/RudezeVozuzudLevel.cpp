/*
 * Describes the fields of the chore list and its asset.
 */
#include "Games/RudezeVozuzud/RudezeVozuzudLevel.h"

using namespace engine;

DESCRIBE(LevelDataSerializable_RudezeVozuzud, FIELDS(Interactions))
DESCRIBE(LevelDataSO_RudezeVozuzud, FIELDS(LevelDataSerializable))
