/*
 * Lets the player carve a turning piece ring by ring with a round tool, and compares the result
 * with a target curve. Setup fixes the level's curve, builds the mesh and derives win distance,
 * tool limits and outline from it. From then on MoveBy shifts the tool, while CustomUpdate cuts
 * wherever it stands and raises events when cutting starts or stops, which drive chips and sound.
 * At the end of the step the tool and outline vanish, a lying piece may turn upright, and
 * OnRotationFinished leads to the next state.
 */
#include "Games/DezarAred3E/DezarAred3ECarving.h"

#include "Engine/Physics/Collider.h"
#include "Engine/Rendering/Lines.h"
#include "Games/DezarAred3E/DezarAred3ELevels.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/StoredValues.h"
#include "ZidFramework/Core/StringLists.h"
#include "ZidFramework/Core/ThisLevel.h"
#include "ZidFramework/Play/Motions.h"
#include "ZidFramework/Play/TextGrid.h"

using namespace engine;

DESCRIBE(DezarAred3EOutlineManager,
         FIELDS(IsHorizontal, LRRight, LRLeft, CylinderCenterPosition, Height, Radius, PointCount, LRWidthInsideOffset),
         OPERATIONS(GenerateLR, SetLREnabled, ClearPoints))
DESCRIBE(DezarAred3ECarveController,
         FIELDS(MeshController, OutlineManager, CarveTransformTool, MeshRotationTransform,
                TransformListToRotateByHorizontal, CanCarve, DidCarve, UseGlassVisual, GlassMaterial, MetalMaterial,
                TargetRendererList, IsHorizontal, CarveRadius, LimitDeltaRadius, MaxDeltaPerFrame, UseCarveCurve,
                CarveCurve, CarveCurveDepth, ToolStartYOffsetRadiusFactor, ToolMaxYOffsetRadiusFactor,
                ToolOffsetFromMaxY, NewRadiusThresholdToBeConsideredZero, XLimits, YLimits, CanFailWinCondition,
                UseWinConditionPercentage, WinConditionPercentage, WinConditionAbsoluteDistance, CurrentTargetDistance,
                CurrentWinDistance, CanAutoRotate, RTVDuration, RTVCurve, RTVTargetRotation),
         OPERATIONS(CheckAndApplyCarveWinCondition, SetRenderersActive, RotateToVertical))
DESCRIBE(DezarAred3EVFXController,
         FIELDS(ShouldUpdatePosition, CarveVFXTransform, CarveVFXPS, ScrapeSound, ScrapeInterval, _carveController))
DESCRIBE(DezarAred3ECarvingStateController, FIELDS(CarveController))
DESCRIBE(DezarAred3ECarvingStateView)

namespace {

// Time and value of each key, with decimal points on every device.
std::string WriteProfile(const Curve& curve) {
  // Keys at (0, 1) and (1, 0.5) become "0;1;1;0.5", which ReadProfile takes apart in pairs.
  std::string text;
  for (const CurveKey& key : curve.GetKeys()) text += Join(text.empty() ? "" : ";", key.Time, ";", key.Value);
  return text;
}

// Gives nothing for an empty text, an odd count or a part that is no finite number, and the caller
// then chooses a new curve.
std::optional<Curve> ReadProfile(const std::string& text) {
  const std::vector<std::string> numbers = SplitText(text, ";");
  if (numbers.empty() || numbers.size() % 2 != 0) return {};
  std::vector<CurveKey> keys;
  for (std::size_t i = 0; i < numbers.size(); i += 2) {
    const std::optional<float> time = ParseFloat(numbers[i]), value = ParseFloat(numbers[i + 1]);
    // The sum is finite only if both numbers are, so one test covers the two.
    if (!time || !value || !std::isfinite(*time + *value)) return {};
    keys.push_back({*time, *value, 0, 0});
  }
  return Curve(keys);
}

}  // namespace

// --------------------------------------------------------------------------------------------------------- the outline

