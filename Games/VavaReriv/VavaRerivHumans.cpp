/*
 * Takes humans from loose to following and back. A touch of a loose one lengthens the runner's
 * trail and removes the pickup; a follower that touches another moving runner knocks him out, and
 * his trail falls apart into loose humans that can be fetched once they have landed. The trail
 * controller keeps a history of the runner's positions, newest first, and gives each follower an
 * index into it. UpdateTrailPositions must be called as the runner moves, for the followers walk
 * to the places it records.
 */
#include "Games/VavaReriv/VavaRerivHumans.h"

#include "Engine/Animation/Animator.h"
#include "Games/VavaReriv/VavaRerivLevel.h"
#include "Games/VavaReriv/VavaRerivRunners.h"
#include "ZidFramework/Components/AnimatorComponents.h"
#include "ZidFramework/Core/Finding.h"
#include "ZidFramework/Core/ThisLevel.h"

using namespace engine;

namespace {

using RunnerState = VavaRerivEntityController::StateType;

}  // namespace

// ------------------------------------------------------------------------------------------------------- a loose human

DESCRIBE(VavaRerivPickupHuman, FIELDS(StackCount, MyTransform, FloorLayerMask, OnPickup))

void VavaRerivPickupHuman::OnCreated() {
  if (!MyTransform) MyTransform = &GetTransform();
  LevelController = VavaRerivLevelController::Instance.Get();
}

void VavaRerivPickupHuman::OnTriggerEnter(Collider& other) {
  const auto trail = OwnerOf<VavaRerivPlayerTrailController>(other);
  if (_didGetPickedUp || !trail) return;
  trail->ChangeStackItemCount(StackCount, false);
  // With CanPickup off the call above changed nothing, and the human stays for others.
  if (!trail->CanPickup) return;
  _didGetPickedUp = true;
  const Vector3 position = MyTransform->GetPosition();
  // Taken from the list before the event, so that a listener which picks a new target doesn't find
  // it there.
  LevelController->RemovePickup(position);
  OnPickup.Invoke(position);
  Destroy(&GetObject());
}

Routine VavaRerivPickupHuman::EnablePickupCRT(int floorNum) {
  constexpr float kAstray = 2;  // metres above or below its floor
  const float height = LevelController->LevelTemplateData->PlatformHeights.at(floorNum);
  const auto isDown = [&] {
    if (MyTransform->GetPosition().y < height - kAstray) return true;
    // The ray starts 0.9 metres up and reaches 1, so the floor counts once it is within 0.1 below
    // the origin.
    const Vector3 from = MyTransform->GetPosition() + Vector3::Up * 0.9f;
    return static_cast<bool>(Physics::Raycast({from, Vector3::Down}, 1, FloorLayerMask, Triggers::Include));
  };
  co_await Until(isDown);
  Rigidbody& body = *Find<Rigidbody>();
  // While it fell it was a solid body; now it stands still and its collider becomes a trigger, so
  // runners can pass through it and fetch it.
  body.IsKinematic = true;
  body.UseGravity = false;
  FindInChildren<Collider>()->IsTrigger = true;
  Vector3 position = MyTransform->GetPosition();
  // One that went over an edge would hang in the air, where nobody can fetch it.
  if (std::abs(position.y - height) > kAstray) position = LevelController->SamplePositionOnFloor(floorNum);
  position.y = height;
  MyTransform->SetPosition(position);
  // Listed last, when its position is final, for runners aim at that position and pickups are
  // removed by it.
  LevelController->AddPickupToFloor(this, floorNum);
}

// -------------------------------------------------------------------------------------------------- a human in a trail

DESCRIBE(VavaRerivStackableHuman, FIELDS(AnimationController, OtherPlayerLayerMask))

void VavaRerivStackableHuman::OnPhysicsStep() {
  if (!AnimationController || !PlayerController) return;
  const RunnerState runner = PlayerController->CurrentStateType;
  if (runner == RunnerState::Moving) {
    // The exchange starts the animation only when the state changes, not on every step.
    if (std::exchange(CurrentStateType, StateType::Moving) != StateType::Moving) AnimationController->Move();
    if (const auto& lead = PlayerController->AnimationController; lead && lead->Animator)
      AnimationController->SetSpeed(lead->Animator->GetFloat("Speed"));
  } else if (runner == RunnerState::Idle || runner == RunnerState::BuildingLadder || PlayerController->HasFinished()) {
    if (std::exchange(CurrentStateType, StateType::Idle) != StateType::Idle) AnimationController->Idle();
  }
}

