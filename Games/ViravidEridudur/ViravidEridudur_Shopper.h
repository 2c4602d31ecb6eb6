#pragma once

#include "Games/ViravidEridudur/ViravidEridudur_IKcontroller.h"
#include "ZidFramework/Core/SafeEvent.h"

class ViravidEridudur_RandomItem;

class ViravidEridudur_Ragdoll : public PosedRagdoll {
  COMPONENT(ViravidEridudur_Ragdoll, PosedRagdoll)
};

// What the shopper touches: items fly into the cart, the finish wins, an obstacle loses.
class ViravidEridudur_PlayerCollisions : public engine::Component {
 public:
  SafeEvent<engine::Collider&> OnObstacleHit;
  SafeEvent<engine::Ref<ViravidEridudur_RandomItem>> OnItemCollected;
  engine::Ref<engine::Transform> ShoppingCartBasket;
  engine::Ref<ViravidEridudur_Ragdoll> Ragdoll;
  engine::Ref<ViravidEridudur_IKcontroller> IKcontroller;
  engine::Ref<engine::Animator> MyAnimator;
  std::vector<engine::Ref<engine::Transform>> Triggers;  // each follows its body part
  std::vector<engine::Ref<engine::Transform>> BodyParts;
  engine::Ref<engine::SceneObject> ItemsInBasket;  // shown from the third item on

  void OnFrame() override;
  void OnTriggerEnter(engine::Collider& other) override;

 private:
  void Collect(const engine::Ref<ViravidEridudur_RandomItem>& item, engine::Collider& collider);
  void Finish();
  void Crash(engine::Collider& obstacle);

  int _items = 0;
  COMPONENT(ViravidEridudur_PlayerCollisions, engine::Component)
};
