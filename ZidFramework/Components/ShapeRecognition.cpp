/*
 * Recognises drawn shapes by comparing them with stored grids of cells. The input controller
 * gathers pointer positions into strokes and raises an event for each finished one, and another
 * when the drawing is to be judged. The texture controller listens to both: it collects the
 * strokes, draws them scaled into a square grid, scores that against each usable stored shape, and
 * reports the name of the best or a failure. The finished stroke must be announced before the
 * judging, or the last stroke would be left out, and clearing comes after both. The view merely
 * shows the grid as a texture.
 */
#include "ZidFramework/Components/ShapeRecognition.h"

#include <algorithm>
#include <cmath>
#include <sstream>

#include "Engine/Interface/Graphic.h"
#include "Engine/Physics/Physics.h"
#include "Engine/Platform/Input.h"
#include "Engine/Platform/Log.h"
#include "Engine/Platform/Screen.h"
#include "Engine/Rendering/Camera.h"
#include "Engine/Rendering/Texture.h"
#include "Engine/Scene/Time.h"
#include "ZidFramework/Core/PrimaryPointer.h"

using namespace engine;

DESCRIBE(ShapeRecognizeDataSO, FIELDS(Name, Pixels, PixelCount, Drawing), OPERATIONS(CalculateCount))

void ShapeRecognizeDataSO::CalculateCount() {
  // Measure divides by this count, so it has to be taken again when Pixels change.
  PixelCount = static_cast<int>(std::count(Pixels.begin(), Pixels.end(), true));
}

// The drawing has its top row first, while the grid counts rows from the bottom, so each row is
// put in front of those before it. "#." above "##" becomes 1, 1, 1, 0. Any character but # is an
// empty cell.
void ShapeRecognizeDataSO::OnLoaded() {
  std::istringstream rows(Drawing);
  for (std::string row; std::getline(rows, row);) {
    std::vector<bool> cells;
    for (const char cell : row) cells.push_back(cell == '#');
    Pixels.insert(Pixels.begin(), cells.begin(), cells.end());
  }
  // A count that is already stored is kept.
  if (PixelCount == 0) CalculateCount();
}

// ------------------------------------------------------------------------------------------------------------- strokes

DESCRIBE(ShapeRecognizeInputController,
         FIELDS(MinimumDistanceBetweenPointsUnits, MinimumDistanceBetweenPointsScreenPercentageWidth,
                UseAngleDirectionTolerance, AngleDirectionToleranceDegrees, MaximumStrokeCount, SelfUpdate,
                AutoDetectOnLastStrokeFinished, AutoClearOnDetect, UseTriggerArea, TriggerAreaMask, TriggerAreaCamera,
                OnClear, OnAddPoint, OnStrokeFinished, OnStrokeCalculate),
         OPERATIONS(Clear, ClearStrokeData, AddPoint, Release, CustomUpdate))

void ShapeRecognizeInputController::OnFirstFrame() {
  // Squared once, so that Continue can compare without a root; a later change of the field has no
  // effect.
  DistSqr = MinimumDistanceBetweenPointsScreenPercentageWidth * MinimumDistanceBetweenPointsScreenPercentageWidth;
  Clear();
}

void ShapeRecognizeInputController::OnFrame() {
  if (SelfUpdate) CustomUpdate();
}

void ShapeRecognizeInputController::Clear() {
  // With the count at 0 the next finished stroke is announced as the first of a new shape, which
  // is what makes the texture controller drop its old strokes.
  CurrentStrokeCount = 0;
  ClearStrokeData();
  OnClear.Invoke();
  IsPressed = false;
}

void ShapeRecognizeInputController::AddPoint(const Vector3& point) {
  CurrentPointList.push_back(Vector2(point));
  OnAddPoint.Invoke(point);
  LastPoint = point;
}

bool ShapeRecognizeInputController::IsInputScreenSpaceOK() const {
  return !UseTriggerArea ||
         Physics::Raycast(PrimaryPointer::GetRay(TriggerAreaCamera), Infinity, TriggerAreaMask, Triggers::Include);
}

