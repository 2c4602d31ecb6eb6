#pragma once

#include <set>

#include "Games/ZaziZediv/ZaziZedivMainController.h"

// The rules: where juice may go, by a drag or by a tap on a gate, and when the level is won or can't be any more.
class ZaziZedivLogicController : public GameplayBehaviourBase {
 public:
  engine::Ref<ZaziZedivMainController> MainController;
  engine::Ref<engine::SceneObject> FillTemplate;
  bool IsChainingAllowed = true;  // after a tap, juice runs on where just one open gate leads further
  bool CanGoUpwards = false;
  bool LogWarningForColorMix = false;
  float TimeDelayBeforeGameEnd = 0.5f;  // seconds
  bool CanUseInput = false;
  engine::SceneEvent OnLiquidMoved;
  engine::SceneEvent OnLiquidMixed;
  SafeEvent<bool> OnCellPressedInteraction;   // true on a filled cell
  SafeEvent<bool> OnCellReleasedInteraction;  // true if it began a move

  void Setup() override;  // before the main controller's, whose gates show what the goal allows
  void Stop() override;
  void Unsetup(bool isQuittingGameplay) override { Stop(); }
  void ClearInstances();

  void OnCellPressed(const engine::Ref<ZaziZedivCell>& cell);
  void OnCellReleased(const engine::Ref<ZaziZedivCell>& releaseCell, const engine::Vector3& releasePosition);
  void OnPressBrokenOff();  // by a pause or a call
  void OnEdgeButtonPressed(const engine::Ref<ZaziZedivEdge>& edge);
  void Deactivate() { _isWaitingForAction = false; }
  engine::Routine ProcessMoveCRT(engine::Ref<ZaziZedivEdge> edge);
  engine::Routine ProcessEdgeCRT(engine::Ref<ZaziZedivEdge> edge);
  void RefreshEdges();

  bool IsGridStateMatchingGoal() const;
  bool IsGridFilledWithMoreColorsThanRequired() const;
  bool IsGridRowFilledWithWrongColors() const;
  bool IsGridStuck() const;
  bool IsGridStateUnwinnable() const {  // juice that can rise gets out of a wrong row again
    return IsGridFilledWithMoreColorsThanRequired() || (!CanGoUpwards && IsGridRowFilledWithWrongColors()) ||
           IsGridStuck();
  }

  void OnEnabled() override;
  void OnDisabled() override;

 private:
  using Juices = std::vector<std::string>;
  // A step of a chain, as things stood before it.
  struct TransitionData {
    engine::Ref<ZaziZedivEdge> Edge;
    ZaziZedivEdgeStateType PreviousEdgeState;
    engine::Ref<ZaziZedivCell> PreviousEmptyCell;
  };

  const ZaziZedivVisualController& GetTable() const { return *MainController->VisualController; }
  std::string GetMix(const ZaziZedivEdge& edge) const;
  Juices GetRow(int y) const;
  Juices GetGoalRow(int y) const;  // as wide as the grid
  bool IsOutOfOrder(const Juices& row, const Juices& goal) const;
  void RefreshGate(ZaziZedivEdge& gate);

  bool CanDrag(const engine::Ref<ZaziZedivCell>& cell, int direction) const;
  void ClosePress();
  engine::Routine DragMoveCRT(engine::Ref<ZaziZedivEdge> edge);
  static engine::Ref<ZaziZedivEdge> FindNextGate(const TransitionData& done);
  engine::Routine TurnCRT(engine::Ref<ZaziZedivEdge> edge);
  engine::Routine FlowCRT(engine::Ref<ZaziZedivEdge> edge);  // moves or mixes
  float StartFill(const ZaziZedivEdge& edge, const engine::Ref<ZaziZedivCell>& cell, const std::string& juice,
                  bool isFilling);  // its seconds
  void EndLevel(bool isWon);

  bool _wasPressedCellValid = false;
  engine::Ref<ZaziZedivCell> _pressedCell;
  StringIDListData _goalData;
  std::set<std::string> _goalDataIDsHashset;
  std::vector<std::pair<std::string, int>> _goalIDCountDict;  // units of each basic juice, in the goal's order
  std::vector<engine::Ref<engine::SceneObject>> _instanceList;
  bool _isWaitingForAction = false;
  COMPONENT(ZaziZedivLogicController, GameplayBehaviourBase)
};
