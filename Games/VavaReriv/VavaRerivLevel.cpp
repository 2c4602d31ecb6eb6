/*
 * Spawns the level, records its floors and replaces loose humans that are taken. Setup() fills
 * LevelTemplateData through ReadFloors(), and the pickup methods then work on those lists.
 * RemovePickup() may start a delayed routine, which brings a new human back through
 * AddPickupToFloor(). Stop() cancels the routines still waiting and removes the navigation ground.
 */
#include "Games/VavaReriv/VavaRerivLevel.h"

#include "Engine/Math/Random.h"
#include "Engine/Navigation/Navigation.h"
#include "Engine/Rendering/Lines.h"
#include "Games/VavaReriv/VavaRerivHumans.h"
#include "Games/VavaReriv/VavaRerivLadders.h"
#include "Games/VavaReriv/VavaRerivRunners.h"
#include "ZidFramework/Core/Finding.h"
#include "ZidFramework/Core/ThisLevel.h"
#include "ZidFramework/Core/Utilities.h"

using namespace engine;

DESCRIBE(LevelDataSerializable_VavaReriv, FIELDS(LevelTemplate, NavMeshData))

Ref<Transform> LevelDataSerializable_VavaReriv::GetSpawnPoint(int index) const {
  // With four children, indices 0 to 3 are valid; a missing template or a higher index ends in the
  // log and null.
  if (LevelTemplate && index < LevelTemplate->GetTransform().GetChildCount())
    return LevelTemplate->GetTransform().GetChild(index);
  LogError("The level has no spawn point ", index);
  return nullptr;
}

DESCRIBE(LevelDataSO_VavaReriv, FIELDS(LevelDataSerializable))

DESCRIBE(VavaRerivLevelTemplateData)

void VavaRerivLevelTemplateData::Init(int levelNum) {
  LevelNum = levelNum;
  // One more height than there are lists: levelNum 3 gives heights for floors 0 to 3, but pickups
  // and build areas only for 0 to 2.
  PlatformHeights.assign(levelNum + 1, 0);
  Pickups.assign(levelNum, {});
  BuildAreas.assign(levelNum, {});
}

void VavaRerivLevelTemplateData::Unsetup() {
  for (PickupList& floor : Pickups)
    for (const auto& pickup : std::exchange(floor, {}))
      if (pickup) Destroy(&pickup->GetObject());
}

DESCRIBE(VavaRerivLevelGoal)

void VavaRerivLevelGoal::OnTriggerEnter(Collider& other) {
  if (const auto runner = OwnerOf<VavaRerivEntityController>(other))
    runner->FinishLevel(VavaRerivEntityController::StateType::Won);
}

// ----------------------------------------------------------------------------------------------------------- the level

DESCRIBE(VavaRerivLevelController, FIELDS(PickupTemplate, FloorNum, MaxPickupsPerFloor, PickupSummonDelay))

void VavaRerivLevelController::Setup() {
  const auto& level = ThisLevel::GetData<LevelDataSerializable_VavaReriv>();
  if (level.NavMeshData) Navigation::Add(level.NavMeshData);
  LevelInstance = ThisLevel::Spawn(level.LevelTemplate);
  LevelTemplateData = LevelInstance->FindInChildren<VavaRerivLevelTemplateData>();
  ReadFloors();
  Navigation::FindNearest({}, 1);  // the first question builds the ground: now, and not in the first step of play
}

void VavaRerivLevelController::ReadFloors() {
  VavaRerivLevelTemplateData& data = *LevelTemplateData;
  const Transform& floors = data.GetTransform();
  // The top can't lie beyond the last child: FloorNum 3 with three children gives 2. FloorNum
  // keeps its value, so code that walks the floors must use LevelNum.
  const int top = std::max(std::min(FloorNum, floors.GetChildCount() - 1), 0);
  if (top != FloorNum) LogWarning("The level has ", top, " floors below its top, not ", FloorNum);
  // Sizes the lists that the loops below write by index, so it has to come first.
  data.Init(top);
  for (int k = 0; k <= top; ++k) data.PlatformHeights[k] = floors.GetChild(k)->GetPosition().y;
  for (int k = 0; k < top; ++k) {
    data.Pickups[k] = floors.GetChild(k)->FindAllInChildren<VavaRerivPickupHuman>();
    data.BuildAreas[k] = floors.GetChild(k)->FindAllInChildren<VavaRerivLadderBuildArea>();
    // The pile hands this number to each human it drops.
    for (const auto& area : data.BuildAreas[k]) area->HumanStack->FloorIndex = k;
  }
  const Ref<VavaRerivLevelGoal> goal = floors.GetChild(top)->FindInChildren<VavaRerivLevelGoal>();
  if (!goal) return LogError("The level has no goal on its top floor");
  data.GoalPosition = goal->GetTransform().GetPosition();
  // The height of the floor replaces that of the goal object, which may stand higher or lower.
  data.GoalPosition.y = data.PlatformHeights[top];
}

