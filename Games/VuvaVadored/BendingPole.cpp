/*
 * Builds a pole from equal straight segments, bends it to span two points, and moves rings along
 * it. Setup has to run first, since the bending works on the segments that it copies. The bend is
 * a single angle by which each segment turns from the one before, and GetAnglePerSegment finds it
 * by trying. A place on the pole is a share from 0 to 1, which GetParametrizedPosition turns into
 * a point; a ring travels by changing its share.
 */
#include "Games/VuvaVadored/BendingPole.h"

#include "Engine/Platform/Log.h"
#include "Engine/Rendering/Lines.h"
#include "Engine/Scene/Scene.h"
#include "Engine/Scene/Time.h"

using namespace engine;

DESCRIBE(BendingPoleSegment, FIELDS(LengthTransform, EndTransform, JointTransform))

void BendingPoleSegment::SetLength(float len) {
  LengthTransform->SetLocalScale({1, 1, len});
  // A length of 2 halves the joint's z scale, the inverse of the stretch above. It multiplies the
  // scale that the joint has, so a second call on the same segment would halve it again.
  if (JointTransform && len != 0)
    JointTransform->SetLocalScale(Scale(JointTransform->GetLocalScale(), Vector3(1, 1, 1 / len)));
}

DESCRIBE(BendingPoleController,
         FIELDS(SegmentRootTransform, StartTransform, EndTransform, SegmentTemplate, SegmentCount, SegmentLength,
                DisableAllExceptLastCollider, DisableLastCollider, IterationCount, OkError, CurrentlySetAngle,
                RefreshBendInUpdate, RefreshSetupByStartEndTransformInUpdate, GizmoT),
         OPERATIONS(Setup, SetupByStartEndTransform, UpdateBendByAngle))

void BendingPoleController::Setup() {
  const Vector3 start = StartTransform->GetPosition(), way = (EndTransform->GetPosition() - start).Normalized();
  for (const auto& segment : std::exchange(SegmentInstanceList, {}))
    if (segment) Destroy(&segment->GetObject());
  for (int i = 0; i < SegmentCount; ++i) {
    const auto segment =
        Copy(SegmentTemplate, start + way * (SegmentLength * i), Quaternion::LookRotation(way), SegmentRootTransform)
            ->Find<BendingPoleSegment>();
    SegmentInstanceList.push_back(segment);
    segment->SetLength(SegmentLength);
    // Overwritten in each pass, so after the loop this collider and the end below belong to the
    // last segment.
    EndCollider = segment->FindInChildren<Collider>();
    EndSegmentTransform = segment->EndTransform;
    if (EndCollider && (i == SegmentCount - 1 ? DisableLastCollider : DisableAllExceptLastCollider))
      EndCollider->SetEnabled(false);
  }
  TotalLength = SegmentLength * SegmentCount;
  if (TotalLength <= 0) LogError("The pole has no length");
}

void BendingPoleController::UpdateBendByAngle(float angle) {
  const Quaternion root = SegmentRootTransform->GetRotation();
  Vector3 place = StartTransform->GetPosition();
  for (std::size_t i = 0; i < SegmentInstanceList.size(); ++i) {
    // With 4 segments and an angle of 10 they stand at 0, 10, 20 and 30 degrees from the root.
    const Quaternion rotation = root * Quaternion::Euler(angle * i, 0, 0);
    SegmentInstanceList[i]->LengthTransform->SetPositionAndRotation(place, rotation);
    place += rotation * Vector3::Forward * SegmentLength;
  }
}

float BendingPoleController::GetAnglePerSegment(const Vector3& s, const Vector3& e) {
  const float wanted = Distance(s, e);
  if (SegmentInstanceList.empty() || wanted >= SegmentLength * SegmentCount - 0.01f) return 0;
  // Halves the range at each try, since a sharper bend brings the ends closer together. With 10
  // segments it starts at 18 out of 36; if the chord is too long, 18 becomes the lower limit and
  // 27 is next.
  float low = 0, high = 360.0f / SegmentCount, guess = high / 2;
  for (int i = 0; i < IterationCount; ++i, guess = (low + high) / 2) {
    // Each try bends the real segments, so the caller has to set the final bend afterwards.
    UpdateBendByAngle(guess);
    const float chord = Distance(s, EndSegmentTransform->GetPosition());
    if (std::abs(chord - wanted) < OkError) break;
    (chord > wanted ? low : high) = guess;
  }
  return guess;
}

