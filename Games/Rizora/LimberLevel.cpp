/*
 * Turns a level's line of text into elements at distances along x, and builds the level from such
 * elements. Spawning first clears what stands, then places the elements sorted by distance, the
 * goal behind the last of them, and the track, whose length depends on the goal. From then on, a
 * change of the player's stack sets the obstacles ahead to a new height. The search for the next
 * element relies on the sorted list too.
 */
#include "Games/Rizora/LimberLevel.h"

#include "Engine/Rendering/Environment.h"
#include "Games/Rizora/LimberStack.h"
#include "Games/Rizora/LimberTrackObjects.h"
#include "ZidFramework/Core/ThisLevel.h"
#include "ZidFramework/Core/Utilities.h"
#include "ZidFramework/Play/TextGrid.h"

using namespace engine;

namespace {

using LimberElementType = LevelDataSerializable_Limber::LimberLevelElementType;

std::optional<LimberLevelController::ElementDefinition> ParseLimberElement(const std::string& token, float distance) {
  using enum LimberElementType;
  if (token == "p") return {{distance, Pickup}};
  if (token == "b") return {{distance, Ball}};
  if (token == "s") return {{distance, Step}};
  // The number behind the underscore is a percentage: "oc_45" becomes an obstacle with coins and a
  // bend of 0.45. A prefix other than "oc" or "op" gives a plain obstacle, and a token without a
  // readable number gives nothing.
  const std::size_t gap = token.find('_');
  const std::optional<int> percent = gap == std::string::npos ? std::nullopt : ParseInt(token.substr(gap + 1));
  if (!percent) return std::nullopt;
  const std::string prefix = token.substr(0, gap);
  return {{distance, prefix == "oc" ? ObstacleCoins : prefix == "op" ? ObstacleBendBack : Obstacle, *percent / 100.f}};
}

}  // namespace

DESCRIBE(LevelDataSO_Limber, FIELDS(SegmentLength, GenerationText, LevelDataSerializable))

void LevelDataSO_Limber::FillData() {
  std::vector<LimberLevelController::ElementDefinition> elements;
  // Gaps count in the index, so at 7 metres a token, "_;o_30;p" puts the obstacle at 7 and the
  // pickup at 14. A semicolon at the end of the text leaves one more, empty token, which is an
  // error.
  for (std::size_t start = 0, index = 0; start <= GenerationText.size(); ++index) {
    const std::string token = GenerationText.substr(start, GenerationText.find(';', start) - start);
    start += token.size() + 1;
    if (token == "_") continue;
    const auto element = ParseLimberElement(token, SegmentLength * index);
    if (!element) return LogError("Level ", Name, ": token ", index + 1, ", \"", token, "\", means nothing");
    elements.push_back(*element);
  }
  LevelDataSerializable.LevelElements = std::move(elements);
}

void LevelDataSO_Limber::OnLoaded() {
  if (LevelDataSerializable.LevelElements.empty() && !GenerationText.empty()) FillData();
}

DESCRIBE(LimberLevelThemeData, FIELDS(FogColor, BackgroundTemplate, ChunkTemplate, SkyboxMaterial))
DESCRIBE(LevelDataSerializable_Limber::LimberLevelElementDefinition, FIELDS(Distance, Type, BendRequired))
DESCRIBE(LevelDataSerializable_Limber, FIELDS(Theme, LevelElements))

// --------------------------------------------------------------------------------------------------------- the builder

DESCRIBE(LimberLevelController,
         FIELDS(_pickupTemplate, _obstacleTemplate, _ballTemplate, _obstacleCoinsTemplate, _obstaclePickupTemplate,
                _stepTemplate, _goalTemplate, _goalEndOffset, _startOffset, _endOffset))

