/*
 * Holds the juice table, the cells, the walls and gates between them, and the animated fills. The
 * table answers colour and mixing questions from its list, and questions about ingredients from a
 * map built when it is enabled. A cell recolours itself through its own event, so it follows its
 * juice only while enabled. Edges keep their state and turn their display, but leave it to their
 * callers when juice flows. A fill reads its position and rotation once, on being enabled, so it
 * must already stand in its cell by then.
 */
#include "Games/ZaziZediv/ZaziZedivGrid.h"

#include "Engine/Rendering/Lines.h"
#include "Games/ZaziZediv/ZaziZedivMainController.h"
#include "ZidFramework/Core/Lists.h"
#include "ZidFramework/Play/Motions.h"

using namespace engine;

DESCRIBE(ZaziZedivVisualController::VisualData, FIELDS(ID, CombiningIDPair, Color))
DESCRIBE(ZaziZedivVisualController, FIELDS(InvalidIDColor, EmptyIDColor, VisualDataList, LogWarningForColorMix))
DESCRIBE(ZaziZedivCell, FIELDS(MyTransform, NonSourceSpriteRenderer, NonSourceSpriteMaskRoot, NonSourceRoot,
                               SourceSpriteRenderer, SourceRoot, SourceSpriteMaskRoot, GridPosition, _canBecomeEmpty,
                               OnSubstanceIDChanged, _substanceID, EdgeList))
DESCRIBE(ZaziZedivEdge,
         FIELDS(MyTransform, VisibleRoot, SolidWallRoot, GateWallRoot, EdgeViewRoot, MidRoot, DisplayRotationTransform,
                GridPosition, _isHorizontal, _isGate, _isOpened, _isEdgeCurrentlyOpened, _edgeState, LeftUpCell,
                RightDownCell, RotationTime, RotationCurve),
         OPERATIONS(InvokeOnEdgeButtonPressed))
DESCRIBE(ZaziZedivGridController)
DESCRIBE(ZaziZedivFill,
         FIELDS(_scaleTransform, _spriteRenderer, _spriteMask, _spriteMaskTransform, _spriteTransform, _isScaleUp,
                _scaleTime, _scaleCurve, _startScaleValue, _endScaleValue, DestroyOnScaleFinish),
         OPERATIONS(StartScalingUp, StartScalingDown))

// -------------------------------------------------------------------------------------------------------------- juices

void ZaziZedivVisualController::OnEnabled() {
  // The map is built only once. Later edits of the list would reach GetColorForID, which reads the
  // list, but not IsMixed, which reads the map.
  if (!_idToVisualDataDict.empty()) return;
  for (const VisualData& data : VisualDataList)
    if (!_idToVisualDataDict.emplace(data.ID, data).second) LogError("The juice \"", data.ID, "\" is listed twice");
}

Color ZaziZedivVisualController::GetColorForID(const std::string& id) const {
  if (id.empty()) return EmptyIDColor;
  const auto data = std::ranges::find(VisualDataList, id, &VisualData::ID);
  if (data != VisualDataList.end()) return data->Color;
  LogError("VisualController.GetColorForID: Invalid ID \"", id, "\"");
  return InvalidIDColor;
}

// The order of the two ids doesn't matter, and the first matching entry wins. Both must be filled:
// two empty ids would match the empty pair of a basic juice and return its ID.
std::string ZaziZedivVisualController::GetMixedID(const std::string& id1, const std::string& id2) const {
  for (const VisualData& data : VisualDataList) {
    const StringPair& pair = data.CombiningIDPair;
    if ((pair.Key == id1 && pair.Value == id2) || (pair.Key == id2 && pair.Value == id1)) return data.ID;
  }
  if (LogWarningForColorMix)
    LogWarning("VisualController.GetColorMixByIDs: ID pair not found for ids \"", id1, ", ", id2, "\"");
  return "";
}

