/*
 * Clears position, rotation and scale, in any mix, from the tracks and swings of a loaded
 * animation clip.
 */
#include "ZidFramework/DeveloperOptions/PropertyRemoverFromAnimationClip.h"

using namespace engine;

DESCRIBE(PropertyRemoverFromAnimationClip, FIELDS(AnimationToEdit, RemovePosition, RemoveRotation, RemoveScale),
         OPERATIONS(RemoveProperties))

void PropertyRemoverFromAnimationClip::RemoveProperties() {
  const auto strip = [this](auto& movements) {
    for (auto& movement : movements) {
      // Each flag is tested alone; with none set the clip stays unchanged.
      if (RemovePosition) movement.Move = {};
      if (RemoveRotation) movement.Turn = {};
      if (RemoveScale) movement.Scale = {};
    }
  };
  strip(AnimationToEdit->Tracks);
  strip(AnimationToEdit->Swings);
}
