/*
 * Sends boats through the canals in answer to changes of water. Such a change reaches
 * MovePlayerIfNeeded, which takes a waiting boat into the next pool (Sail) or out of the canal
 * (CheckWin, then Leave). After a move it is called again, so one shift can carry a boat through
 * several pools. A boat with a CurrentTween is left alone until that is done. The callbacks find
 * boats by index, so PlayerInstances has to keep its order from Setup to Unsetup.
 */
#include "Games/VodoruDadev/VodoruDadevMainController.h"

#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/ThisLevel.h"

using namespace engine;

DESCRIBE(VodoruDadevMainController,
         FIELDS(PlayerMoveDelay, PlayerMoveTime, LevelController, OnWaterShifted, OnBoatLeft))

namespace {

// A surface as GetWaterLevel counts it, ground included.
constexpr int kSeaLevel = 1;
constexpr float kExitWay = 50;          // metres
constexpr float kExitGateDelay = 0.5f;  // seconds

}  // namespace

void VodoruDadevMainController::Setup() {
  Super::Setup();
  const auto& level = ThisLevel::GetData<LevelDataSerializable_VodoruDadev>();
  // Launch asks for pools and their heights, so the canals have to stand first.
  LevelController->GenerateLevel(level);
  for (const auto& boat : level.Boats) Launch(boat);
  ThisLevel::Listen(LevelController->OnWaterLevelsChanged, {this, &Self::WaterLevelChangedListener});
  LevelController->AllowInput = true;
}

void VodoruDadevMainController::Launch(const LevelDataSerializable_VodoruDadev::Boat& boat) {
  if (!boat.Template || !LevelController->HasPool(boat.TrackIndex, boat.PoolIndex))
    return LogError("A boat of level ", ThisLevel::GetIndex() + 1, " has no template or no pool, and is left out");
  const Vector3 place = LevelController->GetPillarTop(boat.TrackIndex, boat.LaneIndex, boat.PoolIndex);
  const Quaternion heading = Quaternion::Euler(0, boat.IsPositiveDirection ? 0 : 180, 0);
  const Ref<SceneObject> copy =
      ThisLevel::Spawn(Ref<SceneObject>(&boat.Template->GetObject()), place, heading, &GetTransform());
  PlayerInstances.push_back({true, &copy->GetTransform(), boat.IsPositiveDirection ? 1 : -1, boat.PoolIndex, boat, {}});
}

void VodoruDadevMainController::CustomUpdate() {
  // Only the height is set here; x and z are left to the tweens. A boat that has left no longer
  // follows its pool.
  for (const PlayerBoatState& boat : PlayerInstances) {
    if (!boat.IsActive) continue;
    Vector3 place = boat.Instance->GetPosition();
    place.y = LevelController->GetPillarHeight(boat.Boat.TrackIndex, boat.CurrentPillarIndex);
    boat.Instance->SetPosition(place);
  }
}

void VodoruDadevMainController::Unsetup(bool isQuittingGameplay) {
  Super::Unsetup(isQuittingGameplay);
  // The callbacks index PlayerInstances, so no boat's tween may outlive the list.
  for (const PlayerBoatState& boat : std::exchange(PlayerInstances, {})) boat.CurrentTween.Kill();
  LevelController->CleanupLevel();
}

void VodoruDadevMainController::WaterLevelChangedListener() {
  OnWaterShifted.Invoke();
  MovePlayerIfNeeded(true);
}

void VodoruDadevMainController::MovePlayerIfNeeded(bool delayMovement) {
  const float delay = delayMovement ? PlayerMoveDelay : 0;
  for (int index = 0; index < std::ssize(PlayerInstances); ++index) {
    const PlayerBoatState& boat = PlayerInstances[index];
    if (boat.CurrentTween) continue;
    // A boat in pool 0 with IndexDelta -1 looks for pool -1, finds none and so is at its way out.
    // Boats that have left stay in the list and can get there too; CheckWin turns them away.
    const int next = boat.CurrentPillarIndex + boat.IndexDelta;
    if (!LevelController->HasPool(boat.Boat.TrackIndex, next)) {
      CheckWin(index, delay);
    } else if (CanEnter(boat, next)) {
      Sail(index, delay);
    } else {
      LevelController->AllowInput = true;
    }
  }
}

