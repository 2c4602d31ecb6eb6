/*
 * Runs the cars of a chase: the police car drives ahead and follows the player's drags, the
 * fleeing car dodges traffic, and the traffic moves as one group. Trigger zones send traffic cars
 * farther ahead or push them out of the police car's way. The chase ends through the controller's
 * OnCarChaseEnd, raised when the fleeing car is near enough or has been overtaken by more than 20
 * metres, and the cars' listeners then stop them. The controller's Direction, Center and Lanes
 * must be ready before the cars are enabled.
 */
#include "Games/DiDur/DiDurChaseCars.h"

#include "Engine/Platform/Screen.h"
#include "Engine/Scene/Time.h"
#include "ZidFramework/Effects/MaterialColors.h"

using namespace engine;

namespace {

// The tag is what makes a car traffic: DiDurChaseCarCrash takes it away, and from then on the
// wreck is ignored by all the checks here.
bool IsChaseTraffic(const Collider& collider) { return collider.GetObject().Tag == "Obstacle"; }

}  // namespace

// ------------------------------------------------------------------------------------------------------ the police car

DESCRIBE(DiDurChasePlayerController,
         FIELDS(FpsCamera, EnemyCar, ChasingController, SirensLight, SirensCanvas, SirensColorGradient,
                SirensGradientImage, SirensLoop, SirensLoopTime, SirenRenderer, SirensFlashingMaterial, MoveCarsTrigger,
                SteeringWheel, MinMaxSteeringAngle, SteeringSpeed, PlayerSpeed, XDeltaPositionFactor,
                PlayerXmovementRange),
         OPERATIONS(StopCar, SirensButtonListener))

void DiDurChasePlayerController::OnEnabled() {
  // UpdateSirens scales the lamp's intensity from this value each frame, so it must be read before
  // the first change.
  _sirensLightIntensityCache = SirensLight->Intensity;
  _areSirensActive = false;
  // The flashing colours go into a copy, so the material it was made from keeps its own.
  _materialCopy = SirensFlashingMaterial->Copy();
  _carTrackerCRT = StartRoutine(DistanceChecker());
  // This toggles, so with the flag just set to false it switches the sirens on. It needs the copy
  // made above, without which it returns at once.
  SirensButtonListener();

  const std::vector<Ref<DiDurLane>>& lanes = ChasingController->Lanes;
  // Two lanes 3 metres apart give 3 * (2 + 1) = 9, so the car may go 4.5 metres to either side.
  // This counts on evenly spaced lanes.
  const float width = Distance(lanes[1]->GetTransform().GetPosition(), lanes[0]->GetTransform().GetPosition()) *
                      static_cast<float>(lanes.size() + 1);
  PlayerXmovementRange = {width / 2, -width / 2};
  _direction = ChasingController->Direction;
  ChasingController->OnCarChaseEnd.AddListener({this, &Self::StopCar});
}

void DiDurChasePlayerController::SirensButtonListener() {
  if (!_materialCopy) return;  // the chase hasn't begun
  _areSirensActive = !_areSirensActive;
  SirenRenderer->SetSharedMaterial(_materialCopy);
  SirensCanvas->SetEnabled(_areSirensActive);
  SirensLight->SetEnabled(_areSirensActive);
  MoveCarsTrigger->SetActive(_areSirensActive);
  // Starts the colour gradient from its beginning each time the sirens come on.
  if (_areSirensActive) _sirensStartTime = Time::Now;
  if (SirensLoop) {
    if (_areSirensActive) {
      SirensLoop->Play();
    } else {
      SirensLoop->Stop();
    }
  }
}

