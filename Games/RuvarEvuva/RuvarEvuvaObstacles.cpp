/*
 * Takes cubes from riders in two ways: at one blow against a wall, or one by one in a melting
 * area. A wall looks up its height where the rider hits it and either stops the rider or charges
 * that many cubes. A melting area keeps a visit with its own clock for each rider inside, opened
 * on entry, advanced by physics steps and closed on exit.
 */
#include "Games/RuvarEvuva/RuvarEvuvaObstacles.h"

#include "Engine/Scene/Time.h"
#include "Games/RuvarEvuva/RuvarEvuvaEntityController.h"
#include "ZidFramework/Core/Finding.h"
#include "ZidFramework/Core/Utilities.h"

using namespace engine;

DESCRIBE(RuvarEvuvaObstacleWall,
         FIELDS(MyTransform, WallCubeSize, WallCubeTemplate, DefaultXPosition, HeightList, StairInstanceList,
                XPositionOfMinimumWallHeight),
         OPERATIONS(Generate, Clear, RenameByHeightList))

void RuvarEvuvaObstacleWall::OnEnabled() { XPositionOffset = MyTransform->GetPosition().x - DefaultXPosition; }

int RuvarEvuvaObstacleWall::GetHeightAt(float x) const {
  constexpr float kOnColumn = 0.01f;
  const int count = std::ssize(HeightList);
  // Distance from the first column's middle, so whole multiples of the cube size are column
  // middles.
  const float fromFirst = x - (XPositionOffset - WallCubeSize * (count - 1) / 2);
  if (count == 0 || fromFirst < -WallCubeSize) return 0;
  const int column = FloorToInt(fromFirst / WallCubeSize);
  const int index = std::clamp(column, 0, count - 1);
  const bool isOnColumn = std::abs(fromFirst - WallCubeSize * column) < kOnColumn;
  // A rider who aims at a column's very middle may arrive a hair to the left of it.
  if (column >= -1 && column + 1 < count && WallCubeSize * (column + 1) - fromFirst < kOnColumn)
    return HeightList[column + 1];
  // Between two columns the rider touches both, so the higher counts. In the default wall,
  // centred, x = -1 lies 3.5 cubes from the first column, between heights 2 and 1, and gives 2.
  return index == count - 1 || isOnColumn ? HeightList[index] : std::max(HeightList[index], HeightList[index + 1]);
}

void RuvarEvuvaObstacleWall::OnCollisionBegin(const Collision& collision) {
  const auto rider = OwnerOf<RuvarEvuvaEntityController>(collision);
  if (!rider || std::ranges::count(_entities, rider) > 0) return;
  // Noted before the height is known, so a rider who first touches the wall at a gap is not judged
  // again either.
  _entities.push_back(rider);
  const int height = GetHeightAt(rider->MainRigidbody->GetPosition().x);
  if (height <= 0) return;
  // At least one cube must be left over: against a height of 3, four cubes pass with one, and
  // three end the run.
  if (height >= rider->GetCurrentStackItemCount()) return rider->StopGameOver(true);
  rider->ChangeStackItemCount(-height, true, false, true);
  rider->Ghost();
}

void RuvarEvuvaObstacleWall::Generate() {
  const Vector3 origin = MyTransform->GetPosition();
  for (int column = 0; column < std::ssize(HeightList); ++column)
    for (int level = 0; level < HeightList[column]; ++level) {
      const Vector3 position = origin + Vector3(column, level, 0) * WallCubeSize;
      StairInstanceList.push_back(&Copy(WallCubeTemplate, position, Quaternion::Identity, MyTransform)->GetTransform());
    }
  // Among equally low columns the first wins: index 4 in the default list.
  const auto lowest = std::ranges::min_element(HeightList) - HeightList.begin();
  XPositionOfMinimumWallHeight = origin.x - XPositionOffset + WallCubeSize * lowest;
}

void RuvarEvuvaObstacleWall::Clear() { ListUtilityZid::DestroyObjects(StairInstanceList); }

void RuvarEvuvaObstacleWall::RenameByHeightList() {
  std::string heights;
  for (const int height : HeightList) heights += Join(heights.empty() ? "" : "_", height);
  GetObject().Name = "RuvarEvuva_ObstacleWall_" + heights;
}

// ------------------------------------------------------------------------------------------------------------- melting

DESCRIBE(RuvarEvuvaMeltingArea, FIELDS(TimePerCube))

std::vector<RuvarEvuvaMeltingArea::Visit>::iterator RuvarEvuvaMeltingArea::FindVisit(const Collider& collider) {
  const auto rider = OwnerOf<RuvarEvuvaEntityController>(collider);
  return rider ? std::ranges::find(_entitySet, rider, &Visit::Rider) : _entitySet.end();
}

void RuvarEvuvaMeltingArea::OnTriggerEnter(Collider& other) {
  const auto rider = OwnerOf<RuvarEvuvaEntityController>(other);
  // One visit for each rider, however many of its colliders enter.
  if (!rider || !rider->IsDriving() || FindVisit(other) != _entitySet.end()) return;
  _entitySet.push_back({rider});
  rider->SetIsMelting(true);
}

void RuvarEvuvaMeltingArea::OnTriggerStay(Collider& other) {
  const auto visit = FindVisit(other);
  if (visit == _entitySet.end()) return;
  RuvarEvuvaEntityController& rider = *visit->Rider;
  // A rider who stops driving in here may never leave, so the visit is closed at once.
  if (!rider.IsDriving()) return OnTriggerExit(other);
  visit->Seconds += Time::PhysicsStep;
  if (visit->Seconds <= TimePerCube) return;
  if (rider.GetCurrentStackItemCount() < rider.LoseStackItemsOverTimeMinCurrentStackItemCount) return;
  // Keeps the remainder, so no time is lost between cubes: 0.51 seconds at 0.5 for each leaves
  // 0.01.
  visit->Seconds -= TimePerCube;
  rider.ChangeStackItemCount(-1, false, false, false);
}

void RuvarEvuvaMeltingArea::OnTriggerExit(Collider& other) {
  const auto visit = FindVisit(other);
  if (visit == _entitySet.end()) return;
  // The rider is told first, because erasing makes the iterator invalid.
  visit->Rider->SetIsMelting(false);
  _entitySet.erase(visit);
}
