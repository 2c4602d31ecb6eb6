/*
 * Shapes a cave level: terrain strips with random hills, pickups scattered between them, and the
 * pieces the figure meets. The strips must be generated before the pickups, because Scatter walks
 * along their finished points. Pickups find the figure through the collider that touches them, and
 * act on it by its SetCurrentBulletCount and AddForce. The obstacle only draws its height here;
 * the player controller decides what touching it means.
 */
#include "Games/DirareVove/DirareVoveCourse.h"

#include "Engine/Math/Random.h"
#include "Engine/Scene/Time.h"
#include "Games/DirareVove/DirareVovePlayer.h"
#include "ZidFramework/Core/Finding.h"
#include "ZidFramework/Core/Utilities.h"

using namespace engine;

DESCRIBE(DirareVoveRandomizePerlinOneDirectionalTerrainBehaviour,
         FIELDS(LevelController, Terrain, AmplitudeRange, FrequencyRange, FrequencyOffsetRange, TerrainStartOffset,
                TerrainLengthBeforeFinishLineOffset, UseFrequencyScalePerLength, FrequencyScalePer100Units),
         OPERATIONS(RandomizeTerrain))

void DirareVoveRandomizePerlinOneDirectionalTerrainBehaviour::RandomizeTerrain() {
  Terrain->GetTransform().SetLocalPosition({0, 0, TerrainStartOffset});
  const float finish = LevelController->FinishLineTransform->GetPosition().z;
  // With the finish at 205, an offset of 5 before it and a start of 5, the length is 195. The
  // start is a local z and the finish a world z, so this holds while the strip's parent stands
  // unturned and unscaled at z 0.
  Terrain->Length = finish - TerrainLengthBeforeFinishLineOffset - TerrainStartOffset;
  const bool isScaled = UseFrequencyScalePerLength && FrequencyScalePer100Units != 0;
  // A length of 195 with FrequencyScalePer100Units at 100 gives 1.95 times the drawn frequency. A
  // divisor of 0 turns the scaling off.
  const float scale = isScaled ? Terrain->Length / FrequencyScalePer100Units : 1;
  Terrain->Frequency = scale * VectorUtilityZid::Random(FrequencyRange);
  // The running clock shifts the noise, so two levels differ even if the range yields the same
  // number twice.
  Terrain->FrequencyOffset = static_cast<float>(Time::Real()) + VectorUtilityZid::Random(FrequencyOffsetRange);
  Terrain->Amplitude = VectorUtilityZid::Random(AmplitudeRange);
  Terrain->GenerateTerrain();
}

// ---------------------------------------------------------------------------------------------------------- scattering

DESCRIBE(DirareVovePickupController::PickupData, FIELDS(CurrentAnchoringType, Template, YRange, ZOffsetRange))
DESCRIBE(DirareVovePickupController,
         FIELDS(BottomTerrain, TopTerrain, DataList, CanGenerate, DistanceFromStart, DistanceFromEnd, InstanceList),
         OPERATIONS(GeneratePickups, DestroyPickups))

void DirareVovePickupController::GeneratePickups() {
  // Both strips are needed whatever the anchor type, since GetAnchor reads a point from each.
  if (!CanGenerate || !IsTerrainOk(BottomTerrain) || !IsTerrainOk(TopTerrain)) return;
  for (const PickupData& kind : DataList) Scatter(kind);
}

