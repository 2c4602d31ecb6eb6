/*
 * Moves humans from a runner's trail to a pile at a wall and sends him up once the pile is full.
 * The build area's trigger admits a roaming runner or turns him around, and an admitted one hands
 * over his humans in a timed routine. AreaOccupied is the lock of the spot: Admit takes it, and it
 * is given back when the pile falls short or when the ladder is dropped after the climb.
 */
#include "Games/VavaReriv/VavaRerivLadders.h"

#include "Engine/Physics/Collider.h"
#include "Games/VavaReriv/VavaRerivHumans.h"
#include "Games/VavaReriv/VavaRerivRunners.h"
#include "ZidFramework/Core/Finding.h"

using namespace engine;

DESCRIBE(VavaRerivHumanStack, FIELDS(MaxStackedHumans))

void VavaRerivHumanStack::AddToStack(const Ref<VavaRerivStackableHuman>& human) {
  CapsuleCollider& capsule = *human->FindInChildren<CapsuleCollider>();
  // The count is read before this human joins: with a height of 1.8 and two in the pile, he stands
  // 3.6 above its base.
  human->GetTransform().SetPositionAndRotation(
      GetTransform().GetPosition() + Vector3::Up * (capsule.Height * GetCount()), Quaternion::Identity);
  human->GetTransform().SetParent(GetTransform().GetParent());
  capsule.SetEnabled(false);
  StackableHumansList.push_back(human);
}

void VavaRerivHumanStack::DropAll(const Ref<SceneObject>& pickupTemplate) {
  // The list is emptied before the first human drops, so GetCount() is already 0 while they fly
  // off.
  for (const auto& human : std::exchange(StackableHumansList, {})) human->Drop(pickupTemplate, FloorIndex);
}

DESCRIBE(VavaRerivLadderBuildArea, FIELDS(HumanStack))

void VavaRerivLadderBuildArea::OnTriggerEnter(Collider& other) {
  if (const auto builder = OwnerOf<VavaRerivPlayerBuildLadderController>(other))
    Admit(*builder->Find<VavaRerivEntityController>());
}

void VavaRerivLadderBuildArea::Admit(VavaRerivEntityController& runner) {
  // Tested before the lock, so a runner who is building or climbing neither takes the spot nor is
  // turned around.
  if (!runner.IsRoaming()) return;
  // Takes the spot and learns in one step whether it was taken: the first runner gets false and
  // builds.
  if (std::exchange(AreaOccupied, true)) return runner.TurnAround();
  runner.Find<VavaRerivPlayerBuildLadderController>()->BuildLadder(this);
}

void VavaRerivLadderBuildArea::DestroyLadder(const VavaRerivPlayerTrailController& trailController) {
  // The pile is cleared before the spot is freed, so the next builder starts from nothing.
  HumanStack->DropAll(trailController.PickupItemTemplate);
  AreaOccupied = false;
}

DESCRIBE(VavaRerivPlayerBuildLadderController)

void VavaRerivPlayerBuildLadderController::OnCreated() {
  _entityController = Find<VavaRerivEntityController>();
  _trailController = Find<VavaRerivPlayerTrailController>();
  _isPlayer = static_cast<bool>(Find<VavaRerivPlayerController>());
}

void VavaRerivPlayerBuildLadderController::BuildLadder(const Ref<VavaRerivLadderBuildArea>& buildArea) {
  _entityController->StartBuildingLadder();
  _buildArea = buildArea;
  StartRoutine(WaitForLadderBuild());
}

// Example with a maximum of 5: a pile of 3 and a trail of 4 make a ladder after two humans, and
// two stay in the trail. With a trail of 1 the pile stops at 4, which wait for the next builder.
Routine VavaRerivPlayerBuildLadderController::WaitForLadderBuild() {
  const Ref<VavaRerivHumanStack> pile = _buildArea->HumanStack;
  while (_trailController->GetCurrentStackItemCount() > 0 && pile->GetCount() < pile->MaxStackedHumans) {
    pile->AddToStack(_trailController->ChangeStackItemCount(-1, false));
    OnLadderStackItemCountChanged.Invoke(pile->GetCount());
    co_await Seconds(0.2f);
    // The level can end for this runner during the wait; he must then neither climb nor get his
    // movement back.
    if (_entityController->HasFinished()) co_return;
  }
  if (pile->GetCount() == pile->MaxStackedHumans) {
    _entityController->ClimbLadder(_buildArea->GetTransform().GetPosition());
    _entityController->OnVavaRerivReached.AddListener({this, &VavaRerivPlayerBuildLadderController::DestroyLadder});
    // Holds back the event and EnableMovement() below until he stands on the upper floor.
    co_await Until(
        [this] { return _entityController->CurrentStateType == VavaRerivEntityController::StateType::Landed; });
  } else {
    _entityController->TurnAround();
    _buildArea->AreaOccupied = false;
  }
  if (_isPlayer) OnLadderBuildFinished.Invoke();
  _entityController->EnableMovement();
}

void VavaRerivPlayerBuildLadderController::DestroyLadder() {
  _buildArea->DestroyLadder(*_trailController);
  // Listens for one climb only; left in place, it would run twice after the next one.
  _entityController->OnVavaRerivReached.RemoveListener({this, &Self::DestroyLadder});
  _buildArea = nullptr;
}
