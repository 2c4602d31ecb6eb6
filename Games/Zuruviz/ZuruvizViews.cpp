/*
 * Ties buttons and labels to the controllers. A click on a swatch sets the controller's index, and
 * the event that follows moves the selection mark, so the views keep no selection of their own.
 */
#include "Games/Zuruviz/ZuruvizViews.h"

#include "ZidFramework/Meta/Translated.h"

using namespace engine;

DESCRIBE(ZuruvizStepView, FIELD_AS(Controller, "_controller"), FIELD_AS(ResetButton, "_resetButton"),
         FIELD_AS(NextButton, "_finishButton"))
DESCRIBE(ZuruvizModellingView)
DESCRIBE(ZuruvizResizingView)
DESCRIBE(ZuruvizColorSelectionElementView, FIELDS(Index, Button, SelectedImage, ColorImage))
DESCRIBE(ZuruvizColorSelectionView, FIELDS(_setButtonColors, _controller, _acceptButton, _uiSelectionDataList))
DESCRIBE(ZuruvizMainView, FIELDS(_mainController, _text))

void ZuruvizColorSelectionView::Initialize() {
  _acceptButton->OnClick.AddListener({_controller, &ZuruvizColorSelectionController::RequestHide});
  for (int i = 0; i < std::ssize(_uiSelectionDataList); ++i) {
    ZuruvizColorSelectionElementView& swatch = *_uiSelectionDataList[i];
    swatch.Index = i;
    // The index is captured by value, since the loop variable is gone by the time of a click.
    swatch.Button->OnClick.AddListener({this, [this, i] { OnColorSelected(i); }});
    // Surplus swatches repeat the last colour: with twelve colours, swatch 13 gets entry 11.
    if (_setButtonColors) swatch.SetColor(_controller->GetColorAtIndex(i));
  }
  _controller->OnSelectedColorIndexChanged.AddListener({this, &ZuruvizColorSelectionView::OnSelectedColorIndexChanged});
}

void ZuruvizColorSelectionView::Show() {
  // Sets the marks before the view appears, so it opens with the controller's present choice.
  OnSelectedColorIndexChanged(_controller->GetSelectedColorIndex());
  Super::Show();
}

void ZuruvizColorSelectionView::OnSelectedColorIndexChanged(int index) {
  for (int i = 0; i < std::ssize(_uiSelectionDataList); ++i) _uiSelectionDataList[i]->SetSelected(i == index);
}

void ZuruvizMainView::Initialize() {
  _mainController->OnCurrentObjectChanged.AddListener({this, &Self::OnCurrentObjectChanged});
  _mainController->OnElementsFinished.AddListener({this, &Self::OnElementsFinished});
}

void ZuruvizMainView::OnCurrentObjectChanged() {
  const auto figure = _mainController->GetLevelDataInstance();
  const int index = _mainController->GetCurrentPartIndex();
  // Guards the throwing lookup below when more objects exist than the figure has parts.
  if (index >= figure->GetElementCount()) return;
  const auto part = figure->GetElementAtIndex(index);
  _text->Text = Translated(part->GetID());
  // At index 2, part 1 stops blinking and part 2 starts.
  if (index > 0) figure->GetElementAtIndex(index - 1)->StopBlinking();
  if (part->GetObject().IsActive()) part->StartBlinking();
}

void ZuruvizMainView::OnElementsFinished() {
  // Needs a part index within the figure, as the lookup throws otherwise.
  _mainController->GetLevelDataInstance()->GetElementAtIndex(_mainController->GetCurrentPartIndex())->StopBlinking();
  _text->Text = "";
}
