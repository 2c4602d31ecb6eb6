#pragma once

#include "ZidFramework/Core/PrimaryPointer.h"
#include "ZidFramework/Play/PosedFigure.h"

// The ragdoll of carrier and tacklers: it falls with the speed it had, and drops its ball.
class VavododOzuvuz_Ragdoll : public PosedRagdoll {
 public:
  engine::Ref<engine::Transform> Ball;  // may be none

  void Die(const engine::Vector3& direction);  // metres per second
  void LeaveBall();                            // puts it on the ground

 private:
  void DropBall(const engine::Vector3& velocity);
  COMPONENT(VavododOzuvuz_Ragdoll, PosedRagdoll)
};

// Moves the carrier sideways as far as the finger goes, and leans it into the turn.
class VavododOzuvuz_SwerveMove : public engine::Component {
 public:
  engine::Ref<engine::Transform> MyBody;      // is moved
  engine::Ref<engine::Transform> RotateBody;  // leans
  engine::Vector2 SideBoundsMinMax;           // x in the world
  float PlayerSideSpeed = 0;                  // metres per pixel and second of a physics step
  bool IsControlable = false;

  void MoveOnSides(float amount);

  void OnFrame() override;

 private:
  RelativeDrag _drag;
  engine::Vector3 _trueRot;
  COMPONENT(VavododOzuvuz_SwerveMove, engine::Component)
};