void LimberLevelController::SpawnLevel(const Ref<LimberPlayerController>& playerController) {
  // This must come before the new player is stored, since it takes the listener off the old one.
  ClearLevel();
  ThisLevel::AtEnd({this, &Self::ClearLevel});
  _playerController = playerController;
  const auto& level = ThisLevel::GetData<LevelDataSerializable_Limber>();
  SpawnElements(level.LevelElements);
  // The list is sorted by now, so its back is the farthest element: with that at 42 and an offset
  // of 10, the goal stands at 52. The theme's track needs this value.
  _goalPosition = (_instances.empty() ? 0 : _instances.back().Definition.Distance) + _goalEndOffset;
  SpawnChunk(_goalTemplate, _goalPosition);
  if (level.Theme) {
    SpawnTheme(*level.Theme);
  } else {
    LogWarning("Level ", ThisLevel::GetIndex() + 1, " has no theme");
  }
  _playerController->OnStackChanged.AddListener({this, &Self::PlayerStackChangeListener});
  // The new obstacles haven't been fitted to the stack yet, and it may not change before the first
  // one.
  PlayerStackChangeListener();
}

Ref<SceneObject> LimberLevelController::GetTemplate(LimberElementType type) const {
  switch (type) {
    case LimberElementType::Pickup:
      return _pickupTemplate;
    case LimberElementType::Obstacle:
      return _obstacleTemplate;
    case LimberElementType::Ball:
      return _ballTemplate;
    case LimberElementType::ObstacleCoins:
      return _obstacleCoinsTemplate;
    case LimberElementType::ObstacleBendBack:
      return _obstaclePickupTemplate;
    case LimberElementType::Step:
      return _stepTemplate;
  }
  return nullptr;
}

void LimberLevelController::SpawnElements(const std::vector<ElementDefinition>& definitions) {
  for (const ElementDefinition& definition : definitions)
    _instances.push_back(
        {definition, ThisLevel::Spawn(GetTemplate(definition.Type), Vector3::Right * definition.Distance,
                                      Quaternion::Identity, &GetTransform())});
  std::ranges::stable_sort(_instances, {}, [](const auto& element) { return element.Definition.Distance; });
}

void LimberLevelController::SpawnTheme(const LimberLevelThemeData& theme) {
  constexpr float kChunkLength = 10;
  Environment::Current().FogColor = theme.FogColor;
  Environment::Current().Sky = theme.SkyboxMaterial;
  SpawnChunk(theme.BackgroundTemplate, 0);
  // From -30, with the goal at 52 and 30 metres behind it, chunks start at -30, -20 and so on up
  // to 80, twelve in all.
  for (float x = _startOffset; x < _goalPosition + _endOffset; x += kChunkLength) SpawnChunk(theme.ChunkTemplate, x);
}

void LimberLevelController::SpawnChunk(const Ref<SceneObject>& original, float x) {
  if (original) _levelChunks.push_back(&Copy(original, Vector3::Right * x, Quaternion::Identity)->GetTransform());
}

void LimberLevelController::ClearLevel() {
  if (_playerController) _playerController->OnStackChanged.RemoveListener({this, &Self::PlayerStackChangeListener});
  ListUtilityZid::DestroyObjects(_levelChunks);
  // The list is emptied before the objects go, and pointers from GetNextLevelElement end with it.
  // An instance can be gone already, as a pickup destroys itself when taken.
  for (const LevelElementInstanceData& element : std::exchange(_instances, {}))
    if (element.Instance) Destroy(element.Instance);
}

const LimberLevelController::LevelElementInstanceData* LimberLevelController::GetNextLevelElement(
    float distance) const {
  for (const LevelElementInstanceData& element : _instances)
    if (element.Definition.Distance > distance) return &element;
  return nullptr;
}

void LimberLevelController::PlayerStackChangeListener() {
  for (const auto& [definition, instance] : _instances) {
    // Obstacles that the runner has passed keep their height.
    if (!instance || definition.Distance <= _playerController->GetPosition().x) continue;
    if (const auto obstacle = instance->Find<LimberObstacle>())
      obstacle->Setup(_playerController->GetBendHeight(definition.BendRequired, -1));
  }
}