void ShapeRecognizeInputController::Release() {
  // With a single point the stroke stays open. If the pointer left the area that early, it goes on
  // when the pointer comes back still held.
  if (!IsPressed || CurrentPointList.size() < 2) return;
  IsPressed = false;
  ++CurrentStrokeCount;
  // True for the first stroke of a shape. Listeners copy the points here, before anything below
  // can clear them.
  OnStrokeFinished.Invoke(CurrentStrokeCount == 1);
  if (!AutoDetectOnLastStrokeFinished || CurrentStrokeCount != MaximumStrokeCount) return;
  OnStrokeCalculate.Invoke();
  if (AutoClearOnDetect) Clear();
}

void ShapeRecognizeInputController::CustomUpdate() {
  // These two buttons come before the stroke limit, so a full drawing can still be cleared or
  // judged, and an unfinished one judged early.
  if (Input::IsMousePressed(1)) Clear();
  if (Input::IsMousePressed(2)) OnStrokeCalculate.Invoke();
  // Once the limit is reached, new strokes are ignored until Clear.
  if (CurrentStrokeCount >= MaximumStrokeCount) return;
  const Vector3 pointer(PrimaryPointer::GetPosition());
  if (PrimaryPointer::IsPressed()) {
    // A press outside the area begins no stroke, even if the pointer is then dragged inside.
    if (!IsInputScreenSpaceOK()) return;
    IsPressed = true;
    ClearStrokeData();
    AddPoint(pointer);
  } else if (PrimaryPointer::IsHeld()) {
    if (IsPressed) Continue(pointer);
  } else {
    if (PrimaryPointer::IsReleased()) Release();
    IsPressed = false;  // a tap is no stroke, nor the beginning of the next one
  }
}

void ShapeRecognizeInputController::Continue(const Vector3& pointer) {
  // Leaving the area ends a stroke of two or more points as if the pointer had been lifted.
  if (!IsInputScreenSpaceOK()) {
    Release();
    return;
  }
  // Both directions are divided by the width, so the distance means the same across and upwards. A
  // minimum of 0.01 is 19.2 pixels on a screen 1920 wide.
  const Vector3 way = (pointer - LastPoint) / Screen::Width;
  // LastPoint stays where it was, so slow movement adds up until it is far enough.
  if (way.SquaredLength() < DistSqr) return;
  const float angle = Repeat(std::atan2(way.y, way.x) * Degrees, 360);
  // The second point has no direction before it to be compared with, so it may lie anywhere.
  const bool canTurn = !UseAngleDirectionTolerance || CurrentPointList.size() == 1;
  // A point after too sharp a turn is dropped, and the next is again measured from the last one
  // that was kept.
  if (!canTurn && std::abs(DeltaAngle(LastAngle, angle)) > AngleDirectionToleranceDegrees) return;
  LastAngle = angle;
  AddPoint(pointer);
}

// ------------------------------------------------------------------------------------------------------------ the grid

DESCRIBE(ShapeRecognizeTextureController,
         FIELDS(InputController, UseCenterOnTexture, TextureSize, PixelPadding, PixelPaddingArray, UseTexture,
                TruePositiveMeasure, FalsePositiveMeasure, FalseNegativeMeasure, TrueNegativeMeasure,
                QuitMeasureThresholdPercentage, FinalMeasureThreshold, LogAllMeasurements, LogProcessingTime,
                DataSOList, OnTextureUpdated, OnMeasureFinishSuccess, OnMeasureFinishFail),
         OPERATIONS(OnClear, OnStrokeFinished, OnStrokeCalculate, UpdateTexture))

void ShapeRecognizeTextureController::OnFirstFrame() {
  InputController->OnClear.AddListener({this, &Self::OnClear});
  InputController->OnStrokeFinished.AddListener({this, &Self::OnStrokeFinished});
  InputController->OnStrokeCalculate.AddListener({this, &Self::OnStrokeCalculate});
}

void ShapeRecognizeTextureController::OnClear() {
  UpdatePixelArray(true);
  UpdateTexture();
}

void ShapeRecognizeTextureController::OnStrokeFinished(bool isNewShape) {
  const std::vector<Vector2>& stroke = InputController->CurrentPointList;
  if (stroke.size() < 2) {
    LogWarning("Stroke with < 2 points - ignored");
    return;
  }
  if (isNewShape) _currentStrokeList.clear();
  // Stored as a copy, because the input controller uses its own list again for the next stroke.
  _currentStrokeList.push_back(stroke);
}