void VavaRerivStackableHuman::OnTriggerEnter(Collider& other) {
  if (!OtherPlayerLayerMask.Has(other.GetObject().Layer)) return;
  const auto runner = OwnerOf<VavaRerivEntityController>(other);
  // Only a running one is hit; on a ladder or while building he is spared, and so is the
  // follower's own runner.
  if (!runner || runner == PlayerController || runner->CurrentStateType != RunnerState::Moving) return;
  runner->CurrentStateType = RunnerState::Dead;  // or he could still take a ladder spot with him
  // The trail has to fall apart while its runner still exists, for each drop reads his floor.
  runner->TrailController->DropAll();
  runner->FinishLevel(RunnerState::Dead);
  Destroy(&runner->GetObject());
}

void VavaRerivStackableHuman::Drop(const Ref<SceneObject>& pickupTemplate, int floorNum) {
  // The lines below and RemoveHuman still use this object, so Destroy must not free it at once.
  Destroy(&GetObject());
  const auto pickup = ThisLevel::Spawn<VavaRerivPickupHuman>(pickupTemplate, GetTransform().GetPosition() + Vector3::Up,
                                                             GetTransform().GetRotation());
  Rigidbody& body = *pickup->Find<Rigidbody>();
  body.IsKinematic = false;
  body.UseGravity = true;
  Fling(body);
  // Solid while it flies, so that it can land; EnablePickupCRT makes it a trigger again.
  pickup->FindInChildren<Collider>()->IsTrigger = false;
  pickup->EnablePickup(floorNum);
}

void VavaRerivStackableHuman::StopFollowingPlayer() {
  if (AnimationController) AnimationController->Idle();
  AnimationController = nullptr;
}

// ------------------------------------------------------------------------------------------------- who is in the trail

DESCRIBE(VavaRerivPlayerTrailController,
         FIELDS(MaxStackItemCount, InitialStackItemCount, CanPickup, HumanBackSpacing, HumanHeightSpacing,
                StackItemTemplate, PickupItemTemplate, OnStackGained, OnStackLost, OnMaxStacksReached, OnCountChanged),
         OPERATIONS(DropAll))

void VavaRerivPlayerTrailController::OnCreated() {
  _playerController = Find<VavaRerivEntityController>();
  _mainRigidBody = _playerController->MainRigidbody;
}

void VavaRerivPlayerTrailController::OnEnabled() {
  if (InitialStackItemCount > 0) ChangeStackItemCount(InitialStackItemCount, false);
}

void VavaRerivPlayerTrailController::OnDestroyed() {
  for (const auto& human : std::exchange(StackItemList, {}))
    if (human) Destroy(&human->GetObject());
  StackItemTransformList.clear();
}

void VavaRerivPlayerTrailController::SetCurrentStackItemCount(int count) {
  // Listeners get the old count and the new one, and the member already holds the new one.
  OnCurrentStackItemCountChanged.Invoke(std::exchange(_currentStackItemCount, count), count);
  OnCountChanged.Invoke(count);
}

Ref<VavaRerivStackableHuman> VavaRerivPlayerTrailController::ChangeStackItemCount(int offset, bool dropItems) {
  if (offset > 0 && !CanPickup) return nullptr;
  const int before = _currentStackItemCount;
  // With 4, an offset of 3 and a maximum of 5 the count is 5 and one human is added; with 1 and -3
  // it is 0 and one is removed.
  const int count = std::max(std::min(before + offset, MaxStackItemCount), 0);
  SetCurrentStackItemCount(count);

  Ref<VavaRerivStackableHuman> last;
  for (int i = before; i < count; ++i) last = AddHuman();
  for (int i = count; i < before && !StackItemList.empty(); ++i) last = RemoveHuman(dropItems);
  const Vector3 position = _mainRigidBody->GetPosition();
  if (count > before) OnStackGained.Invoke(position);
  if (count < before) OnStackLost.Invoke(position);
  // Also raised when a full trail is asked for more.
  if (count == MaxStackItemCount) OnMaxStacksReached.Invoke(position);
  return last;
}

Ref<VavaRerivStackableHuman> VavaRerivPlayerTrailController::AddHuman() {
  const int slot = static_cast<int>(StackItemList.size());
  const Quaternion rotation = slot > 0 ? StackItemTransformList.back()->GetRotation() : _mainRigidBody->GetRotation();
  const auto human = ThisLevel::Spawn<VavaRerivStackableHuman>(StackItemTemplate, GetSlotPosition(slot), rotation);
  human->PlayerController = _playerController;
  StackItemList.push_back(human);
  // Both lists change together, so an index means the same human in each.
  StackItemTransformList.push_back(&human->GetTransform());
  return human;
}

