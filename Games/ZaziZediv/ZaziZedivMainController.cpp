/*
 * Turns the token lines of a level into cells, edges and pillars, and turns touches into events
 * about them. Generate sizes the grid, creates the objects, links cells with edges and only then
 * has the logic controller refresh the edges. What it creates goes into one list, which Clear
 * destroys. In the dragged mode a ray from the camera finds the cell under a touch; in the other
 * mode presses and releases are dropped here, and taps come in through the edges' own event.
 */
#include "Games/ZaziZediv/ZaziZedivMainController.h"

#include "Engine/Math/Random.h"
#include "Games/ZaziZediv/ZaziZedivLogicController.h"
#include "ZidFramework/Core/CameraManager.h"
#include "ZidFramework/Core/PrimaryPointer.h"
#include "ZidFramework/Core/ThisLevel.h"

using namespace engine;

DESCRIBE(LevelDataSerializable_ZaziZediv, FIELDS(GoalData, LevelData))
DESCRIBE(LevelDataSO_ZaziZediv, FIELDS(LevelDataSerializable))
DESCRIBE(ZaziZedivMainController,
         FIELDS(GridController, LogicController, VisualController, InputManager, CellTemplate, EdgeTemplate,
                PillarTemplate, TopYTransform, CellSize, WallPrefix, InvisibleSuffix, GatePrefix, GateOpenedSuffix,
                GateClosedSuffix, CellEmptyID, CastDistance, CastLayerMask, CurrentGameplayMode, DebugLevelData),
         OPERATIONS(GenerateWithCustomLevel, Clear))

void LevelDataSerializable_ZaziZediv::RemoveTabsFromTextInputs() {
  LevelData.RemoveTabsFromTextInputs();
  GoalData.RemoveTabsFromTextInputs();
}

void LevelDataSerializable_ZaziZediv::ReplaceTabsWithSeparatorToken() {
  LevelData.ReplaceTabsWithSeparatorToken();
  GoalData.ReplaceTabsWithSeparatorToken();
}

void LevelDataSerializable_ZaziZediv::ConvertStringsToData() {
  RemoveTabsFromTextInputs();
  ParseData();
}

void LevelDataSerializable_ZaziZediv::ParseData() {
  LevelData.ParseLevelData();
  GoalData.ParseLevelData();
}

void LevelDataSO_ZaziZediv::OnLoaded() {
  // The start grid's list alone decides: if it already holds lines, neither text is parsed again.
  if (LevelDataSerializable.LevelData.DataList.empty()) LevelDataSerializable.ConvertStringsToData();
}

// ------------------------------------------------------------------------------------------------------------ building

void ZaziZedivMainController::Setup() { Generate(ThisLevel::GetData<LevelDataSerializable_ZaziZediv>()); }

void ZaziZedivMainController::Generate(const LevelDataSerializable_ZaziZediv& level) {
  const std::vector<StringListData>& lines = level.LevelData.DataList;
  int width = 0;
  // Edges stand on both sides of a cell, so 3 cells need 7 tokens, and 7 / 2 = 3. With 6 tokens
  // the width is 3 as well, and the loops below then find the seventh column missing.
  for (const StringListData& line : lines) width = std::max(width, static_cast<int>(line.IDList.size()) / 2);
  const int height = static_cast<int>(lines.size()) / 2;
  GridController->Initialize(width, height);

  bool isComplete = true;
  for (int line = 0; line <= 2 * height; ++line)
    for (int column = 0; column <= 2 * width; ++column) {
      const bool isWritten = line < std::ssize(lines) && column < std::ssize(lines[line].IDList);
      isComplete &= isWritten;
      // Odd line and odd column make a cell, one odd and one even make an edge. Where both are
      // even lies a corner: its token isn't read, but it must be there for the grid to count as
      // complete.
      if (line % 2 == 1 && column % 2 == 1) AddCell(isWritten ? lines[line].IDList[column] : CellEmptyID, column, line);
      if (line % 2 != column % 2) AddEdge(isWritten ? lines[line].IDList[column] : WallPrefix, column, line);
    }
  if (!isComplete)
    LogError("The level's grid is no whole rectangle: walls and empty cells stand in for what is missing");
  LinkCellsAndEdges();
  LogicController->RefreshEdges();
}

Ref<SceneObject> ZaziZedivMainController::Place(const Ref<SceneObject>& original, int column, int line, float degrees) {
  // Columns lie half a cell apart, with the middle one at TopYTransform: for 3 cells of size 1,
  // columns 0, 3 and 6 get x offsets of -1.5, 0 and 1.5. Lines run downwards.
  const Vector3 offset = Vector3(column - GridController->GetWidth(), -line, 0) * (CellSize / 2);
  return _instanceList.emplace_back(
      Copy(original, TopYTransform->GetPosition() + offset, Quaternion::Euler(0, 0, degrees), &GetTransform()));
}

void ZaziZedivMainController::AddCell(const std::string& token, int column, int line) {
  const int x = column / 2, y = line / 2;
  const Ref<ZaziZedivCell> cell = Place(CellTemplate, column, line)->Find<ZaziZedivCell>();
  cell->GetObject().Name += Join("_", x, "_", y);
  cell->GridPosition = {x, y};
  cell->SetCanBecomeEmpty(y > 0);
  cell->SetSubstanceID(token == CellEmptyID ? "" : token);
  GridController->Cells[x][y] = cell;
}

