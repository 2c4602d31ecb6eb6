/*
 * Steers the computer's riders, spawns them and works out who leads. On each physics step an enemy
 * picks a wanted x from the next wall, a nearby pickup or a slow wander, and moves towards it,
 * while a routine varies its forward speed. The main controller gives each enemy a place and
 * colours, and the track controller compares all riders by z. The enemies must be spawned before
 * the track controller's Setup, which copies their list.
 */
#include "Games/RuvarEvuva/RuvarEvuvaEnemies.h"

#include "Games/RuvarEvuva/RuvarEvuvaCubes.h"
#include "Games/RuvarEvuva/RuvarEvuvaEntityController.h"
#include "Games/RuvarEvuva/RuvarEvuvaObstacles.h"
#include "ZidFramework/Core/Finding.h"
#include "ZidFramework/Core/OverTime.h"
#include "ZidFramework/Core/ThisLevel.h"
#include "ZidFramework/Core/Utilities.h"
#include "ZidFramework/Geometry/StraightRunnerLevel.h"

using namespace engine;

DESCRIBE(RuvarEvuvaEnemyController,
         FIELDS(EntityController, InitialTimeWithoutXMovement, XSpeed, InitialForwardSpeedFactor,
                ForwardSpeedOffsetRange, ForwardSpeedChangeDelayRange, TargetForwardSpeedFactor, WallDistance,
                WanderTimeScale, WanderAmplitude, WanderTimeOffset))

void RuvarEvuvaEnemyController::Setup(float endPosition, int index) {
  EntityController->Setup(endPosition, index);
  // All three start at the body's own x, so the rider holds its lane until ChooseX picks another.
  WantedX = InitialX = EntityController->CurrentX = EntityController->MainRigidbody->GetPosition().x;
  StartRoutine(SpeedCRT());
  NextWall = nullptr;
  StartRoutine(FindWallsCRT());
}

void RuvarEvuvaEnemyController::Stop() {
  // The routine is found by its name, so renaming SpeedCRT means changing this string too.
  StopRoutines("SpeedCRT");
  EntityController->StopGameOver(false);
}

Routine RuvarEvuvaEnemyController::FindWallsCRT() {
  co_await NextFrame();
  _wallList = FindAllInScenes<RuvarEvuvaObstacleWall>();
  // ChooseX takes walls from the front only, so they have to be in the order in which they are
  // reached.
  std::ranges::stable_sort(_wallList, {}, [](const auto& wall) { return wall->MyTransform->GetPosition().z; });
  if (!_wallList.empty()) NextWall = _wallList.front();
}

Routine RuvarEvuvaEnemyController::SpeedCRT() {
  do {
    const float seconds = VectorUtilityZid::Random(ForwardSpeedChangeDelayRange);
    const float start = TargetForwardSpeedFactor;
    // The offset is added to the initial factor, not to the last target, so the speed can't drift
    // away over time. From 0.9 towards 1.2, halfway gives 1.05.
    TargetForwardSpeedFactor = InitialForwardSpeedFactor + VectorUtilityZid::Random(ForwardSpeedOffsetRange);
    co_await OverTime(seconds, [&](float t) {
      EntityController->CurrentForwardSpeedFactor = Lerp(start, TargetForwardSpeedFactor, t);
    });
    EntityController->CurrentForwardSpeedFactor = TargetForwardSpeedFactor;
    // Without this wait, a delay of zero would keep the loop going within a single frame.
    if (seconds <= 0) co_await NextFrame();
  } while (EntityController->IsDriving());
}

void RuvarEvuvaEnemyController::OnPhysicsStep() {
  if (!EntityController->IsDriving()) return;
  if (InitialTimeWithoutXMovement > 0) {
    InitialTimeWithoutXMovement -= Time::Step;
  } else {
    ChooseX();
  }
  // The step is limited to XSpeed * Time::Step and doesn't overshoot: with a limit of 0.1, a gap
  // of 3 moves 0.1 and a gap of 0.04 moves 0.04.
  EntityController->MoveDeltaXLocal(MoveTowards(0.f, WantedX - EntityController->CurrentX, XSpeed * Time::Step));
}

void RuvarEvuvaEnemyController::ChooseX() {
  const float toWall =
      NextWall ? NextWall->MyTransform->GetPosition().z - EntityController->MainRigidbody->GetPosition().z : Infinity;
  // A wall that has been passed is dropped, and WantedX stays as it is for this step. With no wall
  // left the distance is infinite, which leaves pickups and wandering.
  if (toWall < 0) {
    _wallList.erase(_wallList.begin());
    NextWall = _wallList.empty() ? nullptr : _wallList.front();
  } else if (toWall <= WallDistance) {
    // A near wall goes before any pickup.
    WantedX = NextWall->GetXPositionOfMinimumWallHeight();
  } else if (!TryGoingToPickup()) {
    // Swings around the starting lane: from 2 with an amplitude of 0.5, between 1.5 and 2.5.
    WantedX = InitialX + WanderAmplitude * std::cos(WanderTimeScale * Time::Now + WanderTimeOffset);
  }
}

bool RuvarEvuvaEnemyController::TryGoingToPickup() {
  // Pickups that were destroyed while inside the trigger are weeded out before their positions are
  // read.
  std::erase_if(PickupsInTrigger, [](const auto& pickup) { return !pickup; });
  const std::vector<Ref<RuvarEvuvaCubePickup>> latestFirst(PickupsInTrigger.rbegin(), PickupsInTrigger.rend());
  const auto nearest = NearestOf(latestFirst, EntityController->MainRigidbody->GetPosition());
  if (!nearest) return false;
  WantedX = nearest->MyTransform->GetPosition().x;
  return true;
}

