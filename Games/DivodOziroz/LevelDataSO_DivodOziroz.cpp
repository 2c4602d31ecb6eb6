#include "Games/DivodOziroz/LevelDataSO_DivodOziroz.h"

DESCRIBE(LevelDataSerializable_DivodOziroz, FIELDS(LevelTemplate))
DESCRIBE(LevelDataSO_DivodOziroz, FIELDS(LevelDataSerializable))
