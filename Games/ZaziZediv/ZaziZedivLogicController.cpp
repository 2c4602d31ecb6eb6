/*
 * Carries out the player's moves: a press marks the ways that juice can take, a release pours
 * along one of them, and a tap on a gate turns it or lets juice through. Each move runs as a
 * routine with CanUseInput off, so that moves never overlap, and ends by testing the grid against
 * the goal. Both kinds share FlowCRT, which changes the cells, and RefreshEdges, which derives the
 * state of the gates from the cells beside them. A drag can win or lose the level, a tap only win
 * it. Setup must come first, because the goal decides which juices may mix.
 */
#include "Games/ZaziZediv/ZaziZedivLogicController.h"

#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/ThisLevel.h"

using namespace engine;

DESCRIBE(ZaziZedivLogicController,
         FIELDS(MainController, FillTemplate, IsChainingAllowed, CanGoUpwards, LogWarningForColorMix,
                TimeDelayBeforeGameEnd, CanUseInput, OnLiquidMoved, OnLiquidMixed))

namespace {

using GateState = ZaziZedivEdgeStateType;

// The two diagonals split the plane into four quarters. A drag of (1, 3) is Up, (-3, 1) is Left
// and (1, -3) is Down. No movement at all counts as Right.
ZaziZedivCell::Direction2D DirectionOfDrag(const Vector3& way) {
  if (way.y > way.x && way.y >= -way.x) return ZaziZedivCell::Up;
  if (way.y < -way.x) return way.y >= way.x ? ZaziZedivCell::Left : ZaziZedivCell::Down;
  return ZaziZedivCell::Right;
}

}  // namespace

void ZaziZedivLogicController::OnEnabled() {
  MainController->OnEdgeButtonPressed.AddListener({this, &Self::OnEdgeButtonPressed});
  MainController->OnCellPressed.AddListener({this, &Self::OnCellPressed});
  MainController->OnCellReleased.AddListener({this, &Self::OnCellReleased});
}

void ZaziZedivLogicController::OnDisabled() {
  // The main controller may already be gone when this is disabled, and its events with it.
  if (!MainController) return;
  MainController->OnEdgeButtonPressed.RemoveListener({this, &Self::OnEdgeButtonPressed});
  MainController->OnCellPressed.RemoveListener({this, &Self::OnCellPressed});
  MainController->OnCellReleased.RemoveListener({this, &Self::OnCellReleased});
}

void ZaziZedivLogicController::Setup() {
  CanUseInput = true;
  _wasPressedCellValid = _isWaitingForAction = false;
  _goalData = ThisLevel::GetData<LevelDataSerializable_ZaziZediv>().GoalData;
  _goalDataIDsHashset.clear();
  _goalIDCountDict.clear();
  for (const StringListData& line : _goalData.DataList)
    for (const std::string& juice : line.IDList) {
      _goalDataIDsHashset.insert(juice);
      // The goal is also counted in basic juices, so one unit of a mix of A and B adds one to
      // each.
      for (const std::string& basic : GetTable().GetBasicColors(juice)) {
        auto units = std::ranges::find(_goalIDCountDict, basic, &std::pair<std::string, int>::first);
        if (units == _goalIDCountDict.end()) units = _goalIDCountDict.emplace(units, basic, 0);
        ++units->second;
      }
    }
}

void ZaziZedivLogicController::Stop() {
  CanUseInput = false;
  // A routine stopped in mid flow never reaches its own cleanup, so its fills are removed right
  // after.
  StopAllRoutines();
  ClearInstances();
}

void ZaziZedivLogicController::ClearInstances() {
  // The list is emptied before the fills are destroyed, so no reference to a destroyed one stays
  // in it.
  for (const Ref<SceneObject>& fill : std::exchange(_instanceList, {})) Destroy(fill);
}

// --------------------------------------------------------------------------------------------------------------- drags

