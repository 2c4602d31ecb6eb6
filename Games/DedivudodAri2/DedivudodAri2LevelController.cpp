#include "Games/DedivudodAri2/DedivudodAri2LevelController.h"

#include "Engine/Platform/Log.h"
#include "Engine/Scene/Scene.h"
#include "Games/DedivudodAri2/LevelDataSO_DedivudodAri2.h"
#include "ZidFramework/Core/Levels.h"
#include "ZidFramework/Core/Utilities.h"

using namespace engine;

DESCRIBE(DedivudodAri2ColorData, FIELDS(ID, Color, Material))
DESCRIBE(DedivudodAri2LevelController,
         FIELDS(MeshGenerator, ColorDataList, UseColors, AlwaysGenerateMesh, SpawnWidth, LevelPieceList))

namespace {

// Evenly from 0 to 1; a single one stands in the middle of the road, or at its start.
float ShareOf(std::size_t index, std::size_t count, float whenSingle) {
  return count > 1 ? static_cast<float>(index) / static_cast<float>(count - 1) : whenSingle;
}

template <class Record>
const Record* FindByID(const std::vector<Record>& records, const std::string& id) {
  for (const Record& record : records)
    if (record.ID == id) return &record;
  return nullptr;
}

}  // namespace

const DedivudodAri2ColorData* DedivudodAri2LevelController::GetColorDataByID(const std::string& id) const {
  return FindByID(ColorDataList, id);
}

void DedivudodAri2LevelController::Setup() {
  auto* level = LevelManager::Instance->GetLevelData<LevelDataSerializable_DedivudodAri2>();
  if (!level) {
    LogError("The current level is not one of a curve road.");
    return;
  }
  Unsetup(false);  // a reset from a win screen leaves the level standing
  level->ConvertStringsToData();
  BuildRoad(level->Template);
  for (std::size_t lane = 0; lane < level->Data.size(); ++lane) {
    const float offset = (ShareOf(lane, level->Data.size(), 0.5f) - 0.5f) * SpawnWidth;
    const std::vector<std::string>& cells = level->Data[lane].IDList;
    for (std::size_t cell = 0; cell < cells.size(); ++cell) Place(cells[cell], ShareOf(cell, cells.size(), 0), offset);
  }
}

void DedivudodAri2LevelController::BuildRoad(const Ref<SceneObject>& roadTemplate) {
  if (roadTemplate) {
    LevelInstance = Copy(roadTemplate);
    if (const auto road = LevelInstance->FindInChildren<BezierSegment3DMeshGenerator>()) {
      _sceneRoad = MeshGenerator;
      if (_sceneRoad) _sceneRoad->GetObject().SetActive(false);
      MeshGenerator = road;
    }
  }
  if (AlwaysGenerateMesh || !MeshGenerator->HasGeneratedMesh) {
    MeshGenerator->DestroyMesh();
    MeshGenerator->GenerateMesh();
  }
}

void DedivudodAri2LevelController::Place(const std::string& cell, float t, float offset) {
  const std::size_t mark = UseColors ? cell.find('_') : std::string::npos;
  const auto* piece = FindByID(LevelPieceList, cell.substr(0, mark));
  if (!piece || !piece->Template) return;

  Vector3 normal, forward;
  const Vector3 center = GetPositionForwardNormalForT(t, normal, forward);
  const Vector3 side = Cross(normal, forward).Normalized();
  const Ref<SceneObject> instance =
      Copy(piece->Template, center + side * offset, Quaternion::LookRotation(forward, normal));
  InstanceList.push_back(instance);
  if (const auto colored = instance->Find<IDedivudodAri2ColorDataSetupable>()) {
    const std::string colorID =
        mark == std::string::npos ? "" : cell.substr(mark + 1, cell.find('_', mark + 1) - mark - 1);
    if (const DedivudodAri2ColorData* color = GetColorDataByID(colorID)) {
      colored->Setup(*color);
    } else {
      LogError("The level's cell \"", cell, "\" names no colour that exists.");
    }
  }
}

void DedivudodAri2LevelController::Unsetup(bool isQuittingGameplay) {
  if (LevelInstance) Destroy(LevelInstance);
  if (_sceneRoad) {
    _sceneRoad->GetObject().SetActive(true);
    MeshGenerator = std::exchange(_sceneRoad, nullptr);
  }
  ListUtilityZid::DestroyObjects(InstanceList);
}
