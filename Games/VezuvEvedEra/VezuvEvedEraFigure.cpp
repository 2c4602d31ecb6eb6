/*
 * Registers the figure's components and lets a worn item copy its bone's position and rotation
 * late in the frame, once the bone has moved; without a bone it stays put.
 */
#include "Games/VezuvEvedEra/VezuvEvedEraFigure.h"

using namespace engine;

DESCRIBE(VezuvEvedEraAnimatorController, FIELDS(MyAnimator, NumOfPoses),
         OPERATIONS(SetAnimatorSpeed, Walk, Slide, FellDown, ChangePose, EnterSandstorm))
DESCRIBE(VezuvEvedEraCopyPosAndRot, FIELDS(CopiedTransform))

void VezuvEvedEraCopyPosAndRot::OnLateFrame() {
  if (CopiedTransform)
    GetTransform().SetPositionAndRotation(CopiedTransform->GetPosition(), CopiedTransform->GetRotation());
}
