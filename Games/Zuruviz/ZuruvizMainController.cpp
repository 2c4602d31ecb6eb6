/*
 * Leads the player through building a figure, one piece for each of its parts. A piece gets its
 * colour, is modelled, may be resized and may then glide into a storage slot; _currentState tells
 * which step is on, and drags act according to it. OnStoreFinished closes the circle: it begins
 * the next piece or, once there are as many as parts, has them assembled and the level won. Setup
 * spawns the figure three times, as a preview, as a hidden source of the final places and as an
 * outline, and it must do so before the first piece is created.
 */
#include "Games/Zuruviz/ZuruvizMainController.h"

#include "Engine/Platform/Screen.h"
#include "Engine/Rendering/Camera.h"
#include "Games/Zuruviz/ZuruvizSteps.h"
#include "ZidFramework/Core/CameraManager.h"
#include "ZidFramework/Core/Flat.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/OverTime.h"
#include "ZidFramework/Core/ThisLevel.h"
#include "ZidFramework/Core/Utilities.h"
#include "ZidFramework/Play/Motions.h"

using namespace engine;

DESCRIBE(ZuruvizLevelDataElement, FIELDS(_elementTransform, _renderer, _blinkTime, _id))
DESCRIBE(ZuruvizLevelDataController, FIELDS(_elementList), OPERATIONS(CacheElements))
DESCRIBE(ZuruvizFinishedPieceController,
         FIELDS(_storageTransformList, _storeScale, _storeTime, _storeCurve, OnStoreFinished))
DESCRIBE(ZuruvizMainController,
         FIELDS(_mainView, _colorSelectionController, _inputManager, _modellingController, _resizingController,
                _zuruvizFinishedPieceController, _objectTemplate, _usePreview, _previewTransform,
                _previewScreenSpaceTransform, _previewScale, _silhouettePreviewPosition, _silhouettePreviewScale,
                _useFinalAnimation, _useResizing, _delayBeforeFinalAnimation, _finalAnimationTime, _finalAnimationCurve,
                _finalTransformRoot, OnCurrentObjectChanged, OnElementsFinished, OnStartModelling, OnKeepModelling,
                OnStopModelling))

void ZuruvizLevelDataElement::Setup() {
  _materialInstance = _renderer->GetMaterial();
  // Read before any blinking, since both the blinking and its end return to this colour.
  _originalColor = _materialInstance->GetColor();
}

void ZuruvizLevelDataElement::StartBlinking() {
  StopBlinking();  // a piece may be begun anew
  StartRoutine(OverAndOver(_blinkTime, true,
                           [this](float t) { _materialInstance->SetColor(Lerp(_originalColor, Color::White, t)); }));
}

void ZuruvizLevelDataElement::StopBlinking() {
  // The routine may be cut off at any mix with white, so the colour has to be put back by hand.
  StopAllRoutines();
  _materialInstance->SetColor(_originalColor);
}

void ZuruvizLevelDataController::Setup() {
  for (const auto& element : _elementList) element->Setup();
}

void ZuruvizLevelDataController::SetVisible(bool value) {
  for (const auto& element : _elementList) element->SetVisible(value);
}

Routine ZuruvizFinishedPieceController::StoreCRT(Ref<Transform> piece) {
  const bool hasSlot = _currentFreeIndex < std::ssize(_storageTransformList);
  if (!hasSlot) LogError("There are more pieces than slots to store them in");
  // Without a free slot the target is the piece's own place: it shrinks where it stands, and the
  // level still goes on.
  const Vector3 from = piece->GetPosition(),
                to = hasSlot ? _storageTransformList[_currentFreeIndex]->GetPosition() : from;
  co_await Glide(_storeTime, _storeCurve, 0.f, 1.f, [&](float t) {
    piece->SetPosition(Lerp(from, to, t));
    piece->SetLocalScale(Vector3::One * Lerp(1.f, _storeScale, t));
  });
  // The slot counts as taken only after the glide, so pieces have to be stored one at a time. The
  // event comes last because it starts the next piece or the ending.
  ++_currentFreeIndex;
  OnStoreFinished.Invoke();
}

