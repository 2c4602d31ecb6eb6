/*
 * Sets the level up in two steps: the camera's transform is restored, then the template is
 * spawned.
 */
#include "Games/ViravidEridudur/ViravidEridudur_Core.h"

#include "ZidFramework/Core/ThisLevel.h"

using namespace engine;

DESCRIBE(ViravidEridudur_Core, FIELDS(Camera, Player))

void ViravidEridudur_Core::Setup() {
  ThisLevel::Restore(&Camera->GetTransform());
  ThisLevel::SpawnTemplate(&GetTransform());
}