bool VodoruDadevMainController::CanEnter(const PlayerBoatState& boat, int pool) const {
  const int track = boat.Boat.TrackIndex;
  // A boat in another lane doesn't block, and one under way holds the pool it came from until it
  // arrives.
  const bool isTaken = std::ranges::any_of(PlayerInstances, [&](const PlayerBoatState& other) {
    return other.IsActive && other.Boat.TrackIndex == track && other.Boat.LaneIndex == boat.Boat.LaneIndex &&
           other.CurrentPillarIndex == pool;
  });
  return !isTaken &&
         LevelController->GetWaterLevel(track, boat.CurrentPillarIndex) == LevelController->GetWaterLevel(track, pool);
}

void VodoruDadevMainController::Sail(int boatIndex, float delay) {
  PlayerBoatState& boat = PlayerInstances[boatIndex];
  const int track = boat.Boat.TrackIndex, next = boat.CurrentPillarIndex + boat.IndexDelta;
  const bool isForward = boat.IndexDelta >= 0;
  VodoruDadevWaterSegment &from = *LevelController->GetPillar(track, boat.CurrentPillarIndex),
                          &to = *LevelController->GetPillar(track, next);
  LevelController->AllowInput = false;
  // Opens the two gates between the pools: going forward, the front one here and the back one of
  // the next. They start at once, while the boat waits out the delay.
  from.SetGateState(!isForward, isForward);
  to.SetGateState(isForward, !isForward);
  const float z = LevelController->GetPillarTop(track, boat.Boat.LaneIndex, next).z;
  // On arrival the index moves on first, so the boat takes its height from the new pool. Then the
  // gates shut, and after that the boat may go further.
  boat.CurrentTween =
      NewSequence()
          .Wait(delay)
          .Append(MoveTo(boat.Instance, Axis::Z, z, PlayerMoveTime).Ease(Ease::Linear))
          .Call({this, [this, boatIndex, next] { PlayerInstances[boatIndex].CurrentPillarIndex = next; }})
          .Append(from.SetGateState(true, true))
          .Join(to.SetGateState(true, true))
          .OnComplete({this, [this, boatIndex] { PlayerMoveCompleted(boatIndex); }});
}

void VodoruDadevMainController::PlayerMoveCompleted(int boatIndex) {
  // MovePlayerIfNeeded passes over a boat that still has a tween, so this is cleared first.
  PlayerInstances[boatIndex].CurrentTween = {};
  MovePlayerIfNeeded(false);  // this one goes on or leaves, and another may follow it
}

void VodoruDadevMainController::CheckWin(int boatIndex, float delay) {
  PlayerBoatState& boat = PlayerInstances[boatIndex];
  if (!boat.IsActive || boat.CurrentTween) return;
  // The ground counts here: 1 of water on ground 0 lets the boat out, 1 on ground 1 doesn't.
  if (LevelController->GetWaterLevel(boat.Boat.TrackIndex, boat.CurrentPillarIndex) != kSeaLevel) {
    LevelController->AllowInput = true;
    return;
  }
  VodoruDadevWaterSegment& pool = *LevelController->GetPillar(boat.Boat.TrackIndex, boat.CurrentPillarIndex);
  const bool isForward = boat.IndexDelta >= 0;
  // Keeps the pace of sailing: with a TileSize.x of 2 and 0.3 s a pool, 50 m take 7.5 s. The max
  // avoids a division by zero.
  const float seconds = kExitWay / std::max(LevelController->TileSize.x, 0.01f) * PlayerMoveTime;
  pool.SetGateState(!isForward, isForward);
  boat.CurrentTween = NewSequence()
                          .Wait(delay)
                          .Call({this, [this, boatIndex] { Leave(boatIndex); }})
                          .Append(MoveBy(boat.Instance, {0, 0, boat.IndexDelta * kExitWay}, seconds))
                          .Join(NewSequence().Wait(kExitGateDelay).Append(pool.SetGateState(isForward, !isForward)));
}

void VodoruDadevMainController::Leave(int boatIndex) {
  // Set first, because the count below, CanEnter and CustomUpdate go by it.
  PlayerInstances[boatIndex].IsActive = false;
  LevelController->AllowInput = true;
  const auto gone = std::ranges::count(PlayerInstances, false, &PlayerBoatState::IsActive);
  // The first of four boats to leave reports 0.25.
  OnBoatLeft.Invoke(static_cast<float>(gone) / static_cast<float>(PlayerInstances.size()));
  if (gone == std::ssize(PlayerInstances)) return GameplayManager::Instance->GameWon();
  MovePlayerIfNeeded(false);  // its pool is free
}