void ZaziZedivMainController::AddEdge(const std::string& token, int column, int line) {
  const int x = column / 2, y = line / 2, lastColumn = 2 * GridController->GetWidth();
  const bool isHorizontal = line % 2 == 0, isVisible = !token.ends_with(InvisibleSuffix);
  bool isGate = !token.starts_with(WallPrefix);
  // A gate joins two cells, and an edge on the border has a cell on one side only.
  if (isGate && (line == 0 || column == 0 || column == lastColumn || line == 2 * GridController->GetHeight())) {
    LogError("The gate in line ", line + 1, " of the level's grid lies on its border: a wall stands in");
    isGate = false;
  }
  // A gate whose token ends in neither state's suffix is opened by chance, about half the time, so
  // the same level can start differently from one build to the next.
  const bool isOpened =
      isGate && !token.ends_with(GateClosedSuffix) && (token.ends_with(GateOpenedSuffix) || Random::Value() > 0.5f);

  const Ref<ZaziZedivEdge> edge = Place(EdgeTemplate, column, line, isHorizontal ? 90 : 0)->Find<ZaziZedivEdge>();
  edge->Initialize(isVisible, isGate, isOpened, isHorizontal, {x, y}, !IsDragged(), !IsDragged(), IsDragged());
  edge->GetObject().Name += Join("_", x, "_", y);
  edge->OnEdgeButtonPressed.AddListener({this, &ZaziZedivMainController::OnEdgeButtonPressedListener});
  GridController->Edges[column][line] = edge;

  if (!isVisible) return;
  const int alongX = isHorizontal ? 1 : 0, alongY = 1 - alongX;
  // A pillar goes to the edge's left or upper end. Edges at the right side get a second one at the
  // other end: for 3 cells, the horizontal edge in column 5 has pillars at columns 4 and 6, the
  // one in column 3 only at 2.
  Place(PillarTemplate, column - alongX, line - alongY);
  if (column >= lastColumn - 1) Place(PillarTemplate, column + alongX, line + alongY);
}

void ZaziZedivMainController::LinkCellsAndEdges() {
  const ZaziZedivGridController& grid = *GridController;
  for (int x = 0; x < grid.GetWidth(); ++x)
    for (int y = 0; y < grid.GetHeight(); ++y) {
      const Ref<ZaziZedivCell> cell = grid.GetCell(x, y);
      const auto right = grid.GetEdge(2 * x + 2, 2 * y + 1), up = grid.GetEdge(2 * x + 1, 2 * y);
      const auto left = grid.GetEdge(2 * x, 2 * y + 1), down = grid.GetEdge(2 * x + 1, 2 * y + 2);
      cell->EdgeList = {right, up, left, down};
      right->LeftUpCell = down->LeftUpCell = up->RightDownCell = left->RightDownCell = cell;
    }
}

void ZaziZedivMainController::Clear() {
  // The list is emptied before the first object goes, so nothing run by a Destroy can find these
  // objects in it.
  for (const Ref<SceneObject>& object : std::exchange(_instanceList, {})) Destroy(object);
}

// ------------------------------------------------------------------------------------------------------------- touches

void ZaziZedivMainController::OnEnabled() {
  if (!InputManager) return;
  InputManager->OnDragPressed.AddListener({this, &Self::OnPressed});
  InputManager->OnDragReleasedPosition.AddListener({this, &Self::OnReleased});
  InputManager->OnDragOver.AddListener({this, &Self::OnTouchOver});
}

void ZaziZedivMainController::OnDisabled() {
  if (!InputManager) return;
  InputManager->OnDragPressed.RemoveListener({this, &Self::OnPressed});
  InputManager->OnDragReleasedPosition.RemoveListener({this, &Self::OnReleased});
  InputManager->OnDragOver.RemoveListener({this, &Self::OnTouchOver});
}

Ref<ZaziZedivCell> ZaziZedivMainController::GetCellFromScreenSpacePosition(const Vector3& position) const {
  const Ray ray = CameraManager::Instance->Camera->ScreenToRay(Vector2(position));
  return OwnerOf<ZaziZedivCell>(Physics::Raycast(ray, CastDistance, CastLayerMask, Triggers::Ignore));
}

void ZaziZedivMainController::OnPressed(const Vector3& position) {
  if (!IsDragged()) return;
  if (const Ref<ZaziZedivCell> cell = GetCellFromScreenSpacePosition(position)) OnCellPressed.Invoke(cell);
}

void ZaziZedivMainController::OnReleased(const Vector3& position) {
  if (!IsDragged()) return;
  const Vector3 point = CameraManager::Instance->GetZ0WorldPosition(position);
  // A release is passed on even with no cell under it, so that a press can end wherever the finger
  // lifts.
  OnCellReleased.Invoke(GetCellFromScreenSpacePosition(position), point);
}

void ZaziZedivMainController::OnTouchOver() { LogicController->OnPressBrokenOff(); }
