/*
 * Steers the rival runners. On each frame a moving rival checks its target against the runners
 * near it and picks another if the way is blocked; a pickup event drops a target that is gone and,
 * once the trail is long enough, turns it towards a ladder spot. On the physics step the agent's
 * planned velocity becomes the body's, and the trail records the path. Reaching a new floor starts
 * the round again, or sends the rival to the goal. The main controller spawns the rivals, sets
 * them up and stops them.
 */
#include "Games/VavaReriv/VavaRerivEnemies.h"

#include <numeric>

#include "Engine/Math/Random.h"
#include "Engine/Navigation/Navigation.h"
#include "Engine/Rendering/Lines.h"
#include "Engine/Scene/Time.h"
#include "Games/VavaReriv/VavaRerivHumans.h"
#include "Games/VavaReriv/VavaRerivLadders.h"
#include "ZidFramework/Core/Finding.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/Lists.h"
#include "ZidFramework/Core/Utilities.h"

using namespace engine;

namespace {

constexpr int kHumansForALadder = 5;
// Floors count from 0, so a rival gathers on three at most.
constexpr int kLastFloorToGatherOn = 2;
constexpr float kAtTheSpot = 1.5f;  // metres
// A body 0.2 metres astray is drawn back at 1 metre per second.
constexpr float kReturnRate = 5;    // share of the way per second

}  // namespace

// ----------------------------------------------------------------------------------------------------------- its floor

DESCRIBE(VavaRerivEnemyController,
         FIELDS(Agent, MinPickupDistanceToTravelDirectly, AvoidDistance, AvoidAngle, _speedScaleFactor))

void VavaRerivEnemyController::Setup() {
  _numFloors = LevelData->LevelNum;
  for (const auto& floor : LevelData->Pickups)
    for (const auto& pickup : floor) MarkAsPickup(pickup);
  SetCurrentFloorData();
  // Move drives the body by its velocity, so the agent must not shift the object as well.
  Agent->MovesObject = false;
  OnVavaRerivReached.AddListener({this, &Self::SetCurrentFloor});
  LevelController->OnPickupSpawned.AddListener({this, &Self::MarkAsPickup});
}

void VavaRerivEnemyController::Stop() {
  for (const auto& floor : LevelData->Pickups)
    for (const auto& pickup : floor) pickup->OnPickup.RemoveListener({this, &Self::OnHumanPickup});
  OnVavaRerivReached.RemoveListener({this, &Self::SetCurrentFloor});
  LevelController->OnPickupSpawned.RemoveListener({this, &Self::MarkAsPickup});
}

void VavaRerivEnemyController::MarkAsPickup(Ref<VavaRerivPickupHuman> pickup) {
  pickup->OnPickup.AddListener({this, &Self::OnHumanPickup});
}

const VavaRerivLevelTemplateData::PickupList& VavaRerivEnemyController::GetPickupHumans() const {
  // The getter returns a reference, so the empty list has to outlive the call.
  static const VavaRerivLevelTemplateData::PickupList none;
  return _isBelowTop ? LevelData->Pickups.at(CurrentFloor) : none;
}

const VavaRerivLevelTemplateData::BuildAreaList& VavaRerivEnemyController::GetBuildAreas() const {
  static const VavaRerivLevelTemplateData::BuildAreaList none;
  return _isBelowTop ? LevelData->BuildAreas.at(CurrentFloor) : none;
}

void VavaRerivEnemyController::SetCurrentFloorData() {
  // With two floors, 0 and 1 are for gathering; with six, 0 to 2. Above that both getters return
  // the empty list and the goal is the only target.
  _isBelowTop = CurrentFloor < _numFloors && CurrentFloor <= kLastFloorToGatherOn;
  if (_isBelowTop) return;
  _targetDestination = Vector3(MainRigidbody->GetPosition().x, LevelData->GoalPosition.y, LevelData->GoalPosition.z);
  Agent->SetDestination(*_targetDestination);
}

void VavaRerivEnemyController::SetCurrentFloor() {
  _pickedUpEnough = false;
  // OnPhysicsStep turned the agent off at the ladder. It is turned on and put where the body is
  // before it can get a destination on the new floor.
  Agent->SetEnabled(true);
  Agent->Warp(MainRigidbody->GetPosition());
  SetCurrentFloorData();
}