void ShapeRecognizeTextureController::OnStrokeCalculate() {
  // The grid has to be drawn before it is shown and scored. Without strokes it stays as it was and
  // is scored all the same.
  ProcessStrokes();
  UpdateTexture();
  FindBest();
}

void ShapeRecognizeTextureController::UpdatePixelArray(bool isNewShape) {
  const std::size_t count = static_cast<std::size_t>(TextureSize * TextureSize);
  // Unless a new shape begins, the cells survive as long as the size is unchanged.
  if (isNewShape || CurrentPixels.size() != count) CurrentPixels.assign(count, 0);
}

void ShapeRecognizeTextureController::UpdateTexture() {
  if (!UseTexture) return;
  if (!Texture || Texture->GetWidth() != TextureSize) {
    Texture = Make<engine::Texture>(TextureSize, TextureSize);
    Texture->HasMipmaps = false;
    Texture->Filter = TextureFilter::Point;
  }
  // The grid may still be empty or of an older size here, and the texture needs one pixel for each
  // cell.
  UpdatePixelArray(false);
  std::vector<Pixel> pixels;
  for (const unsigned char cell : CurrentPixels) pixels.emplace_back(cell * 255, cell * 255, cell * 255);
  Texture->SetPixels(std::move(pixels));
  OnTextureUpdated.Invoke();
}

// The strokes fill the grid in width or height, from the lower left corner.
void ShapeRecognizeTextureController::ProcessStrokes() {
  if (_currentStrokeList.empty()) {
    LogWarning("No strokes");
    return;
  }
  UpdatePixelArray(true);
  // There is a first point to begin with, since strokes of fewer than two are never stored.
  CurrentMin = CurrentMax = _currentStrokeList[0][0];
  for (const std::vector<Vector2>& stroke : _currentStrokeList)
    for (const Vector2& point : stroke) {
      CurrentMin = Min(CurrentMin, point);
      CurrentMax = Max(CurrentMax, point);
    }
  const Vector2 size = CurrentMax - CurrentMin;
  // One scale for both directions keeps the proportions. The tiny lower bound prevents a division
  // by zero when all points coincide.
  const float scale = std::max({size.x, size.y, 1e-6f});
  const auto cellOf = [&](const Vector2& point) {
    // Size minus one puts the farthest point into the last cell: in a grid of 32, the upper right
    // corner of a drawing 200 wide and 100 high lands in (31, 15).
    const Vector2 place = (point - CurrentMin) / scale * static_cast<float>(TextureSize - 1);
    return Vector2Int(FloorToInt(place.x), FloorToInt(place.y));
  };
  for (const std::vector<Vector2>& stroke : _currentStrokeList)
    for (std::size_t i = 1; i < stroke.size(); ++i) {
      const Vector2Int from = cellOf(stroke[i - 1]), to = cellOf(stroke[i]);
      BresenhamLine(from.x, from.y, to.x, to.y);
    }
}

// Walks one cell at a time along the longer direction and adds the shorter one up in numerator;
// whenever that reaches the longer length, the step goes sideways too. From (0, 0) to (4, 2) it
// sets (0, 0), (1, 1), (2, 1), (3, 2) and (4, 2). Both ends are included, and a line of no length
// sets its one cell.
void ShapeRecognizeTextureController::BresenhamLine(int x0, int y0, int x1, int y1) {
  const Vector2Int way(x1 - x0, y1 - y0);
  const Vector2Int step((way.x > 0) - (way.x < 0), (way.y > 0) - (way.y < 0));
  const bool isSteep = std::abs(way.y) >= std::abs(way.x);
  const Vector2Int straight = isSteep ? Vector2Int(0, step.y) : Vector2Int(step.x, 0);
  const int longest = std::max(std::abs(way.x), std::abs(way.y));
  const int shortest = std::min(std::abs(way.x), std::abs(way.y));
  int numerator = longest / 2;
  Vector2Int cell(x0, y0);
  for (int i = 0; i <= longest; ++i) {
    SetPixel(cell.x, cell.y);
    numerator += shortest;
    if (numerator < longest) {
      cell += straight;
    } else {
      numerator -= longest;
      cell += step;
    }
  }
}

