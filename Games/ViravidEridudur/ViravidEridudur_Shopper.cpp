/*
 * Turns the shopper's touches into the course of the game. The triggers are moved onto the body
 * parts frame by frame, and what they meet decides the outcome: an item goes into the cart, the
 * tag Finish wins, the tag Obstacle loses.
 */
#include "Games/ViravidEridudur/ViravidEridudur_Shopper.h"

#include "Engine/Physics/Collider.h"
#include "Games/ViravidEridudur/ViravidEridudur_Shop.h"
#include "ZidFramework/Core/Finding.h"
#include "ZidFramework/Core/GameplayManager.h"

using namespace engine;

DESCRIBE(ViravidEridudur_Ragdoll)

DESCRIBE(ViravidEridudur_PlayerCollisions,
         FIELDS(ShoppingCartBasket, Ragdoll, IKcontroller, MyAnimator, Triggers, BodyParts, ItemsInBasket))

void ViravidEridudur_PlayerCollisions::OnFrame() {
  // The lists are paired by index and the shorter one sets the limit: 5 triggers with 4 body parts
  // move the first 4.
  for (std::size_t i = 0; i < Triggers.size() && i < BodyParts.size(); ++i)
    Triggers[i]->SetPosition(BodyParts[i]->GetPosition());
}

void ViravidEridudur_PlayerCollisions::OnTriggerEnter(Collider& other) {
  if (const auto item = OwnerOf<ViravidEridudur_RandomItem>(other)) Collect(item, other);
  if (other.GetObject().Tag == "Finish") Finish();
  if (other.GetObject().Tag == "Obstacle") Crash(other);
}

void ViravidEridudur_PlayerCollisions::Collect(const Ref<ViravidEridudur_RandomItem>& item, Collider& collider) {
  collider.SetEnabled(false);  // or it would count again for each limb that it passes on its way
  ++_items;
  OnItemCollected.Invoke(item);
  if (_items >= 3) ItemsInBasket->SetActive(true);
  const Ref<Transform> flying = &collider.GetTransform();
  // The moves below aim at local zero, so the item must already hang from the cart. The hop takes
  // 0.25 + 0.25 = 0.5 seconds, as long as the slide, the shrinking and the wait before Destroy.
  flying->SetParent(ShoppingCartBasket);
  MoveLocalTo(flying, Axis::X, 0, 0.5f);
  NewSequence().Append(MoveLocalTo(flying, Axis::Y, 0.5f, 0.25f)).Append(MoveLocalTo(flying, Axis::Y, 0, 0.25f));
  MoveLocalTo(flying, Axis::Z, 0, 0.5f);
  ScaleTo(flying, 0.1f, 0.5f);
  Destroy(&collider.GetObject(), 0.5f);
}

void ViravidEridudur_PlayerCollisions::Finish() {
  GameplayManager::Instance->GameWon();
  IKcontroller->SetEnabled(false);
  MyAnimator->SetEnabled(false);
}

void ViravidEridudur_PlayerCollisions::Crash(Collider& obstacle) {
  OnObstacleHit.Invoke(obstacle);
  Ragdoll->Die();
  IKcontroller->SetEnabled(false);
  GameplayManager::Instance->GameOver();
  SetEnabled(false);
}