void BendingPoleController::SetupByStartEndTransform() {
  if (SegmentInstanceList.empty()) return;
  const Vector3 start = StartTransform->GetPosition(), end = EndTransform->GetPosition(), way = end - start;
  if (EndCollider) EndCollider->SetEnabled(false);
  CurrentlySetAngle = GetAnglePerSegment(start, end);
  // On average the segments lean by half of the whole turn, which is taken off so that the chord
  // points at the end. For a level way, 5 segments with an angle of 10 run from -20 to 20 degrees.
  const float pitch =
      std::atan2(-way.y, std::hypot(way.x, way.z)) * Degrees - CurrentlySetAngle * (SegmentCount - 1) / 2;
  const bool isAhead = way.z > 0;
  // An end behind the start gets the mirror image: the same 5 segments run from 200 down to 160
  // degrees.
  SegmentRootTransform->SetLocalEuler({isAhead ? pitch : 180 - pitch, 0, 0});
  UpdateBendByAngle(isAhead ? CurrentlySetAngle : -CurrentlySetAngle);
  if (EndCollider) EndCollider->SetEnabled(!DisableLastCollider);
}

Vector3 BendingPoleController::GetParametrizedPosition(float t, Ref<Transform>& rotationTransform) const {
  rotationTransform = StartTransform;
  const int count = static_cast<int>(SegmentInstanceList.size());
  if (count == 0) return StartTransform->GetPosition();
  const float along = Clamp01(t) * count;
  // At a t of 1 the floor is the segment count itself, so the index is held at the last segment,
  // and the remainder of 1 then leads to its far end.
  const int index = std::min(FloorToInt(along), count - 1);
  rotationTransform = SegmentInstanceList[index]->LengthTransform;
  return rotationTransform->GetPosition() + rotationTransform->GetForward() * (SegmentLength * (along - index));
}

void BendingPoleController::OnFrame() {
  if (RefreshBendInUpdate) UpdateBendByAngle(CurrentlySetAngle);
  if (RefreshSetupByStartEndTransformInUpdate) SetupByStartEndTransform();
}

void BendingPoleController::OnDrawLines() {
  if (SegmentInstanceList.empty()) return;
  Ref<Transform> segment;
  const Vector3 point = GetParametrizedPosition(GizmoT, segment);
  Lines::Color = Color::Red;
  Lines::Ray(point, segment->GetRight());
  Lines::Color = Color::Green;
  Lines::Ray(point, segment->GetUp());
}

// --------------------------------------------------------------------------------------------------------------- rings

DESCRIBE(VuvaVadoredPoleRingController,
         FIELDS(PoleController, RingTemplate, DeltaTPerTemplate, SpawnT, StartT, TimeToReachFinalT, TLerpCurve),
         OPERATIONS(AddRing))

void VuvaVadoredPoleRingController::AddRing() {
  const float length = PoleController->TotalLength;
  // DeltaTPerTemplate is a distance, and the length makes it a share: 0.2 on a pole of 4 puts the
  // third ring 0.1 beyond StartT.
  const float rest = StartT + (length > 0 ? DeltaTPerTemplate * RingDataList.size() / length : 0);
  RingDataList.push_back({.CurrentT = SpawnT,
                          .FinalT = rest,
                          .RingTransform = &Copy(RingTemplate, &GetTransform())->GetTransform(),
                          .StartT = SpawnT,
                          .TargetT = rest,
                          .TotalLerpTime = TimeToReachFinalT});
  Place(RingDataList.back());
}

void VuvaVadoredPoleRingController::OnLateFrame() {
  for (RingData& ring : RingDataList) {
    ring.CurrentLerpTime = std::min(ring.CurrentLerpTime + Time::Step, ring.TotalLerpTime);
    const float share = ring.TotalLerpTime > 0 ? ring.CurrentLerpTime / ring.TotalLerpTime : 1;
    ring.CurrentT = Lerp(ring.StartT, ring.TargetT, TLerpCurve.Evaluate(share));
    // Done for rings that have arrived as well, so that they stay on the pole when it bends.
    Place(ring);
  }
}

void VuvaVadoredPoleRingController::Place(const RingData& ring) const {
  Ref<Transform> segment;
  const Vector3 point = PoleController->GetParametrizedPosition(ring.CurrentT, segment);
  ring.RingTransform->SetPositionAndRotation(point, segment->GetRotation());
}
