/*
 * Dresses road segments with objects and gives the scene the look of the current area.
 * GenerateFill takes rows from the area or from the component itself, and FillLane walks each row
 * along the segment, drawing a template, its scale, its offset and the gap to the next one.
 * Positions along the road are fractions of the segment, so lengths are divided by SegmentLength
 * first. The area is read through ColorRuntimeManager, which must hold one before rows or road
 * materials can come from it.
 */
#include "Games/VavoZaruz/VavoZaruzAreas.h"

#include "Engine/Math/Random.h"
#include "Engine/Rendering/Environment.h"
#include "Engine/Rendering/Lines.h"
#include "Games/VavoZaruz/VavoZaruzRoadManager.h"
#include "ZidFramework/Core/Pool.h"
#include "ZidFramework/Core/Utilities.h"
#include "ZidFramework/Geometry/GizmoUtilityZid.h"

using namespace engine;

namespace {

// Ends a lane in which the gap and the arc correction leave t growing too slowly, or not at all.
constexpr int kMostObjectsInALane = 1000;

// Draws one of the count - 1 places after the last one, wrapping round, so the last can't come
// again. With 4 entries and last = 2 the draw is 3, 4 or 5, which gives 3, 0 or 1. A single entry
// is returned each time.
template <class T>
Ref<T> PickAnother(const std::vector<Ref<T>>& list, int& last) {
  const int count = static_cast<int>(list.size());
  if (count <= 1) return list.empty() ? Ref<T>() : list[0];
  last = Random::Range(last + 1, last + count) % count;
  return list[last];
}

// Measured from the middle of the road: with a RoadWidth of 10, a LaneOffset of 5 gives 10 and one
// of -5 gives -10. For quantized rows the result serves just the arc correction.
float GetBaseOffset(const VavoZaruzLaneTrackData& lane) {
  const float edge = VavoZaruzRoadManager::Instance->RoadWidth / 2;
  return lane.UseRandomTrackQuantized ? edge : Sign(lane.LaneOffset) * edge + lane.LaneOffset;
}

}  // namespace

DESCRIBE(VavoZaruz_LaneDataGroupSO, FIELDS(TemplateList))

Ref<Transform> VavoZaruz_LaneDataGroupSO::GetTemplate() { return PickAnother(TemplateList, LastSampledIndex); }

DESCRIBE(VavoZaruz_LaneData, FIELDS(LaneDataGroupList))

Ref<Transform> VavoZaruz_LaneData::GetTemplate() {
  // The group is drawn first, then a template within it; each level remembers its own last draw.
  const auto group = PickAnother(LaneDataGroupList, LastSampledIndex);
  return group ? group->GetTemplate() : nullptr;
}

DESCRIBE(VavoZaruz_LaneDataManagerSO, FIELDS(LaneDataList))

Ref<Transform> VavoZaruz_LaneDataManagerSO::GetTemplateForLaneIndex(int laneIndex) {
  if (LaneDataList.empty()) return nullptr;
  // With 3 entries, index 7 takes entry 2 and a negative index takes entry 0. The clamp needs a
  // list that isn't empty, hence the test before it.
  return LaneDataList[std::clamp(laneIndex, 0, static_cast<int>(LaneDataList.size()) - 1)].GetTemplate();
}

DESCRIBE(VavoZaruzLaneTrackData, FIELDS(LaneIndex, LaneOffset, LaneOffsetRangeInSign, LaneOffsetRangeSignIndependent,
                                        SpaceBetweenObjectsRange, UseRandomTrackQuantized))

// -------------------------------------------------------------------------------------------------------- the roadside

DESCRIBE(VavoZaruzSideObjectMono, FIELDS(UseRadius, WidthX, LengthZ, Radius, MyTransform, AllowRandomYRotation,
                                         RotationYOffset, AllowRandom90Rotation, UseRandomScale, ScaleRange))

void VavoZaruzSideObjectMono::OnReset() {
  if (!MyTransform) MyTransform = &GetTransform();
}

// One factor serves all three axes, which lets FillLane scale the radius by x alone.
Vector3 VavoZaruzSideObjectMono::GetRandomScale() const {
  return Vector3::One * (UseRandomScale ? VectorUtilityZid::Random(ScaleRange) : 1);
}

Quaternion VavoZaruzSideObjectMono::DrawRotation(const Vector3& roadDirection) const {
  if (AllowRandomYRotation) return Quaternion::Euler(0, Random::Range(0.f, 360.f), 0);
  const float angle = AllowRandom90Rotation ? 90.f * Random::Range(0, 4) : RotationYOffset;
  return Quaternion::LookRotation(roadDirection) * Quaternion::Euler(0, angle, 0);
}

