/*
 * Runs the woodcutter's level: it builds the forest, puts the player at the start of the path with
 * the camera attached, and passes touches on to him. The level may already stand as a preview
 * behind the menu, and Setup then uses the same copy. BuildLevel also works out the start position
 * and rotation, so it has to succeed before the player or the preview camera is placed. The tool
 * controller derives the current and next tool from the level index alone.
 */
#include "Games/ZudozaRudedeveva/ZudozaRudedevevaMainController.h"

#include "Engine/Rendering/Environment.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/ThisLevel.h"

using namespace engine;

DESCRIBE(ZudozaRudedevevaLevelData, FIELDS(SkyboxMaterial, FogColor))
DESCRIBE(ZudozaRudedevevaMainToolController::ToolData, FIELDS(Template, OutlineSprite, FillSprite))
DESCRIBE(ZudozaRudedevevaMainToolController, FIELDS(_levelCountPerTool, _toolTemplateList))
DESCRIBE(ZudozaRudedevevaMainController, FIELDS(_mainToolController, _inputManager, _cameraTransform, _playerTemplate))

Ref<SceneObject> ZudozaRudedevevaMainToolController::GetToolTemplateForCurrentLevel() const {
  if (_toolTemplateList.empty()) return nullptr;
  // With 3 levels per tool and 4 tools, levels 0 to 2 get tool 0 and level 3 gets tool 1; level 12
  // would give 4 and is held at 3. The check above matters, as an empty list would make the upper
  // bound -1.
  return _toolTemplateList[std::min(ThisLevel::GetIndex() / GetLevelCountPerTool(), GetToolCount() - 1)].Template;
}

auto ZudozaRudedevevaMainToolController::GetNextUnlockingToolData() const -> const ToolData* {
  const int next = ThisLevel::GetIndex() / GetLevelCountPerTool() + 1;
  return next < GetToolCount() ? &_toolTemplateList[next] : nullptr;
}

auto ZudozaRudedevevaMainToolController::GetLastUnlockingToolData() const -> const ToolData* {
  return _toolTemplateList.empty() ? nullptr : &_toolTemplateList.back();
}

bool ZudozaRudedevevaMainToolController::IsNewItemUnlockedAfterThisLevel() const {
  const int index = ThisLevel::GetIndex();
  // With 3 levels per tool this holds at indexes 2, 5, 8 and so on while a tool is left. The index
  // > 0 test matters only at one level per tool, where it excludes the first level.
  return index > 0 && (index + 1) % GetLevelCountPerTool() == 0 && GetNextUnlockingToolData();
}

void ZudozaRudedevevaMainController::OnCreated() {
  _inputManager->OnDragPressed.AddListener({this, &Self::OnPressed});
  _inputManager->OnDragReleasedPosition.AddListener({this, &Self::OnReleased});
  _inputManager->OnDragOver.AddListener({this, &Self::OnTouchOver});
  GameplayManager::Instance->OnGameStateChanged.AddListener({this, &Self::OnGameStateChanged});
}

void ZudozaRudedevevaMainController::Setup() {
  // On failure no player is spawned, which is why the touch handlers check for one.
  if (!BuildLevel()) return;
  const Ref<SceneObject> tool = _mainToolController->GetToolTemplateForCurrentLevel();
  if (!tool) return LogError("The woodcutter has no tool");
  _playerInstance = ThisLevel::Spawn<ZudozaRudedevevaPlayerController>(_playerTemplate, _startPosition, _startRotation);
  PlaceCamera(_playerInstance->GetMyTransform());
  _playerInstance->Setup(tool);
}

void ZudozaRudedevevaMainController::Unsetup(bool) {
  // The camera hangs on the player, so it is taken off before he is let go.
  PlaceCamera(nullptr);
  if (LevelInstance) ThisLevel::Own(LevelInstance);
  // Forgetting the level makes the next BuildLevel copy the template afresh.
  LevelInstance = nullptr;
  _playerInstance = nullptr;
}

void ZudozaRudedevevaMainController::OnPressed(Vector3) {
  if (_playerInstance && GameplayManager::Instance->IsInGameplay()) _playerInstance->Press();
}

void ZudozaRudedevevaMainController::OnReleased(Vector3 releasePosition) {
  if (_playerInstance && GameplayManager::Instance->IsInGameplay())
    _playerInstance->Release(_inputManager->GetPressPosition(), releasePosition);
}

void ZudozaRudedevevaMainController::OnTouchOver() {
  // This has no check for gameplay, so the tool still comes down if the game ends during a touch.
  if (_playerInstance) _playerInstance->LowerTool();
}

void ZudozaRudedevevaMainController::OnGameStateChanged(Ref<State> last, Ref<State> current) {
  const bool showsPreview = IsState<GameStateMenu>(current) && (!last || IsState<GameStatePostOver>(last));
  if (showsPreview && BuildLevel()) PlaceCamera(nullptr, _startPosition, _startRotation);
}

bool ZudozaRudedevevaMainController::BuildLevel() {
  const Ref<SceneObject> wanted = ThisLevel::GetData<LevelDataTemplateSerializable>().Template;
  if (!LevelInstance || wanted != _levelTemplate) {
    if (LevelInstance) {
      LevelInstance->SetActive(false);  // the player must not find its path
      Destroy(LevelInstance);
    }
    _levelTemplate = wanted;
    // A missing template leaves no level, which the path check below then reports.
    LevelInstance = wanted ? Copy(wanted) : nullptr;
  }
  const auto path = LevelInstance ? LevelInstance->FindInChildren<BezierSegment3DMeshGenerator>() : nullptr;
  if (!path || path->BezierSegmentList.empty()) {
    LogError("Level ", ThisLevel::GetIndex() + 1, " has no path");
    return false;
  }
  // A level without this component keeps the sky and fog that are already set.
  if (const auto look = LevelInstance->Find<ZudozaRudedevevaLevelData>()) {
    Environment::Current().Sky = look->SkyboxMaterial;
    Environment::Current().FogColor = look->FogColor;
  }
  const RoadFrame start = path->GetFrame(0);
  _startPosition = start.Position;
  _startRotation = Quaternion::FromTo(Vector3::Forward, start.Forward);
  return true;
}

void ZudozaRudedevevaMainController::PlaceCamera(const Ref<Transform>& parent, const Vector3& position,
                                                 const Quaternion& rotation) {
  // The parent goes first, so that the local values below are measured from it; without a parent
  // they are world values.
  _cameraTransform->SetParent(parent);
  _cameraTransform->SetLocalPosition(position);
  _cameraTransform->SetLocalRotation(rotation);
}
