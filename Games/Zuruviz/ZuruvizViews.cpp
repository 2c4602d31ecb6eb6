#include "Games/Zuruviz/ZuruvizViews.h"

#include "Engine/Rendering/Camera.h"
#include "ZidFramework/Core/CameraManager.h"
#include "ZidFramework/Meta/Translated.h"
#include "ZidFramework/Meta/Vibration.h"

using namespace engine;

DESCRIBE(ZuruvizColorSelectionController,
         FIELDS(_view, _colorList, _materialList, _selectedColorIndex, OnSelectedColorIndexChanged),
         OPERATIONS(ColorMaterials))
DESCRIBE(ZuruvizStepController, FIELDS(_view, _mainController))
DESCRIBE(ZuruvizModellingController)
DESCRIBE(ZuruvizResizingController)
// This game's designers know the fields by these names.
DESCRIBE(ZuruvizStepView, (Fields{{{"_controller", offsetof(Self, Controller), &kFieldType<Ref<IPlayerEndedStep>>},
                                   {"_resetButton", offsetof(Self, ResetButton), &kFieldType<Ref<Button>>},
                                   {"_finishButton", offsetof(Self, NextButton), &kFieldType<Ref<Button>>}}}))
DESCRIBE(ZuruvizModellingView)
DESCRIBE(ZuruvizResizingView)
DESCRIBE(ZuruvizColorSelectionElementView, FIELDS(Index, Button, SelectedImage, ColorImage))
DESCRIBE(ZuruvizColorSelectionView, FIELDS(_setButtonColors, _controller, _acceptButton, _uiSelectionDataList))
DESCRIBE(ZuruvizMainView, FIELDS(_mainController, _text))
DESCRIBE(ZuruvizVibrationController, FIELDS(_mainController, _weakerHapticType, _weakerDelay, _strongerHapticType,
                                            _strongerDelay, _castLayerMask, _castRadius, _tagInner, _tagOuter))
DESCRIBE(ColorData_Zuruviz, FIELDS(Color, Texture, Tiling))
DESCRIBE(ColorDataSO_Zuruviz, FIELDS(ColorData))
DESCRIBE(SceneColorInfoMono_Zuruviz, FIELDS(BackgroundMaterial))

Color ZuruvizColorSelectionController::GetColorAtIndex(int index) const {
  return _colorList.empty() ? Color::White : _colorList[Clamp(index, 0, GetColorCount() - 1)];
}

Ref<Material> ZuruvizColorSelectionController::GetMaterialAtIndex(int index) const {
  if (_materialList.empty()) return nullptr;
  return _materialList[Clamp(index, 0, static_cast<int>(_materialList.size()) - 1)];
}

void ZuruvizColorSelectionController::SetSelectedColorIndex(int index) {
  _selectedColorIndex = index;
  OnSelectedColorIndexChanged.Invoke(index);
}

void ZuruvizColorSelectionController::Show() {
  SetSelectedColorIndex(1);
  _view->Show();
}

void ZuruvizColorSelectionController::ColorMaterials() {
  for (std::size_t i = 0; i < std::min(_colorList.size(), _materialList.size()); ++i)
    _materialList[i]->SetColor(_colorList[i]);
}

void ZuruvizColorSelectionView::Initialize() {
  _acceptButton->OnClick.AddListener({_controller, &ZuruvizColorSelectionController::RequestHide});
  for (int i = 0; i < std::ssize(_uiSelectionDataList); ++i) {
    ZuruvizColorSelectionElementView& swatch = *_uiSelectionDataList[i];
    swatch.Index = i;
    swatch.Button->OnClick.AddListener({this, [this, i] { OnColorSelected(i); }});
    if (_setButtonColors) swatch.SetColor(_controller->GetColorAtIndex(i));
  }
  _controller->OnSelectedColorIndexChanged.AddListener({this, &ZuruvizColorSelectionView::OnSelectedColorIndexChanged});
}

void ZuruvizColorSelectionView::Show() {
  OnSelectedColorIndexChanged(_controller->GetSelectedColorIndex());
  Super::Show();
}

