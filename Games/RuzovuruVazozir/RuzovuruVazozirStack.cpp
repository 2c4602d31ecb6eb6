/*
 * Keeps the scooter's stack of boxes and shows its size. A modifier on the track hands fragments
 * and boxes to the stack controller, which turns fragments into boxes, sets the count, then adds
 * or drops box objects. The count and the list are separate state, and SetCurrentStackItemCount
 * touches only the first. It also raises the event from which the view writes its label.
 */
#include "Games/RuzovuruVazozir/RuzovuruVazozirStack.h"

#include "Engine/Interface/Label.h"
#include "ZidFramework/Core/Finding.h"
#include "ZidFramework/Core/Utilities.h"
#include "ZidFramework/Play/Motions.h"

using namespace engine;

DESCRIBE(RuzovuruVazozirStackItem, FIELDS(Collider), OPERATIONS(Drop))

void RuzovuruVazozirStackItem::Drop() {
  // The collider is off on the rack, so the loose box could hit nothing without this.
  Collider->SetEnabled(true);
  Rigidbody& body = *ThrowOff(&GetTransform());
  body.Interpolation = Interpolation::Interpolate;
  body.Detection = CollisionDetection::Continuous;
  Fling(body);
}

// ----------------------------------------------------------------------------------------------------------- the stack

DESCRIBE(RuzovuruVazozirPlayerStackController,
         FIELDS(CurrentStackFragmentCount, StackFragmentToStackItemCount, BoxSizeX, BoxSizeZ, BoxSpacing,
                BoxCountPerLayer, BoxHeightOffset, IsBoxFillFromFront, StackItemRootTransform, StackItemTemplate),
         OPERATIONS(ChangeStackItemCount, ChangeStackFragmentCount, DropAll))

void RuzovuruVazozirPlayerStackController::SetCurrentStackItemCount(int value) {
  _currentStackItemCount = value;
  OnCurrentStackItemCountChanged.Invoke(value);
}

void RuzovuruVazozirPlayerStackController::ChangeStackItemCount(int amount) {
  // Listeners hear the new count, never below zero, before a box has moved.
  SetCurrentStackItemCount(std::max(0, _currentStackItemCount + amount));
  // With -3 and two boxes listed, both drop and the loop ends, as DropBox needs a box to take.
  for (int i = 0; i > amount && !StackItemList.empty(); --i) DropBox();
  for (int i = 0; i < amount; ++i) AddBox();
}

void RuzovuruVazozirPlayerStackController::ChangeStackFragmentCount(int amount) {
  CurrentStackFragmentCount = std::max(0, CurrentStackFragmentCount + amount);
  const int perBox = std::max(1, StackFragmentToStackItemCount);
  // With 10 to a box, 10 fragments stay fragments, 11 make one box and leave 1, and 25 make two
  // and leave 5.
  if (CurrentStackFragmentCount <= perBox) return;
  const int boxes = CurrentStackFragmentCount / perBox;
  CurrentStackFragmentCount %= perBox;
  ChangeStackItemCount(boxes);
}

void RuzovuruVazozirPlayerStackController::AddBox() {
  const Vector3 position = GetBottomPositionForBoxAtIndex(static_cast<int>(StackItemList.size()));
  StackItemList.push_back(
      Copy(StackItemTemplate, position, StackItemRootTransform->GetRotation(), StackItemRootTransform));
}

void RuzovuruVazozirPlayerStackController::DropBox() {
  DroppedStackItemList.push_back(StackItemList.back());
  StackItemList.pop_back();
  DroppedStackItemList.back()->Drop();
}

Vector3 RuzovuruVazozirPlayerStackController::GetBottomPositionForBoxAtIndex(int index) const {
  const int columns = std::max(1, BoxCountPerLayer.x), rows = std::max(1, BoxCountPerLayer.y);
  // In layers of 4 by 4, index 21 is layer 1, place 5, so column 1 of row 1.
  const int layer = index / (columns * rows), place = index % (columns * rows);
  // The grid lies one spacing off the rack's middle.
  const auto offset = [&](int i, int count, float size) {
    // Four boxes of 0.2 with a spacing of 0.05 lie at -0.425, -0.175, 0.075 and 0.325.
    return (i - (count - 1) / 2.f) * (size + BoxSpacing) - BoxSpacing;
  };
  const Transform& rack = *StackItemRootTransform;
  return rack.GetPosition() + rack.GetUp() * (BoxHeightOffset * layer) +
         rack.GetRight() * offset(place % columns, columns, BoxSizeX) +
         rack.GetForward() * (offset(place / columns, rows, BoxSizeZ) * (IsBoxFillFromFront ? -1 : 1));
}

void RuzovuruVazozirPlayerStackController::OnDestroyed() {
  StackItemList.clear();
  for (const Ref<RuzovuruVazozirStackItem>& box : DroppedStackItemList)
    if (box) Destroy(&box->GetObject());
}

DESCRIBE(RuzovuruVazozirPlayerStackView, FIELDS(Controller, ItemStackCountText))

void RuzovuruVazozirPlayerStackView::OnEnabled() {
  Controller->OnCurrentStackItemCountChanged.AddListener({this, &Self::Show});
  // Changes made while the view was off went unheard, so it catches up here.
  Show(Controller->GetCurrentStackItemCount());
}

void RuzovuruVazozirPlayerStackView::OnDisabled() {
  if (Controller) Controller->OnCurrentStackItemCountChanged.RemoveListener({this, &Self::Show});
}

void RuzovuruVazozirPlayerStackView::Show(int count) { ItemStackCountText->SetNumber(count); }

// -------------------------------------------------------------------------------------------------------- on the track

DESCRIBE(RuzovuruVazozirStackPieceModifier,
         FIELDS(StackFragmentCountChange, StackItemCountChange, OnTriggerWithPlayer, DidTrigger))

void RuzovuruVazozirStackPieceModifier::OnTriggerEnter(Collider& other) {
  const auto stack = OwnerOf<RuzovuruVazozirPlayerStackController>(other);
  if (DidTrigger || !stack) return;
  // Set before the changes, so another collider of the same stack can't apply them again.
  DidTrigger = true;
  // Fragments go first: on an empty stack, 11 fragments and -1 box add one box and drop it, while
  // the other order would lose the -1 at zero.
  if (StackFragmentCountChange != 0) stack->ChangeStackFragmentCount(StackFragmentCountChange);
  if (StackItemCountChange != 0) stack->ChangeStackItemCount(StackItemCountChange);
  OnTriggerWithPlayer.Invoke();
}

DESCRIBE(RuzovuruVazozirPackage)