bool ZaziZedivLogicController::CanDrag(const Ref<ZaziZedivCell>& cell, int direction) const {
  // Expects a cell with juice in it. Walls are not ruled out here, so callers check IsGate
  // themselves.
  const ZaziZedivEdge& edge = *cell->EdgeList[direction];
  const Ref<ZaziZedivCell> other = edge.GetOtherCell(cell);
  if (!other || other->GetSubstanceID() == cell->GetSubstanceID()) return false;
  // Two juices may meet only if what they make is itself a juice of the goal.
  if (!other->IsEmpty() && !_goalDataIDsHashset.contains(GetMix(edge))) return false;
  // Upward needs the setting, and a source above takes nothing in.
  if (direction == ZaziZedivCell::Up) return CanGoUpwards && other->CanBecomeEmpty();
  // A source may pour down into an empty cell but not mix with a full one, since mixing changes
  // both sides. To the left and right there is no further condition.
  return direction != ZaziZedivCell::Down || cell->CanBecomeEmpty() || other->IsEmpty();
}

void ZaziZedivLogicController::OnCellPressed(const Ref<ZaziZedivCell>& cell) {
  if (!CanUseInput) return;
  _pressedCell = cell;
  for (int direction = 0; direction < 4 && !cell->IsEmpty(); ++direction) {
    if (!CanDrag(cell, direction)) continue;
    cell->EdgeList[direction]->SetEdgeOpened(true);
    // Stays false if no way opened, and then the release does nothing but close the press.
    _wasPressedCellValid = true;
  }
  OnCellPressedInteraction.Invoke(!cell->IsEmpty());
}

void ZaziZedivLogicController::OnCellReleased(const Ref<ZaziZedivCell>& releaseCell, const Vector3& releasePosition) {
  if (!CanUseInput) return;
  // A release over the pressed cell itself is no drag.
  if (_wasPressedCellValid && _pressedCell && releaseCell != _pressedCell) {
    // Only the direction counts, not how far the drag went: a release three cells to the right
    // still pours into the next cell.
    const Ref<ZaziZedivEdge> edge =
        _pressedCell->EdgeList[DirectionOfDrag(releasePosition - _pressedCell->MyTransform->GetPosition())];
    // The mark was set by the press, so the rules of CanDrag hold here without being asked again.
    if (edge->IsEdgeCurrentlyOpened() && edge->IsGate()) {
      CanUseInput = false;
      OnCellReleasedInteraction.Invoke(true);
      StartRoutine(DragMoveCRT(edge));
      // The press stays open while the juice flows, and DragMoveCRT closes it afterwards.
      return;
    }
  }
  ClosePress();
  OnCellReleasedInteraction.Invoke(false);
}

void ZaziZedivLogicController::OnPressBrokenOff() {
  // With input off a move may be under way, and its routine closes the press itself.
  if (!CanUseInput || !_pressedCell) return;
  ClosePress();
  OnCellReleasedInteraction.Invoke(false);
}

void ZaziZedivLogicController::ClosePress() {
  if (_wasPressedCellValid && _pressedCell)
    for (const Ref<ZaziZedivEdge>& edge : _pressedCell->EdgeList) edge->SetEdgeOpened(false);
  _wasPressedCellValid = false;
  _pressedCell = nullptr;
}

// The edge is taken by value, since the routine outlives the call that started it and a reference
// could dangle.
Routine ZaziZedivLogicController::DragMoveCRT(Ref<ZaziZedivEdge> edge) {
  co_await FlowCRT(edge);
  RefreshEdges();
  ClosePress();
  const bool isWon = IsGridStateMatchingGoal();
  // A won grid is not asked whether it is unwinnable, because a finished one may well have no drag
  // left.
  CanUseInput = !isWon && !IsGridStateUnwinnable();
  if (!CanUseInput) EndLevel(isWon);
}

// ------------------------------------------------------------------------------------------------------- taps on gates

void ZaziZedivLogicController::OnEdgeButtonPressed(const Ref<ZaziZedivEdge>& edge) {
  if (!CanUseInput || !edge->IsGate()) return;
  CanUseInput = false;
  StartRoutine(ProcessMoveCRT(edge));
}