// --------------------------------------------------------------------------------------------------------- its targets

void VavaRerivEnemyController::OnFrame() {
  if (CurrentStateType == StateType::Moving) {
    if (_pickedUpEnough) {
      SetBuildAreaAsDestination();
    } else {
      SetPickupAsDestination();
    }
  }
}

std::vector<Vector3> VavaRerivEnemyController::FindOthersNearby() const {
  std::vector<Vector3> others;
  for (const Ref<Collider>& collider :
       Physics::OverlapSphere(MainRigidbody->GetPosition(), AvoidDistance, OtherPlayerLayerMask, Triggers::Include)) {
    // A human in a trail stands for the runner it follows, so a rival shuns the whole trail but
    // not its own.
    const auto human = OwnerOf<VavaRerivStackableHuman>(collider);
    const auto runner = human ? human->PlayerController : OwnerOf<VavaRerivEntityController>(collider);
    if (runner && runner.Get() != this && runner->CurrentFloor == CurrentFloor)
      others.push_back(collider->GetTransform().GetPosition());
  }
  return others;
}

bool VavaRerivEnemyController::IsAnyInTheWay(const std::vector<Vector3>& others) const {
  const Vector3 here = MainRigidbody->GetPosition();
  const auto blocker = std::ranges::find_if(
      others, [&](const Vector3& other) { return Angle(*_targetDestination - here, other - here) <= AvoidAngle / 2; });
  if (blocker == others.end()) return false;
  Lines::Keep(here, *_targetDestination, Color::Yellow);
  Lines::Keep(here, *blocker, Color::Yellow);
  return true;
}

// It keeps its target unless that is blocked, then draws among the rest; the last one it takes in any case.
template <class Targets, class IsTaken>
void VavaRerivEnemyController::HeadForOneOf(const Targets& targets, int& index, IsTaken isTaken) {
  // With nothing to choose from, an earlier destination such as the goal stays in force.
  if (targets.empty()) return;
  const std::vector<Vector3> others = FindOthersNearby();
  std::vector<int> candidates(targets.size());
  std::iota(candidates.begin(), candidates.end(), 0);
  // Without a valid index the old position may belong to a former floor, so it is forgotten.
  if (!HasIndex(targets, index)) _targetDestination.reset();
  for (;; _targetDestination.reset()) {
    if (!_targetDestination) {
      index = ListUtilityZid::GetAtRandomIndex(candidates);
      // Kept exactly as read, since OnHumanPickup looks for it with an equals test.
      _targetDestination = targets[index]->GetTransform().GetPosition();
    }
    // Say 1 of the targets 0, 1 and 2 is held and blocked: it goes, 0 and 2 are left, and if 2 is
    // drawn and blocked too, 0 is taken untested. With no runner near, the first one stands
    // without a test.
    if (others.empty() || candidates.size() < 2 || !(isTaken(*targets[index]) || IsAnyInTheWay(others))) break;
    std::erase(candidates, index);
  }
  Agent->SetDestination(*_targetDestination);
}

void VavaRerivEnemyController::SetPickupAsDestination() {
  if (_pickedUpEnough) return;
  HeadForOneOf(GetPickupHumans(), _pickupDestinationIndex, [](const VavaRerivPickupHuman&) { return false; });
}

void VavaRerivEnemyController::SetBuildAreaAsDestination() {
  if (!_pickedUpEnough || GetBuildAreas().empty()) return;
  HeadForOneOf(GetBuildAreas(), _buildAreaIndex,
               [](const VavaRerivLadderBuildArea& area) { return area.AreaOccupied; });
  // One that came while the spot was in use stands inside it, and would never enter it again.
  VavaRerivLadderBuildArea& area = *GetBuildAreas()[_buildAreaIndex];
  if (!area.AreaOccupied && Distance(MainRigidbody->GetPosition(), *_targetDestination) < kAtTheSpot) area.Admit(*this);
}

