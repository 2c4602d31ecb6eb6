/*
 * Builds a straight level from lanes of text cells, where the lane gives x and the row gives z.
 * Setup first takes the lane of heights away, if there is one, then puts a piece and a floor for
 * the cells of the other lanes, and last sets the finish behind the longest lane. IDs are looked
 * up in the piece list. What is spawned goes through Place, which notes it in InstanceList, and
 * Unsetup destroys what is listed there. CheckIDLevelData looks for unknown IDs without building
 * anything.
 */
#include "ZidFramework/Geometry/StraightRunnerLevel.h"

#include <algorithm>
#include <cstdlib>

#include "Engine/Platform/Log.h"
#include "Engine/Scene/Scene.h"
#include "ZidFramework/Core/Lists.h"
#include "ZidFramework/Core/Utilities.h"

using namespace engine;

namespace {

// Spaces and a carriage return after the number are allowed, so the last cell of a line with
// Windows line ends still counts. "12 " gives 12, while "12a", "3.5" and an empty cell give 0 and
// a warning.
long ParseRowHeight(const std::string& cell) {
  char* end = nullptr;
  const long height = std::strtol(cell.c_str(), &end, 10);
  const std::size_t length = end - cell.c_str();
  if (length > 0 && cell.find_first_not_of(" \r", length) == std::string::npos) return height;
  LogWarning("Level Controller - height \"", cell, "\" is not a whole number, taking 0");
  return 0;
}

}  // namespace

DESCRIBE(LevelDataSerializable_GenericRunnerLanes, FIELDS(Data, SeparatorToken))

void LevelDataSerializable_GenericRunnerLanes::ParseLevelData() {
  Data = SplitLinesAndCells(LevelDataAreaString, SeparatorToken);
}

DESCRIBE(LevelDataSO_GenericRunnerLanes, FIELDS(LevelDataSerializable))

// ----------------------------------------------------------------------------------------------------- the whole level

DESCRIBE(GenericStraightRunnerLevelController,
         FIELDS(FinishLineTransform, LevelRootTransform, ShouldSpawnFloor, FloorTemplate, LongFloorRootTransform,
                SideObjectTemplate, SideObjectSpacing, SideX, LevelPieceList, LevelContainerDataSO, QuantSize, LaneSize,
                FinishLineUnitOffsetAfterLastContent, UseCheckIDSettings, CheckIDIgnoreList,
                CheckIDLevelDataSOGenericRunnerLanes, UseFirstLaneDataAsHeight, HeightPerQuant, SpawnHeightFloors,
                UseHeightInHeightFloors, UseGenericHeightFloorTemplate, GenericHeightFloorTemplate),
         OPERATIONS(CheckIDLevelDataLocal))

void GenericStraightRunnerLevelController::Setup() {
  // This is a copy, so taking the first lane out below leaves the level's own data whole for the
  // next Setup.
  std::vector<LaneData> lanes = GetLanes();
  _rowHeights.clear();
  // The heights go first for two reasons: the cells below ask GetHeight for their row, and the
  // lane count that sets x must not include the lane of heights.
  if (UseFirstLaneDataAsHeight && !lanes.empty()) {
    const LaneData heights = std::move(lanes.front());
    lanes.erase(lanes.begin());
    BuildHeights(heights, static_cast<int>(lanes.size()));
  }
  const int laneCount = static_cast<int>(lanes.size());
  int rowCount = 0;
  for (int lane = 0; lane < laneCount; ++lane) {
    const std::vector<std::string>& cells = lanes[lane].IDList;
    const float x = GetLaneX(lane, laneCount);
    rowCount = std::max(rowCount, static_cast<int>(cells.size()));
    for (std::size_t row = 0; row < cells.size(); ++row) {
      const Ref<SceneObject> piece = PlaceCell(cells[row], {x, GetHeight(row), QuantSize * row});
      // An unknown ID or a piece without a template gives no object. Its row still counts for the
      // length of the level.
      if (!piece) continue;
      if (const auto setupable = piece->FindInChildren<IStraightRunnerObjectSetupable>())
        setupable->Setup(x, lane, laneCount);
    }
  }
  if (!_rowHeights.empty() && rowCount > std::ssize(_rowHeights))
    LogWarning("Level Controller - ", rowCount, " rows but ", _rowHeights.size(), " heights, the last one goes on");
  BuildFinish(rowCount);
}

void GenericStraightRunnerLevelController::Unsetup(bool isQuittingGameplay) {
  // The finish line and the long floor are moved and not spawned, so they stay.
  ListUtilityZid::DestroyObjects(InstanceList);
}

void GenericStraightRunnerLevelController::BuildHeights(const LaneData& heights, int laneCount) {
  for (const std::string& cell : heights.IDList) {
    const int row = static_cast<int>(_rowHeights.size());
    _rowHeights.push_back(HeightPerQuant * ParseRowHeight(cell));
    if (!SpawnHeightFloors) continue;
    // The text of a height cell also serves as an ID: a piece of that name gives the floor for its
    // row. Without such a piece or its template, the generic floor is taken.
    const auto* piece = UseGenericHeightFloorTemplate ? nullptr : FindByID(GetPieces(), cell);
    const Ref<SceneObject> floor = Place(piece && piece->Template ? piece->Template : GenericHeightFloorTemplate,
                                         {0, UseHeightInHeightFloors ? _rowHeights.back() : 0, QuantSize * row});
    // The second argument is the row here, while pieces from cells get their lane there.
    if (const auto setupable = floor->FindInChildren<IStraightRunnerObjectSetupable>())
      setupable->Setup(0, row, laneCount);
  }
}

