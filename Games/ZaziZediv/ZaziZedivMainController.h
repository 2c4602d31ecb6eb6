#pragma once

#include "Engine/Physics/Physics.h"
#include "Games/ZaziZediv/ZaziZedivGrid.h"
#include "ZidFramework/Core/InputManagers.h"
#include "ZidFramework/Core/Levels.h"

class ZaziZedivLogicController;

// The start grid has a line for each row of cells and one for the edges above and below it, with cells and edges by
// turns. The goal has a line for each row but the top one, and only juices.
struct LevelDataSerializable_ZaziZediv : LevelDataBaseSerializable {
  StringIDListData GoalData;
  StringIDListData LevelData;

  void RemoveTabsFromTextInputs();
  void ReplaceTabsWithSeparatorToken();
  void ConvertStringsToData();
  void ParseData();
  RECORD(LevelDataSerializable_ZaziZediv, LevelDataBaseSerializable)
};

// The file of such a puzzle.
class LevelDataSO_ZaziZediv : public LevelDataBaseSO {
 public:
  LevelDataSerializable_ZaziZediv LevelDataSerializable;

  LevelDataBaseSerializable* GetSerializableLevelData() override { return &LevelDataSerializable; }
  void OnLoaded() override;  // a file may hold the texts alone
  ASSET(LevelDataSO_ZaziZediv, LevelDataBaseSO)
};

// A puzzle of juices: the player pours them from the top row through gates, and mixes them, until the grid looks like
// the goal. This builds the grid from the level's text, and tells which cell or gate was touched.
class ZaziZedivMainController : public GameplayBehaviourBase {
 public:
  enum class GameplayModeType {
    EdgeIndicatorMode,  // gates are tapped
    SolidMode           // juice is dragged
  };

  inline static Singleton<ZaziZedivMainController> Instance;

  engine::Ref<ZaziZedivGridController> GridController;
  engine::Ref<ZaziZedivLogicController> LogicController;
  engine::Ref<ZaziZedivVisualController> VisualController;
  engine::Ref<GameplayBehaviourInputManagerDraggable> InputManager;
  engine::Ref<engine::SceneObject> CellTemplate;
  engine::Ref<engine::SceneObject> EdgeTemplate;
  engine::Ref<engine::SceneObject> PillarTemplate;
  engine::Ref<engine::Transform> TopYTransform;  // the middle of the grid's upper side
  float CellSize = 1;                            // metres
  std::string WallPrefix = "w";
  std::string InvisibleSuffix = "i";
  std::string GatePrefix = "g";
  std::string GateOpenedSuffix = "o";
  std::string GateClosedSuffix = "c";
  std::string CellEmptyID = "/";
  float CastDistance = 100;  // metres
  engine::LayerMask CastLayerMask = engine::LayerMask::All();
  GameplayModeType CurrentGameplayMode = GameplayModeType::SolidMode;  // may change between levels
  engine::Ref<LevelDataSO_ZaziZediv> DebugLevelData;
  SafeEvent<engine::Ref<ZaziZedivEdge>> OnEdgeButtonPressed;
  SafeEvent<engine::Ref<ZaziZedivCell>> OnCellPressed;
  SafeEvent<engine::Ref<ZaziZedivCell>, engine::Vector3> OnCellReleased;  // the cell may be none

  void Setup() override;
  void Unsetup(bool isQuittingGameplay) override { Clear(); }
  void Generate(const LevelDataSerializable_ZaziZediv& level);
  void GenerateWithCustomLevel() { Generate(DebugLevelData->LevelDataSerializable); }
  void Clear();
  engine::Ref<ZaziZedivCell> GetCellFromScreenSpacePosition(const engine::Vector3& position) const;
  void OnPressed(const engine::Vector3& position);
  void OnReleased(const engine::Vector3& position);
  void OnTouchOver();  // after a release too
  void OnEdgeButtonPressedListener(const engine::Ref<ZaziZedivEdge>& edge) { OnEdgeButtonPressed.Invoke(edge); }

  void OnEnabled() override;
  void OnDisabled() override;

 private:
  bool IsDragged() const { return CurrentGameplayMode == GameplayModeType::SolidMode; }
  // Columns and lines are those of the text.
  engine::Ref<engine::SceneObject> Place(const engine::Ref<engine::SceneObject>& original, int column, int line,
                                         float degrees = 0);
  void AddCell(const std::string& token, int column, int line);
  void AddEdge(const std::string& token, int column, int line);
  void LinkCellsAndEdges();

  std::vector<engine::Ref<engine::SceneObject>> _instanceList;
  COMPONENT(ZaziZedivMainController, GameplayBehaviourBase)
};