void ZuruvizColorSelectionView::OnSelectedColorIndexChanged(int index) {
  for (int i = 0; i < std::ssize(_uiSelectionDataList); ++i) _uiSelectionDataList[i]->SetSelected(i == index);
}

void ZuruvizMainView::Initialize() {
  _mainController->OnCurrentObjectChanged.AddListener({this, &ZuruvizMainView::OnCurrentObjectChanged});
  _mainController->OnElementsFinished.AddListener({this, &ZuruvizMainView::OnElementsFinished});
}

void ZuruvizMainView::OnCurrentObjectChanged() {
  const auto figure = _mainController->GetLevelDataInstance();
  const int index = _mainController->GetCurrentPartIndex();
  if (index >= figure->GetElementCount()) return;
  const auto part = figure->GetElementAtIndex(index);
  _text->Text = Translated(part->GetID());
  if (index > 0) figure->GetElementAtIndex(index - 1)->StopBlinking();
  if (part->GetObject().IsActive()) part->StartBlinking();
}

void ZuruvizMainView::OnElementsFinished() {
  _mainController->GetLevelDataInstance()->GetElementAtIndex(_mainController->GetCurrentPartIndex())->StopBlinking();
  _text->Text = "";
}

void ZuruvizVibrationController::OnCreated() {
  _mainController->OnStartModelling.AddListener({this, &ZuruvizVibrationController::CheckAndVibrate});
  _mainController->OnKeepModelling.AddListener({this, &ZuruvizVibrationController::CheckAndVibrate});
  _mainController->OnStopModelling.AddListener({this, &ZuruvizVibrationController::StopVibration});
}

void ZuruvizVibrationController::CheckAndVibrate(Vector3 screenSpacePos) {
  bool isInner = false, isOuter = false;
  const Ray ray = CameraManager::Instance->Camera->ScreenToRay(Vector2(screenSpacePos));
  for (const Hit& hit : Physics::SphereCastAll(ray, _castRadius, Infinity, _castLayerMask, Triggers::Include)) {
    isInner |= hit.Collider->GetObject().Tag == _tagInner;
    isOuter |= hit.Collider->GetObject().Tag == _tagOuter;
  }
  const HapticKind kind = isInner ? _weakerHapticType : isOuter ? _strongerHapticType : HapticKind::None;
  if (kind == HapticKind::None || kind == _currentHapticType) return;
  StopVibration();
  Vibrate(kind, kind == _strongerHapticType ? _strongerDelay : _weakerDelay);
}

void ZuruvizVibrationController::Vibrate(HapticKind mode, float delay) {
  _currentDelay = delay;
  _currentHapticType = mode;
  StartRoutine(BuzzCRT());
}

Routine ZuruvizVibrationController::BuzzCRT() {
  for (;;) {
    VibrationManager::Instance->Vibrate(_currentHapticType);
    co_await Seconds(_currentDelay);
  }
}

void ZuruvizVibrationController::StopVibration() {
  StopAllRoutines();
  _currentHapticType = HapticKind::None;
}

void SceneColorInfoMono_Zuruviz::SetCurrentColorDataToScene(const Ref<ColorDataBaseSO>& cd, bool isFromDestroy) {
  const auto scheme = Cast<ColorDataSO_Zuruviz>(cd);
  if (!scheme) return;
  BackgroundMaterial->SetColor(scheme->ColorData.Color);
  BackgroundMaterial->SetTexture(scheme->ColorData.Texture);
  BackgroundMaterial->SetTextureScale(scheme->ColorData.Tiling);
}

void SceneColorInfoMono_Zuruviz::CacheColorsToColorDataSO(const Ref<ColorDataBaseSO>& cd) {
  if (const auto scheme = Cast<ColorDataSO_Zuruviz>(cd))
    scheme->ColorData = {BackgroundMaterial->GetColor(), BackgroundMaterial->GetTexture(),
                         BackgroundMaterial->GetTextureScale()};
}