void VavoZaruzSideObjectMono::OnDrawLines() {
  Lines::Color = Color::Green;
  Lines::Placement = GetTransform().ToWorld();
  if (UseRadius) {
    GizmoUtilityZid::DrawCircleY(Vector3::Zero, Radius, 17);
  } else {
    Lines::Box(Vector3::Zero, {WidthX, 0, LengthZ});
  }
}

DESCRIBE(VavoZaruzSegmentLaneSideObjectMono,
         FIELDS(MySegment, AllowedOnFirstSegment, AllowedOnLastSegments, FirstTAllowed, LastTAllowed, SpacingArcFactor,
                ExtraSideOffsetForFirstOfTheLastSegments, ExtraOffsetFirstXUnits, UseCustomLaneTrackData,
                CustomLaneTrackDataList, CustomLaneDataGroupSO))

void VavoZaruzSegmentLaneSideObjectMono::GenerateFill(int segmentIndex, bool isFirstOfTheLastSegments) {
  if (segmentIndex == 0 && !AllowedOnFirstSegment) return;
  if (segmentIndex >= VavoZaruzRoadManager::Instance->MaxGeneratedSegmentCount && !AllowedOnLastSegments) return;
  const auto area = ColorDataSO_VavoZaruz::GetCurrent();
  // Rows of its own bring their own template group, so they work without an area.
  if (!UseCustomLaneTrackData && !area) return LogError("The roadside needs a ColorDataSO_VavoZaruz");
  for (const auto& lane : UseCustomLaneTrackData ? CustomLaneTrackDataList : area->LaneDataList)
    FillLane(lane, isFirstOfTheLastSegments);
}

// Here t moves to an object's near edge, then its centre, then past its far edge and the gap. With
// a length of 100, a radius of 2, a gap of 3 and no arc correction, a start at 0.2 puts centres at
// 0.22 and 0.29.
void VavoZaruzSegmentLaneSideObjectMono::FillLane(const VavoZaruzLaneTrackData& lane, bool isFinish) {
  const float length = VavoZaruzRoadManager::Instance->SegmentLength;
  float t = FirstTAllowed;
  for (int i = 0; i < kMostObjectsInALane && t < LastTAllowed; ++i) {
    const Ref<Transform> original = DrawTemplate(lane.LaneIndex);
    const Ref<VavoZaruzSideObjectMono> kind = original ? original->Find<VavoZaruzSideObjectMono>() : nullptr;
    if (!kind) return LogError("Lane ", lane.LaneIndex, " lacks a template with a VavoZaruzSideObjectMono");
    const Vector3 scale = kind->GetRandomScale();
    const float radius = (kind->Radius > 0.1f ? kind->Radius : 1) * scale.x;
    // The whole diameter has to fit before the limit: with length 100 and radius 2, a start at
    // 0.77 would reach 0.81 and ends a lane limited to 0.8.
    if (t + 2 * radius / length >= LastTAllowed) return;
    t += radius / length;

    const bool isAtFinish = isFinish && t < ExtraOffsetFirstXUnits / length;
    const float offset = DrawOffset(lane, radius + (isAtFinish ? ExtraSideOffsetForFirstOfTheLastSegments : 0));
    const RoadFrame frame = MySegment->GetFrame(t);
    // It goes with its segment, so the pool needn't keep track of it.
    Transform& placed = Pool::Instance->SpawnUnpooled(original, MySegment->MyTransform)->GetTransform();
    placed.SetPositionAndRotation(frame.Position + frame.GetSide() * offset, kind->DrawRotation(frame.Forward));
    placed.SetLocalScale(scale);
    TSpawnDataList.push_back(t);
    TrSpawnDataList.push_back(&placed);
    t += (radius + VectorUtilityZid::Random(lane.SpaceBetweenObjectsRange)) / length + GetArcCorrection(lane);
  }
}

Ref<Transform> VavoZaruzSegmentLaneSideObjectMono::DrawTemplate(int laneIndex) const {
  if (UseCustomLaneTrackData) return CustomLaneDataGroupSO ? CustomLaneDataGroupSO->GetTemplate() : nullptr;
  const auto templates = ColorDataSO_VavoZaruz::GetCurrent()->LaneDataManagerSO;
  return templates ? templates->GetTemplateForLaneIndex(laneIndex) : nullptr;
}