void DiDurChasePlayerController::OnFrame() {
  const float delta = _drag.TakePixels().x;
  Vector3 place = GetTransform().GetLocalPosition();
  // Dividing by the screen's width makes the drag independent of resolution: half a screen with a
  // factor of 6 moves the car 3 metres. The lower limit is y, the upper x.
  place.x = Clamp(place.x + XDeltaPositionFactor * delta / static_cast<float>(Screen::Width), PlayerXmovementRange.y,
                  PlayerXmovementRange.x);
  GetTransform().SetLocalPosition(place);
  SteerTheWheel(delta);
  GetTransform().Translate(_direction * (PlayerSpeed * Time::Step));
  UpdateSirens();
}

void DiDurChasePlayerController::SteerTheWheel(float direction) {
  const float angle = SteeringWheel->GetEuler().z;
  const float target = direction == 0 ? 180 : direction > 0 ? MinMaxSteeringAngle.x : MinMaxSteeringAngle.y;
  // The share grows with the angle still to go, so the wheel slows as it nears its target, and it
  // returns to 180 twice as fast as it turns. From 150 with a step of 0.02 and a speed of 0.5 the
  // share is 30 * 0.02 * 0.5 * 2 = 0.6, which gives 168.
  const float share = std::abs(angle - target) * Time::Step * SteeringSpeed * (direction == 0 ? 2.f : 1.f);
  SteeringWheel->SetEuler({0, GetTransform().GetParent()->GetEuler().y, Lerp(angle, target, share)});
}

void DiDurChasePlayerController::UpdateSirens() {
  if (!_areSirensActive) return;
  // With a loop time of 2 seconds, 5 seconds make 2.5 loops, and Repeat leaves 0.5, the middle of
  // the gradient. A loop time of 0 holds its first colour.
  const float loops = SirensLoopTime > 0 ? static_cast<float>(Time::Now - _sirensStartTime) / SirensLoopTime : 0;
  const Color color = SirensColorGradient.Evaluate(Repeat(loops, 1.f));
  SirensGradientImage->Color = SirensLight->Color = color;
  SirensLight->Intensity = _sirensLightIntensityCache * color.a;
  // The gradient's alpha is used as strength: it dims the light above, and here it sets the
  // saturation, so the lamps lose their colour as it falls.
  const Color lamps = ColorUtilityZid::SetHSVSaturation(color, color.a);
  _materialCopy->SetColor(lamps);
  const Color::Hsv glow = _materialCopy->GetColor(EmissionColorPropertyId).ToHsv();
  // Only the hue follows the lamps; the emission keeps the saturation and value it had.
  _materialCopy->SetColor(EmissionColorPropertyId, Color::FromHsv(lamps.ToHsv().Hue, glow.Saturation, glow.Value));
}

Routine DiDurChasePlayerController::DistanceChecker() {
  for (;;) {
    const Vector3 lead = GetTransform().GetPosition() - EnemyCar->GetPosition();
    ChasingController->ReportDistance(lead.Length());
    // Only z tells overtaking from approaching, as the length is the same on both sides. The loop
    // ends once the police car is more than 20 metres past the other.
    if (lead.z > 20) break;
    co_await NextFrame();
  }
  ChasingController->WhenChaseIsOver();
}

// ----------------------------------------------------------------------------------------------------- the fleeing car

DESCRIBE(DiDurChasedCar, FIELDS(PlayerController, CarSpeed, CarSideMoveSpeed, MinimumSpaceOnTheSide, Arrow),
         OPERATIONS(StopCar))

void DiDurChasedCar::OnEnabled() {
  DiDurChasingController& chase = *PlayerController->ChasingController;
  Direction = chase.Direction;
  _otherPositionDif = Distance(chase.Center, chase.Lanes[0]->TruePoints[0]);
  chase.OnCarChaseEnd.AddListener({this, &Self::StopCar});
}

void DiDurChasedCar::StopCar() {
  CarSpeed = CarSideMoveSpeed = 0;
  Arrow->SetActive(false);
}

