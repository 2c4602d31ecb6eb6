/*
 * Prepares a car chase and draws the map strip that shows the lead. The chase controller checks
 * the lanes, hands its tuning to the cars and starts Setup, which places them, works out the
 * police car's speed and only then enables them. Distance and end of the chase come back through
 * ReportDistance and WhenChaseIsOver. The map strip scrolls its texture by itself and places its
 * marker from a share given to it.
 */
#include "Games/DiDur/DiDurChase.h"

#include "Engine/Scene/Time.h"
#include "Games/DiDur/DiDurChaseCars.h"
#include "ZidFramework/Core/Flat.h"

using namespace engine;

DESCRIBE(DiDurGpsController, FIELDS(GpsCanvas, _image, _line, _enemy, _speed), OPERATIONS(Play, SetEnemyDistance))

void DiDurGpsController::OnCreated() {
  _material = _image->Material;
  // The marker's place in the layout stands for the full lead, so it must be read before
  // SetEnemyDistance first moves the marker.
  _startAnchoredPosition = _enemy->GetPosition();
}

void DiDurGpsController::Play() {
  GpsCanvas->SetEnabled(true);
  _offset = {};
  SetEnemyDistance(1);
}

void DiDurGpsController::SetEnemyDistance(float f) {
  _enemy->SetPosition(_startAnchoredPosition * Clamp01(f));
  _line->SetHeight(_enemy->GetPosition().y);
}

void DiDurGpsController::OnFrame() {
  _offset += _speed * Time::Step;
  if (_material) _material->SetTextureOffset(MainTex, _offset);
}

DESCRIBE(DiDurChasingController,
         FIELDS(EndOfMapOffset, PlayerCarSpeed, PlayerCarSideSpeed, PlayerSteeringWheelMinMaxAngle, PlayerSteeringSpeed,
                EnemyCarSpeed, EnemyCarSideSpeed, EnemyCarToSpawn, EnemyStartDistance, SideAmountToMoveToAvoidCars,
                DistanceBetweenEnemyAndPlayerToWin, OtherCarsSpeed, OtherCarsSideSpeed, CarsToSpawn, NumberOfCars,
                DistanceBetweenCarsMin, DistanceBetweenCarsMax, StartSpawnPositionFromPlayerCar, DistanceToRespawn,
                SideAmountToMoveToPassPlayer),
         FIELDS(_playerController, _enemyCarController, _allOtherCarsController, _movingOtherCarsController,
                _carRespawner, Gps, PlayerAnimator),
         OPERATIONS(ReportDistance, WhenChaseIsOver))

void DiDurChasingController::OnFirstFrame() {
  if (Lanes.size() < 2 || std::ranges::any_of(Lanes, [](const auto& lane) { return lane && lane->Points.empty(); })) {
    LogError("A chase needs two ChaseLanes of two waypoints each");
    // Reports the end at once, so that listeners aren't left waiting for a chase that can't start.
    return WhenChaseIsOver();
  }
  TunePlayerAndEnemy();
  TuneTraffic();
  StartRoutine(Setup());
}

void DiDurChasingController::TunePlayerAndEnemy() {
  DiDurChasePlayerController& player = *_playerController;
  player.PlayerSpeed = PlayerCarSpeed;
  player.XDeltaPositionFactor = PlayerCarSideSpeed;
  player.MinMaxSteeringAngle = PlayerSteeringWheelMinMaxAngle;
  player.SteeringSpeed = PlayerSteeringSpeed;
  const float width = Distance(Lanes.back()->GetTransform().GetPosition(), Lanes[0]->GetTransform().GetPosition());
  // x is the upper limit and y the lower: outer lanes 6 metres apart give 3 and -3. The police car
  // works out a range of its own when it is enabled, which replaces this one.
  player.PlayerXmovementRange = {width / 2, -width / 2};

  DiDurChasedCar& enemy = *_enemyCarController;
  enemy.CarSpeed = EnemyCarSpeed;
  enemy.CarSideMoveSpeed = EnemyCarSideSpeed;
  enemy.MinimumSpaceOnTheSide = SideAmountToMoveToAvoidCars;
  Copy(EnemyCarToSpawn, enemy.GetTransform().GetPosition(), Quaternion::Identity, &enemy.GetTransform());
}

