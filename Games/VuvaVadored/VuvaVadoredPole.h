#pragma once

#include <optional>

#include "Engine/Scene/SceneEvent.h"
#include "Games/VuvaVadored/BendingPole.h"

class VuvaVadoredPlayerController;

// The vaulter's pole. It is tilted by the finger; once its tip is planted it carries the vaulter up and over, and
// afterwards swings back to point ahead.
class VuvaVadoredPoleController : public engine::Component {
 public:
  enum class PoleTrackingStateType {
    Initial,
    BendingByExternalInput,
    BendingTrackZDelta,
    Flipping,
    Correcting,
    CorrectingFromApproach,
    CorrectingFromFlipping
  };

  engine::Ref<VuvaVadoredPlayerController> Player;
  engine::Ref<engine::Transform> MyTransform, StartTransform, EndTransform;  // the pivot, the grip and the tip
  engine::Ref<::BendingPoleController> BendingPoleController;
  engine::Vector2 BendFromExternalInputAngleRange{
      0, -15};                        // degrees downwards; the second becomes what reaches the ground
  float LimitAngleOffset = 0.01f;     // degrees beyond that
  float ZStartEndDeltaThreshold = 2;  // metres from grip to tip along z at which the flip begins
  float FlippingToVerticalTime = 1;   // all times in seconds
  engine::Curve FlippingToVerticalCurve = engine::Curve::Linear();
  float FlippingFromVerticalTime = 1;
  engine::Curve FlippingFromVerticalCurve = engine::Curve::Linear();
  float CorrectingTime = 1;
  engine::Curve CorrectingCurve = engine::Curve::Linear();
  float CorrectingFromApproachTime = 0.5f;
  float CorrectingFromFlippingTime = 0.5f;
  float CorrectingFromReturningTime = 0.35f;
  engine::SceneEvent OnTouchGround, OnStartFlipping, OnEndFlipping, OnFlippingReachedVertical;
  bool IsLoggingEnabled = true;

  float CurrentZStartEndDelta = 0;
  float CurrentAngle = 0;
  float InitialStartYPosition = 0;
  float PoleBendingTime = 0;
  bool ShouldReleaseOnFlipUp = false;
  PoleTrackingStateType CurrentState = PoleTrackingStateType::Initial;
  std::vector<PoleTrackingStateType> StateList;  // the last ones entered
  int FlippingStage = -1;                        // 0 on the way up, 1 from the top on

  float GetCurrentBendFactor() const;  // 0 before the flip, 0.5 at its top, 1 with the whole pole behind
  void Setup();
  void ChangeState(PoleTrackingStateType state);
  void BendFromExternalInput(float deltaAngle);
  void StartBendingByExternalInput();
  void StartBendingByApproaching();
  void StartCorrectingFromApproach();
  void StartCorrectingFromFlipping();
  void StartCorrectingFromReturning();
  void FinishCorrectingCRT();
  void MovePlayer();

  void OnPhysicsStep() override;
  void OnFrame() override;
  void OnDestroyed() override;

 private:
  engine::Routine FlippingCRT();
  engine::Routine CorrectingCRT();
  engine::Routine CorrectingFromApproachCRT();
  engine::Routine CorrectingFromFlippingCRT();
  engine::Routine CorrectingFromReturningCRT();
  void StartCorrecting();
  void AbortVault();
  void Tilt(float angle);
  void RequestPlayerAt(const engine::Vector3& position);
  float GetLength() const { return BendingPoleController->TotalLength; }
  float GetLead() const { return EndTransform->GetPosition().z - StartTransform->GetPosition().z; }

  std::optional<engine::Vector3> _playerPositionRequest;
  COMPONENT(VuvaVadoredPoleController, engine::Component)
};
