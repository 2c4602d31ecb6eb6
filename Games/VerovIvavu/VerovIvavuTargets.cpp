/*
 * Breaks targets on contact and hands out mass, materials and table colours. A collision is passed
 * on to the trigger handler, which tests the layer and calls CustomDestroy. That raises the
 * target's own event, has the manager strike it from the list, and destroys the object.
 */
#include "Games/VerovIvavu/VerovIvavuTargets.h"

#include "Engine/Physics/Collision.h"
#include "ZidFramework/Core/FillOwn.h"
#include "ZidFramework/Core/Utilities.h"
#include "ZidFramework/Play/Breaking.h"

using namespace engine;

DESCRIBE(VerovIvavuTarget, FIELDS(DestroyLayerMask), FIELD_AS(OnBroken, "OnDestroyed"), OPERATIONS(CustomDestroy))
DESCRIBE(VerovIvavuTargetManager)
DESCRIBE(VerovIvavuSetAutoMass, FIELDS(Rb, Tr, MassFactor), OPERATIONS(UpdateMass))
DESCRIBE(VerovIvavuRandomMaterialAssignTarget, FIELDS(TargetRenderer))
DESCRIBE(VerovIvavuRandomMaterialAssign, FIELDS(Materials, ApplyHereOnEnable), OPERATIONS(Setup))
DESCRIBE(VerovIvavuEnvironmentSetup)
DESCRIBE(ColorData_VerovIvavu)
DESCRIBE(ColorDataSO_VerovIvavu, FIELDS(ColorData))
DESCRIBE(SceneColorInfoMono_VerovIvavu)

void VerovIvavuTarget::OnCollisionBegin(const Collision& collision) { OnTriggerEnter(*collision.Collider); }

void VerovIvavuTarget::OnTriggerEnter(Collider& other) {
  if (PhysicsUtilityZid::IsInLayerMask(other.GetObject(), DestroyLayerMask)) CustomDestroy();
}

void VerovIvavuTarget::CustomDestroy() {
  // Several contacts can arrive before the object is gone, so the flag goes up at once and later
  // calls return. Without it one target could be reported to the manager twice.
  if (std::exchange(_isBroken, true)) return;
  OnBroken.Invoke();
  VerovIvavuTargetManager::Instance->RemoveTarget(this);
  Destroy(&GetObject());
}

void VerovIvavuTargetManager::AddTargets(const std::vector<Ref<VerovIvavuTarget>>& targets) {
  TargetList.insert(TargetList.end(), targets.begin(), targets.end());
}

void VerovIvavuTargetManager::RemoveTarget(const Ref<VerovIvavuTarget>& target) {
  const bool wasLast = StrikeOff(TargetList, target);
  // For the last target both events fire, the single one first.
  OnTargetDestroyed.Invoke();
  if (wasLast) OnAllTargetsDestroyed.Invoke();
}

void VerovIvavuSetAutoMass::OnReset() {
  FillOwn(*this, Rb);
  if (!Tr) Tr = &GetTransform();
}

void VerovIvavuRandomMaterialAssignTarget::OnReset() { FillOwn(*this, TargetRenderer); }

void VerovIvavuRandomMaterialAssign::OnEnabled() {
  if (ApplyHereOnEnable) Setup(&GetObject());
}

void VerovIvavuRandomMaterialAssign::Setup(const Ref<SceneObject>& root) {
  // An empty list has nothing to pick from. Pieces draw one by one, so two may get the same
  // material.
  if (Materials.empty()) return;
  for (const auto& piece : root->FindAllInChildren<VerovIvavuRandomMaterialAssignTarget>())
    piece->TargetRenderer->SetSharedMaterial(ListUtilityZid::GetAtRandomIndex(Materials));
}

TableColorData* SceneColorInfoMono_VerovIvavu::FindColors(const Ref<ColorDataBaseSO>& cd) const {
  const auto scheme = Cast<ColorDataSO_VerovIvavu>(cd);
  // The pointer leads into the asset itself, so writing through it changes the asset. Another kind
  // of asset gives null.
  return scheme ? &scheme->ColorData : nullptr;
}
