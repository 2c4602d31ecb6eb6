/*
 * Lays the race track segment by segment and handles its start, finish and result.
 * GenerateEnvSetup clears the old road and builds the first stretch, which must exist before the
 * rivals are placed. UpdateToNextSegment counts the segments the player has passed and either
 * extends the road or ends the game, while a rival that outruns the road can ask for more as well.
 * Hidden segments stay in the list, so an index remains valid for the whole race.
 */
#include "Games/VavoZaruz/VavoZaruzRoadManager.h"

#include "Engine/Math/Random.h"
#include "Engine/Rendering/Renderer.h"
#include "Games/VavoZaruz/VavoZaruzAreas.h"
#include "Games/VavoZaruz/VavoZaruzPlayerCar.h"
#include "Games/VavoZaruz/VavoZaruzRivals.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/Utilities.h"

using namespace engine;

DESCRIBE(LevelDataSerializable_VavoZaruz)
DESCRIBE(LevelDataSO_VavoZaruz, FIELDS(LevelDataSerializable))

VavoZaruzLanes VavoZaruzLanes::OfRoad() {
  // At least one lane keeps the division defined; 15 units in 3 lanes make 5 each.
  const int count = std::max(VavoZaruzCarAIManager::Instance->TrackCount, 1);
  return {count, VavoZaruzRoadManager::Instance->RoadWidth / count};
}

// Adding 1 to Count - 1 and wrapping round can't return the same lane: from lane 2 of 3 it gives 0
// or 1. With a single lane there is no other, so that one comes back.
int VavoZaruzLanes::DrawOtherThan(int lane) const {
  return lane < 0 || Count == 1 ? Random::Range(0, Count) : (lane + Random::Range(1, Count)) % Count;
}

// ------------------------------------------------------------------------------------------------------------ building

DESCRIBE(VavoZaruzRoadManager,
         FIELDS(StartingRoadSegmentSceneObject, MyTransform, RoadWidth, RoadSegmentTemplate, InitialSegmentCount,
                MaxGeneratedSegmentCount, InitialSegmentPreLength, InitialSegmentStraightLength, SegmentLength,
                TangentLength, LimitAngle, StraightSegmentChance, TurnAngles, TUnitOffsetFromFirstCarToStartObject,
                StartObjectTransform, EndObjectTransform, FinishLineExtraStraightSegmentCount, FirstPlacesForWin),
         OPERATIONS(GenerateEnvSetup, TestGenerateNextSegment))

void VavoZaruzRoadManager::GenerateEnvSetup() {
  ClearRoad();
  const auto at = [](float z) { return Vector3(0, 0, z); };
  // With the defaults this is a straight from z -100 to 500 with its handles at 0 and 400. The
  // next segment takes its heading from it.
  Append({at(InitialSegmentPreLength), at(InitialSegmentPreLength + TangentLength),
          at(InitialSegmentStraightLength - TangentLength), at(InitialSegmentStraightLength)},
         0, false);
  CurrentSegment = GeneratedSegmentsList[0];
  while (GeneratedSegmentCount < std::min(InitialSegmentCount, MaxGeneratedSegmentCount))
    GenerateNextSegment(false, false);
  // The loop stops at MaxGeneratedSegmentCount, so a larger initial count needs the finish stretch
  // at once.
  if (InitialSegmentCount > MaxGeneratedSegmentCount) GenerateNextSegmentFinal();
  SetStartingRoadSegmentMaterials();
  CarBaseByOrderList.clear();
}

