/*
 * Destroys the car on a truck's bed when the truck enters the goal, and then tells the listeners.
 */
#include "Games/RozUzura/RozUzuraLevel.h"

#include "ZidFramework/Core/Finding.h"

using namespace engine;

DESCRIBE(RozUzuraGoal)
DESCRIBE(RozUzuraLevel, FIELDS(StartPosition))
DESCRIBE(RozUzuraObstacle)

void RozUzuraGoal::OnTriggerEnter(Collider& other) {
  const auto truck = OwnerOf<RozUzuraTruckController>(other);
  if (!truck || !truck->CarStoreArea->HoldsCar()) return;
  Destroy(&truck->CarStoreArea->GetStoredCar()->GetObject());
  // The bed is emptied before the event, so that listeners find HoldsCar false.
  truck->CarStoreArea->SetStoredCar(nullptr);
  OnCarDelivered.Invoke();
}
