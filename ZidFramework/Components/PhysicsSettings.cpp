/*
 * Sets the global gravity when its component is created: -9.81 times (0, 1, 0) pulls down. The
 * layer record beside it is data only; its operations are empty.
 */
#include "ZidFramework/Components/PhysicsSettings.h"

#include "Engine/Physics/Physics.h"

using namespace engine;

DESCRIBE(GravityRuntimeManager, FIELDS(GravityScale, GravityVector), OPERATIONS(SetGravity))

void GravityRuntimeManager::SetGravity() { Physics::Gravity = GravityVector * GravityScale; }

DESCRIBE(PhysicsMatrixAndLayersDataSO::PhysicsMatrixData, FIELDS(Layer1, Layer2, IsColliding))
DESCRIBE(PhysicsMatrixAndLayersDataSO,
         FIELDS(_layerNameList, _physics3DLayerCollisionMatrix, _physics2DLayerCollisionMatrix),
         OPERATIONS(Cache, Apply))
