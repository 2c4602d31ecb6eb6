/*
 * Turns a level's text into obstacles at distances along the track, and draws the templates they
 * are built from. ParseLevelData splits the text into cells and looks up the first character of a
 * cell in the dictionary. The resulting types later serve GetRandomObstacle as indexes into the
 * environment's categories, so the enum, the default shortcuts and the category list must keep the
 * same order.
 */
#include "Games/VidovevevAveriru/VidovevevAveriruLevel.h"

#include "Engine/Platform/Log.h"
#include "ZidFramework/Core/Lists.h"
#include "ZidFramework/Play/TextGrid.h"

using namespace engine;

namespace {

using LevelRecord = VidovevevAveriruLevelDataSerializable;

Ref<SceneObject> Draw(const std::vector<Ref<SceneObject>>& templates, const std::string& what) {
  if (templates.empty()) LogError("The environment has no template for ", what);
  return AnyButLastOf(templates);
}

}  // namespace

LevelRecord::ObstacleDictionary LevelRecord::ObstacleDictionary::MakeDefault() {
  ObstacleDictionary dictionary;
  for (const char shortcut : std::string_view("3456789OLRP_")) {
    // The size is read before the shortcut is added, so '3' gets 0, GROUP_3, and '_' gets 11,
    // UNDEFINED. A type added to the enum needs its character at the same place in this string.
    dictionary.ObstacleTypes.push_back(static_cast<ObstacleType>(dictionary.Shortcuts.size()));
    dictionary.Shortcuts.push_back(shortcut);
  }
  return dictionary;
}

LevelRecord::ObstacleType LevelRecord::ObstacleDictionary::FindObstacleType(char shortcut) const {
  const std::optional<ObstacleType> type = FindPaired(Shortcuts, ObstacleTypes, shortcut);
  // An '_' is in the default dictionary, so it gives UNDEFINED without this message; an unknown
  // character gives UNDEFINED with it.
  if (!type)
    LogError("The shortcut you used does not exist in the shortcut dictionary. Please check your area level string.");
  return type.value_or(ObstacleType::UNDEFINED);
}

char LevelRecord::ObstacleDictionary::FindShortcut(ObstacleType type) const {
  return FindPaired(ObstacleTypes, Shortcuts, type).value_or('_');
}

DESCRIBE(VidovevevAveriruLevelDataSerializable, FIELDS(TrackLength, Dictionary, EnvironmentSO, Celebrity))

void VidovevevAveriruLevelDataSerializable::ParseLevelData() {
  // Parsing again must replace the obstacles, not add to them.
  TrackObstacles.clear();
  const char separator = TabReplacementSeparatorToken.empty() ? ';' : TabReplacementSeparatorToken.front();
  // For "3;;O" and a TrackLength of 90, two separators make three cells of 30: GROUP_3 stands at 0
  // and OBSTACLE at 60.
  const float step = TrackLength / static_cast<float>(std::ranges::count(LevelDataAreaString, separator) + 1);
  int cell = 0;
  // Starting as if after a separator lets the first cell be read. Further characters of a cell are
  // skipped, since previous is then no separator.
  char previous = separator;
  for (const char character : LevelDataAreaString) {
    if (character == separator) {
      ++cell;
    } else if (previous == separator) {
      const ObstacleType type = Dictionary.FindObstacleType(character);
      if (type != ObstacleType::UNDEFINED) TrackObstacles.push_back({step * static_cast<float>(cell), type});
    }
    previous = character;
  }
}

void VidovevevAveriruLevelDataSerializable::ConvertString() {
  // Must come first: parsing splits only at the separator, and a tab left in would count as a
  // cell's character.
  ReplaceTabsWithSeparatorToken();
  ConvertStringsToData();
}

DESCRIBE(VidovevevAveriruEnvironmentSO, FIELDS(FinishLineChunk, LevelChunkLength, _obstaclesCategories, _chunksToSpawn))

Ref<SceneObject> VidovevevAveriruEnvironmentSO::GetRandomObstacle(LevelRecord::ObstacleType type) const {
  const auto index = static_cast<std::size_t>(type);
  return Draw(
      index < _obstaclesCategories.size() ? _obstaclesCategories[index].Obstacles : std::vector<Ref<SceneObject>>(),
      Join(type));
}

Ref<SceneObject> VidovevevAveriruEnvironmentSO::GetRandomChunk() const { return Draw(_chunksToSpawn, "the floor"); }

DESCRIBE(VidovevevAveriruLevelDataSerializable::ObstacleDictionary, FIELDS(ObstacleTypes, Shortcuts))
DESCRIBE(VidovevevAveriruLevelDataSO, FIELDS(Data))
DESCRIBE(VidovevevAveriruEnvironmentSO::ObstaclesCategory, FIELDS(Obstacles))