void ZuruvizMainController::OnCreated() {
  _colorSelectionController->OnRequestHide.AddListener({this, &Self::OnColorSelectionRequestHide});
  _colorSelectionController->OnSelectedColorIndexChanged.AddListener({this, &Self::OnColorIndexChanged});
  _inputManager->OnDragPressed.AddListener({this, &Self::OnDragPressed});
  _inputManager->OnDragOver.AddListener({this, [this] { OnStopModelling.Invoke(); }});
  _inputManager->OnDragChangedDeltaFromLastMove.AddListener({this, &Self::OnDrag});
  _zuruvizFinishedPieceController->OnStoreFinished.AddListener({this, &Self::OnStoreFinished});
  _mainView->Initialize();
}

void ZuruvizMainController::Setup() {
  using Figure = ZuruvizLevelDataController;
  _levelDataInstance = ThisLevel::SpawnTemplate<Figure>(_previewTransform->GetPosition(),
                                                        _previewTransform->GetRotation(), _previewTransform);
  if (!_levelDataInstance) return;
  _levelDataInstance->GetTransform().SetLocalScale(Vector3::One * _previewScale);
  _levelDataInstance->Setup();
  _goalPieceCount = _levelDataInstance->GetElementCount();
  if (_goalPieceCount == 0) return LogError("The figure has no parts");
  _levelDataFinalAssemblyInstance = ThisLevel::SpawnTemplate<Figure>(Vector3(), Quaternion::Identity);
  // Its parts are never shown; AssembleCRT reads from them where each piece has to go.
  _levelDataFinalAssemblyInstance->SetVisible(false);
  _levelTemplateSilhouetteInstance = ThisLevel::SpawnTemplate<Figure>(_silhouettePreviewPosition, Quaternion::Identity);
  _levelTemplateSilhouetteInstance->GetTransform().SetLocalScale(_silhouettePreviewScale);
  _mainView->Show();
  // Needs the outline spawned above, which it shifts to fit the first part.
  CreateNewObject(false);
  StartColorSelection();
}

void ZuruvizMainController::Unsetup(bool isQuittingGameplay) {
  _mainView->Hide();
  _colorSelectionController->Hide();
  _modellingController->Hide();
  _resizingController->Hide();
  // The length of this list is the count of pieces made, so the next level has to start with it
  // empty.
  _objectList.clear();
}

void ZuruvizMainController::OnFrame() {
  if (!_usePreview) return;
  const Ray ray = CameraManager::Instance->Camera->ScreenToRay(Vector2(_previewScreenSpaceTransform->GetPosition()));
  // A level ray never meets a level plane; in such a frame the preview keeps its place.
  if (ray.Direction.y != 0) _previewTransform->SetPosition(MeetAxisPlane(ray, 1));
}

void ZuruvizMainController::CreateNewObject(bool deleteCurrentObject) {
  // On a reset the discarded piece leaves the list before its successor enters, so the count stays
  // the same: 2 pieces become 1 and then 2 again.
  if (deleteCurrentObject && !_objectList.empty()) {
    Destroy(&_objectList.back()->GetObject());
    _objectList.pop_back();
  }
  _currentObjectControllerInstance = ThisLevel::Spawn<ZuruvizObjectController>(_objectTemplate, _finalTransformRoot);
  _objectList.push_back(_currentObjectControllerInstance);

  // A piece is made in the middle and in the end put where its part is. So the part's outline lies in the middle
  // meanwhile: who fills it gets the figure.
  Transform& outline = _levelTemplateSilhouetteInstance->GetTransform();
  const Transform& part = *_levelTemplateSilhouetteInstance->GetElementAtIndex(GetCurrentPartIndex())->GetMyTransform();
  // The part's position already contains the shifts made for earlier pieces, so the outline need
  // not be moved home first. With the piece at x = 0 and the part at x = 2, it moves by -2. The
  // height is left out.
  outline.Translate(Flat(_currentObjectControllerInstance->GetMainTransform()->GetPosition() - part.GetPosition()));
  OnCurrentObjectChanged.Invoke();
}

void ZuruvizMainController::StartColorSelection() {
  _currentState = GameStateType::ColorSelection;
  _colorSelectionController->Show();
}

void ZuruvizMainController::OnColorIndexChanged(int index) {
  if (_currentObjectControllerInstance)
    _currentObjectControllerInstance->SetColor(_colorSelectionController->GetCurrentColor());
}

void ZuruvizMainController::OnColorSelectionRequestHide() {
  _colorSelectionController->Hide();
  _currentState = GameStateType::Modelling;
  _modellingController->Show();
}

