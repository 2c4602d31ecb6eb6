#include "Games/RudezeVozuzud/RudezeVozuzudLevel.h"

DESCRIBE(LevelDataSerializable_RudezeVozuzud, FIELDS(Interactions))
DESCRIBE(LevelDataSO_RudezeVozuzud, FIELDS(LevelDataSerializable))