void GenericStraightRunnerLevelController::BuildFinish(int rowCount) {
  const float height = _rowHeights.empty() ? 0 : _rowHeights.back();
  // The end lies one step behind the start of the last row: 10 rows of 2 units start at 0 to 18
  // and end at 20.
  const float end = QuantSize * rowCount;
  const float finish = end + FinishLineUnitOffsetAfterLastContent;
  FinishLineTransform->SetPosition({0, height, finish});
  if (ShouldSpawnFloor) {
    // Rounded up so that the floors reach the finish line. With an end of 20, an offset of 5 and
    // steps of 2, three floors start at 20, 22 and 24, the finish is at 25 and the long floor goes
    // on from 26.
    const int count = CeilToInt(FinishLineUnitOffsetAfterLastContent / QuantSize);
    for (int i = 0; i < count; ++i) SpawnFloor({0, height, end + QuantSize * i});
    if (LongFloorRootTransform) LongFloorRootTransform->SetPosition({0, height, end + QuantSize * count});
  }
  // A spacing of 0 would divide by zero in PlaceSideObjects, so it means no side objects.
  if (SideObjectTemplate && SideObjectSpacing > 0) PlaceSideObjects(finish, height);
}

void GenericStraightRunnerLevelController::PlaceSideObjects(float finish, float height) {
  // Both ends count: with a finish at 25 and a spacing of 10 there are pairs at 0, 10 and 20. They
  // all stand at the height of the finish, whatever the height of their row.
  for (int i = 0; i <= FloorToInt(finish / SideObjectSpacing); ++i)
    for (const float x : {-SideX, SideX}) Place(SideObjectTemplate, {x, height, SideObjectSpacing * i});
}

// ---------------------------------------------------------------------------------------------------------- its pieces

std::vector<GenericStraightRunnerLevelController::LaneData> GenericStraightRunnerLevelController::GetLanes() const {
  if (const auto* level = LevelManager::Instance->GetLevelData<LevelDataSerializable_GenericRunnerLanes>())
    return level->Data;
  LogError("Level Controller - the current level is not written in lanes");
  return {};
}

const std::vector<GenericStraightRunnerLevelSerializableData>& GenericStraightRunnerLevelController::GetPieces() const {
  // A container replaces the controller's own list; the two are not merged.
  return LevelContainerDataSO ? LevelContainerDataSO->DataList : LevelPieceList;
}

bool GenericStraightRunnerLevelController::IsIgnored(const std::string& id) const {
  return std::find(CheckIDIgnoreList.begin(), CheckIDIgnoreList.end(), id) != CheckIDIgnoreList.end();
}

float GenericStraightRunnerLevelController::GetHeight(int row) const {
  if (_rowHeights.empty()) return 0;
  // Rows beyond the last height keep that height: with heights for 3 rows, row 5 takes the one of
  // row 2.
  return _rowHeights[std::min<std::size_t>(row, _rowHeights.size() - 1)];
}

Ref<SceneObject> GenericStraightRunnerLevelController::Place(const Ref<SceneObject>& original,
                                                             const Vector3& position) {
  // Spawn through here, since an object that is not in the list outlives Unsetup.
  InstanceList.push_back(Copy(original, position, Quaternion::Identity, LevelRootTransform));
  return InstanceList.back();
}

Ref<SceneObject> GenericStraightRunnerLevelController::SpawnFloor(const Vector3& position) {
  return Place(FloorTemplate, position);
}

Ref<SceneObject> GenericStraightRunnerLevelController::PlaceCell(const std::string& id, const Vector3& position) {
  const auto* piece = FindByID(GetPieces(), id);
  if (!piece && UseCheckIDSettings && !IsIgnored(id))
    LogAboutLevel(LogLevel::Warning, Join("Level Controller - ID \"", id, "\" not found in data list"));
  const Ref<SceneObject> instance = piece && piece->Template ? Place(piece->Template, position) : nullptr;
  // An ID without a piece still gets a floor, so an empty cell is ground to run on. A gap needs a
  // piece that has RequiresFloor off.
  if (ShouldSpawnFloor && (!piece || piece->RequiresFloor)) SpawnFloor(position);
  return instance;
}

void GenericStraightRunnerLevelController::CheckIDLevelData(
    const Ref<LevelDataSO_GenericRunnerLanes>& levelDataSO) const {
  if (!levelDataSO) return;
  levelDataSO->Initialize();  // one that was never played has no lanes yet
  std::string missing;
  int count = 0;
  // All lanes are checked, the first one too when Setup reads it as heights, so its numbers have
  // to be known or ignored IDs. An ID that is missing in three cells is counted and listed three
  // times.
  for (const LaneData& lane : levelDataSO->LevelDataSerializable.Data)
    for (const std::string& id : lane.IDList) {
      if (IsIgnored(id) || FindByID(GetPieces(), id)) continue;
      missing += Join(count++ > 0 ? ", \"" : "\"", id, "\"");
    }
  if (count == 0) {
    LogInfo("Check IDs - All IDs from levelDataSO ", levelDataSO->Name, " were found in the list.");
  } else {
    Log(LogLevel::Error, Join("IDs missing for levelDataSO ", levelDataSO->Name, ":", count, " IDs: ", missing),
        levelDataSO.Get());
  }
}
