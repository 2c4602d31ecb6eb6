#pragma once

// Ways to move that many games share.

#include <optional>
#include <vector>

#include "Engine/Animation/Tween.h"
#include "Engine/Math/Curve.h"
#include "Engine/Physics/Physics.h"
#include "Engine/Rendering/Camera.h"
#include "ZidFramework/Core/OverTime.h"  // Glide

namespace engine {
class LineRenderer;
}  // namespace engine

// ------------------------------------------------------------------------------------------------------------- shaking

engine::Vector3 AnyWayOnScreen();  // by chance in x and y, of length 1

// A routine that puts a camera, or anything, `strength` metres off its local place `rest`, another way each frame. It
// holds still in a pause. However it ends, it puts it back, unless somebody else has placed it since.
//
//   ThisLevel::Rerun(_shake, this, Jitter(_camera, _rest, 0.2f, 0.5f));
engine::Routine Jitter(engine::Ref<engine::Transform> transform, engine::Vector3 rest, float strength, float seconds,
                       engine::Vector3 (*drawWay)() = AnyWayOnScreen);

// -------------------------------------------------------------------------------------------------------------- flying

// A piece leaves its owner: it stays where it is, has a free body from now on, and goes with the level. Its colliders
// stay as they are. The body is there for whatever else it needs: torque, interpolation.
engine::Ref<engine::Rigidbody> ThrowOff(const engine::Ref<engine::Transform>& piece, const engine::Vector3& force = {},
                                        engine::ForceMode mode = engine::ForceMode::Impulse);

// The way of something thrown, without drag: ThrownArc{hand, velocity}.Show(line, 32, 1.5f)
struct ThrownArc {
  engine::Vector3 Start;
  engine::Vector3 Velocity;  // metres per second
  engine::Vector3 Gravity = engine::Physics::Gravity;
  // A body falls step by step, and so a little further than the parabola, which is what 0 gives.
  float Step = engine::Time::PhysicsStep;

  engine::Vector3 At(float seconds) const;
  std::optional<float> GetTimeDownTo(float height) const;                  // none if it never comes down there
  std::vector<engine::Vector3> GetPoints(int count, float seconds) const;  // even in time, with both ends
  void Show(engine::LineRenderer& line, int count, float seconds) const;
};

// ------------------------------------------------------------------------------------------------------- on the screen

// Puts an element of the interface where a point of the world is seen, by the main camera if none is given. False, and
// it stays, when the point is behind the camera. Best done in OnLateFrame.
bool PlaceOver(engine::Transform& element, const engine::Vector3& point,
               const engine::Ref<engine::Camera>& camera = nullptr);