void DiDurChasingController::TuneTraffic() {
  DiDurChaseCarMover& zone = *_movingOtherCarsController;
  zone.EnemyDistanceToWinn = DistanceBetweenEnemyAndPlayerToWin;
  zone.CarSideMoveSpeed = OtherCarsSideSpeed;
  zone.MinimumSpaceOnTheSide = SideAmountToMoveToPassPlayer;

  // Keeps the fleeing car's model out of the traffic, and has to happen before the list is handed
  // over below.
  const auto enemyModel = std::ranges::find(CarsToSpawn, EnemyCarToSpawn);
  if (enemyModel != CarsToSpawn.end()) CarsToSpawn.erase(enemyModel);
  DiDurChasingOtherCars& traffic = *_allOtherCarsController;
  traffic.CarSpeed = OtherCarsSpeed;
  traffic.CarTemplates = CarsToSpawn;
  traffic.StartNumberOfCars = NumberOfCars;
  traffic.DistanceBetweenCarsMin = DistanceBetweenCarsMin;
  traffic.DistanceBetweenCarsMax = DistanceBetweenCarsMax;
  traffic.StartSpawnPositionOffsetFromPlayerCar = StartSpawnPositionFromPlayerCar;
  traffic.Lanes = Lanes;
  _carRespawner->SetPosition(_playerController->GetTransform().GetPosition() + Vector3(0, 0, DistanceToRespawn));
}

Routine DiDurChasingController::Setup() {
  do {
    co_await Seconds(0.02f);
  } while (!Lanes[0]);
  // The cars read Direction and Center in their OnEnabled, so both must be set before anything is
  // enabled.
  PlaceOnLanes();
  CalculateCarSpeed();
  _playerController->SetEnabled(true);
  _enemyCarController->SetEnabled(true);
  _allOtherCarsController->SetEnabled(true);
  _movingOtherCarsController->SetEnabled(true);
}

void DiDurChasingController::PlaceOnLanes() {
  const DiDurLane& first = *Lanes[0];
  Direction = (first.Points[1] - first.Points[0]).Normalized();
  // Lanes starting at x 0 and -6 give a centre at x -3, where the police car starts.
  Center = (first.TruePoints[0] + Lanes.back()->TruePoints[0]) * 0.5f;
  GetTransform().SetPositionAndRotation(Center, Quaternion::LookRotation(Direction));
  _allOtherCarsController->Direction = Direction;
  const Vector3 ahead = first.Points[0] + Direction * EnemyStartDistance;
  _enemyCarController->GetTransform().SetPosition(Flat(ahead));
  _playerController->GetTransform().SetPosition(Center);
}

// Chooses the speed at which both cars reach the same point at the same time. A lane of 320 with
// an offset of 20 leaves the police car 300 metres; a head start of 100 leaves the other 200,
// which take 10 seconds at 20 metres per second, so the police car gets 30.
void DiDurChasingController::CalculateCarSpeed() {
  const float playersWay = Distance(Lanes[0]->TruePoints[0], Lanes[0]->TruePoints[1]) - EndOfMapOffset;
  const float enemysWay = playersWay - EnemyStartDistance;
  if (enemysWay > 0 && EnemyCarSpeed > 0) {
    PlayerCarSpeed = playersWay / (enemysWay / EnemyCarSpeed);
  } else {
    LogError("The fleeing car needs a speed, and a lane longer than its head start and EndOfMapOffset");
    // Without a usable result the police car is still made at least 5 metres per second faster, so
    // it can catch up.
    PlayerCarSpeed = std::max(PlayerCarSpeed, EnemyCarSpeed + 5);
  }
  // TunePlayerAndEnemy handed over the earlier value, so the new one has to be passed on again.
  _playerController->PlayerSpeed = PlayerCarSpeed;
}