void DezarAred3EOutlineManager::GenerateLR() {
  const Vector3 axis = IsHorizontal ? Vector3::Right : Vector3::Up,
                across = IsHorizontal ? Vector3::Up : Vector3::Right;
  const Ref<DezarAred3EModelData> model = DezarAred3EModelData::FindCurrent();
  // PointCount points have one gap fewer between them. At least one gap is kept, so t never
  // divides by zero.
  const int last = std::max(PointCount - 1, 1);
  std::vector<Vector3> right, left;
  for (int i = 0; i <= last; ++i) {
    const float t = static_cast<float>(i) / last;
    const Vector3 middle = CylinderCenterPosition + axis * (Height * (t - 0.5f));
    // The line is drawn inwards by a share of its width: a Radius of 0.5, a curve value of 0.8, a
    // width of 0.1 and an offset of 0.5 give 0.4 - 0.05 = 0.35.
    const Vector3 out = across * (Radius * model->Curve.Evaluate(t) - LRRight->GetStartWidth() * LRWidthInsideOffset);
    right.push_back(middle + out);
    left.push_back(middle - out);
  }
  LRRight->SetPoints(std::move(right));
  LRLeft->SetPoints(std::move(left));
  SetLREnabled(true);
}

void DezarAred3EOutlineManager::SetLREnabled(bool value) {
  LRRight->SetEnabled(value);
  LRLeft->SetEnabled(value);
  // Hiding drops the points as well, so enabling the lines again shows nothing until GenerateLR
  // has run.
  if (!value) ClearPoints();
}

void DezarAred3EOutlineManager::ClearPoints() {
  LRRight->SetPointCount(0);
  LRLeft->SetPointCount(0);
}

// ------------------------------------------------------------------------------------------------------------- carving

void DezarAred3ECarveController::OnCreated() {
  SetRenderersActive(false);
  DressPiece();
  CarveTransformTool->GetObject().SetActive(false);
}

void DezarAred3ECarveController::DressPiece() {
  for (const auto& renderer : TargetRendererList)
    renderer->SetSharedMaterial(UseGlassVisual ? GlassMaterial : MetalMaterial);
  // A turn of -90 degrees about z lays the piece's y axis along the world's x, which is the
  // direction CarveAtPosition takes as its length.
  for (const auto& each : TransformListToRotateByHorizontal) each->SetEuler({0, 0, IsHorizontal ? -90.f : 0.f});
}

void DezarAred3ECarveController::Setup() {
  Super::Setup();
  MeshRotationTransform->SetRotation(Quaternion::Identity);
  DressPiece();  // a level may have another stuff or pose than the last
  // The order matters: the curve must be known before the target vertices, and both mesh and
  // targets before the win distance is measured on the uncut piece.
  SetupCurveForCurrentLevel();
  MeshController->GenerateMesh();
  MeshController->CalculateTargetVerticesFromCurve(DezarAred3EModelData::FindCurrent()->Curve);
  SetupWinDistance();
  SetupTool();
  SetupOutline();
  SetRenderersActive(true);
}

void DezarAred3ECarveController::SetupCurveForCurrentLevel() {
  const Ref<DezarAred3EModelData> model = DezarAred3EModelData::FindCurrent();
  const int level = ThisLevel::GetIndex();
  // Another try at the same level gets the same curve. The default of -1 stands for nothing stored
  // yet.
  if (StoredSettings::GetInt(PPKey_LevelIndexForCurve, -1) == level) {
    if (const std::optional<Curve> stored = ReadProfile(StoredSettings::GetText(PPKey_LevelCurve, ""))) {
      model->Curve = *stored;
      return model->Initialize(false, level, false, {});
    }
    LogWarning("The stored curve can't be read, and is chosen anew");
  }
  // Here Initialize chooses the curve, so the model's curve can be stored only after it.
  model->Initialize(true, level, false, {});
  Store(PPKey_LevelCurve, WriteProfile(model->Curve));
  Store(PPKey_LevelIndexForCurve, level);
}