void DiDurChasedCar::OnTriggerEnter(Collider& other) {
  if (!IsChaseTraffic(other)) return;
  const float x = GetTransform().GetLocalPosition().x;
  const float left = x - MinimumSpaceOnTheSide, right = x + MinimumSpaceOnTheSide;
  const Vector2 road = PlayerController->PlayerXmovementRange;
  const bool prefersRight = x > other.GetTransform().GetLocalPosition().x - _otherPositionDif;
  // True means left. The car moves away from the obstacle's side unless the road ends there. With
  // limits of 4.5 and -4.5, a space of 3 and the car at 2, an obstacle to its left would send it
  // to 5, which is off the road, so it goes left to -1.
  DirectionToMove = prefersRight ? right >= road.x : left > road.y;
  DistanceToMove = DirectionToMove ? left : right;
}

void DiDurChasedCar::OnFrame() {
  Transform& car = GetTransform();
  const float way = DirectionToMove ? -1 : 1;
  // The product is the distance left in the chosen direction, so it drops to zero or below once
  // the target is reached or passed, and the sidestep ends. The step follows the car's up axis
  // while the check reads x, so the car must be turned to make these agree.
  if ((DistanceToMove - car.GetLocalPosition().x) * way > 0)
    car.SetLocalPosition(car.GetLocalPosition() + car.GetUp() * (way * CarSideMoveSpeed * Time::Step));
  car.Translate(Direction * (CarSpeed * Time::Step));
}

// --------------------------------------------------------------------------------------------------------- the traffic

DESCRIBE(DiDurChasingOtherCars, FIELDS(ChasingController, PlayerCar), OPERATIONS(StopAllCars))

void DiDurChasingOtherCars::OnFirstFrame() {
  // Both places are read before the group moves to the first lane below, since that changes its z.
  _startPosZ = GetTransform().GetLocalPosition().z;
  _lastCarPos = PlayerCar->GetLocalPosition().z - StartSpawnPositionOffsetFromPlayerCar;
  GetTransform().SetPosition(Lanes[0]->Points[0]);
  _lanesDist = Distance(Lanes[1]->Points[0], Lanes[0]->Points[0]);
  SpawnCars();
  ChasingController->OnCarChaseEnd.AddListener({this, &Self::StopAllCars});
}

void DiDurChasingOtherCars::SpawnCars() {
  if (CarTemplates.empty() && StartNumberOfCars > 0) return LogError("The chase has no CarsToSpawn");
  for (int i = 0; i < StartNumberOfCars; ++i) {
    // A running position: each car stands a drawn gap ahead of the one before, and NextCarPosition
    // continues the same row.
    _lastCarPos += Random::Range(DistanceBetweenCarsMin, DistanceBetweenCarsMax);
    const auto row = static_cast<float>(Random::Range(0, static_cast<int>(Lanes.size())));
    const Ref<SceneObject> car = Copy(DiDurRandomUtilities::Pick(CarTemplates), &GetTransform());
    car->GetTransform().SetLocalPosition({-2 * _lanesDist * row, 0, _lastCarPos});
  }
}

// Puts a car at the head of the row, in a lane drawn anew. The row is counted within the group, so
// the group's present z is added: 200 in the row, with the group at 50 and a start z of 10, gives
// 240.
void DiDurChasingOtherCars::NextCarPosition(const Ref<Transform>& car) {
  _lastCarPos += Random::Range(DistanceBetweenCarsMin, DistanceBetweenCarsMax);
  const float x = DiDurRandomUtilities::Pick(Lanes)->GetTransform().GetPosition().x;
  car->SetPosition({x, 0, _lastCarPos + GetTransform().GetPosition().z - std::abs(_startPosZ)});
}

// The cars are children of this object, so moving it carries them all along.
void DiDurChasingOtherCars::OnFrame() { GetTransform().Translate(Direction * (CarSpeed * Time::Step)); }

DESCRIBE(DiDurCarRespawner, FIELDS(AllOtherlCarsController))

void DiDurCarRespawner::OnTriggerEnter(Collider& other) {
  if (IsChaseTraffic(other)) AllOtherlCarsController->NextCarPosition(&other.GetTransform());
}