Color ZaziZedivVisualController::GetMixedIDColor(const std::string& id1, const std::string& id2) const {
  return GetColorForID(GetMixedID(id1, id2));
}

bool ZaziZedivVisualController::IsMixed(const std::string& id) const {
  const auto entry = _idToVisualDataDict.find(id);
  // An unknown id counts as not mixed, and so passes for a basic juice.
  return entry != _idToVisualDataDict.end() && entry->second.IsCombineResult();
}

std::vector<std::string> ZaziZedivVisualController::GetIngredients(const std::string& id) const {
  constexpr std::size_t kMostIngredients = 1000;
  std::vector<std::string> queue{id};
  // The queue grows while it is read, hence the index instead of an iterator. If C is made of A
  // and B, and D of C and A, then D gives D, C, A, A, B.
  for (std::size_t i = 0; i < queue.size(); ++i) {
    if (!IsMixed(queue[i])) continue;
    // A juice that is among its own ingredients would keep the queue growing for ever, so the
    // search gives up past the limit.
    if (queue.size() > kMostIngredients) {
      LogError("The juice \"", id, "\" is mixed from itself");
      return {id};
    }
    // This refers into the map and not into the queue, so it stays valid while the queue grows.
    const StringPair& pair = _idToVisualDataDict.at(queue[i]).CombiningIDPair;
    queue.insert(queue.end(), {pair.Key, pair.Value});
  }
  return queue;
}

std::vector<std::string> ZaziZedivVisualController::GetBasicColors(const std::string& id) const {
  std::vector<std::string> juices = GetIngredients(id);
  // Repetitions stay, because callers count them as units: the D above leaves A, A, B. For a juice
  // mixed from itself nothing is left, as its lone id is erased too.
  std::erase_if(juices, [this](const std::string& juice) { return IsMixed(juice); });
  return juices;
}

bool ZaziZedivVisualController::IsPartOf(const std::string& part, const std::string& whole) const {
  return std::ranges::count(GetIngredients(whole), part) > 0;
}

Color ZaziZedivVisualController::GetColorMix(const std::string& id1, const std::string& id2) const {
  const auto [hue1, saturation1, value1] = GetColorForID(id1).ToHsv();
  const auto [hue2, saturation2, value2] = GetColorForID(id2).ToHsv();
  const float apart = std::abs(hue2 - hue1);
  return Color::FromHsv(std::max(apart, 1 - apart), (saturation1 + saturation2) / 2, (value1 + value2) / 2);
}

// --------------------------------------------------------------------------------------------------------------- cells

void ZaziZedivCell::OnEnabled() { OnSubstanceIDChanged.AddListener({this, &Self::OnSubstanceIDChangedListener}); }
void ZaziZedivCell::OnDisabled() { OnSubstanceIDChanged.RemoveListener({this, &Self::OnSubstanceIDChangedListener}); }

void ZaziZedivCell::SetCanBecomeEmpty(bool value) {
  _canBecomeEmpty = value;
  // One flag picks which of the two looks is shown, so they are never both active after this call.
  SourceRoot->SetActive(!value);
  NonSourceRoot->SetActive(value);
}

void ZaziZedivCell::SetSubstanceID(const std::string& id) {
  _substanceID = id;
  // Fires even if the id is the same as before, which also repaints the cell.
  OnSubstanceIDChanged.Invoke(id);
}

void ZaziZedivCell::OnSubstanceIDChangedListener(const std::string& id) {
  const Color color = ZaziZedivMainController::Instance->VisualController->GetColorForID(id);
  if (SourceSpriteRenderer) SourceSpriteRenderer->Color = color;
  if (NonSourceSpriteRenderer) NonSourceSpriteRenderer->Color = color;
  // A fully transparent colour, such as the default one for an empty id, hides the juice
  // altogether.
  SourceSpriteMaskRoot->SetActive(color.a > 0);
  NonSourceSpriteMaskRoot->SetActive(color.a > 0);
}

