#pragma once

#include <map>

#include "Engine/Math/Curve.h"
#include "Engine/Rendering/SpriteRenderer.h"
#include "Engine/Scene/Scene.h"
#include "ZidFramework/Core/SafeEvent.h"
#include "ZidFramework/Core/SceneEvents.h"
#include "ZidFramework/Core/StringLists.h"

class ZaziZedivEdge;

// The table of juices: their colours, and which two make which.
class ZaziZedivVisualController : public engine::Component {
 public:
  struct VisualData {
    std::string ID;
    StringPair CombiningIDPair;  // both empty for a basic juice
    engine::Color Color = engine::Color::White;

    bool IsCombineResult() const { return !CombiningIDPair.Key.empty() && !CombiningIDPair.Value.empty(); }
    RECORD(VisualData)
  };

  engine::Color InvalidIDColor{0, 0, 0, 0};
  engine::Color EmptyIDColor{0, 0, 0, 0};
  std::vector<VisualData> VisualDataList;
  bool LogWarningForColorMix = false;

  engine::Color GetColorForID(const std::string& id) const;
  std::string GetMixedID(const std::string& id1, const std::string& id2) const;  // empty if they don't mix
  engine::Color GetMixedIDColor(const std::string& id1, const std::string& id2) const;
  std::vector<std::string> GetBasicColors(const std::string& id) const;    // with repetitions
  bool IsPartOf(const std::string& part, const std::string& whole) const;  // or the same juice
  engine::Color GetColorMix(const std::string& id1, const std::string& id2) const;

  void OnEnabled() override;

 private:
  std::vector<std::string> GetIngredients(const std::string& id) const;  // itself, and all that goes into it
  bool IsMixed(const std::string& id) const;

  std::map<std::string, VisualData> _idToVisualDataDict;
  COMPONENT(ZaziZedivVisualController, engine::Component)
};

// A square of the grid, with one juice or none. Those of the top row are sources, and never run dry.
class ZaziZedivCell : public engine::Component {
 public:
  enum Direction2D { Right, Up, Left, Down };

  engine::Ref<engine::Transform> MyTransform;
  engine::Ref<engine::SpriteRenderer> NonSourceSpriteRenderer;
  engine::Ref<engine::SceneObject> NonSourceSpriteMaskRoot;
  engine::Ref<engine::SceneObject> NonSourceRoot;
  engine::Ref<engine::SpriteRenderer> SourceSpriteRenderer;
  engine::Ref<engine::SceneObject> SourceRoot;
  engine::Ref<engine::SceneObject> SourceSpriteMaskRoot;
  engine::Vector2Int GridPosition;  // y counts from the top
  SceneEventString OnSubstanceIDChanged;
  std::vector<engine::Ref<ZaziZedivEdge>> EdgeList;  // by Direction2D

  bool CanBecomeEmpty() const { return _canBecomeEmpty; }
  void SetCanBecomeEmpty(bool value);
  bool IsEmpty() const { return _substanceID.empty(); }
  const std::string& GetSubstanceID() const { return _substanceID; }
  void SetSubstanceID(const std::string& id);
  void OnSubstanceIDChangedListener(const std::string& id);

  void OnEnabled() override;
  void OnDisabled() override;

 private:
  bool _canBecomeEmpty = true;
  std::string _substanceID;
  COMPONENT(ZaziZedivCell, engine::Component)
};

enum class ZaziZedivEdgeStateType {
  Circle,  // nothing flows; a press turns the gate
  Mix,     // the two sides make a juice of the goal
  Arrow,   // juice can flow into the empty side
  None
};

// A wall or a gate between two cells.
class ZaziZedivEdge : public engine::Component {
 public:
  engine::Ref<engine::Transform> MyTransform;
  engine::Ref<engine::SceneObject> VisibleRoot;
  engine::Ref<engine::SceneObject> SolidWallRoot;
  engine::Ref<engine::SceneObject> GateWallRoot;
  engine::Ref<engine::SceneObject> EdgeViewRoot;
  engine::Ref<engine::SceneObject> MidRoot;  // gone while a drag may take this way
  engine::Ref<engine::Transform> DisplayRotationTransform;
  engine::Vector2Int GridPosition;  // of the cell to its right or below
  SafeEvent<ZaziZedivEdgeStateType> OnEdgeStateChanged;
  engine::Ref<ZaziZedivCell> LeftUpCell;
  engine::Ref<ZaziZedivCell> RightDownCell;
  float RotationTime = 0.5f;  // seconds of a quarter turn
  engine::Curve RotationCurve = engine::Curve::EaseInOut();
  SafeEvent<engine::Ref<ZaziZedivEdge>> OnEdgeButtonPressed;

