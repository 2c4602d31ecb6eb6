#include "Games/VavododOzuvuz/VavododOzuvuz_Core.h"

#include "Engine/Rendering/Environment.h"
#include "Games/VavododOzuvuz/VavododOzuvuz_IKcontroller.h"
#include "ZidFramework/Core/ThisLevel.h"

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

void VavododOzuvuz_Lvl::OnFirstFrame() { engine::Environment::Current().Sky = Skyboxs; }

DESCRIBE(VavododOzuvuz_Core, FIELDS(Camera, ItemCollectedVfxTemplate, ObstacleHitVfxTemplate, Enviroment))
DESCRIBE(VavododOzuvuz_Lvl, FIELDS(Skyboxs))
