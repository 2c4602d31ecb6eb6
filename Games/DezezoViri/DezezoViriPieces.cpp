/*
 * Moves the parts of a bouncer when it is triggered, and breaks a box when the roll enters its
 * trigger.
 */
#include "Games/DezezoViri/DezezoViriPieces.h"

#include "Games/DezezoViri/DezezoViriCharacterController.h"
#include "ZidFramework/Core/Finding.h"
#include "ZidFramework/Play/Motions.h"

using namespace engine;

DESCRIBE(DezezoViriBouncer, FIELDS(DidTriggerBounce, BounceTime, BounceCurve, BounceOffsetVector, BounceTransformsList),
         OPERATIONS(Bounce))

void DezezoViriBouncer::Bounce() {
  DidTriggerBounce = true;
  for (const Ref<Transform>& part : BounceTransformsList) {
    if (!part) continue;
    // The resting place is read once, as the routine is made, so each offset counts from the same
    // point and the steps don't add up.
    StartRoutine(Glide(BounceTime, [this, part, rest = part->GetLocalPosition()](float share) {
      part->SetLocalPosition(rest + BounceOffsetVector * BounceCurve.Evaluate(share));
    }));
  }
}

DESCRIBE(DezezoViriBouncerCube, FIELDS(OnBreak), OPERATIONS(Break))

void DezezoViriBouncerCube::OnTriggerEnter(Collider& other) {
  if (OwnerOf<DezezoViriCharacterController>(other)) Break();
}

DESCRIBE(DezezoViriObstacle)
DESCRIBE(DezezoViriFinishController)