void DezarAred3ECarveController::SetupWinDistance() {
  CurrentTargetDistance = MeshController->GetCurrentTargetDistance();
  // As a percentage, the goal is a share of the uncut piece's distance: 5 at the start and 0.2
  // give 1.
  CurrentWinDistance =
      UseWinConditionPercentage ? CurrentTargetDistance * WinConditionPercentage : WinConditionAbsoluteDistance;
}

void DezarAred3ECarveController::SetupTool() {
  const Vector3 center = MeshController->GetTransform().GetPosition();
  // At the nearest, the tool's rim stays ToolOffsetFromMaxY off the axis. A CarveRadius of 0.1 and
  // an offset of 0.05 keep its centre at least 0.15 away.
  const float half = MeshController->Height / 2, nearest = CarveRadius + ToolOffsetFromMaxY;
  const float start = MeshController->Radius * ToolStartYOffsetRadiusFactor;
  const float farthest = MeshController->Radius * ToolMaxYOffsetRadiusFactor;
  // A lying piece is carved from below and an upright one from the right. Along a lying piece the
  // limits are centred on x 0, not on the mesh's own x.
  XLimits = IsHorizontal ? Vector2(-half, half) : Vector2(center.x + nearest, center.x + farthest);
  YLimits = IsHorizontal ? Vector2(center.y - farthest, center.y - nearest) : Vector2(center.y - half, center.y + half);
  CarveTransformTool->SetPosition(IsHorizontal ? Vector3(0, center.y - start, 0)
                                               : Vector3(center.x + start, center.y, 0));
  CarveTransformTool->GetObject().SetActive(true);
  CanCarve = true;
  DidCarve = false;
}

void DezarAred3ECarveController::SetupOutline() {
  OutlineManager->IsHorizontal = IsHorizontal;
  OutlineManager->CylinderCenterPosition = MeshController->GetTransform().GetPosition();
  OutlineManager->Height = MeshController->Height;
  OutlineManager->Radius = MeshController->Radius;
  // One point for each ring, of which there is one more than there are sections.
  OutlineManager->PointCount = MeshController->YCount + 1;
  OutlineManager->GenerateLR();
}

void DezarAred3ECarveController::SetRenderersActive(bool value) {
  MeshController->MeshRenderer->SetEnabled(value);
  OutlineManager->SetLREnabled(value);
}

void DezarAred3ECarveController::MoveBy(const Vector2& deltaPosition) {
  const Vector3 from = CarveTransformTool->GetPosition();
  const Vector3 to(Clamp(from.x + deltaPosition.x, XLimits.x, XLimits.y),
                   Clamp(from.y + deltaPosition.y, YLimits.x, YLimits.y), from.z);
  // Pushing on against a limit moves nothing and raises no event.
  if ((to - from).SquaredLength() <= 0) return;
  CarveTransformTool->SetPosition(to);
  OnCarvePositionChanged.Invoke(to);
}

void DezarAred3ECarveController::CustomUpdate() {
  // Cuts even while the tool rests, so with LimitDeltaRadius a held tool still sinks in, a bit
  // with each update.
  if (CanCarve) CarveAtPosition(CarveTransformTool->GetPosition(), CarveRadius);
}

void DezarAred3ECarveController::CarveAtPosition(const Vector3& toolPosition, float toolRadius) {
  const Vector3 way = toolPosition - MeshController->GetTransform().GetPosition();
  // Turns the world offset into a place along the piece and a distance from its axis. A lying
  // piece is carved from below, hence the minus: a tool 0.3 to the right and 0.6 below gives 0.3
  // and 0.6.
  const bool carves = IsHorizontal ? CarveRings(way.x, -way.y, toolRadius) : CarveRings(way.y, way.x, toolRadius);
  if (carves) {
    MeshController->UpdateMesh();
    MeshController->Mesh->RecalculateNormals();  // or it would still be lit as a cylinder
  }
  if (carves == DidCarve) return;
  // Set before the event, because OnStartCarving moves the chips through OnCarvePositionChanged,
  // which does nothing while DidCarve is false.
  DidCarve = carves;
  (carves ? OnStartCarving : OnStopCarving).Invoke();
}

