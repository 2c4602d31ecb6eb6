#include "Games/ViravidEridudur/ViravidEridudur_Core.h"

#include "ZidFramework/Core/ThisLevel.h"

void ViravidEridudur_Core::Setup() {
  ThisLevel::Restore(&Camera->GetTransform());
  ThisLevel::SpawnTemplate(&GetTransform());
}

DESCRIBE(ViravidEridudur_Core, FIELDS(Camera, Player))
