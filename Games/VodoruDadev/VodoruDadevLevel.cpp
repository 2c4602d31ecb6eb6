/*
 * Builds the canals of a level from templates and moves water between their pools one unit at a
 * time. GenerateLevel keeps a pointer to the level data and fills Tracks in the same order, so one
 * pair of indices finds both a pool and its record. A shift is checked by CanShift, changes both
 * pools through SetWaterLevel and then tells the listeners. A pool's level is a number that
 * changes at once, while its scale and colour follow by tween: rules read the number, and boats
 * float on the scale.
 */
#include "Games/VodoruDadev/VodoruDadevLevel.h"

#include "Engine/Animation/TweenTargets.h"
#include "Engine/Scene/Scene.h"
#include "ZidFramework/Core/Lists.h"
#include "ZidFramework/Core/Utilities.h"

using namespace engine;

DESCRIBE(LevelDataSerializable_VodoruDadev::WaterPool, FIELDS(WaterLevel, MaxWaterLevel, TerrainHeight))
DESCRIBE(LevelDataSerializable_VodoruDadev::WaterTrack, FIELDS(Lanes, Segments))
DESCRIBE(LevelDataSerializable_VodoruDadev::Boat,
         FIELDS(Template, TrackIndex, LaneIndex, PoolIndex, IsPositiveDirection))
DESCRIBE(LevelDataSerializable_VodoruDadev, FIELDS(Tracks, Boats))
DESCRIBE(LevelDataSO_VodoruDadev, FIELDS(LevelDataSerializable))
DESCRIBE(VodoruDadevWaterSegment, FIELDS(_waterLevel, WaterHeightScale, WaterLevelChangeTime, _transform, Renderer,
                                         GateOffset, GateAnimationDuration, FrontGate, BackGate, DepthColors,
                                         HighlightMaterial, LabelText, OnFilled, OnPicked))
DESCRIBE(VodoruDadevDoor, FIELDS(LeftDoor, RightDoor, AnimationDuration), OPERATIONS(Open, Close))
DESCRIBE(VodoruDadevLevelController,
         FIELDS(AllowInput, IsWaterShiftRestrictedByNeighbourhood, TrackSpacing, TileSize, DoorTemplate, WaterTemplate,
                TerrainChunkTemplate, TerrainChunkEndTemplate, OnShiftRefused))

// ----------------------------------------------------------------------------------------------------- pools and doors

void VodoruDadevWaterSegment::SetHighlighted(bool value) {
  Renderer->SetSharedMaterial(value ? HighlightMaterial : _instanceMaterial);
  if (value) OnPicked.Invoke();
}

void VodoruDadevWaterSegment::SetWaterLevel(int level) {
  _waterLevel = level;
  // An earlier shift may still be animating; its tween is brought to its end first, or two would
  // drive one colour.
  CompleteTweensOf(_instanceMaterial);
  // Level 0 takes an entry too, so four colours cover levels 0 to 3. Without a colour the water is
  // still scaled.
  if (HasIndex(DepthColors, level)) {
    ColorTo(_instanceMaterial, DepthColors[level], WaterLevelChangeTime);
  } else {
    LogError("A pool has no colour for the water level ", level);
  }
  CompleteTweensOf(_transform);
  ScaleTo(_transform, Axis::Y, static_cast<float>(level), WaterLevelChangeTime);
}

// Both gates move together, to height 0 when closed and to GateOffset when open. The sequence is
// returned so that a caller can chain it after a boat's move.
Sequence VodoruDadevWaterSegment::SetGateState(bool frontGate, bool backGate) {
  const Sequence gates = NewSequence();
  if (FrontGate) gates.Join(MoveLocalTo(FrontGate, Axis::Y, frontGate ? 0 : GateOffset, GateAnimationDuration));
  if (BackGate) gates.Join(MoveLocalTo(BackGate, Axis::Y, backGate ? 0 : GateOffset, GateAnimationDuration));
  return gates;
}