Ref<VavaRerivStackableHuman> VavaRerivPlayerTrailController::RemoveHuman(bool isDropped) {
  const Ref<VavaRerivStackableHuman> human = StackItemList.back();
  StackItemList.pop_back();
  StackItemTransformList.pop_back();
  if (isDropped) human->Drop(PickupItemTemplate, _playerController->CurrentFloor);
  human->StopFollowingPlayer();
  return human;
}

// ----------------------------------------------------------------------------------------------------- where they walk

bool VavaRerivPlayerTrailController::IsClimbing() const {
  return _playerController->CurrentStateType == RunnerState::ClimbingLadder;
}

Vector3 VavaRerivPlayerTrailController::GetSlotPosition(int slot) const {
  const Vector3 runner = _mainRigidBody->GetPosition();
  // A slot without a recorded place yet waits at the runner.
  return slot < std::ssize(_trailPosIndices) ? _trailPositions[_trailPosIndices[slot]].value_or(runner) : runner;
}

void VavaRerivPlayerTrailController::UpdateTrailPositions(const Vector3& prevPlayerPosition) {
  CorrectSpacing(prevPlayerPosition);
  // Each slot keeps its index but moves on by one place: what index 7 held is now at 8. The oldest
  // place drops out.
  std::shift_right(_trailPositions.begin(), _trailPositions.end(), 1);
  _trailPositions[0] = prevPlayerPosition;
  if (std::ssize(_trailPosIndices) < MaxStackItemCount) AssignNextSlot();
}

// The first slot that lags on the ground, or crowds on a ladder, moves by one step, and all behind it with it.
void VavaRerivPlayerTrailController::CorrectSpacing(const Vector3& runner) {
  const int slots = static_cast<int>(_trailPosIndices.size());
  for (int i = 0; i < slots; ++i) {
    const float gap = Distance(GetSlotPosition(i), i == 0 ? runner : GetSlotPosition(i - 1));
    // On the ground with a spacing of 1, a gap of 1.2 is 0.2 too wide, so index 12 becomes 11, a
    // newer place nearer the runner. On a ladder a gap that is too small raises the index instead.
    // Below 0.01 nothing moves.
    if ((IsClimbing() ? HumanHeightSpacing - gap : gap - HumanBackSpacing) < 0.01f) continue;
    for (int k = i; k < slots; ++k)
      _trailPosIndices[k] = std::clamp(_trailPosIndices[k] + (IsClimbing() ? 1 : -1), 0, MAX_TRAIL_POS - 1);
    return;
  }
}

// Walks back from the last slot until the way adds up to HumanBackSpacing. With a spacing of 1 and
// places 0.3 apart from index 8, the sums 0.3, 0.6, 0.9 and 1.2 give index 12. If the history is
// too short, the next update tries again.
void VavaRerivPlayerTrailController::AssignNextSlot() {
  float way = 0;
  for (int j = _trailPosIndices.empty() ? 0 : _trailPosIndices.back(); j + 1 < MAX_TRAIL_POS && _trailPositions[j + 1];
       ++j) {
    way += Distance(*_trailPositions[j], *_trailPositions[j + 1]);
    if (way >= HumanBackSpacing) return _trailPosIndices.push_back(j + 1);
  }
}

void VavaRerivPlayerTrailController::OnPhysicsStep() {
  float step = _playerController->Speed * Time::PhysicsStep;
  for (int k = 0; k < std::ssize(StackItemTransformList); ++k) {
    Transform& human = *StackItemTransformList[k];
    const Vector3 target = GetSlotPosition(k), way = target - human.GetPosition();
    if (way.Length() < 0.00001f) continue;
    // At a step of 0.1, one who is 0.32 metres behind gets 3 times that, 0.3. The factor stays in
    // step for the rest of the loop.
    step *= std::max(RoundToInt(way.Length() / 0.1f), 1);  // who is far behind hurries, and so do those behind him
    Vector3 forward = RotateTowards(human.GetForward(), IsClimbing() ? Vector3::Forward : way, step);
    // Flattened so that nobody tilts; a way straight up or down leaves nothing, and the old facing
    // stays.
    forward.y = 0;
    if (forward.Length() > 0.00001f) human.SetForward(forward);
    human.SetPosition(MoveTowards(human.GetPosition(), target, step));
  }
}
