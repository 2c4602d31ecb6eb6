/*
 * Handles cubes lying on the track and cubes in a rider's column. Dropping a column's cube spawns
 * a pickup that its former rider can't collect, and a collected pickup changes the rider's count
 * and destroys itself.
 */
#include "Games/RuvarEvuva/RuvarEvuvaCubes.h"

#include "Games/RuvarEvuva/RuvarEvuvaEntityController.h"
#include "ZidFramework/Core/Finding.h"
#include "ZidFramework/Core/ThisLevel.h"
#include "ZidFramework/Core/Utilities.h"

using namespace engine;

DESCRIBE(RuvarEvuvaCubePickup, FIELDS(StackItemCountOffset, MyTransform, OnPickup, CanPickup))

void RuvarEvuvaCubePickup::OnFirstFrame() {
  _pickups->push_back(&GetObject());
  // Until this first frame nobody can collect the cube.
  CanPickup = true;
}

// Keeps destroyed cubes out of the shared list.
void RuvarEvuvaCubePickup::OnDestroyed() { std::erase(*_pickups, Ref<SceneObject>(&GetObject())); }
void RuvarEvuvaCubePickup::DestroyAllReferences() { ListUtilityZid::DestroyObjects(*_pickups); }

void RuvarEvuvaCubePickup::AddEntityThatCantPickMeUp(const Ref<RuvarEvuvaEntityController>& rider) {
  _entitiesThatCantPickMeUpHashset.push_back(rider);
}

void RuvarEvuvaCubePickup::OnTriggerEnter(Collider& other) {
  const auto rider = OwnerOf<RuvarEvuvaEntityController>(other);
  if (!CanPickup || !rider || other.GetObject().Tag == "Enemy") return;
  if (std::ranges::count(_entitiesThatCantPickMeUpHashset, rider) > 0) return;
  // Cleared before anything else, so a second collider can't collect the same cube again.
  CanPickup = false;
  rider->CubePickupChangeStackItemCount(StackItemCountOffset);
  OnPickup.Invoke(MyTransform->GetPosition());
  Destroy(&GetObject());
}

DESCRIBE(RuvarEvuvaStackItem, FIELDS(MyTransform, CubePickupTemplate, Renderer, DestroyTransform, UseCustomDestroyY,
                                     CustomDestroyY, OnDestroyEvent))

void RuvarEvuvaStackItem::Drop(const Ref<RuvarEvuvaEntityController>& rider, const Vector3& position) {
  ThisLevel::Spawn(CubePickupTemplate, position, Quaternion::Identity)->AddEntityThatCantPickMeUp(rider);
  CustomDestroy();
}

void RuvarEvuvaStackItem::CustomDestroy() {
  Vector3 position = DestroyTransform->GetPosition();
  // Only the height is replaced: (2, 3, 40) with a custom 0.5 is reported as (2, 0.5, 40).
  if (UseCustomDestroyY) position.y = CustomDestroyY;
  OnDestroyEvent.Invoke(position);
  Destroy(&GetObject());
}
