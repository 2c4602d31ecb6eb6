/*
 * Turns the symbols of a level's text into obstacles on the track. ReadCell translates each cell
 * through the dictionary and collects a type and a position; Setup then lays the track and spawns
 * a random template for each collected entry. The finish trigger stands apart and reports the win.
 */
#include "Games/VoredoDov/VoredoDovLevel.h"

#include "Engine/Physics/Collider.h"
#include "Games/VoredoDov/VoredoDovForms.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/Lists.h"
#include "ZidFramework/Core/ThisLevel.h"

using namespace engine;

namespace VoredoDov {

DESCRIBE(VoredoDovLevelDataSerializable::ObstacleDictionary, FIELDS(ObstacleSymbols, ObstacleTypes))
DESCRIBE(VoredoDovLevelDataSerializable, FIELDS(PossibleTransformations, Dictionary))
DESCRIBE(VoredoDovLevelDataSO, FIELDS(Data))

auto VoredoDovLevelDataSerializable::ObstacleDictionary::operator[](char symbol) const -> ObstacleType {
  const std::optional<ObstacleType> type = FindPaired(ObstacleSymbols, ObstacleTypes, symbol);
  if (!type) LogError("No defined type for symbol ", std::string(1, symbol));
  return type.value_or(ObstacleType::UNDEFINED);
}

char VoredoDovLevelDataSerializable::ObstacleDictionary::operator[](ObstacleType type) const {
  const std::optional<char> symbol = FindPaired(ObstacleTypes, ObstacleSymbols, type);
  if (!symbol) LogError("No defined symbol for type ", type);
  // Without an entry for UNDEFINED, the underscore still marks an empty cell in ReadCell.
  return symbol.value_or('_');
}

bool VoredoDovLevelDataSerializable::ReadCell(std::string_view cell, const Vector3& position) {
  // Only the first character counts, so a cell must have at least one. Empty cells are left out,
  // but an unlisted symbol is logged and stored as UNDEFINED.
  if (cell[0] != Dictionary[ObstacleType::UNDEFINED]) ObstacleList.push_back({Dictionary[cell[0]], position});
  return true;
}

DESCRIBE(VoredoDovGameManager::ObstacleList, FIELDS(Obstacles))
DESCRIBE(VoredoDovGameManager, FIELDS(_possibleObstacles))

Ref<SceneObject> VoredoDovGameManager::ObstacleList::GetRandomElement() const { return AnyOf(Obstacles); }

void VoredoDovGameManager::Setup() {
  const auto& level = ThisLevel::GetData<VoredoDovLevelDataSerializable>();
  LayTrack(level, level.kMetresPerUnit);
  for (const auto& obstacle : level.ObstacleList) Place(obstacle);
}

void VoredoDovGameManager::Place(const VoredoDovLevelDataSerializable::ObstacleInfo& obstacle) {
  // The enum's value picks the list: WALL is 2 and takes the third. Reordering the types would
  // change what is spawned.
  const auto index = static_cast<std::size_t>(obstacle.Type);
  const Ref<SceneObject> original =
      index < _possibleObstacles.size() ? _possibleObstacles[index].GetRandomElement() : nullptr;
  // Covers both a type without a list and an empty list. Only this obstacle is dropped, and Setup
  // goes on with the next.
  if (!original) return LogError("No template for obstacles of type ", obstacle.Type);
  ThisLevel::Spawn(original, _floorTransform->GetPosition() + obstacle.Position, Quaternion::Identity);
}

DESCRIBE(VoredoDovFinishTrigger)

void VoredoDovFinishTrigger::OnTriggerEnter(Collider& other) {
  if (other.Find<VoredoDovPlayerForm>()) GameplayManager::Instance->GameWon();
}

}  // namespace VoredoDov