Routine ZaziZedivLogicController::ProcessMoveCRT(Ref<ZaziZedivEdge> edge) {
  std::vector<Ref<ZaziZedivEdge>> done;
  // No gate is handled twice in one chain, so a ring of open gates can't run for ever. This also
  // ends the loop when chaining is off, as edge then stays the same.
  while (edge && std::ranges::count(done, edge) == 0) {
    done.push_back(edge);
    // Noted before the move, which changes both the state and which cell is empty.
    const TransitionData step{edge, edge->GetState(),
                              edge->LeftUpCell->IsEmpty() ? edge->LeftUpCell : edge->RightDownCell};
    co_await ProcessEdgeCRT(edge);
    if (IsChainingAllowed) edge = FindNextGate(step);
  }
  CanUseInput = !IsGridStateMatchingGoal();
  if (!CanUseInput) EndLevel(true);
}

Ref<ZaziZedivEdge> ZaziZedivLogicController::FindNextGate(const TransitionData& done) {
  const ZaziZedivCell &first = *done.Edge->LeftUpCell, &second = *done.Edge->RightDownCell;
  // After a mere turn, or with both sides empty, there is no juice to follow.
  if (done.PreviousEdgeState == GateState::Circle || (first.IsEmpty() && second.IsEmpty())) return nullptr;
  // Two full cells mean that juices mixed, which ends the chain, unless the upper one is in the
  // top row: a source stays full after pouring.
  if (!first.IsEmpty() && !second.IsEmpty() && first.GridPosition.y > 0) return nullptr;
  Ref<ZaziZedivEdge> next;
  // Looks on from the cell that has just been filled, for an open gate with an empty cell behind
  // it.
  for (const Ref<ZaziZedivEdge>& edge : done.PreviousEmptyCell->EdgeList) {
    if (edge == done.Edge || !edge->IsOpened() || !edge->GetOtherCell(done.PreviousEmptyCell)->IsEmpty()) continue;
    if (next) return nullptr;  // at a fork the player decides
    next = edge;
  }
  return next;
}

// With both sides empty the gate turns, and with juice only in the first cell it flows. If the
// second is full, a Circle turns, which covers equal juices and juice that may not rise, and
// otherwise the juice flows or mixes. The error is left for a lone second juice whose state is out
// of date.
Routine ZaziZedivLogicController::ProcessEdgeCRT(Ref<ZaziZedivEdge> edge) {
  const bool hasFirst = !edge->LeftUpCell->IsEmpty(), hasSecond = !edge->RightDownCell->IsEmpty();
  const GateState state = edge->GetState();
  if (!hasFirst && !hasSecond) {
    co_await TurnCRT(edge);
  } else if (!hasSecond) {
    co_await FlowCRT(edge);
  } else if (state == GateState::Circle) {
    co_await TurnCRT(edge);
  } else if (hasFirst || state == GateState::Arrow) {
    co_await FlowCRT(edge);
  } else {
    LogError("Wrongly assumed edge state was Arrow, it was ", state);
  }
  RefreshEdges();
}

Routine ZaziZedivLogicController::TurnCRT(Ref<ZaziZedivEdge> edge) {
  // Raised before the turn starts, so that even a turn that ends at once is noticed by the loop.
  _isWaitingForAction = true;
  edge->RotateTimed({this, &Self::Deactivate});
  while (_isWaitingForAction) co_await NextFrame();
  // Flipped only when the turn has been shown, and before RefreshEdges reads it to set the final
  // rotation.
  edge->SetOpened(!edge->IsOpened());
}

// ---------------------------------------------------------------------------------------------------- juice on its way

std::string ZaziZedivLogicController::GetMix(const ZaziZedivEdge& edge) const {
  return GetTable().GetMixedID(edge.LeftUpCell->GetSubstanceID(), edge.RightDownCell->GetSubstanceID());
}