void VavaRerivLevelController::Stop() {
  for (const RoutineHandle& summon : std::exchange(_runningSummonPickupRoutines, {})) StopRoutine(summon);
  Navigation::RemoveAll();
}

void VavaRerivLevelController::OnQuitting() { Navigation::RemoveAll(); }

// ---------------------------------------------------------------------------------------------------- its loose humans

void VavaRerivLevelController::AddPickupToFloor(const Ref<VavaRerivPickupHuman>& pickup, int floorNum) {
  // This also guards the index, as there are just LevelNum lists.
  if (floorNum >= LevelTemplateData->LevelNum) return;  // nobody looks for humans on the top floor
  LevelTemplateData->Pickups[floorNum].push_back(pickup);
  OnPickupSpawned.Invoke(pickup);
}

void VavaRerivLevelController::RemovePickup(const Vector3& position) {
  for (int floor = 0; floor < LevelTemplateData->LevelNum; ++floor) {
    auto& pickups = LevelTemplateData->Pickups[floor];
    // Compares positions exactly, so the caller must pass the pickup's position as it is now;
    // without a match on any floor nothing happens.
    const auto taken = std::ranges::find_if(
        pickups, [&](const auto& pickup) { return pickup && pickup->GetTransform().GetPosition() == position; });
    if (taken == pickups.end()) continue;
    pickups.erase(taken);
    // Counted after the removal: with a maximum of 8, a floor that goes from 8 to 7 gets a new
    // human, one that goes from 10 to 9 does not.
    if (std::ssize(pickups) < MaxPickupsPerFloor)
      _runningSummonPickupRoutines.push_back(StartRoutine(SummonPickupDelayed(SamplePositionOnFloor(floor), floor)));
    return;
  }
}

// Tries three places, around x = -12, 0 and 12, each shifted at random, and picks one of those
// that found ground on this floor. For floor 2 the middle lies at z = 58.
Vector3 VavaRerivLevelController::SamplePositionOnFloor(int floor) {
  constexpr float kReach = 12, kHighestStep = 0.5f;
  const Vector3 middle(0, LevelTemplateData->PlatformHeights.at(floor), 30.f * floor - 2);
  std::vector<Vector3> points;
  for (const float x : {-kReach, 0.f, kReach}) {
    const auto point = Navigation::FindNearest(middle + Vector3::Right * x + Random::InSphere() * kReach, kReach);
    // The nearest ground may be another floor, or the top of an obstacle.
    if (point && std::abs(point->y - middle.y) < kHighestStep) points.emplace_back(point->x, middle.y, point->z);
  }
  // Falls back on the ground nearest the middle, or the middle itself, so there is always a point
  // to pick.
  if (points.empty()) points.push_back(Navigation::FindNearest(middle, kReach).value_or(middle));
  _currentPosition = ListUtilityZid::GetAtRandomIndex(points);
  return _currentPosition;
}

// The point is taken by value because the routine outlives the call that starts it; a reference to
// the caller's temporary would dangle.
Routine VavaRerivLevelController::SummonPickupDelayed(Vector3 point, int floor) {
  co_await Seconds(PickupSummonDelay);
  // All summons wait equally long and so end in the order they began, which makes the front handle
  // this routine's own. Delays that differ from one to the next would break this.
  _runningSummonPickupRoutines.pop_front();
  AddPickupToFloor(ThisLevel::Spawn<VavaRerivPickupHuman>(PickupTemplate, point, Quaternion::Identity), floor);
}

void VavaRerivLevelController::OnDrawLines() {
  Lines::Color = Color::Green;
  Lines::Sphere(_currentPosition, 0.4f);
}