// --------------------------------------------------------------------------------------------------------------- edges

void ZaziZedivEdge::SetOpened(bool value) {
  // A wall ignores the call and keeps its old value, so _isGate has to be right beforehand.
  if (_isGate) _isOpened = value;
}

void ZaziZedivEdge::SetState(ZaziZedivEdgeStateType state) {
  _edgeState = state;
  OnEdgeStateChanged.Invoke(state);
}

Ref<ZaziZedivCell> ZaziZedivEdge::GetOtherCell(const Ref<ZaziZedivCell>& cell) const {
  // Expects one of the edge's own two cells, as any other also yields LeftUpCell. The result can
  // be null where an edge has a cell on one side only.
  return cell == LeftUpCell ? RightDownCell : LeftUpCell;
}

void ZaziZedivEdge::SetEdgeOpened(bool value) {
  // This is the passing mark that a press sets and clears. It is separate from _isOpened, the
  // lasting position of the gate.
  _isEdgeCurrentlyOpened = value;
  MidRoot->SetActive(!value);
}

void ZaziZedivEdge::Initialize(bool isVisible, bool isGate, bool isOpened, bool isHorizontal, Vector2Int gridPosition,
                               bool showEdgeDisplay, bool, bool showMidIfGate) {
  GridPosition = gridPosition;
  VisibleRoot->SetActive(isVisible);
  EdgeViewRoot->SetActive(showEdgeDisplay);
  _isGate = isGate;
  SolidWallRoot->SetActive(!isGate);
  GateWallRoot->SetActive(isGate);
  // Written directly, since SetEdgeOpened(false) would show MidRoot even on a wall.
  _isEdgeCurrentlyOpened = false;
  MidRoot->SetActive(showMidIfGate && isGate);
  // Must follow the assignment of _isGate, which SetOpened checks.
  SetOpened(isOpened);
  _isHorizontal = isHorizontal;
  if (!isGate) SetState(ZaziZedivEdgeStateType::None);
}

void ZaziZedivEdge::RotateToDirection(ZaziZedivCell::Direction2D direction) {
  // Relies on the order of Direction2D: Right is 0 degrees, Up 90, Left 180 and Down 270.
  DisplayRotationTransform->SetRotation(Quaternion::Euler(0, 0, 90 * static_cast<float>(direction)));
}

void ZaziZedivEdge::RotateToConnectingCells() {
  RotateToDirection(_isHorizontal ? ZaziZedivCell::Up : ZaziZedivCell::Right);
}

void ZaziZedivEdge::RotateByIsOpened() {
  // An open gate points across the edge and a closed one along it. A horizontal edge lies between
  // an upper and a lower cell, so open means Up there, and Right on a vertical edge.
  RotateToDirection(_isHorizontal == IsOpened() ? ZaziZedivCell::Up : ZaziZedivCell::Right);
}

void ZaziZedivEdge::RotateTimed(Callback<> onDone) {
  // There is room for one callback only, so a turn should end before the next begins.
  _onRotateDone = std::move(onDone);
  StartRoutine(RotateCRT());
}

Routine ZaziZedivEdge::RotateCRT() {
  const Quaternion start = DisplayRotationTransform->GetRotation();
  co_await Glide(RotationTime, RotationCurve, 0, 90.f, [&](float degrees) {
    // Each step turns from the starting rotation and not from the last step, so that errors don't
    // add up.
    DisplayRotationTransform->SetRotation(start * Quaternion::Euler(0, 0, degrees));
  });
  // The field is emptied before the call, so the callback may itself start another turn and store
  // a new one.
  if (const auto done = std::exchange(_onRotateDone, std::nullopt)) (*done)();
}

// ------------------------------------------------------------------------------------------------------------ the grid

