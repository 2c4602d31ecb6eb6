/*
 * Sets a level up under the core object and restores the menu view afterwards, and sets obstacles
 * spinning. The camera's pose is saved once on the first frame and put back whenever a level is
 * torn down, so that must happen before a level moves the camera.
 */
#include "Games/VovoridIvador/VovoridIvador_Core.h"

#include "Engine/Math/Random.h"
#include "Engine/Physics/Rigidbody.h"
#include "Engine/Rendering/Camera.h"
#include "ZidFramework/Core/ThisLevel.h"
#include "ZidFramework/Core/Utilities.h"

using namespace engine;

// It sees the camera before any level moves it.
DESCRIBE(VovoridIvador_Core, FIELDS(Camera, Enviroment, Light, Tutorial), ORDER(-10))

void VovoridIvador_Core::OnFirstFrame() {
  if (!Instance.GetStored()) Instance = this;
  _cameraPosition = Camera->GetTransform().GetPosition();
  _cameraEuler = Camera->GetTransform().GetEuler();
}

void VovoridIvador_Core::Setup() {
  const Ref<Transform> parent = &GetTransform();
  // Index 0 gets the tutorial, and later ones their own template.
  if (ThisLevel::GetIndex() < 1) {
    ThisLevel::Spawn(Tutorial, parent);
  } else {
    ThisLevel::SpawnTemplate(parent);
  }
  Enviroment->SetActive(false);
  Light->SetActive(true);
}

void VovoridIvador_Core::Unsetup(bool isQuittingGameplay) {
  Camera->GetTransform().SetPosition(_cameraPosition);
  Camera->GetTransform().SetEuler(_cameraEuler);
  Enviroment->SetActive(true);
  Light->SetActive(true);  // a level may end in the middle of a flicker
}

DESCRIBE(VovoridIvador_Obstacles, FIELDS(Target))

DESCRIBE(VovoridIvador_RotationObstacles, FIELDS(MyRigidbody, Speed, RandObj))

void VovoridIvador_RotationObstacles::OnFirstFrame() {
  const Vector3 spin{Random::Range(-Speed, Speed), Random::Range(-Speed, Speed), Random::Range(-Speed, Speed)};
  // A velocity change ignores mass, so heavy and light obstacles spin alike. With Speed 2, each
  // axis gets between -2 and 2.
  MyRigidbody->AddTorque(spin, ForceMode::VelocityChange);
  // Only switches one on, so the looks should start switched off. An empty list is allowed.
  if (!RandObj.empty()) ListUtilityZid::GetAtRandomIndex(RandObj)->SetActive(true);
}
