#pragma once

#include "Engine/Animation/Tween.h"
#include "Engine/Scene/SceneEvent.h"
#include "Engine/Scene/SceneObject.h"

namespace engine {
class Animator;
class ParticleSystem;
class Rigidbody;
}  // namespace engine
class VovoridIvador_AnimationController;
class VovoridIvador_MovementController;
class VovoridIvador_Ragdoll;

// Turns touches into steering and jet, leads the camera, and ends the level. It goes by tags: "Finish" wins, "Enemy"
// shocks, and "Obstacle" loses, in the way that the 15th character of its name says:
//
//   0  the flier falls limp
//   1  it is drawn to the obstacle's target, and down from there
//   2  it slides to the target, turning sideways
class VovoridIvador_Player : public engine::Component {
 public:
  engine::Ref<VovoridIvador_MovementController> Movement;
  engine::Ref<VovoridIvador_Ragdoll> Ragdoll;
  engine::Ref<VovoridIvador_AnimationController> AnimationController;
  float PlayerSpeed = 0;         // metres per second
  float JumpStrength = 0;        // an impulse
  float PlayerSideSpeed = 0;     // metres per second for a pixel dragged in a frame
  int PixelsToMoveVertical = 0;  // dragged up or down, they fire the jet: once in a hold
  engine::Ref<engine::Transform> CameraHolder;
  engine::Ref<engine::ParticleSystem> JetpackPush;
  engine::Ref<engine::ParticleSystem> ElectroSparks;
  engine::Ref<engine::SceneObject> Skelet;     // the usual look
  engine::Ref<engine::SceneObject> SkeletImg;  // the bones that a shock shows
  engine::SceneEvent OnJetFired;               // for its sound

  void OnFirstFrame() override;
  void OnFrame() override;
  void OnPhysicsStep() override;
  void OnLateFrame() override;
  void OnCollisionBegin(const engine::Collision& collision) override;
  void OnTriggerEnter(engine::Collider& other) override;

 protected:
  void ShowJet();
  const engine::Ref<engine::Rigidbody>& GetBody() const;

  bool _isControllable = false;
  bool _canMove = false;
  float _sideMove = 0;
  float _verticalMove = 0;  // pixels
  engine::Vector2 _lastPointer;

 private:
  engine::Routine TakeControlCRT();
  void ReadTouch();
  void FireJet();
  void KeepOffTheFloor();
  void FloatAgain();
  void Halt() { _canMove = _isControllable = false; }
  void DieBy(engine::Collider& obstacle);
  void DrawTo(engine::Collider& obstacle, bool goesDown);
  void Shock();
  engine::Routine FlashCRT();
  engine::Routine VictoryCRT();

  engine::Ref<engine::Transform> _camera;
  bool _hasJumped = false;  // in this hold
  bool _isFalling = false;
  bool _isFinished = false;
  engine::Tween _deathTween;
  COMPONENT(VovoridIvador_Player, engine::Component)
};

// The flier of the tutorial, which can't steer. At a trigger tagged "Wall" time stands until a drag to the right, at
// one tagged "Item" until a drag upwards.
class VovoridIvador_Player1 : public VovoridIvador_Player {
 public:
  engine::Ref<engine::Animator> Tut1;  // the hints: a trigger shows each, and the same hides it
  engine::Ref<engine::Animator> Tut2;

  void OnFrame() override;
  void OnPhysicsStep() override;
  void OnTriggerEnter(engine::Collider& other) override;

 private:
  engine::Routine HintCRT(engine::Ref<engine::Animator> hint, const char* trigger);
  void ReadTutorialTouch();
  void JudgeDrag();
  void PassHint(engine::Animator& hint, const char* trigger);

  bool _isTimeHeld = false;
  bool _isTutorialMode = false;
  bool _hasSecondStepBegun = false;
  engine::RoutineHandle _tutorialRoutine;
  COMPONENT(VovoridIvador_Player1, VovoridIvador_Player)
};