void ShapeRecognizeTextureController::SetPixel(int x, int y) {
  const auto set = [&](const Vector2Int& cell) {
    // Padding may reach over the edge; without this check a cell too far right would turn up in
    // the next row.
    if (cell.x >= 0 && cell.y >= 0 && cell.x < TextureSize && cell.y < TextureSize)
      CurrentPixels[cell.x + TextureSize * cell.y] = 1;
  };
  if (PixelPadding == 1) return set({x, y});
  // The cell itself is set only if the offsets include (0, 0).
  for (const Vector2Int& offset : PixelPaddingArray) set(Vector2Int(x, y) + offset);
}

// --------------------------------------------------------------------------------------------------------- recognising

bool ShapeRecognizeTextureController::CanMeasure(const ShapeRecognizeDataSO& shape) const {
  const bool fits = std::ssize(shape.Pixels) == TextureSize * TextureSize;
  // An empty shape must not get through, as Measure divides by its count.
  if (fits && shape.PixelCount > 0) return true;
  Log(LogLevel::Error,
      Join("Shape \"", shape.Name, "\" is skipped: ", fits ? "it is empty" : "its grid is of another size"), &shape);
  return false;
}

float ShapeRecognizeTextureController::Measure(const ShapeRecognizeDataSO& shape) const {
  const std::size_t count = std::min(CurrentPixels.size(), shape.Pixels.size());
  // Below nothing, whatever signs its parts are given: a threshold that a good drawing starts under would end them all.
  const float quitThreshold = -std::abs(QuitMeasureThresholdPercentage * CurrentPixels.size() * FalseNegativeMeasure);
  float sum = 0;
  // The first cell is always counted, because the sum starts at 0 and a threshold of 0 would end
  // the loop before it began.
  for (std::size_t i = 0; i < count && (i == 0 || sum > quitThreshold); ++i) {
    if (CurrentPixels[i]) {
      sum += shape.Pixels[i] ? TruePositiveMeasure : FalsePositiveMeasure;
    } else {
      sum += shape.Pixels[i] ? FalseNegativeMeasure : TrueNegativeMeasure;
    }
  }
  // Related to the shape's own size, so large shapes gain nothing by it: with 1 for each match and
  // 0 for the rest, 30 cells met out of 40 give 0.75.
  return sum / shape.PixelCount;
}

void ShapeRecognizeTextureController::FindBest() {
  const double start = Time::Real();
  const ShapeRecognizeDataSO* bestShape = nullptr;
  float best = 0;
  std::string all;
  for (std::size_t i = 0; i < DataSOList.size(); ++i) {
    const ShapeRecognizeDataSO& shape = *DataSOList[i];
    if (!CanMeasure(shape)) continue;
    const float measure = Measure(shape);
    // Of equal measures the earlier shape in the list stays.
    if (!bestShape || measure > best) bestShape = &shape;
    best = std::max(best, measure);
    if (LogAllMeasurements)
      all +=
          Join("\n[", i, "] shape=\"", shape.Name, "\" file = ", shape.GetLabel(), "\" measure=", ToText(measure, 4));
  }
  if (LogProcessingTime) LogInfo("Processing time = ", ToText((Time::Real() - start) * 1000, 3), "ms");

  // Also fails when no shape in the list could be measured.
  if (bestShape && best >= FinalMeasureThreshold) {
    OnMeasureFinishSuccess.Invoke(bestShape->Name);
  } else {
    LogWarning("OnMeasureFinishFail");
    OnMeasureFinishFail.Invoke();
  }

  if (LogAllMeasurements && bestShape)
    LogInfo("Best measure: ", best, " shape=\"", bestShape->Name, "\" file=\"", bestShape->GetLabel(),
            "\"\nAll measures:", all);
}

DESCRIBE(ShapeRecognizeTextureView, FIELDS(RawImage, TextureController))

void ShapeRecognizeTextureView::OnFirstFrame() {
  TextureController->OnTextureUpdated.AddListener({this, &Self::Show});
  if (TextureController->Texture) Show();  // it may have been quicker
}

// Fetched again at each update, because the controller makes a new texture when its size changes.
void ShapeRecognizeTextureView::Show() { RawImage->SetTexture(TextureController->Texture); }

DESCRIBE(ShapeRecognizeRecordController, FIELDS(TextureController, EditorDefaultSavePath), OPERATIONS(Record))