void VavoZaruzRoadManager::GenerateNextSegment(bool forceStraight, bool isFirstOfTheLastSegments) {
  // A rival far ahead has road built too, and must not take the player's away.
  const int behind = GeneratedSegmentCount - InitialSegmentCount - 1;
  // With 4 initial segments, the player's second passed segment finds 5 built: segment 0 is
  // hidden, and the one just left stays in sight.
  if (behind >= 0 && behind < CurrentPassedSegmentCount && GeneratedSegmentCount < MaxGeneratedSegmentCount)
    GeneratedSegmentsList[behind]->GetObject().SetActive(false);

  const auto& last = GetSegment(GeneratedSegmentCount - 1).CatmullRomSegmentPoints;
  // The new first handle repeats the closing handle of the last segment in direction and length,
  // so the road joins without a kink.
  const Vector3 start = last[3]->GetPosition(), handle = start - last[2]->GetPosition();
  if (forceStraight || Random::Value() < StraightSegmentChance) {
    const Vector3 end = start + handle.Normalized() * SegmentLength;
    return Append({start, start + handle, end - handle, end}, 0, isFirstOfTheLastSegments);
  }
  const float angle = DrawTurn(), halfArc = std::abs(angle) * Radians / 2;
  // The chord of an arc points half the turn away from the old heading. Applying the half turn
  // once more gives the closing heading, turned by the full angle.
  const Quaternion halfTurn = Quaternion::Euler(0, -angle / 2, 0);
  const Vector3 chord = halfTurn * handle.Normalized();
  // The chord is shorter than its arc by sin(half) / half: a turn of 30 degrees over 500 units
  // ends about 494 units away. At angle 0 that would be 0 / 0, hence the separate case.
  const Vector3 end = start + chord * (angle == 0 ? SegmentLength : SegmentLength * std::sin(halfArc) / halfArc);
  Append({start, start + handle, end - halfTurn * chord * (SegmentLength / 3), end}, angle, isFirstOfTheLastSegments);
}

float VavoZaruzRoadManager::DrawTurn() {
  if (TurnAngles.empty()) {
    LogError("VavoZaruzRoadManager has no TurnAngles");
    return 0;
  }
  float angle = Random::Value() < 0.5f ? -1 : 1;
  angle *= ListUtilityZid::GetAtRandomIndex(TurnAngles);
  // At 60 degrees another 30 would pass a limit of 75, so the turn is flipped and the road returns
  // to 30. This keeps the limit as long as each turn angle is itself smaller than LimitAngle.
  if (std::abs(CurrentAngle + angle) >= LimitAngle) angle = -angle;
  CurrentAngle += angle;
  return angle;
}

void VavoZaruzRoadManager::Append(const std::array<Vector3, 4>& points, float angle, bool isFirstOfTheLastSegments) {
  const Ref<VavoZaruzRoadSegment> segment = Copy(RoadSegmentTemplate, Vector3::Zero, Quaternion::Identity, MyTransform);
  GeneratedSegmentsList.push_back(segment);
  segment->GetObject().Name = Join("Segment ", ++GeneratedSegmentCount);
  for (std::size_t i = 0; i < points.size(); ++i) segment->CatmullRomSegmentPoints.at(i)->SetPosition(points[i]);
  segment->MyCurvatureAngle = angle;
  // Needed before the meshes are made, as their texture continues from this length. MyTotalLength
  // is known only after that, so CurrentLength grows last.
  segment->PreviousLength = CurrentLength;
  segment->CreateAllMeshes();
  segment->GenerateLanes(GeneratedSegmentCount - 1, isFirstOfTheLastSegments);
  CurrentLength += segment->MyTotalLength;
}

// The count decides: below the maximum an ordinary segment follows, at the maximum the whole
// finish stretch, and above it nothing, so further calls are harmless. A maximum of 10 with no
// extra straights gives 11 segments.
void VavoZaruzRoadManager::GenerateNextSegmentFinal() {
  if (GeneratedSegmentCount < MaxGeneratedSegmentCount) return GenerateNextSegment(false, false);
  if (GeneratedSegmentCount > MaxGeneratedSegmentCount) return;
  GenerateNextSegment(true, true);
  // Must run while the first finish segment is still the newest, since the line goes to the start
  // of the last one in the list.
  SetEndObjectTransform();
  for (int i = 0; i < FinishLineExtraStraightSegmentCount; ++i) GenerateNextSegment(true, false);
}

void VavoZaruzRoadManager::SetStartObjectTransform() {
  const auto& rivals = VavoZaruzCarAIManager::Instance->CarAIList;
  // The rivals were added row by row, so the last one is furthest ahead. An offset of 3 units on
  // segments of 500 adds 0.006.
  const float t =
      (rivals.empty() ? 0 : rivals.back()->GetFinalT()) + TUnitOffsetFromFirstCarToStartObject / SegmentLength;
  const RoadFrame frame = GetFrame(FloorToInt(t), t - FloorToInt(t));
  StartObjectTransform->SetPositionAndRotation(frame.Position, Quaternion::LookRotation(frame.Forward));
  StartObjectTransform->GetObject().SetActive(true);
}

