#pragma once

#include "Engine/Particles/ParticleSystem.h"
#include "Engine/Rendering/LineRenderer.h"
#include "Games/DezarAred3E/DezarAred3EStep.h"
#include "ZidFramework/Core/InputComponents.h"
#include "ZidFramework/Geometry/CylinderMeshGeneratorMono.h"
#include "ZidFramework/Meta/AudioManager.h"

// Draws the level's profile on both sides of the piece's axis.
class DezarAred3EOutlineManager : public engine::Component {
 public:
  bool IsHorizontal = true;
  engine::Ref<engine::LineRenderer> LRRight;
  engine::Ref<engine::LineRenderer> LRLeft;
  engine::Vector3 CylinderCenterPosition;
  float Height = 4;
  float Radius = 0.5f;
  int PointCount = 105;
  float LRWidthInsideOffset = 1;  // line widths

  void GenerateLR();
  void SetLREnabled(bool value);
  void ClearPoints();

  void OnFirstFrame() override { SetLREnabled(false); }
  COMPONENT(DezarAred3EOutlineManager, engine::Component)
};

// Moves the tool, and takes from each ring of the cylinder what the tool overlaps.
class DezarAred3ECarveController : public GameplayBehaviourBaseUpdateable, public IProxyMovable {
 public:
  static constexpr const char* PPKey_LevelCurve = "PPKey_LevelCurve";
  static constexpr const char* PPKey_LevelIndexForCurve = "PPKey_LevelIndexForCurve";

  engine::Ref<CylinderMeshGeneratorMono> MeshController;
  engine::Ref<DezarAred3EOutlineManager> OutlineManager;
  engine::Ref<engine::Transform> CarveTransformTool;
  engine::Ref<engine::Transform> MeshRotationTransform;
  std::vector<engine::Ref<engine::Transform>> TransformListToRotateByHorizontal;
  bool CanCarve = false;
  bool DidCarve = false;  // in the last frame
  bool UseGlassVisual = true;
  engine::Ref<engine::Material> GlassMaterial;
  engine::Ref<engine::Material> MetalMaterial;
  std::vector<engine::Ref<engine::MeshRenderer>> TargetRendererList;
  bool IsHorizontal = true;  // it lies above the tool; else it stands to the left of it
  float CarveRadius = 0.1f;
  bool LimitDeltaRadius = true;
  float MaxDeltaPerFrame = 0.01f;  // metres
  bool UseCarveCurve = false;      // the tool's edge is that curve instead of a circle
  engine::Curve CarveCurve = engine::Curve::EaseInOut(0, 1, 1, 0);
  float CarveCurveDepth = 0.1f;
  float ToolStartYOffsetRadiusFactor = 1.5f;  // from the axis, in radii of the cylinder
  float ToolMaxYOffsetRadiusFactor = 3;
  float ToolOffsetFromMaxY = 0.01f;  // metres between the tool's edge and the axis
  float NewRadiusThresholdToBeConsideredZero = 0.015f;
  engine::Vector2 XLimits;  // of the tool, from Setup on
  engine::Vector2 YLimits;
  SafeEvent<> OnStartCarving;
  SafeEvent<> OnStopCarving;
  SafeEvent<engine::Vector3> OnCarvePositionChanged;
  SafeEvent<> OnRotationFinished;
  bool CanFailWinCondition = false;
  bool UseWinConditionPercentage = true;
  float WinConditionPercentage = 0.25f;  // of the distance at the start, 0 to 1
  float WinConditionAbsoluteDistance = 5;
  float CurrentTargetDistance = 0;  // summed over the rings, as last measured
  float CurrentWinDistance = 0;
  bool CanAutoRotate = false;  // it is turned upright before the next step begins
  float RTVDuration = 1;       // seconds of that turn
  engine::Curve RTVCurve = engine::Curve::EaseInOut();
  engine::Vector3 RTVTargetRotation{0, 0, -90};

  void MoveBy(const engine::Vector2& deltaPosition) override;
  void CarveAtPosition(const engine::Vector3& toolPosition, float toolRadius);
  void SetRenderersActive(bool value);
  void SetupCurveForCurrentLevel();
  void SetupWinDistance();
  void CheckAndApplyCarveWinCondition();
  bool IsWinDistanceReached() const { return !CanFailWinCondition || CurrentTargetDistance < CurrentWinDistance; }
  void ApplyRotationToVertical();
  void RotateToVertical();
  void PrepareMeshCollider();

  void Setup() override;
  void CustomUpdate() override;
  void Stop() override;
  void Unsetup(bool isQuittingGameplay) override;
  void OnCreated() override;
  void OnDrawLines() override;

 private:
  void DressPiece();
  void SetupTool();
  void SetupOutline();
  bool CarveRings(float along, float fromAxis, float toolRadius);
  void EndCarving();
  engine::Routine RotateToVerticalCRT();

  engine::RoutineHandle _turn;
  COMPONENT(DezarAred3ECarveController, GameplayBehaviourBaseUpdateable)
};

// Lets chips fly, and the tool scrape, while it carves.
class DezarAred3EVFXController : public engine::Component {
 public:
  bool ShouldUpdatePosition = false;  // they follow the tool along the piece
  engine::Ref<engine::Transform> CarveVFXTransform;
  engine::Ref<engine::ParticleSystem> CarveVFXPS;
  AudioSFXData ScrapeSound;
  float ScrapeInterval = 0.12f;  // seconds

  void OnFirstFrame() override;
  void OnFrame() override;

 private:
  void OnStartCarving();
  void OnStopCarving() { CarveVFXPS->Emission.Enabled = false; }
  void OnCarvePositionChanged(engine::Vector3 position);

  engine::Ref<DezarAred3ECarveController> _carveController;
  double _nextScrape = 0;
  COMPONENT(DezarAred3EVFXController, engine::Component)
};

// The first step; it hands on once the piece stands upright.
class DezarAred3ECarvingStateController : public DezarAred3EStep {
 public:
  engine::Ref<DezarAred3ECarveController> CarveController;

  void Initialize() override;
  void Next() override;
  void OnCarveControllerRotationFinished();
  COMPONENT(DezarAred3ECarvingStateController, DezarAred3EStep)
};

// Only the button that ends the carving.
class DezarAred3ECarvingStateView : public StepView {
  COMPONENT(DezarAred3ECarvingStateView, StepView)
};
