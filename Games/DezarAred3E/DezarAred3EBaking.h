#pragma once

#include "Engine/Interface/Canvas.h"
#include "Games/DezarAred3E/DezarAred3ECarving.h"

// Swings the heat to and fro, and bakes the piece with the heat at which it is stopped.
class DezarAred3EBakingManager : public GameplayBehaviourBaseUpdateable {
 public:
  engine::Ref<DezarAred3ECarveController> GlassBlowCarveController;
  engine::Ref<engine::Transform> RotateTransform;
  engine::Vector3 StartRotation;
  engine::Vector3 EndRotation{0, 60, 0};  // while it is baked
  float RotationDuration = 0.5f;          // seconds
  engine::Curve RotationCurve = engine::Curve::EaseInOut();
  SafeEvent<> OnRotationToEndFinished;
  SafeEvent<> OnBakingFinished;
  SafeEvent<> OnRotationToStartFinished;
  bool IsChangingBakingValue = false;
  engine::Color BakingColorStart = engine::Color::White;
  engine::Color BakingColorEnd = engine::Color::White;
  float BakingValueSinPeriod = 1;  // swings a second
  engine::Ref<engine::Material> BakedMaterial;
  float BakingDuration = 0.75f;  // seconds
  engine::Curve BakingCurve = engine::Curve::EaseInOut();
  SafeEvent<float> OnBakingValueChanged;

  float GetBakingValue() const { return _bakingValue; }  // 0 is cold, 1 hot
  void SetBakingValue(float value);
  void RotateToEnd() { StartRoutine(RotateToEndCRT()); }
  void ApplyBaking();
  void RotateToStart() { StartRoutine(RotateToStartCRT()); }
  void ResetRotationInstant() { RotateTransform->SetEuler(StartRotation); }

  void CustomUpdate() override;
  void Unsetup(bool isQuittingGameplay) override;
  void OnDestroyed() override { ShowBaked(0); }

 private:
  void ShowBaked(float share);
  engine::Routine TurnCRT(engine::Vector3 from, engine::Vector3 to);
  engine::Routine RotateToEndCRT();
  engine::Routine BakeCRT();
  engine::Routine RotateToStartCRT();

  float _bakingValue = 0;
  COMPONENT(DezarAred3EBakingManager, GameplayBehaviourBaseUpdateable)
};

// The second step: the piece turns into the kiln, the player stops the dial, and the piece turns back.
class DezarAred3EBakingStateController : public DezarAred3EStep {
 public:
  engine::Ref<engine::SceneObject> RootObjectToChangeActive;  // seen in this step only
  engine::Ref<DezarAred3EBakingManager> ZavedozBakingManager;

  void Initialize() override;
  void StartState() override;
  void EndState() override;
  void Unsetup(bool isQuittingGameplay) override;
  void Next() override;

 private:
  void OnRotationToEndFinished();
  void OnBakingFinished();
  void OnRotationToStartFinished() { NextEvaluator->EvaluateState(this); }
  COMPONENT(DezarAred3EBakingStateController, DezarAred3EStep)
};

// The dial of the heat.
class DezarAred3EBakingStateView : public StepView {
 public:
  engine::Ref<engine::PointerInput> GraphicRaycaster;
  engine::Ref<engine::Transform> TargetTransform;       // a mark to aim for; nothing depends on it
  engine::Ref<engine::Transform> FireTransform;         // the needle
  engine::Ref<engine::Transform> FireRepivotTransform;  // on the needle, kept upright
  engine::Vector2 AngleRange{-37, 37};                  // degrees when cold and when hot
  engine::Vector2 TargetAngleRange{0.5f, 1};            // the heats that the mark may stand at

  void Initialize() override;
  void Show() override;
  void SetInteractive(bool value) { GraphicRaycaster->SetEnabled(value); }
  void OnBakingValueChangedListener(float value);

 private:
  void Point(engine::Transform& hand, float heat) const;
  COMPONENT(DezarAred3EBakingStateView, StepView)
};
