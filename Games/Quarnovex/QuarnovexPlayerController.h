#pragma once

#include "Engine/Math/Vector.h"
#include "Engine/Scene/SceneEvent.h"
#include "Engine/Scene/SceneObject.h"
#include "ZidFramework/Geometry/BezierRoad.h"

namespace engine {
class Rigidbody;
}
class DedivudodAri2LevelController;

// Runs along the curve road by itself and is steered sideways. Past the road's end it runs out and wins.
class QuarnovexPlayerController : public engine::Component {
 public:
  engine::Ref<engine::Transform> CurveAlignedTransform;  // turned to the road; the camera hangs on it
  float XDeltaFactor = 2;                                // sideways units for a drag across the screen
  engine::Vector2 XLimits{-2.5f, 2.5f};                  // units from the road's middle
  float UnitSpeed = 10;                                  // units per second
  float TSpeedFactor = 1;                                // multiplies the speed
  bool AllowMovementOnFirstInput = true;                 // off: runs at once, not only from the first drag on
  float MovementSpeedAfterFinishLine = 10;               // falls to 0 over the run-out
  float MovementTimeAfterFinishLine = 3;                 // seconds
  int SampleCount = 100;                                 // places at which the road is measured
  engine::SceneEvent OnGameWon;
  engine::SceneEvent OnGameOver;

  engine::Ref<DedivudodAri2LevelController> LevelController;
  bool CanUpdate = false;
  bool CanMove = false;
  float XCurrent = 0;
  float TCurrent = 0;
  float DistanceCurrent = 0;
  bool IsMovingForwardAfterFinishLine = false;
  float CurrentMovementTimeAfterFinishLine = 0;  // seconds left

  void Setup(const engine::Ref<DedivudodAri2LevelController>& levelController);
  void MoveDeltaXLocal(float xDelta);  // in widths of the screen
  void Stop();                         // the runner lost

  float GetTForDistance(float distance) const { return _tLengthList.GetT(distance); }
  void PresampleDistances();
  void UpdatePosition();

  void OnFrame() override;

 private:
  void Run();
  void RunOut();
  engine::Routine ShowAdsCRT();

  engine::Ref<engine::Rigidbody> _myRigidbody;
  engine::Ref<engine::Transform> _myTransform;
  RoadDistances _tLengthList;
  COMPONENT(QuarnovexPlayerController, engine::Component)
};