void RuvarEvuvaEnemyController::OnTriggerEnter(Collider& other) {
  if (const auto pickup = OwnerOf<RuvarEvuvaCubePickup>(other)) PickupsInTrigger.push_back(pickup);
}

void RuvarEvuvaEnemyController::OnTriggerExit(Collider& other) {
  const auto entry = std::ranges::find(PickupsInTrigger, OwnerOf<RuvarEvuvaCubePickup>(other));
  // Removes one entry for one exit, matching the one that each entry into the trigger adds.
  if (entry != PickupsInTrigger.end()) PickupsInTrigger.erase(entry);
}

// --------------------------------------------------------------------------------------------------------- all of them

DESCRIBE(RuvarEvuvaEnemyMainController,
         FIELDS(LevelController, VisualController, EnemyTemplate, EnemyCount, EnemySpawnTransformList))

void RuvarEvuvaEnemyMainController::Setup() {
  for (const RuvarEvuvaColorData& colors : VisualController->ColorDataList)
    if (colors.StackItemGradientMaterial)
      colors.StackItemGradientMaterial->SetFloat(RuvarEvuvaEntityController::kColorLerp, 0);
  // A copy, since used places are erased from it below.
  std::vector<Ref<Transform>> places = EnemySpawnTransformList;
  // Each enemy needs its own place and colours. With 4 places, 3 colours and an EnemyCount of 5,
  // three enemies appear and a warning is logged.
  const int room = std::min(places.size(), VisualController->ColorDataList.size());
  if (EnemyCount > room) LogWarning(EnemyCount, " enemies, but places and colours for only ", room);
  for (int i = 0; i < std::min(EnemyCount, room); ++i) {
    const auto place = places.begin() + Random::Range(0, static_cast<int>(places.size()));
    SpawnEnemy((*place)->GetPosition(), i);
    // Erasing the place keeps two enemies from sharing it.
    places.erase(place);
  }
}

void RuvarEvuvaEnemyMainController::SpawnEnemy(const Vector3& position, int index) {
  const auto enemy = ThisLevel::Spawn(EnemyTemplate, position, Quaternion::Identity, &GetTransform());
  const RuvarEvuvaColorData& colors = VisualController->ColorDataList[index];
  RuvarEvuvaEntityController& rider = *enemy->EntityController;
  rider.SetMaterial(colors.Material);
  rider.StackItemMaterial = colors.StackItemMaterial;
  rider.StackItemGradientMaterial = colors.StackItemGradientMaterial;
  // The index + 1 equals the enemy's place in AllEntities, where the player comes first.
  enemy->Setup(LevelController->FinishLineTransform->GetPosition().z, index + 1);
  if (rider.UseTrail) rider.TrailRenderer->SetSharedMaterial(colors.TrailMaterial);
  // Enabled only when materials and Setup are done.
  enemy->SetEnabled(true);
  EnemyInstanceList.push_back(enemy);
}

void RuvarEvuvaEnemyMainController::Stop() {
  for (const Ref<RuvarEvuvaEnemyController>& enemy : EnemyInstanceList) enemy->Stop();
}

// ----------------------------------------------------------------------------------------------------------- who leads

DESCRIBE(RuvarEvuvaEntityTrackPositionController,
         FIELDS(MainController, EnemyMainController, VisualController, EnemySliderDataList))

void RuvarEvuvaEntityTrackPositionController::Setup() {
  Super::Setup();
  AllEntities = {MainController->PlayerInstance};
  for (const auto& enemy : EnemyMainController->EnemyInstanceList) AllEntities.push_back(enemy->EntityController);
  // Read from the player, who must therefore have been set up before.
  _endZPosition = MainController->PlayerInstance->EndZPosition;
  SetLeader(MainController->PlayerInstance);
  for (std::size_t i = 0; i < EnemySliderDataList.size(); ++i) {
    // Slider i belongs to rider i + 1, as the player has none. With two enemies and four sliders,
    // the last two are hidden.
    const bool isUsed = i + 1 < AllEntities.size();
    if (isUsed) EnemySliderDataList[i].FillImage->Color = VisualController->ColorDataList[i].Color;
    EnemySliderDataList[i].Slider->GetObject().SetActive(isUsed);
  }
}

void RuvarEvuvaEntityTrackPositionController::CustomUpdate() {
  const auto behindStart = [](RuvarEvuvaEntityController& rider) {
    // The least value wins, so z is negated: 50 gives -50 and beats -30. A rider who isn't driving
    // gets infinity and can't pass one who is.
    return rider.IsDriving() ? -rider.MainRigidbody->GetPosition().z : Infinity;
  };
  if (const auto leader = LeastOf(AllEntities, behindStart, 0); leader != _currentFirstEntity) SetLeader(leader);
  for (std::size_t i = 0; i < EnemySliderDataList.size() && i + 1 < AllEntities.size(); ++i)
    EnemySliderDataList[i].Slider->SetValue(
        InverseLerp(0.f, _endZPosition, AllEntities[i + 1]->RootTransform->GetPosition().z));
}

void RuvarEvuvaEntityTrackPositionController::SetLeader(const Ref<RuvarEvuvaEntityController>& leader) {
  // Tells every rider, so the former leader loses the mark in the same pass.
  for (const Ref<RuvarEvuvaEntityController>& rider : AllEntities) rider->SetIsFirst(rider == leader);
  _currentFirstEntity = leader;
}

DESCRIBE(RuvarEvuvaEntityTrackPositionController::EnemySliderData, FIELDS(FillImage, Slider))
