/*
 * Turns a level's text into spawned pieces and a grid that tells which element is on a cell.
 * ParseLevelData splits the text into lanes of IDs, Setup sizes Grid from them, and Build looks
 * up, spawns and enters each piece. The questions about cells, positions and types read Grid, so
 * they need Setup to have run. CheckIDLevelData uses the same lookup on a level's asset without
 * building anything.
 */
#include "Games/Rur3E/Rur3EGrid.h"

#include "ZidFramework/Core/Lists.h"
#include "ZidFramework/Core/StringLists.h"
#include "ZidFramework/Core/ThisLevel.h"
#include "ZidFramework/Geometry/LevelPiece.h"

using namespace engine;

DESCRIBE(Rur3E::Rur3E_LevelDataSerializable_GenericGrid::LaneData, FIELDS(IDList))
DESCRIBE(Rur3E::Rur3E_LevelDataSerializable_GenericGrid, FIELDS(Data, CustomDataStringList, SeparatorToken))
DESCRIBE(Rur3E::LevelDataSO_Rur3E_GenericGridSO, FIELDS(LevelDataSerializable))
DESCRIBE(Rur3E::Rur3E_GenericGridLevelSerializableData, FIELDS(ID, Template, RequiresFloor))
DESCRIBE(Rur3E::Rur3E_GenericGridLevelContainerDataSO, FIELDS(DataList))
DESCRIBE(Rur3E::Rur3E_GenericGridLevelController,
         FIELDS(LevelRootTransform, ShouldSpawnFloor, FloorTemplate, LevelPieceList, LevelContainerDataSO, QuantSize,
                LaneSize, UseCheckIDSettings, CheckIDIgnoreList, CheckIDLevelDataSOGenericRunnerLanes),
         OPERATIONS(CheckIDLevelDataLocal, CheckIDLevelData))