// Cuts the rings under the tool and tells whether any got thinner. The place along the piece is
// measured from its centre, and fromAxis is positive on the tool's side.
bool DezarAred3ECarveController::CarveRings(float along, float fromAxis, float toolRadius) {
  constexpr float kLeastCut = 1e-5f;  // rounding must not keep the chips flying
  CylinderMeshGeneratorMono& piece = *MeshController;
  // The tool's rim is still outside the uncut radius, so no ring can be touched.
  if (toolRadius <= 0 || fromAxis - toolRadius > piece.Radius) return false;
  const int end = std::min(piece.YCount + 1, piece.GetCeilRingIndexFromYInMeshSpace(along + toolRadius));
  bool didCarve = false;
  for (int ring = std::max(0, piece.GetFloorRingIndexFromYInMeshSpace(along - toolRadius)); ring < end; ++ring) {
    // One vertex stands for its whole ring: its x is the ring's radius and its y the place along
    // the piece.
    const Vector3 edge = piece.Vertices.at(piece.ReferenceEdgeVertexIndices.at(ring));
    const float aside = edge.y - along;
    if (std::abs(aside) > toolRadius) continue;
    // How far the tool reaches towards the axis at this ring. The round tool gives half a chord:
    // radius 0.5 and aside 0.3 give 0.4. For the curve, aside from -toolRadius to toolRadius
    // becomes 0 to 1, here 0.8.
    const float reach = UseCarveCurve ? CarveCurveDepth * CarveCurve.Evaluate(0.5f + aside / (2 * toolRadius))
                                      : std::sqrt(std::max(toolRadius * toolRadius - aside * aside, 0.f));
    // What stands out beyond the tool's surface: with fromAxis 0.8 and reach 0.4 that surface is
    // at 0.4, so a ring of radius 0.5 loses 0.1.
    const float cut = edge.x - (fromAxis - reach);
    // A ring that is cut through stays at 0 and no longer counts as carving.
    if (cut < kLeastCut || edge.x <= 0) continue;
    // Limited to 0.02 a frame, a cut of 0.1 takes a ring from 0.5 to 0.48 and needs further
    // updates for the rest.
    const float radius = edge.x - (LimitDeltaRadius ? std::min(cut, MaxDeltaPerFrame) : cut);
    piece.SetRingRadius(ring, radius < NewRadiusThresholdToBeConsideredZero ? 0 : radius);
    didCarve = true;
  }
  return didCarve;
}

void DezarAred3ECarveController::CheckAndApplyCarveWinCondition() {
  // Measured anew, since the value from Setup belongs to the uncut piece.
  CurrentTargetDistance = MeshController->GetCurrentTargetDistance();
  GameplayManager::Instance->EndGame(IsWinDistanceReached());
}

void DezarAred3ECarveController::ApplyRotationToVertical() {
  OutlineManager->SetLREnabled(false);
  CarveTransformTool->GetObject().SetActive(false);
  // OnRotationFinished comes after the turn, or within this very call if the piece stands upright
  // or may not turn by itself. Listeners must be ready for both.
  if (IsHorizontal && CanAutoRotate) return RotateToVertical();
  OnRotationFinished.Invoke();
}

void DezarAred3ECarveController::RotateToVertical() {
  if (IsHorizontal) ThisLevel::Rerun(_turn, this, RotateToVerticalCRT());
}