void ZaziZedivGridController::Initialize(int width, int height) {
  Cells.assign(width, std::vector<Ref<ZaziZedivCell>>(height));
  // A slot for each cell and for each line between and around them: 3 by 4 cells need 7 by 9.
  Edges.assign(2 * width + 1, std::vector<Ref<ZaziZedivEdge>>(2 * height + 1));
}

Ref<ZaziZedivCell> ZaziZedivGridController::GetCell(int x, int y) const {
  if (x < 0 || y < 0 || x >= GetWidth() || y >= GetHeight()) return nullptr;
  return Cells[x][y];
}

Ref<ZaziZedivEdge> ZaziZedivGridController::GetEdge(int x, int y) const {
  // Slots of corners and cells hold null as well, so callers must check even inside the grid.
  if (!HasIndex(Edges, x) || !HasIndex(Edges[x], y)) return nullptr;
  return Edges[x][y];
}

// --------------------------------------------------------------------------------------------------------------- fills

void ZaziZedivFill::OnEnabled() {
  _cellSize = ZaziZedivMainController::Instance->CellSize;
  _cellPositionCenter = Vector2(GetTransform().GetPosition());
  // An odd number of quarter turns lays the fill on its side: 270 gives 3, so true, and 180 gives
  // 2, so false. The test is against 0 because -90 leaves a remainder of -1.
  _isRotated90 = RoundToInt(GetTransform().GetEuler().z / 90) % 2 != 0;
}

void ZaziZedivFill::SetSortingOrders(int order) {
  _spriteRenderer->SortingOrder = order;
  _spriteMask->FrontOrder = order + 1;
  _spriteMask->BackOrder = order - 1;
}

void ZaziZedivFill::StartScaling(bool isScaleUp) {
  _isScaleUp = isScaleUp;
  StartRoutine(ScaleCRT());
}

Routine ZaziZedivFill::ScaleCRT() {
  const float from = _isScaleUp ? _startScaleValue : _endScaleValue,
              to = _isScaleUp ? _endScaleValue : _startScaleValue;
  co_await Glide(_scaleTime, _scaleCurve, from, to, [this](float scale) {
    _scaleTransform->SetLocalScale({scale, scale, scale});
    // The mask is worked out from the sprite's place in the world, so it has to follow each change
    // of scale.
    UpdateMaskScale();
  });
  if (DestroyOnScaleFinish) Destroy(&GetObject());
}

void ZaziZedivFill::UpdateMaskScale() {
  const Vector3 middle = _spriteTransform->GetPosition();
  // The sprite's half width in world units, used both ways. In a cell of size 1 around 0, a sprite
  // with its middle at x = 0.5 and a reach of 0.75 spans -0.25 to 1.25. It is cut to -0.25 to 0.5,
  // which makes the mask 0.75 wide with its middle at 0.125.
  const float reach = Distance(_spriteTransform->ToWorldPoint({0.5f, 0, 0}), middle), half = _cellSize / 2;
  const auto inCell = [&](float place, float center) { return Clamp(place, center - half, center + half); };
  const float left = inCell(middle.x - reach, _cellPositionCenter.x),
              right = inCell(middle.x + reach, _cellPositionCenter.x);
  const float bottom = inCell(middle.y - reach, _cellPositionCenter.y),
              top = inCell(middle.y + reach, _cellPositionCenter.y);
  const float width = right - left, height = top - bottom;
  // On a fill that lies on its side, the local x axis runs along the world's y, so the two sizes
  // change places.
  _spriteMaskTransform->SetLocalScale(_isRotated90 ? Vector3(height, width, 1) : Vector3(width, height, 1));
  _spriteMaskTransform->SetPosition({(left + right) / 2, (bottom + top) / 2, _spriteMaskTransform->GetPosition().z});
}

void ZaziZedivFill::GizmosDrawSquare(float left, float right, float up, float down, float z, const Color& color) {
  Lines::Color = color;
  Lines::Box({(left + right) / 2, (up + down) / 2, z}, {right - left, up - down, 0});
}
