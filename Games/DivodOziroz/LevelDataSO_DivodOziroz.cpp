/*
 * Describes the fields of the level data record and its asset.
 */
#include "Games/DivodOziroz/LevelDataSO_DivodOziroz.h"

using namespace engine;

DESCRIBE(LevelDataSerializable_DivodOziroz, FIELDS(LevelTemplate))
DESCRIBE(LevelDataSO_DivodOziroz, FIELDS(LevelDataSerializable))