Routine ZaziZedivLogicController::FlowCRT(Ref<ZaziZedivEdge> edge) {
  // With juice on both sides the first cell always counts as the giver, even if the drag went the
  // other way. It makes no difference, as both end up with the mix.
  const Ref<ZaziZedivCell> from = edge->LeftUpCell->IsEmpty() ? edge->RightDownCell : edge->LeftUpCell;
  const Ref<ZaziZedivCell> to = edge->GetOtherCell(from);
  const bool isMix = !to->IsEmpty();
  // A copy, because the giver may be emptied before the juice is used.
  const std::string juice = isMix ? GetMix(*edge) : from->GetSubstanceID();
  // Left before anything has changed, so the gate keeps its state.
  if (juice.empty()) co_return;  // two that don't mix
  edge->SetState(GateState::None);
  // The giver empties at once and a shrinking fill stands in for its juice. A source keeps its own
  // and needs no fill.
  if (!isMix && from->CanBecomeEmpty()) from->SetSubstanceID("");
  // In a mix the new juice grows in both cells, while in a plain move it drains from one and grows
  // in the other.
  if (isMix || from->CanBecomeEmpty()) StartFill(*edge, from, juice, isMix);
  const float seconds = StartFill(*edge, to, juice, true);
  (isMix ? OnLiquidMixed : OnLiquidMoved).Invoke();
  co_await Seconds(seconds);
  // The cells take the juice before the fills are removed, so that it doesn't vanish in between.
  if (isMix) from->SetSubstanceID(juice);
  to->SetSubstanceID(juice);
  ClearInstances();
}

float ZaziZedivLogicController::StartFill(const ZaziZedivEdge& edge, const Ref<ZaziZedivCell>& cell,
                                          const std::string& juice, bool isFilling) {
  const bool isFirst = cell == edge.LeftUpCell;
  // Points the x axis at the shared edge. Across a vertical edge the left cell gets 0 and the
  // right one 180, and across a horizontal edge the upper gets -90 and the lower 90.
  const float degrees = (isFirst ? 0 : 180) - (edge.IsHorizontal() ? 90 : 0);
  _instanceList.push_back(Copy(FillTemplate, cell->MyTransform->GetPosition(), Quaternion::Euler(0, 0, degrees)));
  const Ref<ZaziZedivFill> fill = _instanceList.back()->Find<ZaziZedivFill>();
  // Each mask reaches one order up and down, so 1 and 5 give 0 to 2 and 4 to 6, which don't
  // overlap.
  fill->SetSortingOrders(isFirst ? 1 : 5);
  fill->SetColor(GetTable().GetColorForID(juice));
  // FlowCRT removes the fills itself once the cells have their juice, so they mustn't go sooner.
  fill->DestroyOnScaleFinish = false;
  fill->StartScaling(isFilling);
  return fill->GetScaleTime();
}

void ZaziZedivLogicController::RefreshEdges() {
  for (const auto& column : MainController->GridController->Edges)
    for (const Ref<ZaziZedivEdge>& edge : column)
      if (edge && edge->IsGate()) RefreshGate(*edge);
}

void ZaziZedivLogicController::RefreshGate(ZaziZedivEdge& gate) {
  // The order of the cases matters: past the first two, a filled first cell means that the second
  // is filled too, so GetMix is never asked about an empty one.
  const std::string &first = gate.LeftUpCell->GetSubstanceID(), &second = gate.RightDownCell->GetSubstanceID();
  if (!first.empty() && second.empty()) {
    gate.SetState(GateState::Arrow);
    gate.RotateToDirection(gate.IsHorizontal() ? ZaziZedivCell::Down : ZaziZedivCell::Right);
  } else if (first.empty() && !second.empty() && (!gate.IsHorizontal() || CanGoUpwards)) {
    gate.SetState(GateState::Arrow);
    gate.RotateToDirection(gate.IsHorizontal() ? ZaziZedivCell::Up : ZaziZedivCell::Left);
  } else if (first.empty() || first == second || gate.LeftUpCell->GridPosition.y == 0) {
    // Reached with both sides empty, with juice below that may not rise, with equal juices, or
    // beside a full source, which doesn't mix.
    gate.SetState(GateState::Circle);
    gate.RotateByIsOpened();
  } else if (_goalDataIDsHashset.contains(GetMix(gate))) {
    gate.SetState(GateState::Mix);
    gate.RotateToConnectingCells();
  } else {
    if (LogWarningForColorMix)
      LogWarning("Neighbour colors ", first, " ", second, " can't mix - setting edge state to None");
    gate.SetState(GateState::None);
  }
}

