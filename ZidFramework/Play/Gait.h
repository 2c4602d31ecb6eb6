#pragma once

// For a figure that something else moves, such as a navigation agent, and that walks as fast as it is seen to go.

#include "Engine/Math/Vector.h"

class SimpleAnimationController;

// Metres per second, of the way made in this frame. A frame that stalls or is paused counts as an ordinary one.
float SpeedInThisFrame(const engine::Vector3& from, const engine::Vector3& to);

// Sets the figure's speed, and changes between Idle and Move. Whatever else it plays goes on, and in a pause it
// keeps its step.
void ShowGait(SimpleAnimationController& figure, float speed, float idleBelow);
