/*
 * Leads from the menu through the choice of a car to the race, and gives the player's car and its
 * rivals their looks. A choice shows one model, paints it group by group, swaps the screen for the
 * car and then asks GameplayManager for setup. Rivals take another way: one call deals index pairs
 * for a number of cars, and a runtime component turns a pair into a copied model. The parts reach
 * each other through static Instances, which must be set before they are used.
 */
#include "Games/VavoZaruz/VavoZaruzGarage.h"

#include "Games/VavoZaruz/VavoZaruzPlayerCar.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/Utilities.h"

using namespace engine;

DESCRIBE(VavoZaruzGameStateMenuHandler, FIELDS(MenuCanvas, CarSelectionButtonObject),
         OPERATIONS(Play, CheckEnableCarSelectionButton))

void VavoZaruzGameStateMenuHandler::Play() {
  // The flag is set as the screen opens, not when a car is chosen.
  if (std::exchange(DidUseSelectionScreen, true)) return GameplayManager::Instance->GoToSetup();
  MenuCanvas->SetEnabled(false);
  VavoZaruzCarSelectionScreen::Instance->TurnOnScreen();
}

DESCRIBE(VavoZaruzCarSelectionScreen, FIELDS(RootObject, LeftButton, RightButton, LeftMaterial, RightMaterial),
         OPERATIONS(SetScreenActive, TurnOnScreen, TurnOffScreen, LeftSelected, RightSelected))

void VavoZaruzCarSelectionScreen::OnFirstFrame() {
  LeftButton->OnClick.AddListener({this, &Self::LeftSelected});
  RightButton->OnClick.AddListener({this, &Self::RightSelected});
}

void VavoZaruzCarSelectionScreen::SetScreenActive(bool value) {
  RootObject->SetActive(value);
  // The player's car is hidden for as long as the screen is up.
  VavoZaruzCarInputManager::Instance->VisualsRootSceneObject->SetActive(!value);
}

void VavoZaruzCarSelectionScreen::Select(int choice, const std::vector<Ref<Material>>& materials) {
  VavoZaruzPlayerCarManager::Instance->SetCarChoice(choice);
  VavoZaruzPlayerCarManager::Instance->SetCarMaterials(materials);
  TurnOffScreen();
  GameplayManager::Instance->GoToSetup();
}

DESCRIBE(VavoZaruzPlayerCarManager, FIELDS(CarMeshRenderer, CarChoiceObjectList), OPERATIONS(SetCarChoice))

void VavoZaruzPlayerCarManager::SetCarChoice(int meshIndex) {
  int index = 0;
  // An index outside the list matches nothing and hides every model.
  for (const auto& model : CarChoiceObjectList) model->SetActive(index++ == meshIndex);
}

void VavoZaruzPlayerCarManager::SetCarMaterials(const std::vector<Ref<Material>>& materials) {
  for (std::size_t i = 0; i < CarMeshRenderer.size(); ++i)
    for (const auto& renderer : CarMeshRenderer[i].MeshRendererList) {
      // A list that is too short ends the painting here, with the earlier groups already painted.
      // A group without renderers needs no material.
      if (i >= materials.size()) return LogError("The chosen car has no material for renderer group ", i);
      renderer->SetSharedMaterial(materials[i]);
    }
}

DESCRIBE(VavoZaruzRendererData, FIELDS(MeshRendererList))

// ---------------------------------------------------------------------------------------------------------- the rivals

DESCRIBE(VavoZaruzCarVisualManager, FIELDS(CarVisualDataList))

void VavoZaruzCarVisualManager::GenerateData(int count, std::vector<int>& visualIndices,
                                             std::vector<int>& propertyIndices) const {
  // A model without paints still yields one pair: two models with three paints and none give
  // (0,0), (0,1), (0,2) and (1,0).
  std::vector<std::pair<int, int>> looks;
  for (int model = 0; model < std::ssize(CarVisualDataList); ++model)
    for (int paint = 0; paint == 0 || paint < std::ssize(CarVisualDataList[model]->CarPropertiesList); ++paint)
      looks.emplace_back(model, paint);
  // Sized before the check, so that callers get count entries even when there is nothing to deal.
  visualIndices.assign(count, 0);
  propertyIndices.assign(count, 0);
  if (looks.empty()) return LogError("VavoZaruzCarVisualManager has no cars");
  // The bag lasts for one call, so a later call may deal the same pairs again.
  ShuffleBag bag;
  for (int i = 0; i < count; ++i)
    std::tie(visualIndices[i], propertyIndices[i]) = looks[bag.Draw(static_cast<int>(looks.size()))];
}

DESCRIBE(VavoZaruzCarVisualDataRuntime, FIELDS(MyTransform))

void VavoZaruzCarVisualDataRuntime::Setup(int visualDataIndex, int propertiesIndex) {
  const auto& models = VavoZaruzCarVisualManager::Instance->CarVisualDataList;
  // With no models, GenerateData still deals index 0, which ends here.
  if (visualDataIndex >= std::ssize(models)) return;
  const VavoZaruzCarVisualDataSO& model = *models[visualDataIndex];
  Instance = Copy(model.CarTemplate, MyTransform->GetPosition(), MyTransform->GetRotation(), MyTransform);
  if (!model.UseCarProperties) return;
  const auto renderers = Instance->FindAllInChildren<MeshRenderer>();
  if (renderers.empty() || propertiesIndex >= std::ssize(model.CarPropertiesList))
    return LogError(Instance->Name, " needs a texture and a mesh renderer to be painted");
  // Painting a copy leaves the template's shared material as it was. All renderers get this one
  // copy, taken from the first.
  MaterialInstance = renderers[0]->GetSharedMaterial()->Copy();
  MaterialInstance->SetTexture("_MainTex", model.CarPropertiesList[propertiesIndex].Texture);
  for (const auto& renderer : renderers) renderer->SetSharedMaterial(MaterialInstance);
}

void VavoZaruzCarVisualDataRuntime::OnDestroyed() {
  // The copy was made by Setup and belongs to this component; it is null when nothing was painted.
  if (MaterialInstance) Destroy(MaterialInstance);
}

DESCRIBE(CarVisualDataMaterialProperties, FIELDS(Texture))
DESCRIBE(VavoZaruzCarVisualDataSO, FIELDS(CarTemplate, UseCarProperties, CarPropertiesList))
