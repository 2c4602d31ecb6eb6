/*
 * Holds the goods of the shop and counts what is grabbed. An item takes its sale flag from the
 * shelf above it in its first frame, and the score reads that flag when the shopper's
 * OnItemCollected hands the item over. The score and the sale signs look for the shopper's
 * ViravidEridudur_PlayerCollisions in their own first frame, and do without if there is none. The
 * rest are small tools that clear shelves, set materials and remove an object on touch.
 */
#include "Games/ViravidEridudur/ViravidEridudur_Shop.h"

#include "Engine/Physics/Collider.h"
#include "Engine/Scene/Scene.h"
#include "Games/ViravidEridudur/ViravidEridudur_Shopper.h"
#include "ZidFramework/Core/Flat.h"
#include "ZidFramework/Core/Utilities.h"

using namespace engine;

DESCRIBE(ViravidEridudur_RandomItem, FIELDS(IsOnSale, ItemOnSaleEffect, Offset, Items), OPERATIONS(RandomItem))

void ViravidEridudur_RandomItem::OnFirstFrame() {
  // The shelf overrules the item's own flag, and has to do so before the marker is made.
  if (const auto shelf = FindInParents<ViravidEridudur_Shelf>()) IsOnSale = shelf->IsOnSale;
  if (IsOnSale && ItemOnSaleEffect)
    Copy(ItemOnSaleEffect, GetTransform().GetPosition() + Offset, Quaternion::Identity, &GetTransform());
}

void ViravidEridudur_RandomItem::RandomItem() {
  if (!Items.empty()) ListUtilityZid::GetAtRandomIndex(Items)->SetActive(true);
}

DESCRIBE(ViravidEridudur_Shelf,
         FIELDS(ItemsParent, XZ_dimensions, Shelf_height_1, ItemToFill_1, ItemAmount_1, Item1_Xpos, IsExpensive_1,
                Shelf_height_2, ItemToFill_2, ItemAmount_2, Item2_Xpos, IsExpensive_2, Shelf_height_3, ItemToFill_3,
                ItemAmount_3, Item3_Xpos, IsExpensive_3, CheapTrigger, ExpensiveTrigger, IsOnSale),
         OPERATIONS(SpawnItems, ClearItems))

void ViravidEridudur_Shelf::ClearItems() {
  // Goes backwards, since DestroyNow takes a child away at once and would shift the indices of
  // those after it.
  for (int i = ItemsParent->GetChildCount() - 1; i >= 0; --i) DestroyNow(&ItemsParent->GetChild(i)->GetObject());
}

DESCRIBE(ViravidEridudur_ShelfReloader, OPERATIONS(Reload))

void ViravidEridudur_ShelfReloader::Reload() {
  for (const auto& child : GetTransform().GetChildren())
    if (const auto shelf = child->Find<ViravidEridudur_Shelf>()) shelf->ClearItems();
}

DESCRIBE(ViravidEridudur_MaterialOnItem, FIELDS(MyRenderer, MyRenderer2, CheapMat, ExpensiveMat),
         OPERATIONS(SetMaterial))

void ViravidEridudur_MaterialOnItem::SetMaterial(bool isCheap) {
  for (const Ref<MeshRenderer>& renderer : {MyRenderer, MyRenderer2})
    if (renderer) renderer->SetSharedMaterial(isCheap ? CheapMat : ExpensiveMat);
}

DESCRIBE(ViravidEridudurItem)

void ViravidEridudurItem::OnTriggerEnter(Collider& other) {
  if (other.GetObject().Tag == "Player") Destroy(&GetObject());
}

DESCRIBE(ViravidEridudurOnSaleSign)

void ViravidEridudurOnSaleSign::OnFirstFrame() {
  if (const auto shopper = FindInScenes<ViravidEridudur_PlayerCollisions>()) _player = &shopper->GetTransform();
}

void ViravidEridudurOnSaleSign::OnFrame() {
  if (!_player) return;
  const Vector3 way = _player->GetPosition() - GetTransform().GetPosition();
  GetTransform().SetRotation(Quaternion::LookRotation(Flat(way)));
}

DESCRIBE(ViravidEridudurScoreUi,
         FIELDS(Canvas, ScoreText, AnimatedTransform, AnimationDuration, ScaleBump, ScaleBumpSale, OnScored),
         OPERATIONS(SetVisible))

void ViravidEridudurScoreUi::OnFirstFrame() {
  // Without a shopper above it, the score changes just through SetScore.
  if (const auto shopper = FindInParents<ViravidEridudur_PlayerCollisions>())
    shopper->OnItemCollected.AddListener({this, &Self::Count});
}

void ViravidEridudurScoreUi::Count(Ref<ViravidEridudur_RandomItem> item) {
  // From 4, an item on sale makes 7 and another one 5.
  SetScore(_score + (item->IsOnSale ? kSaleWorth : kItemWorth), true, item->IsOnSale);
  OnScored.Invoke();
}

void ViravidEridudurScoreUi::SetVisible(bool isVisible) {
  // Ends a bump first, so that the canvas does not come back with it half done.
  CompleteTweensOf(&AnimatedTransform->GetTransform());
  Canvas->SetEnabled(isVisible);
}

void ViravidEridudurScoreUi::SetScore(int score, bool doAnimate, bool isOnSale) {
  _score = score;
  ScoreText->SetNumber(score);
  const Ref<Transform> animated = &AnimatedTransform->GetTransform();
  // A second grab within AnimationDuration would otherwise start its bump from a scale still in
  // motion, and the text could end up at the wrong size.
  CompleteTweensOf(animated);
  if (doAnimate) PunchScale(animated, Vector3::One * (isOnSale ? ScaleBumpSale : ScaleBump), AnimationDuration);
}
