/*
 * Draws what the player sees beside the grid itself: the look of each gate, a picture of the goal,
 * and a hand that shows the first level's drag. A gate view changes its look on the edge's state
 * event and sends taps back to the edge. The goal is painted cell by cell into a texture that is
 * kept for the next goal of equal size. The hand runs as an endless routine, which the logic
 * controller's press and release events interrupt, while _isTeaching decides whether it starts
 * again.
 */
#include "Games/ZaziZediv/ZaziZedivViews.h"

#include "ZidFramework/Core/ThisLevel.h"
#include "ZidFramework/Meta/Buttons.h"
#include "ZidFramework/Play/Motions.h"

using namespace engine;

DESCRIBE(ZaziZedivEdgeView::ZaziZedivEdgeViewData, FIELDS(EdgeState, Canvas, Image))
DESCRIBE(ZaziZedivEdgeView, FIELDS(Edge, Button, OnExecuteEvent, EdgeViewData), OPERATIONS(OnExecute))
DESCRIBE(ZaziZedivMainView,
         FIELDS(VisualController, Canvas, RawImage, RawImageRectTransform, PixelSizePerCell, PixelColorOuter,
                PixelSizeInner, PixelSizeOuter, UseSinglePadding, DebugLevelData),
         OPERATIONS(GenerateWithCustomLevel))
DESCRIBE(ZaziZedivTutorialController,
         FIELDS(LogicController, Canvas, RectTransform, Image, TimeFromZeroToFaded, DelayToShowAsFaded, FadedAlpha,
                TimeFromFadedToFull, LerpTime, DelayToNextShow, LerpCurve, TopPosition, BottomPosition))

// --------------------------------------------------------------------------------------------------------------- gates

void ZaziZedivEdgeView::OnCreated() {
  Edge->OnEdgeStateChanged.AddListener({this, &Self::OnEdgeStateChanged});
  UIUtilityZid::OnButtonDown(Button, {this, &Self::OnExecute});
}

void ZaziZedivEdgeView::OnEdgeStateChanged(ZaziZedivEdgeStateType edgeState) {
  for (const ZaziZedivEdgeViewData& look : EdgeViewData) {
    look.SetVisible(look.EdgeState == edgeState);
    // The mixed colour is worked out only when the event arrives, so both cells must hold their
    // juices before the edge announces Mix.
    if (look.EdgeState != edgeState || edgeState != ZaziZedivEdgeStateType::Mix) continue;
    look.Image->Color = ZaziZedivMainController::Instance->VisualController->GetMixedIDColor(
        Edge->LeftUpCell->GetSubstanceID(), Edge->RightDownCell->GetSubstanceID());
  }
}

void ZaziZedivEdgeView::OnExecute() {
  OnExecuteEvent.Invoke();
  Edge->InvokeOnEdgeButtonPressed();
}

// ------------------------------------------------------------------------------------------------------------ the goal

void ZaziZedivMainView::Setup() { Generate(ThisLevel::GetData<LevelDataSerializable_ZaziZediv>()); }

void ZaziZedivMainView::OnDestroyed() {
  if (_goalTexture) Destroy(_goalTexture);
}

void ZaziZedivMainView::Generate(const LevelDataSerializable_ZaziZediv& levelData) {
  const std::vector<StringListData>& lines = levelData.GoalData.DataList;
  const int rows = static_cast<int>(lines.size());
  int columns = 0;
  for (const StringListData& line : lines) columns = std::max(columns, static_cast<int>(line.IDList.size()));
  // This also catches a goal without lines. An earlier picture stays as it was.
  if (columns == 0) return LogError("The level has no goal");

  // With single padding neighbours share a border, and the rim adds the one still missing on the
  // far side. For 3 columns, an inner size of 10 and an outer size of 2, the pitch is 12 and the
  // width 2 + 3 * 12 = 38.
  const int pitch = PixelSizeInner + PixelSizeOuter * (UseSinglePadding ? 1 : 2),
            rim = UseSinglePadding ? PixelSizeOuter : 0;
  const int width = rim + columns * pitch, height = rim + rows * pitch;
  if (!_goalTexture || _goalTexture->GetWidth() != width || _goalTexture->GetHeight() != height) {
    if (_goalTexture) Destroy(_goalTexture);
    _goalTexture = Make<Texture>(width, height);
    _goalTexture->Filter = TextureFilter::Point;
    _goalTexture->HasMipmaps = false;
  }
  // Filling everything first wipes a reused texture and leaves the border colour wherever a goal
  // line is shorter than the longest.
  _goalTexture->SetPixels(std::vector(width * height, Pixel(PixelColorOuter)));
  // The goal's first line is its top row, but pixel rows count from the bottom: of 3 rows, row 0
  // starts at 2 * pitch.
  for (int row = 0; row < rows; ++row)
    for (int column = 0; column < std::ssize(lines[row].IDList); ++column)
      PaintCell(column * pitch, (rows - 1 - row) * pitch, pitch,
                VisualController->GetColorForID(lines[row].IDList[column]));

  RawImageRectTransform->SetSize(Vector2(columns, rows) * PixelSizePerCell);
  RawImage->Texture = _goalTexture;
  ThisLevel::Show(Canvas);
}