// The turn is relative to where the leaves stand, so Open and Close have to alternate.
Sequence VodoruDadevDoor::Swing(float degrees) {
  return NewSequence()
      .Append(RotateBy(LeftDoor, {0, degrees, 0}, AnimationDuration))
      .Join(RotateBy(RightDoor, {0, -degrees, 0}, AnimationDuration));
}

// ------------------------------------------------------------------------------------------------------------ building

void VodoruDadevLevelController::GenerateLevel(const LevelDataSerializable_VodoruDadev& levelData) {
  // Only the address is kept, so the caller's data has to stay alive until CleanupLevel.
  _levelData = &levelData;
  if (TerrainChunkTemplate.empty()) LogError("The canal has no templates for its banks");
  const float pitch = TileSize.y + TrackSpacing;
  // Centres the tracks on x = 0: three of them with a pitch of 2.5 stand at -2.5, 0 and 2.5.
  float x = -pitch * static_cast<float>(std::ssize(levelData.Tracks) - 1) / 2;
  for (const auto& track : levelData.Tracks) {
    Tracks.push_back(BuildTrack(track, {x, 0, 0}));
    x += pitch;
  }
}

VodoruDadevLevelController::TrackInstance VodoruDadevLevelController::BuildTrack(
    const LevelDataSerializable_VodoruDadev::WaterTrack& track, const Vector3& zero) {
  const Vector3 step(0, 0, TileSize.x);
  // The end pieces stand one step outside the pools: with four pools at steps 0 to 3, at -1 and 4.
  // A scale of -1 mirrors a piece, in x for the other bank and in z for the far end.
  for (const float side : {1.f, -1.f}) AddBank(TerrainChunkEndTemplate, zero - step, {side, 1, 1});
  for (const float side : {1.f, -1.f})
    AddBank(TerrainChunkEndTemplate, zero + step * static_cast<float>(track.Segments.size()), {side, 1, -1});

  TrackInstance built{zero, {}};
  Vector3 place = zero;
  for (const auto& pool : track.Segments) {
    // Raised ground lifts the whole pool: TerrainHeight 3 at a scale of 0.1 puts its floor 0.3 m
    // up.
    const Vector3 floor = place + Vector3(0, WaterTemplate->WaterHeightScale * pool.TerrainHeight, 0);
    const Ref<VodoruDadevWaterSegment> water = Copy(WaterTemplate, floor, Quaternion::Identity, &GetTransform());
    water->SetWaterLevel(pool.WaterLevel);
    water->SetNumber("");
    built.Segments.push_back(water);
    if (!TerrainChunkTemplate.empty())
      for (const float side : {1.f, -1.f})
        AddBank(ListUtilityZid::GetAtRandomIndex(TerrainChunkTemplate), place, {side, 1, 1});
    place += step;
  }
  return built;
}

void VodoruDadevLevelController::AddBank(const Ref<SceneObject>& original, const Vector3& place, const Vector3& scale) {
  Terrain.push_back(Copy(original, place, Quaternion::Identity, &GetTransform()));
  Terrain.back()->GetTransform().SetLocalScale(scale);
}

void VodoruDadevLevelController::CleanupLevel() {
  for (const TrackInstance& track : std::exchange(Tracks, {}))
    for (const Ref<VodoruDadevWaterSegment>& pool : track.Segments) Destroy(&pool->GetObject());
  for (const Ref<SceneObject>& bank : std::exchange(Terrain, {})) Destroy(bank);
  // GetRecord reads through this pointer, so levels and heights can't be asked for until the next
  // GenerateLevel.
  _levelData = nullptr;
}

// --------------------------------------------------------------------------------------------------------------- water

bool VodoruDadevLevelController::HasPool(int trackIndex, int segmentIndex) const {
  return HasIndex(Tracks, trackIndex) && HasIndex(Tracks[trackIndex].Segments, segmentIndex);
}

