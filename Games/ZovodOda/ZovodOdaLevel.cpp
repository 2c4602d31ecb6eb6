/*
 * Turns a level's text into a playable track and gives the scene its colours. ReadCell stores each
 * recognised cell as a PickupInfo; later the game manager's Setup lays the track, passes these
 * entries to Place and sets the camera. Positions are stored multiplied by kPositionScale, so
 * whoever spawns from them must divide first. The palette manager works independently, from the
 * same level data.
 */
#include "Games/ZovodOda/ZovodOdaLevel.h"

#include "Engine/Rendering/Environment.h"
#include "Games/ZovodOda/ZovodOdaCrowd.h"
#include "Games/ZovodOda/ZovodOdaTrackObjects.h"
#include "ZidFramework/Core/ThisLevel.h"

using namespace engine;

DESCRIBE(ZovodOdaColorPalleteSO,
         FIELDS(BuildingsMaterial, FogMaterial, TrackMaterial, FinishLineMaterial, SkyBoxMaterial))
DESCRIBE(ZovodOdaLevelDataSerializable::ItemDictionary, FIELDS(ObjectTypes, Shortcuts))
DESCRIBE(ZovodOdaLevelDataSerializable,
         FIELDS(BeginningNumberOfThieves, Dictionary, ColorPalleteSO, CameraPositionOffset, CameraRotationOffset))
DESCRIBE(ZovodOdaLevelDataSO, FIELDS(Data))

bool ZovodOdaLevelDataSerializable::ReadCell(std::string_view cell, const Vector3& position) {
  return Dictionary.ReadCell(cell, [&](TrackObjectType type, const std::vector<int>& numbers) {
    // A cell needs at least one number, or it is refused. "T5" yields Index 5 and leaves
    // AdditionalIndex at -1; "2C0" yields 2 and 0.
    if (numbers.empty()) return false;
    PickupList.push_back({numbers[0], type, position, numbers.size() > 1 ? numbers[1] : -1});
    return true;
  });
}

DESCRIBE(ZovodOdaGameManager,
         FIELDS(_cameraTransform, _smallPlayerTemplate, _distanceBetweenLayers, _angleDistance, _obstacleTemplate,
                _choiceObjectTemplate, _tutorialGO, _tutorialDuration, _maxLevelWithTutorial))

void ZovodOdaGameManager::Setup() {
  const auto& level = ThisLevel::GetData<ZovodOdaLevelDataSerializable>();
  LayTrack(level);
  for (const PickupInfo& entry : level.PickupList) Place(entry);
  _cameraTransform->SetLocalPosition(level.CameraPositionOffset);
  _cameraTransform->SetLocalEuler(level.CameraRotationOffset);
  ThisLevel::ShowHint(_tutorialGO, _maxLevelWithTutorial, _tutorialDuration);
}

void ZovodOdaGameManager::Place(const PickupInfo& entry) {
  using enum ZovodOdaLevelDataSerializable::TrackObjectType;
  // A stored 35 becomes 3.5 metres, measured from the floor. UNDEFINED matches none of the cases
  // below and spawns nothing.
  const Vector3 place = _floorTransform->GetPosition() + entry.Position / ZovodOdaLevelDataSerializable::kPositionScale;
  if (entry.ObjectType == NEW_THIEVES) SpawnSmallGroup(entry);
  if (entry.ObjectType == OBSTACLE) ThisLevel::Spawn(_obstacleTemplate, place, Quaternion::Identity);
  if (entry.ObjectType == CHOICE)
    ThisLevel::Spawn<ZovodOdaChoiceController>(_choiceObjectTemplate, place, Quaternion::Identity)
        ->Initialize(entry.Index, entry.AdditionalIndex);
}

void ZovodOdaGameManager::SpawnSmallGroup(const PickupInfo& entry) {
  const Vector3 center = entry.Position / ZovodOdaLevelDataSerializable::kPositionScale;
  ThisLevel::Spawn(_smallPlayerTemplate, center, Quaternion::Identity);
  ZovodOdaRings rings;
  // Counts from 1 because the first thief already stands in the centre. For "T5" the other four go
  // into the rings; at 90 degrees apart they fill the first one exactly.
  for (int k = 1; k < entry.Index; ++k)
    ThisLevel::Spawn(_smallPlayerTemplate, center + rings.TakeSlot(_distanceBetweenLayers, _angleDistance),
                     Quaternion::Identity);
}

DESCRIBE(ZovodOdaPalleteManager, FIELDS(_cityRenderers, _fogRenderer, _trackRenderer, _finishLineRenderer))

void ZovodOdaPalleteManager::Setup() {
  const Ref<ZovodOdaColorPalleteSO> palette = ThisLevel::GetData<ZovodOdaLevelDataSerializable>().ColorPalleteSO;
  // Without a palette the scene keeps the materials and sky it has. The index counts from 0, so
  // the message adds 1.
  if (!palette) return LogError("Level ", ThisLevel::GetIndex() + 1, " has no palette");
  for (const Ref<MeshRenderer>& renderer : _cityRenderers) renderer->SetSharedMaterial(palette->BuildingsMaterial);
  _fogRenderer->SetSharedMaterial(palette->FogMaterial);
  _trackRenderer->SetSharedMaterial(palette->TrackMaterial);
  _finishLineRenderer->SetSharedMaterial(palette->FinishLineMaterial);
  // The sky belongs to the current environment rather than to a renderer, so it is set there.
  Environment::Current().Sky = palette->SkyBoxMaterial;
}

DESCRIBE(ZovodOda)