void ZaziZedivMainView::PaintCell(int left, int bottom, int pitch, const Color& color) {
  const int first = UseSinglePadding ? PixelSizeOuter : 1, end = UseSinglePadding ? pitch : pitch - 1;
  for (int y = first; y < end; ++y)
    for (int x = first; x < end; ++x) _goalTexture->SetPixel(left + x, bottom + y, color);
}

// ------------------------------------------------------------------------------------------------------------ the hand

void ZaziZedivTutorialController::Setup() {
  _isTeaching = ThisLevel::GetIndex() == 0;
  if (_isTeaching) StartRoutine(HandCRT());
}

void ZaziZedivTutorialController::Stop() {
  _isTeaching = false;
  StopAndHide();
}

void ZaziZedivTutorialController::OnCellReleased(bool isInteractableInputReleased) {
  // Stopping comes first, so that a restart can't leave two hands running. Only a release that
  // began a move ends the teaching; after any other the hand starts over.
  StopAndHide();
  if (isInteractableInputReleased) _isTeaching = false;
  if (_isTeaching) StartRoutine(HandCRT());
}

void ZaziZedivTutorialController::StopAndHide() {
  // A routine stopped midway never reaches its own line that hides the canvas, so that is done
  // here.
  StopAllRoutines();
  Canvas->SetEnabled(false);
}

void ZaziZedivTutorialController::OnCreated() {
  Canvas->SetEnabled(false);
  LogicController->OnCellPressedInteraction.AddListener({this, &Self::OnCellPressed});
  LogicController->OnCellReleasedInteraction.AddListener({this, &Self::OnCellReleased});
}

Routine ZaziZedivTutorialController::FadeCRT(float from, float to, float seconds) {
  // The lambda holds references to this routine's parameters, which is sound only because the
  // glide is awaited before the routine ends.
  co_await Glide(seconds, [&](float t) { UpdateAlpha(Lerp(from, to, t)); });
}

Routine ZaziZedivTutorialController::HandCRT() {
  _color = Image->Color;
  const Vector2 top = TopPosition->GetPosition(), bottom = BottomPosition->GetPosition();
  // Only the first round takes time to fade in; later ones pass 0 seconds. If every time were 1
  // second, the first round would last about 8 seconds and each later one 7. The loop has no exit,
  // so only stopping the routine ends it.
  for (float fadeIn = TimeFromZeroToFaded;; fadeIn = 0) {
    RectTransform->SetPosition(top);
    Canvas->SetEnabled(true);
    co_await FadeCRT(0, FadedAlpha, fadeIn);
    co_await Seconds(DelayToShowAsFaded);
    co_await FadeCRT(FadedAlpha, 1, TimeFromFadedToFull);
    co_await Glide(LerpTime, LerpCurve, top, bottom,
                   [this](const Vector2& place) { RectTransform->SetPosition(place); });
    co_await FadeCRT(1, FadedAlpha, TimeFromFadedToFull);
    co_await Seconds(DelayToShowAsFaded);
    co_await FadeCRT(FadedAlpha, 0, TimeFromZeroToFaded);
    Canvas->SetEnabled(false);
    co_await Seconds(DelayToNextShow);
  }
}