void DirareVovePickupController::Scatter(const PickupData& kind) {
  const std::vector<Vector3>& points = TopTerrain->Terrain->Points;
  const float first = points.front().z, last = points.back().z;
  // Here z runs in the top strip's own coordinates, and the step is drawn anew at the end of each
  // round, so the loop head has none.
  for (float z = first + DistanceFromStart; z < last - DistanceFromEnd;) {
    // With 100 points from z 0 to 200, a z of 50 gives 0.25 * 100, index 25. The same index serves
    // both strips, so their points should be spaced alike.
    const int index = FloorToInt(InverseLerp(first, last, z) * static_cast<float>(points.size()));
    const Vector3 anchor = GetAnchor(kind.CurrentAnchoringType, index);
    const Vector3 place = anchor + Vector3::Up * VectorUtilityZid::Random(kind.YRange);
    InstanceList.push_back(Copy(kind.Template, place, Quaternion::Identity, &GetTransform()));
    const float next = z + VectorUtilityZid::Random(kind.ZOffsetRange);
    // Without this a step of 0 or less would keep the loop running forever. The copy just placed
    // stays, and the other kinds are still scattered.
    if (next <= z)
      return LogWarning("The ZOffsetRange of ", kind.Template->Name, " must be above 0; no more are placed");
    z = next;
  }
}

Vector3 DirareVovePickupController::GetAnchor(PickupData::AnchoringType type, std::size_t index) const {
  const auto pointOf = [index](const PerlinOneDirectionalTerrain& terrain) {
    // The strips can differ in their number of points, so the index is held to the last point of
    // each.
    return terrain.GetTransform().ToWorldPoint(terrain.Points[std::min(index, terrain.Points.size() - 1)]);
  };
  const Vector3 top = pointOf(*TopTerrain->Terrain), bottom = pointOf(*BottomTerrain->Terrain);
  if (type == PickupData::AnchoringType::Top) return top;
  return type == PickupData::AnchoringType::Bottom ? bottom : (top + bottom) / 2;
}

void DirareVovePickupController::DestroyPickups() { ListUtilityZid::DestroyObjects(InstanceList); }

// -------------------------------------------------------------------------------------------------------------- pieces

DESCRIBE(DirareVoveBulletPickup, FIELDS(UseAmount, BulletRefillAmount, BulletRefillPercentage, OnPlayerTrigger))

void DirareVoveBulletPickup::OnTriggerEnter(Collider& other) {
  const auto player = OwnerOf<DirareVovePlayerController>(other);
  if (!player) return;
  // Shares round up: 0.25 of a magazine of 10 is 2.5 and refills 3. Bullets beyond MaxBulletCount
  // are lost, as SetCurrentBulletCount caps the sum.
  const int refill =
      UseAmount ? BulletRefillAmount : CeilToInt(BulletRefillPercentage * static_cast<float>(player->MaxBulletCount));
  player->SetCurrentBulletCount(player->GetCurrentBulletCount() + refill);
  OnPlayerTrigger.Invoke(GetTransform().GetPosition());
  Destroy(&GetObject());
}

DESCRIBE(DirareVovePowerUpPickup,
         FIELDS(ForceAmount, ForceMode, ForceTransform, DestroyOnPlayerTrigger, OnPlayerTrigger))

void DirareVovePowerUpPickup::OnTriggerEnter(Collider& other) {
  const auto player = OwnerOf<DirareVovePlayerController>(other);
  const auto frame = static_cast<long long>(Time::Frame);
  // The frame is noted only when a player is found, so another collider can't use up this frame's
  // push. The starting value of -1 matches no frame, which lets the first push through.
  if (!player || std::exchange(_lastForceFrame, frame) == frame) return;
  player->AddForce(ForceTransform->GetForward() * ForceAmount, ForceMode);
  OnPlayerTrigger.Invoke(ForceTransform->GetPosition());
  if (DestroyOnPlayerTrigger) Destroy(&GetObject());
}

DESCRIBE(DirareVoveObstacle, FIELDS(ScalePivot, HeightRange))

void DirareVoveObstacle::OnCreated() {
  if (!ScalePivot) return;
  const Vector3 scale = ScalePivot->GetLocalScale();
  // Only the height is drawn; width and depth stay as they were.
  ScalePivot->SetLocalScale({scale.x, VectorUtilityZid::Random(HeightRange), scale.z});
}