namespace Rur3E {

bool IsOnGrid(const ElementGrid& grid, const Vector2Int& cell) {
  // The lane has to be tested first, since the second test reads it.
  return HasIndex(grid, cell.x) && HasIndex(grid[cell.x], cell.y);
}

void Rur3E_LevelDataSerializable_GenericGrid::ParseLevelData() {
  // Parsing again replaces the lanes instead of adding to them.
  Data.clear();
  for (StringListData& line : SplitLinesAndCells(LevelDataAreaString, SeparatorToken))
    Data.push_back({std::move(line.IDList)});
}

int Rur3E_LevelDataSerializable_GenericGrid::GetCellCount() const {
  // Lanes of 3, 5 and 4 cells give 5; without lanes the result is 0.
  std::size_t most = 0;
  for (const LaneData& lane : Data) most = std::max(most, lane.IDList.size());
  return static_cast<int>(most);
}

Ref<SceneObject> Rur3E_GenericGridLevelContainerDataSO::GetObjectForID(const std::string& id) const {
  const auto* piece = FindByID(DataList, id);
  return piece ? piece->Template : nullptr;
}

void Rur3E_GenericGridLevelController::Setup() {
  const auto& level = ThisLevel::GetData<Rur3E_LevelDataSerializable_GenericGrid>();
  // The grid is a full rectangle before anything is built, because a large piece may also enter
  // itself in lanes still to come. With lanes of 3 and 5 cells, the last two cells of the first
  // stay null.
  Grid.assign(level.GetLaneCount(), ElementGrid::value_type(level.GetCellCount()));
  for (int i = 0; i < level.GetLaneCount(); ++i)
    for (int j = 0; j < std::ssize(level.Data[i].IDList); ++j) Build(level.Data[i].IDList[j], {i, j});
}

void Rur3E_GenericGridLevelController::Build(const std::string& id, const Vector2Int& cell) {
  // Only a warning: the cell is still built, as one without a piece.
  if (UseCheckIDSettings && IsUnlisted(id))
    LogAboutLevel(LogLevel::Warning, Join("Level Controller - ID \"", id, "\" not found in data list"));
  const auto* piece = FindPiece(id);
  // An ID that stands for nothing also gets a plain tile, while a listed piece has to ask for one.
  // These tiles are not entered in Grid, so searches by type don't find them.
  if (ShouldSpawnFloor && (!piece || piece->RequiresFloor)) SpawnFloor(GetCellPosition(cell));
  if (!piece || !piece->Template) return;
  const auto element = Spawn(piece->Template, GetCellPosition(cell))->Find<Rur3EGridElementBase>();
  if (!element) return LogError("The piece ", piece->Template->Name, " has no grid element");
  // Comes before SetupMultipleBlockElement, which counts its offsets from this cell.
  element->Setup(cell.x, cell.y);
  if (element->IsMultipleBlockElement) {
    element->SetupMultipleBlockElement(Grid);
  } else {
    // Replaces whatever a large piece entered here earlier. A cell whose ID has no piece returns
    // above and leaves such an entry in place.
    Grid[cell.x][cell.y] = element;
  }
}

Ref<SceneObject> Rur3E_GenericGridLevelController::Spawn(const Ref<SceneObject>& original, const Vector3& position) {
  // Plain tiles and pieces alike are kept in InstanceList.
  return InstanceList.emplace_back(ThisLevel::Spawn(original, position, Quaternion::Identity, LevelRootTransform));
}

Ref<Rur3EGridElementBase> Rur3E_GenericGridLevelController::GetElement(const Vector2Int& cell) const {
  // Null means either a cell beyond the grid or an empty one; callers can't tell which.
  return IsOnGrid(Grid, cell) ? Grid[cell.x][cell.y] : nullptr;
}

Vector3 Rur3E_GenericGridLevelController::GetCellPosition(const Vector2Int& cell) const {
  // Centres the lanes on x = 0: three lanes with a LaneSize of 2 lie at -2, 0 and 2. Cells start
  // at z = 0. The lane count comes from Grid, which must have its size by now.
  return {(cell.x + 0.5f - std::ssize(Grid) * 0.5f) * LaneSize, 0, cell.y * QuantSize};
}

int Rur3E_GenericGridLevelController::FindMaxGridHeight() const {
  return ThisLevel::GetData<Rur3E_LevelDataSerializable_GenericGrid>().GetCellCount();
}

std::vector<Ref<Rur3EGridElementBase>> Rur3E_GenericGridLevelController::FindAllTilesOfType(
    GridElementTypeEnum elementType) const {
  std::vector<Ref<Rur3EGridElementBase>> found;
  // An element entered in several cells is returned once for each of them.
  for (const auto& lane : Grid)
    for (const auto& element : lane)
      if (element && element->GridElementType == elementType) found.push_back(element);
  return found;
}

std::vector<Ref<Rur3EGridElementPlayerPosition>> Rur3E_GenericGridLevelController::GetPlayerStartingPosition() const {
  std::vector<Ref<Rur3EGridElementPlayerPosition>> starts;
  // The type is a field set apart from the class, so an element with this type but another class
  // is passed over.
  for (const auto& element : FindAllTilesOfType(GridElementTypeEnum::PlayerStartPosition))
    if (const auto start = Cast<Rur3EGridElementPlayerPosition>(element)) starts.push_back(start);
  if (starts.empty()) LogError("No player starting position found!");
  return starts;
}

const Rur3E_GenericGridLevelSerializableData* Rur3E_GenericGridLevelController::FindPiece(const std::string& id) const {
  // A container replaces LevelPieceList entirely; the two are not merged. The result points into
  // the list, so it must not outlive a change to it.
  return FindByID(LevelContainerDataSO ? LevelContainerDataSO->DataList : LevelPieceList, id);
}

bool Rur3E_GenericGridLevelController::IsUnlisted(const std::string& id) const {
  // Ignored IDs, such as the default _, mark cells that are meant to have no piece.
  return !FindPiece(id) && std::ranges::count(CheckIDIgnoreList, id) == 0;
}

void Rur3E_GenericGridLevelController::CheckIDLevelData(const Ref<LevelDataSO_Rur3E_GenericGridSO>& levelDataSO) {
  if (!levelDataSO) return;
  levelDataSO->Initialize();  // one that was never played has no lanes yet
  std::string missing;
  int count = 0;
  for (const auto& lane : levelDataSO->LevelDataSerializable.Data)
    for (const std::string& id : lane.IDList)
      if (IsUnlisted(id)) missing += Join(count++ > 0 ? ", " : "", "\"", id, "\"");
  if (count == 0)
    return LogInfo("Check IDs - All IDs from levelDataSO ", levelDataSO->Name, " were found in the list.");
  Log(LogLevel::Error, Join("IDs missing for levelDataSO ", levelDataSO->Name, ":", count, " IDs: ", missing),
      levelDataSO.Get());
}

}  // namespace Rur3E
