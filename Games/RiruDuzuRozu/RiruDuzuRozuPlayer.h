#pragma once

#include "Engine/Rendering/Renderer.h"
#include "ZidFramework/Core/Singleton.h"
#include "ZidFramework/Play/BodyRunner.h"

// The ball for one count of bodies.
struct BodyBallBakedData {
  engine::Vector3 RadiusBallScale{1, 1, 1};
  engine::Vector3 BodyScale{1, 1, 1};
  float MaxTorque = 0;  // top spin, radians per second
  std::vector<engine::Vector3> BodyPositionData;
  std::vector<engine::Vector3> BodyRotationData;  // degrees
  RECORD(BodyBallBakedData)
};

class RiruDuzuRozu_MovementController : public BodyRunnerMovement {
 public:
  void MoveForward(float speed) override { MyRigidbody->AddTorque({speed, 0, 0}, engine::ForceMode::Acceleration); }
  COMPONENT(RiruDuzuRozu_MovementController, BodyRunnerMovement)
};

// The ball of stickmen: a ready-made model for up to four, and each on his own from five on.
class RiruDuzuRozu_Player : public BodyRunnerPlayer {
 public:
  engine::Ref<RiruDuzuRozu_MovementController> Movement;
  float PlayerSpeed = 30;  // radians per second squared
  engine::Ref<engine::Transform> CameraHolderFinish;
  std::vector<engine::Ref<engine::SceneObject>> BodyBalls;   // for 1 to 4 bodies
  std::vector<engine::Ref<engine::SceneObject>> BodyInBall;  // where they run out, the last one is copied
  std::vector<BodyBallBakedData> BodyBallData;  // for 1, 2, ... bodies; left empty, it is baked with the level
  engine::Ref<engine::Mesh> HiCurve, LoCurve;   // a stickman, for up to ten and for more
  std::vector<engine::Ref<engine::MeshFilter>> BodyToChange;

  void AddBody() override;
  void RemoveBody();                                               // the ball shrinks by one
  void RemoveBody2(const engine::Ref<engine::SceneObject>& body);  // he was knocked off, and leaves a gap
  void SetCurveStickman(bool isHicurve);
  void BakeData();
  static std::vector<engine::Vector3> GetPointsOnSphere(int n) { return BodyRunnerSpherePoints(n); }

  void OnFirstFrame() override;
  void OnPhysicsStep() override;
  void OnLateFrame() override;
  void OnTriggerEnter(engine::Collider& other) override;

 protected:
  float GetJumpCeiling() const override { return 0.5f * GetTransform().GetLocalScale().y + 0.4f; }
  void Die() override;

 private:
  void FitToCount();
  void ShowStickmen(int count, const BodyBallBakedData& layout);
  void EndLevel();
  void StopFollower();

  engine::Vector3 _hodlerFinishPos, _hodlerFinishRot;
  std::vector<engine::Ref<engine::SceneObject>> _bodyToFill;  // knocked off; the next ones take their places
  int _counter = 0;                                           // lost after the finish
  COMPONENT(RiruDuzuRozu_Player, BodyRunnerPlayer)
};

// A ball of stickmen rolls down a track and grows by each one it meets, while blades and glass knock them off. Past
// the finish line it is stripped, and the level is won with the last one.
class RiruDuzuRozu_Core : public BodyRunnerCore {
 public:
  inline static Singleton<RiruDuzuRozu_Core> Instance;
  engine::Ref<RiruDuzuRozu_Player> Player;
  COMPONENT(RiruDuzuRozu_Core, BodyRunnerCore)
};