// One draw shifts to the right on either side, the other away from the road. With a RoadWidth of
// 10, a LaneOffset of -5, a clearance of 2 and empty ranges the result is -10 - 2 = -12. A
// LaneOffset of zero has no side, so nothing is added outwards.
float VavoZaruzSegmentLaneSideObjectMono::DrawOffset(const VavoZaruzLaneTrackData& lane, float clearance) const {
  const float toRight = VectorUtilityZid::Random(lane.LaneOffsetRangeSignIndependent);
  const float outwards = clearance + VectorUtilityZid::Random(lane.LaneOffsetRangeInSign);
  if (lane.UseRandomTrackQuantized) {
    const VavoZaruzLanes lanes = VavoZaruzLanes::OfRoad();
    return lanes.GetCenter(Random::Range(0, lanes.Count));
  }
  return GetBaseOffset(lane) + toRight + (Approximately(lane.LaneOffset, 0) ? 0 : Sign(lane.LaneOffset) * outwards);
}

// Along the inside of a curve the same share of t covers less ground, so the gap is widened there
// and narrowed on the outside. A straight segment or a SpacingArcFactor of zero gives no
// correction.
float VavoZaruzSegmentLaneSideObjectMono::GetArcCorrection(const VavoZaruzLaneTrackData& lane) const {
  const float angle = MySegment->MyCurvatureAngle;
  const float arc = VavoZaruzRoadManager::Instance->SegmentLength + std::abs(angle) * Radians * GetBaseOffset(lane);
  const bool isInside = (lane.LaneOffset < 0) == (angle > 0);
  return arc == 0 ? 0 : (isInside ? 1 : -1) * std::abs(angle) / 360 * SpacingArcFactor / arc;
}

// ----------------------------------------------------------------------------------------------------------- the areas

DESCRIBE(ColorDataSO_VavoZaruz,
         FIELDS(EnvironmentSprite, SkyMaterial, GroundMaterial, RoadMaterialList, LaneDataManagerSO, LaneDataList))

Ref<Material> ColorDataSO_VavoZaruz::GetCurrentRoadMaterial(int levelIndex, int colorDataCount,
                                                            int perLevelCount) const {
  // With 3 levels for each material and 2 materials, level index 7 gives 7 / 3 = 2, then 2 % 2 =
  // 0. The lower bound of 1 prevents a division by zero.
  if (!RoadMaterialList.empty())
    return RoadMaterialList[levelIndex / std::max(perLevelCount, 1) % RoadMaterialList.size()];
  LogError(Name, " has no road material");
  return nullptr;
}

Ref<ColorDataSO_VavoZaruz> ColorDataSO_VavoZaruz::GetCurrent() {
  if (!ColorRuntimeManager::Instance) return nullptr;
  return Cast<ColorDataSO_VavoZaruz>(ColorRuntimeManager::Instance->CurrentColorData);
}

Ref<Material> ColorDataSO_VavoZaruz::GetLevelRoadMaterial() {
  const auto area = GetCurrent();
  if (!area) return nullptr;
  const int areaCount = static_cast<int>(ColorRuntimeManager::Instance->ColorDataManager->ColorDataSOList.size());
  return area->GetCurrentRoadMaterial(LevelManager::Instance->GetCurrentLevelIndex(), areaCount,
                                      ColorRuntimeBridgeLevels::Instance->ColorDataPerLevelsCount);
}

DESCRIBE(SceneColorInfoMono_VavoZaruz, FIELDS(GroundMeshRenderer))

void SceneColorInfoMono_VavoZaruz::SetCurrentColorDataToScene(const Ref<ColorDataBaseSO>& data, bool isFromDestroy) {
  const auto area = Cast<ColorDataSO_VavoZaruz>(data);
  if (!area) return;
  Environment::Current().Sky = area->SkyMaterial;
  // On the call from a destroy the ground is looked up by its name in the scene instead of through
  // GroundMeshRenderer.
  if (!isFromDestroy) {
    GroundMeshRenderer->SetSharedMaterial(area->GroundMaterial);
  } else if (const auto floor = FindObject("Floor Plane")) {
    if (const auto renderer = floor->FindInChildren<MeshRenderer>()) renderer->SetSharedMaterial(area->GroundMaterial);
  }
  for (const auto& segment : FindAllInScenes<VavoZaruzRoadSegment>()) segment->TakeLevelMaterial();
}

// Goes the other way: the sky and ground now in the scene overwrite those stored in the area.
void SceneColorInfoMono_VavoZaruz::CacheColorsToColorDataSO(const Ref<ColorDataBaseSO>& data) {
  const auto area = Cast<ColorDataSO_VavoZaruz>(data);
  if (!area) return;
  area->SkyMaterial = Environment::Current().Sky;
  area->GroundMaterial = GroundMeshRenderer->GetSharedMaterial();
}
