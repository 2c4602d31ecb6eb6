/*
 * Lists the fields of a level, its slopes and their elements for the engine by name, and holds no
 * logic of its own.
 */
#include "Games/RozoVaduZove/RozoVaduZoveLevel.h"

using namespace engine;

DESCRIBE(LevelDataSerializable_RozoVaduZove::LevelElementDefinition, FIELDS(ElementType, FactorAlongCurve, PositionX))
DESCRIBE(LevelDataSerializable_RozoVaduZove::SlopeDefinition,
         FIELDS(SlopeHeight, SlopeLength, SlopeCurve, Elements, JumpElements))
DESCRIBE(LevelDataSerializable_RozoVaduZove, FIELDS(Environment, Slopes))
DESCRIBE(LevelDataSO_RozoVaduZove, FIELDS(LevelDataSerializable))
