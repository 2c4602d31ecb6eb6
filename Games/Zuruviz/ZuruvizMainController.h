/*
 * Holds the state of a craft round: a figure made of elements, a store for finished pieces, and a
 * controller that moves between colouring, modelling, resizing and the ending. The step
 * controllers report back through calls such as FinishModelling and CustomReset, while views and
 * vibration subscribe to the scene events. The list of created objects doubles as the position in
 * the figure, so the newest object and the element being made share one index.
 */
#pragma once

#include "Games/Zuruviz/ZuruvizClay.h"
#include "ZidFramework/Core/InputManagers.h"
#include "ZidFramework/Core/Views.h"

// Declared ahead instead of included, because ZuruvizSteps.h includes this header and the two
// would otherwise form a circle.
class ZuruvizColorSelectionController;
class ZuruvizModellingController;
class ZuruvizResizingController;

// A part of the figure.
class ZuruvizLevelDataElement : public engine::Component {
 public:
  engine::Ref<engine::Transform> GetMyTransform() const { return _elementTransform; }
  const std::string& GetID() const { return _id; }  // its name for the player, or the key of those words
  void Setup();
  void StartBlinking();
  // Has to accept an element that is not blinking: the main view stops the previous part without
  // asking whether it was ever started.
  void StopBlinking();
  // Switches the whole scene object, and the main view reads that active flag to decide whether
  // the part should blink.
  void SetVisible(bool value) { GetObject().SetActive(value); }

 private:
  engine::Ref<engine::Transform> _elementTransform;
  engine::Ref<engine::Renderer> _renderer;
  engine::Ref<engine::Material> _materialInstance;
  float _blinkTime = 0.5f;  // seconds towards white
  engine::Color _originalColor;
  std::string _id;
  COMPONENT(ZuruvizLevelDataElement, engine::Component)
};

// The figure of a level.
class ZuruvizLevelDataController : public engine::Component {
 public:
  void CacheElements() { _elementList = FindAllInChildren<ZuruvizLevelDataElement>(); }
  int GetElementCount() const { return static_cast<int>(_elementList.size()); }
  // An index outside the list throws std::out_of_range, so compare with GetElementCount() first.
  engine::Ref<ZuruvizLevelDataElement> GetElementAtIndex(int index) const { return _elementList.at(index); }
  void Setup();
  void SetVisible(bool value);

 private:
  std::vector<engine::Ref<ZuruvizLevelDataElement>> _elementList;
  COMPONENT(ZuruvizLevelDataController, engine::Component)
};

// Puts finished pieces aside.
class ZuruvizFinishedPieceController : public GameplayBehaviourBase {
 public:
  engine::SceneEvent OnStoreFinished;

  float GetStoreScale() const { return _storeScale; }
  void StoreTransform(const engine::Ref<engine::Transform>& t) { _crt = StartRoutine(StoreCRT(t)); }
  void Setup() override { _currentFreeIndex = 0; }
  void Unsetup(bool isQuittingGameplay) override { StopRoutine(_crt); }

 private:
  // The piece is passed by value because a coroutine outlives the call that starts it; a reference
  // could dangle after the first suspension.
  engine::Routine StoreCRT(engine::Ref<engine::Transform> piece);

  std::vector<engine::Ref<engine::Transform>> _storageTransformList;
  float _storeScale = 0.2f;
  float _storeTime = 1;  // seconds
  engine::Curve _storeCurve = engine::Curve::EaseInOut();
  engine::RoutineHandle _crt;
  int _currentFreeIndex = 0;
  COMPONENT(ZuruvizFinishedPieceController, GameplayBehaviourBase)
};

// Zuruviz is a craft game: for each part of a figure the player colours, shapes and sizes a piece of clay. In the end
// the pieces fly together, and whatever they make wins.
class ZuruvizMainController : public GameplayBehaviourBase {
 public:
  enum class GameStateType { ColorSelection, Modelling, Resizing, Animating, Finishing };

  engine::SceneEvent OnCurrentObjectChanged;
  engine::SceneEvent OnElementsFinished;
  SceneEventVector3 OnStartModelling;  // pixels on the screen
  // Carries a screen position as OnStartModelling does, not a movement: the vibration handles both
  // with the same method.
  SceneEventVector3 OnKeepModelling;
  engine::SceneEvent OnStopModelling;

  GameStateType GetCurrentState() const { return _currentState; }
  // Must be set before the modelling step receives a tap or drag, since that step dereferences the
  // result directly.
  engine::Ref<ZuruvizObjectController> GetCurrentObjectControllerInstance() const {
    return _currentObjectControllerInstance;
  }
  engine::Ref<ZuruvizLevelDataController> GetLevelDataInstance() const { return _levelDataInstance; }  // the preview
  // Derived from the number of objects: none gives -1, one gives 0, three give 2. The size becomes
  // an int before the subtraction, so an empty list cannot wrap round to a huge unsigned number.
  // The new object has to be in _objectList before OnCurrentObjectChanged is raised, or the main
  // view would name the part before it.
  int GetCurrentPartIndex() const { return static_cast<int>(_objectList.size()) - 1; }
  void CreateNewObject(bool deleteCurrentObject);
  void StartColorSelection();
  void FinishModelling();
  void FinishResizing();
  void CustomReset();

  void Setup() override;
  void Unsetup(bool isQuittingGameplay) override;
  void OnCreated() override;
  void OnFrame() override;

 private:
  void OnColorSelectionRequestHide();
  void OnColorIndexChanged(int index);
  void OnStoreFinished();
  void OnDragPressed(engine::Vector3 pos);
  void OnDrag(engine::Vector3 delta);
  engine::Routine AssembleCRT();

  engine::Ref<ViewBase> _mainView;
  engine::Ref<ZuruvizColorSelectionController> _colorSelectionController;
  engine::Ref<GameplayBehaviourInputManagerDraggable> _inputManager;
  engine::Ref<ZuruvizModellingController> _modellingController;
  engine::Ref<ZuruvizResizingController> _resizingController;
  engine::Ref<ZuruvizFinishedPieceController> _zuruvizFinishedPieceController;
  engine::Ref<engine::SceneObject> _objectTemplate;
  bool _usePreview = false;  // the preview keeps to the ground below a point of the screen
  engine::Ref<engine::Transform> _previewTransform;
  engine::Ref<engine::Transform> _previewScreenSpaceTransform;
  float _previewScale = 0.25f;
  engine::Vector3 _silhouettePreviewPosition{0, 0, 0.095f};
  engine::Vector3 _silhouettePreviewScale{1.075f, 0.01f, 1.075f};
  bool _useFinalAnimation = false;
  bool _useResizing = false;
  float _delayBeforeFinalAnimation = 0.5f;  // seconds
  float _finalAnimationTime = 1;
  engine::Curve _finalAnimationCurve = engine::Curve::EaseInOut();
  GameStateType _currentState = GameStateType::ColorSelection;
  engine::Ref<ZuruvizObjectController> _currentObjectControllerInstance;
  // Adding or removing an entry also changes GetCurrentPartIndex(), and with it the part that the
  // main view shows.
  std::vector<engine::Ref<ZuruvizObjectController>> _objectList;
  int _goalPieceCount = 5;
  engine::Ref<ZuruvizLevelDataController> _levelDataInstance;
  engine::Ref<engine::Transform> _finalTransformRoot;
  engine::Ref<ZuruvizLevelDataController> _levelDataFinalAssemblyInstance;
  engine::Ref<ZuruvizLevelDataController> _levelTemplateSilhouetteInstance;
  COMPONENT(ZuruvizMainController, GameplayBehaviourBase)
};