void VavaRerivEnemyController::OnHumanPickup(Vector3 position) {
  if (!_targetDestination) return;
  // Pickups report here whoever fetched them. A match means that this target is gone, even if
  // another runner took it.
  if (*_targetDestination == position) {
    _targetDestination.reset();
    _pickupDestinationIndex = -1;
    // The trail was lengthened before the event, so with four followers the fifth counts here.
    // More than five are possible, as humans met on the way join without being the target.
    if (TrailController->GetCurrentStackItemCount() >= kHumansForALadder) _pickedUpEnough = true;
    if (_pickedUpEnough) return SetBuildAreaAsDestination();
    return SetPickupAsDestination();
  }
  const auto& pickups = GetPickupHumans();  // one has left the list, so its own may have moved up
  for (int i = 0; i < std::ssize(pickups); ++i)
    if (pickups[i]->GetTransform().GetPosition() == *_targetDestination) _pickupDestinationIndex = i;
}

// ------------------------------------------------------------------------------------------------------------- running

void VavaRerivEnemyController::OnPhysicsStep() {
  Super::OnPhysicsStep();
  if (IsRoaming()) {
    const bool isNear =
        Distance(MainRigidbody->GetPosition(), Agent->GetDestination()) <= MinPickupDistanceToTravelDirectly;
    MoveDirection = Agent->GetVelocity().Normalized();
    // Far from the target it leans towards the velocity the agent wants, by a share of one physics
    // step: 2% at 0.02 seconds.
    if (!isNear)
      MoveDirection = Slerp(MoveDirection, Agent->GetDesiredVelocity().Normalized(), Time::PhysicsStep).Normalized();
    Move();
  } else if (CurrentStateType == StateType::MovingToLadder && ApproachLadder(0.65f)) {
    Agent->SetEnabled(false);
  }
}

void VavaRerivEnemyController::Move() {
  Super::Move();
  const Vector3 position = MainRigidbody->GetPosition();
  // The two would drift apart: the agent plans from where the body is, and draws it back where it has left the ground.
  Agent->Move(position - Agent->GetNextPosition());
  Vector3 astray = Agent->IsOnGround() ? position - Agent->GetNextPosition() : Vector3::Zero;
  astray.y = 0;
  // With steps of 0.02 seconds, 48 gives 0.96 of Speed.
  Agent->SetVelocity(MoveDirection * (_speedScaleFactor * Speed * Time::PhysicsStep));
  MainRigidbody->SetVelocity(Agent->GetVelocity() - astray * kReturnRate);
  TrailController->UpdateTrailPositions(position);
}

void VavaRerivEnemyController::FinishLevel(StateType victoryState) {
  // The game is over only when a rival wins; its death ends nothing here.
  if (victoryState == StateType::Won) GameplayManager::Instance->GameOver();
}

void VavaRerivEnemyController::OnDrawLines() {
  if (_targetDestination) Lines::Box(*_targetDestination, Vector3::One);
  Lines::Color = Color::Red;
  for (const float side : {-0.5f, 0.5f})
    Lines::Ray(MainRigidbody->GetPosition(),
               Quaternion::Euler(0, AvoidAngle * side, 0) * MainRigidbody->GetTransform().GetForward() * AvoidDistance);
}

// --------------------------------------------------------------------------------------------------------- all of them

DESCRIBE(VavaRerivEnemyMainController, FIELDS(EnemyTemplate, EnemyNum))

Ref<VavaRerivEnemyMainController> VavaRerivEnemyMainController::FindInstance() {
  const auto found = FindInScenes<VavaRerivEnemyMainController>();
  if (found) found->Setup();
  return found;
}

void VavaRerivEnemyMainController::Setup() {
  Instance = this;
  EnemyInstances.clear();
  for (int i = 1; i <= EnemyNum; ++i) {
    const auto enemy = Cast<VavaRerivEnemyController>(VavaRerivEntityController::Spawn(EnemyTemplate, i));
    if (!enemy) return;
    enemy->Setup();
    EnemyInstances.push_back(enemy);
  }
}

void VavaRerivEnemyMainController::Stop() {
  // Rivals knocked out during play are gone, so the entry is tested first.
  for (const auto& enemy : EnemyInstances)
    if (enemy) enemy->Stop();
}

// The runners, the tower and whatever still flies belong to the level, and go with it.
void VavaRerivEnemyMainController::Unsetup(bool isQuittingGameplay) {
  EnemyInstances.clear();
  if (const auto floors = VavaRerivLevelController::Instance->LevelTemplateData) floors->Unsetup();
}