Routine DezarAred3ECarveController::RotateToVerticalCRT() {
  const Quaternion from = MeshRotationTransform->GetRotation(), to = Quaternion::Euler(RTVTargetRotation);
  co_await Glide(RTVDuration, RTVCurve, from, to,
                 [&](const Quaternion& turn) { MeshRotationTransform->SetRotation(turn); });
  _turn = {};  // what follows stops this controller and turns the piece again
  // Without CanAutoRotate, ApplyRotationToVertical has already raised this event, and a later turn
  // must not raise it again.
  if (CanAutoRotate) OnRotationFinished.Invoke();
}

void DezarAred3ECarveController::PrepareMeshCollider() {
  // The collider is needed once the carving is done, and is built here from the final shape.
  MeshController->MeshCollider->SetEnabled(true);
  MeshController->UpdateMeshCollider();
}

void DezarAred3ECarveController::Stop() {
  Super::Stop();
  EndCarving();
}

void DezarAred3ECarveController::Unsetup(bool isQuittingGameplay) {
  Super::Unsetup(isQuittingGameplay);
  SetRenderersActive(false);
  // Left on, it would be built anew with every chip of the next level.
  MeshController->MeshCollider->SetEnabled(false);
  EndCarving();
}

void DezarAred3ECarveController::EndCarving() {
  CanCarve = DidCarve = false;
  // Raised even if nothing was being cut, so listeners must bear a stop without a start.
  OnStopCarving.Invoke();
  // A turn stopped here doesn't raise OnRotationFinished.
  StopRoutine(_turn);
  CarveTransformTool->GetObject().SetActive(false);
}

void DezarAred3ECarveController::OnDrawLines() {
  Lines::Box({(XLimits.x + XLimits.y) / 2, (YLimits.x + YLimits.y) / 2, 0},
             {XLimits.y - XLimits.x, YLimits.y - YLimits.x, 1});
}

// ----------------------------------------------------------------------------------------------------------- the chips

void DezarAred3EVFXController::OnFirstFrame() {
  _carveController->OnStartCarving.AddListener({this, &Self::OnStartCarving});
  _carveController->OnStopCarving.AddListener({this, &Self::OnStopCarving});
  _carveController->OnCarvePositionChanged.AddListener({this, &Self::OnCarvePositionChanged});
  OnStopCarving();
  CarveVFXPS->Play(false);
}

void DezarAred3EVFXController::OnFrame() {
  // _nextScrape outlasts a break in the carving, so lifting the tool and touching again doesn't
  // bring the sound sooner than ScrapeInterval allows.
  if (!_carveController->DidCarve || Time::Now < _nextScrape) return;
  ScrapeSound.Play();
  _nextScrape = Time::Now + ScrapeInterval;
}

void DezarAred3EVFXController::OnStartCarving() {
  // Moves made while nothing was cut were ignored, so the chips must first catch up with the tool.
  OnCarvePositionChanged(_carveController->CarveTransformTool->GetPosition());
  CarveVFXPS->Emission.Enabled = true;
}

void DezarAred3EVFXController::OnCarvePositionChanged(Vector3 position) {
  if (!ShouldUpdatePosition || !_carveController->DidCarve) return;
  const Vector3 now = CarveVFXTransform->GetPosition();
  // On a lying piece the chips follow the tool along its length and keep their height; on an
  // upright one they follow in x and y.
  CarveVFXTransform->SetPosition({position.x, _carveController->IsHorizontal ? now.y : position.y, now.z});
}

// ------------------------------------------------------------------------------------------------------------ the step

void DezarAred3ECarvingStateController::Initialize() {
  Super::Initialize();
  CarveController->OnRotationFinished.AddListener({this, &Self::OnCarveControllerRotationFinished});
}

void DezarAred3ECarvingStateController::Next() {
  Stop();
  CarveController->ApplyRotationToVertical();
}

void DezarAred3ECarvingStateController::OnCarveControllerRotationFinished() {
  if (MyStateMachine->CurrentState.Get() != this) return;  // baking turns the piece upright too
  // Must be done before the next state begins, while this controller still has the say over the
  // piece.
  CarveController->PrepareMeshCollider();
  NextEvaluator->EvaluateState(this);
}