  bool IsHorizontal() const { return _isHorizontal; }
  void SetHorizontal(bool value) { _isHorizontal = value; }
  bool IsGate() const { return _isGate; }
  void SetGate(bool value) { _isGate = value; }
  bool IsEdgeCurrentlyOpened() const { return _isEdgeCurrentlyOpened; }
  void SetEdgeCurrentlyOpened(bool value) { _isEdgeCurrentlyOpened = value; }
  bool IsOpened() const { return _isGate && _isOpened; }
  void SetOpened(bool value);
  ZaziZedivEdgeStateType GetState() const { return _edgeState; }
  void SetState(ZaziZedivEdgeStateType state);

  engine::Ref<ZaziZedivCell> GetOtherCell(const engine::Ref<ZaziZedivCell>& cell) const;
  void SetEdgeOpened(bool value);
  void Initialize(bool isVisible, bool isGate, bool isOpened, bool isHorizontal, engine::Vector2Int gridPosition,
                  bool showEdgeDisplay, bool initializeWallRootActiveByIsGate, bool showMidIfGate);
  void InvokeOnEdgeButtonPressed() { OnEdgeButtonPressed.Invoke(this); }
  void RotateToDirection(ZaziZedivCell::Direction2D direction);
  void RotateToConnectingCells();
  void RotateByIsOpened();
  void RotateTimed(engine::Callback<> onDone);

 private:
  engine::Routine RotateCRT();

  bool _isHorizontal = true;
  bool _isGate = true;
  bool _isOpened = true;
  bool _isEdgeCurrentlyOpened = false;
  ZaziZedivEdgeStateType _edgeState = ZaziZedivEdgeStateType::Circle;
  std::optional<engine::Callback<>> _onRotateDone;
  COMPONENT(ZaziZedivEdge, engine::Component)
};

// The cells and edges of the level, each by [x][y] from the top left.
class ZaziZedivGridController : public engine::Component {
 public:
  std::vector<std::vector<engine::Ref<ZaziZedivCell>>> Cells;
  std::vector<std::vector<engine::Ref<ZaziZedivEdge>>> Edges;  // as in the level's text: corners and cells stay empty

  void Initialize(int width, int height);
  int GetWidth() const { return static_cast<int>(Cells.size()); }
  int GetHeight() const { return Cells.empty() ? 0 : static_cast<int>(Cells[0].size()); }
  engine::Ref<ZaziZedivCell> GetCell(int x, int y) const;  // none outside
  engine::Ref<ZaziZedivEdge> GetEdge(int x, int y) const;
  COMPONENT(ZaziZedivGridController, engine::Component)
};

// Juice that pours into a cell or drains from it. Its x axis points at the edge that the juice crosses.
class ZaziZedivFill : public engine::Component {
 public:
  bool DestroyOnScaleFinish = true;

  float GetScaleTime() const { return _scaleTime; }
  void SetSortingOrders(int order);
  void SetColor(const engine::Color& color) { _spriteRenderer->Color = color; }
  void StartScalingUp() { StartScaling(true); }
  void StartScalingDown() { StartScaling(false); }
  void StartScaling(bool isScaleUp);
  void UpdateMaskScale();
  static void GizmosDrawSquare(float left, float right, float up, float down, float z, const engine::Color& color);

  void OnEnabled() override;

 private:
  engine::Routine ScaleCRT();

  engine::Ref<engine::Transform> _scaleTransform;
  engine::Ref<engine::SpriteRenderer> _spriteRenderer;
  engine::Ref<engine::SpriteMask> _spriteMask;
  engine::Ref<engine::Transform> _spriteMaskTransform;
  engine::Ref<engine::Transform> _spriteTransform;
  bool _isScaleUp = false;
  float _scaleTime = 0.25f;  // seconds
  engine::Curve _scaleCurve = engine::Curve::EaseInOut();
  float _startScaleValue = 0.25f;  // when empty
  float _endScaleValue = 1.5f;     // when full
  float _cellSize = 0;
  engine::Vector2 _cellPositionCenter;
  bool _isRotated90 = false;
  COMPONENT(ZaziZedivFill, engine::Component)
};