void VavoZaruzRoadManager::SetEndObjectTransform() {
  const RoadFrame frame = GetFrame(GeneratedSegmentCount - 1, 0);
  EndObjectTransform->SetPositionAndRotation(frame.Position, Quaternion::LookRotation(frame.Forward));
  // As a child of its segment the finish line moves along in ShiftWorld, which is why ShiftStart
  // leaves it out.
  EndObjectTransform->SetParent(GeneratedSegmentsList.back()->MyTransform);
  EndObjectTransform->GetObject().SetActive(true);
}

void VavoZaruzRoadManager::SetStartingRoadSegmentMaterials() {
  const Ref<Material> material = ColorDataSO_VavoZaruz::GetLevelRoadMaterial();
  const Ref<MeshRenderer> surface = StartingRoadSegmentSceneObject->Find<MeshRenderer>();
  if (material && surface) surface->SetSharedMaterial(material);
}

void VavoZaruzRoadManager::ClearRoad() {
  // Taken off its segment first, or it would be destroyed along with it.
  EndObjectTransform->SetParent(MyTransform);
  EndObjectTransform->GetObject().SetActive(false);
  for (const auto& segment : GeneratedSegmentsList) Destroy(&segment->GetObject());
  GeneratedSegmentsList.clear();
  CurrentAngle = CurrentLength = 0;
  CurrentPassedSegmentCount = GeneratedSegmentCount = 0;
  // Moves the start pieces back by everything ShiftStart has added up, which also returns the sum
  // to zero.
  ShiftStart(-_startShift);
  StartingRoadSegmentSceneObject->SetActive(true);
}

void VavoZaruzRoadManager::Unsetup(bool isQuittingGameplay) {
  Super::Unsetup(isQuittingGameplay);
  ClearRoad();
  SetStartingRoadSegmentMaterials();
}

// ------------------------------------------------------------------------------------------------------------ the race

bool VavoZaruzRoadManager::UpdateToNextSegment() {
  if (CurrentPassedSegmentCount++ == 0) {
    StartObjectTransform->GetObject().SetActive(false);
    StartingRoadSegmentSceneObject->SetActive(false);
  }
  if (CurrentPassedSegmentCount >= MaxGeneratedSegmentCount) {
    EvaluateGameEnd();
    return true;
  }
  // Extends the road before the lookup below, which would otherwise settle for the last existing
  // segment.
  GenerateNextSegmentFinal();
  CurrentSegment = &GetSegment(CurrentPassedSegmentCount);
  return false;
}

void VavoZaruzRoadManager::EvaluateGameEnd() {
  const Ref<VavoZaruzCarBase> player = &*VavoZaruzCarInputManager::Instance;
  CarBaseByOrderList = {player};
  for (const auto& rival : VavoZaruzCarAIManager::Instance->CarAIList) CarBaseByOrderList.push_back(rival);
  std::ranges::stable_sort(CarBaseByOrderList, {}, [](const auto& car) { return car->MyCurrentOrder; });
  GameplayManager& game = *GameplayManager::Instance;
  // Orders start at 0, so a limit of 2 lets the first three places win. The sorted list is ready
  // before the game ends.
  game.EndGame(player->MyCurrentOrder <= FirstPlacesForWin);
}

void VavoZaruzRoadManager::ShiftWorld(const Vector3& offset) {
  for (const auto& segment : GeneratedSegmentsList) {
    segment->MyTransform->Translate(offset);
    // Segments cache the positions of their points, so without a forced refresh GetFrame would
    // still answer with the old place.
    segment->RefreshPositions(true);
  }
  ShiftStart(offset);
}

void VavoZaruzRoadManager::ShiftStart(const Vector3& offset) {
  StartingRoadSegmentSceneObject->GetTransform().Translate(offset);
  StartObjectTransform->Translate(offset);
  _startShift += offset;
}

VavoZaruzRoadSegment& VavoZaruzRoadManager::GetSegment(int index) const {
  // Only the upper end is clamped; a negative index or an empty road is rejected by at().
  return *GeneratedSegmentsList.at(std::min(index, GeneratedSegmentCount - 1));
}

RoadFrame VavoZaruzRoadManager::GetFrame(int segmentIndex, float t) const {
  return GetSegment(segmentIndex).GetFrame(segmentIndex < GeneratedSegmentCount ? t : 1);
}

Vector3 VavoZaruzRoadManager::GetCurrentRoadForwardVector(const Vector3& position) const {
  return CurrentSegment->GetForwardOnSegment(CurrentSegment->GetTPositionOnSegment(position));
}
