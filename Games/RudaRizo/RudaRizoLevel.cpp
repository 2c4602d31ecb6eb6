/*
 * Turns the cells of a text level into a list of entries, and later builds the track and its
 * objects from that list. ClearEntries and ReadCell fill the data; Setup lays the track, puts the
 * mother beyond the goal and spawns an object for each entry.
 */
#include "Games/RudaRizo/RudaRizoLevel.h"

#include "Games/RudaRizo/RudaRizoTrackObjects.h"
#include "ZidFramework/Core/ThisLevel.h"

using namespace engine;

DESCRIBE(RudaRizoLevelDataSerializable::ItemDictionary, FIELDS(ObjectTypes, Shortcuts))
DESCRIBE(RudaRizoLevelDataSerializable, FIELDS(Dictionary))
DESCRIBE(RudaRizoLevelDataSO, FIELDS(Data))

void RudaRizoLevelDataSerializable::ClearEntries() {
  // List and count are reset together, or a second reading would add to the first.
  PickupList.clear();
  NumberOfChoices = 0;
}

bool RudaRizoLevelDataSerializable::ReadCell(std::string_view cell, const Vector3& position) {
  return Dictionary.ReadCell(cell, [&](TrackObjectType type, const std::vector<int>& numbers) {
    const bool isChoice = type == TrackObjectType::CHOICE;
    // Numbers are kept for choices alone: "0C1" stores 0 and 1 and raises the count by one.
    PickupList.push_back({type, position, isChoice ? numbers : std::vector<int>()});
    if (isChoice) ++NumberOfChoices;
    return true;
  });
}

DESCRIBE(RudaRizoGameManager,
         FIELDS(_momTransform, _momZOffset, _pickupTemplates, _tutorialGO, _tutorialDuration, _maxLevelWithTutorial))

void RudaRizoGameManager::Setup() {
  const auto& level = ThisLevel::GetData<RudaRizoLevelDataSerializable>();
  LayTrack(level);
  _momTransform->SetPosition(_goalTransform->GetPosition() + Vector3::Forward * _momZOffset);
  for (const auto& entry : level.PickupList) Place(entry);
  ThisLevel::ShowHint(_tutorialGO, _maxLevelWithTutorial, _tutorialDuration);
}

void RudaRizoGameManager::Place(const RudaRizoLevelDataSerializable::PickupInfo& entry) {
  // The type's value is the template's index, from 0 for CHOICE to 3 for UNDEFINED. An entry
  // without a template is logged and skipped, and the others are still placed.
  const auto index = static_cast<std::size_t>(entry.ObjectType);
  if (index >= _pickupTemplates.size() || !_pickupTemplates[index])
    return LogError("No template for track objects of type ", entry.ObjectType);
  if (const auto object =
          ThisLevel::Spawn<RudaRizoTrackObject>(_pickupTemplates[index], entry.Position, Quaternion::Identity))
    object->Initialize(entry);
}
