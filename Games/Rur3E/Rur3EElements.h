#pragma once

#include "Engine/Math/Curve.h"
#include "Engine/Physics/Collider.h"
#include "Engine/Rendering/SpriteRenderer.h"
#include "Engine/Scene/Scene.h"
#include "ZidFramework/Core/SceneEvents.h"
#include "ZidFramework/Core/Singleton.h"

namespace Rur3E {

enum class GridElementTypeEnum { Floor, Obstacle, Wall, PlayerStartPosition, Player, RubberBall };
enum class FloorStateEnum { Dirty, Clean };

class Rur3EGridElementBase;
using ElementGrid = std::vector<std::vector<engine::Ref<Rur3EGridElementBase>>>;  // by lane and cell

// A further cell that a large piece covers.
struct ChildBlock {
  engine::Ref<Rur3EGridElementBase> GridElementComponent;
  engine::Vector2Int ElementCordinateOffset;
  RECORD(ChildBlock)
};

// Whatever takes part in play on a cell. What is to stop a mop also needs a collider on the mop's obstacle layer.
class Rur3EGridElementBase : public engine::Component {
 public:
  GridElementTypeEnum GridElementType = GridElementTypeEnum::Floor;
  engine::Vector2Int ElementCordinate;  // lane and cell
  bool IsMultipleBlockElement = false;
  std::vector<ChildBlock> BlocksToOverride;
  engine::Ref<engine::Transform> MyTransform;
  engine::SceneEvent OnAwakeEvent;
  engine::SceneEvent OnInteractEvent;

  virtual void OnInteract() = 0;  // a mop crosses it, or stops against it
  virtual void MyAwake() {}
  virtual void SetupBlock() {}

  void Setup(int i, int j) { ElementCordinate = {i, j}; }
  void SetupMultipleBlockElement(ElementGrid& grid);
  void SetupCollider();
  void OnCreated() override;

 protected:
  bool _hasChildElements = false;
  std::vector<engine::Ref<Rur3EGridElementBase>> _childElements;  // they stand on this one's cell

 private:
  engine::Ref<engine::BoxCollider> _boxCollider;
  COMPONENT(Rur3EGridElementBase, engine::Component)
};

// A tile that wants mopping.
class Rur3EGridElementFloor : public Rur3EGridElementBase {
 public:
  FloorStateEnum FloorState = FloorStateEnum::Dirty;
  engine::SceneEvent OnCleanEvent;  // a mop made it clean

  bool IsClean() const { return FloorState == FloorStateEnum::Clean; }
  void OnInteract() override;
  void MyAwake() override;
  void SetupBlock() override;
  void CleanIt();
  void DirtyIt();
  void PlaySparkle();  // every third tile that is asked does, a little later

 private:
  void Show(bool isDirty, bool hasDecal);
  engine::Routine SparkleCRT();

  engine::Ref<engine::MeshRenderer> _myMeshRenderer;
  engine::Ref<engine::SceneObject> _sparkleVFXRoot;
  bool _setDirtyAtStart = true;  // only its look
  bool _hasDecals = false;
  std::vector<engine::Ref<engine::SpriteRenderer>> _decals;  // one of them is shown
  bool _turnDecalOnAfterDirtyAgain = false;
  int _turnedOnDecalIndex = 0;
  inline static engine::PerRun<int> _sparkleCounter;
  COMPONENT(Rur3EGridElementFloor, Rur3EGridElementBase)
};

// Stands in the way, and may not bear being run into.
class Rur3EGridElementObstacle : public Rur3EGridElementBase {
 public:
  bool FailAfterInteract = false;
  void OnInteract() override { OnInteractEvent.Invoke(); }
  COMPONENT(Rur3EGridElementObstacle, Rur3EGridElementBase)
};

// Only stops a mop.
class Rur3EGridElementWall : public Rur3EGridElementBase {
 public:
  void OnInteract() override {}
  COMPONENT(Rur3EGridElementWall, Rur3EGridElementBase)
};

// On a mop: its cell, for the other mops.
class Rur3EGridElementPlayer : public Rur3EGridElementBase {
 public:
  void OnInteract() override {}
  COMPONENT(Rur3EGridElementPlayer, Rur3EGridElementBase)
};

// Where a mop begins. The tile below it doesn't count.
class Rur3EGridElementPlayerPosition : public Rur3EGridElementBase {
 public:
  void OnInteract() override {}
  void SetupBlock() override;
  COMPONENT(Rur3EGridElementPlayerPosition, Rur3EGridElementBase)
};

// Stops a mop, and then jumps to any tile. Its first child is what is seen of it.
class Rur3EGridElementRubberBall : public Rur3EGridElementBase {
 public:
  engine::Curve JumpCurve = engine::Curve::Linear();
  void OnInteract() override;
  void SetupBlock() override;
  COMPONENT(Rur3EGridElementRubberBall, Rur3EGridElementBase)
};

}  // namespace Rur3E
