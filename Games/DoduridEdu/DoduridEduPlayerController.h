#pragma once

#include "Engine/Physics/Physics.h"
#include "Engine/Rendering/Material.h"
#include "Engine/Scene/SceneEvent.h"

class DoduridEduSausageBendController;

// The sausage: it runs by itself, is dragged sideways, and comes apart at obstacles and at the finish line.
class DoduridEduPlayerController : public engine::Component {
 public:
  float Speed = 0;  // metres per second
  float FinishLineZ = 0;

  bool GetCanMove() const { return _canMove; }
  void SetCanMove(bool value);
  bool HasFinished() const { return _hasFinished; }
  int GetSegmentCount() const;

  void AddTargetPosition(float toAdd);  // 1 is from one side to the other
  void AddSegment();
  void Burn();
  void CutPosition(const engine::Vector3& position);  // all from that height up is lost
  void Slip();
  void StopAndWin();  // throws its pieces; the score board ends the level
  void FlyOff(const engine::Ref<engine::Transform>& segment, const engine::Vector3& forwardMomentum,
              bool disableCollider, float sideMomentuum);

  void OnPhysicsStep() override;
  void OnTriggerEnter(engine::Collider& other) override;

 private:
  void ThrowAllForward();

  engine::Ref<engine::Rigidbody> _rigidbody;
  engine::Ref<DoduridEduSausageBendController> _bendController;
  engine::Ref<engine::Transform> _segmentTemplate;
  float _flyOffImpulse = 15;    // times a piece's momentum
  float _invulnerableTime = 1;  // seconds after a hit
  engine::LayerMask _obstacleMask;
  float _finishImpulse = 0.1f;       // the momentum of a throw
  float _finishImpulseRight = 0.1f;  // at most, to either side
  engine::Vector2 _moveRange{-3, 3};
  float _bendMultiplier = 1;
  engine::Ref<engine::Material> _burnMaterial;
  engine::Ref<engine::SceneObject> _smokeParticleSystems;  // copied onto each burnt segment

  float _invTimeRemaining = 0;
  bool _canMove = false;
  bool _hasFinished = false;
  COMPONENT(DoduridEduPlayerController, engine::Component)
};

// A trigger that makes the sausage one segment longer.
class DoduridEduPartPickup : public engine::Component {
 public:
  void OnTriggerEnter(engine::Collider& other) override;

 private:
  engine::SceneEvent _onPickup;
  bool _destroyOnPickup = true;
  bool _isTaken = false;
  COMPONENT(DoduridEduPartPickup, engine::Component)
};

// Beside a collider on one of the player's obstacle layers: what that does to it.
class DoduridEduObstacle : public engine::Component {
 public:
  virtual void OnEnterObstacle(DoduridEduPlayerController& player) = 0;
  COMPONENT(DoduridEduObstacle, engine::Component)
};

class DoduridEduBurnObstacle : public DoduridEduObstacle {
 public:
  void OnEnterObstacle(DoduridEduPlayerController& player) override { player.Burn(); }
  COMPONENT(DoduridEduBurnObstacle, DoduridEduObstacle)
};

// Cuts at the height of its own object.
class DoduridEduCutObstacle : public DoduridEduObstacle {
 public:
  void OnEnterObstacle(DoduridEduPlayerController& player) override {
    player.CutPosition(GetTransform().GetPosition());
  }
  COMPONENT(DoduridEduCutObstacle, DoduridEduObstacle)
};

class DoduridEduSlipObstacle : public DoduridEduObstacle {
 public:
  void OnEnterObstacle(DoduridEduPlayerController& player) override { player.Slip(); }
  COMPONENT(DoduridEduSlipObstacle, DoduridEduObstacle)
};
