/*
 * Spawns the level beneath this object, has the camera's pose and lens settings restored when the
 * level ends, and destroys the level on cleanup.
 */
#include "Games/VezuvEvedEra/VezuvEvedEraCore.h"

#include "Engine/Rendering/Camera.h"
#include "Games/VezuvEvedEra/VezuvEvedEraPlayerController.h"
#include "ZidFramework/Core/ThisLevel.h"

using namespace engine;

DESCRIBE(VezuvEvedEraCore, FIELDS(Camera), OPERATIONS(Cleanup))
DESCRIBE(VezuvEvedEraLvlData, FIELDS(Player))

void VezuvEvedEraCore::Setup() {
  LvlTemplate = ThisLevel::SpawnTemplate(Ref<Transform>(&GetTransform()));
  ThisLevel::Restore(Camera);
  // The level may be left in the very frame of the photo.
  const Ref<engine::Camera> lens = Camera->Find<engine::Camera>();
  ThisLevel::Restore(lens, &Camera::FieldOfView);
  ThisLevel::Restore(lens, &Camera::Target);
}

void VezuvEvedEraCore::Cleanup() {
  // Cleanup is also an operation of its own, so there may be no level to destroy.
  if (LvlTemplate) Destroy(LvlTemplate);
}