const LevelDataSerializable_VodoruDadev::WaterPool& VodoruDadevLevelController::GetRecord(int trackIndex,
                                                                                          int segmentIndex) const {
  return _levelData->Tracks.at(trackIndex).Segments.at(segmentIndex);
}

// Pools on different ground can be compared by this: 2 of water on ground 1 and 3 on ground 0 both
// give 3.
int VodoruDadevLevelController::GetWaterLevel(int trackIndex, int segmentIndex) const {
  const int water = GetPillar(trackIndex, segmentIndex)->GetWaterLevel();
  return water + GetRecord(trackIndex, segmentIndex).TerrainHeight;
}

// The same sum in metres, but taken from the animated scale, so it glides during a shift instead
// of jumping.
float VodoruDadevLevelController::GetPillarHeight(int trackIndex, int segmentIndex) const {
  const VodoruDadevWaterSegment& pool = *GetPillar(trackIndex, segmentIndex);
  return pool.GetWaterHeight() + pool.WaterHeightScale * GetRecord(trackIndex, segmentIndex).TerrainHeight;
}

Vector3 VodoruDadevLevelController::GetPillarTop(int trackIndex, int laneIndex, int segmentIndex) const {
  const float height = GetPillarHeight(trackIndex, segmentIndex);
  // A boat sits in the middle of its lane: with two lanes, at -0.25 or 0.25 of the width. The max
  // keeps 0 lanes from dividing by zero.
  const float across = (laneIndex + 0.5f) / std::max(_levelData->Tracks[trackIndex].Lanes, 1) - 0.5f;
  return Tracks[trackIndex].ZeroOffset + Vector3(across * TileSize.y, height, TileSize.x * segmentIndex);
}

Vector2Int VodoruDadevLevelController::FindSegmentIndex(const Ref<VodoruDadevWaterSegment>& segment) const {
  for (int track = 0; track < std::ssize(Tracks); ++track)
    for (int pool = 0; HasPool(track, pool); ++pool)
      if (GetPillar(track, pool) == segment) return {track, pool};
  return {-1, -1};
}

bool VodoruDadevLevelController::CanShift(Vector2Int from, Vector2Int to) const {
  if (from == to || !HasPool(from.x, from.y) || !HasPool(to.x, to.y)) return false;
  if (IsWaterShiftRestrictedByNeighbourhood && std::abs(from.y - to.y + from.x - to.x) != 1) return false;
  // The last unit stays in its pool, so a source needs at least 2. MaxWaterLevel limits the water
  // alone, without the ground.
  return GetPillar(from.x, from.y)->GetWaterLevel() > 1 &&
         GetPillar(to.x, to.y)->GetWaterLevel() < GetRecord(to.x, to.y).MaxWaterLevel;
}

bool VodoruDadevLevelController::TryShiftWaterLevel(Vector2Int fromIndex, Vector2Int toIndex) {
  if (!CanShift(fromIndex, toIndex)) {
    OnShiftRefused.Invoke();
    return false;
  }
  VodoruDadevWaterSegment &from = *GetPillar(fromIndex.x, fromIndex.y), &to = *GetPillar(toIndex.x, toIndex.y);
  from.SetWaterLevel(from.GetWaterLevel() - 1);
  to.SetWaterLevel(to.GetWaterLevel() + 1);
  to.OnFilled.Invoke();
  // Comes after both changes, because a listener that compares surfaces would otherwise see one
  // pool out of date.
  OnWaterLevelsChanged.Invoke();
  return true;
}

void VodoruDadevLevelController::TryShiftWaterLevel(const Ref<VodoruDadevWaterSegment>& fromWater,
                                                    const Ref<VodoruDadevWaterSegment>& toWater) {
  // A pool that isn't in Tracks becomes (-1, -1), which CanShift turns down, so this too ends in
  // OnShiftRefused.
  TryShiftWaterLevel(FindSegmentIndex(fromWater), FindSegmentIndex(toWater));
}
