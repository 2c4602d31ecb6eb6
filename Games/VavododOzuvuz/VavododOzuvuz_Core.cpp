/*
 * Sets a level up around one spawned carrier and clears up after it. Setup restores the camera
 * before it spawns the carrier, whose creation takes that camera over, and PlayerIK then lets
 * Resume reach it until Unsetup lets go.
 */
#include "Games/VavododOzuvuz/VavododOzuvuz_Core.h"

#include "Engine/Rendering/Environment.h"
#include "Games/VavododOzuvuz/VavododOzuvuz_IKcontroller.h"
#include "ZidFramework/Core/ThisLevel.h"

using namespace engine;

DESCRIBE(VavododOzuvuz_Core, FIELDS(Camera, ItemCollectedVfxTemplate, ObstacleHitVfxTemplate, Enviroment))

void VavododOzuvuz_Core::Setup() {
  ThisLevel::Restore(&Camera->GetTransform());
  PlayerIK = ThisLevel::SpawnTemplate<VavododOzuvuz_IKcontroller>(&GetTransform());
  if (Enviroment) Enviroment->SetActive(false);
}

void VavododOzuvuz_Core::Resume() {
  if (PlayerIK) PlayerIK->ApplyPace();  // a pause ends at full speed
}

void VavododOzuvuz_Core::Unsetup(bool isQuittingGameplay) {
  PlayerIK = nullptr;
  if (Enviroment) Enviroment->SetActive(true);
}

DESCRIBE(VavododOzuvuz_Lvl, FIELDS(Skyboxs))

void VavododOzuvuz_Lvl::OnFirstFrame() { Environment::Current().Sky = Skyboxs; }
