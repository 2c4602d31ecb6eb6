#pragma once

#include <string>
#include <vector>

#include "Engine/Content/Asset.h"
#include "Engine/Math/Vector.h"
#include "Engine/Scene/Layers.h"
#include "ZidFramework/Core/SceneEvents.h"

namespace engine {
class Camera;
class RawImage;
class Texture;
}  // namespace engine

// The player draws a shape with one or more strokes; as cells of a small grid it is compared with known shapes, and the
// best match is named.

// A known shape. In content its grid can be drawn, the top row first:
//
//   ShapeRecognizeDataSO:
//     Name: Corner
//     Drawing: |
//       #...
//       #...
//       ####
class ShapeRecognizeDataSO : public engine::DataAsset {
 public:
  std::string Name;
  std::vector<bool> Pixels;  // row after row from the bottom left, as many each way as the recogniser's texture has
  int PixelCount = 0;        // those that are set
  std::string Drawing;

  void CalculateCount();
  void OnLoaded() override;
  ASSET(ShapeRecognizeDataSO, engine::DataAsset)
};

// Turns what finger and mouse do into strokes. The right mouse button clears, the middle one asks what it is.
class ShapeRecognizeInputController : public engine::Component {
 public:
  float MinimumDistanceBetweenPointsUnits = 0.1f;
  float MinimumDistanceBetweenPointsScreenPercentageWidth = 0.02f;  // 0 to 1 of the screen's width
  bool UseAngleDirectionTolerance = true;                           // strokes don't turn sharply
  float AngleDirectionToleranceDegrees = 30;
  int MaximumStrokeCount = 2;  // of one shape
  bool SelfUpdate = false;     // off: its owner calls CustomUpdate
  bool AutoDetectOnLastStrokeFinished = true;
  bool AutoClearOnDetect = true;
  bool UseTriggerArea = false;  // draws only where the camera sees a collider of these layers
  engine::LayerMask TriggerAreaMask = engine::LayerMask::All();
  engine::Ref<engine::Camera> TriggerAreaCamera;

  int CurrentStrokeCount = 0;
  std::vector<engine::Vector2> CurrentPointList;  // of the stroke, pixels on the screen
  engine::Vector3 LastPoint;
  float LastAngle = 0;  // of the last piece, degrees from 0 to 360
  bool IsPressed = false;
  float DistSqr = 0;  // between points, in screen widths

  engine::SceneEvent OnClear;
  SceneEventVector3 OnAddPoint;     // pixels on the screen
  SceneEventBool OnStrokeFinished;  // true: the first one of a shape
  engine::SceneEvent OnStrokeCalculate;

  void Clear();
  void ClearStrokeData() { CurrentPointList.clear(); }
  void AddPoint(const engine::Vector3& point);
  bool IsInputScreenSpaceOK() const;
  void Release();  // ends the stroke
  void CustomUpdate();

  void OnFirstFrame() override;
  void OnFrame() override;

 private:
  void Continue(const engine::Vector3& pointer);
  COMPONENT(ShapeRecognizeInputController, engine::Component)
};

// Draws the strokes into the grid and compares it.
class ShapeRecognizeTextureController : public engine::Component {
 public:
  engine::Ref<ShapeRecognizeInputController> InputController;
  bool UseCenterOnTexture = false;
  int TextureSize = 16;  // cells each way
  int PixelPadding = 2;  // 1: thin lines; else each of their cells is stamped with these around it
  std::vector<engine::Vector2Int> PixelPaddingArray{{0, 0}, {0, 1},  {0, -1}, {0, 2},  {0, -2}, {1, 0},  {-1, 0},
                                                    {2, 0}, {-2, 0}, {1, 1},  {1, -1}, {-1, 1}, {-1, -1}};
  bool UseTexture = true;  // the grid can be seen
  // What a cell adds to a shape's measure: set in both, only drawn, only in the shape, in neither.
  float TruePositiveMeasure = 1;
  float FalsePositiveMeasure = -0.5f;
  float FalseNegativeMeasure = -0.5f;
  float TrueNegativeMeasure = 0;
  float QuitMeasureThresholdPercentage = -0.2f;  // a shape is given up when so much of the grid is missing
  float FinalMeasureThreshold = 0.5f;            // 1 is a perfect match
  bool LogAllMeasurements = true;
  bool LogProcessingTime = true;
  std::vector<engine::Ref<ShapeRecognizeDataSO>> DataSOList;

  engine::SceneEvent OnTextureUpdated;
  SceneEventString OnMeasureFinishSuccess;  // the shape's name
  engine::SceneEvent OnMeasureFinishFail;

  engine::Ref<engine::Texture> Texture;
  engine::Vector2 CurrentMin;  // around the strokes, pixels on the screen
  engine::Vector2 CurrentMax;
  std::vector<unsigned char> CurrentPixels;  // 0 or 1, as in ShapeRecognizeDataSO

  void OnClear();
  void OnStrokeFinished(bool isNewShape);
  void OnStrokeCalculate();
  void UpdatePixelArray(bool isNewShape);
  void UpdateTexture();
  void SetPixel(int x, int y);
  void BresenhamLine(int x0, int y0, int x1, int y1);

  void OnFirstFrame() override;

 private:
  void ProcessStrokes();
  bool CanMeasure(const ShapeRecognizeDataSO& shape) const;  // why not is logged
  float Measure(const ShapeRecognizeDataSO& shape) const;
  void FindBest();

  std::vector<std::vector<engine::Vector2>> _currentStrokeList;
  COMPONENT(ShapeRecognizeTextureController, engine::Component)
};

// Shows the grid.
class ShapeRecognizeTextureView : public engine::Component {
 public:
  engine::Ref<engine::RawImage> RawImage;
  engine::Ref<ShapeRecognizeTextureController> TextureController;

  void OnFirstFrame() override;

 private:
  void Show();
  COMPONENT(ShapeRecognizeTextureView, engine::Component)
};

// Settings of the tool that records shapes; does nothing in the game.
class ShapeRecognizeRecordController : public engine::Component {
 public:
  engine::Ref<ShapeRecognizeTextureController> TextureController;
  std::string EditorDefaultSavePath;

  void Record() {}
  COMPONENT(ShapeRecognizeRecordController, engine::Component)
};