// ------------------------------------------------------------------------------------------------------------- the end

void ZaziZedivLogicController::EndLevel(bool isWon) {
  if (isWon) {
    ThisLevel::WinAfter(TimeDelayBeforeGameEnd);
  } else {
    ThisLevel::LoseAfter(TimeDelayBeforeGameEnd);
  }
}

ZaziZedivLogicController::Juices ZaziZedivLogicController::GetRow(int y) const {
  Juices row;
  for (const auto& column : MainController->GridController->Cells) row.push_back(column[y]->GetSubstanceID());
  return row;
}

ZaziZedivLogicController::Juices ZaziZedivLogicController::GetGoalRow(int y) const {
  // Row 0 holds the sources, so the goal's first line belongs to row 1. Rows past its last line
  // should be empty, and short lines are padded with empty ids to the width of the grid. Needs y
  // of at least 1.
  Juices row = y <= std::ssize(_goalData.DataList) ? _goalData.DataList[y - 1].IDList : Juices();
  row.resize(MainController->GridController->Cells.size());
  return row;
}

bool ZaziZedivLogicController::IsGridStateMatchingGoal() const {
  for (int y = 1; y < MainController->GridController->GetHeight(); ++y)
    if (GetRow(y) != GetGoalRow(y)) return false;
  return true;
}

bool ZaziZedivLogicController::IsGridFilledWithMoreColorsThanRequired() const {
  std::map<std::string, int> units;
  for (int y = 1; y < MainController->GridController->GetHeight(); ++y)
    for (const std::string& juice : GetRow(y))
      for (const std::string& basic : GetTable().GetBasicColors(juice)) ++units[basic];
  // Mixing keeps the number of units, so A and B apart weigh as much as their mix. With one A
  // wanted, an A beside a mix of A and B makes two, which is too many. Basic juices that the goal
  // lacks altogether are not looked at here.
  for (const auto& [basic, wanted] : _goalIDCountDict) {
    if (units[basic] <= wanted) continue;
    LogError("More color id \"", basic, "\" than in goal - unwinnable");
    return true;
  }
  return false;
}

// Juices can't pass each other within a row. One that has yet to be mixed stands for what it will become.
bool ZaziZedivLogicController::IsOutOfOrder(const Juices& row, const Juices& goal) const {
  auto wanted = goal.begin();
  for (const std::string& juice : row) {
    if (juice.empty()) continue;
    // Each search goes on behind the last match, and taking the leftmost one leaves the most room
    // for the rest. With a goal of A, B, the row B, A fails: B takes the last place and none is
    // left for A.
    wanted =
        std::find_if(wanted, goal.end(), [&](const std::string& whole) { return GetTable().IsPartOf(juice, whole); });
    if (wanted == goal.end()) return true;
    ++wanted;
  }
  return false;
}

bool ZaziZedivLogicController::IsGridRowFilledWithWrongColors() const {
  // Goes from the bottom up past finished rows, and judges only the lowest unfinished one.
  for (int y = MainController->GridController->GetHeight() - 1; y > 0; --y) {
    const Juices row = GetRow(y), goal = GetGoalRow(y);
    if (row == goal) continue;
    if (!IsOutOfOrder(row, goal)) return false;
    const bool isFull = std::ranges::count(row, std::string()) == 0;
    LogError(isFull ? "row completely filled with wrong colors"
                    : "row partially filled with wrong colors - unswitchable LR");
    return true;
  }
  return false;
}

// One possible drag anywhere, from a source too, is enough to go on. Turning a gate doesn't count.
bool ZaziZedivLogicController::IsGridStuck() const {
  for (const auto& column : MainController->GridController->Cells)
    for (const Ref<ZaziZedivCell>& cell : column)
      for (int direction = 0; direction < 4 && !cell->IsEmpty(); ++direction)
        if (cell->EdgeList[direction]->IsGate() && CanDrag(cell, direction)) return false;
  LogError("no drag changes the grid any more - unwinnable");
  return true;
}