DESCRIBE(DiDurChaseCarMover, FIELDS(PlayerController, ChasingController))

void DiDurChaseCarMover::OnFirstFrame() {
  ChasingController->OnCarChaseEnd.AddListener({this, [this] { CarSideMoveSpeed = 0; }});
}

void DiDurChaseCarMover::OnTriggerEnter(Collider& other) {
  if (IsChaseTraffic(other)) MakeWay(other.GetTransform());
  if (other.GetObject().Tag != "Enemy") return;
  LogInfo("EnemyInRange");
  // From now on OnFrame measures the distance to this car and can end the chase.
  _enemyCar = &other.GetTransform();
}

void DiDurChaseCarMover::MakeWay(Transform& car) {
  const float groupX = car.GetParent()->GetLocalPosition().x;
  const float policeX = GetTransform().GetParent()->GetLocalPosition().x;
  // The car is pushed to the side it is already on. With the police car at 0, the group at -1 and
  // the car at 2 within it, the car is at 1, so it goes right; a space of 3 makes the target 3,
  // stored as 4 within the group. If that would leave the road, the car isn't moved.
  const float way = policeX < car.GetLocalPosition().x + groupX ? 1 : -1;
  const float target = policeX + way * MinimumSpaceOnTheSide;
  const Vector2 road = PlayerController->PlayerXmovementRange;
  if (way > 0 ? target < road.x : target > road.y) _carsToMoveList.push_back({&car, target - groupX, way});
}

void DiDurChaseCarMover::OnFrame() {
  // Runs before the loop below, which uses each Car without a check. It drops cars that are gone,
  // wrecked or already at their target.
  std::erase_if(_carsToMoveList, [](const SideStep& step) {
    const bool isDriven = step.Car && step.Car->GetObject().Tag == "Obstacle";
    return !isDriven || (step.TargetX - step.Car->GetLocalPosition().x) * step.Way <= 0;
  });
  for (const SideStep& step : _carsToMoveList)
    step.Car->SetLocalPosition(step.Car->GetLocalPosition() + Vector3(step.Way * CarSideMoveSpeed * Time::Step, 0, 0));

  if (!_enemyCar) return;
  ChasingController->ReportDistance(Distance(GetTransform().GetPosition(), _enemyCar->GetPosition()));
  if (ChasingController->GetDistance() < EnemyDistanceToWinn) ChasingController->WhenChaseIsOver();
}

DESCRIBE(DiDurChaseCarCrash, FIELDS(ChasingController))

void DiDurChaseCarCrash::OnCollisionBegin(const Collision& collision) {
  if (!IsChaseTraffic(*collision.Collider)) return;
  LogInfo(Find<Rigidbody>()->GetVelocity());
  SceneObject& wreck = collision.Collider->GetObject();
  // The car may have no body of its own, and without one the forces below would have nothing to
  // act on.
  const Ref<Rigidbody> body = wreck.FindOrAdd<Rigidbody>();
  body->Drag = 0.3f;
  const Vector3 way = wreck.GetTransform().GetPosition() - GetTransform().GetPosition();
  // Only a car ahead of the police car is blasted away, and the blast needs a contact point for
  // its centre.
  if (way.z > 0 && !collision.Points.empty())
    body->AddExplosionForce(static_cast<float>(Random::Range(500, 1000)), collision.Points[0].Point, 10);
  // The sign makes cars hit on the left and on the right spin in opposite directions.
  body->AddTorque(Vector3::Up * (static_cast<float>(Random::Range(50, 100)) * Sign(way.x)), ForceMode::Impulse);
  // Takes the wreck out of the traffic group, which would otherwise carry it onward.
  wreck.GetTransform().SetParent(GetTransform().GetParent()->GetParent());
  // Without its tag the wreck is no longer sent ahead, dodged or pushed aside, and hitting it
  // again doesn't repeat these steps.
  wreck.Tag = "Untagged";
}