void ZuruvizMainController::FinishModelling() {
  _modellingController->Hide();
  // With resizing off, the step is passed over, but FinishResizing still has to run, because it
  // sends the piece on.
  if (!_useResizing) return FinishResizing();
  _currentState = GameStateType::Resizing;
  _resizingController->Show();
}

void ZuruvizMainController::FinishResizing() {
  if (_useResizing) _resizingController->Hide();
  // With no animation nothing is stored, so the handler is called directly in place of the event.
  if (!_useFinalAnimation) return OnStoreFinished();
  // In this state drags do nothing, so the piece cannot be reshaped or scaled on its way to the
  // slot.
  _currentState = GameStateType::Animating;
  _zuruvizFinishedPieceController->StoreTransform(_currentObjectControllerInstance->GetMainTransform());
}

void ZuruvizMainController::CustomReset() {
  // A reset may come during modelling or resizing, so both are hidden before the colour is chosen
  // anew.
  _modellingController->Hide();
  _resizingController->Hide();
  CreateNewObject(true);
  StartColorSelection();
}

void ZuruvizMainController::OnStoreFinished() {
  // The piece just finished is already in the list. With a goal of 3, sizes 1 and 2 lead to
  // another piece and size 3 to the ending.
  if (std::ssize(_objectList) < _goalPieceCount) {
    CreateNewObject(false);
    return StartColorSelection();
  }
  OnElementsFinished.Invoke();
  _currentState = GameStateType::Finishing;
  // Takes back the shifts made for the single parts, so that the outline stands where Setup put
  // it.
  _levelTemplateSilhouetteInstance->GetTransform().SetPosition(_silhouettePreviewPosition);
  ThisLevel::Run(this, AssembleCRT());
}

Routine ZuruvizMainController::AssembleCRT() {
  if (_delayBeforeFinalAnimation > 0) co_await Seconds(_delayBeforeFinalAnimation);
  if (_useFinalAnimation) {
    // The starting poses are kept apart, because each step blends from them; blending from the
    // current pose would distort the curve.
    std::vector<std::pair<Vector3, Quaternion>> starts;
    for (const auto& piece : _objectList)
      starts.emplace_back(piece->GetMainTransform()->GetPosition(), piece->GetMainTransform()->GetRotation());
    co_await Glide(_finalAnimationTime, _finalAnimationCurve, 0.f, 1.f, [&](float t) {
      for (int i = 0; i < std::ssize(starts); ++i) {
        Transform& piece = *_objectList[i]->GetMainTransform();
        // Piece i goes to part i, so the order in which pieces are made must be the order of the
        // parts.
        const Transform& part = *_levelDataFinalAssemblyInstance->GetElementAtIndex(i)->GetMyTransform();
        piece.SetPositionAndRotation(Lerp(starts[i].first, part.GetPosition(), t),
                                     Slerp(starts[i].second, part.GetRotation(), t));
        // Begins at the scale in which StoreCRT left the piece, so nothing jumps. From a store
        // scale of 0.5, halfway gives 0.75.
        piece.SetLocalScale(Vector3::One * Lerp(_zuruvizFinishedPieceController->GetStoreScale(), 1.f, t));
      }
    });
  }
  // Reached with or without the animation, so the level is won either way.
  GameplayManager::Instance->GameWon();
}

void ZuruvizMainController::OnDragPressed(Vector3 pos) {
  if (_currentState != GameStateType::Modelling) return;
  _modellingController->Tap(pos);
  OnStartModelling.Invoke(pos);
}

void ZuruvizMainController::OnDrag(Vector3 delta) {
  const Vector3 current = _inputManager->GetCurrentDraggedPosition();
  if (_currentState == GameStateType::Modelling) {
    _modellingController->Drag(current, delta);
    OnKeepModelling.Invoke(current);
  } else if (_currentState == GameStateType::Resizing) {
    const Vector3 center(Screen::Width * 0.5f, Screen::Height * 0.5f, 0);
    const float pressed = Distance(_inputManager->GetPressPosition(), center);
    // The scale is the finger's distance from the middle of the screen relative to where it
    // pressed: pressed at 200 and now at 100 gives 0.5. ScaleByDelta clamps the result. A press
    // exactly in the middle would divide by zero, hence the 0.01.
    _currentObjectControllerInstance->ScaleByDelta(Distance(current, center) / (pressed > 0 ? pressed : 0.01f));
  }
}
